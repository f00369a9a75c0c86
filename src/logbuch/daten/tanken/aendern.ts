/*
 * Changes a booked tank event and carries the consequences to the tank and the cost post. `planen`
 * works out the new values within `ereignisFortschreiben`, including the chain of the tank and, if
 * the event moves, that of the tank it leaves. `kostenNachfuehren` then adjusts the post.
 * `tankungenAngleichen` does the same kind of repair after histories have been merged. The queue
 * of the components is taken first and that of the costs inside it; code that needs both must keep
 * this order.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { type Eintrag, neuester, type VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, textOderNull, type Werte } from '../../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../../kern/regeln/zahl.ts';
import {
  KOMPONENTENSCHLANGE,
  type Komponentenstand,
} from '../../../komponenten/regeln/komponente.ts';
import * as Kosten from '../../../kosten/regeln/kosten/index.ts';
import { KOSTENSCHLANGE } from '../../../kosten/regeln/posten.ts';
import { EREIGNIS_FEHLT } from '../../regeln/absagen.ts';
import type { Ereigniskern } from '../../regeln/geladen.ts';
import type { EreignisEintrag } from '../../regeln/saetze.ts';
import { geaenderterTankvorgang, neueKosten } from '../../regeln/tanken/aenderung.ts';
import {
  findeTank,
  KEIN_TANK,
  mitKettenergebnis,
  type Tankablesung,
  tankMoment,
  tankVerbraucher,
  tankVorgangZeit,
} from '../../regeln/tanken/tankereignis.ts';
import type { Fortschreibung } from '../aendern.ts';

export interface TankvorgangGeaendert {
  readonly id: string;
  readonly geaendert: boolean;
  readonly nullLiter: boolean;
  /**
   * Null when the new values hold no number for the level.
   */
  readonly fuellstandNach: number | null;
  readonly hinweise: readonly string[];
  /** The name of the tank. */
  readonly tank: string;
  readonly kostenGeaendert: boolean;
  /**
   * Present only together with `kostenGeaendert`.
   */
  readonly kostenBetrag?: number;
}

/**
 * Carries the old values and the hints through the update, because both are needed after the event
 * has been handled.
 */
interface Plan extends Fortschreibung {
  readonly alt: Werte;
  readonly hinweise: readonly string[];
}

const tankvorgangDaten = abschnitt({
  /**
   * A booked tank event is never hidden: a wrong one is changed, if need be to 0 litres. With
   * `gezeigt`, the entry that a form started from, only what differs from it is changed.
   */
  async tankvorgangAendern(
    id: string,
    roh: Rohwerte = {},
    gezeigt?: EreignisEintrag,
  ): Promise<Ergebnis<TankvorgangGeaendert>> {
    // Held from planning until the cost post has followed, so no other task in this queue can
    // change the tank between the two.
    return nacheinander(KOMPONENTENSCHLANGE, async () => {
      const plan = await this.ereignisFortschreiben(id, (geladen) =>
        planen(this, geladen, roh, gezeigt?.werte),
      );
      if (!plan.ok) return plan;
      const { alt, werte, hinweise } = plan.schritt;
      // Needs both states: the old one names the post and what it was based on, the new one what
      // it should follow.
      const kostenBetrag = await kostenNachfuehren(this, alt, werte);
      return {
        ok: true,
        id,
        geaendert: plan.geaendert,
        nullLiter: werte['menge'] === 0,
        fuellstandNach: zahlOderNull(werte['fuellstandNach']),
        hinweise,
        tank: alsText(werte['tankName']),
        kostenGeaendert: kostenBetrag !== null,
        ...(kostenBetrag !== null && { kostenBetrag }),
      };
    });
  },

  /**
   * After several devices have gone on with these histories apart from each other: a tank holds what all of
   * them have booked, and a cost post follows to what comes of a refuelling. Tells whether anything changed.
   */
  async tankungenAngleichen(eintraege: readonly Eintrag[]): Promise<boolean> {
    // Two traces lead to a tank: booked events name it in their values, while entries with a level
    // belong to the tank itself. The set joins both, so a tank that turns up in several entries is
    // recomputed once.
    const getankt = eintraege.filter(({ werte }) => werte?.['tankGebucht']) as VerlaufEintrag[];
    const pegel = eintraege.filter(({ werte }) => werte && 'fuellstand' in werte);
    const tanks = new Set([
      ...getankt.map(({ werte }) => String(werte['tankId'])),
      ...pegel.map((eintrag) => String(Reflect.get(eintrag, 'komponenteId'))),
    ]);
    let geaendert = false;
    // Several entries may belong to one event, hence the set. Its whole history is loaded, as the
    // entries passed in may be just a part of it.
    for (const id of new Set(getankt.map(({ objektId }) => objektId))) {
      if (await kostenAngleichen(this, await this.verlaufVon('ereignis', id))) geaendert = true;
    }
    for (const tank of await this.speicher.woEines('komponenten', 'id', [...tanks])) {
      // The flag is set without leaving the loop, so the remaining tanks still get their turn.
      // Those marked `vomBesitzer` are left out.
      if (!tank.vomBesitzer && (await this.tankNachrechnen(tank))) geaendert = true;
    }
    return geaendert;
  },
});

type TankvorgangDaten = typeof tankvorgangDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends TankvorgangDaten {}
}

/**
 * Without `gezeigt` the current entry takes its place, so the input is compared with what is
 * stored.
 */
