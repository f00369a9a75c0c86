import { ausblendwert } from '../../../kern/regeln/ausblenden.ts';
import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../../kern/regeln/pruefung.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsText, nurText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { besuchFelder } from '../reiseorte/besuch.ts';
import { type Besuch, type Besuchstand, type Standortstand, standVon } from '../saetze.ts';

export const STANDORT_FREMD = 'Diesen Standort gibt es an diesem Ort nicht.';

const ANGABEN = ['datum', 'zeit', 'ausstattung', 'ausstattungSonst', 'notiz'];
export const LANDSTROM = ['landstrom', 'landstromAutomat', 'landstromMenge'];

const GRENZEN: Readonly<Record<string, Partial<Feld>>> = {
  ausstattungSonst: { maxLaenge: 200 },
  landstromMenge: { max: 100_000 },
};

/** The plain values of a visit: neither its place nor its costs. */
export function pruefeBesuch(roh: Rohwerte, heute: string): Pruefung {
  const felder = besuchFelder()
    .filter(({ key }) => ANGABEN.includes(key) || LANDSTROM.includes(key))
    .map((feld) => ({ ...feld, ...GRENZEN[feld.key] }));
  // What was said about the machine counts only with the tick.
  const eingabe =
    alsText(roh['landstrom']) === 'ja' ? roh : { ...roh, landstromAutomat: '', landstromMenge: '' };
  const { werte, fehler } = pruefeWerte(felder, eingabe, Number(heute.slice(0, 4)), {
    ohneBezeichnung: true,
  });
  if (werte['landstromMenge'] !== null && !werte['landstromAutomat']) {
    fehler['landstromAutomat'] = 'Bitte wählen, ob der Automat Zeit oder Strom (kWh) verkauft.';
  }
  if (alsText(werte['datum']) > heute) fehler['datum'] = 'Ein Besuch liegt nicht in der Zukunft.';
  return { ok: !hatMeldung(fehler), werte, fehler };
}

/** The values of a visit after a change. Only what the input names changes, and never the place. */
export function geaenderterBesuch(
  bisher: Werte,
  roh: Rohwerte,
  standorte: readonly Standortstand[],
  heute: string,
): Ergebnis<{ werte: Werte }> {
  const genannt = (key: string) => roh[key] !== undefined;
  const strom = LANDSTROM.some(genannt) ? auszug(bisher, LANDSTROM) : {};
  const pruefung = pruefeBesuch({ ...strom, ...roh }, heute);
  const fehler: Meldungen = { ...pruefung.fehler };
  if (genannt('datum') && !pruefung.werte['datum']) fehler['datum'] ??= 'Bitte das Datum angeben.';
  const werte = { ...bisher, ...auszug(pruefung.werte, ANGABEN.filter(genannt)) };
  if (genannt('standortId')) {
    const standortId = nurText(roh['standortId']) || null;
    if (standortId && !gehoertZu(standorte, standortId, bisher['ortId']))
      fehler['standortId'] = STANDORT_FREMD;
    werte['standortId'] = standortId;
  }
  if (hatMeldung(fehler)) return absage(fehler);
  // A visit without shore power holds no values for it: "nein" for such a one is no change.
  const angeschlossen = [bisher, pruefung.werte].some(({ landstrom }) => landstrom === 'ja');
  if (angeschlossen && LANDSTROM.some(genannt))
    Object.assign(werte, auszug(pruefung.werte, LANDSTROM));
  if (genannt('ausgeblendet')) werte['ausgeblendet'] = ausblendwert(roh);
  return { ok: true, werte };
}

export function gehoertZu(
  standorte: readonly Standortstand[],
  standortId: string,
  ortId: unknown,
): boolean {
  const standort = standVon(standorte, standortId);
  return standort !== null && standort.objekt.ortId === ortId;
}

/** That of its trip now: the visit may have been entered while the trip had the wrong one. */
export function besuchsfahrzeug(
  besuch: Besuch,
  reise: { readonly aktuell: { readonly werte: Werte } } | null,
): string {
  return alsText(reise?.aktuell.werte['fahrzeugId']) || besuch.fahrzeugId;
}

export function istBesucht({ aktuell }: Besuchstand): boolean {
  return aktuell.werte['status'] === 'besucht';
}

export function besuchSchluessel({ aktuell: { werte } }: Besuchstand): string {
  return `${alsText(werte['datum'])}T${alsText(werte['zeit']) || '00:00'}`;
}

/** The earlier visit first; within one minute the one entered first. */
export function nachBesuchszeit(a: Besuchstand, b: Besuchstand): number {
  return (
    vergleicheTexte(besuchSchluessel(a), besuchSchluessel(b)) ||
    vergleicheTexte(a.objekt.erstelltAm, b.objekt.erstelltAm)
  );
}

export function auszug(werte: Werte, keys: readonly string[]): Werte {
  return Object.fromEntries(keys.map((key) => [key, werte[key] ?? null]));
}
