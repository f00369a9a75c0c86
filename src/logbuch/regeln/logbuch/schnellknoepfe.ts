/** The quick buttons of the cockpit: what a vehicle kind can have, and what it has. */
import { vorfahren } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Aktionen from '../aktionen.ts';
import { hatAblauf } from '../baukasten/index.ts';
import {
  GESCHWINDIGKEIT_ART,
  heisst,
  istLandWegArt,
  istWasserArt,
  KURSWECHSEL_ART,
  SCHALTER_ART,
  WECHSEL_ART,
} from './artnamen.ts';
import { geraetKnoepfeGueltig, MAX_SCHNELL, SCHNELL_GERAET_STANDARD } from './geraet.ts';
import { ereignisartGilt } from './zuordnung.ts';

/** The keys of the buttons in their order, by node of the vehicle-kind tree. */
export type SchnellDokument = {
  readonly id: 'schnellknoepfe';
  readonly belegung: Readonly<Record<string, readonly string[]>>;
};

export interface Ereignisknopf {
  readonly key: string;
  readonly typ: 'ereignis';
  readonly id: string;
  readonly name: string;
  readonly aktion: string;
  /** Questions or effects follow the tap. */
  readonly ablauf: boolean;
}

export interface Funktionsknopf {
  readonly key: string;
  readonly typ: 'funktion';
  readonly id: string;
  readonly name: string;
}

export type Schnellknopf = Ereignisknopf | Funktionsknopf;

export interface Knopfgruppen {
  readonly ereignisse: readonly Ereignisknopf[];
  readonly funktionen: readonly Funktionsknopf[];
}

export interface SchnellAngebot extends Knopfgruppen {
  readonly alle: readonly Schnellknopf[];
}

export interface SchnellBelegung {
  /** None while the standard applies. */
  readonly keys: readonly string[] | null;
  readonly von: string | null;
  readonly eigene: boolean;
}

/** The buttons of a vehicle kind on this device. */
export interface Knopfbelegung {
  readonly artId: string;
  readonly angebot: SchnellAngebot;
  /** Without the harbour and site kinds, which have their own place in the cockpit. */
  readonly knoepfeAlle: readonly Schnellknopf[];
  /** The first of them, as many as this device shows. */
  readonly knoepfe: readonly Schnellknopf[];
  readonly sonstige: Knopfgruppen;
  readonly eigene: boolean;
  /** The node whose list applies; none while the standard does. */
  readonly von: string | null;
  readonly standard: boolean;
  readonly max: number;
  readonly geraetMax: number;
  readonly geraetGesetzt: boolean;
  readonly versteckt: number;
}

export const SCHNELL_FUNKTIONEN: readonly { id: string; name: string; nurWasser?: true }[] = [
  { id: 'notiz', name: 'Notiz' },
  { id: 'foto', name: 'Foto' },
  { id: 'wechsel', name: 'Verantwortlicher Wechsel' },
  { id: 'kurswechsel', name: 'Kurswechsel', nurWasser: true },
];

/** Keys of functions and names of kinds. */
export const SCHNELL_STANDARD: readonly string[] = [
  'Abfahrt',
  'Ankunft',
  'f:notiz',
  'f:foto',
  'f:wechsel',
  'Wetter',
  'Karte',
  'Ver- und Entsorgung',
];

const AUF_DEM_WASSER: Readonly<Record<string, readonly string[]>> = {
  Abfahrt: ['Ablegen'],
  Ankunft: ['Anlegen'],
  'f:wechsel': ['f:wechsel', 'f:kurswechsel'],
};

/** These have a function of their own, or only the system writes them. */
const OHNE_KNOPF = [
  'Notiz',
  KURSWECHSEL_ART,
  'Person über Bord',
  GESCHWINDIGKEIT_ART,
  SCHALTER_ART,
];

interface Art {
  readonly objekt: { readonly id: string };
  readonly aktuell: { readonly werte: Rohwerte };
}

/** Whether new events of a kind can be entered for a vehicle kind, or for any without one. */
export function artWaehlbar(werte: Rohwerte, fahrzeugartId?: string | null): boolean {
  if (werte['ausgeblendet'] === 'ja') return false;
  if (istWasserArt(fahrzeugartId) && istLandWegArt(werte['bezeichnung'])) return false;
  return !fahrzeugartId || ereignisartGilt(werte['zuordnung'], fahrzeugartId);
}

