// The components that were ticked for a new vehicle are asked for one after the other.

import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import type { Anlagezeile } from '../../regeln/komponenten/index.ts';
import { neuAdresse } from '../krumen.ts';

let anlageListe: { fahrzeugId: string; eintraege: readonly Anlagezeile[] } | null = null;

export interface Serienschritt {
  readonly zeile: Anlagezeile;
  readonly titel: string;
  readonly letzter: boolean;
  /** The address of the next row, or of the vehicle after the last. */
  readonly naechster: string;
}

/** Tanks come first, so that an engine finds its own. Gives the address of the first row. */
export function serieBeginnen(fahrzeugId: string, zeilen: readonly Anlagezeile[]): string {
  const istTank = ({ art }: Anlagezeile) => art === 'tank';
  const eintraege = [...zeilen.filter(istTank), ...zeilen.filter((zeile) => !istTank(zeile))];
  anlageListe = { fahrzeugId, eintraege };
  return zeilenadresse(fahrzeugId, 0);
}

export function serieBeenden(): void {
  anlageListe = null;
}

/** The row that the address names. After a reload there is none, and the form is an ordinary one. */
export function serienschritt(fahrzeugId: string): Serienschritt | null {
  if (hashParam('anlage') !== 'ja' || anlageListe?.fahrzeugId !== fahrzeugId) return null;
  const { eintraege } = anlageListe;
  const nr = /^\d+$/.test(hashParam('nr')) ? Number(hashParam('nr')) : 0;
  const zeile = eintraege[nr];
  if (!zeile) return null;
  const letzter = nr === eintraege.length - 1;
  return {
    zeile,
    titel: `Komponente ${nr + 1} von ${eintraege.length}: ${zeile.label}`,
    letzter,
    naechster: letzter ? fahrzeugAdresse(fahrzeugId) : zeilenadresse(fahrzeugId, nr + 1),
  };
}

export function serienhinweise({ nummer, von }: Anlagezeile): Kind {
  return [
    hilfe(
      'Aus deiner Checkliste. Du kannst überspringen, was du jetzt nicht eintragen willst. Hinzufügen geht jederzeit später.',
    ),
    von > 1 &&
      hilfe(
        `Das ist Nummer ${nummer} von ${von}. Gib ihr einen eigenen Namen, zum Beispiel „Motor Backbord“. Bei einem Satz mit mehreren Stück (Rettungswesten) trägst du die Stückzahl bei „Anzahl“ ein.`,
      ),
  ];
}

function zeilenadresse(fahrzeugId: string, nr: number): string {
  return `${neuAdresse(fahrzeugId)}?anlage=ja&nr=${nr}`;
}
