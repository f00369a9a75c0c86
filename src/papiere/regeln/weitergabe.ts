/** Who gets documents of somebody else's vehicle. */
type Empfaenger = 'kontrolle' | 'leihender' | 'leihkopie' | 'kaeufer';

interface Ablage {
  readonly id: string;
  readonly vorgangId?: unknown;
  readonly kostenId?: unknown;
}

/**
 * Whether he also gets what is filed at workshop cases: with a damage report, that can be a witness's
 * address or an identity card. A borrower reads it at the service, and takes no copy along.
 */
const MIT_VORGAENGEN: Readonly<Record<Empfaenger, boolean>> = {
  kontrolle: false,
  leihender: true,
  leihkopie: false,
  kaeufer: true,
};

/** Receipts belong to the costs, and these to the owner. */
export function bekommt(wer: Empfaenger, { vorgangId, kostenId }: Ablage): boolean {
  return !kostenId && (!vorgangId || MIT_VORGAENGEN[wer]);
}
