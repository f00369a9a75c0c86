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
  inhaltVon,
  istTeil,
  mitTeilen,
  TEIL,
  type Teil,
  teilanfang,
} from '../../regeln/dokumentteile.ts';
import { teileVergleichen } from '../../regeln/teilvergleich.ts';
import { konfliktMerken } from './konflikte.ts';
import type { Lauf } from './lauf.ts';
import { dortigeMerken, neueNotiz, schreiben } from './stand.ts';
import { geschriebeneDokumente } from './umschau.ts';

type Mittel = Pick<Lauf, 'tuer' | 'halt'> & Partial<Pick<Lauf, 'zahlen'>>;

/** What the devices had in common last, for each document. */
const GEMEINSAM = `${ABGLEICH}gemeinsam:`;
/** So many entries are written at a time. */
const SCHRITT = 500;
/** A part that has been written here and not yet laid into its document. */
const OFFEN = `${ABGLEICH}teil:`;

/**
 * Written together with the part: a run that breaks off then loses nothing. The document still goes back
 * to the version that the part had so far.
 */
export function teilNotieren(
  tabelle: string,
  id: string,
  bisheriger: Satz | null = null,
): Schreibeintrag[] {
  if (tabelle !== 'einstellungen' || !istTeil(id)) return [];
  const vorher = bisheriger ? inhaltVon(bisheriger)?.wert : undefined;
  return [
    schreibeintrag('einstellungen', { id: OFFEN + id, ...(vorher !== undefined && { vorher }) }),
  ];
}

/** What has changed in a document becomes parts, and what has come as parts is laid into it. */
export async function dokumenteAngleichen(lauf: Mittel): Promise<void> {
  const { tuer } = lauf;
  const notizen = new Map((await geschriebeneDokumente(lauf)).map((n) => [n.satz, n.marke]));
  const erstesMal = (await tuer.einstellungLesen(GESICHTET))?.['fassung'] !== FASSUNG;
  // Parts of a document that this version doesn't know wait for one that does.
  const vorige = new Map(
    (await tuer.speicher.woBeginnt('einstellungen', 'id', OFFEN))
      .map(({ id, vorher }) => [id.slice(OFFEN.length), vorher] as const)
      .filter(([teil]) => verbleibVon(dokumentVon(teil)) === 'teile'),
  );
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
  if (vorige.size > 0) {
    await tuer.speicher.mehrereLoeschen(
      [...vorige.keys()].map((teil) => ({ tabelle: 'einstellungen', id: OFFEN + teil })),
    );
  }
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
  vorige: ReadonlyMap<string, unknown>,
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
    ...neue.schreiben,
    ...ganzes,
    { id: GEMEINSAM + name, teile: gemeinsam, offen },
  ];
  const konflikte = verdraengte.flatMap((satz) =>
    konfliktMerken(lauf, { tabelle: 'einstellungen', id: satz.id, satz }),
  );
  await speicher.mehrereSpeichern([
    ...eintraege.map((eintrag) => schreibeintrag('einstellungen', eintrag as unknown as Dokument)),
    ...(await dortigeMerken(
      lauf,
      neue.schreiben.map(({ id }) => id),
    )),
    ...konflikte,
  ]);
  if (lauf.zahlen) lauf.zahlen.konflikte += konflikte.length;
  return offen;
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
