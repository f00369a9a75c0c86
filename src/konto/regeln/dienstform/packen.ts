// From a record to the text that the account service keeps.
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { abdruck, kanonisch } from './kanonisch.ts';
import { pruefstandKurz } from './pruefstand.ts';
import {
  dazu,
  EXTRA_LOKAL,
  LOKALE_SCHLUESSEL,
  MAX_NUTZLAST,
  NIE_SCHLUESSEL,
  offeneWerte,
  PRIVAT_SCHLUESSEL,
} from './umfang.ts';

export interface Diensttext {
  readonly tabelle: string;
  readonly id: string;
  readonly nutzlast: string;
  readonly abdruck: string;
  readonly zuGross: boolean;
  readonly mitBlock: boolean;
}

type Tafel = Readonly<Record<string, unknown>>;

/** Where the keyword block stands in the text of a record. */
export const BLOCKFELD = '@geheim';
/** In place of the data room of the device that sends or reads. */
export const EIGENER_RAUM = '@';

/** Where a watch went off is where the vehicle stands: it stays on the device. */
export const ALARMORT: readonly string[] = ['breite', 'laenge'];

/** The service refuses a longer identifier and what is nested deeper, and with it the whole packet. */
const MAX_KENNUNG = 200;
const MAX_TIEFE = 500;

/** A record everywhere in the synchronisation. */
export function schluessel(tabelle: string, id: string): string {
  return `${tabelle}/${id}`;
}

/**
 * Without a block the private content does not leave the device. Nothing for a record that does not
 * take part.
 */
export function fuerDienst(
  tabelle: string,
  satz: Satz,
  datenraumId: string | null,
  block?: string | null,
): Diensttext | null {
  if (!dazu(tabelle, satz)) return null;
  if (sprengtForm(satz)) {
    return { tabelle, id: satz.id, nutzlast: '', abdruck: '', zuGross: true, mitBlock: false };
  }
  const offen = offenerTeil(tabelle, satz);
  if (datenraumId && offen['datenraumId'] === datenraumId) offen['datenraumId'] = EIGENER_RAUM;
  if (block) offen[BLOCKFELD] = block;
  const nutzlast = kanonisch(offen);
  return {
    tabelle,
    id: satz.id,
    nutzlast,
    abdruck: abdruck(nutzlast),
    zuGross: nutzlast.length > MAX_NUTZLAST,
    mitBlock: Boolean(block),
  };
}

/** What of a record has to be sealed, and where the block belongs. */
export function geheimTeil(tabelle: string, satz: Satz): { aad: string; text: string } | null {
  if (!dazu(tabelle, satz) || tabelle === 'tagespruefungen' || sprengtForm(satz)) return null;
  const werte: unknown = Reflect.get(satz, 'werte');
  // Damaged values of a restricted entry could not be put back, so they stay on the device.
  const beschaedigt = offeneWerte(tabelle, satz as unknown as Tafel) && !istTafel(werte);
  const teile = {
    p: privaterTeil(beschaedigt ? { ...satz, werte: null } : satz),
    x: tafelAus(extraFelder(tabelle).map((feld) => [feld, Reflect.get(satz, feld)])),
    w: verdeckteWerte(tabelle, satz),
  };
  if (!teile.p && !teile.x && !teile.w) return null;
  return { aad: schluessel(tabelle, satz.id), text: kanonisch(teile) };
}

export function hatPrivates(tabelle: string, satz: Satz): boolean {
  return geheimTeil(tabelle, satz) !== null;
}

/** Whether a value of an entry leaves the device only sealed, as a whole. */
export function istPrivat(tabelle: string, satz: Satz, name: string): boolean {
  const offene = offeneWerte(tabelle, satz as unknown as Tafel);
  return PRIVAT_SCHLUESSEL.includes(name) || (offene !== null && !offene.includes(name));
}

/** An entry without the private content of some of its values. */
export function ohnePrivates(tabelle: string, satz: Satz, namen: readonly string[]): Satz {
  const werte: unknown = Reflect.get(satz, 'werte');
  if (!istTafel(werte)) return satz;
  const uebrige = Object.entries(werte).flatMap(([name, wert]): [string, unknown][] => {
    if (!namen.includes(name)) return [[name, wert]];
    const privat = istPrivat(tabelle, satz, name);
    return privat ? [] : [[name, ohneFelder(wert, PRIVAT_SCHLUESSEL)]];
  });
  return { ...satz, werte: Object.fromEntries(uebrige) } as Satz;
}

