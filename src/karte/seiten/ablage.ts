import { Kartenablage } from '../daten/kartenablage.ts';

let einzige: Kartenablage | undefined;

/** The one store of tiles that all maps, pictures and reports share. */
export function ablage(): Kartenablage {
  einzige ??= new Kartenablage();
  return einzige;
}
