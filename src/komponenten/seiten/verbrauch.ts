/*
 * Keeps the unit that consumption is shown in first, and offers the setting for it.
 * `verbrauchEinheitLesen` fills the shared value from the store, the averages and the choice field
 * read it while drawing, and a successful change replaces it, so pages drawn afterwards follow the
 * new unit.
 */
import { wahlGescheitert } from '../../kern/seiten/ablauf/zyklus.ts';
import { absatz, block } from '../../kern/seiten/bloecke.ts';
import { einstellungenSeite } from '../../kern/seiten/einstellungenSeite.ts';
import { auswahlFeld } from '../../kern/seiten/felder/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Verbrauch from '../regeln/verbrauch/index.ts';

/** The unit that comes first; read before every page, so that all its lines are drawn with one. */
export let verbrauchEinheitAnzeige: Verbrauch.Einheit = 'auto';

export async function verbrauchEinheitLesen(): Promise<void> {
  try {
    verbrauchEinheitAnzeige = await daten().verbrauchEinheit();
  } catch {
    // A failed read falls back to 'auto' and does not reject, so a page can still be drawn.
    verbrauchEinheitAnzeige = 'auto';
  }
}

/** The averages of an activity; nothing while none of its refuellings has a consumption. */
export function durchschnittBlock(liste: readonly Verbrauch.Stoffverbrauch[]): HTMLElement | null {
  // One substance can give several lines or none, and all of them end up in one flat list.
  const zeilen = liste.flatMap((d) =>
    Verbrauch.durchschnittZeilen(d, verbrauchEinheitAnzeige, d.stoff),
  );
  return zeilen.length > 0 ? block('Verbrauch', ...zeilen.map((zeile) => absatz(zeile))) : null;
}

export function seiteEinstellungenVerbrauch(): void {
  const anzeige = '#/einstellungen/anzeige';
  einstellungenSeite('Verbrauchseinheit', [['Anzeige', anzeige]], anzeige, verbrauchEinheitBlock());
}

export function verbrauchEinheitBlock(): HTMLElement {
  const erklaerung = h('p', {
    id: 'verbrauch-erklaerung',
    class: 'hilfe',
    text: 'Die App rechnet den Verbrauch in allen Einheiten, die sich rechnen lassen: je Betriebsstunde, je Kilometer, je Seemeile und je Tag. Hier wählst du, welche Einheit vorn steht. Was fehlt (zum Beispiel kein Kilometerstand), wird nicht gerechnet und nicht geraten.',
  });
  const status = h('p', { role: 'status' });
  const { eingabe, feld } = auswahlFeld(
    'verbrauch-einheit',
    'Einheit vorn',
    Verbrauch.EINHEITEN,
    verbrauchEinheitAnzeige,
  );
  eingabe.setAttribute('aria-describedby', erklaerung.id);
  eingabe.addEventListener('change', () => speichern().catch(wahlGescheitert));
  return block('Verbrauch', erklaerung, feld, status);

  async function speichern(): Promise<void> {
    // Cleared first, so that saving twice in a row changes the text each time and the status is
    // announced again.
    status.textContent = '';
    const ergebnis = await daten().verbrauchEinheitSetzen(eingabe.value);
    // Takes over the unit from the answer, not from the field. If saving is refused, the old unit
    // stays in force while the field still shows the new choice.
    if (ergebnis.ok) verbrauchEinheitAnzeige = ergebnis.einheit;
    status.textContent = ergebnis.ok
      ? 'Gespeichert.'
      : (ergebnis.fehler['allgemein'] ?? 'Das ging nicht.');
  }
}
