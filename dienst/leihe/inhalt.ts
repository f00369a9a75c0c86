// What a share shows of the owner's vehicle, taken from his records at each call and stored nowhere.

import {
  type Friststand,
  istBetroffen,
} from '../../src/aktivitaeten/regeln/aktivitaeten/fristen.ts';
import { alsListe, alsTafel, alsText, istTafel, type Werte } from '../../src/kern/regeln/werte.ts';
import { BLOCKFELD } from '../../src/konto/regeln/dienstform/packen.ts';
import { zaehltMit } from '../../src/kosten/regeln/geld.ts';
import { imJahr } from '../../src/kosten/regeln/kosten/anteil.ts';
import { bekommt } from '../../src/papiere/regeln/weitergabe.ts';
import type { Bestand, Satz } from '../bestand.ts';
import type { Ruf, Tafel } from '../ruf.ts';
import { erledigen, jeweils } from '../runden.ts';
import { mitArt } from './art.ts';
import type { Freigabe } from './freigabe.ts';

export type Umfang = 'kontrolle' | 'lesen' | 'mitnutzen';

/** What somebody may see: of which vehicle, without which of its papers, and how much. */
export interface Ausschnitt {
  readonly bestand: Bestand;
  readonly fahrzeugId: string;
  readonly ausnahmen: readonly string[];
  readonly umfang: Umfang;
}

interface Datensatz {
  readonly tabelle: string;
  readonly id: string;
  readonly nutzlast: string;
}

/** Read one by one: ten years of a vehicle are much, and some steps come to nothing. */
type Datensaetze = Generator<Datensatz | null, void>;

/** What hangs on the records of a store, and the kind of their history. */
const TECHNIK = [
  ['komponenten', 'komponenteneintraege', null],
  ['zaehler', 'zaehlerstaende', 'zaehler'],
  ['fristen', 'durchfuehrungen', 'frist'],
] as const;

/** Without any record when the vehicle is no longer there. */
export function* leihinhalt(ausschnitt: Ausschnitt): Datensaetze {
  const { bestand, fahrzeugId, umfang } = ausschnitt;
  const fahrzeug = bestand.holen('fahrzeuge', fahrzeugId);
  if (!fahrzeug) return;
  yield gezeigt('fahrzeuge', mitArt(bestand, fahrzeug));
  yield gezeigt('eintraege', bestand.neuester('eintraege', fahrzeugId));
  yield* dokumente(ausschnitt);
  yield* letztePruefung(ausschnitt);
  if (umfang !== 'kontrolle') yield* technik(ausschnitt);
  if (umfang === 'mitnutzen') yield* fruehereArbeiten(ausschnitt);
  // The owner may have cleared the service meanwhile: a part must not pass for the whole.
  if (!bestand.holen('fahrzeuge', fahrzeugId)) throw new Error('The vehicle has gone.');
}

/** Whether a file belongs to one of the documents that are shown. */
export function zeigtDatei(ausschnitt: Ausschnitt, dateiId: string): boolean {
  const { bestand, fahrzeugId } = ausschnitt;
  const dokumentId = alsText(bestand.holen('dateien', dateiId)?.['dokumentId']);
  const dokument = bestand.holen('dokumente', dokumentId);
  return dokument?.['fahrzeugId'] === fahrzeugId && zeigtDokument(ausschnitt, dokument);
}

/** For each year of a period what the fixed costs of the vehicle come to. */
export async function fixkosten(
  { wer }: Ruf,
  bestand: Bestand,
  { fahrzeugId, ab, bis }: Freigabe,
  heute: string,
): Promise<Record<string, number>> {
  const [erstes, letztes] = [ab, bis].map((tag) => Number(tag.slice(0, 4))) as [number, number];
  const jahre = Array.from({ length: letztes - erstes + 1 }, (_, i) => erstes + i);
  const summen = new Map(jahre.map((jahr) => [jahr, 0]));
  const zaehlen = jeweils(kostenwerte(bestand, fahrzeugId, 'fix'), (posten) => {
    for (const [jahr, summe] of summen) {
      summen.set(jahr, summe + imJahr(posten?.werte, jahr, heute).summe);
    }
  });
  await erledigen(wer, zaehlen);
  return Object.fromEntries(summen);
}

