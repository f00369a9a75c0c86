import type { Fahrzeugstand } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { aenderungenUeberlegen } from '../../../kern/regeln/ueberlegen.ts';
import { alsListe, alsText, istTafel, type Werte } from '../../../kern/regeln/werte.ts';
import type { Dokumentstand } from '../../../papiere/regeln/dokument.ts';
import * as Dokumente from '../../../papiere/regeln/dokumente.ts';
import { leer, type Schadenwerte, ZUSAMMEN } from './felder.ts';

export const SCHADEN_DOK = 'schadensberichte';

/** Unlike other records a report keeps no history: it is changed in place, and never deleted. */
export interface Bericht {
  readonly id: string;
  readonly fahrzeugId: string;
  /** The case whose documents are the report's photos and receipts; old reports may lack one. */
  readonly vorgangId: string | null;
  readonly erstelltAm: string;
  readonly geaendertAm: string;
  readonly ausgeblendet: boolean;
  readonly werte: Schadenwerte;
}

/** The reports of all vehicles, in the order of their creation. */
export type Schadendokument = { readonly id: typeof SCHADEN_DOK; readonly berichte: Bericht[] };

/** What a report says about its vehicle; read anew each time, never stored in the report. */
export interface Fahrzeugangaben {
  readonly id: string;
  readonly name: string;
  readonly artName: string;
  readonly kennzeichen: string;
  readonly schadenTelefon: string;
}

export interface Beleg {
  readonly id: string;
  readonly bezeichnung: string;
  /** The label of the document's kind. */
  readonly art: string;
  readonly istBild: boolean;
}

export interface BerichtGeladen {
  readonly bericht: Bericht;
  readonly erstelltAm: string;
  readonly werte: Schadenwerte;
  readonly vorgang: { readonly id: string; readonly name: string } | null;
  readonly fahrzeug: Fahrzeugangaben;
  readonly belege: readonly Beleg[];
}

export const BERICHT_NICHT_GEFUNDEN = { allgemein: 'Dieser Bericht wurde nicht gefunden.' };

export function schadenDok(gespeichert?: Dokument | null): Schadendokument {
  const berichte = alsListe(gespeichert?.['berichte']).filter(istTafel) as unknown as Bericht[];
  return {
    ...gespeichert,
    id: SCHADEN_DOK,
    berichte: berichte.map((bericht) => ({ ...bericht, werte: leer(bericht.werte) })),
  };
}

/** What the user changed in the report he was shown. Without a chosen case it keeps its own. */
export function berichtGeaendert(
  bericht: Bericht,
  gezeigt: Bericht,
  werte: Schadenwerte,
  vorgangId?: string | null,
): Pick<Bericht, 'werte' | 'vorgangId'> {
  // What only a later version knows was not asked for.
  const neue = { ...gezeigt.werte, ...werte };
  return {
    werte: leer(aenderungenUeberlegen(bericht.werte, gezeigt.werte, neue, ZUSAMMEN)),
    vorgangId: vorgangId && vorgangId !== gezeigt.vorgangId ? vorgangId : bericht.vorgangId,
  };
}

export function neuesteZuerst(a: Bericht, b: Bericht): number {
  return (
    vergleicheTexte(b.werte.datum, a.werte.datum) || vergleicheTexte(b.erstelltAm, a.erstelltAm)
  );
}

export function belegAus({ dokument, aktuell: { werte } }: Dokumentstand): Beleg {
  return {
    id: dokument.id,
    bezeichnung: alsText(werte['bezeichnung']),
    art: Dokumente.artLabel(werte['art']),
    istBild: werte['quelle'] === 'datei' && alsText(werte['dateiTyp']).startsWith('image/'),
  };
}

export function fahrzeugangaben({ fahrzeug, aktuell: { werte } }: Fahrzeugstand): Fahrzeugangaben {
  return {
    id: fahrzeug.id,
    name: alsText(werte['bezeichnung']),
    artName: Fahrzeugarten.artSicher(fahrzeug.art).name,
    kennzeichen: kennzeichenVon(fahrzeug.art, werte),
    schadenTelefon: alsText(werte['schadenTelefon']),
  };
}

export function kennzeichenVon(artId: string, werte: Werte): string {
  const feld = Fahrzeugarten.kennungFeld(artId);
  return alsText((feld && werte[feld]) || werte['kennzeichen'] || werte['registriernummer']);
}
