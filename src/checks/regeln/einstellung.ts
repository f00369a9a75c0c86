/*
 * Derives from the device's document whether checks may run and by which way, and keeps the log of
 * consents. checkAusfuehren refuses a run unless both `bereit` and `zugestimmt` hold.
 */
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { alsListe, istTafel } from '../../kern/regeln/werte.ts';
import { ZUSTIMMUNG_VERSION } from './reisecheck/index.ts';
import type { Zustimmung } from './saetze.ts';

const MAX_PROTOKOLL = 50;

/** How the checks of this device reach the research service, and whether they may. */
export type Checkeinstellung = ReturnType<typeof einstellungAus>;

export function einstellungAus(geraet: GeraetDokument) {
  const protokoll = protokollVon(geraet);
  // The log is in order of time, so its last entry alone decides; an empty log means no consent.
  const letzte = protokoll.at(-1);
  const zugestimmt = letzte?.aktion === 'zugestimmt';
  // Consent to another version of the text does not count.
  const gueltig = zugestimmt && letzte.version === ZUSTIMMUNG_VERSION;
  const hatPasswort = Boolean(geraet.reisecheckToken);
  const entwickler = geraet.entwicklerModus === true;
  // The direct way needs developer mode, password and address together; the account way needs
  // token and email.
  const direkt = entwickler && hatPasswort && Boolean(geraet.reisecheckDienstUrl);
  const ueberKonto = Boolean(geraet.kontoToken && geraet.kontoEmail);
  return {
    dienstUrl: geraet.reisecheckDienstUrl ?? '',
    hatPasswort,
    direkt,
    eingerichtet: direkt,
    entwickler,
    ueberKonto,
    bereit: direkt || ueberKonto,
    zugestimmt: gueltig,
    zugestimmtAm: gueltig ? letzte.am : null,
    zustimmungAlt: zugestimmt && letzte.version < ZUSTIMMUNG_VERSION,
    widerrufenAm: letzte?.aktion === 'widerrufen' ? letzte.am : null,
    protokoll,
  };
}

export function protokollVon(geraet: GeraetDokument): Zustimmung[] {
  return alsListe(geraet.reisecheckZustimmungen).filter(istTafel) as unknown as Zustimmung[];
}

/** The consents with one more at their end. */
export function fortgeschrieben(
  geraet: GeraetDokument,
  eintrag: Zustimmung,
): { reisecheckZustimmungen: Zustimmung[] } {
  // With 50 entries, adding one drops the oldest. The newest, which decides, always stays.
  return { reisecheckZustimmungen: [...protokollVon(geraet), eintrag].slice(-MAX_PROTOKOLL) };
}
