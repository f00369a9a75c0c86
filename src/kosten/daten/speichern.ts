/*
 * Writes cost posts in two steps: first everything is checked and the records are collected, then
 * they are saved or deleted in a single call, so that a refusal leaves nothing behind. Creating,
 * changing, hiding and deleting each wait in the common queue for costs, since a check relies on
 * lists and states that another write could alter. A change never overwrites the old values but
 * adds an entry to the post's history. Refusals come back as messages by field, not as exceptions.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import type { Loescheintrag, Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import {
  neuerVerlaufEintrag,
  unterschiedeFelder,
  type VerlaufEintrag,
} from '../../kern/regeln/verlauf.ts';
import { nurText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import { besuchsfahrzeug } from '../../orte/regeln/besuch/werte.ts';
import type { Besuch } from '../../orte/regeln/saetze.ts';
import { felderAlle } from '../regeln/kosten/felder.ts';
import { istUnterwegs } from '../regeln/kosten/tabellen.ts';
import { KOSTENSCHLANGE, type Posten, postenSaetze } from '../regeln/posten.ts';
import { falscheGruppe, mitBleibendem } from '../regeln/postenPruefen.ts';
import { type Geaendert, sichtbarkeitSetzen } from './ausblenden.ts';

/**
 * What the shared code for hiding needs to know about this table.
 */
const POSTEN = {
  tabelle: 'kosten',
  typ: 'kosten',
  nichtGefunden: 'Dieser Posten wurde nicht gefunden.',
} as const;
const NICHT_GEFUNDEN = { allgemein: POSTEN.nichtGefunden };

/** Creates, changes, hides and deletes cost posts. */
const postenSpeichernDaten = abschnitt({
  /** `vorgangId` hangs the amount on a workshop case, `besuchId` on a visit; both for good. */
  kostenAnlegen(fahrzeugId: string, roh?: Rohwerte | null): Promise<Ergebnis<{ id: string }>> {
    // Check and write stay in one turn of the queue. Otherwise two posts that both name a new kind
    // "Fähre" could each find it missing and create it twice.
    return nacheinander(KOSTENSCHLANGE, async () => {
      const posten = await this.kostenVorbereiten(fahrzeugId, roh);
      if (!posten.ok) return posten;
      await this.speicher.mehrereSpeichern(posten.schreiben);
      return { ok: true, id: posten.id };
    });
  },

  /** A new post for a caller who writes it with records of its own, holding `KOSTENSCHLANGE`. */
  kostenVorbereiten(fahrzeugId: string, roh?: Rohwerte | null): Promise<Vorbereitet> {
    // Takes no queue and saves nothing itself: the records come back in `schreiben`, and the id is
    // already fixed.
    return vorbereiten(this, fahrzeugId, roh ?? {});
  },

  /** With `gezeigt`, the entry that a form started from, only what differs from it is changed. */
  kostenAendern(id: string, roh?: Rohwerte | null, gezeigt?: VerlaufEintrag): Promise<Geaendert> {
    return allein(id, () => aendern(this, id, roh ?? {}, gezeigt));
  },

  kostenAusblenden(id: string, ausblenden: boolean): Promise<Geaendert> {
    // Waiting here lets a deletion that began earlier finish, so that no entry is added to a post
    // that is being removed.
    return nacheinander(KOSTENSCHLANGE, async () => {
      const vorbei = await this.nurLesbar('kosten', id);
      return vorbei ? absage(vorbei) : sichtbarkeitSetzen(this, POSTEN, id, ausblenden);
    });
  },

  /** Leaves no trace of the post, its history, its receipts and their files. */
  kostenLoeschen(id: string): Promise<Ergebnis<{ belege: number }>> {
    // The queues are nested in a fixed order: costs, the post's history, references. Code that
    // holds several of them has to keep this order, or two tasks could wait for each other for
    // good.
    return allein(id, () => nacheinander(VERWEISSCHLANGE, () => loeschen(this, id)));
  },
});

type PostenSpeichernDaten = typeof postenSpeichernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends PostenSpeichernDaten {}
}

type Vorbereitet = Ergebnis<{ id: string; schreiben: Schreibeintrag[] }>;

