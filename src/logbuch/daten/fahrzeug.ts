import { artSicher } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { type Auszug, auszugAus, jeAktivitaet } from '../regeln/auszug.ts';
import { type Fahrzeugstatus, fahrzeugstatusAus } from '../regeln/fahrzeugstatus.ts';
import type { Zuordnung } from '../regeln/logbuch/index.ts';

/** The digests on a device outlive a version: the name changes with their shape. */
const AUSZUG = 'auszug-5';

/** What the logbooks of all its years say about one vehicle. */
const logbuchDesFahrzeugs = abschnitt({
  async fahrzeugStatus(fahrzeugId: string): Promise<Ergebnis<Fahrzeugstatus>> {
    const jetzt = this.jetzt();
    const [fahrzeug, arten, auszuege] = await Promise.all([
      this.speicher.holen('fahrzeuge', fahrzeugId),
      this.ereignisartenListe(),
      this.logbuchAuszuege(fahrzeugId, { jetzt }),
    ]);
    if (fahrzeug?.datenraumId !== this.datenraumId) {
      return absage({ allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' });
    }
    const status = fahrzeugstatusAus(artSicher(fahrzeug.art), arten, auszuege, jetzt);
    return { ok: true, fahrzeugId, ...status };
  },

  /**
   * The digests of a vehicle's activities, or without a vehicle of all. Only those that a write has
   * dropped are read anew.
   */
  async logbuchAuszuege(
    fahrzeugId: string | null,
    optionen: { readonly mitStornierten?: boolean; readonly jetzt?: string } = {},
  ): Promise<Auszug[]> {
    const { mitStornierten = false, jetzt = this.jetzt() } = optionen;
    const ids = await aktivitaetenVon(this, fahrzeugId, mitStornierten);
    const ableiten = (fehlende: readonly string[]) => auszuegeLesen(this, fehlende, jetzt);
    const auszuege = await this.speicher.abgeleitet(AUSZUG, ids, ableiten);
    const minute = weltMinute(jetzt);
    // The clock has been set right: events are in the future again.
    for (const [i, id] of ids.entries()) {
      if ((auszuege[i]?.giltAb ?? 0) > minute) auszuege.splice(i, 1, ...(await ableiten([id])));
    }
    return auszuege;
  },

  /** Makes the missing digests of all vehicles, from one reading of the logbooks. */
  async logbuchAuszuegeAnlegen(): Promise<void> {
    const aktivitaeten = await this.mitVerlaufListe('aktivitaeten', 'aktivitaet');
    const ids = aktivitaeten.map(({ objekt }) => objekt.id);
    const jetzt = this.jetzt();
    await this.speicher.abgeleitet(AUSZUG, ids, (fehlende) => auszuegeLesen(this, fehlende, jetzt));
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
  interface Daten extends LogbuchDesFahrzeugs {}
}

async function auszuegeLesen(
  tuer: Daten,
  ids: readonly string[],
  jetzt: string,
): Promise<Auszug[]> {
  const [tage, ereignisse] = await Promise.all([
    tuer.abschnittStaende(ids).then(jeAktivitaet),
    tuer.ereignisStaende(ids).then(jeAktivitaet),
  ]);
  return ids.map((id) => auszugAus(tage.get(id) ?? [], ereignisse.get(id) ?? [], jetzt));
}

async function aktivitaetenVon(tuer: Daten, fahrzeugId: string | null, mitStornierten: boolean) {
  return (await tuer.mitVerlaufListe('aktivitaeten', 'aktivitaet'))
    .filter(({ aktuell: { werte } }) => !fahrzeugId || werte['fahrzeugId'] === fahrzeugId)
    .filter(({ aktuell: { werte } }) => mitStornierten || werte['status'] !== 'storniert')
    .map(({ objekt }) => objekt.id);
}
