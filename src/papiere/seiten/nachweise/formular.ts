/*
 * Provides the form for a new proof and the one for changing a proof, both handed to
 * einfachFormular, which gets the fields, the saving and the next address from here. A new proof
 * begins with the choice of its kind alone; choosing one redraws the form with the rows of that
 * kind and the field for the scan. A change starts from the stored values and offers neither the
 * kind nor the scan. Both pass their rows through mitEinemEnde and mitHilfe.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  einfachFormular,
  type Formularzustand,
} from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Nachweisart } from '../../regeln/nachweisart.ts';
import {
  type Besitzertyp,
  besitzerLabel,
  felderFuer,
  istZeilenschluessel,
  mitEinemEnde,
  type Nachweisfeld,
} from '../../regeln/nachweise.ts';
import { besitzerAdresse, besitzerKrumen } from '../besitzer/tabelle.ts';
import { artenWahl, fehlendeArt, nochKeineArt } from '../nachweisarten/bausteine.ts';

/** `id` names the owner of a new proof, or the proof to change. */
export function nachweisFormular(
  ...[modus, typ, id]: ['neu', Besitzertyp, string] | ['aendern', null, string]
): Promise<void> {
  // The parameters are one tuple destructured in place, so checking modus also tells the compiler
  // that typ is a Besitzertyp in the first branch.
  return modus === 'neu' ? anlegen(typ, id) : aendern(id);
}

async function anlegen(typ: Besitzertyp, id: string): Promise<void> {
  const [besitzer, alle, anDenBesitzer, bleibtHier] = await Promise.all([
    daten().besitzerLaden(typ, id),
    daten().nachweisartenListe(typ),
    typ === 'fahrzeug' && gehtAnDenBesitzer(id),
    daten().scansBleibenHier(),
  ]);
  if (!besitzer) return nichtGefunden('Nicht gefunden');
  // Hidden kinds are not offered. If none remains, the form has no fields at all, and its
  // introduction says that there is no kind yet.
  const arten = alle.filter((art) => !istAusgeblendet(art));
  const scan = scanFeld(anDenBesitzer, bleibtHier);
  einfachFormular({
    titel: 'Nachweis hinzufügen',
    krumen: krumen([...besitzerKrumen(typ, id, besitzer.name), ['Nachweis hinzufügen']]),
    zurueck: besitzerAdresse(typ, id),
    werte: {},
    intro: arten.length > 0 ? einleitung(anDenBesitzer) : nochKeineArt(besitzerLabel(typ)),
    // Runs again when artId changes and reads the choice from the current values.
    gruppen: ({ werte }) =>
      arten.length > 0 ? [{ felder: neueFelder(arten, werte['artId'], scan) }] : [],
    nachwort: fehlendeArt(arten),
    neuzeichnenBei: ['artId'],
    nachAenderung: (_, zustand) => eigeneZeilenLeeren(zustand),
    speichern: (roh) => daten().nachweisAnlegen(typ, id, alsText(roh['artId']), roh),
    meldung: () => 'Nachweis angelegt.',
    danach: (neu) => `#/nachweis/${enc(neu.id)}`,
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().nachweisLaden(id);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { nachweis, aktuell, art, besitzer, felder } = geladen;
  const zurueck = `#/nachweis/${enc(id)}`;
  einfachFormular({
    titel: 'Nachweis ändern',
    krumen: krumen([
      ...besitzerKrumen(nachweis.besitzerTyp, nachweis.besitzerId, besitzer?.name),
      [nameVon(art), zurueck],
      ['Nachweis ändern'],
    ]),
    zurueck,
    werte: aktuell.werte,
    // The stored values decide which of two rows for the end remains, so a date kept in a row of
    // the kind is not asked for a second time.
    gruppen: () => [{ felder: mitEinemEnde(felder, aktuell.werte).map(mitHilfe) }],
    // `aktuell` is the version the form was filled from, captured on opening and not read again on
    // saving.
    speichern: (roh) => daten().nachweisAendern(id, roh, aktuell),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}

async function gehtAnDenBesitzer(fahrzeugId: string): Promise<boolean> {
  const fahrzeug = (await daten().fahrzeugLaden(fahrzeugId))?.fahrzeug;
  // Holds only for a borrowed vehicle with exactly the right „mitnutzen“ and no `abgabe`. An
  // unknown vehicle passes the first test but has no right to compare, so the answer is false.
  return !fahrzeug?.abgabe && fahrzeug?.geliehen?.rechte === 'mitnutzen';
}

function einleitung(anDenBesitzer: boolean): Kind {
  return absatz(
    'Wähle die Art des Nachweises. Dann erscheinen die passenden Angaben. Alle Angaben sind freiwillig.',
    anDenBesitzer &&
      ' Dieser Nachweis gehört zum geliehenen Fahrzeug und geht an den Besitzer, verschlüsselt und ohne Notiz.',
  );
}

function neueFelder(arten: readonly Nachweisart[], artId: unknown, scan: Feld): Feld[] {
  // Before a choice, or with an id that is not among the offered kinds, nothing is found and the
  // form shows the selection only.
  const art = arten.find(({ objekt }) => objekt.id === artId);
  return [
    { key: 'artId', label: 'Art des Nachweises', typ: 'auswahl', optionen: artenWahl(arten) },
    ...(art ? [...mitEinemEnde(felderFuer(art.aktuell.werte), {}).map(mitHilfe), scan] : []),
  ];
}

/** The rows of all kinds are numbered alike: a name typed for one would be the next one's vaccine. */
function eigeneZeilenLeeren({ werte }: Formularzustand): void {
  // Object.keys returns a list of its own, so deleting inside the loop skips no key. Fields such
  // as the number are no rows of the kind and keep what was typed.
  for (const key of Object.keys(werte).filter(istZeilenschluessel)) delete werte[key];
}

function mitHilfe(feld: Nachweisfeld): Feld {
  // Returns a copy with the hint and leaves the field itself untouched.
  return feld.papier ? { ...feld, hilfe: `Steht auf dem Papier unter „${feld.papier}“` } : feld;
}

function scanFeld(anDenBesitzer: boolean, bleibtHier: boolean): Feld {
  // The owner comes first: a scan that is sent on must not be said to stay here, even if scans
  // otherwise do. If neither applies, `wohin` is false and drops out of the hint.
  const wohin = anDenBesitzer
    ? 'Es geht verschlüsselt an den Besitzer.'
    : bleibtHier && 'Es bleibt nur auf diesem Gerät.';
  return {
    key: 'datei',
    label: 'Scan oder Foto (freiwillig)',
    typ: 'datei',
    accept: 'image/*,application/pdf',
    hilfe: ['Zum Beispiel ein Foto des Dokuments.', wohin].filter(Boolean).join(' '),
  };
}
