/*
 * Draws the result page of a capture and keeps it in step with what the user changes. The session
 * object holds the state: a known kind leads to the page with its fields, an unknown one to a page
 * that asks for the kind, and both share the same head. After a field has changed, the rows are
 * redrawn first, then the person is matched again, and the section on where the document goes is
 * swapped only if it would look different. Choosing another kind empties the values, builds the
 * result anew and draws the whole page again.
 */
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { fehlerzeile, hilfe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { weiterZumNaechsten } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { type Art, artIds, artName, artVon, plausibel } from '../../regeln/erfassung/index.ts';
import { fotoAdresse, type Sitzung, sitzung, werteVon } from '../sitzung.ts';
import { KR_ERFASSUNG, neuBeginnen } from '../start.ts';
import { ergebnisAufbauen } from './aufbau.ts';
import { felderHinzufuegenPanel, neuesDokumentPanel } from './eigenesDokument.ts';
import { fahrzeugBereich } from './fahrzeug.ts';
import { feldzeile } from './feldzeile.ts';
import { kostenBereich } from './kosten.ts';
import { neuZuordnen, personBereich } from './person.ts';
import { speichernKlick } from './speichern.ts';

/**
 * Fewer values than this bring the warning about a poor reading. Kinds with fewer fields are
 * measured by their own number: with 2 fields the limit is 2, so one value still warns; with 8
 * fields it is 3.
 */
const WENIG = 3;

export function seiteErgebnis(): void {
  const s = sitzung();
  if (!s?.seiten.length) {
    weiterZumNaechsten('#/erfassung');
    return;
  }
  const art = artVon(s.artId);
  const { dienstHinweis } = s.lesestand;
  const kopf = [
    krumen([...KR_ERFASSUNG, ['Ergebnis']]),
    h('h1', { text: 'Das habe ich gelesen' }),
    fotos(s),
    dienstHinweis
      ? warnzeile('warnung', dienstHinweis)
      : s.fotos.some(({ lesedienst }) => lesedienst) &&
        hilfe('Gelesen mit dem Lesedienst von Google. Das Foto wurde dort nicht gespeichert.'),
    artwahl(s),
  ];
  // An id that `artVon` doesn't know ends up on the page for unknown kinds too, just like a
  // missing one.
  if (art && s.artId) gelesenes(s, s.artId, art, kopf);
  else unbekanntes(s, kopf);
}

function unbekanntes(s: Sitzung, kopf: Kind): void {
  const { vorgabe } = s;
  seite(
    'Ergebnis',
    [
      kopf,
      // Who comes to teach a document expects no other.
      !vorgabe?.neu &&
        warnzeile(
          'warnung',
          'Ich konnte die Art des Dokuments nicht sicher erkennen. Wähle sie oben aus. Danach lese ich noch einmal.',
        ),
      vorgabe && vorgabe.gehoertZu !== 'kosten' && neuesDokumentPanel(s),
      hilfe('Tipp: Ein schärferes Foto, bei dem das ganze Dokument im Bild ist, hilft.'),
    ],
    leiste(aktionsknopf('Neu aufnehmen', 'knopf leise', () => neuBeginnen(s))),
  );
}

function gelesenes(s: Sitzung, artId: string, art: Art, kopf: Kind): void {
  // Counted once, when the page is built. Typing in more values doesn't take the warning away
  // until the next full drawing.
  const anzahl = art.angaben.filter(({ rolle }) => s.felder[rolle]?.wert).length;
  const zeilen = art.angaben.map((angabe) => feldzeile(s, angabe, () => geaendert(angabe.rolle)));
  // Puts the objections to the current values and the refusals of the last save into one list of
  // role and text. Each row gets the whole list. The rows themselves are built once and only
  // updated here, so their elements stay in the page.
  const zeichnen = () => {
    const absagen = Object.entries(s.absagen).map(([rolle, text]) => ({ rolle, text }));
    const bedenken = [...plausibel(artId, werteVon(s), daten().heute()), ...absagen];
    for (const zeile of zeilen) zeile.zeichnen(bedenken);
  };
  let ziel = zuordnung(s, art);
  zeichnen();

  const fehlerFeld = fehlerzeile();
  const speichern: HTMLElement = h('button', {
    type: 'button',
    class: 'knopf',
    text: 'Angaben sind richtig, speichern',
    // Saving leaves its refusals in `s.absagen`, so the rows are drawn again afterwards to show
    // them at their fields.
    onclick: () => speichernKlick(s, fehlerFeld, speichern).then(zeichnen),
  });
  seite(
    'Ergebnis',
    [
      kopf,
      hilfe(
        'Jede Angabe kannst du einzeln ändern, ohne neu zu scannen. Gespeichert wird erst, wenn du unten bestätigst.',
      ),
      anzahl < Math.min(WENIG, art.angaben.length) &&
        warnzeile(
          'warnung',
          'Es wurde nur wenig gelesen. Du kannst fehlende Angaben von Hand eintragen oder eine bessere Aufnahme machen.',
        ),
      zeilen.length > 0 &&
        h(
          'div',
          { class: 'lesefelder' },
          zeilen.map(({ element }) => element),
        ),
      art.eigen && felderHinzufuegenPanel(s),
      ziel,
      verweis('Weitere Seite aufnehmen', '#/erfassung/weiter'),
      fehlerFeld,
      hilfe(
        'Das Lesen ist eine Hilfe und keine rechtsgültige Aussage. Der Original-Scan wird beim Nachweis aufbewahrt.',
      ),
    ],
    leiste(verwerfen(s), speichern),
  );

  /** Only the texts change: the next field may have the focus already. */
  async function geaendert(rolle: string): Promise<void> {
    // The refusals were about the values as they were saved, so they go before the rows are drawn.
    // That drawing doesn't wait for the matching, which may have to load the persons first.
    s.absagen = {};
    zeichnen();
    await neuZuordnen(s, rolle);
    const neues = zuordnung(s, art);
    // Without a visible difference the old section stays, and with it the focus, should it be in
    // there.
    if (gezeigtes(neues) === gezeigtes(ziel)) return;
    ziel.replaceWith(neues);
    // Has to follow the swap: the next change compares with `ziel` and replaces it, which would do
    // nothing visible on an element that has left the page.
    ziel = neues;
  }
}

function verwerfen(s: Sitzung): HTMLElement {
  const frage = 'Fotos und Angaben verwerfen?';
  return aktionsknopf('Verwerfen', 'knopf leise', () => neuBeginnen(s), frage);
}

/**
 * Whatever is neither costs nor a person's goes to a vehicle.
 */
function zuordnung(s: Sitzung, art: Art): HTMLElement {
  if (art.gehoertZu === 'kosten') return kostenBereich(s);
  return art.gehoertZu === 'person' ? personBereich(s) : fahrzeugBereich(s, art);
}

/**
 * The text of a select holds the labels of all its options but not which one is chosen, and the
 * text of an input is empty. So the values are added; otherwise two sections that differ only in
 * the chosen entry would count as equal.
 */
function gezeigtes(bereich: HTMLElement): string {
  const felder = bereich.querySelectorAll<HTMLInputElement | HTMLSelectElement>('input, select');
  return [bereich.textContent, ...Array.from(felder, ({ value }) => value)].join('\n');
}

function fotos({ fotos: alle }: Sitzung): HTMLElement {
  return h(
    'div',
    { class: 'scans' },
    alle.map((foto) =>
      h(
        'figure',
        null,
        alle.length > 1 && h('figcaption', { text: `Seite ${foto.nr} von ${alle.length}` }),
        h('img', { src: fotoAdresse(foto), alt: `Dein Scan, Seite ${foto.nr}` }),
      ),
    ),
  );
}

/** Another kind reads the photos anew, so all values go, typed ones too. */
function artwahl(s: Sitzung): HTMLElement {
  const feld = {
    key: 'art',
    label: 'Art des Dokuments',
    typ: 'auswahl',
    optionen: artIds().map((id) => ({ wert: id, label: artName(id) })),
    leerText: s.artId ? 'Andere Art wählen …' : 'Bitte die Art des Dokuments wählen',
  } as const;
  return feldElement(feld, s.artId, null, async (ereignis) => {
    // Kept for the case that the rebuild fails. `felder` is replaced by a new object below, not
    // emptied, so the old values survive in this one.
    const { artId, artGewaehlt, felder } = s;
    // Read before the first `await`, because `currentTarget` is null once the event has been
    // dispatched. The empty entry becomes null, which means no kind.
    const gewaehlte = (ereignis.currentTarget as HTMLSelectElement).value || null;
    Object.assign(s, { artId: gewaehlte, artGewaehlt: true, felder: {} });
    await ergebnisAufbauen(s).catch(() => Object.assign(s, { artId, artGewaehlt, felder }));
    // Runs after a failure as well, so that the select shows the restored kind again.
    await zeigeAnOrt();
  });
}
