/*
 * Joins the papers of four sibling modules into one list; the spread order here is the order in
 * SATZ4.
 */
import type { Papier } from '../../papier.ts';
import { fahrzeugpapiere } from './fahrzeugpapiere.ts';
import { kassenbons } from './kassenbons.ts';
import { personenpapiere } from './personenpapiere.ts';
import { rechnungen } from './rechnungen.ts';

export const SATZ4: readonly Papier[] = [
  ...rechnungen,
  ...kassenbons,
  ...personenpapiere,
  ...fahrzeugpapiere,
];
