import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { findeKomponente, type KomponenteMitEintraegen, type Platz } from '../komponente.ts';
import { mitUnterkomponenten, wege } from './baum.ts';

/**
 * The components, each in a place that leads up to the vehicle. Two devices can each have put one of two
 * components under the other, or one of them has taken away what the other has put something under. Of
 * such moves the later one counts, and whatever else has lost its place is where it was before.
 */
export function amFahrzeug<K extends KomponenteMitEintraegen>(liste: readonly K[]): readonly K[] {
  const wegZu = wege(liste);
  const lose = liste.filter(({ komponente }) => wegZu(komponente.id)[0]?.komponente.parentId);
  const [erste] = lose
    .filter(({ komponente: { id, parentId } }) => {
      const oben = findeKomponente(lose, parentId);
      return !oben || mitUnterkomponenten(lose, id).includes(oben.komponente.id);
    })
    .sort((a, b) => vergleicheTexte(umgezogenAm(a), umgezogenAm(b)));
  if (!erste) return liste;
  const platz = platzDavor(
    erste,
    (id) => !findeKomponente(lose, id) && !!findeKomponente(liste, id),
  );
  const neu = { ...erste, komponente: { ...erste.komponente, ...platz } };
  return amFahrzeug(liste.map((stand) => (stand === erste ? neu : stand)));
}

function platzDavor(
  { eintraege }: KomponenteMitEintraegen,
  istFest: (id: string) => boolean,
): Platz {
  const umzuege = eintraege.flatMap(({ verschoben }) => verschoben ?? []);
  const parentId = umzuege.at(-1)?.vonParentId;
  if (parentId && istFest(parentId)) return { parentId, art: null };
  const art = umzuege.flatMap(({ vonArt, nachArt }) => [vonArt, nachArt]).findLast(Boolean);
  return { parentId: null, art: art ?? 'sonstiges' };
}

/** Those that were never moved come last, for they are where they belong; of them the oldest is on top. */
function umgezogenAm({ komponente, eintraege }: KomponenteMitEintraegen): string {
  const umzug = eintraege.findLast(({ verschoben }) => verschoben);
  return `${umzug?.erstelltAm ?? `~ ${komponente.erstelltAm}`} ${komponente.id}`;
}
