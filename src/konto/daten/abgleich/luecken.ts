// Law 6: who corrects an entry whose private part is closed to him writes one without it, and that
// becomes the current state. The new entry names the closed one and what he typed himself, and the
// first device that can open the earlier one puts its other private values into the new entry.
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { nurTexte } from '../../../komponenten/regeln/texte.ts';
import { eintragErgaenzt, geheimTeil, NUMMERN_TABELLEN } from '../../regeln/abgleich.ts';
import type { Lauf } from './lauf.ts';
import {
  blicken,
  LUECKE,
  notizLassen,
  type Schluessel,
  schreiben,
  verschlossenerBlock,
  wartende,
  wieGelesen,
} from './stand.ts';
import { geschriebene, inStapeln } from './umschau.ts';

interface Luecke {
  readonly id: string;
  /** The names of the private values that the entry has itself, sealed or not. */
  readonly eigene: readonly string[];
}

/** Before anything is opened, or it could no longer be told what the user saw. */
export async function lueckenNennen(lauf: Lauf): Promise<void> {
  const neue = (await geschriebene(lauf)).filter(({ tabelle }) => tabelle in NUMMERN_TABELLEN);
  // What follows a named one has to be named as well, in whatever order they are read.
  while (await einmalNennen(lauf, neue)) lauf.halt.throwIfAborted();
}

async function einmalNennen(lauf: Lauf, neue: readonly Schluessel[]): Promise<boolean> {
  let genannt = false;
  for await (const stapel of inStapeln(lauf, neue)) {
    const blicke = await blicken(lauf, stapel);
    const schritte = blicke.map(async (blick) => {
      const { satz, stand, tabelle } = blick;
      const id: unknown = satz && !stand && Reflect.get(satz, 'korrekturZu');
      if (typeof id !== 'string' || !satz || lueckeVon(satz)) return [];
      const vorher: Satz | null = await lauf.tuer.speicher.holen(tabelle, id);
      if (!vorher || !(verschlossenerBlock(vorher) || lueckeVon(vorher))) return [];
      const luecke: Luecke = { id, eigene: eigeneNamen(tabelle, satz) };
      const benannt = schreibeintrag(tabelle, { ...satz, [LUECKE]: luecke } as never);
      return [{ solange: [wieGelesen(blick)], auftraege: [benannt] }];
    });
    const geschrieben = await schreiben(lauf, (await Promise.all(schritte)).flat());
    if (geschrieben.some(Boolean)) genannt = true;
  }
  return genannt;
}

export async function lueckenSchliessen(lauf: Lauf): Promise<void> {
  const offene = await wartende(lauf, ['luecke']);
  const blicke = await blicken(lauf, offene);
  // One may follow another, so the earliest come first.
  blicke.sort((a, b) => Number(nrVon(a.satz)) - Number(nrVon(b.satz)));
  for (const blick of blicke) {
    const { satz, tabelle } = blick;
    const luecke = satz && lueckeVon(satz);
    const vorher: Satz | null = luecke && (await lauf.tuer.speicher.holen(tabelle, luecke.id));
    if (!satz || !luecke || !vorher || verschlossenerBlock(vorher) || lueckeVon(vorher)) continue;
    const voll = eintragErgaenzt(tabelle, satz, vorher, luecke.eigene);
    const { [LUECKE]: _, ...ergaenzt } = voll as Satz & { readonly [LUECKE]?: Luecke };
    const auftraege = [schreibeintrag(tabelle, ergaenzt as never), ...notizLassen(blick)];
    await schreiben(lauf, [{ solange: [wieGelesen(blick)], auftraege }]);
    lauf.nochmal = true;
  }
}

function lueckeVon(satz: Satz): Luecke | null {
  const luecke: unknown = Reflect.get(satz, LUECKE);
  if (!istTafel(luecke) || typeof luecke['id'] !== 'string') return null;
  return { id: luecke['id'], eigene: nurTexte(luecke['eigene']) };
}

function eigeneNamen(tabelle: Schluessel['tabelle'], satz: Satz): string[] {
  const werte: unknown = Reflect.get(satz, 'werte');
  return Object.entries(istTafel(werte) ? werte : {})
    .filter(([name, wert]) => geheimTeil(tabelle, { ...satz, werte: { [name]: wert } } as Satz))
    .map(([name]) => name);
}

function nrVon(satz: Satz | null): unknown {
  return satz && Reflect.get(satz, 'nr');
}
