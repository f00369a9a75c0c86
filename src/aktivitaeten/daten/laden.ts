/*
 * Gathers the stored records of activities and hands them to rules that put them together, for one
 * activity or for the list. Independent reads run side by side; a second round follows where a
 * question needs ids or values from the first. Nothing is written here. The present time goes into
 * the result, so a loaded activity shows the moment of its loading.
 */
import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import { AKT_FELDER, aktivitaetEintrag } from '../regeln/aktivitaet.ts';
import { bis, stehtBevor } from '../regeln/aktivitaeten/zeitraum.ts';
import type { Aktivitaetskontext } from '../regeln/eingabe.ts';
import type { AktivitaetGeladen, Aktivitaetsstand } from '../regeln/geladen.ts';
import { aktivitaetsstaende } from '../regeln/liste.ts';
import * as Rudergaenger from '../regeln/rudergaenger.ts';
import { aktivitaetZusammensetzen, fahrzeugAus } from '../regeln/zusammensetzen.ts';

/** Reads activities. A page loads its activity once and hands it to all its blocks. */
const aktivitaetLesenDaten = abschnitt({
  /** With `alle` the vehicles include those that are given away. */
  async aktivitaetKontext(optionen: { readonly alle?: boolean } = {}): Promise<Aktivitaetskontext> {
    const [arten, fahrzeuge, tiere, personen, gebiete, orte] = await Promise.all([
      this.aktivitaetsartenListe(),
      this.fahrzeugListe(optionen),
      this.tiereListe(),
      this.personenListe(),
      this.mitVerlaufListe('gebiete', 'gebiet'),
      this.mitVerlaufListe('orte', 'ort'),
    ]);
    return { arten, fahrzeuge, tiere, personen, gebiete, orte };
  },

  async aktivitaetLaden(id: string): Promise<AktivitaetGeladen | null> {
    // Vehicles that were given away are asked for too, since an old trip keeps pointing to its
    // vehicle. All five reads start before it is known whether the activity exists; an unknown id
    // gives null after them.
    const [geladen, besatzung, verantwortung, ruder, listen] = await Promise.all([
      this.mitVerlaufLaden('aktivitaeten', id, AKT_FELDER),
      this.speicher.gehalten('besatzung', [id]),
      this.speicher.gehalten('verantwortung', [id]),
      this.einstellungLesen(Rudergaenger.dokumentId(id)),
      this.aktivitaetKontext({ alle: true }),
    ]);
    if (!geladen) return null;
    const { werte } = aktivitaetEintrag(geladen.aktuell);
    // The values of crew and responsibility lie in their histories, which are found by the ids of
    // these records.
    const kennungen = [...besatzung, ...verantwortung].map((satz) => satz.id);
    // `unterwegs` is false without a further question until the planned end has passed.
    const [eintraege, unterwegs, aufbruch] = await Promise.all([
      this.speicher.gehalten('verlaeufe', kennungen),
      // Every tap asks, and within its plan a trip is on anyway.
      this.jetztLokal() > bis(werte) && this.nochUnterwegs(werte.fahrzeugId, id),
      this.fruehAufgebrochen(id, werte),
    ]);
    return aktivitaetZusammensetzen(
      {
        geladen,
        besatzung,
        verantwortung,
        eintraege,
        ruder: Rudergaenger.wechselIn(ruder),
        aufbruch,
        unterwegs,
        listen,
      },
      this.jetzt(),
    );
  },

  async aktivitaetenListe(): Promise<Aktivitaetsstand[]> {
    const [staende, arten, fahrzeuge] = await Promise.all([
      this.mitVerlaufListe('aktivitaeten', 'aktivitaet'),
      this.aktivitaetsartenListe(),
      this.fahrzeugListe({ alle: true }),
    ]);
    const namen = {
      arten: namenVon(arten),
      fahrzeuge: new Map(fahrzeuge.map((stand) => [stand.fahrzeug.id, nameVon(stand)])),
    };
    const jetzt = this.jetztLokal();
    // Only activities that stehtBevor lets through are asked about an early start, which takes a
    // call for each.
    const nahe = staende
      .map(({ objekt, aktuell }) => ({ ...aktivitaetEintrag(aktuell), id: objekt.id }))
      .filter(({ werte }) => stehtBevor(werte, jetzt));
    // The open trip is asked for once per vehicle, however many activities the vehicle has.
    const [aufbrueche, offene] = await Promise.all([
      Promise.all(nahe.map(({ id, werte }) => this.fruehAufgebrochen(id, werte))),
      Promise.all(fahrzeuge.map(({ fahrzeug }) => this.offeneFahrt(fahrzeug.id))),
    ]);
    // Promise.all keeps the order, so the answer at index i belongs to the activity at index i of
    // `nahe`.
    const begonnene = new Set(nahe.filter((_, i) => aufbrueche[i]).map(({ id }) => id));
    return aktivitaetsstaende(staende, namen, jetzt, begonnene, new Set(offene));
  },

  fahrzeugName(liste: readonly Fahrzeugstand[], id: string): string {
    return fahrzeugAus(liste, id).name;
  },
});

type AktivitaetLesenDaten = typeof aktivitaetLesenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AktivitaetLesenDaten {}
}
