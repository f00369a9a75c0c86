/** A case as the logbook, the report page and the report tell it. */
import { type Rohwerte, textOderNull } from '../../../kern/regeln/werte.ts';
import { angaben, nachtraegeVon, wertText } from './angaben.ts';
import {
  bergung,
  dauerMs,
  istMob,
  istUebung,
  type Stelle,
  sichtungen,
  start,
  stelle,
} from './fall.ts';
import { ART_AN_BORD, ART_UEBUNG_AN_BORD, CHECKLISTE, FELDER } from './felder.ts';
import { dauer, ortsuhr, position } from './texte.ts';
import type { Strecke } from './weg.ts';

type Zeile = readonly [name: string, wert: string];

/** Stands for what nobody has entered. */
export const OFFEN = '–';

/** Stands behind the event in the logbook. */
export function logbuchText(w: Rohwerte): string {
  if (!istMob(w)) return '';
  const a = angaben(w);
  const { uhr } = ortsuhr(w);
  // A missing moment gives false, which the filter at the end drops together with its separator.
  // The test is against undefined, so a moment of 0 still counts.
  const um = (wort: string, { ms }: Stelle) => ms !== undefined && `${wort} ${uhr(ms)}`;
  // Puts several values behind one name without the empty ones: the measures 'Aufwärmen' and
  // 'Überwacht' with the further text 'Tee' become „Maßnahmen: Aufwärmen, Überwacht, Tee“. With
  // nothing entered the result is empty, so the name does not stand alone.
  const benannt = (name: string, ...werte: unknown[]) => {
    const text = werte.map(wertText).filter(Boolean).join(', ');
    return text && `${name}: ${text}`;
  };
  // Time and way count only with a 'ja', since they may still be stored when the answer has been
  // changed to 'nein'. 'ja', '14:05' and 'Funk' give „Notruf: ja um 14:05 über Funk“.
  const notruf = [
    benannt('Notruf', a['notruf']),
    a['notruf'] === 'ja' && a['notrufUm'] && `um ${a['notrufUm']}`,
    a['notruf'] === 'ja' && a['notrufWeg'] && `über ${a['notrufWeg']}`,
  ];
  return [
    um('über Bord', start(w)),
    um('an Bord', bergung(w) ?? {}),
    benannt('Wer', a['wer']),
    benannt('Warum', a['warum']),
    benannt('Zustand', a['zustand']),
    benannt('Maßnahmen', a['massnahmen'], a['massnahmenText']),
    notruf.filter(Boolean).join(' '),
    benannt('Externe Rettung', a['extern']),
  ]
    .filter(Boolean)
    .join(' · ');
}

/** The line that the end leaves in the logbook, under the name of its kind. */
export function endeZeile(w: Rohwerte): { name: string; text: string } {
  const name = istUebung(w) ? ART_UEBUNG_AN_BORD : ART_AN_BORD;
  const { uhr } = ortsuhr(w);
  const [anfang, ende, ms] = [start(w), bergung(w), dauerMs(w)];
  const wann = ({ ms = 0, ...ort }: Stelle, wort = '') => `${uhr(ms)} Uhr, ${wort}${position(ort)}`;
  // Beginning and duration appear together or not at all: `dauerMs` is null as soon as either
  // moment is missing, so `wann(anfang)` runs only where the fall has a time.
  const beginn = ms === null ? '' : `. Beginn ${wann(anfang)}. Dauer ${dauer(ms)}`;
  const skipper = w['skipperName'] ? `. Skipper: ${w['skipperName']}` : '';
  const ruder = w['ruderName'] ? `, Rudergänger: ${w['ruderName']}` : '';
  return { name, text: `${name} um ${wann(ende ?? {}, 'Position ')}${beginn}${skipper}${ruder}` };
}

