import type { Fahrzeug } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { nachNr } from '../../../kern/regeln/verlauf.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import { ZAEHLERSCHLANGE, type Zaehlerstand } from '../../../zaehler/regeln/staende.ts';
import type { Zaehler } from '../../../zaehler/regeln/zaehler.ts';
import { ausDerLeihe, NICHT_IM_VERLEIH } from '../../regeln/leihzeit.ts';
import {
  istOffen,
  nachAntwort,
  offeneStaende,
  type Rueckstand,
  type Standantworten,
  standantworten,
  startZu,
  wiederOffen,
} from '../../regeln/rueckgabe/staende.ts';
import { stabilJson } from '../../regeln/stabilJson.ts';
import { type Buchzeile, RUECK_DOK } from './buch.ts';
import { laeufeAnpassen, umziehen } from './zaehlerwechsel.ts';

const STAENDE_PAKET = 100;

/**
 * Sends the first open readings of one vehicle, and gives how many the owner has taken. Only the service
 * decides which of them belong to a lending: the owner may have prolonged it while this device was away.
 */
export async function staendeEines(
  tuer: Daten,
  halt: AbortSignal,
  fahrzeug: Fahrzeug,
): Promise<number> {
  const { zaehler, offene } = await tuer.inEinemZug(() => wartende(tuer, fahrzeug));
  const antworten = await antwortenAuf(tuer, fahrzeug, offene.slice(0, STAENDE_PAKET));
  const beantwortete = offene.filter(({ id }) => antworten.has(id));
  const gefragte = zaehler.filter(({ id }) =>
    beantwortete.some(({ zaehlerId }) => zaehlerId === id),
  );
  if (gefragte.length === 0) return 0;
  // The user may have read the counter or stopped the engine while the answer was on its way.
  await nacheinander(ZAEHLERSCHLANGE, async () => {
    halt.throwIfAborted();
    for (const einer of gefragte) await uebernehmen(tuer, fahrzeug, einer, antworten);
  });
  return [...antworten.values()].filter(({ ok }) => ok).length;
}

/**
 * Who comes home late runs the engine after the end, and asks for some more days only then: the hours that
 * were refused until now may belong to the lending that begins with this one.
 */
export async function wiederAnbieten(tuer: Daten, fahrzeugId: string): Promise<void> {
  await nacheinander(ZAEHLERSCHLANGE, async () => {
    const [fahrzeug, zaehler, { laeufe }] = await Promise.all([
      tuer.speicher.holen('fahrzeuge', fahrzeugId),
      tuer.speicher.wo('zaehler', 'fahrzeugId', fahrzeugId),
      tuer.laufDokument(),
    ]);
    if (!fahrzeug) return;
    const ids = zaehler.map(({ id }) => id);
    const staende = await tuer.speicher.gehalten('zaehlerstaende', ids);
    const gehoertDazu = (stand: Zaehlerstand) =>
      stand.nichtWeil === NICHT_IM_VERLEIH &&
      ausDerLeihe(fahrzeug, startZu(stand, laeufe) ?? stand.erstelltAm);
    const neue = zaehler.flatMap((einer) => wiederOffen(vonZaehler(staende, einer), gehoertDazu));
    if (neue.length === 0) return;
    await tuer.speicher.mehrereSpeichern(
      neue.map((stand) => schreibeintrag('zaehlerstaende', stand)),
    );
  });
}

/** None as long as the service doesn't answer, or a counter that it names is missing here. */
async function antwortenAuf(
  tuer: Daten,
  fahrzeug: Fahrzeug,
  staende: readonly Rueckstand[],
): Promise<Standantworten> {
  if (staende.length === 0) return new Map();
  const freigabe = fahrzeug.geliehen?.freigabeId ?? '';
  const antwort = await tuer.dienstRufen('POST', '/geteilt/staende', {
    freigabe,
    // Only the device knows which day it was there.
    staende: staende.map((stand) => ({
      ...{ ...stand, tag: lokalesDatum(stand.erstelltAm) },
      ...(stand.start && { startTag: lokalesDatum(stand.start) }),
    })),
  });
  const gelesen = antwort.ok ? standantworten(antwort.json['staende']) : null;
  return (gelesen && (await mitZaehlern(tuer, fahrzeug, staende, gelesen))) ?? new Map();
}

