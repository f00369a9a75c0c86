// A half-filled form waits while the user creates the tank that it lacks. A phone may end the window meanwhile.
import { enc, hashParam, hierWarten, weiterAdresse } from '../../../kern/seiten/wegweiser.ts';
import { neuAdresse } from '../krumen.ts';
import type { Formularzustand } from './zustand.ts';

interface Entwurf {
  readonly schluessel: string;
  readonly zustand: Formularzustand;
}

const ABLAGE = 'drovalin-komponentenentwurf';

let komponentenEntwurf = abgelegter();

export function fuerTankParken(zustand: Formularzustand, fahrzeugId: string): void {
  const zurueck = hashOhneEntwurf();
  ablegen({ schluessel: entwurfSchluessel(zurueck), zustand });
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
  if (entwurf && (gemeint || !weiterAdresse())) ablegen(null);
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

function ablegen(entwurf: Entwurf | null): void {
  komponentenEntwurf = entwurf;
  try {
    sessionStorage.setItem(ABLAGE, JSON.stringify(entwurf));
  } catch {
    // A browser without that storage holds it as long as the window.
  }
}

function abgelegter(): Entwurf | null {
  try {
    return JSON.parse(sessionStorage.getItem(ABLAGE) ?? 'null');
  } catch {
    return null;
  }
}
