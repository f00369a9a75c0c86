/*
 * Reads the activity, the stored watch and what is known of device and account, and builds from
 * them a running watch, a start form or the note that the vehicle is moving. The shared `wache`
 * holds the watch that this device runs, while the stored one may belong to another device;
 * comparing `waechter` with the own id decides which controls appear. Starting replaces the shared
 * watch, stores it and then lets the run go on. Later news redraws the page if the watch itself
 * has changed and no form is open.
 */
import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  KR_AKTIVITAETEN,
} from '../../../aktivitaeten/seiten/krumen.ts';
import { wachhindernis } from '../../../cockpit/seiten/live/wache.ts';
import { liveZeichnen } from '../../../cockpit/seiten/live/zeichnen.ts';
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { formularOffen } from '../../../kern/seiten/ablauf/eingabe.ts';
import { beiNeuem, zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  fehlerzeile,
  hilfe,
  klappe,
  knopfreihe,
  warnzeile,
} from '../../../kern/seiten/bloecke.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { gpsStarten } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import {
  fernHinweis,
  haltKnopf,
  wacheAkkuWarnung,
  wacheOhneOrtText,
  wacheSeitText,
} from './bausteine.ts';
import { wacheBeenden } from './enden.ts';
import { fernlage, wacheLage } from './lage.ts';
import { fortsetzen, wacheAbloesen, wacheTakt } from './lauf.ts';
import { lebenszeichenBald } from './lebenszeichen.ts';
import { wachmitte } from './mitte.ts';
import { nachrichtenBlock, namenBlock } from './nachrichten.ts';
import { wacheOrtKarte } from './ort.ts';
import { anderenFensternSagen, wacheSichern } from './sichern.ts';
import { type Textzeile, wache } from './stand.ts';
import { STARTTITEL, startformular, startknopf, type Wachstart } from './startformular.ts';
import { STILL } from './texte.ts';
import { wacheNochmalUebertragen, wacheUebertragen } from './uebertragung.ts';

/** Where a watch starts, and where every device of the account sees it. */
export async function seiteWache(id: string): Promise<void> {
  reiterWahl.set(id, 'cockpit');
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  // Kept from before the reads, so that a watch begun, changed or ended while they run is noticed
  // below.
  const vorher = wache.dok;
  const [status, gespeichert, geraetId, push, geraetName, namen] = await Promise.all([
    daten().fahrzeugStatus(a.fahrzeug.id),
    daten().wacheDokument(id),
    daten().geraetKennung(),
    daten().pushStatus(),
    daten().geraetNameLesen(),
    daten().wacheNamen(id),
  ]);
  const titel = a.aktuell.werte.bezeichnung;
  wache.geraetId = geraetId;
  const mein = gespeichert?.waechter === geraetId;
  // Follows the stored document without a redraw. The distant view reads it through a function,
  // and so gets figures newer than those the page was built with.
  let neuestes = gespeichert;
  // One that has lost its centre guards nothing here, and the next can begin.
  const dok = mein && !Wache.hatMitte(gespeichert) ? null : gespeichert;
  // One that has ended while the page was read must not go on.
  const ruht = wache.dok === vorher && wache.dok?.seit !== dok?.seit;
  // Takes up a stored watch again, for example after a reload. With nothing in `wache` and a
  // stored `seit` of 1000 the run goes on from the document; if the run already has `seit` 1000,
  // it is left alone, because its state may be newer than the stored one.
  if (dok?.an && mein && ruht && Wache.hatMitte(dok)) fortsetzen(dok);
  gpsStarten();
  // Without a known status the page offers 'standort'. With one, an empty answer from artFuer
  // means that no watch can be started now.
  const art =
    status.ok && status.hatStatus
      ? Wache.artFuer(status.welt, status.stand.wirksam ?? '')
      : 'standort';
  const name = namenBlock(geraetName, nameGeaendert);
  const karte = dok?.an && Wache.hatMitte(dok) ? wacheOrtKarte(dok, id) : null;
  const starten = (neu: Wache.Bewacht<Wache.Wachstand>) => wacheStarten(id, neu, name.eingabe);
  // False at once without an account, otherwise a promise that gives true when no messages are
  // possible. The page does not wait for it.
  const stumm =
    push.konto &&
    daten()
      .nachrichtenMoeglich()
      .then((ja) => !ja);
  // A function, so that a form is built just where it is shown.
  const neue = () => art && startformular(art, { konto: push.konto, stumm }, starten);
  seite(
    'Wache',
    [
      krumen([...KR_AKTIVITAETEN, [titel, aktivitaetAdresse(id)], ['Wache']]),
      dok?.an
        ? [
            laufende(dok, id, namen?.fahrzeug || titel, {
              fernlage: () => fernlage(() => neuestes ?? dok),
              karte: karte?.element,
              neuSetzen: mein && art && neuSetzen(dok, art, starten),
            }),
            !mein && art && hierStarten(dok, neue),
          ]
        : art
          ? [h('h1', { text: STARTTITEL[art] }), neue()]
          : unterwegs(),
      name.element,
      nachrichtenBlock(push, stumm),
    ],
    leiste(verweis('Zurück zum Cockpit', aktivitaetAdresse(id))),
  );
  // Only now is the box in the page; start gives up on an element that is not connected.
  karte?.start();
  if (push.konto) wacheNochmalUebertragen();
  beiNeuem(async () => {
    const angekommen = await daten().wacheDokument(id);
    // The comparison is with the watch as drawn, so a change that was held back by an open form
    // still counts at the next news. Until then `neuestes` stays as it was too.
    const anders = wachstand(angekommen) !== wachstand(gespeichert);
    if (anders && !formularOffen()) return zeigeAnOrt();
    if (!anders && angekommen) neuestes = angekommen;
  });
}

