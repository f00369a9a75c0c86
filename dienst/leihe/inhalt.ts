// What a share shows of the owner's vehicle, taken from his records at each call and stored nowhere.

import {
  type Friststand,
  istBetroffen,
} from '../../src/aktivitaeten/regeln/aktivitaeten/fristen.ts';
import type { Objekttyp } from '../../src/kern/regeln/verlauf.ts';
import { alsListe, alsTafel, istTafel, type Werte } from '../../src/kern/regeln/werte.ts';
import { BLOCKFELD } from '../../src/konto/regeln/dienstform/packen.ts';
import { zaehltMit } from '../../src/kosten/regeln/geld.ts';
import { imJahr } from '../../src/kosten/regeln/kosten/anteil.ts';
import { bekommt } from '../../src/papiere/regeln/weitergabe.ts';
import type { Bestand, Satz } from '../bestand.ts';
import type { Tafel } from '../ruf.ts';
import { mitArt } from './art.ts';

export type Umfang = 'kontrolle' | 'lesen' | 'mitnutzen';

interface Datensatz {
  readonly tabelle: string;
  readonly id: string;
  readonly nutzlast: string;
}

/** Without any record when the vehicle is no longer there. */
export function leihinhalt(
  bestand: Bestand,
  fahrzeugId: string,
  ausnahmen: readonly string[],
  umfang: Umfang,
): Datensatz[] {
  const fahrzeug = bestand.holen('fahrzeuge', fahrzeugId);
  if (!fahrzeug) return [];
  return [
    ...gezeigt('fahrzeuge', [mitArt(bestand, fahrzeug)]),
    ...gezeigt('eintraege', [bestand.neuester('eintraege', fahrzeugId)]),
    ...dokumente(bestand, fahrzeugId, ausnahmen, umfang),
    ...gezeigt('tagespruefungen', [ohneKennungen(letztePruefung(bestand, fahrzeugId))]),
    ...(umfang === 'kontrolle' ? [] : technik(bestand, fahrzeugId)),
    ...(umfang === 'mitnutzen' ? fruehereArbeiten(bestand, fahrzeugId) : []),
  ];
}

/** Whether a file belongs to one of the documents that are shown. */
export function zeigtDatei(
  bestand: Bestand,
  fahrzeugId: string,
  ausnahmen: readonly string[],
  umfang: Umfang,
  dateiId: string,
): boolean {
  const dokumentId = bestand.holen('dateien', dateiId)?.['dokumentId'];
  return gezeigteDokumente(bestand, fahrzeugId, ausnahmen, umfang).some(
    ({ id }) => id === dokumentId,
  );
}

/** For each year of a period what the fixed costs of the vehicle come to. */
export function fixkosten(
  bestand: Bestand,
  fahrzeugId: string,
  von: string,
  bis: string,
  heute: string,
): Record<string, number> {
  const posten = kostenwerte(bestand, fahrzeugId, 'fix').map(([, werte]) => werte);
  const [erstes, letztes] = [von, bis].map((tag) => Number(tag.slice(0, 4))) as [number, number];
  const jahre = Array.from({ length: letztes - erstes + 1 }, (_, i) => erstes + i);
  return Object.fromEntries(
    jahre.map((jahr) => [
      jahr,
      posten.reduce((summe, werte) => summe + imJahr(werte, jahr, heute).summe, 0),
    ]),
  );
}

function technik(bestand: Bestand, fahrzeugId: string): Datensatz[] {
  const [komponenten, zaehler, fristen] = ['komponenten', 'zaehler', 'fristen'].map((tabelle) =>
    bestand.an(tabelle, fahrzeugId),
  ) as [Satz[], Satz[], Satz[]];
  return [
    ...gezeigt('komponenten', komponenten),
    ...angehaengt(bestand, 'komponenteneintraege', komponenten),
    ...gezeigt('zaehler', zaehler),
    ...angehaengt(bestand, 'zaehlerstaende', zaehler),
    ...gezeigt('fristen', fristen),
    ...angehaengt(bestand, 'durchfuehrungen', fristen),
    ...verlaeufe(bestand, 'zaehler', zaehler),
    ...verlaeufe(bestand, 'frist', fristen),
  ];
}

