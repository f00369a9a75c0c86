/*
 * Shows the form that asks for a consumer's supply before it starts. The context is loaded first
 * and shapes the start values, the questions and the answer sent to `verbraucherStart`. The
 * address to return to serves twice: it is where the form leads afterwards, and it tells whether
 * the start belongs to an activity.
 */
import { fahrzeugAdresse } from '../../fahrzeuge/seiten/krumen.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { absatz } from '../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { hashParam, teileVon } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { anDenAntworten } from '../regeln/versorgungswahl.ts';
import { logbuchzeile, startMeldung } from './schalter.ts';

/** Asks what a consumer is to run on, switches it on and returns to where its switch was tapped. */
export async function verbraucherEinschaltenFormular(id: string): Promise<void> {
  const kontext = await daten().verbraucherEinschaltenKontext(id);
  if (!kontext.ok) return nichtGefunden('Verbraucher nicht gefunden');
  const herkunft = hashParam('zurueck');
  // Only an address within the app's own `#/` routes is followed; anything else leads to the
  // vehicle's page.
  const zurueck = herkunft.startsWith('#/') ? herkunft : fahrzeugAdresse(kontext.fahrzeugId);
  const titel = `${kontext.name} einschalten`;
  einfachFormular({
    titel,
    krumen: krumen([['Cockpit', zurueck], [titel]]),
    zurueck,
    intro: absatz(
      'Die Laufzeit zählt zu dem, womit du es einschaltest. Die Quelle des Stroms hält die App beim Lauf fest.',
    ),
    werte: Versorgung.einschaltenStart(kontext),
    // The questions depend on the answers so far, so they are computed anew from the current
    // values whenever the supply or the source changes.
    gruppen: ({ werte }) => [{ felder: einschaltenFormFelder(kontext, werte) }],
    neuzeichnenBei: ['versorgungId', 'stromQuelle'],
    nachAenderung: (key, { werte }) => Versorgung.einschaltenNachAenderung(key, werte),
    speichern: async (werte) => {
      const start = await daten().verbraucherStart(id, {
        ...Versorgung.einschaltenAntwort(kontext, werte),
        ...logbuchzeile(aktivitaetIn(zurueck)),
      });
      // The refusals come back under the keys of the supply check and must be renamed, or they
      // wouldn't match the fields of this form.
      return start.ok ? start : absage(anDenAntworten(start.fehler));
    },
    meldung: (start) => startMeldung(start, 'eingeschaltet'),
    danach: () => zurueck,
  });
}

export function einschaltenFormFelder(
  kontext: Versorgung.Einschaltkontext,
  werte: Rohwerte,
): Feld[] {
  // The two settings come after the spread, so they override whatever a question brings along
  // under those names.
  return Versorgung.einschaltenFelder(kontext, werte).map((frage) => ({
    ...frage,
    typ: 'auswahl',
    darstellung: 'wahl',
  }));
}

/**
 * Null for any page that isn't an activity. The parts `aktivitaet` and `a%20b` give `a b`, undoing
 * the encoding of the address.
 */
function aktivitaetIn(adresse: string): string | null {
  const [seite, id] = teileVon(adresse);
  return seite === 'aktivitaet' && id ? decodeURIComponent(id) : null;
}
