/*
 * Puts up the page for restoring a backup and wires its steps together. The frame is drawn once,
 * and the steps then appear inside the element of one shared sequence. A chosen file is read, with
 * a keyword if it is encrypted, and the result goes on to the preview, where the replacing
 * happens. A backup fetched beforehand enters at the keyword step.
 */
import { eingabeMerken } from '../../../kern/seiten/ablauf/eingabe.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { vorgeladeneAbholen } from '../../../konto/seiten/abgleich/sicherung.ts';
import type { GeleseneSicherung } from '../../regeln/sicherungskopf.ts';
import { type Dateiwahl, dateiWaehlen, schluesselErfragen } from '../dateiwahl.ts';
import { schrittfolge } from '../schrittfolge.ts';
import { vorschauZeigen } from './vorschau.ts';
import { UEBERSICHT, WEG_SICHERUNG } from './wegmarken.ts';

/** Leads from a file over its keyword and a preview to the restored device. */
export function seiteWiederherstellen(): void {
  const schritte = schrittfolge();
  const weg = [HAUPTMENUE, ['Einstellungen', '#/einstellungen'], ...WEG_SICHERUNG] as const;
  seite(
    'Wiederherstellen',
    [
      krumen([...weg, ['Wiederherstellen']]),
      h('h1', { text: 'Aus Sicherung wiederherstellen' }),
      schritte.element,
    ],
    leiste(verweis('Zurück', UEBERSICHT)),
  );
  const vorgeladen = vorgeladeneAbholen();
  const wahl: Dateiwahl<GeleseneSicherung> = {
    einleitung: h('p', {
      class: 'hinweis',
      text: 'Beim Wiederherstellen werden ALLE Daten auf diesem Gerät durch die der Sicherung ersetzt. Zusammenführen gibt es nicht.',
    }),
    feld: 'Sicherungsdatei auswählen',
    hinweis: hilfe('Es wird noch nichts verändert. Zuerst siehst du, was in der Sicherung steht.'),
    schluesselfrage: 'Diese Sicherung ist verschlüsselt. Gib das Schlüsselwort ein.',
    lesen: (datei, schluessel) => daten().sicherungLesen(datei, schluessel),
    // `andereDatei` is the control for choosing another file; the preview places it beside its
    // restore button.
    weiter: (gelesen, andereDatei) => vorschauZeigen(schritte, gelesen, andereDatei),
  };
  // With a backup already at hand there is nothing to pick, so the file step is skipped. The same
  // `wahl` serves both ways, so reading and the preview behave alike.
  if (vorgeladen) {
    // Only this page has it now.
    eingabeMerken();
    schluesselErfragen(schritte, wahl, vorgeladen);
  } else dateiWaehlen(schritte, wahl);
}
