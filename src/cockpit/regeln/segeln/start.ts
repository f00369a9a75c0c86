/** What the system knows of a manoeuvre by itself at the moment of the tap. */
import type { Wert, Werte } from '../../../kern/regeln/werte.ts';
import { istZahl, runden, zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { zusammenstellungVon } from '../../../logbuch/regeln/baukasten/ablauf.ts';
import type { Zusammenstellung } from '../../../logbuch/regeln/baukasten/index.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import { ganzeGrad } from '../seemann/geometrie.ts';
import { brauchtSeite, type Endeart, endeArt, istManoever } from './manoever.ts';

/** Course over ground and metres per second; either may be unknown. */
export interface Messung {
  readonly kurs?: number | null;
  readonly geschwindigkeit?: number | null;
}

export interface Manoeverstart {
  readonly id: string;
  readonly name: string;
  readonly manoever: boolean;
  readonly zusammenstellung: Zusammenstellung;
  /** The page with the questions follows the tap. */
  readonly seite: boolean;
  readonly endeArt: Endeart | null;
  /** The conditions are to be fetched. */
  readonly bedingungen: boolean;
  readonly mob: boolean;
  readonly laeuft: boolean;
  /** These three only while it runs. */
  readonly startMs?: number;
  readonly kursVor?: number | null;
  readonly geschwVor?: number | null;
}

/** Course, crew and weather of now say nothing about an event that is entered for an earlier time. */
export function manoeverStartAus(
  geladen: Ereigniskern,
  messung: Messung,
  jetztMs: number,
): { start: Manoeverstart; werte: Werte } {
  const z = zusammenstellungVon(geladen);
  const name = geladen.art?.name ?? 'Ereignis';
  const geschiehtJetzt = geladen.aktuell.werte.nachgetragen !== 'ja';
  const ende = endeArt(z);
  const laeuft = geschiehtJetzt && ende !== null && ende !== 'sofort';
  const mob = z.wirkungen.includes('mob');
  const { kurs: kursVor, geschwindigkeit: geschwVor } = gerundet(messung);
  const start = {
    id: geladen.ereignis.id,
    name,
    manoever: istManoever(z),
    zusammenstellung: z,
    seite: brauchtSeite(z),
    endeArt: ende,
    bedingungen: geschiehtJetzt && z.wirkungen.includes('bedingungen'),
    mob,
    laeuft,
    ...(laeuft && { startMs: jetztMs, kursVor, geschwVor }),
  };
  const werte = bekannte({
    zwischenfall: z.wirkungen.includes('zwischenfall'),
    uebung: name.includes('(Übung)') && 'uebung',
    ...(geschiehtJetzt && {
      skipperName: geladen.aktivitaet?.verantwortlichJetzt?.name,
      ruderName: geladen.aktivitaet?.rudergaengerJetzt?.name,
    }),
    ...(geschiehtJetzt && ende && { endeArt: ende, kursVor, geschwVor }),
    ...(laeuft && { endeStatus: 'laeuft', startMs: jetztMs, mob }),
  });
  return { start, werte };
}

/** As an event keeps them. */
export function gerundet({ kurs, geschwindigkeit }: Messung): Required<Messung> {
  return {
    kurs: istZahl(kurs) ? ganzeGrad(kurs) : null,
    geschwindigkeit: istZahl(geschwindigkeit) ? runden(geschwindigkeit, 2) : null,
  };
}

/** Only the numbers among the values. */
export function zahlen(werte: Readonly<Record<string, unknown>>): Werte {
  const paare = Object.entries(werte).map(([key, wert]) => [key, zahlOderNull(wert)]);
  return bekannte(Object.fromEntries(paare));
}

function bekannte(werte: Readonly<Record<string, Wert | undefined>>): Werte {
  return Object.fromEntries(
    Object.entries(werte).flatMap(([key, wert]) => (wert || wert === 0 ? [[key, wert]] : [])),
  );
}
