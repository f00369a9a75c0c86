/*
 * Builds the request that asks which papers and basic equipment one vehicle must carry in its home
 * country, and the preview of that request. `anfrageBauen` takes the day, the country and the
 * vehicle and gives either a request or the texts of what is absent, so a caller has to look at
 * `ok` before it reads `anfrage`. `vorschau` works from the finished request and not from the
 * input. The line form that `AUFGABE.format` demands is the one that `zeileLesen` in punkte.ts
 * reads, so the two must change together.
 */
import { alsText } from '../../../kern/regeln/werte.ts';
import { type Anfrage, RECHERCHEREGELN } from '../reisecheck/anfrage.ts';
import { type Fahrzeugangaben, fahrzeugBlock, verkehrsarten } from '../reisecheck/fahrzeugblock.ts';
import { fahrzeugZeile, teileZeile } from '../reisecheck/vorschau.ts';

/** The service has no fields for quantities, so the task demands a line that can be read. */
export const AUFGABE = {
  zweck: [
    'GRUNDCHECK: Untersuche keine Reise, sondern nur, was dieses Fahrzeug an seinem Heimatort (dem Land in den Gebieten der Reise) ständig an Papieren und Grundausrüstung mitführen muss.',
    'Es gibt keine Besatzung und keine Personen.',
    'Lass Befähigungen, Grenzen, den Schengen-Raum, Tiere, Maut und Reiseregeln weg.',
    'Nimm nur auf, was im Heimatland für diese Fahrzeugart amtlich vorgeschrieben ist (je nach Fahrzeugart zum Beispiel Fahrzeugpapiere, Warndreieck, Warnweste, Verbandkasten, Feuerlöscher, Rettungsmittel).',
    'Pflicht und Quelle zuerst, gib nie eine Empfehlung als Pflicht aus.',
  ].join(' '),
  format: [
    'Jede Anforderung hat subjectKey "vehicle" und subjectType "Fahrzeug".',
    'Das Feld requirement hat genau eine dieser beiden Formen: "Name | Menge | je Fahrzeug | kurze Erklärung" oder "Name | Menge | je Person | kurze Erklärung", mit senkrechten Strichen.',
    'Die Menge ist eine ganze Zahl ab 1.',
    '„je Person“ gilt, wenn die Menge von der Zahl der Personen im Fahrzeug abhängt, zum Beispiel eine Warnweste je Person.',
    'proofKey ist "Papier" für Dokumente oder "Ausrüstung" für Gegenstände.',
    'Ein Name steht für genau einen Gegenstand oder ein Papier, zum Beispiel "Zulassungsbescheinigung Teil 1", "Zulassungsbescheinigung Teil 2", "Warndreieck", "Warnweste", "Feuerlöscher".',
    'Erfinde keine Anforderung. Gib Unsicheres mit dem Status "Prüfen" und niedriger Sicherheit an.',
  ].join(' '),
};

export interface Grundanfrage extends Anfrage {
  readonly basicCheck: {
    readonly task: string;
    readonly format: string;
    readonly homeCountry: string;
  };
}

type Gebaut =
  | { readonly ok: true; readonly fehler: readonly string[]; readonly anfrage: Grundanfrage }
  | { readonly ok: false; readonly fehler: readonly string[] };

export function anfrageBauen(eingabe: {
  readonly heute?: string;
  readonly land?: string | null;
  readonly fahrzeug?: Fahrzeugangaben | null;
}): Gebaut {
  const { fahrzeug } = eingabe;
  const land = alsText(eingabe.land);
  const heute = alsText(eingabe.heute);
  // All three tests run, so the user sees every reason at once; an empty input gives three texts.
  // A test that finds nothing wrong leaves `false`, which the filter takes out. The day must be
  // exactly of the form 2026-06-15, so a timestamp is refused too.
  const fehler = [
    !fahrzeug && 'Das Fahrzeug wurde nicht gefunden.',
    !land &&
      'Das Heimatland ist noch nicht bekannt. Wähle zuerst den Heimatstandort des Fahrzeugs, dessen Ort geprüft ist (Stammdaten › Orte).',
    !/^\d{4}-\d{2}-\d{2}$/.test(heute) && 'Das heutige Datum fehlt.',
  ].filter((text) => text !== false);
  if (!fahrzeug || fehler.length > 0) return { ok: false, fehler };
  // The order of these members matters, because the fingerprint of a request depends on it. A new
  // member or another order gives the same question a different fingerprint.
  const anfrage = {
    trip: {
      title: 'Grundcheck',
      start: `${heute}T00:00:00`,
      end: `${heute}T23:59:00`,
      trafficModes: verkehrsarten(fahrzeug.welt),
      checkMode: 'free',
      areas: [{ key: 'G1', name: land, type: 'Land', path: land }],
    },
    vehicle: fahrzeugBlock(fahrzeug),
    persons: [],
    animals: [],
    locale: 'de-DE',
    basicCheck: { task: AUFGABE.zweck, format: AUFGABE.format, homeCountry: land },
    researchPolicy: RECHERCHEREGELN,
  };
  return { ok: true, fehler: [], anfrage };
}

/** The question itself, which is the same on every day. */
export function ohneTag<A extends { readonly trip?: object }>(anfrage: A): A {
  // Start and end are emptied and not removed, so the members and their order stay as they were.
  // The request that was passed in is not changed.
  return { ...anfrage, trip: { ...anfrage.trip, start: '', end: '' } };
}

/** What is about to leave the device, line by line. */
export function vorschau({ trip, vehicle }: Grundanfrage): string[] {
  // A line whose value is unknown is `false` here and falls out, such as the seats when they are
  // null.
  return [
    `Heimatland: ${trip.areas[0]?.name ?? ''}`,
    fahrzeugZeile(vehicle),
    vehicle.seats !== null && `Plätze: ${vehicle.seats}`,
    teileZeile(vehicle),
    'Keine Besatzung, keine Namen, keine Nummern.',
  ].filter((zeile) => typeof zeile === 'string');
}
