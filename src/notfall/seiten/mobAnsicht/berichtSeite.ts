/*
 * Draws the report page of one case: course of events, map, summary, form, photos and comparison,
 * with export as PDF and GPX. The page appears at once while the map is still being drawn; its
 * promise is shared with the PDF, which waits for it. Steps started by the user run through
 * `versuchen`, which puts a failure into the status line. Saving the form draws the whole page
 * again, whereas new photos do so only if no typed input would be lost.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { mobAdresse } from '../../../cockpit/seiten/seemannschaft/manoever/karten.ts';
import { meldungVon, NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import { entwurf } from '../../../kern/seiten/ablauf/entwurf.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { block, hilfe, klappe, knopfreihe, leer, spalten } from '../../../kern/seiten/bloecke.ts';
import { dateiAdresse } from '../../../kern/seiten/dateien/dateiadresse.ts';
import { dateiSpeichern } from '../../../kern/seiten/dateien/dateiausgabe.ts';
import { dateiOeffnen } from '../../../kern/seiten/dateien/dateiOeffnen.ts';
import { bekannte, fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Mobmarke } from '../../../logbuch/regeln/auszug.ts';
import { logbuchKrumen } from '../../../logbuch/seiten/krumen.ts';
import type { Ereignisfoto, MobGeladen } from '../../daten/mob/akte.ts';
import * as Mob from '../../regeln/mob/index.ts';
import { type Angabenformular, formular } from './formular.ts';
import { kartenbild } from './kartenbild.ts';

interface Berichtsdaten {
  readonly id: string;
  readonly fall: MobGeladen;
  readonly aktivitaet: AktivitaetGeladen;
  readonly vergleich: readonly Mobmarke[];
}

/**
 * Taken from the parameter of the report, so that what `karteZeichnen` returns fits it without a
 * second definition.
 */
type Karte = NonNullable<Mob.Berichtsangaben['karte']>;

const TITEL = 'Person über Bord';
const LEGENDE = 'Orange: Weg des Boots. X über Bord, Zahlen gesichtet, B wieder an Bord. ';
const FOTO_PX = 1600;

/** Of several builds only the newest shows its map, however late an older one has been drawn. */
let kartenLauf = 0;

