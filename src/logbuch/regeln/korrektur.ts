/** What a correction by hand may do to an event, and what it leaves on record. */
import { verantwortlicher } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import { alsText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import type { Ereigniskern } from './geladen.ts';
import {
  ereignisZeit,
  geschehen,
  istStoerungArt,
  type PositionAenderung,
  zoneDerKorrektur,
} from './logbuch/index.ts';
import { NICHT_VERGANGEN, pruefeEreignis } from './pruefung.ts';
import type { EreignisWerte } from './saetze.ts';

/**
 * A correction is worked out here as new values, or refused with messages keyed by field; nothing
 * is stored. The raw input is checked first, then merged with the stored and the shown values, and
 * the merged result is held against the prohibitions. Only then follow the consequences of a
 * changed time and, last, of a changed position, which needs a reason and yields a record of its
 * own. Each refusal ends the work at once, so the user sees the messages of one stage at a time.
 */
const MAX_WARUM = 300;

export interface Korrektur {
  readonly werte: EreignisWerte;
  /**
   * Present only when the latitude or longitude has really changed.
   */
  readonly positionAenderung?: PositionAenderung;
}

/**
 * Whatever the input does not speak of stays: answers, tank values, source, marks and photo. So does
 * what was added since a form showed the values `gezeigt`, unless the user changed the same field.
 */
export function korrigiere(
  geladen: Ereigniskern,
  roh: Rohwerte,
  jetzt: string,
  gezeigt: Werte = geladen.aktuell.werte,
): Ergebnis<Korrektur> {
  const alt = geladen.aktuell.werte;
  const pruefung = pruefeEreignis(roh, geladen.arten, null, alt.artId);
  if (!pruefung.ok) return absage(pruefung.fehler);
  // Fields that the input leaves out take the value that was shown, so the merge sees no change by
  // the user in them.
  const eingabe = { ...gezeigt, ...pruefung.werte };
  const werte = aenderungenUeberlegen(alt, gezeigt, eingabe, ZUSAMMEN.ereignis) as EreignisWerte;
  // The prohibitions look at the merged values, not at the raw input, so they judge what would
  // really be stored.
  const verbot = verboten(geladen, werte);
  if (hatMeldung(verbot)) return absage(verbot);
  // A correction of the text alone never gets in here and leaves the zone and the origin of the
  // time as they were.
  if (weichtAb(alt, werte, 'datum', 'zeit')) {
    const zeitpunkt = ereignisZeit(alt);
    const { erstelltAm } = geladen.ereignis;
    // The time of creation belongs to the event and not to its values, so it is added for working
    // out when the event happened.
    const vorher = { zeitpunkt, geschehen: geschehen({ ...alt, erstelltAm }, zeitpunkt) };
    const { zeitzone } = zoneDerKorrektur(vorher, ereignisZeit(werte), jetzt);
    const nachher = ereignisZeit(werte) + (zeitzone ?? '');
    // Only an event entered afterwards is barred from the future. The current minute still passes:
    // at 14:05, a time of 14:05 is accepted and 14:06 refused.
    if (alt.nachgetragen === 'ja' && weltMinute(nachher) > weltMinute(jetzt)) {
      return absage({ zeit: NICHT_VERGANGEN });
    }
    // The zone is replaced together with the time, since the old one was found for the old time.
    Object.assign(werte, { zeitHerkunft: 'hand', zeitzone });
  }
  const [vorher, nachher] = [positionVon(alt), positionVon(werte)];
  // Without a move no reason is asked for, and the stored origin and accuracy overwrite whatever
  // the merge made of them.
  if (!weichtAb(vorher, nachher, 'breite', 'laenge')) {
    // The same place stays what it was, also when the input knows nothing of its origin.
    const { positionQuelle = null, positionGenauigkeit = null } = alt;
    return { ok: true, werte: { ...werte, positionQuelle, positionGenauigkeit } };
  }
  const warum = alsText(roh['positionWarum']);
  const meldung = warumMeldung(warum);
  if (meldung) return absage({ positionWarum: meldung });
  // Whoever is responsible at the moment of the correction is recorded, not whoever was when the
  // event happened. Without an activity the list is empty and the fallback text stands in.
  const person = verantwortlicher(geladen.aktivitaet?.verantwortung ?? [], jetzt);
  const positionAenderung = {
    am: jetzt,
    warum,
    wer: person?.name ?? 'kein Verantwortlicher eingetragen',
    werPersonId: person?.personId ?? null,
    alt: vorher,
    neu: nachher,
  };
  return { ok: true, werte, positionAenderung };
}

/** Absent and null count as equal. */
export function weichtAb(alt: Rohwerte, neu: Rohwerte, ...keys: readonly string[]): boolean {
  // Apart from that the comparison is strict: 5 and '5' differ, and so do null and an empty text.
  return keys.some((key) => (alt[key] ?? null) !== (neu[key] ?? null));
}

/** The alarm of a person over board and the lines that follow it. */
function gehoertZuMob(werte: EreignisWerte): boolean {
  return !!((werte['mob'] && werte['startMs']) || werte['mobZu']);
}

/**
 * An empty object means that nothing is forbidden. The first rule that applies answers alone.
 */
function verboten({ ereignis, aktuell, arten }: Ereigniskern, neu: EreignisWerte): Meldungen {
  const alt = aktuell.werte;
  const art = arten.find(({ objekt }) => objekt.id === neu.artId)?.aktuell.werte;
  // Only the switch to this kind is refused. An event that already has it can be corrected, and so
  // can one with a `vorgangId`.
  if (neu.artId !== alt.artId && !ereignis.vorgangId && istStoerungArt(art?.bezeichnung)) {
    return {
      artId:
        'Eine Störung meldest du mit „Ereignis eintragen“ oder „Nachtragen“, damit sie auch in der Werkstatt steht. Ändere hier nicht die Art.',
    };
  }
  // Only the step from visible to hidden counts, so an event that is hidden already can still be
  // corrected.
  const blendetAus = neu.ausgeblendet === 'ja' && alt.ausgeblendet !== 'ja';
  if (alt['tankGebucht'] && blendetAus) {
    return {
      allgemein:
        'Ein Tankvorgang wird nicht ausgeblendet oder gelöscht. Ändere ihn stattdessen („Tankvorgang ändern“), auch auf 0 Liter.',
    };
  }
  // A position is fixed only once there is a latitude; one that is missing may still be added by
  // hand.
  const fest = ['datum', 'zeit', 'artId', ...(alt.breite == null ? [] : ['breite', 'laenge'])];
  // This reads the stored value, so one correction cannot declare an emergency an exercise and
  // hide it as well. A missing value counts as an emergency.
  const ernstfall = alt['uebung'] !== 'uebung';
  if (gehoertZuMob(alt) && (weichtAb(alt, neu, ...fest) || (blendetAus && ernstfall))) {
    return {
      allgemein:
        'Bei „Person über Bord“ bleiben die automatisch erfassten Zeiten und Positionen unverändert, und ein Ernstfall wird nicht ausgeblendet. Ergänzungen trägst du als Text oder unter „Person über Bord: Angaben“ ein.',
    };
  }
  return {};
}

/**
 * Both sides of the comparison go through the same conversion, so it is numbers or null that are
 * compared and put on record.
 */
function positionVon({ breite, laenge, positionQuelle }: EreignisWerte) {
  return {
    breite: zahlOderNull(breite),
    laenge: zahlOderNull(laenge),
    quelle: positionQuelle ?? null,
  };
}

/**
 * Null means that the reason will do. Exactly 300 characters pass, 301 do not.
 */
function warumMeldung(warum: string): string | null {
  if (warum === '') {
    return 'Bitte schreibe, warum die Position geändert wird. Das steht danach mit Zeit und Verantwortlichem im Verlauf.';
  }
  return warum.length > MAX_WARUM ? `Bitte höchstens ${MAX_WARUM} Zeichen eingeben.` : null;
}
