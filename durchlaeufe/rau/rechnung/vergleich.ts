// What the pages say about a trip, held against the world.
import { datum } from '../../../src/kern/regeln/hilfen/index.ts';
import { KM_PRO_SM } from '../../../src/kern/regeln/ortung/erde.ts';
import { TAG_MS } from '../../../src/kern/regeln/zeit.ts';
import type { Fahrzeug } from './fahrzeuge.ts';
import { type Angabe, inWorten, nach, stimmt } from './lesen.ts';
import { type Fuellung, type Nutzer, stundenzaehler } from './nutzer.ts';

/** What is wrong on the day after a trip, in words. */
export async function abweichungen(nutzer: Nutzer): Promise<string[]> {
  const { telefon, akte } = nutzer;
  await telefon.oeffnen(`#/rizirevov/${akte.reiseId}`);
  const buch = await telefon.tippen('Vollständiges Logbuch');
  const fahrzeug = await telefon.oeffnen(`#/fahrzeug/${akte.fahrzeugId}`);
  const angaben = [
    ...imCockpit(nutzer),
    ...strecken(nutzer, buch),
    ...zaehler(nutzer, fahrzeug),
    ...verbrauch(nutzer, fahrzeug),
  ];
  return angaben.filter((angabe) => !stimmt(angabe)).map(inWorten);
}

function imCockpit({ gesehen }: Nutzer): Angabe[] {
  return gesehen.map(({ wann, seite, lauf }) => ({
    thema: 'Strecken',
    was: `Cockpit, Gefahren am ${wann}`,
    steht: nach(seite, 'Gefahren'),
    richtig: [lauf, 'km'],
  }));
}

function strecken({ welt: { tage }, fahrzeug: { einheit } }: Nutzer, buch: string): Angabe[] {
  const [vorn = '', ...blaetter] = buch.split(/\nTag \d+, /);
  const gefahren = new Map(blaetter.map((blatt) => [blatt.slice(0, 10), nach(blatt, 'Gefahren')]));
  const wahre = new Map([...tage].map(([tag, km]) => [datum(tag), km]));
  const summe = [...tage.values()].reduce((a, b) => a + b, 0);
  const angabe = (was: string, steht: string | undefined, km: number | undefined): Angabe => {
    const wert = (km ?? 0) / (einheit === 'sm' ? KM_PRO_SM : 1);
    const richtig = km === undefined ? undefined : ([wert, einheit] as const);
    return { thema: 'Strecken', was: `Reisebuch, ${was}`, steht, richtig };
  };
  return [
    angabe('gefahrene Strecke', nach(vorn, 'Gefahrene Strecke'), summe || undefined),
    ...[...new Set([...gefahren.keys(), ...wahre.keys()])].map((tag) =>
      angabe(tag, gefahren.get(tag), wahre.get(tag)),
    ),
  ];
}

function zaehler({ welt, fahrzeug, abgelesen }: Nutzer, seite: string): Angabe[] {
  // What the switches count nobody has to read.
  const geschaltet = welt.motoren.map(
    ({ name, stunden }) => [stundenzaehler(name), stunden] as const,
  );
  const staende = fahrzeug.zaehlt === 'Schalter' ? geschaltet : [...abgelesen];
  return staende.map(([was, stand]) => {
    const einheit = fahrzeug.zaehlt === 'Tacho' ? 'km' : 'h';
    return { thema: 'Zähler', was, steht: nach(seite, was), richtig: [stand, einheit] };
  });
}

/** What was burnt between the last two fillings, in the first unit that is known at both. */
function verbrauch({ fahrzeug, fuellungen }: Nutzer, seite: string): Angabe[] {
  return [...fuellungen].map(([tank, alle]) => {
    const karte = seite.split(`\n${tank}\n`)[1]?.split('\nversorgt')[0] ?? '';
    const [vorher, letzte] = alle.slice(-2);
    return {
      thema: 'Verbrauch',
      was: tank,
      steht: nach(karte, 'Verbrauch:'),
      richtig: vorher && letzte && jeEinheit(fahrzeug, vorher, letzte),
    };
  });
}

function jeEinheit({ zaehlt }: Fahrzeug, vorher: Fuellung, letzte: Fuellung): [number, string] {
  const { liter } = letzte;
  const abgelesen = vorher.abgelesen && letzte.abgelesen;
  if (!abgelesen) return [liter / ((letzte.ms - vorher.ms) / TAG_MS), 'l je Tag'];
  if (zaehlt === 'Tacho') return [liter / (letzte.km - vorher.km), 'l je km'];
  return [liter / (letzte.stunden - vorher.stunden), 'l je Betriebsstunde'];
}
