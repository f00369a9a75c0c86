/**
 * Years of use. The data door itself writes one trip of the boat, one of the motorhome and one year
 * in the workshop; all later ones are copies of these. So the records are always the system's own.
 */
import { gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import { Daten } from '../../src/daten.ts';
import {
  MemorySpeicher,
  type Schreibeintrag,
  type Speicher,
  schreibeintrag,
} from '../../src/kern/daten/speicher/index.ts';
import { ABGELEITET } from '../../src/kern/daten/speicher/marken.ts';
import type { Blatt } from '../../src/kern/daten/speicher/spaetesterTag.ts';
import { Muster, saetzeVon, tagNach } from './muster.ts';
import { REISETAGE, reise } from './reise.ts';
import { baugruppe, stammdaten } from './stamm.ts';
import { werkstattjahr } from './werkstattjahr.ts';

export { IdbSpeicher } from '../../src/kern/daten/speicher/index.ts';
export { type Konto, kontoDazu } from './konto.ts';

const REISEN_JE_FAHRZEUG_UND_JAHR = 30;
const BAUGRUPPEN = 29;
const STAPEL = 5_000;

export type Fuellung = Awaited<ReturnType<typeof fuelle>>;

/**
 * Fills an empty store up to yesterday. Each year brings 60 trips with their ways and routes, 6,000
 * events, 500 cost posts, 1,000 runs and 200 places; the boat has 300 components from the start.
 */
export async function fuelle(speicher: Speicher, jahre: number) {
  const reisen = jahre * REISEN_JE_FAHRZEUG_UND_JAHR;
  const abstand = 2 * REISETAGE;
  const beginn = tagNach(new Date().toLocaleDateString('sv'), -reisen * abstand);
  const uhr = new Uhr(`${beginn}T06:00`);
  const tuer = new Daten(new MemorySpeicher(), { jetzt: uhr.jetzt });
  await tuer.starten();

  const stamm = await stammdaten(tuer);
  const fahrt = await Muster.aus(tuer, () => reise(tuer, uhr, stamm, stamm.wohnmobil, beginn));
  const toern = await Muster.aus(tuer, () =>
    reise(tuer, uhr, stamm, stamm.boot, tagNach(beginn, REISETAGE)),
  );
  const jahr = await Muster.aus(tuer, () => werkstattjahr(tuer, stamm));
  const teile = await Muster.aus(tuer, () => baugruppe(tuer, stamm.boot.id));

  await stapelweise(speicher, [
    await saetzeVon(tuer),
    teile.kopien(BAUGRUPPEN, 0),
    jahr.kopien(jahre, 360),
    fahrt.kopien(reisen, abstand),
    toern.kopien(reisen, abstand),
  ]);
  const laeufe = [...fahrt.laeufe, ...toern.laeufe].sort((a, b) => a.start.localeCompare(b.start));
  await speicher.speichern('einstellungen', { id: 'motorlaeufe', laeufe });
  return {
    stamm,
    jahr: jahr.kennungen(jahre - 1),
    /** Both ended before the last one began. */
    toern: toern.kennungen(reisen - 2),
    fahrt: fahrt.kennungen(reisen - 1),
    /** Ended yesterday. */
    letzterToern: toern.kennungen(reisen - 1),
  };
}

/** Makes the boat's last trip go on today, under way. */
export async function weiterfahren(speicher: Speicher, { letzterToern }: Fuellung): Promise<void> {
  const tuer = new Daten(speicher);
  await tuer.starten();
  const id = letzterToern.aktivitaet;
  const werte = (await tuer.aktivitaetLaden(id))?.aktuell.werte;
  gelungen(await tuer.aktivitaetAendern(id, { ...werte, bisDatum: tagNach(tuer.heute(), 2) }));
  // All digests, or the tap would leave most of them to be made behind it, and so after they are gone.
  await tuer.logbuchAuszuege(null);
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  // A device that was just restored or updated has none.
  const blaetter: Blatt[] = await speicher.woBeginnt('einstellungen', 'id', ABGELEITET);
  const leere = blaetter.map(({ id, spaetestens }) => ({ id, spaetestens }));
  await speicher.mehrereSpeichern(leere.map((blatt) => schreibeintrag('einstellungen', blatt)));
}

/** A new device: the same boat casts off for its first trip. Gives that trip. */
export async function ersteFahrt(speicher: Speicher): Promise<string> {
  const tuer = new Daten(speicher);
  await tuer.starten();
  const { boot, personen, aktivitaetsart } = await stammdaten(tuer);
  const id = await idVon(
    tuer.aktivitaetAnlegen({
      bezeichnung: 'Erster Törn',
      artId: aktivitaetsart,
      fahrzeugId: boot.id,
      verantwortlichId: personen[0],
      vonDatum: tuer.heute(),
      bisDatum: tagNach(tuer.heute(), 2),
    }),
  );
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  return id;
}

async function stapelweise(speicher: Speicher, quellen: Iterable<Schreibeintrag>[]): Promise<void> {
  const stapel: Schreibeintrag[] = [];
  for (const quelle of quellen) {
    for (const eintrag of quelle) {
      if (stapel.push(eintrag) === STAPEL) await speicher.mehrereSpeichern(stapel.splice(0));
    }
  }
  await speicher.mehrereSpeichern(stapel);
}
