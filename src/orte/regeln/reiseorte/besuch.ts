import { AUSGEBLENDET } from '../../../kern/regeln/ausblenden.ts';
import { type Feld, JA_NEIN, type Wahl } from '../../../kern/regeln/feld.ts';
import { alsListe, alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { AUSSTATTUNG, ausstattungLabel, teilbareOrtFelder } from '../orte/felder.ts';
import { LANDSTROM_AUTOMAT } from './landstrom.ts';
import { GEPLANT } from './plan.ts';

/** A skipped visit keeps nothing; it only ends the question about its arrival. */
export const BESUCH_STATUS: readonly Wahl[] = [
  { wert: 'besucht', label: 'Besucht' },
  { wert: 'uebersprungen', label: 'Nicht festgehalten' },
];

/** Every stored value of a visit. Its costs are not among them: they are posts of the cost list. */
export function besuchFelder(): Feld[] {
  return structuredClone([
    { key: 'status', label: 'Status', typ: 'auswahl', optionen: BESUCH_STATUS },
    { key: 'ortId', label: 'Ort', typ: 'auswahl', optionen: [] },
    { key: 'standortId', label: 'Standort', typ: 'auswahl', optionen: [] },
    { key: 'datum', label: 'Datum', typ: 'datum' },
    { key: 'zeit', label: 'Uhrzeit', typ: 'zeit' },
    { key: 'geplant', label: 'Im Plan', typ: 'auswahl', optionen: GEPLANT },
    {
      key: 'ausstattung',
      label: 'Ausstattung beim Besuch',
      typ: 'mehrfach',
      optionen: AUSSTATTUNG,
    },
    { key: 'ausstattungSonst', label: 'Weitere Ausstattung beim Besuch', typ: 'text' },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
    { key: 'landstrom', label: 'Landstrom angeschlossen', typ: 'auswahl', optionen: JA_NEIN },
    {
      key: 'landstromAutomat',
      label: 'Münzautomat für Landstrom',
      typ: 'auswahl',
      optionen: LANDSTROM_AUTOMAT,
    },
    { key: 'landstromMenge', label: 'Gekaufte Menge Landstrom', typ: 'zahl', tausender: true },
    AUSGEBLENDET,
  ]);
}

export function ausstattungText(liste: unknown, sonst: unknown): string | null {
  return (
    [...alsListe(liste).map(ausstattungLabel), alsText(sonst)].filter(Boolean).join(', ') || null
  );
}

/** What of a place could be shared: never its contacts, notes, costs or visits. */
export function teilbarAuszug(werte: Werte): Werte {
  const keys = ['bezeichnung', ...teilbareOrtFelder()];
  return Object.fromEntries(keys.map((key) => [key, structuredClone(werte[key] ?? null)]));
}
