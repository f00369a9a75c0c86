// The rough user's eyes and fingers in a window of the built application.
export interface Sicht {
  readonly adresse: string;
  readonly text: string;
  /** Links by their address, buttons by their text. */
  readonly ziele: readonly string[];
  readonly felder: readonly Sichtfeld[];
  /** What has been wrong with the page since the last look, be it only for a moment. */
  readonly maengel: readonly string[];
}

export interface Sichtfeld {
  readonly art: string;
  readonly leer: boolean;
  readonly beanstandet: boolean;
}

export interface Finger {
  /** Looks at the page once all that it set off has come to rest. */
  sehen(): Promise<Sicht>;
  tippen(ziel: string, nummer: number): void;
  /** By the number of a field: the text to type, or the number of what to choose. */
  ausfuellen(werte: readonly (readonly [number, string, number])[]): void;
  absenden(): void;
  orten(position: { breite: number; laenge: number }): void;
}

export type Fenster = typeof globalThis & {
  finger: Finger;
  DV: typeof import('../../src/dv.ts').DV;
};

/** Runs before the application does, and can use nothing from outside itself. */
export function einrichten(dateien: { bild: number[]; gpx: string }): void {
  if (location.href === 'about:blank') return;
  const maengel = new Set<string>();
  const wachen = new Map<number, PositionCallback>();
  let offen = 0;

  const finger: Finger = {
    async sehen() {
      await ruhe();
      pruefen();
      breitePruefen();
      const gesehen = [...maengel];
      maengel.clear();
      return {
        adresse: location.hash,
        text: document.body.textContent ?? '',
        ziele: ziele().map(nameVon),
        felder: felder().map((feld) => ({
          art: /decimal|numeric/.test(feld.inputMode) ? 'number' : feld.type,
          leer: feld.value === '',
          beanstandet: feld.closest('[aria-invalid=true]') !== null,
        })),
        maengel: gesehen,
      };
    },
    tippen(ziel, nummer) {
      const gleiche = ziele().filter((element) => nameVon(element) === ziel);
      gleiche[nummer % gleiche.length]?.click();
    },
    ausfuellen(werte) {
      const alle = felder();
      for (const [stelle, text, nummer] of werte) {
        if (alle[stelle]?.isConnected) eintragen(alle[stelle], text, nummer);
      }
    },
    absenden: () => sichtbare('[type=submit]')[0]?.click(),
    orten({ breite, laenge }) {
      const coords = { latitude: breite, longitude: laenge, accuracy: 8, speed: 3, heading: 40 };
      for (const wache of wachen.values()) wache({ coords } as GeolocationPosition);
    },
  };

  Object.assign(globalThis, {
    finger,
    markupLief: () => maengel.add('markup ran'),
    confirm: (frage: string) => !/alle daten/i.test(frage),
    prompt: () => 'constructor',
    alert() {},
    print() {},
    open: () => null,
  });
  navigator.geolocation.watchPosition = (wache) => wachen.set(wachen.size + 1, wache).size;
  navigator.geolocation.clearWatch = (nummer) => void wachen.set(nummer, () => {});
  new MutationObserver(pruefen).observe(document, { childList: true, subtree: true });
  arbeitZaehlen();

  function pruefen(): void {
    const fehlerseite = document.querySelector('.fehlerseite p');
    if (fehlerseite) maengel.add(`error page: ${fehlerseite.textContent}`);
    if (document.querySelector('[onerror], [href^="javascript:"]')) maengel.add('markup ran');
    const unsinn = /.{0,40}(undefined|NaN|Infinity|\[object |\[native code).{0,20}/;
    const [stelle] = unsinn.exec(document.body?.textContent ?? '') ?? [];
    if (stelle) maengel.add(`nonsense: ${stelle}`);
  }

  function breitePruefen(): void {
    if (document.documentElement.scrollWidth <= innerWidth) return;
    const letztes = [...document.querySelectorAll('#app *')].findLast(
      (element) => element.getBoundingClientRect().left + element.scrollWidth > innerWidth,
    );
    maengel.add(`too wide: ${letztes?.outerHTML.slice(0, 150)}`);
  }

  function eintragen(feld: HTMLInputElement, text: string, nummer: number): void {
    if (feld.type === 'radio' || feld.type === 'checkbox') return void feld.click();
    if (feld instanceof HTMLSelectElement) feld.selectedIndex = nummer % feld.length;
    else if (feld.type === 'file') feld.files = datei(feld.accept);
    else feld.value = text;
    for (const art of ['input', 'change']) feld.dispatchEvent(new Event(art, { bubbles: true }));
  }

  function datei(erlaubt: string): FileList {
    const auswahl = new DataTransfer();
    auswahl.items.add(
      erlaubt.includes('image')
        ? new File([new Uint8Array(dateien.bild)], '<img src=x onerror=markupLief()>.png', {
            type: 'image/png',
          })
        : new File([dateien.gpx], 'constructor.gpx'),
    );
    return auswahl.files;
  }

  function ziele(): HTMLElement[] {
    return sichtbare('a[href^="#/"], button');
  }

  function felder(): HTMLInputElement[] {
    return sichtbare('input, select, textarea');
  }

  /** What lies in a closed fold counts: it is one tap away. */
  function sichtbare<E extends HTMLElement>(selektor: string): E[] {
    const alle = [...document.querySelectorAll<E>(selektor)];
    return alle.filter((element) => !element.closest('[hidden], :disabled'));
  }

  function nameVon(element: HTMLElement): string {
    return element.getAttribute('href') ?? (element.textContent ?? '').slice(0, 30);
  }

  /** The page is at rest when it has waited for nothing in several turns of the event loop. */
  async function ruhe(): Promise<void> {
    const { port1, port2 } = new MessageChannel();
    for (let still = 0, runden = 0; still < 6; runden++) {
      if (runden > 10_000) return void maengel.add('never at rest');
      await new Promise((weiter) => {
        port1.onmessage = weiter;
        port2.postMessage(null);
      });
      if (offen > 0) await new Promise((weiter) => setTimeout(weiter, 2));
      still =
        offen === 0 && gebaut === location.hash && document.querySelector('h1, main')
          ? still + 1
          : 0;
    }
  }

  let gebaut = location.hash;
  function adresseSteht(): void {
    gebaut = location.hash;
  }
  addEventListener('hashchange', adresseSteht);

  function arbeitZaehlen(): void {
    const beobachten = (
      traeger: object,
      name: string,
      ende: (ergebnis: never) => unknown = (e) => e,
    ) => {
      const echt = Reflect.get(traeger, name);
      Reflect.set(traeger, name, function (this: unknown, ...argumente: unknown[]) {
        const ergebnis = Reflect.apply(echt, this, argumente);
        const fertig = () => offen--;
        offen++;
        // A promise of its own, or a rejection that the application ignores would count as handled.
        if (ergebnis instanceof Promise) return ergebnis.finally(fertig);
        Promise.resolve(ende(ergebnis as never)).then(fertig);
        return ergebnis;
      });
    };
    const bis =
      (...arten: string[]) =>
      (ziel: EventTarget) =>
        new Promise((fertig) => {
          for (const art of arten) ziel.addEventListener(art, fertig);
        });
    beobachten(IDBDatabase.prototype, 'transaction', bis('complete', 'abort'));
    beobachten(IDBFactory.prototype, 'open', bis('success', 'error'));
    beobachten(LockManager.prototype, 'request');
    // It changes the address without an event, as a start that leads back to a running search does.
    beobachten(History.prototype, 'pushState', adresseSteht);
    beobachten(globalThis, 'fetch');
    beobachten(globalThis, 'createImageBitmap');
    beobachten(Response.prototype, 'json');
    for (const name of ['text', 'arrayBuffer']) beobachten(Blob.prototype, name);
    for (const name of ['open', 'has', 'keys']) beobachten(CacheStorage.prototype, name);
    for (const name of ['match', 'keys']) beobachten(Cache.prototype, name);
    for (const name of ['estimate', 'persisted']) beobachten(StorageManager.prototype, name);
  }
}

/** Records are read in the order of their identifiers, so a window counts them off. */
export function kennungenAbzaehlen(fenster: number): void {
  crypto.randomUUID = () => {
    const nummer = String(Number(sessionStorage.getItem('kennung')) + 1);
    sessionStorage.setItem('kennung', nummer);
    return `${nummer.padStart(8, '0')}-000${fenster}-0000-0000-000000000000`;
  };
}
