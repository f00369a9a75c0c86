/*
 * Records what became of an arrival: a visit with its place and costs, or only that the question
 * was skipped. Creating and skipping run inside `inOrtsfolge`, load their context there and hand
 * all records to a single `mehrereSpeichern`. Both build the visit record through `besuchSaetze`,
 * so both kinds carry the same basic fields and differ by `status`. Later changes, hiding
 * included, go through `besuchAendern`, which refuses a skipped arrival.
 */
import { IST_STORNIERT } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import type { Pruefung } from '../../../kern/regeln/pruefung.ts';
import type { VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsText, nurText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { KOSTENSCHLANGE, postenSaetze } from '../../../kosten/regeln/posten.ts';
import { alsPosten, besuchZeilen, zeilenMeldungen } from '../../regeln/besuch/kostenzeilen.ts';
import { ortWaehlen } from '../../regeln/besuch/ortswahl.ts';
import {
  auszug,
  geaenderterBesuch,
  istBesucht,
  LANDSTROM,
  pruefeBesuch,
} from '../../regeln/besuch/werte.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import type { Besuch } from '../../regeln/saetze.ts';
import { inOrtsfolge, neueSaetze, ortsaenderung } from '../schreiben.ts';
import type { Besuchsanlass, Besuchskontext } from './ankunft.ts';

export interface BesuchAngelegt {
  readonly id: string;
  readonly ortId: string;
  readonly kostenId: string | null;
  readonly kostenIds: string[];
  readonly geplant: Reiseorte.Planbezug | null;
  readonly neuerOrt: boolean;
}

type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

/** An arrival has at most one visit. Place, relation to the plan and status never change. */
const besuchSpeichernDaten = abschnitt({
  pruefenBesuch(roh: Rohwerte | null | undefined): Pruefung {
    return pruefeBesuch(roh ?? {}, this.heute());
  },

  /**
   * Checks everything first; then place, visit, new kinds and cost posts are written as one. The visit
   * answers the arrival `ereignisId`. That of `ankunftId` may have been skipped, or answered by a visit
   * that is hidden: then it only gives position, date and time.
   */
  async besuchAnlegen(aktivitaetId: string, roh: Rohwerte): Promise<Ergebnis<BesuchAngelegt>> {
    return inOrtsfolge(async () => {
      const ereignisId = nurText(roh['ereignisId']);
      // If both identifiers are given, `ereignisId` wins; an empty one falls through to
      // `ankunftId`.
      const kontext = await this.besuchKontext(
        aktivitaetId,
        ereignisId || nurText(roh['ankunftId']),
      );
      if (!kontext.ok) return kontext;
      if (kontext.aktivitaet.status === 'storniert') return absage({ allgemein: IST_STORNIERT });
      const { besuchVorhanden } = kontext;
      // With `ereignisId` an existing record blocks even if it was skipped or is hidden. With only
      // `ankunftId` that record is loaded and blocks only when it is a visit that is still in
      // sight.
      if (besuchVorhanden && (ereignisId || (await zaehlt(this, besuchVorhanden)))) {
        return absage({ allgemein: 'Zu dieser Ankunft gibt es schon einen Besuch.' });
      }
      // The cost queue is entered while the place queue is held. Code that needs both should take
      // them in this order, or two calls could wait for each other.
      return nacheinander(KOSTENSCHLANGE, () => festhalten(this, kontext, roh));
    });
  },

  /** Keeps nothing but that the question about this arrival is settled. */
  async besuchUeberspringen(aktivitaetId: string, ereignisId: string): Promise<Geaendert> {
    return inOrtsfolge(async () => {
      const anlass = await this.besuchAnlass(aktivitaetId, ereignisId);
      if (!anlass.ok) return anlass;
      const { ereignis, besuchVorhanden } = anlass;
      if (!ereignis)
        return absage({ allgemein: 'Es fehlt das Ereignis, zu dem die Frage gehört.' });
      // A visit or an earlier skip both count as settled: the existing id comes back with
      // `geaendert: false`, so asking twice makes no second record.
      if (besuchVorhanden) return { ok: true, id: besuchVorhanden, geaendert: false };
      const { datum, zeit } = ereignis;
      const werte = { status: 'uebersprungen', datum, zeit };
      const { id, speichern } = besuchSaetze(this, anlass, werte, this.jetzt());
      await this.speicher.mehrereSpeichern(speichern);
      return { ok: true, id, geaendert: true };
    });
  },

  async besuchAendern(id: string, roh: Rohwerte, gezeigt?: VerlaufEintrag): Promise<Geaendert> {
    const [besuch, standorte] = await Promise.all([
      this.mitVerlaufLaden<Besuch>('besuche', id),
      this.standorteListe(),
    ]);
    // A missing visit gives `undefined` here, which differs from the own id too, so an unknown id
    // and a visit of another `datenraumId` get the same answer.
    if (besuch?.objekt.datenraumId !== this.datenraumId) {
      return absage({ allgemein: 'Dieser Besuch wurde nicht gefunden.' });
    }
    if (!istBesucht(besuch)) {
      return absage({
        allgemein: 'Zu diesem Besuch wurde nichts festgehalten, es gibt nichts zu ändern.',
      });
    }
    // A given `gezeigt` is both the basis of the new values and the entry that `mitVerlaufAendern`
    // receives. The two must stay the same entry, or the change would be measured against values
    // it was not made from.
    const aktuell = gezeigt ?? besuch.aktuell;
    const neu = geaenderterBesuch(aktuell.werte, roh, standorte, this.heute());
    if (!neu.ok) return neu;
    return this.mitVerlaufAendern('besuch', id, { aktuell }, neu.werte, Reiseorte.besuchFelder());
  },

  /** Its cost posts stay: the money was paid. */
  besuchAusblenden(id: string, ausblenden: boolean): Promise<Geaendert> {
    // As this takes the normal way of changing, a skipped arrival cannot be hidden: it gets the
    // refusal from `besuchAendern`.
    return this.besuchAendern(id, { ausgeblendet: ausblenden ? 'ja' : 'nein' });
  },
});

type BesuchSpeichernDaten = typeof besuchSpeichernDaten;
/**
 * This adds only types: it lets the functions below and other sections call these methods on a
 * `Daten`.
 */
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends BesuchSpeichernDaten {}
}

