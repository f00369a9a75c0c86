/*
 * Opens the form for planning a new activity or changing an existing one. Both paths load the same
 * context, take their field groups from felder.ts and hand a description to einfachFormular, which
 * calls back for groups, saving, message and next address. Changing has two extra concerns: a crew
 * with times of its own may have to move along with the start date, and a new vehicle may leave
 * entries behind at the old one. Both are worked out from the activity as loaded, so it must be
 * read before the form is built.
 */
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { absage } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { tageZwischen } from '../../../kern/regeln/zeit.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { VORSCHLAEGE_ARTEN } from '../../regeln/aktivitaeten/index.ts';
import { passendeArten } from '../../regeln/arten.ts';
import { hatZeiten } from '../../regeln/besatzung.ts';
import type { Aktivitaetskontext } from '../../regeln/eingabe.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import { geplanteWechsel } from '../../regeln/uebergabe.ts';
import { esFehlt, keinePerson, keinFahrzeug, type Voraussetzung } from '../bausteine.ts';
import { aktivitaetAdresse, aktivitaetFehlt, KR_AKTIVITAETEN, unterAktivitaet } from '../krumen.ts';
import { aktivitaetGruppen, waehlbaresFahrzeug } from './felder.ts';

/** `id` names the vehicle to begin with for a new activity, otherwise the activity. */
export async function aktivitaetFormular(modus: 'neu' | 'aendern', id: string): Promise<void> {
  const ctx = await daten().aktivitaetKontext();
  return modus === 'neu' ? planen(ctx, id) : aendern(ctx, id);
}

/**
 * The vehicle from the address is taken over when it can be chosen, otherwise the field starts
 * empty. The introduction names missing prerequisites first and falls back to the general text
 * when esFehlt() yields nothing.
 */
function planen(ctx: Aktivitaetskontext, fahrzeugId: string): void {
  const titel = 'Aktivität planen';
  einfachFormular({
    titel,
    krumen: krumen([...KR_AKTIVITAETEN, [titel]]),
    zurueck: '#/aktivitaeten',
    werte: { fahrzeugId: waehlbaresFahrzeug(ctx, fahrzeugId) },
    intro:
      esFehlt(...voraussetzungen(ctx, null), ctx.personen.length === 0 && keinePerson()) ??
      absatz(
        'Nenne Name, Art, Fahrzeug, Zeitraum und wer verantwortlich ist. Alles Weitere kannst du später ergänzen. Die Besatzung fügst du danach hinzu.',
      ),
    gruppen: ({ werte }) => aktivitaetGruppen(ctx, werte, null),
    neuzeichnenBei: ['fahrzeugId'],
    // A successful result is widened by the freshly loaded activity, because the message below
    // needs its status. A refusal is passed on as it is. Should the reload find nothing, the
    // message falls back to "unten".
    speichern: async (werte) => {
      const neu = await daten().aktivitaetAnlegen(werte);
      return neu.ok ? { ...neu, a: await daten().aktivitaetLaden(neu.id) } : neu;
    },
    // A trip that runs already opens with its cockpit.
    meldung: ({ a }) =>
      `Aktivität angelegt. Die Prüfung steht ${a?.status === 'laeuft' ? 'im Logbuch' : 'unten'}.`,
    danach: ({ id }) => aktivitaetAdresse(id),
  });
}

