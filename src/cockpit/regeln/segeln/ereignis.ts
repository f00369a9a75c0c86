/** What an event does to the sails. Whoever tells of them asks here, so that all tell the same. */
import { gemerkt } from '../../../kern/regeln/gemerkt.ts';
import { alsListe, textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { zusammenstellung } from '../../../logbuch/regeln/baukasten/zusammenstellung.ts';
import { ereignisZeit, geschehenMs, heisst } from '../../../logbuch/regeln/logbuch/index.ts';
import type {
  Ereignisart,
  EreignisartWerte,
  Ereignisstand,
} from '../../../logbuch/regeln/saetze.ts';
import { type Segelwirkung, segelWirkung } from './manoever.ts';

export interface Segelereignis {
  readonly ms: number;
  readonly wirkung: string;
  readonly segelIds: readonly string[];
  readonly reffstufe?: string | null;
  /** Without a name it means a gennaker, and no other sail. */
  readonly gennaker?: boolean;
  /** Its kind is for a sail that is up already. */
  readonly stehendes?: boolean;
}

export interface Segelzustand {
  readonly zustand: Segelwirkung;
  /** Since when it is up, reefed or not. */
  readonly seitMs: number | null;
  readonly reffstufe: string | null;
  /** Without the time since `seitMs`. */
  readonly stunden: number;
}

/** By the identifier of the sail; one that no event means is absent. */
export type Segelstand = Readonly<Record<string, Segelzustand>>;

/** In place of an identifier: a sail, or a gennaker, that was set and nobody has said which. */
export const UNGENANNTE = ['segel', 'gennaker'] as const;
const [UNGENANNT, UNGENANNTER_GENNAKER] = UNGENANNTE;

export const GANZ_OFFEN = 'ganz offen';

/** A sail has left the boat. Of the others that tells nothing. */
export const AUSGEBAUT = 'ausgebaut';

export function nenntGennaker(name: string): boolean {
  return /gennaker|spinnaker/i.test(name);
}

export function wirkungDerArt(art: EreignisartWerte): Segelwirkung | null {
  return segelWirkung(zusammenstellung(art)) ?? wirkungNachName(art.bezeichnung);
}

/**
 * What is kept with an event that gets this kind, so that no later change of the kind makes it another.
 * The only sail needs no name, and stays the one that was meant when the boat has more of them. Where the
 * kind turns out to be wrong, so does what followed from it.
 */
export function segelangaben(
  art: EreignisartWerte,
  liste: readonly { readonly id: string; readonly name: string }[],
  bisher: Werte,
): Werte {
  const wirkung = wirkungDerArt(art);
  const gennaker = nenntGennaker(art.bezeichnung);
  const genannte = alsListe(bisher['segelIds']).map(String);
  const vermutet = genannte.length === 1 && genannte[0] === bisher['segelVermutet'];
  const ohne = vermutet && { segelIds: null, segelNamen: null, segelVermutet: null };
  if (!wirkung) return { ...(bisher['segelWirkung'] && { segelWirkung: null }), ...ohne };
  const segelIds = vermutet ? [] : genannte;
  const [segel, ...weitere] = gennaker ? liste.filter(({ name }) => nenntGennaker(name)) : liste;
  const ungenannt = segelIds.length === 0 && !nimmtAlle({ wirkung, segelIds, gennaker });
  const ungefragt = bisher['reffstufe'] && !zusammenstellung(art).fragen.includes('reffstufe');
  return {
    segelWirkung: wirkung,
    ...ohne,
    ...(ungenannt && segel && !weitere.length && einziges(segel)),
    ...(ungefragt && { reffstufe: null }),
  };
}

/** Entries of earlier versions carry no effect of their own, and have that of their kind. */
export function segelereignisAus(
  { objekt, aktuell: { werte } }: Ereignisstand,
  arten: readonly Ereignisart[],
): Segelereignis | null {
  const art = segelarten(arten).get(werte.artId);
  const wirkung = textOderNull(werte['segelWirkung']) ?? art?.wirkung;
  if (!wirkung) return null;
  const ms = geschehenMs({ ...werte, erstelltAm: objekt.erstelltAm }, ereignisZeit(werte));
  if (ms === null) return null;
  const reffstufe = textOderNull(werte['reffstufe']);
  // A sail that is shaken out only in part stays reefed.
  const teilweise = wirkung === 'gesetzt' && reffstufe && reffstufe !== GANZ_OFFEN;
  return {
    ms,
    wirkung: teilweise ? 'gerefft' : wirkung,
    segelIds: alsListe(werte['segelIds']).map(String),
    reffstufe,
    ...(art?.gennaker && { gennaker: true }),
    ...(art?.stehendes && { stehendes: true }),
  };
}

/** The sails after an event. */
export function segelNach(stand: Segelstand, ereignis: Segelereignis): Segelstand {
  const danach = (ids: readonly string[], was: Segelereignis) =>
    Object.fromEntries(ids.map((id) => [id, zustandNach(stand[id], was)]));
  return {
    ...stand,
    ...danach(gemeinteSegel(stand, ereignis), ereignis),
    ...danach(nunGenannte(stand, ereignis), { ...ereignis, wirkung: 'geborgen' }),
  };
}

export function unterSegel(stand: Segelstand): boolean {
  return Object.values(stand).some(istOben);
}

/** Whether the event decides the state of this sail, whatever was before. */
export function entscheidet(ereignis: Segelereignis, id: string): boolean {
  return ereignis.segelIds.includes(id) || nimmtAlle(ereignis);
}

/** With the time that the sail has been up until then. */
export function stundenBis(segel: Segelzustand | null | undefined, ms: number): number {
  return (segel?.stunden ?? 0) + Math.max(0, ms - (segel?.seitMs ?? ms)) / STUNDE_MS;
}

/** By the identifier of the kind. */
const segelarten = gemerkt(
  (arten: readonly Ereignisart[]) =>
    new Map(
      arten.map(({ objekt, aktuell: { werte } }) => [
        objekt.id,
        {
          wirkung: wirkungDerArt(werte),
          gennaker: nenntGennaker(werte.bezeichnung),
          stehendes: /ausreff|hals/i.test(werte.bezeichnung),
        },
      ]),
    ),
);

function gemeinteSegel(stand: Segelstand, ereignis: Segelereignis): readonly string[] {
  const { segelIds, gennaker } = ereignis;
  if (nimmtAlle(ereignis)) return Object.keys(stand);
  if (segelIds.length > 0) return segelIds;
  const ungenannt = gennaker ? UNGENANNTER_GENNAKER : UNGENANNT;
  // Who reefs a sail and does not say which has set no other one with that.
  const eines = meintStehendes(ereignis) && unterSegel(stand) && !istOben(stand[ungenannt]);
  return eines ? [] : [ungenannt];
}

/** Who strikes or reefs a sail that nobody has set by its name has meant the one without a name. */
function nunGenannte(stand: Segelstand, ereignis: Segelereignis): readonly string[] {
  const { wirkung, segelIds, gennaker } = ereignis;
  const stehtSchon = wirkung === 'geborgen' || meintStehendes(ereignis);
  if (!stehtSchon || segelIds.every((id) => istOben(stand[id]))) return [];
  return UNGENANNTE.filter((id) => stand[id] && (id === UNGENANNT || gennaker));
}

function meintStehendes({ wirkung, reffstufe, stehendes }: Segelereignis): boolean {
  return wirkung === 'gerefft' || reffstufe === GANZ_OFFEN || stehendes === true;
}

function istOben(segel: Segelzustand | undefined): boolean {
  return segel !== undefined && segel.zustand !== 'geborgen';
}

function nimmtAlle({ wirkung, segelIds, gennaker }: Omit<Segelereignis, 'ms'>): boolean {
  return wirkung === 'geborgen' && segelIds.length === 0 && !gennaker;
}

function zustandNach(bisher: Segelzustand | undefined, ereignis: Segelereignis): Segelzustand {
  const { ms, wirkung, reffstufe = null } = ereignis;
  if (wirkung === 'geborgen' || wirkung === AUSGEBAUT) {
    return { zustand: 'geborgen', seitMs: null, reffstufe: null, stunden: stundenBis(bisher, ms) };
  }
  const gerefft = wirkung === 'gerefft';
  return {
    zustand: gerefft ? 'gerefft' : 'gesetzt',
    seitMs: bisher?.seitMs ?? ms,
    reffstufe: gerefft ? reffstufe : null,
    stunden: bisher?.stunden ?? 0,
  };
}

function einziges({ id, name }: { readonly id: string; readonly name: string }): Werte {
  return { segelIds: [id], segelNamen: name, segelVermutet: id };
}

/** Other lists of proposals create these two kinds bare. */
function wirkungNachName(name: string): Segelwirkung | null {
  if (heisst(name, 'Segel setzen')) return 'gesetzt';
  return heisst(name, 'Segel bergen') ? 'geborgen' : null;
}