/**
 * Expects to run inside both queues. The messages about visit, place and costs are collected
 * before the first return, so one attempt reports them together.
 */
async function festhalten(
  tuer: Daten,
  kontext: Besuchskontext,
  roh: Rohwerte,
): Promise<Ergebnis<BesuchAngelegt>> {
  const { aktivitaet, ereignis } = kontext;
  const aktivitaetId = aktivitaet.aktivitaet.id;
  // A typed date wins, then that of the event, then today. The time has no last resort: with
  // neither typed nor event time it stays undefined.
  const angaben = tuer.pruefenBesuch({
    ...roh,
    datum: alsText(roh['datum']) || (ereignis?.datum ?? tuer.heute()),
    zeit: alsText(roh['zeit']) || ereignis?.zeit,
  });
  const wahl = ortWaehlen(roh, angaben.werte, kontext, tuer.jahrVon());
  // A missing place has its own message; the amounts must not be refused for it too.
  const ortName = alsText(wahl.werte['bezeichnung']) || 'Ort';
  const kosten = await kostenPruefen(tuer, roh, ortName, {
    aktivitaetId,
    datum: angaben.werte['datum'],
  });
  // Where two checks use the same key, the later spread wins: costs over place, place over visit.
  const fehler = { ...angaben.fehler, ...wahl.fehler, ...kosten.fehler };
  if (hatMeldung(fehler)) return absage(fehler);

  const jetzt = tuer.jetzt();
  // Either branch knows the id before anything is stored, which is what lets the visit and the
  // cost posts refer to a place that is still to be written.
  const ort = wahl.ort
    ? { id: wahl.ort.objekt.id, speichern: ortsaenderung(wahl.ort, wahl.werte, jetzt) }
    : neueSaetze(tuer, 'ort', wahl.werte, jetzt);
  const geplant = Reiseorte.planVergleich(kontext.plan, ort.id);
  // The `LANDSTROM` fields are taken over only for the answer 'ja'. Otherwise the spread gets a
  // falsy value and adds nothing, so those details do not come along from a form that says no.
  const werte = {
    status: 'besucht',
    ortId: ort.id,
    standortId: wahl.standortId,
    geplant,
    ausstattung: wahl.werte['ausstattung'] ?? [],
    ausstattungSonst: wahl.werte['ausstattungSonst'] ?? null,
    ...auszug(angaben.werte, ['datum', 'zeit', 'notiz']),
    ...(angaben.werte['landstrom'] === 'ja' && auszug(angaben.werte, LANDSTROM)),
  };
  // One moment for all: by that `kostenNachBesuchstag` knows what came with the visit.
  const besuch = besuchSaetze(tuer, kontext, werte, jetzt);
  const satz = {
    datenraumId: tuer.datenraumId,
    fahrzeugId: aktivitaet.fahrzeug.id,
    erstelltAm: jetzt,
  };
  // Place and visit are set last, so they replace whatever the checked values hold under these
  // names.
  const posten = kosten.posten.map((werte) =>
    postenSaetze(satz, { ...werte, ortId: ort.id, besuchId: besuch.id }),
  );
  await tuer.speicher.mehrereSpeichern([
    ...ort.speichern,
    ...besuch.speichern,
    ...kosten.schreiben,
    ...posten.flat(),
  ]);
  // The first record of each post has to be the one with its `objekt`, as the id is read from
  // there. Without costs the list is empty and `kostenId` becomes null.
  const kostenIds = posten.map(([{ objekt }]) => objekt.id);
  return {
    ok: true,
    id: besuch.id,
    ortId: ort.id,
    kostenId: kostenIds[0] ?? null,
    kostenIds,
    geplant,
    neuerOrt: !wahl.ort,
  };
}

