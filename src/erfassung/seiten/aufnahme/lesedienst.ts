/** The reading service on the pages: what it does with a photo, and the user's word on it. */

import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import {
  TEXT_LESEDIENST_KURZ,
  TEXT_LESEDIENST_ZUSTIMMUNG,
  TEXT_LESEN_HINWEIS,
} from '../../../konto/regeln/texte.ts';
import * as ErfassungMotor from '../../daten/motor/index.ts';
import { datumAnzeige } from '../../regeln/erfassung/index.ts';
import type { Lesedienststatus } from '../../regeln/lesedienst.ts';
import { type Sitzung, sitzung } from '../sitzung.ts';

export type Lesewahl = 'lesedienst' | 'geraet' | 'abbruch';

/** As the start page was told it last; it holds for all photos of the capture. */
let dienst: Lesedienststatus | null = null;

export async function dienstFragen(): Promise<Lesedienststatus> {
  dienst = null;
  const status = await daten().lesedienstStatus();
  dienst = status;
  return status;
}

/** Who reads, in an element that draws itself anew when the user agrees or takes it back. */
export function dienstZeilen(status: Lesedienststatus): HTMLElement {
  const platz = h('div', { class: 'lesedienst' });
  const erneuern = async () => zeichnen(await dienstFragen());
  const zeichnen = (neuer: Lesedienststatus) =>
    platz.replaceChildren(...h('div', null, zeilen(neuer, erneuern)).childNodes);
  zeichnen(status);
  return platz;
}

function zeilen(status: Lesedienststatus, erneuern: () => Promise<void>): Kind {
  const { modus, grund, text } = status;
  const mitDienst = [absatz(TEXT_LESEDIENST_KURZ), zustimmungBereich(status, erneuern)];
  if (modus === 'lesedienst') return mitDienst;
  return [
    hilfe('Drovalin liest die Angaben auf deinem Gerät. Das Bild verlässt das Gerät nicht.'),
    text && hilfe(text),
    grund === 'zustimmung' && mitDienst,
  ];
}

function zustimmungBereich(
  { zugestimmt, zugestimmtAm }: Lesedienststatus,
  erneuern: () => Promise<void>,
): Kind {
  if (zugestimmt && zugestimmtAm) {
    return [
      hilfe(`Du hast dem Lesedienst am ${datumAnzeige(lokalesDatum(zugestimmtAm))} zugestimmt.`),
      aktionsknopf('Zustimmung widerrufen', 'knopf leise', async () => {
        await daten().lesedienstWiderrufen();
        await erneuern();
      }),
    ];
  }
  return [
    absatz(TEXT_LESEDIENST_ZUSTIMMUNG),
    aktionsknopf('Ich stimme zu', 'knopf leise', async () => {
      await daten().lesedienstZustimmen();
      await erneuern();
    }),
  ];
}

/** Asks before each photo that could leave the device. */
export function vorLesenFragen(): Promise<Lesewahl> {
  const zeile = document.querySelector('.lesestand');
  if (dienst?.modus !== 'lesedienst' || !zeile) return Promise.resolve('geraet');
  return new Promise((gewaehlt) => {
    // Who leaves without an answer has not said yes, and wants his photo read all the same.
    beimVerlassen(() => gewaehlt('geraet'));
    const antwort = (text: string, klasse: string, wahl: Lesewahl) =>
      h('button', {
        type: 'button',
        class: klasse,
        text,
        onclick: () => {
          frage.remove();
          gewaehlt(wahl);
        },
      });
    const frage: HTMLElement = h(
      'section',
      { class: 'hinweis', role: 'alertdialog', 'aria-label': 'Foto senden', tabindex: -1 },
      absatz(TEXT_LESEN_HINWEIS),
      knopfreihe(
        antwort('Foto senden und lesen', 'knopf', 'lesedienst'),
        antwort('Stattdessen auf dem Gerät lesen', 'knopf leise', 'geraet'),
        antwort('Abbrechen', 'knopf leise', 'abbruch'),
      ),
    );
    zeile.after(frage);
    frage.focus();
  });
}

/** The device reads only as long as the capture lasts. */
export function geraetLesen(
  s: Sitzung,
  blob: Blob,
  fortschritt: ErfassungMotor.Fortschritt,
): Promise<ErfassungMotor.Lesung> {
  return ErfassungMotor.lesen(blob, fortschritt, () => sitzung() === s);
}

/** Where the service fails, the device reads the same photo, and the result says so. */
export async function lesedienstLesen(
  s: Sitzung,
  blob: Blob,
  fortschritt: ErfassungMotor.Fortschritt,
): Promise<ErfassungMotor.Lesung> {
  try {
    return await ErfassungMotor.lesenLesedienst(blob, fortschritt, (base64) =>
      daten().lesedienstSenden(base64),
    );
  } catch (fehler) {
    const { art, message } = fehler as Partial<ErfassungMotor.Lesedienstfehler>;
    if (art === 'anmeldung' || art === 'zustimmung') throw fehler;
    s.lesestand.dienstHinweis = `Der Lesedienst wurde nicht benutzt: ${message || 'nicht erreichbar'} Dieses Foto wurde auf dem Gerät gelesen, das ist weniger genau.`;
    return geraetLesen(s, blob, fortschritt);
  }
}