function* technik({ bestand, fahrzeugId }: Ausschnitt): Datensaetze {
  for (const [tabelle, anhang, typ] of TECHNIK) {
    for (const satz of bestand.an(tabelle, fahrzeugId)) {
      yield gezeigt(tabelle, satz);
      yield* alleGezeigt(anhang, bestand.an(anhang, satz.id));
      if (typ) yield* alleGezeigt('verlaeufe', bestand.verlauf(typ, satz.id));
    }
  }
}

/** So that the borrower sees how a similar fault was mended, and what the part did cost. */
function* fruehereArbeiten({ bestand, fahrzeugId }: Ausschnitt): Datensaetze {
  for (const vorgang of bestand.an('vorgaenge', fahrzeugId)) {
    yield gezeigt('vorgaenge', vorgang);
    yield* alleGezeigt('verlaeufe', bestand.verlauf('vorgang', vorgang.id));
  }
  for (const posten of kostenwerte(bestand, fahrzeugId, 'instandhaltung')) {
    const { bezeichnung, betrag, datum } = posten?.werte ?? {};
    yield posten && gezeigt('ersatzteilkosten', { id: posten.id, bezeichnung, betrag, datum });
  }
}

/** Who checks the papers sees each as it is now, and not what it was called before. */
function* dokumente(ausschnitt: Ausschnitt): Datensaetze {
  const { bestand, fahrzeugId, umfang } = ausschnitt;
  for (const dokument of bestand.an('dokumente', fahrzeugId)) {
    const { id } = dokument;
    if (!zeigtDokument(ausschnitt, dokument)) {
      yield null;
      continue;
    }
    yield gezeigt('dokumente', dokument);
    if (umfang === 'kontrolle') yield gezeigt('verlaeufe', bestand.neuesterStand('dokument', id));
    else yield* alleGezeigt('verlaeufe', bestand.verlauf('dokument', id));
    yield* alleGezeigt('dateien', bestand.an('dateien', id));
  }
}

function zeigtDokument({ ausnahmen, umfang }: Ausschnitt, dokument: Satz): boolean {
  const wer = umfang === 'kontrolle' ? 'kontrolle' : 'leihender';
  return bekommt(wer, dokument) && !ausnahmen.includes(dokument.id);
}

/** The check of a day belongs to an activity, and that one says with which vehicle. */
function* letztePruefung({ bestand, fahrzeugId }: Ausschnitt): Datensaetze {
  for (const pruefung of bestand.an('tagespruefungen', 'alle')) {
    const aktivitaet = bestand.werte('aktivitaet', alsText(pruefung['aktivitaetId']));
    if (aktivitaet['fahrzeugId'] === fahrzeugId) {
      yield gezeigt('tagespruefungen', ohneKennungen(pruefung));
      return;
    }
    yield null;
  }
}

/** What it came to, without the trip, the deadlines and the persons that it names. */
function ohneKennungen({ erstelltAm, stand }: Satz): Satz {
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

function* kostenwerte(
  bestand: Bestand,
  fahrzeugId: string,
  gruppe: string,
): Generator<{ readonly id: string; readonly werte: Werte } | null, void> {
  for (const { id } of bestand.an('kosten', fahrzeugId)) {
    const werte = bestand.werte('kosten', id) as Werte;
    yield werte['gruppe'] === gruppe && zaehltMit(werte) ? { id, werte } : null;
  }
}

function alleGezeigt(tabelle: string, saetze: Iterable<Satz>): Datensaetze {
  return jeweils(saetze, (satz) => gezeigt(tabelle, satz));
}

/** Neither what only the owner's keyword opens, nor the names of other borrowers. */
function gezeigt(tabelle: string, satz: Satz | null): Datensatz | null {
  if (!satz) return null;
  const { [BLOCKFELD]: _, gast: __, ...offen } = satz as Tafel;
  return { tabelle, id: satz.id, nutzlast: JSON.stringify(offen) };
}
