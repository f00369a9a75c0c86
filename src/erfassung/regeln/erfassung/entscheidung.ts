import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Angabe } from './arten/art.ts';
import { datumAnzeige } from './datum.ts';
import type { Seitenergebnis } from './erkennung.ts';
import type { Kandidat, Kandidaten, Quelle } from './kandidat.ts';
import { abstand, hatUmlaut, leer, normal, normalText, ohneAkzente } from './texte.ts';
import { szAbgleich, umlautAbgleich } from './zonennamen.ts';

/** What a field of the proposal shows. */
export type Entscheidung = {
  readonly wert: string;
  readonly status: 'sicher' | 'unsicher' | 'fehlt';
  readonly hinweis: string;
  readonly quelle: Quelle | '';
  readonly konf?: number;
};

export const NICHT_GELESEN: Entscheidung = {
  wert: '',
  status: 'fehlt',
  hinweis: 'Nicht gelesen. Bitte eintragen.',
  quelle: '',
};

/** The readings of one field that say the same. */
type Stimmen = {
  readonly wert: string;
  readonly beste: Kandidat;
  /** In how many ways the photos were read that gave it. */
  readonly lesungen: number;
  /** Two readings gave it, however surely. */
  readonly bestaetigt: boolean;
  /** At how many places of one reading it stands. */
  readonly orte: number;
};

const QUELLE_GEWICHT: Readonly<Record<Quelle, number>> = {
  hand: 120,
  mrz: 100,
  marke: 82,
  beschriftung: 72,
  tabelle: 70,
  lernen: 60,
  muster: 55,
  rest: 30,
};

/** Where these find a value, something on the paper says which field it is. */
const ZEUGEN: readonly Quelle[] = ['hand', 'mrz', 'marke', 'beschriftung', 'tabelle'];

/** So surely a single reading must have been read, where a wrong letter can't make another word, … */
const DEUTLICH = 85;
/** … and so surely the better of two that agree. */
const LESBAR = 75;

const NAMEN = ['nachname', 'vorname', 'geburtsort'];

/**
 * One proposal from all that the pages of a capture gave, a decision for each field. Each result is
 * one reading of one photo; `angaben` says which form and size the fields of the kind allow.
 */
export function zusammenfuehren(
  ergebnisse: readonly Pick<Seitenergebnis, 'felder'>[],
  angaben: readonly Angabe[],
  heute: string,
): Record<string, Entscheidung> {
  const alle: Kandidaten = {};
  for (const [lesung, { felder }] of ergebnisse.entries()) {
    for (const [rolle, kandidaten] of Object.entries(felder)) {
      const angabe = angaben.find((eine) => eine.rolle === rolle);
      if (!angabe) continue;
      const gelesene = kandidaten.map((einer) => {
        const passt = !angabe.form || angabe.form(einer.wert, heute);
        return { ...einer, lesung, ok: einer.ok && passt };
      });
      alle[rolle] = [...(alle[rolle] ?? []), ...gelesene];
    }
  }
  const gelten = Object.entries(ohneVerrutschte(alle)).map(([rolle, kandidaten]) => {
    if (rolle !== 'nachname' && rolle !== 'vorname') return [rolle, kandidaten] as const;
    szAbgleich(kandidaten);
    return [rolle, umlautAbgleich(kandidaten)] as const;
  });
  return ohneFalscheGeburt(
    Object.fromEntries(gelten.map(([rolle, liste]) => [rolle, entscheiden(liste)])),
    ergebnisse,
  );
}

/** Nobody gets a paper on the day of his birth: one of the dates was read in place of the other. */
function ohneFalscheGeburt(
  felder: Record<string, Entscheidung>,
  ergebnisse: readonly Pick<Seitenergebnis, 'felder'>[],
): Record<string, Entscheidung> {
  const { geburtsdatum, ausgestelltAm } = felder;
  if (!geburtsdatum?.wert) return felder;
  const { wert, quelle, status } = geburtsdatum;
  const sicher = status === 'sicher';
  // The proposal for an identity card has no day of issue, but its back names one.
  const genannt = ergebnisse.some((eines) =>
    eines.felder['ausgestelltAm']?.some((tag) => tag.wert === wert),
  );
  if (ausgestelltAm ? ausgestelltAm.wert !== wert : sicher || !genannt) return felder;
  // The zone of a card has a check digit for the one, and nothing about the other.
  const falsch = sicher && quelle === 'mrz' ? 'ausgestelltAm' : 'geburtsdatum';
  return { ...felder, [falsch]: NICHT_GELESEN };
}

