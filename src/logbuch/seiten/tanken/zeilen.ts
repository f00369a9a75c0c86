/*
 * Turns the stored values of a booked tank event into labelled lines. Quantity and price are
 * stored per litre but may have been typed in kg, so each helper looks at the typed entry as well
 * and shows both forms in that case.
 */
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import type { Fakt } from '../../../kern/seiten/fakten.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import { alsGetippt } from '../../regeln/tanken/eingabe.ts';
import { tankArtVon } from '../../regeln/tanken/tankereignis.ts';

/** What the page of an event says about its booked tank; nothing for any other event. */
export function tankvorgangZeilen(werte: Werte): Fakt[] {
  if (!werte['tankGebucht']) return [];
  const { entsorgungName, tankName, kraftstoff, voll } = werte;
  const danach = zahlOderNull(werte['fuellstandNach']);
  // Rows with an empty, null or false text are filtered out at the end, so each row may simply
  // yield nothing. A level of 0 survives, because it has become the text `0 l` by then; a missing
  // `voll` removes its row instead of reading `Nein`.
  return [
    { label: 'Vorgang', text: alsText(entsorgungName) },
    { label: 'Tank', text: `${tankName || 'Tank'}${kraftstoff ? ` (${kraftstoff})` : ''}` },
    { label: 'Menge', text: mengeText(werte) },
    { label: 'Preis', text: preisText(werte) },
    {
      label: tankArtVon(werte) === 'leer' ? 'Ganz leer' : 'Voll getankt',
      text: !!voll && (voll === 'ja' ? 'Ja' : 'Nein'),
    },
    { label: 'Füllstand danach', text: danach !== null && `${Tanken.text(danach)} l` },
  ].filter(({ text }) => text);
}

function mengeText({ menge, mengeEingabe }: Werte): string | null {
  if (typeof menge !== 'number') return null;
  // Zero is a valid quantity and marks an event that no longer counts, so it is explained instead
  // of being hidden like a missing one.
  if (menge === 0) return '0 (der Vorgang zählt nicht, der Tank steht auf dem Stand davor)';
  const getippt = alsGetippt(mengeEingabe);
  const liter = `${Tanken.text(menge, 2)} l`;
  return getippt?.einheit === 'kg' ? `${Tanken.text(getippt.wert, 2)} kg = ${liter}` : liter;
}

function preisText({ literpreis, preisEingabe }: Werte): string | null {
  if (typeof literpreis !== 'number') return null;
  const getippt = alsGetippt(preisEingabe);
  const jeLiter = `${Tanken.text(literpreis, 3)} €/l`;
  // For an entry typed in kg, the typed price leads and the price per litre follows in brackets.
  return getippt?.einheit === 'kg' ? `${Tanken.text(getippt.wert, 3)} €/kg (${jeLiter})` : jeLiter;
}
