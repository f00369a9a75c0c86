import { WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';

export const UEBERSICHT = '#/einstellungen/sicherung';

/** The trail of the pages below „Sicherung“. */
export const WEG_SICHERUNG: readonly Krume[] = [...WEG_DATEN, ['Sicherung', UEBERSICHT]];
