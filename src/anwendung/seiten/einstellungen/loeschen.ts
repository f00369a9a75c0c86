/*
 * Builds the page that deletes everything, on this device alone or at the service as well. Signed
 * out there is one button; signed in, the offer depends on whether the data belongs to another
 * account. Deleting here alone first asks `nurHier` what would be lost, once for the page and
 * again at the click. Each successful way ends in `geloescht`, which clears what is kept beside
 * the records and then reports.
 */
import { CACHE_NAME } from '../../../karte/regeln/kartenablage.ts';
import { fehlerSeite } from '../../../kern/seiten/ablauf/fehlerseite.ts';
import { mitZeitgrenze } from '../../../kern/seiten/ablauf/zeitgrenze.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite, WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { nichtGespeichert } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { neuBeginnen } from '../../../kern/seiten/neuBeginnen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import type { FremdeDaten } from '../../../konto/daten/abgleich/zustand.ts';
import * as Konto from '../../../konto/regeln/konto.ts';
import { TEXT_WORT_WEG } from '../../../konto/regeln/texte.ts';
import { wessenDaten } from '../../../konto/seiten/abgleich/fremdeDaten.ts';
import { alarmeVergessen } from '../../../notfall/seiten/vergessen.ts';
import { wacheBeenden } from '../../../notfall/seiten/wache/enden.ts';
import { nurHier } from './nurHier.ts';

const ABGEMELDET = 'Du bist danach auf diesem Gerät nicht mehr angemeldet.';

/** So long for the list of files at the service. */
const GEDULD_MS = 4000;

export async function seiteEinstellungenLoeschen(): Promise<void> {
  const { angemeldet, email, fremdeDaten } = await daten().kontoEinstellung();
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
          aktionsknopf(
            'Alle Daten auf diesem Gerät löschen',
            'knopf gefahr',
            async () => {
              // If this fails, `geloescht` is not reached, so no success is reported.
              await daten().allesLoeschen();
              await geloescht('Alle Daten auf diesem Gerät wurden gelöscht.');
            },
            'Wirklich alle Daten auf diesem Gerät löschen?',
          ),
      ),
      angemeldet && (fremdeDaten ? beiFremden(email, fremdeDaten) : mitKonto(email)),
    ),
  );
}

/** Comes after the page, which must not wait for the service. */
function nurHierLoeschen(fremde = false): HTMLElement {
  // The placeholder is returned at once and `fuellen` replaces its content later.
  const platz = h('div', { class: 'nachgereicht' }, hilfe('Wird gelesen …'));
  const fuellen = async () => {
    // An answer that does not come in time is passed on as null, which `nurHier` words as a
    // service that does not answer. It must not turn into 0, which would mean that no file is
    // missing. If the sign-in has ended and the placeholder still stands, the page is drawn anew.
    const dateien = await mitZeitgrenze(daten().dateienNurHier(), GEDULD_MS);
    // The service may have ended the sign-in.
    if (platz.isConnected && !(await daten().istAngemeldet())) return zeige();
    const [fehlt, mitWort] = await Promise.all([
      nurHier(dateien ?? null),
      daten().geheimWortGesetzt(),
    ]);
    // Works out the loss again before asking, so the question may name more than the page does.
    // Only `dateien` is still the number from the filling of the page.
    const loeschen = async () => {
      // Something may have been entered since, in another window too.
      const verloren = await nurHier(dateien ?? null);
      // Whoever has left the page meanwhile is not asked, and nothing is deleted.
      if (!platz.isConnected || !confirm(frage(verloren))) return;
      await daten().allesHierLoeschen();
      // Rests on `verloren` from before the deletion. With an empty list the message says that all
      // of it is still at the service, otherwise only that what the service has is there.
      const rest = verloren.length > 0 ? 'Was der Dienst hat, ist' : 'Beim Dienst sind sie';
      await geloescht(`Alle Daten auf diesem Gerät wurden gelöscht. ${rest} noch da.`);
    };
    // Only a carrier: its children move into `platz` and the element itself is dropped. For the
    // data of others the link to sync first is left out.
    const teile = h(
      'div',
      null,
      fehlt.length > 0
        ? warnkarte(
            'gefahr',
            'Das ginge verloren',
            fehlt.map((satz) => absatz(satz)),
            knopfreihe(!fremde && verweis('Vorher abgleichen', '#/konto', 'knopf')),
          )
        : null,
      hilfe(`${fehlt.length > 0 ? '' : 'Beim Dienst bleibt alles. '}${ABGEMELDET}`),
      mitWort && hilfe(TEXT_WORT_WEG),
      knopfreihe(aktionsknopf('Nur auf diesem Gerät löschen', 'knopf gefahr', loeschen)),
    );
    // The spread takes a fixed list first, since `childNodes` is live and shrinks while its nodes
    // are moved.
    platz.replaceChildren(...teile.childNodes);
  };
  // Nobody awaits `fuellen`, so its failure has to be caught here to reach the error page.
  fuellen().catch(fehlerSeite);
  return platz;
}

