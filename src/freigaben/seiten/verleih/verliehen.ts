/*
 * Shows what the owner has lent and lets single vehicles be taken back or added. Lendings that
 * still hold are grouped by vorgang, and each group becomes one section. In it, zuruecknehmen asks
 * before it withdraws anything, while dazu looks for bars and loads the documents before a vehicle
 * can join. Both write to the one error line of their section, and after a success both leave
 * through meldenUndGehen to the present address.
 */
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { auswahlFeld } from '../../../kern/seiten/felder/index.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';

import type { EigenesFahrzeug } from '../../daten/eigeneFahrzeuge.ts';
import { type GegebeneFreigabe, giltNoch } from '../../regeln/dienstliste.ts';
import * as Freigaben from '../../regeln/freigaben.ts';
import { alsWahl, angehakte, hakenFeld, nurLetzte, statusText } from '../bausteine.ts';

export function vonMirVerliehen(
  gegeben: readonly GegebeneFreigabe[],
  eigene: readonly EigenesFahrzeug[],
): HTMLElement {
  const laufende = gegeben.filter(giltNoch);
  // An invitation for three vehicles arrives as three entries with the same vorgang and becomes
  // one section with three ticks.
  const vorgaenge = gruppiere(laufende, ({ vorgang }) => vorgang);
  // A vehicle that the person has already may join a later lending, and must not show what it left out.
  const ausgenommen = laufende.flatMap(({ ausnahmen }) => ausnahmen);
  return block(
    'Von mir verliehen',
    laufende.length === 0 && hilfe('Zurzeit ist nichts verliehen.'),
    [...vorgaenge.values()].map((vorgang) => verleihvorgang(vorgang, eigene, ausgenommen)),
  );
}

/** What one invitation covers: one person, one period, one code. */
function verleihvorgang(
  vorgang: readonly GegebeneFreigabe[],
  eigene: readonly EigenesFahrzeug[],
  ausgenommen: readonly string[],
): Kind {
  // Person, period and status are read from the first entry and stand for the whole group. The
  // guard covers an empty group, which has no first entry.
  const [erste] = vorgang;
  if (!erste) return null;
  const { email, gastName, planAb, ab, bis, status } = erste;
  // Vehicles already in this invitation are left out, so none can be added twice. If nothing
  // remains, the part for adding is not drawn.
  const weitere = eigene.filter(({ id }) => !vorgang.some(({ fahrzeugId }) => fahrzeugId === id));
  const fehler = fehlerzeile();
  // An empty gastName stays an empty string, so the heading then ends after the address.
  const gast = gastName && ` („${gastName}“)`;
  const planung = planAb ? `Planen ab ${Hilfen.datum(planAb)}, ` : '';
  return h(
    'section',
    { class: 'verleihvorgang', 'aria-label': `An ${email}` },
    h('h3', { text: `An ${email}${gast}` }),
    hilfe(`${planung}Nutzung ${Hilfen.datum(ab)} bis ${Hilfen.datum(bis)}, ${statusText(status)}`),
    zuruecknehmen(vorgang, fehler),
    weitere.length > 0 && dazu(erste, weitere, ausgenommen, fehler),
    fehler,
  );
}

