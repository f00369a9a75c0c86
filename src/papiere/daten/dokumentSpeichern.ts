/*
 * Checks and writes documents, as a section of methods that the declaration merge adds to `Daten`.
 * A new document has its raw values checked first; then, in one turn of the reference queue, its
 * place of filing is checked and its records go out in a single write. A change goes another way:
 * it loads the current state, checks the raw values against the stored source and leaves the
 * comparison and the writing to `gepruefteAenderung`.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { neuerVerlaufEintrag, type VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { dateisatz, dateiwerte } from '../regeln/datei.ts';
import type { Ablageort } from '../regeln/dokument.ts';
import { felder } from '../regeln/dokumente.ts';
import { pruefeDokument, pruefeNeuesDokument } from '../regeln/dokumentpruefung.ts';

/** Files documents and changes what is said about them. */
const dokumentSpeichernDaten = abschnitt({
  pruefenDokument(roh: Rohwerte, quelle: unknown): Pruefung {
    return pruefeDokument(roh, quelle, this.jahrVon());
  },

  /** Writes the document and its file together, or neither. */
  async dokumentAnlegen(
    fahrzeugId: string,
    komponenteId: string | null,
    roh: Rohwerte,
    vorgangId: string | null = null,
    kostenId: string | null = null,
  ): Promise<Ergebnis<{ id: string }>> {
    // Comes before the queue, so that refused input does not hold up other writers.
    const { ok, werte, fehler, datei } = pruefeNeuesDokument(roh, this.jahrVon());
    if (!ok) return absage(fehler);
    // Check and write share one turn. Otherwise another task under this key could remove the case
    // or cost item between the two, and the document would point at nothing.
    return nacheinander(VERWEISSCHLANGE, async () => {
      const ablage = await ablagePruefen(this, { fahrzeugId, komponenteId, vorgangId, kostenId });
      if (!ablage.ok) return ablage;

      const id = neueId('do');
      const erstelltAm = this.jetzt();
      const satz = datei && dateisatz(datei, erstelltAm);
      // The values of the file are spread last and win over fields of the same name in `werte`.
      const mitDatei = { ...werte, ...dateiwerte(satz) };
      const saetze: Schreibeintrag[] = [
        { tabelle: 'dokumente', objekt: { id, ...ablage.ort, erstelltAm } },
        {
          tabelle: 'verlaeufe',
          objekt: neuerVerlaufEintrag('dokument', id, 1, mitDatei, null, erstelltAm),
        },
      ];
      // The file gets an id of its own and points back through `dokumentId`, by which `dateiHolen`
      // finds it. A link adds no such record.
      if (satz)
        saetze.push({ tabelle: 'dateien', objekt: { id: neueId('da'), dokumentId: id, ...satz } });
      const rat = 'Gib Platz frei oder wähle eine kleinere Datei.';
      // An answer from `speichernWennPlatz` is a refusal and is passed on; without one the records
      // are written. Failures other than lack of room reject.
      return (await this.speichernWennPlatz(saetze, rat)) ?? { ok: true, id };
    });
  },

  async dokumentAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    // Checked before anything is loaded, so a copy from a lender is refused whatever the input
    // holds.
    const gesperrt = await this.leihSperre('dokumente', id);
    if (gesperrt) return absage(gesperrt);
    return this.dokumentAendernEigen(id, roh, gezeigt);
  },

  // The same change without the loan lock, so a caller must have settled that question itself.
  async dokumentAendernEigen(
    id: string,
    roh: Rohwerte,
    gezeigt?: VerlaufEintrag,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const geladen = await this.dokumentLaden(id);
    if (!geladen) return absage({ allgemein: 'Dieses Dokument wurde nicht gefunden.' });
    // The source comes from the stored values and not from `roh`: a form that says `link` cannot
    // turn a filed PDF into a link.
    const { quelle } = geladen.aktuell.werte;
    const pruefung = this.pruefenDokument(roh, quelle);
    // `gezeigt` is the state that the form showed. Without it the current state is the base of the
    // comparison.
    return this.gepruefteAenderung(gezeigt ?? geladen.aktuell, pruefung, felder(quelle));
  },
});

type DokumentSpeichernDaten = typeof dokumentSpeichernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends DokumentSpeichernDaten {}
}

/** Everything named must belong to the vehicle. A case brings its own component. */
async function ablagePruefen(
  tuer: Daten,
  wunsch: Ablageort,
): Promise<Ergebnis<{ ort: Ablageort }>> {
  const { fahrzeugId, vorgangId, kostenId } = wunsch;
  const [vorgang, posten] = await Promise.all([
    vorgangId ? tuer.speicher.holen('vorgaenge', vorgangId) : null,
    kostenId ? tuer.speicher.holen('kosten', kostenId) : null,
  ]);
  // An unknown id is caught here too: `posten` is then empty, its `fahrzeugId` is undefined and
  // differs from the vehicle's. The cost item is checked before the case, so its message wins when
  // both are wrong.
  if (kostenId && (posten?.fahrzeugId !== fahrzeugId || posten.datenraumId !== tuer.datenraumId)) {
    return absage({ allgemein: 'Dieser Posten wurde nicht gefunden.' });
  }
  if (vorgangId && vorgang?.fahrzeugId !== fahrzeugId) {
    return absage({ allgemein: 'Dieser Vorgang wurde nicht gefunden.' });
  }
  // With a case, its component replaces the wished one, even if the case has none: wish `heizung`
  // and a case without component give null.
  const komponenteId = (vorgang ?? wunsch).komponenteId || null;
  const fehlt = await tuer.pruefeObjekt(fahrzeugId, komponenteId, { kosten: Boolean(kostenId) });
  return fehlt ? absage(fehlt) : { ok: true, ort: { ...wunsch, komponenteId } };
}
