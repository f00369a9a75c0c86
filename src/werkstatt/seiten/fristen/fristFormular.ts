/*
 * Creates and changes deadlines with one set of fields. Both ways load what the deadline belongs
 * to, gather the counters on offer through angebot, and spread the result of fristfelder into
 * their form. The chosen counter steers the rest: the groups are rebuilt when it changes, its unit
 * labels the limits, and without it the limits are emptied and not shown.
 */
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  einfachFormular,
  type Feldgruppe,
  type Formularzustand,
} from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { wegZumFehlenden } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import type { Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import { besitzerAdresse } from '../../../zaehler/seiten/adressen.ts';
import type { Bezug } from '../../regeln/bezug.ts';
import { ZAEHLERMENGEN } from '../../regeln/frist/pruefung.ts';
import { laufendesTeil, zaehlerangebot, zaehlerIn } from '../../regeln/frist/zaehler.ts';
import * as Fristen from '../../regeln/fristen.ts';
import { bezugHolen, bezugKrumen } from '../bezug.ts';
import { fristAdresse } from './bereich.ts';

const BEZEICHNUNG: Feld = {
  key: 'bezeichnung',
  label: 'Bezeichnung',
  typ: 'text',
  gruppe: 'frist',
  hilfe: 'Zum Beispiel „Ölwechsel“ oder „Feuerlöscher prüfen“',
};

/** What an empty choice is stored as. */
const LEER_TEXT: Readonly<Record<string, string>> = {
  kalenderEinheit: 'Monate',
  wirkung: 'Nur warnen',
};

const OHNE_ZAEHLER =
  'Es gibt noch keinen Zähler. Lege zuerst einen Zähler am Fahrzeug oder an der Komponente an, wenn die Frist nach Strecke oder Betriebsstunden gelten soll.';

/**
 * What id stands for depends on modus: the deadline itself for 'aendern', the vehicle for 'neu-fz'
 * and the component for 'neu-komp'.
 */
export function fristFormular(modus: 'neu-fz' | 'neu-komp' | 'aendern', id: string): Promise<void> {
  return modus === 'aendern' ? aendern(id) : anlegen(modus === 'neu-komp', id);
}

async function anlegen(anKomponente: boolean, id: string): Promise<void> {
  const bezug = await bezugHolen(anKomponente, id);
  if (!bezug) return nichtGefunden('Nicht gefunden');
  const zaehlerListe = await angebot(bezug);
  const titel = 'Frist hinzufügen';
  einfachFormular({
    titel,
    krumen: bezugKrumen(bezug, [titel]),
    zurueck: besitzerAdresse(bezug),
    werte: { kategorie: 'wartung', kalenderEinheit: 'monate', wirkung: 'warnen', vorwarnTage: 30 },
    intro: absatz(
      'Eine Frist kann nach Zeit, nach Zähler oder nach beidem fällig werden. Gilt beides, entscheidet, was zuerst eintritt.',
    ),
    ...fristfelder(bezug, zaehlerListe, true),
    // The component's id is undefined when the form was opened from a vehicle, and the deadline is
    // then created with the vehicle's id alone.
    speichern: (werte) => daten().fristAnlegen(bezug.fahrzeug.id, bezug.komponente?.id, werte),
    meldung: () => 'Frist angelegt.',
    danach: (ergebnis) => fristAdresse(ergebnis.id),
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().fristLaden(id);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { werte } = geladen.aktuell;
  // The stored choice and the counter loaded with the deadline go in as well; a new deadline has
  // neither, and anlegen leaves both out.
  const zaehlerListe = await angebot(geladen, werte.zaehlerId, geladen.zaehler);
  const titel = 'Frist ändern';
  einfachFormular({
    titel,
    krumen: bezugKrumen(geladen, [werte.bezeichnung, fristAdresse(id)], [titel]),
    zurueck: fristAdresse(id),
    werte,
    ...fristfelder(geladen, zaehlerListe, false),
    // The inner werte are the typed ones and hide the stored ones from above. The state loaded
    // when the form opened goes along as the third argument.
    speichern: (werte) => daten().fristAendern(id, werte, geladen.aktuell),
    meldung: aenderungsmeldung,
    danach: () => fristAdresse(id),
  });
}

async function angebot(
  { fahrzeug, komponente }: Bezug,
  gewaehlt?: string | null,
  gefolgt?: Zaehlereintrag | null,
): Promise<Zaehlereintrag[]> {
  // Counters and components are both fetched for the whole vehicle, even for a component's
  // deadline, because the offer also depends on which parts are running or out of service today.
  const [liste, komponenten] = await Promise.all([
    daten().zaehlerListe(fahrzeug.id),
    daten().komponentenListe(fahrzeug.id),
  ]);
  return zaehlerangebot(liste, {
    gewaehlt,
    gefolgt,
    laeuft: laufendesTeil(komponenten, komponente?.id),
    ausserDienst: Komponenten.ausserDienstIds(komponenten, daten().heute()),
  });
}

/**
 * The part of the form that creating and changing share. The list of counters is fixed when the
 * form opens; only the choice among them is looked up again on each redraw.
 */
function fristfelder({ fahrzeug }: Bezug, zaehlerListe: readonly Zaehlereintrag[], neu: boolean) {
  return {
    neuzeichnenBei: ['zaehlerId'],
    gruppen: ({ werte }: Formularzustand) =>
      gruppen(fahrzeug.id, zaehlerListe, zaehlerIn(zaehlerListe, werte['zaehlerId']), neu),
    // Without a counter its fields are gone, and a limit left in them would be refused unseen.
    nachAenderung: (_: string, { werte }: Formularzustand) => {
      // Runs whichever field was changed, since the name of the field is ignored, and writes
      // straight into the form's values. Emptying what is already empty does no harm.
      if (!werte['zaehlerId']) for (const key of ZAEHLERMENGEN) werte[key] = '';
    },
  };
}

function gruppen(
  fahrzeugId: string,
  zaehlerListe: readonly Zaehlereintrag[],
  gewaehlt: Zaehlereintrag | null,
  neu: boolean,
): Feldgruppe[] {
  // Fields that make no sense at the moment are dropped by returning an empty array. With two
  // counters on offer and none chosen, the choice is shown but the limits are not; with no counter
  // on offer both are gone.
  const felder = [BEZEICHNUNG, ...Fristen.felder(neu)].flatMap((feld): Feld | [] => {
    if (feld.key === 'zaehlerId')
      return zaehlerListe.length > 0 ? zaehlerwahl(feld, zaehlerListe) : [];
    if (ZAEHLERMENGEN.includes(feld.key))
      return gewaehlt ? { ...feld, einheit: gewaehlt.einheit } : [];
    // Keys that LEER_TEXT does not list get leerText undefined here, even if the field brought a
    // text of its own. A new wording for an empty choice therefore belongs in LEER_TEXT.
    return { ...feld, leerText: LEER_TEXT[feld.key] };
  });
  // The keys are the ids of the groups. The hint about a missing counter becomes false as soon as
  // there is one to choose.
  const hinweise: Record<string, Kind> = {
    zaehler: zaehlerListe.length === 0 && ohneZaehler(fahrzeugId),
    ausgang: 'Ab wann soll gerechnet werden? Ohne Angabe zählt die Frist ab heute.',
  };
  // The starting point is asked for only on creation. Fields reach the form through their gruppe
  // alone, so one whose gruppe matches no group here is left out without a message.
  return Fristen.gruppen()
    .filter(({ id }) => neu || id !== 'ausgang')
    .map(({ id, titel }) => ({
      titel,
      hinweis: hinweise[id],
      felder: felder.filter(({ gruppe }) => gruppe === id),
    }));
}

function ohneZaehler(fahrzeugId: string): Kind {
  const neuer = fahrzeugAdresse(fahrzeugId, 'zaehler/neu');
  return [OHNE_ZAEHLER, ' ', wegZumFehlenden('Zähler hinzufügen', neuer)];
}

/**
 * Turns the plain field into a choice that stores the counter's id and shows its label. The empty
 * choice stands for a deadline by time only.
 */
function zaehlerwahl(feld: Feld, liste: readonly Zaehlereintrag[]): Feld {
  return {
    ...feld,
    typ: 'auswahl',
    optionen: liste.map(({ zaehler, label }) => ({ wert: zaehler.id, label })),
    leerText: 'Kein Zähler',
    hilfe: 'Wähle, wenn die Frist nach Strecke oder Betriebsstunden gelten soll.',
  };
}
