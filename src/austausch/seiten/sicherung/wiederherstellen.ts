import { fehlerSeite } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { feldElement, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { Dateifehler } from '../../regeln/sicherung/index.ts';
import type { GeleseneSicherung } from '../../regeln/sicherungskopf.ts';
import { type Schrittfolge, schrittfolge } from '../schrittfolge.ts';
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
  // TODO(konto): a backup fetched from the account service starts with the question for its keyword
  dateiWaehlen(schritte);
}

function dateiWaehlen(schritte: Schrittfolge, fehler?: string): void {
  schritte.zeigen(
    h('p', {
      class: 'hinweis',
      text: 'Beim Wiederherstellen werden ALLE Daten auf diesem Gerät durch die der Sicherung ersetzt. Zusammenführen gibt es nicht.',
    }),
    feldElement(
      { key: 'sicherungsdatei', label: 'Sicherungsdatei auswählen', typ: 'datei' },
      null,
      fehler,
      ({ currentTarget }) => {
        const datei = (currentTarget as HTMLInputElement).files?.[0];
        if (datei) lesen(schritte, datei, '');
      },
    ),
    hilfe('Es wird noch nichts verändert. Zuerst siehst du, was in der Sicherung steht.'),
  );
}

function schluesselErfragen(schritte: Schrittfolge, datei: Blob, fehler = ''): void {
  const { eingabe, feld, tel } = kontoFeld('schluessel', 'Schlüsselwort', 'password', '', {
    autocomplete: 'current-password',
  });
  tel.textContent = fehler;
  schritte.zeigen(
    h(
      'form',
      {
        class: 'formular',
        novalidate: true,
        onsubmit: (ereignis: Event) => {
          ereignis.preventDefault();
          lesen(schritte, datei, eingabe.value);
        },
      },
      absatz('Diese Sicherung ist verschlüsselt. Gib das Schlüsselwort ein.'),
      feld,
      knopfreihe(
        h('button', { type: 'submit', class: 'knopf', text: 'Öffnen' }),
        andereDatei(schritte),
      ),
    ),
  );
}

async function lesen(schritte: Schrittfolge, datei: Blob, schluessel: string): Promise<void> {
  let gelesen: GeleseneSicherung;
  try {
    gelesen = await schritte.arbeiten('Die Datei wird gelesen …', () =>
      daten().sicherungLesen(datei, schluessel),
    );
  } catch (fehler) {
    ablehnen(schritte, datei, fehler);
    return;
  }
  await vorschauZeigen(schritte, gelesen, andereDatei(schritte)).catch(fehlerSeite);
}

function ablehnen(schritte: Schrittfolge, datei: Blob, fehler: unknown): void {
  if (!(fehler instanceof Dateifehler)) {
    // The platform failed, for example because the file has gone meanwhile.
    const meldung = fehler instanceof Error ? fehler.message : '';
    dateiWaehlen(schritte, `Die Datei konnte nicht gelesen werden: ${meldung}`);
  } else if (fehler.code === 'schluessel_noetig') {
    schluesselErfragen(schritte, datei);
  } else if (fehler.code === 'schluessel') {
    schluesselErfragen(schritte, datei, fehler.message);
  } else {
    dateiWaehlen(schritte, fehler.message);
  }
}

function andereDatei(schritte: Schrittfolge): HTMLElement {
  return h('button', {
    type: 'button',
    class: 'knopf leise',
    text: 'Andere Datei',
    onclick: () => dateiWaehlen(schritte),
  });
}
