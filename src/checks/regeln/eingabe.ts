/*
 * Turns a loaded trip and the records of vehicle, crew and animals into the plain input from which
 * a check is made. eingabeAus joins both sources: the trip says who and what takes part, and the
 * records, looked up by id, add the details. The same conversion of certificates serves vehicle,
 * persons and animals. checkaktivitaet makes the separate, smaller summary for the page. Nothing
 * here loads or stores; missing records become empty values instead of errors.
 */
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { alsListe, alsText, textOderNull } from '../../kern/regeln/werte.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import * as Gebiete from '../../orte/regeln/gebiete/index.ts';
import { standVon } from '../../orte/regeln/saetze.ts';
import type { Nachweisstand } from '../../papiere/regeln/nachweis.ts';
import { hatAblauf } from '../../papiere/regeln/nachweise.ts';
import { ortKurz } from '../../routen/regeln/ort.ts';
import type { Checkreise } from './checkreise.ts';
import type { Checkeingabe, Fahrzeugangaben, Nachweisangaben } from './reisecheck/index.ts';

export interface Fahrzeugbestand {
  /**
   * Null when there is no record; fahrzeugangaben then works with empty values.
   */
  readonly stand: Fahrzeugstand | null;
  readonly komponenten: readonly Komponentenstand[];
  readonly nachweise: readonly Nachweisstand[];
}

/** The records of those on board, beside the trip itself. */
export interface Bordbestand {
  readonly fahrzeug: Fahrzeugbestand;
  readonly personen: readonly Stand<Objekt>[];
  readonly tiere: readonly Stand<Objekt>[];
  /** By the identifier of a person or an animal. */
  readonly nachweise: ReadonlyMap<string, readonly Nachweisstand[]>;
}

/** The trip that a check is about, as its page shows it. */
export interface Checkaktivitaet {
  readonly id: string;
  readonly name: string;
  readonly fahrzeugId: string;
  readonly fahrzeugName: string;
  readonly vonDatum: string;
  readonly bisDatum: string;
  readonly status: AktivitaetGeladen['status'];
  /**
   * Taken from the activity's stored status, while `status` above is the one worked out at
   * loading.
   */
  readonly storniert: boolean;
  /**
   * Set together with `tagDatum` when the check is about one day; both are null for a whole trip.
   */
  readonly abschnittId: string | null;
  readonly tagDatum: string | null;
  readonly tagHerkunft: Checkreise['herkunft'];
}

export function checkaktivitaet({ a, tag, herkunft }: Checkreise): Checkaktivitaet {
  const { bezeichnung, vonDatum, bisDatum, status } = a.aktuell.werte;
  return {
    id: a.aktivitaet.id,
    name: bezeichnung,
    fahrzeugId: a.fahrzeug.id,
    fahrzeugName: a.fahrzeug.name,
    vonDatum,
    bisDatum,
    status: a.status,
    storniert: status === 'storniert',
    abschnittId: tag?.objekt.id ?? null,
    tagDatum: tag?.aktuell.werte.datum ?? null,
    tagHerkunft: herkunft,
  };
}

export function eingabeAus(reise: Checkreise, bestand: Bordbestand): Checkeingabe {
  const { a, tag, stationen } = reise;
  // Someone without an entry in the map gets an empty list.
  const nachweise = (id: string) => (bestand.nachweise.get(id) ?? []).map(nachweisangaben);
  return {
    ...zeitraum(a, tag),
    fahrzeug: {
      ...fahrzeugangaben(bestand.fahrzeug),
      name: a.fahrzeug.name,
      welt: a.fahrzeug.welt,
    },
    gebiete: gebietsnamen(reise),
    gebietText: alsText(a.aktuell.werte.gebiet),
    wegpunkte: stationen.map(({ art, ort }) => {
      // Only these four values of a place go into the input.
      const { name, land, breite, laenge } = ortKurz(ort);
      return { art, name, land, breite, laenge };
    }),
    personen: a.besatzung.map(({ person, rolleText }) => ({
      name: person.name,
      rolle: rolleText,
      funktionen: alsListe(standVon(bestand.personen, person.id)?.aktuell.werte['funktionen']).map(
        alsText,
      ),
      nachweise: nachweise(person.id),
    })),
    tiere: a.tiere.map(({ id, name }) => {
      // An animal without a record is handled as one without values. Of the chip number only its
      // presence goes on, not the number itself.
      const werte = standVon(bestand.tiere, id)?.aktuell.werte ?? {};
      return {
        name,
        tierart: alsText(werte['tierart']),
        hatChip: alsText(werte['chipnummer']) !== '',
        nachweise: nachweise(id),
      };
    }),
  };
}

