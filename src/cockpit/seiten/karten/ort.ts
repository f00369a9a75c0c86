import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { entfernungText } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Reiseortfrage } from '../../../orte/daten/besuche/ankunft.ts';
import { abgesagt, type Bedienung, OHNE_MELDUNG } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { fragekarte, wannWar } from './karte.ts';

/** After an arrival, the offer to keep the place with its facilities and costs. */
export function ortKarte({ id, besuchFrage }: Cockpitdaten, b: Bedienung): HTMLElement | null {
  if (!besuchFrage) return null;
  const { ereignisId, artName, vorschlag } = besuchFrage;
  const ort = vorschlag ? `&ort=${enc(vorschlag.ortId)}` : '';
  const formular = aktivitaetAdresse(
    id,
    `besuch/neu?ereignis=${enc(ereignisId)}&von=cockpit${ort}`,
  );
  return fragekarte(
    `${artName} ${wannWar(besuchFrage)}. Ort, Ausstattung und Kosten festhalten? Freiwillig.`,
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
  return ortName && `Ortsname: ${ortName}.`;
}

function lautPlan({ vorschlag, plan }: Reiseortfrage): string | null {
  if (plan.text) return plan.text;
  return plan.vorhanden && !vorschlag && plan.zielName ? `Geplantes Ziel: ${plan.zielName}.` : null;
}