/** Whichever vehicle loses its tick comes back, after a question that names it. */
function zuruecknehmen(vorgang: readonly GegebeneFreigabe[], fehler: HTMLElement): Kind {
  // wert is the id of the lending, not of the vehicle; the withdrawal needs the former.
  const alle = vorgang.map(({ id, name, papiere }) => ({
    wert: id,
    label: name,
    ...(papiere !== undefined && { hilfe: Freigaben.papierStatusText(papiere) }),
  }));
  const angehakt = alle.map(({ wert }) => wert);
  // The question names what was chosen when it was asked.
  const onchange = () => frage.replaceChildren();
  const fahrzeuge = hakenFeld('verliehene', 'Verliehene Fahrzeuge', alle, angehakt, { onchange });
  const frage = h('div', { class: 'nachgereicht' });
  // A tick means that the vehicle stays. With A, B and C lent and B unticked, bleibt holds A and
  // C, and the question names B. With no tick removed, the error line says what to do and no
  // question appears.
  const fragen = async () => {
    frage.replaceChildren();
    const bleibt = fahrzeuge.gewaehlte();
    const zurueck = vorgang.filter(({ id }) => !bleibt.includes(id));
    fehler.textContent =
      zurueck.length === 0
        ? 'Entferne zuerst den Haken bei dem Fahrzeug, das zurückkommen soll.'
        : '';
    if (zurueck.length > 0) frage.append(wirklich(zurueck));
  };
  const wirklich = (zurueck: readonly GegebeneFreigabe[]) => {
    const abbrechen = aktionsknopf('Abbrechen', 'knopf leise', async () => {
      frage.replaceChildren();
      // Setting checked from code fires no change event, so onchange does not run here and the
      // question has to be removed separately.
      for (const haken of fahrzeuge.feld.querySelectorAll('input')) haken.checked = true;
    });
    const ja = aktionsknopf('Ja, zurücknehmen', 'knopf', async () => {
      // From here on some vehicles may already be withdrawn, so cancelling could no longer keep
      // its word.
      abbrechen.disabled = true;
      // One after the other, and the first refusal ends it: if B of A, B and C is refused, A is
      // already withdrawn and C is not tried. The button is then disabled, since its list still
      // names A.
      for (const { id } of zurueck) {
        const antwort = await daten().freigabeWiderrufen(id);
        if (antwort.ok) continue;
        ja.disabled = true;
        fehler.textContent = antwort.fehler['allgemein'] ?? NICHT_GEKLAPPT;
        return;
      }
      const anzahl = zurueck.length;
      const text = anzahl === 1 ? 'Das Fahrzeug ist zurück.' : `${anzahl} Fahrzeuge sind zurück.`;
      await meldenUndGehen(frage, text, location.hash);
    });
    const namen = zurueck.map(({ name }) => name).join(', ');
    return h(
      'div',
      { class: 'hinweis', role: 'status' },
      absatz(`Wirklich zurücknehmen: ${namen}? Der Zugriff endet sofort.`),
      knopfreihe(ja, abbrechen),
    );
  };
  return [
    fahrzeuge.feld,
    knopfreihe(aktionsknopf('Fahrzeuge ohne Haken zurücknehmen', 'knopf leise', fragen)),
    frage,
  ];
}

/** One more vehicle for the same person and period. */
function dazu(
  { id, email, ab, bis }: GegebeneFreigabe,
  weitere: readonly EigenesFahrzeug[],
  ausgenommen: readonly string[],
  fehler: HTMLElement,
): Kind {
  // The id of the lending keeps the field ids apart when several sections stand on the page.
  const wahl = auswahlFeld(
    `dazu-${id}`,
    'Fahrzeug dazu (gleicher Zeitraum)',
    alsWahl(weitere),
    weitere[0]?.id,
  );
  const dokumente = h('div', { class: 'nachgereicht' });
  const knopf = aktionsknopf('Fahrzeug dazu', 'knopf leise', async () => {
    fehler.textContent = '';
    const fahrzeugId = wahl.eingabe.value;
    // Only entries with a sperre stop the adding, and their texts are shown together. Any other
    // entry lets it go on.
    const { liste } = await daten().verleihPruefen({ fahrzeugId, email, ab, bis });
    const sperren = liste.filter(({ sperre }) => sperre).map(({ text }) => text);
    if (sperren.length > 0) {
      fehler.textContent = sperren.join(' ');
      return;
    }
    const antwort = await daten().freigabeDazu(id, fahrzeugId, angehakte(dokumente));
    if (!antwort.ok) {
      // There is one error line for this part, so the first message present is shown: the general
      // one, then the one for the vehicle, then the one for the start.
      const { allgemein, fahrzeugId: zumFahrzeug, ab: zumBeginn } = antwort.fehler;
      fehler.textContent = allgemein ?? zumFahrzeug ?? zumBeginn ?? NICHT_GEKLAPPT;
      return;
    }
    const weiter = antwort.eingeloest
      ? 'Es erscheint bei der Person von selbst.'
      : 'Der verschickte Code gilt auch dafür.';
    await meldenUndGehen(knopf, `Das Fahrzeug ist dazugekommen. ${weiter}`, location.hash);
  });
  const letztes = nurLetzte();
  // The button stays off until the documents of the chosen vehicle are there; otherwise it could
  // be added before anything was ticked as hidden. After a failure it remains off, and choosing
  // another vehicle tries again.
  const dokumenteLaden = async () => {
    knopf.disabled = true;
    dokumente.replaceChildren();
    await letztes(daten().verleihDokumente(wahl.eingabe.value), (liste) => {
      if (liste.length > 0) {
        const titel = 'Diese Dokumente und Nachweise nicht zeigen:';
        dokumente.append(hakenFeld('ausnahmen', titel, alsWahl(liste), ausgenommen).feld);
      }
      knopf.disabled = false;
    }).catch(() => {
      fehler.textContent = 'Die Dokumente ließen sich nicht laden.';
    });
  };
  wahl.eingabe.addEventListener('change', dokumenteLaden);
  // The preselected vehicle fires no change event, so its documents are asked for here.
  dokumenteLaden();
  return [wahl.feld, dokumente, knopfreihe(knopf)];
}
