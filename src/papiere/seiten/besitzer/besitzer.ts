/*
 * Builds the page of one person or animal: a head card with the details, the proofs, an optional
 * scan section and the history. What differs between the two comes from `BESITZER[typ]`, so the
 * page itself hardly branches by type. The owner and the proofs are loaded together, and a missing
 * owner ends at the not-found page before anything is built.
 */
import type { Scanbereich } from '../../../erfassung/regeln/scanbereich.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { hilfe, knopfreihe, kopfkarte } from '../../../kern/seiten/bloecke.ts';
import { fakten, gefuellte } from '../../../kern/seiten/fakten.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { nachweiseBereich } from '../nachweise/bereich.ts';
import { verschlossenes } from '../verschlossen.ts';
import { BESITZER, besitzerAdresse, listenKrumen, type Mitreisender } from './tabelle.ts';

/**
 * `scanBereich` is handed in by the caller; without it the optional call yields undefined and the
 * page has no scan section.
 */
export async function seiteBesitzer(
  typ: Mitreisender,
  id: string,
  scanBereich?: Scanbereich,
): Promise<void> {
  const art = BESITZER[typ];
  // The proofs are fetched even if the owner turns out not to exist; their list is then dropped.
  const [geladen, nachweise] = await Promise.all([art.laden(id), daten().nachweiseListe(typ, id)]);
  if (!geladen) return nichtGefunden(`${art.schale} nicht gefunden`);
  const { aktuell, verlauf } = geladen;
  const name = nameVon(geladen);
  const adresse = besitzerAdresse(typ, id);
  // An empty list leaves out the facts and brings the hint that there are no details yet, unless
  // `verschlossenes` has something to show in its place. The history follows only from the second
  // entry on, as a single one has no change to show.
  const angaben = gefuellte(art.felder(), aktuell.werte);
  seite(
    name,
    [
      krumen([...listenKrumen(typ), [name]]),
      kopfkarte(
        art.schale,
        name,
        angaben.length > 0 && fakten(angaben),
        verschlossenes(aktuell) ?? (angaben.length === 0 && hilfe('Noch keine weiteren Angaben.')),
        hilfe(`Stand vom ${Hilfen.zeitpunkt(aktuell.erstelltAm)}, per Handeingabe`),
        knopfreihe(verweis('Angaben ändern', `${adresse}/aendern`)),
      ),
      nachweiseBereich(nachweise, adresse),
      scanBereich?.({
        gehoertZu: 'person',
        personId: id,
        bezeichnung: name,
        titel: 'Weiteres Dokument scannen',
        hilfe:
          'Zum Beispiel Führerschein oder Bootsführerschein. Das Dokument kommt zu dieser Person.',
      }),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(
      verweis('Zur Liste', art.liste),
      verweis('Nachweis hinzufügen', `${adresse}/nachweis/neu`, 'knopf'),
    ),
  );
}
