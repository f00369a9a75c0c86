import { datumAnzeige } from './datum.ts';
import type { Seitenergebnis } from './erkennung.ts';
import type { Kandidat, Kandidaten, Quelle } from './kandidat.ts';
import { abstand, gleicheBuchstaben, hatUmlaut, leer, normal } from './texte.ts';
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

const DATUMSROLLE = /datum|gueltigBis|ausgestelltAm|erstzulassung/;
const NAMENSROLLE = /nachname|vorname|geburtsort/;
const NAMEN = ['nachname', 'vorname', 'geburtsort'];

/** One proposal from all that the pages of a capture gave, a decision for each field. */
export function zusammenfuehren(
  ergebnisse: readonly Pick<Seitenergebnis, 'felder'>[],
): Record<string, Entscheidung> {
  const alle: Kandidaten = {};
  for (const [rolle, kandidaten] of ergebnisse.flatMap(({ felder }) => Object.entries(felder))) {
    alle[rolle] = [...(alle[rolle] ?? []), ...kandidaten];
  }
  const gelten = Object.entries(ohneVerrutschte(alle)).map(([rolle, kandidaten]) => {
    if (rolle !== 'nachname' && rolle !== 'vorname') return [rolle, kandidaten] as const;
    szAbgleich(kandidaten);
    return [rolle, umlautAbgleich(kandidaten)] as const;
  });
  return Object.fromEntries(gelten.map(([rolle, liste]) => [rolle, entscheiden(rolle, liste)]));
}

/** The heaviest candidate wins; another sound one that says otherwise makes it one to be checked. */
export function entscheiden(rolle: string, kandidaten: readonly Kandidat[]): Entscheidung {
  const [erster, ...andere] = kandidaten.toSorted((a, b) => gewicht(b) - gewicht(a));
  if (!erster) return NICHT_GELESEN;
  const bester = NAMENSROLLE.test(rolle) ? mitPunkten(erster, andere) : erster;
  const istDatum = DATUMSROLLE.test(rolle);
  const form = ({ wert }: Kandidat) => (istDatum ? wert : normal(wert));
  const { wert, konf, quelle, ok } = bester;
  const widerspruch = andere.find((anderer) => anderer.ok && form(anderer) !== form(bester));
  const nah =
    !widerspruch || (NAMENSROLLE.test(rolle) && abstand(form(widerspruch), form(bester)) <= 2);
  const sicher = ok && quelle !== 'rest' && quelle !== 'lernen' && konf >= 60 && nah;
  const anderes = istDatum ? datumAnzeige(widerspruch?.wert) : widerspruch?.wert;
  const satz = widerspruch && `Eine andere Stelle auf dem Dokument ergibt „${anderes}“.`;
  return {
    wert,
    status: sicher ? 'sicher' : 'unsicher',
    hinweis: [bester.hinweis, satz].filter(Boolean).join(' '),
    quelle,
    konf,
  };
}

/** Dots over a letter get lost, none appear: where another reading has them, they were there. */
function mitPunkten(erster: Kandidat, andere: readonly Kandidat[]): Kandidat {
  const gepunkteter = andere.find(
    ({ wert }) => gleicheBuchstaben(wert, erster.wert) && hatUmlaut(wert),
  );
  if (!gepunkteter || hatUmlaut(erster.wert)) return erster;
  return { ...erster, wert: gepunkteter.wert, konf: Math.min(55, erster.konf) };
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

function gewicht({ quelle, konf, ok }: Kandidat): number {
  return (QUELLE_GEWICHT[quelle] ?? 40) + 0.4 * konf + (ok ? 10 : -60);
}
