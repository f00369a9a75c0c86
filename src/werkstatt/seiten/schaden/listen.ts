/*
 * Shows the way to the damage reports in two steps: first the choice of vehicle with the number of
 * reports, then the reports of one vehicle. Both pages load what they need in parallel before
 * drawing. Hidden reports are not dropped but moved into a fold below the others, and rows in both
 * places are built by the same function.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { absatz, eintraege, klappe, leer, zeile } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { funktionenSeite } from '../../../kern/seiten/menueSeite.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Bericht } from '../../regeln/schadensbericht/bericht.ts';
import * as Schadensbericht from '../../regeln/schadensbericht/index.ts';
import { fahrzeugwahl } from '../fahrzeugwahl.ts';
import { berichtAdresse, berichteAdresse, UNTER_SCHADEN } from './wegmarken.ts';

export async function seiteSchadensberichte(): Promise<void> {
  const [fahrzeuge, anzahl] = await Promise.all([
    daten().fahrzeugListe(),
    daten().schadensberichteAnzahl(),
  ]);
  // A vehicle without reports may be missing from the counts, so anzahl[id] can be undefined;
  // anzahlText copes with that. The request to choose appears once there is a vehicle to choose.
  funktionenSeite('Schadensbericht', [
    absatz(Schadensbericht.TEXT_EINLEITUNG),
    fahrzeuge.length > 0 && absatz('Wähle das Fahrzeug.'),
    fahrzeugwahl(fahrzeuge, (id) => ({
      href: berichteAdresse(id),
      anzahl: anzahlText(anzahl[id]),
    })),
  ]);
}

export async function seiteSchadensberichteFahrzeug(fahrzeugId: string): Promise<void> {
  // The list is asked for with true and then split by ausgeblendet below, so it has to contain the
  // hidden reports too.
  const [fahrzeug, berichte] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().schadensberichteListe(fahrzeugId, true),
  ]);
  if (!fahrzeug) return nichtGefunden('Fahrzeug nicht gefunden');
  const titel = `Schadensbericht: ${nameVon(fahrzeug)}`;
  const sichtbare = berichte.filter(({ ausgeblendet }) => !ausgeblendet);
  const verborgene = berichte.filter(({ ausgeblendet }) => ausgeblendet);
  // An empty list of visible reports falls back to the hint text. The fold is added when there is
  // something hidden, and its title carries the count, for example "Ausgeblendet (1)".
  seite(
    titel,
    [
      krumen([...UNTER_SCHADEN, [nameVon(fahrzeug)]]),
      h('h1', { text: titel }),
      eintraege(sichtbare.map(berichtZeile)) ?? leer('Noch kein Bericht für dieses Fahrzeug.'),
      verborgene.length > 0 &&
        klappe(`Ausgeblendet (${verborgene.length})`, eintraege(verborgene.map(berichtZeile))),
    ],
    leiste(
      verweis('Zurück', '#/schadensbericht'),
      verweis('Neuer Bericht', fahrzeugAdresse(fahrzeugId, 'schadensbericht/neu'), 'knopf'),
    ),
  );
}

/**
 * Zero and a missing count lead to the same text, because both are falsy.
 */
function anzahlText(anzahl?: number): string {
  return anzahl ? Hilfen.pluralisiert(anzahl, 'Bericht', 'Berichte') : 'Noch kein Bericht';
}

/**
 * A kind of damage without a known label is shown as 'Schaden', so the link does not lose its
 * title.
 */
function berichtZeile({ id, werte }: Bericht): HTMLElement {
  return zeile({
    href: berichtAdresse(id),
    titel: Schadensbericht.labelVon(Schadensbericht.ARTEN, werte.schadenart) ?? 'Schaden',
    angaben: [aufgezaehlt([Hilfen.datum(werte.datum), werte.ort])],
  });
}
