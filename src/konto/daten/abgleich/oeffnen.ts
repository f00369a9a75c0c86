/*
 * Takes the records noted as waiting with a closed block, opens each block with the run's key and
 * writes the result back with its new state. Planning and writing are apart: `geoeffnet` only
 * returns a step, or null where the record is to go on waiting, and `oeffnenLokal` writes a batch
 * of steps together. Each step names the note mark that was read, so a write by the user in
 * between is noticed.
 */
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { istTeil } from '../../regeln/dokumentteile.ts';
import { oeffnen } from '../../regeln/geheim/index.ts';
import { teilNotieren } from './dokumente.ts';
import { konfliktMerken } from './konflikte.ts';
import type { Lauf } from './lauf.ts';
import { eintragLesen, folgendeNennen } from './luecken.ts';
import {
  type Blick,
  blicken,
  dienstText,
  notizLassen,
  schreiben,
  standSchreiben,
  verschlossenerBlock,
  wartende,
  wieGelesen,
} from './stand.ts';
import { teilVereinen } from './teile.ts';
import { inStapeln } from './umschau.ts';
import { objektMerken } from './verlaeufe.ts';

/** Opens what arrived while this device had no keyword. */
export async function oeffnenLokal(lauf: Lauf): Promise<void> {
  for await (const stapel of inStapeln(lauf, await wartende(lauf, ['zu']))) {
    const blicke = await blicken(lauf, stapel);
    const schritte = await Promise.all(blicke.map((blick) => geoeffnet(lauf, blick)));
    await folgendeNennen(lauf, blicke);
    // Nulls drop out before writing, so indexes match the answer: of [A, null, B] the second
    // result belongs to B. A step that was not written keeps its waiting row for a later run.
    const moegliche = schritte.flatMap((schritt) => schritt ?? []);
    const geschrieben = await schreiben(lauf, moegliche);
    const fertige = moegliche.filter((_, i) => geschrieben[i]);
    lauf.zahlen.geoeffnet += fertige.length;
    lauf.zahlen.konflikte += fertige.filter(({ verdraengt }) => verdraengt).length;
  }
}

async function geoeffnet(lauf: Lauf, blick: Blick) {
  const { tabelle, id, satz, text, stand } = blick;
  const block = satz && verschlossenerBlock(satz);
  if (!lauf.key || !block || !text || !stand) return null;
  // Table and id are bound into the sealing, so the same pair must be given here as when the block
  // was made.
  const aad = Abgleich.schluessel(tabelle, id);
  // A failure becomes null here; a rejection would end `Promise.all` for the whole batch.
  const klartext = await oeffnen(lauf.key, aad, block).catch(() => null);
  const inhalt = klartext === null ? null : Abgleich.blockLesen(klartext);
  if (!klartext || !inhalt?.ok) return neuVersiegelt(lauf, blick);
  // Typed beside the closed block, or kept when it came.
  const { geheim: _, ...offen } = satz as typeof satz & { readonly geheim?: string };
  // With nothing private beside the block, its own content stands in, so nothing counts as typed
  // here.
  const eigenes = Abgleich.blockLesen(Abgleich.geheimTeil(tabelle, offen)?.text ?? klartext);
  const raum = lauf.tuer.datenraumId;
  const gelesen = Abgleich.vonDienst(tabelle, text.nutzlast, raum, satz, inhalt);
  // What else is in it only a newer version knows.
  if (verschlossenerBlock(gelesen) && Abgleich.enthaelt(satz, gelesen)) return null;
  const istEintrag = tabelle in Abgleich.NUMMERN_TABELLEN;
  const passt = eigenes.ok && Abgleich.enthaelt(inhalt.daten, eigenes.daten);
  const getippt = !istEintrag && !passt;
  const beide = getippt && istTeil(id) ? teilVereinen(offen, gelesen) : null;
  const neu = istEintrag
    ? await eintragLesen(lauf, tabelle, gelesen, satz, stand)
    : (beide?.gilt ?? gelesen);
  // A merged part gives up only what lost; any other typed record is handed over whole.
  const verdraengt = beide ? beide.eigenes : getippt && satz;
  const konflikt = verdraengt ? konfliktMerken(lauf, { ...blick, satz: verdraengt }) : [];
  objektMerken(lauf, tabelle, neu);
  // If this fingerprint differs from the service's, a note is left so that the record is sent.
  const danach = await dienstText(lauf, tabelle, neu, stand);
  return {
    verdraengt: konflikt.length > 0,
    solange: [wieGelesen(blick)],
    auftraege: [
      schreibeintrag(tabelle, neu as never),
      ...standSchreiben(lauf, { ...blick, satz: neu, text: danach }, stand),
      ...(danach?.abdruck === stand.h ? [] : notizLassen(blick)),
      ...konflikt,
      ...(await teilNotieren(lauf, blick)),
    ],
  };
}

/**
 * The keyword is the right one, so the block was sealed with an earlier one, or for an account that is
 * gone, and nobody will ever open it. Whoever still has what was in it seals that for the others.
 */
async function neuVersiegelt(lauf: Lauf, blick: Blick) {
  const { tabelle, satz, stand } = blick;
  const { geheim: _, ...offen } = satz as Satz & { readonly geheim?: string };
  if (!stand || !Abgleich.hatPrivates(tabelle, offen)) return null;
  // Without the old block, `dienstText` seals the open content with the present key.
  const danach = { ...blick, satz: offen, text: await dienstText(lauf, tabelle, offen, stand) };
  return {
    verdraengt: false,
    solange: [wieGelesen(blick)],
    auftraege: [
      schreibeintrag(tabelle, offen as never),
      ...standSchreiben(lauf, danach, stand),
      ...notizLassen(blick),
    ],
  };
}
