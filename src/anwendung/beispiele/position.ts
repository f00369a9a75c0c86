import { onTestFinished, vi } from 'vitest';
import { gpsVergessen } from '../../kern/seiten/geraet/position.ts';
import { laeuft } from '../../kern/seiten/zustand.ts';

export interface Messung {
  readonly breite: number;
  readonly laenge: number;
  readonly genauigkeit?: number;
  /** Metres per second, and degrees from north. */
  readonly geschwindigkeit?: number;
  readonly kurs?: number;
}

/** Stands in for the position service of the browser. A fix reaches only a watch that runs. */
export function positionsdienst() {
  // A late build of the test before may have begun a watch of its own.
  if (laeuft()) gpsVergessen();
  const wachen = new Map<number, [PositionCallback, PositionErrorCallback | null | undefined]>();
  let nummer = 0;
  const attrappen = [
    vi.spyOn(navigator.geolocation, 'watchPosition').mockImplementation((beiFix, beiFehler) => {
      wachen.set(++nummer, [beiFix, beiFehler]);
      return nummer;
    }),
    vi.spyOn(navigator.geolocation, 'clearWatch').mockImplementation((nr) => void wachen.delete(nr)),
  ];
  onTestFinished(() => {
    gpsVergessen();
    for (const attrappe of attrappen) attrappe.mockRestore();
  });
  const scheitern = (code: number) => {
    for (const [, beiFehler] of wachen.values()) beiFehler?.({ code } as GeolocationPositionError);
  };
  return {
    wachen: () => wachen.size,
    fix({ breite, laenge, genauigkeit = 10, geschwindigkeit, kurs }: Messung): void {
      const coords = {
        latitude: breite,
        longitude: laenge,
        accuracy: genauigkeit,
        speed: geschwindigkeit ?? null,
        heading: kurs ?? null,
      };
      for (const [beiFix] of wachen.values()) beiFix({ coords } as GeolocationPosition);
    },
    /** As a browser does after a refusal: no watch gets anything any more. */
    vergessen: () => wachen.clear(),
    verweigern: () => scheitern(GeolocationPositionError.PERMISSION_DENIED),
    verlieren: () => scheitern(GeolocationPositionError.POSITION_UNAVAILABLE),
  };
}
