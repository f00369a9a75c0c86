/*
 * Runs the two forms for a document: adding one at a given place, and changing one that exists.
 * `dokumentFormular` picks the form by `modus`. Adding takes the place, the trail and the preset
 * kind from `ZIELE`, and its fields follow the chosen source. Changing keeps the stored source and
 * offers neither the choice of source nor the file field.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  einfachFormular,
  type Formularzustand,
} from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { wegZu } from '../../../komponenten/seiten/krumen.ts';
import { felder, QUELLEN } from '../../regeln/dokumente.ts';
import { nameAusDatei } from '../../regeln/dokumentpruefung.ts';
import { krume } from './krume.ts';
import { ZIELE } from './ziele.ts';

const QUELLE: Feld = {
  key: 'quelle',
  label: 'Was möchtest du ablegen?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: QUELLEN,
};

const DATEI: Feld = {
  key: 'datei',
  label: 'Datei',
  typ: 'datei',
  kamera: true,
  accept: 'image/*,application/pdf',
  dateiText: 'Datei wählen (Foto oder PDF)',
  hilfe:
    'Zum Beispiel Bedienungsanleitung oder Ersatzteilliste: gleich fotografieren oder ein PDF vom Gerät wählen. Es wird nichts gelesen, die Datei bleibt so, wie sie ist.',
};

const NAME: Feld = {
  key: 'bezeichnung',
  label: 'Bezeichnung',
  typ: 'text',
  hilfe: 'Zum Beispiel „Heizung Bedienungsanleitung“',
};

/**
 * The spread comes first so that the longer hint replaces the one from `NAME`; key and label stay
 * the same, so both variants fill `bezeichnung`.
 */
const DATEINAME: Feld = {
  ...NAME,
  hilfe: `${NAME.hilfe}. Bleibt das Feld leer, nimmt die App den Dateinamen.`,
};

/** `id` names what a new document is filed at, or the document to change. */
export function dokumentFormular(modus: keyof typeof ZIELE | 'aendern', id: string): Promise<void> {
  return modus === 'aendern' ? aendern(id) : anlegen(modus, id);
}

async function anlegen(modus: keyof typeof ZIELE, id: string): Promise<void> {
  const { laden, art, intro } = ZIELE[modus];
  // Neither answer depends on the other, so both are fetched at once. The sign-in state matters
  // just for the wording of the intro.
  const [ziel, angemeldet] = await Promise.all([laden(id), daten().istAngemeldet()]);
  if (!ziel) return nichtGefunden('Nicht gefunden');
  // A place without a component yields null here, while a missing case or cost item stays
  // undefined.
  const { fahrzeugId, komponenteId = null, vorgangId, kostenId } = ziel.ort;
  einfachFormular({
    titel: 'Dokument hinzufügen',
    krumen: krumen([...ziel.weg, ['Dokument hinzufügen']]),
    zurueck: ziel.weg.at(-1)?.[1] ?? '',
    werte: { quelle: 'datei', art },
    intro: absatz(intro(!angemeldet)),
    // The fields depend on `quelle`, and choosing a file can change `bezeichnung` behind the
    // user's back. That is why both `quelle` and `datei` trigger a redraw.
    gruppen: ({ werte: { quelle } }) => [
      {
        felder: [QUELLE, ...(quelle === 'datei' ? [DATEI, DATEINAME] : [NAME]), ...felder(quelle)],
      },
    ],
    neuzeichnenBei: ['quelle', 'datei'],
    nachAenderung: nachDerDateiBenennen(),
    speichern: (roh) => daten().dokumentAnlegen(fahrzeugId, komponenteId, roh, vorgangId, kostenId),
    meldung: () => 'Dokument abgelegt.',
    danach: (neu) => `#/dokument/${enc(neu.id)}`,
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().dokumentLaden(id);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { dokument, aktuell } = geladen;
  const { quelle } = aktuell.werte;
  // `zurueck` is the document's own page; it serves as the trail's link, the way back and the
  // target after saving.
  const [name, zurueck] = krume('dokument', dokument, aktuell);
  einfachFormular({
    titel: 'Dokument ändern',
    krumen: krumen([...wegZu(geladen), [name, zurueck], ['Dokument ändern']]),
    zurueck,
    werte: aktuell.werte,
    intro: absatz(
      quelle === 'link'
        ? 'Hier kannst du Angaben und Link ändern.'
        : 'Die Datei selbst bleibt unverändert. Für eine andere Datei lege ein neues Dokument an.',
    ),
    gruppen: () => [{ felder: [NAME, ...felder(quelle)] }],
    // The entry that the form was filled from goes along with the new input.
    speichern: (roh) => daten().dokumentAendern(id, roh, aktuell),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}

/** Another file brings its own name, unless the user has typed one. */
function nachDerDateiBenennen() {
  // Remembers the last name taken from a file. Each opened form has its own copy, because the
  // closure is made anew in `anlegen`.
  let vonDatei = '';
  return (key: string, { werte }: Formularzustand): void => {
    const name = alsText(werte['bezeichnung']);
    // Suppose the first file gives "Heizung". If the field still says "Heizung" when a second file
    // gives "Pumpe", it becomes "Pumpe"; if the user has typed "Bad", it stays "Bad". An emptied
    // field is filled again by the next file. The comparison must run before `vonDatei` is
    // overwritten.
    if (key !== 'datei' || (name && name !== vonDatei)) return;
    vonDatei = nameAusDatei(werte['datei']);
    werte['bezeichnung'] = vonDatei;
  };
}
