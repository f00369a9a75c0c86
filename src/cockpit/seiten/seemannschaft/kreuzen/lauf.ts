/** The one tacking that this window follows fix by fix. It outlives the pages, not a restart. */
import type { Rohwerte } from '../../../../kern/regeln/werte.ts';
import { frischePosition, gpsFix } from '../../../../kern/seiten/geraet/position.ts';
import { daten, jetztMs, melden } from '../../../../kern/seiten/zustand.ts';
import * as Seemann from '../../../regeln/seemann/index.ts';
import type { Einstellungen } from '../../../regeln/segeln/index.ts';
import { cockpitNeuZeichnen } from '../../neuZeichnen.ts';
import { lageJetzt } from '../rahmen.ts';

interface Kreuz {
  readonly aktId: string;
  readonly z: Seemann.Kreuzlauf;
  readonly merker: Seemann.Kreuzmerker;
  regel: Einstellungen;
  gesichertMs: number;
  /** The start of the leg whose due turn has been announced. */
  gemeldet: number | null;
}

const SICHERN_NACH_MS = 60_000;
const ZETTEL = 'drovalin-kreuzen';

let kreuz: Kreuz | null = null;

/** The state to show. The one in memory goes on, unless the stored one is on a later leg. */
export async function kreuzLaden(aktId: string): Promise<Seemann.Kreuzstand | null> {
  const [z, regel] = await Promise.all([daten().kreuzenJetzt(aktId), daten().segelEinstellungen()]);
  if (!z?.aktiv) {
    kreuzVergessen(aktId);
    return z;
  }
  if (kreuz?.aktId === aktId && kreuz.z.seitMs >= z.seitMs) kreuz.regel = regel;
  else
    kreuz = {
      aktId,
      z: { ...z, sm: Math.max(z.sm, notierteMeilen(z)) },
      merker: Seemann.kreuzMerker(),
      regel,
      gesichertMs: jetztMs(),
      gemeldet: null,
    };
  return kreuz.z;
}

export function kreuzGpsPunkt(): void {
  if (!kreuz) return;
  if (Seemann.kreuzPunkt(kreuz.z, kreuz.merker, gpsFix, kreuz.regel)) erkannt(kreuz);
  else if (jetztMs() - kreuz.gesichertMs > SICHERN_NACH_MS) kreuzSichern();
}

export async function kreuzSichern(): Promise<void> {
  const dieses = kreuz;
  if (dieses && !(await fortschreiben(dieses)) && kreuz === dieses) kreuz = null;
}

/** A page that is hidden may be about to end. A reload waits for no write, but keeps a note. */
export function kreuzVerwahren(): void {
  if (!kreuz) return;
  kreuzSichern();
  sessionStorage.setItem(ZETTEL, `${kreuz.z.seitMs} ${kreuz.z.sm}`);
}

/** True once for each leg. */
export function kreuzFaelligMelden(z: Seemann.Kreuzlauf): boolean {
  if (kreuz?.z !== z || kreuz.gemeldet === z.seitMs) return false;
  kreuz.gemeldet = z.seitMs;
  return true;
}

/** After a refusal the tacking that runs goes on. */
export async function kreuzStarten(aktId: string, plan: Rohwerte, notiz?: unknown) {
  const ergebnis = await daten().kreuzenStarten(aktId, plan, { ...lageJetzt(), notiz });
  if (ergebnis.ok) kreuzVergessen(aktId);
  return ergebnis;
}

export async function kreuzZaehlen(aktId: string) {
  await kreuzSichern();
  kreuzVergessen(aktId);
  return daten().kreuzenGedreht(aktId);
}

export function kreuzBeenden(aktId: string) {
  kreuzVergessen(aktId);
  return daten().kreuzenBeenden(aktId);
}

export function kreuzVergessen(aktId: string): void {
  if (kreuz?.aktId === aktId) kreuz = null;
}

async function erkannt(dieses: Kreuz): Promise<void> {
  const { aktId, z } = dieses;
  const position = frischePosition();
  if (!z.wiederholt) kreuzVergessen(aktId);
  if (await fortschreiben(dieses)) {
    await Promise.allSettled([
      daten().steuerkursAbloesen(aktId, Seemann.kreuzKurs(z), position),
      z.wiederholt || daten().kreuzenBeenden(aktId),
    ]);
    melden(`${Seemann.manoeverName(z)} erkannt.${z.wiederholt ? '' : ' Das Kreuzen ist beendet.'}`);
  }
  await cockpitNeuZeichnen(aktId);
}

/** Whether the state still holds. After a write that fails it does: the next minute tries again. */
async function fortschreiben(dieses: Kreuz): Promise<boolean> {
  dieses.gesichertMs = jetztMs();
  const geschrieben = daten().kreuzenFortschreiben(dieses.aktId, { ...dieses.z });
  return (await geschrieben.catch(() => ({ ok: true }))).ok;
}

function notierteMeilen({ seitMs }: Seemann.Kreuzlauf): number {
  const [schlagbeginn, sm] = (sessionStorage.getItem(ZETTEL) ?? '').split(' ').map(Number);
  return (schlagbeginn === seitMs && sm) || 0;
}
