import type { Dateiangaben } from '../../kern/regeln/dateityp.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { knopfreihe } from '../../kern/seiten/bloecke.ts';
import { dateiOeffnen, dateiVorschau } from '../../kern/seiten/dateien/dateiOeffnen.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';

type Laden = () => Promise<Dateiangaben | null>;

/** The two buttons of a stored file, and the line that tells what kept it from opening. */
export function dateiKnoepfe(lade: Laden, oeffnenText = 'Öffnen'): Kind {
  const status = h('p', { class: 'datei-meldung', role: 'status' });
  return [
    knopfreihe(
      aktionsknopf(oeffnenText, 'knopf leise', () => dateiOeffnen(lade, false, status)),
      aktionsknopf('Auf dem Gerät speichern', 'knopf leise', () =>
        dateiOeffnen(lade, true, status),
      ),
    ),
    status,
  ];
}

/** The picture in a file of that type; no other file is fetched for it. */
export async function vorschau(mime: unknown, lade: Laden, alt: string): Promise<Kind> {
  if (typeof mime !== 'string' || !mime.startsWith('image/')) return null;
  return dateiVorschau((await lade()) ?? { mime }, alt);
}

export function nameUndGroesse(name: unknown, bytes: unknown): string {
  const groesse = typeof bytes === 'number' && Hilfen.groesse(bytes);
  return groesse ? `${name} (${groesse})` : String(name ?? 'Datei');
}