/** Everything about one case, on an ordinary page and for documents. */
export function berichtSeite({ id, fall, aktivitaet, vergleich }: Berichtsdaten): void {
  const { werte, strecke, weg, crew } = fall;
  const [offen, uebung] = [Mob.laeuft(werte), Mob.istUebung(werte)];
  // Stem of both file names. An exercise without a date gives `Person-ueber-Bord--Uebung`.
  const stamm = `Person-ueber-Bord-${werte.datum ?? ''}${uebung ? '-Uebung' : ''}`;
  const status = h('p', { class: 'datei-meldung', role: 'status' });
  const sagen = (text: string) => status.replaceChildren(text);
  const kasten = h('div', { class: 'mob-bild' });
  // Not awaited on purpose of the flow here: the box shows its waiting text, and `pdfSpeichern`
  // awaits the same promise later instead of drawing a second map.
  const karte = karteZeichnen(fall, kasten);
  let gespeichert = false;
  const angaben: Angabenformular =
    entwurf('angaben', () => {
      // This callback reads `angaben`, which is assigned only when the whole expression is done,
      // so it must not be called before that. It hands over the form itself, with its elements, as
      // long as something is typed and not yet saved.
      const getippt = !gespeichert && Object.keys(angaben.werte()).length > 0;
      return getippt ? angaben : undefined;
    }) ?? formular(werte, crew);
  // A box of its own, so that the list of photos can be exchanged without touching the form beside
  // it.
  const fotoliste = h('div', null, fotoKnoepfe(fall.fotos, status));
  const spaeter = Mob.nachtraege(werte);
  seite(TITEL, [
    logbuchKrumen(aktivitaet, [[TITEL]]),
    h('h1', { text: uebung ? `${TITEL} – Übung` : TITEL }),
    offen &&
      verweis(
        'Läuft noch: zurück zur Suche',
        mobAdresse(aktivitaet.aktivitaet.id, id),
        'knopf gefahr',
      ),
    status,
    knopfreihe(
      aktionsknopf('Bericht als PDF', 'knopf leise', versuchen(pdfSpeichern)),
      aktionsknopf('Weg als GPX', 'knopf leise', versuchen(gpxSpeichern)),
    ),
    spalten(
      [
        block('Ablauf', tabelle(['Zeitpunkt', 'Was', 'Position'], Mob.ablauf(werte))),
        block('Karte', kasten),
        block('Zusammenfassung', zusammenfassung(Mob.zusammenfassung(werte, strecke))),
        spaeter.length > 0 && block('Nachträge', tabelle(['Am', 'Änderung'], spaeter)),
      ],
      [
        block(
          'Angaben eintragen',
          angaben.element,
          aktionsknopf(
            offen ? 'Speichern' : 'Als Nachtrag speichern',
            'knopf',
            versuchen(speichern),
          ),
        ),
        block('Fotos', fotoliste, fotofeld()),
        block(
          'Zeiten im Vergleich',
          vergleich.length > 0
            ? tabelle(
                ['Zeitpunkt', 'Art', 'bis gesichtet', 'bis an Bord'],
                vergleich.map((eine) => vergleichszeile(eine, id)),
              )
            : leer('Noch nichts zu vergleichen.'),
        ),
      ],
    ),
  ]);

  async function pdfSpeichern(): Promise<void> {
    sagen('PDF wird erstellt …');
    // The values are those the page was loaded with, so unsaved input is not in the report. The
    // photos are fetched anew and include those added since. A map that failed arrives as null and
    // does not stop the PDF.
    const bytes = Mob.bericht({
      werte,
      strecke,
      fahrzeug: aktivitaet.fahrzeug.name,
      aktivitaet: aktivitaet.aktuell.werte.bezeichnung,
      karte: await karte,
      fotos: await fotosLesen(await daten().mobFotos(id)),
      datum: daten().jetzt(),
    });
    dateiSpeichern(bytes, `${stamm}.pdf`, 'application/pdf');
    sagen('PDF erstellt.');
  }

  async function gpxSpeichern(): Promise<void> {
    const bytes = new TextEncoder().encode(Mob.gpx(werte, weg));
    dateiSpeichern(bytes, `${stamm}.gpx`, 'application/gpx+xml');
  }

  async function speichern(): Promise<void> {
    // Sends the changed fields alone, as `werte()` of the form leaves out the rest.
    const ergebnis = await daten().mobAkteSpeichern(id, angaben.werte());
    if (!ergebnis.ok) return sagen(ergebnis.fehler['allgemein'] ?? NICHT_GEKLAPPT);
    // Must come before `zeige()`. The form still counts its fields as changed after saving,
    // because it compares with the values it was drawn with; the flag makes the callback above
    // give up the form.
    gespeichert = true;
    await zeige();
  }

  function fotofeld(): HTMLElement {
    const eingabe = h('input', {
      id: 'mob-foto',
      type: 'file',
      accept: 'image/*',
      multiple: true,
      onchange: () => versuchen(fotosDazu)(),
    });
    const label = h('label', { for: 'mob-foto', text: 'Foto hinzufügen' });
    return h('div', { class: 'feld' }, label, eingabe);

    async function fotosDazu(): Promise<void> {
      const dateien = [...(eingabe.files ?? [])];
      if (dateien.length === 0) return;
      // Locked while saving, so that no second choice of files starts in between. The `finally`
      // below unlocks it after a failure too.
      eingabe.disabled = true;
      sagen('Foto wird gespeichert …');
      try {
        const absage = await nacheinanderSpeichern(dateien);
        sagen(absage ?? '');
        // A new page would throw away what is typed.
        if (absage === null && Object.keys(angaben.werte()).length === 0) return await zeige();
        // Reached after a refusal as well, since files before the refused one may have been
        // stored.
        fotoliste.replaceChildren(fotoKnoepfe(await daten().mobFotos(id), status));
      } finally {
        // Without this, choosing the same file again would fire no `change` event.
        eingabe.value = '';
        eingabe.disabled = false;
      }
    }
  }

  /** The first refusal stops the rest; what is saved stays. */
  async function nacheinanderSpeichern(dateien: readonly File[]): Promise<string | null> {
    // One after the other: if the second of three files is refused, the first is stored and the
    // third is not sent.
    for (const datei of dateien) {
      const ergebnis = await daten().mobFotoDazu(id, datei);
      if (!ergebnis.ok) {
        return ergebnis.fehler['datei'] ?? ergebnis.fehler['allgemein'] ?? NICHT_GEKLAPPT;
      }
    }
    return null;
  }

  function versuchen(schritt: () => Promise<void>): () => Promise<void> {
    // Gives back a function, not a running promise, so a button can hold it. The steps may throw
    // freely and need no `catch` of their own.
    return () => schritt().catch((fehler) => sagen(meldungVon(fehler) || NICHT_GEKLAPPT));
  }
}

