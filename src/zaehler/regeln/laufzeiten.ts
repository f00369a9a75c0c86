import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { lokaleDatumZeit, zeitpunkteAusOrtszeit } from '../../kern/regeln/zeit.ts';
import {
  type BeendeterLauf,
  istBeendet,
  type Lauf,
  type Laufwort,
  type Stoppzeit,
} from './lauf.ts';
import * as Motoren from './motoren/index.ts';
import { abgelesenMs } from './schaetzung.ts';
import { neuerStand, type Zaehlerstand } from './staende.ts';

/** When a switch is to count as thrown, where that is not now. */
export interface Zeitwunsch {
  /** The event that causes the switch. */
  readonly ereignisId?: string | null;
  /** A stop time that is taken or refused. */
  readonly zeitpunkt?: string | null;
  /** A start or stop time that is taken if it fits, and otherwise passed over. */
  readonly zeitpunktWennMoeglich?: string | null;
}

/** A run at its end, and the reading that it adds to its counter. */
export interface Abschluss {
  readonly lauf: BeendeterLauf & { readonly stunden: number };
  readonly stand: Zaehlerstand;
}

/** An earlier start is taken only where it does not reach into the last of the component's runs. */
export function startzeit(
  eigene: readonly Lauf[],
  wunsch: Zeitwunsch,
  jetzt: string,
): { start: string; vomEreignis: boolean } {
  const start = instant(wunsch.zeitpunktWennMoeglich);
  const passt =
    start !== null &&
    !liegtVor(jetzt, start) &&
    !eigene.some((lauf) => istBeendet(lauf) && liegtVor(start, lauf.stopp));
  return passt ? { start, vomEreignis: true } : { start: jetzt, vomEreignis: false };
}

export function stoppzeit(lauf: Lauf, wunsch: Zeitwunsch, jetzt: string): Ergebnis<Stoppzeit> {
  const startInZukunft = liegtVor(jetzt, lauf.start);
  if (startInZukunft) {
    return {
      ok: true,
      stopp: jetzt,
      stunden: 0,
      startInZukunft,
      vomZiel: false,
      vomEreignis: false,
    };
  }
  const vomZiel = !!wunsch.zeitpunkt;
  const gewuenscht = instant(vomZiel ? wunsch.zeitpunkt : wunsch.zeitpunktWennMoeglich);
  const einwand = gewuenscht
    ? einwandGegen(gewuenscht, lauf, jetzt)
    : 'Die Stoppzeit ist keine gültige Zeit.';
  if (vomZiel && einwand) return absage({ zeit: einwand });
  const stopp = gewuenscht && !einwand ? gewuenscht : jetzt;
  const stunden = Motoren.laufStunden(lauf.start, stopp) ?? 0;
  return { ok: true, stopp, stunden, startInZukunft, vomZiel, vomEreignis: !vomZiel && !einwand };
}

/** `abgelesen` is the last reading that somebody took: the counter showed all hours up to then. */
export interface Zaehlerlage {
  readonly letzter: Zaehlerstand | null;
  readonly abgelesen: Zaehlerstand | null;
}

/** The hours since the last reading go on top of the counter. */
export function beenden(
  lauf: Lauf,
  zeit: Stoppzeit & Pick<Zeitwunsch, 'ereignisId'>,
  zaehler: Zaehlerlage,
  wort: Laufwort,
  jetzt: string,
): Abschluss {
  const { stopp, stunden, startInZukunft, vomZiel, vomEreignis, ereignisId } = zeit;
  // To a reading that a file holds as text, the hours would be appended instead of added.
  const standVorher = Number(zaehler.letzter?.wert) || 0;
  const notiz = [
    `${wort.lauf} ${Hilfen.zeitpunkt(lauf.start)} bis ${Hilfen.zeitpunkt(stopp)} (${Motoren.stundenText(stunden)})`,
    startInZukunft && 'Der Start lag in der Zukunft, darum ohne Laufzeit',
    vomZiel && 'Stoppzeit von der Ankunft übernommen',
    vomEreignis && 'Stoppzeit vom Ereignis übernommen',
  ];
  const beendet = {
    ...lauf,
    // Left in the future it would count as the latest run until then, and no other could be corrected.
    ...(startInZukunft && { start: stopp }),
    stopp,
    stunden,
    standVorher,
    ...(vomZiel && { stoppVonEreignis: ereignisId || (true as const) }),
    ...(ereignisId && { stoppEreignisId: ereignisId }),
  };
  return mitStand(beendet, zaehler, 'schalter', notiz.filter(Boolean).join(', '), jetzt);
}

/** The new stop of a correction; null where it is the present one to the minute. */
export function neueStoppzeit(
  lauf: BeendeterLauf,
  roh: Rohwerte | null | undefined,
  jetzt: string,
): Ergebnis<{ stopp: string | null }> {
  const stopp = imLauf(zeitpunkteAusOrtszeit(roh?.['datum'], roh?.['zeit']), lauf, jetzt);
  if (!stopp) return absage({ zeit: 'Bitte Datum und Uhrzeit angeben, zum Beispiel 14:30.' });
  // The form knows no seconds: the stop of a short run would seem to lie before its start.
  if (lokaleDatumZeit(stopp) === lokaleDatumZeit(lauf.stopp)) return { ok: true, stopp: null };
  const einwand = einwandGegen(stopp, lauf, jetzt);
  return einwand ? absage({ zeit: einwand }) : { ok: true, stopp };
}

