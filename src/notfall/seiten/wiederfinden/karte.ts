/** The vehicle on a full-screen map, renewed as long as its device reports. */
import { ablage } from '../../../karte/seiten/ablage.ts';
import {
  aufbauen,
  bausteinLaden,
  type Kartenansicht,
} from '../../../karte/seiten/kartenansicht/index.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { warnzeile } from '../../../kern/seiten/bloecke.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { vollbildSeite } from '../../../kern/seiten/vollbildSeite.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Wachlage } from '../../daten/wache/position.ts';
import { uhr } from '../../regeln/mob/texte.ts';
import * as Wiederfinden from '../../regeln/wiederfinden/index.ts';
import { haltKnopf } from '../wache/bausteine.ts';
import { reiseAufKarte } from '../wache/ort.ts';
import { alarmBeenden } from './beenden.ts';
import { standortWeitergeben } from './weitergeben.ts';

/**
 * With paket known to be there, the map code can read track and position without null checks.
 */
type Lesbare = Wachlage & { readonly paket: Wiederfinden.Paket };

const TAKT_MS = 1000;
/**
 * Counted in ticks, not in milliseconds: 10 ticks of 1000 ms make one fetch every 10 seconds,
 * while the age in the text moves on each second.
 */
const HOLEN_JEDE = 10;

export function hatPaket(lage: Wachlage): lage is Lesbare {
  return lage.paket !== null;
}

