/** Checks what the user types about waypoints of change: the rule, hand points and names. */
import { hatMeldung, type Meldungen } from '../../../../kern/regeln/ergebnis.ts';
import { alsText, einzeilig, type Rohwerte } from '../../../../kern/regeln/werte.ts';
import { koordinateLesen } from '../../../../logbuch/regeln/logbuch/position.ts';
import type { Position } from '../punkt.ts';

export const WP_NAME_MAX = 40;
export const WP_ABSTAND_MAX_SM = 50;

/** Own names by the index of a waypoint's first route point. */
export type WpNamen = Readonly<Record<string, string>>;

/** The rule as it is stored; without a distance it is off. */
export interface WpEingaberegel {
  /**
   * Null switches the rule off; wpRegelPruefen then refuses an angle of its own.
   */
  readonly abstandSm: number | null;
  readonly knickGrad: number | null;
}

/**
 * Just one of the two is set. Declaring the other as undefined lets callers read either without
 * narrowing first.
 */
type Geprueft<W> = { werte: W; fehler?: undefined } | { werte?: undefined; fehler: Meldungen };

/**
 * Both fields are checked before returning, so their messages appear together. Null stands for an
 * empty field and NaN for an unreadable one: "0,5" and "" give 0.5 and null.
 */
export function wpRegelPruefen(roh: Rohwerte): Geprueft<WpEingaberegel> {
  const abstandSm = ohneVorzeichen(roh['abstandSm']);
  const knickGrad = ohneVorzeichen(roh['knickGrad']);
  const fehler: Meldungen = {};
  const zumAbstand = abstandFehler(abstandSm, knickGrad !== null);
  if (zumAbstand) fehler['abstandSm'] = zumAbstand;
  // NaN has to be caught first: it is not null, and both range comparisons are false for it, so it
  // would pass as valid.
  if (Number.isNaN(knickGrad)) fehler['knickGrad'] = 'Bitte eine Zahl eingeben, zum Beispiel 30.';
  else if (knickGrad !== null && (knickGrad < 1 || knickGrad > 179)) {
    fehler['knickGrad'] = 'Die Kursänderung muss zwischen 1 und 179 Grad liegen.';
  }
  return hatMeldung(fehler) ? { fehler } : { werte: { abstandSm, knickGrad } };
}

export function handPunktPruefen(roh: Rohwerte): Geprueft<Position & { name: string }> {
  const fehler: Meldungen = {};
  // Enters the message itself. The 0 returned for a missing coordinate only satisfies the type,
  // since the message keeps it from being handed out.
  const koordinate = (key: 'breite' | 'laenge', fehlt: string) => {
    const gelesen = koordinateLesen(roh[key], key);
    if (typeof gelesen.wert !== 'number') fehler[key] = gelesen.fehler ?? fehlt;
    return gelesen.wert ?? 0;
  };
  const breite = koordinate('breite', 'Bitte die Breite eingeben.');
  const laenge = koordinate('laenge', 'Bitte die Länge eingeben.');
  const name = einzeilig(roh['name']);
  const zumNamen = wpNameFehler(name);
  if (zumNamen) fehler['name'] = zumNamen;
  return hatMeldung(fehler) ? { fehler } : { werte: { name, breite, laenge } };
}

/** An empty name takes the own one away. */
export function wpNamenSetzen(
  namen: WpNamen | null | undefined,
  index: number,
  name: unknown,
): { namen: WpNamen; fehler?: undefined } | { namen?: undefined; fehler: string } {
  const neu = alsText(name);
  const fehler = wpNameFehler(neu);
  if (fehler) return { fehler };
  // Copies the names without this index, so the given record stays unchanged. From { 1: 'Hafen',
  // 4: 'Huk' }, index 1 with an empty name leaves { 4: 'Huk' }.
  const { [index]: _bisher, ...andere } = namen ?? {};
  return { namen: neu ? { ...andere, [index]: neu } : andere };
}

/**
 * Exactly 40 characters pass, and so does an empty name.
 */
export function wpNameFehler(name: string): string | null {
  return name.length > WP_NAME_MAX ? `Der Name darf höchstens ${WP_NAME_MAX} Zeichen haben.` : null;
}

/**
 * False means no message. An unreadable angle also counts as mitKnick, so an empty distance is
 * then reported beside it.
 */
function abstandFehler(abstandSm: number | null, mitKnick: boolean): string | false {
  if (abstandSm === null) {
    return (
      mitKnick &&
      'Die Kursänderung gilt nur zusammen mit einem Mindestabstand. Bitte auch den Mindestabstand eingeben.'
    );
  }
  if (Number.isNaN(abstandSm)) return 'Bitte eine Zahl eingeben, zum Beispiel 0,5.';
  // Only 0 gets here, because a minus sign has already made the input NaN.
  if (abstandSm <= 0)
    return 'Der Mindestabstand muss größer als 0 sein. Leer lassen schaltet ihn aus.';
  return (
    abstandSm > WP_ABSTAND_MAX_SM &&
    `Der Mindestabstand darf höchstens ${WP_ABSTAND_MAX_SM} sm sein.`
  );
}

/** Nothing for an empty input, not a number for anything but digits with a decimal part. */
function ohneVorzeichen(roh: unknown): number | null {
  // Only the first comma is replaced, so "1,2,3" becomes "1.2,3" and is refused. So are "1.5e1"
  // and ",5", which lacks a leading digit.
  const text = alsText(roh).replace(',', '.');
  if (text === '') return null;
  return /^\d+(\.\d+)?$/.test(text) ? Number(text) : Number.NaN;
}
