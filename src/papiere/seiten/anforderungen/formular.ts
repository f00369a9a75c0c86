/*
 * Runs the form that adds a requirement to a vehicle or changes an existing one. Both ways load
 * their data first, end at the not-found page if the vehicle is missing, and share `rahmen` for
 * title, trail, fields and the way back. They differ in the starting values, the save call and the
 * field `GILT`, which appears only when changing.
 */
import { verantwortlichenName } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { type Fahrzeugstand, nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsListe } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Nachweisart } from '../../regeln/nachweisart.ts';
import { besitzerAdresse, besitzerKrumen } from '../besitzer/tabelle.ts';
import { artenWahl, fehlendeArt, nochKeineArt } from '../nachweisarten/bausteine.ts';

/**
 * A new requirement doesn't show this field, but starts with `gilt: 'ja'` among its values.
 */
const GILT: Feld = {
  key: 'gilt',
  label: 'Gilt die Anforderung?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [
    { wert: 'ja', label: 'Ja, sie gilt' },
    { wert: 'nein', label: 'Nein, abgeschaltet' },
  ],
};

/** `id` names the vehicle of a new requirement, or the requirement to change. */
export function anforderungFormular(modus: 'neu' | 'aendern', id: string): Promise<void> {
  return modus === 'neu' ? anlegen(id) : aendern(id);
}

async function anlegen(fahrzeugId: string): Promise<void> {
  // Neither load needs the other's result, so they run side by side. Only kinds of proof for
  // persons are asked for.
  const [fahrzeug, arten] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().nachweisartenListe('person'),
  ]);
  if (!fahrzeug) return nichtGefunden('Nicht gefunden');
  einfachFormular({
    ...rahmen('Anforderung hinzufügen', fahrzeug, angebotene(arten, [])),
    werte: { gilt: 'ja' },
    speichern: (roh) => daten().anforderungAnlegen(fahrzeugId, roh),
    meldung: () => 'Anforderung angelegt.',
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().anforderungLaden(id);
  // The vehicle's id is known only from the requirement, so these loads run one after the other.
  // If the requirement is missing, `fahrzeug` is falsy too, and the one check below covers both
  // cases.
  const fahrzeug = geladen && (await daten().fahrzeugLaden(geladen.objekt.fahrzeugId));
  if (!fahrzeug) return nichtGefunden('Nicht gefunden');
  const { aktuell, arten } = geladen;
  einfachFormular({
    ...rahmen('Anforderung ändern', fahrzeug, angebotene(arten, aktuell.werte['artIds']), GILT),
    werte: aktuell.werte,
    // `aktuell` goes along with the input, so the save call knows which state the form was filled
    // from.
    speichern: (roh) => daten().anforderungAendern(id, roh, aktuell),
    meldung: aenderungsmeldung,
  });
}

/** Hiding a kind never takes it from a requirement that accepts it. */
function angebotene(arten: readonly Nachweisart[], akzeptierte: unknown): Nachweisart[] {
  // A hidden kind stays on offer only if its id is among the accepted ones. With K hidden, a new
  // requirement passes `[]` and K is left out; one whose `artIds` hold K still lists it. Without
  // this, the form would have no option for a choice already made.
  return arten.filter(
    (art) => !istAusgeblendet(art) || alsListe(akzeptierte).includes(art.objekt.id),
  );
}

/**
 * `weitere` are appended after the common fields. The result is spread into the form's options, to
 * which each caller adds its own values and save call.
 */
function rahmen(titel: string, stand: Fahrzeugstand, arten: Nachweisart[], ...weitere: Feld[]) {
  const { id, art } = stand.fahrzeug;
  const zurueck = besitzerAdresse('fahrzeug', id);
  const wer = verantwortlichenName(Fahrzeugarten.artSicher(art).welt);
  return {
    titel,
    krumen: krumen([...besitzerKrumen('fahrzeug', id, nameVon(stand)), [titel]]),
    zurueck,
    intro: arten.length > 0 ? einleitung(wer) : nochKeineArt('Personen'),
    // Without a single kind to choose from there are no fields at all, and the intro says so
    // instead of explaining the choice.
    gruppen: () => (arten.length > 0 ? [{ felder: [...felder(arten), ...weitere] }] : []),
    nachwort: fehlendeArt(arten),
    danach: () => zurueck,
  };
}

function einleitung(wer: string): HTMLElement {
  return absatz(
    `Welche Nachweise braucht ein ${wer} für dieses Fahrzeug? Es genügt jeweils eine der Arten, die du wählst. Legst du mehrere Anforderungen an, müssen alle erfüllt sein. Für die Verantwortlichen zählt nur ein Nachweis mit Scan oder Foto.`,
  );
}

/**
 * The ids chosen under `artIds` are alternatives: one of them is enough. Proofs that are needed
 * together take a requirement each.
 */
function felder(arten: readonly Nachweisart[]): Feld[] {
  return [
    {
      key: 'bezeichnung',
      label: 'Bezeichnung',
      typ: 'text',
      hilfe: 'Zum Beispiel „Führerschein Klasse B“ oder „Funkzeugnis“',
    },
    {
      key: 'artIds',
      label: 'Genügt einer dieser Nachweise',
      typ: 'mehrfach',
      optionen: artenWahl(arten),
    },
  ];
}
