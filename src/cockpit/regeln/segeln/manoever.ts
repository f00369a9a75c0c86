/** A manoeuvre is an event whose kind asks a sailing question or has one of these effects. */
import type { Zusammenstellung } from '../../../logbuch/regeln/baukasten/index.ts';

/**
 * How the measurement in `laufPunkt` ends: 'kurs' needs a turn and then a calm course, 'stopp' and
 * 'treiben' a stretch of low speed, and 'hand' never ends by itself.
 */
export type Endeart = 'kurs' | 'stopp' | 'treiben' | 'sofort' | 'hand';
export type Segelwirkung = 'gesetzt' | 'geborgen' | 'gerefft';

export interface Manoevervorlage extends Zusammenstellung {
  readonly name: string;
}

/**
 * One of these questions is enough to make a kind a manoeuvre, even if it has no effect from
 * `WIRKUNGEN`.
 */
const FRAGEN = ['segel', 'reffstufe', 'wind', 'uebung', 'antrieb', 'logge', 'checkliste'];

/**
 * The order matters: `erste` goes through the table and not through the effects of the kind, so
 * one with both 'kursStopp' and 'kursKurs' ends as 'kurs'.
 */
const ENDEN = new Map<string, Endeart>([
  ['kursKurs', 'kurs'],
  ['kursStopp', 'stopp'],
  ['kursTreiben', 'treiben'],
  ['kursSofort', 'sofort'],
  ['kursHand', 'hand'],
]);

const SEGEL = new Map<string, Segelwirkung>([
  ['segelGesetzt', 'gesetzt'],
  ['segelGeborgen', 'geborgen'],
  ['segelGerefft', 'gerefft'],
]);

/**
 * Used in two ways: one of these makes a kind a manoeuvre, while an effect outside the list makes
 * `brauchtSeite` ask for a page.
 */
const WIRKUNGEN = [...ENDEN.keys(), ...SEGEL.keys(), 'bedingungen', 'mob', 'zwischenfall'];

/** Every sailing boat gets these kinds once; from then on they are the user's. */
export const MANOEVER: readonly Manoevervorlage[] = [
  vorlage('Segel setzen', 'kursSofort', ['segelGesetzt'], ['segel', 'wind']),
  vorlage('Segel bergen', 'kursSofort', ['segelGeborgen'], ['segel', 'wind']),
  vorlage('Reffen', 'kursSofort', ['segelGerefft'], ['segel', 'reffstufe', 'wind']),
  vorlage('Ausreffen', 'kursSofort', ['segelGesetzt'], ['segel', 'reffstufe', 'wind']),
  vorlage('Gennaker/Spinnaker setzen', 'kursSofort', ['segelGesetzt'], ['segel', 'wind']),
  vorlage('Gennaker/Spinnaker bergen', 'kursSofort', ['segelGeborgen'], ['segel', 'wind']),
  vorlage('Gennaker halsen', 'kursKurs', ['segelGesetzt'], ['segel']),
  vorlage('Anluven', 'kursKurs'),
  vorlage('Abfallen', 'kursKurs'),
  vorlage('Wende', 'kursKurs'),
  vorlage('Halse', 'kursKurs'),
  vorlage('Q-Wende', 'kursKurs'),
  vorlage('Patenthalse', 'kursSofort', ['zwischenfall']),
  vorlage('Beidrehen', 'kursTreiben'),
  vorlage('Beidrehen aufheben', 'kursSofort'),
  vorlage('Aufschießer', 'kursStopp'),
  vorlage('Boje über Bord (Übung)', null, ['mob']),
  vorlage('Kentern', 'kursSofort', ['zwischenfall']),
  vorlage('Aufrichten', 'kursSofort', ['zwischenfall']),
  vorlage('An die Boje', 'kursSofort', [], ['antrieb']),
  vorlage('Von der Boje', 'kursSofort', [], ['antrieb']),
];

export const MOB_NAME = 'Person über Bord';
/**
 * Has no ending of its own, so `endeArt` gives it 'hand' by way of 'mob'.
 */
export const MOB = vorlage(MOB_NAME, null, ['mob']);

export function istManoever({ fragen, wirkungen }: Zusammenstellung): boolean {
  return fragen.some((id) => FRAGEN.includes(id)) || wirkungen.some((id) => WIRKUNGEN.includes(id));
}

/** Without questions and other effects, the tap is all there is to do. */
export function brauchtSeite({ fragen, wirkungen }: Zusammenstellung): boolean {
  // 'Wende' has no questions and only listed effects, so it needs no page; 'Segel setzen' asks for
  // sail and wind and does.
  return fragen.length > 0 || wirkungen.some((id) => !WIRKUNGEN.includes(id));
}

/** Without an ending nothing is measured. */
export function endeArt(z: Zusammenstellung): Endeart | null {
  // An ending that is named wins over the 'hand' that 'mob' brings.
  return erste(ENDEN, z) ?? (z.wirkungen.includes('mob') ? 'hand' : null);
}

/**
 * Null means that the kind itself names no sail effect; `wirkungDerArt` then tries its name.
 */
export function segelWirkung(z: Zusammenstellung): Segelwirkung | null {
  return erste(SEGEL, z);
}

function erste<T>(tafel: ReadonlyMap<string, T>, { wirkungen }: Zusammenstellung): T | null {
  return [...tafel].find(([id]) => wirkungen.includes(id))?.[1] ?? null;
}

/**
 * 'bedingungen' goes into every template, which alone makes it a manoeuvre for `istManoever`.
 * 'Gennaker halsen' becomes 'kursKurs', 'bedingungen', 'segelGesetzt'; a null ending is left out.
 */
function vorlage(
  name: string,
  ende: string | null,
  weitere: string[] = [],
  fragen: string[] = [],
): Manoevervorlage {
  return { name, fragen, wirkungen: [...(ende ? [ende] : []), 'bedingungen', ...weitere] };
}
