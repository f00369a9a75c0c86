// What the pages say about a trip, held against the world.
import { datum } from '../../../src/kern/regeln/hilfen/index.ts';
import { KM_PRO_SM } from '../../../src/kern/regeln/ortung/erde.ts';
import { TAG_MS } from '../../../src/kern/regeln/zeit.ts';
import { type Angabe, inWorten, nach, stimmt } from './lesen.ts';
import type { Fuellung, Nutzer } from './nutzer.ts';
import { staende } from './tanken.ts';

/** What is wrong on the day after a trip, in words. */
export async function abweichungen(n: Nutzer): Promise<string[]> {
  const { telefon, akte } = n;
  await telefon.oeffnen(`#/rizirevov/${akte.reiseId}`);
  const buch = await telefon.tippen('Vollständiges Logbuch');
  const fahrzeug = await n.fahrzeugseite();
  const reise = await n.reiseseite();
  const kasse = await telefon.tippen('Reisekasse öffnen');
  await n.fahrzeugseite();
  const jahr = await telefon.tippen('Kosten ansehen');
  const angaben = [
    ...imCockpit(n),
    ...strecken(n, buch),
    ...zaehler(n, fahrzeug),
    ...laufzeiten(n, buch),
    ...verbrauch(n, fahrzeug),
    ...reiseverbrauch(n, reise),
    ...geld(n, kasse, jahr),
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

/** What the switches count nobody has to read. */
function zaehler(n: Nutzer, seite: string): Angabe[] {
  const { zaehlt } = n.fahrzeug;
  return staende(n).map(([was, jetzt]) => {
    const stand = zaehlt === 'Schalter' ? jetzt : (n.ablesungen.get(was)?.at(-1)?.stand ?? 0);
    const richtig = [stand, zaehlt === 'Tacho' ? 'km' : 'h'] as const;
    return { thema: 'Zähler', was, steht: nach(seite, was), richtig };
  });
}

/** Only those that were switched are known. */
function laufzeiten({ welt, fahrzeug: { zaehlt } }: Nutzer, buch: string): Angabe[] {
  if (zaehlt !== 'Schalter') return [];
  const liste = buch.split('\nMotorlaufzeiten\n')[1] ?? '';
  return welt.motoren.map(({ name, stunden, anfangs }) => ({
    thema: 'Zähler',
    was: `Reisebuch, Motorlaufzeit ${name}`,
    steht: nach(`\n${liste}`, name),
    richtig: stunden > anfangs ? [stunden - anfangs, 'h'] : undefined,
  }));
}

/** What was burnt between the last two fillings, in the first unit that is known at both. */
function verbrauch(n: Nutzer, seite: string): Angabe[] {
  return [...n.fuellungen].map(([tank, alle]) => {
    const karte = seite.split(`\n${tank}\n`)[1]?.split('\nversorgt')[0] ?? '';
    const richtig = alle.length > 1 ? jeEinheit(n, tank, alle) : undefined;
    return { thema: 'Verbrauch', was: tank, steht: nach(karte, 'Verbrauch:'), richtig };
  });
}

function jeEinheit(n: Nutzer, tank: string, alle: readonly Fuellung[]): [number, string] {
  const [vorher, letzte] = alle.slice(-2) as [Fuellung, Fuellung];
  const [von, bis] = [vorher, letzte].map((fuellung) => standBei(n, tank, fuellung));
  const { liter } = letzte;
  if (von === undefined || bis === undefined) return [liter / tage(vorher, letzte), 'l je Tag'];
  return [liter / (bis - von), n.fahrzeug.zaehlt === 'Tacho' ? 'l je km' : 'l je Betriebsstunde'];
}

/**
 * What the meter said at a filling, or later on that day if nobody had read it there. What the switches
 * count is always known. When the tank was first stated to be full there was no meter yet.
 */
function standBei(n: Nutzer, tank: string, fuellung: Fuellung): number | undefined {
  const alle = n.fuellungen.get(tank) ?? [];
  if (fuellung === alle[0]) return undefined;
  const { zaehlt } = n.fahrzeug;
  if (zaehlt === 'Schalter') return fuellung.stunden;
  const { ms, tag, km } = fuellung;
  const naechste = alle.find((andere) => andere.ms > ms)?.ms ?? Number.POSITIVE_INFINITY;
  const [gelesene = []] = n.ablesungen.values();
  const dort = gelesene.findLast((a) => a.km === km && a.ms <= ms);
  const spaeter = gelesene.find((a) => a.tag === tag && a.ms > ms && a.ms < naechste);
  return (dort ?? spaeter)?.stand;
}

/** All tanks together: what they have given adds up, and their days are the same. */
function reiseverbrauch({ fuellungen }: Nutzer, seite: string): Angabe[] {
  const tanks = [...fuellungen.values()];
  const liter = tanks.flatMap((alle) => alle.slice(1)).reduce((a, b) => a + b.liter, 0);
  const [erste, letzte] = [tanks[0]?.[0], tanks[0]?.at(-1)];
  const jeTag = erste && letzte && erste !== letzte ? liter / tage(erste, letzte) : undefined;
  const steht = nach(seite, 'Verbrauch in dieser Aktivität')?.split('(')[1];
  const richtig = jeTag === undefined ? undefined : ([jeTag, 'l je Tag'] as const);
  return [{ thema: 'Verbrauch', was: 'Verbrauch in dieser Aktivität', steht, richtig }];
}

function tage(erste: Fuellung, letzte: Fuellung): number {
  return (letzte.ms - erste.ms) / TAG_MS;
}

function geld({ welt: { boerse } }: Nutzer, kasse: string, jahr: string): Angabe[] {
  const angabe = (was: string, steht: string | undefined, euro: number, waehrung = '€'): Angabe => {
    return { thema: 'Geld', was, steht, richtig: [euro, waehrung] };
  };
  return [
    angabe('Kasse Euro', nach(kasse, 'Kasse Euro (EUR)'), boerse.bar.get('EUR') ?? 0),
    angabe(
      'Kasse Franken',
      nach(kasse, 'Kasse Schweizer Franken (CHF)'),
      boerse.bar.get('CHF') ?? 0,
      'CHF',
    ),
    angabe(
      'Reisekosten, Fahrzeug',
      nach(kasse, 'Fahrzeug (Treibstoff, Plätze, Maut …)'),
      boerse.summe('Fahrzeug'),
    ),
    angabe('Reisekosten, gesamt', nach(kasse, 'Gesamt'), boerse.summe()),
    angabe('Jahreskosten', nach(jahr, 'Im Jahr 2026'), boerse.summe('Fahrzeug')),
  ];
}
