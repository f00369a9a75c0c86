/** Keeps the screen awake: a browser records positions only while its page is to be seen. */

export type Bildschirmstatus = 'aus' | 'wach' | 'wartet' | 'abgelehnt' | 'nicht-moeglich';

export interface Sperre {
  release(): Promise<unknown>;
  addEventListener?(art: 'release', horcher: () => void): void;
}

export interface Bildschirmumgebung {
  readonly navigator?: { readonly wakeLock?: { request(art: 'screen'): Promise<Sperre> } };
  readonly document?: {
    readonly visibilityState?: string;
    addEventListener(art: 'visibilitychange', horcher: () => void): void;
  };
}

/** Nothing here fails: where the platform cannot or will not, the screen follows the device. */
export function erzeugen(umgebung: Bildschirmumgebung) {
  let gewuenscht = false;
  let sperre: Sperre | null = null;
  let angefragt = false;
  let abgelehnt = false;
  let horcht = false;
  /** Rises with every release, by which an answer to an older request is known. */
  let versuch = 0;

  return {
    moeglich,
    gewuenscht: () => gewuenscht,
    an(): void {
      gewuenscht = true;
      // The platform gives the lock up whenever the page goes to the background.
      if (!horcht) umgebung.document?.addEventListener('visibilitychange', anfragen);
      horcht = true;
      anfragen();
    },
    aus(): void {
      gewuenscht = false;
      versuch++;
      freigeben(sperre);
      sperre = null;
    },
    status(): Bildschirmstatus {
      if (!gewuenscht) return 'aus';
      if (!moeglich()) return 'nicht-moeglich';
      if (sperre) return 'wach';
      return abgelehnt ? 'abgelehnt' : 'wartet';
    },
  };

  function moeglich(): boolean {
    return typeof umgebung.navigator?.wakeLock?.request === 'function';
  }

  async function anfragen(): Promise<void> {
    abgelehnt = false;
    const sichtbar = (umgebung.document?.visibilityState ?? 'visible') === 'visible';
    if (!gewuenscht || sperre || angefragt || !moeglich() || !sichtbar) return;
    const dieser = versuch;
    angefragt = true;
    const neue = await ohneFehler(() => umgebung.navigator?.wakeLock?.request('screen'));
    angefragt = false;
    abgelehnt = !neue;
    if (!neue) return;
    if (dieser === versuch) return halten(neue);
    freigeben(neue);
    await anfragen();
  }

  function halten(neue: Sperre): void {
    sperre = neue;
    neue.addEventListener?.('release', () => {
      if (sperre === neue) sperre = null;
    });
  }

  function freigeben(alte: Sperre | null): void {
    ohneFehler(() => alte?.release());
  }
}

/** For what a platform may lack, refuse at once or refuse later. */
export async function ohneFehler<T>(aufruf: () => T | Promise<T>): Promise<T | null> {
  try {
    return await aufruf();
  } catch {
    return null;
  }
}

export const { moeglich, an, aus, status, gewuenscht } = erzeugen(globalThis);
