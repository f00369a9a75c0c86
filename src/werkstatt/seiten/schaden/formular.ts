/*
 * Builds the form for a damage report, for a new one as well as for changing one, and saves it
 * together with its photos. The entry function picks the path by mode; both paths load their data
 * first and then hand einfachFormular a description of the form. The field groups and the intro
 * come from shared helpers, so the two forms differ in texts, start values and the save call. On
 * saving, the report is written first and the files after it, because they need the report's id.
 * The outcome of filing them travels along in the result as ablage and ends up in the message to
 * the user.
 */
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { alsListe, aufgezaehlt, type Rohwerte, textOderNull } from '../../../kern/regeln/werte.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular, type Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Fahrzeugangaben } from '../../regeln/schadensbericht/bericht.ts';
import * as Schadensbericht from '../../regeln/schadensbericht/index.ts';
import { vorgangAdresse } from '../vorgaenge/bereich.ts';
import { type Ablage, abgelegtText, ablegen } from './ablegen.ts';
import { berichtAdresse, berichteAdresse, berichtKrumen } from './wegmarken.ts';

/**
 * The keys are compared with the gruppe of the report's fields, and their order is the order of
 * the sections in the form. A field whose gruppe has no key here would not show up in the form.
 */
const GRUPPEN = {
  ereignis: 'Ereignis',
  versicherung: 'Meine Versicherung',
  gegner: 'Unfallgegner (wenn es einen gab)',
  weitere: 'Zeugen, Polizei, Verletzte',
};

/**
 * The key has to stay in step with mitFotos, which reads the chosen files from werte['fotos'].
 */
const FOTOS: Feld = {
  key: 'fotos',
  label: 'Foto oder Beleg hinzufügen',
  typ: 'fotos',
  hilfe:
    'Nimm Fotos auf oder wähle Dateien. Sie werden beim Speichern an die Störung des Berichts gehängt und stehen im Bericht.',
};

/**
 * What id means depends on modus: a vehicle for 'fz', a case for 'vorgang', a report for
 * 'aendern'.
 */
export async function schadensberichtFormular(
  modus: 'fz' | 'vorgang' | 'aendern',
  id: string,
): Promise<void> {
  if (modus === 'aendern') return aendern(id);
  if (modus === 'fz') return anlegen(id, null);
  // Starting from a case, the vehicle is taken from the case, and the case's id goes along so that
  // it is preselected in the form.
  const fall = await daten().vorgangLaden(id);
  return fall ? anlegen(fall.fahrzeug.id, id) : nichtGefunden('Nicht gefunden');
}

