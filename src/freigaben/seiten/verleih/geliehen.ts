/*
 * Builds the block for vehicles lent to the signed-in person: a form that takes the code, then a
 * section for each lending. Accepting a code fetches the lendings and then their papers, and
 * giving a vehicle back fetches the lendings again, both under the limit GEDULD_MS. Which buttons
 * a section has follows from its status, which is worked out here for today. With fremd set, the
 * link to the vehicle list is left out and NICHT_HIER explains why.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { mitZeitgrenze } from '../../../kern/seiten/ablauf/zeitgrenze.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { ausfuehren, kleinformular } from '../../../routen/seiten/bausteine.ts';
import type { ErhalteneFreigabe } from '../../regeln/dienstliste.ts';
import * as Freigaben from '../../regeln/freigaben.ts';
import { statusHier } from '../../regeln/leihzeit.ts';
import { angemeldet, statusText } from '../bausteine.ts';

/** The list of vehicles shall be as the page says, but nobody waits longer for it. */
const GEDULD_MS = 4000;

/**
 * Shown above the lendings and again after a code is accepted, in both cases only with fremd.
 */
const NICHT_HIER =
  'In der Fahrzeugliste dieses Geräts steht das Fahrzeug nicht, denn hier liegen Daten eines anderen Kontos. Melde dich auf deinem eigenen Gerät mit deinem Konto an: Dort kommt es von selbst in die Liste.';

/** With `fremd` the data here belongs to another account, and no lending of this one comes into it. */
export function vonMirGeliehen(
  erhalten: readonly ErhalteneFreigabe[],
  fremd: boolean,
): HTMLElement {
  // The status that came with a lending is replaced by the one statusHier gives for today, so
  // texts and buttons go by the current day.
  return block(
    'Von mir geliehen',
    hilfe(
      'Hat dir jemand ein Fahrzeug geliehen, trage hier den Code aus der E-Mail ein. Du musst mit derselben E-Mail-Adresse angemeldet sein, an die die Einladung ging.',
    ),
    annehmen(fremd),
    fremd && erhalten.length > 0 && hilfe(NICHT_HIER),
    erhalten.length === 0 && hilfe('Du hast nichts geliehen.'),
    erhalten.map((eine) => leihe({ ...eine, status: statusHier(eine, daten().heute()) }, fremd)),
  );
}

function annehmen(fremd: boolean): HTMLElement {
  // speichern refers to formular itself, which works because it runs only on a submit, after the
  // assignment.
  const formular: HTMLFormElement = kleinformular({
    klasse: 'formular',
    felder: {
      code: kontoFeld('leih-code', 'Code aus der E-Mail', 'text', '', {
        maxlaenge: 14,
        platzhalter: 'ABCDE-FGHJK',
      }),
    },
    knopf: ['Annehmen', 'knopf leise'],
    speichern: async (werte) => {
      const antwort = await angemeldet(formular, daten().freigabeAnnehmen(werte));
      // Fetched before the answer is returned, so that the list can be up to date when the message
      // appears. A refused code returns at once without fetching.
      if (antwort.ok) await mitZeitgrenze(holen(), GEDULD_MS);
      return antwort;
    },
    // The sentence TEXT_PAPIER_WORT is added only when the answer has no wort, and not at all with
    // fremd.
    meldung: ({ wort }) => {
      if (fremd) return `Du hast den Verleih angenommen. ${NICHT_HIER}`;
      return `Du hast den Verleih angenommen. Ab dem Beginn der Planung oder des Verleihs steht das Fahrzeug in deiner Fahrzeugliste im Block „Geliehen“.${wort ? '' : ` ${Freigaben.TEXT_PAPIER_WORT}`}`;
    },
  });
  return formular;
}

function angleichen(): Promise<unknown> {
  return daten().leihSynchronisieren({ erzwingen: true });
}

/**
 * The papers come after the lendings: if angleichen fails, the papers are not asked for.
 */
async function holen(): Promise<void> {
  await angleichen();
  await daten().leihPapiereAbgleichen({ erzwingen: true });
}

function leihe(
  { id, name, von, planAb, ab, bis, status, rechte, papiere }: ErhalteneFreigabe,
  fremd: boolean,
): Kind {
  // An open lending can be looked at and given back. One that is 'wartet' can only be given back,
  // and with any other status no button is left.
  const offen = status === 'aktiv' || status === 'planung';
  const planung = planAb ? `Planung ab ${Hilfen.datum(planAb)}, Verleih ` : '';
  const fehler = fehlerzeile();
  // The answer is passed on unchanged, so that a refusal reaches the error line; the lendings are
  // fetched again only after a success.
  const widerrufen = async () => {
    const antwort = await daten().freigabeWiderrufen(id);
    if (antwort.ok) await mitZeitgrenze(angleichen(), GEDULD_MS);
    return antwort;
  };
  const zurueckgeben = aktionsknopf('Zurückgeben', 'knopf leise', () =>
    ausfuehren(fehler, widerrufen(), () => 'Du hast das Fahrzeug zurückgegeben.'),
  );
  // The status goes before the rights: a lending with 'mitnutzen' reads 'Ansehen und planen' while
  // in planning, and 'Öffnen' only after that.
  const ansehen =
    status === 'planung' ? 'Ansehen und planen' : rechte === 'mitnutzen' ? 'Öffnen' : 'Ansehen';
  return h(
    'section',
    { class: 'verleihvorgang', 'aria-label': name },
    h('h3', { text: von ? `${name} von ${von}` : name }),
    hilfe(`${planung}${Hilfen.datum(ab)} bis ${Hilfen.datum(bis)}, ${statusText(status)}`),
    offen && papiere !== undefined && hilfe(Freigaben.papierStatusText(papiere)),
    knopfreihe(
      offen && verweis(ansehen, `#/geteilt/${enc(id)}`, 'knopf'),
      offen && !fremd && verweis('In meiner Fahrzeugliste', '#/fahrzeuge'),
      (offen || status === 'wartet') && zurueckgeben,
    ),
    fehler,
  );
}
