import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import type { Schaltereintrag } from '../schaltereintrag.ts';

export type Motorantwort = 'ja' | 'nein';
type Antworten = Readonly<Record<string, Motorantwort>>;

/** Only what the user has said of a kind; the shipped answers are not stored. */
export interface Motordokument extends Dokument {
  readonly id: 'fahrzeugart-motor';
  readonly werte?: Antworten;
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    'fahrzeugart-motor': Motordokument;
  }
}

export const MOTOR_STANDARD: Antworten = {
  land: 'ja',
  wasser: 'ja',
  luft: 'ja',
  auto: 'ja',
  motorrad: 'ja',
  wohnmobil: 'ja',
  wohnwagen: 'nein',
  boot: 'ja',
  motorboot: 'ja',
  segelboot: 'ja',
  'segelboot-jolle': 'nein',
  flugzeug: 'ja',
};

export const HINWEIS_KEIN_MOTOR = 'Kein Motor läuft';
export const HINWEIS_EREIGNISSE: readonly string[] = ['abfahrt', 'ablegen'];

export interface MotorDerArt {
  readonly hat: boolean;
  /** The kind, or the group above it, whose answer decides. */
  readonly von: string | null;
  /** The user has answered for this very kind. */
  readonly eigene: boolean;
  /** No answer of the user applies. */
  readonly standard: boolean;
}

/** Any answer of the user up the tree wins over a shipped one, even over a nearer one. */
export function motorArt(dokument: Motordokument | null, artId: string): MotorDerArt {
  const pfad = Fahrzeugarten.vorfahren(artId);
  const eigen = naechsteAntwort(pfad, dokument?.werte ?? {});
  if (eigen) return { ...eigen, eigene: eigen.von === artId, standard: false };
  const vorgabe = naechsteAntwort(pfad, MOTOR_STANDARD) ?? { hat: true, von: null };
  return { ...vorgabe, eigene: false, standard: true };
}

/** Anything but an answer takes the kind's own one away. */
export function motorDokumentSetzen(
  dokument: Motordokument | null,
  artId: string,
  wert: unknown,
): Motordokument {
  const { [artId]: _bisher, ...andere } = dokument?.werte ?? {};
  const werte = istMotorantwort(wert) ? { ...andere, [artId]: wert } : andere;
  return { id: 'fahrzeugart-motor', werte };
}

export function istMotorantwort(wert: unknown): wert is Motorantwort {
  return wert === 'ja' || wert === 'nein';
}

/** Only a hint after the entry is stored: a boat may well cast off and drift. */
export function motorHinweis(
  hatMotor: boolean,
  ereignisName: unknown,
  motoren: readonly Pick<Schaltereintrag, 'laeuft'>[],
): string | null {
  const faehrtLos = HINWEIS_EREIGNISSE.includes(alsText(ereignisName).toLowerCase());
  const fehlt = hatMotor && faehrtLos && !motoren.some(({ laeuft }) => laeuft);
  return fehlt ? HINWEIS_KEIN_MOTOR : null;
}

function naechsteAntwort(pfad: readonly string[], antworten: Antworten) {
  const von = pfad.find((id) => istMotorantwort(antworten[id]));
  return von ? { hat: antworten[von] === 'ja', von } : null;
}
