/** Everything that is computed about maps, without page, storage or network. */

export { entfernungKm } from '../../../routen/regeln/routen/entfernung.ts';
export type { Routenlage } from '../../../routen/regeln/routen/lot.ts';
export { wetterPunktText, wetterTeile } from '../../../routen/regeln/wettertexte.ts';
export * from '../routenlage.ts';
export * from '../weg.ts';
export * from './korridor.ts';
export * from './planung.ts';
export * from './quellen.ts';
export * from './wetter.ts';
