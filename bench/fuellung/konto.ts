// The account of a device that has been in step for years: all its records lie at the service.
import { gelungen, offenesFach } from '../../src/anwendung/beispiele/tuer.ts';
import { Daten } from '../../src/daten.ts';
import type { DatenOptionen } from '../../src/kern/daten/daten.ts';
import {
  MemorySpeicher,
  NOTIZKOPF,
  type Speicher,
  schreibeintrag,
} from '../../src/kern/daten/speicher/index.ts';
import { neueId } from '../../src/kern/regeln/kennung.ts';
import type { Satz } from '../../src/kern/regeln/saetze.ts';
import { epocheUndStand } from '../../src/konto/daten/abgleich/dienst.ts';
import { dokumenteAngleichen } from '../../src/konto/daten/abgleich/dokumente.ts';
import { wortAbdruck } from '../../src/konto/daten/abgleich/pruefwort.ts';
import {
  type Blick,
  dienstText,
  standSchreiben,
  standVon,
} from '../../src/konto/daten/abgleich/stand.ts';
import * as Abgleich from '../../src/konto/regeln/abgleich.ts';
import * as Wache from '../../src/notfall/regeln/wache/index.ts';
import type { Fuellung } from './index.ts';
import { tagNach } from './muster.ts';
import { stammdaten } from './stamm.ts';

const WORT = 'Sturmvogel 7';
const TAG_MS = 86_400_000;
/**
 * A page is prepared as a whole, all its records at the same time, so this bounds the work and
 * memory of one step.
 */
const SATZSTAPEL = 800;
/** What only the last run adds, as the check of the keyword. */
const NACHZUEGLER = 10;

export type Konto = Awaited<ReturnType<typeof kontoDazu>>;

/**
 * Signs the device in and puts all its records to the service. It lends what it does not sail, has
 * borrowed a boat, and knows of a watch and of an alarm on other devices of the account.
 */
export async function kontoDazu(
  speicher: Speicher,
  fuellung: Fuellung,
  dienst: string,
  email: string,
) {
  // The order matters: the service can be called only once the device is signed in, and the
  // records are there before anything is lent.
  const tuer = await angemeldet(dienst, email, speicher);
  await tuer.rolleAktualisieren(true);
  await abgeglichen(tuer);
  gelungen(await tuer.dateienAbgleichen());
  const { boot } = fuellung.stamm;
  // The boat stays out of the lending, as the inspection code below is made for it.
  const eigene = (await tuer.freigabeFahrzeuge()).filter(({ id }) => id !== boot.id);
  for (const { id } of eigene) await verleihen(tuer, id, `gast-${email}`);
  const { code } = gelungen(await tuer.kontrolleErstellen({ fahrzeugId: boot.id, stunden: 24 }));
  await wacheUndNotruf(tuer, fuellung);
  // The borrowing runs last, when this object is built. The service's address is encoded so that
  // its own slashes cannot be taken for the one after the code.
  return {
    geteilt: await leihen(tuer, dienst, email),
    notruf: fuellung.toern.mob,
    kontrolle: `${code}/${encodeURIComponent(dienst)}`,
  };
}

/**
 * Also signs in the owner of the borrowed boat, with the same keyword. It needs a service that
 * returns the sign-in code in its answer, as no mail is read here.
 */
async function angemeldet(
  dienst: string,
  email: string,
  speicher: Speicher,
  optionen: DatenOptionen = {},
): Promise<Daten> {
  const tuer = new Daten(speicher, optionen);
  await tuer.starten();
  gelungen(await tuer.kontoDienstSpeichern(dienst));
  const { entwicklungsCode } = gelungen(await tuer.kontoCodeAnfordern({ email }));
  gelungen(await tuer.kontoCodePruefen({ email, code: entwicklungsCode }));
  gelungen(await tuer.geheimWortSetzen(WORT));
  return tuer;
}

/** Writes what a first run would, in a part of its time. Then a run has nothing left to do. */
async function abgeglichen(tuer: Daten): Promise<void> {
  const key = await tuer.geheimSchluessel();
  if (!key) throw new Error('The device has no keyword.');
  // Without a note or an earlier state, each record counts as one the service has not seen.
  const alsBlick = async (tabelle: Blick['tabelle'], satz: Satz): Promise<Blick> => {
    const text = await dienstText({ tuer, key }, tabelle, satz, null);
    return { tabelle, id: satz.id, satz, text, notiz: null, stand: null };
  };
  // Nobody keeps the controller, so this signal never fires.
  const halt = new AbortController().signal;
  await dokumenteAngleichen({ tuer, halt });
  for await (const { tabelle, saetze } of alleSaetze(tuer.speicher)) {
    const blicke = await Promise.all(saetze.map((satz) => alsBlick(tabelle, satz)));
    // The packs of one page go out together; the next page is read only after their states are
    // stored.
    const staende = await Promise.all(pakete(blicke).map((paket) => hinschicken(tuer, paket)));
    const eintraege = staende.flat().flatMap(([blick, stand]) => {
      return standSchreiben({ key }, blick, stand);
    });
    // Only entries that carry an object are written; the others are dropped.
    await tuer.speicher.mehrereSpeichern(eintraege.filter((eintrag) => 'objekt' in eintrag));
  }
  // Read after all the sending, so that the position covers it and the next run does not fetch the
  // device's own records again.
  const { epoche, seq } = await epocheUndStand(tuer);
  await tuer.rcSchreiben({ abgleich: { epoche, seit: Number(seq), letzter: tuer.jetzt() } });
  const kopf = { id: NOTIZKOPF, marke: neueId('ma'), ganz: true, wort: await wortAbdruck(key) };
  await tuer.speicher.mehrereSpeichern([schreibeintrag('einstellungen', kopf)]);
  // An ordinary run proves the shortcut: 7 sent and 3 fetched pass, while 11 in all throw. The
  // position and the head note must be stored before it.
  const { gesendet, geholt } = gelungen(await tuer.abgleichAusfuehren());
  if (gesendet + geholt > NACHZUEGLER) {
    throw new Error(`The run after the filling sent ${gesendet} and fetched ${geholt}.`);
  }
}

