import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { alsListe, type Wert, type Werte } from '../../../kern/regeln/werte.ts';
import type { Eignungspunkt } from './anpassungen.ts';
import type { Welt } from './arten.ts';
import { art, istAnhaenger, vorfahren } from './baum.ts';
import { gleicherName, reinerName } from './namen.ts';
import { anpassen, geltendeAnpassungen } from './zustand.ts';

/** A point that a kind can be suited for or equipped with, as the form offers it. */
export interface Eignung extends Wahl {
  /** The point counts for activities; the user's own points are only notes. */
  readonly vorgegeben: boolean;
  readonly eigen: boolean;
  /** A point that an admin or developer created on this device. */
  readonly entwickler?: true;
}

interface Grundpunkt extends Wahl {
  readonly welten: readonly Welt[];
  readonly nurMitAntrieb?: true;
}

/**
 * The table order is the order in which the points are offered. No entry lists luft, so an
 * aircraft is offered created points alone.
 */
export const EIGNUNG: readonly Grundpunkt[] = [
  { wert: 'anhaenger_ziehen', label: 'Anhänger ziehen', welten: ['land'], nurMitAntrieb: true },
  { wert: 'traeger', label: 'Dach- oder Heckträger', welten: ['land'] },
  { wert: 'gelaende', label: 'Geländetauglich', welten: ['land'] },
  { wert: 'winter', label: 'Wintertauglich', welten: ['land'] },
  { wert: 'uebernachten', label: 'Übernachten', welten: ['land', 'wasser'] },
  { wert: 'kochen', label: 'Kochen', welten: ['land', 'wasser'] },
  { wert: 'bad_wc', label: 'Bad und WC', welten: ['land', 'wasser'] },
  { wert: 'beiboot_mitfuehren', label: 'Beiboot mitführen', welten: ['wasser'] },
  { wert: 'transport', label: 'Boot oder Fahrzeug transportieren', welten: ['land'] },
  { wert: 'wasserski', label: 'Wasserski oder Wakeboard', welten: ['wasser'] },
  { wert: 'angeln', label: 'Angeln', welten: ['wasser'] },
  { wert: 'tauchen', label: 'Tauchen', welten: ['wasser'] },
  { wert: 'segeln', label: 'Segeln', welten: ['wasser'] },
  { wert: 'anlanden', label: 'Anlanden und Übersetzen', welten: ['wasser'] },
];

/** What a new vehicle of a kind, or of one below it, is suited for until the user says otherwise. */
export const EIGNUNG_VORSCHLAG: ReadonlyMap<string, readonly string[]> = new Map([
  ['wohnmobil', ['uebernachten', 'kochen', 'bad_wc']],
  ['wohnwagen', ['uebernachten', 'kochen']],
  ['bootstrailer', ['transport']],
  ['hausboot', ['uebernachten', 'kochen', 'bad_wc']],
  ['segelboot', ['segeln']],
  ['segelboot-monohull', ['segeln']],
  ['segelboot-katamaran', ['segeln']],
  ['segelboot-jolle', ['segeln']],
  ['beiboot', ['anlanden']],
]);

export const MAX_PUNKTNAME = 60;
const FREMDER_PUNKT = 'ein Punkt von einem anderen Gerät';

/** Built-in points of the kind's world, then the created ones, the user's own last. */
export function eignungListe(artId: string): Eignung[] {
  const welt = art(artId)?.welt;
  // An unknown or deleted kind has no world to filter by, so not even created points are offered.
  if (!welt) return [];
  const anhaenger = istAnhaenger(artId);
  // For anhaenger the first point drops out through nurMitAntrieb although the world land matches;
  // auto keeps it.
  const grundpunkte = EIGNUNG.filter(
    (punkt) => punkt.welten.includes(welt) && !(punkt.nurMitAntrieb && anhaenger),
  );
  const { eignung } = geltendeAnpassungen();
  return [
    ...grundpunkte.map(({ wert, label }) => ({ wert, label, vorgegeben: true, eigen: false })),
    ...eignung.filter((punkt) => punkt.vorgabe).map(erstellterPunkt),
    ...eignung.filter((punkt) => !punkt.vorgabe).map(erstellterPunkt),
  ];
}

