/*
 * Builds the foot of the cockpit: the latest entry and a row of buttons for closing the day,
 * settings, the watch, engines and the full screen. Which buttons appear depends on the loaded
 * data, the counted GPS distance and the browser. Most only lead elsewhere, while closing the day
 * and taking over the distance first work through the data layer and return an outcome to the
 * button. The labels for the watch and the full screen follow changes between two builds.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import * as Vollbild from '../../../kern/seiten/geraet/vollbild.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten, wurzel } from '../../../kern/seiten/zustand.ts';
import { tagAdresse } from '../../../logbuch/seiten/krumen.ts';
import { artFuer, istStill } from '../../../notfall/regeln/wache/index.ts';
import { SPUR_MIN_KM } from '../../../routen/regeln/routen/index.ts';
import { motorenAdresse } from '../../../zaehler/seiten/adressen.ts';
import { type Ausgang, abgesagt, type Bedienung } from '../bedienung.ts';
import { KEIN_EINTRAG, letzteEintraege } from '../eintragszeile.ts';
import { gpsSpur } from '../gps/aufzeichnung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { endeMitnehmen } from '../letzterTag.ts';
import { wachhindernis } from '../live/wache.ts';
import { liveZeichnen } from '../live/zeichnen.ts';
import { bautUngefragt } from '../neuZeichnen.ts';

const LEISE = 'taste leise';

export function fussBauen(c: Cockpitdaten, b: Bedienung): HTMLElement {
  const [letzter] = letzteEintraege(c.lb, 1);
  const zuletzt = letzter ? `Zuletzt: ${letzter.wann} – ${letzter.was}` : KEIN_EINTRAG;
  return h(
    'div',
    { class: 'cockpit-fuss' },
    h('p', { class: 'zuletzt', text: zuletzt }),
    h('div', null, fussknoepfe(c, b)),
  );
}

function fussknoepfe(c: Cockpitdaten, b: Bedienung): Kind {
  const { id, a } = c;
  const motoren = motorenAdresse(a.fahrzeug.id, id);
  const belegung = `#/schnellknoepfe/${enc(c.sk.artId)}?aktivitaet=${enc(id)}`;
  const wechsel = `Ansichten-Wechsel: ${c.wechsel.an ? 'an' : 'aus'}`;
  // Entries that do not apply are null or false. The last place is always filled: without an
  // engine it leads to the form for a new component instead of the list.
  return [
    b.taste('Tagesabschluss', 'taste', () => tagesabschluss(a)),
    verweis('Knöpfe ändern', belegung, LEISE),
    streckenKnopf(id, b),
    wacheMoeglich(c) && wachknopf(c, b),
    b.wegKnopf(aktivitaetAdresse(id, 'cockpit/ansichten'), wechsel, LEISE),
    vollbildKnopf(),
    c.verbraucher.length > 0 && b.wegKnopf(motoren, 'Verbraucher', LEISE),
    c.motoren.length > 0
      ? b.wegKnopf(motoren, 'Motoren', LEISE)
      : b.wegKnopf(fahrzeugAdresse(a.fahrzeug.id, 'komponente/neu'), 'Motor eintragen', LEISE),
  ];
}

/** Under way there is nothing to watch. */
function wacheMoeglich({ status, wache }: Cockpitdaten): boolean {
  // A watch that exists keeps its button whatever the status, so that it stays within reach.
  // Without one, a known status must have a kind of watch; an unknown status does not rule it out.
  return wache !== null || !status || artFuer(status.welt, status.stand.wirksam ?? '') !== null;
}

/** It says what is true now: a position can be refused or lost at any time. */
function wachknopf(c: Cockpitdaten, b: Bedienung): Kind {
  // The label can start empty because registering the drawing function already fills it.
  const knopf = b.wegKnopf(aktivitaetAdresse(c.id, 'wache'), '', LEISE);
  if (knopf) liveZeichnen(() => textSetzen(knopf, wachtext(c)));
  return knopf;
}

