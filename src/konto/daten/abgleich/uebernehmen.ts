// Versions of the service that are news here, from a fetch or from a refused send.

import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import type { Abgleichsschritt } from '../../../kern/daten/speicher/index.ts';
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { eigeneGilt, istWachdokument } from '../../../notfall/regeln/wache/index.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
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
  type Schluessel,
  schreiben,
  standSchreiben,
  standVon,
  unveraendert,
  wieGelesen,
} from './stand.ts';

export type Version = Schluessel & Dienstversion;

type Zaehler = 'geholt' | 'konflikte' | 'uebersprungen' | 'verschlossen' | 'dateiAngaben';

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
  const { nutzlast, seq } = version;
  const { satz, stand, text } = blick;
  const solange = [wieGelesen(blick)];
  const nurStand = (neu: Parameters<typeof standSchreiben>[2], erledigt: boolean): Vorhaben => ({
    schritt: {
      solange,
      auftraege: [
        ...standSchreiben(lauf, blick, neu),
        ...(erledigt ? notizLoeschen(blick) : notizLassen(blick)),
      ],
    },
    nochmal: !erledigt,
  });

  if (nutzlast === null) {
    // Law 5: any change beats a deletion. The next pass offers the record again.
    return satz ? nurStand({ h: '', s: seq }, false) : nurStand({ h: '', s: seq, g: 1 }, true);
  }
  const neu = standVon(nutzlast, seq);
  if (text?.abdruck === neu.h) return nurStand(neu, true);
  // Law 1: the answer to it was lost, and what the user has done since goes out again.
  if (stand?.weg?.includes(neu.h)) return nurStand(neu, false);

  const inhalt = await entschluesseln(lauf, version);
  const dortiger = gelesenerSatz(lauf, version, satz, inhalt);
  // Law 8
  if (!dortiger) return { schritt: { auftraege: [] }, zaehlt: ['uebersprungen'] };
  const gelesen = await eintragLesen(lauf, version.tabelle, dortiger, satz, stand);
  const geaendert = abgelehnt || !unveraendert(lauf, blick);
  const wache = istWachdokument(version.tabelle, version.id);
  if (wache && satz && eigeneGilt(satz, gelesen, geaendert)) return nurStand(neu, false);
  const eigenes = satz && geaendert && text?.abdruck !== neu.o && !wache;
  const konflikt =
    eigenes && !Abgleich.nichtsZuEntscheiden(version.tabelle, satz, gelesen)
      ? konfliktMerken(lauf, blick)
      : [];
  const danach = await dienstText(lauf, version.tabelle, gelesen, neu);
  // Private content that the other device could not seal goes out again from here.
  const gleich = danach?.abdruck === neu.h || (!lauf.key && danach?.abdruck === neu.o);
  const verschlossen = Abgleich.geheimBlock(nutzlast) !== null && !inhalt?.ok;
  return {
    schritt: {
      solange,
      auftraege: [
        schreibeintrag(version.tabelle, gelesen as never),
        ...standSchreiben(lauf, { ...blick, satz: gelesen, text: danach }, neu),
        ...(gleich ? notizLoeschen(blick) : notizLassen(blick)),
        ...konflikt,
        ...teilNotieren(version.tabelle, version.id),
      ],
    },
    zaehlt: [
      'geholt',
      ...(konflikt.length > 0 ? (['konflikte'] as const) : []),
      ...(verschlossen ? (['verschlossen'] as const) : []),
      ...(Abgleich.DATEI_TABELLEN.includes(version.tabelle) ? (['dateiAngaben'] as const) : []),
    ],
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
