// Records of another person's vehicle, as the account service delivers them. Nothing about their shape
// is sure: what can't be read, or isn't the record that it claims to be, is left out.
import { fremdesJson } from '../../kern/regeln/json.ts';
import { alsListe, istTafel } from '../../kern/regeln/werte.ts';

export type Satz = Readonly<Record<string, unknown>> & { readonly id: string };

/** By store, in the order delivered. */
export function datensaetze(roh: unknown): Map<string, Satz[]> {
  const tabellen = new Map<string, Satz[]>();
  for (const eintrag of alsListe(roh)) {
    const satz = gelesen(eintrag);
    if (!satz) continue;
    const [tabelle, inhalt] = satz;
    const bisher = tabellen.get(tabelle);
    if (bisher) bisher.push(inhalt);
    else tabellen.set(tabelle, [inhalt]);
  }
  return tabellen;
}

function gelesen(eintrag: unknown): [tabelle: string, satz: Satz] | null {
  if (!istTafel(eintrag) || typeof eintrag['tabelle'] !== 'string') return null;
  try {
    const satz: unknown = fremdesJson(String(eintrag['nutzlast']));
    if (!istTafel(satz) || typeof satz['id'] !== 'string' || satz['id'] !== eintrag['id']) {
      return null;
    }
    return [eintrag['tabelle'], satz as Satz];
  } catch {
    return null;
  }
}
