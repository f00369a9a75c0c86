/*
 * Joins seven lists, one per kind of paper, into one flat set. A new list takes part only once it
 * is spread in here.
 */
import type { Papier } from '../../papier.ts';
import { ausweise } from './ausweise.ts';
import { bescheinigungen } from './bescheinigungen.ts';
import { bootspapiere } from './bootspapiere.ts';
import { fuehrerscheine } from './fuehrerscheine.ts';
import { kassenbons } from './kassenbons.ts';
import { rechnungen } from './rechnungen.ts';
import { zulassungen } from './zulassungen.ts';

export const SATZ1: readonly Papier[] = [
  ...rechnungen,
  ...ausweise,
  ...fuehrerscheine,
  ...zulassungen,
  ...kassenbons,
  ...bootspapiere,
  ...bescheinigungen,
];
