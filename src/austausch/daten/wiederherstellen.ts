import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { datenbestandErsetzen } from '../../kern/daten/fenster.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { anfaengeVon } from '../../kern/regeln/dokumente.ts';
import type { Datenraum, Dokument } from '../../kern/regeln/saetze.ts';
import { alsListe, alsTafel } from '../../kern/regeln/werte.ts';
import { istVollstaendig, NUMMERN_TABELLEN } from '../../konto/regeln/abgleich.ts';
import { istOffenerTeil } from '../../konto/regeln/dokumentteile.ts';
import { SICHERUNG_STANDARD } from '../regeln/erinnerung.ts';
import { NeustartGescheitert } from '../regeln/neustart.ts';
import * as Sicherung from '../regeln/sicherung/index.ts';
import { bestandVon, bleibtAufGeraet } from '../regeln/sicherungsbestand.ts';
import { appVon, erstelltAmVon, type GeleseneSicherung } from '../regeln/sicherungskopf.ts';
import { jeZaehltabelle, type Zahlen } from '../regeln/zaehltabellen.ts';
import type { Geraetezahlen } from './sicherung.ts';
import { sicherungPruefen } from './sicherungPruefen.ts';

export interface Sicherungsvorschau {
  readonly erstelltAm: string | null;
  readonly app: string;
  readonly mitDateien: boolean;
  readonly dateien: number;
  readonly dateiBytes: number;
  /** What the backup holds, and what this device holds now. */
  readonly zahlen: Zahlen;
  readonly jetzt: Geraetezahlen;
}

/** Writing the records takes about this part of the time; the rest goes into reading ahead. */
const SCHREIBEN = 0.7;

/** From a chosen file to the restored device. Nothing changes before `sicherungEinspielen`. */
export interface Vorauslesen {
  readonly fortschritt?: (anteil: number) => void;
  readonly pause?: (() => Promise<void>) | undefined;
}

const wiederherstellenDaten = abschnitt({
  /** Fails with a `Dateifehler` when the file is no backup, is damaged or needs its keyword. */
  async sicherungLesen(datei: Blob | BufferSource, schluessel = ''): Promise<GeleseneSicherung> {
    const gelesen = await Sicherung.auspacken(datei, schluessel);
    sicherungPruefen(gelesen);
    return gelesen;
  },

  async sicherungVorschau(gelesen: GeleseneSicherung): Promise<Sicherungsvorschau> {
    const { kopf, dateien } = gelesen;
    return {
      erstelltAm: erstelltAmVon(gelesen),
      app: appVon(kopf),
      mitDateien: Boolean(kopf['mitDateien']),
      dateien: dateien.anzahl,
      dateiBytes: dateien.bytes,
      zahlen: jeZaehltabelle((tabelle) => kopf.tabellen[tabelle]?.length ?? 0),
      jetzt: await this.sicherungZahlen(),
    };
  },

  /** Replaces all data on this device in one step: afterwards it is the old or the new as a whole. */
  async sicherungEinspielen(
    gelesen: GeleseneSicherung,
    /** Hears again and again which part of the work is done. */
    fortschritt: (anteil: number) => void = () => {},
  ): Promise<Datenraum> {
    sicherungPruefen(gelesen);
    const bestand = bestandVon(gelesen);
    const einstellungen = einstellungenVon(gelesen, bestand.einstellungen ?? []);
    const raum = await datenbestandErsetzen(async (neuLaden) => {
      const konto = await this.kontoEinstellung();
      // In the queue of the device document, or a setting saved meanwhile would be lost.
      await nacheinander('geraet', async () => {
        const eigene = await eigeneEinstellungen(this, konto);
        const alles = { ...bestand, einstellungen: [...einstellungen, ...eigene] };
        await this.speicher.ersetzenAlles(alles, (anteil) => fortschritt(anteil * SCHREIBEN));
      });
      neuLaden();
      try {
        // The next synchronisation has to know which entries were written without sight of them.
        if (hatVerschlossenes(bestand)) await this.abgleichNotieren();
        return await this.starten();
      } catch (ursache) {
        throw new NeustartGescheitert(ursache);
      }
    });
    await this.vorauslesen({ fortschritt });
    return raum;
  },

  /**
   * After much has come in at once. The first reading of years takes seconds, which nobody has at
   * the wheel; after it the store keeps digests and copies. What fails here is read when needed. With a
   * `pause` it takes longer and lets every page and tap go between.
   */
  async vorauslesen({ fortschritt = () => {}, pause }: Vorauslesen = {}): Promise<void> {
    fortschritt(SCHREIBEN);
    await pause?.();
    const zaehler = async () =>
      Promise.all((await this.speicher.alle('zaehler')).map(({ id }) => this.neuesterStand(id)));
    await Promise.allSettled([this.kostenAlleSammeln(), zaehler(), this.checkauszuege()]);
    fortschritt(0.8);
    // Each of these reads all logbooks: side by side they would need twice the memory.
    await this.logbuchAuszuege(null, { mitStornierten: true, pause }).catch(() => {});
    fortschritt(0.9);
    await this.besuchListe({ pause }).catch(() => {});
  },
});

