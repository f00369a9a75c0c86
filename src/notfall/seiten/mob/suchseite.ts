/** The page that leads back to a person in the water. It goes on whatever fails around it. */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { type Einstellungen, MOB_NAME } from '../../../cockpit/regeln/segeln/index.ts';
import { manoeverMessung } from '../../../cockpit/seiten/seemannschaft/manoever/lauf.ts';
import { ablage } from '../../../karte/seiten/ablage.ts';
import { bausteinLaden, mobKarte } from '../../../karte/seiten/kartenansicht/index.ts';
import { beimVerlassen, zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { frischePosition, gpsFix, gpsHorchen } from '../../../kern/seiten/geraet/position.ts';
import * as Vollbild from '../../../kern/seiten/geraet/vollbild.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { vollbildSeite } from '../../../kern/seiten/vollbildSeite.ts';
import { daten, jetztMs, meldungAbholen } from '../../../kern/seiten/zustand.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import * as Mob from '../../regeln/mob/index.ts';
import { erzeugen } from '../mobAnsicht/blaetter.ts';
import { berichtAdresse } from './adresse.ts';
import { anzeigeBauen } from './anzeige.ts';
import { bootsposition, bootspositionGleich } from './boot.ts';
import { mobFortsetzen, mobLauf } from './lauf.ts';
import { mobMeldeText } from './meldung.ts';
import { meldungsfeld } from './meldungsfeld.ts';
import { rutschenZaehlt } from './rutschen.ts';
import { suchfall } from './suchfall.ts';
import { vonHandBauen } from './vonHand.ts';

/**
 * Loads a case, builds its search page once and then redraws that page for as long as it stays
 * open. After the checks, mobSeite hands the loaded case to suchseite, which wires the case logic,
 * display, sheets and map around one shared reader of the newest values. Sightings, GPS and the
 * one-second timer lead back to zeichnen, which reads those values afresh. What was fixed when the
 * page was built, such as whether there is a map, changes only by building the page again.
 */
const TAKT_MS = 1000;
/** The search begins without a map rather than late. */
const KARTE_MS = 1000;
/**
 * Counted in ticks of TAKT_MS: 5 ticks of 1000 ms mean a fresh read every 5 seconds.
 */
const NEU_LESEN_TAKTE = 5;

export async function mobSeite(aktivitaetId: string, ereignisId: string): Promise<void> {
  // All four run side by side, so the wait is that of the slowest. The result of the race is not
  // kept: it only holds the page back until the map module is there or KARTE_MS has passed.
  const [fall, regel, wegAlt] = await Promise.all([
    daten().ereigniskernLaden(ereignisId),
    daten().segelEinstellungen(),
    daten().mobWegLesen(ereignisId),
    Promise.race([bausteinLaden(), new Promise((weiter) => setTimeout(weiter, KARTE_MS))]),
  ]);
  // The entry must also belong to the activity in the address, otherwise the tab choice and the
  // links would point to a different one.
  if (!fall?.aktivitaet || fall.ereignis.aktivitaetId !== aktivitaetId) {
    return nichtGefunden('Eintrag nicht gefunden');
  }
  Vollbild.an();
  reiterWahl.set(aktivitaetId, 'cockpit');
  suchseite(fall, regel, wegAlt);
  // An ended case can still be opened and read, but it neither keeps the screen on nor resumes the
  // run.
  if (!Mob.laeuft(fall.aktuell.werte)) return;
  // Also for somebody who went swimming from a boat at anchor, and on a device that does not record.
  bildschirmHalten();
  // The page already stands by now, so a failure here must not take it away.
  mobFortsetzen(aktivitaetId, ereignisId).catch(() => {});
}

function suchseite(
  fall: Ereigniskern,
  regel: Einstellungen,
  wegAlt: readonly Mob.MobPunkt[],
): void {
  const { id, aktivitaetId } = fall.ereignis;
  const titel = fall.art?.name ?? MOB_NAME;
  const beginn = fall.aktuell.werte;
  // Both are fixed at build time. The present state comes from Mob.laeuft(werte()), and the
  // difference between the two shows that the case ended while the page was open.
  const [offen, uebung] = [Mob.laeuft(beginn), Mob.istUebung(beginn)];
  // Decides for the life of this page whether there is a map. A position that arrives later needs
  // a new page, see karteNachholen.
  const hatPos = Mob.hatOrt(Mob.personStelle(beginn));

  let baut = false;

  const blatt = h('section', { role: 'dialog', hidden: true });
  const blattRahmen = stumm(h('div', { class: 'mob-blatt' }, blatt));
  const mitte = stumm(h('div', { class: 'mob-mitte' }));
  const feld = meldungsfeld(() => (blatt.hidden ? mitte : blattRahmen));
  const { melden } = feld;
  // zeichnen can be passed on here because it is hoisted, but it reads constants set further down,
  // such as qrKnopf and blaetter. It must not be called before those exist.
  const suche = suchfall(fall, { melden, zeichnen });
  const { werte, neuLesen, versuchen } = suche;
  // A dragged marker is stored as a sighting without an accuracy. The true marks it as dragged, so
  // success brings no message, while a failure is still told on the page.
  const karte = hatPos
    ? mobKarte({
        ablage: ablage(),
        beiGezogen: versuchen((ort) => suche.gesichtet({ ...ort, genauigkeit: null }, true)),
      })
    : null;
  const anzeige = anzeigeBauen({ werte, titel, hatPos });
  const blaetter = erzeugen({ blatt, ereignisId: id, melden, neuLesen, werte });
  const qrKnopf = h('button', {
    type: 'button',
    class: 'taste',
    text: 'QR-Code',
    'aria-label': 'QR-Code mit den Notrufdaten zeigen',
    onclick: blaetter.qr,
  });
  const vonHand = offen && hatPos ? vonHandBauen({ id, regel, werte, melden, neuLesen }) : null;

  mitte.append(
    karte
      ? h('div', { class: 'kv-rahmen' }, karte.element)
      : h('p', {
          class: 'mob-ohne-karte',
          text: 'Beim Antippen gab es keine GPS-Position. Deshalb gibt es keine Karte.',
        }),
    ...(vonHand ? [vonHand.element] : []),
  );
  const seite = h(
    'main',
    { class: 'mob' },
    stumm(anzeige.kopf),
    mitte,
    stumm(
      h(
        'div',
        { class: 'mob-unten' },
        h(
          'div',
          { class: 'mob-lage' },
          h('div', { class: 'mob-info' }, anzeige.info, vonHand?.knopf),
        ),
        h('div', { class: 'mob-knoepfe' }, h('div', { class: 'mob-tasten' }, tasten())),
      ),
    ),
    blattRahmen,
  );

  rutschenZaehlt(seite);
  gpsHorchen(zeichnen);
  taktStarten();
  vollbildSeite(titel, seite);
  karte?.start();
  melden(meldungAbholen());
  zeichnen();

  function zeichnen(): void {
    const w = werte();
    // A code scanned now would raise an alarm for a case that is over.
    qrKnopf.hidden = !Mob.laeuft(w);
    blaetter.folgen();
    const boot = frischePosition();
    // Without a fix 0 stands in, so the age becomes the whole clock value and does not pass for a
    // fresh one.
    const alterMs = jetztMs() - (gpsFix?.zeitMs ?? 0);
    const kurs = manoeverMessung().kurs ?? null;
    // The display comes before the early return, so that it is kept up to date even when there is
    // no map to draw.
    const bereich = anzeige.zeichnen({ boot, alterMs, kurs, regel });
    const [anfang, person] = [Mob.unfallort(w), Mob.personStelle(w)];
    if (!karte || !bereich || !Mob.hatOrt(person)) return;
    // The start falls back to the person's spot if it has no place of its own. The live track is
    // used only if the current run belongs to this case; otherwise the one loaded at opening
    // stays.
    karte.zeichnen({
      anfang: Mob.hatOrt(anfang) ? anfang : person,
      person,
      gesichtet: Mob.sichtungen(w).length > 0,
      boot,
      weg: mobLauf?.id === id ? mobLauf.punkte : wegAlt,
      bereich,
      offen: Mob.laeuft(w),
    });
  }

  function taktStarten(): void {
    let takte = 0;
    let gemeldet: string | null = null;
    const timer = setInterval(() => {
      takte++;
      const laeuft = Mob.laeuft(werte());
      if (offen && !laeuft) {
        // Called on every tick after the end, so that a page held back by an open sheet moves on
        // once that is closed. Without vonHand the comparison is undefined === false, which does
        // not count as busy.
        suche.anderswoBeendet(!blatt.hidden || vonHand?.element.hidden === false);
      }
      // A sheet is being read out into the radio, or filled in: the news waits for its end.
      if (laeuft && blatt.hidden && feld.frei() && mobMeldeText && mobMeldeText !== gemeldet) {
        // Noted only when it is really told: a text held back by an open sheet is tried again next
        // tick, and the same text is not repeated every second.
        gemeldet = mobMeldeText;
        melden(mobMeldeText);
      }
      // neuLesen draws by itself, so the other branch draws only on the remaining ticks. At 5, 10
      // and 15 it reads; if that fails, the old values are drawn, so ages and distances keep
      // moving.
      if (laeuft && takte % NEU_LESEN_TAKTE === 0) neuLesen().catch(zeichnen);
      else zeichnen();
      if (!hatPos && blatt.hidden && Mob.hatOrt(Mob.personStelle(werte()))) karteNachholen();
    }, TAKT_MS);
    beimVerlassen(() => {
      clearInterval(timer);
      feld.aufhoeren();
      karte?.zerstoeren();
    });
  }

  /** The first fix since the press has come, and with it a page that leads back. */
  function karteNachholen(): void {
    // The timer asks again every second until the new page is there. Without this guard, a slow
    // build would be started several times over.
    if (baut) return;
    baut = true;
    zeige()
      .catch(() => {})
      .finally(() => {
        // Released after a failure too, so the next tick can try again.
        baut = false;
      });
  }

  function tasten() {
    const knopf = (text: string, klasse: string, aktion: () => unknown) =>
      h('button', { type: 'button', class: klasse, text, onclick: aktion });
    const ende = uebung ? 'Übung beendet' : 'Person geborgen';
    // A condition that fails leaves false or null in the list. An ended case keeps the details,
    // the report, the way back and, with a position, the map buttons.
    return [
      offen &&
        aktionsknopf(
          'Person gesichtet',
          'taste',
          versuchen(async () => suche.gesichtet(await bootspositionGleich())),
        ),
      offen && knopf(ende, 'taste', () => beenden(false)),
      offen && knopf('Notruf', 'taste notfall', blaetter.notruf),
      offen && qrKnopf,
      offen && knopf('Checkliste', 'taste', blaetter.checkliste),
      knopf('Angaben', 'taste', blaetter.angaben),
      verweis('Bericht', berichtAdresse(id), 'taste'),
      offen && !uebung && knopf('War nur eine Übung', 'taste leise', () => beenden(true)),
      karte && knopf('Boot und Person', 'taste leise', karte.nah),
      karte && knopf('Suchbereich zeigen', 'taste leise', karte.alles),
      verweis('Zurück zum Cockpit', aktivitaetAdresse(aktivitaetId), 'taste leise'),
    ];
  }

  /** The moment of the first tap counts, however long the question stays open. */
  function beenden(alsUebung: boolean): void {
    const tipp = { ms: jetztMs(), position: bootsposition() };
    // The wording follows either sign of a drill, but only alsUebung is passed on below. A case
    // that is a drill already ends through the first button with false.
    const [frage, ja] =
      alsUebung || uebung
        ? ['Übung wirklich beenden?', 'Ja, Übung beenden']
        : ['Ist die Person wirklich wieder an Bord?', 'Ja, Person ist an Bord'];
    // The tap is held in the closure: tapped at 10:00:00 and confirmed 20 seconds later, the case
    // still ends at 10:00:00.
    blaetter.fragen(
      frage,
      ja,
      versuchen(() => suche.beenden(tipp, alsUebung)),
    );
  }
}

/** The host page is a live region. Of all that changes every second only the message is to be read out. */
function stumm(element: HTMLElement): HTMLElement {
  // Hands back the same element, so the call can wrap it in place while the page is put together.
  element.setAttribute('aria-live', 'off');
  return element;
}
