import { artSicher, type Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { hatStatus } from '../../fahrzeuge/regeln/status/index.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import type { Bauweise } from '../../kern/daten/speicher/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { type Auszug, auszugAus, jeAktivitaet } from '../regeln/auszug.ts';
import {
  type Fahrzeugstatus,
  fahrzeugstatusAus,
  letzteBewegung,
  statusEntschieden,
} from '../regeln/fahrzeugstatus.ts';
import type { Zuordnung } from '../regeln/logbuch/index.ts';
import type { Ereignis, Ereignisart } from '../regeln/saetze.ts';

interface Auszugsoptionen extends Bauweise<Auszug> {
  readonly mitStornierten?: boolean;
  readonly jetzt?: string;
  /** Only that of this activity. */
  readonly reise?: string;
}

/** What the logbooks of all its years say about one vehicle. */
const logbuchDesFahrzeugs = abschnitt({
  async fahrzeugStatus(fahrzeugId: string): Promise<Ergebnis<Fahrzeugstatus>> {
    const jetzt = this.jetzt();
    const [fahrzeug, arten] = await Promise.all([
      this.speicher.holen('fahrzeuge', fahrzeugId),
      this.ereignisartenListe(),
    ]);
    if (fahrzeug?.datenraumId !== this.datenraumId) {
      return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
    }
    const art = artSicher(fahrzeug.art);
    const auszuege = await neuesteAuszuege(this, fahrzeugId, art, arten, jetzt);
    return { ok: true, fahrzeugId, ...fahrzeugstatusAus(art, arten, auszuege, jetzt) };
  },

  /** Whether a vehicle is still out on a trip. Mostly the trip's own logbook tells that it has arrived. */
  async nochUnterwegs(fahrzeugId: string, reise: string): Promise<boolean> {
    return (
      (await this.offeneFahrt(fahrzeugId, { reise })) === reise &&
      (await this.offeneFahrt(fahrzeugId)) === reise
    );
  },

  /** The trip on which a vehicle has departed, as long as no arrival has followed. */
  async offeneFahrt(
    fahrzeugId: string,
    wie?: Pick<Auszugsoptionen, 'mitStornierten' | 'reise'>,
  ): Promise<string | null> {
    return (await this.offeneAbfahrt(fahrzeugId, wie))?.aktivitaetId ?? null;
  },

  async offeneAbfahrt(
    fahrzeugId: string,
    wie?: Pick<Auszugsoptionen, 'mitStornierten' | 'reise'>,
  ): Promise<Ereignis | null> {
    const jetzt = this.jetzt();
    const [fahrzeug, arten] = await Promise.all([
      this.speicher.holen('fahrzeuge', fahrzeugId),
      this.ereignisartenListe(),
    ]);
    const { welt } = artSicher(fahrzeug?.art ?? '');
    // An aircraft has no status, but departs and arrives as a car does.
    const art = { welt: hatStatus(welt) ? welt : ('land' as const) };
    const auszuege = await neuesteAuszuege(this, fahrzeugId, art, arten, jetzt, wie);
    const letzte = letzteBewegung(art.welt, arten, auszuege, jetzt);
    return letzte?.unterwegs ? this.speicher.holen('ereignisse', letzte.marke.id) : null;
  },

  /** The last departure or landing of an aircraft on this trip. No status says whether it flies. */
  async letzterFlugeintrag(aktivitaetId: string): Promise<Ereignis | null> {
    const jetzt = this.jetzt();
    const [arten, auszuege] = await Promise.all([
      this.ereignisartenListe(),
      this.logbuchAuszuege(null, { jetzt, reise: aktivitaetId }),
    ]);
    const letzte = letzteBewegung('land', arten, auszuege, jetzt);
    return letzte && this.speicher.holen('ereignisse', letzte.marke.id);
  },

  /**
   * The digests of a vehicle's activities, or without a vehicle of all. Only those that a write has
   * dropped are read anew. After an update or a restore that is all of them: whoever can say when the
   * newest are `genug` gets those, and the others are made behind his back.
   */
  async logbuchAuszuege(
    fahrzeugId: string | null,
    optionen: Auszugsoptionen = {},
  ): Promise<Auszug[]> {
    const { mitStornierten = false, jetzt = this.jetzt(), reise } = optionen;
    const ids = reise ? [reise] : await aktivitaetenVon(this, fahrzeugId, mitStornierten);
    const ableiten = (fehlende: readonly string[]) => auszuegeLesen(this, fehlende, jetzt);
    const auszuege = await this.speicher.abgeleitet('auszug', ids, ableiten, optionen);
    if (auszuege.size < ids.length) this.auszuegeNachholen(fahrzeugId).catch(() => {});
    const minute = weltMinute(jetzt);
    // The clock has been set right: events are in the future again.
    for (const [id, { giltAb }] of auszuege) {
      if (giltAb > minute) for (const neu of await ableiten([id])) auszuege.set(id, neu);
    }
    return [...auszuege.values()];
  },

  /** Makes the digests that somebody went without, a few at a time, and lets every page and tap go first. */
  async auszuegeNachholen(fahrzeugId: string | null): Promise<void> {
    this.auszugsbauten ??= new Map();
    const bauten = this.auszugsbauten;
    const pause = () => this.speicher.vortritt();
    const bauen = async () => {
      await this.logbuchAuszuege(fahrzeugId, { mitStornierten: true, pause });
    };
    const bau = bauten.get(fahrzeugId) ?? bauen().finally(() => bauten.delete(fahrzeugId));
    bauten.set(fahrzeugId, bau);
    await bau;
  },

  /** The visible events of all its activities, each with the assignment of its kind. */
  async ereignisseDesFahrzeugs(
    fahrzeugId: string,
  ): Promise<{ id: string; artId: string | null; zuordnung?: Zuordnung }[]> {
    const ids = await aktivitaetenVon(this, fahrzeugId, true);
    const [arten, ereignisse] = await Promise.all([
      this.ereignisartenListe(),
      this.ereignisStaende(ids),
    ]);
    const zuordnungen = new Map(arten.map((art) => [art.objekt.id, art.aktuell.werte.zuordnung]));
    return ereignisse.filter(istSichtbar).map(({ objekt: { id }, aktuell: { werte } }) => {
      const zuordnung = zuordnungen.get(werte.artId);
      return { id, artId: werte.artId ?? null, ...(zuordnung && { zuordnung }) };
    });
  },
});

type LogbuchDesFahrzeugs = typeof logbuchDesFahrzeugs;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LogbuchDesFahrzeugs {
    /** By the vehicle. */
    auszugsbauten?: Map<string | null, Promise<void>>;
  }
}

