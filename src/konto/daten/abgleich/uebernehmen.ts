// Versions of the service that are news here, from a fetch or from a refused send.

import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import {
  type Abgleichsschritt,
  type Schreibeintrag,
  schreibeintrag,
} from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { eigeneGilt, istWachdokument } from '../../../notfall/regeln/wache/index.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { istTeil } from '../../regeln/dokumentteile.ts';
import { oeffnen } from '../../regeln/geheim/index.ts';
import type { Dienstversion } from './dienst.ts';
import { teilNotieren } from './dokumente.ts';
import { konfliktMerken } from './konflikte.ts';
import type { Lauf } from './lauf.ts';
import { eintragLesen, folgendeNennen } from './luecken.ts';
import {
  type Blick,
  blicken,
  dienstText,
  notizLassen,
  notizLoeschen,
  type Satzstand,
  type Schluessel,
  schreiben,
  standSchreiben,
  standVon,
  unveraendert,
  verschlossenerBlock,
  wieGelesen,
} from './stand.ts';
import { teilVereinen } from './teile.ts';
import { ueberspringen } from './zustand.ts';

export type Version = Schluessel & Dienstversion;

type Zaehler = 'geholt' | 'konflikte' | 'verschlossen' | 'dateiAngaben';

interface Vorhaben {
  readonly schritt: Abgleichsschritt;
  readonly zaehlt?: readonly Zaehler[];
  readonly nochmal?: boolean;
}

/**
 * Writes what the service has in place of what is here. A settings document is written in the queue
 * of its name, for somebody may be changing a part of it.
 */
export async function vomDienstUebernehmen(
  lauf: Lauf,
  versionen: readonly Version[],
  abgelehnt = false,
): Promise<void> {
  const istDokument = ({ tabelle }: Version) => tabelle === 'einstellungen';
  await uebernehmen(
    lauf,
    versionen.filter((version) => !istDokument(version)),
    abgelehnt,
  );
  for (const dokument of versionen.filter(istDokument)) {
    await nacheinander(dokument.id, () => uebernehmen(lauf, [dokument], abgelehnt));
  }
}

async function uebernehmen(
  lauf: Lauf,
  versionen: readonly Version[],
  abgelehnt: boolean,
): Promise<void> {
  // Law 3: what the user writes meanwhile is looked at again.
  for (let offene = versionen; offene.length > 0; ) {
    const blicke = await blicken(lauf, offene);
    const alle = await Promise.all(
      offene.map((version, i) => vorhabenZu(lauf, version, blicke[i] as Blick, abgelehnt)),
    );
    await folgendeNennen(lauf, blicke);
    const geschrieben = await schreiben(
      lauf,
      alle.map(({ schritt }) => schritt),
    );
    for (const [i, { zaehlt = [], nochmal }] of alle.entries()) {
      const version = offene[i];
      if (!geschrieben[i] || !version) continue;
      for (const zahl of zaehlt) lauf.zahlen[zahl]++;
      if (nochmal) lauf.nochmal = true;
    }
    offene = offene.filter((_, i) => !geschrieben[i]);
  }
}

