/*
 * Gathers what the form of an event offers for choice: tanks, operations, substances, consumers,
 * places and sails. The composition of the kind decides which lists are read, and the result is
 * one object that the form holds as long as it is open. For sails of unknown state,
 * `segelNachtragen` later fills in that same object and the labels on screen.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { type Segelangebot, segelFragen } from '../../../cockpit/regeln/segeln/fragen.ts';
import { istBekannt, istManoever } from '../../../cockpit/regeln/segeln/index.ts';
import { optLabel, optWert } from '../../../kern/regeln/feld.ts';
import { textSetzen } from '../../../kern/seiten/h.ts';
import { daten, wurzel } from '../../../kern/seiten/zustand.ts';
import { bewirkt, fragt, zusammenstellungVon } from '../../regeln/baukasten/ablauf.ts';
import type { EreignisGeladen } from '../../regeln/geladen.ts';

/** An event, what its kind asks, and all that the questions offer to choose from. */
export type Angebot = Awaited<ReturnType<typeof angebotLesen>>;

/** Reads only what the kind's questions need. */
export async function angebotLesen(geladen: EreignisGeladen, aktivitaet: AktivitaetGeladen) {
  const z = zusammenstellungVon(geladen);
  const fahrzeugId = aktivitaet.fahrzeug.id;
  // One asked question out of `fragen` is enough to read. Otherwise the list is empty without a
  // call, and `Promise.all` takes the plain array as it is.
  const wenn = <T>(fragen: string[], lesen: () => Promise<readonly T[]>) =>
    fragen.some((frage) => fragt({ z }, frage)) ? lesen() : [];
  const { aktivitaetId, abschnittId } = geladen.ereignis;
  const vorbelegung = fragt({ z }, 'zielOrt')
    ? await daten().ablegenVorbelegung(aktivitaetId, abschnittId)
    : null;
  // Names and readings are matched by position, so a new entry has to go to the same place in both
  // lists.
  const [kette, tanks, vorgaenge, stoffe, verbraucher, orte, angemeldet, segel] = await Promise.all(
    [
      daten().versorgungKette(fahrzeugId),
      wenn(['tank'], () => daten().tankAuswahl(fahrzeugId)),
      wenn(['vorgang'], () => daten().vorgangAuswahl(fahrzeugId)),
      wenn(['stoff'], () => daten().stoffeListe()),
      wenn(['verbraucher'], () => daten().verbraucherAuswahl(fahrzeugId)),
      wenn(['zielOrt'], () => daten().orteListe()),
      daten().istAngemeldet(),
      istManoever(z) ? segelangebot(fahrzeugId) : null,
    ],
  );
  const einschaltbare = bewirkt({ z }, 'verbraucherEin') ? verbraucher : [];
  const kontexte = await Promise.all(
    einschaltbare.map(({ id }) => daten().verbraucherEinschaltenKontext(id)),
  );
  // Consumers without a usable context drop out here, so this list can be shorter than
  // `verbraucher` and must be matched by identifier, not by index.
  const einschalten = kontexte.filter((kontext) => kontext.ok);
  return {
    geladen,
    fahrzeugId,
    z,
    kette,
    tanks,
    vorgaenge,
    stoffe,
    verbraucher,
    orte,
    tagesziel: vorbelegung?.zielOrtId,
    einschalten,
    angemeldet,
    segel,
    segelfragen: segel && segelFragen(z, geladen, segel),
  };
}

/** A sail that only the older logbooks know gets its state in the open form once they have been read. */
export async function segelNachtragen(angebot: Angebot, fahrzeugId: string): Promise<void> {
  const { geladen, z, segel, segelfragen } = angebot;
  // Nothing to do for a kind without a sail manoeuvre, or when the states are known already.
  if (!segelfragen || !segel || istBekannt(segel.stand)) return;
  await daten().auszuegeNachholen(fahrzeugId);
  // Replaced inside the shared object, because the open form builds its groups from it at each
  // redraw. The answers in `segelfragen.werte` stay untouched.
  segelfragen.felder = segelFragen(z, geladen, await segelangebot(fahrzeugId)).felder;
  const optionen = segelfragen.felder.flatMap((feld) => feld.optionen ?? []);
  // Changes just the label beside each box instead of redrawing, so ticks and typed text remain.
  for (const kasten of wurzel().querySelectorAll<HTMLInputElement>('[name=segelIds]')) {
    const option = optionen.find((eine) => optWert(eine) === kasten.value);
    if (option && kasten.nextElementSibling)
      textSetzen(kasten.nextElementSibling, optLabel(option));
  }
}

async function segelangebot(fahrzeugId: string): Promise<Segelangebot> {
  const [liste, regel] = await Promise.all([
    daten().segelListe(fahrzeugId),
    daten().segelEinstellungen(),
  ]);
  // The state is asked for by identifier, so the list has to be there first; the settings do not
  // depend on it and are read alongside.
  const ids = liste.map(({ id }) => id);
  return { liste, stand: await daten().segelLage(fahrzeugId, ids), regel };
}

/** The only possibility is chosen beforehand; of several, none. */
export function einzigeId(liste: readonly { readonly id: string }[]): string {
  // One entry gives its identifier; an empty list or two entries give the empty string.
  return (liste.length === 1 && liste[0]?.id) || '';
}
