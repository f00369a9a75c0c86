/*
 * Prepares what the answers of a flow bring about besides the event: a case for a fault, a run of
 * a consumer, a destination. Each contribution holds values for the event's entry, records to
 * write and a report, and a missing answer gives `NICHTS`. The caller has to write the returned
 * records, since the functions store none of them themselves.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { absage, type Ergebnis, type Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import { neuerVerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import { gleicherName } from '../../../orte/regeln/namen.ts';
import { positionVon, standVon, UNGEPRUEFT } from '../../../orte/regeln/saetze.ts';
import { neuerVorgang, type Vorgangsangaben } from '../../../werkstatt/regeln/vorgang/vorgang.ts';
import { anDenAntworten } from '../../../zaehler/regeln/versorgungswahl.ts';
import {
  type Ablaufergebnis,
  type Laufbericht,
  laufArtVon,
  schonGebucht,
} from '../../regeln/baukasten/ablauf.ts';
import type { Auftrag } from '../../regeln/baukasten/auftrag.ts';
import { ereignisZeit, geschehenMs } from '../../regeln/logbuch/index.ts';
import { type Beitrag, NICHTS, type Umfeld } from './beitrag.ts';

type Zielort = { id: string; name: string; neu: boolean };

/**
 * Case and event point at each other: the case gets the event's id through `bezug`, and the event
 * is written again with `vorgangId`. The three records belong in one write, or one side would
 * refer to something that is not there.
 */
export function stoerungsBeitrag(
  { tuer, ablauf, fahrzeugId }: Umfeld,
  angaben: Vorgangsangaben | null,
): Beitrag<Ablaufergebnis['vorgang']> {
  if (!angaben) return NICHTS;
  const { ereignis } = ablauf.geladen;
  const bezug = { fahrzeugId, komponenteId: null, ereignisId: ereignis.id };
  const { vorgang, eintrag } = neuerVorgang(bezug, 'stoerung', angaben, tuer.jetzt());
  // The event keeps these two answers under other names than the case: `auswirkung` as
  // `einschraenkung`, `reparierenBis` as `frist`.
  const werte = { einschraenkung: angaben.auswirkung, frist: angaben.reparierenBis };
  return {
    werte,
    schreiben: [
      { tabelle: 'vorgaenge', objekt: vorgang },
      { tabelle: 'verlaeufe', objekt: eintrag },
      { tabelle: 'ereignisse', objekt: { ...ereignis, vorgangId: vorgang.id } },
    ],
    bericht: { id: vorgang.id, ...werte },
  };
}

/** Without an effect that switches it, the chosen consumer is only noted on the event. */
export async function laufBeitrag(
  { tuer, ablauf, fahrzeugId }: Umfeld,
  verbraucherId: string,
): Promise<Ergebnis<Beitrag<Laufbericht>>> {
  // A run that is already booked is not prepared a second time when the flow is carried out again.
  if (!verbraucherId || schonGebucht(ablauf).lauf) return NICHTS;
  const verbraucher = await tuer.schaltbareKomponente(verbraucherId);
  // An unknown consumer gives undefined here, so it is refused just like one of another vehicle.
  if (verbraucher?.fahrzeug.id !== fahrzeugId) {
    return absage({ verbraucher: 'Bitte einen Verbraucher dieses Fahrzeugs wählen.' });
  }
  const notiert = { verbraucherId, verbraucherName: nameVon(verbraucher) };
  const art = laufArtVon(ablauf);
  if (!art) return { ...NICHTS, werte: notiert };
  const { geladen, antworten } = ablauf;
  const { werte } = geladen.aktuell;
  // The time of the run is worked out from the event and not from the moment of answering. Where
  // none can be found, null is passed on.
  const ms = geschehenMs(
    { ...werte, erstelltAm: geladen.ereignis.erstelltAm },
    ereignisZeit(werte),
  );
  const lauf = await tuer.verbraucherLaufVorbereiten(art, verbraucherId, {
    zeitpunktWennMoeglich: ms === null ? null : new Date(ms).toISOString(),
    ereignisId: geladen.ereignis.id,
    versorgungId: alsText(antworten['versorgungId']),
    stromQuelle: alsText(antworten['stromQuelle']),
    erzeugerId: alsText(antworten['erzeugerId']),
  });
  if (!lauf.ok) return absage(laufMeldungen(notiert.verbraucherName, lauf.fehler));
  return {
    ok: true,
    werte: { ...notiert, laufArt: art, laufId: lauf.ergebnis.id, laufGebucht: true },
    schreiben: lauf.schreiben,
    bericht: { ...lauf.ergebnis, verbraucherId, art },
  };
}

export async function zielortBeitrag(
  umfeld: Umfeld,
  { zielOrtId, neuerOrt }: Auftrag,
): Promise<Ergebnis<Beitrag<Zielort>>> {
  // A new place goes before a chosen one if both are given.
  if (neuerOrt) return neuerZielort(umfeld, neuerOrt);
  if (!zielOrtId) return NICHTS;
  const ort = standVon(await umfeld.tuer.orteListe(), zielOrtId);
  if (!ort) return absage({ zielOrt: 'Diesen Ort gibt es nicht.' });
  const name = nameVon(ort);
  // An existing place needs no record, only the report. Without a position it is refused.
  if (positionVon(ort.aktuell.werte))
    return { ...NICHTS, bericht: { id: zielOrtId, name, neu: false } };
  return absage({
    zielOrt: `„${name}“ hat noch keine Position. Trage sie beim Ort ein oder lege den Ort hier neu an.`,
  });
}

async function neuerZielort({ tuer }: Umfeld, werte: Werte): Promise<Ergebnis<Beitrag<Zielort>>> {
  const name = alsText(werte['bezeichnung']);
  if (gleicherName(await tuer.orteListe(), name)) {
    return absage({ zielOrt: 'Diesen Ort gibt es schon. Wähle ihn aus der Liste.' });
  }
  // The id is made before the write, so that the first entry and the report can already name it.
  const ort = { id: neueId('or'), datenraumId: tuer.datenraumId, erstelltAm: tuer.jetzt() };
  // `UNGEPRUEFT` is spread last and so wins over values of the same name in the input.
  const eintrag = neuerVerlaufEintrag(
    'ort',
    ort.id,
    1,
    { ...werte, ...UNGEPRUEFT },
    null,
    ort.erstelltAm,
  );
  return {
    ...NICHTS,
    schreiben: [
      { tabelle: 'orte', objekt: ort },
      { tabelle: 'verlaeufe', objekt: eintrag },
    ],
    bericht: { id: ort.id, name, neu: true },
  };
}

/**
 * Turns the refusal of a run into messages at the questions of the flow. The reason shown at the
 * consumer is the first one that belongs to a choice, then the general one, then the one about the
 * time: with only `zeit: 'Zu spät.'`, a pump reads „Pumpe“: Zu spät. `verbraucher` is set last and
 * replaces a message of that key.
 */
function laufMeldungen(name: string, { allgemein, zeit, ...zurWahl }: Meldungen): Meldungen {
  const grund = Object.values(zurWahl)[0] ?? allgemein ?? zeit ?? 'Das ging nicht.';
  return { ...anDenAntworten(zurWahl), verbraucher: `„${name}“: ${grund}` };
}
