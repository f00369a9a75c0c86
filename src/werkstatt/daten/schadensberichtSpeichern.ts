/*
 * Creates, changes and hides damage reports and files photos at their cases. Input is checked
 * first, then the vehicle and the case, and only then is anything written, because securing a case
 * may open a new fault. Changes to an existing report run through amBericht, which reads, decides
 * and writes within one turn of the queue. A new report is appended through einstellungAendern
 * instead.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { alsText, aufgezaehlt, einzeilig, type Rohwerte } from '../../kern/regeln/werte.ts';
import {
  BERICHT_NICHT_GEFUNDEN,
  type Bericht,
  berichtGeaendert,
  SCHADEN_DOK,
  schadenDok,
} from '../regeln/schadensbericht/bericht.ts';
import { pruefen } from '../regeln/schadensbericht/pruefen.ts';
import { stoerungAus } from '../regeln/schadensbericht/stoerung.ts';

/** The case of a report, and whether it was opened just now. */
interface Fall {
  readonly vorgangId: string;
  /**
   * Tells the caller that the case is new, so that a report which had none can be given its id.
   */
  readonly stoerungNeu: boolean;
}

/** Writes damage reports. They all live in one document and are changed inside its queue. */
const schadensberichtSpeichernDaten = abschnitt({
  /** Without a chosen case the report opens a fault of its own. */
  async schadensberichtAnlegen(
    fahrzeugId: string,
    vorgangId: string | null | undefined,
    roh?: Rohwerte | null,
  ): Promise<Ergebnis<{ id: string } & Fall>> {
    // Checked before any lookup or write, so refused input leaves no fault behind without a
    // report.
    const { ok, werte, fehler } = pruefen(roh, this.heute());
    if (!ok) return absage(fehler);
    // The second check runs only if the first found nothing wrong, so an unknown vehicle is
    // reported before a case that doesn't match.
    const fehlt =
      (await this.pruefeObjekt(fahrzeugId)) ?? (await fremderVorgang(this, fahrzeugId, vorgangId));
    if (fehlt) return absage(fehlt);
    const fall = await fallSichern(this, { fahrzeugId, vorgangId: vorgangId || null, werte });
    if (!fall.ok) return fall;
    const jetzt = this.jetzt();
    const bericht: Bericht = {
      id: neueId('sb'),
      fahrzeugId,
      vorgangId: fall.vorgangId,
      erstelltAm: jetzt,
      geaendertAm: jetzt,
      ausgeblendet: false,
      werte,
    };
    // The list is taken from the document as it stands when the callback runs, not from an earlier
    // read. That is why two reports created at once both remain.
    await this.einstellungAendern(SCHADEN_DOK, (bisher) => {
      const dokument = schadenDok(bisher);
      return { ...dokument, berichte: [...dokument.berichte, bericht] };
    });
    return { ...fall, id: bericht.id };
  },

  /** With `gezeigt`, the report that a form started from, only what differs from it is changed. */
  async schadensberichtAendern(
    id: string,
    vorgangId: string | null | undefined,
    roh?: Rohwerte | null,
    gezeigt?: Bericht,
  ): Promise<Ergebnis<{ id: string }>> {
    const { ok, werte, fehler } = pruefen(roh, this.heute());
    if (!ok) return absage(fehler);
    return amBericht(this, id, async (bericht, schreiben) => {
      // Checked inside the queue because the vehicle comes from the stored report, not from the
      // caller.
      const fremd = await fremderVorgang(this, bericht.fahrzeugId, vorgangId);
      if (fremd) return absage(fremd);
      // Without gezeigt the stored report itself serves as the base of the comparison.
      await schreiben(berichtGeaendert(bericht, gezeigt ?? bericht, werte, vorgangId));
      return { ok: true, id };
    });
  },

  async schadensberichtAusblenden(id: string, ausblenden: boolean): Promise<Ergebnis> {
    return amBericht(this, id, async (_, schreiben) => {
      await schreiben({ ausgeblendet: !!ausblenden });
      return { ok: true };
    });
  },

  /** Files a photo or receipt at the report's case; a report without one gets it now. */
  async schadensberichtFotoAnlegen(
    id: string,
    datei: unknown,
    bezeichnung?: string | null,
  ): Promise<Ergebnis<{ id: string } & Fall>> {
    // An empty file is refused before the queue is entered, so it can't cause a fault to be
    // opened.
    if (!(datei instanceof Blob) || datei.size === 0) {
      return absage({ datei: 'Bitte ein Foto aufnehmen oder eine Datei auswählen.' });
    }
    return amBericht<{ id: string } & Fall>(this, id, async (bericht, schreiben) => {
      // Has to happen inside the queue. Of three photos sent at once to a report without a case,
      // the first opens the fault and writes its id; the other two read the document after that
      // and find it.
      const fall = await fallSichern(this, bericht);
      if (!fall.ok) return fall;
      // Written before the photo is filed: if filing is refused, the next attempt finds the case
      // and opens no second one.
      if (fall.stoerungNeu) await schreiben({ vorgangId: fall.vorgangId });
      // Counts all documents of the case, whatever their kind: a photo followed by a receipt gives
      // "Schadensfoto 1" and "Beleg 2".
      const nummer = (await this.dokumenteFuerVorgang(fall.vorgangId)).length + 1;
      const [art, wort] = datei.type.startsWith('image/')
        ? ['foto', 'Schadensfoto']
        : ['beleg', 'Beleg'];
      const angaben = {
        quelle: 'datei',
        datei,
        art,
        bezeichnung: alsText(bezeichnung) || `${wort} ${nummer}`,
      };
      const dokument = await this.dokumentAnlegen(
        bericht.fahrzeugId,
        null,
        angaben,
        fall.vorgangId,
      );
      return dokument.ok ? { ...fall, id: dokument.id } : dokument;
    });
  },

  async schadenStoerungAnlegen(
    fahrzeugId: string,
    werte: Bericht['werte'],
  ): Promise<Ergebnis<{ id: string }>> {
    const fahrzeug = await this.speicher.holen('fahrzeuge', fahrzeugId);
    const stoerung = stoerungAus(werte);
    // The owner of a borrowed vehicle gets this fault alone, and never the report.
    const schaden = fahrzeug?.geliehen && einzeilig(werte.schaden);
    // For a vehicle that isn't borrowed, schaden holds no text and the description stays that of
    // the fault. For a borrowed one the damage, put on one line, comes first.
    const beschreibung = aufgezaehlt([schaden, stoerung.beschreibung], ' – ');
    const angaben = { ...stoerung, beschreibung };
    const ergebnis = await this.vorgangAnlegen(fahrzeugId, null, 'stoerung', angaben);
    // A refusal is answered with one general message in place of the fault's own.
    return ergebnis.ok
      ? ergebnis
      : absage({ allgemein: 'Die Störung zum Bericht konnte nicht angelegt werden.' });
  },
});

