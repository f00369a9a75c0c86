// From the text that the account service keeps to a record.
import { fremdesJson } from '../../../kern/regeln/json.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { alsListe, alsTafel, istTafel } from '../../../kern/regeln/werte.ts';
import { ALARMORT, BLOCKFELD, EIGENER_RAUM, extraFelder } from './packen.ts';
import { pruefstandVoll } from './pruefstand.ts';
import { DATEI_TABELLEN, LOKALE_SCHLUESSEL, offeneWerte, PRIVAT_SCHLUESSEL } from './umfang.ts';

type Tafel = Readonly<Record<string, unknown>>;

/** What a keyword block held. */
export type Blockinhalt = { readonly ok: true; readonly daten: Tafel } | { readonly ok: false };

/**
 * The record to store. It keeps what only this device has: files and tracks always, and private
 * content while the block stays closed or where the sending device could make none. A block with content
 * that this version doesn't know stays beside what is known of it, and goes back as it came. Fails on a
 * text that is no record.
 */
export function vonDienst(
  tabelle: string,
  text: string,
  datenraumId: string | null,
  eigener: Satz | null,
  geoeffnet?: Blockinhalt | null,
): Satz {
  const { [BLOCKFELD]: block, ...offen } = gelesenerSatz(text);
  const satz = {
    ...offen,
    ...(offen['datenraumId'] === EIGENER_RAUM && { datenraumId }),
    ...(tabelle === 'tagespruefungen' && {
      stand: pruefstandVoll(offen['stand'], feldVon(eigener, 'stand')),
    }),
  };
  const offener = typeof block === 'string' && geoeffnet?.ok ? geoeffnet.daten : null;
  const daten = offener && zurAbgabe(satz, offener);
  const voll = daten
    ? mitBlockinhalt(tabelle, satz, daten, eigener)
    : mitEigenem(tabelle, satz, eigener);
  const { geheim: _, ...ergebnis } = mitAlarmort(voll, eigener);
  return {
    ...ergebnis,
    ...(typeof block === 'string' && !(daten && hatAlles(ergebnis, daten)) && { geheim: block }),
    ...(DATEI_TABELLEN.includes(tabelle) && { inhalt: ergebnis['inhalt'] ?? null }),
  } as unknown as Satz;
}

/**
 * Lays the local fields of another version, or a private part, over a record: at the same paths,
 * and only where the record has nothing of that name. Members of a list that have an `id` are found
 * by it, for the other device may have moved them.
 */
export function lokaleFelderEinsetzen(
  satz: unknown,
  eigener: unknown,
  istLokal: (name: string) => boolean = (name) => LOKALE_SCHLUESSEL.includes(name),
): unknown {
  if (Array.isArray(satz) && Array.isArray(eigener)) {
    return satz.map((glied, i) =>
      lokaleFelderEinsetzen(glied, gegenstueck(glied, eigener, i), istLokal),
    );
  }
  if (!istTafel(satz) || !istTafel(eigener)) return satz;
  const felder = Object.entries(satz).map(([name, wert]): [string, unknown] => [
    name,
    Object.hasOwn(eigener, name) ? lokaleFelderEinsetzen(wert, eigener[name], istLokal) : wert,
  ]);
  const weitere = Object.entries(eigener).filter(
    ([name]) => istLokal(name) && !Object.hasOwn(satz, name),
  );
  return Object.fromEntries([...felder, ...weitere]);
}

/** The keyword block in the text of a record. */
export function geheimBlock(text: string): string | null {
  if (!text.includes(`"${BLOCKFELD}"`)) return null;
  const gelesen = tafelAus(text);
  const block = gelesen?.[BLOCKFELD];
  return typeof block === 'string' ? block : null;
}

/** The text as a device without the keyword would write it. */
export function ohneBlock(text: string): string {
  return text.replace(/"@geheim":"[^"\\]*",?/, '');
}

export function blockLesen(text: string): Blockinhalt {
  const daten = tafelAus(text);
  return daten ? { ok: true, daten } : { ok: false };
}

/**
 * A numbered entry is written once, so its private values only ever grow: completes it from another
 * version of it, or from the entry that it follows. Values of the names in `ausser` are left out.
 */
export function eintragErgaenzt(
  tabelle: string,
  eintrag: Satz,
  andere: Satz,
  ausser: readonly string[] = [],
): Satz {
  const { geheim: _, werte, ...uebrige } = andere as Satz & Tafel;
  const quelle = istTafel(werte)
    ? Object.fromEntries(Object.entries(werte).filter(([name]) => !ausser.includes(name)))
    : werte;
  return mitEigenem(
    tabelle,
    eintrag as unknown as Tafel,
    {
      ...uebrige,
      werte: quelle,
    } as Satz,
  ) as unknown as Satz;
}