export function schnellAngebot(
  arten: readonly Art[],
  fahrzeugartId?: string | null,
): SchnellAngebot {
  const ereignisse = arten
    .filter(({ aktuell }) => artWaehlbar(aktuell.werte, fahrzeugartId))
    .map(ereignisknopf)
    .filter(({ name }) => name !== WECHSEL_ART && !heisst(name, ...OHNE_KNOPF));
  const funktionen = SCHNELL_FUNKTIONEN.filter(
    ({ nurWasser }) => !nurWasser || istWasserArt(fahrzeugartId),
  ).map(({ id, name }): Funktionsknopf => ({ key: `f:${id}`, typ: 'funktion', id, name }));
  return { ereignisse, funktionen, alle: [...ereignisse, ...funktionen] };
}

/** The layout of the vehicle kind, else that of its nearest ancestor with one. */
export function schnellBelegung(
  dokument: SchnellDokument | null | undefined,
  fahrzeugartId: string,
): SchnellBelegung {
  for (const von of vorfahren(fahrzeugartId)) {
    const keys = dokument?.belegung?.[von];
    if (Array.isArray(keys)) return { keys: [...keys], von, eigene: von === fahrzeugartId };
  }
  return { keys: null, von: null, eigene: false };
}

/** The keys of a layout, where the visible kind of the same name stands in for a hidden one. */
export function schnellVertreten(keys: readonly string[], arten: readonly Art[]): string[] {
  return keys.map((key) => {
    const art = arten.find(({ objekt }) => key === `e:${objekt.id}`);
    if (!art || istSichtbar(art)) return key;
    const name = String(art.aktuell.werte['bezeichnung']);
    const andere = arten.find(
      (a) => istSichtbar(a) && heisst(a.aktuell.werte['bezeichnung'], name),
    );
    return andere ? `e:${andere.objekt.id}` : key;
  });
}

/** A key that is not on offer is skipped, and returns to its place when it is offered again. */
export function schnellKnoepfe(
  belegung: SchnellBelegung,
  angebot: SchnellAngebot,
  wasser: boolean,
): Schnellknopf[] {
  return [...new Set(belegung.keys ?? standardKeys(angebot, wasser))]
    .flatMap((key) => angebot.alle.find((knopf) => knopf.key === key) ?? [])
    .slice(0, MAX_SCHNELL);
}

export function schnellAufGeraet<K>(knoepfe: readonly K[], anzahl: unknown): K[] {
  return knoepfe.slice(0, geraetKnoepfeGueltig(anzahl) ?? SCHNELL_GERAET_STANDARD);
}

/** What is on offer and on none of the shown buttons. */
export function schnellSonstige(
  gezeigt: readonly Schnellknopf[],
  angebot: Knopfgruppen,
): Knopfgruppen {
  const fehlt = ({ key }: Schnellknopf) => !gezeigt.some((knopf) => knopf.key === key);
  return {
    ereignisse: angebot.ereignisse.filter(fehlt),
    funktionen: angebot.funktionen.filter(fehlt),
  };
}

export function schnellDokumentSetzen(
  dokument: SchnellDokument | null | undefined,
  knotenId: string,
  keys: readonly string[],
): SchnellDokument {
  return { id: 'schnellknoepfe', belegung: { ...dokument?.belegung, [knotenId]: [...keys] } };
}

export function schnellDokumentZuruecksetzen(
  dokument: SchnellDokument | null | undefined,
  knotenId: string,
): SchnellDokument {
  const { [knotenId]: _eigene, ...belegung } = dokument?.belegung ?? {};
  return { id: 'schnellknoepfe', belegung };
}

function ereignisknopf({ objekt: { id }, aktuell: { werte } }: Art): Ereignisknopf {
  const name = String(werte['bezeichnung'] ?? '');
  const aktion = Aktionen.normal(werte['aktion']);
  return { key: `e:${id}`, typ: 'ereignis', id, name, aktion, ablauf: hatAblauf(werte) };
}

function standardKeys(angebot: SchnellAngebot, wasser: boolean): string[] {
  return SCHNELL_STANDARD.flatMap((platz) => (wasser && AUF_DEM_WASSER[platz]) || platz).flatMap(
    (platz) =>
      platz.startsWith('f:')
        ? platz
        : (angebot.ereignisse.find(({ name }) => heisst(name, platz))?.key ?? []),
  );
}
