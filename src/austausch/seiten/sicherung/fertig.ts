/*
 * Shows what a finished backup contains and gives its file out. The report replaces the form, and
 * its buttons hold the bytes of the backup, so nothing is created again when one is pressed.
 * Making the backup does not yet record a date: that happens through one shared callback, which
 * both ways of giving the file out receive.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import {
  dateiSpeichern,
  huelleAusgeben,
  inHuelle,
} from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { FertigeSicherung } from '../../daten/sichern.ts';
import { zahlenListe } from '../../regeln/zaehltabellen.ts';
import { dateienAnzahl, ergebnisblock, fehlendeDateien } from '../bausteine.ts';
import { teilenKnopf } from '../teilenKnopf.ts';
import { UEBERSICHT } from './wegmarken.ts';

const TYP = 'application/octet-stream';

/** Puts the finished backup in the place of the form that made it. */
export function fertigeSicherung(form: HTMLElement, sicherung: FertigeSicherung): void {
  const { name, groesse, verschluesselt } = sicherung;
  const schutz = verschluesselt
    ? 'Mit Schlüsselwort verschlüsselt'
    : 'Ohne Schlüsselwort, jeder kann sie lesen';
  const bericht = ergebnisblock(
    'Die Sicherung ist fertig',
    fakten([
      { label: 'Datei', text: name },
      { label: 'Größe', text: Hilfen.groesse(groesse) },
      { label: 'Enthält', text: inhaltsText(sicherung) },
      { label: 'Schutz', text: schutz },
    ]),
    fehlendeDateien(sicherung, 'die Sicherung'),
    knopfreihe(ausgabeknoepfe(sicherung)),
  );
  form.replaceWith(
    bericht,
    absatz(
      'Lege die Datei an einen sicheren Ort, am besten nicht nur auf diesem Gerät, zum Beispiel in deiner Cloud oder per E-Mail an dich selbst. Ob die Datei gut angekommen ist, siehst du dort. Danach merkt sich die App das Datum.',
    ),
    verschluesselt
      ? absatz(
          'Merke dir das Schlüsselwort gut. Ohne es lässt sich die Sicherung nicht mehr öffnen.',
        )
      : '',
    absatz(verweis('Fertig', UEBERSICHT)),
  );
  // The focused button vanished with the form; the heading can take the focus because
  // ergebnisblock gives it a tabindex.
  bericht.querySelector('h2')?.focus();
}

/** The backup counts as made once the user has given it out, with the time when it was shown. */
function ausgabeknoepfe({ bytes, name }: FertigeSicherung): (HTMLElement | null)[] {
  // Read once while the buttons are built: a file shown at 8:05 and shared at 9:00 is recorded
  // with 8:05, the state its contents stem from.
  const letzteSicherung = daten().jetzt();
  const merken = () => {
    daten()
      .sicherungEinstellen({ letzteSicherung })
      .catch(() => {});
  };
  const speichern = async () => {
    // Only the shell tells whether its share sheet was closed without saving anything.
    if (inHuelle()) return huelleAusgeben(bytes, name, TYP, 'teilen', undefined, merken);
    // Here no completion is waited for, so the date is recorded right after the file is handed
    // over.
    dateiSpeichern(bytes, name, TYP);
    merken();
  };
  return [
    aktionsknopf('Auf dem Gerät speichern', 'knopf', speichern),
    teilenKnopf(bytes, name, TYP, { titel: 'Drovalin-Sicherung', geteilt: merken }),
  ];
}

/**
 * Gives, for example, „2 Fahrzeuge, 5 Fristen; dazu 3 Dateien (Dokumente und Scans)“, or „noch
 * nichts; ohne Dokumente und Scans“ for an empty application without files.
 */
function inhaltsText({ zahlen, mitDateien, dateien }: FertigeSicherung): string {
  const scans = mitDateien
    ? `dazu ${dateienAnzahl(dateien)} (Dokumente und Scans)`
    : 'ohne Dokumente und Scans';
  return `${zahlenListe(zahlen)}; ${scans}`;
}
