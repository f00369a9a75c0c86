import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  ausgeblendetChip,
  eintraege,
  hilfe,
  knopfreihe,
  leer,
  zeile,
} from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';
import type { Ereignisart } from '../../regeln/saetze.ts';
import { tuMeldung } from '../bausteine.ts';

export const ARTEN_TITEL = 'Arten von Ereignissen';

export async function seiteEreignisarten(): Promise<void> {
  const arten = await daten().ereignisartenListe();
  const vorhanden = arten.map(({ aktuell }) => aktuell.werte.bezeichnung);
  const fehlt = (name: string) => !Logbuch.heisst(name, ...vorhanden);
  seite(
    ARTEN_TITEL,
    [
      krumen([...KR_STAMM, [ARTEN_TITEL]]),
      h('h1', { text: ARTEN_TITEL }),
      absatz(
        'Die Liste ist offen. Bei jeder Art legst du fest, für welche Fahrzeugarten sie gilt, damit Logbuch und Cockpit nur zeigen, was zum Fahrzeug passt. Übernimm die Vorschläge oder lege eigene Arten an.',
      ),
      eintraege(arten.map(artZeile)) ?? leer('Noch keine Art.'),
      vorschlaege(Logbuch.VORSCHLAEGE_EREIGNISARTEN.filter(fehlt)),
      zusatzvorschlaege(Logbuch.ZUSATZ_VORSCHLAEGE.map((art) => art.bezeichnung).filter(fehlt)),
    ],
    leiste(
      verweis('Zurück', '#/stammdaten'),
      verweis('Eigene Art anlegen', '#/ereignisart/neu', 'knopf'),
    ),
  );
}

function artZeile({ objekt, aktuell: { werte } }: Ereignisart): HTMLElement {
  const ablauf = Baukasten.ablaufText(Baukasten.zusammenstellung(werte));
  return zeile({
    href: `#/ereignisart/${enc(objekt.id)}/aendern`,
    titel: werte.bezeichnung,
    angaben: [`Gilt für: ${Logbuch.zuordnungText(werte.zuordnung)}${ablauf && ` · ${ablauf}`}`],
    rechts: ausgeblendetChip({ aktuell: { werte } }),
  });
}

function vorschlaege(fehlende: readonly string[]): Kind {
  if (fehlende.length === 0) return null;
  const uebernehmen = () =>
    tuMeldung(
      daten().ereignisartenAusVorschlaegen(),
      ({ anzahl }) => `${anzahl} Arten übernommen.`,
    );
  const text = `Vorschläge übernehmen (${fehlende.length})`;
  return knopfreihe(aktionsknopf(text, 'knopf leise', uebernehmen));
}

function zusatzvorschlaege(fehlende: readonly string[]): Kind {
  if (fehlende.length === 0) return null;
  const uebernehmen = () =>
    tuMeldung(
      daten().ereignisartenVorauswahlUebernehmen(),
      ({ anzahl }) => `${anzahl} Arten mit Zuordnung übernommen: ${fehlende.join(', ')}.`,
    );
  const text = `Vorschläge für Fahrzeugarten übernehmen (${fehlende.length})`;
  return [
    knopfreihe(aktionsknopf(text, 'knopf leise', uebernehmen)),
    hilfe(
      ' Zum Beispiel Anlegen, Anker werfen, Segel setzen. Die Zuordnung änderst du danach jederzeit.',
    ),
  ];
}
