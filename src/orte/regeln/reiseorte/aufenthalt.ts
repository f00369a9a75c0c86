import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { istDatum, istUhrzeit, weltMinute } from '../../../kern/regeln/zeit.ts';
import {
  istWeiterEreignis as istWeiter,
  istZielEreignis as istZiel,
} from '../../../logbuch/regeln/logbuch/ankunft.ts';

/** What the rules of visits read of an event of the logbook. */
export interface Reiseereignis {
  readonly id: string;
  readonly artName: string;
  readonly zeitpunkt: string;
  /** What puts it in order, where the clock may have been set back since. */
  readonly geschehen?: string;
  readonly datum: string | null;
  readonly zeit: string | null;
  readonly ausgeblendet?: boolean;
}

export interface Moment {
  readonly datum: string;
  readonly zeit: string;
}

export interface Aufenthalt {
  readonly minuten: number;
  readonly text: string;
  readonly von: Moment;
  readonly bis: Moment & { readonly artName: string };
}

export { istWeiter, istZiel };

/**
 * The latest arrival up to now, unless the journey went on or a visit answers it already. `jetzt` is an
 * instant or the local time.
 */
export function besuchFrage<E extends Reiseereignis>(
  ereignisse: readonly E[],
  besuche: readonly { readonly ereignisId?: string | null }[],
  jetzt: string,
): E | null {
  const letztes = halteUndAbfahrten(ereignisse).findLast((e) => minute(e) <= weltMinute(jetzt));
  if (!letztes || !istZiel(letztes.artName)) return null;
  return besuche.some(({ ereignisId }) => ereignisId === letztes.id) ? null : letztes;
}

/** From an arrival to the departure that follows it. In doubt there is none: no wrong number. */
export function aufenthalt(
  ereignisse: readonly Reiseereignis[],
  ereignisId: string | null,
): Aufenthalt | null {
  const ankunft = ereignisse.find(({ id }) => id === ereignisId);
  if (!ankunft?.zeitpunkt || ankunft.ausgeblendet) return null;
  const folge = halteUndAbfahrten(ereignisse);
  // What was entered before the arrival within its minute does not end the stay.
  const danach = folge.slice(folge.indexOf(ankunft) + 1);
  const naechstes = danach.find((e) => minute(e) >= minute(ankunft));
  if (!naechstes || !istWeiter(naechstes.artName)) return null;
  const von = momentVon(ankunft);
  const bis = momentVon(naechstes);
  if (!von || !bis) return null;
  const minuten = minute(naechstes) - minute(ankunft);
  return { minuten, text: dauerText(minuten), von, bis: { ...bis, artName: naechstes.artName } };
}

/** Such as 45 min, 2 h 5 min or 1 Tag 3 h. */
export function dauerText(minuten: unknown): string {
  if (!istZahl(minuten) || minuten < 0) return '';
  const ganze = Math.round(minuten);
  const tage = Math.floor(ganze / 1440);
  const stunden = Math.floor((ganze % 1440) / 60);
  const rest = ganze % 60;
  if (tage > 0) return `${pluralisiert(tage, 'Tag', 'Tage')}${stunden ? ` ${stunden} h` : ''}`;
  return stunden > 0 ? `${stunden} h${rest ? ` ${rest} min` : ''}` : `${rest} min`;
}

export function momentVon(angaben: { datum?: unknown; zeit?: unknown }): Moment | null {
  const datum = alsText(angaben.datum);
  const zeit = alsText(angaben.zeit);
  return istDatum(datum) && istUhrzeit(zeit) ? { datum, zeit } : null;
}

/** Read as local time, so that a night in which the clocks change has its true length. */
export function millisekunden({ datum, zeit }: Moment): number {
  return Date.parse(`${datum}T${zeit}`);
}

/** In the order of time; those of one minute stay in the given order. */
function halteUndAbfahrten<E extends Reiseereignis>(ereignisse: readonly E[]): E[] {
  return ereignisse
    .filter((e) => !e.ausgeblendet && e.zeitpunkt && (istZiel(e.artName) || istWeiter(e.artName)))
    .sort((a, b) => (minute(a) === minute(b) ? 0 : minute(a) - minute(b)));
}

function minute({ geschehen, zeitpunkt }: Reiseereignis): number {
  return weltMinute(geschehen ?? zeitpunkt);
}
