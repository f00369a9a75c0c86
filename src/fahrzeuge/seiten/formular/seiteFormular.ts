import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { alsListe } from '../../../kern/regeln/feld.ts';
import { fehlerSeite } from '../../../kern/seiten/fehlerseite.ts';
import {
  angefangenes,
  fehlerkasten,
  fehlerZeigen,
  formularLesen,
  geheZu,
  nurEinmal,
} from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import type { FahrzeugGeladen } from '../../daten/fahrzeuge.ts';
import { fahrzeugnamen } from '../../regeln/bestand.ts';
import { listenauswahl } from '../../regeln/fahrzeuglisten.ts';
import { KENNUNG_FELDER } from '../../regeln/kennungen.ts';
import { inGespeicherterFolge } from '../../regeln/ungezeigtes.ts';
import { zuordnungWahl } from '../../regeln/zuordnung.ts';
import { WEG_FAHRZEUGE } from '../krumen.ts';
import { artwahl } from './artwahl.ts';
import { artHinweis } from './artwarnung.ts';
import { eignungspunktZeile } from './eignungspunkt.ts';
import { type Fahrzeugwahl, fahrzeugfelder } from './felder.ts';
import { rueckfrageBox } from './rueckfrage.ts';
import { vorbelegen } from './vorbelegen.ts';
import type { Formularzustand } from './zustand.ts';

/** What another subsystem asks in the form of a new vehicle, and where that leads on to. */
export interface Anlageschritt {
  readonly element: HTMLElement;
  readonly artGewaehlt: (art: string) => unknown;
  /** Nothing when the vehicle's own page comes next. */
  readonly danach: (fahrzeugId: string) => { adresse: string; meldung: string } | null;
}

/** Changes a vehicle; without an identifier it makes a new one. */
export async function seiteFormular(id: string | null, schritt?: Anlageschritt): Promise<void> {
  const staende = await daten().fahrzeugListe({ alle: true });
  const geladen = id === null ? null : await daten().fahrzeugLaden(id, fahrzeugnamen(staende));
  // TODO(konto): the role, for what an own suitability point is worth
  if (id !== null && !geladen) return nichtGefunden('Fahrzeug nicht gefunden');
  const wahl = { hauptfahrzeuge: zuordnungWahl(id, staende), listen: listenauswahl(staende, id) };
  fahrzeugformular(geladen, wahl, schritt);
}

