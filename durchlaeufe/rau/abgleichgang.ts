// Several devices of one account, each with a rough user in two windows, over a network that does its worst.
// One of them runs the version before, and gets its update on the way.
import { AsyncLocalStorage } from 'node:async_hooks';
import { onTestFinished } from 'vitest';
import { offenesFach } from '../../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Daten } from '../../src/daten.ts';
import * as Fahrzeugarten from '../../src/fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Geheimfach } from '../../src/kern/daten/geheimfach.ts';
import type { Loescheintrag } from '../../src/kern/daten/speicher/index.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { verbleibVon } from '../../src/kern/regeln/dokumente.ts';
import { gruppiere } from '../../src/kern/regeln/listen.ts';
import type { Satz } from '../../src/kern/regeln/saetze.ts';
import { neuester, type VerlaufEintrag } from '../../src/kern/regeln/verlauf.ts';
import { ZUSAMMEN } from '../../src/kern/regeln/zusammen.ts';
import { EMAIL, Testnetz } from '../../src/konto/daten/beispiele/dienst.ts';
import * as Abgleich from '../../src/konto/regeln/abgleich.ts';
import { verschluesseln } from '../../src/konto/regeln/geheim/index.ts';
import { gehenZusammen } from '../../src/konto/regeln/vereint/stand.ts';
import { FRUEHER, kernVon, mitnehmen } from '../fassungen.ts';
import { bestandsmaengel } from './bestand.ts';
import { dienstantwort } from './eingaben.ts';
import type { Hand } from './formulare.ts';
import { HANDGRIFFE } from './handgriffe.ts';
import * as HEUTE from './kern.ts';
import { gleich, type Mitschreiber, type Tafel, werteVon } from './mitschreiber.ts';
import { Schlangen } from './schlangen.ts';
import { SCHREIBFEHLER } from './speicher.ts';
import { ausruesten, plattformErsetzen, versuchen, vorbereitet } from './tuergang.ts';

const WORT = 'Sturmvogel 7';
/** The runs of lending wait for the end of this one. */
const LAEUFE = /^leih(?:RueckSenden|StaendeSenden|PapiereAbgleichen|ZurueckHolen|Synchronisieren)$/;
/**
 * Each round lets every device sync once, in the same order. What a later device sends can reach
 * an earlier one only in the next round, so one round is not enough.
 */
const RUHIGE_RUNDEN = 6;
/** The version before knew no animals. */
const OHNE_TIERE = HANDGRIFFE.filter(([name]) => !name.startsWith('tier'));

/** Each device has locks of its own. */
const wer = new AsyncLocalStorage<Geraet>();

interface Geraet {
  readonly name: string;
  readonly tuer: Daten;
  readonly zweitesFenster: Daten;
  /**
   * Both windows work on this one store. Its notes in eigene and geerbte say what verlorenes has
   * to find in the end.
   */
  readonly speicher: Mitschreiber;
  readonly hand: Hand;
  readonly griffe: typeof HANDGRIFFE;
  /**
   * During the wild part, requests of this device fail while this is false.
   */
  netz: boolean;
  /**
   * The backup waiting to be restored, or null when the next call of sichern is to make one.
   */
  sicherung: Blob | null;
}

export interface Abgleichgang {
  readonly maengel: string[];
  readonly gelungen: Set<string>;
  readonly laeufe: { gut: number; schlecht: number };
}

/**
 * Sets up the devices, then takes random steps while network and disks fail. After that it ends
 * the disturbances, lets the devices sync in quiet rounds and checks their stores for differences,
 * lost entries and undone changes. Broken rules are collected in maengel, while an unexpected
 * error rejects the promise. Nearly everything draws from the same w, so one draw more or less
 * changes the rest of the walk for a seed.
 */
