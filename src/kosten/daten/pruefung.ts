import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { alsText, type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import type { Vorgang } from '../../werkstatt/regeln/vorgang/vorgang.ts';
import { betragAus } from '../regeln/geld.ts';
import type { Kostenart } from '../regeln/kosten/tabellen.ts';
import { artWaehlen, type Neuanlagen, zahlungsmittelWaehlen } from '../regeln/neuanlagen.ts';
import { pruefePosten } from '../regeln/postenPruefen.ts';
import { BAR } from '../regeln/reisekasse/kasse.ts';
import { euroAus } from '../regeln/reisekasse/waehrungen.ts';

/** The checks of a cost post. None of them writes. */
const kostenpruefungDaten = abschnitt({
  /** Without a list of kinds only the built-in ones count. */
  pruefenKosten(
    roh: Rohwerte | null | undefined,
    gruppe: unknown,
    arten?: readonly Kostenart[] | null,
  ): Pruefung {
    return pruefePosten(roh, gruppe, arten, this.heute());
  },

  /**
   * The whole check. `schreiben` holds the kind and the payment means that the input names anew; the
   * caller writes them with the post, and holds `KOSTENSCHLANGE` from here to that write. Posts that
   * are written together share `ctx`, so that each new name is made once.
   */
  async kostenVollstaendig(
    eingabe: Rohwerte | null | undefined,
    gruppe: unknown,
    alt: Werte | null = null,
    ctx: Neuanlagen = { arten: new Map(), zm: new Map() },
  ): Promise<Ergebnis<{ werte: Werte; schreiben: Schreibeintrag[] }>> {
    const roh = eingabe ?? {};
    const [arten, mittel] = await Promise.all([
      this.kostenartenListe(),
      this.zahlungsmittelListe(),
    ]);
    const raum = { datenraumId: this.datenraumId, erstelltAm: this.jetzt() };
    const art = artWaehlen(roh, gruppe, arten, ctx.arten, raum);
    const zahlung = zahlungsmittelWaehlen(roh, mittel, ctx.zm, raum);
    const pruefung = this.pruefenKosten({ ...roh, kostenart: art.wert }, gruppe, art.arten);
    if (pruefung.fehler['gruppe']) return absage(pruefung.fehler);
    const fehler = { ...pruefung.fehler, ...art.fehler, ...zahlung.fehler };
    if (hatMeldung(fehler)) return absage(fehler);
    const ergebnis = await inEuro(this, { ...pruefung.werte, bezahltMit: zahlung.wert }, alt);
    if (!ergebnis.ok) return ergebnis;
    return { ...ergebnis, schreiben: [...art.schreiben, ...zahlung.schreiben] };
  },

  /** Whether all that a post refers to exists and belongs to its vehicle. */
  async pruefeKostenVerweise(
    fahrzeugId: string,
    werte: Werte,
    vorgangId?: string | null,
  ): Promise<{ fehler: Meldungen | null; vorgang: Vorgang | null }> {
    const [tagId, ortId, komponenteId, aktivitaetId] = [
      'abschnittId',
      'ortId',
      'komponenteId',
      'aktivitaetId',
    ].map((key) => textOderNull(werte[key]));
    const [tag, ort, komponente, aktivitaet, vorgang] = await Promise.all([
      tagId ? this.speicher.holen('tagesabschnitte', tagId) : null,
      ortId ? this.speicher.holen('orte', ortId) : null,
      komponenteId ? this.speicher.holen('komponenten', komponenteId) : null,
      aktivitaetId ? this.mitVerlaufLaden('aktivitaeten', aktivitaetId) : null,
      vorgangId ? this.speicher.holen('vorgaenge', vorgangId) : null,
    ]);
    const fehler: Meldungen = {};
    if (tagId && tag?.aktivitaetId !== aktivitaetId) {
      fehler['abschnittId'] = 'Diesen Tag gibt es bei dieser Aktivität nicht.';
    }
    if (ortId && ort?.datenraumId !== this.datenraumId) {
      fehler['ortId'] = 'Diesen Ort gibt es nicht.';
    }
    if (komponenteId && komponente?.fahrzeugId !== fahrzeugId) {
      fehler['komponenteId'] = 'Diese Komponente gibt es an diesem Fahrzeug nicht.';
    }
    // A trip that has moved to another vehicle keeps what was paid for the first.
    const fuhrMit = aktivitaet?.verlauf.some(
      ({ eintrag }) => eintrag.werte['fahrzeugId'] === fahrzeugId,
    );
    if (aktivitaetId && !fuhrMit) {
      fehler['aktivitaetId'] = 'Diese Aktivität gibt es für dieses Fahrzeug nicht.';
    }
    if (vorgangId && vorgang?.fahrzeugId !== fahrzeugId) {
      fehler['vorgangId'] = 'Diesen Vorgang gibt es an diesem Fahrzeug nicht.';
    }
    return { fehler: hatMeldung(fehler) ? fehler : null, vorgang };
  },
});

type KostenpruefungDaten = typeof kostenpruefungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KostenpruefungDaten {}
}

/** A foreign amount needs its box when it is paid in cash, and takes the euros from its rate. */
async function inEuro(
  daten: Daten,
  werte: Werte,
  alt: Werte | null,
): Promise<Ergebnis<{ werte: Werte }>> {
  const waehrung = alsText(werte['waehrung']);
  if (!waehrung) return { ok: true, werte };
  const aktivitaetId = alsText(werte['aktivitaetId']);
  const kasse = aktivitaetId ? await daten.kasseInfo(aktivitaetId, waehrung) : null;
  if (werte['bezahltMit'] === BAR && kasse && !kasse.vorhanden) {
    return absage({
      bezahltMit: `Für ${waehrung} gibt es in dieser Aktivität noch keine Kasse. Lege sie zuerst mit dem Anfangsbestand an.`,
    });
  }
  if (werte['betrag'] !== null) return { ok: true, werte };
  const frueher = bisherigerEurobetrag(werte, alt);
  const betrag = euroAus(werte['betragWaehrung'], kasse?.rechnung.kurs);
  if (frueher || betrag !== null) {
    return { ok: true, werte: { ...werte, betrag, grundlage: 'gerechnet', ...frueher } };
  }
  return absage({
    betrag: `Bitte den Betrag in Euro eingeben. Die App kennt noch keinen Kurs für ${waehrung}: Er entsteht aus dem Anfangsbestand oder einer Einzahlung der Kasse.`,
  });
}

/** While its foreign amount stays, a post keeps its euros: a later rate never alters it. */
function bisherigerEurobetrag(werte: Werte, alt: Werte | null): Werte | null {
  const betrag = betragAus(alt?.['betrag']);
  const gleich = ['waehrung', 'betragWaehrung'].every((key) => alt?.[key] === werte[key]);
  return gleich && betrag > 0 ? { betrag, grundlage: alt?.['grundlage'] ?? 'gerechnet' } : null;
}
