import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { alsText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import { type Auszug, liegtNach } from '../../../logbuch/regeln/auszug.ts';
import * as Baukasten from '../../../logbuch/regeln/baukasten/index.ts';
import { EREIGNISART_FELDER } from '../../../logbuch/regeln/felder.ts';
import * as Logbuch from '../../../logbuch/regeln/logbuch/index.ts';
import type { Ereignisart } from '../../../logbuch/regeln/saetze.ts';
import { abgaenge } from '../../regeln/segeln/abgang.ts';
import * as Segeln from '../../regeln/segeln/index.ts';

/** Other lists of proposals create these two kinds as well, but bare. */
const AUCH_OHNE_FRAGEN = ['Segel setzen', 'Segel bergen'];

/** So many logbooks tell of the sails that are in use. */
const NEUESTE = 3;

const segelDaten = abschnitt({
  async segelListe(fahrzeugId: string): Promise<Segeln.Segel[]> {
    return Komponenten.eingebaute(await this.komponentenListe(fahrzeugId))
      .filter(({ komponente }) => Segeln.istSegel(komponente))
      .map(({ komponente, aktuell: { werte } }) => ({
        id: komponente.id,
        name: alsText(werte['bezeichnung']),
        stufen: Segeln.reffstufen(werte['merkmale']),
      }));
  },

  /** Over all trips of the vehicle, from their digests. */
  async segelStand(fahrzeugId: string): Promise<Segeln.Segelstand> {
    const [auszuege, komponenten] = await Promise.all([
      this.logbuchAuszuege(fahrzeugId),
      this.komponentenListe(fahrzeugId),
    ]);
    const ereignisse = auszuege.flatMap(({ segel }) => segel);
    return Segeln.segelStand([...ereignisse, ...abgaenge(komponenten, Date.parse(this.jetzt()))]);
  },

  /**
   * What the sails do now, without their hours. Of logbooks that have yet to be read it waits for the
   * newest few, and what these do not tell stays open.
   */
  async segelLage(fahrzeugId: string, segelIds: readonly string[]): Promise<Segeln.Segellage> {
    let seit: string | null = null;
    const genug = (auszuege: readonly Auszug[], bis: string) => {
      const neueste = auszuege.some(({ giltAb }) => liegtNach(giltAb, bis));
      const reicht =
        (neueste && auszuege.length >= NEUESTE) ||
        Segeln.istBekannt(Segeln.segelLage(segelIds, auszuege, bis));
      seit = reicht ? bis : null;
      return reicht;
    };
    const auszuege = await this.logbuchAuszuege(fahrzeugId, { genug });
    return Segeln.segelLage(segelIds, auszuege, seit);
  },

  /** To be kept with an event that gets this kind. */
  async segelangaben(fahrzeugId: string, art: Ereignisart, bisher: Werte): Promise<Werte> {
    const { werte } = art.aktuell;
    const liste = Segeln.wirkungDerArt(werte) ? await this.segelListe(fahrzeugId) : [];
    return Segeln.segelangaben(werte, liste, bisher);
  },

  async segelEinstellungen(): Promise<Segeln.Einstellungen> {
    return Segeln.einstellungen(await this.einstellungLesen(Segeln.DOKUMENT));
  },

  async segelEinstellungenSetzen(roh: Rohwerte): Promise<{ ok: true } & Segeln.Einstellungen> {
    const werte = Segeln.einstellungen(roh);
    await this.einstellungAendern(Segeln.DOKUMENT, () => ({ id: Segeln.DOKUMENT, ...werte }));
    return { ok: true, ...werte };
  },

  /** Once on a device: a kind that the user renames afterwards does not come back. */
  async segelArtenSichern(): Promise<{ ok: true; neu: number }> {
    let neu = 0;
    // Every build of the cockpit asks, and need not queue for what was done long ago.
    if ((await this.einstellungLesen('segelarten'))?.['angelegt']) return { ok: true, neu };
    await this.einstellungAendern('segelarten', async (bisher) => {
      if (bisher?.['angelegt']) return null;
      for (const vorlage of Segeln.MANOEVER) {
        if ((await this.manoeverArtAnlegen(vorlage, ['segelboot'])).neu) neu++;
        else if (AUCH_OHNE_FRAGEN.includes(vorlage.name)) await nachruesten(this, vorlage);
      }
      return { id: 'segelarten', angelegt: true };
    });
    return { ok: true, neu };
  },

  /** For these nodes of the vehicle kinds and all below them. A kind of that name stays as it is. */
  async manoeverArtAnlegen(
    { name, fragen, wirkungen }: Segeln.Manoevervorlage,
    knoten: readonly string[],
  ): Promise<{ ok: true; id: string; neu: boolean }> {
    const zuordnung = Logbuch.zuordnungFuerKnoten(knoten);
    const { anzahl } = await this.ereignisartenSichern([
      { bezeichnung: name, zuordnung, fragen: [...fragen], wirkungen: [...wirkungen] },
    ]);
    return { ok: true, id: (await artNamens(this, name)).objekt.id, neu: anzahl > 0 };
  },
});

type SegelDaten = typeof segelDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends SegelDaten {}
}

async function nachruesten(tuer: Daten, { name, fragen, wirkungen }: Segeln.Manoevervorlage) {
  const art = await artNamens(tuer, name);
  if (Baukasten.hatAblauf(art.aktuell.werte) || art.aktuell.werte.aktion) return;
  const werte = { ...art.aktuell.werte, fragen: [...fragen], wirkungen: [...wirkungen] };
  await tuer.mitVerlaufAendern('ereignisart', art.objekt.id, art, werte, EREIGNISART_FELDER);
}

async function artNamens(tuer: Daten, name: string) {
  const arten = await tuer.ereignisartenListe();
  const art = arten.find(({ aktuell }) => Logbuch.heisst(aktuell.werte.bezeichnung, name));
  if (!art) throw new Error(`Die Art „${name}“ gibt es nicht.`);
  return art;
}
