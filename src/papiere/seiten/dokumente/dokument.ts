/*
 * Draws the page of one document: trail, head card with facts and content, and the history.
 * `seiteDokument` loads the record once and passes it on to `angaben` for the facts and to
 * `inhalt` for the link, the file or the shared files. A document filed at a case gets that case
 * as the end of its trail, as its headline and as an extra fact. The preview is awaited while the
 * page is put together, so `seite` runs after the content is ready.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { normalisiereLink } from '../../../kern/regeln/link.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { hilfe, knopfreihe, kopfkarte } from '../../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { gespeicherterLink, verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { wegZu } from '../../../komponenten/seiten/krumen.ts';
import type { Dateikopf } from '../../regeln/datei.ts';
import type { DokumentGeladen } from '../../regeln/dokument.ts';
import { artLabel } from '../../regeln/dokumente.ts';
import { dateiKnoepfe, nameUndGroesse, vorschau } from '../datei.ts';
import { geteiltDateiZeile } from '../geteiltDateiZeile.ts';
import { krume } from './krume.ts';

export async function seiteDokument(id: string): Promise<void> {
  const geladen = await daten().dokumentLaden(id);
  if (!geladen) return nichtGefunden('Dokument nicht gefunden');
  const { dokument, aktuell, verlauf, vorgang, vorgangAktuell } = geladen;
  const name = nameVon(geladen);
  // The component counts as the owner where there is one, otherwise the vehicle does.
  const besitzer = nameVon({ aktuell: geladen.komponenteAktuell ?? geladen.fahrzeugAktuell });
  // Both the case and its current entry must be there; if either is missing, the page reads as if
  // the document hung directly on its owner.
  const fall = vorgang && vorgangAktuell && krume('vorgang', vorgang, vorgangAktuell);
  const weg = fall ? [...wegZu(geladen), fall] : wegZu(geladen);
  const art = artLabel(aktuell.werte['art']);
  // The back link takes the last step of `weg`, which leaves out the document itself: the case if
  // there is one, otherwise the last step that `wegZu` gives. A history of one entry is not shown.
  seite(
    name,
    [
      krumen([...weg, [name]]),
      kopfkarte(
        fall ? `${art} am Vorgang: ${fall[0]}` : `${art} an: ${besitzer}`,
        name,
        fakten([...(fall ? amVorgang(fall, besitzer) : []), ...angaben(geladen)]),
        await inhalt(geladen),
        hilfe(`Abgelegt am ${Hilfen.zeitpunkt(dokument.erstelltAm)}`),
        dokument.vomBesitzer
          ? hilfe('Vom Besitzer des geliehenen Fahrzeugs.')
          : knopfreihe(verweis('Angaben ändern', `#/dokument/${enc(id)}/aendern`)),
      ),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(verweis('Zurück', weg.at(-1)?.[1] ?? '')),
  );
}

function amVorgang([text, href]: readonly [string, string], besitzer: string): Fakt[] {
  return [
    { label: 'Vorgang', text: h('a', { href, text }) },
    { label: 'An', text: besitzer },
  ];
}

function angaben({ dokument, aktuell: { werte } }: DokumentGeladen): Fakt[] {
  const wo = dokument.vomBesitzer
    ? 'beim Dienst, zum Öffnen braucht es Internet'
    : 'auf diesem Gerät, auch ohne Internet';
  const quelle =
    werte['quelle'] === 'link'
      ? [{ label: 'Link', text: alsText(werte['link']) }]
      : [
          { label: 'Datei', text: nameUndGroesse(werte['dateiName'], werte['dateiGroesse']) },
          { label: 'Gespeichert', text: wo },
        ];
  // Facts without text drop out here, so an empty note leaves no bare label behind.
  return [...quelle, { label: 'Notiz', text: alsText(werte['notiz']) }].filter(({ text }) => text);
}

/** The way to what the document holds: its link, or its file with the picture in it. */
async function inhalt(geladen: DokumentGeladen): Promise<Kind> {
  const { quelle, link, dateiTyp } = geladen.aktuell.werte;
  if (quelle === 'link') {
    // A link that cannot be normalised gets no button; its stored text still stands among the
    // facts.
    return normalisiereLink(link) && knopfreihe(gespeicherterLink(link, 'Link öffnen', 'knopf'));
  }
  const { vomBesitzer, leihDateien } = geladen.dokument;
  // `vomBesitzer` is more than a flag: its value is the id of the share that the files are fetched
  // with. This branch has to come before the lookup by document id below, which serves files kept
  // on this device.
  if (vomBesitzer) return beimDienst(vomBesitzer, leihDateien ?? []);
  // The preview and the buttons share this loader, and it fetches by document id whenever one of
  // them calls it.
  const lade = () => daten().dateiHolen(geladen.dokument.id);
  return [await vorschau(dateiTyp, lade, nameVon(geladen)), dateiKnoepfe(lade)];
}

function beimDienst(freigabeId: string, dateien: readonly Dateikopf[]): Kind {
  if (dateien.length === 0) return hilfe('Keine Datei beim Dienst.');
  // Fetching needs two ids, the share's and the file's. The share's is bound here, so a row just
  // hands back its own file.
  const zeilen = dateien.map((datei) =>
    geteiltDateiZeile(datei, ({ id }) => daten().geteiltDatei(freigabeId, id)),
  );
  return h('ul', { class: 'eintraege' }, zeilen);
}
