// A week out, as people live it: late, forgetful, and home by another road.
import { onTestFinished } from 'vitest';
import { wuerfel } from '../../../src/kern/regeln/beispiele/wuerfel.ts';
import { lokalesDatum, TAG_MS, uhrzeit } from '../../../src/kern/regeln/zeit.ts';
import { einrichten } from './einrichten.ts';
import { FAHRZEUGE, type Fahrzeugname } from './fahrzeuge.ts';
import { einkaufen, kasseAnlegen } from './geld.ts';
import { type Gewohnheit, Nutzer } from './nutzer.ts';
import { aufDieRouteSchauen, routePlanen } from './route.ts';
import {
  ablesen,
  ersteAblesung,
  oelWechseln,
  streckeUebernehmen,
  tanken,
  tanksFuellen,
} from './tanken.ts';
import { Telefon } from './telefon.ts';
import { zweitesTelefon } from './zweites.ts';

const REISETAGE = 8;
const ZEITZONEN = ['Europe/Berlin', 'Europe/Athens', 'Europe/Lisbon'];

/** Lives through one trip, and wakes up on the day after it. */
export async function leben(
  saat: number,
  name: Fahrzeugname,
  ohne: readonly Gewohnheit[],
): Promise<Nutzer> {
  const zone = process.env['TZ'];
  onTestFinished(() => {
    process.env['TZ'] = zone;
  });
  const telefon = new Telefon('2026-06-12T08:00');
  await telefon.tuer.starten();
  const n = new Nutzer(telefon, FAHRZEUGE[name], wuerfel(saat), ohne);
  const telefonWechseln = await zweitesTelefon(telefon);
  await aufbrechen(n);
  for (let tag = 0; tag < REISETAGE; tag++) {
    if (n.tut('nimmt das andere Telefon')) await telefonWechseln();
    await einTag(n);
    await schlafen(n, 7 + n.w.zahl(4));
  }
  return n;
}

async function aufbrechen(n: Nutzer): Promise<void> {
  const { telefon, fahrzeug, welt } = n;
  await tanksFuellen(n);
  const bisDatum = lokalesDatum(welt.jetzt + (REISETAGE - 1) * TAG_MS);
  // She sets out earlier than planned, and is home later.
  const zeiten = n.tut('hat einen Plan') ? { vonZeit: '12:00', bisZeit: '07:00' } : null;
  n.plan = {
    vonMs: Date.parse(`${welt.heute}T${zeiten?.vonZeit ?? '00:00'}`),
    bisMs: Date.parse(`${bisDatum}T${zeiten?.bisZeit ?? '23:59'}`),
  };
  n.akte = await einrichten(telefon, fahrzeug, welt, { bisDatum, ...zeiten });
  ersteAblesung(n);
  await kasseAnlegen(n);
}

async function einTag(n: Nutzer): Promise<void> {
  const { zahl } = n.w;
  if (n.tut('bleibt einen Tag')) return;
  const [minuten, kurs] = [30 + zahl(120), zahl(360)];
  if (n.tut('fährt nach einer Route')) {
    const kurse = [kurs, kurs + n.w.eines([60, 180])];
    await routePlanen(n, minuten, kurse);
    await fahren(n, minuten, kurse, () => aufDieRouteSchauen(n, minuten));
  } else await fahren(n, minuten, [kurs]);
  if (zahl(2)) await tanken(n);
  if (zahl(2)) await einkaufen(n);
  if (n.tut('macht einen Ölwechsel')) await oelWechseln(n);
  await n.welt.stehen(30 + zahl(120));
  if (n.tut('fährt nach dem Tagesabschluss zurück')) {
    await abschliessen(n);
    await fahren(n, minuten, [kurs + 180]);
  } else if (zahl(2)) await fahren(n, Math.ceil(minuten / 4), [0, 90, 180, 270]);
  if (n.tut('kommt nachts an')) {
    await n.welt.stehen((22.5 - n.welt.stunde) * 60);
    await fahren(n, 180, [zahl(360)]);
  }
  if (zahl(2)) await abschliessen(n);
}

/** So many minutes on each course. `wendepunkt` is reached after the first one. */
async function fahren(
  n: Nutzer,
  minuten: number,
  kurse: readonly number[],
  wendepunkt = () => {},
): Promise<void> {
  const { los, fest, zaehlt } = n.fahrzeug;
  await vergesseneMotoren(n);
  await n.cockpit();
  // Who has forgotten to arrive is still under way, and so is whoever has taken up the other phone since.
  if (n.telefon.zeigt(los)) await n.tippen(los);
  else await n.telefon.tippenWennDa('Ich bin an Bord');
  await motoren(n, true);
  for (const [i, kurs] of kurse.entries()) {
    await n.welt.fahren(minuten, kurs);
    if (i === 0) wendepunkt();
  }
  if (n.tut('fährt über eine Zeitgrenze')) grenze(n);
  n.angekommen = !n.tut('vergisst die Ankunft');
  if (n.angekommen) {
    await n.tippen(fest);
    n.ankuenfte.set(n.welt.heute, n.welt.lage);
  }
  if (zaehlt !== 'Tacho' && n.tut('liest den Zähler bei laufendem Motor')) await ablesen(n);
  await motoren(n, false);
  if (zaehlt === 'Tacho' && n.tut('übernimmt die GPS-Strecke')) await streckeUebernehmen(n);
  if (n.telefon.zeigt('Ort festhalten') && n.tut('hält den Ort fest')) await festhalten(n);
  n.gesehen.push({ wann: n.wann, seite: n.telefon.lesen(), lauf: n.welt.lauf });
}

