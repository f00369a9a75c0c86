import { CACHE_NAME } from '../../../karte/regeln/kartenablage.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite, WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { neuBeginnen } from '../../../kern/seiten/neuBeginnen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import * as Konto from '../../../konto/regeln/konto.ts';
import { alarmeVergessen } from '../../../notfall/seiten/vergessen.ts';
import { wacheBeenden } from '../../../notfall/seiten/wache/enden.ts';

export async function seiteEinstellungenLoeschen(): Promise<void> {
  const { angemeldet, email } = await daten().kontoEinstellung();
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
        !angemeldet &&
          hierLoeschen(
            'Alle Daten auf diesem Gerät löschen',
            'Wirklich alle Daten auf diesem Gerät löschen?',
          ),
      ),
      angemeldet && mitKonto(email),
    ),
  );
}

function hierLoeschen(text: string, frage: string, zusatz = ''): HTMLElement {
  const loeschen = async () => {
    await (zusatz ? daten().allesHierLoeschen() : daten().allesLoeschen());
    await geloescht(`Alle Daten auf diesem Gerät wurden gelöscht.${zusatz}`);
  };
  return aktionsknopf(text, 'knopf gefahr', loeschen, frage);
}

/** What is deleted here alone comes back from the service. */
function mitKonto(email: string): Kind[] {
  return [
    hilfe(
      `Du bist mit einem Konto angemeldet (${email}). Die abgeglichenen Daten liegen auch beim Dienst. Löschst du nur auf diesem Gerät, kommen sie beim nächsten Abgleich von dort zurück, auch auf deinen anderen Geräten.`,
    ),
    h('h2', { text: 'Nur auf diesem Gerät' }),
    hilfe('Beim Dienst bleibt alles. Du bist danach auf diesem Gerät nicht mehr angemeldet.'),
    knopfreihe(
      hierLoeschen(
        'Nur auf diesem Gerät löschen',
        'Alle Daten nur auf diesem Gerät löschen? Beim Dienst bleiben sie.',
        ' Beim Dienst sind sie noch da.',
      ),
    ),
    h('h2', { text: 'Auf diesem Gerät und beim Dienst' }),
    hilfe(
      'Löscht beim Dienst die abgeglichenen Daten und die Sicherungen, danach alles auf diesem Gerät. Dein Konto selbst bleibt bestehen. Auf deinen anderen Geräten bleiben die Daten liegen: Lösche sie dort ebenfalls, bevor du dich dort wieder abgleichst, sonst schicken sie die Daten erneut zum Dienst. Es braucht Netz. Klappt es beim Dienst nicht, bleibt auf diesem Gerät alles unverändert.',
    ),
    ueberallLoeschen(),
  ];
}

function ueberallLoeschen(): Kind[] {
  const wort = kontoFeld('alles-wort', `Zur Bestätigung ${Konto.LOESCH_WORT} eintippen`, 'text');
  wort.eingabe.setAttribute('autocapitalize', 'characters');
  const loeschen = async () => {
    wort.tel.textContent = '';
    const antwort = await daten().allesLoeschenMitDienst({ bestaetigung: wort.eingabe.value });
    if (antwort.ok) {
      return geloescht(
        'Alles ist gelöscht, beim Dienst und auf diesem Gerät. Lösche die Daten auf deinen anderen Geräten ebenfalls, bevor du dort wieder abgleichst.',
      );
    }
    const { allgemein, bestaetigung } = antwort.fehler;
    wort.tel.textContent =
      allgemein ?? bestaetigung ?? 'Das hat nicht geklappt. Auf diesem Gerät ist nichts gelöscht.';
  };
  return [
    wort.feld,
    knopfreihe(aktionsknopf('Auf diesem Gerät und beim Dienst löschen', 'knopf gefahr', loeschen)),
  ];
}

async function geloescht(meldung: string): Promise<void> {
  alarmeVergessen();
  await wacheBeenden('geloescht');
  await kartenLoeschen();
  melden(meldung);
  // What a page or a module still holds of the old data goes with this window too.
  if (!neuBeginnen()) await zeige();
}

/** The map tiles for use without a network; the files of the application itself stay. */
async function kartenLoeschen(): Promise<void> {
  await globalThis.caches?.delete(CACHE_NAME).catch(() => {});
}
