/*
 * Adds creating and changing deadlines to the shared data object, whose other methods are reached
 * through `this`. Creation checks the input, turns the choice of an own counter into a real
 * counter, and then stores deadline, first history entry and starting completion together. A
 * change compares three states, namely what is stored, what the form showed and what was typed,
 * and checks the merged result again before it is written. Refusals come back as results with
 * messages keyed by field.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander, VERWEISSCHLANGE } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import { neuerVerlaufEintrag, type VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { mitKomma } from '../../kern/regeln/zahl.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import { type Durchfuehrung, FRIST_NICHT_GEFUNDEN } from '../regeln/frist/frist.ts';
import { type Ausgang, ausgangsstand, pruefeFrist } from '../regeln/frist/pruefung.ts';
import { EIGENER_ZAEHLER, laufendesTeil, zaehlerIn } from '../regeln/frist/zaehler.ts';
import * as Fristen from '../regeln/fristen.ts';
import { TEXT_ZUKUNFT } from '../regeln/pruefung.ts';

const FREMDER_ZAEHLER = { zaehlerId: 'Dieser Zähler gehört nicht zu diesem Fahrzeug.' };

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

/** Creates and changes deadlines. */
const fristSpeichernDaten = abschnitt({
  // Starting values are checked along with the rest when `mitAusgang` is true. Creation asks for
  // that, while a change leaves them out because they belong to a completion.
  pruefenFrist(roh: Rohwerte | null | undefined, mitAusgang = false) {
    return pruefeFrist(roh, mitAusgang, this.heute());
  },

  /** Writes a first completion with it, so that every deadline can be computed from the start. */
  async fristAnlegen(
    fahrzeugId: string,
    komponenteId: string | null | undefined,
    roh?: Rohwerte | null,
  ): Promise<Ergebnis<{ id: string }>> {
    const { werte: angaben, fehler } = this.pruefenFrist(roh, true);
    // Date and reading of the start are split off here, so `werte`, which becomes the first
    // history entry, does not contain them. They go into the starting completion instead.
    const { zuletztAm, zuletztStand: _, ...werte } = angaben;
    const datum = zuletztAm ?? this.heute();
    // This message joins those already in `fehler`, so a wrong field and a future date are
    // reported together. Nothing has been written at this point.
    if (datum > this.heute()) fehler['zuletztAm'] = TEXT_ZUKUNFT;
    if (hatMeldung(fehler)) return absage(fehler);
    // The placeholder is exchanged for a real counter id and the method starts over, so the second
    // run checks the completed input and passes this branch by.
    if (werte.zaehlerId === EIGENER_ZAEHLER) {
      const zaehler = await this.fristzaehlerSichern(fahrzeugId, komponenteId, angaben);
      if (!zaehler.ok) return zaehler;
      // A typed reading wins. Otherwise a counter that was just begun gives 0, and one that
      // already had a reading gives null, which leaves the choice to `ausgangsstand`.
      const zuletztStand = angaben.zuletztStand ?? zaehler.beginn;
      const gewaehlt = { ...roh, zaehlerId: zaehler.id, zuletztStand };
      return this.fristAnlegen(fahrzeugId, komponenteId, gewaehlt);
    }
    // The lookups of vehicle, part and counter share one queued task with the write, so that other
    // work in this queue cannot come between check and write.
    return nacheinander(VERWEISSCHLANGE, async () => {
      const fehlt = await this.pruefeObjekt(fahrzeugId, komponenteId);
      if (fehlt) return absage(fehlt);
      const zaehler = zaehlerIn(await this.zaehlerListe(fahrzeugId), werte.zaehlerId);
      // A deadline without a counter is allowed. The refusal is for an id that is not among the
      // counters of this vehicle.
      if (werte.zaehlerId && !zaehler) return absage(FREMDER_ZAEHLER);
      const ausgang = ausgangsstand(angaben, zaehler);
      if (!ausgang.ok) return ausgang;

      const id = neueId('fr');
      const erstelltAm = this.jetzt();
      // The starting value is stored as a completion of its own kind. `datumAngegeben` keeps apart
      // a date that was typed and today's date that was filled in.
      const erste: Durchfuehrung = {
        id: neueId('du'),
        fristId: id,
        datum,
        zaehlerstand: ausgang.zaehlerstand,
        notiz: 'Ausgangswert bei Anlage der Frist',
        art: 'ausgangswert',
        datumAngegeben: Boolean(zuletztAm),
        quelle: 'hand',
        erstelltAm,
      };
      // All three rows go in one call, because a deadline needs its history entry for its values
      // and its completion to count from.
      await this.speicher.mehrereSpeichern([
        {
          tabelle: 'fristen',
          objekt: { id, fahrzeugId, komponenteId: komponenteId || null, erstelltAm },
        },
        {
          tabelle: 'verlaeufe',
          objekt: neuerVerlaufEintrag('frist', id, 1, werte, null, erstelltAm),
        },
        { tabelle: 'durchfuehrungen', objekt: erste },
      ]);
      return { ok: true, id };
    });
  },

  /**
   * The hour counter of the part that a deadline is for, or of the one above it that runs. A new one
   * begins with the reading that the deadline counts from, or at nought: its `beginn`.
   */
  async fristzaehlerSichern(
    fahrzeugId: string,
    komponenteId: string | null | undefined,
    { zuletztAm, zuletztStand }: Ausgang = {},
  ): Promise<Ergebnis<{ id: string; beginn: number | null }>> {
    const teil = laufendesTeil(await this.komponentenListe(fahrzeugId), komponenteId);
    if (!teil) return absage(FREMDER_ZAEHLER);
    const zaehler = await this.verbraucherZaehler(fahrzeugId, teil.komponente.id);
    if (!zaehler.ok) return zaehler;
    // A counter that already has a reading is left as it is, and null tells the caller that no
    // beginning was set.
    if (await this.neuesterStand(zaehler.id)) return { ...zaehler, beginn: null };
    const beginn = zuletztStand ?? 0;
    const ablesung = { wert: mitKomma(beginn), datum: zuletztAm };
    // The loose comparison catches null and undefined, so a typed 0 still counts as entered by
    // hand.
    const quelle = zuletztStand == null ? 'schalter' : 'hand';
    const stand = await this.zaehlerStandEintragen(zaehler.id, ablesung, quelle);
    return stand.ok ? { ...zaehler, beginn } : stand;
  },

  /** With `gezeigt`, the entry that a form started from, only what differs from it is changed. */
  async fristAendern(
    id: string,
    roh?: Rohwerte | null,
    gezeigt?: VerlaufEintrag,
  ): Promise<Geaendert> {
    const gesperrt = await this.leihSperre('fristen', id);
    if (gesperrt) return absage(gesperrt);
    return this.fristAendernEigen(id, roh, gezeigt);
  },

  // Does not ask whether the deadline is lent, so a caller must have settled that first. The
  // repeated run below comes back here and not to `fristAendern`.
  async fristAendernEigen(
    id: string,
    roh?: Rohwerte | null,
    gezeigt?: VerlaufEintrag,
  ): Promise<Geaendert> {
    const geladen = await this.fristLaden(id);
    if (!geladen) return absage(FRIST_NICHT_GEFUNDEN);
    const eingabe = this.pruefenFrist(roh);
    if (!eingabe.ok) return absage(eingabe.fehler);
    if (eingabe.werte.zaehlerId === EIGENER_ZAEHLER) {
      const { fahrzeugId, komponenteId } = geladen.frist;
      // No starting values are passed, so a counter without a reading begins at 0 here.
      const zaehler = await this.fristzaehlerSichern(fahrzeugId, komponenteId);
      if (!zaehler.ok) return zaehler;
      return this.fristAendernEigen(id, { ...roh, zaehlerId: zaehler.id }, gezeigt);
    }
    const bisher = geladen.aktuell.werte;
    // Without `gezeigt` the stored values serve as the basis too, and then every difference in the
    // input counts as a change of this call.
    const vorher = gezeigt?.werte ?? bisher;
    const gewollt = { ...vorher, ...eingabe.werte };
    const neu = aenderungenUeberlegen(bisher, vorher, gewollt, ZUSAMMEN.frist);
    // Two windows that each take away one limit must not leave a deadline without any.
    const { ok, werte, fehler } = this.pruefenFrist(neu);
    if (!ok) return absage(fehler);
    if (werte.zaehlerId && !zaehlerIn(geladen.zaehlerListe, werte.zaehlerId))
      return absage(FREMDER_ZAEHLER);
    // The checked values are laid over the merged ones, and keys that the check does not return
    // are kept from `neu`.
    return this.mitVerlaufAendern('frist', id, geladen, { ...neu, ...werte }, Fristen.felder());
  },
});

type FristSpeichernDaten = typeof fristSpeichernDaten;
/**
 * Makes the methods above known to the type of the data object. This is a declaration for the type
 * checker and adds nothing at run time.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends FristSpeichernDaten {}
}
