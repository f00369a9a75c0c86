/** Whose proof a document becomes. What the page says is what the save will do. */

import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { absatz, block } from '../../../kern/seiten/bloecke.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { artVon, personZuordnen, sprichtDagegen } from '../../regeln/erfassung/index.ts';
import { type Sitzung, werteVon } from '../sitzung.ts';
import { auswahl } from './auswahl.ts';

/**
 * A change to one of these fields runs the matching again; changes to other fields leave the
 * chosen person as it is.
 */
const IDENTITAET = ['nachname', 'vorname', 'geburtsdatum'];

/**
 * Compares the document with everybody. Whose page led here gets it only where nothing on it speaks
 * against her.
 */
export async function personVorschlagen(s: Sitzung): Promise<void> {
  const { person, vorgabe } = s;
  // The list and the match are renewed even after a choice by hand, because the select and the
  // sentence below it read both. Only `wahl` is left alone then.
  person.bekannte = await daten().erfassungPersonen();
  person.zuordnung = personZuordnen(werteVon(s), person.bekannte, vorgabe?.personId);
  if (person.vonHand) return;
  const { art, person: gefunden } = person.zuordnung;
  // Only these two results choose a person unasked. 'neu' chooses a new one, and whatever else
  // comes back, such as 'andere', becomes '?', which `einwandGegen` turns down on saving until
  // somebody is chosen.
  const eindeutig = art === 'gleich' || art === 'erwartet';
  if (eindeutig) person.wahl = gefunden?.id ?? 'neu';
  else person.wahl = art === 'neu' ? 'neu' : '?';
}

/** Another name or date of birth may be another person's. */
export async function neuZuordnen(s: Sitzung, rolle: string): Promise<void> {
  const vonPerson = artVon(s.artId)?.gehoertZu === 'person';
  if (vonPerson && IDENTITAET.includes(rolle)) await personVorschlagen(s);
}

export function personBereich(s: Sitzung): HTMLElement {
  const { person } = s;
  const { vorname, nachname } = werteVon(s);
  const gelesen = aufgezaehlt([vorname, nachname], ' ');
  const optionen = [
    ...(person.wahl === '?' ? [{ wert: '?', label: 'Bitte wählen …' }] : []),
    ...person.bekannte.map(({ id, name }) => ({ wert: id, label: name })),
    { wert: 'neu', label: gelesen ? `Neue Person: ${gelesen}` : 'Neue Person' },
  ];
  const satz = absatz(zuordnungssatz(s));
  return block(
    'Zu welcher Person gehört das?',
    satz,
    auswahl('person', 'Person', optionen, person.wahl, (wert) => {
      // Going back to '?' clears `vonHand`, so the next matching may choose again. With an id or
      // 'neu' it's set, and `personVorschlagen` no longer touches the choice.
      Object.assign(person, { wahl: wert, vonHand: wert !== '?' });
      satz.textContent = zuordnungssatz(s);
    }),
  );
}

/**
 * Follows the choice first and the match second, so it stays right after a choice by hand. '?' and
 * 'neu' are no ids and have to be dealt with before the lookup.
 */
function zuordnungssatz(s: Sitzung): string {
  const { wahl, bekannte, zuordnung } = s.person;
  const gefunden = zuordnung?.person;
  if (wahl === '?') {
    return zuordnung?.art === 'andere'
      ? `Name oder Geburtsdatum auf dem Dokument passen nicht zu „${gefunden?.name}“. Bitte wähle, zu wem es gehört.`
      : `Das könnte „${gefunden?.name}“ sein, aber nicht alles passt genau. Bitte wähle.`;
  }
  if (wahl === 'neu') {
    return zuordnung?.art === 'neu'
      ? 'Es gibt noch keine passende Person. Mit „Neue Person“ wird sie aus diesem Dokument angelegt.'
      : 'Aus diesem Dokument wird eine neue Person angelegt.';
  }
  const gewaehlte = bekannte.find(({ id }) => id === wahl);
  // A choice by hand outlives a reload of `bekannte`, so its id may be missing from the new list.
  if (!gewaehlte) return 'Diese Person gibt es nicht mehr. Bitte wähle eine andere.';
  if (zuordnung?.art === 'gleich' && gefunden?.id === wahl) {
    return `Name und Geburtsdatum passen zu „${gewaehlte.name}“. Das Dokument wird dort abgelegt.`;
  }
  // A contradiction is only mentioned here and doesn't undo the choice.
  return sprichtDagegen(werteVon(s), gewaehlte)
    ? `Das Dokument wird bei „${gewaehlte.name}“ abgelegt, obwohl Name oder Geburtsdatum nicht passen.`
    : `Das Dokument wird bei „${gewaehlte.name}“ abgelegt.`;
}