type WiederherstellenDaten = typeof wiederherstellenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends WiederherstellenDaten {}
}

/** Private values that this device could not open when the backup was made. */
function hatVerschlossenes(bestand: ReturnType<typeof bestandVon>): boolean {
  const tabellen = Object.keys(NUMMERN_TABELLEN) as (keyof typeof NUMMERN_TABELLEN)[];
  return tabellen.some((tabelle) => bestand[tabelle]?.some((satz) => !istVollstaendig(satz)));
}

/** The settings of the backup. Its reminder counts from the time when it was made. */
function einstellungenVon(
  gelesen: GeleseneSicherung,
  dokumente: readonly Dokument[],
): readonly Dokument[] {
  const tage = dokumente.findLast(({ id }) => id === 'sicherung')?.['erinnerungTage'];
  return [
    ...dokumente
      .filter((dokument) => dokument.id !== 'sicherung' && !bleibtAufGeraet(dokument))
      // Its document may be newer, and the next synchronisation takes it apart again.
      .filter((dokument) => !istOffenerTeil(dokument))
      .map((dokument) => (dokument.id.startsWith('wache-') ? beendeteWache(dokument) : dokument)),
    {
      ...SICHERUNG_STANDARD,
      letzteSicherung: erstelltAmVon(gelesen),
      ...(typeof tage === 'number' && { erinnerungTage: tage }),
    },
  ];
}

/** A watch of back then would raise its alarm where the vehicle has long since moved on. */
function beendeteWache(dokument: Dokument): Dokument {
  return { ...dokument, an: false, alarm: null };
}

/**
 * What this device keeps, as it is stored: the secrets lie elsewhere and must not get into the
 * store. The device counts as never synchronised from the same moment on, or the next run would take
 * everything that the backup lacks for deleted and delete it on the user's other devices. Who is signed
 * in has chosen what lies here now, but a question between two accounts stays as it was. Without a sign-in
 * nobody knows whose backup it is.
 */
async function eigeneEinstellungen(
  tuer: Daten,
  { email, fremdeDaten }: Awaited<ReturnType<Daten['kontoEinstellung']>>,
): Promise<readonly Dokument[]> {
  const eigene = await Promise.all(
    anfaengeVon('hier').map((anfang) => tuer.speicher.woBeginnt('einstellungen', 'id', anfang)),
  );
  return eigene
    .flat()
    .filter(bleibtAufGeraet)
    .map((dokument) => {
      if (dokument.id !== 'geraet') return dokument;
      const { abgleich, datenVon, gaeste, ...geraet } = dokument;
      if (!fremdeDaten) return { ...geraet, abgleich: null, ...(email && { datenVon: email }) };
      const auchSeine = [...new Set([...alsListe(gaeste), email])];
      const { raum } = alsTafel(abgleich);
      return { ...geraet, datenVon, gaeste: auchSeine, abgleich: { raum } };
    });
}
