// What the pages of lending stand on: a sign-in, and an answer of the account service.
import { fehlerSeite } from '../../kern/seiten/ablauf/fehlerseite.ts';
import { mitZeitgrenze } from '../../kern/seiten/ablauf/zeitgrenze.ts';
import { hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../kern/seiten/krumen.ts';
import { type Krume, krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';

type Kontoansicht = Awaited<ReturnType<ReturnType<typeof daten>['kontoEinstellung']>>;

/**
 * A network that hangs must not keep the user from going on: then the page opens without its answer.
 * One that is built again stands meanwhile, and keeps its place when the answer comes in time.
 */
const GEDULD_MS = { neu: 1000, wieder: 4000 };

/** Builds the page for who is signed in; anybody else learns that it needs an account. */
export async function freigabenMitKonto(
  titel: string,
  weiter: (weg: HTMLElement, konto: Kontoansicht) => unknown,
  davor: readonly Krume[] = [],
): Promise<void> {
  const weg = krumen([...KR_FUNKTIONEN, ...davor, [titel]]);
  const konto = await daten().kontoEinstellung();
  if (konto.angemeldet) {
    await weiter(weg, konto);
    return;
  }
  seite(titel, [
    weg,
    h('h1', { text: titel }),
    h('p', {
      class: 'hinweis',
      text: 'Dafür brauchst du ein Konto. Melde dich zuerst unter Einstellungen › Deine Daten › Konto an.',
    }),
    knopfreihe(verweis('Zum Konto', '#/konto', 'knopf')),
  ]);
}

export interface Dienstinhalt {
  readonly titel: string;
  readonly inhalt: Kind;
}

/**
 * A page that shows an answer of the service, below its heading. `bauen` gives nothing when it leads
 * to another page.
 */
export async function dienstSeite<A extends object>(
  rahmen: { readonly titel: string; readonly weg: HTMLElement; readonly zurueck?: string },
  frage: Promise<A>,
  bauen: (antwort: A) => Dienstinhalt | null,
): Promise<void> {
  const ueberschrift = h('h1');
  const zeichnen = ({ titel, inhalt }: Dienstinhalt) => {
    ueberschrift.textContent = titel;
    const zurueck = rahmen.zurueck && leiste(verweis('Zurück', rahmen.zurueck));
    seite(titel, [rahmen.weg, ueberschrift, inhalt], zurueck || null);
  };
  const stehtSchon = document.querySelector('.krumen')?.textContent === rahmen.weg.textContent;
  const antwort = await mitZeitgrenze(frage, GEDULD_MS[stehtSchon ? 'wieder' : 'neu']);
  if (antwort) {
    const fertig = bauen(antwort);
    if (fertig) zeichnen(fertig);
    return;
  }
  const platz = hilfe('Wird geladen …');
  zeichnen({ titel: rahmen.titel, inhalt: platz });
  frage
    .then((spaete) => {
      const fertig = platz.isConnected ? bauen(spaete) : null;
      if (!fertig) return;
      ueberschrift.textContent = fertig.titel;
      document.title = document.title.replace(rahmen.titel, fertig.titel);
      platz.replaceWith(...h('div', null, fertig.inhalt).childNodes);
    })
    .catch((fehler) => platz.isConnected && fehlerSeite(fehler));
}
