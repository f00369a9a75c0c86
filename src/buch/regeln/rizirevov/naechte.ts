/** Where the nights of a trip were spent, by the kind of the last place of each day. */
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Rohbesuch, Rohreise, Rohtag, Zeile } from './reise.ts';

export const TEXT_NAECHTE =
  'Der Platz einer Nacht ist der Ort, an dem du am Tag zuletzt angekommen bist. Als „frei“ zählt ein Tag mit Tagesabschluss, aber ohne bekannten Ort. „Tage ohne Angabe“ haben weder einen Ort noch einen Tagesabschluss. Zu Hause zählt nicht.';

/** In the order of the further kinds. */
const PLAETZE = {
  hafen: 'Nächte im Hafen',
  anker: 'Nächte vor Anker',
  camping: 'Nächte auf Campingplatz',
  stellplatz: 'Nächte auf Stellplatz',
  parkplatz: 'Nächte auf Parkplatz oder Garage',
  sonst: 'Nächte an einem sonstigen Ort',
  ohneArt: 'Nächte an einem Ort ohne Angabe der Art',
};

/** Always told, also with no night. */
const HAUPTPLAETZE = {
  wasser: { hafen: PLAETZE.hafen, anker: PLAETZE.anker, frei: 'Nächte frei liegend' },
  land: {
    camping: PLAETZE.camping,
    stellplatz: PLAETZE.stellplatz,
    frei: 'Nächte frei stehend',
  },
};

export interface Naechte {
  readonly gesamt: number;
  readonly zeilen: readonly Zeile[];
}

/** Nothing for a trip of one day. */
export function naechteAus(reise: Rohreise): Naechte | null {
  if (!reise.bisDatum || reise.bisDatum === reise.vonDatum) return null;
  const plaetze = platzJeTag(reise);
  const anzahl = (gesucht: string) => plaetze.filter((platz) => platz === gesucht).length;
  const haupt = hauptplaetze(reise.welt);
  const weitere = Object.entries(PLAETZE).filter(([key]) => !(key in haupt) && anzahl(key) > 0);
  const ohneAngabe = anzahl('');
  return {
    gesamt: plaetze.filter((platz) => platz && platz !== 'heimat').length,
    zeilen: [
      ...[...Object.entries(haupt), ...weitere].map(
        ([key, name]): Zeile => [name, String(anzahl(key))],
      ),
      ...(ohneAngabe > 0 ? [['Tage ohne Angabe', String(ohneAngabe)] as const] : []),
    ],
  };
}

/** One night a date, however many days of the logbook share it; empty where nothing is known. */
function platzJeTag({ tage, besuche, ortarten }: Rohreise): string[] {
  const jeDatum = [...gruppiere(tage, ({ datum }) => datum)];
  return jeDatum.flatMap(([datum, eigene], i) => {
    const letzter = letzterBesuch(besuche.filter((besuch) => besuch.datum === datum));
    if (letzter?.ortId) return ortarten.get(letzter.ortId) ?? 'ohneArt';
    if (eigene.some(istAbgeschlossen)) return 'frei';
    // On the way home nobody spends a night.
    return i < jeDatum.length - 1 ? '' : [];
  });
}

function letzterBesuch(besuche: readonly Rohbesuch[]): Rohbesuch | undefined {
  return besuche
    .filter(({ ortId }) => ortId)
    .reduce<Rohbesuch | undefined>(
      (letzter, besuch) => (letzter && besuch.zeit < letzter.zeit ? letzter : besuch),
      undefined,
    );
}

function istAbgeschlossen({ abschlussZiel, abschlussNotiz }: Rohtag): boolean {
  return Boolean(abschlussZiel.trim() || abschlussNotiz.trim());
}

function hauptplaetze(welt: Welt): Record<string, string> {
  return welt === 'wasser' ? HAUPTPLAETZE.wasser : HAUPTPLAETZE.land;
}
