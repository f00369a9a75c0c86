// Anna's purse: the kitty of the trip, and what she buys from it.
import { geldtext } from './lesen.ts';
import type { Nutzer } from './nutzer.ts';

/** What she takes along, and what she has paid for it in euros. */
const REISEGELD = [
  { waehrung: 'EUR', name: 'Euro', betrag: 300, euro: 300 },
  { waehrung: 'CHF', name: 'Schweizer', betrag: 150, euro: 160 },
] as const;

/**
 * The order of the list matters: euros come first and open the first kitty, and francs are then
 * added through the button for a further one.
 */
export async function kasseAnlegen(n: Nutzer): Promise<void> {
  for (const { waehrung, name, betrag, euro } of REISEGELD) {
    await n.reiseseite();
    await n.telefon.tippen('Reisekasse öffnen');
    await n.telefon.tippen(waehrung === 'EUR' ? 'Kasse anlegen' : 'Weitere Kasse');
    n.telefon.fuellen({ Währung: name, Anfangsbestand: String(betrag) });
    // Francs need their price in euros. 160 euros for 150 francs makes a rate of about 1.0667,
    // which the purse uses for each later cash payment.
    if (waehrung !== 'EUR') n.telefon.fuellen({ 'Dafür bezahlt': String(euro) });
    await n.telefon.tippen('Speichern');
    n.welt.boerse.einstecken(waehrung, betrag, euro);
  }
}

export async function einkaufen(n: Nutzer): Promise<void> {
  // Whole cents: a draw of 250 makes 3.50.
  const betrag = (100 + n.w.zahl(1500)) / 100;
  const inFranken = n.tut('bezahlt in Franken');
  const feld = inFranken ? 'Betrag in CHF' : 'Betrag';
  // The list of expenses grows with each payment, fuel included, so the number tells one purchase
  // from another. The correction finds its entry by this name.
  const was = `Einkauf ${n.welt.boerse.ausgaben.length}`;
  const falsch = n.tut('vertippt sich beim Einkauf');
  await n.reiseseite();
  await n.telefon.tippen('Ausgabe eintragen');
  n.telefon.fuellen({ Wofür: was, 'Bezahlt mit': 'Bar' });
  if (inFranken) n.telefon.fuellen({ Währung: 'Schweizer' });
  n.telefon.fuellen({ [feld]: geldtext(falsch ? betrag * 10 : betrag) });
  await n.telefon.tippen('Speichern');
  // The purse is charged what was really paid, even when ten times as much was typed. Until the
  // correction has run, the pages and the purse therefore disagree.
  n.welt.boerse.barZahlen(inFranken ? 'CHF' : 'EUR', betrag, 'Reise');
  if (!falsch) return;
  n.zuBerichtigen.push(async () => {
    await n.reiseseite();
    await n.telefon.tippen('Reisekasse öffnen');
    await n.tippen(was);
    await n.telefon.tippen('Korrigieren');
    n.telefon.fuellen({ [feld]: geldtext(betrag) });
    await n.telefon.tippen('Speichern');
  });
}
