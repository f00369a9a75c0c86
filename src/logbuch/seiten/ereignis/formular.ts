/*
 * Shows the forms that enter an event, enter it later or change it, and passes the answers to the
 * data layer. Entering and back-entering share one path: a new event starts with the device's time
 * and, if there is one, its GPS position, while a back-entry starts with the date of its day and
 * has no position. Changing starts from the stored values and hands the loaded version along when
 * saving. Each path first loads its data, stops with a „not found“ page if something is missing,
 * and leads to the page of the event afterwards.
 */
import { esFehlt } from '../../../aktivitaeten/seiten/bausteine.ts';
import { ausblendenFeld, istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  beimOeffnen,
  einfachFormular,
} from '../../../kern/seiten/formular/index.ts';
import { frischePosition, gpsStarten } from '../../../kern/seiten/geraet/position.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';
import type { Ereignisart } from '../../regeln/saetze.ts';
import { artenVerwalten } from '../bausteine.ts';
import { ereignisAdresse, logbuchKrumen, tagAdresse, tagKrume } from '../krumen.ts';
import {
  artFeld,
  artOptionen,
  auswirkungFeld,
  fotoFeld,
  istStoerungGewaehlt,
  positionsgruppe,
  positionswerte,
  WARUM,
  zeitUndText,
} from './felder.ts';

/**
 * Only the wording of the two ways to enter. Their difference in behaviour hangs on whether jetzt
 * is present in eintragen.
 */
const MODI = {
  neu: {
    titel: 'Ereignis eintragen',
    intro:
      'Der Zeitpunkt ist jetzt. War das Ereignis früher, nimm auf der Tagesseite „Nachtragen“.',
    meldung: 'Ereignis eingetragen.',
  },
  nachtragen: {
    titel: 'Ereignis nachtragen',
    intro:
      'Trage das Ereignis mit dem echten Zeitpunkt ein, an dem es wirklich war. Es steht dann als „nachgetragen am …“ da. Der Zeitpunkt darf nicht nach jetzt liegen.',
    meldung: 'Nachgetragen.',
  },
};

const AUSBLENDEN = ausblendenFeld(
  'Ausgeblendete Ereignisse stehen weiter im Logbuch unter „Ausgeblendete Ereignisse“. Es wird nichts gelöscht.',
);

/** `id` names the day of a new event, or the event to change. */
export function ereignisFormular(
  modus: 'neu' | 'nachtragen' | 'aendern',
  id: string,
): Promise<void> {
  // The type of id changes with the mode, so the two kinds of id must not be mixed up by callers.
  return modus === 'aendern' ? aendern(id) : eintragen(modus, id);
}

