/** The head and the events of the page of a day. */
import { verantwortlichenName } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { jetztText, zeitraumText } from '../../../aktivitaeten/regeln/anzeige.ts';
import { link } from '../../../aktivitaeten/seiten/bausteine.ts';
import { aktivitaetKrume } from '../../../aktivitaeten/seiten/krumen.ts';
import { block, hilfe, knopfreihe, kopfkarte } from '../../../kern/seiten/bloecke.ts';
import { bekannte, fakten } from '../../../kern/seiten/fakten.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { istStorniert } from '../../regeln/absagen.ts';
import type { TagGeladen } from '../../regeln/geladen.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';
import type { Reisetag } from '../../regeln/tagtexte.ts';
import { artenVerwalten, vermerk } from '../bausteine.ts';
import { tagAdresse } from '../krumen.ts';
import { tagesZeilen } from '../zeilen.ts';

/**
 * A stored place text is shown only where the travel day has no place of its own. `Von` and `Nach`
 * are decided separately: with a `start` but no `ziel`, the pair for `Von` holds false while
 * `Nach` still carries the typed text. Without `reisetag` both texts are passed on.
 */
export function tagKopf({ abschnitt, aktivitaet }: TagGeladen, reisetag?: Reisetag): HTMLElement {
  const { objekt, aktuell, verantwortlicher, tagesbeginn } = abschnitt;
  const { werte } = aktuell;
  // Only the wording depends on whether the day already has a closing entry. Both wordings lead to
  // the same address, `abschluss`, so adding and changing share one page.
  const abschluss = Logbuch.hatAbschluss(werte) ? 'Tagesabschluss ändern' : 'Tagesabschluss';
  // The notice about the period quotes the values of the activity, not those of the day. The
  // buttons depend on the activity alone: once it is cancelled they are left out, while a hidden
  // day keeps them.
  return kopfkarte(
    'Tag im Logbuch',
    Logbuch.tagText(werte),
    abschnitt.ausgeblendet && vermerk('Dieser Tag ist ausgeblendet. Er ist nicht gelöscht.'),
    abschnitt.ausserhalb &&
      vermerk(
        `Dieser Tag liegt außerhalb des Zeitraums der Aktivität (${zeitraumText(aktivitaet.aktuell.werte)}).`,
      ),
    fakten(
      bekannte(
        ['Aktivität', link(...aktivitaetKrume(aktivitaet))],
        ['Beginn', werte.beginnZeit && `${werte.beginnZeit} Uhr`],
        ['Ende', werte.endeZeit && `${werte.endeZeit} Uhr`],
        ['Von', !reisetag?.start && werte.von],
        ['Nach', !reisetag?.ziel && werte.nach],
        [
          `${verantwortlichenName(aktivitaet.fahrzeug.welt)} zum Tagesbeginn`,
          verantwortlicher && `${verantwortlicher.name} (ab ${jetztText(tagesbeginn)})`,
        ],
        ['Notiz', werte.notiz],
        ['Tatsächliches Ziel', werte.zielTatsaechlich],
        ['Notiz zum Tagesabschluss', werte.abschlussNotiz],
      ),
    ),
    !istStorniert(aktivitaet) &&
      knopfreihe(
        verweis('Angaben ändern', tagAdresse(objekt.id, 'aendern')),
        verweis(abschluss, tagAdresse(objekt.id, 'abschluss')),
      ),
  );
}

/**
 * Cancelling the activity removes the two entry buttons together with the help text that explains
 * one of them. The list of the day and the link from `artenVerwalten` stay, so a cancelled
 * activity can still be read here.
 */
export function ereignisseBlock({ abschnitt, aktivitaet }: TagGeladen): HTMLElement {
  const { id } = abschnitt.objekt;
  return block(
    'Ereignisse',
    tagesZeilen(abschnitt, 'Noch kein Ereignis an diesem Tag.'),
    !istStorniert(aktivitaet) && [
      knopfreihe(
        verweis('Ereignis eintragen', tagAdresse(id, 'ereignis/neu')),
        verweis('Nachtragen', tagAdresse(id, 'nachtragen')),
      ),
      hilfe(
        'Nachtragen: Du trägst ein Ereignis später mit dem echten Zeitpunkt ein. Es steht dann als „nachgetragen am …“ da. Ein Wechsel des Verantwortlichen kommt von selbst dazu.',
      ),
    ],
    artenVerwalten('log-nebenweg'),
  );
}
