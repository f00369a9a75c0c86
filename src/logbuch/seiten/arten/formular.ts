/*
 * Shows one form for creating a kind of event and for changing an existing one, and passes its
 * answers to the store. The start values seed the assignment tree and the form alike; afterwards
 * the tree and a chosen template write straight into the form's own values. A rename that would
 * cost the kind its built-in behaviour has to be confirmed, and drawing and saving ask the same
 * function whether that is so.
 */
import { zuordnungBaumTeile } from '../../../aktivitaeten/seiten/zuordnungBaum.ts';
import { listeLesen } from '../../../fahrzeuge/regeln/status/index.ts';
import { absage } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsListe, alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import {
  einfachFormular,
  type Feldgruppe,
  KEINE_AENDERUNG,
} from '../../../kern/seiten/formular/index.ts';
import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import { haengtAmNamen, heisst, zuordnungAusAuswahl } from '../../regeln/logbuch/index.ts';
import type { EreignisartWerte } from '../../regeln/saetze.ts';
import { artGruppen } from './felder.ts';
import { ARTEN_TITEL } from './liste.ts';

const LISTE = '#/ereignisarten';

/** Without an identifier the form creates a kind. */
export async function ereignisartFormular(id?: string): Promise<void> {
  const art = id ? await daten().ereignisartLaden(id) : null;
  // An identifier that finds nothing ends here, so from this line on a null `art` means creating.
  if (id && !art) return nichtGefunden('Art nicht gefunden');
  const bisher = art?.aktuell.werte;
  const titel = art ? 'Art ändern' : 'Eigene Art anlegen';
  const start = startwerte(bisher);
  const baum = zuordnungBaumTeile(start);
  const gruppen = artGruppen(bisher?.bezeichnung ?? null, baum.optionen);
  einfachFormular({
    titel,
    krumen: krumen([...KR_STAMM, [ARTEN_TITEL, LISTE], [titel]]),
    zurueck: LISTE,
    werte: start,
    // Built anew at each redraw, because the rename question depends on the name as typed at that
    // moment. That is why `bezeichnung` is among the fields that redraw.
    gruppen: ({ werte }) => [
      ...gruppen.slice(0, 1),
      ...umbenennenGruppe(bisher?.bezeichnung, werte['bezeichnung']),
      ...gruppen.slice(1),
    ],
    neuzeichnenBei: ['bezeichnung', 'gilt', 'vorlage'],
    nachAenderung(key, zustand, wert) {
      baum.nachAenderung(key, zustand, wert);
      // For other keys this is false. The template's composition overwrites the matching answers
      // in place, and the redraw for `vorlage` then shows them.
      const vorlage = key === 'vorlage' && Baukasten.vorlage(zustand.werte['vorlage']);
      if (vorlage) Object.assign(zustand.werte, Baukasten.zusammenstellung({ ...vorlage }));
    },
    async speichern(werte: Rohwerte) {
      // Worked out again from the values sent, so a confirmation is demanded exactly when the
      // question applies to the final name.
      const gefragt = umbenennenGruppe(bisher?.bezeichnung, werte['bezeichnung']).length > 0;
      if (gefragt && werte['umbenennen'] !== 'ja') {
        return absage({ umbenennen: 'Bitte bestätigen, oder den bisherigen Namen lassen.' });
      }
      // The tree's ticks are turned back into an assignment, with the former one at hand. It is
      // spread last below, so it replaces the `zuordnung` that came along from the start values.
      const zuordnung = zuordnungAusAuswahl(alsListe(werte['gilt']), bisher?.zuordnung);
      return art
        ? daten().ereignisartAendern(art.objekt.id, { ...werte, zuordnung }, art.aktuell)
        : daten().ereignisartAnlegen({ ...werte, zuordnung });
    },
    meldung(ergebnis) {
      // The result of creating has no `geaendert`, which is how the two cases are told apart.
      if (!('geaendert' in ergebnis)) return 'Art angelegt.';
      return ergebnis.geaendert ? 'Gespeichert.' : KEINE_AENDERUNG;
    },
    danach: () => LISTE,
  });
}

/** What hangs on the former name is gone with it, in all the years before too. */
function umbenennenGruppe(bisher: unknown, neu: unknown): Feldgruppe[] {
  // No question arises if the new name counts as the old one, if nothing hangs on the old one, or
  // if the name field is empty.
  const folge = heisst(neu, alsText(bisher)) ? null : haengtAmNamen(bisher);
  if (!folge || !alsText(neu)) return [];
  const frage: Feld = {
    key: 'umbenennen',
    label: `Am Namen „${bisher}“ hängt in der ganzen App: ${folge}. Trotzdem umbenennen?`,
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: [{ wert: 'ja', label: 'Ja, umbenennen' }],
    hilfe:
      'Mit einem anderen Namen gilt das nicht mehr, auch nicht für alle früheren Einträge. Besser ist eine eigene Art.',
  };
  return [{ felder: [frage] }];
}

/** The form shows what an older action stands for and never sends the action, so that it stays. */
function startwerte(werte?: EreignisartWerte): Record<string, unknown> {
  // The composition is spread last, so its keys win over those set above it.
  return {
    bezeichnung: werte?.bezeichnung ?? '',
    ausgeblendet: werte?.ausgeblendet ?? 'nein',
    zuordnung: werte?.zuordnung,
    giltImStatus: listeLesen(werte?.giltImStatus),
    danachStatus: werte?.danachStatus ?? '',
    checkliste: werte?.checkliste ?? '',
    vorlage: '',
    ...Baukasten.zusammenstellung(werte),
  };
}
