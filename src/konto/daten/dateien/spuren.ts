// The tracks of each activity travel as one sealed package. Devices that record the same trip merge
// what the others have, and send a merge only where their own part is missing from it: merging depends
// on the order and thins out, so they would never come to rest. Each package therefore names those
// that have gone into it.
import {
  ABGLEICH,
  GPS_NOTIZ,
  NOTIZKOPF,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { FASSUNG } from '../../../kern/regeln/programm/fassung.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { alsListe, alsTafel, istTafel, textOderNull } from '../../../kern/regeln/werte.ts';
import { inStapeln } from '../abgleich/umschau.ts';
import type { Dateilauf } from './lauf.ts';
import { listeLesen } from './liste.ts';
import { dazumischen, GPS_ARTEN, gpsId, type Paket, paketAus } from './paket.ts';
import { ausgepackt, herunter, hinauf, verpackt } from './transport.ts';

const TABELLE = 'gpsdaten';
const SPURSTAND = `${ABGLEICH}spur:`;
const SPUREN_GANZ = `${ABGLEICH}spuren`;

/** More devices than an account has, with all that each sends while another is away for a while. */
const MAX_VORGAENGER = 50;

/** The package of an activity as it was exchanged last. */
interface Spurstand {
  readonly h: string | null;
  /** The stamp that the service gave it. */
  readonly am: string | null;
  /** The stamps of the packages that have gone into it before. */
  readonly auf: readonly string[];
  /** The version that could not read all of it. The next one reads it anew. */
  readonly halbgelesen: string | null;
}

interface Fremdpaket {
  readonly docs: Readonly<Record<string, unknown>>;
  /** Kinds of recordings that only a later version knows: they go on as they came. */
  readonly unbekannte: Readonly<Record<string, unknown>>;
  /** As above; an older version does not tell. */
  readonly auf: readonly string[] | undefined;
}

export async function spurenAbgleichen(lauf: Dateilauf): Promise<void> {
  const { tuer } = lauf;
  await tuer.gpsVorAbgleich?.().catch(() => {});
  const [geschriebene, kopf, ganz] = await Promise.all([
    tuer.speicher.woBeginnt('einstellungen', 'id', GPS_NOTIZ),
    tuer.einstellungLesen(NOTIZKOPF),
    tuer.einstellungLesen(SPUREN_GANZ),
  ]);
  const alleNotiert = Boolean(kopf && ganz?.['marke'] === kopf['marke']);
  const ids = new Set(
    alleNotiert
      ? geschriebene.map((notiz) => String(notiz['satz']).replace(/^gps[a-z]+-/, ''))
      : (await tuer.speicher.alle('aktivitaeten')).map(({ id }) => id),
  );
  // The files may have taken minutes, and another device has sent its last stretch meanwhile.
  const dort = [...(await listeLesen(tuer, `${TABELLE}/`))].filter(([key]) =>
    key.startsWith(`${TABELLE}/`),
  );
  const amVon = new Map(dort.map(([key, { am }]) => [key.slice(TABELLE.length + 1), am]));
  const staende = await spurstaende(lauf, [...new Set([...ids, ...amVon.keys()])]);
  for (const [id, stand] of staende) {
    const am = amVon.get(id);
    if (ids.has(id) || (am !== undefined && (am !== stand.am || jetztLesbar(stand)))) {
      await eine(lauf, id, stand, am);
    }
  }
  if (!alleNotiert && lauf.wort && kopf && lauf.zahlen.fehler === 0) {
    await tuer.einstellungSchreiben({ id: SPUREN_GANZ, marke: kopf['marke'] });
  }
}

async function eine(
  lauf: Dateilauf,
  id: string,
  stand: Spurstand,
  am: string | null | undefined,
): Promise<void> {
  const { tuer, wort, zahlen } = lauf;
  await tuer.speicher.vortritt();
  lauf.halt.throwIfAborted();
  const notizen = await notizenVon(lauf, id);
  const hier = await paketAus(tuer, id);
  const hinaus = hier !== null && hier.h !== stand.h;
  const ganz = !stand.halbgelesen || !(hinaus || jetztLesbar(stand));
  const herein = am !== undefined && (am === null ? !hier : am !== stand.am || !ganz);
  if (!hinaus && !herein) return merken(lauf, id, stand, notizen);
  if (!wort) {
    zahlen.spurOhneWort++;
    return;
  }
  if (!herein) return senden(lauf, id, hier, { auf: vorgaenger(stand) }, notizen);
  const fremd = await fremdpaket(lauf, id);
  if (!fremd) return;
  await dazumischen(tuer, id, fremd.docs);
  const notizenDanach = await notizenVon(lauf, id);
  const zusammen = await paketAus(tuer, id);
  await tuer.gpsNeuHorcher?.(id).catch(() => {});
  const { unbekannte } = fremd;
  const kennt =
    fremd.auf === undefined || [null, am].includes(stand.am) || fremd.auf.includes(stand.am ?? '');
  const auf = vorgaenger(stand, fremd.auf);
  if (hier && (hinaus || !kennt)) {
    zahlen.spurGemischt = (zahlen.spurGemischt ?? 0) + 1;
    return senden(lauf, id, zusammen, { auf: vorgaenger({ am, auf }), unbekannte }, notizenDanach);
  }
  zahlen.spurRunter++;
  const halbgelesen = halbgelesenVon(unbekannte);
  await merken(lauf, id, { h: zusammen?.h ?? null, am, auf, halbgelesen }, notizenDanach);
}

function halbgelesenVon(unbekannte: object): string | null {
  return Object.keys(unbekannte).length > 0 ? FASSUNG : null;
}

function jetztLesbar({ halbgelesen }: Spurstand): boolean {
  return halbgelesen !== null && halbgelesen !== FASSUNG;
}

/** Stamps of one activity only ever rise, so the latest are the first in the order of their texts. */
function vorgaenger(
  { am, auf }: Pick<Spurstand, 'am' | 'auf'>,
  weitere: readonly string[] = [],
): string[] {
  const alle = new Set([...(am ? [am] : []), ...auf, ...weitere]);
  return [...alle].sort().reverse().slice(0, MAX_VORGAENGER);
}

async function senden(
  lauf: Dateilauf,
  id: string,
  paket: Paket | null,
  { auf, unbekannte = {} }: Pick<Spurstand, 'auf'> & Partial<Fremdpaket>,
  notizen: readonly Dokument[],
): Promise<void> {
  if (!paket) return;
  const { stand, docs, h } = paket;
  const inhalt = new Blob([JSON.stringify({ stand, auf, docs: { ...unbekannte, ...docs } })]);
  const verschlossen = await verpackt(lauf, { art: 'gps', id }, inhalt);
  if (!verschlossen) return;
  lauf.melden('GPS-Spur hochladen …');
  const antwort = await hinauf(lauf, TABELLE, id, verschlossen, true);
  if (!antwort) return;
  lauf.zahlen.spurHoch++;
  const halbgelesen = halbgelesenVon(unbekannte);
  await merken(lauf, id, { h, am: textOderNull(antwort['am']), auf, halbgelesen }, notizen);
}

async function fremdpaket(lauf: Dateilauf, id: string): Promise<Fremdpaket | null> {
  lauf.melden('GPS-Spur holen …');
  const geholt = await herunter(lauf, TABELLE, id);
  const inhalt = geholt && (await ausgepackt(lauf, geholt.bytes));
  const gelesen: unknown = inhalt && JSON.parse(await inhalt.text());
  if (!istTafel(gelesen)) return null;
  const { auf } = gelesen;
  const docs = alsTafel(gelesen['docs']);
  const bekannt = (art: string) => (GPS_ARTEN as readonly string[]).includes(art);
  return {
    docs,
    unbekannte: Object.fromEntries(Object.entries(docs).filter(([art]) => !bekannt(art))),
    auf: auf === undefined ? undefined : stempel(Array.isArray(auf) ? auf : [auf]),
  };
}

function stempel(liste: readonly unknown[]): string[] {
  return liste.filter((einer) => typeof einer === 'string');
}

/** What was recorded since keeps its note. */
async function merken(
  { tuer, halt }: Dateilauf,
  id: string,
  stand: Spurstand,
  notizen: readonly Dokument[],
): Promise<void> {
  halt.throwIfAborted();
  await tuer.speicher.abgleichSchreiben([
    { auftraege: [schreibeintrag('einstellungen', { ...stand, id: SPURSTAND + id })] },
    ...notizen.map((notiz) => ({
      solange: [{ id: notiz.id, marke: String(notiz['marke']) }],
      auftraege: [{ tabelle: 'einstellungen', id: notiz.id } as const],
    })),
  ]);
}

function notizenVon({ tuer }: Dateilauf, id: string): Promise<Dokument[]> {
  const ids = GPS_ARTEN.map((art) => GPS_NOTIZ + gpsId(art, id));
  return tuer.speicher.woEines('einstellungen', 'id', ids);
}

async function spurstaende(
  { tuer }: Dateilauf,
  ids: readonly string[],
): Promise<Map<string, Spurstand>> {
  const neu: Spurstand = { h: null, am: null, auf: [], halbgelesen: null };
  const staende = new Map(ids.map((id) => [id, neu]));
  for await (const stapel of inStapeln({ tuer }, ids)) {
    const gelesen = await tuer.speicher.woEines(
      'einstellungen',
      'id',
      stapel.map((id) => SPURSTAND + id),
    );
    for (const { id, h, am, auf, halbgelesen } of gelesen) {
      staende.set(id.slice(SPURSTAND.length), {
        h: textOderNull(h),
        am: textOderNull(am),
        auf: stempel(alsListe(auf)),
        halbgelesen: textOderNull(halbgelesen),
      });
    }
  }
  return staende;
}
