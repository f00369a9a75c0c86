/*
 * Shows the master list of activity kinds and the form that creates or edits one of them. Both
 * pages read and write through `daten()`; the list hands its rows, counts and bulk actions to
 * `artenSeite`, while the form goes through `einfachFormular` and returns to the list after
 * saving. The tick tree edits the field `gilt`, which is turned into `zuordnung` at the moment of
 * saving. The list rows and the tree therefore both rest on the same stored `zuordnung`.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { artAusblendenFeld } from '../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { alsListe } from '../../kern/regeln/werte.ts';
import { ausgeblendetChip, zeile } from '../../kern/seiten/bloecke.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../kern/seiten/formular/index.ts';
import { KR_STAMM } from '../../kern/seiten/krumen.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { zuordnungAusAuswahl, zuordnungText } from '../../logbuch/regeln/logbuch/index.ts';
import { type Aktivitaetsart, fehlendeVorschlaege, ohneZuordnung } from '../regeln/arten.ts';
import { artenSeite } from './artenSeite.ts';
import { zuordnungBaumTeile } from './zuordnungBaum.ts';

const TITEL = 'Arten von Aktivitäten';
const LISTE = '#/aktivitaetsarten';

export async function seiteAktivitaetsarten(): Promise<void> {
  const arten = await daten().aktivitaetsartenListe();
  artenSeite({
    titel: TITEL,
    einleitung:
      'Die Liste ist offen. Bei jeder Art legst du fest, für welche Fahrzeugarten sie gilt, damit bei der Aktivität nur Arten zur Wahl stehen, die zum Fahrzeug passen. Übernimm die Vorschläge oder lege eigene Arten an.',
    zeilen: arten.map(artZeile),
    neu: '#/aktivitaetsart/neu',
    vorschlaege: {
      anzahl: fehlendeVorschlaege(arten).length,
      // Hands over the bare promise because `artenSeite` wraps it in `tuMeldung` and words the
      // message from `anzahl`.
      uebernehmen: () => daten().aktivitaetsartenAusVorschlaegen(),
    },
    fuerFahrzeugarten: {
      anzahl: ohneZuordnung(arten).length,
      beispiel:
        ' Zum Beispiel Wasserski nur für Wasserskiboote. Was du selbst eingestellt hast, bleibt. Die Zuordnung änderst du danach jederzeit.',
      // Unlike the action above, this one brings its own `tuMeldung`, since its message lists
      // names instead of a count. With no names the message is the empty string.
      uebernehmen: () =>
        tuMeldung(daten().aktivitaetsartenVorauswahlUebernehmen(), ({ namen }) =>
          namen.length > 0 ? `Zuordnung gesetzt für: ${namen.join(', ')}.` : '',
        ),
    },
  });
}

/** Without an identifier the form makes a new kind. */
export async function aktivitaetsartFormular(id?: string): Promise<void> {
  const art = id ? await daten().aktivitaetsartLaden(id) : null;
  // Only an id that finds nothing is an error; without an id `art` is null as well, and the form
  // goes on with empty values.
  if (id && !art) return nichtGefunden('Art nicht gefunden');
  const titel = id ? 'Art ändern' : 'Eigene Art anlegen';
  const start = { ...art?.aktuell.werte };
  const { optionen, nachAenderung } = zuordnungBaumTeile(start);
  einfachFormular({
    titel,
    krumen: krumen([...KR_STAMM, [TITEL, LISTE], [titel]]),
    zurueck: LISTE,
    werte: start,
    // Hiding is offered only for a kind that exists already. `GILT` is copied with the options
    // built for this form, so the shared constant stays free of them.
    gruppen: () => [
      { felder: id ? [NAME, AUSBLENDEN] : [NAME] },
      { titel: 'Gilt für diese Fahrzeugarten', felder: [{ ...GILT, optionen }] },
    ],
    neuzeichnenBei: ['gilt'],
    nachAenderung,
    speichern: (werte) => {
      // The ticks alone are not enough here: the `zuordnung` the form started with goes in too,
      // and the result replaces the one in `werte`.
      const zuordnung = zuordnungAusAuswahl(alsListe(werte['gilt']), start['zuordnung']);
      const roh = { ...werte, zuordnung };
      return id
        ? daten().aktivitaetsartAendern(id, roh, art?.aktuell)
        : daten().aktivitaetsartAnlegen(roh);
    },
    // The answer to a new kind has no `geaendert`, so the presence of that key tells creating from
    // editing. An edit with `geaendert: false` reports that nothing changed.
    meldung: (ergebnis) => {
      if (!('geaendert' in ergebnis)) return 'Art angelegt.';
      return ergebnis.geaendert ? 'Gespeichert.' : KEINE_AENDERUNG;
    },
    danach: () => LISTE,
  });
}

function artZeile(art: Aktivitaetsart): HTMLElement {
  return zeile({
    href: `#/aktivitaetsart/${enc(art.objekt.id)}/aendern`,
    titel: nameVon(art),
    angaben: [`Gilt für: ${zuordnungText(art.aktuell.werte['zuordnung'])}`],
    rechts: ausgeblendetChip(art),
  });
}

const NAME: Feld = {
  key: 'bezeichnung',
  label: 'Name der Art',
  typ: 'text',
  hilfe: 'Zum Beispiel „Angeln“ oder „Regatta“',
};

const AUSBLENDEN: Feld = artAusblendenFeld(
  'Ausgeblendete Arten sind für neue Aktivitäten nicht mehr auswählbar. Vorhandene Aktivitäten bleiben.',
);

const GILT: Feld = {
  key: 'gilt',
  label: 'Fahrzeugarten',
  typ: 'baum',
  hilfe:
    'Ein Häkchen an einer Gruppe gilt für alles darunter. Du kannst darunter einzelne Arten abwählen oder wieder ankreuzen, auch später.',
};