/**
 * Puts each sentence from `nurHier` on its own line below the question; two sentences give two
 * lines after an empty one.
 */
function frage(verloren: readonly string[]): string {
  return verloren.length > 0
    ? `Alle Daten nur auf diesem Gerät löschen? Der Dienst hat nicht alles, das ginge verloren:\n\n${verloren.join('\n')}`
    : 'Alle Daten nur auf diesem Gerät löschen? Beim Dienst bleiben sie.';
}

/** Who makes this device his own must not empty his account with it. */
function beiFremden(email: string, fremde: FremdeDaten): Kind[] {
  // Leaves out `ueberallLoeschen`, so the way that also deletes at the service is not on the page.
  // `true` removes the link for syncing too.
  return [
    hilfe(
      `Du bist als ${email} angemeldet, aber hier liegen ${wessenDaten(fremde)}. Was in deinem Konto liegt, bleibt beim Dienst.`,
    ),
    nurHierLoeschen(true),
  ];
}

/** What is deleted here alone comes back from the service. */
function mitKonto(email: string): Kind[] {
  return [
    hilfe(
      `Du bist mit einem Konto angemeldet (${email}). Die abgeglichenen Daten liegen auch beim Dienst. Löschst du nur auf diesem Gerät, kommen sie beim nächsten Abgleich von dort zurück, auch auf deinen anderen Geräten.`,
    ),
    h('h2', { text: 'Nur auf diesem Gerät' }),
    nurHierLoeschen(),
    h('h2', { text: 'Auf diesem Gerät und beim Dienst' }),
    hilfe(
      'Löscht beim Dienst die abgeglichenen Daten und die Sicherungen, danach alles auf diesem Gerät. Dein Konto selbst bleibt bestehen. Auf deinen anderen Geräten bleiben die Daten liegen: Lösche sie dort ebenfalls, bevor du dich dort wieder abgleichst, sonst schicken sie die Daten erneut zum Dienst. Es braucht Netz. Klappt es beim Dienst nicht, bleibt auf diesem Gerät alles unverändert.',
    ),
    ueberallLoeschen(email),
  ];
}

function ueberallLoeschen(email: string): Kind[] {
  const wort = kontoFeld('alles-wort', `Zur Bestätigung ${Konto.LOESCH_WORT} eintippen`, 'text');
  // Merely a hint for keyboards on the screen. The value is passed on as typed, and the answer of
  // `allesLoeschenMitDienst` tells whether it was accepted.
  wort.eingabe.setAttribute('autocapitalize', 'characters');
  const loeschen = async () => {
    // Takes away the message of an earlier attempt, which would otherwise stand beside the new one
    // while it runs.
    wort.tel.textContent = '';
    const antwort = await daten().allesLoeschenMitDienst({
      bestaetigung: wort.eingabe.value,
      email,
    });
    if (antwort.ok) {
      return geloescht(
        'Alles ist gelöscht, beim Dienst und auf diesem Gerät. Lösche die Daten auf deinen anderen Geräten ebenfalls, bevor du dort wieder abgleichst.',
      );
    }
    // Once the field has left the page, a message beside it would go unseen, so the failure is
    // reported through `nichtGespeichert`.
    if (!wort.tel.isConnected) return nichtGespeichert(antwort.fehler, 'Es ist nichts gelöscht.');
    // A general error goes before one about the typed word; the fixed sentence stands in when
    // neither is given.
    const { allgemein, bestaetigung } = antwort.fehler;
    wort.tel.textContent =
      allgemein ?? bestaetigung ?? 'Das hat nicht geklappt. Auf diesem Gerät ist nichts gelöscht.';
  };
  return [
    wort.feld,
    knopfreihe(aktionsknopf('Auf diesem Gerät und beim Dienst löschen', 'knopf gefahr', loeschen)),
  ];
}

/**
 * To be called only after the records are gone. Alarms, watch and map tiles are cleared before the
 * message, so it does not appear while they are still being removed. If `neuBeginnen` answers
 * falsy, the page is drawn again instead.
 */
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
  // Where the browser offers no `caches`, the whole chain is skipped. A failed deletion is
  // swallowed, since the records are already gone and the message must still come.
  await globalThis.caches?.delete(CACHE_NAME).catch(() => {});
}
