import { CACHE_NAME } from '../../../karte/regeln/kartenablage.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite, WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';

export function seiteEinstellungenLoeschen(): void {
  // TODO(konto): for a signed-in device, delete here alone or at the service too
  einstellungenSeite(
    'Alle Daten löschen',
    WEG_DATEN,
    '#/einstellungen/daten',
    h(
      'section',
      { class: 'block' },
      absatz(
        'Löscht alle Fahrzeuge und Dokumente auf diesem Gerät. Das lässt sich nicht rückgängig machen. Erstelle vorher eine Sicherung.',
      ),
      knopfreihe(
        verweis('Sicherung erstellen', '#/einstellungen/sichern'),
        aktionsknopf(
          'Alle Daten auf diesem Gerät löschen',
          'knopf gefahr',
          allesLoeschen,
          'Wirklich alle Daten auf diesem Gerät löschen?',
        ),
      ),
    ),
  );
}

async function allesLoeschen(): Promise<void> {
  await daten().allesLoeschen();
  await kartenLoeschen();
  melden('Alle Daten auf diesem Gerät wurden gelöscht.');
  await zeige();
}

/** The map tiles for use without a network; the files of the application itself stay. */
async function kartenLoeschen(): Promise<void> {
  await globalThis.caches?.delete(CACHE_NAME).catch(() => {});
}
