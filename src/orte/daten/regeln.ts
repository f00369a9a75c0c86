/*
 * Reads and writes the rules that hang on areas, for persons as well as for equipment. A rule
 * belongs to its area through its base record, while its content lies in a history of entries.
 * Rules entered by the user can be edited; those from a travel check can only be switched on and
 * off, each by its own method. Input passes through one shared check, and edits are merged with
 * what was stored since the form was opened.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../kern/regeln/pruefung.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import {
  type Geladen,
  type Objekt,
  type Stand,
  unterschiedeFelder,
  type VerlaufEintrag,
  verlaufInWorten,
} from '../../kern/regeln/verlauf.ts';
import { alsListe, type Rohwerte, textOderNull, type Werte } from '../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../kern/regeln/zusammen.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { namenAus } from '../regeln/namen.ts';
import * as Orte from '../regeln/orte/index.ts';
import { ORT_FEHLT, ORT_REGEL_OHNE_LAND, pruefeRegel } from '../regeln/pruefung.ts';
import { type Regel, standVon, UNBEKANNT } from '../regeln/saetze.ts';
import { REGEL_FELDER } from '../regeln/verlauf.ts';
import { inOrtsfolge, neueSaetze } from './schreiben.ts';

export interface Regeleintrag extends Stand<Regel> {
  /** The proof kinds of which one suffices. */
  readonly artNamen: string[];
  readonly fahrzeugArtNamen: string[];
}

export interface RegelGeladen extends Geladen<Regel, VerlaufEintrag> {
  /** The proof kinds of persons, and their names by identifier. */
  readonly arten: readonly Stand<Objekt>[];
  /**
   * Covers the same person kinds as `arten`.
   */
  readonly namen: Readonly<Record<string, string>>;
  /**
   * `ortId` is set when the area belongs to a single place, otherwise null.
   */
  readonly gebiet: { readonly id: string; readonly name: string; readonly ortId: string | null };
}

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

const REGEL_FEHLT = { allgemein: 'Diese Regel wurde nicht gefunden.' };
const NUR_ABSCHALTBAR = {
  allgemein: 'Eine Regel aus einem Reisecheck lässt sich nicht ändern. Du kannst sie abschalten.',
};

