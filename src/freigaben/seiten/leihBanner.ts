import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { type LeihInfo, leihInfo } from '../regeln/leihe.ts';

/** Whose vehicle it is, until when, and what of the borrower's entries the owner gets. */
export function leihBanner(fahrzeug: Fahrzeug): HTMLElement | null {
  const leihe = leihInfo(fahrzeug);
  if (!leihe) return null;
  return leihe.beendet ? beendet(leihe) : laufend(leihe);
}

function beendet({ beendetAm }: LeihInfo): HTMLElement {
  const am = beendetAm ? ` am ${Hilfen.datum(beendetAm)}` : '';
  return warnkarte(
    'warnung',
    `Geliehen, Leihe beendet${am}`,
    absatz(
      'Dieses Fahrzeug ist inaktiv. Du kannst nichts Neues anlegen und keine Online-Checks mehr machen. Alles, was du eingetragen hast, kannst du weiter lesen.',
    ),
  );
}

function laufend({ freigabeId, von, ab, bis, rechte }: LeihInfo): HTMLElement {
  const planung = ab !== null && daten().heute() < ab;
  const mitnutzen = rechte === 'mitnutzen' && !planung;
  const ende = bis ? `bis ${Hilfen.datum(bis)}.` : '';
  const zeit = planung
    ? `Planung läuft. Der Verleih beginnt am ${Hilfen.datum(ab)}. `
    : `Verleih ${ab ? `seit ${Hilfen.datum(ab)} ` : ''}`;
  return warnkarte(
    'neutral',
    von ? `Geliehen von ${von}` : 'Geliehen',
    absatz(zeit + ende),
    hilfe(
      'Logbuch, Reisen und Kosten führst du hier wie bei einem eigenen Fahrzeug. Treibstoff, Reisekosten und Logbuch bleiben bei dir, der Besitzer sieht sie nie. Die Angaben zum Fahrzeug kommen vom Besitzer.',
    ),
    mitnutzen &&
      hilfe(
        'An den Besitzer gehen von allein, mit deinem Namen: Betriebsstunden und Kilometer, Störungen, Reparaturen und Ersatzteilkosten, geänderte Teile, neue Teile mit „Bleibt am Fahrzeug“, erledigte Fristen und neue Nachweise zum Fahrzeug. Die Einträge bleiben in seiner Fahrzeug-Historie. Ohne Netz wird das nachgeholt. Von seinen Angaben kannst du nichts löschen.',
      ),
    planung &&
      rechte === 'mitnutzen' &&
      hilfe('Im Fahrzeug des Besitzers trägst du erst ab dem Verleih etwas ein.'),
    knopfreihe(
      verweis(
        mitnutzen ? 'Beim Besitzer eintragen' : 'Fahrzeug des Besitzers ansehen',
        `#/geteilt/${enc(freigabeId)}`,
        'knopf',
      ),
    ),
  );
}
