import type { Feld, Wahl } from '../../kern/regeln/feld.ts';

export { normalisiereLink } from '../../kern/regeln/link.ts';

/** The order of the kinds is also the order of documents in their lists. */
export const ARTEN: readonly Wahl[] = [
  { wert: 'bedienung', label: 'Bedienungsanleitung' },
  { wert: 'ersatzteile', label: 'Ersatzteilliste' },
  { wert: 'wartung', label: 'Wartungsanleitung' },
  { wert: 'reparaturbuch', label: 'Reparaturbuch' },
  { wert: 'beleg', label: 'Kaufbeleg oder Rechnung' },
  { wert: 'garantie', label: 'Garantie' },
  { wert: 'foto', label: 'Foto' },
  { wert: 'sonstiges', label: 'Sonstiges' },
];

export const QUELLEN: readonly Wahl[] = [
  { wert: 'datei', label: 'Datei vom Gerät' },
  { wert: 'link', label: 'Link im Internet' },
];

/** What can be changed beside the name. The file itself never changes. */
export function felder(quelle: unknown): Feld[] {
  const alle: Feld[] = [
    { key: 'art', label: 'Art des Dokuments', typ: 'auswahl', optionen: ARTEN },
    {
      key: 'link',
      label: 'Link',
      typ: 'text',
      hilfe: 'Zum Beispiel die Adresse der Anleitung beim Hersteller',
    },
    {
      key: 'notiz',
      label: 'Notiz',
      typ: 'text',
      hilfe: 'Zum Beispiel für welches Modell oder welche Seite wichtig ist',
    },
  ];
  return alle.filter(({ key }) => key !== 'link' || quelle === 'link');
}

export function artLabel(wert: unknown): string {
  return ARTEN[artIndex(wert)]?.label ?? '';
}

/** An unknown kind comes after all others. */
export function artIndex(wert: unknown): number {
  const index = ARTEN.findIndex((art) => art.wert === wert);
  return index < 0 ? ARTEN.length : index;
}
