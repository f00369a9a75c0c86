import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  KR_AKTIVITAETEN,
} from '../../../aktivitaeten/seiten/krumen.ts';
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { gpsFrisch } from '../../../kern/regeln/ortung/position.ts';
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
import { gpsFix, gpsHorchen, gpsStarten, gpsStatus } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import {
  fernHinweis,
  haltKnopf,
  wacheAkkuWarnung,
  wacheOhneOrtText,
  wacheSeitText,
} from './bausteine.ts';
import { wacheBild } from './bild.ts';
import {
  eigeneLaufende,
  fortsetzen,
  wacheAbgleichNochmal,
  wacheAbgleichStarten,
  wacheAblegen,
  wacheBeenden,
  wacheTakt,
  wacheTaktStoppen,
} from './lauf.ts';
import { lebenszeichenBald } from './lebenszeichen.ts';
import { nachrichtenBlock, namenBlock } from './nachrichten.ts';
import { wacheOrtKarte } from './ort.ts';
import { anderenFensternSagen, wacheSichern } from './sichern.ts';
import { type Textzeile, wache } from './stand.ts';
import { STARTTITEL, startformular } from './startformular.ts';
import { GPS_VERWEIGERT, NUR_EIN_ALARM } from './texte.ts';

/** Where a watch starts, and where every device of the account sees it. */
export async function seiteWache(id: string): Promise<void> {
  reiterWahl.set(id, 'cockpit');
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  const vorher = wache.dok;
  const [status, dok, geraetId, push, geraetName, namen] = await Promise.all([
    daten().fahrzeugStatus(a.fahrzeug.id),
    daten().einstellungLesen(Wache.id(id)),
    daten().geraetKennung(),
    daten().pushStatus(),
    daten().geraetNameLesen(),
    daten().wacheNamen(id),
  ]);
  const titel = a.aktuell.werte.bezeichnung;
  wache.geraetId = geraetId;
  // One that has ended while the page was read must not go on.
  const ruht = wache.dok === vorher && wache.dok?.seit !== dok?.seit;
  if (dok?.an && dok.waechter === geraetId && ruht) fortsetzen(dok);
  gpsStarten();
  const art =
    status.ok && status.hatStatus
      ? Wache.artFuer(status.welt, status.stand.wirksam ?? '')
      : 'standort';
  const name = namenBlock(geraetName, nameGeaendert);
  const karte = dok?.an && dok.wachepos ? wacheOrtKarte(dok, id) : null;
  const starten = (neu: Wache.Wachstand) => wacheStarten(id, neu, name.eingabe);
  const stumm =
    push.konto &&
    daten()
      .nachrichtenMoeglich()
      .then((ja) => !ja);
  const neue = () => art && startformular(art, { konto: push.konto, stumm }, starten);
  seite(
    'Wache',
    [
      krumen([...KR_AKTIVITAETEN, [titel, aktivitaetAdresse(id)], ['Wache']]),
      dok?.an
        ? [
            laufende(dok, id, namen?.fahrzeug || titel, karte?.element),
            unerreichbar(dok) && art && klappe(WEG, hilfe(HIER_WEITER), neue()),
          ]
        : art
          ? [h('h1', { text: STARTTITEL[art] }), neue()]
          : unterwegs(),
      name.element,
      nachrichtenBlock(push, stumm),
    ],
    leiste(verweis('Zurück zum Cockpit', aktivitaetAdresse(id))),
  );
  karte?.start();
  if (push.konto) wacheAbgleichNochmal();
}

