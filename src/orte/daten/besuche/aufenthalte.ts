import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Stand } from '../../../kern/regeln/verlauf.ts';
import { alsText, textOderNull } from '../../../kern/regeln/werte.ts';
import { jeAktivitaet } from '../../../logbuch/regeln/auszug.ts';
import { ereignisZeit, geschehen } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Ereignis } from '../../../logbuch/regeln/saetze.ts';
import { istBesucht } from '../../regeln/besuch/werte.ts';
import { namenAus } from '../../regeln/namen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import type { Besuchstand } from '../../regeln/saetze.ts';

type Halt = Omit<Reiseorte.Reiseereignis, 'artName'> & { readonly artId: string };

/** The arrivals and departures of a trip in the order of entry, and its visible days. */
type Auszug = { readonly halte: readonly Halt[]; readonly tage: readonly string[] };

/**
 * Stays are never stored; they follow from the logbook. A home harbour has seen every trip, so they
 * are taken from a digest of each trip's arrivals and departures, not from its whole logbook.
 */
const aufenthalteDaten = abschnitt({
  /** The stay of each visit by its identifier. */
  async aufenthalteZuBesuchen(
    besuche: readonly Besuchstand[],
    pause?: () => Promise<void>,
  ): Promise<Map<string, Reiseorte.Aufenthalt | null>> {
    const mitAnkunft = besuche.filter((besuch) => besuch.objekt.ereignisId && istBesucht(besuch));
    const jeReise = gruppiere(mitAnkunft, ({ objekt }) => objekt.aktivitaetId);
    const halte = jeReise.size > 0 ? await halteJeReise(this, jeReise, pause) : null;
    return new Map(
      besuche.map(({ objekt: { id, aktivitaetId, ereignisId } }) => [
        id,
        Reiseorte.aufenthalt(halte?.get(aktivitaetId) ?? [], ereignisId),
      ]),
    );
  },
});

type AufenthalteDaten = typeof aufenthalteDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends AufenthalteDaten {}
}

async function halteJeReise(
  tuer: Daten,
  jeReise: ReadonlyMap<string, readonly Besuchstand[]>,
  pause: (() => Promise<void>) | undefined,
): Promise<Map<string, Reiseorte.Reiseereignis[]>> {
  const arten = await tuer.ereignisartenListe();
  const artName = namenAus(arten);
  const artIds = arten
    .filter((art) => Reiseorte.istZiel(nameVon(art)) || Reiseorte.istWeiter(nameVon(art)))
    .map(({ objekt }) => objekt.id)
    .sort();
  // Which kinds count depends on their names, which no digest may rely on: they are in its name.
  const auszuege = await tuer.speicher.abgeleitet(
    `halte:${artIds.join()}`,
    [...jeReise.keys()],
    (ids) => auszuegeLesen(tuer, ids, artIds),
    { pause },
  );
  const reisen = [...jeReise].map(async ([id, besuche]) => {
    const { halte = [], tage = [] } = auszuege.get(id) ?? {};
    const alle = [...halte, ...(await weitereAnlaesse(tuer, besuche, { halte, tage }))];
    return [id, alle.map((halt) => ({ ...halt, artName: artName(halt.artId) }))] as const;
  });
  return new Map(await Promise.all(reisen));
}

async function auszuegeLesen(
  tuer: Daten,
  ids: readonly string[],
  artIds: readonly string[],
): Promise<Auszug[]> {
  const [abschnitte, ereignisse] = await Promise.all([
    tuer.abschnittStaende(ids).then(jeAktivitaet),
    tuer.ereignisStaende(ids).then(jeAktivitaet),
  ]);
  return ids.map((id) => {
    const sichtbare = (abschnitte.get(id) ?? []).filter((tag) => !istAusgeblendet(tag));
    const tage = sichtbare.map(({ objekt }) => objekt.id);
    const halte = (ereignisse.get(id) ?? [])
      .filter(({ aktuell }) => artIds.includes(aktuell.werte.artId))
      .map((ereignis) => haltVon(ereignis, tage));
    return { halte, tage };
  });
}

/** Through the event kit any kind of event can have a visit; those few are read one by one. */
async function weitereAnlaesse(
  tuer: Daten,
  besuche: readonly Besuchstand[],
  { halte, tage }: Auszug,
): Promise<Halt[]> {
  const ids = besuche.flatMap(({ objekt: { ereignisId } }) =>
    ereignisId && !halte.some(({ id }) => id === ereignisId) ? ereignisId : [],
  );
  const ereignisse = await Promise.all(
    ids.map((id) => tuer.mitVerlaufLaden<Ereignis>('ereignisse', id)),
  );
  return ereignisse.flatMap((ereignis) => (ereignis ? haltVon(ereignis, tage) : []));
}

function haltVon(ereignis: Stand<Ereignis>, tage: readonly string[]): Halt {
  const { werte } = ereignis.aktuell;
  const zeitpunkt = ereignisZeit(werte);
  return {
    id: ereignis.objekt.id,
    artId: alsText(werte['artId']),
    zeitpunkt,
    geschehen: geschehen({ ...werte, erstelltAm: ereignis.objekt.erstelltAm }, zeitpunkt),
    datum: textOderNull(werte['datum']),
    zeit: textOderNull(werte['zeit']),
    ausgeblendet: istAusgeblendet(ereignis) || !tage.includes(ereignis.objekt.abschnittId),
  };
}
