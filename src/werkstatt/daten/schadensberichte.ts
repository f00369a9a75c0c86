/*
 * Answers questions about damage reports: lists, counts, one report with its case and documents, a
 * proposal for a new one, and the finished PDF. Every read of reports goes through alleBerichte,
 * which fetches the shared document anew, and filters from there. The PDF builds on the others:
 * schadensberichtLaden supplies the content and schadensberichtBeleg the photos. Nothing is
 * written here.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { genannterTyp } from '../../kern/regeln/dateityp.ts';
import type { Textantwort } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import {
  BERICHT_NICHT_GEFUNDEN,
  type Bericht,
  type BerichtGeladen,
  belegAus,
  type Fahrzeugangaben,
  fahrzeugangaben,
  neuesteZuerst,
  SCHADEN_DOK,
  schadenDok,
} from '../regeln/schadensbericht/bericht.ts';
import type { Schadenwerte } from '../regeln/schadensbericht/felder.ts';
import type { Bilderzahlen } from '../regeln/schadensbericht/pdf.ts';
import { vorschlag } from '../regeln/schadensbericht/stoerung.ts';
import { VORGANG_NICHT_GEFUNDEN } from '../regeln/vorgang/vorgang.ts';

const MAX_BILDSEITE = 1400;

/**
 * The starting values for a form. Without a case, vorgangId is null and vorgangName is empty.
 */
export interface Berichtsvorschlag {
  readonly fahrzeug: Fahrzeugangaben;
  readonly vorgangId: string | null;
  readonly vorgangName: string;
  readonly werte: Schadenwerte;
}

