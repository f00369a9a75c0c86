// Settings documents whose entries travel one by one, as parts. The pages know only the whole document.
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import {
  ABGLEICH,
  GESICHTET,
  notizId,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import { anfaengeVon, verbleibVon } from '../../../kern/regeln/dokumente.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import { FASSUNG } from '../../../kern/regeln/programm/fassung.ts';
import type { Dokument, Satz } from '../../../kern/regeln/saetze.ts';
import { alsTafel } from '../../../kern/regeln/werte.ts';
import { laeufeVereinen } from '../../../zaehler/regeln/laeufeVereinen.ts';
import type { Laufdokument } from '../../../zaehler/regeln/lauf.ts';
import { kanonisch } from '../../regeln/abgleich.ts';
import {
  dokumentVon,
  type Ganzes,
  type Gemeinsam,
  istTeil,
  mitTeilen,
  TEIL,
  type Teil,
  teilanfang,
} from '../../regeln/dokumentteile.ts';
import { teileVergleichen } from '../../regeln/teilvergleich.ts';
import { konfliktMerken } from './konflikte.ts';
import type { Lauf } from './lauf.ts';
import { type Blick, neueNotiz, schreiben } from './stand.ts';
import { anStelleVon } from './teile.ts';
import { geschriebeneDokumente } from './umschau.ts';

type Mittel = Pick<Lauf, 'tuer' | 'halt'> & Partial<Pick<Lauf, 'zahlen'>>;

/** What the devices had in common last, for each document. */
const GEMEINSAM = `${ABGLEICH}gemeinsam:`;
/** So many entries are written at a time. */
const SCHRITT = 500;
/** A part that has been written here and not yet laid into its document. */
const OFFEN = `${ABGLEICH}teil:`;

interface Teilnotiz extends Dokument {
  readonly marke?: string;
  /** The part from which its document goes on, since that knows none of the later ones. */
  readonly teil?: Satz | null;
}

/** Written together with the part that takes the place of `satz`: a run that breaks off then loses nothing. */
export async function teilNotieren(
  { tuer }: Pick<Lauf, 'tuer'>,
  { tabelle, id, satz }: Pick<Blick, 'tabelle' | 'id' | 'satz'>,
): Promise<Schreibeintrag[]> {
  if (tabelle !== 'einstellungen' || !istTeil(id)) return [];
  const bisherige = (await tuer.speicher.holen('einstellungen', OFFEN + id)) as Teilnotiz | null;
  const notiz: Teilnotiz = {
    id: OFFEN + id,
    marke: neueId('ma'),
    teil: bisherige ? (bisherige.teil ?? null) : satz,
  };
  return [schreibeintrag('einstellungen', notiz)];
}

/** What has changed in a document becomes parts, and what has come as parts is laid into it. */
export async function dokumenteAngleichen(lauf: Mittel): Promise<void> {
  const { tuer } = lauf;
  const notizen = new Map((await geschriebeneDokumente(lauf)).map((n) => [n.satz, n.marke]));
  const erstesMal = (await tuer.einstellungLesen(GESICHTET))?.['fassung'] !== FASSUNG;
  const teilnotizen = await offeneTeilnotizen(lauf);
  const vorige = new Map(teilnotizen.map(({ id, teil }) => [teilVon(id), teil ?? {}]));
  const gekommene = gruppiere(vorige.keys(), dokumentVon);
  const namen = new Set([
    ...notizen.keys(),
    ...gekommene.keys(),
    ...(erstesMal ? await alleNamen(lauf) : []),
  ]);
  for (const name of namen) {
    if (verbleibVon(name) !== 'teile') continue;
    lauf.halt.throwIfAborted();
    await tuer.speicher.vortritt();
    // In between a tap that changes the document has its turn.
    while (
      await nacheinander(name, () => angleichen(lauf, name, gekommene.get(name) ?? [], vorige))
    ) {
      await tuer.speicher.vortritt();
    }
    const marke = notizen.get(name);
    if (!marke) continue;
    const id = notizId('einstellungen', name);
    await schreiben(lauf, [
      { solange: [{ id, marke }], auftraege: [{ tabelle: 'einstellungen', id }] },
    ]);
  }
  await schreiben(
    lauf,
    teilnotizen.map(({ id, marke }) => ({
      solange: marke ? [{ id, marke }] : [],
      auftraege: [{ tabelle: 'einstellungen', id }],
    })),
  );
  if (erstesMal) {
    await ganzeNotieren(lauf);
    await tuer.einstellungSchreiben({ id: GESICHTET, fassung: FASSUNG });
  }
  if (namen.has('fahrzeugarten')) await tuer.fahrzeugartenUebernehmen();
}

/** Tells whether there is more to write than one step should. */
async function angleichen(
  lauf: Mittel,
  name: string,
  gekommene: readonly string[],
  vorige: ReadonlyMap<string, Partial<Teil>>,
): Promise<boolean> {
  const { speicher } = lauf.tuer;
  lauf.halt.throwIfAborted();
  const [gespeichert, stand] = await Promise.all([
    speicher.holen('einstellungen', name),
    speicher.holen('einstellungen', GEMEINSAM + name),
  ]);
  const dokument = (gespeichert ?? { id: name }) as Ganzes;
  const bisher = alsTafel(stand?.['teile']) as Gemeinsam;
  // Before the first time, and after a restore, any part may be news.
  const alles = !stand || Boolean(stand['offen']);
  const teile = alles
    ? await speicher.woBeginnt('einstellungen', 'id', teilanfang(name))
    : await speicher.woEines('einstellungen', 'id', gekommene);
  const { loeschen, einlegen, verdraengte, gemeinsam, offen, ...neue } = teileVergleichen(
    dokument,
    teile as unknown as Teil[],
    bisher,
    (id) => alles || gekommene.includes(id),
    vorige,
    SCHRITT,
  );
  if (loeschen.length > 0) {
    await speicher.mehrereLoeschen(loeschen.map((id) => ({ tabelle: 'einstellungen', id })));
  }
  if (!alles && kanonisch(gemeinsam) === kanonisch(bisher)) return false;
  const ganzes = einlegen.size > 0 ? [stimmig(mitTeilen(dokument, einlegen, bisher))] : [];
  const eintraege = [
    ...(await inFolge(lauf, neue.schreiben)),
    ...ganzes,
    { id: GEMEINSAM + name, teile: gemeinsam, offen },
  ];
  const konflikte = verdraengte.flatMap((satz) =>
    konfliktMerken(lauf, { tabelle: 'einstellungen', id: satz.id, satz }),
  );
  await speicher.mehrereSpeichern([
    ...eintraege.map((eintrag) => schreibeintrag('einstellungen', eintrag as unknown as Dokument)),
    ...konflikte,
  ]);
  if (lauf.zahlen) lauf.zahlen.konflikte += konflikte.length;
  return offen;
}

/** Parts that were made of the document follow those in whose place they are written. */
async function inFolge({ tuer }: Mittel, neue: readonly Teil[]): Promise<readonly Teil[]> {
  const gemachte = neue.filter((teil) => 'verdeckt' in teil && !teil.notiz);
  if (gemachte.length === 0) return neue;
  const ids = gemachte.map(({ id }) => id);
  const bisherige = await tuer.speicher.woEines('einstellungen', 'id', ids);
  return neue.map((teil) => {
    const bisheriger = bisherige.find(({ id }) => id === teil.id);
    return gemachte.includes(teil) ? anStelleVon(teil, bisheriger) : teil;
  });
}

/** Parts of a document that this version doesn't know wait for one that does. */
async function offeneTeilnotizen({ tuer }: Mittel): Promise<readonly Teilnotiz[]> {
  const notizen = await tuer.speicher.woBeginnt('einstellungen', 'id', OFFEN);
  return (notizen as unknown as readonly Teilnotiz[]).filter(
    ({ id }) => verbleibVon(dokumentVon(teilVon(id))) === 'teile',
  );
}

function teilVon(notiz: string): string {
  return notiz.slice(OFFEN.length);
}

function stimmig(dokument: Ganzes): Ganzes {
  if (dokument.id !== 'motorlaeufe') return dokument;
  return laeufeVereinen(dokument as unknown as Laufdokument) as unknown as Ganzes;
}

/**
 * The documents that travel whole. Another version may have taken them for some that stay here, and left
 * no note.
 */
async function ganzeNotieren(lauf: Mittel): Promise<void> {
  const { speicher } = lauf.tuer;
  const anfaenge = anfaengeVon('geraete').filter((anfang) => anfang !== TEIL);
  const gelesen = anfaenge.map((anfang) => speicher.woBeginnt('einstellungen', 'id', anfang));
  const notizen = (await Promise.all(gelesen))
    .flat()
    .map(({ id }) => neueNotiz({ tabelle: 'einstellungen', id }));
  await schreiben(
    lauf,
    notizen.map((notiz) => ({
      solange: [{ id: notiz.id, marke: null }],
      auftraege: [schreibeintrag('einstellungen', notiz)],
    })),
  );
}

/** Also of documents of which there are only parts yet. */
async function alleNamen({ tuer }: Mittel): Promise<string[]> {
  const anfaenge = anfaengeVon('teile').flatMap((anfang) => [anfang, TEIL + anfang]);
  const gelesen = anfaenge.map((anfang) => tuer.speicher.woBeginnt('einstellungen', 'id', anfang));
  return (await Promise.all(gelesen)).flat().map(({ id }) => (istTeil(id) ? dokumentVon(id) : id));
}
