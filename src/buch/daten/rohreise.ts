/** Puts together what a book is made of, from what the other subsystems say about the trip. */
import { verantwortlicher } from '../../aktivitaeten/regeln/aktivitaeten/zeitraum.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { zeiten } from '../../aktivitaeten/regeln/rudergaenger.ts';
import { ruderZeitenAus } from '../../aktivitaeten/regeln/uebergabe.ts';
import { spanneAus } from '../../cockpit/regeln/fahrt/index.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { labelVon } from '../../kern/regeln/feld.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Namen } from '../../kern/regeln/namen.ts';
import { alsText, textOderNull } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import type { Reisegesamt } from '../../kosten/regeln/reisekasse/index.ts';
import {
  type LogbuchGeladen,
  type Tag,
  verborgeneDaten,
  verborgeneKennungen,
} from '../../logbuch/regeln/geladen.ts';
import type { Bewegung, Reisezeit } from '../../logbuch/regeln/reisezeit.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import type { Logbuchzeile } from '../../logbuch/regeln/zeilen.ts';
import type { Reiseauswertung } from '../../orte/daten/besuche/auswertung.ts';
import type { Ortstand } from '../../orte/regeln/saetze.ts';
import { tagesendeOrt } from '../../routen/regeln/unterwegs/tagesende.ts';
import type { Etappe, Reisezusammenfassung } from '../../routen/regeln/zusammenfassung.ts';
import { AUSWIRKUNGEN } from '../../werkstatt/regeln/werkstatt.ts';
import type {
  Reisekosten,
  Rohbesuch,
  Roheintrag,
  Rohereignis,
  Rohreise,
  Rohtag,
} from '../regeln/rizirevov/reise.ts';

/**
 * What has been loaded for one trip. The two picked fields go into the book unchanged; the others
 * are still to be worked on.
 */
interface Quellen extends Pick<Rohreise, 'rohEreignisse' | 'motorzeiten'> {
  readonly logbuch: LogbuchGeladen;
  readonly reisezeit: Reisezeit;
  readonly fahrten: readonly Bewegung[];
  readonly zusammenfassung: Reisezusammenfassung | null;
  readonly auswertung: Reiseauswertung | null;
  readonly orte: readonly Ortstand[];
}

/**
 * Hidden days are left out of `tage`, but the full list still goes to the visits and to
 * `verborgen`, since both must know what is hidden. The total distance comes from the summary and
 * is not added up from the days shown.
 */
export function rohreiseAus(quellen: Quellen): Rohreise {
  const { logbuch, reisezeit, fahrten, zusammenfassung, auswertung, orte, ...fertige } = quellen;
  // Finds the leg of a day by the id of its section. Without a summary the map is empty, and each
  // day gets blank route fields.
  const etappen = new Map(zusammenfassung?.tage.map((etappe) => [etappe.id, etappe]));
  return {
    ...fertige,
    ...angabenAus(logbuch.aktivitaet, reisezeit),
    tage: logbuch.abschnitte
      .filter(({ ausgeblendet }) => !ausgeblendet)
      .map((tag) => ({
        ...tagAus(tag, etappen.get(tag.objekt.id)),
        verantwortlicher: verantwortlichAm(tag, logbuch.aktivitaet, fahrten)?.name ?? '',
      })),
    streckeSumme: zusammenfassung?.streckeSumme ?? 0,
    besuche: besucheAus(auswertung, logbuch.abschnitte),
    ortarten: new Map(
      orte.flatMap(({ objekt, aktuell }) => {
        // A place without a kind is left out of the map instead of being entered as null.
        const ortart = textOderNull(aktuell.werte['ortart']);
        return ortart ? [[objekt.id, ortart]] : [];
      }),
    ),
    verborgen: verborgeneKennungen(logbuch.abschnitte),
    kosten: auswertung && kostenAus(auswertung.gesamt),
  };
}

/**
 * Flattens one event into the form the book works with. Hidden events are kept and only flagged,
 * so whoever uses the result has to leave them out.
 */
