// Law 11: an entry that was written without sight of all private values is marked before it leaves, and
// the first device that knows them all puts them in.
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { Eintrag } from '../../../kern/regeln/verlauf.ts';
import { alsListe, ohneFelder } from '../../../kern/regeln/werte.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { erneuert, type Verlaufstabelle } from '../../regeln/vereint/index.ts';
import { dokumenteAngleichen } from './dokumente.ts';
import type { Lauf } from './lauf.ts';
import {
  type Blick,
  blicken,
  istZustand,
  notizLassen,
  type Satzstand,
  type Schluessel,
  schreiben,
  staendeLesen,
  verschlossenerBlock,
  wartende,
  wieGelesen,
} from './stand.ts';
import { geschriebene, inStapeln, notizenVerlangen } from './umschau.ts';
import { objektMerken } from './verlaeufe.ts';

type Tabelle = Abgleich.Abgleichstabelle;
type Nenner = Pick<Lauf, 'tuer' | 'halt' | 'key'>;

/** Before anything is opened, or it could no longer be told what the user saw. */
export async function lueckenNennen(lauf: Nenner): Promise<void> {
  const neue = (await geschriebene(lauf)).filter(({ tabelle }) => istEintrag(tabelle));
  // What follows a named one has to be named as well, in whatever order they are read.
  while (await einmalNennen(lauf, neue)) lauf.halt.throwIfAborted();
}

/**
 * Forgets how each record stands at the service. Only its notes tell that an entry is new, or a document
 * newer than its parts, so what waits is named and taken apart before. What is written from now on is noted.
 */
export async function vergessen(lauf: Nenner): Promise<void> {
  await dokumenteAngleichen(lauf);
  await lueckenNennen(lauf);
  await lauf.tuer.speicher.abgleichVergessen();
  await notizenVerlangen(lauf);
}

async function einmalNennen(lauf: Nenner, neue: readonly Schluessel[]): Promise<boolean> {
  let genannt = false;
  for await (const stapel of inStapeln(lauf, neue)) {
    const blicke = await blicken(lauf, stapel);
    const schritte = blicke.map(async (blick) => {
      const { satz, stand, tabelle } = blick;
      const id: unknown = satz && !stand && Reflect.get(satz, 'korrekturZu');
      if (typeof id !== 'string' || !satz || !Abgleich.istVollstaendig(satz)) return [];
      const vorher: Satz | null = await lauf.tuer.speicher.holen(tabelle, id);
      if (!vorher || (await istGanz(lauf, tabelle, vorher))) return [];
      const benannt = schreibeintrag(tabelle, Abgleich.mitLuecke(tabelle, satz, vorher) as never);
      return [{ solange: [wieGelesen(blick)], auftraege: [benannt] }];
    });
    const geschrieben = await schreiben(lauf, (await Promise.all(schritte)).flat());
    if (geschrieben.some(Boolean)) genannt = true;
  }
  return genannt;
}

/**
 * The private part of some entries is about to become known. What their user has written after them
 * since the run began is still without it.
 */
export async function folgendeNennen(lauf: Lauf, blicke: readonly Blick[]): Promise<void> {
  const verdeckte = blicke.filter(({ satz }) => satz && !Abgleich.istVollstaendig(satz));
  if (verdeckte.length === 0) return;
  const vorige = new Set(verdeckte.map(({ id }) => id));
  const neue = (await geschriebene(lauf)).filter(({ tabelle }) => istEintrag(tabelle));
  const saetze = (await blicken(lauf, neue)).filter(({ satz }) =>
    vorige.has(String(satz && Reflect.get(satz, 'korrekturZu'))),
  );
  if (saetze.length > 0) await lueckenNennen(lauf);
}

export async function lueckenSchliessen(lauf: Lauf): Promise<void> {
  const offene = await wartende(lauf, ['luecke']);
  if (offene.length === 0) return;
  // What the user has written after one of them since the run began is still without its values.
  await lueckenNennen(lauf);
  const blicke = await blicken(lauf, offene);
  // One may follow another, so the earliest come first.
  blicke.sort((a, b) => Number(nrVon(a.satz)) - Number(nrVon(b.satz)));
  for (const blick of blicke) {
    const { satz, tabelle } = blick;
    // One whose gap is closed already only waits to be sent: all that it holds stands.
    if (!satz || !(Abgleich.lueckeVon(satz) || Abgleich.istUnversiegelt(satz))) continue;
    const neu = await gefuellt(lauf, tabelle, satz);
    // Who wrote it or the one before it may seal that only later, or never: till then it is shown.
    const endgueltig = Abgleich.istVollstaendig(neu);
    if (!endgueltig && Abgleich.kanonisch(neu) === Abgleich.kanonisch(satz)) continue;
    const auftraege = [
      schreibeintrag(tabelle, neu as never),
      ...(endgueltig ? notizLassen(blick) : []),
    ];
    await schreiben(lauf, [{ solange: [wieGelesen(blick)], auftraege }]);
    objektMerken(lauf, tabelle, neu);
    if (endgueltig) lauf.nochmal = true;
  }
}

/** With what its author could not see, and without a mark once all of that is known. */
async function gefuellt(lauf: Lauf, tabelle: Tabelle, satz: Satz): Promise<Satz> {
  if (istVereint(satz)) return ausQuellen(lauf, tabelle, satz);
  const vorher = await vorigerEintrag(lauf, tabelle, satz);
  if (!vorher) return satz;
  const endgueltig =
    Abgleich.lueckeVon(satz)?.id === vorher.id &&
    !Abgleich.istUnversiegelt(satz) &&
    (await istGanz(lauf, tabelle, vorher));
  return endgueltig
    ? Abgleich.geschlossen(tabelle, satz, vorher)
    : Abgleich.mitUngesehenem(tabelle, satz, vorher);
}