/**
 * A value is sure only with a witness of its own, and when nothing on the paper speaks for another:
 * its caption or number, a check digit, a sum that adds up, or a second place that agrees.
 */
export function entscheiden(kandidaten: readonly Kandidat[]): Entscheidung {
  const [erste, ...andere] = stimmen(kandidaten);
  if (!erste) return NICHT_GELESEN;
  const { wert, beste, bestaetigt } = erste;
  const { quelle, konf, ok, geprueft } = beste;
  const widerspruch = andere.find((eine) => {
    const unterschied = abstand(normal(eine.wert), normal(wert));
    // Whatever its form, a longer reading of the same place tells that something is missing.
    if (!geprueft && unterschied && normal(eine.wert).includes(normal(wert))) return true;
    // A check digit is right where a print differs from it by a single character.
    if (!eine.beste.ok || (geprueft && !eine.beste.geprueft && unterschied < 2)) return false;
    // So alike, it is the same place read in another way.
    return bezeugt(eine) || !bezeugt(erste) || unterschied < 3;
  });
  const deutlich = geprueft || (bestaetigt ? konf >= LESBAR : /\d/.test(wert) && konf >= DEUTLICH);
  const sicher = ok && bezeugt(erste) && deutlich && !widerspruch;
  const anderes = widerspruch && (datumAnzeige(widerspruch.wert) || widerspruch.wert);
  const satz = anderes && `Eine andere Stelle auf dem Dokument ergibt „${anderes}“.`;
  return {
    wert,
    status: sicher ? 'sicher' : 'unsicher',
    hinweis: [beste.hinweis, satz].filter(Boolean).join(' '),
    quelle,
    konf,
  };
}

/** What was read, the best first. */
function stimmen(kandidaten: readonly Kandidat[]): Stimmen[] {
  const gruppen = gruppiere(kandidaten, ({ wert }) => normalText(ohneAkzente(wert)));
  return Array.from(gruppen.values(), (gleiche) => {
    const [beste = gleiche[0] as Kandidat] = gleiche.toSorted((a, b) => gewicht(b) - gewicht(a));
    const lesbare = gleiche.filter(({ konf }) => konf >= LESBAR);
    const jeLesung = gruppiere(lesbare, ({ lesung }) => lesung);
    // Dots over a letter get lost, none appear: where one reading has them, they were there.
    const gepunktet = gleiche.find(({ wert }) => hatUmlaut(wert));
    return {
      wert: gepunktet?.wert ?? beste.wert,
      beste,
      lesungen: jeLesung.size,
      bestaetigt: new Set(gleiche.map(({ lesung }) => lesung)).size > 1,
      orte: Math.max(0, ...Array.from(jeLesung.values(), ({ length }) => length)),
    };
  }).sort((a, b) => gewicht(b.beste) - gewicht(a.beste) || b.lesungen - a.lesungen);
}

function bezeugt({ beste, orte }: Stimmen): boolean {
  return beste.geprueft || ZEUGEN.includes(beste.quelle) || orte > 1;
}

/** A learned place that gives what stands in another of the name fields was marked wrongly. */
function ohneVerrutschte(alle: Kandidaten): Kandidaten {
  const fremde = (rolle: string) =>
    NAMEN.filter((andere) => andere !== rolle)
      .flatMap((andere) => alle[andere] ?? [])
      .filter(({ quelle, wert }) => quelle !== 'lernen' && !leer(wert))
      .map(({ wert }) => normal(wert));
  const namen = NAMEN.filter((rolle) => alle[rolle]).map((rolle) => {
    const woanders = fremde(rolle);
    const bleiben = alle[rolle]?.filter(
      ({ quelle, wert }) => quelle !== 'lernen' || !woanders.includes(normal(wert)),
    );
    return [rolle, bleiben ?? []];
  });
  return { ...alle, ...Object.fromEntries(namen) };
}

function gewicht({ quelle, konf, ok, geprueft }: Kandidat): number {
  return (QUELLE_GEWICHT[quelle] ?? 40) + 0.4 * konf + (ok ? 10 : -60) + (geprueft ? 30 : 0);
}