/**
 * The hour that comes twice when summer time ends has two instants. One that the run can have ended
 * at is meant, best by the clock by which it was stopped.
 */
function imLauf(zeitpunkte: readonly string[], lauf: BeendeterLauf, jetzt: string) {
  const verschiebung = (zeitpunkt: string) => new Date(zeitpunkt).getTimezoneOffset();
  const moegliche = zeitpunkte.filter((zeitpunkt) => !einwandGegen(zeitpunkt, lauf, jetzt));
  return (
    moegliche.find((zeitpunkt) => verschiebung(zeitpunkt) === verschiebung(lauf.stopp)) ??
    moegliche[0] ??
    zeitpunkte[0]
  );
}

/** `eigener` is the reading that the run has added. */
export type Korrekturlage = Zaehlerlage & { readonly eigener: Zaehlerstand | null };

/**
 * A correction replaces the reading of its run, so nothing may have been built on that one but a second
 * stop of the same run.
 */
export function warumNichtKorrigierbar(
  lauf: Lauf,
  alle: readonly Lauf[],
  { letzter, abgelesen, eigener }: Korrekturlage,
  wort: Laufwort,
): string | null {
  const spaetere = alle.some(
    ({ id, komponenteId, start }) =>
      komponenteId === lauf.komponenteId && id !== lauf.id && !liegtVor(start, lauf.start),
  );
  if (spaetere) {
    return `Nur der letzte Lauf ${wort.genitiv} lässt sich korrigieren. Trage den richtigen Zählerstand von Hand ein.`;
  }
  if (letzter?.id === lauf.standId) return null;
  if (eigener && letzter?.laufId === lauf.id && (abgelesen?.nr ?? 0) < eigener.nr) return null;
  return 'Seit diesem Lauf wurde der Zählerstand geändert. Die Zeit lässt sich nicht mehr korrigieren. Trage den richtigen Zählerstand von Hand ein.';
}

export function korrigieren(
  lauf: BeendeterLauf,
  stopp: string,
  zaehler: Korrekturlage,
  wort: Laufwort,
  jetzt: string,
): Abschluss {
  const stunden = Motoren.laufStunden(lauf.start, stopp) ?? 0;
  const korrekturen = [
    ...(lauf.korrekturen ?? []),
    { stoppAlt: lauf.stopp, standAlt: lauf.standNachher, korrigiertAm: jetzt },
  ];
  // What other devices have counted since may have moved the reading of this run.
  const { standNachher } = lauf;
  const um = zaehler.eigener && standNachher !== null ? zaehler.eigener.wert - standNachher : 0;
  const standVorher = Motoren.runde((lauf.standVorher ?? 0) + um);
  const notiz = `Korrektur: ${wort.gestoppt} ${Hilfen.zeitpunkt(stopp)} statt ${Hilfen.zeitpunkt(lauf.stopp)} (${Motoren.stundenText(stunden)} Laufzeit)`;
  const korrigiert = { ...lauf, stopp, stunden, standVorher, korrekturen };
  return mitStand(korrigiert, zaehler, 'korrektur', notiz, jetzt);
}

function mitStand(
  lauf: Abschluss['lauf'],
  { letzter, abgelesen }: Zaehlerlage,
  quelle: 'schalter' | 'korrektur',
  notiz: string,
  jetzt: string,
): Abschluss {
  const wert = Motoren.runde((lauf.standVorher ?? 0) + stundenSeit(abgelesen, lauf));
  const plus = Motoren.runde(wert - (letzter?.wert ?? 0));
  const datum = Motoren.ortsdatum(lauf.stopp);
  const { id: laufId, start, stopp, wieder } = lauf;
  const ablesung = {
    ...{ wert, datum, notiz, quelle, laufId, plus, start, stopp },
    ...(wieder && { wieder: { id: wieder.id, start: wieder.start } }),
  };
  const stand = neuerStand(lauf.zaehlerId, letzter, ablesung, jetzt);
  return { lauf: { ...lauf, standNachher: wert, standId: stand.id }, stand };
}

function stundenSeit(abgelesen: Zaehlerstand | null, { start, stopp, stunden }: Abschluss['lauf']) {
  const ab = abgelesen ? abgelesenMs(abgelesen) : 0;
  return ab > Date.parse(start)
    ? (Motoren.laufStunden(new Date(ab).toISOString(), stopp) ?? 0)
    : stunden;
}

function einwandGegen(stopp: string, { start }: Lauf, jetzt: string): string | null {
  if (liegtVor(stopp, start)) {
    return `Der Stopp kann nicht vor dem Start liegen (Start: ${Hilfen.zeitpunkt(start)}).`;
  }
  return liegtVor(jetzt, stopp) ? 'Die Zeit liegt in der Zukunft.' : null;
}

function liegtVor(a: string, b: string): boolean {
  return Date.parse(a) < Date.parse(b);
}

function instant(text: string | null | undefined): string | null {
  const ms = Date.parse(text ?? '');
  return Number.isNaN(ms) ? null : new Date(ms).toISOString();
}
