import { datum } from '../../kern/regeln/hilfen/index.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';
import { type Fahrzeugstand, nameVon } from './fahrzeug.ts';
import { art } from './fahrzeugarten/index.ts';

/** Another vehicle that carries one of the identifiers compared. */
export interface Kennungstreffer {
  readonly id: string;
  readonly name: string;
  readonly artName: string;
  readonly abgegeben: boolean;
  readonly abgabeDatum: string | null;
  readonly kennungen: readonly string[];
}

export const KENNUNG_FELDER = ['kennzeichen', 'registriernummer', 'fin', 'hin'] as const;

/** HH-AB 123 and hhab123 are the same plate. */
export function kennungNorm(wert: unknown): string {
  return String(wert ?? '')
    .toUpperCase()
    .replace(/[\s.-]/g, '');
}

/** The distinct identifiers of a vehicle, also those that its present kind does not show. */
export function kennungenVon(werte: Werte): string[] {
  const kennungen = KENNUNG_FELDER.map((feld) => kennungNorm(werte[feld]));
  return [...new Set(kennungen)].filter((kennung) => kennung !== '');
}

/** The identifiers that a vehicle did not have before, in whatever field, as the user typed them. */
export function neueKennungen(werte: Werte, vorher: Werte): Werte {
  const bekannte = kennungenVon(vorher);
  const neue = KENNUNG_FELDER.filter((feld) => !bekannte.includes(kennungNorm(werte[feld])));
  return Object.fromEntries(neue.map((feld) => [feld, werte[feld] ?? null]));
}

/** The vehicles that share an identifier, whatever field it stands in. */
export function trefferIn(
  staende: readonly Fahrzeugstand[],
  werte: Werte,
  ausserId: string | null,
): Kennungstreffer[] {
  const gesucht = kennungenVon(werte);
  return staende.flatMap((stand) => {
    const { fahrzeug, aktuell } = stand;
    const kennungen = kennungenVon(aktuell.werte).filter((kennung) => gesucht.includes(kennung));
    if (kennungen.length === 0 || fahrzeug.id === ausserId) return [];
    return {
      id: fahrzeug.id,
      name: nameVon(stand),
      artName: art(fahrzeug.art)?.name ?? '',
      abgegeben: !!fahrzeug.abgabe,
      abgabeDatum: fahrzeug.abgabe?.datum ?? null,
      kennungen,
    };
  });
}

export function trefferText(werte: Werte, treffer: readonly Kennungstreffer[]): string {
  const anzahl = treffer.length === 1 ? 'ein Fahrzeug' : `${treffer.length} Fahrzeuge`;
  const namen = treffer.map(trefferName).join(', ');
  return `Es gibt schon ${anzahl} mit der Kennung „${kennungAnzeige(werte, treffer)}“: ${namen}.`;
}

/** The first identifier that was found elsewhere, as the user typed it. */
export function kennungAnzeige(werte: Werte, treffer: readonly Kennungstreffer[]): string {
  const gefunden = new Set(treffer.flatMap(({ kennungen }) => kennungen));
  const feld = KENNUNG_FELDER.find((key) => gefunden.has(kennungNorm(werte[key])));
  return feld ? alsText(werte[feld]) : '';
}

function trefferName({ name, abgegeben, abgabeDatum }: Kennungstreffer): string {
  if (!abgegeben) return `„${name}“`;
  return `„${name}“ (abgegeben${abgabeDatum ? ` am ${datum(abgabeDatum)}` : ''})`;
}
