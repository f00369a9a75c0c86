import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import { textOderNull } from '../../kern/regeln/werte.ts';
import { AKT_FELDER, type Zeitraum } from '../regeln/aktivitaet.ts';
import { stehtBevor } from '../regeln/aktivitaeten/zeitraum.ts';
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
    const [geladen, besatzung, verantwortung, ruder, ereignisse, listen] = await Promise.all([
      this.mitVerlaufLaden('aktivitaeten', id, AKT_FELDER),
      this.speicher.gehalten('besatzung', [id]),
      this.speicher.gehalten('verantwortung', [id]),
      this.einstellungLesen(Rudergaenger.dokumentId(id)),
      this.speicher.gehalten('ereignisse', [id]),
      this.aktivitaetKontext({ alle: true }),
    ]);
    if (!geladen) return null;
    const fahrt = this.offeneFahrt(textOderNull(geladen.aktuell.werte['fahrzeugId']) ?? '');
    const kennungen = [...besatzung, ...verantwortung].map((satz) => satz.id);
    const eintraege = await this.speicher.gehalten('verlaeufe', kennungen);
    return aktivitaetZusammensetzen(
      {
        geladen,
        besatzung,
        verantwortung,
        eintraege,
        ruder: Rudergaenger.wechselIn(ruder),
        ersterEintrag: ereignisse.map(({ erstelltAm }) => erstelltAm).sort()[0] ?? null,
        unterwegs: (await fahrt) === id,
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
    const nahe = staende.filter(({ aktuell }) => stehtBevor(aktuell.werte as Zeitraum, jetzt));
    const ereignisse = await this.speicher.gehalten(
      'ereignisse',
      nahe.map(({ objekt }) => objekt.id),
    );
    const begonnene = new Set(ereignisse.map(({ aktivitaetId }) => aktivitaetId));
    const offene = await Promise.all(
      fahrzeuge.map(({ fahrzeug }) => this.offeneFahrt(fahrzeug.id)),
    );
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
