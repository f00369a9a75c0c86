/** The values of a case that two devices have gone on with apart from each other. */
import { alsListe, alsTafel, alsText, istTafel, type Werte } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { kanonisch } from '../../../konto/regeln/dienstform/kanonisch.ts';
import { feldweise } from '../../../konto/regeln/vereint/feldweise.ts';
import { type Aenderung, angaben, wertText } from './angaben.ts';
import { bergungMs, laeuft, type Sichtung } from './fall.ts';
import { FELDER } from './felder.ts';

/** The values that tell of the end. */
const ENDE: readonly string[] = ['endeStatus', 'mobBergung', 'dauerS'];

const fallweise = feldweise({
  text: beideTexte,
  mobCheck: ersteHaken,
  mobSichtungen: alleSichtungen,
  mobFunk: feldweise(),
  mobBedingungen: feldweise(),
  mobAkte: feldweise({ notiz: feldweise({ angaben: feldweise(), nachtraege: alleNachtraege }) }),
});

/**
 * Lays two states of a case together that both come from `basis`. An end that somebody has made stays,
 * and no sighting, tick or detail of either is lost. `ms` is the moment of the later one.
 */
export function beideStaende(frueher: Werte, spaeter: Werte, basis: Werte, ms: number): Werte {
  const werte = {
    ...(fallweise(frueher, spaeter, basis) as Werte),
    ...(!istBeendet(basis) && erstesEnde(frueher, spaeter)),
  };
  const aenderungen = verdraengte(frueher, spaeter, basis);
  return aenderungen.length > 0 ? mitNachtrag(werte, { ms, aenderungen }) : werte;
}

/** A case ends once: of two ends the first counts. */
function erstesEnde(...beide: readonly Werte[]): Werte {
  const ms = (werte: Werte) => bergungMs(werte) ?? Number.POSITIVE_INFINITY;
  const [ende = {}] = beide.filter(istBeendet).sort((a, b) => ms(a) - ms(b));
  return Object.fromEntries(Object.entries(ende).filter(([name]) => ENDE.includes(name)));
}

function istBeendet(werte: Werte): boolean {
  return Boolean(werte['endeStatus']) && !laeuft(werte);
}

/** Of a detail that both have changed the later one counts, and the other stays on record. */
function verdraengte(frueher: Werte, spaeter: Werte, basis: Werte): Aenderung[] {
  const [alte, neue, vorher] = [angaben(frueher), angaben(spaeter), angaben(basis)];
  return FELDER.filter(({ key }) => key in alte && key in neue).flatMap(({ key, label }) => {
    const [alt, neu] = [wertText(alte[key]), wertText(neue[key])];
    const einerGleich = [alt, neu].includes(wertText(vorher[key]));
    return einerGleich || alt === neu ? [] : [{ feld: label, alt, neu }];
  });
}

function mitNachtrag(
  werte: Werte,
  nachtrag: { readonly ms: number; readonly aenderungen: readonly Aenderung[] },
): Werte {
  const akte = alsTafel(werte['mobAkte']);
  const notiz = alsTafel(akte['notiz']);
  const nachtraege = alleNachtraege(notiz['nachtraege'], [nachtrag]);
  return { ...werte, mobAkte: { ...akte, notiz: { ...notiz, nachtraege } } } as Werte;
}

/** The lines of both, but for those that the later one has replaced. */
function beideTexte(frueher: unknown, spaeter: unknown, basis: unknown): unknown {
  const [alt, neu] = [alsText(frueher), alsText(spaeter)];
  if (neu.includes(alt)) return spaeter;
  if (alt.includes(neu)) return frueher;
  const ersetzte = alsText(basis).split('\n');
  const uebrige = alt.split('\n').filter((zeile) => !ersetzte.includes(zeile));
  return [...uebrige, neu].join('\n');
}

/** The first tap on an item counts. */
function ersteHaken(frueher: unknown, spaeter: unknown): unknown {
  const [alte, neue] = [alsTafel(frueher), alsTafel(spaeter)];
  const ms = (wert: unknown) => (istZahl(wert) ? wert : Number.POSITIVE_INFINITY);
  return Object.fromEntries(
    Object.keys({ ...alte, ...neue }).map((key) => {
      return [key, ms(neue[key]) < ms(alte[key]) ? neue[key] : (alte[key] ?? neue[key])];
    }),
  );
}

/** One that both have shows where the person was last set on the map. */
function alleSichtungen(frueher: unknown, spaeter: unknown): unknown {
  const gesetzt = (eine: unknown) => (eine as Partial<Sichtung>).person?.ms ?? 0;
  return alleNachMs(frueher, spaeter, (a, b) => (gesetzt(a) > gesetzt(b) ? a : b));
}

function alleNachtraege(frueher: unknown, spaeter: unknown): unknown {
  return alleNachMs(frueher, spaeter, (a, b) => ({
    ...a,
    aenderungen: verschiedene([a, b].flatMap((einer) => alsListe(einer['aenderungen']))),
  }));
}

type Zeile = Readonly<Record<string, unknown>>;

/** The lines of both lists by their time; `beide` tells what becomes of two of one moment. */
function alleNachMs(
  frueher: unknown,
  spaeter: unknown,
  beide: (a: Zeile, b: Zeile) => Zeile,
): Zeile[] {
  const jeZeit = new Map<number, Zeile>();
  for (const zeile of [...alsListe(frueher), ...alsListe(spaeter)].filter(istTafel)) {
    const ms = Number(zeile['ms']);
    const andere = jeZeit.get(ms);
    jeZeit.set(ms, andere ? beide(andere, zeile) : zeile);
  }
  return [...jeZeit].sort(([a], [b]) => a - b).map(([, zeile]) => zeile);
}

function verschiedene(werte: readonly unknown[]): unknown[] {
  return [...new Map(werte.map((wert) => [kanonisch(wert), wert])).values()];
}
