/*
 * Joins the second set into one flat list, invoices first, then personal and vehicle papers.
 */
import type { Papier } from '../../papier.ts';
import { fahrzeugpapiere } from './fahrzeugpapiere.ts';
import { personenpapiere } from './personenpapiere.ts';
import { rechnungen } from './rechnungen.ts';

export const SATZ2: readonly Papier[] = [...rechnungen, ...personenpapiere, ...fahrzeugpapiere];