type SchadensberichtSpeichernDaten = typeof schadensberichtSpeichernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchadensberichtSpeichernDaten {}
}

/** Works on one report while nobody else can write the document. */
function amBericht<Erfolg>(
  tuer: Daten,
  id: string,
  arbeit: (
    bericht: Bericht,
    schreiben: (neu: Partial<Bericht>) => Promise<void>,
  ) => Promise<Ergebnis<Erfolg>>,
): Promise<Ergebnis<Erfolg>> {
  // The report handed to arbeit is current until it finishes. schreiben builds on the document as
  // read here, so it is meant to be called once per turn: a second call would undo the fields of
  // the first.
  return nacheinander(SCHADEN_DOK, async () => {
    const dokument = schadenDok(await tuer.einstellungLesen(SCHADEN_DOK));
    const index = dokument.berichte.findIndex((bericht) => bericht.id === id);
    const bericht = dokument.berichte[index];
    // An unknown id gives index -1 and so no report. It has to stop here, because with counts
    // negative positions from the end and would replace the last report.
    if (!bericht) return absage(BERICHT_NICHT_GEFUNDEN);
    return arbeit(bericht, (neu) => {
      const berichte = dokument.berichte.with(index, {
        ...bericht,
        ...neu,
        geaendertAm: tuer.jetzt(),
      });
      return tuer.einstellungSchreiben({ ...dokument, berichte });
    });
  });
}

/**
 * Returns the given case or opens a fault. It doesn't touch the report; storing the new id is up
 * to the caller.
 */
async function fallSichern(
  tuer: Daten,
  { fahrzeugId, vorgangId, werte }: Pick<Bericht, 'fahrzeugId' | 'vorgangId' | 'werte'>,
): Promise<Ergebnis<Fall>> {
  if (vorgangId) return { ok: true, vorgangId, stoerungNeu: false };
  const stoerung = await tuer.schadenStoerungAnlegen(fahrzeugId, werte);
  return stoerung.ok ? { ok: true, vorgangId: stoerung.id, stoerungNeu: true } : stoerung;
}

async function fremderVorgang(
  tuer: Daten,
  fahrzeugId: string,
  vorgangId?: string | null,
): Promise<Meldungen | null> {
  // No case is no error. An unknown case gets the same message as one of another vehicle, as its
  // missing vehicle id matches neither.
  if (!vorgangId) return null;
  const vorgang = await tuer.speicher.holen('vorgaenge', vorgangId);
  return vorgang?.fahrzeugId === fahrzeugId
    ? null
    : { vorgangId: 'Dieser Vorgang gehört nicht zu diesem Fahrzeug.' };
}