/** The course of events: time, what, position. */
export function ablauf(w: Rohwerte): [zeit: string, was: string, position: string][] {
  const { zeitpunkt } = ortsuhr(w);
  // Gives a list of one row or none, so that an event without a moment simply vanishes when
  // spread. The position comes from the place unless a caller passes its own text, as the ticks
  // do.
  const zeile = (was: string, stelle: Stelle | null, ort = position(stelle)) =>
    stelle?.ms === undefined ? [] : [[zeitpunkt(stelle.ms), was, ort] as [string, string, string]];
  const erledigt = (w['mobCheck'] ?? {}) as Rohwerte;
  // Sightings are numbered after `sichtungen` has dropped the unreadable ones, as in gpx.ts, so
  // „Gesichtet (2)“ here is the mark „Gesichtet 2“ there.
  return [
    ...zeile('Person über Bord', start(w)),
    ...sichtungen(w).flatMap(({ person, ...boot }, i) => [
      ...zeile(`Gesichtet (${i + 1}), Position des Boots`, boot),
      ...zeile(`Stelle der Person auf der Karte gesetzt (zu Sichtung ${i + 1})`, person ?? null),
    ]),
    ...CHECKLISTE.flatMap(({ key, text }) =>
      zeile(`Erledigt: ${text}`, stelle({ ms: erledigt[key] }), ''),
    ),
    ...zeile(istUebung(w) ? 'Übung beendet' : 'Person wieder an Bord', bergung(w)),
  ];
}

/**
 * The basic facts and all of `FELDER` keep their rows when nothing is known and then show `OFFEN`;
 * time zone, way and weather are left out instead.
 */
export function zusammenfassung(w: Rohwerte, strecke?: Strecke | null): Zeile[] {
  const { zeitpunkt, zone } = ortsuhr(w);
  const [anfang, ende, ms, a] = [start(w), bergung(w), dauerMs(w), angaben(w)];
  const wann = (stelle: Stelle | null) => (stelle?.ms === undefined ? OFFEN : zeitpunkt(stelle.ms));
  return [
    ['Art', istUebung(w) ? 'Übung' : 'Ernstfall'],
    ['Beginn', wann(anfang)],
    ['Position Beginn', position(anfang)],
    ['Ende', wann(ende)],
    ['Position Ende', ende ? position(ende) : OFFEN],
    ['Dauer', ms === null ? OFFEN : dauer(ms)],
    ...(zone ? [['Uhrzeiten', `Uhr des Orts (${zone})`] as const] : []),
    ['Skipper', textOderNull(w['skipperName']) ?? OFFEN],
    ['Rudergänger', textOderNull(w['ruderName']) ?? OFFEN],
    ...(strecke ? [['Weg des Boots', streckeText(strecke)] as const] : []),
    ...(w['wetterText'] ? [['Wetterdienst beim Sturz', wertText(w['wetterText'])] as const] : []),
    ...FELDER.map(({ key, label }): Zeile => [ohneFrage(label), wertText(a[key]) || OFFEN]),
  ];
}

/** What was added or changed after the end: when, and what. */
export function nachtraege(w: Rohwerte): Zeile[] {
  const { zeitpunkt } = ortsuhr(w);
  // One row for each addendum, in stored order. An empty text stands for a detail without a value,
  // so a first entry reads „Wind: leer → 4“.
  return nachtraegeVon(w).map(({ ms, aenderungen }) => [
    zeitpunkt(ms),
    aenderungen
      .map(({ feld, alt, neu }) => `${ohneFrage(feld)}: ${alt || 'leer'} → ${neu || 'leer'}`)
      .join('; '),
  ]);
}

function streckeText({ punkte, meter, luecken, laengste }: Strecke): string {
  // A single point has no distance, so the metres need at least two: 120 points over 845.6 m give
  // „120 GPS-Punkte, 846 m“.
  const weite = punkte > 1 ? `, ${Math.round(meter)} m` : '';
  const fehlt = luecken > 0 ? `, ${luecken} Lücken über 5 s (längste ${dauer(laengste)})` : '';
  return `${punkte} GPS-Punkte${weite}${fehlt}`;
}

function ohneFrage(label: string): string {
  return label.replace(/\?$/, '');
}