async function anlegen(fahrzeugId: string, vorgangId: string | null): Promise<void> {
  // Neither load needs the other's result, so they run side by side. The proposal is checked
  // afterwards, and its own error text becomes the page shown.
  const [vorschlag, vorgaenge] = await Promise.all([
    daten().schadensberichtVorschlag(fahrzeugId, vorgangId),
    daten().schadensberichtVorgaenge(fahrzeugId),
  ]);
  if (!vorschlag.ok) return nichtGefunden(vorschlag.fehler);
  // vorgangId stands after the spread, so it wins over a value of that name in the proposal. It is
  // null when the form was opened from the vehicle, which leaves the choice empty.
  einfachFormular({
    titel: 'Neuer Schadensbericht',
    krumen: berichtKrumen(vorschlag.fahrzeug, 'Neuer Bericht'),
    zurueck: vorgangId ? vorgangAdresse(vorgangId) : berichteAdresse(fahrzeugId),
    werte: { ...vorschlag.werte, vorgangId },
    intro: einleitung(vorschlag.fahrzeug, vorschlag.vorgangName),
    ...berichtsfelder(vorgaenge, {
      leerText: '– neue Störung automatisch anlegen –',
      hilfe:
        'Lass es leer: Dann legt Drovalin beim Speichern die Störung selbst an. Du kannst auch eine vorhandene Störung wählen, dann entsteht keine zweite.',
    }),
    // The case is read from the submitted values and not from the parameter vorgangId, because the
    // user may have picked another one or cleared it in the form.
    speichern: async (werte) =>
      mitFotos(
        await daten().schadensberichtAnlegen(fahrzeugId, textOderNull(werte['vorgangId']), werte),
        werte,
      ),
    // Parts that come out false are left out of the message. The hint about taking photos needs a
    // new fault and no file handled at all: with 0 filed and 0 failed the sum is 0 and it appears,
    // while a single failed file makes the sum 1 and leaves the word to the failure sentence.
    meldung: ({ stoerungNeu, ablage }) =>
      meldung(ablage, [
        'Der Schadensbericht ist gespeichert.',
        stoerungNeu && 'Dazu ist eine Störung in der Werkstatt angelegt.',
        stoerungNeu &&
          ablage.abgelegt + ablage.fehler.length === 0 &&
          'Fotos nimmst du auf dieser Seite auf.',
      ]),
    danach: ({ id }) => berichtAdresse(id),
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().schadensberichtLaden(id);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { bericht, fahrzeug, vorgang } = geladen;
  // The list of cases is awaited while the description is put together, since it needs the vehicle
  // id from the loaded report. A report without a case gets undefined as its vorgangId, and the
  // text for the empty choice changes accordingly.
  einfachFormular({
    titel: 'Schadensbericht ändern',
    krumen: berichtKrumen(fahrzeug, 'Bericht ändern'),
    zurueck: berichtAdresse(id),
    werte: { ...geladen.werte, vorgangId: vorgang?.id },
    intro: einleitung(fahrzeug),
    ...berichtsfelder(await daten().schadensberichtVorgaenge(fahrzeug.id), {
      leerText: vorgang
        ? '– bleibt an der bisherigen Störung –'
        : '– keine (entsteht beim ersten Foto) –',
      hilfe: 'Die Dokumente dieser Störung erscheinen im Bericht.',
    }),
    // Besides the new values, the report as it was when the form opened is handed over. A field
    // that somebody else changed in the meantime can then be told from one changed in this form.
    speichern: async (werte) =>
      mitFotos(
        await daten().schadensberichtAendern(id, textOderNull(werte['vorgangId']), werte, bericht),
        werte,
      ),
    meldung: ({ ablage }) => meldung(ablage, ['Gespeichert.']),
    danach: () => berichtAdresse(id),
  });
}

/**
 * The paragraph about the logbook depends on vorgangName, which the change form does not pass. The
 * double negation turns a missing or empty name into false, so no bare string ends up among the
 * children.
 */
function einleitung({ name, kennzeichen }: Fahrzeugangaben, vorgangName?: string): Kind {
  const schild = kennzeichen ? `Kennzeichen ${kennzeichen}` : 'ohne Kennzeichen in den Angaben';
  return [
    absatz(`${name}, ${schild}. Das trägt Drovalin selbst in den Bericht ein.`),
    !!vorgangName &&
      absatz(
        `Aus der Störung „${vorgangName}“: Datum, Uhrzeit und Ort stammen aus deinem Logbuch, soweit sie dort stehen. Prüfe sie.`,
      ),
    hilfe(Schadensbericht.TEXT_KEIN_EU),
  ];
}

/**
 * Returns a part of the form's description that both callers spread into theirs. The texts come
 * from the caller because leaving the case empty means something different for a new report than
 * for an existing one.
 */
function berichtsfelder(optionen: readonly Wahl[], texte: Pick<Feld, 'leerText' | 'hilfe'>) {
  const vorgang: Feld = {
    key: 'vorgangId',
    label: 'Gehört zu diesem Vorgang',
    typ: 'auswahl',
    optionen,
    ...texte,
  };
  // The groups are a function of the current values, not a fixed list, so that verletzteText can
  // come and go with the answer in verletzte.
  const gruppen = ({ werte }: { werte: Rohwerte }): Feldgruppe[] => {
    const felder = Schadensbericht.felder().filter(
      ({ key }) => key !== 'verletzteText' || werte['verletzte'] === 'ja',
    );
    return [
      ...Object.entries(GRUPPEN).map(([id, titel]) => ({
        titel,
        felder: felder.filter(({ gruppe }) => gruppe === id),
      })),
      { titel: 'Fotos und Belege', hinweis: Schadensbericht.TEXT_BELEGE, felder: [FOTOS, vorgang] },
    ];
  };
  // Without 'verletzte' in this list, answering 'ja' would not redraw the form and the field for
  // the details would stay hidden.
  return { gruppen, neuzeichnenBei: ['verletzte'] };
}

/**
 * Files the photos of a report that has just been saved. A failed result is returned as it is and
 * no file is touched; a failed file, on the other hand, does not turn the saved report into an
 * error but is noted in ablage.
 */
async function mitFotos<Erfolg extends { id: string }>(
  ergebnis: Ergebnis<Erfolg>,
  werte: Rohwerte,
): Promise<Ergebnis<Erfolg & { ablage: Ablage }>> {
  return ergebnis.ok
    ? { ...ergebnis, ablage: await ablegen(ergebnis.id, alsListe(werte['fotos'])) }
    : ergebnis;
}

/**
 * One reason stands for all failed files, namely the first one. With two errors the sentence
 * starts "2 Dateien konnten nicht abgelegt werden" and quotes the first in brackets. Without
 * errors grund is undefined, and the sentence drops out.
 */
function meldung(ablage: Ablage, saetze: readonly (string | false)[]): string {
  const [grund] = ablage.fehler;
  const dateien = pluralisiert(ablage.fehler.length, 'Datei konnte', 'Dateien konnten');
  const gescheitert =
    grund &&
    `${dateien} nicht abgelegt werden (${grund}). Du kannst sie hier noch aufnehmen oder wählen.`;
  return aufgezaehlt([...saetze, abgelegtText(ablage), gescheitert], ' ');
}
