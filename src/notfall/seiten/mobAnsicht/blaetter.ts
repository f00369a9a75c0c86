import { meldungVon, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { tippSchreibt } from '../../../kern/seiten/ablauf/doppeltipp.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { CHECKLISTE, laeuft, uhr } from '../../regeln/mob/index.ts';
import { bild } from '../../regeln/qrNotruf/index.ts';
import type { Notrufwahl } from '../notruf/zettel.ts';
import { type Angabenformular, formular } from './formular.ts';
import { notrufblatt } from './notrufblatt.ts';

export interface Blattumgebung {
  /** Covers the whole screen when it is shown. */
  readonly blatt: HTMLElement;
  readonly ereignisId: string;
  readonly melden: (text: string) => void;
  /** Reads the case again, and redraws the page below. */
  readonly neuLesen: () => Promise<void>;
  readonly werte: () => Rohwerte;
}

export type Blaetter = ReturnType<typeof erzeugen>;

/** The details as they are being typed. The phone's Back button, or the end of the search, loses none. */
const entwuerfe = new Map<string, Angabenformular>();

/** What needs more room than the search page has. One sheet at a time; the last one opened wins. */
export function erzeugen({ blatt, ereignisId, melden, neuLesen, werte }: Blattumgebung) {
  let vorher: Element | null = null;
  let wechsel = 0;
  /** Brings the open sheet up to the newest values. */
  let folgen: (() => void) | null = null;
  const wahl: Notrufwahl = { sprache: 'de', km: '' };
  const seite = location.hash;
  /** The window stands on the step of its history that a sheet has made. */
  let aufBlatt = Boolean(history.state?.blatt);
  addEventListener('popstate', zurueck);
  addEventListener('keydown', taste);
  beimVerlassen(() => {
    removeEventListener('popstate', zurueck);
    removeEventListener('keydown', taste);
  });
  return { fragen, checkliste, angaben, notruf, qr, zu, folgen: () => folgen?.() };

  function fragen(frage: string, jaText: string, ja: () => unknown): void {
    wechseln();
    const antworten = h(
      'div',
      { class: 'mob-antworten' },
      h('button', {
        type: 'button',
        class: 'taste mob-taste',
        text: jaText,
        onclick: () => {
          zu();
          ja();
        },
      }),
      h('button', { type: 'button', class: 'taste', text: 'Nein, weiter suchen', onclick: zu }),
    );
    oeffnen(frage, [antworten]);
  }

  function checkliste(): void {
    const gilt = wechseln();
    const erledigt = (werte()['mobCheck'] ?? {}) as Rohwerte;
    const zeilen = CHECKLISTE.map(({ key, text }) => {
      const ms = erledigt[key];
      const fertig = typeof ms === 'number';
      const knopf = aktionsknopf(
        fertig ? `✓ ${uhr(ms)}  ${text}` : text,
        fertig ? 'taste leise' : 'taste',
        versuchen(async () => {
          const ergebnis = await daten().mobHaken(ereignisId, key);
          if (!ergebnis.ok)
            return melden(Object.values(ergebnis.fehler).join(' ') || NICHT_GEKLAPPT);
          await neuLesen();
          if (gilt()) checkliste();
        }),
      );
      return h('li', null, knopf);
    });
    oeffnen('Checkliste', [h('ul', { class: 'mob-checkliste' }, zeilen)]);
  }

  async function angaben(): Promise<void> {
    const gilt = wechseln();
    await versuchen(async () => {
      const fall = await daten().mobFall(ereignisId);
      const entwurf = entwuerfe.get(ereignisId);
      const angefangen = entwurf && Object.keys(entwurf.werte()).length > 0;
      const felder = angefangen ? entwurf : formular(fall?.werte ?? werte(), fall?.crew ?? []);
      entwuerfe.set(ereignisId, felder);
      const speichern = versuchen(async () => {
        const ergebnis = await daten().mobAkteSpeichern(ereignisId, felder.werte());
        if (!ergebnis.ok) return melden(Object.values(ergebnis.fehler).join(' ') || NICHT_GEKLAPPT);
        entwuerfe.delete(ereignisId);
        if (gilt()) zu();
        melden('Gespeichert.');
        await neuLesen();
      });
      if (gilt())
        oeffnen('Angaben', [felder.element], aktionsknopf('Speichern', 'knopf', speichern));
    })();
  }

  async function notruf(): Promise<void> {
    const gilt = wechseln();
    await versuchen(async () => {
      const abgesetzt = versuchen(async () => {
        const { ok } = await daten().mobNotrufAbgesetzt(ereignisId);
        if (!ok) return melden('Das konnte nicht gespeichert werden.');
        await neuLesen();
        if (gilt()) zu();
        melden('„Notruf abgesetzt“ steht mit Uhrzeit im Logbuch.');
      });
      const offen = laeuft(werte());
      const umgebung = { ereignisId, wahl, werte, abgesetzt: offen ? abgesetzt : null };
      const sprechzettel = await notrufblatt(umgebung);
      if (!gilt()) return;
      oeffnen('Notruf', sprechzettel.teile);
      folgen = sprechzettel.folgen;
    })();
  }

  /** For a device without a network: it reads the alarm from this screen. */
  async function qr(): Promise<void> {
    const gilt = wechseln();
    await versuchen(async () => {
      const text = await daten().mobQrText(ereignisId);
      if (!text) return melden('Dieses Ereignis wurde nicht gefunden.');
      if (!gilt()) return;
      oeffnen('QR-Notruf', [
        h('div', { class: 'notruf-code' }, bild(document, text)),
        absatz(
          'Auf dem anderen Gerät Drovalin öffnen, auf der Startseite oder im Hauptmenü „Notruf-Code scannen“ antippen und hierher halten. Fehlt der Knopf dort: unter Einstellungen › Notrufe den Haken setzen.',
        ),
        hilfe(
          'Geht ohne Internet. Der Code enthält Bootsname, Funkkennungen, Position, Zeit und Personenzahl.',
        ),
      ]);
    })();
  }

  /** Tells whether the sheet is still the one that the user wants: he may have gone on before it was ready. */
  function wechseln(): () => boolean {
    const dieser = ++wechsel;
    folgen = null;
    return () => dieser === wechsel;
  }

  function oeffnen(titel: string, inhalt: readonly Kind[], ...knoepfe: Kind[]): void {
    // The second half of a double tap would hit a button of the sheet, such as an item of the checklist.
    tippSchreibt();
    const ueberschrift = h('h2', { text: titel, tabindex: -1 });
    const schliessen = { type: 'button', class: 'knopf leise', text: 'Schließen', onclick: zu };
    if (blatt.hidden) vorher = document.activeElement;
    // The phone's Back button closes the sheet, and leaves nobody in the water without the search.
    if (!aufBlatt) history.pushState({ blatt: true }, '');
    aufBlatt = true;
    blatt.setAttribute('aria-label', titel);
    blatt.replaceChildren(ueberschrift);
    blatt.append(
      h('div', { class: 'mob-blatt-inhalt' }, inhalt),
      knopfreihe(knoepfe, h('button', schliessen)) ?? '',
    );
    blatt.hidden = false;
    dahinter(true);
    blatt.scrollTop = 0;
    ueberschrift.focus();
  }

  function zu(): void {
    wechseln();
    if (blatt.hidden) return;
    // Below „Schließen“ lies the way back to the cockpit.
    tippSchreibt();
    blatt.hidden = true;
    blatt.replaceChildren();
    dahinter(false);
    if (vorher instanceof HTMLElement) vorher.focus();
  }

  /** The step of a sheet that was closed by its own button is passed: nothing would happen there. */
  function zurueck({ state }: PopStateEvent): void {
    const verlassen = aufBlatt && !state?.blatt && location.hash === seite;
    aufBlatt = Boolean(state?.blatt);
    if (!blatt.hidden) zu();
    else if (verlassen) history.back();
  }

  function taste({ key }: KeyboardEvent): void {
    if (key === 'Escape') zu();
  }

  /**
   * Takes the search behind the sheet away from the keyboard. The browser's own dialog would do the
   * same to the alarms that lie above every page, and nobody could silence one in the midst of a call.
   */
  function dahinter(still: boolean): void {
    const rahmen = blatt.parentElement;
    for (const teil of rahmen?.parentElement?.children ?? []) {
      if (teil instanceof HTMLElement && teil !== rahmen) teil.inert = still;
    }
  }

  /** A failure is told on the page, which stays: somebody is steering by it. */
  function versuchen(schritt: () => Promise<void>): () => Promise<void> {
    return () => schritt().catch((fehler) => melden(meldungVon(fehler) || NICHT_GEKLAPPT));
  }
}