function fahrzeugformular(
  geladen: FahrzeugGeladen | null,
  wahl: Fahrzeugwahl,
  schritt?: Anlageschritt,
): void {
  const alteArt = geladen?.fahrzeug.art ?? '';
  const gespeichert = geladen?.aktuell.werte ?? {};
  const zustand: Formularzustand = {
    art: alteArt,
    werte: { ...gespeichert },
    fehler: {},
    vorschau: null,
    gelesen: false,
    rueckfrage: null,
    trotzdem: false,
    vorbelegt: {},
    eignungFehler: '',
  };
  const knopf = h('button', {
    type: 'submit',
    class: 'knopf',
    form: 'formular',
    text: 'Speichern',
  });
  const artFehler = h('p', { class: 'fehler', role: 'alert' });
  const arten = artwahl(alteArt, artFehler, artWaehlen);
  const formular = h(
    'form',
    {
      class: geladen ? 'formular aendern' : 'formular',
      id: 'formular',
      novalidate: true,
      onsubmit: (ereignis: Event) => {
        ereignis.preventDefault();
        nurEinmal(knopf, speichern);
      },
    },
    arten,
  );
  const titel = geladen ? 'Angaben ändern' : 'Fahrzeug anlegen';
  zeichne();
  seite(
    titel,
    [krumen([...WEG_FAHRZEUGE, [titel]]), h('h1', { text: titel }), formular],
    leiste(
      verweis('Abbrechen', geladen ? fahrzeugAdresse(geladen.fahrzeug.id) : '#/fahrzeuge'),
      knopf,
    ),
  );

  /** The choice of the kind stays in place, with the focus that may be in it. */
  function zeichne(): void {
    const { art, fehler, rueckfrage } = zustand;
    artFehler.textContent = fehler['art'] ?? '';
    artFehler.hidden = !fehler['art'];
    const oben = h(
      'div',
      null,
      !art &&
        h('p', {
          text: 'Wähle zuerst die Fahrzeugart. Dann erscheinen die passenden Felder. Nur die Bezeichnung ist Pflicht.',
        }),
      fehlerkasten(fehler),
      rueckfrage && rueckfrageBox(rueckfrage, !geladen, { kennungAendern, trotzdem }),
    );
    const unten = h(
      'div',
      null,
      geladen && artHinweis(zustand, alteArt),
      // TODO(erfassung): scanBereich for the papers of a new vehicle
      art && schritt?.element,
      art && fahrzeugfelder(zustand, wahl, eignungspunkt),
    );
    for (const teil of [...formular.children]) if (teil !== arten) teil.remove();
    arten.before(...oben.childNodes);
    arten.after(...unten.childNodes);
  }

  function lesen(): void {
    const { art: _, ...eingaben } = formularLesen(formular);
    for (const [key, wert] of Object.entries(eingaben)) {
      zustand.werte[key] = Array.isArray(wert)
        ? inGespeicherterFolge([...wert, ...ohneKaestchen(key)], gespeichert[key])
        : wert;
    }
  }

  /** What has no box was never unticked: a point of a kind that is only looked at, say. */
  function ohneKaestchen(key: string): string[] {
    const kaestchen = formular.querySelectorAll<HTMLInputElement>(`[name="${key}"]`);
    const gezeigt = Array.from(kaestchen, ({ value }) => value);
    return alsListe(zustand.werte[key])
      .map(String)
      .filter((glied) => !gezeigt.includes(glied));
  }

  function artWaehlen(art: string, unterwegs: boolean): void {
    lesen();
    Object.assign(zustand, { art, fehler: {}, eignungFehler: '', gelesen: false, vorschau: null });
    if (!geladen) vorbelegen(zustand);
    schritt?.artGewaehlt(art);
    zeichne();
    if (!geladen && !unterwegs) fokussieren('#f-bezeichnung');
    if (geladen && art !== alteArt) vorschauLaden(geladen.fahrzeug.id, art).catch(fehlerSeite);
  }

  /** An answer for a kind that is no longer chosen is dropped. */
  async function vorschauLaden(fahrzeugId: string, art: string): Promise<void> {
    const vorschau = await daten().artWechselVorschau(fahrzeugId, art);
    if (zustand.art !== art || !vorschau.ok) return;
    zustand.vorschau = vorschau;
    // The user may be typing below by now, so nothing else is drawn anew.
    formular.querySelector('.arthinweis')?.replaceWith(artHinweis(zustand, alteArt));
  }

  function eignungspunkt(): HTMLElement {
    return eignungspunktZeile(zustand.eignungFehler, async (name) => {
      const ergebnis = await daten().eignungAnlegen(name);
      lesen();
      zustand.eignungFehler = ergebnis.ok ? '' : (ergebnis.fehler['name'] ?? NICHT_GEKLAPPT);
      if (ergebnis.ok) {
        const bisher = zustand.werte['eignung'];
        zustand.werte['eignung'] = [...(Array.isArray(bisher) ? bisher : []), ergebnis.id];
      }
      zeichne();
      fokussieren('#eigener-punkt');
    });
  }

  function kennungAendern(): void {
    lesen();
    zustand.rueckfrage = null;
    zustand.trotzdem = false;
    zeichne();
    formular.querySelector<HTMLElement>(KENNUNG_FELDER.map((key) => `#f-${key}`).join())?.focus();
  }

  function trotzdem(): void {
    zustand.trotzdem = true;
    formular.requestSubmit();
  }

  async function speichern(): Promise<void> {
    lesen();
    const artwechsel = geladen !== null && zustand.art !== alteArt;
    if (artwechsel && !zustand.gelesen) {
      const gelesen = 'Bitte zuerst die Hinweise zur neuen Fahrzeugart lesen und bestätigen.';
      zustand.fehler = { gelesen };
      zeichne();
      zeigen('.arthinweis', '.artwarnung input');
      return;
    }
    zustand.rueckfrage = null;
    const { art } = zustand;
    const werte = { ...zustand.werte, ...angefangenes(formular) };
    const optionen = { trotzdem: zustand.trotzdem };
    const ergebnis = geladen
      ? await daten().fahrzeugAendern(geladen.fahrzeug.id, werte, artwechsel ? art : null, {
          ...optionen,
          stand: geladen.aktuell.id,
        })
      : await daten().fahrzeugAnlegen(art, werte, optionen);
    if (ergebnis.ok) return weiter(ergebnis);
    if (!formular.isConnected) return;
    // The form stayed usable: what was typed while it was saving is kept.
    lesen();
    const { fehler, doppelt } = ergebnis;
    zustand.fehler = doppelt ? {} : fehler;
    zustand.rueckfrage = doppelt ? { treffer: doppelt, text: fehler['allgemein'] ?? '' } : null;
    zeichne();
    if (doppelt) zeigen('.rueckfrage', '.rueckfrage');
    else fehlerZeigen(formular);
  }

  async function weiter(ergebnis: Gespeichert): Promise<void> {
    const meldung = geladen ? aenderungsMeldung(ergebnis) : 'Fahrzeug angelegt.';
    // Whoever left the page while it was saving stays where he went.
    if (!formular.isConnected) return kurzMeldung(meldung);
    const folge = schritt?.danach(ergebnis.id);
    melden(folge?.meldung ?? meldung);
    await geheZu(folge?.adresse ?? fahrzeugAdresse(ergebnis.id));
  }

  function fokussieren(auswahl: string): void {
    formular.querySelector<HTMLElement>(auswahl)?.focus({ preventScroll: true });
  }

  /** Brings a section to the middle of the screen, and what has to be answered there in any case. */
  function zeigen(bereich: string, frage: string): void {
    formular.querySelector(bereich)?.scrollIntoView({ block: 'center' });
    formular.querySelector<HTMLElement>(frage)?.focus();
  }
}

interface Gespeichert {
  readonly id: string;
  readonly geaendert?: boolean;
  readonly artGeaendert?: boolean;
}

function aenderungsMeldung({ geaendert, artGeaendert }: Gespeichert): string {
  if (artGeaendert) {
    return 'Gespeichert. Die Fahrzeugart ist geändert, der frühere Stand bleibt im Verlauf sichtbar.';
  }
  return geaendert
    ? 'Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.'
    : 'Es gab keine Änderung.';
}

function fahrzeugAdresse(id: string): string {
  return `#/fahrzeug/${enc(id)}`;
}