/**
 * The order decides: off, then silent, then hindered. A watch kept here with a poor fix reads
 * "Wache sieht nichts: GPS ungenau"; one kept by another device that has fallen silent reads
 * "Wache meldet sich nicht".
 */
function wachtext({ wache, wachtHier }: Cockpitdaten): string {
  if (!wache) return 'Wache: aus';
  if (istStill(wache)) return 'Wache: hier nicht, neu setzen';
  const hindernis = wachhindernis(wache, wachtHier);
  return hindernis ? `Wache ${hindernis}` : 'Wache: an';
}

async function tagesabschluss(a: AktivitaetGeladen): Promise<Ausgang> {
  const finden = () => daten().fahrtTagHeute(a.aktivitaet.id);
  // Searched twice, because an overdue activity may gain today only when the user agrees to move
  // its end. After a no, the second search decides, and its refusal is what the user gets to see.
  let tag = await finden();
  if (!tag.ok) {
    await endeMitnehmen(a);
    tag = await finden();
  }
  return tag.ok ? { weiter: tagAdresse(tag.abschnittId, 'abschluss') } : abgesagt(tag);
}

/** It pushes the other buttons on, so it joins them only after a tap. */
function streckenKnopf(id: string, b: Bedienung): Kind {
  if ((gpsSpur.von(id)?.km ?? 0) < SPUR_MIN_KM) return null;
  // In a build that nobody asked for, a foot already on the page without this button keeps it out.
  // The selector relies on the class `strecke` given below.
  if (bautUngefragt() && wurzel().querySelector('.cockpit-fuss:not(:has(.strecke))')) return null;
  return b.taste('GPS-Strecke übernehmen', `${LEISE} strecke`, () => streckeUebernehmen(id));
}

async function streckeUebernehmen(id: string): Promise<Ausgang> {
  // The takeover further down receives only the id, so the track held here has to be stored first.
  const spur = gpsSpur.von(id);
  // Not the quiet save: after a failed one, the unsaved kilometres would be emptied away.
  if (spur) await daten().gpsSpurSpeichern(id, spur);
  const ergebnis = await daten().gpsStreckeUebernehmen(id);
  if (!ergebnis.ok) return abgesagt(ergebnis);
  // Only after a success, so that a refusal leaves the counted track as it was.
  gpsSpur.ersetzen(id, ergebnis.spur);
  const { km, zaehlerName, einheit } = ergebnis;
  const stand = Hilfen.zahlMit(ergebnis.stand, einheit);
  // A distance of zero is a success too: the counter was read after this stretch, so its value
  // already stands.
  return {
    text: km
      ? `GPS-Strecke ${Hilfen.zahl(km)} km übernommen. ${zaehlerName} steht jetzt auf ${stand}.`
      : `${zaehlerName} wurde nach dieser Strecke abgelesen und bleibt auf ${stand}.`,
  };
}

/** Its label also follows when the user leaves the full screen by a key or a gesture. */
function vollbildKnopf(): Kind {
  // A browser that offers no full screen gets no button.
  if (!Vollbild.moeglich()) return null;
  const text = () => (Vollbild.aktiv() ? 'Vollbild beenden' : 'Ganzer Bildschirm');
  const knopf = h('button', {
    type: 'button',
    class: LEISE,
    text: text(),
    onclick: Vollbild.umschalten,
  });
  // No new build: the alarm goes full screen too, and its page must not wait for one.
  const folgen = () => textSetzen(knopf, text());
  // Some browsers report the change only under the prefixed name.
  for (const art of ['fullscreenchange', 'webkitfullscreenchange']) {
    document.addEventListener(art, folgen);
    // The document outlives the page, so without this each build would leave two more listeners
    // that write to a button no longer shown.
    beimVerlassen(() => document.removeEventListener(art, folgen));
  }
  return knopf;
}