/** What lays several entries together knows no more and no less than all of them. */
async function ausQuellen(lauf: Lauf, tabelle: Tabelle, satz: Satz): Promise<Satz> {
  const eintraege = (await eintraegeNeben(lauf, tabelle, satz)) as unknown as readonly Eintrag[];
  const neu = erneuert(tabelle as Verlaufstabelle, eintraege, satz as unknown as Eintrag) ?? satz;
  const ohneMarke = ohneFelder(neu, new Set([Abgleich.LUECKE]));
  return (await istGanz(lauf, tabelle, ohneMarke)) ? ohneMarke : neu;
}

/**
 * Law 11: an entry as this device holds it, together with the version that it has so far. What its
 * author could not see is laid in from the entry before it.
 */
export async function eintragLesen(
  lauf: Lauf,
  tabelle: Tabelle,
  eintrag: Satz,
  eigener: Satz | null,
  stand: Satzstand | null,
): Promise<Satz> {
  if (!(tabelle in Abgleich.NUMMERN_TABELLEN)) return eintrag;
  if (!istZustand(tabelle, eintrag)) {
    return eigener ? Abgleich.eintragErgaenzt(tabelle, eintrag, eigener) : eintrag;
  }
  const getippt = eigener && !stand?.o && Abgleich.istGetippt(eigener);
  const gelesen = getippt ? Abgleich.mitGetipptem(tabelle, eintrag, eigener) : eintrag;
  if (verschlossenerBlock(gelesen)) return gelesen;
  if (istVereint(gelesen)) {
    return eigener ? Abgleich.eintragErgaenzt(tabelle, gelesen, eigener) : gelesen;
  }
  if (!Abgleich.istVollstaendig(gelesen)) {
    const vorher = await vorigerEintrag(lauf, tabelle, gelesen);
    return vorher ? Abgleich.mitUngesehenem(tabelle, gelesen, vorher) : gelesen;
  }
  return eigener ? gelesen : mitUngesendetem(lauf, tabelle, gelesen);
}

/**
 * A borrower's device never sees the private values, and older versions of the application did not
 * mark what they wrote without them.
 */
async function mitUngesendetem(lauf: Lauf, tabelle: Tabelle, eintrag: Satz): Promise<Satz> {
  const vomLeiher = Boolean(Reflect.get(eintrag, 'gast'));
  if (!vomLeiher && !lauf.ungesendetes) return eintrag;
  // One that was made beside them took nothing away.
  const vorher = (await eintraegeNeben(lauf, tabelle, eintrag)).find(
    ({ id }) => id === Reflect.get(eintrag, 'korrekturZu'),
  );
  if (!vorher || !Abgleich.hatPrivates(tabelle, vorher)) return eintrag;
  const [stand] = await staendeLesen(lauf, [{ tabelle, id: vorher.id }]);
  return stand?.o && !vomLeiher ? eintrag : Abgleich.eintragErgaenzt(tabelle, eintrag, vorher);
}

/** The entry that this one follows, or the newest before it while that one is not here yet. */
async function vorigerEintrag(
  lauf: Lauf,
  tabelle: Tabelle,
  eintrag: Satz,
): Promise<Satz | undefined> {
  const nr = (satz: Satz) => Number(Reflect.get(satz, 'nr'));
  const alle = await eintraegeNeben(lauf, tabelle, eintrag);
  const genannter = Abgleich.lueckeVon(eintrag)?.id;
  return (
    alle.find(({ id }) => id === genannter) ??
    alle.filter((satz) => nr(satz) < nr(eintrag)).sort((a, b) => nr(b) - nr(a))[0]
  );
}

/** All entries of the same object. */
function eintraegeNeben({ tuer }: Lauf, tabelle: Tabelle, eintrag: Satz): Promise<readonly Satz[]> {
  const feld = Abgleich.NUMMERN_TABELLEN[tabelle as 'verlaeufe'];
  return tuer.speicher.woEines(tabelle as 'verlaeufe', feld, [String(Reflect.get(eintrag, feld))]);
}

function istVereint(satz: Satz): boolean {
  return Array.isArray(Reflect.get(satz, 'vereint'));
}

function nrVon(satz: Satz | null): unknown {
  return satz && Reflect.get(satz, 'nr');
}

/** What lays several entries together is whole when all of them are, and all that they lay together. */
async function istGanz({ tuer }: Nenner, tabelle: Tabelle, satz: Satz): Promise<boolean> {
  const gesehen = new Set<string>();
  for (let saetze: readonly Satz[] = [satz]; saetze.length > 0; ) {
    if (!saetze.every(Abgleich.istVollstaendig)) return false;
    const quellen = saetze
      .flatMap((einer) => alsListe(Reflect.get(einer, 'vereint')))
      .filter((id) => typeof id === 'string' && !gesehen.has(id)) as string[];
    for (const id of quellen) gesehen.add(id);
    saetze = quellen.length > 0 ? await tuer.speicher.woEines(tabelle, 'id', quellen) : [];
  }
  return true;
}

/** Readings are no states: none follows another. */
function istEintrag(tabelle: Tabelle): boolean {
  return tabelle in Abgleich.NUMMERN_TABELLEN && tabelle !== 'zaehlerstaende';
}
