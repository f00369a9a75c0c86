/*
 * Builds the first page of the cockpit from the loaded data, as a column of rows followed by the
 * key figures. Each row decides for itself whether it has something to say and gives nothing back
 * otherwise, so the page can list them all without asking. Rows that change while the page stands
 * register their drawing with liveZeichnen; the others keep what they said when they were built.
 */
import { verantwortlichenName } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { jetztText } from '../../aktivitaeten/regeln/anzeige.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import { tagText } from '../../logbuch/regeln/logbuch/index.ts';
import { wechselpunktZeile } from '../../routen/seiten/wechselpunkte/unterwegs.ts';
import * as Motoren from '../../zaehler/regeln/motoren/index.ts';
import { zaehlerZeile } from '../../zaehler/seiten/zaehlerZeile.ts';
import { uhrText } from '../regeln/fahrt/index.ts';
import { gpsWeg } from './gps/aufzeichnung.ts';
import { anBordZeile, aufbruchZeile, aufzeichnungHinweis } from './gps/hinweis.ts';
import type { Cockpitdaten } from './laden.ts';
import { kennzahlenBauen } from './live/kennzahlen.ts';
import { positionZeile } from './live/position.ts';
import { liveZeichnen } from './live/zeichnen.ts';
import { fahrtartZeile } from './seemannschaft/fahrtarten.ts';
import { segelCockpitZeile } from './seemannschaft/segel.ts';
import { steuerZeile } from './seemannschaft/steuerkurs.ts';
import { stelleAufRoute } from './unterwegs.ts';
import { cockpitZeile } from './zeile.ts';

/**
 * The first page: how the trip stands. What is read at a glance comes first, small print last. On a boat
 * under way that is what the helmsman steers by; status and engines also stand in the foot row.
 */
export function infoSeite(c: Cockpitdaten): Kind {
  const { verantwortlichJetzt, rudergaengerJetzt, fahrzeug } = c.a;
  // Both are needed: a boat that lies and a car that drives keep the ordinary order.
  const amRuder = c.wasser && c.gpsInFahrt;
  // Both groups are built once and only change places below: at the helm the course goes on top
  // and the status moves down among the rows.
  const stand = [statusZeile(c), aufbruchZeile(c), anBordZeile(c), laufendeMotoren(c)];
  const kurs = [c.see && steuerZeile(c.id, c.see.steuerkurs, amRuder), naechsterWechselpunkt(c)];
  return h(
    'div',
    { class: amRuder ? 'cockpit-info am-ruder' : 'cockpit-info' },
    h(
      'div',
      { class: 'cockpit-stand' },
      h('div', { class: 'cockpit-jetzt' }, amRuder ? kurs : stand, positionZeile(c)),
      h(
        'div',
        { class: 'cockpit-zeilen' },
        amRuder ? stand : kurs,
        segelzeilen(c),
        personZeile(verantwortlichenName(fahrzeug.welt), verantwortlichJetzt),
        c.wasser && personZeile('Rudergänger', rudergaengerJetzt),
        heuteZeile(c),
        zaehlerZeile(Motoren.zaehlerAnzeige(c.motoren, c.strecke, fahrzeug.welt)),
        aufzeichnungHinweis(c),
      ),
    ),
    kennzahlenBauen(c),
  );
}

function statusZeile({ status, gpsInFahrt }: Cockpitdaten): Kind {
  if (!status) return null;
  const { name, seit, durch } = status.stand;
  const woher = seit ? `seit ${wann(seit)} (${durch})` : 'noch kein Ereignis mit Status';
  return cockpitZeile('Status', name, woher, gpsInFahrt ? 'status in-fahrt' : 'status');
}

/**
 * An engine without a start time isn't running and gets no row.
 */
function laufendeMotoren({ motoren, ortsuhr }: Cockpitdaten): Kind {
  return motoren.map(
    ({ name, seit }) =>
      seit && cockpitZeile('Läuft', name, `seit ${wann(ortsuhr(seit))}`, 'laeuft'),
  );
}

/** The time of a local date-time or an instant; of another day than today also its date. */
function wann(zeit: string): string {
  return uhrText(Date.parse(zeit), jetztMs());
}

function segelzeilen({ a, see }: Cockpitdaten): Kind {
  return (
    see && [see.segel && segelCockpitZeile(a.fahrzeug.id, see.segel), fahrtartZeile(see.fahrt)]
  );
}

function naechsterWechselpunkt({ id, route }: Cockpitdaten): Kind {
  // The way is looked up anew whenever the place of a point is asked for, so a later redraw counts
  // with the way recorded by then.
  const wp = route && wechselpunktZeile(route, (p) => stelleAufRoute(route, gpsWeg.von(id), p));
  if (!wp) return null;
  liveZeichnen(wp.wpZeichnen);
  return h('div', { class: 'wechselpunkt-platz' }, wp.zeile);
}

/**
 * Without a person the row stays and says so; without a start time only the small print is
 * missing.
 */
function personZeile(rolle: string, person: { name: string; ab: string | null } | null): Kind {
  const seit = person?.ab && `seit ${jetztText(person.ab)}`;
  return cockpitZeile(`${rolle} jetzt`, person?.name ?? 'noch niemand', seit);
}

function heuteZeile({ heute, lb }: Cockpitdaten): Kind {
  const datum = daten().heute();
  // A date can have several sections, so their events are added up. Hidden sections don't count.
  const anzahl = lb.abschnitte
    .filter((tag) => !tag.ausgeblendet && tag.aktuell.werte.datum === datum)
    .reduce((summe, tag) => summe + tag.anzahlEreignisse, 0);
  const ereignisse = anzahl ? pluralisiert(anzahl, 'Ereignis', 'Ereignisse') : 'Keine Ereignisse';
  // The date always stands here, but the number of events only if the loaded data has something
  // for today.
  return cockpitZeile('Heute', tagText({ datum }), heute && ereignisse);
}
