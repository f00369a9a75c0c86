/*
 * Builds the card that offers to record a visited place, or nothing when the loaded data carry no
 * such question. One button leads to the form for a new visit, handing over the event and any
 * suggested place in the address; the other has the question skipped and reports a refusal.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { entfernungText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Reiseortfrage } from '../../../orte/daten/besuche/ankunft.ts';
import { abgesagt, type Bedienung, OHNE_MELDUNG } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { fragekarte } from './karte.ts';

/** After an arrival, the offer to keep the place with its facilities and costs. */
export function ortKarte({ id, besuchFrage }: Cockpitdaten, b: Bedienung): HTMLElement | null {
  if (!besuchFrage) return null;
  const { ereignisId, artName, datum, zeit, vorschlag } = besuchFrage;
  // False on the day itself, which the heading turns into an empty text.
  const tag = datum !== daten().heute() && ` am ${Hilfen.datum(datum).slice(0, 6)}`;
  const ort = vorschlag ? `&ort=${enc(vorschlag.ortId)}` : '';
  const formular = aktivitaetAdresse(
    id,
    `besuch/neu?ereignis=${enc(ereignisId)}&von=cockpit${ort}`,
  );
  return fragekarte(
    `${artName}${tag || ''} um ${zeit} Uhr. Ort, Ausstattung und Kosten festhalten? Freiwillig.`,
    [wo(besuchFrage), lautPlan(besuchFrage)].filter(Boolean).join(' '),
    b.wegKnopf(formular, vorschlag ? 'Ort bestätigen' : 'Ort festhalten', 'taste'),
    b.taste('Nicht jetzt', 'taste leise', async () => {
      const ergebnis = await daten().besuchUeberspringen(id, ereignisId);
      return ergebnis.ok ? OHNE_MELDUNG : abgesagt(ergebnis);
    }),
  );
}

function wo({ vorschlag, ortName }: Reiseortfrage): string | null {
  if (vorschlag) return `Bekannter Ort: ${vorschlag.name} (${entfernungText(vorschlag.abstand)}).`;
  // An empty or missing name passes through as it is, and the caller's filter drops it.
  return ortName && `Ortsname: ${ortName}.`;
}

/**
 * The plan's own text comes first, even beside a known place; the bare destination is named only
 * when no place is suggested.
 */
function lautPlan({ vorschlag, plan }: Reiseortfrage): string | null {
  if (plan.text) return plan.text;
  return plan.vorhanden && !vorschlag && plan.zielName ? `Geplantes Ziel: ${plan.zielName}.` : null;
}
