import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { gepruefterOrt } from '../../orte/daten/beispiele/orte.ts';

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
export async function tuerMitDienst() {
  const uhr = new Uhr();
  const anfragen: Record<string, unknown>[] = [];
  const dienst: { antwort: Antwort } = {
    antwort: () => ({ antwort: rechercheantwort(LICHT, VIGNETTE) }),
  };
  const tuer: Daten = neueTuer(undefined, {
    jetzt: uhr.jetzt,
    geheimfach: offenesFach(),
    async kontoAnfrage(url, _methode, _token, inhalt) {
      // A slow page asks the service for other things too.
      if (url.endsWith('/check/senden')) anfragen.push(inhalt as Record<string, unknown>);
      return dienst.antwort({ pfad: url, inhalt: inhalt as Record<string, unknown> });
    },
  });
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  await tuer.reisecheckZustimmen();
  return { tuer, uhr, dienst, anfragen };
}

const NORDEN = { state: 'Schleswig-Holstein' };
const JUETLAND = { country: 'Dänemark', country_code: 'dk', state: 'Midtjylland' };

/** A day's drive from Flensburg to Aarhus. */
export async function fahrt() {
  const umgebung = await tuerMitDienst();
  const { tuer } = umgebung;
  const startOrtId = await gepruefterOrt(tuer, 'Flensburg', NORDEN, '54.78', '9.44');
  const zielOrtId = await gepruefterOrt(tuer, 'Aarhus', JUETLAND, '56.15', '10.21');
  const reise = await laufendeReise(tuer, { fahrzeugArt: 'wohnmobil', startOrtId, zielOrtId });
  await tuer.tagesabschnitteVorbereiten(reise.id);
  const logbuch = await tuer.logbuchLaden(reise.id);
  const tagId = logbuch?.abschnitte[0]?.objekt.id ?? '';
  return { ...umgebung, reise, tagId, startOrtId, zielOrtId };
}
