import * as Hilfen from '../regeln/hilfen/index.ts';
import { type Aenderung, type Eintrag, gleich, type Verlaufsschritt } from '../regeln/verlauf.ts';
import { haken } from './ablauf/haken.ts';
import { h, type Kind } from './h.ts';

/** A tank gets an entry with every refuelling; older ones are drawn only when the block is opened. */
const SOFORT_GEZEICHNET = 30;

/** Everything that was ever written about a record, newest first; nothing is left out. */
export function verlaufBlock(schritte: readonly Verlaufsschritt[]): HTMLElement {
  const jeId = new Map(schritte.map(({ eintrag }) => [eintrag.id, eintrag]));
  const verlauf = schritte.map((schritt) => mitEigenem(schritt, jeId));
  const neue = verlauf.slice(0, SOFORT_GEZEICHNET);
  const liste = h(
    'ol',
    null,
    neue.map((schritt, i) => eintrag(schritt, i === 0)),
  );
  const aeltereZeichnen = () => {
    liste.append(...verlauf.slice(neue.length).map((schritt) => eintrag(schritt, false)));
  };
  const block = h(
    'details',
    { class: 'verlauf klappe' },
    h('summary', { text: `Verlauf der Eintragungen (${verlauf.length})` }),
    liste,
  );
  block.addEventListener('toggle', aeltereZeichnen, { once: true });
  return block;
}

/**
 * An entry from another device may not have known the one before it. Then it tells only of what its user
 * has changed, and one that lays both together has changed nothing.
 */
function mitEigenem(schritt: Verlaufsschritt, jeId: ReadonlyMap<string, Eintrag>): Verlaufsschritt {
  const { eintrag, vorher, aenderungen } = schritt;
  if (eintrag.vereint) return { ...schritt, aenderungen: [] };
  const gesehener = jeId.get(eintrag.korrekturZu ?? '');
  const gesehene = gesehener?.werte ?? eintrag.davor;
  if (!gesehene || gesehener === vorher) return schritt;
  const eigene = aenderungen.filter(({ key }) =>
    [vorher?.werte, eintrag.werte].some((werte) => werte && key in werte)
      ? !gleich(gesehene[key], eintrag.werte[key])
      : // A place or a visibility is no value: only an entry that has changed it tells of it. Each has a kind.
        key !== 'art' || 'artVorher' in eintrag,
  );
  return { ...schritt, aenderungen: eigene };
}

function eintrag(schritt: Verlaufsschritt, aktuell: boolean): HTMLElement {
  const { erstelltAm, gast } = schritt.eintrag;
  return h(
    'li',
    { class: aktuell && 'aktuell' },
    h(
      'p',
      { class: 'wann' },
      Hilfen.zeitpunkt(erstelltAm),
      aktuell && [' ', h('span', { text: 'aktuell' })],
      gast && ` von ${gast.name} (Leiher)`,
    ),
    schritt.vorher
      ? aenderung(schritt, schritt.vorher)
      : h('p', { text: 'Angelegt, per Handeingabe' }),
    haken.verlaufZusatz?.(schritt.eintrag),
  );
}

function aenderung({ eintrag, art, aenderungen }: Verlaufsschritt, vorher: Eintrag): Kind {
  const text = eintrag.vereint ? 'Von mehreren Geräten zusammengeführt' : schrittText(art, vorher);
  return [
    h('p', { class: 'schritt', text }),
    aenderungen.length > 0 && h('ul', null, aenderungen.map(zeile)),
  ];
}

function schrittText(art: Verlaufsschritt['art'], vorher: Eintrag): string {
  switch (art) {
    case 'verschoben':
      return 'Verschoben';
    case 'ausgeblendet':
      return 'Ausgeblendet';
    case 'eingeblendet':
      return 'Wieder eingeblendet';
    default:
      return `Korrektur zu Eintrag vom ${Hilfen.zeitpunkt(vorher.erstelltAm)}`;
  }
}

function zeile({ label, feld, alt, neu }: Aenderung): HTMLElement {
  const text = (wert: Aenderung['alt']) => Hilfen.wert(feld, wert) ?? 'nicht angegeben';
  return h('li', null, `${label}: `, h('del', { text: text(alt) }), ' → ', text(neu));
}
