/*
 * Shows which deadlines fall due by the end of a trip, for its own vehicle and for the vehicles
 * that belong to it. Both groups pass their list through `fristen`, which selects and orders the
 * findings and takes the wording as a callback. A lock is shown for the trip's own vehicle alone;
 * the related ones just inform. Overriding the lock stores a time and draws the page again, and
 * `sperre` then finds that time and shows a sentence in place of the button.
 */
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import { labelVon } from '../../../kern/regeln/feld.ts';
import { lokaleDatumZeit } from '../../../kern/regeln/zeit.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { WIRKUNGEN } from '../../../werkstatt/regeln/fristen.ts';
import { type Fristbefund, istBetroffen } from '../../regeln/aktivitaeten/index.ts';
import { FRIST_ERG, jetztText } from '../../regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import type { Fristenlage, Gespannfristen } from '../../regeln/planpruefung.ts';
import { fett, link } from '../bausteine.ts';
import { befund, mitLesbarenTagen, pruefgruppe, pruefkasten } from './befunde.ts';

export function fristenGruppe(a: AktivitaetGeladen, lage: Fristenlage): HTMLElement {
  return pruefgruppe(
    'Fristen des Fahrzeugs bis zum Ende',
    fristen(lage.liste, 'Am Fahrzeug gibt es keine Fristen.', (frist) => {
      // An effect without a label in `WIRKUNGEN`, such as an unset one, reads as a mere warning.
      const wirkung = labelVon(WIRKUNGEN, frist.wirkung) ?? 'Nur warnen';
      const stand = `: ${FRIST_ERG[frist.status].text} (Wirkung: ${wirkung}). `;
      return [fett(frist.bezeichnung), stand, mitLesbarenTagen(frist.text)];
    }),
    lage.zusammenfassung.sperre && sperre(a),
  );
}

/**
 * Without related vehicles the whole group is left out, explanation included. A vehicle at depth 1
 * needs no further word; from depth 2 on the title also names the vehicle through which it belongs
 * here.
 */
export function gespannGruppe(gespann: readonly Gespannfristen[]): HTMLElement | null {
  if (gespann.length === 0) return null;
  return pruefgruppe(
    'Dazugehörige Fahrzeuge: Fristen bis zum Ende',
    hilfe(
      'Diese Fahrzeuge gehören zum Fahrzeug der Aktivität. Ihre Fristen werden mitgeprüft, als Hinweis. Nichts wird gesperrt.',
    ),
    gespann.map(({ fahrzeugId, name, artName, ueber, tiefe, liste }) =>
      pruefkasten(
        [
          h('strong', null, link(name, fahrzeugAdresse(fahrzeugId))),
          artName && ` (${artName})`,
          tiefe > 1 && ` – gehört zu ${ueber}`,
        ],
        fristen(liste, 'Bei diesem Fahrzeug gibt es keine Fristen.', (frist) => [
          fett(`${name}: ${frist.bezeichnung}`),
          `: ${FRIST_ERG[frist.status].text}. ${mitLesbarenTagen(frist.text)}`,
        ]),
      ),
    ),
  );
}

function fristen(
  liste: readonly Fristbefund[],
  ohneFristen: string,
  satz: (frist: Fristbefund) => Kind,
): Kind {
  // A vehicle without deadlines gets a neutral sentence and not the good one below, since nothing
  // was there to be checked.
  if (liste.length === 0) return befund('neutral', ohneFristen);
  const betroffene = liste.filter(istBetroffen);
  // `flatMap` filters and maps in one pass: a name is added as it is, and an empty array adds
  // nothing. The names are collected separately from `betroffene`, so due deadlines and the note
  // on missing details can appear together.
  const unklare = liste.flatMap((frist) => (frist.status === 'unbekannt' ? frist.bezeichnung : []));
  return [
    betroffene.map((frist) => befund(FRIST_ERG[frist.status].klasse, satz(frist))),
    betroffene.length === 0 && befund('gut', 'Bis zum Ende des Zeitraums wird keine Frist fällig.'),
    unklare.length > 0 &&
      befund('neutral', `Bei manchen Fristen fehlen Angaben: ${unklare.join(', ')}.`),
  ];
}

/**
 * Called when the summary reports a lock. A stored override is looked at first, so it replaces the
 * warning card whatever the status is. A cancelled trip without an override keeps the warning but
 * gets no button.
 */
function sperre({ aktivitaet, aktuell, status }: AktivitaetGeladen): HTMLElement {
  const { sperreUebergangenAm } = aktuell.werte;
  if (sperreUebergangenAm) {
    const wann = jetztText(lokaleDatumZeit(sperreUebergangenAm));
    return befund('warnung', `Die Sperre wurde ausdrücklich übergangen am ${wann}.`);
  }
  return warnkarte(
    'gefahr',
    null,
    fett('Mindestens eine Frist mit Sperre wird bis zum Ende des Zeitraums fällig.'),
    status !== 'storniert' && knopfreihe(uebergehen(aktivitaet.id)),
  );
}

function uebergehen(id: string): HTMLElement {
  return aktionsknopf(
    'Sperre ausdrücklich übergehen',
    'knopf gefahr',
    async () => {
      // The message is set before `zeige`, so that it is there when the page is drawn again.
      // `zeige` also runs after a failed call, and the page then shows the state as it is stored.
      const { ok } = await daten().aktivitaetSperreUebergehen(id);
      if (ok) melden('Die Sperre wurde übergangen und mit der Zeit festgehalten.');
      await zeige();
    },
    'Die Sperre wirklich übergehen? Die Zeit wird festgehalten.',
  );
}
