/** After an arrival, the question about the engines that still run. */

import { spaeter } from '../../../kern/seiten/ablauf/zeitgeber.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Motoren from '../../../zaehler/regeln/motoren/index.ts';
import { laufdauer, stoppMeldung } from '../../../zaehler/seiten/schalter.ts';
import { type Ausgang, abgesagt, type Bedienung, OHNE_MELDUNG } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { cockpitNeuZeichnen } from '../neuZeichnen.ts';
import { fragekarte } from './karte.ts';

type Frage = Motoren.Stoppfrage;

/**
 * Gives two places, first for the engines to be stopped now, then for those with a proposed stop
 * time. Each is null if no question of its kind is open.
 */
export function motorstoppKarten(c: Cockpitdaten, b: Bedienung): (HTMLElement | null)[] {
  // Taken once, so that the timer and the questions judge by the same moment.
  const lage = [c.motoren, c.ereignisse, c.wartezeit, daten().jetzt()] as const;
  const vorschlagInMs = Motoren.naechsteFrageInMs(...lage);
  // A question can fall due while nobody touches the page. The redraw comes a second after that,
  // when the question is surely due; null means that none is to be expected.
  if (vorschlagInMs !== null) spaeter(vorschlagInMs + 1000, () => cockpitNeuZeichnen(c.id));
  const fragen = Motoren.stoppFragen(...lage);
  return ['jetzt', 'vorschlag'].map((stufe) =>
    frageKarte(
      fragen.filter((frage) => frage.stufe === stufe),
      b,
    ),
  );
}

function frageKarte(fragen: readonly Frage[], b: Bedienung): HTMLElement | null {
  // One card speaks for all its engines: event, time and minutes come from the first question, the
  // names from all.
  const [erste] = fragen;
  if (!erste) return null;
  const { ereignisName, zeit, minuten, stufe } = erste;
  const einer = fragen.length === 1;
  const namen = fragen.map(({ kurz }) => kurz).join(', ');
  const laufen = einer ? 'läuft' : 'laufen';
  const antworten = [
    fragen.map((frage) => b.taste(stoppText(frage, einer), 'taste', () => motorStoppen(frage))),
    b.taste('Läuft weiter', 'taste leise', () => motorLaeuftWeiter(fragen)),
  ];
  if (stufe === 'jetzt') {
    const anlass = `${ereignisName} um ${zeit} Uhr, es ${laufen}: ${namen}`;
    return fragekarte(Motoren.FRAGE_TEXT, anlass, antworten);
  }
  const vorschlag = `${namen} ${laufen} noch, ${ereignisName} war um ${zeit} Uhr (vor ${laufdauer(minuten / 60)}). Stoppzeit ${zeit} Uhr übernehmen?`;
  return fragekarte(vorschlag, null, antworten);
}

/**
 * With one engine the name is left out, as the question already gives it. With two, a button reads
 * for example „Bb: Stopp um 14:30 übernehmen“.
 */
function stoppText({ stufe, kurz, zeit }: Frage, einer: boolean): string {
  if (stufe === 'jetzt') return einer ? 'Motor stoppen' : `${kurz} stoppen`;
  return `${einer ? '' : `${kurz}: `}Stopp um ${zeit} übernehmen`;
}

async function motorStoppen(frage: Frage): Promise<Ausgang> {
  const { komponenteId, ereignisId, ereignisName, zeit, ms } = frage;
  // A proposal stops the engine at the time of the event and passes that event on. An immediate
  // stop sends neither.
  const vomZiel = frage.stufe === 'vorschlag';
  const zeitpunkt = new Date(ms).toISOString();
  const stopp = await daten().motorStopp(komponenteId, vomZiel ? { zeitpunkt, ereignisId } : {});
  if (!stopp.ok) return abgesagt(stopp);
  const wort = vomZiel ? `gestoppt um ${zeit} Uhr (${ereignisName})` : 'gestoppt';
  return { text: stoppMeldung(stopp, wort) };
}

/**
 * One tap answers for every engine on the card, and the answer holds for this event and this kind
 * of question. It ends only when all answers are stored.
 */
async function motorLaeuftWeiter(fragen: readonly Frage[]): Promise<Ausgang> {
  await Promise.all(
    fragen.map(({ laufId, ereignisId, stufe }) =>
      daten().motorStoppFrageVerneinen(laufId ?? '', ereignisId, stufe),
    ),
  );
  return OHNE_MELDUNG;
}
