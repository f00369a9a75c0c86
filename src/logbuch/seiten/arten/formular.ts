import { zuordnungBaumTeile } from '../../../aktivitaeten/seiten/zuordnungBaum.ts';
import { listeLesen } from '../../../fahrzeuge/regeln/status/index.ts';
import { absage } from '../../../kern/regeln/ergebnis.ts';
import { alsListe, alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { einfachFormular, KEINE_AENDERUNG } from '../../../kern/seiten/formular/index.ts';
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
  if (id && !art) return nichtGefunden('Art nicht gefunden');
  const bisher = art?.aktuell.werte;
  const titel = art ? 'Art ändern' : 'Eigene Art anlegen';
  const start = startwerte(bisher);
  const baum = zuordnungBaumTeile(start);
  const gruppen = artGruppen(bisher?.bezeichnung ?? null, baum.optionen);
  let gewarnt: unknown;
  einfachFormular({
    titel,
    krumen: krumen([...KR_STAMM, [ARTEN_TITEL, LISTE], [titel]]),
    zurueck: LISTE,
    werte: start,
    gruppen: () => gruppen,
    neuzeichnenBei: ['gilt', 'vorlage'],
    nachAenderung(key, zustand, wert) {
      baum.nachAenderung(key, zustand, wert);
      const vorlage = key === 'vorlage' && Baukasten.vorlage(zustand.werte['vorlage']);
      if (vorlage) Object.assign(zustand.werte, Baukasten.zusammenstellung({ ...vorlage }));
    },
    async speichern(werte: Rohwerte) {
      const folge = folgeDerUmbenennung(bisher?.bezeichnung, werte['bezeichnung']);
      if (folge && gewarnt !== werte['bezeichnung']) {
        gewarnt = werte['bezeichnung'];
        return absage({ bezeichnung: folge });
      }
      const zuordnung = zuordnungAusAuswahl(alsListe(werte['gilt']), bisher?.zuordnung);
      return art
        ? daten().ereignisartAendern(art.objekt.id, { ...werte, zuordnung }, art.aktuell)
        : daten().ereignisartAnlegen({ ...werte, zuordnung });
    },
    meldung(ergebnis) {
      if (!('geaendert' in ergebnis)) return 'Art angelegt.';
      return ergebnis.geaendert ? 'Gespeichert.' : KEINE_AENDERUNG;
    },
    danach: () => LISTE,
  });
}

/** Whoever still wants the new name saves once more. */
function folgeDerUmbenennung(bisher: unknown, neu: unknown): string | null {
  const folge = heisst(neu, alsText(bisher)) ? null : haengtAmNamen(bisher);
  return (
    folge &&
    `Am Namen „${bisher}“ hängt in der ganzen App: ${folge}. Mit einem anderen Namen gilt das nicht mehr, auch nicht für alle früheren Einträge. Besser ist eine eigene Art. Willst du den Namen trotzdem ändern, speichere noch einmal.`
  );
}

/** The form shows what an older action stands for and never sends the action, so that it stays. */
function startwerte(werte?: EreignisartWerte): Record<string, unknown> {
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
