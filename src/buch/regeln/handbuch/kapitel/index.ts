import type { Block } from '../bloecke.ts';
import type { KapitelId } from '../titel.ts';
import { einrichten, schnellstart, stammdaten } from './anfang.ts';
import { kasse, rizirevov, stoerung } from './danach.ts';
import { karte, tanken, unterwegs } from './fahrt.ts';
import { erfassen, fahrzeug } from './fahrzeuge.ts';
import { faq, geraete, verleih } from './geraete.ts';
import { checks, planen, wetter } from './planung.ts';
import { listen, orte, personen } from './umfeld.ts';
import { wache, wachgeraet } from './wache.ts';

/** The words on the screen stand in quotes, and nothing else does: a test looks for each of them. */
export const TEXTE: Readonly<Record<KapitelId, readonly Block[]>> = {
  schnellstart,
  einrichten,
  stammdaten,
  erfassen,
  fahrzeug,
  personen,
  orte,
  listen,
  planen,
  checks,
  wetter,
  unterwegs,
  karte,
  tanken,
  wache,
  wachgeraet,
  kasse,
  stoerung,
  rizirevov,
  geraete,
  verleih,
  faq,
};
