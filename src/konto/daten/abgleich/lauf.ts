/**
 * The run that keeps the records of all devices of an account in step. These laws hold at every
 * moment, also where a run breaks off. The code names the one that it keeps.
 *
 *  1. What leaves the device is noted before it goes, and a version that this device sent itself is
 *     no news.
 *  2. How a record stands at the service is written together with the record, and never outlives it.
 *  3. What the user has written since the run looked is neither overwritten nor deleted.
 *  4. A version that gives way to the one of the service is kept, in the same moment.
 *  5. A deletion takes all that belongs together or nothing, and any change beats it.
 *  6. What this device can't open or seal, it never takes for deleted, and takes from nobody.
 *  7. Only an answer of the service counts; a page in its place changes nothing.
 *  8. Nothing comes in that this device could not have sent.
 *  9. What came from the service goes back as the identical text, so that the devices come to rest.
 * 10. Whether a keyword fits is told by the check document alone.
 * 11. Private values that a user typed or cleared stand; what he could not see comes from the newest
 *     entry that knows it (`regeln/dienstform/ungesehen.ts`).
 * 12. What a user has changed stands until somebody changes the same: two entries that were made apart
 *     from each other are followed by one that lays them together (`regeln/vereint/`).
 * 13. What another version of the application adds to a record, or writes otherwise, stays as it came.
 */
import type { Daten } from '../../../kern/daten/daten.ts';
import { EINSTELLUNG_PRUEFUNG } from '../../regeln/abgleich.ts';
import type { Geheimschluessel } from '../../regeln/geheim/index.ts';
import { TEXT_RUHE } from '../../regeln/texte.ts';
import type { Verlaufstabelle } from '../../regeln/vereint/index.ts';
import { epocheUndStand } from './dienst.ts';
import { dokumenteAngleichen } from './dokumente.ts';
import { holen } from './holen.ts';
import { lueckenNennen, lueckenSchliessen, vergessen } from './luecken.ts';
import { oeffnenLokal } from './oeffnen.ts';
import { senden } from './senden.ts';
import { anzahlWartende } from './stand.ts';
import { notizenVerlangen } from './umschau.ts';
import { verlaeufeOrdnen } from './verlaeufe.ts';
import { wortPruefen } from './wort.ts';
import { datenZuordnen, fremdeDaten, standLesen, standSpeichern } from './zustand.ts';

const MAX_DURCHGAENGE = 3;

export interface Zahlen {
  gesendet: number;
  geholt: number;
  geloescht: number;
  konflikte: number;
  uebersprungen: number;
  zuGross: number;
  verschlossen: number;
  geoeffnet: number;
  ohneWort: number;
  falschesWort: boolean;
  wortGesetzt: boolean;
  dateiAngaben: number;
}

export interface Lauf {
  readonly tuer: Daten;
  readonly halt: AbortSignal;
  readonly melden: (text: string) => void;
  /** Nothing without a keyword, and once it turns out to be another one. */
  key: Geheimschluessel | null;
  readonly zahlen: Zahlen;
  /** Named with each call, so that the service ends the run when it is emptied meanwhile. */
  readonly epoche: string;
  /** The data rooms that exist here. */
  readonly raeume: ReadonlySet<unknown>;
  /** Up to which number everything has been fetched. */
  seit: number;
  /** The lowest number of what this version can't read. The next one fetches from there. */
  ungelesenAb: number | null;
  /** Nothing need be fetched before something leaves: there may be no time for both. */
  readonly eilig: boolean;
  /** The objects whose entries have come, gone out or been opened, by the stores of the entries. */
  readonly objekte: Map<Verlaufstabelle, Set<string>>;
  /** Kinds of events or activities have come that were not here. */
  neueArten: boolean;
  /** Private content waits here that no other device has ever got. */
  readonly ungesendetes: boolean;
  /** Something has to be sent that this pass has come upon. */
  nochmal: boolean;
}

/**
 * Another account, or a service that was emptied, gets everything anew. Only the user decides that:
 * he may have emptied it on purpose, or somebody else may be signed in on his device.
 */
export class ErstVonHand extends Error {}