/** Fills the box when the picture is there, and gives it for the report. Never fails. */
async function karteZeichnen(fall: MobGeladen, kasten: HTMLElement): Promise<Karte | null> {
  // If build 1 is still drawing when build 2 starts, the counter stands at 2. Build 1 then finds 1
  // ≠ 2 and leaves its box alone, but still returns its picture to its own PDF.
  const dieser = ++kartenLauf;
  kasten.replaceChildren(hilfe('Karte wird gezeichnet …'));
  // Turns an exception into the same shape as a refusal, so that one branch below handles both.
  const bild = await kartenbild(fall).catch(() => ({
    ok: false as const,
    grund: 'Die Karte konnte nicht gezeichnet werden.',
  }));
  if (!bild.ok) {
    if (dieser === kartenLauf) kasten.replaceChildren(leer(bild.grund));
    return null;
  }
  const beschriftung = LEGENDE + bild.quelle;
  if (dieser === kartenLauf) {
    const src = dateiAdresse(bild.bytes, 'image/jpeg');
    // The address keeps the picture in memory until it is revoked. After loading or failing, the
    // image element needs it no more.
    const freigeben = () => URL.revokeObjectURL(src);
    const alt = 'Karte mit dem Weg des Boots';
    kasten.replaceChildren(
      h('img', { class: 'vorschau', src, alt, onload: freigeben, onerror: freigeben }),
      hilfe(beschriftung),
    );
  }
  return { bytes: bild.bytes, beschriftung };
}

function fotoKnoepfe(fotos: readonly Ereignisfoto[], status: HTMLElement): HTMLElement {
  const knoepfe = fotos.map((foto) =>
    aktionsknopf(foto.name, 'knopf leise', async () => {
      // A photo can be listed before its content is there; then the button explains this instead
      // of opening it.
      if (foto.inhalt) return dateiOeffnen(async () => foto, true, status);
      status.replaceChildren('Dieses Foto ist auf diesem Gerät noch nicht da.');
    }),
  );
  return knopfreihe(knoepfe) ?? leer('Noch kein Foto.');
}

/** Upright and of a size for paper. Whatever is no JPEG goes in as it is, and the report names it. */
async function fotosLesen(fotos: readonly Ereignisfoto[]) {
  // All are read at the same time, yet the result keeps the order of the list. Photos without
  // content become null and are dropped at the end.
  const gelesen = await Promise.all(
    fotos.map(async ({ name, mime, inhalt }) => {
      if (!inhalt) return null;
      const blob = new Blob([inhalt], { type: mime });
      // Null for other types, and possibly for a JPEG that gives no result; both then fall back to
      // the original bytes.
      const jpeg = mime === 'image/jpeg' ? await daten().jpegAusBlob(blob, FOTO_PX) : null;
      return { name, bytes: jpeg ?? new Uint8Array(await blob.arrayBuffer()) };
    }),
  );
  return gelesen.filter((foto) => foto !== null);
}

/** What nobody has entered yet is folded: the form for it stands beside. */
function zusammenfassung(zeilen: ReturnType<typeof Mob.zusammenfassung>): Kind[] {
  // Holds the very same row objects as `zeilen`, which is why `includes` can sort out the rest by
  // identity.
  const offene = zeilen.filter(([, wert]) => wert === Mob.OFFEN);
  return [
    fakten(bekannte(...zeilen.filter((zeile) => !offene.includes(zeile)))),
    offene.length > 0 &&
      klappe(`Noch nicht eingetragen (${offene.length})`, fakten(bekannte(...offene))),
  ];
}

function vergleichszeile(eine: Mobmarke, id: string): string[] {
  // Only null becomes a dash; 0 seconds is a real duration. 90 seconds go on as 90000
  // milliseconds.
  const nach = (sekunden: number | null) => (sekunden === null ? '–' : Mob.dauer(sekunden * 1000));
  return [
    Mob.zeitpunkt(eine.ms) + (eine.id === id ? ' (diese)' : ''),
    eine.uebung ? 'Übung' : 'Ernstfall',
    nach(eine.sichtungS),
    nach(eine.bergungS),
  ];
}

/**
 * The frame can take the focus, so a wide table is reachable by keyboard, and the column titles
 * serve as its name.
 */
function tabelle(spalten: readonly string[], zeilen: readonly (readonly string[])[]): HTMLElement {
  const zeile = (texte: readonly string[], art: 'th' | 'td') =>
    h(
      'tr',
      null,
      texte.map((text) => h(art, { text, scope: art === 'th' && 'col' })),
    );
  return h(
    'div',
    { class: 'mob-tabelle', tabindex: 0, role: 'group', 'aria-label': spalten.join(', ') },
    h(
      'table',
      null,
      h('thead', null, zeile(spalten, 'th')),
      h(
        'tbody',
        null,
        zeilen.map((texte) => zeile(texte, 'td')),
      ),
    ),
  );
}
