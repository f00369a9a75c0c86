// What is there from the first day and does not grow with the years.
import { angelegt, gelungen, idVon, neuePerson } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import * as Baukasten from '../../src/logbuch/regeln/baukasten/index.ts';
import { eingebaut, tankMit } from '../../src/zaehler/daten/beispiele/boot.ts';
import { NUMMER } from './muster.ts';

const BOOT = 'segelboot-monohull';
/**
 * Matched by name against what the application offers. A name missing there drops out without an
 * error, and the order is that of the offer.
 */
const SCHNELLKNOEPFE = ['Wende', 'Halse', 'Segel setzen', 'Segel bergen'];
/**
 * These get four deadlines each and nothing more. The kind serves as the name too, and their
 * identifiers are not handed on.
 */
const WEITERE_FAHRZEUGE = ['motorboot', 'auto', 'bootstrailer', 'beiboot', 'motorrad', 'flugzeug'];
/**
 * A trip takes the first three: one in charge, a deputy and one of the crew. The others only fill
 * the list.
 */
const PERSONEN = 40;
const PDF = new File(['%PDF-1.4'], 'handbuch.pdf', { type: 'application/pdf' });

export type Stamm = Awaited<ReturnType<typeof stammdaten>>;
export type Reisefahrzeug = Awaited<ReturnType<typeof reisefahrzeug>>;

/**
 * Builds in order of dependence: vehicles before their sails, people before the papers of the
 * first of them. The calls run one after another, and the result holds the identifiers that the
 * trips and the workshop year refer to.
 */
export async function stammdaten(tuer: Daten) {
  const boot = await reisefahrzeug(tuer, BOOT, 'Seestern', 'wasser');
  const wohnmobil = await reisefahrzeug(tuer, 'wohnmobil', 'Wanderer', 'land');
  for (const art of WEITERE_FAHRZEUGE) await fristen(tuer, await angelegt(tuer, art, art));
  const segel = [];
  // The order matters: a manoeuvre takes the first two, mainsail and genoa.
  for (const bezeichnung of ['Großsegel', 'Genua', 'Gennaker']) {
    segel.push(await eingebaut(tuer, boot.id, 'segel', { bezeichnung }));
  }
  const personen = [];
  for (let i = 1; i <= PERSONEN; i++) personen.push(await neuePerson(tuer, `Person ${i}`));
  return {
    boot,
    wohnmobil,
    segel,
    personen,
    ...(await arten(tuer)),
    ...(await papiere(tuer, boot.id, personen[0] ?? '')),
    ...(await heimat(tuer)),
    adresse: await idVon(tuer.adresseAnlegen({ bezeichnung: 'Werft Nord', art: 'werkstatt' })),
  };
}

/** A main component with nine parts. */
export async function baugruppe(tuer: Daten, fahrzeugId: string): Promise<string> {
  // Only the group bears the number that changes with each copy; the parts are called Teil 1 to
  // Teil 9 in all of them. They hang on the group through its identifier, so it has to be created
  // first.
  const id = await eingebaut(tuer, fahrzeugId, 'sonstiges', { bezeichnung: `Gruppe ${NUMMER}` });
  for (let i = 1; i <= 9; i++) {
    gelungen(
      await tuer.komponenteAnlegen(fahrzeugId, id, 'sonstiges', { bezeichnung: `Teil ${i}` }),
    );
  }
  return id;
}

async function reisefahrzeug(tuer: Daten, art: string, name: string, welt: 'wasser' | 'land') {
  const id = await angelegt(tuer, art, name);
  const tank = await eingebaut(tuer, id, 'tank', {
    bezeichnung: 'Diesel',
    ...tankMit('Diesel', 200, 30),
  });
  const motor = await eingebaut(tuer, id, 'motor', { bezeichnung: 'Motor' });
  // Marked as a consumer, since the trips start and stop it just as they do the engine.
  const heizung = await eingebaut(tuer, id, 'sonstiges', {
    bezeichnung: 'Heizung',
    verbraucher: 'ja',
  });
  const stunden = await idVon(tuer.motorZaehler(id, motor));
  // Belongs to the vehicle as a whole, hence null for the component. A trip enters its reading of
  // 200 here.
  const strecke = await idVon(tuer.zaehlerAnlegen(id, null, 'strecke', { bezeichnung: 'Strecke' }));
  gelungen(await tuer.kostenstammSetzen(id, { fahrzeugwert: 60_000 }));
  await tuer.ereignisartenAusVorschlaegen();
  await tuer.schnellknoepfeFuerFahrzeugart(art);
  await tuer.ablaufArten(art, welt);
  return { id, welt, tank, motor, heizung, stunden, strecke, fristen: await fristen(tuer, id) };
}

