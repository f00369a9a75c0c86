import type { Datei, Dokument } from '../../kern/regeln/saetze.ts';
import { alsListe, istTafel, type Werte } from '../../kern/regeln/werte.ts';
import { type Gueltigkeit, status } from '../../papiere/regeln/nachweise.ts';
import { stabilJson } from './stabilJson.ts';

/** With a borrowed vehicle's identifier: the settings document with the papers of its owner. */
export const PAPIER_DOK = 'leihpapiere-';

export type Papierscan = Pick<Datei, 'name' | 'mime' | 'groesse' | 'inhalt'>;

/** A paper of the owner in the shape of an own proof, so that lists, warnings and checks take it. */
export interface Besitzerpapier {
  readonly nachweis: {
    readonly id: string;
    readonly besitzerTyp: 'fahrzeug';
    readonly besitzerId: string;
    readonly artId: null;
  };
  readonly aktuell: { readonly nr: 1; readonly werte: Werte };
  readonly art: {
    readonly objekt: { readonly id: null };
    readonly aktuell: { readonly werte: Werte };
  };
  readonly status: Gueltigkeit;
  readonly vomBesitzer: true;
  readonly platz: number;
  readonly datei: Papierscan | null;
}

interface Nachweisinhalt {
  readonly nachweis: { readonly besitzerId: string };
  readonly aktuell: { readonly werte: Werte };
  readonly art: { readonly aktuell: { readonly werte: Werte } };
}

/** Whether this device holds the key that the owner locks the papers for. */
export type Schluesselstatus = 'bereit' | 'wortFehlt' | 'anderesGeraet';

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly leihPapierStatus?: Schluesselstatus | null;
  }
}

export interface Papierstand {
  readonly da: boolean;
  readonly am: string | null;
  readonly anzahl: number;
  readonly vollstaendig: boolean;
  readonly status: Schluesselstatus | null;
}

export function papiereAlsNachweise(
  dok: Dokument | null,
  fahrzeugId: string,
  heute: string,
): Besitzerpapier[] {
  return alsListe(dok?.['papiere']).map((roh, platz) => {
    const papier = tafel(roh);
    const art = tafel(papier['art']);
    const werte = tafel(papier['werte']);
    const datei: unknown = papier['datei'];
    return {
      nachweis: {
        id: `lp.${fahrzeugId}.${platz}`,
        besitzerTyp: 'fahrzeug',
        besitzerId: fahrzeugId,
        artId: null,
      },
      aktuell: { nr: 1, werte },
      art: { objekt: { id: null }, aktuell: { werte: art } },
      status: status(art, werte, heute),
      vomBesitzer: true,
      platz,
      datei: istTafel(datei) ? (datei as Papierscan) : null,
    };
  });
}

/** What the borrower has sent home himself comes back among the owner's papers. */
export function ohneEigene(
  papiere: readonly Besitzerpapier[],
  eigene: readonly Nachweisinhalt[],
): Besitzerpapier[] {
  if (papiere.length === 0) return [];
  const merkmal = ({ nachweis, aktuell, art }: Nachweisinhalt) =>
    stabilJson([
      nachweis.besitzerId,
      art.aktuell.werte['bezeichnung'],
      ausgefuellte(aktuell.werte),
    ]);
  const bekannte = new Set(eigene.map(merkmal));
  return papiere.filter((papier) => !bekannte.has(merkmal(papier)));
}

/**
 * Without the note, which is the owner's. An empty value stands in a proof that was entered here and
 * is missing in the same one from another device, so it says nothing.
 */
export function ausgefuellte(werte: Werte): Werte {
  return Object.fromEntries(
    Object.entries(werte).filter(([key, wert]) => key !== 'notiz' && wert !== null && wert !== ''),
  );
}

/** What a borrower is told about the owner's papers; `datum` writes a day for display. */
export function papierHinweise(
  stand: Papierstand,
  datum: (tag: string | null) => string,
): string[] {
  return [
    uebertragung(stand, datum(stand.am)),
    stand.da &&
      stand.vollstaendig !== true &&
      'Nicht vollständig: Auf dem Gerät des Besitzers fehlt ein Scan oder sein Schlüsselwort.',
    stand.status === 'wortFehlt' &&
      'Für die Papiere fehlt auf diesem Gerät dein Schlüsselwort (Einstellungen › Deine Daten › Konto). Ohne Schlüsselwort muss die App des Besitzers noch einmal online sein.',
    stand.status === 'anderesGeraet' &&
      'Neue Stände der Papiere gehen an ein anderes deiner Geräte. Mit demselben Schlüsselwort auf beiden Geräten bekommen sie beide.',
  ].filter((text) => text !== false);
}

function uebertragung({ da, anzahl }: Papierstand, tag: string): string {
  if (!da) {
    return 'Die Fahrzeug-Papiere sind noch nicht übertragen. Das geschieht, sobald die App des Besitzers einmal offen und online ist.';
  }
  return anzahl === 0
    ? `Der Besitzer gibt zu diesem Fahrzeug keine Papiere mit (Stand ${tag}).`
    : `Fahrzeug-Papiere vom Besitzer übertragen am ${tag}.`;
}

/** The papers were written by another person's device. */
function tafel(wert: unknown): Werte {
  return istTafel(wert) ? (wert as Werte) : {};
}
