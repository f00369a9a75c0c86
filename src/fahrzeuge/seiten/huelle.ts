import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsListe, type Werte } from '../../kern/regeln/werte.ts';
import { hilfe } from '../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../kern/seiten/fakten.ts';
import { h } from '../../kern/seiten/h.ts';
import type { Fahrzeugnamen } from '../regeln/bestand.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';

export interface Angabe {
  readonly label: string;
  readonly text: string | null;
}

/** Up to this many characters, two facts fit side by side on a phone. */
const KURZ_BIS = 12;

/** The outer data of a vehicle, group by group: what is known, then what is still open. */
export function huelle(artId: string, werte: Werte, namen: Fahrzeugnamen): HTMLElement[] {
  const lesbar = Fahrzeugarten.mitPunktnamen(werte);
  return Fahrzeugarten.gruppen(artId).map(({ id, titel, felder }) => {
    const angaben = felder.map((feld) => ({
      label: feld.label,
      text: anzeige(feld, lesbar, namen),
    }));
    return angabengruppe(titel, [
      ...(id === 'einordnung' ? groesse(artId, werte['laenge']) : []),
      ...angaben,
    ]);
  });
}

/** What is known as facts, and in one line what is not. A group without any value is just that line. */
export function angabengruppe(
  titel: string,
  angaben: readonly Angabe[],
  rang: 'h2' | 'h3' = 'h3',
): HTMLElement {
  const bekannte = angaben.filter(({ text }) => text !== null);
  const offene = angaben.filter(({ text }) => text === null);
  return h(
    'section',
    { class: bekannte.length > 0 ? 'angaben' : 'angaben offen' },
    h(rang, { text: titel }),
    bekannte.length > 0 && fakten(bekannte.map(fakt)),
    offene.length > 0 &&
      hilfe(`Noch nicht angegeben: ${offene.map(({ label }) => label).join(', ')}`),
  );
}

function fakt({ label, text }: Angabe): Fakt {
  return { label, text, lang: (text?.length ?? 0) > KURZ_BIS };
}

function anzeige(feld: Feld, werte: Werte, namen: Fahrzeugnamen): string | null {
  const wert = werte[feld.key];
  return feld.typ === 'fahrzeuge' ? fahrzeugliste(alsListe(wert), namen) : Hilfen.wert(feld, wert);
}

function fahrzeugliste(ids: readonly unknown[], namen: Fahrzeugnamen): string | null {
  const texte = ids.flatMap((id) => {
    const fahrzeug = namen.get(String(id));
    if (!fahrzeug) return [];
    return fahrzeug.abgegeben ? `${fahrzeug.name} (abgegeben)` : fahrzeug.name;
  });
  return texte.length > 0 ? texte.join(', ') : null;
}

/** Boats have a size class. It follows from the length and is never stored. */
function groesse(artId: string, laenge: unknown): Angabe[] {
  const klasse = Fahrzeugarten.groessenklasse(artId, laenge);
  if (!klasse) return [];
  return [
    { label: 'Größenklasse', text: `${klasse.name} (${klasse.text}, aus der Länge gerechnet)` },
  ];
}
