/*
 * Builds the page for one change of the responsible person and the box showing the check made at
 * that change. The page first loads the change with its activity and history, and only then the
 * logbook, because the logbook is asked for by the id of that activity. The day found there shapes
 * the crumbs, the link in the facts and the way back. Parts that do not apply are handed on as
 * false, null or undefined in place of a block. The box is built from its arguments alone and
 * loads nothing.
 */
import { verantwortlichenNameNach } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { jetztText } from '../../../aktivitaeten/regeln/anzeige.ts';
import { fett, link } from '../../../aktivitaeten/seiten/bausteine.ts';
import { aktivitaetKrume } from '../../../aktivitaeten/seiten/krumen.ts';
import { pruefkasten } from '../../../aktivitaeten/seiten/pruefung/befunde.ts';
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { absatz, hilfe, knopfreihe, kopfkarte } from '../../../kern/seiten/bloecke.ts';
import { bekannte, fakten } from '../../../kern/seiten/fakten.ts';
import { leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { istStorniert } from '../../regeln/absagen.ts';
import { WECHSEL_ART, type WechselPruefung } from '../../regeln/logbuch/index.ts';
import { herkunftZeilenAnsicht, nachtragHinweis, pruefChip, vermerk } from '../bausteine.ts';
import { logbuchKrumen, tagKrume, wechselAdresse } from '../krumen.ts';
import { gruendeAnsicht } from '../tag/pruefung.ts';

/** A change of the responsible person as the logbook has it. */
export async function seiteWechsel(id: string): Promise<void> {
  const geladen = await daten().wechselLaden(id);
  if (!geladen) return nichtGefunden('Wechsel nicht gefunden');
  const { wechsel, aktivitaet, verlauf } = geladen;
  const logbuch = await daten().logbuchLaden(aktivitaet.aktivitaet.id);
  // What was loaded with the change does not say which day it stands under, so the day is the
  // section whose events contain this id. Without a logbook or a match the page still appears,
  // only without its day.
  const tag = logbuch?.abschnitte.find(({ ereignisse }) =>
    ereignisse.some((zeile) => zeile.id === id),
  );
  // Crumb of a text and an address: it is spread into link() for the facts, and its [1] is the
  // target of 'Zurück'. Without a day the crumb of the activity takes that part.
  const zumTag = tag && tagKrume(tag);
  // Shown further down only where it differs from the present time, so a change that was never
  // moved does not give the same moment twice.
  const zuerst = aktivitaet.verantwortung.find((eintrag) => eintrag.id === id)?.abUrspruenglich;
  // Gives false for a cancelled activity, so the button row and the bar at the foot lose the link
  // together. The class is passed only for the bar.
  const aendern = (klasse?: string) =>
    !istStorniert(aktivitaet) && verweis('Angaben ändern', wechselAdresse(id, 'aendern'), klasse);
  seite(
    WECHSEL_ART,
    [
      logbuchKrumen(aktivitaet, zumTag ? [zumTag, [WECHSEL_ART]] : [[WECHSEL_ART]]),
      kopfkarte(
        'Automatisches Ereignis im Logbuch',
        WECHSEL_ART,
        wechsel.ausgeblendet &&
          vermerk(
            'Dieses Ereignis ist im Logbuch ausgeblendet. Die Verantwortung bleibt, wie sie ist.',
          ),
        wechsel.nachgetragenAm && nachtragHinweis(wechsel.nachgetragenAm),
        absatz(wechsel.text),
        wechselPruefungAnsicht(wechsel.pruefung, aktivitaet.fahrzeug.welt),
        fakten([
          ...bekannte(
            ['Zeitpunkt', jetztText(wechsel.ab)],
            ['Ursprünglicher Zeitpunkt', zuerst && zuerst !== wechsel.ab && jetztText(zuerst)],
            ['Tag', zumTag && link(...zumTag)],
            ['Aktivität', link(...aktivitaetKrume(aktivitaet))],
            ['Notiz', wechsel.notiz],
          ),
          ...herkunftZeilenAnsicht({ zeitHerkunft: wechsel.zeitHerkunft }),
        ]),
        hilfe(
          'Dieses Ereignis entsteht von selbst, wenn die Verantwortung wechselt. Du kannst den Zeitpunkt korrigieren. Der frühere Zeitpunkt bleibt im Verlauf. Wer wann verantwortlich war, folgt der Korrektur.',
        ),
        knopfreihe(aendern()),
      ),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(verweis('Zurück', (zumTag ?? aktivitaetKrume(aktivitaet))[1]), aendern('knopf')),
  );
}

export function wechselPruefungAnsicht(pruefung: WechselPruefung | null, welt: Welt): HTMLElement {
  // Null means that no check was stored with the change. A hint then stands in for the box, so the
  // caller gets an element either way.
  if (!pruefung) {
    return hilfe(
      'Bei diesem Wechsel ist keine Prüfung festgehalten (er wurde vor Version 2.0.14 eingetragen).',
    );
  }
  return pruefkasten(
    fett('Prüfung beim Wechsel'),
    absatz(
      fett(`Geprüft am ${jetztText(pruefung.geprueftAm)}: `),
      pruefChip(pruefung),
      `  ${pruefung.name} (${pruefung.rolleText})`,
    ),
    gruendeAnsicht(pruefung),
    pruefung.gebietHinweis && hilfe(pruefung.gebietHinweis),
    hilfe(
      `Die App weist nur hin und sperrt den Wechsel nicht. Das ist eine Hilfestellung und keine rechtliche Aussage. Die letzte Verantwortung hat ${verantwortlichenNameNach('der', welt)}.`,
    ),
  );
}
