import { GPS_DOKUMENT } from '../regeln/abgleich.ts';
import { type Dokumentname, verbleibVon } from '../regeln/dokumente.ts';
import { type GeraetDokument, geheimnisseEinsetzen, geheimnisseTrennen } from '../regeln/geraet.ts';
import { neueId } from '../regeln/kennung.ts';
import type { Dokument, DokumentVon } from '../regeln/saetze.ts';
import { abschnitt } from './daten.ts';
import { nacheinander } from './nacheinander.ts';
import type { Schreibweise } from './platz.ts';
import { schreibeintrag } from './speicher/index.ts';

/** Settings documents, and the device document `geraet` with its secrets. */
const einstellungenDaten = abschnitt({
  async einstellungLesen<K extends Dokumentname>(id: K): Promise<DokumentVon<K> | null> {
    return (await this.speicher.holen('einstellungen', id)) as DokumentVon<K> | null;
  },

  /** Writes a whole document. Who changes a part of it takes `einstellungAendern`. */
  async einstellungSchreiben(
    dokument: Dokument & { readonly id: Dokumentname },
    { auchOhnePlatz = false }: Schreibweise = {},
  ): Promise<void> {
    if (dokument.id === 'geraet') return this.rcSchreiben({ ...dokument, id: 'geraet' });
    if (GPS_DOKUMENT.test(dokument.id)) this.gpsGeaendert = true;
    if (auchOhnePlatz) {
      await this.speichernSobaldPlatz([schreibeintrag('einstellungen', dokument)]);
    } else await this.speicher.speichern('einstellungen', dokument);
  },

  /**
   * Reads, changes and writes back one document inside the queue of its name. `aendern` gives
   * nothing when there is nothing to write. Gives the document as it stands afterwards. In those that
   * travel entry by entry, a missing field would take it from all devices: it may be a later version's.
   */
  async einstellungAendern<K extends Dokumentname>(
    id: K,
    aendern: (bisher: DokumentVon<K> | null) => Aenderung<K> | Promise<Aenderung<K>>,
    optionen?: Schreibweise,
  ): Promise<DokumentVon<K> | null> {
    if (id === 'geraet') throw new Error('The device document is changed through rcSchreiben.');
    return nacheinander(id, async () => {
      const bisher = await this.einstellungLesen(id);
      const neu = await aendern(bisher);
      if (!neu) return bisher;
      const ganzes = verbleibVon(id) === 'teile' ? { ...bisher, ...neu } : neu;
      await this.einstellungSchreiben({ ...ganzes, id }, optionen);
      return ganzes;
    });
  },

  /**
   * The device document with the secrets that belong to it, so read inside its queue. Without a
   * document there are no secrets either.
   */
  async rcGeraet(): Promise<GeraetDokument> {
    return nacheinander('geraet', async () => {
      const [offen, geheim] = await Promise.all([
        this.einstellungLesen('geraet'),
        this.geheimfach.alles(),
      ]);
      return mitGeheimnissen(offen, geheim);
    });
  },

  /**
   * The only way to write the device document: it keeps the secrets out of the store. Lays fields
   * over the latest one; changes started together all survive. Who computes a field from its old
   * value (a list that grows) passes a function of the latest document; it gives nothing when there
   * is nothing to write.
   */
  async rcSchreiben(aenderung: Geraetaenderung): Promise<void> {
    await nacheinander('geraet', async () => {
      const geheimBisher = await this.geheimfach.alles();
      const bisher = mitGeheimnissen(await this.einstellungLesen('geraet'), geheimBisher);
      const felder = typeof aenderung === 'function' ? aenderung(bisher) : aenderung;
      if (!felder) return;
      const { offen, geheim } = geheimnisseTrennen({ ...bisher, ...felder, id: 'geraet' });
      const andere = !gleicheGeheimnisse(geheim, geheimBisher);
      if (andere) await this.geheimfach.ersetzen(geheim);
      try {
        await this.speicher.speichern('einstellungen', offen);
      } catch (fehler) {
        if (andere) await this.geheimfach.ersetzen(geheimBisher);
        throw fehler;
      }
    });
  },

  /** Reads only: whoever never made an identifier has nothing of his own to recognise. */
  async istDiesesGeraet(kennung: string): Promise<boolean> {
    return (await this.einstellungLesen('geraet'))?.geraetId === kennung;
  },

  /** Makes the identifier when there is none, so only a write asks for it. */
  async geraetKennung(): Promise<string> {
    const bekannt = (await this.einstellungLesen('geraet'))?.geraetId;
    if (bekannt) return bekannt;
    let kennung = this.kennungOhnePlatz ?? neueId('ge');
    this.kennungOhnePlatz = kennung;
    await this.vorbereitenWennPlatz(async () => {
      await this.rcSchreiben(({ geraetId }) => {
        if (!geraetId) return { geraetId: kennung };
        kennung = geraetId;
        return null;
      });
      delete this.kennungOhnePlatz;
    });
    return kennung;
  },
});

type EinstellungenDaten = typeof einstellungenDaten;
declare module './daten.ts' {
  interface Daten extends EinstellungenDaten {
    /** The device's new identifier, until there is room to write it. */
    kennungOhnePlatz?: string;
    /** New positions wait for the next synchronisation run. */
    gpsGeaendert?: boolean;
    /** The position watch runs; the synchronisation then looks for the tracks of other devices. */
    gpsAktiv?: boolean;
  }
}

type Aenderung<K extends Dokumentname> = DokumentVon<K> | null;
type Geraetfelder = Partial<GeraetDokument>;
type Geraetaenderung = Geraetfelder | ((bisher: GeraetDokument) => Geraetfelder | null);

/** Secrets that outlived their document are nobody's: the next write drops them. */
function mitGeheimnissen(
  offen: GeraetDokument | null,
  geheim: Record<string, string>,
): GeraetDokument {
  return offen ? geheimnisseEinsetzen(offen, geheim) : { id: 'geraet' };
}

function gleicheGeheimnisse(a: Record<string, string>, b: Record<string, string>): boolean {
  const namen = Object.keys({ ...a, ...b });
  return namen.every((name) => a[name] === b[name]);
}
