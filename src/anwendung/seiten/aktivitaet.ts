/*
 * Shows a single trip, either as the cockpit or as a page of blocks. `seiteAktivitaet` reads the
 * logbook and decides between the page for a missing trip, the cockpit, a fresh start after days
 * have been filled in, and the ordinary page. For the last, `reiseLaden` does the waiting and
 * collects the results in one object. `reiseseite` then lays them out without waiting again, so a
 * block that needs data read beforehand gets it through that object.
 */
import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { besatzungBlock } from '../../aktivitaeten/seiten/besatzung/block.ts';
import { aktivitaetKopf } from '../../aktivitaeten/seiten/kopf.ts';
import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  KR_AKTIVITAETEN,
} from '../../aktivitaeten/seiten/krumen.ts';
import { pruefungBlock } from '../../aktivitaeten/seiten/pruefung/block.ts';
import { ruderBereich } from '../../aktivitaeten/seiten/wechsel/ruder.ts';
import { reisecheckKurzBlock } from '../../checks/seiten/kurzbloecke.ts';
import { fahrtTageNachtragen } from '../../cockpit/seiten/automatik.ts';
import {
  cockpitGewaehlt,
  cockpitVollbild,
  vielleichtUnterwegs,
} from '../../cockpit/seiten/cockpit.ts';
import { cockpitLaden } from '../../cockpit/seiten/laden.ts';
import { fahrtartenBlock } from '../../cockpit/seiten/seemannschaft/fahrtarten.ts';
import { block, knopfreihe, spalten } from '../../kern/seiten/bloecke.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { durchschnittBlock } from '../../komponenten/seiten/verbrauch.ts';
import { aktivitaetKostenBlock } from '../../kosten/seiten/bausteine.ts';
import { reisekasseKurzBlock } from '../../kosten/seiten/kasse/reisekasse.ts';
import type { LogbuchGeladen } from '../../logbuch/regeln/geladen.ts';
import type { Ereignisstand } from '../../logbuch/regeln/saetze.ts';
import { logbuchBlock } from '../../logbuch/seiten/block.ts';
import { mobKnopf } from '../../notfall/seiten/mob/knopf.ts';
import { mobWeiter } from '../../notfall/seiten/mob/lauf.ts';
import { reiseBlock } from '../../orte/seiten/besuche/bloecke.ts';
import { tagWaehler, tagWahlFuer } from '../../routen/seiten/etappen/tagwaehler.ts';
import { zusammenfassungBlock } from '../../routen/seiten/etappen/zusammenfassung.ts';
import { routeKurzBlock } from '../../routen/seiten/route/kurzblock.ts';

/** The hub of one trip, with a block of every subsystem that knows it; under way, the cockpit. */
export async function seiteAktivitaet(id: string): Promise<void> {
  // Left as a promise on purpose: the same reading goes to `logbuchLaden` and
  // `vielleichtUnterwegs` and is awaited only for `reiseLaden`, so one pass asks for the event
  // states once.
  const ereignisse = daten().ereignisStaende(id);
  const logbuch = await daten().logbuchLaden(id, ereignisse);
  if (!logbuch) return aktivitaetFehlt();
  const a = logbuch.aktivitaet;
  // The choice is tested first, so `vielleichtUnterwegs` is not asked when `cockpitGewaehlt`
  // already holds.
  if (cockpitGewaehlt(a) || (await vielleichtUnterwegs(a, ereignisse))) {
    return cockpitVollbild(await cockpitLaden(logbuch, MOB));
  }
  // `logbuch` and `ereignisse` were read before this call, so after a truthy answer the page
  // starts over and reads both again. The first falsy answer ends the recursion.
  if (await fahrtTageNachtragen(id)) return seiteAktivitaet(id);
  reiseseite(await reiseLaden(logbuch, await ereignisse), logbuch);
}

const MOB = { knopf: mobKnopf, fortsetzen: mobWeiter };

/**
 * Derived from the result of `reiseLaden`, so a field added there reaches `reiseseite` and
 * `kreuzenBlock` without a second declaration.
 */
type Reise = Awaited<ReturnType<typeof reiseLaden>>;

