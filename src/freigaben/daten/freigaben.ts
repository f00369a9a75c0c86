import { abschnitt } from '../../kern/daten/daten.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import { alsText, type Rohwerte, textOderNull } from '../../kern/regeln/werte.ts';
import type { Dienstabsage } from '../../konto/daten/dienstfrage.ts';
import type { Fehlschlag } from '../../konto/daten/senden.ts';
import type { Belegung } from '../regeln/belegung.ts';
import {
  type Dienstliste,
  dienstliste,
  type GegebeneFreigabe,
  giltNoch,
} from '../regeln/dienstliste.ts';
import { stabilJson } from '../regeln/stabilJson.ts';

type Antwort<E = unknown> = Promise<({ ok: true } & E) | Dienstabsage>;

/** Who never lends needs none of them at the start. */
const regeln = () => import('../regeln/freigaben.ts');

/** The fields of the forms beside which the service's own words can stand. */
const FELDER = [
  ...['email', 'ab', 'planAb', 'bis', 'code', 'stunden', 'fahrzeugId', 'name', 'funktion'],
  ...['nachweisArt', 'nachweisBis', 'bestaetigt', 'rechte', 'gastName', 'ausnahmen', 'zaehlerId'],
  ...['wert', 'datum', 'betrag', 'bezeichnung', 'beschreibung', 'auswirkung', 'gruppe'],
  ...['kostenart', 'ortText', 'art'],
];

/** Lendings at the account service, from the invitation to the return. */
const freigabenDaten = abschnitt({
  /** Also keeps on this device when own vehicles are lent out, for the time without a network. */
  async freigabeListe(): Antwort<Dienstliste> {
    const antwort = await this.dienstRufen('GET', '/freigabe/liste');
    if (!antwort.ok) return this.dienstAbsage(antwort);
    const liste = dienstliste(antwort.json);
    if (!liste) return { ...absage({ allgemein: KEINE_ANTWORT }), offline: true };
    if ((await this.kontoEinstellung()).fremdeDaten) return { ok: true, ...liste };
    const verleihBelegung = belegungAus(liste.gegeben);
    await this.rcSchreiben((geraet) =>
      stabilJson(geraet.verleihBelegung) === stabilJson(verleihBelegung)
        ? null
        : { verleihBelegung },
    ).catch(() => {});
    return { ok: true, ...liste };
  },

  async freigabeEinladen(roh: Rohwerte): Antwort<Einladung> {
    const { einladung } = await regeln();
    const { ok, werte, fehler } = einladung(roh, this.heute());
    if (!ok) return absage(fehler);
    const antwort = await this.dienstRufen('POST', '/freigabe/einladen', werte);
    if (!antwort.ok) return this.freigabeFehler(antwort);
    const { id, ab, bis, codeGesendet, entwicklungsCode } = antwort.json;
    return {
      ok: true,
      id: alsText(id),
      ab: alsText(ab),
      bis: alsText(bis),
      codeGesendet: Boolean(codeGesendet),
      entwicklungsCode: textOderNull(entwicklungsCode),
    };
  },

  /** `wort` tells whether this device has a keyword, with which the papers reach the others too. */
  async freigabeAnnehmen(roh: Rohwerte): Antwort<{ id: string; wort: boolean }> {
    const { codeEinladung } = await regeln();
    const code = codeEinladung(roh['code']);
    if (!code.ok) return absage({ code: code.fehler });
    const antwort = await this.dienstRufen('POST', '/freigabe/annehmen', { code: code.code });
    if (!antwort.ok) return this.freigabeFehler(antwort);
    // The owner locks the papers for it. What fails now is done by the next run for them.
    await this.leihSchluesselSichern().catch(() => {});
    return { ok: true, id: alsText(antwort.json['id']), wort: await this.geheimWortGesetzt() };
  },

  /** One more vehicle for the person and the period of a lending. */
  async freigabeDazu(
    freigabeId: string,
    fahrzeugId: string,
    ausnahmen: readonly string[] = [],
  ): Antwort<{ id: string; eingeloest: boolean }> {
    const body = { freigabe: freigabeId, fahrzeugId, ausnahmen };
    const antwort = await this.dienstRufen('POST', '/freigabe/dazu', body);
    if (!antwort.ok) return this.freigabeFehler(antwort);
    const { id, eingeloest } = antwort.json;
    return { ok: true, id: alsText(id), eingeloest: eingeloest === true };
  },

  /** The owner takes a vehicle back, or the borrower gives it back. */
  async freigabeWiderrufen(id: string): Antwort {
    const antwort = await this.dienstRufen('POST', '/freigabe/widerrufen', { id });
    return antwort.ok ? { ok: true } : this.freigabeFehler(antwort);
  },

  /** The service's words stand beside the field that it means. */
  async freigabeFehler(gescheitert: Fehlschlag): Promise<Dienstabsage> {
    const { fehler, feld = '', status } = gescheitert;
    if (status === 401 || !FELDER.includes(feld)) return this.dienstAbsage(gescheitert);
    return { ...absage({ [feld]: fehler }), offline: status === undefined };
  },
});

type FreigabenDaten = typeof freigabenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends FreigabenDaten {}
}

export interface Einladung {
  readonly id: string;
  readonly ab: string;
  readonly bis: string;
  readonly codeGesendet: boolean;
  /** A test service sends no e-mail and gives the code itself. */
  readonly entwicklungsCode: string | null;
}

const KEINE_ANTWORT = 'Der Dienst hat nicht geantwortet.';

function belegungAus(gegeben: readonly GegebeneFreigabe[]): Belegung[] {
  return gegeben
    .filter(giltNoch)
    .map(({ fahrzeugId, ab, bis, email }) => ({ fahrzeugId, ab, bis, email }));
}
