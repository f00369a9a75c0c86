/** One tap, one entry. */

import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { istKartenArt, istWetterArt } from '../../karte/regeln/karte/index.ts';
import { frischePosition } from '../../kern/seiten/geraet/position.ts';
import { h } from '../../kern/seiten/h.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { type Ereignisknopf, tankhinweis } from '../../logbuch/regeln/logbuch/index.ts';
import { motorHinweis } from '../../zaehler/regeln/motoren/index.ts';
import { type Ausgang, abgesagt, type Bedienung } from './bedienung.ts';
import type { Cockpitdaten } from './laden.ts';
import { motorHinweisSetzen } from './meldung.ts';
import { mobAdresse } from './seemannschaft/manoever/karten.ts';
import { manoeverNachFesthalten } from './seemannschaft/manoever/lauf.ts';
import { wetterKnopf } from './wetter.ts';

type Art = Pick<Ereignisknopf, 'id' | 'name' | 'ablauf'>;

const IN_DER_WERKSTATT =
  ' Steht auch in der Werkstatt, Einschränkung: bleibt nutzbar. Du kannst sie dort ändern.';

/**
 * Map and weather kinds return before the status check, so a status that forbids the name does not
 * disable their buttons.
 */
export function ereignisKnopf(c: Cockpitdaten, b: Bedienung, art: Art): HTMLElement | null {
  if (istKartenArt(art.name)) {
    return b.wegKnopf(aktivitaetAdresse(c.id, 'karte'), art.name, 'taste');
  }
  if (istWetterArt(art.name)) {
    return wetterKnopf(c.a, b, art.name);
  }
  // Without a status there is no verdict, and the button stays usable.
  const pruefung = c.status?.pruefe(art.name);
  if (pruefung && !pruefung.erlaubt) return gesperrt(art.name, pruefung.grund);
  return b.taste(art.name, 'taste', () => eintragen(c, art), { schreibtHeute: true });
}

/** Starts measuring a manoeuvre, and gives the page that follows a new event, where one does. */
export async function folgeAktion(
  aktivitaetId: string,
  ereignisId: string,
  { ablauf }: Pick<Art, 'ablauf'>,
): Promise<string | null> {
  // A kind without a sequence starts no measurement and leads to no page.
  if (!ablauf) return null;
  const fragen = aktivitaetAdresse(aktivitaetId, `cockpit/aktion/${enc(ereignisId)}`);
  const start = await manoeverNachFesthalten(aktivitaetId, ereignisId);
  // The event is already stored at this point, so a failed start, or one without a manoeuvre,
  // still leads to its questions.
  if (!start.ok || !start.manoever) return fragen;
  // Both flags are needed; a manoeuvre with mob set that is not running is decided by the line
  // below.
  if (start.mob && start.laeuft) return mobAdresse(aktivitaetId, ereignisId);
  return start.seite ? fragen : null;
}

/**
 * Stores the event first, because the follow-up needs its id. A refusal ends here, before any hint
 * is set or measurement started.
 */
async function eintragen(c: Cockpitdaten, art: Art): Promise<Ausgang> {
  const ereignis = await daten().ereignisSchnell(c.id, art.name, {
    artId: art.id,
    position: frischePosition(),
  });
  if (!ereignis.ok) return abgesagt(ereignis);
  // Set before the possible jump to another page, since that return skips everything below.
  motorHinweisSetzen(motorHinweis(c.hatMotor, art.name, c.motoren));
  const weiter = await folgeAktion(c.id, ereignis.id, art);
  if (weiter) return { weiter };
  const text = `${art.name} gespeichert, ${ereignis.zeit} Uhr.`;
  // The workshop sentence takes the place of the fuel hint; the two are not shown together.
  if (ereignis.vorgangId) return { text: text + IN_DER_WERKSTATT };
  return { text: [text, tankhinweis(art.name, art.ablauf)].filter(Boolean).join(' ') };
}

/**
 * The aria-label replaces the button's content for screen readers, so it has to repeat the reason
 * shown in the small text.
 */
function gesperrt(name: string, grund: string): HTMLElement {
  return h(
    'button',
    { type: 'button', class: 'taste', disabled: true, 'aria-label': `${name}: gesperrt, ${grund}` },
    name,
    h('small', { text: grund }),
  );
}
