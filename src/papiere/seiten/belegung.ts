/*
 * Puts into two paragraphs how much room stored documents and scans take up, from figures that are
 * fetched together.
 */
import type { Belegung } from '../../kern/regeln/belegung.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { absatz } from '../../kern/seiten/bloecke.ts';
import { daten } from '../../kern/seiten/zustand.ts';

/** How much room documents and scans take on this device. */
export async function belegungZeilen(): Promise<HTMLElement[]> {
  const [dateien, scans, bleibenHier] = await Promise.all([
    daten().dateienBelegung(),
    daten().scansBelegung(),
    daten().scansBleibenHier(),
  ]);
  return [
    absatz(`Dokumente auf diesem Gerät: ${umfang(dateien)}.`),
    absatz(
      `Scans und Fotos von Nachweisen: ${umfang(scans)}.`,
      bleibenHier && ' Sie bleiben immer nur auf diesem Gerät.',
    ),
  ];
}

/**
 * With no files the size is left out and the count stands alone; otherwise the total size follows
 * it.
 */
function umfang({ anzahl, bytes }: Belegung): string {
  const dateien = Hilfen.pluralisiert(anzahl, 'Datei', 'Dateien');
  return anzahl > 0 ? `${dateien}, zusammen ${Hilfen.groesse(bytes)}` : dateien;
}
