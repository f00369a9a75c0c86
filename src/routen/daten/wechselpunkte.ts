/*
 * Changes what a user adds to the waypoints of a route, kept in one settings document per route.
 * Input is checked first, before the store is touched. What depends on the route or on the present
 * document is checked in a callback that angabenAendern runs on that document, and the callback
 * gives either the fields to replace or a refusal. Changes of hand points pass through
 * wechselpunktHandAendern, which adds the checks they share.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { type Absage, absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { routeFehler } from '../regeln/route.ts';
import * as Routen from '../regeln/routen/index.ts';
import {
  type Wechselpunktangaben,
  WP_HAND_MAX,
  wechselpunktangaben,
  wechselpunktDokId,
} from '../regeln/wechselpunktdokument.ts';

const GIBT_ES_NICHT = 'Diesen Wechselpunkt gibt es nicht.';

/** Names, hand points and the thinning rule of the valid route's waypoints of change. */
const wechselpunktDaten = abschnitt({
  async wechselpunktRegelSetzen(aktivitaetId: string, roh: Rohwerte): Promise<Ergebnis> {
    const { werte, fehler } = Routen.wpRegelPruefen(roh);
    if (fehler) return absage(fehler);
    return angabenAendern(this, aktivitaetId, (_bisher, punkte) =>
      punkte?.handErlaubt ? werte : routeFehler('Für diese Route gibt es keine Wechselpunkte.'),
    );
  },

  async wechselpunktHandNeu(
    aktivitaetId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string }>> {
    const { werte, fehler } = Routen.handPunktPruefen(roh);
    if (fehler) return absage(fehler);
    const id = neueId('wp');
    // The limit is checked against the list in the document at the time of the change, so an
    // addition that was queued ahead is counted. The id is null because no point has to be there
    // yet.
    const ergebnis = await wechselpunktHandAendern(this, aktivitaetId, null, (eigene) =>
      eigene.length < WP_HAND_MAX
        ? [...eigene, { id, ...werte, am: this.jetzt() }]
        : routeFehler(`Es sind höchstens ${WP_HAND_MAX} Wechselpunkte von Hand möglich.`),
    );
    return ergebnis.ok ? { ok: true, id } : ergebnis;
  },

  async wechselpunktHandBenennen(
    aktivitaetId: string,
    id: string,
    roh: unknown,
  ): Promise<Ergebnis> {
    const name = alsText(roh);
    const fehler = Routen.wpNameFehler(name);
    if (fehler) return routeFehler(fehler, 'name');
    return wechselpunktHandAendern(this, aktivitaetId, id, (eigene) =>
      eigene.map((punkt) => (punkt.id === id ? { ...punkt, name } : punkt)),
    );
  },

  // Deleting the same point a second time is refused, since its id is no longer in the list.
  wechselpunktHandLoeschen(aktivitaetId: string, id: string): Promise<Ergebnis> {
    return wechselpunktHandAendern(this, aktivitaetId, id, (eigene) =>
      eigene.filter((punkt) => punkt.id !== id),
    );
  },

  /** Names a waypoint of the file by the index of its first route point, in the route that was shown. */
  async wechselpunktBenennen(
    aktivitaetId: string,
    index: number,
    name: string,
    gezeigteRoute?: string,
  ): Promise<Ergebnis<{ name: string }>> {
    const ergebnis = await angabenAendern(this, aktivitaetId, (bisher, punkte, routeId) => {
      // An index means something only within one route, so a name meant for another route is
      // refused. Without `gezeigteRoute` this comparison is left out.
      if (gezeigteRoute && gezeigteRoute !== routeId) return routeFehler(GIBT_ES_NICHT);
      if (!punkte?.moeglich) return routeFehler('Diese Route hat keine Wechselpunkte.');
      // Hand points don't count here, even with the same index; they are named by their id in
      // wechselpunktHandBenennen.
      if (!punkte.liste.some((punkt) => !punkt.hand && punkt.index === index))
        return routeFehler(GIBT_ES_NICHT);
      const { namen, fehler } = Routen.wpNamenSetzen(bisher.namen, index, name);
      return namen ? { namen } : routeFehler(fehler, 'name');
    });
    return ergebnis.ok ? { ok: true, name } : ergebnis;
  },
});

type WechselpunktDaten = typeof wechselpunktDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends WechselpunktDaten {}
}

/** `id` names the point that must be there, where the change is of one. */
function wechselpunktHandAendern(
  tuer: Daten,
  aktivitaetId: string,
  id: string | null,
  aendern: (eigene: readonly Routen.Handpunkt[]) => Routen.Handpunkt[] | Absage,
): Promise<Ergebnis> {
  return angabenAendern(tuer, aktivitaetId, (bisher, punkte) => {
    if (!punkte?.handErlaubt)
      return routeFehler('Für diese Route kannst du keine Wechselpunkte eintragen.');
    if (id !== null && !bisher.eigene.some((punkt) => punkt.id === id))
      return routeFehler(GIBT_ES_NICHT);
    const eigene = aendern(bisher.eigene);
    // An array is the new list, anything else the refusal, which is passed on unchanged.
    return Array.isArray(eigene) ? { eigene } : eigene;
  });
}

/** Lays a change over the document inside its queue. Without a route `aendern` gives its refusal. */
async function angabenAendern(
  tuer: Daten,
  aktivitaetId: string,
  aendern: (
    bisher: Wechselpunktangaben,
    punkte: Routen.Wechselpunkte | undefined,
    routeId: string,
  ) => Partial<Wechselpunktangaben> | Absage,
): Promise<Ergebnis> {
  const ansicht = await tuer.routeAnsicht(aktivitaetId);
  if (!ansicht.ok) return ansicht;
  const routeId = ansicht.route?.id ?? '';
  const id = wechselpunktDokId(routeId);
  // Carries a refusal out of the callback, whose return value goes to einstellungAendern and not
  // to the caller.
  let ergebnis: Ergebnis = { ok: true };
  await tuer.einstellungAendern(id, (dok) => {
    const bisher = wechselpunktangaben(dok);
    const neu = aendern(bisher, ansicht.route?.wechselpunkte, routeId);
    // A refusal is told by its key `fehler`, so no field of the document may have that name.
    if (!('fehler' in neu)) {
      // `neu` comes after `bisher` and replaces only the fields it names: a change of `eigene`
      // leaves `namen` as it was.
      return { ...dok, id, routeId, ...bisher, ...neu, geaendertAm: tuer.jetzt() };
    }
    ergebnis = neu;
    return null;
  });
  return ergebnis;
}
