/*
 * Puts together the component form from its state and the `vorhaben`, which decides whether kind
 * and owner are asked. While a kind is still to be chosen, only the hint, the errors and that
 * choice appear. Choosing one changes the shared state inside `aendern`, and the fields then
 * depend on the new kind.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { fehlerkasten, feldgruppe } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import * as Komponenten from '../../regeln/komponenten/index.ts';
import { istStrom } from '../../regeln/versorgung/index.ts';
import { merkmaleElement } from './merkmale.ts';
import { tankfragen, verbraucherfragen } from './versorgung.ts';
import type { Vorhaben } from './vorhaben.ts';
import { type Formular, frage } from './zustand.ts';

/** The content of the component form, from top to bottom. */
export function komponentenfelder(f: Formular, vorhaben: Vorhaben): Kind {
  const { art, fehler } = f.zustand;
  // A missing kind holds the fields back only where the form asks for it; elsewhere they appear
  // without one.
  const ohneArt = vorhaben.fragtArt && !art;
  return [
    ohneArt &&
      absatz('Wähle zuerst die Art. Dann erscheinen die Felder. Nur die Bezeichnung ist Pflicht.'),
    fehlerkasten(fehler),
    vorhaben.fragtArt && artwahl(f),
    !ohneArt && [
      vorhaben.fragtBesitz && frage(f, BESITZ),
      frage(f, bezeichnung(vorhaben.haupt)),
      art === 'tank' ? tankfragen(f) : verbraucherfragen(f),
      Komponenten.gruppen().map((gruppe) =>
        feldgruppe(
          gruppe,
          gruppe.felder.map((feld) =>
            feld.typ === 'liste' ? merkmaleElement(f, feld) : frage(f, feld),
          ),
        ),
      ),
    ],
  ];
}

const BESITZ: Feld = {
  key: 'bleibt',
  label: 'Wem gehört das neue Teil?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [
    { wert: 'ja', label: 'Bleibt am Fahrzeug (der Besitzer bekommt es)' },
    { wert: 'nein', label: 'Gehört mir (bleibt bei mir)' },
  ],
};

function bezeichnung(haupt: boolean): Feld {
  const hilfe = haupt
    ? 'Zum Beispiel „Motor Backbord“. Bei zwei gleichen Teilen hilft ein Zusatz.'
    : 'Zum Beispiel „Einspritzpumpe“';
  return { key: 'bezeichnung', label: 'Bezeichnung', typ: 'text', hilfe };
}

function artwahl({ zustand, aendern }: Formular): HTMLElement {
  const waehlen = (art: Komponenten.Komponentenart | null) => {
    const { werte } = zustand;
    zustand.art = art?.id ?? '';
    // The messages belong to the fields of the kind before.
    zustand.fehler = {};
    // Only an empty name is filled. A name from an earlier choice counts as entered, so going from
    // engine to tank keeps it. „Sonstiges“ would say nothing as a name, so it leaves the field
    // empty.
    if (!alsText(werte['bezeichnung']) && art?.id !== 'sonstiges') werte['bezeichnung'] = art?.name;
    // Electricity does not come from a tank, so a form that had it as its substance must not carry
    // it over when the kind becomes tank.
    if (art?.id === 'tank' && istStrom(werte['stoff'])) werte['stoff'] = '';
  };
  return feldElement(Komponenten.ART_FELD, zustand.art, zustand.fehler['art'], ({ target }) =>
    aendern(() => waehlen(Komponenten.art((target as HTMLInputElement).value)), '#f-bezeichnung'),
  );
}
