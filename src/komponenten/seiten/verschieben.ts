/*
 * Shows the form that hangs a component under another parent or directly on its vehicle. The
 * loaded component supplies the title, the crumbs and the starting values, and zieleFuer works out
 * the places on offer. On saving, the choice goes to komponenteVerschieben, and both the way back
 * and the way on lead to the component's own address.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { ART_FELD } from '../regeln/komponenten/index.ts';
import { zieleFuer } from '../regeln/verschieben.ts';
import { komponentenAdresse, krumenUnter } from './krumen.ts';

export async function seiteKomponentenVerschieben(id: string): Promise<void> {
  const c = await daten().komponenteLaden(id);
  if (!c) return nichtGefunden('Komponente nicht gefunden');
  const platz: Feld = {
    key: 'parentId',
    label: 'Neuer Platz',
    typ: 'auswahl',
    hilfe:
      'Verschoben wird die Komponente mit allen Teilen darunter. Fristen, Zähler, Kosten, Dokumente und Vorgänge bleiben dran.',
    leerText: `Direkt am Fahrzeug „${nameVon({ aktuell: c.fahrzeugAktuell })}“ (wird Hauptkomponente)`,
    optionen: zieleFuer(id, c.alle).map((ziel) => ({ wert: ziel.id, label: `Unter: ${ziel.weg}` })),
  };
  einfachFormular({
    titel: 'Verschieben',
    ueberschrift: `${nameVon(c)} verschieben`,
    krumen: krumen(krumenUnter(c, 'Verschieben')),
    zurueck: komponentenAdresse(id),
    werte: { parentId: c.komponente.parentId ?? '', art: c.komponente.art ?? 'sonstiges' },
    // The kind is asked for only while no parent is chosen, because the component then becomes a
    // main component. Picking a parent redraws the form through neuzeichnenBei and takes the field
    // away.
    gruppen: ({ werte }) => [{ felder: werte['parentId'] ? [platz] : [platz, ART_FELD] }],
    neuzeichnenBei: ['parentId'],
    speichernText: 'Verschieben',
    speichern: async ({ parentId, art }) => {
      // The empty choice arrives as '' and becomes null, the value for a place directly on the
      // vehicle.
      const ziel = { parentId: alsText(parentId) || null, art: alsText(art) };
      const ergebnis = await daten().komponenteVerschieben(id, ziel);
      // A refusal may be about a value that this form has no field for.
      return ergebnis.ok
        ? ergebnis
        : absage({ allgemein: Object.values(ergebnis.fehler)[0] ?? '' });
    },
    meldung: ({ geaendert }) =>
      geaendert ? 'Verschoben. Der Verlauf hält fest, von wo nach wo.' : KEINE_AENDERUNG,
    danach: () => komponentenAdresse(id),
  });
}
