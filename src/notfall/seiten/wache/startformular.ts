/*
 * Builds the form that starts a watch, and the start button that a running watch also uses to be
 * set anew. The fields are read when the button is pressed; the new watch made from them goes to
 * the `starten` callback, which stores and runs it. What fails on the way ends in the error line
 * that comes with the button. Texts that depend on the account service or on readiness are
 * corrected later, so the form does not wait for them.
 */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { meldungVon, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, fehlerzeile, hilfe, knopfreihe, vorweg } from '../../../kern/seiten/bloecke.ts';
import { auswahlFeld, kaestchen, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wacheAkkuWarnung } from './bausteine.ts';
import { wachmitte } from './mitte.ts';
import { type Dienststumm, stattdessen } from './nachrichten.ts';
import { wacheTonVorbereiten } from './ton.ts';

export const STARTTITEL = { anker: 'Ankerwache', standort: 'Standortwache (Alarmanlage)' };
const ERKLAERUNG = {
  anker:
    'Die App merkt sich die Position des Ankers und schlägt Alarm, wenn das Fahrzeug über den Radius hinaustreibt.',
  standort:
    'Die App merkt sich den Standort und schickt eine Nachricht an deine anderen Geräte, wenn sich das Fahrzeug wegbewegt. Am Fahrzeug bleibt es still, außer du kreuzt unten den Alarmton an.',
};

/** What holds with an account service that neither notifies nor writes to anybody. */
const STUMME_ANLAGE =
  'Die App merkt sich den Standort. Bewegt sich das Fahrzeug weg, sehen deine anderen Geräte das nur, solange dort Drovalin offen ist: Dein Konto-Dienst verschickt keine Nachrichten. Am Fahrzeug bleibt es still, außer du kreuzt unten den Alarmton an.';
const STUMME_WARNUNG =
  'Dein Konto-Dienst verschickt weder Nachrichten noch E-Mails und kann deshalb niemanden warnen. Mit dem Haken kannst du die Wache aber auf einem anderen Gerät beenden.';

/**
 * Has to reject when the watch could not begin, because startknopf learns of a failure in no other
 * way.
 */
export type Wachstart = (neu: Wache.Bewacht<Wache.Wachstand>) => Promise<void>;

/** Begins the watch that `neu` makes, or says what is missing for it. */
export function startknopf(
  text: string,
  starten: Wachstart,
  neu: () => Wache.Bewacht<Wache.Wachstand>,
) {
  const fehler = fehlerzeile();
  const beginnen = async () => {
    // Comes before the first await, while the press still counts: browsers tie the right to play
    // sound to a gesture of the user.
    wacheTonVorbereiten();
    fehler.textContent = '';
    try {
      // `neu` runs inside the try as well, so an error while the watch is being made is shown just
      // like a start that was refused.
      await starten(neu());
    } catch (ursache) {
      fehler.textContent = meldungVon(ursache) || NICHT_GEKLAPPT;
    }
  };
  return { fehler, knopf: aktionsknopf(text, 'knopf', beginnen) };
}

