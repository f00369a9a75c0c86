/*
 * Leads from the choice of a vehicle to the form that gives it away. Each tile of the first page
 * links to the 'abgeben' address of its vehicle. The form page loads that vehicle, turns away what
 * can't be given away, and leaves input and saving to einfachFormular. After saving, the user
 * lands on the 'uebergabe' address, where the files are made.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz, block, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kachel, kacheln } from '../../../kern/seiten/kacheln.ts';
import { funktionenSeite } from '../../../kern/seiten/menueSeite.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { weiterleiten } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';

/**
 * An empty list gets a sentence in place of the tiles, so the page never ends after its
 * introduction.
 */
export async function seiteAbgebenWahl(): Promise<void> {
  const fahrzeuge = await daten().freigabeFahrzeuge();
  funktionenSeite('Fahrzeug abgeben', [
    absatz(
      'Wähle das Fahrzeug, das du verkauft, verschenkt oder stillgelegt hast. Danach kannst du die Übergabedatei und die Technik-Akte erstellen.',
    ),
    fahrzeuge.length > 0
      ? kacheln(
          ...fahrzeuge.map(({ id, name }) =>
            kachel(name, 'Dieses Fahrzeug abgeben', fahrzeugAdresse(id, 'abgeben')),
          ),
        )
      : hilfe('Du hast kein Fahrzeug, das du abgeben könntest.'),
  ]);
}

/** A vehicle that is gone already leads on to its hand-over, a borrowed one back to itself. */
export async function seiteAbgeben(id: string): Promise<void> {
  const geladen = await daten().fahrzeugLaden(id);
  // Has to come first, as the next line reads from the loaded vehicle.
  if (!geladen) return nichtGefunden('Fahrzeug nicht gefunden');
  const { geliehen, abgabe } = geladen.fahrzeug;
  // Borrowed is tested before given away, so a vehicle that is both leads back to itself and not
  // to the hand-over.
  if (geliehen) return weiterleiten(fahrzeugAdresse(id));
  if (abgabe) return weiterleiten(fahrzeugAdresse(id, 'uebergabe'));
  const name = nameVon(geladen);
  // Read once, so the preset date and the latest date allowed are the same day even if the form
  // stays open past midnight.
  const heute = daten().heute();
  einfachFormular({
    titel: 'Fahrzeug abgeben',
    ueberschrift: `${name} abgeben`,
    krumen: krumen([...WEG_FAHRZEUGE, [name, fahrzeugAdresse(id)], ['Abgeben']]),
    zurueck: fahrzeugAdresse(id),
    intro: dasPassiert(),
    werte: { datum: heute },
    gruppen: () => [{ felder: abgabefelder(heute) }],
    speichernText: 'Fahrzeug abgeben',
    // The vehicle comes from the page address and not from the form values, which hold just the
    // date, the reason and the note.
    speichern: (werte) => daten().fahrzeugAbgeben(id, werte),
    meldung: ({ zuordnungGeloest }) =>
      `Das Fahrzeug ist abgegeben. Jetzt kannst du die Übergabedatei und das PDF erzeugen.${geloestSatz(zuordnungGeloest)}`,
    danach: () => fahrzeugAdresse(id, 'uebergabe'),
  });
}

function dasPassiert(): HTMLElement {
  return block(
    'Das passiert',
    h(
      'ul',
      null,
      [
        'Das Fahrzeug verschwindet aus allen Auswahllisten und lässt sich nicht mehr planen.',
        'Es bleibt bei dir lesbar, mit allem, was du eingetragen hast. Nichts wird gelöscht.',
        'Deine Aktivitäten, das Logbuch, die Kosten und die Reisekasse bleiben bei dir. Sie gehören zu deiner Besitzzeit.',
        'Danach kannst du die technische Historie als Übergabedatei für den neuen Besitzer und als PDF (Technik-Akte) erzeugen.',
        'Ein Fehler? Du kannst das Fahrzeug jederzeit wieder aktiv setzen.',
      ].map((text) => h('li', { text })),
    ),
  );
}

/**
 * The keys are the names under which the values reach fahrzeugAbgeben. The reason has no preset
 * value, so the user has to pick one, while the date starts with today and can't be later.
 */
function abgabefelder(heute: string): Feld[] {
  return [
    { key: 'datum', label: 'Datum der Abgabe', typ: 'datum', spaetestens: heute },
    {
      key: 'grund',
      label: 'Warum?',
      typ: 'auswahl',
      darstellung: 'wahl',
      optionen: daten().abgabeGruende(),
    },
    {
      key: 'notiz',
      label: 'Notiz (freiwillig)',
      typ: 'mehrzeilig',
      maxLaenge: 500,
      hilfe: 'Zum Beispiel an wen. Die Notiz bleibt bei dir und geht nicht in die Übergabe.',
    },
  ];
}

/**
 * Names what was attached to the vehicle and is now released. An empty list gives an empty string,
 * so the message ends without a gap; otherwise the text brings its own leading space.
 * ['Wohnwagen'] gives ' Hinweis: Wohnwagen gehört nicht mehr …', while two names are joined by a
 * comma and take 'gehören' and 'Sie bleiben'.
 */
function geloestSatz(namen: readonly string[]): string {
  if (namen.length === 0) return '';
  const rest =
    namen.length === 1
      ? 'gehört nicht mehr zu diesem Fahrzeug. Es bleibt bestehen.'
      : 'gehören nicht mehr zu diesem Fahrzeug. Sie bleiben bestehen.';
  return ` Hinweis: ${namen.join(', ')} ${rest}`;
}
