/*
 * Builds the page for a handover on one activity and sends the result to the data door. The loaded
 * activity goes to the display of the present state and, unless it is cancelled, to the input
 * part, which joins the choice of persons, the lines for time and position, an error box, the
 * button and a fold with fields to fill in by hand. A tap reads the choice and those fields,
 * settles the moment and saves both posts in one call. A refusal keeps the page with its message,
 * and success leads back to the activity. The values prefilled at the start stay the baseline for
 * telling whether anything was typed.
 */
import { type Meldungen, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { entwurf } from '../../../kern/seiten/ablauf/entwurf.ts';
import { jedeMinute } from '../../../kern/seiten/ablauf/zeitgeber.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, klappe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { angefangenes, formularLesen, geheZu } from '../../../kern/seiten/formular/index.ts';
import { frischePosition, gpsHorchen } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, jetztMs, melden } from '../../../kern/seiten/zustand.ts';
import { positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import { verantwortlichenName, verantwortlichenNameNach } from '../../regeln/aktivitaeten/index.ts';
import { zeitText } from '../../regeln/anzeige.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import { nurWasser } from '../../regeln/rudergaenger.ts';
import type { Doppelwechsel } from '../../regeln/wechsel.ts';
import { fett } from '../bausteine.ts';
import { aktivitaetAdresse, aktivitaetFehlt, cockpitKrumen } from '../krumen.ts';
import { giltAbJetzt, pruefungSatz, wechselbeginn } from './formular.ts';
import { RUDER_REGEL, rudergaengerJetzt } from './ruder.ts';
import { wechselwahl } from './wahl.ts';

const TITEL = 'Verantwortlicher Wechsel';

const VON_HAND: readonly Feld[] = [
  { key: 'abDatum', label: 'Datum', typ: 'datum' },
  { key: 'abZeit', label: 'Uhrzeit', typ: 'zeit' },
  { key: 'breite', label: 'Breite (Position von Hand)', typ: 'text' },
  { key: 'laenge', label: 'Länge (Position von Hand)', typ: 'text' },
];

/**
 * Sets the order in which messages of a refused change are joined: the general one first, then the
 * two persons, then the fields by hand. A key not listed here is not shown by fehlerText.
 */
const FEHLERFOLGE = [
  'allgemein',
  'skipperPersonId',
  'ruderPersonId',
  ...VON_HAND.map((f) => f.key),
];

/** Records with one tap who is responsible now, who is at the helm, or both. */
export async function cockpitWechselSeite(id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  seite(
    TITEL,
    [
      cockpitKrumen(a, TITEL),
      h('h1', { text: TITEL }),
      lage(a),
      a.status === 'storniert'
        ? warnkarte(
            'warnung',
            null,
            'Die Aktivität ist storniert. Es kommt nichts Neues ins Logbuch, bis sie wieder hergestellt ist.',
          )
        : eingabe(a),
    ],
    leiste(verweis('Zurück', aktivitaetAdresse(id))),
  );
}

function lage(a: AktivitaetGeladen): HTMLElement {
  const wort = verantwortlichenName(a.fahrzeug.welt);
  return h(
    'div',
    { class: 'wechsellage' },
    a.verantwortlichJetzt && absatz(`${wort} jetzt: `, fett(a.verantwortlichJetzt.name)),
    nurWasser(a.fahrzeug.welt) && [
      absatz(rudergaengerJetzt(a)),
      hilfe(
        `${RUDER_REGEL} Ans Ruder kann jede Person, die dabei ist. Neuer Skipper kann nur ein Stellvertreter werden.`,
      ),
    ],
  );
}

/**
 * The parts share their state through closures: festhalten reads wahl and vonHand at the tap, not
 * when the page is built.
 */
function eingabe(a: AktivitaetGeladen): Kind {
  const { id } = a.aktivitaet;
  const { welt } = a.fahrzeug;
  const wort = verantwortlichenName(welt);
  const start: Rohwerte = wechselbeginn(a);
  // The button has to exist before the choice, whose callback scrolls to it. The reverse reference
  // to wahl inside festhalten is harmless, as it is resolved only on a tap.
  const knopf = aktionsknopf('Wechsel festhalten', 'knopf festhalten', festhalten);
  // On a phone the button lies below the fold, and „Zurück“ would look like the way on.
  const wahl = wechselwahl(a, daten().jetztLokal(), () =>
    knopf.scrollIntoView({ block: 'nearest' }),
  );
  const fehlerkasten = h('div', { class: 'fehlerkasten', role: 'alert', hidden: true });
  // Once this is true the draft callback yields undefined, so values that are already recorded are
  // not kept as a draft.
  let festgehalten = false;
  // The callback reads vonHand, which is declared below, so calling it before that declaration has
  // run would throw.
  const bisher = entwurf('nachtrag', () => (festgehalten ? undefined : vonHandGetippt()));
  const vonHand = nachtrag({ ...start, ...bisher });
  // A restored draft opens the fold, since its values would otherwise take part in the change
  // without being seen.
  vonHand.open = bisher !== undefined;
  return [zeitzeile(a), wahl.element, positionszeile(), fehlerkasten, knopf, vonHand];

  async function festhalten(): Promise<void> {
    // With nothing missing the text is empty, which clears the message of an earlier attempt
    // before the new one starts.
    zeigeFehler(wahl.luecken());
    if (wahl.luecken()) return;
    const getippt = { ...formularLesen(vonHand), ...angefangenes(vonHand) };
    // The later spread wins. On a running activity opened at 14:00 and tapped at 14:25 with the
    // fields untouched, the fresh beginning replaces the 14:00 still standing in the form. When
    // giltAbJetzt says no, the typed date and time stay and the origin becomes „hand“.
    const moment = giltAbJetzt(a, getippt, start)
      ? { ...getippt, ...wechselbeginn(a), zeitHerkunft: 'geraet' }
      : { ...getippt, zeitHerkunft: 'hand' };
    // A post that is not ticked gives undefined here, because toggling its box clears the person.
    // A ticked one has a person, or luecken would have stopped the tap above.
    const neue = {
      skipperPersonId: wahl.skipper.neu?.person.id,
      ruderPersonId: wahl.ruder.neu?.person.id,
    };
    // The logbook lists a change under its day. Outside the period there is none, and no need.
    await daten().heutigerTag(id);
    // The position is asked for at this moment and not when the page opened, so a fix that has
    // arrived since then is used.
    const ergebnis = await daten().verantwortlicherWechsel(id, {
      ...moment,
      position: frischePosition(),
      ...neue,
    });
    if (!ergebnis.ok) {
      const text = fehlerText(ergebnis.fehler);
      // After the user has left, the error box is no longer in the document. The short message
      // takes over and says first that nothing was saved.
      return vonHand.isConnected ? zeigeFehler(text) : kurzMeldung(`Nicht gespeichert. ${text}`);
    }
    festgehalten = true;
    const meldung = wechselMeldung(ergebnis, wort);
    // Whoever left the page while it was saving stays where he went.
    if (!vonHand.isConnected) return kurzMeldung(meldung);
    // Tab and message are set before the navigation, so both are in place when the activity page
    // is built.
    reiterWahl.set(id, 'cockpit');
    melden(meldung);
    await geheZu(aktivitaetAdresse(id));
  }

  // Compares with the values prefilled at opening, not with the restored draft, so restored input
  // goes on counting as typed. A missing start value equals an empty field: an untouched latitude
  // compares '' with '', while 48,8566 in it makes the whole form a draft.
  function vonHandGetippt(): Rohwerte | undefined {
    const werte = formularLesen(vonHand);
    return VON_HAND.some(({ key }) => werte[key] !== (start[key] ?? '')) ? werte : undefined;
  }

  function zeigeFehler(text: string): void {
    fehlerkasten.textContent = text;
    fehlerkasten.hidden = text === '';
  }
}

/** The page may lie open for a whole watch, and the change gets the time of the tap. */
function zeitzeile(a: AktivitaetGeladen): HTMLElement {
  const zeile = hilfe();
  // Asks for the beginning anew on each run, which is what moves the shown time on. A planned
  // activity shows its beginning instead of the word for now.
  const zeichnen = async () => {
    const { abDatum, abZeit } = wechselbeginn(a);
    const wann =
      a.status === 'geplant' ? `Beginn, ${zeitText(abDatum, abZeit)}` : `jetzt (${abZeit} Uhr)`;
    textSetzen(
      zeile,
      `Der Wechsel gilt ab ${wann}. Die App prüft bei ${verantwortlichenNameNach('einem neuen', a.fahrzeug.welt)} die Befähigung und weist nur hin, sie sperrt nichts.`,
    );
  };
  zeichnen();
  // Keeps screen readers from announcing the line whenever the minute changes.
  zeile.ariaLive = 'off';
  // Passes what is left of the current minute, so that redrawing falls in step with the clock: 20
  // seconds past the minute leaves 40 seconds. On the full minute the result is a whole minute,
  // never zero.
  jedeMinute(zeile, MINUTE_MS - (jetztMs() % MINUTE_MS), zeichnen);
  return zeile;
}

/** A new fix changes this line alone, never the buttons under the user's finger. */
function positionszeile(): HTMLElement {
  const zeile = hilfe();
  const zeichnen = () => {
    const fix = frischePosition();
    zeile.textContent = fix
      ? `Position wird mit dem Wechsel gespeichert: ${positionText(fix.breite, fix.laenge)} (GPS).`
      : 'Zurzeit gibt es keine GPS-Position. Der Wechsel wird ohne Position festgehalten, außer du trägst sie unten von Hand ein.';
  };
  zeichnen();
  gpsHorchen(zeichnen);
  return zeile;
}

function nachtrag(start: Rohwerte): HTMLDetailsElement {
  return klappe(
    'Wechsel vergessen? Uhrzeit oder Position von Hand eintragen',
    h(
      'div',
      { class: 'gruppe' },
      hilfe(
        'Ändere Datum und Uhrzeit auf den echten Zeitpunkt. Der Wechsel muss nach dem letzten Wechsel liegen und steht dann als „nachgetragen“ da. Eine Position von Hand eintragen (zum Beispiel 48,8566 und 2,3522) ersetzt die GPS-Position. Beim Nachtrag gibt es keine GPS-Position, dann bleibt das Feld leer, wenn du sie nicht kennst.',
      ),
      VON_HAND.map((feld) => feldElement(feld, start[feld.key])),
    ),
  );
}

function fehlerText(fehler: Meldungen): string {
  // Keys without a message drop out. The fallback keeps the text from being empty, which
  // zeigeFehler would take as a reason to hide the box.
  return FEHLERFOLGE.flatMap((key) => fehler[key] ?? []).join(' ') || NICHT_GEKLAPPT;
}

function wechselMeldung(wechsel: Doppelwechsel, wort: string): string {
  const { ab, skipper, ruder, nachgetragen, position } = wechsel;
  // Cuts off the ten characters of the date and the separator: 2030-05-01T14:30 leaves 14:30.
  const seit = `ab ${ab.slice(11)} Uhr`;
  // Posts that did not change give a falsy entry, which the filter removes before joining. The
  // sentence about the position is there in either case, so the message is never empty.
  return [
    skipper && `${skipper.name} ist ${seit} ${wort}.${pruefungSatz(skipper.pruefung)}`,
    ruder && `${ruder.name} steht ${seit} am Ruder.`,
    nachgetragen && 'Nachgetragen.',
    position ? 'Position gespeichert.' : 'Ohne Position festgehalten.',
  ]
    .filter(Boolean)
    .join(' ');
}
