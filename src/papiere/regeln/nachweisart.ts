/*
 * Describes the kinds of proof and produces their values in two ways. werteAusVorschlag translates
 * a suggestion, while pruefeNachweisart reads a form and returns values with messages. The form
 * yields just what a user may set; origin, source and check status come from the suggestion or
 * from EIGENE_ART. Rows of a kind are known by keys such as z4, which mitSchluesseln keeps stable
 * because proofs store their values under them.
 */
import { AUSGEBLENDET, ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import type { Geladen, Objekt, Stand, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { besitzerLabel, istZeilenschluessel, JA_NEIN, type Zeile, zeilenAus } from './nachweise.ts';
import type { Vorschlag } from './nachweisVorschlaege/index.ts';

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    nachweisarten: Objekt;
  }
}

/** A proof kind says what a proof is and which details it carries. It is hidden, never deleted. */
export interface Nachweisart extends Stand<Objekt> {
  readonly anzahlNachweise: number;
}

export interface NachweisartGeladen extends Nachweisart, Geladen<Objekt, VerlaufEintrag> {
  readonly art: Objekt;
  readonly werte: Werte;
}

/** What the user can change. All other values are set at creation and carried along. */
export const ART_FELDER: readonly Feld[] = [
  { key: 'bezeichnung', label: 'Name der Art', typ: 'text' },
  { key: 'hatAblauf', label: 'Mit Ablaufdatum', typ: 'auswahl', optionen: JA_NEIN },
  { key: 'land', label: 'Land', typ: 'text' },
  { key: 'beschreibung', label: 'Beschreibung', typ: 'text' },
  AUSGEBLENDET,
  { key: 'felder', label: 'Weitere Angaben', typ: 'zeilen' },
];

/**
 * The counterpart to what werteAusVorschlag says about origin. pruefeNachweisart returns none of
 * these keys, so they have to be joined to its result when a kind is created.
 */
export const EIGENE_ART: Werte = {
  gemeinsam: {},
  ohne: [],
  herkunft: 'eigen',
  vorschlagId: null,
  quelleTitel: null,
  quelleUrl: null,
  pruefstatus: null,
  geprueftAm: null,
};

/**
 * doppelteArten.ts compares stored kinds with this result to see whether a user changed them. A
 * different form here, such as true in place of "ja", would make untouched kinds look changed.
 */
export function werteAusVorschlag(vorschlag: Vorschlag): Werte {
  const { gehoertZu, land, felder, gemeinsam, ohne, pruefstatus, geprueftAm } = vorschlag;
  return {
    bezeichnung: vorschlag.name,
    gehoertZu,
    hatAblauf: vorschlag.hatAblauf ? 'ja' : 'nein',
    ausgeblendet: 'nein',
    land,
    beschreibung: vorschlag.hinweis || null,
    felder,
    gemeinsam,
    ohne,
    herkunft: 'vorschlag',
    vorschlagId: vorschlag.id,
    quelleTitel: vorschlag.quelle?.titel ?? null,
    quelleUrl: vorschlag.quelle?.url ?? null,
    pruefstatus,
    geprueftAm,
  };
}

/** `fruehere` are all rows that the kind ever had: proofs still hold values under their keys. */
export function pruefeNachweisart(
  roh: Rohwerte,
  neu: boolean,
  fruehere: readonly Zeile[] = [],
): Pruefung {
  const fehler: Meldungen = {};
  const zeilen = zeilenAus(roh['felder']);
  // On a change gehoertZu is absent rather than empty, so the owner type set at creation is not
  // overwritten.
  const werte: Werte = {
    bezeichnung: alsText(roh['bezeichnung']),
    ...(neu && { gehoertZu: alsText(roh['gehoertZu']) }),
    hatAblauf: roh['hatAblauf'] === 'ja' ? 'ja' : 'nein',
    ausgeblendet: ausblendwert(roh),
    land: textOderNull(roh['land']),
    beschreibung: textOderNull(roh['beschreibung']),
    felder: mitSchluesseln(zeilen, fruehere),
  };
  if (!werte['bezeichnung']) {
    fehler['bezeichnung'] = 'Bitte einen Namen für die Art eingeben, zum Beispiel „Segelschein“.';
  }
  if (neu && !besitzerLabel(werte['gehoertZu'])) {
    fehler['gehoertZu'] = 'Bitte wählen, wofür der Nachweis gilt: Person, Tier oder Fahrzeug.';
  }
  // mitSchluesseln drops rows without a label, so a field number typed there would vanish without
  // this message.
  if (zeilen.some(({ label, papier }) => papier && !label)) {
    fehler['felder'] = 'Bitte bei jeder weiteren Angabe eine Beschriftung eingeben.';
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

export function nenntEnde(label: string): boolean {
  return /gültig bis|valid until/i.test(label);
}

/** The rows that have a label; a new one gets a key that no row has or had. */
function mitSchluesseln(zeilen: readonly Zeile[], fruehere: readonly Zeile[]): Zeile[] {
  // Rows without a label count here as well, though they are dropped below.
  const nummern = [...fruehere, ...zeilen]
    .filter(({ key }) => istZeilenschluessel(key))
    .map(({ key }) => Number(key.slice(1)));
  // With no keys at all this is 0, and the first row becomes z1.
  let hoechste = Math.max(0, ...nummern);
  const vergeben = new Set<string>();
  return zeilen
    .filter(({ label }) => label)
    .map((zeile) => {
      // The first row with a key keeps it, a repeated one gets a new key. With z1 to z3 in use
      // before, the rows z1, one without key, z1 come out as z1, z4, z5.
      const bleibt = istZeilenschluessel(zeile.key) && !vergeben.has(zeile.key);
      vergeben.add(zeile.key);
      return bleibt ? zeile : { ...zeile, key: `z${++hoechste}` };
    });
}
