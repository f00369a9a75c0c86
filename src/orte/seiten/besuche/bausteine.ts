/*
 * Shared parts for the pages that show visits: addresses, trails, form fields, and the texts,
 * chips and row that present a visit or a price. besuchZeile brings most of them together, with
 * the wording depending on the page it stands on.
 */
import type { Benannt } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import { zeitText } from '../../../aktivitaeten/regeln/anzeige.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { ausgeblendetChip, chip, zeile } from '../../../kern/seiten/bloecke.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { grundText } from '../../../kosten/regeln/kosten/tabellen.ts';
import type { Besucheintrag } from '../../daten/besuche/lesen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';

/**
 * A visit has no list of its own in the trail; it hangs below the activities.
 */
export const KR_BESUCH: readonly Krume[] = [...KR_FUNKTIONEN, ['Aktivitäten', '#/aktivitaeten']];

export const WANN: readonly Feld[] = [
  { key: 'datum', label: 'Datum', typ: 'datum' },
  { key: 'zeit', label: 'Uhrzeit', typ: 'zeit' },
];

export const NOTIZ: Feld = { key: 'notiz', label: 'Notiz (nur für dich)', typ: 'text' };

export function besuchAdresse(id: string): string {
  return `#/besuch/${enc(id)}`;
}

export function reiseAdresse(id: string): string {
  return `#/aktivitaet/${enc(id)}`;
}

/**
 * Benannt is here the type from the activities, with id and name, not the one from benannt.ts.
 */
export function wegZurReise({ id, name }: Benannt): Krume[] {
  return [...KR_BESUCH, [name, reiseAdresse(id)]];
}

/** On the page of its place a visit is named by its time, on that of its trip by its place. */
export function besuchZeile(besuch: Besucheintrag, aufOrtSeite: boolean): HTMLElement {
  const { werte } = besuch.aktuell;
  // Missing details are false, null or empty and are filtered out before joining, so no stray full
  // stops appear.
  const angaben = [
    aufOrtSeite && `Aktivität: ${besuch.aktivitaetName}`,
    besuch.standortName && `Standort: ${besuch.standortName}`,
    besuch.aufenthalt && `Aufenthalt: ${besuch.aufenthalt.text}`,
    Reiseorte.ausstattungText(werte['ausstattung'], werte['ausstattungSonst']),
  ];
  // Only one chip fits on the right: the mark of a hidden visit goes before its relation to the
  // plan. A visit whose place has no name is titled 'Ort'.
  return zeile({
    href: besuchAdresse(besuch.objekt.id),
    titel: aufOrtSeite ? wannText(werte) : (besuch.ortName ?? 'Ort'),
    angaben: [!aufOrtSeite && wannText(werte), angaben.filter(Boolean).join('. ')],
    rechts: ausgeblendetChip(besuch) || geplantChip(werte['geplant']),
  });
}

export function geplantChip(art: unknown): HTMLElement | null {
  // A value that GEPLANT does not list has no label and so gets no chip.
  const label = Reiseorte.labelVon(Reiseorte.GEPLANT, art);
  return label ? chip(label, art === 'nein' ? 'warnung' : 'gut') : null;
}

export function wannText({ datum, zeit }: Werte): string {
  return zeitText(alsText(datum), alsText(zeit));
}

/**
 * Without a date the middle part is dropped, and the basis follows the amount directly.
 */
export function preisText({ betrag, datum, grundlage }: Reiseorte.Preis): string {
  return Hilfen.euro(betrag) + (datum ? ` am ${Hilfen.datum(datum)}` : '') + grundText(grundlage);
}
