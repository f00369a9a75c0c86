// The questions about a tank. They follow the chosen action and the chosen tank.
import type { Feld } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import * as Versorgung from '../../../komponenten/regeln/versorgung/index.ts';
import type { Mengeneinheit } from '../../regeln/tanken/eingabe.ts';
import { MENGE_IN, tankOption, vollFeld } from '../tanken/felder.ts';
import { type Angebot, einzigeId } from './angebot.ts';

/**
 * The tank answers resolved to their records. The field builders below read this instead of the
 * raw ids, so they agree on action, tank and unit.
 */
export interface Tankwahl {
  readonly vorgang: Angebot['vorgaenge'][number] | undefined;
  readonly tank: Tanken.Tankwahl | undefined;
  readonly art: Tanken.Vorgangsart;
  /** There where the quantity can be given in kilograms. */
  readonly dichte: number | null;
  readonly einheit: Mengeneinheit;
}

/**
 * Until an action is chosen, art counts as 'auf'. Kilograms need both a density and the answer
 * 'kg'. With a density of 0.5 and 'kg' the unit is 'kg'; with the same answer but a tank without
 * density, or for 'flasche', it falls back to 'l'. A leftover answer from another tank therefore
 * does no harm.
 */
export function tankwahl({ vorgaenge, tanks }: Angebot, werte: Rohwerte): Tankwahl {
  const vorgang = vorgaenge.find(({ id }) => id === werte['vorgangId']);
  const tank = tanks.find(({ id }) => id === werte['tankId']);
  const art = vorgang?.art ?? 'auf';
  const dichte = art === 'flasche' ? null : (tank?.dichte ?? null);
  return {
    vorgang,
    tank,
    art,
    dichte,
    einheit: dichte && werte['mengeEinheit'] === 'kg' ? 'kg' : 'l',
  };
}

/** The fields by question. */
export function tankfragen(angebot: Angebot, werte: Rohwerte): Record<string, Feld[]> {
  const wahl = tankwahl(angebot, werte);
  // The keys are the question names that fragengruppen looks up. They must stay different from
  // those of the simple questions, because both records are merged and the later one would win.
  return {
    vorgang: [vorgangFeld(angebot)],
    tank: [tankFeld(angebot, wahl)],
    stoff: [stoffFeld(angebot, wahl, werte['stoff'])],
    menge: mengenfelder(wahl),
    literpreis: [preisFeld(wahl)],
    voll: vollFeld(wahl.art),
  };
}

/** After a new action or tank: a tank that fits the action, and that tank's substance and unit. */
export function tankwahlAngleichen(angebot: Angebot, werte: Record<string, unknown>): void {
  // Changes werte in place. Without a chosen action there is no list to check against, and the
  // tank stays. A tank that is not among those of the action is replaced by whatever einzigeId
  // gives for the fitting ones.
  const passende = tankwahl(angebot, werte).vorgang?.tanks;
  if (passende?.every(({ id }) => id !== werte['tankId'])) werte['tankId'] = einzigeId(passende);
  // Resolved a second time on purpose: the line above may have changed the tank, and substance and
  // unit have to come from the new one.
  const { tank, einheit } = tankwahl(angebot, werte);
  Object.assign(werte, { stoff: tank?.stoff ?? '', mengeEinheit: einheit });
}

function vorgangFeld({ vorgaenge, kette }: Angebot): Feld {
  const angebot =
    vorgaenge.length > 0
      ? 'Angeboten wird, was dieses Fahrzeug als Tank hat.'
      : 'Dieses Fahrzeug hat noch keinen passenden Tank. Lege zuerst einen an (Hauptkomponente, Art „Tank“, mit Stoff).';
  // Names of the water supplies that are still open. If there are none, the second hint is left
  // off.
  const offene = kette.wasserOffen.map(({ name }) => name).join(', ');
  const wasser = ` Fehlt ein Wassertank (${offene})? Tippe auf der Fahrzeugseite bei „Verbrauch und Versorgung“ an, was hineinkommt.`;
  return {
    key: 'vorgangId',
    label: 'Was?',
    typ: 'auswahl',
    leerText: '– Was ist es? –',
    optionen: vorgaenge.map(({ id, name }) => ({ wert: id, label: name })),
    hilfe: offene ? angebot + wasser : angebot,
  };
}

