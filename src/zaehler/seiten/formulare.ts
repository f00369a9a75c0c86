/*
 * Builds the forms that add a counter to a vehicle or a component, rename a counter, and enter a
 * new reading. The exported functions load the record first and show a not-found page when it is
 * missing; otherwise they hand `einfachFormular` a description made of fields, start values, a
 * save call and the address to go to afterwards. Saving runs through `daten()` and yields an
 * `Ergebnis`, whose refusals are keyed by field so that they can be shown beside it. Adding is the
 * involved case: the fields depend on the chosen kind, an existing odometer brings up a further
 * question, and the first reading is saved in a second step after the counter.
 */
import {
  type Absage,
  absage,
  type Ergebnis,
  istQuotaFehler,
  KEIN_PLATZ,
} from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { absatz, hinweis, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { wegZu } from '../../komponenten/seiten/krumen.ts';
import type { Bezug } from '../../werkstatt/regeln/bezug.ts';
import type { ZaehlerGeladen } from '../daten/zaehler.ts';
import { FELDER_STAND } from '../regeln/staende.ts';
import { type Streckenzaehler, ZAEHLERARTEN, zaehlerArt } from '../regeln/zaehler.ts';
import { besitzerAdresse, zaehlerAdresse, zaehlerKrumen } from './adressen.ts';

const ART: Feld = {
  key: 'art',
  label: 'Was wird gezählt?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: ZAEHLERARTEN,
};

const BEZEICHNUNG: Feld = {
  key: 'bezeichnung',
  label: 'Bezeichnung',
  typ: 'text',
  hilfe: 'Zum Beispiel „Kilometerstand“ oder „Betriebsstunden Motor Backbord“',
};

const STARTSTAND: Feld = {
  key: 'startStand',
  label: 'Aktueller Stand (kann leer bleiben)',
  typ: 'zahl',
};

/** Nobody else can know whether the instrument was exchanged, or a second one counts beside it. */
function ersatzfrage({ bezeichnung }: Streckenzaehler): Feld {
  // The key is the one under which `hinzufuegen` starts the value empty and demands an answer, so
  // the two must stay the same.
  return {
    key: 'loestAb',
    label: `Ersetzt er „${bezeichnung}“?`,
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: [
      { wert: 'getauscht', label: 'Ja, der Tacho wurde getauscht' },
      { wert: 'vertippt', label: 'Ja, der alte Stand ist vertippt' },
      { wert: 'nein', label: 'Nein, beide zählen weiter' },
    ],
  };
}

/** `id` names the vehicle, the component or the counter. */
export async function zaehlerFormular(
  modus: 'neu-fz' | 'neu-komp' | 'aendern',
  id: string,
): Promise<void> {
  if (modus === 'aendern') {
    const geladen = await daten().zaehlerLaden(id);
    return geladen ? umbenennen(geladen) : nichtGefunden('Nicht gefunden');
  }
  const bezug = await (modus === 'neu-fz'
    ? daten().bezugLaden({ fahrzeugId: id })
    : komponentenbezug(id));
  if (!bezug) return nichtGefunden('Nicht gefunden');
  const { fahrzeug, komponente } = bezug;
  // Only a counter on the vehicle itself, and only on a vehicle that is not borrowed, can bring up
  // the question about replacing the odometer. For a component or a borrowed vehicle null is
  // passed on, and the form then neither asks nor insists on an answer.
  const eigener = !komponente && !fahrzeug.geliehen;
  hinzufuegen(bezug, eigener ? await daten().streckenZaehler(fahrzeug.id) : null);
}

export async function standFormular(id: string): Promise<void> {
  const geladen = await daten().zaehlerLaden(id);
  if (!geladen) return nichtGefunden('Zähler nicht gefunden');
  const { stand, einheit, fahrzeug } = geladen;
  const ersatz = await daten().ersatzFuer(geladen.zaehler);
  // What a borrower reads off a new one goes home into this one of the owner's all the same.
  const neuerHilft = stand && !ersatz && !fahrzeug.geliehen;
  const titel = 'Neuen Stand eintragen';
  // Additions to the shared fields, looked up by `key` and laid over a copy of each, so
  // `FELDER_STAND` itself stays unchanged. A field without an entry spreads undefined, which adds
  // nothing. The hint about a new counter appears only if there is a reading, no successor and no
  // borrowed vehicle.
  const zusaetze: Record<string, Partial<Feld>> = {
    wert: {
      einheit,
      ...(neuerHilft && {
        hilfe: 'Ist der letzte Stand vertippt, lege einen neuen Zähler an.',
      }),
    },
    ...(stand && {
      datum: { hilfe: 'Ein niedrigerer Stand von früher lässt sich nicht nachtragen.' },
    }),
    notiz: { hilfe: 'Zum Beispiel „nach dem Tanken“' },
  };
  einfachFormular({
    titel,
    krumen: krumen([...zaehlerKrumen(geladen), [titel]]),
    zurueck: zaehlerAdresse(id),
    intro: [
      ersatz && [
        hinweis(`Dieser Zähler wurde ersetzt. Jetzt zählt „${ersatz.label}“.`),
        knopfreihe(verweis('Zum neuen Zähler', zaehlerAdresse(ersatz.zaehler.id))),
      ],
      stand &&
        absatz(
          `Letzter Stand: ${Hilfen.zahlMit(stand.wert, einheit)} am ${Hilfen.datum(stand.datum)}.`,
        ),
    ],
    werte: { wert: '', datum: daten().heute(), notiz: '' },
    gruppen: () => [{ felder: FELDER_STAND.map((feld) => ({ ...feld, ...zusaetze[feld.key] })) }],
    speichern: (werte) => daten().zaehlerStandEintragen(id, werte),
    meldung: () => 'Zählerstand eingetragen.',
    danach: () => zaehlerAdresse(id),
  });
}

/** `bisheriger` is the odometer that the vehicle has. */
function hinzufuegen(bezug: Bezug, bisheriger: Streckenzaehler | null): void {
  const titel = 'Zähler hinzufügen';
  einfachFormular({
    titel,
    krumen: krumen([...wegZu(bezug), [titel]]),
    zurueck: besitzerAdresse(bezug),
    intro: absatz(
      'Ein Zähler zählt Strecke oder Betriebsstunden. Er kann am Fahrzeug oder an einer einzelnen Komponente hängen, zum Beispiel pro Motor.',
    ),
    werte: { art: '', loestAb: '', bezeichnung: '', startStand: '' },
    // Until the kind is known there is no unit, so the choice of kind stands alone. With 'strecke'
    // and an existing odometer the form grows to four fields: kind, replacement question, name and
    // starting reading. Any other known kind leaves out the question.
    gruppen: ({ werte }) => {
      const einheit = zaehlerArt(werte['art'])?.einheit;
      if (!einheit) return [{ felder: [ART] }];
      const ersatz = bisheriger && istStrecke(werte) ? [ersatzfrage(bisheriger)] : [];
      return [{ felder: [ART, ...ersatz, BEZEICHNUNG, { ...STARTSTAND, einheit }] }];
    },
    neuzeichnenBei: ['art'],
    nachAenderung: (_, { werte }) => namenVorschlagen(werte),
    // The question has no preselected answer, so an empty one is refused here, before anything is
    // stored. The condition matches the one in `gruppen`; if they drifted apart, the form could
    // demand an answer to a field that it does not show.
    speichern: async (werte) =>
      bisheriger && istStrecke(werte) && !werte['loestAb']
        ? absage({ loestAb: `Bitte wählen, ob „${bisheriger.bezeichnung}“ noch zählt.` })
        : anlegen(bezug, werte),
    // A missing first reading arrives as a success with `standFehlt`, so the user still lands on
    // the new counter and learns there why the reading is absent.
    meldung: ({ standFehlt }) =>
      standFehlt ? `Zähler angelegt. Der Stand fehlt noch: ${standFehlt}` : 'Zähler angelegt.',
    danach: ({ id }) => zaehlerAdresse(id),
  });
}

function umbenennen(geladen: ZaehlerGeladen): void {
  const { id } = geladen.zaehler;
  const titel = 'Zähler umbenennen';
  einfachFormular({
    titel,
    krumen: krumen([...zaehlerKrumen(geladen), [titel]]),
    zurueck: zaehlerAdresse(id),
    werte: { bezeichnung: geladen.bezeichnung },
    gruppen: () => [{ felder: [BEZEICHNUNG] }],
    // `geladen.aktuell` is what was loaded when the form was opened; it is not read anew on
    // saving.
    speichern: (werte) => daten().zaehlerAendern(id, werte, geladen.aktuell),
    meldung: ({ geaendert }) =>
      geaendert ? 'Gespeichert. Der frühere Name bleibt im Verlauf sichtbar.' : KEINE_AENDERUNG,
    danach: () => zaehlerAdresse(id),
  });
}

/**
 * Shared by the drawing of the fields and the check on saving, so both agree on when the
 * replacement question applies.
 */
function istStrecke(werte: Rohwerte): boolean {
  return werte['art'] === 'strecke';
}

/** A name of the user's own stays. */
function namenVorschlagen(werte: Record<string, unknown>): void {
  // An empty name, or one equal to the standard name of some kind, counts as a mere suggestion and
  // follows the chosen kind. Whoever picks one kind and then another sees the first standard name
  // replaced by the second, while any other text is left alone. The change is made in the passed
  // object itself, nothing is returned.
  const name = alsText(werte['bezeichnung']);
  if (name === '' || ZAEHLERARTEN.some(({ standard }) => standard === name)) {
    werte['bezeichnung'] = zaehlerArt(werte['art'])?.standard ?? '';
  }
}

/** The counter stays even when its first reading is refused, or a second try would make another. */
async function anlegen(
  { fahrzeug, komponente }: Bezug,
  werte: Rohwerte,
): Promise<Ergebnis<{ id: string; standFehlt?: string }>> {
  const zaehler = await daten().zaehlerAnlegen(fahrzeug.id, komponente?.id, werte['art'], werte);
  if (!zaehler.ok) {
    // Without a kind there is no field for the name yet.
    const { art } = zaehler.fehler;
    return art ? { ok: false, fehler: { art } } : zaehler;
  }
  // A blank field means that no reading was given, which is a full success and leaves `standFehlt`
  // unset.
  if (alsText(werte['startStand']) === '') return zaehler;
  // From here on the counter exists, so a refused reading must not turn the whole result into a
  // failure. Full storage is changed into a refusal for the same reason; any other exception still
  // rejects.
  const stand = await daten()
    .zaehlerStandEintragen(zaehler.id, { wert: werte['startStand'] })
    .catch(ohnePlatz);
  if (stand.ok) return zaehler;
  const { wert, datum } = stand.fehler;
  // Only a value was handed over, yet a refusal may concern the date, for which this form has no
  // field. The first text found is therefore carried in the message: value, then date, then a
  // general sentence.
  return { ...zaehler, standFehlt: wert ?? datum ?? 'Der Stand konnte nicht eingetragen werden.' };
}

/**
 * Turns only the error of exhausted storage into a refusal on `wert`, the key that `anlegen` reads
 * first. Everything else is thrown on unchanged, so that real faults are not shown as a rejected
 * reading.
 */
function ohnePlatz(fehler: unknown): Absage {
  if (istQuotaFehler(fehler)) return absage({ wert: KEIN_PLATZ });
  throw fehler;
}

/**
 * Renames `aktuell` to `komponenteAktuell`, the name under which a `Bezug` carries it. A component
 * that is not found passes through as null and leads to the not-found page in `zaehlerFormular`.
 */
async function komponentenbezug(id: string): Promise<Bezug | null> {
  const geladen = await daten().komponenteLaden(id);
  return geladen && { ...geladen, komponenteAktuell: geladen.aktuell };
}