async function planen(
  tuer: Daten,
  geladen: Ereigniskern,
  roh: Rohwerte,
  gezeigt: Werte = geladen.aktuell.werte,
): Promise<Ergebnis<Plan>> {
  const { id } = geladen.ereignis;
  const alt = geladen.aktuell.werte;
  if (!geladen.aktivitaet) return absage({ allgemein: EREIGNIS_FEHLT });
  // An event that merely notes a tank has no booking to change and is refused below.
  const alterTank = alt['tankGebucht'] ? textOderNull(alt['tankId']) : null;
  if (!alterTank) {
    return absage({ allgemein: 'Zu diesem Ereignis gibt es keinen verbuchten Tankvorgang.' });
  }
  const bisheriges = await tuer.tankfahrzeug(alt, geladen.aktivitaet);
  const gewaehlt = alsText(roh['tankId']);
  // A choice counts only if it differs from what the form showed. If the form showed tank A and
  // the event has moved to B since, sending A again keeps B, while sending C moves it to C.
  const tankId = gewaehlt && gewaehlt !== gezeigt['tankId'] ? gewaehlt : alterTank;
  // The trip may have got another vehicle since, and with it other tanks.
  const fahrzeugId = await tuer.tankfahrzeug({ tankId }, geladen.aktivitaet);
  // The tank may belong to the vehicle of the booking so far or to the present one of the trip,
  // and to no third one.
  const waehlbar = [bisheriges, geladen.aktivitaet.fahrzeug.id].includes(fahrzeugId);
  const tank = waehlbar ? findeTank(await tuer.komponentenListe(fahrzeugId), tankId) : null;
  // The input is checked even if the tank was not found, so that its errors and that of the tank
  // are reported in one go.
  const eingabe = geaenderterTankvorgang(alt, roh, await tuer.tankDichte(tank), gezeigt);
  if (!tank) return absage({ ...(!eingabe.ok && eingabe.fehler), tankId: KEIN_TANK });
  if (!eingabe.ok) return eingabe;
  const gewaehlterTank = { ...eingabe.werte, tankId, tankName: nameVon(tank) };
  // The readings are replaced only when the vehicle changes, because they were taken from counters
  // of the former one. The spread comes last so that it overrides them.
  const werte = {
    ...gewaehlterTank,
    ...(fahrzeugId !== bisheriges && (await andereZaehler(tuer, geladen, tank))),
  };
  // After a move two chains are affected. The tank left behind gets the identifier without values,
  // since the event no longer books anything there. If the tank stays the same, the second chain
  // is null.
  const [kette, verlassene] = await Promise.all([
    tuer.tankKetteVorbereiten(fahrzeugId, tankId, { id, werte }),
    tankId === alterTank ? null : tuer.tankKetteVorbereiten(bisheriges, alterTank, { id }),
  ]);
  if (!kette.ok) return kette;
  return {
    ok: true,
    werte: mitKettenergebnis(werte, kette.ergebnisse[id]),
    quelle: 'aktion',
    zusatz: [...kette.schreiben, ...(verlassene?.ok ? verlassene.schreiben : [])],
    zusatzAuchAllein: true,
    alt,
    hinweise: kette.ergebnisse[id]?.hinweise ?? [],
  };
}

/** What the counters of the new tank's vehicle showed at the event. */
async function andereZaehler(
  tuer: Daten,
  { ereignis: { erstelltAm }, aktuell: { werte } }: Ereigniskern,
  { komponente: { id, fahrzeugId } }: Komponentenstand,
): Promise<Tankablesung> {
  const verbraucher = tankVerbraucher(await tuer.komponentenListe(fahrzeugId), id);
  // The time is that of the old entry: changing the tank does not alter when the event happened.
  const um = { zeit: tankVorgangZeit(werte), geschehen: tankMoment({ werte, erstelltAm }) };
  const ids = verbraucher.map((einer) => einer.id);
  return (await tuer.tankMesser(fahrzeugId, id, ids, um.geschehen)).ablesen(um);
}

/** The post has followed one of the entries that the newest one lays together. */
async function kostenAngleichen(tuer: Daten, eintraege: readonly Eintrag[]): Promise<boolean> {
  const letzter = neuester(eintraege);
  // Tries the merged entries as the old state one after another. The first that moves the post
  // ends the search, since the post then matches the newest entry.
  for (const { id, werte } of eintraege) {
    if (!letzter?.vereint?.includes(id)) continue;
    if ((await kostenNachfuehren(tuer, werte, letzter.werte)) !== null) return true;
  }
  return false;
}

/** Gives the new amount of the event's cost post, if it got one. */
async function kostenNachfuehren(tuer: Daten, alt: Werte, neu: Werte): Promise<number | null> {
  const id = textOderNull(alt['kostenId']);
  if (!id) return null;
  // The post is loaded inside the queue, so that its amount is not changed by another task in the
  // queue between reading and writing.
  return nacheinander(KOSTENSCHLANGE, async () => {
    const posten = await tuer.mitVerlaufLaden('kosten', id);
    // A missing post and one for which no new costs result both give null, which callers take as
    // unchanged.
    const geld = posten && neueKosten(posten, alt, neu);
    if (!posten || !geld) return null;
    // Only the fields in `geld` are replaced; the rest of the post stays as it was entered.
    const werte = { ...posten.aktuell.werte, ...geld };
    await tuer.mitVerlaufAendern('kosten', id, posten, werte, Kosten.felderAlle());
    return zahlOderNull(werte['betrag']);
  });
}
