import { alsListe, istTafel } from '../../kern/regeln/werte.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { LESEDIENST_VERSION } from '../../konto/regeln/texte.ts';
import type { Dienstantwort } from './erfassung/index.ts';

/** What the user said about the reading service, with the wording that it was about. */
export type Zustimmungseintrag = {
  readonly aktion: 'zugestimmt' | 'widerrufen';
  readonly am: string;
  readonly version: number;
};

export type Zustimmung = { readonly gilt: boolean; readonly am: string | null };

export type Lesedienststatus = {
  /** Who reads: the service, or only this device. */
  readonly modus: 'lesedienst' | 'geraet';
  readonly grund: 'anmeldung' | 'zustimmung' | 'offline' | 'unbekannt' | null;
  readonly text?: string;
  readonly zugestimmt?: boolean;
  readonly zugestimmtAm?: string | null;
};

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly lesedienstZustimmungen?: readonly Zustimmungseintrag[];
  }
}

const MAX_EINTRAEGE = 20;

/** Only the last word counts, and only about the wording of today. */
export function zustimmungAus(eintraege: unknown): Zustimmung {
  const letzter = alsListe(eintraege).at(-1) as Partial<Zustimmungseintrag> | undefined;
  const gilt = letzter?.aktion === 'zugestimmt' && letzter.version === LESEDIENST_VERSION;
  return { gilt, am: (gilt && letzter.am) || null };
}

export function mitEintrag(
  eintraege: unknown,
  aktion: Zustimmungseintrag['aktion'],
  am: string,
): Zustimmungseintrag[] {
  const bisherige = alsListe(eintraege) as readonly Zustimmungseintrag[];
  return [...bisherige.slice(1 - MAX_EINTRAEGE), { aktion, am, version: LESEDIENST_VERSION }];
}

/** The words of an answer in their sound shape; nothing for an answer without words. */
export function dienstantwortAus(json: Readonly<Record<string, unknown>>): Dienstantwort | null {
  const { woerter, breite, hoehe } = json;
  if (!Array.isArray(woerter)) return null;
  return {
    woerter: woerter.filter(istTafel).map(({ t, v, k, e }) => {
      return { t: String(t ?? ''), v: alsListe(v).filter(istZahl), e, ...(istZahl(k) && { k }) };
    }),
    ...(istZahl(breite) && { breite }),
    ...(istZahl(hoehe) && { hoehe }),
  };
}
