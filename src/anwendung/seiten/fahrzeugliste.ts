import { abgegebene, aktive } from '../../fahrzeuge/regeln/bestand.ts';
import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abgabeSatz } from '../../fahrzeuge/seiten/abgabe.ts';
import { WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { kennungVon, schild } from '../../fahrzeuge/seiten/schild.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';

export async function seiteListe(): Promise<void> {
  // TODO(freigaben): first wait up to 3 seconds for the lending synchronisation
  // TODO(werkstatt): fristenUebersicht, for the hint on due deadlines in each row
  // TODO(papiere): nachweisUebersicht, for the hint on expiring proofs in each row
  const alle = await daten().fahrzeugListe({ alle: true });
  const eigene = aktive(alle);
  const fruehere = abgegebene(alle);
  seite(
    'Meine Fahrzeuge',
    [
      krumen([...WEG_FAHRZEUGE.slice(0, 2), ['Fahrzeuge']]),
      h('h1', { text: 'Meine Fahrzeuge' }),
      eigene.length > 0 ? zeilen(eigene, eigeneZeile) : nochKeines(),
      // TODO(freigaben): borrowed vehicles in groups of their own, „Geliehen“ and „Beendete Leihen“
      fruehere.length > 0 &&
        h(
          'details',
          { class: 'klappe' },
          h('summary', { text: `Abgegebene Fahrzeuge (${fruehere.length})` }),
          zeilen(fruehere, abgegebeneZeile),
        ),
      importUndExport(),
    ],
    leiste(verweis('Zurück', '#/stammdaten'), verweis('Fahrzeug anlegen', '#/neu', 'knopf')),
  );
}

function nochKeines(): HTMLElement {
  return h(
    'div',
    { class: 'leer' },
    h('p', null, h('strong', { text: 'Hier ist noch kein Fahrzeug.' })),
    h('p', {
      text: 'Lege dein erstes Fahrzeug an. Es genügt zuerst die Bezeichnung und die Fahrzeugart. Alles andere kannst du jederzeit nachtragen.',
    }),
  );
}

function zeilen(
  staende: readonly Fahrzeugstand[],
  zeile: (stand: Fahrzeugstand) => HTMLElement,
): HTMLElement {
  return h(
    'ul',
    { class: 'eintraege' },
    staende.map((stand) => h('li', null, zeile(stand))),
  );
}

function eigeneZeile(stand: Fahrzeugstand): HTMLElement {
  return fahrzeugZeile(stand, artName(stand));
}

function abgegebeneZeile(stand: Fahrzeugstand): HTMLElement {
  const { abgabe } = stand.fahrzeug;
  return fahrzeugZeile(stand, [artName(stand), abgabe && ` · ${abgabeSatz(abgabe)}`]);
}

/** A vehicle as one link: its name, what is to be said about it, its identifier. */
function fahrzeugZeile(stand: Fahrzeugstand, angaben: Kind): HTMLElement {
  const { id, art } = stand.fahrzeug;
  return h(
    'a',
    {
      class: 'eintrag fahrzeug',
      'data-welt': Fahrzeugarten.artSicher(art).welt,
      href: `#/fahrzeug/${enc(id)}`,
    },
    h(
      'span',
      { class: 'fahrzeug-text' },
      h('strong', { text: nameVon(stand) }),
      ' ',
      h('span', { class: 'fahrzeug-art' }, angaben),
    ),
    ' ',
    schild(art, kennungVon(art, stand.aktuell.werte)),
  );
}

function artName({ fahrzeug }: Fahrzeugstand): string {
  return Fahrzeugarten.artSicher(fahrzeug.art).name;
}

function importUndExport(): HTMLElement | null {
  const knoepfe = [
    verweis('Import (Excel oder CSV)', '#/einstellungen/import'),
    verweis('Export (Excel oder CSV)', '#/einstellungen/export'),
    verweis('Übergabedatei einlesen', '#/einstellungen/uebernehmen'),
  ];
  if (!knoepfe.some(Boolean)) return null;
  return h(
    'section',
    { class: 'block' },
    h('h2', { text: 'Import und Export' }),
    h('p', {
      text: 'Schon eine Tabelle mit deinen Fahrzeugen? Übernimm sie aus Excel oder CSV, oder gib deine Daten als Excel- oder CSV-Datei aus. Ein Fahrzeug von einem früheren Besitzer bekommen? Lies seine Übergabedatei ein.',
    }),
    h('div', { class: 'knopfreihe' }, knoepfe),
  );
}