export async function abgleichgang(
  saat: number,
  schritte: number,
  anzahl = 2,
  /** No device has a keyword until the end. */
  ohneWort = false,
): Promise<Abgleichgang> {
  const w = wuerfel(saat);
  const davor = await kernVon(FRUEHER);
  Fahrzeugarten.konfigurieren();
  const schlangen = new Schlangen();
  // Both windows of a device share its lock names, such as g0:name, while the same name on another
  // device makes a different lock.
  plattformErsetzen(w, {
    request: (name, aufgabe) => schlangen.request(`${wer.getStore()?.name ?? ''}:${name}`, aufgabe),
  });
  const uhr = new Uhr();
  const dienst = await Testnetz.knuepfen();
  onTestFinished(() => dienst.beenden());
  dienst.seitengroesse = 30;
  const gang: Abgleichgang = { maengel: [], gelungen: new Set(), laeufe: { gut: 0, schlecht: 0 } };
  const geloescht = new Set<string>();
  const geraete: Geraet[] = [];
  for (let nr = 0; nr < anzahl; nr++) geraete.push(await neuesGeraet(`g${nr}`));
  const altes = await neuesGeraet('alt', davor);
  geraete.push(altes);
  // This first sync runs before dienst.stoerung is set below, so none of the planned faults can
  // hit it.
  const [erstes] = geraete as [Geraet];
  await beiGeraet(erstes, async () => {
    await ausruesten(erstes.tuer, 'segelboot-monohull');
    await erstes.tuer.abgleichAusfuehren();
  });

  let wirr = true;
  let wiederhergestellt = false;
  // neuAnfangen sets this to the right keyword, and from then on no step enters a wrong one.
  let falschesWort = 'Sturmvogel 8';
  // The failure of another version's disk would be another one.
  for (const { speicher } of geraete) speicher.streikt = speicher !== altes.speicher;
  const verspaetet: (() => Promise<unknown>)[] = [];
  // Stands between a request and the service. Draw 0 fails without arriving, 1 gets an empty
  // answer without being carried out, 2 is carried out but reported as timed out, and 3 is
  // reported as timed out and kept for later. Other draws reach the service, some with a user
  // action before or after.
  dienst.stoerung = async (_, tun) => {
    const geraet = wer.getStore();
    if (!wirr) return tun();
    // Overdue requests go in ahead of the newer one, whichever device sends that and even if it is
    // offline. Their senders have already been told of a timeout, so a failure here concerns
    // nobody.
    while (verspaetet.length > 0 && w.zahl(3) === 0) {
      await verspaetet
        .shift()?.()
        .catch(() => {});
    }
    if (geraet && !geraet.netz) throw new TypeError('Failed to fetch');
    const was = w.zahl(60);
    if (was === 0) throw new TypeError('Failed to fetch');
    if (was === 1) return {};
    if (was === 2) {
      await tun();
      throw new DOMException('', 'TimeoutError');
    }
    if (was === 3) {
      verspaetet.push(tun);
      throw new DOMException('', 'TimeoutError');
    }
    // The user goes on while the request waits.
    if (geraet && was < 20) await handgriff(geraet, LAEUFE);
    const antwort = await tun();
    // The service has already acted, but the device does not have the answer yet. The user's
    // change falls into that gap.
    if (geraet && was > 50) await handgriff(geraet, LAEUFE);
    return antwort;
  };

  // With 1000 steps the update comes at step 700, with 600 at step 420.
  const update = Math.floor(schritte * 0.7);
  for (let schritt = 0; schritt < schritte; schritt++) {
    uhr.weiter({ sekunden: w.eines([1, 20, 60]) });
    // The updated device takes the same place in the list, because later steps and all checks go
    // through geraete. The old object is out of use from here on, and its store no longer follows
    // what the device does.
    if (schritt === update) geraete.splice(geraete.indexOf(altes), 1, await aktualisiert(altes));
    const geraet = w.eines(geraete);
    // A new start can happen only in the second half, which with 1000 steps means from step 501
    // on.
    const neu = schritt > schritte / 2 && w.zahl(100) === 0;
    // A striking disk may break off a step halfway, and the walk goes on with whatever was stored.
    // Any other error ends the run.
    await beiGeraet(geraet, () => (neu ? neuAnfangen(geraet) : einSchritt(geraet))).catch(
      (fehler) => {
        if (fehler !== SCHREIBFEHLER) throw fehler;
      },
    );
  }

  // From here on stoerung hands each request straight to the service, even for a device whose netz
  // is still false.
  wirr = false;
  for (const { speicher } of geraete) speicher.streikt = false;
  // Requests still held back must arrive before the quiet rounds. One that came later could change
  // the service after the devices had settled.
  for (const tun of verspaetet) await tun().catch(() => {});
  // The walk may have left a device signed out, under another account or with the wrong keyword,
  // so each is brought back to the same account and keyword.
  for (const geraet of geraete) {
    await beiGeraet(geraet, async () => {
      await dienst.anmelden(geraet.tuer);
      await geraet.tuer.geheimWortSetzen(WORT);
      // The keywords come one after the other.
      if (ohneWort) await geraet.tuer.abgleichAusfuehren(undefined, { zusammenlegen: EMAIL });
    });
  }
  for (let runde = 0; runde < RUHIGE_RUNDEN; runde++) {
    for (const geraet of geraete) {
      // A backup that was restored under another account belongs to that one until the user says otherwise.
      const ergebnis = await beiGeraet(geraet, () =>
        geraet.tuer.abgleichAusfuehren(undefined, { zusammenlegen: EMAIL }),
      );
      if (!ergebnis.ok)
        gang.maengel.push(`the quiet run fails: ${JSON.stringify(ergebnis.fehler)}`);
      else if (ergebnis.falschesWort) gang.maengel.push('the right keyword does not fit');
    }
  }
  // Only the requests of the next sync count. A device that still sends after all the quiet rounds
  // has not come to rest, for instance because two devices keep correcting each other.
  dienst.anfragen.length = 0;
  for (const geraet of geraete) await beiGeraet(geraet, () => geraet.tuer.abgleichAusfuehren());
  if (dienst.anfragen.includes('POST /abgleich/senden')) gang.maengel.push('they never rest');

  // The service may be emptied before it hears of a deletion. What others have got of it is left over.
  for (const { speicher } of geraete) {
    // Takes away leftovers only where geloescht shows that some device has deleted the entry.
    // Others stay and are reported below as entries without object. This has to come before
    // unterschiede, as the devices need not have the same leftovers.
    const reste = ohneObjekt(await speicher.alleTabellen());
    await speicher.mehrereLoeschen(
      reste.filter(({ tabelle, id }) => geloescht.has(Abgleich.schluessel(tabelle, id))),
    );
  }
  gang.maengel.push(...schlangen.maengel, ...(await unterschiede(geraete)));
  for (const { speicher } of geraete) {
    const bestand = await speicher.alleTabellen();
    for (const { tabelle } of ohneObjekt(bestand))
      gang.maengel.push(`entries without object: ${tabelle}`);
    gang.maengel.push(...wiederLaufende(bestand), ...zurueckgenommene(bestand));
    // What was never sent when an old backup came back is gone, though its object may be there.
    if (!wiederhergestellt) {
      // Takes over only gaps in the numbering and objects without history. The other findings of
      // bestandsmaengel do not count here.
      gang.maengel.push(...bestandsmaengel(bestand).filter((m) => /^no history|^numbers/.test(m)));
    }
    gang.maengel.push(...verlorenes(bestand));
  }
  // The same fault often shows on several devices, and the Set keeps it once.
  return { ...gang, maengel: [...new Set(gang.maengel)] };

  async function neuesGeraet(name: string, kern = HEUTE): Promise<Geraet> {
    const geraet = geraetAus(name, new kern.Mitschreiber(w), offenesFach(), kern);
    await beiGeraet(geraet, async () => {
      await geraet.tuer.starten();
      await geraet.zweitesFenster.starten();
      await dienst.verbinden(geraet.tuer);
      if (!ohneWort) await geraet.tuer.geheimWortSetzen(WORT);
    });
    return geraet;
  }

  /** The same device with the same data, started anew with today's version. */
  async function aktualisiert({ name, tuer, speicher }: Geraet): Promise<Geraet> {
    const neuer = new HEUTE.Mitschreiber(w);
    await mitnehmen(speicher, neuer);
    // The notes of what the user typed must move along with the data. Without them verlorenes
    // would not look for anything entered before the update.
    for (const [key, satz] of speicher.eigene) neuer.eigene.set(key, satz);
    for (const [key, namen] of speicher.geerbte) neuer.geerbte.set(key, namen);
    neuer.streikt = true;
    // The secret store is handed on as the same object. The network starts as available again, and
    // a backup made before the update is forgotten.
    const geraet = geraetAus(name, neuer, tuer.geheimfach, HEUTE);
    await beiGeraet(geraet, async () => {
      await geraet.tuer.starten();
      await geraet.zweitesFenster.starten();
    });
    return geraet;
  }

  function geraetAus(
    name: string,
    speicher: Mitschreiber,
    geheimfach: Geheimfach,
    kern: typeof HEUTE,
  ): Geraet {
    const fenster = () =>
      new kern.Daten(speicher, {
        jetzt: uhr.jetzt,
        holeJson: async (url) => dienstantwort(url, uhr),
        kontoAnfrage: dienst.anfrage,
        geheimfach,
      });
    // The original is bound before it is replaced, or the new function would call itself. A key is
    // noted only after the deletion has succeeded, so an entry whose deletion failed is still
    // expected by verlorenes.
    const loeschen = speicher.mehrereLoeschen.bind(speicher);
    speicher.mehrereLoeschen = async (eintraege: readonly Loescheintrag[]) => {
      await loeschen(eintraege);
      for (const { tabelle, id } of eintraege) geloescht.add(Abgleich.schluessel(tabelle, id));
    };
    const hand: Hand = {
      ...w,
      uhr,
      id: (t) => speicher.eineId(t),
      lauf: () => speicher.eineId('laeufe'),
      bericht: () => speicher.eineId('berichte'),
    };
    return {
      ...{ name, tuer: fenster(), zweitesFenster: fenster(), speicher, hand },
      ...{ griffe: kern === HEUTE ? HANDGRIFFE : OHNE_TIERE, netz: true, sicherung: null },
    };
  }

  /** In one window, and now and then the same in the other at the same moment. */
  async function handgriff(geraet: Geraet, ausser?: RegExp): Promise<void> {
    const { hand, speicher, tuer, zweitesFenster, griffe } = geraet;
    const griff = w.eines(griffe.filter(([name]) => !ausser?.test(name)));
    // The arguments are made once, and each window gets its own clone. Both do the same thing, but
    // neither sees what the other changes in its copy.
    const argumente = vorbereitet(hand, speicher, griff);
    const fenster = w.eines([[tuer], [zweitesFenster], [tuer, zweitesFenster]]);
    await Promise.all(
      fenster.map((eines) => versuchen(gang, hand, eines, griff, structuredClone(argumente))),
    );
  }

  async function einSchritt(geraet: Geraet): Promise<void> {
    const tuer = w.eines([geraet.tuer, geraet.zweitesFenster]);
    // One draw picks the step: 0 to 11 sync, 12 to 15 switch the network, 16 to 20 touch the
    // keyword, 21 signs out, 22 to 24 sign in, 25 handles a backup, 26 to 28 do several things at
    // once, and the rest are user actions. With ohneWort the draws 16 to 20 become user actions
    // too, and that branch must stand before the keyword branches, or they would set one.
    const was = w.zahl(100);
    if (was < 12) {
      const ergebnis = await tuer.abgleichAusfuehren();
      gang.laeufe[ergebnis.ok ? 'gut' : 'schlecht']++;
    } else if (was === 12) geraet.netz = false;
    else if (was < 16) geraet.netz = true;
    else if (ohneWort && was > 15 && was < 21) await handgriff(geraet);
    else if (was === 16) await tuer.geheimWortEntfernen();
    else if (was === 17) await tuer.geheimWortSetzen(falschesWort);
    else if (was < 21) await tuer.geheimWortSetzen(WORT);
    else if (was === 21) await abmelden(tuer);
    else if (was < 25) await dienst.anmelden(tuer);
    else if (was === 25) await sichern(geraet);
    else if (was < 29) {
      // The draw may hit the same device again. Its sync needs beiGeraet, because requests and
      // locks must go by the device that syncs and not by the one whose step this is.
      const anderes = w.eines(geraete);
      await Promise.all([
        tuer.abgleichAusfuehren(),
        handgriff(geraet),
        beiGeraet(anderes, () => anderes.tuer.abgleichAusfuehren()),
      ]);
    } else await handgriff(geraet);
  }

  /** Empties the service, or lets somebody else sign in for a while. Then any device may be the first. */
  async function neuAnfangen({ tuer }: Geraet): Promise<void> {
    // No device may hold a wrong keyword when any of them can be the first. So the steps enter
    // only the right one from now on, and the loop below replaces a wrong one that is already set.
    falschesWort = WORT;
    if (!ohneWort) {
      for (const eines of geraete) {
        await beiGeraet(eines, () => eines.tuer.geheimWortSetzen(WORT));
      }
    }
    if (w.zahl(2) === 0) {
      await tuer.abgleichLeeren({ bestaetigung: 'LÖSCHEN' });
      return;
    }
    const email = `ben${w.zahl(9)}@example.org`;
    const code = await tuer.kontoCodeAnfordern({ email });
    // The request for a code can fail in the disturbed network, and then the device keeps the
    // account it had.
    if (code.ok) await tuer.kontoCodePruefen({ email, code: code.entwicklungsCode });
  }

  /** Makes a backup, or brings the old one back: then only what it holds is sure to return. */
  async function sichern(geraet: Geraet): Promise<void> {
    const { tuer, speicher, sicherung } = geraet;
    // The field alternates: one call fills it, the next empties it and restores. The check below
    // looks at the value from before this change.
    geraet.sicherung = sicherung ? null : (await tuer.sicherungErzeugen()).bytes;
    if (!sicherung) return;
    wiederhergestellt = true;
    const { streikt } = speicher;
    // A failed write could leave the store half restored, so the strikes pause until the backup is
    // in.
    speicher.streikt = false;
    await tuer.sicherungEinspielen(await tuer.sicherungLesen(sicherung));
    speicher.streikt = streikt;
    const bestand = saetzeJeSchluessel(await speicher.alleTabellen());
    // Cuts the expectations down to what came back. An entry that is missing now, or has other
    // values than the user typed, is no longer looked for, while the rest must still survive to
    // the end.
    for (const [key, satz] of speicher.eigene) {
      if (!gleich(bestand.get(key), satz)) speicher.eigene.delete(key);
    }
  }

  /** Every entry that a user has made is there, with all that he typed into it. */
  function verlorenes(bestand: Record<string, readonly Satz[]>): string[] {
    const da = saetzeJeSchluessel(bestand);
    return geraete.flatMap(({ speicher }) =>
      [...speicher.eigene].flatMap(([key, satz]) => {
        // A deletion on one device excuses the entry on all of them, whoever typed it.
        if (geloescht.has(key)) return [];
        const jetzt = da.get(key);
        if (!jetzt) return [`entry lost: ${key.replace(/\/.*/, '')}`];
        // The key of the entry that this one corrects, in the same table. If it corrects nothing,
        // the key leads to no record.
        const vorgaenger = `${key.replace(/\/.*/, '')}/${Reflect.get(satz, 'korrekturZu')}`;
        const [nachher, davor] = [jetzt, da.get(vorgaenger)].map(werteVon) as [Tafel, Tafel];
        // For the names listed here the user left the value as shown. Say the form showed 5 and
        // the entry before turns out to hold 7: then 7 is accepted in this entry too, but 9 counts
        // as lost. A value that he typed himself must still be there as typed.
        const geerbte = speicher.geerbte.get(key) ?? [];
        return (
          Object.entries(werteVon(satz))
            .filter(([, wert]) => !istLeer(wert))
            .filter(([name, wert]) => !gleich(wert, nachher[name]))
            // What its user left as it was shown follows what it turns out to be.
            .filter(([name]) => !geerbte.includes(name) || !gleich(davor[name], nachher[name]))
            .map(([name]) => `value lost: ${key.replace(/\/.*/, '')} ${name}`)
        );
      }),
    );
  }
}

