/**
 * Two devices can go on with one case without hearing of each other, and then the later entry would
 * count whole. So a further entry lays both together: an end that somebody has made stays, and no
 * sighting, tick or detail of either device is lost.
 */
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import {
  hatWerte,
  neuerVerlaufEintrag,
  neuester,
  type VerlaufEintrag,
} from '../../../kern/regeln/verlauf.ts';
import { alsListe, alsText, istTafel, type Werte } from '../../../kern/regeln/werte.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import { abdruck, kanonisch } from '../../../konto/regeln/dienstform/kanonisch.ts';
import { type Aenderung, angaben, wertText } from './angaben.ts';
import { bergungMs, laeuft, type Sichtung } from './fall.ts';
import { FELDER } from './felder.ts';

/** An entry that follows several: the one that it corrects, and all of these. */
export interface Fallentrag extends VerlaufEintrag {
  readonly vereint?: readonly string[];
}

/** How to lay two values together that have both changed. */
type Regel = (basis: unknown, frueher: unknown, spaeter: unknown) => unknown;
type Regeln = Readonly<Record<string, Regel>>;

/** The values that tell of the end. */
const ENDE: readonly string[] = ['endeStatus', 'mobBergung', 'dauerS'];

const REGELN: Regeln = {
  text: beideTexte,
  mobCheck: ersteHaken,
  mobSichtungen: alleSichtungen,
  mobFunk: tafeln({}),
  mobBedingungen: tafeln({}),
  mobAkte: tafeln({ notiz: tafeln({ angaben: tafeln({}), nachtraege: alleNachtraege }) }),
};

/**
 * The entry that a case needs after entries have come from another device; nothing when the newest
 * one follows all others. It depends on the entries alone: all devices write the same.
 */
export function vereint(alle: readonly Fallentrag[]): Fallentrag | null {
  const eintraege = alle.filter(hatWerte);
  const gefolgt = new Set(eintraege.flatMap(vorgaenger));
  const enden = eintraege.filter(({ id }) => !gefolgt.has(id)).sort(nachEntstehung);
  const letzter = neuester(eintraege);
  if (!letzter || enden.length === 0) return null;
  if (enden.length !== 1 || enden[0] !== letzter) return zusammengelegt(eintraege, enden, letzter);
  if (!letzter.vereint) return null;
  // What was closed here when it was written may have been opened since.
  const quellen = eintraege.filter(({ id }) => letzter.vereint?.includes(id)).sort(nachEntstehung);
  if ([letzter, ...quellen].some(istVerschlossen)) return null;
  const werte = alleWerte(eintraege, quellen);
  return kanonisch(werte) === kanonisch(letzter.werte) ? null : { ...letzter, werte };
}

function zusammengelegt(
  eintraege: readonly Fallentrag[],
  enden: readonly Fallentrag[],
  letzter: Fallentrag,
): Fallentrag {
  const ids = enden.map(({ id }) => id);
  // A closed one is named first, so that its private part is filled in later.
  const gefolgt = enden.find(istVerschlossen) ?? enden.at(-1);
  const zuletzt = eintraege
    .map(({ erstelltAm }) => erstelltAm)
    .sort(vergleicheTexte)
    .at(-1);
  return {
    ...neuerVerlaufEintrag(
      letzter.objektTyp,
      letzter.objektId,
      // Two of them may still have the same number.
      Math.max(letzter.nr, eintraege.length) + 1,
      alleWerte(eintraege, enden),
      gefolgt?.id ?? null,
      zuletzt ?? letzter.erstelltAm,
    ),
    id: `vl-${abdruck([...ids].sort().join(' ')).replace(':', '-')}`,
    quelle: 'aktion',
    vereint: ids,
  };
}

function alleWerte(eintraege: readonly Fallentrag[], enden: readonly Fallentrag[]): Werte {
  const basis = gemeinsamerStand(eintraege, enden)?.werte ?? {};
  const [erster, ...weitere] = enden;
  return weitere.reduce(
    (bisher, { werte, erstelltAm }) => zuZweit(basis, bisher, werte, Date.parse(erstelltAm)),
    erster?.werte ?? basis,
  );
}

function zuZweit(basis: Werte, frueher: Werte, spaeter: Werte, ms: number): Werte {
  const werte = {
    ...(tafeln(REGELN)(basis, frueher, spaeter) as Werte),
    ...(!istBeendet(basis) && erstesEnde(frueher, spaeter)),
  };
  const aenderungen = verdraengt(basis, frueher, spaeter);
  return aenderungen.length > 0 ? mitNachtrag(werte, { ms, aenderungen }) : werte;
}

/** A case ends once: of two ends the first counts. */
function erstesEnde(...beide: readonly Werte[]): Werte {
  const ms = (werte: Werte) => bergungMs(werte) ?? Number.POSITIVE_INFINITY;
  const [ende = {}] = beide.filter(istBeendet).sort((a, b) => ms(a) - ms(b));
  return Object.fromEntries(Object.entries(ende).filter(([name]) => ENDE.includes(name)));
}

