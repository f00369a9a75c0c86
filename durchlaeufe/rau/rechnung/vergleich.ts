// What the pages say about a trip, held against the world.
import * as Hilfen from '../../../src/kern/regeln/hilfen/index.ts';
import { KM_PRO_SM } from '../../../src/kern/regeln/ortung/erde.ts';
import { STUNDE_MS, TAG_MS } from '../../../src/kern/regeln/zeit.ts';
import { abstandKm } from '../../../src/routen/regeln/routen/entfernung.ts';
import { OELWECHSEL, TANKINHALT } from './einrichten.ts';
import type { Fahrzeug } from './fahrzeuge.ts';
import { type Angabe, inWorten, nach, stimmt, zahlAus } from './lesen.ts';
import type { Fuellung, Nutzer } from './nutzer.ts';
import { staende } from './tanken.ts';

/** What is wrong on the day after a trip, in words. */
export async function abweichungen(n: Nutzer): Promise<string[]> {
  const { telefon, akte } = n;
  await telefon.oeffnen(`#/rizirevov/${akte.reiseId}`);
  const buch = await telefon.tippen('Vollständiges Logbuch');
  const fahrzeug = await n.fahrzeugseite();
  const reise = await n.reiseseite();
  await verlaengerung(n);
  const kasse = await telefon.tippen('Reisekasse öffnen');
  await n.fahrzeugseite();
  const jahr = await telefon.tippen('Kosten ansehen');
  const angaben = [
    ...imCockpit(n),
    ...aufDerRoute(n),
    ...strecken(n, buch),
    ...(await logbuch(n)),
    ...zaehler(n, fahrzeug),
    ...frist(n, fahrzeug),
    ...laufzeiten(n, buch),
    ...ruder(n, buch, reise),
    ...naechte(n, buch),
    ...verbrauch(n, fahrzeug),
    ...reichweite(n, fahrzeug),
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

/** The arrival follows from the rest and the speed of the day. By road it is told for a planned day only. */
function aufDerRoute({ halbzeiten, fahrzeug: { zaehlt } }: Nutzer): Angabe[] {
  return halbzeiten.flatMap(({ wann, seite, km, ankunft }): Angabe[] => {
    const uhrzeit = /\nETA (\d+):(\d+) Uhr/.exec(seite)?.slice(1).join(' h ');
    const steht = uhrzeit && `${uhrzeit} min`;
    const um = zaehlt === 'Tacho' ? undefined : ([ankunft, 'h'] as const);
    return [
      { thema: 'Routen', was: `Rest am ${wann}`, steht: nach(seite, 'Rest'), richtig: [km, 'km'] },
      { thema: 'Routen', was: `ETA am ${wann}`, steht, richtig: um },
    ];
  });
}

function strecken({ welt: { tage }, fahrzeug }: Nutzer, buch: string): Angabe[] {
  const [vorn = '', ...blaetter] = buch.split(/\nTag \d+, /);
  const gefahren = new Map(blaetter.map((blatt) => [blatt.slice(0, 10), nach(blatt, 'Gefahren')]));
  const wahre = new Map([...tage].map(([tag, km]) => [Hilfen.datum(tag), km]));
  const summe = [...tage.values()].reduce((a, b) => a + b, 0);
  const angabe = (was: string, steht: string | undefined, km: number | undefined): Angabe => {
    const richtig = inEinheit(km, fahrzeug);
    return { thema: 'Strecken', was: `Reisebuch, ${was}`, steht, richtig };
  };
  return [
    angabe('gefahrene Strecke', nach(vorn, 'Gefahrene Strecke'), summe || undefined),
    ...[...new Set([...gefahren.keys(), ...wahre.keys()])].map((tag) =>
      angabe(tag, gefahren.get(tag), wahre.get(tag)),
    ),
  ];
}

/** The same distances on the pages of the days. */
async function logbuch({ telefon, akte, welt, fahrzeug }: Nutzer): Promise<Angabe[]> {
  const angaben: Angabe[] = [];
  for (const { objekt, aktuell } of await telefon.tuer.abschnittStaende(akte.reiseId)) {
    const { datum: tag } = aktuell.werte;
    const seite = await telefon.oeffnen(`#/tagesabschnitt/${objekt.id}`);
    const strecken = [...seite.matchAll(/\(Tagesabschluss\).* Strecke ([\d.,]+) /g)];
    const summe = strecken.reduce((a, [, zahl = '']) => a + zahlAus(zahl), 0);
    angaben.push({
      thema: 'Strecken',
      was: `Logbuch, ${Hilfen.datum(tag)}`,
      steht: strecken.length > 0 ? Hilfen.zahlMit(summe, fahrzeug.einheit) : undefined,
      richtig: inEinheit(welt.tage.get(tag), fahrzeug),
    });
  }
  return angaben;
}

function inEinheit(km: number | undefined, { einheit }: Fahrzeug): Angabe['richtig'] {
  return km === undefined ? undefined : [km / (einheit === 'sm' ? KM_PRO_SM : 1), einheit];
}

function zaehler(n: Nutzer, seite: string): Angabe[] {
  return staende(n).map(([was]) => {
    return { thema: 'Zähler', was, steht: nach(seite, was), richtig: bekannterStand(n, was) };
  });
}

/** What the switches count nobody has to read. */
function bekannterStand(n: Nutzer, zaehler: string): [number, 'km' | 'h'] {
  const { zaehlt } = n.fahrzeug;
  const wahr = new Map(staende(n)).get(zaehler) ?? 0;
  const stand = zaehlt === 'Schalter' ? wahr : n.ablesungen.get(zaehler)?.at(-1)?.stand;
  return [stand ?? 0, zaehlt === 'Tacho' ? 'km' : 'h'];
}

function frist(n: Nutzer, seite: string): Angabe[] {
  const [stand, einheit] = bekannterStand(n, staende(n)[0]?.[0] ?? '');
  const von = OELWECHSEL[einheit];
  const rest = n.oelwechselBei + von - stand;
  const zeile = nach(seite, 'Ölwechsel');
  const steht = zeile?.split(rest < 0 ? 'um ' : 'noch ')[1];
  return [{ thema: 'Fristen', was: 'Ölwechsel', steht, richtig: [Math.abs(rest), einheit], von }];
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

/** After its last day the cockpit asks, and the trip ends today. */
async function verlaengerung({ telefon, akte, plan }: Nutzer): Promise<void> {
  const werte = (await telefon.tuer.aktivitaetLaden(akte.reiseId))?.aktuell.werte;
  if (werte) plan.bisMs = Date.parse(`${werte.bisDatum}T${werte.bisZeit ?? '23:59'}`);
}

/**
 * From the beginning of the trip to its end, both as planned, or earlier and later if it went so. Who has
 * forgotten to arrive is still out.
 */
function ruder(n: Nutzer, buch: string, reise: string): Angabe[] {
  const { fahrzeug, unterwegs, plan } = n;
  if (fahrzeug.zaehlt !== 'Schalter' || n.hatGrenze || !n.angekommen) return [];
  const vonMs = Math.min(plan.vonMs, unterwegs.vonMs);
  const bisMs = Math.min(Math.max(plan.bisMs, unterwegs.bisMs), n.welt.jetzt);
  const richtig = [(bisMs - vonMs) / STUNDE_MS, 'h'] as const;
  const imBuch = nach(buch, 'Zeiten am Ruder\nAnna');
  return [
    { thema: 'Zähler', was: 'Reisebuch, am Ruder', steht: imBuch, richtig },
    {
      thema: 'Zähler',
      was: 'Reise, am Ruder',
      steht: nach(reise, 'Zeit am Ruder je Person\nAnna'),
      richtig,
    },
  ];
}

/** A night counts where its day has a closing, or a place from which the vehicle hasn't gone on to another. */
function naechte(n: Nutzer, buch: string): Angabe[] {
  const tage = [...buch.matchAll(/\nTag \d+, (\S+)/g)].map(([, tag]) => tag);
  const plaetze = [...n.plaetze].filter(
    ([tag, platz]) => abstandKm(platz, n.ankuenfte.get(tag) ?? platz) < 1,
  );
  const naechte = new Set([...n.abgeschlossen, ...plaetze.map(([tag]) => tag)]);
  const gezaehlt = [...naechte].filter((tag) => tage.includes(Hilfen.datum(tag))).length;
  const steht = `${nach(buch, 'Nächte mit Platz')} Nächte`;
  return [{ thema: 'Strecken', was: 'Nächte mit Platz', steht, richtig: [gezaehlt, 'Nächte'] }];
}

/** What was burnt between the last two fillings, in the first unit that is known at both. */
function verbrauch(n: Nutzer, seite: string): Angabe[] {
  return [...n.fuellungen].map(([tank, alle]) => {
    const richtig = alle.length > 1 ? jeEinheit(n, tank, alle) : undefined;
    return {
      thema: 'Verbrauch',
      was: tank,
      steht: nach(karteVon(seite, tank), 'Verbrauch:'),
      richtig,
    };
  });
}

function karteVon(seite: string, tank: string): string {
  return seite.split(`\n${tank}\n`)[1]?.split('\nversorgt')[0] ?? '';
}

function jeEinheit(n: Nutzer, tank: string, alle: readonly Fuellung[]): [number, string] {
  const [vorher, letzte] = alle.slice(-2) as [Fuellung, Fuellung];
  const [von, bis] = [vorher, letzte].map((fuellung) => standBei(n, tank, fuellung));
  const { liter } = letzte;
  if (von === undefined || bis === undefined || istEinerVonMehreren(n, tank)) {
    return [liter / tage(vorher, letzte), 'l je Tag'];
  }
  return [liter / (bis - von), n.fahrzeug.zaehlt === 'Tacho' ? 'l je km' : 'l je Betriebsstunde'];
}

/** What an engine burns, and how far it gets, no single one of its tanks can tell. */
function istEinerVonMehreren({ welt }: Nutzer, tank: string): boolean {
  return welt.motoren.some(({ tanks }) => tanks.length > 1 && tanks.includes(tank));
}

/**
 * What the meter said at a filling, or later on that day if nobody had read it there. What the switches
 * count is always known.
 */
function standBei(n: Nutzer, tank: string, fuellung: Fuellung): number | undefined {
  const alle = n.fuellungen.get(tank) ?? [];
  const { zaehlt } = n.fahrzeug;
  if (zaehlt === 'Schalter') return fuellung.stunden;
  const { ms, tag, km } = fuellung;
  const naechste = alle.find((andere) => andere.ms > ms)?.ms ?? Number.POSITIVE_INFINITY;
  const [gelesene = []] = n.ablesungen.values();
  const dort = gelesene.findLast((a) => a.km === km && a.ms <= ms);
  const spaeter = gelesene.find((a) => {
    return a.tag === tag && !a.gemessen && a.ms > ms && a.ms < naechste;
  });
  return (dort ?? spaeter)?.stand;
}

/** A full tank goes so far. */
function reichweite(n: Nutzer, seite: string): Angabe[] {
  return verbrauch(n, seite).map(({ was, richtig }) => {
    const [je, einheit = ''] = richtig ?? [];
    const weite = { 'l je Tag': 'Tage', 'l je km': 'km' }[einheit] ?? 'Betriebsstunden';
    const steht = karteVon(seite, was).split('etwa ')[1];
    const bekannt = je && !istEinerVonMehreren(n, was);
    const weit = bekannt ? ([TANKINHALT / je, weite] as const) : undefined;
    return { thema: 'Verbrauch', was: `Reichweite ${was}`, steht, richtig: weit };
  });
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
  const bargeld = (was: string, waehrung: string, einheit = waehrung): Angabe => ({
    thema: 'Geld',
    was,
    steht: nach(kasse, `${was} (${waehrung})`),
    richtig: [boerse.bar.get(waehrung) ?? 0, einheit],
  });
  // Before anything has been paid, the pages say so in words.
  const kosten = (was: string, steht: string | undefined, euro: number): Angabe => ({
    thema: 'Geld',
    was,
    steht,
    richtig: euro > 0 ? [euro, '€'] : undefined,
  });
  return [
    bargeld('Kasse Euro', 'EUR', '€'),
    bargeld('Kasse Schweizer Franken', 'CHF'),
    kosten(
      'Reisekosten, Fahrzeug',
      nach(kasse, 'Fahrzeug (Treibstoff, Plätze, Maut …)'),
      boerse.summe('Fahrzeug'),
    ),
    kosten('Reisekosten, gesamt', nach(kasse, 'Gesamt'), boerse.summe()),
    kosten('Jahreskosten', nach(jahr, 'Im Jahr 2026'), boerse.summe('Fahrzeug')),
  ];
}