/** Entries that belong to nothing are seen by nobody. */
function ohneObjekt(bestand: Record<string, readonly Satz[]>): Loescheintrag[] {
  // Identifiers from all tables go into one set, so the object of an entry may lie in any of them.
  const ids = new Set(Object.values(bestand).flatMap((saetze) => saetze.map(({ id }) => id)));
  return Object.entries(Abgleich.NUMMERN_TABELLEN).flatMap(([tabelle, feld]) =>
    (bestand[tabelle] ?? [])
      // What lays some together is made anew of what is left over of them.
      .filter((satz) => !ids.has(Reflect.get(satz, feld)) && !('vereint' in satz))
      .map(({ id }) => ({ tabelle: tabelle as keyof typeof Abgleich.NUMMERN_TABELLEN, id })),
  );
}

/** A person who is back on board is not searched for again, unless somebody starts anew. */
function wiederLaufende(bestand: Record<string, readonly Satz[]>): string[] {
  const eintraege = (bestand['verlaeufe'] ?? []) as readonly VerlaufEintrag[];
  const faelle = gruppiere(
    eintraege.filter(({ werte }) => werte?.['mob']),
    ({ objektId }) => objektId,
  );
  const laeuft = ({ werte }: VerlaufEintrag) => werte['endeStatus'] === 'laeuft';
  return [...faelle.values()].flatMap((fall) => {
    const letzter = neuester(fall);
    // Cases are told apart by their start. If the newest entry runs with start 2000 and an ended
    // one has 1000, that is a new case. If both have 1000, the ended case has come back to life.
    const beginn = letzter && laeuft(letzter) && letzter.werte['startMs'];
    const beendet = fall.some((e) => !laeuft(e) && e.werte['startMs'] === beginn);
    return beginn && beendet ? ['an ended case runs again'] : [];
  });
}

