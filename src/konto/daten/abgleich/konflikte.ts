// Law 4: own versions that gave way to the one of the service. They lie among the store's own notes,
// so each is written in the moment in which it gives way.
import type { Daten } from '../../../kern/daten/daten.ts';
import {
  KONFLIKT,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { neuester } from '../../../kern/regeln/verlauf.ts';
import { alsTafel, textOderNull } from '../../../kern/regeln/werte.ts';
import { istWachdokument } from '../../../notfall/regeln/wache/index.ts';
import {
  anzeigename,
  EINSTELLUNG_PRUEFUNG,
  MAX_KONFLIKTE,
  NUMMERN_TABELLEN,
} from '../../regeln/abgleich.ts';
import { inhaltVon, istMitschrift, istTeil, teilname } from '../../regeln/dokumentteile.ts';
import type { Lauf } from './lauf.ts';
import type { Blick, Schluessel } from './stand.ts';
import { EINTRAEGE_IN } from './umschau.ts';

export interface Konflikt extends Schluessel {
  readonly am: string;
  /** The complete record as it stood here. */
  readonly rec: Satz;
  readonly text: string;
}

/**
 * Histories keep all their entries, the check of the keyword is nobody's work, and what a device writes
 * down or draws by itself is no matter to decide.
 */
export function konfliktMerken(
  { tuer }: Pick<Lauf, 'tuer'>,
  { tabelle, id, satz }: Pick<Blick, 'tabelle' | 'id' | 'satz'>,
): Schreibeintrag[] {
  if (!satz || tabelle === 'verlaeufe' || id === EINSTELLUNG_PRUEFUNG) return [];
  if (istMitschrift(id) || 'kartenbild' in satz) return [];
  const am = tuer.jetzt();
  const name = teilname(id) ?? anzeigename(tabelle);
  const text = [name, bezeichnungVon(satz)].filter(Boolean).join(': ');
  const inhalt: Konflikt = { tabelle, id, am, rec: satz, text };
  return [schreibeintrag('einstellungen', { id: neueId(KONFLIKT + am), konflikt: inhalt })];
}

/** Oldest first, each with the identifier of its note. */
export async function konflikteLesen(
  tuer: Daten,
): Promise<{ readonly notiz: string; readonly konflikt: Konflikt }[]> {
  const notizen = await tuer.speicher.woBeginnt('einstellungen', 'id', KONFLIKT);
  return (
    notizen
      .map((notiz) => ({ notiz: notiz.id, konflikt: notiz['konflikt'] as Konflikt }))
      // Earlier versions kept watches here, and one that is put back would end the next.
      .filter(({ konflikt: { tabelle, id } }) => !istWachdokument(tabelle, id))
      .sort((a, b) => vergleicheTexte(a.notiz, b.notiz))
  );
}

/** What most records are called stands in their history. */
export async function konflikttext(
  tuer: Daten,
  { tabelle, id, text = '' }: Konflikt,
): Promise<string> {
  if (text !== anzeigename(tabelle)) return text;
  const [verlauf = 'verlaeufe'] = EINTRAEGE_IN[tabelle] ?? [];
  const feld = NUMMERN_TABELLEN[verlauf] as 'objektId';
  const eintraege = await tuer.speicher.woEines(verlauf as 'verlaeufe', feld, [id]);
  const name = textOderNull(neuester(eintraege)?.werte?.['bezeichnung']);
  return name ? `${text}: ${name}` : text;
}

/** Only the newest are kept. */
export function konflikteKuerzen(tuer: Daten): Promise<void> {
  return konflikteVergessen(tuer, MAX_KONFLIKTE);
}

export async function konflikteVergessen(tuer: Daten, ausser = 0): Promise<void> {
  const alle = await konflikteLesen(tuer);
  const alte = alle.slice(0, Math.max(0, alle.length - ausser));
  await tuer.speicher.mehrereLoeschen(
    alte.map(({ notiz }) => ({ tabelle: 'einstellungen', id: notiz })),
  );
}

function bezeichnungVon(satz: Satz): string | null {
  const inhalt = alsTafel(istTeil(satz.id) ? inhaltVon(satz)?.wert : satz);
  const werte = alsTafel(inhalt['werte']);
  const namen = [inhalt['bezeichnung'], inhalt['name'], inhalt['label'], werte['bezeichnung']];
  const daten = [inhalt['datum'], werte['datum']];
  return [...namen, ...daten].map(textOderNull).find(Boolean) ?? null;
}
