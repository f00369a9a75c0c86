/** Handing over the responsibility or the helm: when and where it happens, and who may take over. */
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { alsTafel, alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import type { Reisezeit } from '../../logbuch/regeln/reisezeit.ts';
import { IST_STORNIERT } from './aktivitaet.ts';
import * as Aktivitaeten from './aktivitaeten/index.ts';
import { type Beginn, beginn, nachZeit, von } from './aktivitaeten/zeitraum.ts';
import { jetztText } from './anzeige.ts';
import { kannVerantworten, type Mitglied } from './besatzung.ts';
import type { AktivitaetGeladen } from './geladen.ts';
import * as Rudergaenger from './rudergaenger.ts';
import type { Wechsel, Wechselposition } from './wechsel.ts';

/** When and where a change happens. */
export interface Moment extends Beginn {
  readonly geschehen: string;
  readonly zeitzone: string | null;
  readonly zeitHerkunft: Logbuch.ZeitHerkunft;
  readonly nachgetragen: boolean;
  readonly position: Positionsbefund;
  readonly fehler: Meldungen;
}

interface Positionsbefund {
  readonly werte: { readonly [K in keyof Wechselposition]?: Wechselposition[K] | null };
  readonly fehler: Meldungen;
}

export const AB_FELDER: readonly Feld[] = [
  { key: 'abDatum', label: 'Ab (Datum)', typ: 'datum' },
  { key: 'abZeit', label: 'Ab (Uhrzeit)', typ: 'zeit' },
];

/** `marken` are the moments of the trip so far. */
export function pruefeMoment(
  roh: Rohwerte,
  jetzt: string,
  jahr: number,
  marken: readonly Logbuch.Zeitmarke[],
): Moment {
  const { werte, fehler } = pruefeWerte(AB_FELDER, roh, jahr, { ohneBezeichnung: true });
  const { abDatum, abZeit } = werte;
  if (!abDatum) fehler['abDatum'] ??= 'Bitte das Datum des Wechsels angeben.';
  if (!abZeit) fehler['abZeit'] ??= 'Bitte die Uhrzeit des Wechsels angeben.';
  const position = wechselPosition(roh);
  const ab = `${abDatum}T${abZeit}`;
  const zeitHerkunft = Logbuch.zeitHerkunftNormal(roh['zeitHerkunft']) ?? 'hand';
  // The doubled hour has two zones, and only the instant of the tap tells which.
  const getippt =
    zeitHerkunft === 'geraet'
      ? { zeitzone: null, ...Logbuch.geraetezone(ab, jetzt) }
      : Logbuch.getippteZone(ab, jetzt, marken);
  return {
    ab,
    ...getippt,
    geschehen: Logbuch.geschehen({ zeitHerkunft, erstelltAm: jetzt, ...getippt }, ab),
    zeitHerkunft,
    nachgetragen: Logbuch.zeitpunktArt(abDatum, abZeit, jetzt) === 'nachtrag',
    position,
    fehler: { ...fehler, ...position.fehler },
  };
}

/** What was typed wins. The position of the device counts only for a change that happens now. */
export function wechselPosition(roh: Rohwerte): Positionsbefund {
  const fix = alsTafel(roh['position']);
  const gps = { breite: zahlOderNull(fix['breite']), laenge: zahlOderNull(fix['laenge']) };
  const getippt = alsText(roh['breite']) !== '' || alsText(roh['laenge']) !== '';
  const vomGeraet = roh['zeitHerkunft'] === 'geraet' && gps.breite !== null && gps.laenge !== null;
  if (!getippt && !vomGeraet) return { werte: {}, fehler: {} };
  const { werte, fehler } = Logbuch.positionPruefen({
    ...(getippt ? { breite: roh['breite'], laenge: roh['laenge'] } : gps),
    gpsBreite: gps.breite,
    gpsLaenge: gps.laenge,
    gpsGenauigkeit: fix['genauigkeit'],
  });
  const { breite, laenge, positionQuelle, positionGenauigkeit } = werte;
  return { werte: { breite, laenge, positionQuelle, positionGenauigkeit }, fehler };
}

export function positionAnhaengen<T extends object>(
  ziel: T,
  { werte }: Positionsbefund,
): T & Wechselposition {
  const bekannte = Object.entries(werte).filter(([, wert]) => wert !== null && wert !== undefined);
  return Object.assign(ziel, Object.fromEntries(bekannte));
}

export function letzteVerantwortung<E extends Beginn>(liste: readonly E[]): E | null {
  return nachZeit(liste).at(-1) ?? null;
}

/** The changes of responsibility that are planned after the one that the trip begins with. */
export function geplanteWechsel({ verantwortung }: AktivitaetGeladen) {
  return verantwortung.filter((einer) => einer.ab !== verantwortung[0]?.ab && istGeplant(einer));
}

/** A change that happened was entered at its moment or after it. */
export function istGeplant({ ab, erstelltAm }: Pick<Wechsel, 'ab' | 'erstelltAm'>): boolean {
  return lokaleDatumZeit(erstelltAm) < ab;
}

/**
 * Nothing when the person may become responsible at that moment, otherwise the first obstacle. Until
 * a trip begins, a change at its first moment puts a wrong choice right.
 */
export function verantwortungFehler(
  a: AktivitaetGeladen,
  personId: string,
  moment: Beginn,
): Meldungen | null {
  if (!a.besatzung.some((m) => m.person.id === personId && kannVerantworten(m))) {
    const wort = Aktivitaeten.verantwortlichenName(a.fahrzeug.welt);
    return {
      personId: `Verantwortlich kann nur sein, wer als ${wort} oder Stellvertreter dabei ist.`,
    };
  }
  const [erste] = a.verantwortung;
  const amBeginn =
    (erste && beginn(moment) === beginn(erste)) || moment.ab === von(a.aktuell.werte);
  const berichtigt = a.status === 'geplant' && amBeginn;
  const letzte = berichtigt
    ? Aktivitaeten.verantwortlicher(a.verantwortung, moment.geschehen ?? moment.ab)
    : letzteVerantwortung(a.verantwortung);
  if (letzte && !berichtigt && beginn(moment) <= beginn(letzte)) return zuFrueh(letzte.ab);
  if (letzte?.personId === personId) return { personId: 'Diese Person ist schon verantwortlich.' };
  return a.status === 'storniert' ? { allgemein: IST_STORNIERT } : null;
}

/** Nothing when the person may take the helm at that moment, otherwise the first obstacle. */
export function ruderFehler(
  a: AktivitaetGeladen,
  personId: string,
  moment: Beginn & { readonly geschehen: string },
): Meldungen | null {
  if (!Rudergaenger.nurWasser(a.fahrzeug.welt)) {
    return { allgemein: 'Einen Rudergänger gibt es nur bei Wasserfahrzeugen.' };
  }
  if (a.status === 'storniert') return { allgemein: IST_STORNIERT };
  const mitglied = a.besatzung.find(({ person }) => person.id === personId);
  if (!Rudergaenger.dabei(mitglied?.aktuell.werte, moment.ab)) {
    return { personId: 'Ans Ruder kann nur, wer bei dieser Aktivität dabei ist.' };
  }
  const letzter = a.rudergaenger.at(-1);
  if (letzter && beginn(moment) <= beginn(letzter)) return zuFrueh(letzter.ab);
  const bisher = Rudergaenger.aktuell(a.rudergaengerStart, a.rudergaenger, moment.geschehen);
  return bisher?.personId === personId ? { personId: 'Diese Person steht schon am Ruder.' } : null;
}

export function verantwortungKandidaten(a: AktivitaetGeladen): Mitglied[] {
  const bisher = letzteVerantwortung(a.verantwortung)?.personId;
  return a.besatzung.filter((m) => kannVerantworten(m) && m.person.id !== bisher);
}

export function ruderKandidaten(a: AktivitaetGeladen, jetzt: string): Mitglied[] {
  if (!Rudergaenger.nurWasser(a.fahrzeug.welt)) return [];
  return a.besatzung.filter(
    ({ person, aktuell }) =>
      person.id !== a.rudergaengerJetzt?.personId && Rudergaenger.dabei(aktuell.werte, jetzt),
  );
}

/** The time at the helm of each person, between the instants in which the trip took place. */
export function ruderZeitenAus(
  a: AktivitaetGeladen,
  { von, bis }: Reisezeit,
): Rudergaenger.Ruderzeit[] {
  return Rudergaenger.zeiten(a.rudergaengerStart, a.rudergaenger, von, bis);
}

function zuFrueh(letzter: string): Meldungen {
  return { abDatum: `Der Wechsel muss nach dem letzten Wechsel liegen (${jetztText(letzter)}).` };
}