function laufende(
  dok: Wache.Wachdokument,
  aktId: string,
  name: string,
  karte: HTMLElement | undefined,
): Kind[] {
  const mein = dok.waechter === wache.geraetId;
  const { wachepos: m, alarm, ueberwachen } = dok;
  const fix = gpsFrisch(gpsFix, jetztMs());
  const abstand = fix && m && Wache.meter(m.breite, m.laenge, fix.breite, fix.laenge);
  const wer = mein ? 'dieses Gerät wacht' : `es wacht: ${dok.geraetName || 'ein anderes Gerät'}`;
  return [
    h('h1', { text: dok.art === 'anker' ? 'Ankerwache' : 'Standortwache' }),
    mein && [wacheAkkuWarnung(), textzeile('waechter', 'alert')],
    absatz(h('strong', { text: name }), ` · ${wer}`),
    absatz(wacheSeitText(dok.seit)),
    mein ? abstandszeile(abstand, dok) : absatz(ANDERSWO),
    mein && fix && m && wacheBild(dok, fix),
    karte ?? hilfe(wacheOhneOrtText()),
    mein && [
      textzeile('abgleich'),
      ueberwachen && textzeile('leben'),
      ueberwachen && Huelle.istHuelle() && textzeile('strom'),
      textzeile('lage'),
    ],
    !mein && knopfreihe(verweis('Fahrzeug auf der Karte zeigen (nach Alarm)', '#/wiederfinden')),
    alarm && warnzeile('gefahr', `Alarm ausgelöst: ${alarm.abstand} m vom Mittelpunkt.`),
    alarm && mein && hilfe(NUR_EIN_ALARM),
    mein && hilfe(OHNE_INTERNET + (Huelle.istHuelle() ? '' : IM_BROWSER)),
    mein
      ? knopfreihe(aktionsknopf('Wache beenden', 'knopf gefahr', () => wacheBeenden()))
      : ausDerFerne(dok, aktId),
  ];
}

const ANDERSWO = 'Eine Wache läuft auf einem anderen Gerät.';
const OHNE_INTERNET = 'Die Wache läuft mit dem GPS dieses Geräts und braucht kein Internet. ';
const IM_BROWSER =
  'Im Browser muss der Bildschirm an und die App offen bleiben; sicherer ist die Android-Hülle.';

/**
 * A device that is lost, or whose browser has forgotten all, would keep every other one from guarding
 * the vehicle. One that is still there watches on.
 */
function unerreichbar({ waechter, ueberwachen }: Wache.Wachdokument): boolean {
  return waechter !== wache.geraetId && !ueberwachen;
}

const WEG = 'Das Wachgerät gibt es nicht mehr?';
const HIER_WEITER =
  'Auf einem neuen Gerät, oder nach dem Leeren von Cache und Cookies, startest du die Wache hier neu.';

function ausDerFerne(dok: Wache.Wachdokument, aktId: string): Kind[] {
  const fehler = fehlerzeile();
  const beenden = async () => {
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

async function wacheStarten(
  aktId: string,
  neu: Wache.Wachstand,
  name: HTMLInputElement,
): Promise<void> {
  const waechter = await daten().geraetKennung();
  // The watch carries the name itself, and begins on a full device too.
  const geraetName = await daten()
    .geraetNameSetzen(name.value)
    .catch(() => name.value.trim());
  // A device keeps one watch: the next start would otherwise go on with the wrong one.
  wache.dok ??= await eigeneLaufende();
  await wacheAblegen();
  wacheTaktStoppen();
  const dok = { ...neu, id: Wache.id(aktId), waechter, ...(geraetName && { geraetName }) };
  wache.dok = dok;
  if (!dok.ueberwachen) daten().wacheLebenEnde(waechter, dok.seit);
  await wacheSichern({ neue: true });
  anderenFensternSagen();
  fortsetzen(dok);
  wacheAbgleichStarten().catch(() => {});
  await meldenUndGehen(name, 'Die Wache läuft.', location.hash);
}

/** The next sign of life carries the new name. */
async function nameGeaendert(geraetName: string): Promise<void> {
  if (!wache.dok?.an) return;
  const { geraetName: _, ...rest } = wache.dok;
  wache.dok = { ...rest, ...(geraetName && { geraetName }) };
  lebenszeichenBald();
  await wacheSichern();
  wacheTakt();
  wacheAbgleichStarten().catch(() => {});
}

function textzeile(zeile: Textzeile, role = 'status'): HTMLElement {
  return h('p', { class: `hilfe wache-${zeile}`, role, text: wache.texte[zeile] });
}

/** It stays as it was built, but nobody may wait for a position that will never come. */
function abstandszeile(
  abstand: number | null | undefined,
  { radius }: Wache.Wachdokument,
): HTMLElement {
  const text =
    typeof abstand === 'number'
      ? `Abstand: ${Wache.abstandText(abstand)} von ${radius} m erlaubt`
      : 'Warte auf GPS …';
  const zeile = h('p', { class: 'wache-abstand', role: 'status', text });
  const pruefen = () => {
    if (gpsStatus === 'verweigert') zeile.textContent = GPS_VERWEIGERT;
  };
  gpsHorchen(pruefen);
  pruefen();
  return zeile;
}
