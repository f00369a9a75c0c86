// Services of others that this one would pass a call on to. None is part of the project, so each is
// missing unless a test hands one over.
import { Absage, type Tafel } from './ruf.ts';

export type Anfrage = (anfrage: Tafel) => Promise<Tafel>;

export interface Anbieter {
  /** Plans a route on roads; null when no way leads there. */
  readonly strassen?: (anfrage: Tafel) => Promise<Tafel | null>;
  readonly recherche?: Anfrage;
  readonly texterkennung?: Anfrage;
}

const NAMEN = {
  strassen: 'Ein Anbieter für Straßenrouten',
  recherche: 'Der Recherche-Dienst',
  texterkennung: 'Der Lesedienst für Fotos',
} satisfies Record<keyof Anbieter, string>;

export function anbieter<N extends keyof Anbieter>(
  alle: Anbieter,
  name: N,
): NonNullable<Anbieter[N]> {
  const gefunden = alle[name];
  if (!gefunden) {
    throw new Absage(503, `${NAMEN[name]} ist bei diesem Konto-Dienst nicht eingerichtet.`);
  }
  return gefunden;
}
