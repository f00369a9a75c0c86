/*
 * Gathers the routes of the whole application into one flat list, which `wege` exports. An entry
 * made with `sofort` gets its page function directly, so that page is loaded together with this
 * module. An entry made with `weg` gets a callback instead, which receives the dynamically
 * imported `seiten.ts` as `s` and, where it needs them, the values of the `:name` parts of the
 * address. The three local lists come first in `wege`, followed by the lists that the subsystems
 * export, so a subsystem can add a page to its own list without a change here.
 */
import { aktivitaetWege } from '../aktivitaeten/wege.ts';
import { austauschWege } from '../austausch/wege.ts';
import { buchWege } from '../buch/wege.ts';
import { checkWege } from '../checks/wege.ts';
import { cockpitWege } from '../cockpit/wege.ts';
import { erfassungWege } from '../erfassung/wege.ts';
import { fahrzeugWege } from '../fahrzeuge/wege.ts';
import { freigabenWege } from '../freigaben/wege.ts';
import { karteWege } from '../karte/wege.ts';
import { weg as sofort, teil, type Weg } from '../kern/seiten/wegweiser.ts';
import { komponentenWege } from '../komponenten/wege.ts';
import { kontoWege } from '../konto/wege.ts';
import { kostenWege } from '../kosten/wege.ts';
import { logbuchWege } from '../logbuch/wege.ts';
import { notfallWege } from '../notfall/wege.ts';
import { orteWege } from '../orte/wege.ts';
import { papiereWege } from '../papiere/wege.ts';
import { routenWege } from '../routen/wege.ts';
import { werkstattWege } from '../werkstatt/wege.ts';
import { zaehlerWege } from '../zaehler/wege.ts';
import {
  FUNKTIONEN_ZIELE,
  seiteFunktionen,
  seiteHauptmenue,
  seiteNeuerungen,
} from './seiten/menues.ts';
import { seiteStart } from './seiten/startseite.ts';

/**
 * The import stands inside a function so that `seiten.ts` isn't loaded merely because this module
 * is. A static import of it, here or in a start page, would pull its pages into the start. The
 * callbacks below reach their pages through `s`, so `seiten.ts` has to export whatever they call,
 * and also what they only hand on as arguments, such as `scanBereich`, `ankunftNachAblegen` and
 * `kostenPostenZeile`.
 */
const weg = teil(() => import('./seiten.ts'));

/** The first page, and the menus that it leads to, are part of the start. */
const menues = [
  sofort('', seiteStart),
  sofort('auswahl', seiteHauptmenue),
  weg('stammdaten', (s) => s.seiteStammdaten()),
  sofort('funktionen', seiteFunktionen, { fuehrtZu: FUNKTIONEN_ZIELE }),
  sofort('neu-im-programm', seiteNeuerungen),
];

/**
 * The first argument holds an address without `#/`, while the addresses in `fuehrtZu` carry it.
 * The two that the display page names have no entry in this list.
 */
const einstellungen = [
  weg('einstellungen', (s) => s.seiteEinstellungen()),
  weg('einstellungen/daten', (s) => s.seiteEinstellungenDaten()),
  weg('einstellungen/speicher', (s) => s.seiteEinstellungenSpeicher()),
  weg('einstellungen/loeschen', (s) => s.seiteEinstellungenLoeschen()),
  weg('einstellungen/anzeige', (s) => s.seiteEinstellungenAnzeige(), {
    fuehrtZu: ['#/einstellungen/wetter', '#/einstellungen/verbrauch'],
  }),
  weg('einstellungen/ueber', (s) => s.seiteEinstellungenUeber()),
];

/** The pages that gather the blocks of many subsystems. */
const sammelseiten = [
  weg('fahrzeuge', (s) => s.seiteListe()),
  weg('neu', (s) => s.seiteFormular(null, s.checkliste(), s.scanBereich)),
  weg('fahrzeug/:id', (s, { id }) => s.seiteFahrzeug(id)),
  weg('fahrzeug/:id/kosten/neu', (s, { id }) => s.kostenFormular('neu', id, s.scanBereich)),
  weg('personen/neu', (s) => s.besitzerFormular('person', 'neu', '', s.scanBereich)),
  weg('person/:id', (s, { id }) => s.seiteBesitzer('person', id, s.scanBereich)),
  weg('komponente/:id', (s, { id }) => s.seiteKomponente(id)),
  weg('fahrzeugart/:id', (s, { id }) => s.seiteFahrzeugart(id)),
  weg('aktivitaet/:id', (s, { id }) => s.seiteAktivitaet(id)),
  weg('aktivitaet/:id/cockpit/aktion/:ereignisId', (s, { id, ereignisId }) =>
    s.cockpitAktionSeite(id, ereignisId, s.ankunftNachAblegen),
  ),
  weg('ereignis/:id/fragen', (s, { id }) => s.ereignisFragen(id, s.ankunftNachAblegen)),
  // One part with the cockpit: nobody in the water waits for a file.
  weg('aktivitaet/:id/cockpit/mob/:ereignisId', (s, { id, ereignisId }) =>
    s.mobSeite(id, ereignisId),
  ),
  weg('aktivitaet/:id/karte', (s, { id }) => s.seiteKarte(id)),
  weg('tagesabschnitt/:id/karte', (s, { id }) => s.seiteTagKarte(id)),
  weg('besuch/:id', (s, { id }) =>
    s.seiteBesuch(id, { zeile: s.kostenPostenZeile, frage: s.kostenfrage }),
  ),
  weg('tagesabschnitt/:id', (s, { id }) => s.seiteTagesabschnitt(id)),
  weg('tagesabschnitt/:id/abschluss', (s, { id }) => s.abschlussFormular(id)),
  weg('vorgang/:id', (s, { id }) => s.seiteVorgang(id)),
];

/** Every page of the application by its address. Each subsystem keeps a list of its own pages. */
export const wege: readonly Weg[] = [
  ...menues,
  ...einstellungen,
  ...sammelseiten,
  ...fahrzeugWege,
  ...komponentenWege,
  ...zaehlerWege,
  ...papiereWege,
  ...werkstattWege,
  ...kostenWege,
  ...aktivitaetWege,
  ...orteWege,
  ...logbuchWege,
  ...routenWege,
  ...karteWege,
  ...cockpitWege,
  ...notfallWege,
  ...checkWege,
  ...kontoWege,
  ...freigabenWege,
  ...austauschWege,
  ...buchWege,
  ...erfassungWege,
];