/**
 * Four for each vehicle: with two for travel and six others that makes 32. Those of the travelling
 * vehicles are returned, so that the workshop year can meet them.
 */
async function fristen(tuer: Daten, fahrzeugId: string): Promise<string[]> {
  const ids = [];
  for (let i = 1; i <= 4; i++) {
    const werte = { bezeichnung: `Wartung ${i}`, kategorie: 'wartung', kalenderWert: 12 };
    ids.push(await idVon(tuer.fristAnlegen(fahrzeugId, null, werte)));
  }
  return ids;
}

async function arten(tuer: Daten) {
  await tuer.aktivitaetsartenAusVorschlaegen();
  await tuer.segelArtenSichern();
  const { angebot } = await tuer.schnellknoepfeFuerFahrzeugart(BOOT);
  // Setting the buttons takes keys, which are known only from the offer; so the wanted names are
  // first turned into entries and then into their keys.
  const knoepfe = angebot.alle.filter(({ name }) => SCHNELLKNOEPFE.includes(name));
  gelungen(
    await tuer.schnellknoepfeSetzen(
      BOOT,
      knoepfe.map(({ key }) => key),
    ),
  );
  const tanken = { ...Baukasten.vorlage('tanken'), bezeichnung: 'Tanken' };
  // Looks for a kind of this name before creating one, so that there are not two called Tanken.
  // The template's own name is overwritten above, which makes the search and the new entry agree.
  const vorhanden = (await tuer.ereignisartenListe()).find(
    ({ aktuell }) => aktuell.werte.bezeichnung === tanken.bezeichnung,
  );
  return {
    aktivitaetsart: (await tuer.aktivitaetsartenListe())[0]?.objekt.id ?? '',
    ereignisart: vorhanden?.objekt.id ?? (await idVon(tuer.ereignisartAnlegen(tanken))),
  };
}

async function papiere(tuer: Daten, fahrzeugId: string, personId: string) {
  const schein = { bezeichnung: 'SBF See', gehoertZu: 'person', hatAblauf: 'nein' };
  // Comes first because both the proof of the person and the requirement of the vehicle refer to
  // it.
  const nachweisart = await idVon(tuer.nachweisartAnlegen(schein));
  const handbuch = { quelle: 'datei', art: 'bedienung', datei: PDF };
  return {
    nachweisart,
    nachweis: await idVon(tuer.nachweisAnlegen('person', personId, nachweisart, { datei: PDF })),
    anforderung: await idVon(
      tuer.anforderungAnlegen(fahrzeugId, { bezeichnung: 'Führerschein', artIds: [nachweisart] }),
    ),
    dokument: await idVon(tuer.dokumentAnlegen(fahrzeugId, null, handbuch)),
    tier: await idVon(tuer.tierAnlegen({ bezeichnung: 'Bello', tierart: 'Hund' })),
  };
}

async function heimat(tuer: Daten) {
  const gebiet = await idVon(tuer.gebietAnlegen({ bezeichnung: 'Ostsee' }));
  const westen = { art: 'ausruestung', bezeichnung: 'Westen', pflichtAusruestung: 'Rettungsweste' };
  // Lies 0.1 degrees south and 0.3 degrees west of the point where each trip starts, 54.5 and
  // 10.5.
  const hafen = { bezeichnung: 'Heimathafen', positionBreite: 54.4, positionLaenge: 10.2 };
  const heimathafen = await idVon(tuer.ortAnlegen(hafen));
  return {
    gebiet,
    heimathafen,
    regel: await idVon(tuer.regelAnlegen(gebiet, westen)),
    standort: await idVon(tuer.standortAnlegen(heimathafen, { bezeichnung: 'Steg 3' })),
  };
}
