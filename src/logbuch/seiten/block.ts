/** The logbook on the page of its activity. */
import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { AUFZEICHNUNG } from '../../kern/regeln/programm/texte.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { block, hilfe, klappe, knopfreihe, leer, vorweg } from '../../kern/seiten/bloecke.ts';
import { inHuelle } from '../../kern/seiten/dateien/dateiausgabe.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { istStorniert } from '../regeln/absagen.ts';
import type { LogbuchGeladen, Tag } from '../regeln/geladen.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';
import type { Reisetag } from '../regeln/tagtexte.ts';
import { artenVerwalten, vermerk } from './bausteine.ts';
import { tagKarte } from './tag/karte.ts';

/** What the subsystems further up add to the logbook. */
export interface Logbuchzusatz {
  /**
   * Matched to the days by id. A day without a partner is still drawn, just without these
   * additions.
   */
  readonly reisetage?: readonly Reisetag[] | undefined;
  /** The one day to show, and the picker that chooses it. */
  readonly tagWahl?: { readonly datum: string; readonly waehler: Kind } | null;
  /** How the stretches of a boat's trip were made. */
  readonly fahrtarten?: Kind;
}

/**
 * The panel with heading and way into the cockpit. Pages that have their own frame can use
 * logbuchPanel directly.
 */
export function logbuchBlock(logbuch: LogbuchGeladen, zusatz: Logbuchzusatz = {}): HTMLElement {
  return block('Logbuch', zumCockpit(logbuch), logbuchPanel(logbuch, zusatz));
}

/**
 * A chosen day narrows only the visible days. The folded list of hidden days stays complete, so a
 * hidden day can be found whatever the picker shows.
 */
export function logbuchPanel(logbuch: LogbuchGeladen, zusatz: Logbuchzusatz = {}): Kind[] {
  const { aktivitaet, abschnitte, zuLang } = logbuch;
  const { reisetage, tagWahl, fahrtarten } = zusatz;
  // Used for visible and hidden days alike, so both look the same. The search by id runs once per
  // day.
  const karte = (tag: Tag) =>
    tagKarte(
      tag,
      aktivitaet,
      reisetage?.find(({ id }) => id === tag.objekt.id),
    );
  // Both lists split on the same flag, so every day lands in exactly one of them and keeps its
  // order. The message for an empty logbook uses abschnitte to tell „all hidden“ from „none yet“.
  const sichtbare = abschnitte.filter(({ ausgeblendet }) => !ausgeblendet);
  const versteckte = abschnitte.filter(({ ausgeblendet }) => ausgeblendet);
  return [
    hilfe(
      tagWahl
        ? 'Der gewählte Tag, wie in einem Logbuch auf Papier. '
        : 'Alle Tage der Reihe nach, wie in einem Logbuch auf Papier. ',
      'Hier wird geändert, nachgetragen und ausgeblendet. Jede Änderung bleibt im Verlauf, nichts wird gelöscht. Es sind dieselben Einträge wie im Cockpit.',
    ),
    tagWahl?.waehler,
    aktivitaet.fahrzeug.welt === 'wasser' && fahrtarten,
    sichtbare.filter(({ aktuell }) => !tagWahl || aktuell.werte.datum === tagWahl.datum).map(karte),
    sichtbare.length === 0 &&
      leer(abschnitte.length > 0 ? 'Alle Tage sind ausgeblendet.' : 'Noch keine Tage im Logbuch.'),
    versteckte.length > 0 &&
      klappe(`Ausgeblendete Tage (${versteckte.length})`, versteckte.map(karte)),
    zuLang &&
      vermerk(
        `Der Zeitraum ist länger als ${Logbuch.MAX_TAGE} Tage. Die App bereitet ihn nicht vor. Lege die Tage von Hand an.`,
      ),
    tageErgaenzen(logbuch),
    artenVerwalten('log-nebenweg'),
  ];
}

function zumCockpit({ aktivitaet: a }: LogbuchGeladen): Kind {
  // Outside its period, or when cancelled, the activity gets an explanation in place of the
  // button. Today's date comes from the data layer, not from the browser clock directly.
  if (!dauertAn(a, daten().heute())) {
    return hilfe(
      'Das Cockpit ist nur offen, wenn die Aktivität nicht storniert ist und heute in ihrem Zeitraum liegt.',
    );
  }
  // The tab is stored under the activity's id before drawing, because the new drawing has to find
  // the choice already made.
  const oeffnen = () => {
    reiterWahl.set(a.aktivitaet.id, 'cockpit');
    return zeige();
  };
  // Two wordings of the same note on recording. Inside the app shell the one for the shell is
  // shown, otherwise the general one.
  const { kurz, huelle } = AUFZEICHNUNG;
  return [
    vorweg(knopfreihe(aktionsknopf('Cockpit öffnen (Vollbild)', 'knopf', oeffnen)), {
      verlaesstSeite: true,
    }),
    hilfe(inHuelle() ? huelle.kurz : kurz),
  ];
}

function tageErgaenzen({ aktivitaet, fehlend }: LogbuchGeladen): Kind {
  // Leaves before any button is built, so a cancelled activity offers no way here to prepare or
  // add days.
  if (istStorniert(aktivitaet)) {
    return vermerk(
      'Die Aktivität ist storniert. Es kommt nichts Neues ins Logbuch, bis sie wieder hergestellt ist.',
    );
  }
  const { id } = aktivitaet.aktivitaet;
  // The logbook tab is chosen first, so the user is still on it when the page is drawn again after
  // the days have been prepared.
  const vorbereiten = () => {
    reiterWahl.set(id, 'logbuch');
    return tuMeldung(
      daten().tagesabschnitteVorbereiten(id),
      ({ anzahl }) => `${pluralisiert(anzahl, 'Tag', 'Tage')} vorbereitet.`,
    );
  };
  // With no day missing the button disappears, and the link for a single day remains. That one
  // also serves periods too long to be prepared automatically.
  return knopfreihe(
    fehlend > 0 &&
      aktionsknopf(`Tage aus dem Zeitraum vorbereiten (${fehlend})`, 'knopf leise', vorbereiten),
    verweis('Tag ergänzen', aktivitaetAdresse(id, 'tag/neu')),
  );
}
