// Anna at the filling station, and before the meters.
import { runden } from '../../../src/kern/regeln/zahl.ts';
import { geldtext, zahltext } from './lesen.ts';
import type { Nutzer } from './nutzer.ts';

/**
 * Euros for one litre: 50 litres cost 90.
 */
const LITERPREIS = 1.8;

export async function tanken(n: Nutzer): Promise<void> {
  const schalter = n.fahrzeug.zaehlt === 'Schalter';
  // Where engines are switched by hand, no meter is read here, and neither habit is drawn.
  // Otherwise both are drawn, and not reading at all outweighs reading afterwards.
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
      // Without a callback the tank is filled all the same, but nothing is entered or paid.
      await eintragen?.(tank, liter);
      // Keeps the true litres and engine hours, whatever was typed. The time is taken after the
      // entry.
      anhaengen(n.fuellungen, tank, { ...n.stelle, liter, stunden });
    }
  }
}

/** What was mistyped or forgotten is noticed later. */
async function eintragen(n: Nutzer, tank: string, liter: number): Promise<void> {
  const euro = runden(liter * LITERPREIS, 2);
  // Paid at once and in full, even if the entry is forgotten or mistyped.
  n.welt.boerse.zahlen(euro, 'Fahrzeug');
  if (n.tut('vergisst, das Tanken einzutragen')) {
    // Taken now, because the correction runs later, when the clock of `welt` has moved on.
    const [datum, zeit] = [n.welt.heute, n.zeit];
    n.zuBerichtigen.push(async () => {
      await nachtragen(n, datum, zeit);
      await beantworten(n, tank, liter, euro);
    });
    return;
  }
  await n.cockpit();
  await n.tippen('Ver- und Entsorgung');
  // The tap has led to the page of the new event, whose address ends in its id. It is read before
  // saving can lead elsewhere, as the correction needs it.
  const ereignis = location.hash.split('/').at(-1);
  const falsch = n.tut('vertippt sich beim Tanken');
  // A slip of the decimal point: 45 litres are typed as 4.5. The amount of money is right, so the
  // correction changes the quantity alone.
  await beantworten(n, tank, falsch ? liter / 10 : liter, euro);
  if (!falsch) return;
  n.zuBerichtigen.push(async () => {
    await n.telefon.oeffnen(`#/ereignis/${ereignis}`);
    await n.tippen('Tankvorgang ändern');
    n.telefon.fuellen({ Menge: zahltext(liter) });
    await n.telefon.tippen('Speichern');
  });
}

/**
 * Expects the questions to be open, either straight from the cockpit or through `nachtragen`.
 */
async function beantworten(n: Nutzer, tank: string, liter: number, euro: number): Promise<void> {
  n.telefon.fuellen({ 'Was?': 'Treibstoff' });
  n.telefon.fuellen({ Tank: tank, Menge: zahltext(liter) });
  n.telefon.fuellen({ Betrag: geldtext(euro), 'Ja, voll': true });
  await n.telefon.tippen('Speichern');
}

/** Leads to the questions that nobody has answered yet. */
async function nachtragen(n: Nutzer, datum: string, zeit: string): Promise<void> {
  const tage = await n.telefon.tuer.abschnittStaende(n.akte.reiseId);
  // The day is found by the date of the filling, not by the day on which it is remembered.
  const tag = tage.find(({ aktuell }) => aktuell.werte.datum === datum);
  await n.telefon.oeffnen(`#/tagesabschnitt/${tag?.objekt.id}`);
  await n.tippen('Nachtragen');
  n.telefon.fuellen({ Art: 'Ver- und Entsorgung', Uhrzeit: zeit });
  await n.telefon.tippen('Speichern');
  await n.telefon.tippen('Fragen beantworten');
}

/** Types what the meters say. */
export async function ablesen(n: Nutzer): Promise<void> {
  // All meters are read before the first page opens, so the values do not change while they are
  // being typed.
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
    // The mistyped 100 is not recorded, as the right value has replaced it by now.
    anhaengen(n.ablesungen, name, { ...n.stelle, stand });
  }
  await n.cockpit();
}

/** The way that the satellites have measured goes on top of the odometer. */
export async function streckeUebernehmen(n: Nutzer): Promise<void> {
  await n.cockpit();
  // Without the button nothing is taken over, and no reading is recorded.
  if (!n.telefon.zeigt('GPS-Strecke übernehmen')) return;
  await n.tippen('GPS-Strecke übernehmen');
  const [name, stand] = staende(n)[0] ?? ['', 0];
  anhaengen(n.ablesungen, name, { ...n.stelle, stand, gemessen: true });
}

/**
 * Works on the first meter in the list. With two engines that is the one named first, such as
 * `Backbord`.
 */
export async function oelWechseln(n: Nutzer): Promise<void> {
  const [name, stand] = staende(n)[0] ?? ['', 0];
  await n.fahrzeugseite();
  await n.telefon.tippen('Ölwechsel');
  await n.telefon.tippen('Erledigt eintragen');
  n.telefon.fuellen({ 'Zählerstand dabei': zahltext(stand) });
  await n.telefon.tippen('Speichern');
  // The same rounded value that was typed, so the next interval counts from what the application
  // knows.
  n.oelwechselBei = stand;
  anhaengen(n.ablesungen, name, { ...n.stelle, stand: n.oelwechselBei });
}

/** What the new meters are entered with. */
export function ersteAblesung(n: Nutzer): void {
  for (const [name, stand] of staende(n)) anhaengen(n.ablesungen, name, { ...n.stelle, stand });
  n.oelwechselBei = staende(n)[0]?.[1] ?? 0;
}

/**
 * Starts a list at the first entry and otherwise stores a longer copy, so a list fetched earlier
 * does not grow.
 */
function anhaengen<T>(listen: Map<string, T[]>, name: string, neues: T): void {
  listen.set(name, [...(listen.get(name) ?? []), neues]);
}

/** The meters as the page of the vehicle calls them, with what they say. */
export function staende({ welt, fahrzeug }: Nutzer): (readonly [string, number])[] {
  if (fahrzeug.zaehlt === 'Tacho') return [['Kilometerstand', runden(welt.km, 1)]];
  return welt.motoren.map(({ name, stunden }) => {
    return [`Betriebsstunden an: ${name}`, runden(stunden, 2)];
  });
}