/** Reads damage reports. Their photos and receipts are the documents of their workshop case. */
const schadensberichteDaten = abschnitt({
  async schadensberichteListe(fahrzeugId: string, mitAusgeblendeten = false): Promise<Bericht[]> {
    // filter makes a new array, so sorting it doesn't disturb the order in the document that was
    // read.
    return (await alleBerichte(this))
      .filter(
        (bericht) =>
          bericht.fahrzeugId === fahrzeugId && (mitAusgeblendeten || !bericht.ausgeblendet),
      )
      .sort(neuesteZuerst);
  },

  /** By vehicle, without the hidden ones. */
  async schadensberichteAnzahl(): Promise<Record<string, number>> {
    const anzahl: Record<string, number> = {};
    for (const { fahrzeugId, ausgeblendet } of await alleBerichte(this)) {
      // A vehicle gets an entry with its first visible report. One without any is missing from the
      // result instead of standing there with 0.
      if (!ausgeblendet) anzahl[fahrzeugId] = (anzahl[fahrzeugId] ?? 0) + 1;
    }
    return anzahl;
  },

  /** The cases that a report of the vehicle can hang on. */
  async schadensberichtVorgaenge(fahrzeugId: string): Promise<Wahl[]> {
    // Finished cases can still be chosen and are marked as such in their label.
    return (await this.vorgaengeListe(fahrzeugId)).map(({ vorgang, aktuell: { werte } }) => ({
      wert: vorgang.id,
      label: werte.status === 'erledigt' ? `${werte.bezeichnung} (erledigt)` : werte.bezeichnung,
    }));
  },

  /** What a new report can take over from its vehicle and, where it starts from one, its case. */
  async schadensberichtVorschlag(
    fahrzeugId: string,
    vorgangId?: string | null,
  ): Promise<Textantwort<Berichtsvorschlag>> {
    const [fahrzeug, fall] = await Promise.all([
      this.fahrzeugLaden(fahrzeugId),
      vorgangId ? this.vorgangLaden(vorgangId) : null,
    ]);
    if (!fahrzeug) return { ok: false, fehler: 'Dieses Fahrzeug wurde nicht gefunden.' };
    // One check for two situations: a case that can't be loaded has no vehicle id, and one of
    // another vehicle has the wrong one. Both get the same answer.
    if (vorgangId && fall?.fahrzeug.id !== fahrzeugId)
      return { ok: false, fehler: VORGANG_NICHT_GEFUNDEN.allgemein };
    const ereignisId = fall?.vorgang.ereignisId;
    // Only a case that came from an event has one to take values from.
    const ereignis = ereignisId ? await this.ereignisKurz(ereignisId) : null;
    // The insurer is set after the proposal is spread, so the vehicle's entry wins over anything
    // the proposal says about it.
    return {
      ok: true,
      fahrzeug: fahrzeugangaben(fahrzeug),
      vorgangId: vorgangId || null,
      vorgangName: fall ? nameVon(fall) : '',
      werte: {
        ...vorschlag(ereignis, fall?.aktuell.werte),
        versicherung: alsText(fahrzeug.aktuell.werte['versicherung']),
        schadennummer: alsText(fahrzeug.aktuell.werte['versicherungsnummer']),
      },
    };
  },

  async schadensberichtLaden(id: string): Promise<BerichtGeladen | null> {
    const bericht = (await alleBerichte(this)).find((einer) => einer.id === id);
    if (!bericht) return null;
    const { fahrzeugId, vorgangId, erstelltAm, werte } = bericht;
    // All three need only the ids of the report, so they are read side by side. Without a case
    // there is nothing to ask for, and the receipts are an empty list.
    const [fahrzeug, fall, dokumente] = await Promise.all([
      this.fahrzeugLaden(fahrzeugId),
      vorgangId ? this.vorgangLaden(vorgangId) : null,
      vorgangId ? this.dokumenteFuerVorgang(vorgangId) : [],
    ]);
    // A report can't be shown without its vehicle and counts as not found, while a missing case
    // merely leaves vorgang null.
    if (!fahrzeug) return null;
    return {
      bericht,
      erstelltAm,
      werte,
      vorgang: fall && { id: fall.vorgang.id, name: nameVon(fall) },
      fahrzeug: fahrzeugangaben(fahrzeug),
      belege: dokumente.map(belegAus),
    };
  },

  /** The content of a photo or receipt; nothing while it is not on this device. */
  async schadensberichtBeleg(dokumentId: string): Promise<Blob | null> {
    const datei = await this.dateiHolen(dokumentId);
    // The file may be known while its content is not there; that gives null too, not an empty
    // Blob.
    return datei?.inhalt ? new Blob([datei.inhalt], { type: genannterTyp(datei) }) : null;
  },

  /** `beiFoto` hears of each photo before it is shrunk, which takes a phone a moment. */
  async schadensberichtPdf(
    id: string,
    beiFoto?: (nummer: number, anzahl: number) => void,
  ): Promise<
    Textantwort<Bilderzahlen & { bytes: Uint8Array<ArrayBuffer>; name: string; mime: string }>
  > {
    const geladen = await this.schadensberichtLaden(id);
    if (!geladen) return { ok: false, fehler: BERICHT_NICHT_GEFUNDEN.allgemein };
    // Loaded only when a PDF is asked for, and not before the report is known to exist.
    const Schadensbericht = await import('../regeln/schadensbericht/index.ts');
    const buch = Schadensbericht.bauen(geladen);
    // Cut to the limit before the loop, so the total that beiFoto hears is the number really
    // worked on: with three photos it gets 1 of 3, 2 of 3 and 3 of 3.
    const bildIds = buch.bildIds.slice(0, Schadensbericht.MAX_BILDER_PDF);
    const bilder: Record<string, Uint8Array> = {};
    // One after another: a decoded photo fills 50 MB.
    for (const [index, bildId] of bildIds.entries()) {
      beiFoto?.(index + 1, bildIds.length);
      // A photo that can't be read counts as absent. It gets no entry in bilder, and the PDF is
      // still built from the rest.
      const inhalt = await this.schadensberichtBeleg(bildId).catch(() => null);
      const jpeg = inhalt && (await this.jpegAusBlob(inhalt, MAX_BILDSEITE));
      if (jpeg) bilder[bildId] = jpeg;
    }
    // Gets all of buch along with the images that could be prepared, so bilder may hold fewer than
    // buch.bildIds names.
    const pdf = Schadensbericht.pdf(buch, bilder, { datum: this.jetzt() });
    return { ok: true, ...pdf, name: Schadensbericht.dateiName(buch), mime: 'application/pdf' };
  },
});

type SchadensberichteDaten = typeof schadensberichteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchadensberichteDaten {}
}

/**
 * Goes through the same schadenDok as the writing side, so both see the stored document in one
 * form, with a list that can be filtered at once.
 */
async function alleBerichte(tuer: Daten): Promise<Bericht[]> {
  return schadenDok(await tuer.einstellungLesen(SCHADEN_DOK)).berichte;
}
