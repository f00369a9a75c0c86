/** The logbook of an activity as every page and every neighbour reads it. */
import { verantwortlicher } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { fahrtAusText, ohneDoppelte } from '../../buch/regeln/rizirevov/fahrt.ts';
import { spanneAus } from '../../cockpit/regeln/fahrt/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Namen } from '../../kern/regeln/namen.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { type Verlaufsschritt, verlaufAus } from '../../kern/regeln/verlauf.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import type { Dateikopf } from '../../papiere/regeln/datei.ts';
import { ABSCHNITT_FELDER } from './felder.ts';
import { mitOrtsnamen } from './lesbar.ts';
import { geplantesGeschehen } from './logbuch/herkunft.ts';
import * as Logbuch from './logbuch/index.ts';
import { pruefungLesbar } from './pruefungLesbar.ts';
import type {
  Abschnittstand,
  Ereignis,
  Ereignisart,
  EreignisEintrag,
  Ereignisstand,
  Tagespruefung,
} from './saetze.ts';
import { artangaben, automatischeZeilen, ereigniszeile, type Logbuchzeile } from './zeilen.ts';

export interface LogbuchGeladen {
  readonly aktivitaet: AktivitaetGeladen;
  /** By date and start time, the hidden ones included. */
  readonly abschnitte: readonly Tag[];
  /** How many days of the period have no section yet. */
  readonly fehlend: number;
  readonly zuLang: boolean;
}

export interface Tag extends Pick<Abschnittstand, 'objekt' | 'aktuell'> {
  readonly verlauf: readonly Verlaufsschritt[];
  readonly ausgeblendet: boolean;
  /** Its date lies outside the period of the activity. */
  readonly ausserhalb: boolean;
  readonly tagesbeginn: string;
  readonly verantwortlicher: Logbuch.Verantwortlicher | null;
  readonly ereignisse: readonly Logbuchzeile[];
  /** Without the hidden ones. */
  readonly anzahlEreignisse: number;
  /** Newest first. */
  readonly pruefungen: readonly Tagespruefung[];
  readonly pruefung: Tagespruefung | null;
}

export interface TagGeladen {
  readonly abschnitt: Tag;
  readonly aktivitaet: AktivitaetGeladen;
}

/** What a write needs of an event. */
export interface Ereigniskern {
  readonly ereignis: Ereignis;
  readonly aktuell: EreignisEintrag;
  readonly art: { readonly id: string; readonly name: string } | null;
  readonly arten: readonly Ereignisart[];
  readonly aktivitaet: AktivitaetGeladen | null;
  readonly datei: Dateikopf | null;
}

export interface EreignisGeladen extends Ereigniskern {
  /** Newest first, with words in place of codes and identifiers. */
  readonly verlauf: readonly Verlaufsschritt<EreignisEintrag>[];
  readonly abschnitt: Tag | null;
}

export interface Logbuchteile {
  readonly tage: readonly Abschnittstand[];
  readonly ereignisse: readonly Ereignisstand[];
  readonly pruefungen: readonly Tagespruefung[];
  readonly arten: readonly Ereignisart[];
  readonly ortsnamen: Namen;
}