/** What somebody has changed in an object stands until somebody else changes the same. */
function zurueckgenommene(bestand: Record<string, readonly Satz[]>): string[] {
  return Object.entries(Abgleich.NUMMERN_TABELLEN).flatMap(([tabelle, feld]) => {
    if (tabelle === 'zaehlerstaende') return [];
    const eintraege = (bestand[tabelle] ?? []).filter((e) => Abgleich.dazu(tabelle, e)) as Ast[];
    // Histories with a mob entry are left out, since a case may rightly go from running to ended
    // and start anew.
    return [...gruppiere(eintraege, (e) => Reflect.get(e, feld)).values()].flatMap((verlauf) =>
      verlauf.some(({ werte }) => werte['mob']) ? [] : zurueckgenommeneIn(tabelle, verlauf),
    );
  });
}

/**
 * An entry as a node of a branching history: korrekturZu names the one it corrects, vereint those
 * it brings together.
 */
type Ast = VerlaufEintrag & { readonly vereint?: readonly string[] };

/**
 * Finds for each field the changes that no later change has built upon, and demands that the
 * newest entry respects one of them. Say A sets 5, and two devices correct A without knowing of
 * each other, B to 6 and C to 7. A is overtaken, B and C both stand, so the newest entry may show
 * 6 or 7, but 5 is reported as undone.
 */
