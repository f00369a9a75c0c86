import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { abgleichsLauf } from '../../kern/daten/fenster.ts';
import type { Absagezeile } from './rueckgabe/buch.ts';

export interface Rueckgabe {
  readonly ok: boolean;
  /** What has reached the owners in this run. */
  readonly gesendet: number;
  /** New proofs that still wait. */
  readonly wartet: number;
}

export interface Standrueckgabe {
  readonly ok: boolean;
  readonly gesendet: number;
}

/**
 * What a borrower enters on a borrowed vehicle goes home to its owner, also when there is a network
 * only later. None of these runs rejects; a second caller gets the one under way.
 */
const rueckgabeDaten = abschnitt({
  /** Parts, completions, cases, costs and proofs. The readings follow: their counters hang on parts. */
  leihRueckSenden(): Promise<Rueckgabe> {
    this.rueckLauf ??= jeFahrzeug(this, async (fahrzeug, halt) => {
      const { rueckEines } = await import('./rueckgabe/eintraege.ts');
      return fahrzeug.geliehen?.rueckAb
        ? rueckEines(this, halt, fahrzeug)
        : { gesendet: 0, wartet: 0 };
    }).finally(() => {
      delete this.rueckLauf;
    });
    return this.rueckLauf;
  },

  leihStaendeSenden(): Promise<Standrueckgabe> {
    this.standLauf ??= jeFahrzeug(this, async (fahrzeug, halt) => {
      const { staendeEines } = await import('./rueckgabe/staende.ts');
      return { gesendet: await staendeEines(this, halt, fahrzeug), wartet: 0 };
    })
      .then(({ ok, gesendet }) => ({ ok, gesendet }))
      .finally(() => {
        delete this.standLauf;
      });
    return this.standLauf;
  },

  /** What of the borrower's entries the owner's vehicle has not taken. */
  async leihAbsagen(fahrzeugId: string): Promise<Absagezeile[]> {
    const { Rueckbuch } = await import('./rueckgabe/buch.ts');
    const { nein } = await Rueckbuch.oeffnen(this, fahrzeugId);
    return [...nein.values()].filter((zeile) => zeile !== null);
  },

  /** The owner's side: proofs that borrowers got for his vehicles become his own. */
  async leihZurueckHolen(): Promise<{ geholt: number }> {
    const { zurueckHolen } = await import('./rueckgabe/uebernehmen.ts');
    return abgleichsLauf((halt) => zurueckHolen(this, halt)).catch(() => ({ geholt: 0 }));
  },
});

type RueckgabeDaten = typeof rueckgabeDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RueckgabeDaten {
    rueckLauf?: Promise<Rueckgabe>;
    standLauf?: Promise<Standrueckgabe>;
  }
}

type Schritt = (
  fahrzeug: Fahrzeug,
  halt: AbortSignal,
) => Promise<{ readonly gesendet: number; readonly wartet: number }>;

/** One vehicle after another. Without a borrowed one only the vehicles are read, and nobody waits. */
async function jeFahrzeug(tuer: Daten, schritt: Schritt): Promise<Rueckgabe> {
  const zahlen = { ok: true, gesendet: 0, wartet: 0 };
  try {
    const ids = await offeneLeihen(tuer);
    if (ids.length === 0 || !(await tuer.kontoEinstellung()).angemeldet) return zahlen;
    await abgleichsLauf(async (halt) => {
      for (const id of ids) {
        halt.throwIfAborted();
        try {
          // The data may have been replaced while another run was under way.
          const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
          if (!fahrzeug) continue;
          const { gesendet, wartet } = await schritt(fahrzeug, halt);
          zahlen.gesendet += gesendet;
          zahlen.wartet += wartet;
        } catch {
          zahlen.ok = false;
        }
      }
    });
    return zahlen;
  } catch {
    return { ok: false, gesendet: 0, wartet: 0 };
  }
}

async function offeneLeihen(tuer: Daten): Promise<string[]> {
  const staende = await tuer.leihFahrzeuge();
  if (staende.length === 0) return [];
  const { nimmtEntgegen } = await import('../regeln/rueckgabe/eintraege.ts');
  const offene = staende.filter(({ fahrzeug }) => nimmtEntgegen(fahrzeug, tuer.heute()));
  return offene.map(({ fahrzeug }) => fahrzeug.id);
}