async function vorhabenZu(
  lauf: Lauf,
  version: Version,
  blick: Blick,
  abgelehnt: boolean,
): Promise<Vorhaben> {
  const { tabelle, id, nutzlast, seq } = version;
  const { satz, stand, text } = blick;
  if (nutzlast === null) {
    // Law 5: any change beats a deletion. The next pass offers the record again.
    return satz
      ? nurStand(lauf, blick, { h: '', s: seq }, true)
      : nurStand(lauf, blick, { h: '', s: seq, g: 1 });
  }
  const neu = standVon(nutzlast, seq);
  if (text?.abdruck === neu.h) return nurStand(lauf, blick, neu);
  // Law 1: the answer to it was lost, and what the user has done since goes out again.
  if (stand?.weg?.includes(neu.h)) return nurStand(lauf, blick, neu, true);

  const inhalt = await entschluesseln(lauf, version);
  const dortiger = gelesenerSatz(lauf, version, satz, inhalt);
  // Law 8
  if (!dortiger) {
    ueberspringen(lauf, seq);
    return { schritt: { auftraege: [] } };
  }
  const gelesen = await eintragLesen(lauf, tabelle, dortiger, satz, stand);
  const geaendert = abgelehnt || !unveraendert(lauf, blick);
  const wache = istWachdokument(tabelle, id);
  if (wache && satz && eigeneGilt(satz, gelesen, geaendert)) {
    return nurStand(lauf, blick, neu, true);
  }
  // Beside a block that could not be opened so far stands what was typed here.
  const daneben = istTeil(id) && satz && verschlossenerBlock(satz);
  const eigenes = (geaendert || daneben) && text?.abdruck !== neu.o && !wache && satz;
  const beide = eigenes && istTeil(id) ? teilVereinen(eigenes, gelesen) : null;
  const verdraengt = beide ? beide.eigenes : eigenes;
  const konflikt =
    verdraengt && !Abgleich.nichtsZuEntscheiden(tabelle, verdraengt, gelesen)
      ? konfliktMerken(lauf, { ...blick, satz: verdraengt })
      : [];
  const verschlossen = Abgleich.geheimBlock(nutzlast) !== null && !inhalt?.ok;
  return {
    ...(await ersetzt(lauf, blick, beide?.gilt ?? gelesen, neu, konflikt, () =>
      gelesenerSatz(lauf, version, null, inhalt),
    )),
    zaehlt: [
      'geholt',
      ...(konflikt.length > 0 ? (['konflikte'] as const) : []),
      ...(verschlossen ? (['verschlossen'] as const) : []),
      ...(Abgleich.DATEI_TABELLEN.includes(tabelle) ? (['dateiAngaben'] as const) : []),
    ],
  };
}

/** The record stays as it is. With `nochmal` the next pass offers it to the service. */
function nurStand(lauf: Lauf, blick: Blick, neu: Satzstand, nochmal = false): Vorhaben {
  const notiz = nochmal ? notizLassen(blick) : notizLoeschen(blick);
  return {
    schritt: {
      solange: [wieGelesen(blick)],
      auftraege: [...standSchreiben(lauf, blick, neu), ...notiz],
    },
    nochmal,
  };
}

/**
 * The version takes the place of the record; `dazu` is written in the same moment. `gekommen` gives what
 * came, with nothing of this device in it.
 */
async function ersetzt(
  lauf: Lauf,
  blick: Blick,
  satz: Satz,
  dort: Satzstand,
  dazu: readonly Schreibeintrag[],
  gekommen: () => Satz | null,
): Promise<Vorhaben> {
  const { tabelle } = blick;
  const text = await dienstText(lauf, tabelle, satz, dort);
  const schreibweise = async () => {
    const reiner = gekommen();
    return reiner && (await dienstText(lauf, tabelle, reiner, dort))?.abdruck;
  };
  // Law 13: or the two versions of the application would correct each other for ever.
  const anders = text && text.abdruck !== dort.h && text.abdruck === (await schreibweise());
  const neu = anders ? { ...dort, f: text.abdruck } : dort;
  // Private content that the other device could not seal goes out again from here.
  const gleich = unveraendert(lauf, { ...blick, text, stand: neu });
  return {
    schritt: {
      solange: [wieGelesen(blick)],
      auftraege: [
        schreibeintrag(tabelle, satz as never),
        ...standSchreiben(lauf, { ...blick, satz, text }, neu),
        ...(gleich ? notizLoeschen(blick) : notizLassen(blick)),
        ...dazu,
        ...(await teilNotieren(lauf, blick)),
      ],
    },
    nochmal: !gleich,
  };
}

/** The opened block of a version, if it has one that this device can open. */
async function entschluesseln(
  { key }: Lauf,
  { tabelle, id, nutzlast }: Version,
): Promise<Abgleich.Blockinhalt | null> {
  const block = nutzlast && Abgleich.geheimBlock(nutzlast);
  if (!block) return null;
  if (!key) return { ok: false };
  try {
    return Abgleich.blockLesen(await oeffnen(key, Abgleich.schluessel(tabelle, id), block));
  } catch {
    return { ok: false };
  }
}

function gelesenerSatz(
  { tuer, raeume }: Lauf,
  { tabelle, id, nutzlast }: Version,
  eigener: Satz | null,
  inhalt: Abgleich.Blockinhalt | null,
): Satz | null {
  try {
    const satz = Abgleich.vonDienst(tabelle, nutzlast ?? '', tuer.datenraumId, eigener, inhalt);
    const raum: unknown = Reflect.get(satz, 'datenraumId');
    const passt = satz.id === id && Abgleich.dazu(tabelle, satz);
    return passt && (!raum || raeume.has(raum)) ? satz : null;
  } catch {
    return null;
  }
}
