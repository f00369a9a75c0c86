/*
 * Lists the kinds of events with their assignment and flow, and offers to take over suggestions
 * that are not there yet. The names already present decide both offers; the page frame comes from
 * `artenSeite`, and the store does the taking over.
 */
import { artenSeite } from '../../../aktivitaeten/seiten/artenSeite.ts';
import { ausgeblendetChip, zeile } from '../../../kern/seiten/bloecke.ts';
import { tuMeldung } from '../../../kern/seiten/tuMeldung.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';
import type { Ereignisart } from '../../regeln/saetze.ts';

export const ARTEN_TITEL = 'Arten von Ereignissen';

export async function seiteEreignisarten(): Promise<void> {
  const arten = await daten().ereignisartenListe();
  const vorhanden = arten.map(({ aktuell }) => aktuell.werte.bezeichnung);
  // Compares through `heisst` rather than by plain equality, so the same rule for equal names
  // applies here as in the form of a kind.
  const fehlt = (name: string) => !Logbuch.heisst(name, ...vorhanden);
  // Serves the count on the page and the list in the message. It is fixed when the page is drawn,
  // whereas the number in the message comes from the result of taking over.
  const weitere = Logbuch.ZUSATZ_VORSCHLAEGE.map((art) => art.bezeichnung).filter(fehlt);
  artenSeite({
    titel: ARTEN_TITEL,
    einleitung:
      'Die Liste ist offen. Bei jeder Art legst du fest, für welche Fahrzeugarten sie gilt, damit Logbuch und Cockpit nur zeigen, was zum Fahrzeug passt. Übernimm die Vorschläge oder lege eigene Arten an.',
    zeilen: arten.map(artZeile),
    neu: '#/ereignisart/neu',
    vorschlaege: {
      anzahl: Logbuch.VORSCHLAEGE_EREIGNISARTEN.filter(fehlt).length,
      uebernehmen: () => daten().ereignisartenAusVorschlaegen(),
    },
    fuerFahrzeugarten: {
      anzahl: weitere.length,
      beispiel:
        ' Zum Beispiel Anlegen, Anker werfen, Segel setzen. Die Zuordnung änderst du danach jederzeit.',
      uebernehmen: () =>
        tuMeldung(
          daten().ereignisartenVorauswahlUebernehmen(),
          ({ anzahl }) => `${anzahl} Arten mit Zuordnung übernommen: ${weitere.join(', ')}.`,
        ),
    },
  });
}

/**
 * An empty flow text makes the whole second part empty, so the separating dot goes with it and the
 * line ends after the assignment.
 */
function artZeile({ objekt, aktuell: { werte } }: Ereignisart): HTMLElement {
  const ablauf = Baukasten.ablaufText(Baukasten.zusammenstellung(werte));
  return zeile({
    href: `#/ereignisart/${enc(objekt.id)}/aendern`,
    titel: werte.bezeichnung,
    angaben: [`Gilt für: ${Logbuch.zuordnungText(werte.zuordnung)}${ablauf && ` · ${ablauf}`}`],
    rechts: ausgeblendetChip({ aktuell: { werte } }),
  });
}
