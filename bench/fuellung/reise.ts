// One trip as its crew would write it: 100 events, 17 runs, 8 cost posts, visits, route and way.
import { gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Daten } from '../../src/daten.ts';
import * as Wache from '../../src/notfall/regeln/wache/index.ts';
import { gecheckt } from './checks.ts';
import { NUMMER, tagNach } from './muster.ts';
import type { Reisefahrzeug, Stamm } from './stamm.ts';
import { Strecke } from './strecke.ts';

/**
 * Counts the first day as well: a trip from 1 July ends on 6 July, because bisDatum lies REISETAGE
 * - 1 = 5 days after vonDatum.
 */
export const REISETAGE = 6;

const TEXT = 'Wind aus Südwest mit fünf, in Böen sieben; vor der Schleuse gewartet.';

/**
 * Writes the trip step by step in the order it happens. The steps share one clock (uhr) and one
 * moving position (strecke), so calls running side by side would mix up times and places. On land,
 * mob and check come back as false.
 */
export async function reise(
  tuer: Daten,
  uhr: Uhr,
  stamm: Stamm,
  fahrzeug: Reisefahrzeug,
  vonDatum: string,
) {
  uhr.stellen(`${vonDatum}T07:00`);
  const [verantwortlichId, zweiter = '', dritter = ''] = stamm.personen;
  const id = await idVon(
    tuer.aktivitaetAnlegen({
      bezeichnung: `${fahrzeug.welt === 'wasser' ? 'Törn' : 'Fahrt'} ${NUMMER}`,
      artId: stamm.aktivitaetsart,
      fahrzeugId: fahrzeug.id,
      verantwortlichId,
      vonDatum,
      bisDatum: tagNach(vonDatum, REISETAGE - 1),
    }),
  );
  const besatzung = await idVon(
    tuer.besatzungHinzufuegen(id, zweiter, { rolle: 'stellvertreter' }),
  );
  gelungen(await tuer.besatzungHinzufuegen(id, dritter, { rolle: 'crew' }));
  gelungen(await tuer.kasseBuchen(id, { art: 'anfang', waehrung: 'DKK', betrag: 3000, euro: 400 }));
  const strecke = new Strecke(uhr, fahrzeug.welt);
  gelungen(await tuer.routeImportieren(id, strecke.gpx(), 'route.gpx'));

  const bord = new Bord(tuer, stamm, fahrzeug, id, strecke);
  const tage = [];
  for (let tag = 0; tag < REISETAGE; tag++) {
    // Only the clock jumps to the next morning. The strecke keeps its own count of minutes, so a
    // day begins at the place where the one before ended.
    uhr.stellen(`${tagNach(vonDatum, tag)}T08:00`);
    tage.push(await bord.tag(tag));
  }
  const tanken = await bord.tanken();
  const mob = fahrzeug.welt === 'wasser' && (await bord.personUeberBord());
  await bord.wachen();
  const ab = { abDatum: tuer.heute(), abZeit: '12:00' };
  gelungen(await tuer.verantwortungWechseln(id, zweiter, ab));
  // The identifier of the change is looked up afterwards: among the entries of this trip, the
  // first that names the second person.
  const wechsel = (await tuer.speicher.wo('verantwortung', 'aktivitaetId', id)).find(
    ({ personId }) => personId === zweiter,
  )?.id;
  gelungen(await tuer.zaehlerStandEintragen(fahrzeug.strecke, { wert: 200 }));
  // Has to follow the last fahren(), which is in personUeberBord() on water and in tanken() on
  // land; otherwise the saved track would lack those minutes.
  await strecke.speichern(tuer, id);
  const check =
    fahrzeug.welt === 'wasser' &&
    (await gecheckt(tuer, { aktivitaetId: id, fahrzeugId: fahrzeug.id }));
  // Index 3 is the fourth day. It has a visit to a new place on water and on land, whereas days 0
  // and 5 have no visit and day 4 by water ends at the home harbour.
  return { aktivitaet: id, besatzung, wechsel, tanken, mob, check, ...tage[3] };
}

class Bord {
  private readonly tuer: Daten;
  private readonly stamm: Stamm;
  private readonly fahrzeug: Reisefahrzeug;
  private readonly id: string;
  private readonly strecke: Strecke;

  constructor(tuer: Daten, stamm: Stamm, fahrzeug: Reisefahrzeug, id: string, strecke: Strecke) {
    this.tuer = tuer;
    this.stamm = stamm;
    this.fahrzeug = fahrzeug;
    this.id = id;
    this.strecke = strecke;
  }

  /**
   * The number counts from 0. Day 0 is 310 minutes under way, without the empty note (25) and the
   * heating (30); each later day takes 365.
   */
  async tag(nr: number) {
    const { tuer, fahrzeug } = this;
    const wasser = fahrzeug.welt === 'wasser';
    const { abschnittId } = await this.tippen(wasser ? 'Ablegen' : 'Abfahrt');
    await this.lauf(fahrzeug.motor);
    // On land six notes stand in for the six manoeuvres, so both kinds of trip have the same
    // number of taps and minutes.
    for (const art of ['Segel setzen', 'Wende', 'Wende', 'Reffen', 'Wende', 'Segel bergen']) {
      await (wasser ? this.manoever(art) : this.tippen('Notiz', TEXT));
    }
    const notiz = await this.tippen('Notiz', TEXT);
    // The current values are read first and spread into the change, so that fields other than text
    // and grund are handed on as they were.
    const werte = (await tuer.ereignisLaden(notiz.id))?.aktuell.werte;
    gelungen(
      await tuer.ereignisAendern(notiz.id, { ...werte, text: 'Verbessert', grund: 'Irrtum' }),
    );
    await this.tippen('Notiz', TEXT);
    if (nr > 0) await this.tippen('Notiz');
    await this.lauf(fahrzeug.motor);
    const ankunft = await this.tippen(wasser ? 'Anlegen' : 'Ankunft');
    const besuch = await this.besuchen(nr, ankunft.id);
    if (nr > 0) await this.lauf(fahrzeug.heizung);
    // Six days at 300 DKK make 1800, which stays within the 3000 DKK that the cash box opens with.
    const ausgabe = {
      bezeichnung: 'Essen',
      waehrung: 'DKK',
      betragWaehrung: 300,
      bezahltMit: 'bar',
    };
    const kosten = await idVon(tuer.reiseAusgabeAnlegen(this.id, ausgabe));
    gelungen(await tuer.tagesabschlussSpeichern(abschnittId, { abschlussNotiz: TEXT }));
    return { tagesabschnitt: abschnittId, ereignis: notiz.id, besuch, kosten };
  }

