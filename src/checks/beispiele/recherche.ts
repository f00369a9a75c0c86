import { neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { MemorySpeicher, type Speicher } from '../../kern/daten/speicher/index.ts';

type Antwort = (anfrage: { pfad: string; inhalt: Record<string, unknown> }) => unknown;

/** What the service says to a trip through Denmark. */
export const LICHT = {
  requirement: 'Abblendlicht auch am Tag',
  area: 'Dänemark',
  category: 'Wichtig',
  status: 'Prüfen',
  subjectType: 'Reise',
};
export const VIGNETTE = {
  requirement: 'Keine Vignette nötig',
  area: 'Maut',
  category: 'Hinweis',
  status: 'Erfüllt',
  subjectType: 'Reise',
};

export function rechercheantwort(...requirements: object[]) {
  return { result: { researchStatus: 'vollständig', requirements }, model: 'M 1' };
}

/**
 * A device that is signed in and has agreed to online checks. `dienst.antwort` plays the account
 * service behind `/check/senden`; what it throws is a failure of the call.
 */
export async function tuerMitDienst(speicher: Speicher = new MemorySpeicher()) {
  const uhr = new Uhr();
  const anfragen: Record<string, unknown>[] = [];
  const dienst: { antwort: Antwort } = {
    antwort: () => ({ antwort: rechercheantwort(LICHT, VIGNETTE) }),
  };
  const tuer: Daten = neueTuer(speicher as MemorySpeicher, {
    jetzt: uhr.jetzt,
    geheimfach: offenesFach(),
    async kontoAnfrage(url, _methode, _token, inhalt) {
      anfragen.push(inhalt as Record<string, unknown>);
      return dienst.antwort({ pfad: url, inhalt: inhalt as Record<string, unknown> });
    },
  });
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  await tuer.reisecheckZustimmen();
  return { tuer, uhr, dienst, anfragen };
}