/** What a vehicle is and carries. */
export function fahrzeugangaben({
  stand,
  komponenten,
  nachweise,
}: Fahrzeugbestand): Fahrzeugangaben {
  // Only components that Komponenten.eingebaute lets through are listed. Certificates get no such
  // filter.
  return {
    artName: Fahrzeugarten.art(stand?.fahrzeug.art ?? '')?.name ?? '',
    werte: stand?.aktuell.werte ?? {},
    komponenten: Komponenten.eingebaute(komponenten).map((komponente) => ({
      name: nameVon(komponente),
      anzahl: komponente.aktuell.werte['anzahl'],
    })),
    nachweise: nachweise.map(nachweisangaben),
  };
}

/**
 * Of a scan only its existence is passed on, not the file name. An expiry date counts only if the
 * kind of certificate has one: a date still standing in a record of another kind becomes null.
 */
function nachweisangaben({ art, aktuell: { werte } }: Nachweisstand): Nachweisangaben {
  return {
    art: nameVon(art),
    gescannt: Boolean(werte['dateiName']),
    ausgestelltAm: textOderNull(werte['ausgestelltAm']),
    gueltigBis: hatAblauf(art.aktuell.werte) ? textOderNull(werte['gueltigBis']) : null,
    klassen: textOderNull(werte['klassen']),
  };
}

/**
 * A day starts and ends on its own date and never borrows the trip's times. For a trip from 1 to 5
 * July and its day 3 July with a start at 08:00 and no end, both dates are 3 July, `vonZeit` is
 * "08:00" and `bisZeit` is empty.
 */
function zeitraum({ aktuell: { werte } }: Checkreise['a'], tag: Checkreise['tag']) {
  const { datum, beginnZeit, endeZeit } = tag?.aktuell.werte ?? {};
  return {
    vonDatum: datum ?? werte.vonDatum,
    vonZeit: (tag ? beginnZeit : werte.vonZeit) ?? '',
    bisDatum: datum ?? werte.bisDatum,
    bisZeit: (tag ? endeZeit : werte.bisZeit) ?? '',
  };
}

/**
 * The area chosen at the trip, then those of its places. A place's own area stays out: the place goes
 * along by itself, and its area may come into being only with the rules of this very check.
 */
function gebietsnamen({ a, ketten }: Checkreise): { name: string }[] {
  // A chain that consisted only of the place's own area is empty after this and drops out.
  const gemeinsame = ketten
    .map((kette) => kette.filter(({ ebene }) => ebene !== 'ort'))
    .filter((kette) => kette.length > 0);
  // Places in the same area give the same chain of ids and so one entry. Two chains 1>2 become
  // one, but 1>2 and 1>2>3 both stay, since the whole path is the key. A Map keeps the order in
  // which keys first came, hence the order of the chains.
  const einmalige = new Map(
    gemeinsame.map((kette) => [kette.map(({ id }) => id).join('>'), kette]),
  );
  const namen = [...einmalige.values()].map((kette) => Gebiete.pfadText(kette, ', '));
  return [...(a.gebiet ? [a.gebiet.name] : []), ...namen].map((name) => ({ name }));
}
