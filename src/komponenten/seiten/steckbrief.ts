/*
 * Builds the card at the head of a component's page. It joins the place of the component in the
 * vehicle, warnings about being hidden or removed, and its values group by group, each field
 * turned into one or more facts by `angaben`. The caller's own content follows, and the date of
 * the current state closes the card.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { type Angabe, angabengruppe } from '../../fahrzeuge/seiten/huelle.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { absatz, hilfe, kopfkarte, warnkarte } from '../../kern/seiten/bloecke.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import type { KomponenteGeladen } from '../regeln/komponente.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';

/** The head of a component's page: where it sits and all its values, followed by `weiteres`. */
export function steckbrief(c: KomponenteGeladen, ...weiteres: Kind[]): HTMLElement {
  const { parentId, art } = c.komponente;
  const { werte, erstelltAm } = c.aktuell;
  // A part is just called „Teil“; a main component bears the name of its kind. With an unknown
  // kind the colon falls away too, leaving for example „Schale 1“.
  const was = parentId ? 'Teil' : Komponenten.art(art)?.name;
  return kopfkarte(
    `Schale ${c.tiefe}${was ? `: ${was}` : ''}`,
    nameVon(c),
    absatz(`gehört zu: ${nameVon(c.weg.at(-1) ?? { aktuell: c.fahrzeugAktuell })}`),
    [verdecktText(c), ausgebautText(werte)].map(
      (text) => text && warnkarte('warnung', null, absatz(text)),
    ),
    Komponenten.gruppen().map(({ titel, felder }) =>
      angabengruppe(
        titel,
        felder.flatMap((feld) => angaben(feld, werte)),
        'h2',
      ),
    ),
    weiteres,
    hilfe(`Stand vom ${Hilfen.zeitpunkt(erstelltAm)}, per Handeingabe`),
  );
}

/**
 * The component's own state goes first: if it is hidden itself, a hidden one above is not
 * mentioned. One hidden component anywhere on the way up is enough for the second text.
 */
function verdecktText({ komponente, weg }: KomponenteGeladen): string | null {
  if (komponente.ausgeblendet) {
    return 'Diese Komponente ist ausgeblendet. Sie zählt nicht für die Ausrüstungsprüfung, den Grundcheck und den Motorschalter. Die Teile darunter sind mit verdeckt.';
  }
  return weg.some((oben) => oben.komponente.ausgeblendet)
    ? 'Eine Komponente darüber ist ausgeblendet und verdeckt dieses Teil. Es zählt deshalb nicht für die Prüfungen.'
    : null;
}

function ausgebautText({ ausgebautAm }: Werte): string | null {
  if (!ausgebautAm) return null;
  return `Ausgebaut am ${Hilfen.datum(String(ausgebautAm))}. Dieses Teil ist nicht mehr im Fahrzeug.`;
}

/** Each feature is a fact of its own. */
function angaben(feld: Feld, werte: Werte): Angabe[] {
  // Only a list field is split up. Without any features it falls through to the ordinary line, so
  // the field still appears under its label.
  const merkmale = feld.typ === 'liste' ? Komponenten.merkmalzeilen(werte) : [];
  return merkmale.length > 0
    ? merkmale.map((zeile) => ({ label: zeile.name, text: Komponenten.merkmalWert(zeile) }))
    : [{ label: feld.label, text: Hilfen.wert(feld, werte[feld.key]) }];
}
