/*
 * Puts one large research answer through the application's own check when the module loads, and
 * stores the result under a new id with each call. All stored checks share that one result and
 * differ in id, time and what the caller passes in.
 */
import * as Reisecheck from '../../src/checks/regeln/reisecheck/index.ts';
import type { Reisecheck as Checksatz } from '../../src/checks/regeln/saetze.ts';
import type { Daten } from '../../src/daten.ts';
import { neueId } from '../../src/kern/regeln/kennung.ts';

const ANFORDERUNGEN = 60;

const quelle = {
  title: 'Amtliche Auskunft über die Vorschriften für Schiff und Besatzung',
  url: 'https://www.example.org/vorschriften/ausruestung',
  publisher: 'Behörde für die Schifffahrt',
  official: true,
};

const ANTWORT = Reisecheck.antwortPruefen({
  result: {
    researchStatus: 'vollständig',
    requirements: Array.from({ length: ANFORDERUNGEN }, (_, i) => ({
      requirement: `Rettungsweste ${i} | 1 | je Person | Für alle an Bord`,
      category: 'Pflicht',
      subjectKey: 'vehicle',
      proofKey: 'Ausrüstung',
      explanation: 'Gilt auf allen Gewässern, auch für Gäste. '.repeat(6),
      sources: [quelle, quelle, quelle],
    })),
  },
});

/** Stores an answer of 60 kB, as a research about a long trip gives it. */
export async function gecheckt(
  tuer: Daten,
  zu: Pick<Checksatz, 'aktivitaetId' | 'fahrzeugId' | 'art' | 'land'>,
): Promise<string> {
  // A rejected answer is reported here and not at load, so importing the module does not throw for
  // it.
  if (!ANTWORT.ok) throw new Error(ANTWORT.fehler);
  const { ergebnis, dienst } = ANTWORT;
  const id = neueId('rc');
  const { datenraumId } = tuer;
  const rest = { stand: '', anfrage: {} as Checksatz['anfrage'], namen: {}, ergebnis, dienst };
  // The caller's fields come last, so trip, vehicle, kind and country are always the ones asked
  // for.
  const check = { id, datenraumId, erstelltAm: tuer.jetzt(), ...rest, ...zu };
  await tuer.speicher.speichern('reisechecks', check);
  return id;
}
