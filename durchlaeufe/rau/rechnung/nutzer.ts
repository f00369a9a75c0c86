// Anna is out with one vehicle for a week, and taps as people do. What she does stands in her diary.
import { laufendeReise } from '../../../src/anwendung/beispiele/reise.ts';
import { angelegt } from '../../../src/anwendung/beispiele/tuer.ts';
import { type Wuerfel, wuerfel } from '../../../src/kern/regeln/beispiele/wuerfel.ts';
import { datum } from '../../../src/kern/regeln/hilfen/index.ts';
import { mitKomma, runden } from '../../../src/kern/regeln/zahl.ts';
import { lokalesDatum, TAG_MS, uhrzeit } from '../../../src/kern/regeln/zeit.ts';
import { Telefon } from './telefon.ts';
import { type Bauart, Welt } from './welt.ts';

const REISETAGE = 8;
const TANKINHALT = 600;

const FAHRZEUGE = {
  auto: {
    kmh: 80,
    motoren: [{ name: 'Motor', kurz: 'MO', liter: 6 }],
    los: 'Abfahrt',
    fest: 'Ankunft',
  },
  motorboot: {
    kmh: 14,
    motoren: [
      { name: 'Backbord', kurz: 'BB', liter: 9 },
      { name: 'Steuerbord', kurz: 'STB', liter: 11 },
    ],
    los: 'Ablegen',
    fest: 'Anlegen',
  },
} as const satisfies Record<string, Bauart & { los: string; fest: string }>;

export type Art = keyof typeof FAHRZEUGE;

/** What people do now and then. */
export type Gewohnheit = 'kommt nachts an' | 'fährt nach dem Tagesabschluss zurück';

/** Lives through one trip, and wakes up on the day after it. */
export async function leben(saat: number, art: Art, ohne: readonly Gewohnheit[]): Promise<Nutzer> {
  const telefon = new Telefon('2026-06-12T08:00');
  await telefon.tuer.starten();
  const nutzer = new Nutzer(telefon, art, wuerfel(saat), ohne);
  await nutzer.leben();
  return nutzer;
}

export class Nutzer {
  readonly telefon: Telefon;
  readonly welt: Welt;
  readonly art: Art;
  readonly tagebuch: string[] = [];
  fahrzeugId = '';
  reiseId = '';
  private readonly w: Wuerfel;
  private readonly ohne: readonly Gewohnheit[];

  constructor(telefon: Telefon, art: Art, w: Wuerfel, ohne: readonly Gewohnheit[]) {
    this.telefon = telefon;
    this.art = art;
    this.w = w;
    this.ohne = ohne;
    this.welt = new Welt(telefon, FAHRZEUGE[art]);
  }

  async leben(): Promise<void> {
    await this.einrichten();
    for (let tag = 0; tag < REISETAGE; tag++) await this.tag();
    await this.morgen(9);
  }

  /** Enters the vehicle with its engines, tanks and meters, and a trip that begins today. */
  private async einrichten(): Promise<void> {
    const { tuer } = this.telefon;
    this.fahrzeugId = await angelegt(tuer, this.art, 'Wanda');
    await tuer.ereignisartenVorauswahlUebernehmen();
    for (const { name, stunden } of this.welt.motoren) {
      await this.telefon.oeffnen(`#/fahrzeug/${this.fahrzeugId}`);
      await this.telefon.tippen('Tank hinzufügen');
      this.telefon.fuellen({ Bezeichnung: `Tank ${name}`, 'Was ist': 'Diesel' });
      this.telefon.fuellen({ 'Füllstand jetzt': String(TANKINHALT) });
      await this.telefon.tippen('Merkmal hinzufügen');
      this.telefon.fuellen({ 'Merkmal 1': 'Tankinhalt', 'Wert 1': String(TANKINHALT) });
      await this.telefon.tippen('Speichern');
      await this.telefon.tippen('Hauptkomponente hinzufügen');
      this.telefon.fuellen({ Motor: true, Bezeichnung: name, Ja: true });
      this.telefon.fuellen({ 'Was verbraucht': 'Diesel', [`Tank ${name}`]: true });
      this.telefon.fuellen({ 'Aus den Betriebsstunden': true });
      await this.telefon.tippen('Speichern');
      await this.telefon.tippen(name);
      await this.zaehlerAnlegen('Betriebsstunden', stunden);
    }
    await this.telefon.oeffnen(`#/fahrzeug/${this.fahrzeugId}`);
    await this.zaehlerAnlegen('Strecke', this.welt.km);
    const bisDatum = lokalesDatum(this.welt.jetzt + (REISETAGE - 1) * TAG_MS);
    const { id } = await laufendeReise(tuer, { fahrzeugId: this.fahrzeugId, bisDatum });
    this.reiseId = id;
  }

