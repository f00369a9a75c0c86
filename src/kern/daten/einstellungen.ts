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
import { abschnitt, type Daten } from './daten.ts';
import { nacheinander } from './nacheinander.ts';

const GPS_DOKUMENT = /^gps(?:spur|fahrt|weg|mob)-/;

/** Settings documents, and the device document `geraet` with its secrets. */
const einstellungenDaten = abschnitt({
  async einstellungLesen<K extends string>(id: K): Promise<DokumentVon<K> | null> {
    return (await this.speicher.holen('einstellungen', id)) as DokumentVon<K> | null;
  },

  /** Writes a whole document. Who changes one field reads and writes inside a queue of its name. */
  async einstellungSchreiben(dokument: Dokument): Promise<void> {
    if (GPS_DOKUMENT.test(dokument.id)) this.gpsGeaendert = true;
    await this.speicher.speichern('einstellungen', dokument);
  },

  /** The device document with its secrets. Without a document there are no secrets either. */
  async rcGeraet(): Promise<GeraetDokument> {
    const offen = await this.einstellungLesen('geraet');
    return offen ? geheimnisseEinsetzen(offen, await this.geheimfach.alles()) : { id: 'geraet' };
  },

  /** Lays fields over the latest device document; changes started together all survive. */
  async rcSchreiben(aenderung: Partial<GeraetDokument>): Promise<void> {
    await nacheinander('geraet', () => geraetAendern(this, () => aenderung));
  },

  async geraetKennung(): Promise<string> {
    const bekannt = (await this.einstellungLesen('geraet'))?.geraetId;
    if (bekannt) return bekannt;
    const geraet = await nacheinander('geraet', () =>
      geraetAendern(this, ({ geraetId }) => (geraetId ? null : { geraetId: neueId('ge') })),
    );
    return geraet.geraetId ?? '';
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

/**
 * Runs inside the queue of `geraet` and gives the document as it is afterwards. Secrets that no
 * document vouched for are dropped, never revived.
 */
async function geraetAendern(
  tuer: Daten,
  aenderungFuer: (bisher: GeraetDokument) => Partial<GeraetDokument> | null,
): Promise<GeraetDokument> {
  const [gespeichert, geheimBisher] = await Promise.all([
    tuer.einstellungLesen('geraet'),
    tuer.geheimfach.alles(),
  ]);
  const bisher: GeraetDokument = gespeichert
    ? geheimnisseEinsetzen(gespeichert, geheimBisher)
    : { id: 'geraet' };
  const aenderung = aenderungFuer(bisher);
  if (!aenderung) return bisher;
  const neu: GeraetDokument = { ...bisher, ...aenderung, id: 'geraet' };
  const { offen, geheim } = geheimnisseTrennen(neu);
  if (!gleicheGeheimnisse(geheim, geheimBisher)) await tuer.geheimfach.ersetzen(geheim);
  await tuer.speicher.speichern('einstellungen', offen);
  return neu;
}

function gleicheGeheimnisse(a: Record<string, string>, b: Record<string, string>): boolean {
  const namen = Object.keys({ ...a, ...b });
  return namen.every((name) => a[name] === b[name]);
}
