// A half-filled form waits in memory while the user creates the tank that it lacks.
import { enc, hashParam, hierWarten, weiterAdresse } from '../../../kern/seiten/wegweiser.ts';
import { neuAdresse } from '../krumen.ts';
import type { Formularzustand } from './zustand.ts';

let komponentenEntwurf: { schluessel: string; zustand: Formularzustand } | null = null;

export function fuerTankParken(zustand: Formularzustand, fahrzeugId: string): void {
  const zurueck = hashOhneEntwurf();
  komponentenEntwurf = { schluessel: entwurfSchluessel(zurueck), zustand };
  // The back button must find the entries too, not only the buttons of the tank's form.
  history.replaceState(history.state, '', hashMitEntwurf(zurueck));
  // Given up too, the tank's form leads back here, where a third page may be waiting.
  hierWarten();
  location.hash = `${neuAdresse(fahrzeugId)}?art=tank&weiter=${enc(zurueck)}`;
}

/** Gives the parked form once, on the way back to it. Only the tank's form leaves it standing. */
export function entwurfAbholen(): Formularzustand | null {
  const entwurf = komponentenEntwurf;
  const gemeint =
    hashParam('entwurf') === 'ja' && entwurf?.schluessel === entwurfSchluessel(location.hash);
  if (gemeint || !weiterAdresse()) komponentenEntwurf = null;
  return gemeint ? { ...entwurf.zustand, fehler: {} } : null;
}

export function hashMitEntwurf(adresse: string): string {
  return `${adresse}${adresse.includes('?') ? '&' : '?'}entwurf=ja`;
}

function hashOhneEntwurf(): string {
  return location.hash.replace(/([?&])entwurf=ja&?/, '$1').replace(/[?&]$/, '');
}

function entwurfSchluessel(adresse: string): string {
  return adresse.replace(/\?.*/, '');
}
