// The questions at a switch-on, the same for every switch. Only a real choice is asked for.
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { einzige } from '../../../kern/regeln/listen.ts';
import { nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Glied } from './kette.ts';
import type { Stromart } from './strom.ts';

export interface Einschaltquelle extends Wahl {
  /**
   * Empty where the source has no devices to choose from; then no device is asked for.
   */
  readonly geraete: readonly Glied[];
}

export interface Einschaltversorgung extends Glied {
  readonly strom: boolean;
  readonly art: Stromart | null;
  readonly quellen: readonly Einschaltquelle[];
}

export interface Einschaltkontext {
  readonly versorgungen: readonly Einschaltversorgung[];
}

/** Each is empty while it is not chosen. */
export type Einschaltantworten = { versorgungId: string; stromQuelle: string; erzeugerId: string };

export interface Einschaltfrage {
  readonly key: keyof Einschaltantworten;
  readonly label: string;
  readonly optionen: readonly Wahl[];
}

export function einschaltenWahlNoetig({ versorgungen }: Einschaltkontext): boolean {
  // A single supply on alternating current still needs a look, as `STROM_QUELLEN` has three
  // sources for it but only the battery for direct current.
  return versorgungen.length > 1 || versorgungen.some((v) => v.strom && v.art === 'wechsel');
}

export function einschaltenStart({ versorgungen }: Einschaltkontext): Einschaltantworten {
  return { versorgungId: einzige(versorgungen)?.id ?? '', stromQuelle: '', erzeugerId: '' };
}

export function einschaltenFelder(k: Einschaltkontext, werte: Rohwerte): Einschaltfrage[] {
  // Later questions hang on earlier answers: the sources are empty until an electric supply is
  // settled, the devices until a source is.
  const { quellen, geraete } = einschaltenGewaehlt(k, werte);
  const fragen: Einschaltfrage[] = [
    { key: 'versorgungId', label: 'Womit läuft es?', optionen: k.versorgungen.map(alsWahl) },
    {
      key: 'stromQuelle',
      label: 'Woher kommt der Strom?',
      optionen: quellen.map(({ wert, label }) => ({ wert, label })),
    },
    { key: 'erzeugerId', label: 'Welches Gerät?', optionen: geraete.map(alsWahl) },
  ];
  // With one option there is nothing to decide, with none nothing to show.
  return fragen.filter(({ optionen }) => optionen.length > 1);
}

/** Clears, in the given answers, those that depended on the changed one. */
export function einschaltenNachAenderung(key: string, werte: Record<string, unknown>): void {
  // The order is supply, source, device. A new supply clears both answers after it, a new source
  // only the device, and a new device nothing. The given object itself is changed.
  if (key === 'versorgungId') werte['stromQuelle'] = '';
  if (key === 'versorgungId' || key === 'stromQuelle') werte['erzeugerId'] = '';
}

/** What is still open is left out, so that the switch-on asks for it. */
export function einschaltenAntwort(
  k: Einschaltkontext,
  werte: Rohwerte,
): Partial<Einschaltantworten> {
  const { versorgung, stromQuelle, geraete } = einschaltenGewaehlt(k, werte);
  // A lone device was never asked for, so its id is left out, and so is an answer that remains
  // from a source with fewer than two devices.
  const erzeugerId = geraete.length > 1 ? nurText(werte['erzeugerId']) : '';
  return {
    ...(versorgung && { versorgungId: versorgung.id }),
    ...(stromQuelle && { stromQuelle }),
    ...(erzeugerId && { erzeugerId }),
  };
}

function einschaltenGewaehlt({ versorgungen }: Einschaltkontext, werte: Rohwerte) {
  const id = nurText(werte['versorgungId']);
  // An id that matches no supply leaves it open; the only supply is taken just when no id is
  // given.
  const versorgung = id ? versorgungen.find((v) => v.id === id) : einzige(versorgungen);
  // Without a supply, or with one that is not electric, an old answer about the source has no
  // effect.
  if (!versorgung?.strom) return { versorgung, quellen: [], stromQuelle: '', geraete: [] };
  const { quellen } = versorgung;
  // A sole source wins over the given answer. On direct current that is the battery, without a
  // question.
  const stromQuelle = einzige(quellen)?.wert ?? nurText(werte['stromQuelle']);
  // A source that is open or not on offer has no devices.
  const geraete = quellen.find(({ wert }) => wert === stromQuelle)?.geraete ?? [];
  return { versorgung, quellen, stromQuelle, geraete };
}

function alsWahl({ id, name }: Glied): Wahl {
  return { wert: id, label: name };
}
