// Settings documents whose entries travel one by one, as parts. The pages know only the whole document.
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import {
  ABGLEICH,
  notizId,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { anfaengeVon, verbleibVon } from '../../../kern/regeln/dokumente.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { laeufeVereinen } from '../../../zaehler/regeln/laeufeVereinen.ts';
import type { Laufdokument } from '../../../zaehler/regeln/lauf.ts';
import { kanonisch } from '../../regeln/abgleich.ts';
import {
  dokumentVon,
  type Ganzes,
  type Gemeinsam,
  inhaltVon,
  istStimmig,
  istTeil,
  mitTeilen,
  TEIL,
  type Teil,
  teilabdruck,
  teilanfang,
  teileVon,
} from '../../regeln/dokumentteile.ts';
import type { Lauf } from './lauf.ts';
import { schreiben } from './stand.ts';
import { geschriebeneDokumente } from './umschau.ts';

type Mittel = Pick<Lauf, 'tuer' | 'halt' | 'teile'>;

/** What the devices had in common last, for each document. */
const GEMEINSAM = `${ABGLEICH}gemeinsam:`;
/** So many entries are written at a time. */
const SCHRITT = 500;
/** A part that has been written here and not yet laid into its document. */
const OFFEN = `${ABGLEICH}teil:`;
/** Exists once all documents have been taken apart. */
const BEGONNEN = `${ABGLEICH}zerlegt`;

/** Something of a document has come from elsewhere, or can be read at last. */
export function teilMerken({ teile }: Lauf, tabelle: string, id: string): void {
  if (tabelle === 'einstellungen' && istTeil(id)) teile.add(id);
}

/** Written together with the part: a run that breaks off then loses nothing. */
export function teilNotieren(tabelle: string, id: string): Schreibeintrag[] {
  if (tabelle !== 'einstellungen' || !istTeil(id)) return [];
  return [schreibeintrag('einstellungen', { id: OFFEN + id })];
}

/** What has changed in a document becomes parts, and what has come as parts is laid into it. */
export async function dokumenteAngleichen(lauf: Mittel): Promise<void> {
  const { tuer } = lauf;
  const notizen = new Map((await geschriebeneDokumente(lauf)).map((n) => [n.satz, n.marke]));
  const erstesMal = !(await tuer.einstellungLesen(BEGONNEN));
  const offene = await tuer.speicher.woBeginnt('einstellungen', 'id', OFFEN);
  const gekommene = [...new Set([...lauf.teile, ...offene.map((o) => o.id.slice(OFFEN.length))])];
  const namen = new Set([
    ...notizen.keys(),
    ...gekommene.map(dokumentVon),
    ...(erstesMal ? await alleNamen(lauf) : []),
  ]);
  for (const name of namen) {
    if (verbleibVon(name) !== 'teile') continue;
    lauf.halt.throwIfAborted();
    await tuer.speicher.vortritt();
    const teile = gekommene.filter((id) => dokumentVon(id) === name);
    // In between a tap that changes the document has its turn.
    while (await nacheinander(name, () => angleichen(lauf, name, teile))) {
      await tuer.speicher.vortritt();
    }
    const marke = notizen.get(name);
    if (!marke) continue;
    const id = notizId('einstellungen', name);
    await schreiben(lauf, [
      { solange: [{ id, marke }], auftraege: [{ tabelle: 'einstellungen', id }] },
    ]);
  }
  for (const id of gekommene) lauf.teile.delete(id);
  if (offene.length > 0) {
    await tuer.speicher.mehrereLoeschen(offene.map(({ id }) => ({ tabelle: 'einstellungen', id })));
  }
  if (erstesMal) await tuer.einstellungSchreiben({ id: BEGONNEN });
  if (namen.has('fahrzeugarten')) await tuer.fahrzeugartenUebernehmen();
}

/** Tells whether there is more to write than one step should. */
async function angleichen(
  { tuer, halt }: Mittel,
  name: string,
  gekommene: string[],
): Promise<boolean> {
  halt.throwIfAborted();
  const { speicher } = tuer;
  const [gespeichert, stand] = await Promise.all([
    speicher.holen('einstellungen', name),
    speicher.holen('einstellungen', GEMEINSAM + name),
  ]);
  const dokument = (gespeichert ?? { id: name }) as Ganzes;
  const alles = !stand || Boolean(stand['offen']);
  const gemeinsam = (istTafel(stand?.['teile']) ? stand['teile'] : {}) as Gemeinsam;
  const hier = new Map(teileVon(dokument, gemeinsam).map((teil) => [teil.id, teil]));
  // Before the first time, and after a restore, any part may be news.
  const teile = alles
    ? await speicher.woBeginnt('einstellungen', 'id', teilanfang(name))
    : await speicher.woEines('einstellungen', 'id', gekommene);
  const dort = new Map(teile.map((teil) => [teil.id, teil as unknown as Teil]));
  const gelesen = (id: string) => alles || gekommene.includes(id);

  const neu: Record<string, Gemeinsam[string]> = { ...gemeinsam };
  const [schreibe, loesche] = [[] as Teil[], [] as string[]];
  const andere = new Map<string, Teil | null>();
  let offen = false;
  for (const id of new Set([
    ...hier.keys(),
    ...Object.keys(gemeinsam),
    ...gekommene,
    ...dort.keys(),
  ])) {
    const [hiesiger, gelesener] = [hier.get(id), dort.get(id)];
    const zuletzt = gemeinsam[id]?.[0];
    const jetzt = hiesiger && teilabdruck(hiesiger);
    // Sent by a device that could not seal it: whoever has what is in it gives it to the others.
    const leer = gelesener && !inhaltVon(gelesener) && !('geheim' in gelesener);
    const dortiger = leer && jetzt !== zuletzt ? undefined : gelesener;
    // Closed to this device, or no part that could have been made here.
    if (dortiger && !(istStimmig(dortiger) && inhaltVon(dortiger))) continue;
    const anders = gelesen(id) ? dortiger && teilabdruck(dortiger) : zuletzt;
    const gleich = jetzt === anders;
    // A change beats a deletion, and of two changes the one at the service counts.
    const hierGeaendert = jetzt !== zuletzt && (anders === zuletzt || !anders);
    const gilt = gleich || hierGeaendert ? hiesiger : dortiger;
    if (!gleich && hierGeaendert && schreibe.length + loesche.length >= SCHRITT) {
      offen = true;
      continue;
    }
    if (gilt) neu[id] = [teilabdruck(gilt), gilt.stelle];
    else delete neu[id];
    if (gleich) continue;
    if (!hierGeaendert) andere.set(id, gilt ?? null);
    else if (hiesiger) schreibe.push(hiesiger);
    else loesche.push(id);
  }
  if (loesche.length > 0) {
    await speicher.mehrereLoeschen(loesche.map((id) => ({ tabelle: 'einstellungen', id })));
  }
  const ganzes = andere.size > 0 ? [stimmig(mitTeilen(dokument, andere, gemeinsam))] : [];
  const eintraege = [...schreibe, ...ganzes, { id: GEMEINSAM + name, teile: neu, offen }];
  if (stand && !alles && kanonisch(neu) === kanonisch(gemeinsam)) return false;
  await speicher.mehrereSpeichern(
    eintraege.map((eintrag) => schreibeintrag('einstellungen', eintrag as unknown as Dokument)),
  );
  return offen;
}

function stimmig(dokument: Ganzes): Ganzes {
  if (dokument.id !== 'motorlaeufe') return dokument;
  return laeufeVereinen(dokument as unknown as Laufdokument) as unknown as Ganzes;
}

/** Also of documents of which there are only parts yet. */
async function alleNamen({ tuer }: Mittel): Promise<string[]> {
  const anfaenge = anfaengeVon('teile').flatMap((anfang) => [anfang, TEIL + anfang]);
  const gelesen = anfaenge.map((anfang) => tuer.speicher.woBeginnt('einstellungen', 'id', anfang));
  return (await Promise.all(gelesen)).flat().map(({ id }) => (istTeil(id) ? dokumentVon(id) : id));
}
