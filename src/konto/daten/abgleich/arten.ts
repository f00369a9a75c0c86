// Devices that were used before they had one account made the suggested kinds each for itself, and
// the areas of their places.
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { vergleicheTexte, vergleichsform } from '../../../kern/regeln/sortierung.ts';
import { gleicheWerte, type Objekt, type Stand } from '../../../kern/regeln/verlauf.ts';
import type { Lauf } from './lauf.ts';

const TABELLEN = [
  ...['ereignisarten', 'aktivitaetsarten', 'gebiete', 'orte', 'regeln', 'aktivitaeten'],
  ...['nachweisarten', 'nachweise', 'anforderungen'],
];

export function artMerken(lauf: Lauf, tabelle: string): void {
  if (TABELLEN.includes(tabelle)) lauf.neueArten = true;
}

/** Offers each kind once. What names a hidden one keeps it. */
export async function artenVereinen(lauf: Lauf): Promise<void> {
  if (!lauf.neueArten) return;
  lauf.neueArten = false;
  const { tuer } = lauf;
  const verborgen = (art: Stand<Objekt>) => ({ ...art.aktuell.werte, ausgeblendet: 'ja' });
  for (const art of doppelte(await tuer.ereignisartenListe())) {
    await tuer.ereignisartAendern(art.objekt.id, verborgen(art));
    lauf.nochmal = true;
  }
  for (const art of doppelte(await tuer.aktivitaetsartenListe())) {
    await tuer.aktivitaetsartAendern(art.objekt.id, verborgen(art));
    lauf.nochmal = true;
  }
  if (await tuer.gebieteVereinen()) lauf.nochmal = true;
  if (await tuer.nachweisartenVereinen()) lauf.nochmal = true;
}

/** Every device must come to the same choice: the oldest stays. One that the user has changed does too. */
function doppelte(arten: readonly Stand<Objekt>[]): Stand<Objekt>[] {
  const namen = gruppiere(arten.filter(istSichtbar), ({ aktuell }) =>
    vergleichsform(aktuell.werte['bezeichnung']),
  );
  return [...namen.values()].flatMap((gleiche) => {
    const [erste, ...weitere] = gleiche.sort((a, b) => vergleicheTexte(alter(a), alter(b)));
    return weitere.filter((art) => erste && gleicheWerte(art.aktuell.werte, erste.aktuell.werte));
  });
}

function alter({ objekt }: Stand<Objekt>): string {
  return `${objekt.erstelltAm} ${objekt.id}`;
}
