import { zeige } from '../ablauf/zyklus.ts';
import { kurzMeldung } from '../kurzMeldung.ts';
import { abschliessen, weiterZumNaechsten, wirdErwartet } from '../wegweiser.ts';
import { melden } from '../zustand.ts';

/** Opens the page of an address; the one already open is built again. */
export async function geheZu(adresse: string): Promise<void> {
  const bisher = location.hash;
  location.hash = adresse;
  if (location.hash === bisher) await zeige();
}

/** Tells on the next page how it went. Whoever has left the page of `von` stays where he went. */
export async function meldenUndGehen(von: Node, meldung: string, adresse: string): Promise<void> {
  if (!von.isConnected) return kurzMeldung(meldung);
  melden(meldung);
  await geheZu(adresse);
}

/**
 * The same for a form that is saved: the back button passes it, or it would enter the thing twice.
 * `folgt` says that another step of the same task comes then.
 */
export async function nachDemSpeichern(
  formular: Node,
  meldung: string,
  adresse: string,
  folgt = false,
): Promise<void> {
  if (!formular.isConnected) return kurzMeldung(meldung);
  if (folgt) {
    melden(meldung);
    return weiterZumNaechsten(adresse);
  }
  // The form that waits for it must not pass for saved too.
  melden(wirdErwartet() ? `${meldung} Jetzt geht es hier weiter.`.trim() : meldung);
  if (!(await abschliessen(adresse))) await zeige();
}
