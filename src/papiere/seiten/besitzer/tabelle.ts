/*
 * Holds the texts, addresses, fields and data calls by which persons and animals differ, and
 * builds trails and addresses for owners of proofs. Lists, pages and forms pick their row with
 * `BESITZER[typ]` and otherwise share their code. Vehicles own proofs too but have no row here, so
 * the helpers below treat them separately.
 */
import { WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import type { VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsListe, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Besitzertyp } from '../../regeln/nachweise.ts';
import { personFelder, tierFelder } from '../../regeln/personen.ts';

/** Persons and animals have the same pages; this is all in which they differ. */
export const BESITZER = {
  person: {
    liste: '#/personen',
    einzel: '#/person/',
    krumen: 'Personen',
    schale: 'Person',
    titelNeu: 'Person hinzufügen',
    titelAendern: 'Person ändern',
    leer: 'Noch keine Person. Lege die Besatzung an, die du mitnimmst. Für Skipper und Fahrer zählen später die Nachweise.',
    // The two rows are called alike, so `intro` gets an argument for animals as well; their text
    // makes no use of it.
    intro: (bleibtHier: boolean) =>
      `Name und Funktionen genügen. Geburtsdatum und Wohnort gehören zu den Nachweisen, nicht zur Person${bleibtHier ? ', und bleiben auf dem Gerät' : ''}.`,
    info: ({ funktionen }: Werte) => alsListe(funktionen).join(', ') || 'noch keine Funktion',
    felder: personFelder,
    // `daten()` is called inside each function, not while the table is built, so importing this
    // module doesn't need the data to be ready.
    laden: (id: string) => daten().personLaden(id),
    alle: () => daten().personenListe(),
    anlegen: (roh: Rohwerte) => daten().personAnlegen(roh),
    aendern: (id: string, roh: Rohwerte, gezeigt: VerlaufEintrag) =>
      daten().personAendern(id, roh, gezeigt),
  },
  tier: {
    liste: '#/tiere',
    einzel: '#/tier/',
    krumen: 'Tiere',
    schale: 'Tier',
    titelNeu: 'Tier hinzufügen',
    titelAendern: 'Tier ändern',
    leer: 'Noch kein Tier. Lege die Tiere an, die mitreisen. Heimtierausweis und Impfungen kommen als Nachweise dazu.',
    intro: () =>
      'Name und Tierart genügen. Heimtierausweis und Impfungen legst du danach als Nachweise an.',
    // Missing parts drop out together with their comma: `Hund` alone, or `Hund, Chip
    // 276098100123456`.
    info: ({ tierart, chipnummer }: Werte) =>
      [tierart, chipnummer && `Chip ${chipnummer}`].filter(Boolean).join(', '),
    felder: tierFelder,
    laden: (id: string) => daten().tierLaden(id),
    alle: () => daten().tiereListe(),
    anlegen: (roh: Rohwerte) => daten().tierAnlegen(roh),
    aendern: (id: string, roh: Rohwerte, gezeigt: VerlaufEintrag) =>
      daten().tierAendern(id, roh, gezeigt),
  },
} as const;

/**
 * Derived from the keys of the table, so a new row widens the type by itself. It is narrower than
 * `Besitzertyp`, which also has `fahrzeug`.
 */
export type Mitreisender = keyof typeof BESITZER;

/** The trail down to the owner of a proof, or to the list of such owners while he is unknown. */
export function besitzerKrumen(typ: Besitzertyp, id: string, name: string | undefined): Krume[] {
  // Only undefined counts as unknown; an empty name would still get its link in the trail.
  const selbst: Krume[] = name === undefined ? [] : [[name, besitzerAdresse(typ, id)]];
  return [...listenKrumen(typ), ...selbst];
}

export function listenKrumen(typ: Besitzertyp): readonly Krume[] {
  // The comparison also narrows `typ` to the keys of `BESITZER`, which the lookup below needs.
  if (typ !== 'person' && typ !== 'tier') return WEG_FAHRZEUGE;
  return [...KR_STAMM, [BESITZER[typ].krumen, BESITZER[typ].liste]];
}

export function besitzerAdresse(typ: Besitzertyp, id: string): string {
  // The parentheses matter: `+` binds tighter than `?:`, so without them the id would be added to
  // the vehicle address alone.
  return (typ === 'person' || typ === 'tier' ? BESITZER[typ].einzel : '#/fahrzeug/') + enc(id);
}
