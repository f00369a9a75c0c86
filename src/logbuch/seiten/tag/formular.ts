/*
 * Builds the forms that add a day to an activity and change an existing day. Each loads its record
 * first and ends on a not-found page if there is none. It then waits for the fields, because the
 * places on offer depend on the activity and on the day, and only after that opens the form. The
 * field list is made once per opening: `gruppen` returns the same array on each call, so the
 * choice of places does not follow what is entered.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { ausblendenFeld } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { AbgeleiteterOrt, Ortoptionen } from '../../../routen/regeln/ortoptionen.ts';
import type { Tag } from '../../regeln/geladen.ts';
import { logbuchKrumen, tagAdresse, tagKrume } from '../krumen.ts';

const ZEITEN: readonly Feld[] = [
  { key: 'datum', label: 'Datum', typ: 'datum' },
  {
    key: 'beginnZeit',
    label: 'Beginn (Uhrzeit)',
    typ: 'zeit',
    hilfe:
      'Freiwillig. Für das Wetter des Tages nötig, denn es gilt für die Ankunftszeit an jedem Punkt.',
  },
  { key: 'endeZeit', label: 'Ende (Uhrzeit)', typ: 'zeit', hilfe: 'Freiwillig.' },
];

/**
 * These fields carry places that were stored as plain text. `tagesfelder` adds both as soon as one
 * of them has a value, and a new day does not get them.
 */
const FRUEHERE_ORTE: readonly Feld[] = [
  {
    key: 'von',
    label: 'Von (früher als Text eingetragen)',
    typ: 'text',
    hilfe: 'Wird nur noch angezeigt, wenn kein Startort gewählt ist.',
  },
  {
    key: 'nach',
    label: 'Nach (früher als Text eingetragen)',
    typ: 'text',
    hilfe: 'Wird nur noch angezeigt, wenn kein Zielort gewählt ist.',
  },
];

const TEXTE: readonly Feld[] = [
  {
    key: 'wetterHand',
    label: 'Wetter von Hand (freiwillig)',
    typ: 'text',
    hilfe:
      'Ersetzt das Wetter, das die App aus den Orten holt. Leer lassen: Dann gilt das online geholte Wetter.',
  },
  { key: 'notiz', label: 'Notiz', typ: 'text' },
];

const AUSBLENDEN = ausblendenFeld(
  'Ausgeblendete Tage stehen weiter im Logbuch unter „Ausgeblendete Tage“. Es wird nichts gelöscht.',
);

/** `id` names the activity of a new day, or the day to change. */
export function abschnittFormular(modus: 'neu' | 'aendern', id: string): Promise<void> {
  return modus === 'neu' ? tagErgaenzen(id) : tagAendern(id);
}

/**
 * A new day calls `tagesfelder` without a day, so it has neither the old text places nor the field
 * for hiding. The id for the page afterwards comes from the saved result, since it does not exist
 * before.
 */
async function tagErgaenzen(aktivitaetId: string): Promise<void> {
  const a = await daten().aktivitaetLaden(aktivitaetId);
  if (!a) return nichtGefunden('Nicht gefunden');
  const titel = 'Tag ergänzen';
  const felder = await tagesfelder(aktivitaetId);
  einfachFormular({
    titel,
    krumen: logbuchKrumen(a, [[titel]]),
    zurueck: aktivitaetAdresse(aktivitaetId),
    intro: absatz(
      'Ein Tag, der nicht zum vorbereiteten Zeitraum gehört, geht auch. Er wird dann als „außerhalb des Zeitraums“ gekennzeichnet.',
    ),
    werte: {},
    gruppen: () => [{ felder }],
    speichern: (werte) => daten().abschnittAnlegen(aktivitaetId, werte),
    meldung: () => 'Tag ergänzt.',
    danach: ({ id }) => tagAdresse(id),
  });
}

async function tagAendern(id: string): Promise<void> {
  const geladen = await daten().abschnittLaden(id);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { abschnitt, aktivitaet } = geladen;
  const titel = 'Tag ändern';
  // The field for hiding is added here and not in `tagesfelder`, because that list also serves new
  // days.
  const felder = [...(await tagesfelder(abschnitt.objekt.aktivitaetId, abschnitt)), AUSBLENDEN];
  // The default for `ausgeblendet` must stand before the spread. A day without that key starts
  // with `nein`, and a stored `ja` replaces the default; in the other order each day would open as
  // not hidden.
  einfachFormular({
    titel,
    krumen: logbuchKrumen(aktivitaet, [tagKrume(abschnitt), [titel]]),
    zurueck: tagAdresse(id),
    werte: { ausgeblendet: 'nein', ...abschnitt.aktuell.werte },
    gruppen: () => [{ felder }],
    // Besides the new values, the entry that was loaded when the form opened is handed over, not
    // one fetched at the time of saving.
    speichern: (werte) => daten().abschnittAendern(id, werte, abschnitt.aktuell),
    meldung: aenderungsmeldung,
    danach: () => tagAdresse(id),
  });
}

async function tagesfelder(aktivitaetId: string, tag?: Tag): Promise<Feld[]> {
  const { von, nach, startOrtId, zielOrtId } = tag?.aktuell.werte ?? {};
  // The places already chosen for the day go along with the request for options. For a new day
  // both are undefined, and the day id is passed as null.
  const gewaehlt = [startOrtId, zielOrtId];
  const orte = await daten().etappeOrtOptionen(aktivitaetId, gewaehlt, tag?.objekt.id ?? null);
  // One old text is enough for both fields: `von` filled and `nach` empty still shows the pair, so
  // the missing half can be completed.
  return [...ZEITEN, ...ortsfelder(orte), ...(von || nach ? FRUEHERE_ORTE : []), ...TEXTE];
}

function ortsfelder({ optionen, nurPlan, abgeleitet }: Ortoptionen): Feld[] {
  // `sonst` is the place that is used while the field stays empty. If there is one, its name and
  // origin are added to the hint; null or undefined leaves the hint as it was passed in.
  const feld = (
    key: string,
    label: string,
    hilfe: string,
    sonst?: AbgeleiteterOrt | null,
  ): Feld => ({
    key,
    label,
    typ: 'auswahl',
    optionen,
    leerText: '– noch nicht gewählt –',
    hilfe: sonst
      ? `${hilfe} Bleibt das Feld leer, nimmt die App „${sonst.name}“ (${sonst.herkunftText}).`
      : hilfe,
  });
  const woher = nurPlan
    ? 'Zur Wahl stehen die Orte der Gesamtplanung dieser Reise (Start, Zwischenziele, Ziel). Weitere Orte trägst du bei der Aktivität ein.'
    : 'Die Aktivität hat noch keine geplanten Orte, darum stehen alle Orte zur Wahl.';
  // With no options at all, the hint of the start field says where places are created instead of
  // where the list comes from. The field itself stays, with just its empty choice.
  return [
    feld(
      'startOrtId',
      'Startort des Tages',
      optionen.length > 0 ? woher : 'Es gibt noch keine Orte. Lege sie unter Stammdaten › Orte an.',
      abgeleitet?.start,
    ),
    feld(
      'zielOrtId',
      'Zielort des Tages',
      'Aus derselben Liste. Das Wetter und die ETA dieses Tages nehmen genau diese zwei Orte.',
      abgeleitet?.ziel,
    ),
  ];
}
