import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Geladen, Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import { aufgezaehlt, type Rohwerte } from '../../kern/regeln/werte.ts';
import type { Angabenwerte } from '../regeln/erfassung/index.ts';

export type ErfassteRechnung = {
  readonly fahrzeugId: string;
  readonly gruppe?: string;
  readonly werte: Angabenwerte;
  readonly datei?: File | null;
  /** The post of an earlier try, whose receipt could not be stored. */
  readonly kostenId?: string;
};

export type Rechnungsergebnis = Ergebnis<{
  readonly kostenId: string;
  readonly dokumentId?: string;
  /** Why the receipt is not there. The post stands, and the next try brings only the receipt. */
  readonly dokumentFehler?: Meldungen;
}>;

const rechnungDaten = abschnitt({
  /** Makes a cost post of an invoice, with the photo as its receipt. */
  async erfassungRechnungSpeichern(rechnung: ErfassteRechnung): Promise<Rechnungsergebnis> {
    const { fahrzeugId, gruppe = 'instandhaltung', werte, datei } = rechnung;
    const { lieferant = '', rechnungsnummer, datum, betrag } = werte;
    const roh = {
      gruppe,
      bezeichnung: aufgezaehlt(
        [lieferant || 'Rechnung', rechnungsnummer && `Nr. ${rechnungsnummer}`],
        ' ',
      ),
      betrag,
      datum: datum || this.heute(),
      grundlage: 'eingegeben',
      notiz: rechnungsnummer ? `Rechnungsnummer ${rechnungsnummer}` : '',
    };
    // Whoever has deleted the post since wants it to come anew, with its receipt.
    const frueher = rechnung.kostenId
      ? await this.mitVerlaufLaden('kosten', rechnung.kostenId)
      : null;
    const posten = frueher
      ? await erneut(this, frueher, { ...roh, datum })
      : await this.kostenAnlegen(fahrzeugId, roh);
    if (!posten.ok) return posten;
    const { id: kostenId } = posten;
    if (!datei) return { ok: true, kostenId };
    const bezeichnung = `Rechnung ${lieferant}`.trim();
    const beleg = { quelle: 'datei', art: 'beleg', bezeichnung, datei };
    const dokument = await this.dokumentAnlegen(fahrzeugId, null, beleg, null, kostenId).catch(() =>
      absage({ allgemein: 'Auf dem Gerät ist vielleicht zu wenig Platz.' }),
    );
    if (!dokument.ok) return { ok: true, kostenId, dokumentFehler: dokument.fehler };
    return { ok: true, kostenId, dokumentId: dokument.id };
  },
});

/** Only what was changed here since the first try: the post may have been corrected on its own page. */
function erneut(tuer: Daten, { objekt, verlauf }: Geladen<Objekt, VerlaufEintrag>, roh: Rohwerte) {
  const erster = verlauf.at(-1)?.eintrag;
  return tuer.kostenAendern(
    objekt.id,
    { ...roh, datum: roh['datum'] || erster?.werte['datum'] },
    erster,
  );
}

type RechnungDaten = typeof rechnungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RechnungDaten {}
}