async function aendern(ctx: Aktivitaetskontext, id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  const bisher = a.aktuell.werte;
  const fahrzeugwechsel = aktivitaetAdresse(id, 'fahrzeugwechsel');
  // unterAktivitaet() already brings a danach that leads to the activity. The one further down
  // replaces it, so the spread has to stay in front.
  einfachFormular({
    ...unterAktivitaet(a, 'Aktivität ändern'),
    werte: { ...bisher, fahrzeugId: waehlbaresFahrzeug(ctx, bisher.fahrzeugId) },
    intro: [
      esFehlt(...voraussetzungen(ctx, bisher.artId)),
      (await liessEtwasZurueck(id)) &&
        knopfreihe(verweis('Einträge beim früheren Fahrzeug', fahrzeugwechsel)),
    ],
    // Position 2 lies right behind the groups for name and period, since an existing activity has
    // no group for the responsible person. The question therefore appears directly under the dates
    // that cause it. With 0 days there is no question, and changing vonDatum redraws the form so
    // that it comes and goes.
    gruppen: ({ werte }) => {
      const tage = verschobenUm(a, werte);
      const gruppen = aktivitaetGruppen(ctx, werte, bisher);
      return tage ? gruppen.toSpliced(2, 0, { felder: [mitverschieben(tage)] }) : gruppen;
    },
    neuzeichnenBei: ['fahrzeugId', 'vonDatum'],
    // The question counts as open when the start has moved against the state the form was opened
    // with, as that is what the user saw. The number of days actually applied is measured against
    // the state stored now.
    speichern: async (werte) => {
      if (verschobenUm(a, werte) && !werte['besatzungVerschieben']) {
        return absage({ besatzungVerschieben: 'Bitte wählen: mitverschieben oder nicht.' });
      }
      // Another window may have moved them already.
      const tage = verschobenUm((await daten().aktivitaetLaden(id)) ?? a, werte);
      // The shift had to be measured before this call, because afterwards the stored start is
      // already the new one. The crew follows after a successful save and an explicit "ja".
      const ergebnis = await daten().aktivitaetAendern(id, werte, a.aktuell);
      if (ergebnis.ok && werte['besatzungVerschieben'] === 'ja') {
        await daten().besatzungVerschieben(id, tage);
      }
      // Leftovers are looked up just for a saved change of vehicle. In other cases bleibtEtwas is
      // false and the form leads back to the activity.
      const gewechselt = ergebnis.ok && werte['fahrzeugId'] !== bisher.fahrzeugId;
      return { ...ergebnis, bleibtEtwas: gewechselt && (await liessEtwasZurueck(id)) };
    },
    meldung: aenderungsmeldung,
    danach: ({ bleibtEtwas }) => (bleibtEtwas ? fahrzeugwechsel : aktivitaetAdresse(id)),
  });
}

async function liessEtwasZurueck(id: string): Promise<boolean> {
  const rest = await daten().aktivitaetZurueckgelassen(id);
  const posten = rest?.posten.filter(istSichtbar);
  // A missing result turns the three lists into undefined, which counts as nothing left behind,
  // just like three empty lists.
  return [posten, rest?.vorgaenge, rest?.getankt].some((liste) => liste?.length);
}

/** By how many days the plan has moved, where the crew has times of its own. */
function verschobenUm(a: AktivitaetGeladen, { vonDatum }: Rohwerte): number {
  // Either source is enough: a crew entry with times, or a planned handover of responsibility.
  // Without them there is nothing to shift and the result is 0.
  const eigeneZeiten = a.besatzung.some(hatZeiten) || geplanteWechsel(a).length > 0;
  // Moved to a later day, a trip of today has not begun either.
  const geplant = a.status === 'geplant' || alsText(vonDatum) > daten().heute();
  if (!geplant || !eigeneZeiten) return 0;
  // The sign carries the direction: a start moved from the 10th to the 13th gives 3, back to the
  // 8th gives -2. Where no difference can be formed, 0 keeps the question away.
  return tageZwischen(a.aktuell.werte.vonDatum, vonDatum) ?? 0;
}

/**
 * The key is the one speichern reads and refuses to do without. The direction comes from the sign
 * and the number from the absolute value, so -2 is offered as two days earlier.
 */
function mitverschieben(tage: number): Feld {
  const um = `${pluralisiert(Math.abs(tage), 'Tag', 'Tage')} ${tage > 0 ? 'später' : 'früher'}`;
  return {
    key: 'besatzungVerschieben',
    label: 'Verschiebt sich die Besatzung mit?',
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: [
      { wert: 'ja', label: `Ja, ${um}` },
      { wert: 'nein', label: 'Nein, alles bleibt' },
    ],
    hilfe: 'Es geht um „Dabei von“, „Dabei bis“ und den geplanten Wechsel der Verantwortung.',
  };
}

/**
 * Yields false for a prerequisite that is met, so callers can spread the result straight into
 * esFehlt(). An existing activity hands in its own kind, a new one null.
 */
function voraussetzungen(ctx: Aktivitaetskontext, eigeneArt: string | null) {
  return [
    passendeArten(ctx.arten, null, [eigeneArt]).length === 0 && keineArt(),
    ctx.fahrzeuge.length === 0 && keinFahrzeug(),
  ];
}

function keineArt(): Voraussetzung {
  const text = `Vorschläge übernehmen (${VORSCHLAEGE_ARTEN.join(', ')})`;
  // The suggestions must be stored before zeige() runs, otherwise the new display would still find
  // no kinds and offer this button again.
  const knopf = aktionsknopf(text, 'knopf leise', async () => {
    await daten().aktivitaetsartenAusVorschlaegen();
    await zeige();
  });
  return ['Es gibt noch keine Art von Aktivität. ', knopf];
}
