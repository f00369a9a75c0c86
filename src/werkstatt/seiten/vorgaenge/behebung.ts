/*
 * Collects the material for the repair help of a fault and lets behebungBlock build it. The lists
 * of the vehicle's cases and documents and of the addresses are loaded together and flattened into
 * plain values.
 */
import { h } from '../../../kern/seiten/h.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { VorgangGeladen } from '../../daten/vorgaenge.ts';
import { istOffeneStoerung } from '../../regeln/vorgang/einsatz.ts';
import { behebungBlock } from '../behebungBlock.ts';
import { vorgangAdresse } from './bereich.ts';

/** The repair help of an open fault; any other case has none. */
export async function behebungZu({
  vorgang,
  aktuell,
}: VorgangGeladen): Promise<HTMLElement | null> {
  // Checked before loading, so that a finished case or a job costs no requests.
  if (!istOffeneStoerung(aktuell.werte)) return null;
  const [vorgaenge, dokumente, adressen] = await Promise.all([
    daten().vorgaengeListe(vorgang.fahrzeugId),
    daten().dokumenteListe(vorgang.fahrzeugId),
    daten().adressenListe(),
  ]);
  // In the flattened lists id comes after the spread, so it wins over a value of the same name.
  // kennung is the prefix of the block's field names.
  return behebungBlock({
    kennung: 'vg-bh',
    id: vorgang.id,
    bezeichnung: aktuell.werte.bezeichnung,
    beschreibung: aktuell.werte.beschreibung,
    komponenteId: vorgang.komponenteId,
    vorgaenge: vorgaenge.map((v) => ({
      ...v.aktuell.werte,
      id: v.vorgang.id,
      komponenteId: v.komponenteId,
    })),
    dokumente: dokumente.map((d) => ({ ...d.aktuell.werte, id: d.dokument.id })),
    adressen: adressen.map((a) => ({ ...a.aktuell.werte, id: a.objekt.id })),
    // Links are passed in as functions, so the block needs no knowledge of addresses.
    vorgangLink: ({ id }) => vorgangAdresse(id),
    dokumentElement: ({ id, bezeichnung }) =>
      h('a', { href: `#/dokument/${enc(id)}`, text: bezeichnung }),
  }).element;
}