async function motoren(n: Nutzer, an: boolean): Promise<void> {
  if (an) n.unterwegs.vonMs = Math.min(n.unterwegs.vonMs, n.welt.jetzt);
  else n.unterwegs.bisMs = n.welt.jetzt;
  for (const motor of n.welt.motoren) motor.laeuft = an;
  if (n.fahrzeug.zaehlt !== 'Schalter') return;
  if (!an && n.tut('vergisst den Motor')) {
    n.motorVergessenMs = n.welt.jetzt;
    return;
  }
  for (const { kurz } of n.welt.motoren) await n.tippen(kurz);
}

/** The engines are long off, but their switches are still on. */
async function vergesseneMotoren(n: Nutzer): Promise<void> {
  if (!n.motorVergessenMs) return;
  const [datum, zeit] = [lokalesDatum(n.motorVergessenMs), uhrzeit(n.motorVergessenMs)];
  n.motorVergessenMs = 0;
  await n.cockpit();
  for (const { kurz } of n.welt.motoren) await n.tippen(kurz);
  const { motoren: liste } = await n.telefon.tuer.schalterListen(n.akte.fahrzeugId);
  for (const { laeufe } of liste) {
    await n.telefon.oeffnen(`#/lauf/${laeufe[0]?.id}/korrigieren?fahrzeug=${n.akte.fahrzeugId}`);
    n.telefon.fuellen({ 'Gestoppt am': datum, Uhrzeit: zeit });
    await n.telefon.tippen('Speichern');
  }
  n.schreiben(`berichtigt auf ${zeit}`);
}

/** The cockpit asks for it after an arrival. */
async function festhalten(n: Nutzer): Promise<void> {
  await n.telefon.tippen('Ort festhalten');
  n.telefon.fuellen({ 'Name des Ortes': `Platz ${n.wann}`, 'Art des Ortes': 'Sonstiger' });
  n.telefon.fuellen({ 'Art der Kosten 1': 'Liegeplatz', 'Betrag 1': '24' });
  await n.telefon.tippen('Speichern');
  n.welt.boerse.zahlen(24, 'Fahrzeug');
  n.plaetze.set(n.welt.heute, n.welt.lage);
}

function grenze(n: Nutzer): void {
  const zone = n.w.eines(ZEITZONEN);
  n.welt.zeitzone(zone);
  n.hatGrenze = true;
  n.schreiben(`(Uhr wie in ${zone})`);
}

async function abschliessen(n: Nutzer): Promise<void> {
  await n.cockpit();
  await n.tippen('Tagesabschluss');
  await zielEintragen(n);
  n.welt.lauf = 0;
}

async function gesternAbschliessen(n: Nutzer): Promise<void> {
  const tage = await n.telefon.tuer.abschnittStaende(n.akte.reiseId);
  const letzter = tage.findLast(({ aktuell }) => aktuell.werte.datum < n.welt.heute);
  if (!letzter) return;
  await n.telefon.oeffnen(`#/tagesabschnitt/${letzter.objekt.id}`);
  await n.tippen('Tagesabschluss');
  await zielEintragen(n);
}

/** On the page of a day that ends; its trail names the date. */
async function zielEintragen(n: Nutzer): Promise<void> {
  const [, tag, monat] = /(\d\d)\.(\d\d)\.2026 › Tagesabschluss/.exec(n.telefon.lesen()) ?? [];
  n.abgeschlossen.add(`2026-${monat}-${tag}`);
  n.telefon.fuellen({ 'Tatsächliches Ziel': 'Hafen' });
  await n.telefon.tippen('Speichern');
}

/** Until so many hours of the next morning. */
async function schlafen(n: Nutzer, bis: number): Promise<void> {
  const { stunde } = n.welt;
  const minuten = (bis + (stunde < 6 ? 0 : 24) - stunde) * 60;
  if (n.tut('lässt das Cockpit offen')) {
    await n.cockpit();
    await n.welt.wachen(minuten);
  } else await n.welt.stehen(minuten);
  if (n.tut('schließt erst am Morgen ab')) await gesternAbschliessen(n);
  await vergesseneMotoren(n);
  for (const berichtigen of n.zuBerichtigen.splice(0)) await berichtigen();
}