/**
 * Fills packs in order and never goes back to an earlier one. With room for 100, sizes 60 and 30
 * share a pack and 20 opens the next. A text above the limit gets a pack to itself, as the room
 * left is then negative. Records without a text are skipped and so get no state.
 */
function pakete(blicke: readonly Blick[]): Blick[][] {
  const alle: Blick[][] = [];
  // Starting without room makes the first text open the first pack.
  let platz = 0;
  for (const blick of blicke) {
    if (!blick.text) continue;
    const groesse = blick.text.nutzlast.length;
    if (groesse > platz || alle.at(-1)?.length === Abgleich.SENDE_PAKET) {
      alle.push([]);
      platz = Abgleich.MAX_PAKET_BYTES;
    }
    alle.at(-1)?.push(blick);
    platz -= groesse;
  }
  return alle;
}

async function hinschicken(tuer: Daten, paket: readonly Blick[]) {
  const eintraege = paket.map(({ tabelle, id, text }) => {
    return { tabelle, id, basis: 0, nutzlast: text?.nutzlast };
  });
  const antwort = await tuer.dienstRufen('POST', '/abgleich/senden', { eintraege });
  if (!antwort.ok) throw new Error(antwort.fehler);
  const angenommen = antwort.json['angenommen'] as { seq: number }[];
  // The service's answers are matched by position, so the pack must keep the order in which it was
  // sent.
  return paket.map((blick, i) => {
    return [blick, standVon(blick.text?.nutzlast ?? '', angenommen[i]?.seq ?? 0)] as const;
  });
}

/**
 * Gives the records table by table. Of the settings only those with the listed beginnings are
 * taken, each group in one read.
 */
async function* alleSaetze(speicher: Speicher) {
  for (const tabelle of Abgleich.tabellenListe()) {
    if (tabelle === 'einstellungen') {
      for (const anfang of Abgleich.EINSTELLUNG_ANFAENGE) {
        yield { tabelle, saetze: await speicher.woBeginnt(tabelle, 'id', anfang) };
      }
      continue;
    }
    // Each page begins after the last id of the one before, which relies on the store giving ids
    // in order. With 2,000 records the pages hold 800, 800 and 400, and a fourth, empty read ends
    // the loop.
    for (let nach = ''; ; ) {
      const saetze: readonly Satz[] = await speicher.danach(tabelle, nach, SATZSTAPEL);
      const letzter = saetze.at(-1);
      if (!letzter) break;
      yield { tabelle, saetze };
      nach = letzter.id;
    }
  }
}

/**
 * Valid from today for seven days. The result holds the code with which the guest accepts; for the
 * device's own vehicles nobody uses it here.
 */
async function verleihen(tuer: Daten, fahrzeugId: string, email: string) {
  const heute = tuer.heute();
  return gelungen(
    await tuer.freigabeEinladen({
      ...{ fahrzeugId, email, ab: heute, bis: tagNach(heute, 7), gastName: 'Kim' },
      ...{ nachweisArt: 'Führerschein', rechte: 'mitnutzen', bestaetigt: true },
    }),
  );
}

/** A boat of somebody else, with all its parts. Gives the lending. */
async function leihen(tuer: Daten, dienst: string, email: string): Promise<string> {
  // The owner works on a store of its own, so none of its records get into the measured one
  // directly.
  const speicher = new MemorySpeicher();
  const optionen = { geheimfach: offenesFach() };
  const besitzer = await angemeldet(dienst, `besitzer-${email}`, speicher, optionen);
  const { boot } = await stammdaten(besitzer);
  // Sends the owner's records first, so that the boat lies at the service before it is lent and
  // fetched.
  gelungen(await besitzer.abgleichAusfuehren());
  const { entwicklungsCode } = await verleihen(besitzer, boot.id, email);
  const { id } = gelungen(await tuer.freigabeAnnehmen({ code: entwicklungsCode }));
  await tuer.leihSynchronisieren({ erzwingen: true });
  return id;
}

/** Both long enough for any measurement, and neither of a kind that opens its page by itself. */
async function wacheUndNotruf(tuer: Daten, { fahrt, toern }: Fuellung): Promise<void> {
  const position = { breite: 54.5, laenge: 10.5 };
  const wache = Wache.neu('standort', position, 100, { ueberwachen: true });
  const geraet = { waechter: neueId('ge'), geraetName: 'Tablet' };
  // The last point is set a day after the start of the watch. The id is written after the spread
  // so that it belongs to the trip and replaces any the watch brings.
  await tuer.speicher.mehrereSpeichern([
    schreibeintrag('einstellungen', {
      ...{ ...wache, ...geraet, letzterPunktMs: wache.seit + TAG_MS },
      id: Wache.id(fahrt.aktivitaet),
    }),
  ]);
  const daten = await tuer.mobSignalDaten(String(toern.mob));
  // The alarm names the same device as the watch, so both come from one other tablet.
  await tuer.mobQrMerken({ kennung: String(toern.mob), geraet: geraet.waechter, daten });
}
