// What the pages say about a trip, held against the world.
import { datum } from '../../../src/kern/regeln/hilfen/index.ts';
import { KM_PRO_SM } from '../../../src/kern/regeln/ortung/erde.ts';
import { mitKomma, runden } from '../../../src/kern/regeln/zahl.ts';
import type { Nutzer } from './nutzer.ts';

/** The wrong figures in words, by theme. */
export type Abweichungen = Record<Thema, string[]>;

type Thema = 'Strecken' | 'Zähler' | 'Verbrauch';

/** One figure: what it is called on which page, what stands there, and what is true. */
interface Angabe {
  readonly thema: Thema;
  readonly was: string;
  readonly steht: string | undefined;
  /** Nothing where nobody can know it. */
  readonly richtig: number | undefined;
}

/** Each rounding on the way may cost a little. */
const SPIELRAUM = { anteil: 0.01, wert: 0.15 };

export async function abweichungen(nutzer: Nutzer): Promise<Abweichungen> {
  const { telefon, reiseId, fahrzeugId } = nutzer;
  const buch = await telefon.oeffnen(`#/rizirevov/${reiseId}`);
  const fahrzeug = await telefon.oeffnen(`#/fahrzeug/${fahrzeugId}`);
  const falsche: Abweichungen = { Strecken: [], Zähler: [], Verbrauch: [] };
  const angaben = [
    ...strecken(nutzer, buch),
    ...zaehler(nutzer, fahrzeug),
    ...verbrauch(nutzer, fahrzeug),
  ];
  for (const angabe of angaben) if (!stimmt(angabe)) falsche[angabe.thema].push(inWorten(angabe));
  return falsche;
}

function strecken({ welt: { tage } }: Nutzer, buch: string): Angabe[] {
  const [vorn = '', ...blaetter] = buch.split(/\nTag \d+, /);
  const gefahren = new Map(blaetter.map((blatt) => [blatt.slice(0, 10), nach(blatt, 'Gefahren')]));
  const wahre = new Map([...tage].map(([tag, km]) => [datum(tag), km]));
  const summe = [...tage.values()].reduce((a, b) => a + b, 0);
  const angabe = (was: string, steht: string | undefined, richtig: number | undefined): Angabe => {
    return { thema: 'Strecken', was: `Reisebuch, ${was}`, steht, richtig };
  };
  return [
    angabe('gefahrene Strecke', nach(vorn, 'Gefahrene Strecke'), summe),
    ...[...new Set([...gefahren.keys(), ...wahre.keys()])].map((tag) =>
      angabe(tag, gefahren.get(tag), wahre.get(tag)),
    ),
  ];
}

function zaehler({ welt: { motoren } }: Nutzer, fahrzeug: string): Angabe[] {
  return motoren.map(({ name, stunden }) => {
    const was = `Betriebsstunden an: ${name}`;
    return { thema: 'Zähler', was, steht: nach(fahrzeug, was), richtig: stunden };
  });
}

/** Of a tank that was stated to be full nobody has read the hours; its first filling tells only days. */
function verbrauch({ welt: { motoren } }: Nutzer, fahrzeug: string): Angabe[] {
  return motoren.map((motor) => {
    const { liter, tage } = motor.verbrauch;
    const jeTag = motor.getankt ? liter / tage : undefined;
    const karte = fahrzeug.split(`\nTank ${motor.name}\n`)[1]?.split('\nversorgt')[0] ?? '';
    return {
      thema: 'Verbrauch',
      was: `Tank ${motor.name}`,
      steht: nach(karte, 'Verbrauch:'),
      richtig: motor.getankt > 1 ? motor.liter : jeTag,
    };
  });
}

/** What stands behind these words, or on the next line. */
function nach(text: string, worte: string): string | undefined {
  return text.split(`\n${worte}`)[1]?.trim().split('\n')[0];
}

function stimmt({ steht, richtig }: Angabe): boolean {
  if (steht === undefined || richtig === undefined) return steht === richtig;
  const wahr = richtig / einheit(steht);
  return Math.abs(zahlIn(steht) - wahr) <= SPIELRAUM.wert + SPIELRAUM.anteil * wahr;
}

function inWorten({ was, steht = 'nichts', richtig }: Angabe): string {
  const wahr = richtig === undefined ? 'nichts' : mitKomma(runden(richtig / einheit(steht), 1));
  return `${was}: ${steht}, richtig ${wahr}`;
}

function zahlIn(text: string): number {
  const [zahl = ''] = /[\d.,]*\d/.exec(text) ?? [];
  return Number(zahl.replaceAll('.', '').replace(',', '.'));
}

/** The world counts in kilometres. */
function einheit(text: string): number {
  return /\d sm/.test(text) ? KM_PRO_SM : 1;
}
