import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import { zahlAus } from '../../../kern/regeln/pruefung.ts';
import { gleicheWerte } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, type Wert, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlAlsEingabe } from '../../../kern/regeln/zahl.ts';
import { geldRoh, runde } from '../../../kosten/regeln/geld.ts';
import { fotoWerte, istFoto } from '../foto.ts';

const MAX_TEXT = 2000;
const MAX_ZIEL = 200;
const MAX_BETRAG = 10_000_000;

const NAVIGATION = 'Navigation zu: ';
const WUNSCHZIEL = 'Wunschziel: ';

/** Values that their sender has checked and computed. What is absent or null stays as it is. */
export type Gerechnetes = Readonly<Record<string, Wert | undefined>>;

/** What is added to an event after the tap. An empty answer takes nothing away. */
export interface Aktionsangaben {
  readonly text?: unknown;
  readonly ziel?: unknown;
  readonly zielOrt?: { readonly id: string; readonly name: string } | null;
  readonly betrag?: unknown;
  readonly kostenId?: string | null;
  readonly tank?: Gerechnetes | null;
  readonly lauf?: Gerechnetes | null;
  readonly stoerung?: Gerechnetes | null;
  /** Answers and measurements of a manoeuvre; here null is a value. */
  readonly segel?: Werte | null;
  readonly datei?: unknown;
}

/** The values of an event with the answers in them; all are taken, or none. */
export function mitAntworten(
  alt: Werte,
  angaben: Aktionsangaben,
  hatDatei: boolean,
): Ergebnis<{ werte: Werte }> {
  const fehler: Meldungen = {};
  const { kostenId, tank, lauf, stoerung, segel } = angaben;
  const werte: Werte = {
    ...alt,
    ...textUndZiel(alt, angaben, fehler),
    ...betragswerte(angaben.betrag, fehler),
    ...ohneLeere({ kostenId, ...tank, ...lauf, ...stoerung }),
    ...segel,
    ...dateiwerte(angaben.datei, hatDatei, fehler),
  };
  if (hatMeldung(fehler)) return absage(fehler);
  return {
    ok: true,
    werte: segel && !gleicheWerte(alt, werte) ? { ...werte, manoever: true } : werte,
  };
}

/** The text as the user wrote it, without the lines that name the target. */
export function eigenerText(text: unknown): string {
  return ohneZeile(ohneZeile(alsText(text), NAVIGATION), WUNSCHZIEL);
}

/** The answers that other pages change too, as the questions show them. */
export function vorbelegt(werte: Werte): Record<string, string> {
  return { text: eigenerText(werte['text']), betrag: zahlAlsEingabe(werte['betrag'] || null) };
}

/** An answer that was left as `gezeigt` preset it must not undo a change made meanwhile. */
export function aufgefrischt(antworten: Rohwerte, gezeigt: Werte, aktuell: Werte): Rohwerte {
  const damals = vorbelegt(gezeigt);
  const unberuehrte = Object.entries(vorbelegt(aktuell)).filter(
    ([key]) => damals[key] && antworten[key] === damals[key],
  );
  return { ...antworten, ...Object.fromEntries(unberuehrte) };
}

export function betragLesen(roh: unknown): number | null {
  const zahl = zahlAus(geldRoh(alsText(roh)));
  return zahl === null ? null : runde(zahl);
}

function textUndZiel(alt: Werte, angaben: Aktionsangaben, fehler: Meldungen): Werte {
  const { zielOrt } = angaben;
  const [getippt, ziel] = [alsText(angaben.text), alsText(angaben.ziel)];
  if (!getippt && !ziel && !zielOrt?.id) return {};
  let text = getippt || alsText(alt['text']);
  if (ziel) text = mitZeile(text, NAVIGATION, ziel);
  if (zielOrt?.id) text = mitZeile(text, WUNSCHZIEL, zielOrt.name);
  if (ziel.length > MAX_ZIEL)
    fehler['ziel'] = `Das Ziel ist zu lang (höchstens ${MAX_ZIEL} Zeichen).`;
  if (text.length > MAX_TEXT)
    fehler['text'] = `Der Text ist zu lang (höchstens ${MAX_TEXT} Zeichen).`;
  return { text, ...(ziel && { ziel }), ...(zielOrt?.id && { zielOrtId: zielOrt.id }) };
}

function betragswerte(roh: unknown, fehler: Meldungen): Werte {
  if (alsText(roh) === '') return {};
  const betrag = betragLesen(roh) ?? 0;
  if (betrag <= 0) fehler['betrag'] = 'Bitte einen Betrag über 0 eingeben, zum Beispiel 45,50.';
  if (betrag > MAX_BETRAG) fehler['betrag'] = 'Der Betrag ist zu groß.';
  return { betrag };
}

function dateiwerte(datei: unknown, hatDatei: boolean, fehler: Meldungen): Werte {
  if (!datei) return {};
  if (istFoto(datei) && !hatDatei) return fotoWerte(datei);
  fehler['datei'] = istFoto(datei)
    ? 'Zu diesem Ereignis gehört schon eine Datei.'
    : 'Diese Datei ist leer.';
  return {};
}

function ohneLeere(werte: Gerechnetes): Werte {
  return Object.fromEntries(
    Object.entries(werte).flatMap(([key, wert]) =>
      wert === null || wert === undefined ? [] : [[key, wert]],
    ),
  );
}

function mitZeile(text: string, anfang: string, rest: string): string {
  return `${ohneZeile(text, anfang)}\n${anfang}${rest}`.trimStart();
}

function ohneZeile(text: string, anfang: string): string {
  return text
    .split('\n')
    .filter((zeile) => !zeile.startsWith(anfang))
    .join('\n')
    .trim();
}