/**
 * As long as no action is chosen, all tanks of the vehicle are offered, and afterwards only those
 * that fit the action. The help looks at the whole vehicle, so it does not appear just because one
 * action has few tanks.
 */
function tankFeld({ kette }: Angebot, { vorgang }: Tankwahl): Feld {
  return {
    key: 'tankId',
    label: 'Tank',
    typ: 'auswahl',
    leerText: '– Tank wählen –',
    optionen: (vorgang ?? kette).tanks.map(tankOption),
    ...(kette.tanks.length === 0 && {
      hilfe:
        'An diesem Fahrzeug gibt es noch keinen Tank. Lege zuerst einen an (Hauptkomponente, Art „Tank“).',
    }),
  };
}

function stoffFeld({ stoffe }: Angebot, { tank }: Tankwahl, gewaehlt: unknown): Feld {
  // The hint compares the tank's substance with the chosen one, which is why the current answer is
  // handed in as well.
  const { hinweis } = Tanken.stoffHinweis(tank?.stoff, gewaehlt, tank?.name);
  return {
    key: 'stoff',
    label: 'Kraftstoffart',
    typ: 'auswahl',
    leerText: '– keine Angabe –',
    optionen: stoffe
      .filter(({ ausgeblendet, label }) => !ausgeblendet && !Versorgung.istStrom(label))
      .map(({ label }) => label),
    ...(hinweis && { hilfe: hinweis }),
  };
}

/**
 * A bottle has no quantity to ask for. The other actions get one field in the unit already
 * resolved, and with a density the choice of unit stands in front of it.
 */
function mengenfelder({ art, dichte, einheit }: Tankwahl): Feld[] {
  if (art === 'flasche') return [];
  const getankt =
    einheit === 'kg'
      ? 'Die Menge in kg, wie sie die Füllstation oder der Flaschentausch angibt.'
      : 'Die Menge in Litern.';
  const menge: Feld = {
    key: 'menge',
    label: art === 'leer' ? 'Entleerte Menge (freiwillig)' : 'Menge',
    typ: 'zahl',
    einheit,
    hilfe: art === 'leer' ? 'Wie viel ist ausgelaufen? Ohne Menge: „Ganz leer“ wählen.' : getankt,
  };
  // No density means no conversion, so the unit question would have no effect.
  if (!dichte) return [menge];
  const hilfe = `Die App rechnet um (${Tanken.text(dichte, 3)} kg je Liter). Der Tank rechnet in Litern.`;
  return [{ ...MENGE_IN, hilfe }, menge];
}

/**
 * The answer keeps the key literpreis in every case, though its meaning shifts: the price of one
 * bottle, or a price per litre or kilogram. Code that reads it has to look at art and unit too.
 */
function preisFeld({ art, einheit }: Tankwahl): Feld {
  if (art === 'flasche') {
    const hilfe = 'Ohne Betrag ist das der Betrag.';
    return {
      key: 'literpreis',
      label: 'Preis der Flasche (freiwillig)',
      typ: 'zahl',
      einheit: '€',
      hilfe,
    };
  }
  // The unit of the price follows that of the quantity, so that quantity times price fits: 10 kg
  // at 2 €/kg make 20 €.
  const feld = { key: 'literpreis', typ: 'zahl', einheit: `€/${einheit}` } as const;
  const rechnet = 'Ohne Betrag rechnet die App Menge mal Preis.';
  if (art !== 'auf') return { ...feld, label: 'Preis (freiwillig)', hilfe: rechnet };
  const label = einheit === 'kg' ? 'Preis je kg' : 'Literpreis';
  return { ...feld, label, hilfe: `So eingeben, wie bezahlt. ${rechnet}` };
}
