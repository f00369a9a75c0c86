// Brings all sections of the data door together. Whoever makes a `Daten` imports it from here: a
// section that nobody imports still passes the type check and then fails when it is called.
import './aktivitaeten/daten/arten.ts';
import './aktivitaeten/daten/besatzung.ts';
import './aktivitaeten/daten/laden.ts';
import './aktivitaeten/daten/mitnehmen.ts';
import './aktivitaeten/daten/planen.ts';
import './aktivitaeten/daten/pruefung.ts';
import './aktivitaeten/daten/schnellstart.ts';
import './aktivitaeten/daten/wechsel.ts';
import './austausch/daten/akte.ts';
import './austausch/daten/sicherung.ts';
import './austausch/daten/tabellen.ts';
import './buch/daten/ausgabe.ts';
import './buch/daten/bilder.ts';
import './buch/daten/reise.ts';
import './buch/daten/zusammenstellungen.ts';
import './checks/daten/dienst.ts';
import './checks/daten/einstellung.ts';
import './checks/daten/grundcheck.ts';
import './checks/daten/regeln.ts';
import './checks/daten/reisecheck.ts';
import './checks/daten/zuordnungen.ts';
import './cockpit/daten/anBord.ts';
import './cockpit/daten/geraet.ts';
import './cockpit/daten/geschwindigkeit.ts';
import './cockpit/daten/gps.ts';
import './cockpit/daten/uebernahme.ts';
import './cockpit/daten/wechsel.ts';
import './cockpit/daten/seemannschaft/fahrtarten.ts';
import './cockpit/daten/seemannschaft/geltung.ts';
import './cockpit/daten/seemannschaft/kreuzen.ts';
import './cockpit/daten/seemannschaft/kurswechsel.ts';
import './cockpit/daten/seemannschaft/manoever.ts';
import './cockpit/daten/seemannschaft/segel.ts';
import './cockpit/daten/seemannschaft/steuerkurs.ts';
import './erfassung/daten/lesedienst.ts';
import './erfassung/daten/nachweisart.ts';
import './erfassung/daten/personen.ts';
import './erfassung/daten/rechnung.ts';
import './erfassung/daten/speichern.ts';
import './erfassung/daten/vorlagen.ts';
import './fahrzeuge/daten/abgabe.ts';
import './fahrzeuge/daten/artwechsel.ts';
import './fahrzeuge/daten/fahrzeugarten.ts';
import './fahrzeuge/daten/fahrzeuge.ts';
import './fahrzeuge/daten/speichern.ts';
import './fahrzeuge/daten/zuordnung.ts';
import './freigaben/daten/eigeneFahrzeuge.ts';
import './freigaben/daten/freigaben.ts';
import './freigaben/daten/geteilt.ts';
import './freigaben/daten/kontrollen.ts';
import './freigaben/daten/leihabgleich.ts';
import './freigaben/daten/leihe.ts';
import './freigaben/daten/leihinhalt.ts';
import './freigaben/daten/leihschluessel.ts';
import './freigaben/daten/papiere.ts';
import './freigaben/daten/papierkopien.ts';
import './freigaben/daten/rueckgabe.ts';
import './freigaben/daten/verleih.ts';
import './freigaben/daten/verleihSperre.ts';
import './karte/daten/bilder.ts';
import './karte/daten/kartendaten.ts';
import './karte/daten/offline.ts';
import './karte/daten/wetter.ts';
import './kern/daten/aenderung.ts';
import './kern/daten/einstellungen.ts';
import './kern/daten/platz.ts';
import './kern/daten/pruefung.ts';
import './kern/daten/start.ts';
import './kern/daten/verlauf.ts';
import './komponenten/daten/checkliste.ts';
import './komponenten/daten/komponenten.ts';
import './komponenten/daten/listen.ts';
import './komponenten/daten/speichern.ts';
import './komponenten/daten/tanks.ts';
import './komponenten/daten/verbrauch.ts';
import './komponenten/daten/verwaltung.ts';
import './komponenten/daten/verwendung.ts';
import './konto/daten/anmeldung.ts';
import './konto/daten/automatik.ts';
import './konto/daten/geheimwort.ts';
import './konto/daten/geraete.ts';
import './konto/daten/konto.ts';
import './konto/daten/rollen.ts';
import './konto/daten/rufen.ts';
import './konto/daten/senden.ts';
import './kosten/daten/abloesen.ts';
import './kosten/daten/auswertung.ts';
import './kosten/daten/kassen.ts';
import './kosten/daten/listen.ts';
import './kosten/daten/posten.ts';
import './kosten/daten/pruefung.ts';
import './kosten/daten/speichern.ts';
import './kosten/daten/stamm.ts';
import './kosten/daten/umtausch.ts';
import './logbuch/daten/aendern.ts';
import './logbuch/daten/anlegen.ts';
import './logbuch/daten/baukasten/ablauf.ts';
import './logbuch/daten/baukasten/aktion.ts';
import './logbuch/daten/baukasten/arten.ts';
import './logbuch/daten/ereignisarten.ts';
import './logbuch/daten/fahrzeug.ts';
import './logbuch/daten/laden.ts';
import './logbuch/daten/ortsnamen.ts';
import './logbuch/daten/reisezeit.ts';
import './logbuch/daten/schnell.ts';
import './logbuch/daten/schnellknoepfe.ts';
import './logbuch/daten/tage.ts';
import './logbuch/daten/tanken/aendern.ts';
import './logbuch/daten/tanken/messen.ts';
import './logbuch/daten/tanken/nachrechnen.ts';
import './logbuch/daten/wechsel.ts';
import './notfall/daten/mob/akte.ts';
import './notfall/daten/mob/alarm.ts';
import './notfall/daten/mob/suche.ts';
import './notfall/daten/mob/uhr.ts';
import './notfall/daten/mob/weg.ts';
import './notfall/daten/notfunk/einstellung.ts';
import './notfall/daten/notfunk/notfunk.ts';
import './notfall/daten/notruf/merker.ts';
import './notfall/daten/notruf/signal.ts';
import './notfall/daten/wache/dokumente.ts';
import './notfall/daten/wache/enden.ts';
import './notfall/daten/wache/fern.ts';
import './notfall/daten/wache/meldungen.ts';
import './notfall/daten/wache/position.ts';
import './notfall/daten/wache/push.ts';
import './orte/daten/besuche/ankunft.ts';
import './orte/daten/besuche/aufenthalte.ts';
import './orte/daten/besuche/auswertung.ts';
import './orte/daten/besuche/lesen.ts';
import './orte/daten/besuche/speichern.ts';
import './orte/daten/gebiete.ts';
import './orte/daten/gebietsbau.ts';
import './orte/daten/gelernteNamen.ts';
import './orte/daten/heimatstandort.ts';
import './orte/daten/orte.ts';
import './orte/daten/ortssuche.ts';
import './orte/daten/regeln.ts';
import './orte/daten/standorte.ts';
import './papiere/daten/anforderungen.ts';
import './papiere/daten/dokumentSpeichern.ts';
import './papiere/daten/dokumente.ts';
import './papiere/daten/nachweisarten.ts';
import './papiere/daten/nachweise.ts';
import './papiere/daten/personen.ts';
import './routen/daten/ankunft.ts';
import './routen/daten/ansicht.ts';
import './routen/daten/etappen.ts';
import './routen/daten/planen.ts';
import './routen/daten/routen.ts';
import './routen/daten/tagrouten.ts';
import './routen/daten/wechselpunkte.ts';
import './routen/daten/wetter.ts';
import './werkstatt/daten/adressen.ts';
import './werkstatt/daten/bezug.ts';
import './werkstatt/daten/durchfuehrungen.ts';
import './werkstatt/daten/entscheidungen.ts';
import './werkstatt/daten/fristSpeichern.ts';
import './werkstatt/daten/fristen.ts';
import './werkstatt/daten/schadensberichte.ts';
import './werkstatt/daten/schadensberichtSpeichern.ts';
import './werkstatt/daten/vorgaenge.ts';
import './werkstatt/daten/vorgangSpeichern.ts';
import './zaehler/daten/laufAendern.ts';
import './zaehler/daten/laufVorbereiten.ts';
import './zaehler/daten/messwerte.ts';
import './zaehler/daten/motorvorgaben.ts';
import './zaehler/daten/schalten.ts';
import './zaehler/daten/schalterlisten.ts';
import './zaehler/daten/versorgung.ts';
import './zaehler/daten/zaehler.ts';
import { spaeterAbschnitt } from './kern/daten/daten.ts';

