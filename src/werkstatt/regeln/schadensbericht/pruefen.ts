/*
 * Checks the raw input of a damage report and returns cleaned values together with at most one
 * message per field. A first pass over `FELDER` cleans and measures every text; the rules for
 * single fields follow and work on the cleaned values.
 */
import { hatMeldung, type Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { labelVon } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { datumMeldung, istUhrzeit } from '../../../kern/regeln/zeit.ts';
import { type Geprueft, TEXT_ZUKUNFT } from '../pruefung.ts';
import { ARTEN, FELDER, leer, type Schadenwerte, VERLETZTE } from './felder.ts';

const KURZ = 200;
const LANG = 2000;

export function pruefen(roh: Rohwerte | null | undefined, heute?: string): Geprueft<Schadenwerte> {
  // Starts from an empty report and copies known keys only, so foreign keys in the input are
  // dropped.
  const werte = leer();
  const fehler: Meldungen = {};
  for (const { key, typ } of FELDER) {
    const text = alsText(roh?.[key]);
    werte[key] = typ === 'mehrzeilig' ? text.replace(/\r\n?/g, '\n') : text;
    const grenze = typ === 'mehrzeilig' ? LANG : KURZ;
    if (werte[key].length > grenze) fehler[key] = `Bitte höchstens ${grenze} Zeichen.`;
  }
  if (!labelVon(ARTEN, werte.schadenart))
    fehler['schadenart'] ??= 'Bitte die Art des Schadens wählen.';
  const zumDatum = tagMeldung(werte.datum, heute);
  // Replaces a message about length: for 201 letters, "nicht lesbar" is the more useful answer.
  if (zumDatum) fehler['datum'] = zumDatum;
  if (werte.zeit && !istUhrzeit(werte.zeit)) fehler['zeit'] = 'Die Uhrzeit ist nicht lesbar.';
  if (!werte.hergang) fehler['hergang'] = 'Bitte kurz beschreiben, was passiert ist.';
  if (werte.verletzte && !labelVon(VERLETZTE, werte.verletzte)) {
    fehler['verletzte'] = 'Bitte „Nein“ oder „Ja“ wählen.';
  }
  if (werte.verletzte !== 'ja') {
    // The form hides this field now, so nobody could answer a message about it.
    werte.verletzteText = '';
    // An overlong text may already have been reported in the loop. `ok` is worked out after this,
    // or a hidden field could block the report.
    delete fehler['verletzteText'];
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

function tagMeldung(datum: string, heute?: string): string | null {
  if (!datum) return 'Bitte das Datum des Ereignisses eintragen.';
  const unlesbar = datumMeldung(datum, 'Das Datum ist nicht lesbar.');
  if (unlesbar) return unlesbar;
  // Plain comparison of texts works because a readable date is written year first with leading
  // zeros.
  return heute && datum > heute ? TEXT_ZUKUNFT : null;
}
