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
  let still: Messung | null = null;
  let gemerkt: Messung | null = null;
  const attrappen = [
    vi
      .spyOn(navigator.geolocation, 'watchPosition')
      .mockImplementation((beiFix, beiFehler, wie) => {
        wachen.set(++nummer, [beiFix, beiFehler]);
        const ort = (wie?.maximumAge && gemerkt) || still;
        if (ort) beiFix(alsPosition(ort));
        return nummer;
      }),
    vi
      .spyOn(navigator.geolocation, 'clearWatch')
      .mockImplementation((nr) => void wachen.delete(nr)),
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
    fix(messung: Messung): void {
      for (const [beiFix] of wachen.values()) beiFix(alsPosition(messung));
    },
    /** The device lies still: only a new watch is told where, or where it was if that will do. */
    stilliegen: (messung: Messung, davor: Messung | null = null) => {
      still = messung;
      gemerkt = davor;
    },
    /** As a browser does after a refusal: no watch gets anything any more. */
    vergessen: () => wachen.clear(),
    verweigern: () => scheitern(GeolocationPositionError.PERMISSION_DENIED),
    verlieren: () => scheitern(GeolocationPositionError.POSITION_UNAVAILABLE),
  };
}

function alsPosition(messung: Messung): GeolocationPosition {
  const { breite, laenge, genauigkeit = 10, geschwindigkeit = null, kurs = null } = messung;
  const ort = { latitude: breite, longitude: laenge, accuracy: genauigkeit };
  return { coords: { ...ort, speed: geschwindigkeit, heading: kurs } } as GeolocationPosition;
}