/** What an area asks of skipper and vehicle. Rules are switched off, never deleted. */
const regelnDaten = abschnitt({
  /** The rules of one area, or of all; switched-off ones and those of travel checks included. */
  async regelnListe(gebietId?: string | null): Promise<Regeleintrag[]> {
    const [regeln, arten] = await Promise.all([
      this.mitVerlaufListe<Regel>('regeln', 'regel'),
      this.nachweisartenListe(),
    ]);
    // The second argument is the text for identifiers that match no proof kind.
    const artName = namenAus(arten, 'unbekannte Art');
    // Without an area, null and an empty text included, the filter lets every rule through.
    return regeln
      .filter(({ objekt }) => !gebietId || objekt.gebietId === gebietId)
      .map((regel) => ({
        ...regel,
        artNamen: alsListe(regel.aktuell.werte['artIds']).map(artName),
        fahrzeugArtNamen: Orte.fahrzeugArtNamen(regel.aktuell.werte['fahrzeugArten']),
      }));
  },

  async regelLaden(id: string): Promise<RegelGeladen | null> {
    const [geladen, arten, gebiete] = await Promise.all([
      this.mitVerlaufLaden<Regel>('regeln', id, REGEL_FELDER),
      this.nachweisartenListe('person'),
      this.gebieteListe(),
    ]);
    if (!geladen) return null;
    const { gebietId } = geladen.objekt;
    // The area may be missing from the list; the result then shows the unknown text as its name
    // and null as its place.
    const gebiet = standVon(gebiete, gebietId);
    return {
      ...geladen,
      verlauf: verlaufInWorten(geladen.verlauf, {
        // An empty list becomes null rather than an empty text, so the history treats it as no
        // value.
        artIds: (ids) => alsListe(ids).map(namenAus(arten)).join(', ') || null,
        fahrzeugArten: (ids) => Orte.fahrzeugArtNamen(ids).join(', ') || null,
        bezug: (bezug) => (bezug ? Orte.bezugText({ bezug }) : null),
        // An entry without a kind reads as 'Befähigung', just like any value other than
        // 'ausruestung'.
        art: (art) => (art === 'ausruestung' ? 'Pflichtausrüstung' : 'Befähigung'),
      }),
      arten,
      namen: Object.fromEntries(arten.map((art) => [art.objekt.id, nameVon(art)])),
      gebiet: {
        id: gebietId,
        name: gebiet ? nameVon(gebiet) : UNBEKANNT,
        ortId: textOderNull(gebiet?.aktuell.werte['ortId']),
      },
    };
  },

  // The kinds are handed in, which keeps the check free of waiting; `geprueft` below fetches them
  // for the writing methods.
  pruefenRegel(roh: Rohwerte | null | undefined, personenArten: readonly string[]): Pruefung {
    return pruefeRegel(roh ?? {}, personenArten);
  },

  async regelAnlegen(gebietId: string, roh: Rohwerte): Promise<Ergebnis<{ id: string }>> {
    // The area goes into the rule's base record and is no part of the editable values, so it has
    // to exist beforehand.
    if (!(await this.speicher.holen('gebiete', gebietId))) {
      return absage({ allgemein: 'Dieses Gebiet wurde nicht gefunden.' });
    }
    const { ok, werte, fehler } = await geprueft(this, roh);
    if (!ok) return absage(fehler);
    return this.mitVerlaufAnlegen('regeln', 'regel', 'rg', werte, { gebietId });
  },

  /** With its first own rule a place gets an area of its own, the lowest of its chain. */
  async ortRegelAnlegen(
    ortId: string,
    roh: Rohwerte,
  ): Promise<Ergebnis<{ id: string; gebietId: string | null; gebietNeu: boolean }>> {
    return inOrtsfolge(async () => {
      const [orte, gebiete] = await Promise.all([this.orteListe(), this.gebieteListe()]);
      const ort = standVon(orte, ortId);
      if (!ort) return absage(ORT_FEHLT);
      // The country is found through the area of the place. A place whose area leads to no country
      // can therefore have no rules of its own yet.
      const land = Gebiete.landVon(Gebiete.pfad(gebiete, ort.aktuell.werte['gebietId']));
      if (!land) return absage({ allgemein: ORT_REGEL_OHNE_LAND });
      // Checked before any area is planned, so a refused rule leaves no empty area behind.
      const { ok, werte, fehler } = await geprueft(this, roh);
      if (!ok) return absage(fehler);
      const jetzt = this.jetzt();
      // The rule needs the area's identifier, so the area comes first. Both are then saved in one
      // write, which keeps a rule from pointing to an area that was not stored.
      const gebiet = this.ortGebietAbgleichen(gebiete, ortId, nameVon(ort), land.id, jetzt, true);
      const regel = neueSaetze(this, 'regel', werte, jetzt, { gebietId: gebiet.id });
      await this.speicher.mehrereSpeichern([...gebiet.speichern, ...regel.speichern]);
      // `gebietNeu` tells the caller whether this rule brought the area into being.
      return { ok: true, id: regel.id, gebietId: gebiet.id, gebietNeu: gebiet.neu };
    });
  },

  /** What came in since a form showed `gezeigt` stays, unless the user changed the same field. */
  async regelAendern(id: string, roh: Rohwerte, gezeigt?: VerlaufEintrag): Promise<Geaendert> {
    return inOrtsfolge(async () => {
      const regel = await this.mitVerlaufLaden('regeln', id);
      if (!regel) return absage(REGEL_FEHLT);
      // Refused before the input is checked; `reisecheckRegelSchalten` is the way for these.
      if (Orte.istReisecheckRegel(regel.aktuell.werte)) return absage(NUR_ABSCHALTBAR);
      const { ok, werte, fehler } = await geprueft(this, roh);
      if (!ok) return absage(fehler);
      // Both sides of the comparison are completed in the same way. Otherwise an old rule without
      // a kind would seem changed as soon as the form sent the kind that it had been shown with.
      const bisher = vervollstaendigt(regel.aktuell.werte);
      const gesehen = gezeigt ? vervollstaendigt(gezeigt.werte) : bisher;
      // Fields that the check does not return keep the value that the form showed, and so count as
      // untouched.
      const eingabe = { ...gesehen, ...werte };
      const neu = aenderungenUeberlegen(bisher, gesehen, eingabe, ZUSAMMEN.regel);
      // Ends here without a new entry when the merged values equal the completed current ones.
      if (unterschiedeFelder(REGEL_FELDER, bisher, neu).length === 0) {
        return { ok: true, id, geaendert: false };
      }
      return this.mitVerlaufAendern('regel', id, regel, neu, REGEL_FELDER);
    });
  },

  async reisecheckRegelSchalten(id: string, gilt: string): Promise<Geaendert> {
    return inOrtsfolge(async () => {
      const regel = await this.mitVerlaufLaden('regeln', id);
      // A rule entered by the user is answered like a missing one, so this method cannot touch it.
      if (!regel || !Orte.istReisecheckRegel(regel.aktuell.werte)) return absage(REGEL_FEHLT);
      // Only 'nein' switches the rule off; any other text switches it on. All other values are
      // carried over unchanged.
      const neu = { ...regel.aktuell.werte, gilt: gilt === 'nein' ? 'nein' : 'ja' };
      return this.mitVerlaufAendern('regel', id, regel, neu, REGEL_FELDER);
    });
  },

  /** The names that the user confirmed as the same as required items. */
  async zuordnungenDokument(): Promise<Orte.ZuordnungenDokument> {
    const eintraege = (await this.einstellungLesen('zuordnungen'))?.eintraege;
    // A missing or malformed setting yields the empty document instead of an error.
    if (!Array.isArray(eintraege)) return Orte.zuordnungenLeer();
    // Entries without a list of names are dropped, so callers can go through `namen` without
    // checking it.
    return { id: 'zuordnungen', eintraege: eintraege.filter((e) => Array.isArray(e?.namen)) };
  },
});

type RegelnDaten = typeof regelnDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RegelnDaten {}
}

/**
 * Fetches the current person kinds anew for each check.
 */
async function geprueft(tuer: Daten, roh: Rohwerte): Promise<Pruefung> {
  return tuer.pruefenRegel(roh, await tuer.personenArtIds());
}

/** A rule from before some of its values existed, as it reads today. */
function vervollstaendigt(werte: Werte): Werte {
  // The kind is derived, as old entries may lack it. A 'befaehigung' only gets that kind written
  // in; any other rule gets `menge` and `bezug` filled in and keeps its remaining values.
  const art = Orte.regelArt(werte);
  if (art === 'befaehigung') return { ...werte, art };
  return { ...werte, menge: Orte.menge(werte), bezug: Orte.bezugsgroesse(werte) };
}