function gelesenerSatz(text: string): Tafel {
  const gelesen: unknown = fremdesJson(text);
  if (istTafel(gelesen) && typeof gelesen['id'] === 'string') return gelesen;
  throw new Error('Das ist kein Datensatz.');
}

function tafelAus(text: string): Tafel | null {
  try {
    const gelesen: unknown = fremdesJson(text);
    return istTafel(gelesen) ? gelesen : null;
  } catch {
    return null;
  }
}

function mitBlockinhalt(tabelle: string, satz: Tafel, { p, x, w }: Tafel, eigener: Satz | null) {
  const privat = (name: string) => PRIVAT_SCHLUESSEL.includes(name);
  const voll = lokaleFelderEinsetzen(werteErgaenzt(satz, w), p, privat);
  const mitExtra = { ...(voll as Tafel), ...extraAus(tabelle, x) };
  const nurHier = (name: string) => name === 'inhalt' || name === 'spur';
  return lokaleFelderEinsetzen(mitExtra, eigener, nurHier) as Tafel;
}

/**
 * Who can't read the note of a vehicle's giving away may still take the vehicle back. Then the note belongs
 * to what has become history.
 */
function zurAbgabe(satz: Tafel, daten: Tafel): Tafel {
  const [p, verlauf] = [alsTafel(daten['p']), alsListe(satz['abgabeVerlauf'])];
  const { abgabe, ...uebrige } = p;
  if (!abgabe || satz['abgabe'] || verlauf.length === 0) return daten;
  const fruehere = alsListe(p['abgabeVerlauf']);
  const abgabeVerlauf = verlauf.map((_, i) =>
    i === verlauf.length - 1 ? abgabe : (fruehere[i] ?? null),
  );
  return { ...daten, p: { ...uebrige, abgabeVerlauf } };
}

/** Whether all private content has found its place. */
function hatAlles(satz: Tafel, { p, x, w }: Tafel): boolean {
  return [p, x, { werte: w }].every((teil) => enthaelt(satz, teil));
}

/** Whether a record, or a part of one, has all that another has. */
export function enthaelt(ganzes: unknown, teil: unknown): boolean {
  if (teil === null || teil === undefined) return true;
  if (typeof teil !== 'object') return ganzes === teil;
  return Object.entries(teil).every(([name, inhalt]) =>
    enthaelt(Reflect.get(Object(ganzes), name), inhalt),
  );
}

function mitEigenem(tabelle: string, satz: Tafel, eigener: Satz | null): Tafel {
  const offene = offeneWerte(tabelle, satz);
  const eigeneWerte = feldVon(eigener, 'werte');
  const verdeckte =
    offene && istTafel(eigeneWerte)
      ? Object.fromEntries(Object.entries(eigeneWerte).filter(([name]) => !offene.includes(name)))
      : null;
  const voll = lokaleFelderEinsetzen(werteErgaenzt(satz, verdeckte), eigener) as Tafel;
  return { ...voll, ...extraAus(tabelle, eigener) };
}

function werteErgaenzt(satz: Tafel, weitere: unknown): Tafel {
  const werte = satz['werte'];
  return istTafel(werte) && istTafel(weitere) ? { ...satz, werte: { ...weitere, ...werte } } : satz;
}

function extraAus(tabelle: string, quelle: unknown): Tafel {
  return Object.fromEntries(
    extraFelder(tabelle).map((feld) => [feld, feldVon(quelle, feld) ?? {}]),
  );
}

/** Where a watch went off stays on the device that saw it. */
function mitAlarmort(satz: Tafel, eigener: Satz | null): Tafel {
  const { alarm } = satz;
  const hier = feldVon(eigener, 'alarm');
  if (!istTafel(alarm) || feldVon(hier, 'zeitMs') !== alarm['zeitMs']) return satz;
  return { ...satz, alarm: lokaleFelderEinsetzen(alarm, hier, (name) => ALARMORT.includes(name)) };
}

function gegenstueck(glied: unknown, eigene: readonly unknown[], stelle: number): unknown {
  const id = feldVon(glied, 'id');
  const dort = feldVon(eigene[stelle], 'id');
  if (id === undefined || dort === undefined || id === dort) return eigene[stelle];
  return eigene.find((eigenes) => feldVon(eigenes, 'id') === id);
}

function feldVon(satz: unknown, feld: string): unknown {
  return istTafel(satz) ? satz[feld] : undefined;
}
