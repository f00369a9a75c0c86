// Anna at the filling station, and before the meters.
import { runden } from '../../../src/kern/regeln/zahl.ts';
import { geldtext, zahltext } from './lesen.ts';
import type { Nutzer } from './nutzer.ts';

const LITERPREIS = 1.8;

export async function tanken(n: Nutzer): Promise<void> {
  const schalter = n.fahrzeug.zaehlt === 'Schalter';
  const danach = !schalter && n.tut('liest den Zähler erst nach dem Tanken');
  const nie = schalter || n.tut('liest den Zähler nicht');
  if (!nie && !danach) await ablesen(n);
  await tanksFuellen(n, (tank, liter) => eintragen(n, tank, liter));
  if (!nie && danach) await ablesen(n);
}

/** All of them, to the brim. */
export async function tanksFuellen(
  n: Nutzer,
  eintragen?: (tank: string, liter: number) => Promise<void>,
): Promise<void> {
  for (const { tanks, stunden } of n.welt.motoren) {
    for (const tank of tanks) {
      const liter = n.welt.volltanken(tank);
      await eintragen?.(tank, liter);
      anhaengen(n.fuellungen, tank, { ...n.stelle, liter, stunden });
    }
  }
}

/** A mistyped amount is noticed later. */
async function eintragen(n: Nutzer, tank: string, liter: number): Promise<void> {
  const euro = runden(liter * LITERPREIS, 2);
  const falsch = n.tut('vertippt sich beim Tanken');
  await n.cockpit();
  await n.tippen('Ver- und Entsorgung');
  const ereignis = location.hash.split('/').at(-1);
  n.telefon.fuellen({ 'Was?': 'Treibstoff' });
  n.telefon.fuellen({ Tank: tank, Menge: zahltext(falsch ? liter / 10 : liter) });
  n.telefon.fuellen({ Betrag: geldtext(euro), 'Ja, voll': true });
  await n.telefon.tippen('Speichern');
  n.welt.boerse.zahlen(euro, 'Fahrzeug');
  if (!falsch) return;
  n.zuBerichtigen.push(async () => {
    await n.telefon.oeffnen(`#/ereignis/${ereignis}`);
    await n.tippen('Tankvorgang ändern');
    n.telefon.fuellen({ Menge: zahltext(liter) });
    await n.telefon.tippen('Speichern');
  });
}

/** Types what the meters say. */
export async function ablesen(n: Nutzer): Promise<void> {
  for (const [name, stand] of staende(n)) {
    await n.fahrzeugseite();
    await n.telefon.tippen(name);
    await n.telefon.tippen('Neuen Stand eintragen');
    if (n.tut('vertippt sich beim Zähler')) {
      // Lower than what was read last, so the page asks again.
      n.telefon.fuellen({ Zählerstand: '100' });
      await n.telefon.tippen('Speichern');
    }
    n.telefon.fuellen({ Zählerstand: zahltext(stand) });
    await n.telefon.tippen('Speichern');
    n.schreiben(`liest ${zahltext(stand)} ab`);
    anhaengen(n.ablesungen, name, { ...n.stelle, stand: runden(stand, 1) });
  }
  await n.cockpit();
}

/** What the new meters are entered with. */
export function ersteAblesung(n: Nutzer): void {
  for (const [name, stand] of staende(n)) anhaengen(n.ablesungen, name, { ...n.stelle, stand });
}

function anhaengen<T>(listen: Map<string, T[]>, name: string, neues: T): void {
  listen.set(name, [...(listen.get(name) ?? []), neues]);
}

/** The meters as the page of the vehicle calls them, with what they say. */
export function staende({ welt, fahrzeug }: Nutzer): (readonly [string, number])[] {
  if (fahrzeug.zaehlt === 'Tacho') return [['Kilometerstand', welt.km]];
  return welt.motoren.map(({ name, stunden }) => [`Betriebsstunden an: ${name}`, stunden]);
}