/** All of a watch that changes its page, and not only a figure on it. */
function wachstand(dok: Wache.Wachdokument | null): string {
  // An ended watch and a missing one look the same here, so going from one to the other redraws
  // nothing.
  if (!dok?.an) return '';
  const { seit, waechter, wachepos, alarm } = dok;
  // A newer `letzterPunktMs` gives the same string, but silencing the alarm gives another, because
  // `quittiert` is part of it.
  return JSON.stringify([seit, waechter, wachepos, alarm?.zeitMs, alarm?.quittiert]);
}

/**
 * Serves both sides of a watch. The guarding device gets its live lines and its own end button,
 * any other one the distant view and the remote end. Entries that are false or undefined stand for
 * parts that do not apply.
 */
function laufende(
  dok: Wache.Wachdokument,
  aktId: string,
  name: string,
  teile: { fernlage: () => Kind; karte: HTMLElement | undefined; neuSetzen: Kind },
): Kind[] {
  const mein = dok.waechter === wache.geraetId;
  const { alarm, ueberwachen } = dok;
  const still = Wache.istStill(dok);
  // First of all, also on a phone that lies on its side.
  const lage = mein && Wache.hatMitte(dok) ? wacheLage(dok) : null;
  const wer = mein ? 'dieses Gerät wacht' : `es wacht: ${dok.geraetName || 'ein anderes Gerät'}`;
  const werWacht = h('span');
  // Begins as false, so the first drawing never counts as a loss. Only the change from guarding to
  // not guarding redraws the page, and an open form holds that back.
  let wacht = false;
  liveZeichnen(() => {
    const vorher = wacht;
    wacht = !wachhindernis(dok, mein);
    textSetzen(werWacht, wacht ? ` · ${wer}` : '');
    // „Die Wache läuft.“ may still stand above.
    if (vorher && !wacht && !formularOffen()) zeigeAnOrt().catch(() => {});
  });
  return [
    h('h1', { text: dok.art === 'anker' ? 'Ankerwache' : 'Standortwache' }),
    lage?.abstand,
    mein && [wacheAkkuWarnung(), textzeile('waechter', 'alert'), textzeile('schlaf', 'alert')],
    absatz(h('strong', { text: name }), !still && werWacht),
    still && [warnzeile('gefahr', STILL), teile.neuSetzen],
    absatz(wacheSeitText(dok.seit)),
    mein ? lage?.bild : !still && teile.fernlage(),
    teile.karte ?? hilfe(wacheOhneOrtText()),
    mein && [
      textzeile('abgleich'),
      ueberwachen && textzeile('leben'),
      ueberwachen && Huelle.istHuelle() && textzeile('strom'),
      textzeile('lage'),
    ],
    !mein && knopfreihe(verweis('Fahrzeug auf der Karte zeigen (nach Alarm)', '#/wiederfinden')),
    alarm && warnzeile('gefahr', `Alarm ausgelöst: ${alarm.abstand} m vom Mittelpunkt.`),
    mein && !still && hilfe(OHNE_INTERNET + (Huelle.istHuelle() ? '' : IM_BROWSER)),
    mein
      ? knopfreihe(aktionsknopf('Wache beenden', 'knopf leise', () => wacheBeenden('hier')))
      : ausDerFerne(dok, aktId),
  ];
}

/**
 * The space at the end separates it from IM_BROWSER, which is appended outside the shell.
 */
const OHNE_INTERNET = 'Die Wache läuft mit dem GPS dieses Geräts und braucht kein Internet. ';
const IM_BROWSER =
  'Im Browser muss der Bildschirm an und die App offen bleiben; sicherer ist die Android-Hülle.';

/** Where the vehicle lies now, and otherwise as before. */
function neuSetzen(
  { radius, ton, ueberwachen }: Wache.Wachdokument,
  art: Wache.Wachart,
  starten: Wachstart,
): Kind {
  // The centre is taken when the button is pressed, not when the page is built. Radius, tone and
  // `ueberwachen` carry over from the old watch.
  const { fehler, knopf } = startknopf('Wache hier neu setzen', starten, () =>
    Wache.neu(art, wachmitte(radius), radius, { ton, ueberwachen }),
  );
  return [fehler, knopfreihe(knopf)];
}

