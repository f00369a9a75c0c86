/*
 * Gathers what a vehicle's page shows about its papers, loading all of it at once and returning
 * the three blocks in display order.
 */
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { eigeneDokumente } from '../regeln/dokument.ts';
import { anforderungenBereich } from './anforderungen/bereich.ts';
import { besitzerAdresse } from './besitzer/tabelle.ts';
import { dokumenteBereich } from './dokumente/bereich.ts';
import { nachweiseBereich } from './nachweise/bereich.ts';

/** The proofs, the requirements and the documents on the page of a vehicle. */
export async function fahrzeugpapiere({ id, art, geliehen }: Fahrzeug): Promise<HTMLElement[]> {
  // For a vehicle that is not lent, `geliehen &&` yields a plain falsy value, which `Promise.all`
  // passes through without a request.
  const [nachweise, papier, anforderungen, dokumente] = await Promise.all([
    daten().nachweiseListe('fahrzeug', id),
    geliehen && daten().leihPapierStand(id),
    daten().anforderungenListe(id),
    daten().dokumenteListe(id),
  ]);
  const adresse = besitzerAdresse('fahrzeug', id);
  // Counts the whole list, while the block gets just the result of `eigeneDokumente`. With 5 in
  // all and 2 of them shown, the block adds its link to all 5.
  const gesamt = { anzahl: dokumente.length, href: `${adresse}/dokumente` };
  return [
    nachweiseBereich(nachweise, adresse, papier),
    anforderungenBereich(anforderungen, id, Fahrzeugarten.artSicher(art).welt),
    dokumenteBereich(eigeneDokumente(dokumente, null), adresse, gesamt),
  ];
}