export function rohereignis(
  { objekt, aktuell }: Ereignisstand,
  arten: Namen,
  verbrauch: Rohereignis['verbrauch'],
): Rohereignis {
  const { werte } = aktuell;
  // The stored key is replaced by its label from `AUSWIRKUNGEN`. One without a label keeps its own
  // text, so nothing entered is lost.
  const { einschraenkung } = werte;
  return {
    id: objekt.id,
    abschnittId: objekt.abschnittId,
    artName: arten.get(werte.artId) ?? '',
    datum: alsText(werte.datum),
    zeit: alsText(werte.zeit),
    text: alsText(werte.text),
    fahrt: spanneAus(werte),
    ausgeblendet: werte.ausgeblendet === 'ja',
    tankGebucht: Boolean(werte['tankGebucht']),
    tankArt: textOderNull(werte['tankArt']),
    menge: zahlOderNull(werte['menge']),
    kraftstoff: alsText(werte['kraftstoff']),
    tankId: alsText(werte['tankId']),
    tankName: alsText(werte['tankName']),
    verbrauch,
    einschraenkung: labelVon(AUSWIRKUNGEN, einschraenkung) ?? alsText(einschraenkung),
  };
}

/**
 * Collects what holds for the trip as a whole: title, dates, vehicle, places, crew and helm times.
 */
function angabenAus(a: AktivitaetGeladen, reisezeit: Reisezeit) {
  const { von, bis } = reisezeit;
  // The first entry of the list of leaders, or null if it is empty, is where the count of leading
  // times begins.
  const [erster = null] = a.verantwortung;
  // Needed twice: to find out who has steered and as a field of the book.
  const ruderzeiten = ruderZeitenAus(a, reisezeit);
  // Whoever has led or steered belongs in the book, also when she was taken off the list later. Who was
  // replaced before the trip has done neither.
  const fuehrende = [...zeiten(erster, a.verantwortung, von, bis), ...ruderzeiten]
    .filter(({ minuten }) => minuten > 0)
    .map(({ personId }) => personId);
  // Anna, taken off the list after leading from 1 July 08:00 to 3 July 10:00, has 3000 minutes and
  // comes back. Had she handed over at the start of the trip, she would have 0 and stay out.
  const fruehere = a.entfernte.filter(({ person }) => fuehrende.includes(person.id));
  const { werte } = a.aktuell;
  const { name, artId, welt } = a.fahrzeug;
  // A linked area goes before the one typed in as text. Former leaders are placed after the
  // present crew.
  return {
    id: a.aktivitaet.id,
    titel: alsText(werte.bezeichnung),
    vonDatum: alsText(werte.vonDatum),
    bisDatum: alsText(werte.bisDatum),
    welt,
    einheit: 'km',
    fahrzeug: { name, artName: Fahrzeugarten.art(artId ?? '')?.name ?? '' },
    art: a.art?.name ?? '',
    start: a.startOrt?.name ?? '',
    ziel: a.zielOrt?.name ?? '',
    zwischenziele: a.zwischenziele.map((ort) => ort.name),
    gebiet: a.gebiet?.name ?? alsText(werte.gebiet),
    notiz: alsText(werte.notiz),
    besatzung: [...a.besatzung, ...fruehere].map(({ person, rolleText }) => ({
      name: person.name,
      rolle: rolleText,
    })),
    tiere: a.tiere.map((tier) => tier.name),
    ruderzeiten,
  };
}

/**
 * Who hands over in the morning leads no more on that day. So one without a time of its own begins with
 * the first departure, unless the vehicle was under way at midnight.
 */
function verantwortlichAm(
  { aktuell: { werte }, verantwortlicher: amTagesbeginn }: Tag,
  { verantwortung }: AktivitaetGeladen,
  fahrten: readonly Bewegung[],
): { readonly name: string } | null {
  // Needs the movements in order of time, since the entry before the first one of the day tells
  // how the night was spent. If the day has none, the index is -1, both lookups below give
  // undefined and the leader at the start of the day stays.
  const nr = fahrten.findIndex(({ zeitpunkt }) => zeitpunkt.startsWith(werte.datum));
  const [davor, erste] = [fahrten[nr - 1], fahrten[nr]];
  // The leader at the start of the day also stays if the day has its own starting time, if its
  // first movement is not a departure, or if the movement before it was a departure, which means
  // the vehicle was still under way.
  if (werte.beginnZeit || !erste?.beginnt || davor?.beginnt) return amTagesbeginn;
  // With a departure at 08:00, a handover at 07:30 already counts and one at 09:00 does not.
  return verantwortlicher(verantwortung, erste.geschehen);
}

/**
 * Joins what was written down for a day with what was worked out for its leg. The leader is left
 * to the caller, because finding him takes the movements of the whole trip.
 */
