/*
 * Shows who steers a watercraft, as a page of its own, as a block for another page and as a single
 * line with the current name. Page and block load the times per person from the data door and pass
 * them with the activity to one shared builder, so both show the same content. For vehicles that
 * are not on water the page answers with a not-found notice and the block with null. The single
 * line also serves the page for recording a change.
 */
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import {
  absatz,
  block,
  eintraege,
  hilfe,
  klappe,
  knopfreihe,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { jetztText } from '../../regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import * as Rudergaenger from '../../regeln/rudergaenger.ts';
import { abfolge, fett } from '../bausteine.ts';
import { zumWechsel } from '../besatzung/block.ts';
import { aktivitaetAdresse, aktivitaetFehlt, cockpitKrumen } from '../krumen.ts';

export const RUDER_REGEL =
  'Der Skipper bleibt verantwortlich, auch wenn jemand anderes am Ruder steht.';

export async function ruderSeite(id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  // The check comes before the times are asked for, so a land vehicle costs no further query.
  if (!Rudergaenger.nurWasser(a.fahrzeug.welt)) {
    return nichtGefunden('Einen Rudergänger gibt es nur bei Wasserfahrzeugen');
  }
  seite(
    Rudergaenger.NAME,
    [
      cockpitKrumen(a, Rudergaenger.NAME),
      h('h1', { text: Rudergaenger.NAME }),
      h('div', { class: 'block' }, amRuder(a, await daten().rudergaengerZeiten(a))),
    ],
    leiste(verweis('Zur Aktivität', aktivitaetAdresse(id))),
  );
}

export async function ruderBereich(a: AktivitaetGeladen): Promise<HTMLElement | null> {
  if (!Rudergaenger.nurWasser(a.fahrzeug.welt)) return null;
  return block(Rudergaenger.NAME, amRuder(a, await daten().rudergaengerZeiten(a)));
}

/**
 * Returns loose parts instead of an element, so that a caller can set them in its own paragraph:
 * amRuder appends the skipper to them, the change page shows them alone.
 */
export function rudergaengerJetzt(a: AktivitaetGeladen): Kind {
  return [`${Rudergaenger.NAME} jetzt: `, fett(a.rudergaengerJetzt?.name ?? 'noch niemand')];
}

function amRuder(a: AktivitaetGeladen, jePerson: readonly Rudergaenger.Ruderzeit[]): Kind {
  const { rudergaenger, rudergaengerStart: start } = a;
  // Held in a variable because an empty result must also drop the fold that would surround it.
  const zeiten = eintraege(jePerson.map(zeitZeile));
  // The count in the first fold includes the opening turn at the helm: two later changes give (3).
  return [
    absatz(rudergaengerJetzt(a), `  (Skipper: ${a.verantwortlichJetzt?.name ?? 'noch niemand'})`),
    hilfe(
      `${RUDER_REGEL} Am Anfang steht der Skipper am Ruder. Ans Ruder kann jede Person, die dabei ist. Drovalin prüft dabei keine Befähigung.`,
    ),
    a.status !== 'storniert' && knopfreihe(zumWechsel(a)),
    klappe(
      `Wer stand wann am Ruder (${rudergaenger.length + 1})`,
      abfolge([
        start && ['ab Beginn: ', fett(start.name), ' (Skipper vom Anfang)'],
        ...rudergaenger.map(({ ab, name, nachgetragenAm }) => [
          `ab ${jetztText(ab)}: `,
          fett(name),
          nachgetragenAm && ' (nachgetragen)',
        ]),
      ]),
    ),
    zeiten && klappe('Zeit am Ruder je Person', zeiten),
  ];
}

function zeitZeile({ name, minuten, abschnitte }: Rudergaenger.Ruderzeit): HTMLElement {
  const wieOft = pluralisiert(abschnitte, 'Abschnitt', 'Abschnitte');
  return zeile({ titel: name, angaben: [`${Rudergaenger.dauerText(minuten)}, ${wieOft}`] });
}
