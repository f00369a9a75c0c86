// Anna is out with one vehicle for a week, and taps as people do. What she does stands in her diary.
import { onTestFinished } from 'vitest';
import { type Wuerfel, wuerfel } from '../../../src/kern/regeln/beispiele/wuerfel.ts';
import { datum } from '../../../src/kern/regeln/hilfen/index.ts';
import { runden } from '../../../src/kern/regeln/zahl.ts';
import { lokalesDatum, TAG_MS, uhrzeit } from '../../../src/kern/regeln/zeit.ts';
import { type Akte, einrichten } from './einrichten.ts';
import { FAHRZEUGE, type Fahrzeug, type Fahrzeugname } from './fahrzeuge.ts';
import { zahltext } from './lesen.ts';
import { Telefon } from './telefon.ts';
import { Welt } from './welt.ts';

const REISETAGE = 8;
const ZEITZONEN = ['Europe/Berlin', 'Europe/Athens', 'Europe/Lisbon'];

/** What people do now and then: once in so many times. */
export const GEWOHNHEITEN = {
  'bleibt einen Tag': 6,
  'kommt nachts an': 3,
  'fährt nach dem Tagesabschluss zurück': 4,
  'schließt erst am Morgen ab': 4,
  'vergisst die Ankunft': 6,
  'fährt über eine Zeitgrenze': 8,
  'lässt das Cockpit offen': 4,
  'liest den Zähler erst nach dem Tanken': 4,
  'liest den Zähler nicht': 6,
  'liest den Zähler bei laufendem Motor': 6,
} as const;

export type Gewohnheit = keyof typeof GEWOHNHEITEN;

/** A tank that was filled to the brim, and what the meters said by then. */
export interface Fuellung {
  readonly ms: number;
  readonly liter: number;
  readonly km: number;
  /** Of the engine that it feeds. A meter shows only tenths of an hour. */
  readonly stunden: number;
  /** Whether somebody has read the meters there. */
  readonly abgelesen: boolean;
}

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
  const nutzer = new Nutzer(telefon, FAHRZEUGE[name], wuerfel(saat), ohne);
  await nutzer.leben();
  return nutzer;
}

export class Nutzer {
  readonly telefon: Telefon;
  readonly fahrzeug: Fahrzeug;
  readonly welt: Welt;
  readonly tagebuch: string[] = [];
  /** What the cockpit showed after each drive, and how far it was by then. */
  readonly gesehen: { wann: string; seite: string; lauf: number }[] = [];
  /** By tank. */
  readonly fuellungen = new Map<string, Fuellung[]>();
  /** What was last read off each meter. */
  readonly abgelesen = new Map<string, number>();
  akte: Akte = { fahrzeugId: '', reiseId: '' };
  private readonly w: Wuerfel;
  private readonly ohne: readonly Gewohnheit[];

  constructor(telefon: Telefon, fahrzeug: Fahrzeug, w: Wuerfel, ohne: readonly Gewohnheit[]) {
    this.telefon = telefon;
    this.fahrzeug = fahrzeug;
    this.w = w;
    this.ohne = ohne;
    this.welt = new Welt(telefon, fahrzeug);
  }

  async leben(): Promise<void> {
    await this.fuellen(false);
    const bisDatum = lokalesDatum(this.welt.jetzt + (REISETAGE - 1) * TAG_MS);
    this.akte = await einrichten(this.telefon, this.fahrzeug, this.welt, { bisDatum });
    for (const [name, stand] of this.staende()) this.abgelesen.set(name, stand);
    for (let tag = 0; tag < REISETAGE; tag++) {
      await this.tag();
      await this.schlafen(7 + this.w.zahl(4));
    }
  }

  private async tag(): Promise<void> {
    const { zahl } = this.w;
    if (this.tut('bleibt einen Tag')) return;
    const [minuten, kurs] = [30 + zahl(120), zahl(360)];
    await this.fahren(minuten, kurs);
    if (zahl(2)) await this.tanken();
    await this.welt.stehen(30 + zahl(120));
    if (this.tut('fährt nach dem Tagesabschluss zurück')) {
      await this.abschliessen();
      await this.fahren(minuten, kurs + 180);
    } else if (zahl(2)) await this.imKreis(minuten);
    if (this.tut('kommt nachts an')) {
      await this.welt.stehen((22.5 - this.welt.stunde) * 60);
      await this.fahren(180, zahl(360));
    }
    if (zahl(2)) await this.abschliessen();
  }

  private imKreis(minuten: number): Promise<void> {
    const seite = Math.ceil(minuten / 4);
    return this.fahren(seite, 0, 90, 180, 270);
  }

  /** So many minutes on each course. */
  private async fahren(minuten: number, ...kurse: number[]): Promise<void> {
    const { los, fest, zaehlt } = this.fahrzeug;
    await this.cockpit();
    // Who has forgotten to arrive is still under way.
    if (this.telefon.zeigt(los)) await this.tippen(los);
    await this.motoren(true);
    for (const kurs of kurse) await this.welt.fahren(minuten, kurs);
    if (this.tut('fährt über eine Zeitgrenze')) this.grenze();
    if (!this.tut('vergisst die Ankunft')) await this.tippen(fest);
    if (zaehlt !== 'Tacho' && this.tut('liest den Zähler bei laufendem Motor'))
      await this.ablesen();
    await this.motoren(false);
    this.gesehen.push({ wann: this.wann, seite: this.telefon.lesen(), lauf: this.welt.lauf });
  }

