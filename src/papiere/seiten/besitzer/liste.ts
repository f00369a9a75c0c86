import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { eintraege, leer, zeile } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { nachweisHinweis } from '../nachweise/status.ts';
import { BESITZER, besitzerAdresse, type Mitreisender } from './tabelle.ts';

export async function seiteBesitzerListe(typ: Mitreisender): Promise<void> {
  const art = BESITZER[typ];
  const [staende, uebersicht] = await Promise.all([art.alle(), daten().nachweisUebersicht()]);
  const zeilen = staende.map((stand) =>
    zeile({
      href: besitzerAdresse(typ, stand.objekt.id),
      titel: nameVon(stand),
      angaben: [art.info(stand.aktuell.werte)],
      rechts: nachweisHinweis(uebersicht[stand.objekt.id]),
    }),
  );
  seite(
    art.krumen,
    [
      krumen([...KR_STAMM, [art.krumen]]),
      h('h1', { text: art.krumen }),
      eintraege(zeilen) ?? leer(art.leer),
    ],
    leiste(verweis('Zurück', '#/stammdaten'), verweis(art.titelNeu, `${art.liste}/neu`, 'knopf')),
  );
}
