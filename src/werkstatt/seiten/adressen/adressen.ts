/*
 * Renders the list of addresses and the page of a single one with the cases that refer to it. Each
 * page function loads its data first and then passes finished elements to the page frame. Rows,
 * card and links take their hashes from wegmarken.ts, so the routes of an address stay in step.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import {
  ausgeblendetChip,
  block,
  eintraege,
  hilfe,
  knopfreihe,
  kopfkarte,
  leer,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { stammdatenSeite } from '../../../kern/seiten/menueSeite.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { verschlossenes } from '../../../papiere/seiten/verschlossen.ts';
import type { AdresseGezaehlt, Verweisender } from '../../daten/adressen.ts';
import {
  type Adresse,
  type Adresswerte,
  adressArtLabel,
  adressFelder,
} from '../../regeln/adresse.ts';
import { statusChip } from '../bausteine.ts';
import { vorgangAdresse } from '../vorgaenge/bereich.ts';
import { adresseHash, UNTER_ADRESSEN } from './wegmarken.ts';

/**
 * `eintraege` must give null or undefined for an empty list, as `??` then puts the hint in its
 * place.
 */
export async function seiteAdressen(): Promise<void> {
  const adressen = await daten().adressenListe();
  stammdatenSeite(
    'Adressen',
    [
      hilfe(
        'Eine Liste für alle Fahrzeuge: Werkstätten, Lieferanten und Händler. Eine Arbeit in der Werkstatt kann darauf verweisen.',
      ),
      eintraege(adressen.map(adressZeile)) ??
        leer(
          'Noch keine Adresse. Lege zum Beispiel deine Werkstatt oder einen Lieferanten für Ersatzteile an.',
        ),
    ],
    verweis('Adresse anlegen', '#/adressen/neu', 'knopf'),
  );
}

export async function seiteAdresse(id: string): Promise<void> {
  const geladen = await daten().adresseLaden(id);
  if (!geladen) return nichtGefunden('Adresse nicht gefunden');
  const name = geladen.aktuell.werte.bezeichnung;
  // The history block appears only from the second entry on; an address that was never changed has
  // a single state and nothing to compare. Parts that turn out `false` are left out in this way
  // throughout the page.
  seite(
    name,
    [
      krumen([...UNTER_ADRESSEN, [name]]),
      karte(geladen),
      block(
        'Vorgänge mit dieser Adresse',
        eintraege(geladen.vorgaenge.map(vorgangZeile)) ??
          hilfe(
            'Noch kein Vorgang verweist auf diese Adresse. Bei einer Arbeit wählst du sie unter „Wer macht die Arbeit?“.',
          ),
      ),
      geladen.verlauf.length > 1 && verlaufBlock(geladen.verlauf),
    ],
    leiste(
      verweis('Zur Liste', '#/adressen'),
      verweis('Angaben ändern', `${adresseHash(id)}/aendern`, 'knopf'),
    ),
  );
}

function adressZeile({
  objekt,
  aktuell: { werte },
  anzahlVorgaenge,
}: AdresseGezaehlt): HTMLElement {
  // At zero cases `vorgaenge` is `false`, so the row leaves the count out instead of showing a
  // zero.
  const ort = aufgezaehlt([werte.plz, werte.ort], ' ');
  const vorgaenge =
    anzahlVorgaenge > 0 && Hilfen.pluralisiert(anzahlVorgaenge, 'Vorgang', 'Vorgänge');
  // The chip expects a whole state, so the unpacked values are wrapped again.
  return zeile({
    href: adresseHash(objekt.id),
    titel: werte.bezeichnung,
    angaben: [aufgezaehlt([adressArtLabel(werte), ort, vorgaenge])],
    rechts: ausgeblendetChip({ aktuell: { werte } }),
  });
}

function karte({ objekt, aktuell }: Adresse): HTMLElement {
  const { werte, erstelltAm } = aktuell;
  // The kind already heads the card and is filtered out here. Fields without text drop out too, so
  // an address with just name and kind ends up with an empty list. The cast relies on the field
  // keys being keys of `Adresswerte`; the compiler does not check that.
  const angaben = adressFelder()
    .filter(({ key }) => key !== 'art')
    .map((feld) => ({
      label: feld.label,
      text: Hilfen.wert(feld, werte[feld.key as keyof Adresswerte]),
    }))
    .filter(({ text }) => text);
  // Whatever `verschlossenes` returns takes precedence over the hint. The hint that there are no
  // further details therefore shows only if it returns nothing and no facts are listed.
  return kopfkarte(
    adressArtLabel(werte),
    werte.bezeichnung,
    ausgeblendetChip({ aktuell: { werte } }),
    angaben.length > 0 && fakten(angaben),
    verschlossenes(aktuell) ?? (angaben.length === 0 && hilfe('Noch keine weiteren Angaben.')),
    hilfe(`Stand vom ${Hilfen.zeitpunkt(erstelltAm)}, per Handeingabe`),
    knopfreihe(verweis('Angaben ändern', `${adresseHash(objekt.id)}/aendern`)),
  );
}

function vorgangZeile({ id, bezeichnung, fahrzeugName, status }: Verweisender): HTMLElement {
  // Through `ZUSTAND`, 'ok' is shown as 'gut' and 'unbekannt' as 'neutral', so an open case
  // carries no warning colour in this list.
  return zeile({
    href: vorgangAdresse(id),
    titel: bezeichnung,
    angaben: [`an: ${fahrzeugName}`],
    rechts: status === 'erledigt' ? statusChip('Erledigt', 'ok') : statusChip('Offen', 'unbekannt'),
  });
}
