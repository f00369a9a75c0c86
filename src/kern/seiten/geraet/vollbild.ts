/** Hides the bars of browser and system as far as the device allows, and undoes only what it did. */
import * as Huelle from '../../daten/huelle/index.ts';
import { ohneFehler } from './bildschirm.ts';

type Anfrage = (wunsch: FullscreenOptions) => unknown;

export interface Vollbildumgebung {
  readonly document?: {
    readonly documentElement?: {
      readonly requestFullscreen?: Anfrage;
      readonly webkitRequestFullscreen?: Anfrage;
    };
    readonly fullscreenElement?: unknown;
    readonly webkitFullscreenElement?: unknown;
    readonly exitFullscreen?: () => unknown;
    readonly webkitExitFullscreen?: () => unknown;
  };
  /** The control of the Android shell; none in a browser. */
  readonly systemleisten?: typeof Huelle.systemleisten;
}

export function vollbildErzeugen({ document: seite, systemleisten }: Vollbildumgebung) {
  let betreten = false;
  let leistenVerborgen = false;

  return {
    moeglich: () => !!anfrage(),
    aktiv,
    /** A browser allows it only within a tap. */
    an(): void {
      const leisten = systemleisten?.();
      if (leisten) {
        leistenVerborgen = true;
        ohneFehler(() => leisten.verbergen?.());
      } else if (anfrage() && !aktiv()) {
        betreten = true;
        umschalten();
      }
    },
    aus(): void {
      if (leistenVerborgen) ohneFehler(() => systemleisten?.()?.zeigen?.());
      if (betreten && aktiv()) umschalten();
      leistenVerborgen = false;
      betreten = false;
    },
    umschalten,
  };

  /** The user's own choice, which `aus` leaves alone. Ends when the platform has answered. */
  function umschalten(): Promise<unknown> {
    return ohneFehler(() =>
      aktiv()
        ? (seite?.exitFullscreen ?? seite?.webkitExitFullscreen)?.call(seite)
        : anfrage()?.call(seite?.documentElement, { navigationUI: 'hide' }),
    );
  }

  function aktiv(): boolean {
    return !!(seite?.fullscreenElement ?? seite?.webkitFullscreenElement);
  }

  function anfrage(): Anfrage | undefined {
    const ganzes = seite?.documentElement;
    return ganzes?.requestFullscreen ?? ganzes?.webkitRequestFullscreen;
  }
}

export const { moeglich, aktiv, an, aus, umschalten } = vollbildErzeugen({
  document: globalThis.document,
  systemleisten: Huelle.systemleisten,
});