/** A deep copy without the fields that no record shows to the service. */
export function bereinigen(wert: unknown): unknown {
  return ohneFelder(wert, LOKALE_SCHLUESSEL);
}

export function extraFelder(tabelle: string): readonly string[] {
  return EXTRA_LOKAL[tabelle] ?? [];
}

function sprengtForm(satz: Satz): boolean {
  return satz.id.length > MAX_KENNUNG || istTiefer(satz, MAX_TIEFE);
}

function istTiefer(wert: unknown, erlaubt: number): boolean {
  if (typeof wert !== 'object' || wert === null || ArrayBuffer.isView(wert)) return false;
  return erlaubt === 0 || Object.values(wert).some((inhalt) => istTiefer(inhalt, erlaubt - 1));
}

function offenerTeil(tabelle: string, satz: Satz): Record<string, unknown> {
  const offen = bereinigen(satz) as Record<string, unknown>;
  for (const feld of extraFelder(tabelle)) delete offen[feld];
  const offene = offeneWerte(tabelle, offen);
  if (offene && 'werte' in offen) {
    const werte = istTafel(offen['werte']) ? Object.entries(offen['werte']) : [];
    offen['werte'] = Object.fromEntries(werte.filter(([name]) => offene.includes(name)));
  }
  if (tabelle === 'tagespruefungen') offen['stand'] = pruefstandKurz(offen['stand']);
  if (tabelle === 'einstellungen' && istTafel(offen['alarm'])) {
    offen['alarm'] = ohneFelder(offen['alarm'], ALARMORT);
  }
  return offen;
}

/** The private fields with all that leads to them; places of a list without any become null. */
function privaterTeil(wert: unknown): unknown {
  if (Array.isArray(wert)) {
    const teile = wert.map(privaterTeil);
    return teile.some((teil) => teil !== undefined) ? teile.map((teil) => teil ?? null) : undefined;
  }
  if (!istTafel(wert)) return undefined;
  const felder = Object.entries(wert).flatMap(([name, inhalt]): [string, unknown][] => {
    if (NIE_SCHLUESSEL.includes(name)) return [];
    const teil = PRIVAT_SCHLUESSEL.includes(name)
      ? ohneFelder(inhalt, NIE_SCHLUESSEL)
      : privaterTeil(inhalt);
    return teil === undefined || teil === null || teil === '' ? [] : [[name, teil]];
  });
  return felder.length > 0 ? Object.fromEntries(felder) : undefined;
}

/** The values of a restricted history entry that are neither shown nor found by their names. */
function verdeckteWerte(tabelle: string, satz: Satz): Tafel | undefined {
  const offene = offeneWerte(tabelle, satz as unknown as Tafel);
  const werte: unknown = Reflect.get(satz, 'werte');
  if (!offene || !istTafel(werte)) return undefined;
  const verdeckte = Object.entries(werte).filter(
    ([name]) => !offene.includes(name) && !LOKALE_SCHLUESSEL.includes(name),
  );
  return bereinigen(tafelAus(verdeckte)) as Tafel | undefined;
}

/** Nothing when none of the fields holds anything. */
function tafelAus(felder: readonly [string, unknown][]): Tafel | undefined {
  const volle = felder.filter(([, wert]) => hatInhalt(wert));
  return volle.length > 0 ? Object.fromEntries(volle) : undefined;
}

/** Whether a value says more than a missing one. */
export function hatInhalt(wert: unknown): boolean {
  if (typeof wert !== 'object') return wert !== undefined && wert !== '';
  return wert !== null && Object.keys(wert).length > 0;
}

function ohneFelder(wert: unknown, namen: readonly string[]): unknown {
  if (Array.isArray(wert)) return wert.map((glied) => ohneFelder(glied, namen));
  if (!istTafel(wert)) return wert;
  return Object.fromEntries(
    Object.entries(wert)
      .filter(([name]) => !namen.includes(name))
      .map(([name, inhalt]) => [name, ohneFelder(inhalt, namen)]),
  );
}
