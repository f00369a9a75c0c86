/** How the logbook tells of a manoeuvre. */
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { dezimal, istZahl } from '../../../kern/regeln/zahl.ts';
import type { Meer, Wetter } from '../../../routen/regeln/routen/wetter/vorhersage.ts';
import { KN, kursText } from '../seemann/geometrie.ts';
import { dauerText } from '../seemann/zahlen.ts';
import { himmelsstrich, WIND_KURZ, windEinheitVon } from './wind.ts';

/**
 * Falsy members are allowed so that a part can be written inline as a condition followed by its
 * text; vorhandene drops them.
 */
type Teil = string | false | null | undefined;

export function zusammenfassung(w: Rohwerte): string {
  return manoeverTeile(w).join(' · ');
}

/** Everything that is recorded for a manoeuvre; nothing for any other event. */
export function manoeverTeile(w: Rohwerte): string[] {
  // With no parts the joined summary becomes an empty string, so callers need no separate check
  // for other events.
  if (!w['manoever']) return [];
  const benannt = (name: string, key: string) => !!w[key] && `${name} ${alsText(w[key])}`;
  // The order of the arguments is the order of reading in the logbook.
  return vorhandene(
    w['uebung'] === 'uebung' && 'Übung',
    w['uebung'] === 'ernstfall' && 'Ernstfall',
    !!w['zwischenfall'] && 'Zwischenfall',
    benannt('Segel:', 'segelNamen'),
    benannt('Reffstufe:', 'reffstufe'),
    !!w['antrieb'] && `Antrieb: ${w['antrieb'] === 'segel' ? 'Segel' : 'Motor'}`,
    ...messung(w),
    windVonHand(w),
    benannt('Wetterdienst:', 'wetterText'),
    benannt('Logge', 'logge'),
    benannt('Sicht', 'sicht'),
    benannt('Abgehakt:', 'checklisteErledigt'),
    benannt('Skipper:', 'skipperName'),
    benannt('Rudergänger:', 'ruderName'),
  );
}

/** The wind of a forecast is true wind, here in knots. */
export function bedingungenText(
  wetter?: Partial<Wetter> | null,
  meer?: Partial<Meer> | null,
  druck?: number | null,
): string {
  // Null and undefined both become an empty object, so a failed or absent forecast yields no
  // weather parts.
  const { wind, windRichtung, boeen, himmel } = wetter ?? {};
  const aus = istZahl(windRichtung) ? ` aus ${himmelsstrich(windRichtung)}` : '';
  // Numbers are tested with istZahl and not for truth, so a calm of 0 kn is still told. Direction
  // and gusts appear only beside a known wind speed.
  return vorhandene(
    istZahl(wind) && `Wind (wahr) ${Math.round(wind)} kn${aus}`,
    istZahl(wind) && istZahl(boeen) && `Böen ${Math.round(boeen)} kn`,
    himmel,
    istZahl(meer?.welle) && `Welle ${dezimal(meer.welle, 1)} m`,
    istZahl(druck) && `Luftdruck ${Math.round(druck)} hPa`,
  ).join(', ');
}

/** Metres per second as knots, such as 4,9 kn. */
export function knText(geschwindigkeit: number): string {
  // A zero after the comma is left off, so standing still reads 0 kn.
  return `${dezimal(geschwindigkeit * KN, 1)} kn`;
}

function messung(w: Rohwerte): Teil[] {
  const { endeArt, endeStatus, drehwinkel, dauerS } = w;
  const vorUndNach = (name: string, vor: unknown, nach: unknown, text: (n: number) => string) => {
    // With no kind of end, or an immediate one, there is no value afterwards to wait for, and just
    // the first is shown.
    const werte = endeArt && endeArt !== 'sofort' ? [vor, nach] : [vor];
    const texte = werte.map((wert) => (istZahl(wert) ? text(wert) : '–'));
    // One known value is enough for the pair, the other becomes a dash: a course of 45 with the
    // end still open reads Kurs 045° → –.
    return (istZahl(vor) || istZahl(nach)) && `${name} ${texte.join(' → ')}`;
  };
  // Both outcomes lack a recognised end, so a stored duration would mislead and is withheld, while
  // the courses and speeds are still told.
  const ohneEnde = endeStatus === 'abgebrochen' || endeStatus === 'nicht erkannt';
  return [
    vorUndNach('Kurs', w['kursVor'], w['kursNach'], kursText),
    vorUndNach('Fahrt', w['geschwVor'], w['geschwNach'], knText),
    istZahl(drehwinkel) &&
      `Drehung ${Math.abs(drehwinkel)}° ${drehwinkel < 0 ? 'nach links' : 'nach rechts'}`,
    istZahl(dauerS) && !ohneEnde && `Dauer ${dauerText(dauerS)}`,
    endeStatus === 'nicht erkannt' && 'Ende nicht erkannt',
    endeStatus === 'abgebrochen' && 'Messung abgebrochen',
    endeStatus === 'laeuft' && 'läuft',
  ];
}

function windVonHand({ windStaerke, windEinheit, windRichtung, windArt }: Rohwerte): Teil {
  const einheit = windEinheitVon(windEinheit);
  // The unit follows only a known strength and is left out if unknown. Strength 4, unit bft and
  // direction SW give 4 Bft aus SW.
  const teile = vorhandene(
    istZahl(windStaerke) && dezimal(windStaerke, 1),
    istZahl(windStaerke) && einheit && WIND_KURZ[einheit],
    !!windRichtung && `aus ${alsText(windRichtung)}`,
    alsText(windArt),
  );
  // An empty list gives false, so the heading does not stand there without a wind behind it.
  return teile.length > 0 && `Wind (von Hand) ${teile.join(' ')}`;
}

function vorhandene(...teile: Teil[]): string[] {
  // An empty array disappears in flatMap, which removes false, null, undefined and empty strings
  // in one go.
  return teile.flatMap((teil) => teil || []);
}
