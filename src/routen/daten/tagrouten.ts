/*
 * Plans, stores and reads the route of a single day. The two changing paths go through zumAendern,
 * which turns a missing, cancelled or hidden day into a refusal before anything is sent or
 * written. Planning sends the request to the service and writes the answer into the day's
 * document; setting stops changes only the wish in it. The stops wished for and the stops planned
 * with are kept side by side there.
 */
import { IST_STORNIERT } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { type Absage, type Ergebnis, gescheitertText } from '../../kern/regeln/ergebnis.ts';
import { TAG_FEHLT } from '../../logbuch/regeln/absagen.ts';
import { gescheitert, type Planbericht, type Planergebnis } from '../regeln/geplant.ts';
import { planname } from '../regeln/planantwort.ts';
import { KEINE_PLANUNG } from '../regeln/planung.ts';
import { gpxDateiname, routeFehler } from '../regeln/route.ts';
import { gpx, punkteAufbereiten } from '../regeln/routen/index.ts';
import { type Tageskarte, tageskarte } from '../regeln/tageskarte.ts';
import {
  type Tagesroutenansicht,
  tagesroutenansicht,
  ZU_VIELE_ZWISCHENZIELE,
} from '../regeln/tagplanung.ts';
import { tagRouteDokId, tagViaListe, texte } from '../regeln/tagroute.ts';

/** The route of one day. It is a settings document; the routes of the activity stay untouched. */
const tagroutenDaten = abschnitt({
  async tagRouteAnsicht(abschnittId: string): Promise<Tagesroutenansicht | Absage> {
    const etappe = await this.etappeLaden(abschnittId);
    return etappe ? tagesroutenansicht(etappe.basis, etappe.tag) : routeFehler(TAG_FEHLT);
  },

  // A failure while loading, sending or storing becomes a refusal of the kind 'netz', so the
  // caller gets a result instead of a rejected promise.
  tagRoutePlanen(abschnittId: string): Promise<Planergebnis<Planbericht>> {
    return planen(this, abschnittId).catch((fehler) =>
      gescheitert('netz', gescheitertText(fehler)),
    );
  },

  /** A stored route stays, and is outdated until the day is planned again. */
  tagViaSetzen(
    abschnittId: string,
    ortIds: readonly unknown[],
  ): Promise<Ergebnis<{ anzahl: number }>> {
    // The Set keeps the first place of a repeated id: a, b, a becomes a, b. The limit is therefore
    // checked against the number of different stops.
    const viaOrtIds = [...new Set(texte(ortIds))];
    return viaSetzen(this, abschnittId, viaOrtIds).catch((fehler) =>
      routeFehler(gescheitertText(fehler)),
    );
  },

  async tagRouteGpx(abschnittId: string): Promise<Ergebnis<{ name: string; text: string }>> {
    const ansicht = await this.tagRouteAnsicht(abschnittId);
    if (!ansicht.ok) return ansicht;
    const { route, datum } = ansicht;
    if (!route) return routeFehler('Für diesen Tag gibt es noch keine geplante Route.');
    const titel = planname(route.startName, route.zielName, datum);
    return { ok: true, name: gpxDateiname(titel, 'Tagesroute'), text: gpx(titel, route.punkte) };
  },

  async tagKartenDaten(abschnittId: string): Promise<Tageskarte | Absage> {
    const etappe = await this.etappeLaden(abschnittId);
    if (!etappe) return routeFehler(TAG_FEHLT);
    return tageskarte(etappe.basis.lb.aktivitaet, tagesroutenansicht(etappe.basis, etappe.tag));
  },
});

type TagroutenDaten = typeof tagroutenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends TagroutenDaten {}
}

async function planen(tuer: Daten, abschnittId: string): Promise<Planergebnis<Planbericht>> {
  const tag = await zumAendern(tuer, abschnittId);
  if (!tag.ok) return tag;
  const geplant = await tuer.planungSenden(tag.planung);
  if (!geplant.ok) return geplant;
  const { start, ziel, via, fehlend } = geplant.planung;
  const { dauerMin, warnungen } = geplant.antwort;
  const weg = punkteAufbereiten(geplant.antwort.punkte);
  // The length told by the service wins. The one computed from the points stands in only for null
  // or undefined, so a length of 0 is kept.
  const laengeKm = geplant.antwort.laengeKm ?? weg.laengeKm;
  // Builds the document anew from the head of the day and the answer; of the old one only the
  // stops survive. If A was sent and B was added meanwhile, `viaOrtIds` holds A and B, but
  // `planViaOrtIds` just A.
  await tuer.einstellungAendern(tagRouteDokId(abschnittId), (bisher) => ({
    ...kopf(tag),
    startOrtId: start?.id,
    zielOrtId: ziel?.id,
    startName: start?.name || null,
    zielName: ziel?.name || null,
    punkte: weg.punkte.map(({ breite, laenge, name }) => ({ breite, laenge, name: name || null })),
    laengeKm,
    dauerMin,
    warnungen,
    geplantAm: tuer.jetzt(),
    fehlendeAngaben: fehlend,
    // Stops that were saved while the service was working stay, and outdate the new route.
    viaOrtIds: tagViaListe(bisher),
    planViaOrtIds: via.map(({ id }) => id),
    viaNamen: via.map(({ name }) => name),
  }));
  return { ok: true, laengeKm, dauerMin, warnungen, fehlend };
}

async function viaSetzen(
  tuer: Daten,
  abschnittId: string,
  viaOrtIds: string[],
): Promise<Ergebnis<{ anzahl: number }>> {
  const tag = await zumAendern(tuer, abschnittId);
  if (!tag.ok) return tag;
  const { planung } = tag;
  if (!planung.moeglich) return routeFehler(KEINE_PLANUNG);
  if (viaOrtIds.length > planung.maxVia) return routeFehler(ZU_VIELE_ZWISCHENZIELE);
  // Each stop must be among the options of the view that was just loaded. An empty list passes
  // this and the limit, and so removes the stops.
  if (!viaOrtIds.every((id) => planung.viaOptionen.some(({ wert }) => wert === id))) {
    return routeFehler(
      'Ein gewählter Ort steht nicht (mehr) zur Wahl. Er braucht eine Position und darf nicht ausgeblendet sein.',
    );
  }
  // An existing document keeps its route and only gets the new stops. Without one the head of the
  // day is enough, so stops can be chosen before the first planning.
  await tuer.einstellungAendern(tagRouteDokId(abschnittId), (bisher) => ({
    ...(bisher ?? kopf(tag)),
    viaOrtIds,
  }));
  return { ok: true, anzahl: viaOrtIds.length };
}

async function zumAendern(tuer: Daten, abschnittId: string): Promise<Tagesroutenansicht | Absage> {
  const tag = await tuer.tagRouteAnsicht(abschnittId);
  if (!tag.ok) return tag;
  if (tag.storniert) return routeFehler(IST_STORNIERT);
  return tag.ausgeblendet ? routeFehler('Dieser Tag ist ausgeblendet.') : tag;
}

function kopf({ tagId, aktivitaetId, datum }: Tagesroutenansicht) {
  return { id: tagRouteDokId(tagId), abschnittId: tagId, aktivitaetId, datum };
}
