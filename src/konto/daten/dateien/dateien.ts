import { notizId, schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { istQuotaFehler } from '../../../kern/regeln/ergebnis.ts';
import type { Dateiinhalt, SatzVon } from '../../../kern/regeln/saetze.ts';
import { DATEI_TABELLEN } from '../../../kern/regeln/tabellen.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { bytesHier } from '../../../papiere/regeln/datei.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { staendeLesen } from '../abgleich/stand.ts';
import { inStapeln, STAPEL } from '../abgleich/umschau.ts';
import { dienstFrage } from '../dienstfrage.ts';
import type { Dateilauf } from './lauf.ts';
import type { Dienstdatei } from './liste.ts';
import { ausgepackt, herunter, hinauf, ruht, verpackt } from './transport.ts';

type Tabelle = (typeof DATEI_TABELLEN)[number];
type Datei = { readonly tabelle: Tabelle; readonly id: string };

/** What is to be done, before the first byte travels. */
export interface Sichtung {
  readonly hier: ReadonlySet<string>;
  readonly zuSenden: readonly Datei[];
  readonly zuHolen: readonly Datei[];
}

/** The key of a file, at the service as here. */
export const dateiKey = Abgleich.schluessel;

/** Whether the content of a file is on this device. */
export function istDatei(inhalt: unknown): inhalt is Dateiinhalt {
  return bytesHier(inhalt) > 0;
}

/** Looks at all descriptions; the contents stay unread. */
export async function dateienSichten(lauf: Dateilauf): Promise<Sichtung> {
  const hier = new Set<string>();
  const wege = { zuSenden: [] as Datei[], zuHolen: [] as Datei[] };
  for (const tabelle of DATEI_TABELLEN) {
    for await (const saetze of beschreibungen(lauf, tabelle)) {
      for (const satz of saetze) {
        hier.add(dateiKey(tabelle, satz.id));
        const weg = wegFuer(lauf, tabelle, satz);
        if (weg) wege[weg].push({ tabelle, id: satz.id });
      }
    }
  }
  return { hier, ...wege };
}

async function* beschreibungen<T extends Tabelle>(
  { tuer: { speicher } }: Dateilauf,
  tabelle: T,
): AsyncGenerator<SatzVon<T>[]> {
  for (let nach = ''; ; ) {
    await speicher.vortritt();
    const saetze = await speicher.danach(tabelle, nach, STAPEL);
    const letzter = saetze.at(-1);
    if (!letzter) return;
    yield saetze;
    nach = letzter.id;
  }
}

/** Nothing for a file that is right as it is, or can't travel. */
function wegFuer(
  { liste, wort, zahlen }: Dateilauf,
  tabelle: Tabelle,
  { id, inhalt, groesse }: SatzVon<Tabelle>,
): 'zuSenden' | 'zuHolen' | null {
  const datei = { tabelle, id };
  const dort = liste.get(dateiKey(tabelle, id));
  const eigene = bytesHier(inhalt);
  if (!eigene || stehtDort(datei, dort, eigene, groesse)) return 'zuHolen';
  if (liegtRichtig(datei, dort, eigene, groesse)) return null;
  const zuGross = eigene > Abgleich.MAX_DATEI_BYTES;
  if (!zuGross && (wort || !Abgleich.nurVersiegelt(tabelle, id))) return 'zuSenden';
  zahlen[zuGross ? 'zuGross' : 'ohneWort']++;
  return null;
}

/** Removes what belongs to records that are deleted. */
export async function dateienLoeschen(lauf: Dateilauf, { hier }: Sichtung): Promise<void> {
  const fremde = [...lauf.liste.keys()].flatMap((key) => {
    const [tabelle = '', ...id] = key.split('/');
    const dabei = Abgleich.DATEI_TABELLEN.includes(tabelle) && !hier.has(key);
    return dabei ? [{ tabelle: tabelle as Tabelle, id: id.join('/') }] : [];
  });
  await offeneLoeschen(lauf);
  for await (const stapel of inStapeln(lauf, fremde)) {
    const staende = await staendeLesen(lauf, stapel);
    for (const datei of stapel.filter((_, i) => staende[i]?.g)) {
      lauf.halt.throwIfAborted();
      lauf.melden('Gelöschte Dateien beim Dienst entfernen …');
      await dienstFrage(lauf.tuer, 'POST', '/datei/loeschen', datei);
      lauf.zahlen.geloescht++;
    }
  }
}

/** Earlier versions sent pictures of the way in plain. With a keyword the sealed one takes their place. */
async function offeneLoeschen({ tuer, wort, liste, halt }: Dateilauf): Promise<void> {
  if (wort) return;
  for (const [key, { verschluesselt }] of liste) {
    const [tabelle = '', ...rest] = key.split('/');
    const id = rest.join('/');
    if (verschluesselt || !Abgleich.nurVersiegelt(tabelle, id)) continue;
    halt.throwIfAborted();
    await dienstFrage(tuer, 'POST', '/datei/loeschen', { tabelle, id });
    liste.delete(key);
  }
}

export async function dateienSenden(lauf: Dateilauf, { zuSenden }: Sichtung): Promise<void> {
  for (const [i, { tabelle, id }] of zuSenden.entries()) {
    if (ruht(lauf, dateiKey(tabelle, id))) continue;
    lauf.melden(`Dateien hochladen: ${i + 1} von ${zuSenden.length} …`);
    const satz = await lauf.tuer.speicher.holen(tabelle, id);
    if (!satz || !istDatei(satz.inhalt)) continue;
    const offen = satz.inhalt instanceof Blob ? satz.inhalt : new Blob([satz.inhalt]);
    const geheim = Abgleich.nurVersiegelt(tabelle, id);
    const inhalt = geheim ? await verpackt(lauf, { art: 'datei', tabelle, id }, offen) : offen;
    if (inhalt && (await hinauf(lauf, tabelle, id, inhalt, geheim))) lauf.zahlen.hochgeladen++;
  }
}

/**
 * Stops at the first file for which there is no room, and tells so. By itself the device then waits an
 * hour: the same photos must not come over a mobile network again every minute.
 */
export async function dateienHolen(lauf: Dateilauf, { zuHolen }: Sichtung): Promise<boolean> {
  const { tuer } = lauf;
  const eben = Math.abs(Date.now() - (tuer.ohnePlatzAm ?? 0)) < STUNDE_MS;
  if (tuer.autoLaeuft && eben) return true;
  try {
    await alleHolen(lauf, zuHolen);
    return true;
  } catch (fehler) {
    if (!istQuotaFehler(fehler)) throw fehler;
    tuer.ohnePlatzAm = Date.now();
    return false;
  }
}

async function alleHolen(lauf: Dateilauf, zuHolen: readonly Datei[]): Promise<void> {
  for (const [i, { tabelle, id }] of zuHolen.entries()) {
    const dort = lauf.liste.get(dateiKey(tabelle, id));
    if (ruht(lauf, dateiKey(tabelle, id))) continue;
    if (!dort) lauf.zahlen.fehlenBeimDienst++;
    else if (dort.verschluesselt && !lauf.wort) lauf.zahlen.ohneWort++;
    else {
      lauf.melden(`Dateien holen: ${i + 1} von ${zuHolen.length} …`);
      await eineHolen(lauf, tabelle, id, dort.groesse);
    }
  }
}

async function eineHolen(
  lauf: Dateilauf,
  tabelle: Tabelle,
  id: string,
  groesse: number,
): Promise<void> {
  const { speicher } = lauf.tuer;
  const geholt = await herunter(lauf, tabelle, id);
  if (!geholt) return;
  // The login page of a harbour's network would take the place of a ship's papers.
  if (geholt.bytes.size !== groesse) {
    lauf.zahlen.fehler++;
    return;
  }
  const notiz = notizId(tabelle, id);
  const gelesen = await speicher.holen('einstellungen', notiz);
  const satz = await speicher.holen(tabelle, id);
  if (!satz) return;
  const { bytes, verschluesselt } = geholt;
  const inhalt = verschluesselt
    ? await ausgepackt(lauf, bytes, satz.mime)
    : bytes.slice(0, bytes.size, satz.mime || '');
  if (!inhalt) return;
  lauf.halt.throwIfAborted();
  // Who changes or deletes the record at this moment finds the file with the next run.
  const marke = gelesen ? String(gelesen['marke']) : null;
  const [geschrieben] = await speicher.abgleichSchreiben([
    {
      solange: [{ id: notiz, marke }],
      auftraege: [schreibeintrag<Tabelle>(tabelle, { ...satz, inhalt })],
    },
  ]);
  if (geschrieben) lauf.zahlen.geholt++;
}

/**
 * Map pictures are drawn by each device in a size of its own, under one identifier. The record
 * states whose counts: what the service holds in that size stays there, and comes to the others.
 */
function stehtDort(
  { tabelle, id }: Datei,
  dort: Dienstdatei | undefined,
  eigene: number,
  genannte: number,
): boolean {
  if (!dort || dort.verschluesselt || Abgleich.nurVersiegelt(tabelle, id)) return false;
  return dort.groesse === genannte && eigene !== genannte;
}

function liegtRichtig(
  { tabelle, id }: Datei,
  dort: Dienstdatei | undefined,
  eigene: number,
  genannte: number,
): boolean {
  if (!dort || dort.verschluesselt !== Abgleich.nurVersiegelt(tabelle, id)) return false;
  // Of two pictures that the record does not mean, neither drives out the other.
  return dort.verschluesselt || dort.groesse === eigene || eigene !== genannte;
}
