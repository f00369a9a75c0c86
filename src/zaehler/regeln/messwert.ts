/*
 * Turns raw input about a component into a Messwert, or into a refusal keyed by the field at
 * fault. The checks run one after another and the first that fails returns, so a caller learns of
 * one problem at a time. The result is only handed back; storing it is up to the caller, who also
 * passes in the current time.
 */
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { MESSWERT_ARTEN } from '../../komponenten/regeln/versorgung/index.ts';

/**
 * A longer name is cut, not refused; an empty one ends up as null.
 */
const MAX_GEBER = 60;

/** What a sensor delivered for a component. It is kept; nothing is computed from it. */
export interface Messwert {
  readonly id: string;
  readonly komponenteId: string;
  readonly art: string;
  readonly wert: number;
  readonly einheit: string;
  readonly zeit: string;
  readonly quelle: 'geber';
  readonly geber: string | null;
}

export interface Messwertherkunft {
  readonly quelle?: string;
  readonly zeit?: string | null;
  readonly geber?: string | null;
}

export interface Messwertdokument extends Dokument {
  readonly werte?: readonly Messwert[];
}

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    messwerte: Messwertdokument;
  }
}

export function neuerMesswert(
  komponenteId: string,
  artId: unknown,
  wert: unknown,
  { quelle, zeit, geber }: Messwertherkunft,
  jetzt: string,
): Ergebnis<{ messwert: Messwert }> {
  if (quelle !== 'geber') {
    return absage({
      allgemein: 'Messwerte kommen nur von einem Geber. Eine Handeingabe gibt es nicht.',
    });
  }
  // The unit comes from the entry found here, so a caller cannot pair a kind with a foreign unit.
  const art = MESSWERT_ARTEN.find((eine) => eine.wert === artId);
  if (!art) return absage({ art: 'Diese Art von Messwert gibt es nicht.' });
  if (!istZahl(wert) || wert < 0) {
    return absage({ wert: 'Der Wert muss eine Zahl ab 0 sein.' });
  }
  // An absent or empty time passes and is replaced by `jetzt` below.
  if (zeit && Number.isNaN(Date.parse(zeit))) {
    return absage({ zeit: 'Die Zeit ist keine gültige Zeit.' });
  }
  const messwert: Messwert = {
    id: neueId('mw'),
    komponenteId,
    art: art.wert,
    wert,
    einheit: art.einheit,
    zeit: zeit || jetzt,
    quelle,
    geber: geber?.slice(0, MAX_GEBER) || null,
  };
  return { ok: true, messwert };
}
