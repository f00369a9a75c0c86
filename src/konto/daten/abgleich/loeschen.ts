import { nacheinander, VERWEISSCHLANGE } from '../../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { teilNotieren } from './dokumente.ts';
import type { Lauf } from './lauf.ts';
import {
  type Blick,
  blicken,
  notizLassen,
  notizLoeschen,
  schreiben,
  standSchreiben,
  unveraendert,
  wieGelesen,
} from './stand.ts';
import type { Version } from './uebernehmen.ts';
import { etwasBleibt, gruppen } from './zusammengehoerig.ts';

type Loeschung = Blick & { readonly seq: number };

/**
 * Deletes what the service reports as deleted. Law 5: while something of it has changed here, or
 * hangs on it that is not deleted, all of it stays and goes out again.
 */
export async function loeschen(lauf: Lauf, versionen: readonly Version[]): Promise<void> {
  if (versionen.length === 0) return;
  await nacheinander(VERWEISSCHLANGE, async () => {
    const blicke = await blicken(lauf, versionen);
    const alle = blicke.map((blick, i) => ({ ...blick, seq: versionen[i]?.seq ?? 0 }));
    for (const gruppe of gruppen(alle)) {
      if (!(await gemeinsamGeloescht(lauf, gruppe))) await behalten(lauf, gruppe);
    }
  });
}

async function gemeinsamGeloescht(lauf: Lauf, gruppe: readonly Loeschung[]): Promise<boolean> {
  const { tuer } = lauf;
  const hier = gruppe.filter(({ satz }) => satz);
  if (hier.some((blick) => !unveraendert(lauf, blick))) return false;
  if (hier.length > 0 && ((await etwasBleibt(tuer, gruppe)) || (await benutzt(lauf, hier)))) {
    return false;
  }
  const teilnotizen = await Promise.all(gruppe.map((blick) => teilNotieren(lauf, blick)));
  const auftraege = gruppe.flatMap((blick, i) => [
    { tabelle: blick.tabelle, id: blick.id },
    ...standSchreiben(lauf, { ...blick, satz: null }, { h: '', s: blick.seq, g: 1 }),
    ...notizLoeschen(blick),
    ...(teilnotizen[i] ?? []),
  ]);
  const [geschrieben] = await schreiben(lauf, [{ solange: gruppe.map(wieGelesen), auftraege }]);
  if (!geschrieben) return false;
  if (hier.length > 0 && (await etwasBleibt(tuer, gruppe))) {
    // Somebody has added to it in this very moment.
    await tuer.speicher.mehrereSpeichern(
      hier.map(({ tabelle, satz }) => schreibeintrag(tabelle, satz as never)),
    );
    return false;
  }
  lauf.zahlen.geloescht += hier.length;
  return true;
}

/** The next pass offers all of it to the service again. */
async function behalten(lauf: Lauf, gruppe: readonly Loeschung[]): Promise<void> {
  const blicke = await blicken(lauf, gruppe);
  const schritte = blicke.map((blick, i) => {
    const stand = { h: '', s: gruppe[i]?.seq ?? 0, ...(!blick.satz && { g: 1 as const }) };
    return {
      solange: [wieGelesen(blick)],
      auftraege: [
        ...standSchreiben(lauf, blick, stand),
        ...(blick.satz ? notizLassen(blick) : notizLoeschen(blick)),
      ],
    };
  });
  await schreiben(lauf, schritte);
  lauf.nochmal = true;
}

/** Another device could delete a component because it did not know yet what uses it here. */
async function benutzt({ tuer }: Lauf, gruppe: readonly Loeschung[]): Promise<boolean> {
  for (const { tabelle, id } of gruppe) {
    if (tabelle === 'komponenten' && (await tuer.komponenteVerwendung(id))?.benutzt) return true;
  }
  return false;
}
