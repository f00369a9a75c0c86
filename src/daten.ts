// Brings all sections of the data door together. Whoever makes a `Daten` imports it from here: a
// section that nobody imports still passes the type check and then fails when it is called.
import './austausch/daten/sichern.ts';
import './austausch/daten/sicherung.ts';
import './austausch/daten/wiederherstellen.ts';
import './cockpit/daten/geraet.ts';
import './fahrzeuge/daten/abgabe.ts';
import './fahrzeuge/daten/artwechsel.ts';
import './fahrzeuge/daten/fahrzeugarten.ts';
import './fahrzeuge/daten/fahrzeuge.ts';
import './fahrzeuge/daten/speichern.ts';
import './fahrzeuge/daten/zuordnung.ts';
import './freigaben/daten/papiere.ts';
import './freigaben/daten/verleihSperre.ts';
import './kern/daten/aenderung.ts';
import './freigaben/daten/leihe.ts';
import './kern/daten/einstellungen.ts';
import './kern/daten/pruefung.ts';
import './kern/daten/start.ts';
import './kern/daten/verlauf.ts';
import './logbuch/daten/baukasten/arten.ts';
import './orte/daten/gebiete.ts';
import './orte/daten/gebietsbau.ts';
import './orte/daten/heimatstandort.ts';
import './orte/daten/orte.ts';
import './orte/daten/ortssuche.ts';
import './orte/daten/regeln.ts';
import './orte/daten/standorte.ts';
import './papiere/daten/anforderungen.ts';
import './papiere/daten/dokumente.ts';
import './papiere/daten/nachweisarten.ts';
import './papiere/daten/nachweise.ts';
import './papiere/daten/personen.ts';
import './zaehler/daten/motorvorgaben.ts';
import './zaehler/daten/zaehler.ts';

export { Daten } from './kern/daten/daten.ts';
