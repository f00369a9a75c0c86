/*
 * Lists all persons or all animals, each row with a short description and a hint on the state of
 * its proofs, and offers a button to add another.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { eintraege, leer, zeile } from '../../../kern/seiten/bloecke.ts';
import { stammdatenSeite } from '../../../kern/seiten/menueSeite.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { nachweisHinweis } from '../nachweise/status.ts';
import { BESITZER, besitzerAdresse, type Mitreisender } from './tabelle.ts';

export async function seiteBesitzerListe(typ: Mitreisender): Promise<void> {
  const art = BESITZER[typ];
  // One overview covers the proofs of every row, so there is no load per owner. It is looked up by
  // the owner's id below.
  const [staende, uebersicht] = await Promise.all([art.alle(), daten().nachweisUebersicht()]);
  const zeilen = staende.map((stand) =>
    zeile({
      href: besitzerAdresse(typ, stand.objekt.id),
      titel: nameVon(stand),
      angaben: [art.info(stand.aktuell.werte)],
      rechts: nachweisHinweis(uebersicht[stand.objekt.id]),
    }),
  );
  stammdatenSeite(
    art.krumen,
    eintraege(zeilen) ?? leer(art.leer),
    verweis(art.titelNeu, `${art.liste}/neu`, 'knopf'),
  );
}