export function logbuchAus(aktivitaet: AktivitaetGeladen, teile: Logbuchteile): LogbuchGeladen {
  const { werte } = aktivitaet.aktuell;
  const zeilen = zeilenJeTag(aktivitaet, teile);
  const geprueft = gruppiere(
    teile.pruefungen
      .filter(({ stand }) => pruefungLesbar(stand))
      .sort((a, b) => vergleicheTexte(b.erstelltAm, a.erstelltAm)),
    ({ abschnittId }) => abschnittId,
  );
  const abschnitte = teile.tage.map(({ objekt, aktuell, eintraege }): Tag => {
    const tagesbeginn = Logbuch.tagesbeginn(aktuell.werte);
    const ereignisse = Logbuch.ereignisseSortieren(zeilen.get(objekt.id) ?? []);
    // A day begins by the clock of its place, wherever the logbook is read.
    const person = verantwortlicher(
      aktivitaet.verantwortung,
      geplantesGeschehen(
        tagesbeginn,
        ereignisse.filter(({ zeitpunkt, geschehen }) => geschehen !== zeitpunkt),
      ),
    );
    const pruefungen = geprueft.get(objekt.id) ?? [];
    return {
      objekt,
      aktuell,
      verlauf: mitOrtsnamen(verlaufAus(eintraege, ABSCHNITT_FELDER), teile.ortsnamen),
      ausgeblendet: !istSichtbar({ aktuell }),
      ausserhalb: Logbuch.ausserhalbVon(werte, aktuell.werte.datum),
      tagesbeginn,
      verantwortlicher: person && { personId: person.personId, name: person.name },
      ereignisse,
      anzahlEreignisse: ereignisse.filter(({ ausgeblendet }) => !ausgeblendet).length,
      pruefungen,
      pruefung: pruefungen[0] ?? null,
    };
  });
  const { neu, zuLang } = Logbuch.fehlendeTage(werte, datenVon(teile.tage));
  return { aktivitaet, abschnitte, fehlend: neu.length, zuLang };
}

export function datenVon(tage: readonly Abschnittstand[]): string[] {
  return tage.map(({ aktuell }) => aktuell.werte.datum);
}

/** The dates of which every day is hidden: what happened then is nobody else's business. */
export function verborgeneDaten(tage: readonly Tag[]): ReadonlySet<string> {
  const daten = (versteckt: boolean) =>
    tage
      .filter(({ ausgeblendet }) => ausgeblendet === versteckt)
      .map(({ aktuell }) => aktuell.werte.datum);
  const sichtbare = new Set(daten(false));
  return new Set(daten(true).filter((datum) => !sichtbare.has(datum)));
}

/** The days and the entries that are hidden now. */
export function verborgeneKennungen(tage: readonly Tag[]): string[] {
  return tage.flatMap((tag) => [
    ...(tag.ausgeblendet ? [tag.objekt.id] : []),
    ...tag.ereignisse.flatMap(({ id, ausgeblendet }) => (ausgeblendet ? id : [])),
  ]);
}

/** An automatic line goes into a hidden day only while there is no other. */
function zeilenJeTag(
  aktivitaet: AktivitaetGeladen,
  { tage, ereignisse, arten }: Logbuchteile,
): Map<string | undefined, Logbuchzeile[]> {
  const angaben = artangaben(arten, aktivitaet.fahrzeug.artId);
  const ziele = tage.some(istSichtbar) ? tage.filter(istSichtbar) : tage;
  const alle = [
    ...ohneDoppelteFahrten(ereignisse).map((stand) => ({
      tagId: stand.objekt.abschnittId,
      zeile: ereigniszeile(stand, angaben),
    })),
    ...automatischeZeilen(aktivitaet).map((zeile) => ({
      tagId: Logbuch.abschnittFuer(ziele, zeile.datum)?.objekt.id,
      zeile,
    })),
  ];
  const jeTag = [...gruppiere(alle, ({ tagId }) => tagId)];
  return new Map(jeTag.map(([tagId, eigene]) => [tagId, eigene.map(({ zeile }) => zeile)]));
}

/**
 * Devices that had not met may both tell of one drive. The lines are those that the travel book counts, and
 * those in which somebody has written something himself.
 */
function ohneDoppelteFahrten(ereignisse: readonly Ereignisstand[]): Ereignisstand[] {
  const fahrten = ereignisse.filter(istSichtbar).flatMap((stand) => {
    const { werte } = stand.aktuell;
    const fahrt = fahrtAusText(alsText(werte.text));
    return fahrt ? [{ stand, spanne: spanneAus(werte), ...fahrt }] : [];
  });
  const gezaehlte = new Set(ohneDoppelte(fahrten));
  const doppelte = new Set(
    fahrten
      .filter((fahrt) => !gezaehlte.has(fahrt) && fahrt.stand.eintraege.length === 1)
      .map(({ stand }) => stand),
  );
  return ereignisse.filter((stand) => !doppelte.has(stand));
}