/** Of a detail that both have changed the later one counts, and the other stays on record. */
function verdraengt(basis: Werte, frueher: Werte, spaeter: Werte): Aenderung[] {
  const [vorher, alte, neue] = [angaben(basis), angaben(frueher), angaben(spaeter)];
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
  const { mobAkte } = werte;
  const notiz = tafel(tafel(mobAkte)['notiz']);
  const nachtraege = alleNachtraege(null, notiz['nachtraege'], [nachtrag]);
  return { ...werte, mobAkte: { ...tafel(mobAkte), notiz: { ...notiz, nachtraege } } } as Werte;
}

/** What one of them lacks it has not deleted: it may be sealed there, and what is cleared is empty. */
function tafeln(regeln: Regeln): Regel {
  return (basis, frueher, spaeter) => {
    const vorher = tafel(basis);
    const [alte, neue] = [frueher, spaeter].map((werte) => ({ ...vorher, ...tafel(werte) }));
    const felder = Object.keys({ ...alte, ...neue }).map((name) => {
      const regel = regeln[name] ?? ((_, __, wert) => wert);
      return [name, dreiWege(vorher[name], alte?.[name], neue?.[name], regel)];
    });
    return Object.fromEntries(felder);
  };
}

function dreiWege(basis: unknown, frueher: unknown, spaeter: unknown, regel: Regel): unknown {
  const [b, f, s] = [basis, frueher, spaeter].map(kanonisch);
  if (s === b) return frueher;
  return f === b || f === s ? spaeter : regel(basis, frueher, spaeter);
}

function beideTexte(_: unknown, frueher: unknown, spaeter: unknown): unknown {
  const [alt, neu] = [alsText(frueher), alsText(spaeter)];
  if (neu.includes(alt)) return spaeter;
  return alt.includes(neu) ? frueher : `${alt}\n${neu}`;
}

/** The first tap on an item counts. */
function ersteHaken(_: unknown, frueher: unknown, spaeter: unknown): unknown {
  const [alte, neue] = [tafel(frueher), tafel(spaeter)];
  const ms = (wert: unknown) => (istZahl(wert) ? wert : Number.POSITIVE_INFINITY);
  return Object.fromEntries(
    Object.keys({ ...alte, ...neue }).map((key) => {
      return [key, ms(neue[key]) < ms(alte[key]) ? neue[key] : (alte[key] ?? neue[key])];
    }),
  );
}

/** One that both have shows where the person was last set on the map. */
function alleSichtungen(_: unknown, frueher: unknown, spaeter: unknown): unknown {
  const gesetzt = (eine: unknown) => (eine as Partial<Sichtung>).person?.ms ?? 0;
  return alleNachMs(frueher, spaeter, (a, b) => (gesetzt(a) > gesetzt(b) ? a : b));
}

function alleNachtraege(_: unknown, frueher: unknown, spaeter: unknown): unknown {
  return alleNachMs(frueher, spaeter, (a, b) => ({
    ...(a as object),
    aenderungen: verschiedene([a, b].flatMap((einer) => alsListe(tafel(einer)['aenderungen']))),
  }));
}

function alleNachMs(
  frueher: unknown,
  spaeter: unknown,
  beide: (a: unknown, b: unknown) => unknown,
): unknown[] {
  const jeZeit = new Map<number, unknown>();
  for (const einer of [...alsListe(frueher), ...alsListe(spaeter)].filter(istTafel)) {
    const ms = Number(einer['ms']);
    jeZeit.set(ms, jeZeit.has(ms) ? beide(jeZeit.get(ms), einer) : einer);
  }
  return [...jeZeit].sort(([a], [b]) => a - b).map(([, einer]) => einer);
}

/** The newest entry that all of these go back to. */
function gemeinsamerStand(
  eintraege: readonly Fallentrag[],
  enden: readonly Fallentrag[],
): Fallentrag | null {
  const nachId = new Map(eintraege.map((eintrag) => [eintrag.id, eintrag]));
  const herkunft = enden.map((ende) => {
    const ids = new Set([ende.id]);
    // A set goes on with what is added while it is walked through.
    for (const id of ids) for (const vor of vorgaengerVon(nachId.get(id))) ids.add(vor);
    return ids;
  });
  return neuester(eintraege.filter(({ id }) => herkunft.every((ids) => ids.has(id))));
}

function vorgaengerVon(eintrag: Fallentrag | undefined): string[] {
  return eintrag ? vorgaenger(eintrag) : [];
}

function vorgaenger({ korrekturZu, vereint: ids = [] }: Fallentrag): string[] {
  return [korrekturZu, ...ids].filter((id) => typeof id === 'string');
}

function nachEntstehung(a: Fallentrag, b: Fallentrag): number {
  return vergleicheTexte(a.erstelltAm, b.erstelltAm) || a.nr - b.nr;
}

function istBeendet(werte: Werte): boolean {
  return Boolean(werte['endeStatus']) && !laeuft(werte);
}

function istVerschlossen(eintrag: Fallentrag): boolean {
  return Boolean(Reflect.get(eintrag, 'geheim'));
}

function verschiedene(werte: readonly unknown[]): unknown[] {
  return [...new Map(werte.map((wert) => [kanonisch(wert), wert])).values()];
}

function tafel(wert: unknown): Record<string, unknown> {
  return istTafel(wert) ? wert : {};
}
