import { meldungVon } from '../../kern/regeln/ergebnis.ts';
import { fehlerSeite } from '../../kern/seiten/ablauf/fehlerseite.ts';
import { absatz, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { feldElement, kontoFeld } from '../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { Dateifehler } from '../regeln/sicherung/index.ts';
import type { Schrittfolge } from './schrittfolge.ts';

export interface Dateiwahl<Gelesen> {
  /** Stands above the choice, and below it. */
  readonly einleitung: Kind;
  readonly hinweis: Kind;
  readonly feld: string;
  /** Asks for the keyword of a locked file. */
  readonly schluesselfrage: string;
  readonly lesen: (datei: Blob, schluessel: string) => Promise<Gelesen>;
  /** The next step; the button leads back to the choice. */
  readonly weiter: (gelesen: Gelesen, andereDatei: HTMLElement) => Promise<void>;
}

/** The first steps with a file of the application: its choice and, where it is locked, its keyword. */
export function dateiWaehlen<G>(schritte: Schrittfolge, wahl: Dateiwahl<G>, fehler?: string): void {
  schritte.zeigen(
    wahl.einleitung,
    feldElement(
      { key: 'datei', label: wahl.feld, typ: 'datei' },
      null,
      fehler,
      ({ currentTarget }) => {
        const datei = (currentTarget as HTMLInputElement).files?.[0];
        if (datei) versuchen(schritte, wahl, datei, '');
      },
    ),
    wahl.hinweis,
  );
}

/** For a locked file that is already there: begins with its keyword. */
export function schluesselErfragen<G>(
  schritte: Schrittfolge,
  wahl: Dateiwahl<G>,
  datei: Blob,
  fehler = '',
): void {
  const { eingabe, feld, tel } = kontoFeld('schluessel', 'Schlüsselwort', 'password', '', {
    autocomplete: 'current-password',
  });
  tel.textContent = fehler;
  schritte.zeigen(
    h(
      'form',
      {
        class: 'formular',
        novalidate: true,
        onsubmit: (ereignis: Event) => {
          ereignis.preventDefault();
          versuchen(schritte, wahl, datei, eingabe.value);
        },
      },
      absatz(wahl.schluesselfrage),
      feld,
      knopfreihe(
        h('button', { type: 'submit', class: 'knopf', text: 'Öffnen' }),
        andereDatei(schritte, wahl),
      ),
    ),
  );
}

async function versuchen<G>(
  schritte: Schrittfolge,
  wahl: Dateiwahl<G>,
  datei: Blob,
  schluessel: string,
): Promise<void> {
  let gelesen: G;
  try {
    gelesen = await schritte.arbeiten('Die Datei wird gelesen …', () =>
      wahl.lesen(datei, schluessel),
    );
  } catch (fehler) {
    ablehnen(schritte, wahl, datei, fehler);
    return;
  }
  await wahl.weiter(gelesen, andereDatei(schritte, wahl)).catch(fehlerSeite);
}

function ablehnen<G>(
  schritte: Schrittfolge,
  wahl: Dateiwahl<G>,
  datei: Blob,
  fehler: unknown,
): void {
  if (!(fehler instanceof Dateifehler)) {
    // The platform failed, for example because the file has gone meanwhile.
    const meldung = `Die Datei konnte nicht gelesen werden: ${meldungVon(fehler)}`;
    dateiWaehlen(schritte, wahl, meldung);
  } else if (fehler.code === 'schluessel_noetig') {
    schluesselErfragen(schritte, wahl, datei);
  } else if (fehler.code === 'schluessel') {
    schluesselErfragen(schritte, wahl, datei, fehler.message);
  } else {
    dateiWaehlen(schritte, wahl, fehler.message);
  }
}

function andereDatei<G>(schritte: Schrittfolge, wahl: Dateiwahl<G>): HTMLElement {
  return h('button', {
    type: 'button',
    class: 'knopf leise',
    text: 'Andere Datei',
    onclick: () => dateiWaehlen(schritte, wahl),
  });
}