/** So that the borrower sees how a similar fault was mended, and what the part did cost. */
function fruehereArbeiten(bestand: Bestand, fahrzeugId: string): Datensatz[] {
  const vorgaenge = bestand.an('vorgaenge', fahrzeugId);
  const teile = kostenwerte(bestand, fahrzeugId, 'instandhaltung').map(
    ([{ id }, { bezeichnung, betrag, datum }]) => ({ id, bezeichnung, betrag, datum }),
  );
  return [
    ...gezeigt('vorgaenge', vorgaenge),
    ...verlaeufe(bestand, 'vorgang', vorgaenge),
    ...gezeigt('ersatzteilkosten', teile),
  ];
}

function dokumente(
  bestand: Bestand,
  fahrzeugId: string,
  ausnahmen: readonly string[],
  umfang: Umfang,
): Datensatz[] {
  const saetze = gezeigteDokumente(bestand, fahrzeugId, ausnahmen, umfang);
  return [
    ...gezeigt('dokumente', saetze),
    ...verlaeufe(bestand, 'dokument', saetze),
    ...angehaengt(bestand, 'dateien', saetze),
  ];
}

function gezeigteDokumente(
  bestand: Bestand,
  fahrzeugId: string,
  ausnahmen: readonly string[],
  umfang: Umfang,
): Satz[] {
  const wer = umfang === 'kontrolle' ? 'kontrolle' : 'leihender';
  return bestand
    .an('dokumente', fahrzeugId)
    .filter((dokument) => bekommt(wer, dokument) && !ausnahmen.includes(dokument.id));
}

/** The check of a day belongs to an activity, and that one says with which vehicle. */
function letztePruefung(bestand: Bestand, fahrzeugId: string): Satz | null {
  const aktivitaeten = new Map<unknown, boolean>();
  const mitDiesem = (aktivitaetId: string) =>
    bestand.werte('aktivitaet', aktivitaetId)['fahrzeugId'] === fahrzeugId;
  return (
    bestand.neueste('tagespruefungen').find(({ aktivitaetId }) => {
      const bekannt = aktivitaeten.get(aktivitaetId) ?? mitDiesem(String(aktivitaetId));
      aktivitaeten.set(aktivitaetId, bekannt);
      return bekannt;
    }) ?? null
  );
}

/** What it came to, without the trip, the deadlines and the persons that it names. */
function ohneKennungen(pruefung: Satz | null): Satz | null {
  if (!pruefung) return null;
  const { erstelltAm, stand } = pruefung;
  const { geprueftAm, tagesbeginn, ergebnis, fristen } = alsTafel(stand);
  const zahlen = istTafel(fristen) ? fristenzahlen(fristen) : {};
  return {
    id: 'pruefung',
    erstelltAm,
    stand: { geprueftAm, tagesbeginn, ergebnis, fristen: zahlen },
  };
}

/** The check itself only knows whether any of the deadlines blocks or restricts the vehicle. */
function fristenzahlen({ betroffen, liste, ...wirkungen }: Tafel): Tafel {
  const faellige = alsListe(liste)
    .filter(istTafel)
    .filter(({ status }) => istBetroffen({ status: status as Friststand, text: '' }));
  const zahl = (wirkung: string) =>
    Math.max(
      faellige.filter((frist) => frist['wirkung'] === wirkung).length,
      Number(wirkungen[wirkung] ?? 0),
    );
  return { betroffen, sperre: zahl('sperre'), eingeschraenkt: zahl('eingeschraenkt') };
}

function kostenwerte(
  bestand: Bestand,
  fahrzeugId: string,
  gruppe: string,
): [posten: Satz, werte: Werte][] {
  return bestand
    .an('kosten', fahrzeugId)
    .map((posten): [Satz, Werte] => [posten, bestand.werte('kosten', posten.id) as Werte])
    .filter(([, werte]) => werte['gruppe'] === gruppe && zaehltMit(werte));
}

function angehaengt(bestand: Bestand, tabelle: string, an: readonly Satz[]): Datensatz[] {
  return gezeigt(
    tabelle,
    an.flatMap(({ id }) => bestand.an(tabelle, id)),
  );
}

function verlaeufe(bestand: Bestand, typ: Objekttyp, objekte: readonly Satz[]): Datensatz[] {
  return gezeigt(
    'verlaeufe',
    objekte.flatMap(({ id }) => bestand.verlauf(typ, id)),
  );
}

/** Neither what only the owner's keyword opens, nor the names of other borrowers. */
function gezeigt(tabelle: string, saetze: readonly (Satz | null)[]): Datensatz[] {
  return saetze.flatMap((satz) => {
    if (!satz) return [];
    const { [BLOCKFELD]: _, gast: __, ...offen } = satz as Tafel;
    return [{ tabelle, id: satz.id, nutzlast: JSON.stringify(offen) }];
  });
}