/**
 * A device that is lost, or whose browser has forgotten all, would keep every other one from guarding
 * the vehicle, and so would one that has been silenced. One that is still there watches on.
 */
function hierStarten(dok: Wache.Wachdokument, neue: () => Kind): Kind {
  // A silent watch gets the form without further explanation. One that is not silent gets it only
  // without `ueberwachen`, and then with a hint before it.
  if (Wache.istStill(dok)) return klappe('Wache auf diesem Gerät neu setzen', neue());
  return !dok.ueberwachen && klappe(WEG, hilfe(HIER_WEITER), neue());
}

const WEG = 'Das Wachgerät gibt es nicht mehr?';
const HIER_WEITER =
  'Auf einem neuen Gerät, oder nach dem Leeren von Cache und Cookies, startest du die Wache hier neu.';

function ausDerFerne(dok: Wache.Wachdokument, aktId: string): Kind[] {
  const fehler = fehlerzeile();
  const beenden = async () => {
    // Clears the message of an earlier try, which would otherwise stand there while the next one
    // runs.
    fehler.textContent = '';
    const ergebnis = await daten().wacheFernBeendenMelden(dok, null, aktId);
    if (ergebnis.ok) await meldenUndGehen(fehler, ergebnis.text, location.hash);
    else fehler.textContent = ergebnis.fehler;
  };
  return [knopfreihe(haltKnopf(beenden)), fernHinweis(), fehler];
}

function unterwegs(): Kind[] {
  return [
    h('h1', { text: 'Wache' }),
    absatz(
      'Eine Wache gibt es nur, wenn das Fahrzeug steht: bei „Stillstand“, „Festgemacht“ oder „Vor Anker“. Jetzt ist es in Fahrt.',
    ),
  ];
}

/**
 * The old watch is relieved before the shared one is overwritten, and the new one is stored before
 * the run goes on. A rejection on the way reaches the start button, which shows its message.
 */
async function wacheStarten(
  aktId: string,
  neu: Wache.Bewacht<Wache.Wachstand>,
  name: HTMLInputElement,
): Promise<void> {
  const waechter = await daten().geraetKennung();
  // The watch carries the name itself, and begins on a full device too.
  const geraetName = await daten()
    .geraetNameSetzen(name.value)
    .catch(() => name.value.trim());
  const unbewacht = await unbewachte(await wacheAbloesen(), aktId);
  const dok = { ...neu, id: Wache.id(aktId), waechter, ...(geraetName && { geraetName }) };
  // From here on late answers for the old watch fall through, because nochDieselbe compares their
  // `seit` with this one.
  wache.dok = dok;
  if (!dok.ueberwachen) daten().wacheLebenEnde(waechter, dok.seit);
  // Without `neue` a stored `seit` of 2000 would beat a new one of 1000 from the same device: the
  // new watch would count as ended and not be stored.
  await wacheSichern({ neue: true });
  // The message carries no content, so the other windows have to find the new watch in the store
  // already.
  anderenFensternSagen();
  fortsetzen(dok);
  wacheUebertragen();
  await meldenUndGehen(name, ['Die Wache läuft.', ...unbewacht].join(' '), location.hash);
}

/** Whoever goes ashore with the only device must know what he has left alone. */
async function unbewachte(aktIds: readonly string[], neue: string): Promise<string[]> {
  const fahrzeug = async (aktId: string) => (await daten().aktivitaetLaden(aktId))?.fahrzeug.id;
  // Vehicles are compared, not activities: a vehicle that is now watched under another activity
  // has not been left alone. An activity that can no longer be loaded has no vehicle to match and
  // still gives a warning.
  const hier = await fahrzeug(neue);
  const texte = aktIds.map(async (aktId) => {
    if ((await fahrzeug(aktId)) === hier) return [];
    const name = (await daten().wacheNamen(aktId))?.fahrzeug;
    return [`„${name || 'Das andere Fahrzeug'}“ wird nicht mehr bewacht.`];
  });
  // Each activity gives a list of one sentence or none, and flat drops the empty ones.
  return (await Promise.all(texte)).flat();
}

/** The next sign of life carries the new name. */
async function nameGeaendert(geraetName: string): Promise<void> {
  if (!wache.dok?.an) return;
  // The old name is taken out first, so that an emptied field removes it instead of leaving it in
  // place.
  const { geraetName: _, ...rest } = wache.dok;
  wache.dok = { ...rest, ...(geraetName && { geraetName }) };
  lebenszeichenBald();
  await wacheSichern();
  wacheTakt();
  wacheUebertragen();
}

/**
 * The class is the one that wacheTextZeigen searches for, so the line keeps up after it is built.
 * It begins with the text told so far, since the page may open in the middle of a watch.
 */
function textzeile(zeile: Textzeile, role = 'status'): HTMLElement {
  return h('p', { class: `hilfe wache-${zeile}`, role, text: wache.texte[zeile] });
}
