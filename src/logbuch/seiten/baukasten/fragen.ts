// The questions of a kind as the fields of one form.
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import * as Versorgung from '../../../komponenten/regeln/versorgung/index.ts';
import { positionVon } from '../../../orte/regeln/saetze.ts';
import * as Motoren from '../../../zaehler/regeln/motoren/index.ts';
import { einschaltenFormFelder } from '../../../zaehler/seiten/einschalten.ts';
import { bewirkt, fragt, schonGebucht } from '../../regeln/baukasten/ablauf.ts';
import { eigenerText } from '../../regeln/baukasten/aktion.ts';
import { auswirkungFeld, textFeld } from '../ereignis/felder.ts';
import type { Angebot } from './angebot.ts';
import { tankfragen } from './tankfragen.ts';

/**
 * Shares one select with the ids of real places, so it must never equal such an id. Choosing it
 * brings up the fields for the new place.
 */
export const NEUER_ORT = '__neu';

/**
 * The shared field is copied under a key of its own. The later entries win, so key and help are
 * replaced while label and options stay as they are.
 */
const EINSCHRAENKUNG: Feld = {
  ...auswirkungFeld(),
  key: 'einschraenkung',
  hilfe: 'Ohne Angabe gilt: Fahrzeug bleibt nutzbar.',
};

const FRIST: Feld = {
  key: 'frist',
  label: 'Reparieren bis',
  typ: 'datum',
  hilfe: 'Freiwillig. Ist das Datum vorbei und die Störung noch offen, weist die App darauf hin.',
};

const NEUER_ORT_FELDER: readonly Feld[] = [
  { key: 'neuerOrtName', label: 'Name des neuen Ortes', typ: 'text' },
  {
    key: 'neuerOrtBreite',
    label: 'Breite (Dezimalgrad)',
    typ: 'text',
    hilfe: 'Zum Beispiel 54,32',
  },
  { key: 'neuerOrtLaenge', label: 'Länge (Dezimalgrad)', typ: 'text', hilfe: 'Zum Beispiel 10,14' },
];

/**
 * The kind's own list of questions sets the order, and jeFrage only supplies the fields for each
 * name. A name without an entry adds nothing. Sail, switch-on and destination questions follow as
 * separate groups, and groups that end up empty are removed so that the form shows no bare
 * section.
 */
export function fragengruppen(angebot: Angebot, werte: Rohwerte): Feldgruppe[] {
  const jeFrage = { ...einfacheFragen(angebot), ...tankfragen(angebot, werte) };
  const kontext = einschaltkontext(angebot, werte);
  return [
    angebot.z.fragen.flatMap((frage) => jeFrage[frage] ?? []),
    angebot.segelfragen?.felder ?? [],
    kontext ? einschaltenFormFelder(kontext, werte) : [],
    fragt(angebot, 'zielOrt') ? zielortFelder(angebot, werte) : [],
  ]
    .filter((felder) => felder.length > 0)
    .map((felder) => ({ felder }));
}

/** The supplies of the chosen consumer, where switching it on has to ask about them. */
export function einschaltkontext(
  angebot: Angebot,
  werte: Rohwerte,
): Versorgung.Einschaltkontext | null {
  // Null covers three cases: no consumer with such a context is chosen, the run of this event is
  // already booked, or switching on leaves nothing to choose. The caller then adds no supply
  // fields.
  const kontext = angebot.einschalten.find(({ id }) => id === werte['verbraucher']);
  return kontext && !schonGebucht(angebot).lauf && Versorgung.einschaltenWahlNoetig(kontext)
    ? kontext
    : null;
}

function einfacheFragen(angebot: Angebot): Record<string, Feld[]> {
  // Ids of what an earlier save has already created. With a vorgangId the questions about
  // restriction and deadline disappear, since no second fault is created from them.
  const { kostenId, vorgangId } = schonGebucht(angebot);
  // The help promises a cost item only if the flow creates one and none exists yet. Otherwise it
  // just names the currency.
  const betrag =
    bewirkt(angebot, 'kosten') && !kostenId
      ? 'Daraus legt die App den Kostenposten an.'
      : 'Der Betrag in Euro.';
  // Fields are built for every simple question, asked or not, and fragengruppen picks from them.
  // The stored text goes into textFeld because a text with a line break needs the multi-line
  // control. A photo that already exists removes its question.
  return {
    text: [textFeld(eigenerText(angebot.geladen.aktuell.werte.text))],
    foto: angebot.geladen.datei ? [] : [fotoFeld(angebot)],
    betrag: [{ key: 'betrag', label: 'Betrag', typ: 'zahl', einheit: '€', hilfe: betrag }],
    ziel: [zielFeld(angebot)],
    einschraenkung: vorgangId ? [] : [EINSCHRAENKUNG],
    frist: vorgangId ? [] : [FRIST],
    verbraucher: [verbraucherFeld(angebot)],
  };
}

function fotoFeld({ angemeldet }: Angebot): Feld {
  return {
    key: 'datei',
    label: 'Foto',
    typ: 'datei',
    accept: 'image/*',
    kamera: true,
    ...(!angemeldet && { hilfe: 'Es bleibt nur auf diesem Gerät.' }),
  };
}

/**
 * The note on navigation apps appears only for flows that hand the target over. Elsewhere the
 * target is just stored text.
 */
function zielFeld(angebot: Angebot): Feld {
  return {
    key: 'ziel',
    label: 'Ziel (Ort, Adresse oder Koordinaten)',
    typ: 'text',
    ...(bewirkt(angebot, 'navi') && {
      hilfe:
        'Die App übergibt nur das Ziel. Das Gerät entscheidet, welche Navigations-App öffnet. Auf Android und auf Apple kann das verschieden aussehen.',
    }),
  };
}

/**
 * Each option also shows the present state, such as a name followed by „aus“ or by the local time
 * since when it has been running. The user can thus see whether the tap means on or off.
 */
function verbraucherFeld({ verbraucher }: Angebot): Feld {
  return {
    key: 'verbraucher',
    label: 'Verbraucher',
    typ: 'auswahl',
    leerText: '– Verbraucher wählen –',
    optionen: verbraucher.map(({ id, name, seit }) => ({
      wert: id,
      label: `${name} (${seit ? `läuft seit ${Motoren.ortszeit(seit)} Uhr` : 'aus'})`,
    })),
    ...(verbraucher.length === 0 && {
      hilfe:
        'An diesem Fahrzeug ist noch kein Verbraucher eingetragen. Lege eine Komponente an und beantworte dort „Ist es ein Verbraucher?“ mit Ja.',
    }),
  };
}

function zielortFelder({ orte }: Angebot, werte: Rohwerte): Feld[] {
  // Hidden places and places without a position are left out, because a destination from the list
  // needs coordinates.
  const waehlbare = orte
    .filter((ort) => !istAusgeblendet(ort) && positionVon(ort.aktuell.werte))
    .map((ort) => ({ wert: ort.objekt.id, label: nameVon(ort) }));
  const wahl: Feld = {
    key: 'zielOrtId',
    label: 'Ziel (Ort aus der Liste)',
    typ: 'auswahl',
    leerText: '– noch kein Ziel –',
    optionen: [...waehlbare, { wert: NEUER_ORT, label: '+ Neuer Ort …' }],
    hilfe: 'Nur Orte mit Position. Der Eintrag lässt sich auch ohne Ziel speichern.',
  };
  // The three extra fields depend on the current value of the select, so the form has to be drawn
  // again after this choice changes.
  return werte['zielOrtId'] === NEUER_ORT ? [wahl, ...NEUER_ORT_FELDER] : [wahl];
}
