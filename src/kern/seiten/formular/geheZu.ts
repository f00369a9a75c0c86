import { zeige } from '../zyklus.ts';

/** Opens the page of an address; the one already open is built again. */
export async function geheZu(adresse: string): Promise<void> {
  const bisher = location.hash;
  location.hash = adresse;
  if (location.hash === bisher) await zeige();
}
