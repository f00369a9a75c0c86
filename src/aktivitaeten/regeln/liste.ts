/*
 * Turns stored activity states into the sorted list of all, and marks those that claim one vehicle
 * at overlapping times. `aktivitaetsstaende` gives each row an empty list of conflicts, and
 * `konflikteEintragen` then writes into these same row objects, one vehicle at a time.
 * `konflikteVon` sends a narrowed selection through the same path and keeps the rows that name the
 * given activity.
 */
import { gruppiere } from '../../kern/regeln/listen.ts';
import type { Namen } from '../../kern/regeln/namen.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { UNBEKANNT } from '../../orte/regeln/saetze.ts';
import { aktivitaetEintrag } from './aktivitaet.ts';
import { bis, status, ueberschneiden, von } from './aktivitaeten/zeitraum.ts';
import type { AktivitaetGeladen, Aktivitaetsstand } from './geladen.ts';
import type { Konflikt } from './planpruefung.ts';

type Zeile = Aktivitaetsstand & { readonly beginn: string; readonly konflikte: string[] };

const RANG = { laeuft: 0, geplant: 1, vorbei: 2, storniert: 3 };

/** Running, planned, past (the newest first), cancelled; equal starts keep their order. */
export function aktivitaetsstaende(
  staende: readonly Stand<Objekt>[],
  namen: { readonly arten: Namen; readonly fahrzeuge: Namen },
  jetzt: string,
  begonnene: ReadonlySet<string> = new Set(),
  offene: ReadonlySet<string | null> = new Set(),
): Aktivitaetsstand[] {
  const zeilen = staende.map(({ objekt, aktuell: eintrag }): Zeile => {
    const aktuell = aktivitaetEintrag(eintrag);
    const begonnen = begonnene.has(objekt.id);
    const unterwegs = jetzt > bis(aktuell.werte) && offene.has(objekt.id);
    return {
      objekt,
      aktuell,
      artName: namen.arten.get(aktuell.werte.artId ?? '') ?? '',
      fahrzeugName: namen.fahrzeuge.get(aktuell.werte.fahrzeugId) ?? UNBEKANNT,
      status: status(aktuell.werte, jetzt, { begonnen, unterwegs }),
      unterwegs,
      beginn: von(aktuell.werte),
      konflikte: [],
    };
  });
  // Cancelled rows keep an empty list and turn up in no other row's conflicts.
  const geltende = zeilen.filter((zeile) => zeile.status !== 'storniert');
  gruppiere(geltende, ({ aktuell }) => aktuell.werte.fahrzeugId).forEach(konflikteEintragen);
  // The second comparison runs only on equal ranks, so testing the status of `a` alone is enough.
  // Sorting in place touches only the array built here, not `staende`.
  return zeilen.sort(
    (a, b) =>
      RANG[a.status] - RANG[b.status] ||
      (a.status === 'vorbei' ? nachBeginn(b, a) : nachBeginn(a, b)),
  );
}

/** The other activities that need the vehicle of this one at the same time. */
export function konflikteVon(
  a: AktivitaetGeladen,
  staende: readonly Stand<Objekt>[],
  jetzt: string,
): Konflikt[] {
  const { fahrzeugId, vonDatum, bisDatum } = a.aktuell.werte;
  // A coarse choice by whole days: 1 to 3 July and 3 to 5 July both pass, and `ueberschneiden`
  // decides later. The activity itself must be among `staende`, or no row could name it.
  const nahe = staende.filter(
    ({ aktuell: { werte } }) =>
      werte['fahrzeugId'] === fahrzeugId &&
      String(werte['vonDatum']) <= bisDatum &&
      String(werte['bisDatum']) >= vonDatum,
  );
  return aktivitaetsstaende(nahe, { arten: new Map(), fahrzeuge: new Map() }, jetzt)
    .filter(({ konflikte }) => konflikte.includes(a.aktivitaet.id))
    .map(({ objekt, aktuell: { werte } }) => ({
      id: objekt.id,
      name: werte.bezeichnung,
      vonDatum: werte.vonDatum,
      bisDatum: werte.bisDatum,
    }));
}

/** In the order of their starts, each activity is held only against those that are not yet over. */
function konflikteEintragen(einesFahrzeugs: readonly Zeile[]): void {
  let offene: Zeile[] = [];
  for (const zeile of einesFahrzeugs.toSorted(nachBeginn)) {
    // Starts ascend, so whatever ended by this start cannot meet a later one either: an end at
    // 10:00 drops out for a start at 10:00.
    offene = offene.filter(({ aktuell }) => bis(aktuell.werte) > zeile.beginn);
    for (const andere of offene) {
      if (!ueberschneiden(andere.aktuell.werte, zeile.aktuell.werte)) continue;
      andere.konflikte.push(zeile.objekt.id);
      zeile.konflikte.push(andere.objekt.id);
    }
    offene.push(zeile);
  }
}

function nachBeginn(a: Zeile, b: Zeile): number {
  return vergleicheTexte(a.beginn, b.beginn);
}