  private async motoren(an: boolean): Promise<void> {
    for (const motor of this.welt.motoren) {
      if (this.fahrzeug.zaehlt === 'Schalter') await this.tippen(motor.kurz);
      motor.laeuft = an;
    }
  }

  private grenze(): void {
    const zone = this.w.eines(ZEITZONEN);
    this.welt.zeitzone(zone);
    this.schreiben(`(Uhr wie in ${zone})`);
  }

  /** Fills up all tanks. */
  private async tanken(): Promise<void> {
    const schalter = this.fahrzeug.zaehlt === 'Schalter';
    const danach = !schalter && this.tut('liest den Zähler erst nach dem Tanken');
    const abgelesen = schalter || !this.tut('liest den Zähler nicht');
    if (abgelesen && !schalter && !danach) await this.ablesen();
    await this.fuellen(abgelesen, async (tank, liter) => {
      await this.cockpit();
      await this.tippen('Ver- und Entsorgung');
      this.telefon.fuellen({ 'Was?': 'Treibstoff' });
      this.telefon.fuellen({ Tank: tank, Menge: zahltext(liter), 'Ja, voll': true });
      await this.telefon.tippen('Speichern');
    });
    if (abgelesen && danach) await this.ablesen();
  }

  private async fuellen(
    abgelesen: boolean,
    eintragen?: (tank: string, liter: number) => Promise<void>,
  ): Promise<void> {
    const { motoren, km } = this.welt;
    for (const { tanks, ...motor } of motoren) {
      const stunden =
        this.fahrzeug.zaehlt === 'Schalter' ? motor.stunden : runden(motor.stunden, 1);
      for (const tank of tanks) {
        const liter = this.welt.volltanken(tank);
        await eintragen?.(tank, liter);
        const fuellung = { ms: this.welt.jetzt, liter, km, stunden, abgelesen };
        this.fuellungen.set(tank, [...(this.fuellungen.get(tank) ?? []), fuellung]);
      }
    }
  }

  /** Types what the meters say. */
  private async ablesen(): Promise<void> {
    for (const [name, stand] of this.staende()) {
      await this.telefon.oeffnen(`#/fahrzeug/${this.akte.fahrzeugId}`);
      await this.telefon.tippen(name);
      await this.telefon.tippen('Neuen Stand eintragen');
      this.telefon.fuellen({ Zählerstand: zahltext(stand) });
      await this.telefon.tippen('Speichern');
      this.schreiben(`liest ${zahltext(stand)} ab`);
      this.abgelesen.set(name, stand);
    }
    await this.cockpit();
  }

  private staende(): (readonly [string, number])[] {
    const { motoren, km } = this.welt;
    return this.fahrzeug.zaehlt === 'Tacho'
      ? [['Kilometerstand', km]]
      : motoren.map(({ name, stunden }) => [stundenzaehler(name), stunden]);
  }

  private async abschliessen(): Promise<void> {
    await this.cockpit();
    await this.tippen('Tagesabschluss');
    await this.telefon.tippen('Speichern');
    this.welt.lauf = 0;
  }

  private async gesternAbschliessen(): Promise<void> {
    const { tuer } = this.telefon;
    const tage = await tuer.abschnittStaende(this.akte.reiseId);
    const letzter = tage.findLast(({ aktuell }) => aktuell.werte.datum < this.welt.heute);
    if (!letzter) return;
    await this.telefon.oeffnen(`#/tagesabschnitt/${letzter.objekt.id}`);
    await this.tippen('Tagesabschluss');
    this.telefon.fuellen({ 'Tatsächliches Ziel': 'Hafen' });
    await this.telefon.tippen('Speichern');
  }

  private async cockpit(): Promise<void> {
    await this.telefon.oeffnen(`#/aktivitaet/${this.akte.reiseId}`);
    if (this.telefon.zeigt('Cockpit öffnen (Vollbild)')) {
      await this.telefon.tippen('Cockpit öffnen (Vollbild)');
    }
    await this.welt.wachen(1);
  }

  /** Until so many hours of the next morning. */
  private async schlafen(bis: number): Promise<void> {
    const { stunde } = this.welt;
    const minuten = (bis + (stunde < 6 ? 0 : 24) - stunde) * 60;
    if (this.tut('lässt das Cockpit offen')) {
      await this.cockpit();
      await this.welt.wachen(minuten);
    } else await this.welt.stehen(minuten);
    if (this.tut('schließt erst am Morgen ab')) await this.gesternAbschliessen();
  }

  private tut(gewohnheit: Gewohnheit): boolean {
    const tut = this.w.zahl(GEWOHNHEITEN[gewohnheit]) === 0 && !this.ohne.includes(gewohnheit);
    if (tut) this.schreiben(gewohnheit);
    return tut;
  }

  private async tippen(text: string): Promise<void> {
    this.schreiben(`„${text}“`);
    await this.telefon.tippen(text);
  }

  private get wann(): string {
    return `${datum(this.welt.heute).slice(0, 6)} ${uhrzeit(this.welt.jetzt)}`;
  }

  /** What happens in one minute stands in one line. */
  private schreiben(tat: string): void {
    const { wann } = this;
    const letzte = this.tagebuch.at(-1) ?? '';
    if (letzte.startsWith(wann)) this.tagebuch.splice(-1, 1, `${letzte}, ${tat}`);
    else this.tagebuch.push(`${wann} ${tat}`);
  }
}

/** As the page of the vehicle calls it. */
export function stundenzaehler(motor: string): string {
  return `Betriebsstunden an: ${motor}`;
}
