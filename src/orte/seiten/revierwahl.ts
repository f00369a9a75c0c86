import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { OrtGeladen } from '../daten/orte.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';

/** The choice that stands for entering a new river area; never a name, never stored. */
export const REVIER_NEU = '::neues-revier::';

/** How the form of a place asks for the river area. */
export interface Revierfrage {
  readonly startwerte: Rohwerte;
  /** What stands in the form in place of the table's field `revierName`. */
  readonly felder: (feld: Feld, werte: Rohwerte) => Feld[];
  /** The values of the form as the data door takes them. */
  readonly eingabe: (werte: Rohwerte) => Ergebnis<{ roh: Rohwerte }>;
}

export const KEINE_REVIERFRAGE: Revierfrage = {
  startwerte: {},
  felder: () => [],
  eingabe: (roh) => ({ ok: true, roh }),
};

/** Nothing without a water vehicle; a text for a country's first river area, then a choice. */
export async function revierfrage(ort: OrtGeladen | null): Promise<Revierfrage> {
  if (!(await daten().kontoWelten()).includes('wasser')) return KEINE_REVIERFRAGE;
  const land = Gebiete.landVon(ort?.gebietPfad ?? []);
  const bisher = ort?.revier?.name ?? '';
  if (!land) {
    return alsTextfeld(
      bisher,
      () =>
        'Nur für Wasserfahrzeuge. Das Revier gehört zum Land des Ortes. Prüfe den Ort zuerst über die Ortssuche („Ort prüfen“), dann kannst du hier ein Revier eintragen.',
    );
  }
  const namen = new Set([...(await daten().reviereZuLand(land.id)), bisher].filter(Boolean));
  if (namen.size > 0) return alsAuswahl(bisher, [...namen].sort(vergleicheNamen));
  return alsTextfeld(
    bisher,
    ({ hilfe }) =>
      `${hilfe} Das erste Revier in diesem Land trägst du hier ein. Danach wählst du es beim nächsten Ort aus einer Liste.`,
  );
}

function alsTextfeld(revierName: string, hilfe: (feld: Feld) => string): Revierfrage {
  return {
    ...KEINE_REVIERFRAGE,
    startwerte: { revierName },
    felder: (feld) => [{ ...feld, hilfe: hilfe(feld) }],
  };
}

function alsAuswahl(bisher: string, namen: readonly string[]): Revierfrage {
  const neuerName: Feld = {
    key: 'revierName',
    label: 'Name des neuen Reviers',
    typ: 'text',
    hilfe: 'Zum Beispiel „Rhein“ oder „Neckar“. Das Revier gehört zum Land des Ortes.',
  };
  return {
    startwerte: { revierWahl: bisher },
    felder: ({ label }, werte) => [
      {
        key: 'revierWahl',
        label,
        typ: 'auswahl',
        leerText: '– kein Revier –',
        optionen: [...namen, { wert: REVIER_NEU, label: 'Neues Revier eintragen …' }],
        hilfe:
          'Nur für Wasserfahrzeuge. Die Liste zeigt die Reviere, die in diesem Land schon eingetragen sind. Ein neues legst du mit „Neues Revier eintragen“ an, beim nächsten Ort steht es dann in der Liste.',
      },
      ...(werte['revierWahl'] === REVIER_NEU ? [neuerName] : []),
    ],
    eingabe: ({ revierWahl, ...werte }) => {
      const revierName = alsText(revierWahl === REVIER_NEU ? werte['revierName'] : revierWahl);
      return revierWahl === REVIER_NEU && !revierName
        ? absage({
            revierName: 'Bitte den Namen des neuen Reviers eingeben oder „kein Revier“ wählen.',
          })
        : { ok: true, roh: { ...werte, revierName } };
    },
  };
}