// What nobody does at the start.
spaeterAbschnitt(() => import('./austausch/daten/sichern.ts'), 'sicherungErzeugen');
// The import stands inside a function, so registering it loads nothing. For the same reason the
// names must be spelled out: the module is not there yet to be asked for them. An operation added
// to wiederherstellen.ts but not here would appear only after loading, and the test that compares
// the operations before and after would fail.
spaeterAbschnitt(
  () => import('./austausch/daten/wiederherstellen.ts'),
  'sicherungLesen',
  'sicherungVorschau',
  'sicherungEinspielen',
  'vorauslesen',
);
// Making a handover and taking one over are registered with separate modules, so this entry does
// not itself bring in the reading side. A second operation in uebergeben.ts would need its name as
// a further argument here.
spaeterAbschnitt(() => import('./austausch/daten/uebergeben.ts'), 'uebergabeErzeugen');
// The module is the unit that is loaded: whichever of the three names is needed first brings the
// code for the other two along. A module is evaluated once however often it is imported, so
// sharing one loader does not run its top-level code again.
spaeterAbschnitt(
  () => import('./austausch/daten/uebernehmen.ts'),
  'uebergabeLesen',
  'uebergabeVorschau',
  'uebergabeEinspielen',
);
// Stays late only as long as no module loaded at the start imports gebieteVereinen.ts statically.
// One such import, in the list above or deeper down, would put it into the start again without any
// error, and this entry would save nothing.
spaeterAbschnitt(() => import('./orte/daten/gebieteVereinen.ts'), 'gebieteVereinen');
// The string is the name of the operation and not of the file: artenVereinen.ts supplies
// `nachweisartenVereinen`. Renaming the operation means changing the string too, while moving the
// file touches only the path.
spaeterAbschnitt(() => import('./papiere/daten/artenVereinen.ts'), 'nachweisartenVereinen');
// The prefix does not decide what belongs here. `abgleichLeeren` sounds like part of this section
// but is registered with sicherungsdienst.ts below; listed here, it would lead to a module that is
// not the one named for it. Before adding a name, look up which module defines the operation.
spaeterAbschnitt(
  () => import('./konto/daten/abgleich.ts'),
  'abgleichLesen',
  'abgleichUebersicht',
  'abgleichKonflikte',
  'abgleichKonfliktEinsetzen',
  'abgleichAusfuehren',
  'abgleichNotieren',
  'abgleichLueckenNennen',
);
// For example, if `spurenNurHier` were dropped from this list while dateien.ts still defines it,
// the operations counted before loading would lack it and those counted afterwards would have it,
// so the comparison in daten.test.ts would fail. Until the module had been loaded for another
// reason, a caller would find no such operation.
spaeterAbschnitt(
  () => import('./konto/daten/dateien.ts'),
  'dateienAbgleichen',
  'dateienUebersicht',
  'dateienNurHier',
  'spurenNurHier',
);
// Names beginning with `sicherung` are spread over three late modules: sichern.ts,
// wiederherstellen.ts and this one, which also holds the operations that delete everything. Like
// the others it is fetched only when needed, and a dynamic import rejects if the file cannot be
// loaded. A caller therefore has to reckon with a failure before the operation itself has begun,
// also when deleting.
spaeterAbschnitt(
  () => import('./konto/daten/sicherungsdienst.ts'),
  'sicherungListeVomDienst',
  'sicherungZumDienst',
  'sicherungVomDienstLaden',
  'sicherungVomDienstLoeschen',
  'abgleichLeeren',
  'allesHierLoeschen',
  'allesLoeschenMitDienst',
);

export { akteZeitraum, monateZurueck } from './austausch/regeln/akte/zeitraum.ts';
export { Daten } from './kern/daten/daten.ts';
