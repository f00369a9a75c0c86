import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import { vergleichsform } from '../../../kern/regeln/sortierung.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { hatStatus, istStatus, listeLesen, statusIds } from './zustaende.ts';

/** What an event of a kind does with the status: where it is possible, and where it leads. */
export interface Statusregel {
  readonly gilt: readonly string[];
  readonly danach: string;
  readonly quelle: 'eigene' | 'standard';
}

/** As `danachStatus` of an event kind: it never changes the status and is never blocked. */
export const KEINE = 'keine';

/** The rules of event kinds without one of their own, by the name of the kind. */
export const STANDARD: ReadonlyMap<string, Omit<Statusregel, 'quelle'>> = new Map([
  ['abfahrt', { gilt: ['stillstand'], danach: 'in-fahrt' }],
  ['ankunft', { gilt: ['in-fahrt'], danach: 'stillstand' }],
  ['anhalten', { gilt: ['in-fahrt'], danach: 'stillstand' }],
  ['ablegen', { gilt: ['festgemacht'], danach: 'in-fahrt' }],
  ['anlegen', { gilt: ['in-fahrt'], danach: 'festgemacht' }],
  ['anker werfen', { gilt: ['in-fahrt'], danach: 'vor-anker' }],
  ['anker lichten', { gilt: ['vor-anker'], danach: 'in-fahrt' }],
]);

/** Event kinds are found by name whatever its letter case. */
export function artSchluessel(name: unknown): string {
  return vergleichsform(name);
}

/**
 * The rule that applies to a vehicle of this world. An incomplete rule of the kind's own never
 * falls back to the default, and a rule that names a status of another world has no effect.
 */
export function regelFuer(artWerte: Rohwerte | null | undefined, welt: string): Statusregel | null {
  if (!artWerte || !hatStatus(welt)) return null;
  const ohneEigene = alsText(artWerte['danachStatus']) === '';
  const regel = ohneEigene ? standardregel(artWerte) : eigeneRegel(artWerte);
  if (!regel) return null;
  const moeglich = statusIds(welt);
  return [regel.danach, ...regel.gilt].every((id) => moeglich.includes(id)) ? regel : null;
}

/** The rule fields of an event kind, ready to be stored. Both empty means the default rule. */
export function regelNormal(
  roh: Rohwerte,
): Ergebnis<{ werte: { giltImStatus: string; danachStatus: string } }> {
  const danach = alsText(roh['danachStatus']);
  const gilt = listeLesen(roh['giltImStatus']);
  if (danach === '') {
    return gilt.length > 0
      ? absage({
          danachStatus: 'Bitte wählen, in welchen Status das Ereignis das Fahrzeug bringt.',
        })
      : { ok: true, werte: { giltImStatus: '', danachStatus: '' } };
  }
  if (danach === KEINE) return { ok: true, werte: { giltImStatus: '', danachStatus: KEINE } };
  const fehler: Meldungen = {};
  if (!istStatus(danach)) fehler['danachStatus'] = 'Diesen Status gibt es nicht.';
  if (gilt.length === 0) {
    fehler['giltImStatus'] = 'Bitte wählen, in welchem Status das Ereignis möglich ist.';
  }
  if (hatMeldung(fehler)) return absage(fehler);
  return { ok: true, werte: { giltImStatus: gilt.join(','), danachStatus: danach } };
}

function standardregel(artWerte: Rohwerte): Statusregel | null {
  const regel = STANDARD.get(artSchluessel(artWerte['bezeichnung']));
  return regel ? { ...regel, quelle: 'standard' } : null;
}

function eigeneRegel(artWerte: Rohwerte): Statusregel | null {
  const danach = alsText(artWerte['danachStatus']);
  const gilt = listeLesen(artWerte['giltImStatus']);
  return istStatus(danach) && gilt.length > 0 ? { gilt, danach, quelle: 'eigene' } : null;
}
