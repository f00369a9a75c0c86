import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { abgleichsLauf } from '../../kern/daten/fenster.ts';
import { MINUTE_MS } from '../../kern/regeln/zeit.ts';
import type { Papiere } from '../regeln/papierkopie.ts';

/** Unless forced, one run in so long. */
export const PAPIER_TAKT_MS = 2 * MINUTE_MS;
/** The same for the owner's part while none of his vehicles is lent out. */
export const PAPIER_RUHE_MS = 15 * MINUTE_MS;

export interface Papierlauf {
  readonly ok: boolean;
  readonly uebersprungen?: true;
  readonly geholt: number;
  readonly gegeben: number;
  /** Proofs of borrowers that the owner has taken over. */
  readonly zurueck?: number;
}

const NICHTS = { geholt: 0, gegeben: 0 };

/** The copies of the vehicle's papers that go from the owner to the borrower. */
const papierkopienDaten = abschnitt({
  /** The own proofs of a vehicle, in the form in which they go along. */
  async papierePacken(fahrzeugId: string, ausnahmen: readonly string[]): Promise<Papiere> {
    const { gepackt } = await import('../regeln/papierkopie.ts');
    const liste = (await this.nachweiseListe('fahrzeug', fahrzeugId)).flatMap((stand) =>
      stand.vomBesitzer || ausnahmen.includes(stand.nachweis.id) ? [] : [stand],
    );
    const ids = liste.map(({ nachweis }) => nachweis.id);
    const scans = await this.speicher.woEines('nachweisdateien', 'nachweisId', ids);
    return gepackt(liste, (id) => scans.find(({ nachweisId }) => nachweisId === id) ?? null);
  },

  async leihPapiereGeben(): Promise<{ ok: boolean; gegeben: number }> {
    const { kopienGeben } = await import('./papierkopien/geben.ts');
    return abgleichsLauf((halt) => kopienGeben(this, halt));
  },

  async leihPapiereHolen(): Promise<{ geholt: number }> {
    const { kopienHolen } = await import('./papierkopien/holen.ts');
    return abgleichsLauf((halt) => kopienHolen(this, halt));
  },

  /** Both directions, and what borrowers have sent back. Never rejects. */
  async leihPapiereAbgleichen({ erzwingen = false } = {}): Promise<Papierlauf> {
    this.papierlauf ??= papierlauf(this, erzwingen)
      .catch(() => ({ ok: false, ...NICHTS }))
      .finally(() => {
        delete this.papierlauf;
      });
    return this.papierlauf;
  },
});

type PapierkopienDaten = typeof papierkopienDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PapierkopienDaten {
    papierlauf?: Promise<Papierlauf>;
    /** When the last run found a sign-in, and when the owner's part ran. */
    papierlaufAm?: number;
    auftraegeAm?: number;
    /** The copies that this device has made, by lending. */
    leihKopienGegeben?: Map<string, { readonly stand: string; readonly am: number }>;
  }
}

async function papierlauf(tuer: Daten, erzwingen: boolean): Promise<Papierlauf> {
  if (!erzwingen && vorKurzem(tuer.papierlaufAm, PAPIER_TAKT_MS)) {
    return { ok: true, uebersprungen: true, ...NICHTS };
  }
  const [geraet, fahrzeuge] = await Promise.all([tuer.rcGeraet(), tuer.fahrzeugListe()]);
  if (!geraet.kontoToken || !geraet.kontoEmail) return { ok: false, ...NICHTS };
  tuer.papierlaufAm = Date.now();

  let geholt = 0;
  if (fahrzeuge.some(({ fahrzeug }) => fahrzeug.geliehen && !fahrzeug.geliehen.beendetAm)) {
    await tuer.leihSchluesselSichern();
    geholt = (await tuer.leihPapiereHolen()).geholt;
  }
  const verliehen = (geraet.verleihBelegung ?? []).some(({ bis }) => bis >= tuer.heute());
  const dran = erzwingen || verliehen || !vorKurzem(tuer.auftraegeAm, PAPIER_RUHE_MS);
  if (!dran || fahrzeuge.every(({ fahrzeug }) => fahrzeug.geliehen)) {
    return { ok: true, ...NICHTS, geholt };
  }
  tuer.auftraegeAm = Date.now();
  // Who has his vehicle back early must be able to start with it, also when he is out of the network by then.
  if (verliehen) await tuer.freigabeListe();
  const { gegeben } = await tuer.leihPapiereGeben();
  const { geholt: zurueck } = await tuer.leihZurueckHolen();
  return { ok: true, geholt, gegeben, zurueck };
}

/** A clock that has been set back makes nobody wait. */
function vorKurzem(am: number | undefined, dauerMs: number): boolean {
  const vergangen = Date.now() - (am ?? Number.NEGATIVE_INFINITY);
  return vergangen >= 0 && vergangen < dauerMs;
}
