/*
 * Asks for the alarms of other devices and chooses the page by the answer: an error, the known
 * watches when no alarm came, the map for a readable alarm, or the reason why none can be read.
 * The request has a time limit. When that runs out, a waiting text is drawn, and the late answer
 * is parked in a module variable from which the page is drawn again without a second request.
 */
import { mitZeitgrenze } from '../../../kern/seiten/ablauf/zeitgrenze.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Wachlage } from '../../daten/wache/position.ts';
import {
  fernHinweis,
  haltKnopf,
  stilleAlarme,
  wachenKasten,
  wachenListe,
} from '../wache/bausteine.ts';
import { wiederfindenBannerWeg } from './banner.ts';
import { alarmBeenden } from './beenden.ts';
import { fahrzeugkarte, hatPaket } from './karte.ts';

type Antwort = Awaited<ReturnType<ReturnType<typeof daten>['wacheLagen']>>;

const TITEL = 'Fahrzeug wiederfinden';
const GEDULD_MS = 1000;

/**
 * Keyed by each possible grund, so a new one without a text does not compile.
 */
const GRUENDE: Readonly<Record<NonNullable<Wachlage['grund']>, string>> = {
  wort_fehlt:
    'Auf diesem Gerät ist kein Schlüsselwort gespeichert. Gib im Konto dasselbe Wort ein wie auf dem Gerät im Fahrzeug.',
  wort_anders:
    'Das Schlüsselwort auf diesem Gerät weicht von dem auf dem Gerät im Fahrzeug ab. Vergleiche im Konto auf beiden Geräten das Prüfzeichen.',
  schluessel_fehlt:
    'Das Schlüsselwort ist gespeichert, aber die Anmeldung auf diesem Gerät ist unvollständig. Melde dich im Konto neu an und gib das Wort wieder ein.',
  unlesbar: 'Die Meldung lässt sich nicht lesen. Lade auf beiden Geräten die neueste Version.',
};

const ALARM = 'Ein anderes Gerät meldet einen Wache-Alarm.';
const OHNE_POSITION = [
  ALARM,
  'Es sendet keine Position. Dafür braucht es Internet, GPS und im Konto ein Schlüsselwort.',
];
const KEIN_ALARM = [
  'Zurzeit meldet kein anderes Gerät einen Wache-Alarm.',
  'Nach einem Alarm dauert es bis zu 30 Sekunden, bis die erste Position da ist.',
];

/**
 * Filled only for the redraw in ohneAntwort and emptied after it, so that the next visit asks
 * anew.
 */
let spaeteAntwort: Antwort | null = null;

/** Where a vehicle is whose watch has raised an alarm on another device. */
export async function seiteWiederfinden(): Promise<void> {
  wiederfindenBannerWeg();
  const frage = spaeteAntwort ? Promise.resolve(spaeteAntwort) : daten().wacheLagen();
  const antwort = await mitZeitgrenze(frage, GEDULD_MS);
  if (!antwort) return ohneAntwort(frage);
  if (!antwort.ok) {
    // Compared with false itself: an answer that leaves konto out, as for a failed network, gets
    // no link to the account.
    const anmelden = antwort.konto === false && knopfreihe(verweis('Zum Konto', '#/konto'));
    return einfach(absatz(antwort.fehler), anmelden, nochmal());
  }
  const [erste] = antwort.lagen;
  if (!erste) {
    const wachen = await wachenListe();
    // If there are any, the box shows just these; otherwise it shows the whole list of watches.
    const stille = stilleAlarme(wachen);
    return einfach(
      (stille.length > 0 ? OHNE_POSITION : KEIN_ALARM).map((text) => absatz(text)),
      wachenKasten(stille.length > 0 ? stille : wachen),
      nochmal(),
    );
  }
  // The first alarm with a paket wins, even when an unreadable one stands before it in the list.
  const lesbare = antwort.lagen.find(hatPaket);
  if (lesbare) return fahrzeugkarte(TITEL, lesbare);
  const beenden = haltKnopf(() => alarmBeenden(erste, beenden, (text) => alert(text)));
  // Without a grund the text for unlesbar is shown.
  einfach(
    absatz(ALARM),
    absatz(GRUENDE[erste.grund ?? 'unlesbar']),
    knopfreihe(verweis('Zum Konto', '#/konto'), beenden),
    fernHinweis(),
  );
}

/** A network that hangs holds nobody up here, and its answer shows as soon as it comes. */
function ohneAntwort(frage: Promise<Antwort>): void {
  const warten = absatz('Wird geladen …');
  einfach(warten);
  frage.then(async (antwort) => {
    // Whoever has gone to another page meanwhile must not have it redrawn by the late answer.
    if (!warten.isConnected) return;
    spaeteAntwort = antwort;
    await zeige().finally(() => {
      spaeteAntwort = null;
    });
  });
}

function einfach(...inhalt: Kind[]): void {
  seite(
    TITEL,
    [h('h1', { text: TITEL }), inhalt],
    leiste(verweis('Zurück', '#/auswahl', 'knopf leise')),
  );
}

function nochmal(): HTMLElement | null {
  return knopfreihe(aktionsknopf('Noch einmal prüfen', 'knopf', () => zeige()));
}
