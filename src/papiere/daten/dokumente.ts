import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import type { SatzVon } from '../../kern/regeln/saetze.ts';
import { neuesteStaende } from '../../kern/regeln/verlauf.ts';
import { type Belegung, belegung } from '../regeln/datei.ts';
import {
  type Dokumentstand,
  dokumentstand,
  type Fahrzeugdokument,
  nachAblage,
} from '../regeln/dokument.ts';

/** Reads documents. Their files lie in a store of their own, which no list touches. */
const dokumenteDaten = abschnitt({
  async dateiHolen(dokumentId: string): Promise<SatzVon<'dateien'> | null> {
    return (await this.speicher.wo('dateien', 'dokumentId', dokumentId))[0] ?? null;
  },

  /** All documents of a vehicle, whatever they are attached to. */
  dokumenteListe(fahrzeugId: string): Promise<Dokumentstand[]> {
    return liste(this, fahrzeugId, () => true);
  },

  async dokumenteFuerVorgang(vorgangId: string): Promise<Dokumentstand[]> {
    const vorgang = await this.speicher.holen('vorgaenge', vorgangId);
    if (!vorgang) return [];
    return liste(this, vorgang.fahrzeugId, (dokument) => dokument.vorgangId === vorgangId);
  },

  async dokumenteFuerKosten(kostenId: string): Promise<Dokumentstand[]> {
    const posten = await this.speicher.holen('kosten', kostenId);
    if (!posten) return [];
    return liste(this, String(posten['fahrzeugId']), (dokument) => dokument.kostenId === kostenId);
  },

  async dateienBelegung(): Promise<Belegung> {
    return belegung(await this.speicher.alle('dateien'));
  },
});

type DokumenteDaten = typeof dokumenteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends DokumenteDaten {}
}

async function liste(
  tuer: Daten,
  fahrzeugId: string,
  gesucht: (dokument: Fahrzeugdokument) => boolean,
): Promise<Dokumentstand[]> {
  const dokumente = (await tuer.speicher.wo('dokumente', 'fahrzeugId', fahrzeugId)).filter(gesucht);
  const vorgaenge = dokumente.flatMap(({ vorgangId }) => (vorgangId ? [{ id: vorgangId }] : []));
  // TODO(papiere): the names of the components
  const [eintraege, vorgangseintraege] = await Promise.all([
    tuer.verlaeufeVon(dokumente, 'dokument'),
    tuer.verlaeufeVon(vorgaenge, 'vorgang'),
  ]);
  const namen = new Map(
    neuesteStaende(vorgaenge, vorgangseintraege, 'vorgang').map((x) => [x.objekt.id, nameVon(x)]),
  );
  return neuesteStaende(dokumente, eintraege, 'dokument')
    .map(({ objekt, aktuell }) => dokumentstand(objekt, aktuell, namen))
    .sort(nachAblage);
}
