/**
 * The run that brings files and tracks in step. The records that describe the files have travelled
 * before; a track belongs to its activity. Each is sent or fetched by itself, so that a failure
 * concerns one of them.
 */
import type { Daten } from '../../../kern/daten/daten.ts';
import { KEIN_PLATZ } from '../../../kern/regeln/ergebnis.ts';
import { EINSTELLUNG_PRUEFUNG } from '../../regeln/abgleich.ts';
import * as Geheim from '../../regeln/geheim/index.ts';
import { epocheLesen } from '../abgleich/dienst.ts';
import { passt } from '../abgleich/pruefwort.ts';
import { standLesen } from '../abgleich/zustand.ts';
import { dateienHolen, dateienLoeschen, dateienSenden, dateienSichten } from './dateien.ts';
import { type Dienstdatei, listeLesen } from './liste.ts';
import { spurenAbgleichen } from './spuren.ts';

export interface Dateizahlen {
  hochgeladen: number;
  geholt: number;
  geloescht: number;
  ohneWort: number;
  zuGross: number;
  fehlenBeimDienst: number;
  fehler: number;
  falschesWort: boolean;
  spurHoch: number;
  spurRunter: number;
  spurOhneWort: number;
  spurGemischt?: number;
}

export interface Dateilauf {
  readonly tuer: Daten;
  readonly halt: AbortSignal;
  readonly melden: (text: string) => void;
  readonly epoche: string;
  /** Only a keyword that all devices share: another one would seal for ever. */
  readonly wort: string | null;
  readonly liste: Map<string, Dienstdatei>;
  readonly zahlen: Dateizahlen;
}

/** The data run comes first: it takes over the epoch of the service. */
export class ErstDieDaten extends Error {}

export async function dateilauf(
  tuer: Daten,
  halt: AbortSignal,
  melden: (text: string) => void,
  getipptes: string | null,
): Promise<Dateizahlen> {
  const [stand, epoche, geraet] = await Promise.all([
    standLesen(tuer),
    epocheLesen({ tuer }),
    tuer.rcGeraet(),
  ]);
  if (stand.epoche !== epoche) {
    throw new ErstDieDaten('Bitte zuerst die Daten abgleichen, dann die Dateien.');
  }
  const wort = getipptes ?? geraet.geheimWort ?? null;
  const richtig = wort !== null && (await istRichtig(tuer, wort, geraet.kontoDatenraumId));
  melden('Dateien beim Dienst prüfen …');
  const lauf: Dateilauf = {
    tuer,
    halt,
    melden,
    epoche,
    wort: richtig ? wort : null,
    liste: await listeLesen(tuer, ''),
    zahlen: { ...NULL, falschesWort: wort !== null && !richtig },
  };
  const sichtung = await dateienSichten(lauf);
  await dateienLoeschen(lauf, sichtung);
  await dateienSenden(lauf, sichtung);
  const platz = await dateienHolen(lauf, sichtung);
  await spurenAbgleichen(lauf);
  if (!platz) throw new Error(KEIN_PLATZ);
  return lauf.zahlen;
}

const NULL: Dateizahlen = {
  hochgeladen: 0,
  geholt: 0,
  geloescht: 0,
  ohneWort: 0,
  zuGross: 0,
  fehlenBeimDienst: 0,
  fehler: 0,
  falschesWort: false,
  spurHoch: 0,
  spurRunter: 0,
  spurOhneWort: 0,
};

async function istRichtig(
  tuer: Daten,
  wort: string,
  kontext: string | null | undefined,
): Promise<boolean> {
  if (wort.length < Geheim.MIN_LAENGE || !kontext) return false;
  const pruefung = await tuer.einstellungLesen(EINSTELLUNG_PRUEFUNG);
  return passt(await Geheim.schluessel(wort, kontext), pruefung);
}
