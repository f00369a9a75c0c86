/*
 * Shows the short form that starts a logbook without planning. It fills in as much as the context
 * allows, so that with one vehicle and one person little is left to choose. When the vehicle
 * changes, the kind of activity is checked against it and replaced if it no longer fits. On
 * saving, an untouched end date is blanked before the values go to daten(), and success leads to
 * the new activity.
 */
import { auswahl, type Feld } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { alsWahl } from '../../../orte/regeln/namen.ts';
import { aktivitaetsartOptionen, fahrzeugIn, vorgabeAktivitaetsart } from '../../regeln/arten.ts';
import { type Aktivitaetskontext, fahrzeugOptionen } from '../../regeln/eingabe.ts';
import { TEXTE } from '../../regeln/schnellstart.ts';
import { einzige, esFehlt, keinePerson, keinFahrzeug } from '../bausteine.ts';
import { aktivitaetAdresse, KR_AKTIVITAETEN } from '../krumen.ts';
import {
  fahrzeugFeld,
  NUR_PASSENDE_ARTEN,
  verantwortlichFeld,
  waehlbaresFahrzeug,
} from './felder.ts';

const ENDE: Feld = {
  key: 'bisDatum',
  label: 'Voraussichtlich bis (Datum)',
  typ: 'datum',
  hilfe:
    'Vorgabe ist heute. Dauert es länger, trage das Datum ein. Du kannst es später unter „Angaben ändern“ anpassen.',
};

/** For somebody who sets off without a plan: an ordinary activity that begins now. */
export async function logbuchStartFormular(fzVorgabe: string): Promise<void> {
  const ctx = await daten().aktivitaetKontext();
  const titel = 'Logbuch jetzt starten';
  // The vehicle from the address wins if it can be chosen. Otherwise einzige() gets the choosable
  // vehicles and decides on the default.
  const fahrzeugId = waehlbaresFahrzeug(ctx, fzVorgabe) || einzige(fahrzeugOptionen(ctx));
  // Held from the moment of opening. The same value must serve as the default end and for the
  // comparison on saving, otherwise an untouched end could not be told from a chosen one.
  const heute = daten().heute();
  // Without a vehicle artId takes over the empty fahrzeugId, so no default kind is looked up for a
  // vehicle that is not there.
  einfachFormular({
    titel,
    krumen: krumen([...KR_AKTIVITAETEN, [titel]]),
    zurueck: '#/aktivitaeten',
    werte: {
      fahrzeugId,
      artId: fahrzeugId && vorgabeAktivitaetsart(ctx, fahrzeugId),
      verantwortlichId: einzige(ctx.personen.map(alsWahl)),
      bisDatum: heute,
    },
    intro:
      esFehlt(
        ctx.fahrzeuge.length === 0 && keinFahrzeug(),
        ctx.personen.length === 0 && keinePerson(),
      ) ??
      absatz(
        'Du fährst ohne Planung los. Beginn ist jetzt. Wähle Fahrzeug, Art der Aktivität, wer verantwortlich ist und wer dabei ist. Danach läuft das Logbuch wie bei jeder Aktivität, auch die Prüfung.',
      ),
    gruppen: ({ werte }) => [
      { felder: [fahrzeugFeld(ctx), artFeld(ctx, werte['fahrzeugId'])] },
      {
        titel: 'Verantwortlich und Besatzung',
        felder: [verantwortlichFeld(ctx, werte['fahrzeugId']), ...besatzungFelder(ctx)],
      },
      { titel: 'Ende', felder: [ENDE] },
    ],
    neuzeichnenBei: ['fahrzeugId'],
    // Changes the form's values in place. A kind that the new vehicle also offers is kept, so the
    // user's choice survives. Otherwise the default for that vehicle replaces it, as a value
    // outside the list could not be shown as selected.
    nachAenderung: (_, { werte }) => {
      const passende = aktivitaetsartOptionen(ctx, werte['fahrzeugId']);
      if (passende.some(({ wert }) => wert === werte['artId'])) return;
      werte['artId'] = vorgabeAktivitaetsart(ctx, werte['fahrzeugId']);
    },
    speichern: (werte) => daten().logbuchSofortStarten(bisZumStarttag(werte, heute)),
    meldung: () => TEXTE.aktivitaet.meldung,
    danach: ({ id }) => aktivitaetAdresse(id),
  });
}

/** An end left at today is the day of the start, also when the form has been open since yesterday. */
export function bisZumStarttag(werte: Rohwerte, heute: string): Rohwerte {
  // Opened on Monday and sent on Tuesday, an untouched Monday becomes empty, while a chosen
  // Wednesday stays. The change goes into a copy, so the form keeps its date if saving is refused.
  return werte['bisDatum'] === heute ? { ...werte, bisDatum: '' } : werte;
}

/**
 * Tells three cases apart: no vehicle yet, a vehicle without any kind, and a vehicle with kinds to
 * choose from. An empty list is explained just where the vehicle is known, since before that the
 * missing choice of vehicle is the reason.
 */
function artFeld(ctx: Aktivitaetskontext, fahrzeugId: unknown): Feld {
  const optionen = aktivitaetsartOptionen(ctx, fahrzeugId);
  const mitFahrzeug =
    optionen.length > 0
      ? NUR_PASSENDE_ARTEN
      : 'Für dieses Fahrzeug gilt noch keine Art von Aktivität. Lege sie unter Arten von Aktivitäten fest.';
  const hilfe = fahrzeugIn(ctx, fahrzeugId)
    ? mitFahrzeug
    : 'Wähle zuerst das Fahrzeug. Dann stehen nur Arten zur Wahl, die zum Fahrzeug passen.';
  return auswahl('artId', 'Aktivität', optionen, hilfe);
}

/**
 * With fewer than two people nobody is left beside the responsible person, so both fields are
 * dropped. From two on, both offer everybody, including whoever is responsible.
 */
function besatzungFelder({ personen }: Aktivitaetskontext): Feld[] {
  if (personen.length < 2) return [];
  const mehrere = { typ: 'mehrfach', optionen: personen.map(alsWahl) } as const;
  return [
    {
      ...mehrere,
      key: 'stellvertreterIds',
      label: 'Stellvertreter',
      hilfe: 'Freiwillig. Wer übernehmen kann, wenn die verantwortliche Person ausfällt.',
    },
    { ...mehrere, key: 'crewIds', label: 'Crew', hilfe: 'Freiwillig. Wer sonst dabei ist.' },
  ];
}
