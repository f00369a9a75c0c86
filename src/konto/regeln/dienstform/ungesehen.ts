/**
 * The law for private values. An entry holds a whole state, so whoever corrects one whose private part
 * is closed to him writes a state with gaps. Of each private value of an entry it is known whether its
 * user typed it, cleared it, or could not see it. What he typed or cleared stands. What he could not
 * see comes from the entry that his follows, and so from the newest one that knows it, in whatever
 * order keywords and entries arrive.
 *
 * Two marks travel with an entry: `nachVerschlossen` names the entry that it follows and what its user
 * changed himself; `unversiegelt` says that its author had no keyword, and that its private values are
 * still with him alone. Nobody else may seal what he sees in their place.
 */
import type { Satz } from '../../../kern/regeln/saetze.ts';
import {
  alsListe,
  alsTafel,
  istTafel,
  ohneFelder,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import { kanonisch } from './kanonisch.ts';
import { eintragErgaenzt } from './lesen.ts';
import { geheimTeil, hatInhalt, istPrivat, ohnePrivates } from './packen.ts';

type Tafel = Readonly<Record<string, unknown>>;

export const LUECKE = 'nachVerschlossen';
export const UNVERSIEGELT = 'unversiegelt';
/** With the closed block itself: what says something only among the devices of one account. */
export const VERSCHLUSSFELDER: readonly string[] = ['geheim', LUECKE, UNVERSIEGELT];

export interface Luecke {
  /** The entry that it follows. */
  readonly id: string;
  /** The names of the values that its user typed or cleared. */
  readonly eigene: readonly string[];
}

export function lueckeVon(satz: Satz): Luecke | null {
  const luecke: unknown = Reflect.get(satz, LUECKE);
  if (!istTafel(luecke) || typeof luecke['id'] !== 'string') return null;
  const eigene = alsListe(luecke['eigene']).filter((name) => typeof name === 'string');
  return { id: luecke['id'], eigene };
}

/** The private values of somebody else, who has sealed them for nobody yet. */
export function istUnversiegelt(satz: Satz): boolean {
  return Reflect.get(satz, UNVERSIEGELT) === true;
}

/** Private values that this device has no keyword for. */
export function istVerschlossen(satz: Satz): boolean {
  return Boolean(Reflect.get(satz, 'geheim'));
}

/** Whether the private values of an entry are those that somebody typed here. */
export function istGetippt(satz: Satz): boolean {
  return !istVerschlossen(satz) && !istUnversiegelt(satz);
}

/** Whether this device has every private value of an entry. */
export function istVollstaendig(satz: Satz): boolean {
  return istGetippt(satz) && !lueckeVon(satz);
}

/** For an entry just written, as long as the one before it is what its user saw. */
export function mitLuecke(tabelle: string, satz: Satz, vorher: Satz): Satz {
  const werte = [satz, vorher].map(werteVon);
  const namen = [...new Set(werte.flatMap((einige) => Object.keys(einige)))];
  const eigene = namen.filter(
    (name) => privatesIn(tabelle, satz, name) !== privatesIn(tabelle, vorher, name),
  );
  return { ...satz, [LUECKE]: { id: vorher.id, eigene } satisfies Luecke } as Satz;
}

/** Lays in what the user of an entry could not see. Its marks stay. */
export function mitUngesehenem(tabelle: string, satz: Satz, vorher: Satz): Satz {
  const eigene = istUnversiegelt(satz) ? [] : (lueckeVon(satz)?.eigene ?? []);
  const uebrige = [...Object.keys(werteVon(satz)), ...Object.keys(werteVon(vorher))].filter(
    (name) => !eigene.includes(name),
  );
  return eintragErgaenzt(tabelle, ohnePrivates(tabelle, satz, uebrige), vorher, eigene);
}

/** The same, for good: its author has sealed what he typed, and the entry before it is complete. */
export function geschlossen(tabelle: string, satz: Satz, vorher: Satz): Satz {
  const { [LUECKE]: _, ...ganzer } = mitUngesehenem(tabelle, satz, vorher) as Satz & Tafel;
  return ganzer;
}

/**
 * What was typed here and never sealed stands against any other version of the same entry: another
 * device sends one when it gives the entry another number.
 */
export function mitGetipptem(tabelle: string, version: Satz, eigener: Satz): Satz {
  const { [UNVERSIEGELT]: _, ...offener } = version as Satz & Tafel;
  const satz: Satz = offener;
  const werte = werteVon(eigener);
  const eigene =
    lueckeVon(eigener)?.eigene ??
    Object.keys(werte).filter((name) => privatesIn(tabelle, eigener, name));
  const uebrige = Object.keys(werte).filter((name) => !eigene.includes(name));
  return eintragErgaenzt(tabelle, ohnePrivates(tabelle, satz, eigene), eigener, uebrige);
}

/**
 * The values of an entry as its user meant them: what he could not see, or what is closed to this device,
 * is as in the entry before, and so is what only says the same in another way.
 */
export function gemeinteWerte(tabelle: string, satz: Satz, vorher: Werte): Werte {
  const werte = werteVon(satz) as Werte;
  const getippte = istVollstaendig(satz) ? null : (lueckeVon(satz)?.eigene ?? []);
  const ungesehen = (name: string) =>
    getippte && !getippte.includes(name) && istPrivat(tabelle, satz, name);
  const bleibt = (name: string) =>
    sagtDasselbe(werte[name], vorher[name]) || (ungesehen(name) && !hatInhalt(werte[name]));
  return {
    ...ohneFelder(werte, new Set(Object.keys(werte).filter(bleibt))),
    ...Object.fromEntries(Object.entries(vorher).filter(([name]) => bleibt(name))),
  };
}

export function sagenDasselbe(eine: Werte, andere: Werte): boolean {
  return Object.keys({ ...eine, ...andere }).every((name) =>
    sagtDasselbe(eine[name], andere[name]),
  );
}

/** An empty value says no more than a missing one. */
function sagtDasselbe(einer: unknown, anderer: unknown): boolean {
  return kanonisch(einer) === kanonisch(anderer) || !(hatInhalt(einer) || hatInhalt(anderer));
}

/** What of one value may leave the device only sealed. */
function privatesIn(tabelle: string, satz: Satz, name: string): string {
  const { id, objektTyp } = satz as Satz & Tafel;
  const einzeln = { id, objektTyp, werte: { [name]: werteVon(satz)[name] } };
  return geheimTeil(tabelle, einzeln)?.text ?? '';
}

function werteVon(satz: Satz): Tafel {
  const werte: unknown = Reflect.get(satz, 'werte');
  return alsTafel(werte);
}