  private async zaehlerAnlegen(art: string, stand: number): Promise<void> {
    await this.telefon.tippen('Zähler hinzufügen');
    this.telefon.fuellen({ [art]: true, 'Aktueller Stand': zahl(stand) });
    await this.telefon.tippen('Speichern');
  }

  private async tag(): Promise<void> {
    const { zahl: wurf } = this.w;
    if (this.tagebuch.length > 0) await this.morgen(7 + wurf(4));
    if (wurf(6) === 0) return this.schreiben('bleibt');
    const [minuten, kurs] = [30 + wurf(120), wurf(360)];
    await this.fahren(minuten, kurs);
    if (wurf(3) === 0) await this.tanken();
    await this.welt.stehen(30 + wurf(120));
    if (this.tut('fährt nach dem Tagesabschluss zurück')) await this.abschliessen();
    if (wurf(2)) await this.fahren(minuten, kurs + 180);
    if (this.tut('kommt nachts an')) {
      await this.welt.stehen((22.5 - stunde(this.welt.jetzt)) * 60);
      await this.fahren(180, wurf(360));
    }
    if (wurf(2)) await this.abschliessen();
  }

  private async fahren(minuten: number, kurs: number): Promise<void> {
    const { los, fest } = FAHRZEUGE[this.art];
    await this.cockpit();
    await this.tippen(los);
    await this.schalten();
    await this.welt.fahren(minuten, kurs);
    await this.tippen(fest);
    await this.schalten();
  }

  private async schalten(): Promise<void> {
    for (const motor of this.welt.motoren) {
      await this.tippen(motor.kurz);
      motor.laeuft = !motor.laeuft;
    }
  }

  /** Fills up all tanks. */
  private async tanken(): Promise<void> {
    for (const motor of this.welt.motoren) {
      await this.cockpit();
      await this.tippen('Ver- und Entsorgung');
      this.telefon.fuellen({ 'Was?': 'Treibstoff' });
      this.telefon.fuellen({
        Tank: `Tank ${motor.name}`,
        Menge: zahl(this.welt.volltanken(motor)),
        'Ja, voll': true,
      });
      await this.telefon.tippen('Speichern');
    }
  }

  private async abschliessen(): Promise<void> {
    await this.cockpit();
    await this.tippen('Tagesabschluss');
    await this.telefon.tippen('Speichern');
  }

  private async cockpit(): Promise<void> {
    await this.telefon.oeffnen(`#/aktivitaet/${this.reiseId}`);
    if (this.telefon.zeigt('Cockpit öffnen (Vollbild)')) {
      await this.telefon.tippen('Cockpit öffnen (Vollbild)');
    }
    await this.welt.stehen(1);
  }

  /** Sleeps until so many hours of the next day. */
  private async morgen(stunden: number): Promise<void> {
    await this.welt.stehen(((stunden + 24 - stunde(this.welt.jetzt)) % 24) * 60);
  }

  private tut(gewohnheit: Gewohnheit): boolean {
    const wurf = this.w.zahl(3) === 0;
    return wurf && !this.ohne.includes(gewohnheit);
  }

  private async tippen(text: string): Promise<void> {
    this.schreiben(`„${text}“`);
    await this.telefon.tippen(text);
  }

  /** What happens in one minute stands in one line. */
  private schreiben(tat: string): void {
    const { jetzt, heute } = this.welt;
    const wann = `${datum(heute).slice(0, 6)} ${uhrzeit(jetzt)}`;
    const letzte = this.tagebuch.at(-1) ?? '';
    if (letzte.startsWith(wann)) this.tagebuch.splice(-1, 1, `${letzte}, ${tat}`);
    else this.tagebuch.push(`${wann} ${tat}`);
  }
}

function zahl(wert: number): string {
  return mitKomma(runden(wert, 1));
}

function stunde(ms: number): number {
  const zeit = new Date(ms);
  return zeit.getHours() + zeit.getMinutes() / 60;
}
