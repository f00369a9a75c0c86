/*
 * Shows what a backup holds next to what is on the device now, and replaces the device's data once
 * the user has agreed. The preview is fetched first and drawn as one step of the running sequence.
 * The consent box unlocks the button, the button starts the restore, and its progress is reported
 * through the same sequence. Success leads to the main menu with a message, while a failure ends
 * in the error line, an alert or a reload.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { absatz, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kaestchen } from '../../../kern/seiten/felder/index.ts';
import { geheZu, nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { TEXT_RUHE } from '../../../konto/regeln/texte.ts';
import type { Sicherungsvorschau } from '../../daten/wiederherstellen.ts';
import { NeustartGescheitert } from '../../regeln/neustart.ts';
import type { GeleseneSicherung } from '../../regeln/sicherungskopf.ts';
import { GENANNTE_TABELLEN } from '../../regeln/zaehltabellen.ts';
import { dateienUmfang, nichtGeklappt } from '../bausteine.ts';
import type { Schrittfolge } from '../schrittfolge.ts';

const HAUPTMENUE = '#/auswahl';

/** The last step before all data is replaced: what would come, what would go, and the consent. */
export async function vorschauZeigen(
  schritte: Schrittfolge,
  gelesen: GeleseneSicherung,
  andereDatei: HTMLElement,
): Promise<void> {
  const vorschau = await daten().sicherungVorschau(gelesen);
  // Without a creation time `zeit` is falsy, and both the origin line and the final message leave
  // the date out.
  const zeit = vorschau.erstelltAm && `${Hilfen.zeitpunkt(vorschau.erstelltAm)} Uhr`;
  const herkunft = h(
    'p',
    { tabindex: -1 },
    'Sicherung',
    zeit && [' vom ', h('strong', { text: zeit })],
    `, erstellt mit Drovalin ${vorschau.app}.`,
  );
  const fehler = fehlerzeile();
  const knopf: HTMLButtonElement = h('button', {
    type: 'button',
    class: 'knopf gefahr',
    disabled: true,
    text: 'Jetzt wiederherstellen',
    onclick: () => nurEinmal(knopf, einspielen),
  });
  const einwilligung = kaestchen('Ich weiß es: Alle Daten auf diesem Gerät werden ersetzt.', false);
  // Taking the tick away locks the button again, so consent has to stand at the moment of the
  // click.
  einwilligung.eingabe.addEventListener('change', () => {
    knopf.disabled = !einwilligung.eingabe.checked;
  });
  schritte.zeigen(
    herkunft,
    vergleich(vorschau),
    dateienZeile(vorschau),
    h(
      'div',
      { class: 'hinweis' },
      absatz(
        'Alles, was jetzt auf diesem Gerät steht, wird ersetzt. Was nach dieser Sicherung dazugekommen ist, geht verloren.',
      ),
      absatz(verweis('Zuerst den jetzigen Stand sichern', '#/einstellungen/sichern')),
    ),
    einwilligung.zeile,
    fehler,
    knopfreihe(knopf, andereDatei),
  );

  // The `melden` inside the callback is the progress reporter that `arbeiten` passes in and hides
  // the imported one; the call after the try block is the imported one again.
  async function einspielen(): Promise<void> {
    fehler.textContent = '';
    try {
      await schritte.arbeiten(ERSETZEN, (melden) =>
        daten().sicherungEinspielen(gelesen, (anteil) => melden(fortschrittText(anteil))),
      );
    } catch (ursache) {
      // The order matters: with this error the new data is already in place, so the window has to
      // reload rather than offer another try. Other errors go to the error line if it is still in
      // the document.
      if (ursache instanceof NeustartGescheitert) neuLaden(ursache);
      else if (fehler.isConnected) fehler.textContent = nichtGeklappt(ursache);
      // Whoever went on to another page must not believe that the backup is there.
      else alert(nichtGeklappt(ursache));
      return;
    }
    const abgleich = (await daten().istAngemeldet()) ? ` ${TEXT_RUHE.vonHand}` : '';
    melden(
      `Wiederhergestellt: Die Sicherung${zeit ? ` vom ${zeit}` : ''} ist jetzt auf diesem Gerät.${abgleich}`,
    );
    await geheZu(HAUPTMENUE);
  }
}

const ERSETZEN = 'Die Daten werden ersetzt. Das kann bei vielen Dateien etwas dauern …';

/** In steps of ten, or a screen reader would never come to an end. */
function fortschrittText(anteil: number): string {
  // Rounds down to full tens: 0.47 becomes 4.7, then 4, then 40. Below 0.1 the result is 0 and the
  // text carries no percentage.
  const prozent = Math.floor(anteil * 10) * 10;
  return prozent > 0 ? `${ERSETZEN} ${prozent} %` : ERSETZEN;
}

/** The new data is there, and this window must not go on as if the old were. */
function neuLaden({ message }: NeustartGescheitert): void {
  // The alert holds the script until it is closed. The address is set before the reload, because a
  // new hash alone would keep the old document and its state running.
  alert(message);
  location.hash = HAUPTMENUE;
  location.reload();
}

function vergleich({ zahlen, jetzt }: Sicherungsvorschau): HTMLElement {
  // A table is left out only if it is empty on both sides. With 0 in the backup and 5 here it
  // stays, since those 5 entries are what would be lost; differing counts also mark the row.
  const zeilen = GENANNTE_TABELLEN.filter(([tabelle]) => zahlen[tabelle] + jetzt[tabelle] > 0);
  return h(
    'table',
    { class: 'vergleich' },
    h(
      'thead',
      null,
      h(
        'tr',
        null,
        h('td'),
        h('th', { scope: 'col', text: 'In der Sicherung' }),
        h('th', { scope: 'col', text: 'Jetzt hier' }),
      ),
    ),
    h(
      'tbody',
      null,
      zeilen.map(([tabelle, name]) =>
        h(
          'tr',
          { class: zahlen[tabelle] !== jetzt[tabelle] && 'anders' },
          h('th', { scope: 'row', text: name }),
          h('td', { text: zahlen[tabelle] }),
          h('td', { text: jetzt[tabelle] }),
        ),
      ),
    ),
  );
}

/**
 * A backup without files gets a hint that they must be added again by hand, so the user learns
 * this before agreeing.
 */
function dateienZeile({ mitDateien, dateien, dateiBytes }: Sicherungsvorschau): HTMLElement {
  if (!mitDateien) {
    return hilfe(
      'Dokumente und Scans: nicht in der Sicherung. Sie müssen nach der Wiederherstellung neu abgelegt werden.',
    );
  }
  const umfang = dateienUmfang(dateien, dateiBytes);
  return absatz(`Dokumente und Scans: enthalten (${umfang}).`);
}
