/*
 * Draws the entry page of the workshop with its choice of vehicles, and the workshop page of a
 * single vehicle. The first needs only counts per vehicle, while the second loads the cases
 * themselves and splits them into open and done. Both load before they draw, and the page of a
 * vehicle ends early when the vehicle is missing.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { absatz, block, eintraege, hilfe, klappe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import { funktionenSeite } from '../../../kern/seiten/menueSeite.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { istOffen } from '../../regeln/vorgang/einsatz.ts';
import type { VorgangEintrag, Vorgangszahlen } from '../../regeln/vorgang/liste.ts';
import { statusChip } from '../bausteine.ts';
import { fahrzeugwahl } from '../fahrzeugwahl.ts';
import { vorgangZeile, werkstattAdresse } from './bereich.ts';
import { warnungKarte } from './warnungKarte.ts';

export async function seiteWerkstattUebersicht(): Promise<void> {
  // A vehicle may be missing from the counts; it is then listed with „Nichts offen“ and without a
  // chip.
  const [fahrzeuge, zahlen] = await Promise.all([
    daten().fahrzeugListe(),
    daten().vorgaengeUebersicht(),
  ]);
  funktionenSeite(
    'Werkstatt',
    [
      absatz('Störungen melden, Arbeiten planen und erledigen. Wähle das Fahrzeug.'),
      fahrzeugwahl(fahrzeuge, (id) => ({
        href: werkstattAdresse(id),
        anzahl: offenText(zahlen[id]?.offen ?? 0),
        hinweis: einschraenkung(zahlen[id]),
      })),
    ],
    verweis('Adressen', '#/adressen'),
  );
}

export async function seiteWerkstatt(fahrzeugId: string): Promise<void> {
  const [fahrzeug, liste] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().vorgaengeListe(fahrzeugId),
  ]);
  if (!fahrzeug) return nichtGefunden('Fahrzeug nicht gefunden');
  // Has to wait for the list, which is handed in so that the warning is judged from the same cases
  // as the page shows. A missing vehicle has been turned away before.
  const warnung = await daten().vorgangWarnung(fahrzeugId, liste);
  const titel = `Werkstatt: ${nameVon(fahrzeug)}`;
  const adresse = fahrzeugAdresse(fahrzeugId);
  // The two filters are exact opposites, so a case lands in one block and not in both.
  const offene = liste.filter(({ aktuell }) => istOffen(aktuell.werte));
  const erledigte = liste.filter(({ aktuell }) => !istOffen(aktuell.werte));
  // The open block stays even with a count of 0 and then shows its hint, whereas the folded block
  // of done cases is left out when empty. The warning gets no case here and so offers a link
  // instead of buttons.
  seite(
    titel,
    [
      krumen([...KR_FUNKTIONEN, ['Werkstatt', '#/werkstatt'], [nameVon(fahrzeug)]]),
      h('h1', { text: titel }),
      warnungKarte(warnung),
      block(`Offen (${offene.length})`, zeilen(offene) ?? hilfe('Nichts offen.')),
      erledigte.length > 0 && klappe(`Erledigt (${erledigte.length})`, zeilen(erledigte)),
    ],
    leiste(
      verweis('Zum Fahrzeug', adresse),
      verweis('Arbeit planen', `${adresse}/arbeit/neu`),
      verweis('Störung melden', `${adresse}/stoerung/neu`, 'knopf'),
    ),
  );
}

/**
 * Null from here is what makes the caller show its hint.
 */
function zeilen(liste: readonly VorgangEintrag[]): HTMLElement | null {
  return eintraege(liste.map((eintrag) => vorgangZeile(eintrag, true)));
}

function offenText(anzahl: number): string {
  return anzahl === 0 ? 'Nichts offen' : pluralisiert(anzahl, 'offener Vorgang', 'offene Vorgänge');
}

function einschraenkung(zahlen?: Vorgangszahlen): HTMLElement | null {
  const vorgaenge = (n: number) => pluralisiert(n, 'Vorgang', 'Vorgänge');
  // The heavier restriction wins and hides the lighter: with 1 case under `nicht` and 2 under
  // `bedingt`, the chip speaks of the 1 only. A count of 0 is treated like a missing one.
  if (zahlen?.nicht)
    return statusChip(`${vorgaenge(zahlen.nicht)}: nicht einsatzfähig`, 'ueberfaellig');
  return zahlen?.bedingt
    ? statusChip(`${vorgaenge(zahlen.bedingt)}: nur bedingt einsatzfähig`, 'bald')
    : null;
}
