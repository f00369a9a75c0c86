/** What the buttons of one build of the cockpit share: only one of them acts, and only once. */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import {
  type Absage,
  GERAET_VOLL,
  istQuotaFehler,
  KEIN_PLATZ,
  NICHT_GEKLAPPT,
} from '../../kern/regeln/ergebnis.ts';
import { tippSchreibt } from '../../kern/seiten/ablauf/doppeltipp.ts';
import { fehlerDahinter } from '../../kern/seiten/ablauf/fehlerseite.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { geheZu } from '../../kern/seiten/formular/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten, jetztMs } from '../../kern/seiten/zustand.ts';
import { endeMitnehmen } from './letzterTag.ts';
import { cockpitMelden, type Meldung } from './meldung.ts';
import { aufAktivitaetsseite } from './neuZeichnen.ts';

/** How an action ends: with the cockpit built anew around a message, or on another page. */
export type Ausgang = Meldung | { readonly weiter: string };

export type Bedienung = ReturnType<typeof bedienung>;

export const OHNE_MELDUNG: Meldung = { text: '' };

/** Buttons at work, also of a cockpit that has been built anew meanwhile. */
let arbeitende = 0;
let begonnene = 0;

/** The newest tap on another button while one was at work. The next cockpit takes it up, if soon. */
let vorgemerkt: { readonly text: string; readonly ms: number } | null = null;
const VORGEMERKT_MS = 3000;

export function cockpitArbeitet(): boolean {
  return arbeitende > 0;
}

/** How many actions have begun so far. */
export function cockpitTaten(): number {
  return begonnene;
}

export function bedienung(a: AktivitaetGeladen) {
  const aktivitaetId = a.aktivitaet.id;
  const tasten: HTMLElement[] = [];
  let arbeitet = false;
  let getippt: HTMLElement | null = null;
  return { arbeitet: () => arbeitet, taste, bewacht, anmelden, nachholen, wegKnopf };

  /** Only what writes a line of today into the logbook asks first whether the trip still goes on. */
  function taste(
    text: string,
    klasse: string,
    aktion: (knopf: HTMLElement) => Promise<Ausgang>,
    { schreibtHeute = false } = {},
  ): HTMLButtonElement {
    const knopf = h('button', { type: 'button', class: klasse, text });
    knopf.addEventListener('click', () =>
      bewacht(async () => {
        knopf.setAttribute('aria-busy', 'true');
        await beenden(await aktion(knopf));
      }, schreibtHeute),
    );
    return anmelden(knopf);
  }

  function anmelden<E extends HTMLElement>(knopf: E): E {
    // Before the button's own listener, which starts the work.
    knopf.addEventListener('click', () => vormerken(knopf), true);
    tasten.push(knopf);
    return knopf;
  }

  /** Two engines are started with two quick taps, and the second must not be lost. */
  function vormerken(knopf: HTMLElement): void {
    if (!arbeitet) getippt = knopf;
    else if (knopf !== getippt && aufSeite(knopf)) {
      vorgemerkt = { text: knopf.textContent, ms: jetztMs() };
    }
  }

  /**
   * Does what the button said when it was tapped, or nothing: a switch may have turned meanwhile. A
   * refusal stays to be read, and the second tap is then left to the user.
   */
  function nachholen(abgelehnt: boolean): void {
    const tipp = vorgemerkt;
    vorgemerkt = null;
    if (!tipp || abgelehnt || jetztMs() - tipp.ms > VORGEMERKT_MS) return;
    tasten.find((knopf) => aufSeite(knopf) && knopf.textContent === tipp.text)?.click();
  }

  /** The guard is never lifted: every action ends with a new page. */
  async function bewacht(aktion: () => Promise<unknown>, schreibtHeute: boolean): Promise<void> {
    if (arbeitet) return;
    arbeitet = true;
    arbeitende++;
    begonnene++;
    tippSchreibt();
    reiterWahl.set(aktivitaetId, 'cockpit');
    // Not `disabled`: the button would lose the focus.
    for (const knopf of tasten) knopf.setAttribute('aria-disabled', 'true');
    try {
      await daten().inEinemZug(async () => {
        if (schreibtHeute) await endeMitnehmen(a);
        await aktion();
      });
    } catch (fehler) {
      // The error page would end the recording, and a full device is no reason for that.
      if (istQuotaFehler(fehler)) await beenden({ text: GERAET_VOLL, art: 'absage' });
      else fehlerDahinter(fehler);
    } finally {
      arbeitende--;
    }
  }

  async function beenden(ausgang: Ausgang): Promise<void> {
    // Whoever has left meanwhile may be typing on the next page.
    if (!imCockpit(aktivitaetId)) return kurzMeldung('text' in ausgang ? ausgang.text : '');
    if ('weiter' in ausgang) {
      vorgemerkt = null;
      return geheZu(ausgang.weiter);
    }
    cockpitMelden(ausgang);
    await zeige().catch(() => {});
  }

  /** A link whose way back leads to the cockpit again. */
  function wegKnopf(adresse: string, text: string, klasse: string): HTMLElement | null {
    const link = verweis(text, adresse, klasse);
    link?.addEventListener('click', () => reiterWahl.set(aktivitaetId, 'cockpit'));
    return link;
  }
}

/** The answers of a card may mean another question by then. */
function aufSeite(knopf: HTMLElement): boolean {
  return knopf.closest('.cockpit-seite') !== null;
}

export function abgesagt({ fehler }: Absage): Meldung {
  const text = fehler['allgemein'] ?? fehler['zeit'] ?? fehler['artId'] ?? fehler['datei'];
  return { text: text === KEIN_PLATZ ? GERAET_VOLL : (text ?? NICHT_GEKLAPPT), art: 'absage' };
}

export function imCockpit(aktivitaetId: string): boolean {
  return aufAktivitaetsseite(aktivitaetId) && reiterWahl.get(aktivitaetId) === 'cockpit';
}
