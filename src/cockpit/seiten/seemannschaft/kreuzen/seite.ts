/*
 * Offers the page on which tacking is planned, started, changed or ended for one trip. It first
 * saves the running state, then loads trip and tacking and picks between a notice, the form and a
 * bare card with a button to end. Saving the form either stores a plan or starts at once,
 * depending on the button and on whether the trip is on today.
 */
import { dauertAn } from '../../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { AktivitaetGeladen } from '../../../../aktivitaeten/regeln/geladen.ts';
import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  unterAktivitaet,
} from '../../../../aktivitaeten/seiten/krumen.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../../kern/seiten/formular/index.ts';
import { h } from '../../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../../kern/seiten/meldeknopf.ts';
import { reiterWahl } from '../../../../kern/seiten/reiter.ts';
import { daten, wurzel } from '../../../../kern/seiten/zustand.ts';
import * as Seemann from '../../../regeln/seemann/index.ts';
import { endeMitnehmen } from '../../letzterTag.ts';
import { ohneFormular } from '../rahmen.ts';
import { kreuzFelder, kreuzWerte } from './felder.ts';
import { kreuzBeenden, kreuzSichern, kreuzStarten } from './lauf.ts';

const TITEL = 'Kreuzen';
const PLANEN = 'Nur planen';

/** Plans tacking on any day, and starts it on a day of the trip. */
export async function cockpitKreuzenSeite(id: string): Promise<void> {
  // Has to come before the read below: the miles of the running leg are in memory and reach the
  // store only at intervals, so the page could otherwise show an older state.
  await kreuzSichern();
  const [a, stand] = await Promise.all([daten().aktivitaetLaden(id), daten().kreuzenJetzt(id)]);
  if (!a) return aktivitaetFehlt();
  if (a.fahrzeug.welt !== 'wasser') {
    return ohneFormular(a, TITEL, absatz('Kreuzen gibt es nur bei Wasserfahrzeugen.'));
  }
  if (a.status === 'storniert')
    return ohneFormular(a, TITEL, absatz('Die Aktivität ist storniert.'));
  const startbar = dauertAn(a, daten().heute());
  // On a day of the trip the form always appears. On other days it serves for planning only, and a
  // tacking that still runs can then just be ended.
  if (startbar || !stand?.aktiv) return formular(a, stand, startbar);
  ohneFormular(a, TITEL, standKarte(stand), knopfreihe(beendenKnopf(id, stand)));
}

function formular(a: AktivitaetGeladen, stand: Seemann.Kreuzstand | null, startbar: boolean): void {
  const { id } = a.aktivitaet;
  // Outside the trip this stays true. Within it, only the planning button raises it.
  let nurPlanen = !startbar;
  // `requestSubmit` fires the submit event before it returns, so the flag is up just for that one
  // submission. It falls back even if the browser's own checks stop the form, and the next press
  // of the main button starts as usual.
  const planen = () => {
    nurPlanen = true;
    wurzel().querySelector('form')?.requestSubmit();
    nurPlanen = false;
  };
  const starten = stand?.aktiv ? 'Ändern und neu zählen' : 'Kreuzen starten';
  einfachFormular({
    ...unterAktivitaet(a, TITEL),
    intro: stand && standKarte(stand),
    werte: kreuzWerte(stand),
    // Called with the current entries; together with the redraw on `art` this switches the label
    // between minutes and miles.
    gruppen: ({ werte }) => [{ felder: kreuzFelder(werte) }],
    neuzeichnenBei: ['art'],
    nachwort: [
      knopfreihe(
        startbar &&
          !stand?.aktiv &&
          h('button', { type: 'button', class: 'knopf leise', text: PLANEN, onclick: planen }),
        stand && beendenKnopf(id, stand),
      ),
      hilfe(
        'Die App erkennt eine gefahrene Wende oder Halse am GPS-Kurs und zählt dann neu. Wendepunkte berechnet sie nicht.',
      ),
    ],
    speichernText: startbar ? starten : PLANEN,
    abbrechenText: 'Zurück',
    speichern: async (werte) => {
      // Kept before the first `await`, since `planen` lowers the flag again straight after
      // submitting. The message needs the same answer later, so it travels on in the result.
      const geplant = nurPlanen;
      if (!geplant) await endeMitnehmen(a);
      // Starting goes through `kreuzStarten`, which also drops the old run from memory once the
      // new one is accepted. Planning touches the store alone. A refusal goes back to the form.
      const ergebnis = await (geplant ? daten().kreuzenPlanen(id, werte) : kreuzStarten(id, werte));
      if (!ergebnis.ok) return ergebnis;
      if (startbar) reiterWahl.set(id, 'cockpit');
      return { ok: true as const, geplant };
    },
    meldung: ({ geplant }) =>
      geplant ? 'Kreuzen geplant. Gestartet wird im Cockpit.' : 'Kreuzen gestartet.',
  });
}

function standKarte(stand: Seemann.Kreuzstand): HTMLElement {
  const text = `${stand.aktiv ? 'Läuft: ' : 'Geplant: '}${Seemann.kreuzPlanText(stand)}`;
  return warnkarte('neutral', null, absatz(text));
}

/**
 * Serves a run and a plan alike. The tab is set before the write, so that the trip's page opens on
 * the cockpit afterwards.
 */
function beendenKnopf(id: string, { aktiv }: Seemann.Kreuzstand): HTMLElement {
  return meldeknopf(aktiv ? 'Kreuzen beenden' : 'Planung löschen', 'knopf leise', {
    tun: () => {
      reiterWahl.set(id, 'cockpit');
      return kreuzBeenden(id);
    },
    meldung: () => 'Kreuzen beendet.',
    danach: aktivitaetAdresse(id),
  });
}