export function eignungVorschlag(artId: string): string[] {
  // The chain starts with the kind itself, so the nearest entry wins: an own kind below segelboot
  // has no entry and takes segeln from there.
  const quelle = vorfahren(artId).find((id) => EIGNUNG_VORSCHLAG.has(id));
  const vorschlag = (quelle && EIGNUNG_VORSCHLAG.get(quelle)) || [];
  // A suggestion that the form does not offer for this kind would be a chosen value without an
  // option, so it is dropped.
  const angeboten = eignungListe(artId).map(({ wert }) => wert);
  return vorschlag.filter((wert) => angeboten.includes(wert));
}

/**
 * The world plays no part here: segeln counts whatever the kind of the vehicle. A created point
 * needs vorgabe to count.
 */
export function eignungFuerAktivitaeten(wert: string): boolean {
  return (
    EIGNUNG.some((punkt) => punkt.wert === wert) ||
    geltendeAnpassungen().eignung.some((punkt) => punkt.id === wert && punkt.vorgabe)
  );
}

/** A point created on another device: each keeps its own list. */
export function istFremderPunkt(wert: Wert): boolean {
  // Built-in values lack the ep- prefix, so comparing with the created points is enough.
  const bekannte = geltendeAnpassungen().eignung.map(({ id }) => id);
  return typeof wert === 'string' && wert.startsWith('ep-') && !bekannte.includes(wert);
}

/** The values as people read them: the identifier of a point without a name here says nothing. */
export function mitPunktnamen(werte: Werte): Werte {
  const punkte = alsListe(werte['eignung']) as readonly Wert[];
  // The same object goes back when nothing needs replacing. Otherwise a copy is made, so the
  // identifiers in the given values stay as they are.
  if (!punkte.some(istFremderPunkt)) return werte;
  const eignung = punkte.map((punkt) => (istFremderPunkt(punkt) ? FREMDER_PUNKT : punkt));
  return { ...werte, eignung };
}

/**
 * The name is cleaned first, and that cleaned form is both checked and stored. A refusal returns
 * before anpassen, so it leaves the list of points unchanged.
 */
export function eignungAnlegen(
  id: string,
  name: unknown,
  vorgabe: boolean,
): Ergebnis<{ id: string; vorgabe: boolean }> {
  const { eignung } = geltendeAnpassungen();
  const rein = reinerName(name);
  const meldung = punktMeldung(rein, eignung);
  if (meldung) return absage({ name: meldung });
  anpassen({ eignung: [...eignung, { id, name: rein, vorgabe }] });
  return { ok: true, id, vorgabe };
}

function punktMeldung(name: string, erstellte: readonly Eignungspunkt[]): string | null {
  if (name === '') return 'Bitte einen Namen eingeben, zum Beispiel „Hundetauglich“.';
  if (name.length > MAX_PUNKTNAME) return `Bitte höchstens ${MAX_PUNKTNAME} Zeichen eingeben.`;
  // Built-in labels of all worlds are compared, so Segeln is taken even where the kind at hand
  // would not offer it.
  const vergeben = [...EIGNUNG.map(({ label }) => label), ...erstellte.map((punkt) => punkt.name)];
  return vergeben.some((anderer) => gleicherName(anderer, name))
    ? 'Diesen Punkt gibt es schon.'
    : null;
}

/**
 * Without vorgabe the spread adds nothing, so entwickler is absent rather than false, which its
 * type would not allow.
 */
function erstellterPunkt({ id, name, vorgabe }: Eignungspunkt): Eignung {
  return {
    wert: id,
    label: name,
    vorgegeben: vorgabe,
    eigen: !vorgabe,
    ...(vorgabe && { entwickler: true }),
  };
}
