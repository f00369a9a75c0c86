import { abgegebene, aktive } from '../../fahrzeuge/regeln/bestand.ts';
import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abgabeSatz } from '../../fahrzeuge/seiten/abgabe.ts';
import { WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { fahrzeugZeile } from '../../fahrzeuge/seiten/zeile.ts';
import { absatz, block, eintraege, klappe, knopfreihe, leer } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { nachweisHinweis } from '../../papiere/seiten/nachweise/status.ts';
import { fristHinweis } from '../../werkstatt/seiten/fristen/bereich.ts';

export async function seiteListe(): Promise<void> {
  // TODO(freigaben): first wait up to 3 seconds for the lending synchronisation
  const [alle, fristen, nachweise] = await Promise.all([
    daten().fahrzeugListe({ alle: true }),
    daten().fristenUebersicht(),
    daten().nachweisUebersicht(),
  ]);
  const eigeneZeile = (stand: Fahrzeugstand) =>
    fahrzeugZeile(stand, {
      hinweise: [
        fristHinweis(fristen[stand.fahrzeug.id]),
        nachweisHinweis(nachweise[stand.fahrzeug.id]),
      ],
    });
  const eigene = aktive(alle);
  const fruehere = abgegebene(alle);
  seite(
    'Meine Fahrzeuge',
    [
      krumen([...WEG_FAHRZEUGE.slice(0, 2), ['Fahrzeuge']]),
      h('h1', { text: 'Meine Fahrzeuge' }),
      eintraege(eigene.map(eigeneZeile)) ?? nochKeines(),
      // TODO(freigaben): borrowed vehicles in groups of their own, „Geliehen“ and „Beendete Leihen“
      fruehere.length > 0 &&
        klappe(
          `Abgegebene Fahrzeuge (${fruehere.length})`,
          eintraege(fruehere.map(abgegebeneZeile)),
        ),
      importUndExport(),
    ],
    leiste(verweis('Zurück', '#/stammdaten'), verweis('Fahrzeug anlegen', '#/neu', 'knopf')),
  );
}

function nochKeines(): HTMLElement {
  return leer(
    'Hier ist noch kein Fahrzeug.',
    'Lege dein erstes Fahrzeug an. Es genügt zuerst die Bezeichnung und die Fahrzeugart. Alles andere kannst du jederzeit nachtragen.',
  );
}

function abgegebeneZeile(stand: Fahrzeugstand): HTMLElement {
  const { abgabe } = stand.fahrzeug;
  return fahrzeugZeile(stand, { zusatz: abgabe && abgabeSatz(abgabe) });
}

function importUndExport(): HTMLElement | null {
  const knoepfe = knopfreihe(
    verweis('Import (Excel oder CSV)', '#/einstellungen/import'),
    verweis('Export (Excel oder CSV)', '#/einstellungen/export'),
    verweis('Übergabedatei einlesen', '#/einstellungen/uebernehmen'),
  );
  if (!knoepfe) return null;
  return block(
    'Import und Export',
    absatz(
      'Schon eine Tabelle mit deinen Fahrzeugen? Übernimm sie aus Excel oder CSV, oder gib deine Daten als Excel- oder CSV-Datei aus. Ein Fahrzeug von einem früheren Besitzer bekommen? Lies seine Übergabedatei ein.',
    ),
    knoepfe,
  );
}