/** All that the blocks show, read side by side. Who needs the activity gets `a`, not its identifier. */
async function reiseLaden(logbuch: LogbuchGeladen, ereignisse: readonly Ereignisstand[]) {
  const a = logbuch.aktivitaet;
  const { id } = a.aktivitaet;
  // This and `etappen` are started but not awaited, because each serves twice: as a result of its
  // own and as input for the summary. An `await` here would make the other readings queue behind
  // it.
  const ausgewertet = daten().reiseAuswertung(a);
  const etappen = daten().etappenBasis(logbuch);
  // The names must keep the order of the array below. One rejection fails the whole page, except
  // for `fahrtarten`, whose failure turns into null. Without a basis, `reiseZusammenfassung` is
  // not called and `routen` stays undefined.
  const [pruefung, ruder, fahrt, auswertung, kosten, verbrauch, basis, zusammenfassung] =
    await Promise.all([
      daten().aktivitaetPruefung(a),
      ruderBereich(a),
      daten()
        .fahrtarten(a, ereignisse)
        .catch(() => null),
      ausgewertet,
      aktivitaetKostenBlock(a.fahrzeug.id, id),
      daten().aktivitaetVerbrauch(id, ereignisse),
      etappen,
      etappen.then((basis) => basis && daten().reiseZusammenfassung(basis, {}, ausgewertet)),
    ]);
  return {
    id,
    a,
    storniert: a.status === 'storniert',
    pruefung,
    ruder,
    fahrt,
    auswertung,
    kosten,
    verbrauch,
    routen: basis?.ansicht,
    zusammenfassung,
  };
}

function reiseseite(reise: Reise, logbuch: LogbuchGeladen): void {
  const { id, a, storniert } = reise;
  const name = a.aktuell.werte.bezeichnung;
  // One chosen day for the summary, the logbook and the kinds of trip, so that they agree. It may
  // be missing, hence the guards below.
  const wahl = tagWahlFuer(logbuch);
  // Under way the cockpit is the main action.
  const klasse = dauertAn(a, daten().heute()) ? 'knopf leise' : 'knopf';
  // The lists may hold false, null or undefined in place of a block. The history needs at least
  // two entries: with `verlauf.length` 1 its place holds false. A cancelled trip keeps its page
  // but loses the link for changing it.
  seite(
    name,
    [
      krumen([...KR_AKTIVITAETEN, [name]]),
      spalten(
        [
          aktivitaetKopf(a),
          zusammenfassungBlock(reise.zusammenfassung, a, wahl),
          logbuchBlock(logbuch, {
            reisetage: reise.zusammenfassung?.tage,
            tagWahl: wahl && { datum: wahl.datum, waehler: tagWaehler(id, wahl) },
            fahrtarten: fahrtartenBlock(id, reise.fahrt, storniert, wahl?.datum),
          }),
        ],
        [
          kreuzenBlock(reise),
          reise.pruefung && pruefungBlock(a, reise.pruefung),
          besatzungBlock(a),
          reise.ruder,
          reise.auswertung && reiseBlock(reise.auswertung, id, storniert),
          reise.routen && routeKurzBlock(reise.routen),
          reisecheckKurzBlock(id, storniert),
          reise.auswertung && reisekasseKurzBlock(reise.auswertung, id, storniert, a.fahrzeug.id),
          durchschnittBlock(reise.verbrauch),
          reise.kosten,
          a.verlauf.length > 1 && verlaufBlock(a.verlauf),
        ],
      ),
    ],
    leiste(
      verweis('Zur Liste', '#/aktivitaeten'),
      !storniert && verweis('Angaben ändern', aktivitaetAdresse(id, 'aendern'), klasse),
    ),
  );
}

/**
 * Gives null for a cancelled trip and for a vehicle whose `welt` is not `wasser`. When `verweis`
 * gives no link, no block is built around the gap.
 */
function kreuzenBlock({ id, a, storniert }: Reise): HTMLElement | null {
  if (storniert || a.fahrzeug.welt !== 'wasser') return null;
  const planen = verweis('Kreuzen planen', aktivitaetAdresse(id, 'cockpit/kreuzen'));
  return planen && block('Kreuzen', knopfreihe(planen));
}
