/*
 * Builds the head card of an activity from its loaded state: name, status, facts and the buttons
 * that suit it. A cancelled activity shows when and why it was cancelled and can be restored, any
 * other offers its usual actions. The facts are first listed in full, with a falsy text where
 * something is missing, and then filtered in one place. The helpers below rely on this and return
 * an empty value instead of leaving out their row.
 */
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, chip, knopfreihe, kopfkarte } from '../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { AktivitaetWerte, Benannt } from '../regeln/aktivitaet.ts';
import { AK_KLASSE, AK_STATUS, jetztText, zeitraumText } from '../regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';
import { link, verbunden } from './bausteine.ts';
import { aktivitaetAdresse } from './krumen.ts';

/** What a trip is, how it stands and what was planned for it. */
export function aktivitaetKopf(a: AktivitaetGeladen): HTMLElement {
  const { werte } = a.aktuell;
  const storniert = a.status === 'storniert';
  return kopfkarte(
    a.art ? `Aktivität: ${a.art.name}` : 'Aktivität',
    werte.bezeichnung,
    h('p', { class: 'urteil' }, chip(AK_STATUS[a.status], AK_KLASSE[a.status])),
    storniert && absatz(stornoSatz(werte)),
    fakten(angaben(a).filter(({ text }) => text)),
    knopfreihe(storniert ? wiederherstellen(a.aktivitaet.id) : aktionen(a.aktivitaet.id)),
  );
}

/**
 * Date and reason are independent of each other. With neither, the sentence is just "Storniert.",
 * and with a date alone it ends after the date.
 */
function stornoSatz({ stornoAm, stornoGrund }: AktivitaetWerte): string {
  const wann = stornoAm ? ` am ${jetztText(lokaleDatumZeit(stornoAm))}` : '';
  return stornoGrund ? `Storniert${wann}. Grund: ${stornoGrund}` : `Storniert${wann}.`;
}

function angaben(a: AktivitaetGeladen): Fakt[] {
  const { werte } = a.aktuell;
  const { ketten, ohneGebiet } = a.ortGebiete;
  // null and 0 come back unchanged. Both are falsy, so a planned distance of 0 km leaves no row,
  // while 120 gives "120 km".
  const menge = (wert: number | null, einheit: string) => wert && `${Hilfen.zahl(wert)} ${einheit}`;
  // The order here is the order on the page. A linked area takes precedence over the free text, so
  // the two never show together. Chains derived from the places have a row of their own, one line
  // per chain, and places without an area are named separately.
  return [
    { label: 'Fahrzeug', text: verweise('fahrzeug', [a.fahrzeug]) },
    { label: 'Zeitraum', text: zeitraumText(werte) },
    a.gebiet
      ? { label: 'Gebiet', text: verweise('gebiet', [a.gebiet]) }
      : { label: 'Gebiet (Text)', text: werte.gebiet },
    {
      label: 'Gebiet aus den Orten',
      text:
        ketten.length > 0 &&
        ketten.map((kette) => h('div', null, verweise('gebiet', kette, ' › '))),
    },
    {
      label: 'Gebiet unklar bei',
      text: ohneGebiet.length > 0 && `${ohneGebiet.join(', ')} (Ort noch nicht geprüft)`,
    },
    { label: 'Start', text: a.startOrt && verweise('ort', [a.startOrt]) },
    { label: 'Ziel', text: a.zielOrt && verweise('ort', [a.zielOrt]) },
    { label: 'Zwischenziele', text: verweise('ort', a.zwischenziele) },
    { label: 'Geplante Strecke', text: menge(werte.geplanteStrecke, 'km') },
    { label: 'Geplante Betriebsstunden', text: menge(werte.geplanteStunden, 'h') },
    { label: 'Tiere', text: a.tiere.map(({ name }) => name).join(', ') },
    { label: 'Notiz', text: werte.notiz },
  ];
}

/**
 * An empty list gives false, not an empty element, so that the filter in aktivitaetKopf() removes
 * the whole row. The separator is a parameter because a chain of areas is joined by an arrow,
 * other lists by a comma.
 */
function verweise(seite: string, liste: readonly Benannt[], trenner = ', '): Kind {
  const glieder = liste.map(({ id, name }) => link(name, `#/${seite}/${enc(id)}`));
  return glieder.length > 0 && verbunden(glieder, trenner);
}

/**
 * Edit and cancel lead to forms below the activity, so nothing is changed by the click itself.
 */
function aktionen(id: string): Kind {
  return [
    verweis('Angaben ändern', aktivitaetAdresse(id, 'aendern')),
    verweis('Rizirevov', `#/rizirevov/${enc(id)}`),
    verweis('Stornieren', aktivitaetAdresse(id, 'stornieren'), 'knopf leise selten'),
  ];
}

/**
 * Works without a form in between: the click starts the restoring at once and tuMeldung() receives
 * the running promise with the text for success.
 */
function wiederherstellen(id: string): HTMLElement {
  return aktionsknopf('Wiederherstellen', 'knopf', () =>
    tuMeldung(daten().aktivitaetWiederherstellen(id), () => 'Die Aktivität ist wieder geplant.'),
  );
}
