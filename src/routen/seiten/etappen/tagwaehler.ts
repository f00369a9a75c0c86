/** A trip of several days shows one of them at a time; a small calendar chooses it. */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { LogbuchGeladen } from '../../../logbuch/regeln/geladen.ts';
import { wochentag } from '../../../logbuch/regeln/logbuch/index.ts';
import * as Tagwahl from '../../regeln/tagwahl.ts';

/**
 * Lets a trip of several days show one date at a time. tagWahlFuer works out whether there is a
 * choice and which date applies, and tagWaehler draws from that a button with a fold-out calendar.
 * A tap on a day stores its date in tagWahl under the id of the activity and redraws the page,
 * where tagWahlFuer picks the date up again. What is remembered is a date and not the id of a day,
 * and it lives in memory only, so a reload forgets it.
 */
export interface Tageswahl {
  /** All that the logbook has of this date is shown: it may have begun the day on two devices. */
  readonly datum: string;
  /**
   * Holds the days that are not hidden, each with its id and date, for the whole trip and not just
   * for the chosen date.
   */
  readonly tage: readonly Tagwahl.Logbuchtag[];
  readonly w: { readonly vonDatum: string; readonly bisDatum: string };
}

/** The chosen date of each activity, for as long as the application runs. */
const tagWahl = new Map<string, string>();

/** Nothing when there is nothing to choose. */
export function tagWahlFuer({ aktivitaet: a, abschnitte }: LogbuchGeladen): Tageswahl | null {
  const w = a.aktuell.werte;
  const tage = abschnitte
    .filter(({ ausgeblendet }) => !ausgeblendet)
    .map(({ objekt, aktuell }) => ({ id: objekt.id, datum: aktuell.werte.datum }));
  // With several days on one date the first one stands for all of them.
  const mitDatum = (datum?: string) => tage.find((tag) => tag.datum === datum);
  // A remembered date may have lost its day since, because that was hidden or moved. The lookup
  // then gives undefined, and Tagwahl.standard has to settle the day without a choice.
  const gewaehlt = mitDatum(tagWahl.get(a.aktivitaet.id))?.id;
  const id = Tagwahl.standard(tage, daten().heute(), gewaehlt);
  const datum = tage.find((tag) => tag.id === id)?.datum;
  // Three things must hold: a date was found, at least two days are visible, and the period itself
  // spans several days. Two entries on the date of a one-day activity therefore bring no calendar.
  return datum && tage.length > 1 && Tagwahl.mehrtaegig(w.vonDatum, w.bisDatum)
    ? { datum, tage, w }
    : null;
}

export function tagWaehler(aktId: string, wahl: Tageswahl): HTMLElement {
  const { datum } = wahl;
  const { vonDatum, bisDatum } = wahl.w;
  const nr = Tagwahl.tagNummer(vonDatum, bisDatum, datum);
  const text = Tagwahl.knopfText(
    nr,
    Tagwahl.reiseTage(vonDatum, bisDatum),
    wochentag(datum),
    Hilfen.datum(datum),
  );
  // The calendar starts hidden, which has to agree with the 'false' of aria-expanded on the
  // button.
  const kalender = h(
    'div',
    { class: 'kalender', role: 'group', 'aria-label': 'Reisetag wählen', hidden: true },
    kalenderMonate(aktId, wahl),
    hilfe(
      'Hervorgehoben sind die Tage, die es im Logbuch gibt. Ein Tipp auf einen Tag zeigt ihn und schließt den Kalender.',
    ),
  );
  const knopf = h('button', {
    type: 'button',
    class: 'knopf leise',
    'aria-expanded': 'false',
    text: `📅 ${text}`,
    onclick: () => {
      // toggleAttribute returns true when the attribute is set afterwards, meaning hidden, hence
      // the negation. The first click removes it, gets false and sets ariaExpanded to "true".
      knopf.ariaExpanded = String(!kalender.toggleAttribute('hidden'));
    },
  });
  return h('div', { class: 'tagwaehler' }, knopf, kalender);
}

function kalenderMonate(aktId: string, { datum, tage, w }: Tageswahl): Kind {
  // The calendar is marked by id, so the chosen date is translated back into the first day that
  // carries it.
  const id = tage.find((tag) => tag.datum === datum)?.id ?? null;
  return Tagwahl.monate(w.vonDatum, w.bisDatum, tage, id, daten().heute()).map(
    ({ titel, wochen }) =>
      h(
        'table',
        null,
        h('caption', { text: titel }),
        h(
          'thead',
          null,
          h(
            'tr',
            null,
            Tagwahl.WOCHENTAGE.map((text) => h('th', { scope: 'col', text })),
          ),
        ),
        h(
          'tbody',
          null,
          wochen.map((woche) =>
            h(
              'tr',
              null,
              woche.map((zelle) => tageszelle(aktId, zelle)),
            ),
          ),
        ),
      ),
  );
}

function tageszelle(aktId: string, zelle: Tagwahl.Zelle | null): HTMLElement {
  // An empty cell must still be drawn, or the days after it in the week would slip under the wrong
  // weekday.
  if (!zelle) return h('td');
  const { tag, datum, nr, art, id, gewaehlt, heute } = zelle;
  // Conditions that do not hold leave false behind, which the filter drops: an active, chosen day
  // that is not today gets "aktiv gewaehlt".
  const klassen = [art, gewaehlt && 'gewaehlt', heute && 'heute'].filter(Boolean).join(' ');
  // Only an active cell with a day behind it becomes a button; the others show their bare number
  // and cannot be chosen.
  if (art !== 'aktiv' || !id) return h('td', { class: klassen, text: tag });
  const knopf = h('button', {
    type: 'button',
    'aria-pressed': String(gewaehlt),
    'aria-label': `Tag ${nr}, ${Hilfen.datum(datum)}${heute ? ', heute' : ''}`,
    text: tag,
    onclick: () => tagWaehlen(aktId, datum),
  });
  return h('td', { class: klassen }, knopf);
}

function tagWaehlen(aktId: string, datum: string): Promise<void> {
  // The date must be stored before the redraw, which reads it from the map.
  tagWahl.set(aktId, datum);
  return zeigeAnOrt();
}
