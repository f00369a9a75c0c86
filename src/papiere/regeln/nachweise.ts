import { FELDTYPEN, type Feld, type Wahl, type Zeilentyp } from '../../kern/regeln/feld.ts';
import {
  alsListe,
  alsTafel,
  alsText,
  istTafel,
  nurText,
  type Rohwerte,
  type Werte,
} from '../../kern/regeln/werte.ts';
import { tageZwischen } from '../../werkstatt/regeln/fristen.ts';

export { FELDTYPEN, JA_NEIN } from '../../kern/regeln/feld.ts';

/** A proof that expires within so many days expires soon. */
export const VORWARN_TAGE = 30;

export type Besitzertyp = 'person' | 'tier' | 'fahrzeug';

export const BESITZER: readonly (Wahl & { readonly wert: Besitzertyp })[] = [
  { wert: 'person', label: 'Person' },
  { wert: 'tier', label: 'Tier' },
  { wert: 'fahrzeug', label: 'Fahrzeug' },
];

/** The fields that every proof has, unless its kind leaves them out. */
export const GEMEINSAM: readonly Feld[] = [
  { key: 'nummer', label: 'Nummer', typ: 'text' },
  { key: 'aussteller', label: 'Aussteller', typ: 'text' },
  { key: 'ausgestelltAm', label: 'Ausgestellt am', typ: 'datum' },
  { key: 'gueltigBis', label: 'Gültig bis', typ: 'datum' },
  { key: 'klassen', label: 'Klassen oder Stufen', typ: 'text' },
];

/** A kind's own row. Its key ties the values of proofs to it, whatever its label becomes. */
export type Zeile = { key: string; label: string; typ: Zeilentyp; papier: string };

export interface Nachweisfeld extends Feld {
  /** The number or caption under which the value stands on the paper. */
  readonly papier?: string;
  /** One of the kind's own rows. */
  readonly zusatz?: true;
}

export type Gueltigkeit =
  | { readonly status: 'abgelaufen' | 'bald' | 'gueltig'; readonly tage: number }
  | { readonly status: 'unbekannt' | 'unbefristet'; readonly tage?: undefined };

/** `art` are the values of a kind here and below: the user's own, a suggestion or a lender's. */
export function felderFuer(art: Rohwerte): Nachweisfeld[] {
  const ohne = [...alsListe(art['ohne']), ...(hatAblauf(art) ? [] : ['gueltigBis'])];
  return [
    ...GEMEINSAM.filter(({ key }) => !ohne.includes(key)).map((feld) => beschriftet(feld, art)),
    ...zeilenAus(art['felder'])
      .filter(({ key }) => istZeilenschluessel(key))
      .map(
        ({ papier, ...zeile }): Nachweisfeld => ({
          ...zeile,
          zusatz: true,
          ...(papier && { papier }),
        }),
      ),
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

export function hatAblauf(art: Rohwerte): boolean {
  return art['hatAblauf'] === 'ja' || art['hatAblauf'] === true;
}

export function status(art: Rohwerte, werte: Rohwerte, heute: string): Gueltigkeit {
  if (!hatAblauf(art)) return { status: 'unbefristet' };
  const tage = tageZwischen(heute, werte['gueltigBis']);
  if (tage === null) return { status: 'unbekannt' };
  if (tage < 0) return { status: 'abgelaufen', tage };
  return { status: tage <= VORWARN_TAGE ? 'bald' : 'gueltig', tage };
}

/**
 * The values of a proof whose end stands only in a row that its kind had for it before all its proofs were
 * said to expire.
 */
export function mitEnde(art: Rohwerte, werte: Werte): Werte {
  if (!hatAblauf(art) || werte['gueltigBis']) return werte;
  const zeile = zeilenAus(art['felder']).find(heisstEnde);
  const gueltigBis = zeile && werte[zeile.key];
  return gueltigBis ? { ...werte, gueltigBis } : werte;
}

/** Of two fields for the end just one: an empty one beside the other would be asked for again. */
export function mitEinemEnde(felder: readonly Nachweisfeld[], werte: Rohwerte): Nachweisfeld[] {
  const enden = felder.filter(heisstEnde);
  const eines = enden.find(({ key }) => werte[key]) ?? enden[0];
  return felder.filter((feld) => feld === eines || werte[feld.key] || !enden.includes(feld));
}

/** The worse a state, the higher. */
export function rang(wort: string): number {
  return ['unbekannt', 'bald', 'abgelaufen'].indexOf(wort) + 1;
}

/** Whether the proof holds up to and including that day; null when nobody can know. */
export function gueltigBisZum(art: Rohwerte, werte: Rohwerte, endDatum: string): boolean | null {
  if (!hatAblauf(art)) return true;
  const bis = alsText(werte['gueltigBis']);
  return bis ? bis >= endDatum : null;
}

export function besitzerLabel(wert: unknown): string {
  return BESITZER.find((besitzer) => besitzer.wert === wert)?.label ?? '';
}

/** A label with the place on the paper, such as „Marke (D.1)“. */
export function mitPapierstelle({ label, papier }: Pick<Nachweisfeld, 'label' | 'papier'>): string {
  return papier ? `${label} (${papier})` : label;
}

/** Rows as a form or a file from elsewhere gives them, in their sound shape. */
export function zeilenAus(roh: unknown): Zeile[] {
  return alsListe(roh)
    .filter(istTafel)
    .map((zeile) => ({
      key: alsText(zeile['key']),
      label: alsText(zeile['label']),
      typ: FELDTYPEN.find(({ wert }) => wert === zeile['typ'])?.wert ?? 'text',
      papier: alsText(zeile['papier']),
    }));
}

/** The same of the labels that a kind gives to the common fields. */
export function beschriftungenAus(
  roh: unknown,
): Record<string, { label: string; papier?: string }> {
  const eintraege = Object.entries(alsTafel(roh));
  return Object.fromEntries(
    eintraege.flatMap(([key, eigenes]) => {
      if (!istTafel(eigenes)) return [];
      const [label, papier] = [nurText(eigenes['label']), nurText(eigenes['papier'])];
      return [[key, { label, ...(papier && { papier }) }]];
    }),
  );
}

export function istZeilenschluessel(key: string): boolean {
  return /^z\d+$/.test(key);
}

function heisstEnde({ label, typ }: Pick<Feld, 'label' | 'typ'>): boolean {
  return label === 'Gültig bis' && typ === 'datum';
}

function beschriftet(feld: Feld, { gemeinsam }: Rohwerte): Nachweisfeld {
  const eigenes = istTafel(gemeinsam) ? gemeinsam[feld.key] : null;
  if (!istTafel(eigenes)) return { ...feld };
  const papier = alsText(eigenes['papier']);
  return { ...feld, label: alsText(eigenes['label']) || feld.label, ...(papier && { papier }) };
}
