import { aktivitaetWege } from '../aktivitaeten/wege.ts';
import { austauschWege } from '../austausch/wege.ts';
import { buchWege } from '../buch/wege.ts';
import { ankunftNachAblegen } from '../cockpit/seiten/eta.ts';
import { cockpitWege } from '../cockpit/wege.ts';
import { seiteFormular } from '../fahrzeuge/seiten/formular/seiteFormular.ts';
import { fahrzeugWege } from '../fahrzeuge/wege.ts';
import { karteWege } from '../karte/wege.ts';
import { type Weg, weg } from '../kern/seiten/wegweiser.ts';
import { checkliste } from '../komponenten/seiten/checkliste.ts';
import { komponentenWege } from '../komponenten/wege.ts';
import { kostenPostenZeile } from '../kosten/seiten/bausteine.ts';
import { kostenWege } from '../kosten/wege.ts';
import { cockpitAktionSeite } from '../logbuch/seiten/baukasten/aktionsseite.ts';
import { logbuchWege } from '../logbuch/wege.ts';
import { seiteBesuch } from '../orte/seiten/besuche/seiteBesuch.ts';
import { orteWege } from '../orte/wege.ts';
import { papiereWege } from '../papiere/wege.ts';
import { routenWege } from '../routen/wege.ts';
import { werkstattWege } from '../werkstatt/wege.ts';
import { zaehlerWege } from '../zaehler/wege.ts';
import { seiteAktivitaet } from './seiten/aktivitaet.ts';
import { seiteEinstellungenLoeschen } from './seiten/einstellungen/loeschen.ts';
import { seiteEinstellungenSpeicher } from './seiten/einstellungen/speicher.ts';
import {
  seiteEinstellungen,
  seiteEinstellungenAnzeige,
  seiteEinstellungenDaten,
  seiteEinstellungenUeber,
} from './seiten/einstellungen/uebersicht.ts';
import { seiteFahrzeug } from './seiten/fahrzeug.ts';
import { seiteFahrzeugart } from './seiten/fahrzeugart.ts';
import { seiteListe } from './seiten/fahrzeugliste.ts';
import { seiteKarte, seiteTagKarte } from './seiten/karte.ts';
import { seiteKomponente } from './seiten/komponente.ts';
import {
  FUNKTIONEN_ZIELE,
  seiteFunktionen,
  seiteHauptmenue,
  seiteNeuerungen,
} from './seiten/menues.ts';
import { seiteStammdaten } from './seiten/stammdaten.ts';
import { seiteStart } from './seiten/startseite.ts';
import { seiteTagesabschnitt } from './seiten/tag.ts';
import { abschlussFormular } from './seiten/tagesabschluss.ts';
import { seiteVorgang } from './seiten/vorgang.ts';

const menues = [
  weg('', seiteStart),
  weg('auswahl', seiteHauptmenue),
  weg('stammdaten', seiteStammdaten),
  weg('funktionen', seiteFunktionen, { fuehrtZu: FUNKTIONEN_ZIELE }),
  weg('neu-im-programm', seiteNeuerungen),
  // TODO(freigaben): forward from #/freigaben to #/verleih
];

const einstellungen = [
  weg('einstellungen', seiteEinstellungen),
  weg('einstellungen/daten', seiteEinstellungenDaten),
  weg('einstellungen/speicher', seiteEinstellungenSpeicher),
  weg('einstellungen/loeschen', seiteEinstellungenLoeschen),
  weg('einstellungen/anzeige', seiteEinstellungenAnzeige, {
    fuehrtZu: ['#/einstellungen/wetter', '#/einstellungen/verbrauch'],
  }),
  weg('einstellungen/ueber', seiteEinstellungenUeber),
];

/** The pages that gather the blocks of many subsystems. */
const sammelseiten = [
  weg('fahrzeuge', seiteListe),
  weg('neu', () => seiteFormular(null, checkliste())),
  weg('fahrzeug/:id', ({ id }) => seiteFahrzeug(id)),
  weg('komponente/:id', ({ id }) => seiteKomponente(id)),
  weg('fahrzeugart/:id', ({ id }) => seiteFahrzeugart(id)),
  weg('aktivitaet/:id', ({ id }) => seiteAktivitaet(id)),
  weg('aktivitaet/:id/cockpit/aktion/:ereignisId', ({ id, ereignisId }) =>
    cockpitAktionSeite(id, ereignisId, ankunftNachAblegen),
  ),
  weg('aktivitaet/:id/karte', ({ id }) => seiteKarte(id)),
  weg('tagesabschnitt/:id/karte', ({ id }) => seiteTagKarte(id)),
  weg('besuch/:id', ({ id }) => seiteBesuch(id, kostenPostenZeile)),
  weg('tagesabschnitt/:id', ({ id }) => seiteTagesabschnitt(id)),
  weg('tagesabschnitt/:id/abschluss', ({ id }) => abschlussFormular(id)),
  weg('vorgang/:id', ({ id }) => seiteVorgang(id)),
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
  ...austauschWege,
  ...buchWege,
];
