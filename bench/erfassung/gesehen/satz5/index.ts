/*
 * Joins the four groups of papers into one read-only list: invoices, receipts, personal papers,
 * then vehicle papers.
 */
import type { Papier } from '../../papier.ts';
import { fahrzeugpapiere } from './fahrzeugpapiere.ts';
import { kassenbons } from './kassenbons.ts';
import { personenpapiere } from './personenpapiere.ts';
import { rechnungen } from './rechnungen.ts';

export const SATZ5: readonly Papier[] = [
  ...rechnungen,
  ...kassenbons,
  ...personenpapiere,
  ...fahrzeugpapiere,
];