/** Those that decide the status of a vehicle of this world. */
function neuesteAuszuege(
  tuer: Daten,
  fahrzeugId: string,
  art: { readonly welt: Welt },
  arten: readonly Ereignisart[],
  jetzt: string,
  wie: Auszugsoptionen = {},
): Promise<Auszug[]> {
  return tuer.logbuchAuszuege(fahrzeugId, {
    ...wie,
    jetzt,
    genug: (bisherige, bis) => statusEntschieden(art, arten, bisherige, jetzt, bis),
  });
}

async function auszuegeLesen(
  tuer: Daten,
  ids: readonly string[],
  jetzt: string,
): Promise<Auszug[]> {
  const [tage, ereignisse, arten] = await Promise.all([
    tuer.abschnittStaende(ids).then(jeAktivitaet),
    tuer.ereignisStaende(ids).then(jeAktivitaet),
    tuer.ereignisartenListe(),
  ]);
  return ids.map((id) => auszugAus(tage.get(id) ?? [], ereignisse.get(id) ?? [], arten, jetzt));
}

async function aktivitaetenVon(tuer: Daten, fahrzeugId: string | null, mitStornierten: boolean) {
  return (await tuer.mitVerlaufListe('aktivitaeten', 'aktivitaet'))
    .filter(({ aktuell: { werte } }) => !fahrzeugId || werte['fahrzeugId'] === fahrzeugId)
    .filter(({ aktuell: { werte } }) => mitStornierten || werte['status'] !== 'storniert')
    .map(({ objekt }) => objekt.id);
}
