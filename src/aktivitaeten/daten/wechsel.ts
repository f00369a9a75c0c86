/*
 * Records who takes over responsibility or the helm of an activity, and works out the helm times.
 * The three changing methods go through wechseln, which queues the work, checks the moment and
 * loads the activity. The task handed to it then checks the person, prepares the record together
 * with its answer, and writes. Refusals are returned as results before anything is written, and an
 * answer is handed out after the write has finished.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import * as Logbuch from '../../logbuch/regeln/logbuch/index.ts';
import { UNBEKANNT } from '../../orte/regeln/saetze.ts';
import { NICHT_GEFUNDEN } from '../regeln/aktivitaet.ts';
import { besatzungsSchlange } from '../regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';
import * as Rudergaenger from '../regeln/rudergaenger.ts';
import {
  type Moment,
  positionAnhaengen,
  pruefeMoment,
  ruderFehler,
  ruderZeitenAus,
  verantwortungFehler,
} from '../regeln/uebergabe.ts';
import type { Doppelwechsel, Gewechselt, Ruderwechsel, Skipperwechsel } from '../regeln/wechsel.ts';

/** A change that is checked and not yet written. */
type Vorbereitet<A> = { readonly satz: Schreibeintrag; readonly antwort: A };

/** Changes of the one responsible and of the helm. They are only ever appended. */
const wechselDaten = abschnitt({
  /** The qualification of who takes over is recorded as a hint and never refuses the change. */
  async verantwortungWechseln(
    aktivitaetId: string,
    personId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<Skipperwechsel>> {
    return wechseln(this, aktivitaetId, roh, async (a, moment) => {
      // Runs inside the queues, so the activity checked here was loaded after earlier queued
      // changes had finished.
      const fehler = verantwortungFehler(a, personId, moment);
      if (fehler) return absage(fehler);
      return schreiben(this, await skipperwechsel(this, a, personId, moment));
    });
  },

  // Takes the same path as a change of responsibility, but the helm has no record per change: the
  // new entry joins a list inside one settings document.
  async rudergaengerWechseln(
    aktivitaetId: string,
    personId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<Ruderwechsel>> {
    return wechseln(this, aktivitaetId, roh, async (a, moment) => {
      const fehler = ruderFehler(a, personId, moment);
      if (fehler) return absage(fehler);
      return schreiben(this, await ruderwechsel(this, a, personId, moment));
    });
  },

  /** Either change or both at one moment: both are written, or none. */
  async verantwortlicherWechsel(
    aktivitaetId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<Doppelwechsel>> {
    const skipperId = alsText(roh['skipperPersonId']);
    const ruderId = alsText(roh['ruderPersonId']);
    // With neither person chosen there is nothing to write, so this is refused before any queue is
    // entered.
    if (!skipperId && !ruderId) {
      return absage({ allgemein: 'Bitte wählen, was wechselt, und wer neu eingetragen wird.' });
    }
    return wechseln(this, aktivitaetId, roh, async (a, moment) => {
      // Both people are checked before either change is prepared, so one answer can carry both
      // messages. Where both checks report under the same other key, the later spread wins, which
      // is the one for responsibility.
      const fehler = {
        ...(ruderId && unter('ruderPersonId', ruderFehler(a, ruderId, moment))),
        ...(skipperId && unter('skipperPersonId', verantwortungFehler(a, skipperId, moment))),
      };
      if (hatMeldung(fehler)) return absage(fehler);
      const skipper = skipperId ? await skipperwechsel(this, a, skipperId, moment) : null;
      const ruder = ruderId ? await ruderwechsel(this, a, ruderId, moment) : null;
      // One call takes one or two records; a change that was not asked for is null and drops out
      // here.
      await this.speicher.mehrereSpeichern([skipper, ruder].flatMap((w) => (w ? [w.satz] : [])));
      const teile = { skipper: skipper?.antwort ?? null, ruder: ruder?.antwort ?? null };
      return { ...gewechselt(a, moment), ...teile };
    });
  },

  async rudergaengerZeiten(reise: string | AktivitaetGeladen): Promise<Rudergaenger.Ruderzeit[]> {
    // A caller that already holds the loaded activity passes it in and saves a second load; an
    // identifier that finds nothing gives an empty list.
    const a = typeof reise === 'string' ? await this.aktivitaetLaden(reise) : reise;
    return a ? ruderZeitenAus(a, await this.reisezeit(a)) : [];
  },
});

type WechselDaten = typeof wechselDaten;
/**
 * Merges these methods into Daten, so that `this` can be passed to the helpers below and the other
 * sections can be called on it.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends WechselDaten {}
}

/** Holds the crew and the helm document from reading the activity to writing the change. */
async function wechseln<A>(
  daten: Daten,
  id: string,
  roh: Rohwerte,
  aufgabe: (a: AktivitaetGeladen, moment: Moment) => Promise<Ergebnis<A>>,
): Promise<Ergebnis<A>> {
  // The helm document is read, extended and written back whole, so two changes running side by
  // side would lose one entry. Both queues are taken even for a change of responsibility alone, in
  // this fixed order.
  return nacheinander(besatzungsSchlange(id), () =>
    nacheinander(Rudergaenger.dokumentId(id), async () => {
      const marken = await daten.logbuchZeitmarken(id);
      // The moment is checked before the activity is loaded, so a bad time is reported even when
      // the identifier is unknown.
      const moment = pruefeMoment(roh, daten.jetzt(), daten.jahrVon(), marken);
      if (hatMeldung(moment.fehler)) return absage(moment.fehler);
      const a = await daten.aktivitaetLaden(id);
      return a ? aufgabe(a, moment) : absage({ allgemein: NICHT_GEFUNDEN });
    }),
  );
}

async function skipperwechsel(
  daten: Daten,
  a: AktivitaetGeladen,
  personId: string,
  moment: Moment,
): Promise<Vorbereitet<Skipperwechsel>> {
  const pruefung = Logbuch.wechselPruefungFestgehalten(await daten.aktivitaetPruefung(a), personId);
  // nachgetragenAm is taken out and put back only when set, so a change entered on time is stored
  // without that key.
  const { nachgetragenAm, ...wechsel } = wechselsatz('ve', personId, moment, daten.jetzt());
  const objekt = {
    ...wechsel,
    aktivitaetId: a.aktivitaet.id,
    ...(nachgetragenAm && { nachgetragenAm }),
    ...(pruefung && { pruefung }),
  };
  return {
    satz: { tabelle: 'verantwortung', objekt },
    antwort: {
      ...gewechselt(a, moment),
      verantwortungId: objekt.id,
      name: nameIn(a, personId),
      pruefung,
    },
  };
}

async function ruderwechsel(
  daten: Daten,
  a: AktivitaetGeladen,
  personId: string,
  moment: Moment,
): Promise<Vorbereitet<Ruderwechsel>> {
  const id = Rudergaenger.dokumentId(a.aktivitaet.id);
  const bisher = await daten.einstellungLesen(id);
  const neu = wechselsatz('ru', personId, moment, daten.jetzt());
  // Copies the other keys of the document and puts the new entry last; without a document yet, the
  // spread adds nothing and the id is still set.
  const objekt = { ...bisher, id, wechsel: [...Rudergaenger.wechselIn(bisher), neu] };
  // The previous person at the helm is worked out from the activity as loaded, which does not
  // contain the new entry.
  return {
    satz: { tabelle: 'einstellungen', objekt },
    antwort: {
      ...gewechselt(a, moment),
      rudergaengerId: neu.id,
      name: nameIn(a, personId),
      vorher: Rudergaenger.aktuell(a.rudergaengerStart, a.rudergaenger, moment.geschehen),
    },
  };
}

/**
 * Writes a single change; the double change collects its records and writes them itself.
 */
async function schreiben<A>(daten: Daten, { satz, antwort }: Vorbereitet<A>): Promise<A> {
  await daten.speicher.mehrereSpeichern([satz]);
  return antwort;
}

function wechselsatz(praefix: string, personId: string, moment: Moment, erstelltAm: string) {
  const { ab, zeitHerkunft, zeitzone, nachgetragen, position } = moment;
  // An entry made afterwards carries its creation time here as well; otherwise the value is null.
  const nachgetragenAm = nachgetragen ? erstelltAm : null;
  const wann = { ab, erstelltAm, nachgetragenAm, zeitHerkunft, zeitzone };
  const satz = { id: neueId(praefix), personId, ...wann };
  return positionAnhaengen(satz, position);
}

function gewechselt(a: AktivitaetGeladen, { ab, nachgetragen, position }: Moment): Gewechselt {
  // A latitude that is a number is what counts as having a position.
  const mitPosition = typeof position.werte.breite === 'number';
  return { ok: true, id: a.aktivitaet.id, ab, nachgetragen, position: mitPosition };
}

function nameIn({ besatzung }: AktivitaetGeladen, personId: string): string {
  // Someone missing from the loaded crew gets the placeholder name instead of an error.
  return besatzung.find(({ person }) => person.id === personId)?.person.name ?? UNBEKANNT;
}

/** Files the message about the person under the field that chose that person. */
function unter(key: string, fehler: Meldungen | null): Meldungen {
  // No error becomes an empty object, which hatMeldung can be asked about. With the key
  // ruderPersonId, { personId: 'x' } turns into { ruderPersonId: 'x' }; other keys stay as they
  // are.
  const { personId, ...andere } = fehler ?? {};
  return personId ? { ...andere, [key]: personId } : andere;
}
