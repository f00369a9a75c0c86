/** The groups of fields in the form of an event kind. */
import * as Status from '../../../fahrzeuge/regeln/status/index.ts';
import { artAusblendenFeld } from '../../../kern/regeln/ausblenden.ts';
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import type { Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';

/**
 * Shown for new and stored kinds alike, always as the first field.
 */
const NAME: Feld = {
  key: 'bezeichnung',
  label: 'Name der Art',
  typ: 'text',
  hilfe: 'Zum Beispiel „Segel gesetzt“ oder „Tanken“',
};

/**
 * Offered only once the kind is stored, since a kind that does not exist yet cannot be hidden.
 */
const AUSBLENDEN = artAusblendenFeld(
  'Ausgeblendete Arten sind für neue Ereignisse nicht mehr auswählbar. Vorhandene Ereignisse bleiben.',
);

/** `name` is the stored name of the kind; a new kind has none. */
export function artGruppen(name: string | null, baum: readonly Wahl[]): Feldgruppe[] {
  // Only null marks a new kind; an empty stored name would still bring the field for hiding. The
  // same `name` goes to the status group, whose help text depends on it.
  return [
    { felder: name === null ? [NAME] : [NAME, AUSBLENDEN] },
    nachDemAntippen(),
    {
      titel: 'Gilt für diese Fahrzeugarten',
      felder: [
        {
          key: 'gilt',
          label: 'Fahrzeugarten',
          typ: 'baum',
          optionen: baum,
          hilfe:
            'Ein Häkchen an einer Gruppe gilt für alles darunter. Du kannst darunter einzelne Arten abwählen oder wieder ankreuzen, auch später.',
        },
      ],
    },
    statusregel(name),
  ];
}

function nachDemAntippen(): Feldgruppe {
  // Each template becomes an option with its id as the value. The entry for no template is put
  // before them further down, with an empty value.
  const vorlagen = Baukasten.vorlagen().map(({ id, name }) => ({
    wert: id,
    label: `Vorlage „${name}“ einsetzen`,
  }));
  // Questions and effects are taken from `Baukasten`, so an entry added there appears here without
  // a change to this form. The checklist is free text, with its points separated by semicolons.
  return {
    titel: 'Nach dem Antippen (freiwillig)',
    klappbar: true,
    hinweis:
      'Jeder Knopf hält zuerst immer Ort und Zeit fest. Danach kann er etwas fragen und dann etwas rechnen. Ohne Haken bleibt der Knopf, wie er ist.',
    felder: [
      {
        key: 'vorlage',
        label: 'Vorlage (nur ein Anfang)',
        typ: 'auswahl',
        darstellung: 'wahl',
        optionen: [{ wert: '', label: 'Keine Vorlage, ich kreuze selbst an' }, ...vorlagen],
        hilfe:
          'Die Vorlage setzt nur die Haken darunter. Du kannst danach jeden Haken ändern. Die Vorlage „Tanken“ braucht einen Tank mit Tankinhalt, den du beim Tank einträgst.',
      },
      {
        key: 'fragen',
        label: 'Fragen: Was soll die App dich fragen?',
        typ: 'mehrfach',
        optionen: Baukasten.fragen().map(({ id, name, hilfe }) => ({
          wert: id,
          label: `${name}:`,
          hilfe,
        })),
        hilfe: 'Nur, was die App nicht selbst wissen kann.',
      },
      {
        key: 'wirkungen',
        label: 'Wirkungen: Was soll die App danach selbst tun?',
        typ: 'mehrfach',
        optionen: Baukasten.wirkungen().map(wirkungWahl),
      },
      {
        key: 'checkliste',
        label: 'Checkliste (freiwillig)',
        typ: 'text',
        hilfe:
          'Punkte mit Strichpunkt trennen, zum Beispiel „Großschot dicht; Crew gewarnt“. Dazu oben die Frage „Checkliste“ ankreuzen.',
      },
    ],
  };
}

/**
 * Adds to the help text which questions an effect depends on. With two of them, named A and B, the
 * sentence ends in „A, B“. An id that `Baukasten.frage` does not find is shown as it is, and
 * without any needed question `fragen` is empty, so the sentence is left out.
 */
function wirkungWahl({ id, name, hilfe, braucht = [] }: Baukasten.Wirkung): Wahl {
  const fragen = braucht.map((noetig) => Baukasten.frage(noetig)?.name ?? noetig).join(', ');
  return {
    wert: id,
    label: `${name}:`,
    hilfe: `${hilfe}${fragen && ` Braucht die Frage „${fragen}“.`}`,
  };
}

/**
 * Builds the two halves of a status rule: where the event is possible, and what it leads to.
 * Several states can be ticked for the first, one chosen for the second.
 */
function statusregel(name: string | null): Feldgruppe {
  // The inner `name` is that of a status and hides the parameter; the call of `starthilfe` below
  // gets the name of the event kind.
  const alle = Status.ALLE.map(({ id, name }) => ({ wert: id, label: name }));
  return {
    titel: 'Status des Fahrzeugs (freiwillig)',
    klappbar: true,
    felder: [
      {
        key: 'giltImStatus',
        label: 'Möglich im Status',
        typ: 'mehrfach',
        optionen: alle,
        hilfe: `In welchem Status des Fahrzeugs darf dieses Ereignis eingetragen werden? Sonst ist der Knopf grau.${starthilfe(name)}`,
      },
      {
        key: 'danachStatus',
        label: 'Danach Status',
        typ: 'auswahl',
        darstellung: 'wahl',
        optionen: [
          { wert: '', label: 'Keine eigene Regel (Starthilfe nach dem Namen, sonst ohne Wirkung)' },
          ...alle,
          { wert: Status.KEINE, label: 'Ändert den Status nicht, ist nie gesperrt' },
        ],
        hilfe:
          'In welchen Status bringt dieses Ereignis das Fahrzeug? Eine Regel braucht beide Angaben.',
      },
    ],
  };
}

/**
 * Tells which built-in rule applies to a kind of this name while it has none of its own. The text
 * is empty if no rule is found for the key of the name. It begins with a space because it is
 * appended straight after a full stop. For a rule with two states, X and Y, it reads „X oder Y“.
 */
function starthilfe(name: string | null): string {
  const regel = Status.STANDARD.get(Status.artSchluessel(name));
  if (!regel) return '';
  const gilt = regel.gilt.map((id) => Status.statusName(null, id)).join(' oder ');
  return ` Ohne Angabe gilt für „${name}“: möglich im Status „${gilt}“, danach „${Status.statusName(null, regel.danach)}“.`;
}