export async function fahrzeugkarte(titel: string, erste: Lesbare): Promise<void> {
  let lage = erste;
  // The answer gives an age, so the moment of the report is reckoned back on this device's clock.
  // The age shown can then grow between two fetches.
  let gemeldetMs = Date.now() - lage.alterMs;
  const stand = h('p', { role: 'status' });
  const ort = h('p', { class: 'fund-ort' });
  const hinweis = h('p', { role: 'status' });
  const kurz = h('p', { class: 'fund-kurz', hidden: true });
  // Taken from the first situation only: the trip under the vehicle is loaded once, and later
  // fetches replace just the track and the position.
  const { aktId, art } = erste.paket;
  await bausteinLaden();
  const reise = await reiseAufKarte(aktId, art);
  // The callback reads lage when the button fires, so it ends the situation fetched last and not
  // the one the page was opened with.
  const beenden = haltKnopf(
    () => alarmBeenden(lage, beenden, sagen),
    true,
    (halt) => {
      kurz.hidden = halt === 'ruhe';
      kurz.textContent = kurz.hidden
        ? ''
        : 'Nochmal drücken und 5 Sekunden halten. Nicht wieder einschaltbar.';
    },
  );
  const knoepfe = [
    { text: 'Zurück', href: '#/auswahl' },
    { text: 'Standort weitergeben', beiTipp: () => standortWeitergeben(lage.paket.pos, sagen) },
    { element: beenden },
  ];
  const karte = aufbauen({
    ablage: ablage(),
    kd: { ...reise, weg: wegVon(lage.paket) },
    eingebettet: true,
    eingebettetKnoepfe: knoepfe,
    positionTitel: 'Fahrzeug',
    startZoom: 15,
    routeSeite: `#/aktivitaet/${enc(aktId)}/route`,
    gpsText: () => 'Position des Fahrzeugs wird gesucht …',
  });
  // Null when the map could not be built. The calls on the view are then skipped, while the texts
  // above it go on being renewed.
  const ansicht = 'fehler' in karte ? null : karte;
  zeichnen(ansicht);
  const element = h(
    'main',
    { class: 'fund' },
    h('div', { class: 'fund-kopf' }, stand, ort, hinweis, kurz),
    'fehler' in karte ? ohneKarte(karte.fehler) : karte.element,
  );
  vollbildSeite(titel, element);
  bildschirmHalten();
  ansicht?.start();
  const takt = setInterval(ticken, TAKT_MS);
  // Without this the timer would go on drawing and fetching after the page is left.
  beimVerlassen(() => {
    clearInterval(takt);
    ansicht?.zerstoeren();
  });

  // The timer is set before these two exist, which works because its first tick cannot run until
  // this function has finished.
  let ticks = 0;
  let holt = false;

  function ticken(): void {
    standZeichnen();
    // The counter rises during a fetch too. If a request is still open at tick 20, that turn is
    // dropped and the next try comes at tick 30.
    if (++ticks % HOLEN_JEDE === 0 && !holt) holen();
  }

  async function holen(): Promise<void> {
    holt = true;
    const antwort = await daten()
      .wacheLagen()
      .finally(() => {
        // Also reset when the request rejects, or no later tick would fetch again.
        holt = false;
      });
    // After a failed answer the old position stays and its age keeps growing. The page may also
    // have been left while the request was open.
    if (!antwort.ok || !element.isConnected) return;
    const neue = antwort.lagen.find(({ geraet }) => geraet === lage.geraet);
    if (!neue) {
      // Stops the age text as well as the fetching, so the last report stays as it was.
      clearInterval(takt);
      sagen('Die Wache wurde beendet. Es kommen keine neuen Positionen.');
      return;
    }
    // The alarm still runs but cannot be read this time, so the last readable situation is kept.
    if (!hatPaket(neue)) return;
    lage = neue;
    gemeldetMs = Date.now() - neue.alterMs;
    ansicht?.wegNeu(wegVon(neue.paket));
    zeichnen(ansicht);
  }

  function zeichnen(auf: Kartenansicht | null): void {
    const { pos } = lage.paket;
    standZeichnen();
    ort.textContent = Wiederfinden.koordinaten(pos);
    auf?.position({ ...pos, genauigkeit: pos.genauigkeit ?? null });
  }

  function standZeichnen(): void {
    // A clock that is set back would otherwise give a negative age.
    const alter = Math.max(0, Date.now() - gemeldetMs);
    // A fix without a time counts as old as its report, so the difference below is 0 and no extra
    // time is shown.
    const fixMs = lage.paket.pos.zeitMs ?? gemeldetMs;
    const stumm = alter > Wiederfinden.STUMM_MS;
    // Silence goes first. Only when the report itself is recent does an old fix get its own clock
    // time.
    const zusatz = stumm
      ? '. Keine neue Meldung: Das Gerät ist aus, ohne GPS oder ohne Internet.'
      : gemeldetMs - fixMs > Wiederfinden.STUMM_MS
        ? `. Die Position ist von ${uhr(fixMs)} Uhr.`
        : '';
    stand.classList.toggle('fehler', stumm);
    stand.textContent = `Letzte Meldung ${uhr(gemeldetMs)} Uhr (vor ${Wiederfinden.alterText(alter)})${zusatz}`;
  }

  function sagen(text: string): void {
    hinweis.textContent = text;
  }

  /** The map's bar carries the buttons, so without a map they need a place of their own. */
  function ohneKarte(fehler: string): HTMLElement {
    return h(
      'div',
      { class: 'fund-ohne-karte' },
      warnzeile('gefahr', fehler),
      h('a', { class: 'knopf leise', href: '#/auswahl', text: 'Zurück' }),
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: 'Standort weitergeben',
        onclick: () => standortWeitergeben(lage.paket.pos, sagen),
      }),
      beenden,
    );
  }
}

/**
 * The current position becomes the last point of the track, and milliseconds become whole seconds:
 * 1500 turns into 2. A position without a time counts as now.
 */
function wegVon({ spur, pos }: Wiederfinden.Paket) {
  const hier = [pos.breite, pos.laenge, pos.zeitMs ?? Date.now()] as const;
  const punkte = [...spur, hier].map(
    ([breite, laenge, ms]) => [breite, laenge, Math.round(ms / 1000), 0] as const,
  );
  return { punkte, verworfen: 0 };
}
