/*
 * Builds the folded group for wind and current of one case, and the button that opens it. Each
 * opening draws the fields anew from `werte()`. „Übernehmen“ collects the controls from the DOM
 * and sends them to `mobAngaben`; on success the group closes and `neuLesen` fetches the case
 * again. A refusal leaves it open with everything that was typed.
 */
import { type Einstellungen, HIMMEL, WIND_KURZ } from '../../../cockpit/regeln/segeln/index.ts';
import { meldungVon, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { istZahl, mitKomma, zahlAlsEingabe } from '../../../kern/regeln/zahl.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';

interface Umgebung {
  readonly id: string;
  readonly regel: Einstellungen;
  readonly werte: () => Rohwerte;
  readonly melden: (text: string) => void;
  readonly neuLesen: () => Promise<void>;
}

const TITEL = 'Wind und Strömung von Hand';

/** Wind and current as the crew sees them. The group covers the map while it is open. */
export function vonHandBauen({ id, regel, werte, melden, neuLesen }: Umgebung) {
  const { windEinheit, driftProzent, driftWinkel } = regel;
  const element = h('fieldset', { class: 'mob-von-hand', hidden: true });
  const knopf = h('button', {
    type: 'button',
    class: 'knopf leise klein',
    text: 'Wind/Strömung',
    'aria-expanded': 'false',
    // The `hidden` flag of the group is the one record of its state, so the button needs no
    // variable of its own.
    onclick: () => umschalten(Boolean(element.hidden)),
  });
  return { element, knopf };

  function umschalten(an: boolean): void {
    // Filled before it is shown. Input that was typed but not applied is gone after closing and
    // opening again.
    if (an) element.replaceChildren(...inhalt());
    element.hidden = !an;
    knopf.ariaExpanded = `${an}`;
  }

  function inhalt(): HTMLElement[] {
    const { mobWindAus, mobStromGrad, mobStromKn } = werte();
    // Sixteen points of 22.5° each: 100° gives 4.44, so index 4. 350° gives 15.56 and rounds to
    // 16, which the remainder turns into 0, the first point again.
    const strich = istZahl(mobWindAus) ? HIMMEL[Math.round(mobWindAus / 22.5) % 16] : '';
    const felder = [
      feldElement(
        {
          key: 'windStaerke',
          label: `Windstärke (${WIND_KURZ[windEinheit]})`,
          typ: 'zahl',
        },
        '',
      ),
      feldElement(
        {
          key: 'windRichtung',
          label: 'Wind aus',
          typ: 'auswahl',
          optionen: HIMMEL,
          leerText: '– vom Wetterdienst –',
        },
        strich,
      ),
      feldElement(
        { key: 'stromRichtung', label: 'Strömung setzt nach (Grad)', typ: 'ganzzahl' },
        zahlAlsEingabe(mobStromGrad),
      ),
      feldElement(
        { key: 'stromKn', label: 'Strömung Stärke (kn)', typ: 'zahl' },
        zahlAlsEingabe(mobStromKn),
      ),
    ];
    return [
      h('legend', { text: TITEL }),
      h('div', { class: 'mob-felder' }, felder),
      hilfe(
        `Leer heißt: Wert vom Wetterdienst, bei der Strömung keine. Winddrift ${mitKomma(driftProzent)} % und Außenlinien ${driftWinkel}° änderst du unter Einstellungen › Segeln.`,
      ),
      knopfreihe(
        aktionsknopf('Übernehmen', 'knopf', uebernehmen),
        h('button', {
          type: 'button',
          class: 'knopf leise',
          text: 'Schließen',
          onclick: () => umschalten(false),
        }),
      ) as HTMLElement,
    ];
  }

  async function uebernehmen(): Promise<void> {
    const felder = element.querySelectorAll<HTMLInputElement>('input, select');
    // The `name` of each control becomes the key, and all values go out as strings, empty ones
    // included.
    const eingabe = Object.fromEntries([...felder].map(({ name, value }) => [name, value]));
    try {
      const ergebnis = await daten().mobAngaben(id, eingabe);
      if (!ergebnis.ok) return melden(Object.values(ergebnis.fehler).join(' ') || NICHT_GEKLAPPT);
      melden('Übernommen.');
      // Closed before reading again: if `neuLesen` fails, its message follows, but the values are
      // already stored.
      umschalten(false);
      await neuLesen();
    } catch (fehler) {
      melden(meldungVon(fehler) || NICHT_GEKLAPPT);
    }
  }
}
