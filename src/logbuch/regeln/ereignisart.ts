/** The values of an event kind from what the user entered. */
import { regelNormal } from '../../fahrzeuge/regeln/status/index.ts';
import { ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import { alsText, type Rohwerte, type Wert, type Werte } from '../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import * as Aktionen from './aktionen.ts';
import * as Baukasten from './baukasten/index.ts';
import { zuordnungNormal } from './logbuch/index.ts';
import type { EreignisartWerte } from './saetze.ts';

const MAX_CHECKLISTE = 600;

/** A new kind is visible, and states its assignment and its status rule even where they are empty. */
export function neueArt(roh: Rohwerte): Ergebnis<{ werte: EreignisartWerte }> {
  const leer = { bezeichnung: '', zuordnung: zuordnungNormal(null) };
  return geaenderteArt(leer, {
    ...roh,
    ausgeblendet: 'nein',
    danachStatus: roh['danachStatus'] ?? '',
  });
}

/** What the input does not name stays as it is, except the hidden mark. */
export function geaenderteArt(
  alt: EreignisartWerte,
  roh: Rohwerte,
): Ergebnis<{ werte: EreignisartWerte }> {
  const nennt = (key: string) => roh[key] !== undefined;
  const werte: EreignisartWerte = {
    ...alt,
    bezeichnung: alsText(roh['bezeichnung']),
    ausgeblendet: ausblendwert(roh),
  };
  if (nennt('zuordnung')) werte.zuordnung = zuordnungNormal(roh['zuordnung']);
  if (nennt('giltImStatus') || nennt('danachStatus')) {
    const regel = regelNormal(roh);
    if (!regel.ok) return regel;
    Object.assign(werte, regel.werte);
  }
  const aktion = Aktionen.normal(roh['aktion']);
  if (nennt('aktion') && (aktion || alt.aktion)) werte.aktion = aktion;
  const { gesetzt, fehler, ...gewaehlt } = Baukasten.pruefeZusammenstellung(roh);
  if (hatMeldung(fehler)) return absage(fehler);
  // A kind that has only an action is not rewritten while the lists say the same.
  if (gesetzt && !Baukasten.gleich(gewaehlt, Baukasten.zusammenstellung(alt))) {
    Object.assign(werte, gewaehlt);
    // Empty lists compare as equal to none, so by themselves they would not count as a change.
    if (Baukasten.leer(gewaehlt) && werte.aktion) werte.aktion = '';
  }
  const checkliste = alsText(roh['checkliste']).slice(0, MAX_CHECKLISTE);
  if (nennt('checkliste') && (checkliste || alt.checkliste)) werte.checkliste = checkliste;
  return { ok: true, werte };
}

/** A form spells out what a suggested kind leaves unsaid; that alone is no change by the user. */
export function artUeberlegen(aktuell: Werte, gezeigt: Werte, neu: Werte): Werte {
  const ungesagt = { zuordnung: zuordnungNormal(null), giltImStatus: '', danachStatus: '' };
  const voll = (werte: Werte): Werte => ({ ...ungesagt, ...werte });
  const werte = aenderungenUeberlegen(
    voll(aktuell),
    voll(gezeigt),
    voll(neu),
    ZUSAMMEN.ereignisart,
  );
  const gesagt = ([key, wert]: [string, Wert]) => key in aktuell || wert !== voll({})[key];
  return Object.fromEntries(Object.entries(werte).filter(gesagt));
}