async function vorbereiten(daten: Daten, fahrzeugId: string, roh: Rohwerte): Promise<Vorbereitet> {
  // An empty text from a form counts as no case, and likewise below as no visit.
  const vorgangId = nurText(roh['vorgangId']) || null;
  const besuchId = nurText(roh['besuchId']) || null;
  // Kept rather than returned at once, so that the messages about other fields can be shown
  // together with it.
  const gruppenfehler = falscheGruppe(roh);
  // Before the check, so that box and rate are those of the visit's activity.
  const besuch = besuchId && !gruppenfehler ? await besuchVon(daten, fahrzeugId, besuchId) : null;
  // The visit is spread last, so its place and activity win over those in the input. Without a
  // visit this adds nothing.
  const geprueft = await daten.kostenVollstaendig({ ...roh, ...besuch }, roh['gruppe']);
  if (!geprueft.ok) return absage({ ...geprueft.fehler, ...gruppenfehler });
  // With a wrong group the vehicle is not even read.
  const fehlt = gruppenfehler ?? (await fahrzeugPruefen(daten, fahrzeugId, geprueft.werte));
  if (fehlt) return absage(fehlt);
  // Told only now, so that faults in the fields themselves are reported first.
  if (besuchId && !besuch) {
    return absage({ besuchId: 'Diesen Besuch gibt es an diesem Fahrzeug nicht.' });
  }
  const { fehler, vorgang } = await daten.pruefeKostenVerweise(
    fahrzeugId,
    geprueft.werte,
    vorgangId,
  );
  if (fehler) return absage(fehler);
  // A component named in the input wins over that of the case. With a case on the motor and no
  // component given, the post goes to the motor; with neither it stays null.
  const komponenteId = geprueft.werte['komponenteId'] ?? vorgang?.komponenteId ?? null;
  const saetze = postenSaetze(
    { datenraumId: daten.datenraumId, fahrzeugId, erstelltAm: daten.jetzt() },
    { ...geprueft.werte, komponenteId, vorgangId, besuchId },
  );
  // The post itself is the first of its records. New kinds and payment means travel along, to be
  // written in the same call.
  return { ok: true, id: saetze[0].objekt.id, schreiben: [...geprueft.schreiben, ...saetze] };
}

