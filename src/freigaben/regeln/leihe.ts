import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Komponente } from '../../komponenten/regeln/komponente.ts';

export const TEXT_VOM_BESITZER =
  'Das gehört zum geliehenen Fahrzeug und kommt vom Besitzer. Es lässt sich hier nicht ändern.';
export const TEXT_ERST_NUTZUNG =
  'Im Fahrzeug des Besitzers änderst du erst während des Verleihs etwas.';

export const TEXT_VOR_DER_LEIHE =
  'Das hast du vor dieser Leihe eingetragen. Was du jetzt daran änderst, bleibt bei dir: Der Besitzer bekommt es nicht.';

export const TEXT_LEIHE_VORBEI =
  'Die Leihe dieses Fahrzeugs ist zu Ende. Du kannst nichts Neues eintragen, aber alles weiter lesen.';

/** The lending through which a vehicle came into this data room. */
export interface Geliehen {
  readonly freigabeId: string;
  readonly quelleFahrzeugId?: string | null;
  /** The owner as the service names him. */
  readonly von?: string;
  /** The first day of use, the first day of planning, the last day. */
  readonly ab?: string | null;
  readonly planAb?: string | null;
  readonly bis?: string | null;
  /** Anything but „mitnutzen“ counts as „lesen“. */
  readonly rechte?: string;
  readonly beendetAm?: string | null;
  readonly aktualisiertAm?: string;
  /** From when on the borrower's entries go back to the owner. */
  readonly rueckAb?: string;
  /** The same of the lending before this one: a device that was away may still have some of them. */
  readonly frueher?: Pick<Geliehen, 'rueckAb' | 'ab' | 'bis'>;
  /** The version of the owner's content that was taken over. */
  readonly inhalt?: number;
  /** The owner's share of fixed costs by year, where he passes it on. */
  readonly fixJahre?: Readonly<Record<string, number>> | null;
}

export interface LeihInfo {
  readonly freigabeId: string;
  readonly von: string;
  readonly ab: string | null;
  readonly planAb: string | null;
  readonly bis: string | null;
  readonly rechte: 'mitnutzen' | 'lesen';
  readonly beendet: boolean;
  readonly beendetAm: string | null;
}

/** Nothing for an own vehicle. */
export function leihInfo(fahrzeug: Fahrzeug | null | undefined): LeihInfo | null {
  if (!fahrzeug?.geliehen) return null;
  const { geliehen, abgabe } = fahrzeug;
  return {
    freigabeId: geliehen.freigabeId,
    von: geliehen.von ?? '',
    ab: geliehen.ab ?? null,
    planAb: geliehen.planAb ?? null,
    bis: geliehen.bis ?? null,
    rechte: geliehen.rechte === 'mitnutzen' ? 'mitnutzen' : 'lesen',
    beendet: Boolean(abgabe || geliehen.beendetAm),
    beendetAm: geliehen.beendetAm ?? abgabe?.datum ?? null,
  };
}

/** A part of the borrower that does not stay on the vehicle. */
export function istEigenes({ vomBesitzer, bleibt }: Komponente): boolean {
  return !vomBesitzer && !bleibt;
}