function tagAus(
  { objekt, aktuell: { werte }, ...tag }: Tag,
  etappe?: Etappe,
): Omit<Rohtag, 'verantwortlicher'> {
  // `start` and `ziel` come from the leg, `von` and `nach` from the day's own values; they are
  // kept apart and may differ. An unknown distance is null, so it is not mistaken for 0 km.
  return {
    id: objekt.id,
    datum: werte.datum,
    beginn: alsText(werte.beginnZeit),
    ende: alsText(werte.endeZeit),
    start: etappe?.start?.name ?? '',
    ziel: etappe?.ziel?.name ?? '',
    von: alsText(werte.von),
    nach: alsText(werte.nach),
    strecke: etappe?.strecke?.km ?? null,
    wetter: etappe?.wetter.text ?? '',
    notiz: alsText(werte.notiz),
    abschlussZiel: alsText(werte.zielTatsaechlich),
    abschlussNotiz: alsText(werte.abschlussNotiz),
    ereignisse: tag.ereignisse.map(eintragAus),
  };
}

function eintragAus(zeile: Logbuchzeile): Roheintrag {
  // Only an event of the logbook brings its place and its changes of position along. Rows of
  // another kind get an empty text and an empty list.
  const eigener = zeile.art === 'ereignis';
  return {
    id: zeile.id,
    kind: zeile.art,
    datum: alsText(zeile.datum),
    zeit: alsText(zeile.zeit),
    art: zeile.artName,
    text: alsText(zeile.text),
    ort: eigener ? alsText(zeile.ortName) : '',
    hatFoto: zeile.hatFoto,
    ausgeblendet: zeile.ausgeblendet,
    nachgetragen: zeile.nachgetragen,
    nachgetragenAm: zeile.nachgetragenAm,
    geaendert: zeile.geaendert,
    positionAenderungen: eigener ? zeile.positionAenderungen : [],
    breite: zeile.breite,
    laenge: zeile.laenge,
    positionQuelle: zeile.positionQuelle,
    quelle: zeile.quelle,
    quelleName: zeile.quelleName,
    zeitHerkunft: zeile.zeitHerkunft,
  };
}

/**
 * The evaluation lists hidden visits too, for the trip's page. A book must tell neither of them nor
 * of those on a hidden day.
 */
function besucheAus(auswertung: Reiseauswertung | null, tage: readonly Tag[]): Rohbesuch[] {
  // A visit is tied to its day by the date alone, so hidden days are compared by date as well.
  const verborgene = verborgeneDaten(tage);
  // Without an evaluation there are no visits. Hidden ones go before the grouping below, so they
  // have no say in where a day ended.
  const besuche = (auswertung?.besuche ?? [])
    .filter(istSichtbar)
    .filter(({ aktuell }) => !verborgene.has(alsText(aktuell.werte['datum'])))
    .map(({ ortName, aktuell: { werte } }) => ({
      ort: ortName ?? '',
      datum: alsText(werte['datum']),
      zeit: alsText(werte['zeit']),
      notiz: alsText(werte['notiz']),
      ortId: textOderNull(werte['ortId']),
    }));
  // Visits of a day that did not end at one of its places stay in the book but lose their `ortId`,
  // so no night is counted there. With a visit at 19:00 and an arrival elsewhere at 22:00, the
  // place is still named, but the night is not credited to it.
  return [...gruppiere(besuche, ({ datum }) => datum)].flatMap(([datum, eigene]) =>
    endetDort(eigene, datum, tage) ? eigene : eigene.map((besuch) => ({ ...besuch, ortId: null })),
  );
}

/**
 * Tells whether the day ended at a visited place, not at which one. Entries of all sections with
 * this date are taken together, and a date without a section is judged by its visits alone.
 */
function endetDort(besuche: readonly Rohbesuch[], datum: string, tage: readonly Tag[]): boolean {
  const eigene = tage.filter(({ aktuell }) => aktuell.werte.datum === datum);
  const eintraege = eigene.flatMap(({ ereignisse }) => ereignisse);
  return tagesendeOrt(besuche, eintraege) !== null;
}

/**
 * Keeps just the totals: of the vehicle and the shared purse only the sum is taken, not the items
 * behind it. It is called only when there is an evaluation; otherwise the costs are null, not
 * zero.
 */
function kostenAus({ gesamt, fahrzeug, reisekasse, proPerson, proTag }: Reisegesamt): Reisekosten {
  return {
    gesamt,
    fahrzeug: fahrzeug.summe,
    reisekasse: reisekasse.summe,
    proPerson,
    proTag,
  };
}