async function eintragen(modus: keyof typeof MODI, tagId: string): Promise<void> {
  // The loads do not depend on each other and run side by side. For a back-entry jetzt is null,
  // and everything below uses that to tell the two modes apart.
  const [geladen, arten, angemeldet, jetzt] = await Promise.all([
    daten().abschnittLaden(tagId),
    daten().ereignisartenListe(),
    daten().istAngemeldet(),
    modus === 'neu' ? beimOeffnen(hierUndJetzt) : null,
  ]);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { abschnitt, aktivitaet } = geladen;
  const { titel, intro, meldung } = MODI[modus];
  const optionen = artOptionen(arten, aktivitaet.fahrzeug.artId);
  const hinweis =
    jetzt?.hinweis ??
    'Beim Nachtragen gibt es keine GPS-Position. Trage Breite und Länge von Hand ein, wenn du sie kennst.';
  // Called again whenever the kind changes. A fault adds the question about the restriction, and
  // the chosen kind may bring its own hint.
  const gruppen = (artId: unknown) => {
    const stoerung = istStoerungGewaehlt(optionen, artId) ? [auswirkungFeld()] : [];
    const art = arten.find(({ objekt }) => objekt.id === artId);
    const felder = [artFeld(optionen, art), ...stoerung, ...zeitUndText(), fotoFeld(angemeldet)];
    return [{ felder }, positionsgruppe(hinweis)];
  };
  // The order of the starting values matters: the date of the day comes first and is replaced by
  // the present date if jetzt exists. The restriction starts at 'keine', so a fault can be saved
  // without touching that question.
  einfachFormular({
    titel,
    krumen: logbuchKrumen(aktivitaet, [tagKrume(abschnitt), [titel]]),
    zurueck: tagAdresse(tagId),
    intro: optionen.length > 0 ? absatz(intro) : keineArt(arten),
    werte: { datum: abschnitt.aktuell.werte.datum, auswirkung: 'keine', ...jetzt?.werte },
    // Without a kind to choose there are no fields, and the intro explains what to do instead.
    gruppen: ({ werte }) => (optionen.length > 0 ? gruppen(werte['artId']) : []),
    neuzeichnenBei: ['artId'],
    speichern(werte) {
      // Date and time must both be unchanged to count as coming from the device. Opened at 14:05
      // and set to 14:00, the event gets 'hand'. A time filled in for a back-entry has nothing to
      // match and gets 'hand' too.
      const vomGeraet =
        werte['datum'] === jetzt?.werte.datum && werte['zeit'] === jetzt?.werte.zeit;
      const zeitHerkunft = vomGeraet ? 'geraet' : 'hand';
      return daten().ereignisAnlegen(tagId, werte, { nachtragen: !jetzt, zeitHerkunft });
    },
    // A vorgangId in the answer means that saving also put a fault into the workshop, so the
    // message says so.
    meldung: ({ vorgangId }) =>
      vorgangId ? `${meldung} Die Störung steht auch in der Werkstatt.` : meldung,
    danach: ({ id }) => ereignisAdresse(id),
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().ereignisLaden(id);
  // An event whose day or activity cannot be loaded is treated like one that does not exist, since
  // the path above the page and the list of kinds need both.
  if (!geladen?.abschnitt || !geladen.aktivitaet) return nichtGefunden('Nicht gefunden');
  const { abschnitt, aktivitaet, aktuell, art, arten } = geladen;
  const { werte } = aktuell;
  const titel = 'Ereignis ändern';
  // The present kind is passed along so that it stays selectable even if it is hidden by now or no
  // longer fits the vehicle. Otherwise the form could not show it.
  const optionen = artOptionen(arten, aktivitaet.fahrzeug.artId, werte.artId);
  // Set only for a stored GPS position. It makes positionswerte keep the original numbers beside
  // the editable text, so that an untouched position can be recognised.
  const gps = werte.positionQuelle === 'gps' ? { genauigkeit: werte.positionGenauigkeit } : null;
  const hinweis =
    gps &&
    'Die Position kam vom GPS. Änderst du die Zahlen, gilt sie danach als von Hand eingetragen.';
  // These fields do not depend on the answers, so they are built once and no redraw is asked for.
  // The restriction is not among them.
  const felder = [artFeld(optionen), ...zeitUndText(werte.text), AUSBLENDEN];
  const nachgetragen =
    werte.nachgetragen === 'ja' &&
    absatz(
      'Dieses Ereignis wurde nachgetragen. Das bleibt so stehen, auch wenn du es korrigierst.',
    );
  // The starting values are layered: 'nein' for hiding is only a default, the stored values
  // replace it, and the position comes last as text with a decimal comma in place of the raw
  // numbers.
  einfachFormular({
    titel,
    krumen: logbuchKrumen(aktivitaet, [
      tagKrume(abschnitt),
      [art?.name ?? 'Ereignis', ereignisAdresse(id)],
      [titel],
    ]),
    zurueck: ereignisAdresse(id),
    intro: [
      optionen.length > 0 ? nachgetragen : keineArt(arten),
      !!werte['tankGebucht'] &&
        knopfreihe(verweis('Tankvorgang ändern', ereignisAdresse(id, 'tanken'))),
    ],
    werte: { ausgeblendet: 'nein', ...werte, ...positionswerte(werte, gps) },
    gruppen: () => (optionen.length > 0 ? [{ felder }, positionsgruppe(hinweis, WARUM)] : []),
    speichern(eingabe) {
      // A proposal stays one only while the user leaves it alone.
      const ortNameQuelle = eingabe['ortName'] === werte.ortName ? werte.ortNameQuelle : null;
      // The loaded version goes along as the third argument, so the data layer knows which state
      // the answers were based on. A changed place name loses its source and is stored with null.
      return daten().ereignisAendern(id, { ...eingabe, ortNameQuelle }, aktuell);
    },
    // Joining and trimming leaves no trailing space when there is nothing to say about the running
    // time.
    meldung: (ergebnis) => [aenderungsmeldung(ergebnis), ergebnis.laufzeit ?? ''].join(' ').trim(),
    danach: () => ereignisAdresse(id),
  });
}

/** Time and position are taken once, when the form opens. */
async function hierUndJetzt() {
  // Starts the GPS but does not wait for it. If no fresh position is at hand in that moment, the
  // form opens without one.
  gpsStarten();
  // Local date and time arrive as one string, and the letter T between them separates the two
  // fields.
  const [datum, zeit] = daten().jetztLokal().split('T');
  const position = frischePosition();
  if (!position) {
    const hinweis =
      'Gerade keine GPS-Position. Du kannst Breite und Länge von Hand eintragen oder leer lassen.';
    return { werte: { datum, zeit }, hinweis };
  }
  const { breite, laenge, genauigkeit } = position;
  // Asks for a known place near the position. The name is only a starting value that the user can
  // overwrite.
  const ort = await daten().ortNameVorschlag(breite, laenge);
  // Pieces that do not apply are empty strings and vanish when joined. An accuracy of 12.4 is
  // shown as about 12 m, and null leaves the bracket out.
  const hinweis = [
    'Die Position kommt vom GPS dieses Geräts',
    genauigkeit === null ? '' : ` (Genauigkeit etwa ${Math.round(genauigkeit)} m)`,
    ort
      ? `. Die App kennt diesen Ort (${Logbuch.entfernungText(ort.abstand)} entfernt) und schlägt den Namen vor`
      : '',
    '. Änderst du die Zahlen, gilt sie als von Hand eingetragen.',
  ].join('');
  // The position is passed twice because it supplies both the coordinates and the accuracy. A
  // latitude of 48.85661234 is shown rounded to 48,856612, while the full number is kept next to
  // it.
  const werte = { datum, zeit, ...positionswerte(position, position), ortName: ort?.name ?? '' };
  return { werte, hinweis };
}

function keineArt(arten: readonly Ereignisart[]): Kind {
  // Some visible kind exists but none applies to this vehicle, so proposals would not be the
  // answer and the link to the kinds is shown. If all kinds are hidden, that counts as having
  // none.
  if (arten.some(istSichtbar)) {
    return esFehlt(['Für diese Fahrzeugart gilt noch keine Art von Ereignis. ', artenVerwalten()]);
  }
  const text = `Vorschläge übernehmen (${Logbuch.VORSCHLAEGE_EREIGNISARTEN.join(', ')})`;
  // Draws the page again only after the proposals have been stored, so the form then finds kinds
  // to offer.
  const uebernehmen = () => daten().ereignisartenAusVorschlaegen().then(zeige);
  return esFehlt([
    'Es gibt noch keine Art von Ereignis. ',
    aktionsknopf(text, 'knopf leise', uebernehmen),
  ]);
}
