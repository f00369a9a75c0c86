import { daten } from '../../../kern/seiten/zustand.ts';
import {
  artVon,
  type Kandidaten,
  seiteLesen,
  zusammenfuehren,
} from '../../regeln/erfassung/index.ts';
import { istEigeneArt } from '../../regeln/vorlagen.ts';
import type { Feldwert, Seiteneintrag, Sitzung } from '../sitzung.ts';
import { motorenVorgabe } from './fahrzeug.ts';
import { kostenVorschlagen } from './kosten.ts';
import { personVorschlagen } from './person.ts';

/** Makes one proposal of all pages of the capture, and finds where it belongs. */
export async function ergebnisAufbauen(s: Sitzung): Promise<void> {
  if (!s.artGewaehlt) s.artId = erkannteArt(s);
  const vonHand = Object.entries(s.felder).filter(([, feld]) => feld.hand);
  const art = artVon(s.artId);
  const ergebnisse = s.seiten.map((eintrag) => ergebnisAls(eintrag, s.artId));
  const gelesen: Record<string, Feldwert> = art
    ? zusammenfuehren(ergebnisse, art.angaben, daten().heute())
    : {};
  s.felder = { ...gelesen, ...Object.fromEntries(vonHand) };
  if (art?.gehoertZu === 'kosten') await kostenVorschlagen(s);
  else if (art?.gehoertZu === 'person') await personVorschlagen(s);
  else if (art) await motorenVorgabe(s);
}

/**
 * The kind with the most points over all pages; of equal ones the first that was met. What Drovalin is
 * to learn can only be a paper that it has learned before.
 */
export function erkannteArt({
  seiten,
  vorgabe,
}: Pick<Sitzung, 'seiten' | 'vorgabe'>): string | null {
  const punkte = new Map<string, number>();
  for (const treffer of seiten.flatMap(({ ergebnis }) => ergebnis.treffer)) {
    if (vorgabe?.neu && !istEigeneArt(treffer.artId)) continue;
    punkte.set(treffer.artId, (punkte.get(treffer.artId) ?? 0) + treffer.punkte);
  }
  const [beste] = [...punkte].sort(([, a], [, b]) => b - a);
  return beste?.[0] ?? null;
}

/** What a page says as a document of this kind, with what stands at learned places. */
function ergebnisAls(
  { ergebnis, seite, gelernt }: Seiteneintrag,
  artId: string | null,
): { felder: Kandidaten } {
  const passt = ergebnis.artId === artId;
  const { felder } = passt ? ergebnis : seiteLesen(seite, { artId, heute: daten().heute() });
  const gelernte = gelernt?.artId === artId ? gelernt?.felder : {};
  const mitGelernten = Object.entries(gelernte ?? {}).map(([rolle, kandidat]) => {
    return [rolle, [...(felder[rolle] ?? []), kandidat]];
  });
  return { felder: { ...felder, ...Object.fromEntries(mitGelernten) } };
}
