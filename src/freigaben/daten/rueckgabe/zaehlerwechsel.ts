// What refers to a counter and its readings, when the owner's take the place of the borrower's.
import type { Daten } from '../../../kern/daten/daten.ts';
import {
  type Loescheintrag,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import type { Lauf } from '../../../zaehler/regeln/lauf.ts';
import type { Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import type { Zaehler } from '../../../zaehler/regeln/zaehler.ts';

export interface Wechsel {
  /** The counter that the borrower has read. */
  readonly zaehler: Zaehler;
  /** The one that the owner has set the readings into: the same, or his own. */
  readonly zaehlerId: string;
  /** The readings before and after, in the same order. */
  readonly alte: readonly Zaehlerstand[];
  readonly neue: readonly Zaehlerstand[];
}

/** A run that is corrected later counts from the readings that it names. */
export async function laeufeAnpassen(tuer: Daten, wechsel: Wechsel): Promise<Schreibeintrag[]> {
  const { zaehler, zaehlerId } = wechsel;
  const dokument = await tuer.laufDokument();
  const laeufe = dokument.laeufe.map((lauf): Lauf => {
    if (lauf.zaehlerId !== zaehler.id) return lauf;
    const nr = wechsel.alte.findIndex(({ id }) => id === lauf.standId);
    const um = nr < 0 ? 0 : versatz(wechsel, nr);
    if (um === 0 && zaehlerId === zaehler.id) return lauf;
    const { standVorher, standNachher } = lauf;
    return {
      ...{ ...lauf, zaehlerId },
      ...{ standVorher: versetzt(standVorher, um), standNachher: versetzt(standNachher, um) },
    };
  });
  const gleich = laeufe.every((lauf, i) => lauf === dokument.laeufe[i]);
  return gleich ? [] : [schreibeintrag('einstellungen', { ...dokument, laeufe })];
}

/** The borrower's counter goes, and the next alignment brings what else the owner has of his. */
export async function umziehen(
  tuer: Daten,
  wechsel: Wechsel,
): Promise<{ schreiben: Schreibeintrag[]; loeschen: Loescheintrag[] }> {
  const { zaehler } = wechsel;
  const [fahrzeug, verlauf, fristen] = await Promise.all([
    tuer.speicher.holen('fahrzeuge', zaehler.fahrzeugId),
    tuer.verlaufVon('zaehler', zaehler.id),
    fristenAnpassen(tuer, wechsel),
  ]);
  const geliehen = fahrzeug?.geliehen && { ...fahrzeug.geliehen, inhalt: 0 };
  return {
    schreiben: [
      ...fristen,
      ...(geliehen ? [schreibeintrag('fahrzeuge', { ...fahrzeug, geliehen })] : []),
    ],
    loeschen: [
      { tabelle: 'zaehler', id: zaehler.id },
      ...verlauf.map(({ id }) => ({ tabelle: 'verlaeufe', id }) as const),
    ],
  };
}

/** The borrower's own deadlines follow the counter, and their completions its readings. */
async function fristenAnpassen({ speicher }: Daten, wechsel: Wechsel): Promise<Schreibeintrag[]> {
  const { zaehler, zaehlerId, alte } = wechsel;
  const fristen = await speicher.wo('fristen', 'fahrzeugId', zaehler.fahrzeugId);
  const ids = fristen.map(({ id }) => id);
  const eintraege = (await speicher.woEines('verlaeufe', 'objektId', ids)).filter(
    ({ objektTyp, werte }) => objektTyp === 'frist' && werte?.['zaehlerId'] === zaehler.id,
  );
  const folgende = eintraege.map(({ objektId }) => objektId);
  const erledigte = await speicher.woEines('durchfuehrungen', 'fristId', [...new Set(folgende)]);
  return [
    ...eintraege.map((eintrag) =>
      schreibeintrag('verlaeufe', { ...eintrag, werte: { ...eintrag.werte, zaehlerId } }),
    ),
    ...erledigte.map((eine) => {
      const { zaehlerstand } = eine;
      const nr = alte.findLastIndex(({ wert }) => wert <= (zaehlerstand ?? 0));
      const stand = versetzt(zaehlerstand, versatz(wechsel, Math.max(nr, 0)));
      return schreibeintrag('durchfuehrungen', { ...eine, zaehlerstand: stand });
    }),
  ];
}

function versatz({ alte, neue }: Wechsel, nr: number): number {
  return (neue[nr]?.wert ?? 0) - (alte[nr]?.wert ?? 0);
}

function versetzt(wert: number | null, um: number): number | null {
  return wert === null ? null : runden(wert + um, 2);
}