/** One line after the other, so that a kind or payment means typed on several is made once. */
async function kostenPruefen(
  tuer: Daten,
  roh: Rohwerte,
  ortName: string,
  bezug: Rohwerte,
): Promise<{ posten: Werte[]; schreiben: Schreibeintrag[]; fehler: Meldungen }> {
  const neuanlagen = { arten: new Map(), zm: new Map() };
  const geprueft = [];
  // The `await` inside the loop matters: checked in parallel, two lines with the same new kind
  // would both find `neuanlagen` empty and each make one.
  for (const zeile of besuchZeilen(roh, ortName)) {
    // `bezug` comes last, so trip and date are those of the visit, whatever the line says.
    const eingabe = { ...alsPosten(zeile, roh), ...bezug };
    geprueft.push({
      zeile,
      ...(await tuer.kostenVollstaendig(eingabe, 'variabel', null, neuanlagen)),
    });
  }
  // Good lines are returned even beside bad ones. The caller has to look at `fehler` first, as
  // `festhalten` does, or it would store part of the costs.
  const gute = geprueft.filter((ergebnis) => ergebnis.ok);
  return {
    posten: gute.map(({ werte }) => werte),
    schreiben: gute.flatMap(({ schreiben }) => schreiben),
    fehler: zeilenMeldungen(geprueft.filter((ergebnis) => !ergebnis.ok)),
  };
}

/**
 * A record that cannot be loaded counts as no visit and blocks nothing.
 */
async function zaehlt(tuer: Daten, besuchId: string): Promise<boolean> {
  const besuch = await tuer.mitVerlaufLaden<Besuch>('besuche', besuchId);
  return besuch !== null && istBesucht(besuch) && istSichtbar(besuch);
}

function besuchSaetze(
  tuer: Daten,
  { aktivitaet, ereignis, besuchVorhanden }: Besuchsanlass,
  angaben: Werte,
  jetzt: string,
) {
  // The defaults come first and `angaben` over them: a skipped arrival gives just status, date and
  // time and keeps null or empty values for the rest.
  const werte = {
    ortId: null,
    standortId: null,
    geplant: null,
    ausstattung: [],
    ausstattungSonst: null,
    notiz: null,
    ausgeblendet: 'nein',
    ...angaben,
  };
  // If the arrival already has a record, the new visit does not name the event again. So a visit
  // made through `ankunftId` after a skip has `ereignisId` null, and the event stays with the
  // skipped record.
  return neueSaetze(tuer, 'besuch', werte, jetzt, {
    aktivitaetId: aktivitaet.aktivitaet.id,
    fahrzeugId: aktivitaet.fahrzeug.id,
    ereignisId: besuchVorhanden ? null : (ereignis?.id ?? null),
  });
}
