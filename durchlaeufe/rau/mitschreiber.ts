import type { Schreibeintrag } from '../../src/kern/daten/speicher/index.ts';
import type { Satz } from '../../src/kern/regeln/saetze.ts';
import { istTafel } from '../../src/kern/regeln/werte.ts';
import * as Abgleich from '../../src/konto/regeln/abgleich.ts';
import { LaunischerSpeicher } from './speicher.ts';

export type Tafel = Readonly<Record<string, unknown>>;

/** Remembers which entries the user of this device has made. */
export class Mitschreiber extends LaunischerSpeicher {
  readonly eigene = new Map<string, Satz>();
  /** The names of the values that an entry only repeats from the one before it. */
  readonly geerbte = new Map<string, readonly string[]>();

  override async mehrereSpeichern(eintraege: readonly Schreibeintrag[]): Promise<void> {
    await super.mehrereSpeichern(eintraege);
    for (const { tabelle, objekt } of eintraege) {
      // What lays several entries together is written anew when one of them is opened.
      if ('vereint' in objekt) continue;
      // Of another device, which alone has its private values: this one only gives it another number.
      if ('unversiegelt' in objekt) continue;
      // A day that nobody has typed follows from the plan, which another device may know otherwise.
      if (objekt.id.startsWith('vl-tg-')) continue;
      // A run ends once, though two devices have stopped the engine.
      if (objekt.id.startsWith('vl-ev-stopp-')) continue;
      if (tabelle in Abgleich.NUMMERN_TABELLEN && Abgleich.dazu(tabelle, objekt)) {
        const key = Abgleich.schluessel(tabelle, objekt.id);
        this.eigene.set(key, structuredClone(objekt));
        const vorher = await this.holen(tabelle, String(Reflect.get(objekt, 'korrekturZu')));
        const [werte, vorige] = [werteVon(objekt), werteVon(vorher)];
        const geerbte = Object.keys(werte).filter(
          (name) => gleich(werte[name], vorige[name]) || istUngesehen(tabelle, objekt, name),
        );
        this.geerbte.set(key, geerbte);
      }
    }
  }
}

/** Its user could not see it: till the entry before it is there and open, it is filled in from another one. */
function istUngesehen(tabelle: string, eintrag: Satz, name: string): boolean {
  const luecke = Abgleich.lueckeVon(eintrag);
  const einzeln = { ...eintrag, werte: { [name]: werteVon(eintrag)[name] } };
  return Boolean(luecke && !luecke.eigene.includes(name)) && Abgleich.hatPrivates(tabelle, einzeln);
}

export function werteVon(satz: unknown): Tafel {
  const werte = istTafel(satz) ? satz['werte'] : null;
  return istTafel(werte) ? werte : {};
}

export function gleich(a: unknown, b: unknown): boolean {
  return Abgleich.kanonisch(a) === Abgleich.kanonisch(b);
}
