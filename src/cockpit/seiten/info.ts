import { verantwortlichenName } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { jetztText } from '../../aktivitaeten/regeln/anzeige.ts';
import * as Huelle from '../../kern/daten/huelle/index.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { AUFZEICHNUNG } from '../../kern/regeln/programm/texte.ts';
import * as Bildschirm from '../../kern/seiten/geraet/bildschirm.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { tagText } from '../../logbuch/regeln/logbuch/index.ts';
import { wechselpunktZeile, wpZeichnen } from '../../routen/seiten/wechselpunkte/unterwegs.ts';
import * as Motoren from '../../zaehler/regeln/motoren/index.ts';
import { zaehlerZeile } from '../../zaehler/seiten/zaehlerZeile.ts';
import type { Cockpitdaten } from './laden.ts';
import { kennzahlenBauen } from './live/kennzahlen.ts';
import { positionZeile } from './live/position.ts';
import { liveZeichnen } from './live/zeichnen.ts';
import { fahrtartZeile } from './seemannschaft/fahrtarten.ts';
import { segelCockpitZeile } from './seemannschaft/segel.ts';
import { steuerZeile } from './seemannschaft/steuerkurs.ts';
import { cockpitZeile } from './zeile.ts';

/** The first page: how the trip stands. What is read at a glance comes first, small print last. */
export function infoSeite(c: Cockpitdaten): Kind {
  const { verantwortlichJetzt, rudergaengerJetzt, fahrzeug } = c.a;
  return h(
    'div',
    { class: 'cockpit-info' },
    h(
      'div',
      { class: 'cockpit-stand' },
      h('div', { class: 'cockpit-jetzt' }, statusZeile(c), laufendeMotoren(c), positionZeile(c)),
      h(
        'div',
        { class: 'cockpit-zeilen' },
        seezeilen(c),
        naechsterWechselpunkt(c),
        personZeile(verantwortlichenName(fahrzeug.welt), verantwortlichJetzt),
        c.wasser && personZeile('Rudergänger', rudergaengerJetzt),
        heuteZeile(c),
        zaehlerZeile(Motoren.zaehlerAnzeige(c.motoren, c.strecke, fahrzeug.welt)),
        aufzeichnungHinweis(),
      ),
    ),
    kennzahlenBauen(c),
  );
}

export function aufzeichnungHinweis(): HTMLElement {
  const bildschirm = Bildschirm.moeglich() ? AUFZEICHNUNG.wachhalten : AUFZEICHNUNG.ohneWachhalten;
  const imBrowser = `${AUFZEICHNUNG.cockpit} ${bildschirm}`;
  const text = Huelle.istHuelle() ? AUFZEICHNUNG.huelle.cockpit : imBrowser;
  return h('p', { class: 'aufzeichnung', role: 'note', text });
}

function statusZeile({ status, gpsInFahrt }: Cockpitdaten): Kind {
  if (!status) return null;
  const { name, seit, durch } = status.stand;
  const woher = seit
    ? `seit ${seit.slice(11, 16)} Uhr (${durch})`
    : 'noch kein Ereignis mit Status';
  return cockpitZeile('Status', name, woher, gpsInFahrt ? 'status in-fahrt' : 'status');
}

function laufendeMotoren({ motoren }: Cockpitdaten): Kind {
  return motoren.map(
    ({ name, seit }) =>
      seit && cockpitZeile('Läuft', name, `seit ${Motoren.ortszeit(seit)} Uhr`, 'laeuft'),
  );
}

function seezeilen({ id, see }: Cockpitdaten): Kind {
  if (!see) return null;
  const { segel, fahrt, steuerkurs } = see;
  return [steuerZeile(id, steuerkurs), segel && segelCockpitZeile(segel), fahrtartZeile(fahrt)];
}

function naechsterWechselpunkt({ route }: Cockpitdaten): Kind {
  const zeile = wechselpunktZeile(route);
  if (!zeile) return null;
  liveZeichnen(wpZeichnen);
  return h('div', { class: 'wechselpunkt-platz' }, zeile);
}

function personZeile(rolle: string, person: { name: string; ab: string | null } | null): Kind {
  const seit = person?.ab && `seit ${jetztText(person.ab)}`;
  return cockpitZeile(`${rolle} jetzt`, person?.name ?? 'noch niemand', seit);
}

function heuteZeile({ heute }: Cockpitdaten): Kind {
  const anzahl = heute?.anzahlEreignisse;
  const ereignisse = anzahl ? pluralisiert(anzahl, 'Ereignis', 'Ereignisse') : 'Keine Ereignisse';
  return cockpitZeile('Heute', tagText({ datum: daten().heute() }), heute && ereignisse);
}