async function wartende(
  tuer: Daten,
  fahrzeug: Fahrzeug,
): Promise<{ zaehler: Zaehler[]; offene: Rueckstand[] }> {
  const zaehler = await beimBesitzer(tuer, fahrzeug);
  const ids = zaehler.map(({ id }) => id);
  const staende = await tuer.speicher.gehalten('zaehlerstaende', ids);
  // Of the owner's readings there are thousands, and mostly none is open.
  const mitOffenen = new Set(staende.filter(istOffen).map(({ zaehlerId }) => zaehlerId));
  const { laeufe } = mitOffenen.size > 0 ? await tuer.laufDokument() : { laeufe: [] };
  const offene = zaehler
    .filter(({ id }) => mitOffenen.has(id))
    .flatMap((einer) => offeneStaende(einer, vonZaehler(staende, einer), laeufe));
  return { zaehler, offene };
}

/** The counters that the owner has, or can have: on his parts and on those that reached him. */
async function beimBesitzer(tuer: Daten, { id }: Fahrzeug): Promise<Zaehler[]> {
  const [zaehler, komponenten, buecher] = await Promise.all([
    tuer.speicher.wo('zaehler', 'fahrzeugId', id),
    tuer.speicher.gehalten('komponenten', [id]),
    tuer.speicher.woBeginnt('einstellungen', 'id', RUECK_DOK),
  ]);
  const zeilen = buecher.flatMap(({ gesendet }) =>
    istTafel(gesendet) ? (Object.values(gesendet) as Buchzeile[]) : [],
  );
  const dort = new Set([
    ...komponenten.filter(({ vomBesitzer }) => vomBesitzer).map((teil) => teil.id),
    ...zeilen.filter(({ t }) => t === 'komponenten').map(({ o }) => o),
  ]);
  return zaehler.filter(({ komponenteId, art }) =>
    komponenteId ? dort.has(komponenteId) : art === 'strecke',
  );
}

/**
 * The owner may have set a reading into a counter of his own. That has to be here before it takes the
 * place of the borrower's; after the end of the lending it can't come, and the borrower keeps his.
 */
async function mitZaehlern(
  tuer: Daten,
  { id, geliehen }: Fahrzeug,
  offene: readonly Rueckstand[],
  antworten: Standantworten,
): Promise<Standantworten | null> {
  const ids = [...antworten.values()].flatMap((antwort) => (antwort.ok ? antwort.zaehlerId : []));
  const fehlt = async () => {
    const da = new Set((await tuer.speicher.woEines('zaehler', 'id', ids)).map((z) => z.id));
    return ids.some((zaehlerId) => !da.has(zaehlerId));
  };
  if (!(await fehlt())) return antworten;
  const freigabe = geliehen?.freigabeId ?? '';
  const geteilt = await tuer.geteiltLaden(freigabe);
  if (!geteilt.ok && !geteilt.beendet) return null;
  if (geteilt.ok) await tuer.leihInhaltUebernehmen(id, freigabe, geteilt.roh);
  if (!(await fehlt())) return antworten;
  const eigener = new Map(offene.map((stand) => [stand.id, stand.zaehlerId]));
  return new Map(
    [...antworten].map(([standId, antwort]) => [
      standId,
      antwort.ok ? { ...antwort, zaehlerId: eigener.get(standId) ?? antwort.zaehlerId } : antwort,
    ]),
  );
}

/** The counter's readings as the owner has them now, with all that refers to them, in one write. */
async function uebernehmen(
  tuer: Daten,
  fahrzeug: Fahrzeug,
  zaehler: Zaehler,
  antworten: Standantworten,
): Promise<void> {
  const { speicher } = tuer;
  const alte = vonZaehler(await speicher.wo('zaehlerstaende', 'zaehlerId', zaehler.id), zaehler);
  const neue = nachAntwort(alte, antworten, fahrzeug.geliehen?.freigabeId ?? '');
  const staende = neue.filter((stand, i) => stabilJson(stand) !== stabilJson(alte[i]));
  if (staende.length === 0) return;
  const wechsel = { zaehler, zaehlerId: neue[0]?.zaehlerId ?? zaehler.id, alte, neue };
  const umzug = wechsel.zaehlerId === zaehler.id ? null : await umziehen(tuer, wechsel);
  await speicher.mehrereSpeichern([
    ...staende.map((stand) => schreibeintrag('zaehlerstaende', stand)),
    ...(await laeufeAnpassen(tuer, wechsel)),
    ...(umzug?.schreiben ?? []),
  ]);
  if (!umzug) return;
  await speicher.mehrereLoeschen(umzug.loeschen);
  // Only the next alignment brings what else the owner has of this counter.
  delete tuer.leihSyncAm;
}

function vonZaehler(staende: readonly Zaehlerstand[], { id }: Zaehler): Zaehlerstand[] {
  return staende.filter(({ zaehlerId }) => zaehlerId === id).sort(nachNr);
}
