// The table of contents of the system: its module objects by name, one line each. Start-up hangs it
// on `globalThis.DV` for the console and for tools; no module reads it.

import * as Aktivitaeten from './aktivitaeten/regeln/aktivitaeten/index.ts';
import * as Rudergaenger from './aktivitaeten/regeln/rudergaenger.ts';
import * as Schnellstart from './aktivitaeten/regeln/schnellstart.ts';
import * as Austausch from './austausch/regeln/austausch/index.ts';
import * as Pdf from './austausch/regeln/pdf/index.ts';
import * as Sicherung from './austausch/regeln/sicherung/index.ts';
import * as Handbuch from './buch/regeln/handbuch/index.ts';
import * as Rizirevov from './buch/regeln/rizirevov/index.ts';
import * as Grundcheck from './checks/regeln/grundcheck/index.ts';
import * as Reisecheck from './checks/regeln/reisecheck/index.ts';
import * as ReisecheckRegeln from './checks/regeln/reisecheckRegeln/index.ts';
import * as CockpitWechsel from './cockpit/regeln/cockpitWechsel/index.ts';
import * as Fahrt from './cockpit/regeln/fahrt/index.ts';
import * as Seemann from './cockpit/regeln/seemann/index.ts';
import * as Segeln from './cockpit/regeln/segeln/index.ts';
import { Daten } from './daten.ts';
import * as ErfassungMotor from './erfassung/daten/motor/index.ts';
import * as Erfassung from './erfassung/regeln/erfassung/index.ts';
import * as ErfassungAnsicht from './erfassung/seiten/index.ts';
import * as Fahrzeugarten from './fahrzeuge/regeln/fahrzeugarten/index.ts';
import * as Status from './fahrzeuge/regeln/status/index.ts';
import * as Freigaben from './freigaben/regeln/freigaben.ts';
import { Kartenablage } from './karte/daten/kartenablage.ts';
import * as Kartenbild from './karte/daten/kartenbild/index.ts';
import * as Karte from './karte/regeln/karte/index.ts';
import * as KartenEreignisse from './karte/regeln/kartenEreignisse.ts';
import * as Kartenansicht from './karte/seiten/kartenansicht/index.ts';
import * as Huelle from './kern/daten/huelle/index.ts';
import * as Speicher from './kern/daten/speicher/index.ts';
import * as Hilfen from './kern/regeln/hilfen/index.ts';
import * as Texte from './kern/regeln/programm/texte.ts';
import { VERSION } from './kern/regeln/programm/version.ts';
import * as Ansicht from './kern/seiten/ansicht.ts';
import * as AnsichtKit from './kern/seiten/ansichtKit.ts';
import * as Bildschirm from './kern/seiten/geraet/bildschirm.ts';
import * as Vollbild from './kern/seiten/geraet/vollbild.ts';
import * as Aktualisierung from './kern/seiten/version/aktualisierung.ts';
import * as Komponenten from './komponenten/regeln/komponenten/index.ts';
import * as Tanken from './komponenten/regeln/tanken/index.ts';
import * as Verbrauch from './komponenten/regeln/verbrauch/index.ts';
import * as Versorgung from './komponenten/regeln/versorgung/index.ts';
import * as Abgleich from './konto/regeln/abgleich.ts';
import * as Geheim from './konto/regeln/geheim/index.ts';
import * as Konto from './konto/regeln/konto.ts';
import * as Kosten from './kosten/regeln/kosten/index.ts';
import * as Reisekasse from './kosten/regeln/reisekasse/index.ts';
import * as Aktionen from './logbuch/regeln/aktionen.ts';
import * as Baukasten from './logbuch/regeln/baukasten/index.ts';
import * as Logbuch from './logbuch/regeln/logbuch/index.ts';
import * as Mob from './notfall/regeln/mob/index.ts';
import * as Notfunk from './notfall/regeln/notfunk/index.ts';
import * as QrNotruf from './notfall/regeln/qrNotruf/index.ts';
import * as Wache from './notfall/regeln/wache/index.ts';
import * as Wiederfinden from './notfall/regeln/wiederfinden/index.ts';
import * as MobAnsicht from './notfall/seiten/mobAnsicht/index.ts';
import * as Gebiete from './orte/regeln/gebiete/index.ts';
import * as Orte from './orte/regeln/orte/index.ts';
import * as Ortssuche from './orte/regeln/ortssuche.ts';
import * as Reiseorte from './orte/regeln/reiseorte/index.ts';
import * as Dokumente from './papiere/regeln/dokumente.ts';
import * as Nachweise from './papiere/regeln/nachweise.ts';
import * as NachweisVorschlaege from './papiere/regeln/nachweisVorschlaege/index.ts';
import * as Personen from './papiere/regeln/personen.ts';
import * as Etappen from './routen/regeln/etappen/index.ts';
import * as Routen from './routen/regeln/routen/index.ts';
import * as Tagwahl from './routen/regeln/tagwahl.ts';
import * as Behebung from './werkstatt/regeln/behebung/index.ts';
import * as Fristen from './werkstatt/regeln/fristen.ts';
import * as Schadensbericht from './werkstatt/regeln/schadensbericht/index.ts';
import * as Werkstatt from './werkstatt/regeln/werkstatt.ts';
import * as Motoren from './zaehler/regeln/motoren/index.ts';

/**
 * The keys are shorthand, so the alias of an import is also the name used in the console: renaming
 * one renames the other. Apart from `VERSION`, `Daten` and `Kartenablage`, the entries are whole
 * module namespaces; their exports can be read and called from outside but not replaced. `Daten`
 * is taken from daten.ts and not from the core, so it comes with its sections attached. Naming a
 * namespace here as a value also means that a bundler has to keep all its exports, even those no
 * other module uses. A new module needs both an import and a line here.
 */
export const DV = {
  VERSION,
  Abgleich,
  Aktionen,
  Aktivitaeten,
  Aktualisierung,
  Ansicht,
  AnsichtKit,
  Austausch,
  Baukasten,
  Behebung,
  Bildschirm,
  CockpitWechsel,
  Daten,
  Dokumente,
  Erfassung,
  ErfassungAnsicht,
  ErfassungMotor,
  Etappen,
  Fahrt,
  Fahrzeugarten,
  Freigaben,
  Fristen,
  Gebiete,
  Grundcheck,
  Geheim,
  Handbuch,
  Hilfen,
  Huelle,
  Karte,
  Kartenablage,
  Kartenansicht,
  Kartenbild,
  KartenEreignisse,
  Komponenten,
  Konto,
  Kosten,
  Logbuch,
  Mob,
  MobAnsicht,
  Motoren,
  Nachweise,
  NachweisVorschlaege,
  Notfunk,
  Orte,
  Ortssuche,
  Pdf,
  Personen,
  QrNotruf,
  Reisecheck,
  ReisecheckRegeln,
  Reisekasse,
  Reiseorte,
  Rizirevov,
  Routen,
  Rudergaenger,
  Schadensbericht,
  Schnellstart,
  Seemann,
  Segeln,
  Sicherung,
  Speicher,
  Status,
  Tagwahl,
  Tanken,
  Texte,
  Verbrauch,
  Versorgung,
  Vollbild,
  Wache,
  Werkstatt,
  Wiederfinden,
};
