import {
  type Anzeigeeinheit,
  EINHEIT_STANDARD,
  einheitGueltig,
} from '../../cockpit/regeln/fahrt.ts';
import {
  cockpitSeiteGueltig,
  geraetKnoepfeGueltig,
  SCHNELL_GERAET_STANDARD,
} from '../../logbuch/regeln/logbuch.ts';
import { type GeraetDokument, geheimnisseEinsetzen, geheimnisseTrennen } from '../regeln/geraet.ts';
import { neueId } from '../regeln/kennung.ts';
import type { Dokument, DokumentVon } from '../regeln/saetze.ts';
import { abschnitt } from './daten.ts';
import { nacheinander } from './nacheinander.ts';

const GPS_DOKUMENT = /^gps(?:spur|fahrt|weg|mob)-/;

/** Settings documents, and the device document `geraet` with its secrets. */
const einstellungenDaten = abschnitt({
  async einstellungLesen<K extends string>(id: K): Promise<DokumentVon<K> | null> {
    return (await this.speicher.holen('einstellungen', id)) as DokumentVon<K> | null;
  },

  /** Writes a whole document. Who changes one field reads and writes inside a queue of its name. */
  async einstellungSchreiben(dokument: Dokument): Promise<void> {
    if (dokument.id === 'geraet') return this.rcSchreiben({ ...dokument, id: 'geraet' });
    if (GPS_DOKUMENT.test(dokument.id)) this.gpsGeaendert = true;
    await this.speicher.speichern('einstellungen', dokument);
  },

  /** The device document with its secrets. Without a document there are no secrets either. */
  async rcGeraet(): Promise<GeraetDokument> {
    const [offen, geheim] = await Promise.all([
      this.einstellungLesen('geraet'),
      this.geheimfach.alles(),
    ]);
    return mitGeheimnissen(offen, geheim);
  },

  /**
   * Lays fields over the latest device document; changes started together all survive. Who computes
   * a field from its old value (a list that grows) passes a function of the latest document; it
   * gives nothing when there is nothing to write.
   */
  async rcSchreiben(aenderung: Geraetaenderung): Promise<void> {
    await nacheinander('geraet', async () => {
      const geheimBisher = await this.geheimfach.alles();
      const bisher = mitGeheimnissen(await this.einstellungLesen('geraet'), geheimBisher);
      const felder = typeof aenderung === 'function' ? aenderung(bisher) : aenderung;
      if (!felder) return;
      const { offen, geheim } = geheimnisseTrennen({ ...bisher, ...felder, id: 'geraet' });
      if (!gleicheGeheimnisse(geheim, geheimBisher)) await this.geheimfach.ersetzen(geheim);
      await this.speicher.speichern('einstellungen', offen);
    });
  },

  async geraetKennung(): Promise<string> {
    const bekannt = (await this.einstellungLesen('geraet'))?.geraetId;
    if (bekannt) return bekannt;
    let kennung = neueId('ge');
    await this.rcSchreiben(({ geraetId }) => {
      if (!geraetId) return { geraetId: kennung };
      kennung = geraetId;
      return null;
    });
    return kennung;
  },

  async geraetEinstellungen(): Promise<{ knoepfe: number; knoepfeGesetzt: boolean }> {
    const gesetzt = geraetKnoepfeGueltig((await this.einstellungLesen('geraet'))?.knoepfe);
    return { knoepfe: gesetzt ?? SCHNELL_GERAET_STANDARD, knoepfeGesetzt: gesetzt !== null };
  },

  async geraetAnzeige(): Promise<{ einheit: Anzeigeeinheit; seite: number | null }> {
    const geraet = await this.einstellungLesen('geraet');
    return {
      einheit: einheitGueltig(geraet?.anzeigeEinheit) ?? EINHEIT_STANDARD,
      seite: cockpitSeiteGueltig(geraet?.cockpitSeite),
    };
  },
});

type EinstellungenDaten = typeof einstellungenDaten;
declare module './daten.ts' {
  interface Daten extends EinstellungenDaten {
    /** New positions wait for the next synchronisation run. */
    gpsGeaendert?: boolean;
  }
}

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