/** The money of a trip is counted when the borrowed vehicle is back. */
async function fahrzeugPruefen(daten: Daten, id: string, { aktivitaetId }: Werte) {
  // Without an activity the vehicle has to pass the full check for costs; with one it is enough
  // that it exists.
  if (!aktivitaetId) return daten.pruefeObjekt(id, null, { kosten: true });
  const fahrzeug = await daten.speicher.holen('fahrzeuge', id);
  return fahrzeug ? null : { allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' };
}

/** Place and activity of a recorded visit of the vehicle. */
async function besuchVon(daten: Daten, fahrzeugId: string, id: string): Promise<Rohwerte | null> {
  const besuch = await daten.mitVerlaufLaden<Besuch>('besuche', id);
  if (!besuch) return null;
  const { aktivitaetId } = besuch.objekt;
  const aktivitaet = await daten.mitVerlaufLaden('aktivitaeten', aktivitaetId);
  // An unknown visit, one of another vehicle and one that did not take place all give null, and
  // the caller has one message for them.
  if (besuchsfahrzeug(besuch.objekt, aktivitaet) !== fahrzeugId) return null;
  const { status, ortId } = besuch.aktuell.werte;
  return status === 'besucht' ? { ortId, aktivitaetId } : null;
}

/**
 * Works with three states: `alt` is stored now, `vorher` is what the form showed, and `eingabe` is
 * what the user wants. If the form showed 80, someone else has since saved 90 and the user alters
 * only the name, the 90 stays.
 */
async function aendern(
  daten: Daten,
  id: string,
  roh: Rohwerte,
  gezeigt?: VerlaufEintrag,
): Promise<Geaendert> {
  // Read inside the queue, so that a second change builds on the entry of the first.
  const geladen = await daten.mitVerlaufLaden<Posten>('kosten', id);
  if (!geladen || geladen.objekt.datenraumId !== daten.datenraumId) return absage(NICHT_GEFUNDEN);
  const { objekt, aktuell } = geladen;
  const alt = aktuell.werte;
  const vorbei = await daten.nurLesbar('kosten', id);
  if (vorbei) return absage(vorbei);
  // Without a shown entry the stored values take its place, and each difference from them counts
  // as a change.
  const vorher = gezeigt?.werte ?? alt;
  // The group is taken from the stored post, so input cannot move a post to another group.
  // `vorher` goes along so that an unchanged foreign amount can keep its euros.
  const geprueft = await daten.kostenVollstaendig(
    mitBleibendem(roh, vorher),
    alt['gruppe'],
    vorher,
  );
  if (!geprueft.ok) return geprueft;
  const { vorgangId = null, besuchId = null, ortText = null } = vorher;
  // A borrower tells the place of a repair, for which the form has no field.
  const ort = istUnterwegs(alt['gruppe']) ? null : { ortText };
  // The order matters: checked values replace the shown ones, and the links to case and visit come
  // after them, so that input can neither loosen nor replace them.
  const eingabe = { ...vorher, ...geprueft.werte, vorgangId, besuchId, ...ort };
  const werte = aenderungenUeberlegen(alt, vorher, eingabe, ZUSAMMEN.kosten);
  // A reference that stays is not judged again: its activity may have moved to another vehicle.
  const { fehler } = await daten.pruefeKostenVerweise(objekt.fahrzeugId, werte);
  // Only messages about references that this change has altered count.
  const neueFehler = Object.entries(fehler ?? {}).filter(([key]) => !bleibt(key, alt, werte));
  if (neueFehler.length > 0) return absage(Object.fromEntries(neueFehler));
  // Compared with the stored state, not the shown one. Without a difference the history gets no
  // entry, and the answer is still a success.
  const geaendert = unterschiedeFelder(felderAlle(), alt, werte).length > 0;
  if (geaendert) {
    // The new entry continues the count and names the one it follows: after entry 1 comes entry 2
    // with the id of entry 1.
    const eintrag = neuerVerlaufEintrag(
      'kosten',
      id,
      aktuell.nr + 1,
      werte,
      aktuell.id,
      daten.jetzt(),
    );
    await daten.speicher.mehrereSpeichern([
      ...geprueft.schreiben,
      { tabelle: 'verlaeufe', objekt: eintrag },
    ]);
  }
  return { ok: true, id, geaendert };
}

/** A day stays only together with its activity. */
function bleibt(key: string, alt: Werte, neu: Werte): boolean {
  // If a post moves to another activity but keeps its day, the day is judged again, because it
  // belongs to the old activity. An unchanged place is left alone. The inner call asks about the
  // activity, so it goes no deeper.
  return alt[key] === neu[key] && (key !== 'abschnittId' || bleibt('aktivitaetId', alt, neu));
}

/**
 * Collects all that hangs on the post before anything is removed, since receipts are found by the
 * post's id, and their history and files by the receipts.
 */
async function loeschen(daten: Daten, id: string): Promise<Ergebnis<{ belege: number }>> {
  const { speicher } = daten;
  const posten = await speicher.holen('kosten', id);
  if (!posten || posten.datenraumId !== daten.datenraumId) return absage(NICHT_GEFUNDEN);
  const vorbei = await daten.nurLesbar('kosten', id);
  if (vorbei) return absage(vorbei);
  const belege = await speicher.wo('dokumente', 'kostenId', id);
  const [verlauf, belegverlauf, dateien] = await Promise.all([
    daten.verlaeufeVon([posten], 'kosten'),
    daten.verlaeufeVon(belege, 'dokument'),
    speicher.woEines(
      'dateien',
      'dokumentId',
      belege.map((beleg) => beleg.id),
    ),
  ]);
  // One call for everything, so that no receipt or file is left without its post.
  await speicher.mehrereLoeschen([
    ...aus('kosten', [posten]),
    ...aus('dokumente', belege),
    ...aus('verlaeufe', [...verlauf, ...belegverlauf]),
    ...aus('dateien', dateien),
  ]);
  return { ok: true, belege: belege.length };
}

function aus(tabelle: Tabelle, saetze: readonly Satz[]): Loescheintrag[] {
  return saetze.map(({ id }) => ({ tabelle, id }));
}

/**
 * Runs a task alone among all cost writes and also among those that wait for the history of this
 * post.
 */
function allein<T>(id: string, aufgabe: () => Promise<T>): Promise<T> {
  return nacheinander(KOSTENSCHLANGE, () => nacheinander(`verlauf-${id}`, aufgabe));
}