  /** An exercise of ten minutes. */
  async personUeberBord(): Promise<string> {
    const { tuer, strecke } = this;
    const { position } = strecke;
    const beginn = Date.parse(tuer.jetzt());
    const id = await idVon(tuer.personUeberBord(this.id, { position, kurs: 10 }));
    gelungen(await tuer.mobGesichtet(id, position));
    // One point a second: the last, s = 599, lies 0.01198 degrees north of the first and 599
    // seconds after it.
    const weg = Array.from(
      { length: 600 },
      (_, s) => [position.breite + s / 50_000, position.laenge, beginn + s * 1000] as const,
    );
    await tuer.mobWegSpeichern(id, weg);
    // The points above run ahead of the clock; ten minutes of driving let it catch up. The
    // position was read before that, so mobBeenden() still gets the place where the exercise
    // began.
    strecke.fahren(10);
    gelungen(await tuer.mobBeenden(id, { position, uebung: true }));
    await tuer.mobLaeuftMerken(null, id);
    return id;
  }

  /** The last night of the trip. An ended watch keeps its place, not the track of its alarm. */
  async wachen(): Promise<void> {
    const { tuer, strecke, id } = this;
    const zeitMs = Date.parse(tuer.jetzt());
    const art = this.fahrzeug.welt === 'wasser' ? 'anker' : 'standort';
    // The watch is switched on and off again before the single write. The second spread comes
    // last, so its id, derived from the trip, is the one that counts.
    await tuer.einstellungSchreiben({
      ...Wache.ausschalten(Wache.neu(art, strecke.position, 50, { zeitMs, ueberwachen: true })),
      ...{ id: Wache.id(id), waechter: await tuer.geraetKennung() },
    });
  }

  async tanken(): Promise<string> {
    const { tuer, fahrzeug } = this;
    // The event has to exist first, as the answers are entered under its identifier. 40 at a price
    // of 1.8 make 72; the fee of 25 is a cost entry of its own.
    const { id } = await this.tippen('Tanken');
    const antworten = { tankId: fahrzeug.tank, voll: 'nein', menge: 40, literpreis: '1,8' };
    gelungen(await tuer.ereignisAblaufAusfuehren(id, antworten));
    const gebuehr = { gruppe: 'variabel', bezeichnung: 'Gebühr', betrag: 25, datum: tuer.heute() };
    gelungen(await tuer.kostenAnlegen(fahrzeug.id, { ...gebuehr, aktivitaetId: this.id }));
    return id;
  }

  /** The boat comes by its home harbour on every trip; every other stop is a new place. */
  private async besuchen(tag: number, ereignisId: string): Promise<string | null> {
    // Days 1 to 4 end with a visit, the first and the last day without. By water that makes three
    // new places and the home harbour, by land four new places.
    if (tag < 1 || tag > 4) return null;
    const { breite, laenge } = this.strecke.position;
    const ort = {
      bezeichnung: `Halt ${tag} ${NUMMER} (${this.fahrzeug.welt})`,
      positionBreite: breite,
      positionLaenge: laenge,
    };
    const daheim = tag === 4 && this.fahrzeug.welt === 'wasser';
    const ortId = daheim ? this.stamm.heimathafen : await idVon(this.tuer.ortAnlegen(ort));
    return idVon(this.tuer.besuchAnlegen(this.id, { ereignisId, ortId }));
  }

  private async manoever(art: string): Promise<void> {
    const { id } = await this.tippen(art);
    gelungen(await this.tuer.manoeverStarten(id, { kurs: 10, geschwindigkeit: 3 }));
    const segel = { segelIds: this.stamm.segel.slice(0, 2) };
    // Only a tack is ended with a course and a duration; setting, reefing and lowering name the
    // first two sails instead. Both calls end in the same check by gelungen.
    await (art === 'Wende'
      ? this.tuer.manoeverBeenden(id, { status: 'erkannt', kursNach: 100, dauerS: 20 })
      : this.tuer.ereignisAblaufAusfuehren(id, segel)
    ).then(gelungen);
  }

  private async lauf(komponenteId: string): Promise<void> {
    // A function, because fahren() replaces the position: the stop has to carry the place reached
    // after 30 minutes, not that of the start.
    const optionen = () => ({ aktivitaetId: this.id, position: this.strecke.position });
    gelungen(await this.tuer.verbraucherStart(komponenteId, optionen()));
    this.strecke.fahren(30);
    gelungen(await this.tuer.verbraucherStopp(komponenteId, optionen()));
  }

  private async tippen(art: string, text?: string) {
    // Driving comes before the position is read, so that the event gets the new place and lies at
    // least 25 minutes after the one tapped before.
    this.strecke.fahren(25);
    const { position } = this.strecke;
    return gelungen(await this.tuer.ereignisSchnell(this.id, art, { position, text }));
  }
}
