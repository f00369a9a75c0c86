import { alsText } from '../../../kern/regeln/werte.ts';

export interface Zustand {
  readonly id: string;
  readonly name: string;
}

/** The statuses of each world. Aircraft have none. */
export const STATUS: ReadonlyMap<string, readonly Zustand[]> = new Map([
  [
    'land',
    [
      { id: 'stillstand', name: 'Stillstand' },
      { id: 'in-fahrt', name: 'In Fahrt' },
    ],
  ],
  [
    'wasser',
    [
      { id: 'festgemacht', name: 'Festgemacht' },
      { id: 'in-fahrt', name: 'In Fahrt' },
      { id: 'vor-anker', name: 'Vor Anker' },
    ],
  ],
]);

/** Where a vehicle without history stands, so that it can begin a journey at once. */
export const ANFANG: ReadonlyMap<string, string> = new Map([
  ['land', 'stillstand'],
  ['wasser', 'festgemacht'],
]);

/** Every status as the settings of an event kind offer it, with its world in brackets. */
export const ALLE: readonly Zustand[] = [
  { id: 'stillstand', name: 'Stillstand (Landfahrzeug)' },
  { id: 'festgemacht', name: 'Festgemacht (Wasserfahrzeug)' },
  { id: 'in-fahrt', name: 'In Fahrt' },
  { id: 'vor-anker', name: 'Vor Anker (Wasserfahrzeug)' },
];

export function statusListe(welt: string): Zustand[] {
  return (STATUS.get(welt) ?? []).map((zustand) => ({ ...zustand }));
}

export function statusIds(welt: string): string[] {
  return statusListe(welt).map(({ id }) => id);
}

export function hatStatus(welt: string): boolean {
  return STATUS.has(welt);
}

/** The name without its world; the world may be left out. */
export function statusName(welt: string | null | undefined, id: string | null): string {
  const zustand = [...statusListe(welt ?? ''), ...ALLE].find((einer) => einer.id === id);
  return (zustand?.name ?? '').replace(/ \([^)]*\)$/, '');
}

export function istStatus(id: string): boolean {
  return ALLE.some((zustand) => zustand.id === id);
}

/** The known statuses of a list, or of a text with commas between them, each once. */
export function listeLesen(eingabe: unknown): string[] {
  const teile: readonly unknown[] = Array.isArray(eingabe) ? eingabe : alsText(eingabe).split(',');
  return [...new Set(teile.map(alsText))].filter(istStatus);
}