export function startformular(
  art: Wache.Wachart,
  { konto, stumm }: { konto: boolean; stumm: Dienststumm },
  starten: Wachstart,
): Kind[] {
  const radius = auswahlFeld(
    'wache-radius',
    'Radius',
    Wache.RADIEN[art].map((m) => ({ wert: `${m}`, label: `${m} m` })),
  );
  const eigener = kontoFeld('wache-eigener', 'Eigener Radius', 'text', '', {
    inputmode: 'decimal',
    platzhalter: 'oder eigener Wert in m',
  });
  // Ticked beforehand for an anchor watch, where somebody on board should wake. The other kind
  // stays quiet at the vehicle unless asked.
  const ton = kaestchen('Alarmton und Vibration an diesem Gerät', art === 'anker');
  const warnen = kaestchen(
    'Meine anderen Geräte warnen, wenn dieses Gerät 15 Minuten verstummt, der Ladestrom wegfällt oder der Akku niedrig ist',
    false,
  );
  // These warnings need the account. The tick is combined with `konto` once more when the watch is
  // made.
  warnen.eingabe.disabled = !konto;
  const [erklaerung, hinweis] = [absatz(ERKLAERUNG[art]), hilfe(warnhinweis(konto))];
  // Only this explanation promises messages to other devices. The one for the anchor holds
  // whatever the account service can do.
  if (art === 'standort') stattdessen(erklaerung, stumm, STUMME_ANLAGE);
  stattdessen(hinweis, stumm, STUMME_WARNUNG);
  const bereit = h('p', { class: 'hilfe', role: 'status' });
  // Not awaited: the line stays empty until the answer is there, and its status role lets a screen
  // reader announce it then.
  daten()
    .wiederfindenBereit()
    .then(({ ok }) => {
      bereit.textContent = ok ? BEREIT : NICHT_BEREIT;
    });
  const { fehler, knopf } = startknopf('Wache starten', starten, () => {
    // The typed value goes before the chosen one: "7,5" beside a chosen 50 gives 7.5, and an empty
    // field gives 50. The choice is made on the text, so a typed "0" also counts as given.
    const meter = Number(alsText(eigener.eingabe.value).replace(',', '.') || radius.eingabe.value);
    return Wache.neu(art, wachmitte(meter), meter, {
      ton: ton.eingabe.checked,
      ueberwachen: warnen.eingabe.checked && konto,
    });
  });
  return [
    wacheAkkuWarnung(),
    erklaerung,
    radius.feld,
    eigener.feld,
    art === 'anker' && tiefenfeld(),
    ton.zeile,
    warnen.zeile,
    hinweis,
    knopfreihe(verweis('Anleitung: Wachgerät einrichten', '#/handbuch/wachgeraet')),
    bereit,
    fehler,
    vorweg(knopfreihe(knopf)),
  ];
}

const BEREIT =
  'Fahrzeug wiederfinden ist bereit: Nach einem Alarm sendet dieses Gerät alle 30 Sekunden seine Position (verschlüsselt), du siehst sie auf deinem Handy auf der Karte. Dafür muss es an bleiben und GPS und Internet haben.';
const NICHT_BEREIT =
  'Fahrzeug wiederfinden ist noch nicht bereit: Es braucht auf diesem Gerät ein angemeldetes Konto und dein Schlüsselwort (Einstellungen › Deine Daten › Konto), auf dem Handy dasselbe.';

/** Only a proposal: the depth is typed, and the radius stays as chosen. */
function tiefenfeld(): HTMLElement {
  const { eingabe, feld } = kontoFeld('wache-tiefe', 'Wassertiefe', 'text', '', {
    inputmode: 'decimal',
    platzhalter: 'Wassertiefe in m (Hinweis)',
  });
  const regel = h('p', { class: 'hilfe', role: 'status' });
  eingabe.addEventListener('input', () => {
    // Number does not read a decimal comma, so "3,5" becomes 3.5 first. A proposal of 0 or NaN
    // empties the line, so that no rule for an earlier depth is left standing.
    const m = Wache.radiusVorschlag(Number(eingabe.value.replace(',', '.')), 0);
    regel.textContent = m
      ? `Faustregel: Kette = 5 × Tiefe = ${m} m. Dazu kommt noch die Bootslänge. Die Tiefe liest die App nicht selbst ab.`
      : '';
  });
  return h('div', null, feld, regel);
}

function warnhinweis(konto: boolean): string {
  if (!konto) return 'Diese Warnung gibt es nur mit angemeldetem Konto.';
  const text = 'Warnung per Nachricht und E-Mail. Sie braucht Internet.';
  // This matches the page of a running watch, which has a line for the power supply only inside
  // the shell.
  return Huelle.istHuelle() ? text : `${text} Ladestrom und Akku prüft nur die Android-App.`;
}