function zurueckgenommeneIn(tabelle: string, verlauf: readonly Ast[]): string[] {
  const nachId = new Map(verlauf.map((eintrag) => [eintrag.id, eintrag]));
  const vorige = ({ korrekturZu, vereint = [] }: Ast) =>
    [korrekturZu, ...vereint].flatMap((id) => nachId.get(id ?? '') ?? []);
  const letzter = neuester(verlauf);
  const gemeinsame: readonly string[] = Object.values(ZUSAMMEN).flat(2);
  const felder = new Set(verlauf.flatMap(({ werte }) => Object.keys(werte)));
  return [...felder].flatMap((name) => {
    const wert = ({ werte }: Ast) => (istLeer(werte[name]) ? null : werte[name]);
    // An entry without a known predecessor is compared with null, so it changes each field that it
    // fills. An entry that merges others does not count as a change.
    const aendert = (eintrag: Ast) =>
      !eintrag.vereint &&
      !gleich(wert(eintrag), nachId.get(eintrag.korrekturZu ?? '')?.werte[name] ?? null);
    const geltende = new Set(verlauf.filter(aendert));
    for (const eintrag of geltende) {
      const davor = new Set(vorige(eintrag));
      // A Set also visits what is added while it is being walked, so this reaches all ancestors,
      // through corrections and merges alike. Each is visited once, and those that are overtaken
      // drop out of geltende.
      for (const einer of davor) {
        for (const weiterer of vorige(einer)) davor.add(weiterer);
        geltende.delete(einer);
      }
    }
    // Fields named in ZUSAMMEN are not judged one by one here.
    if (!letzter || geltende.size === 0 || gemeinsame.includes(name)) return [];
    const { objektTyp: typ = '', werte } = letzter;
    // A change may also give way if its value cannot go together with the other values of the
    // newest entry. One standing change that passes either test is enough.
    const steht = [...geltende].some(
      (eintrag) =>
        gleich(wert(eintrag), wert(letzter)) ||
        !gehenZusammen(typ, { ...werte, [name]: eintrag.werte[name] ?? null }, werte),
    );
    return steht ? [] : [`undone: ${tabelle} ${typ} ${name}`];
  });
}