export interface Laufart {
  readonly vonHand: boolean;
  readonly eilig: boolean;
  /** The account in which the user wants the data here, though it belongs to another one. */
  readonly zusammenlegen: string | null;
}

export async function laufen(
  tuer: Daten,
  halt: AbortSignal,
  melden: (text: string) => void,
  { vonHand, eilig, zusammenlegen }: Laufart,
): Promise<Zahlen & { readonly letzter: string }> {
  const geraet = await tuer.rcGeraet();
  if (zusammenlegen !== geraet.kontoEmail && fremdeDaten(geraet)) {
    throw new ErstVonHand(TEXT_RUHE.fremd);
  }
  const [stand, { epoche, seq }, key, raeume, ungesendete] = await Promise.all([
    standLesen(tuer),
    epocheUndStand(tuer),
    tuer.geheimSchluessel(),
    tuer.speicher.alle('datenraeume'),
    anzahlWartende({ tuer }, 'wort'),
  ]);
  halt.throwIfAborted();
  const lauf: Lauf = {
    tuer,
    halt,
    melden,
    key,
    zahlen: { ...NULL, wortGesetzt: key !== null },
    epoche,
    raeume: new Set([tuer.datenraumId, ...raeume.map(({ id }) => id)]),
    seit: stand.seit,
    ungelesenAb: stand.ungelesenAb ?? null,
    eilig: eilig && seq === stand.seit,
    objekte: new Map(),
    neueArten: false,
    ungesendetes: ungesendete > 0,
    nochmal: false,
  };
  if (stand.epoche !== epoche) {
    if (!vonHand) throw new ErstVonHand('Bitte zuerst im Konto auf „Jetzt abgleichen“ tippen.');
    await neuBeginnen(lauf, epoche);
  }
  await datenZuordnen(tuer);
  await notizenVerlangen(lauf);
  await durchgang(lauf, 1);
  for (let n = 2; lauf.nochmal && n <= MAX_DURCHGAENGE; n++) {
    await standSpeichern(lauf, geholtes(lauf));
    await durchgang(lauf, n);
  }
  const letzter = tuer.jetzt();
  const { falschesWort } = lauf.zahlen;
  await standSpeichern(lauf, { ...geholtes(lauf), letzter, falschesWort });
  return { ...lauf.zahlen, letzter };
}

function geholtes({ seit, ungelesenAb }: Lauf) {
  return { seit, ungelesenAb };
}

const NULL: Zahlen = {
  gesendet: 0,
  geholt: 0,
  geloescht: 0,
  konflikte: 0,
  uebersprungen: 0,
  zuGross: 0,
  verschlossen: 0,
  geoeffnet: 0,
  ohneWort: 0,
  falschesWort: false,
  wortGesetzt: false,
  dateiAngaben: 0,
};

/**
 * What is known of the records belongs to one epoch of the service, and so does the check of the keyword:
 * sent by a device without one, it would bring back a word that has been forgotten.
 */
async function neuBeginnen(lauf: Lauf, epoche: string): Promise<void> {
  const { speicher } = lauf.tuer;
  // Begun anew until it is done: this run may break off, and the next one ask the former account.
  await standSpeichern(lauf, { epoche: null, seit: 0 });
  await speicher.mehrereLoeschen([{ tabelle: 'einstellungen', id: EINSTELLUNG_PRUEFUNG }]);
  await vergessen(lauf);
  Object.assign(lauf, { seit: 0, ungelesenAb: null });
  const { kontoDatenraumId: raum = null } = await lauf.tuer.rcGeraet();
  await standSpeichern(lauf, { epoche, seit: 0, raum });
}

async function durchgang(lauf: Lauf, n: number): Promise<void> {
  lauf.nochmal = false;
  await dokumenteAngleichen(lauf);
  if (n === 1) {
    if (lauf.key) {
      await lueckenNennen(lauf);
      if (!lauf.eilig) await holen(lauf);
      await wortPruefen(lauf);
    }
    if (lauf.key) {
      await oeffnenLokal(lauf);
      await verlaeufeOrdnen(lauf);
      await lueckenSchliessen(lauf);
    }
  }
  await senden(lauf);
  await holen(lauf);
  if (lauf.key) await lueckenSchliessen(lauf);
  await verlaeufeOrdnen(lauf);
}
