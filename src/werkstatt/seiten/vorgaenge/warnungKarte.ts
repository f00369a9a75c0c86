/*
 * Builds the alert for a vehicle that is restricted and yet planned for activities. The same card
 * serves two places: with a case it offers the decision for each activity, without one it only
 * tells how things stand and links to a case. `versprochen` makes that choice per activity, and
 * `entscheiden` derives the buttons from what the case has recorded so far.
 */
import { zeitraumText } from '../../../aktivitaeten/regeln/anzeige.ts';
import type { Aktivitaetsstand } from '../../../aktivitaeten/regeln/geladen.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Versprochen, Warnung } from '../../daten/entscheidungen.ts';
import type { VorgangGeladen } from '../../daten/vorgaenge.ts';
import { mitStatus, ZUSTAND } from '../bausteine.ts';
import { VG_EINSTUFUNG, vorgangAdresse } from './bereich.ts';

/**
 * Has no entry for `ok`, because `warnungKarte` returns before the lookup at that level.
 */
const TITEL = {
  nicht: 'Das Fahrzeug ist nicht einsatzfähig, aber versprochen',
  bedingt: 'Das Fahrzeug ist nur bedingt einsatzfähig, aber versprochen',
};

/** A restricted vehicle that is promised. Only on the page of a case can the user decide. */
export function warnungKarte(
  warnung: Warnung | null,
  vorgang: VorgangGeladen | null = null,
): HTMLElement | null {
  // Null means that there is nothing to warn about: no warning, no restriction or no planned
  // activity.
  if (!warnung || warnung.stufe === 'ok' || warnung.aktivitaeten.length === 0) return null;
  const { status } = VG_EINSTUFUNG[warnung.stufe];
  // The link goes to the case named by the first activity that has an `offenBei`. If none has one,
  // the first case of the warning is taken: with activities A without and B with case 7, it leads
  // to 7. Without any case the link is left out.
  const offenBei = warnung.aktivitaeten.find((eine) => eine.offenBei)?.offenBei;
  const zuEntscheiden = offenBei ?? warnung.vorgaenge[0]?.vorgang.id;
  const karte = warnkarte(
    ZUSTAND[status],
    TITEL[warnung.stufe],
    absatz(
      'Für die nächste Zeit ist das Fahrzeug eingeplant. Kann es trotzdem genutzt werden, oder muss abgesagt werden?',
    ),
    h(
      'ul',
      { class: 'versprochen' },
      warnung.aktivitaeten.map((eine) => versprochen(eine, vorgang)),
    ),
    vorgang
      ? hilfe(
          'Absagen ist jederzeit möglich. Die App entscheidet nichts allein, und die Verantwortung bleibt beim Halter und Fahrer.',
        )
      : zuEntscheiden &&
          knopfreihe(verweis('Beim Vorgang entscheiden', vorgangAdresse(zuEntscheiden))),
  );
  // The role lets screen readers announce the card.
  karte.setAttribute('role', 'alert');
  return mitStatus(karte, status);
}

function versprochen(
  { aktivitaet, trotzdem }: Versprochen,
  vorgang: VorgangGeladen | null,
): HTMLElement {
  // `trotzdem` is read only without a case; on the page of a case the recorded decision comes from
  // the case itself.
  return h(
    'li',
    null,
    h('a', { href: aktivitaetAdresse(aktivitaet), text: nameVon(aktivitaet) }),
    hilfe(aufgezaehlt([aktivitaet.artName, zeitraumText(aktivitaet.aktuell.werte)])),
    vorgang
      ? entscheiden(aktivitaet, vorgang)
      : absatz(trotzdem ? 'Trotzdem nutzen ist festgehalten.' : 'Noch nicht entschieden.'),
  );
}

function entscheiden(
  aktivitaet: Aktivitaetsstand,
  { vorgang, entscheidungen }: VorgangGeladen,
): Kind {
  const { id } = aktivitaet.objekt;
  const knopf = (text: string, klasse: string, entscheidung: string, meldung: string) =>
    meldeknopf(text, klasse, {
      // Both decisions are written by the same call and differ only in their value, `trotzdem` or
      // `offen`.
      tun: () => daten().vorgangEntscheiden(vorgang.id, id, entscheidung),
      meldung: () => meldung,
    });
  // Cancelling is only a link to the activity's own page, so nothing is written here and it can
  // stand beside either button.
  const absagen = verweis(
    'Absagen',
    `${aktivitaetAdresse(aktivitaet)}/stornieren`,
    'knopf klein leise',
  );
  const bisher = entscheidungen[id];
  // No entry and an entry that was taken back count alike: after `offen` is stored, the comparison
  // holds again and the button for using the vehicle anyway returns.
  if (bisher?.entscheidung !== 'trotzdem') {
    const meldung = `Festgehalten: „${nameVon(aktivitaet)}“ wird trotzdem genutzt.`;
    return knopfreihe(knopf('Trotzdem nutzen', 'knopf klein leise', 'trotzdem', meldung), absagen);
  }
  return [
    absatz(`Trotzdem nutzen, festgehalten am ${Hilfen.zeitpunkt(bisher.am)} Uhr`),
    knopfreihe(
      knopf(
        'Entscheidung zurücknehmen',
        'knopf klein leise',
        'offen',
        'Die Entscheidung ist zurückgenommen.',
      ),
      absagen,
    ),
  ];
}

function aktivitaetAdresse({ objekt }: Aktivitaetsstand): string {
  return `#/aktivitaet/${enc(objekt.id)}`;
}