/** Also a map whose private content was closed when it was copied: it is filled in later. */
function istLeer(wert: unknown): boolean {
  // Null, a missing value, an empty text and an empty map count as empty, but an empty list, 0 and
  // false do not.
  return ['null', '""', '{}'].includes(Abgleich.kanonisch(wert ?? null));
}

function saetzeJeSchluessel(bestand: Record<string, readonly Satz[]>): Map<string, Satz> {
  return new Map(
    Object.entries(bestand).flatMap(([tabelle, saetze]) =>
      saetze.map((satz) => [Abgleich.schluessel(tabelle, satz.id), satz] as const),
    ),
  );
}

function beiGeraet<T>(geraet: Geraet, tun: () => Promise<T>): Promise<T> {
  // Everything awaited inside finds this device in wer, which is how stoerung knows whose network
  // to check and how the locks get their prefix.
  return wer.run(geraet, tun);
}

async function abmelden(tuer: Daten): Promise<void> {
  await tuer.rcSchreiben({ kontoToken: null, kontoEmail: null, kontoDatenraumId: null });
  await tuer.geheimWortEntfernen();
}

/** Where two devices would send different texts. */
async function unterschiede(geraete: readonly Geraet[]): Promise<string[]> {
  const karten = await Promise.all(
    geraete.map(async (geraet) => {
      const { tuer } = geraet;
      // Private parts are encrypted with the device's own key, so a device with another keyword
      // shows up as a difference as well.
      const key = await beiGeraet(geraet, () => tuer.geheimSchluessel());
      const karte = new Map<string, string>();
      for (const [tabelle, saetze] of Object.entries(await tuer.speicher.alleTabellen())) {
        for (const satz of saetze as readonly Satz[]) {
          const teil = Abgleich.geheimTeil(tabelle, satz);
          const block = teil && key && (await verschluesseln(key, teil.aad, teil.text));
          const text = Abgleich.fuerDienst(tabelle, satz, tuer.datenraumId, block);
          if (text) karte.set(Abgleich.schluessel(tabelle, satz.id), text.nutzlast);
          // The value is the device's name, so a record that is still closed makes a difference
          // even if it is closed on all devices.
          if (Reflect.get(satz, 'geheim')) karte.set(`closed: ${tabelle}`, geraet.name);
          // Its entries travel one by one, and must make the same list everywhere.
          if (tabelle === 'einstellungen' && verbleibVon(satz.id) === 'teile') {
            // An empty list or map is the same as none.
            const volle = Object.entries(satz).filter(
              ([, wert]) => !/^[[{]?[\]}]?$/.test(Abgleich.kanonisch(wert)),
            );
            // The id always counts as one field. A document with nothing else in it is treated
            // like one that does not exist.
            if (volle.length > 1) {
              karte.set(`document ${satz.id}`, Abgleich.kanonisch(Object.fromEntries(volle)));
            }
          }
        }
      }
      return karte;
    }),
  );
  const [erste, ...weitere] = karten;
  // Comparing each device with the first is enough, as equality carries over to the rest. The keys
  // of both sides are joined, so a record that only one of them has is found too.
  return weitere.flatMap((andere) =>
    [...new Set([...(erste?.keys() ?? []), ...andere.keys()])]
      .filter((key) => erste?.get(key) !== andere.get(key))
      .map((key) => `differs: ${key.replace(/\/.*/, '')}`),
  );
}
