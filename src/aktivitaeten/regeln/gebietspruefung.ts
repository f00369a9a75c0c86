/** What the areas of a trip ask of the persons and of the vehicle's equipment. */

import { vergleichsform } from '../../kern/regeln/sortierung.ts';
import type { Stand } from '../../kern/regeln/verlauf.ts';
import { alsListe, alsText, type Werte } from '../../kern/regeln/werte.ts';
import * as Gebiete from '../../orte/regeln/gebiete/index.ts';
import * as Orte from '../../orte/regeln/orte/index.ts';
import type { Gebietstand, Regel } from '../../orte/regeln/saetze.ts';
import type { Anforderung } from './aktivitaeten/befaehigung.ts';
import type { AktivitaetGeladen } from './geladen.ts';
import type { Ausruestung, Ausruestungsposten, GebietInfo } from './planpruefung.ts';

export interface Gebietsbestand {
  readonly gebiete: readonly Gebietstand[];
  /** Those of all areas, by name. */
  readonly regeln: readonly Stand<Regel>[];
  /** Those that are on board: neither hidden nor removed. */
  readonly komponenten: readonly { readonly aktuell: { readonly werte: Werte } }[];
  readonly zuordnungen: Orte.ZuordnungenDokument;
}

/**
 * Splits by use: `anforderungen` has the form that `pruefeBefaehigung` takes, `info` explains
 * which rules apply and why others don't, and `ausruestung` carries its own result.
 */
export interface Gebietsbefund {
  readonly info: GebietInfo;
  readonly anforderungen: readonly Anforderung[];
  readonly ausruestung: Ausruestung;
}

/** The area chosen at the activity, then those that its planned places lie in. */
export function gepruefteGebiete({ gebiet, ortGebiete }: AktivitaetGeladen): string[] {
  // The set keeps the first occurrence, so the chosen area stays in front and supplies the id in
  // `info`. Area a with places in b and a gives a, b, and the rules of a are not applied twice.
  return [...new Set([...(gebiet ? [gebiet.id] : []), ...ortGebiete.ids])];
}

export function gebietePruefen(a: AktivitaetGeladen, bestand: Gebietsbestand): Gebietsbefund {
  const ids = gepruefteGebiete(a);
  const pfade = a.ortGebiete.ketten.map((kette) => Gebiete.pfadText(kette));
  const name = [...(a.gebiet ? [a.gebiet.name] : []), ...pfade].join('; ');
  // Going through the ids keeps the rules in the order of the areas, and by name within each. The
  // area id is copied into the values because `posten` later finds the country through it.
  const regeln = ids
    .flatMap((id) => bestand.regeln.filter(({ objekt }) => objekt.gebietId === id))
    .map(({ objekt, aktuell }): Werte => ({ ...aktuell.werte, gebietId: objekt.gebietId }))
    .filter((regel) => !Orte.istReisecheckRegel(regel));
  const auswerten = (art: string) =>
    Orte.regelnAuswerten({
      regeln: regeln.filter((regel) => Orte.regelArt(regel) === art),
      fahrzeugArt: a.fahrzeug.artId ?? '',
      komponentenNamen: teileVon(bestand).map((teil) => teil.name),
    });
  const { greifen, nichtGreifen } = auswerten('befaehigung');
  // Equipment rules that don't apply are dropped here, whereas those on qualification are listed
  // in `info` with their reason.
  const liste = auswerten('ausruestung').greifen.map((regel) => posten(regel, a, bestand));
  // Also true for an empty list, which is why the length is tested first below: no equipment rule
  // gives null, not 'erlaubt'. Otherwise a single item that isn't 'eingetragen' makes the whole
  // 'unklar', never 'nicht_erlaubt'.
  const vollstaendig = liste.every(({ status }) => status === 'eingetragen');
  return {
    info: {
      id: ids[0] ?? '',
      name,
      regelnGesamt: greifen.length + nichtGreifen.length,
      greifen: greifen.map(regelname),
      nichtGreifen: nichtGreifen.map(({ regel, grund }) => ({
        bezeichnung: regelname(regel),
        grund,
      })),
    },
    anforderungen: greifen.map((regel) => ({
      bezeichnung: `Gebiet ${name}: ${regelname(regel)}`,
      artIds: alsListe(regel['artIds']),
    })),
    ausruestung: {
      liste,
      ergebnis: liste.length === 0 ? null : vollstaendig ? 'erlaubt' : 'unklar',
    },
  };
}

/**
 * What keeps the check of the areas from being whole. With `zweifel` nobody is plainly allowed;
 * places without an area cause none as long as no area is tested at all.
 */
export function gebietHinweis(
  a: AktivitaetGeladen,
  info: GebietInfo | null,
): { text: string | null; zweifel: boolean } {
  const { ohneGebiet, ohneRevier } = a.ortGebiete;
  // Without `info` no area was tested, and the only thing to report about the area itself is a
  // name typed in as free text.
  const zumGebiet = info ? ohneRegel(info) : nurAlsText(a.aktuell.werte.gebiet);
  const saetze = [
    zumGebiet,
    ohneGebiet.length > 0 &&
      `Bei ${ohneGebiet.join(', ')} ist das Gebiet unklar, weil der Ort noch nicht über die Ortssuche geprüft ist (Stammdaten › Orte).`,
    info &&
      ohneRevier.length > 0 &&
      `Für das Wasserfahrzeug fehlt bei ${ohneRevier.join(', ')} das Revier (Binnenwasserstraße). Trage es beim Ort ein.`,
  ];
  const text = saetze.filter(Boolean).join(' ') || null;
  // With `info`, each sentence casts doubt. Without it only the free-text area does: a place whose
  // area is unclear still gets its sentence in `text`, but `zweifel` stays false.
  return { text, zweifel: Boolean(info ? text : zumGebiet) };
}

/**
 * `regelnGesamt` counts the rules on qualification alone, so an area that has nothing but
 * equipment rules is described as having none yet.
 */
function ohneRegel({ name, greifen, regelnGesamt }: GebietInfo): string | null {
  if (greifen.length > 0) return null;
  const befund =
    regelnGesamt > 0
      ? 'trifft keine Regel auf dieses Fahrzeug zu'
      : 'gibt es noch keine Regel für die Befähigung';
  return `Für das Gebiet „${name}“ ${befund}. Die Prüfung gilt nur für die Anforderungen am Fahrzeug.`;
}

/**
 * Null and the empty text pass through unchanged, and the caller filters both out.
 */
function nurAlsText(gebiet: string | null): string | null {
  return (
    gebiet &&
    `Das Gebiet „${gebiet}“ ist nur als Text eingetragen und wird nicht geprüft. Wähle ein Gebiet aus der Liste, damit seine Regeln gelten.`
  );
}

/**
 * Checks one equipment rule against what is on board, counting as equal the names the user has
 * confirmed for that country and kind of vehicle.
 */
function posten(regel: Werte, a: AktivitaetGeladen, bestand: Gebietsbestand): Ausruestungsposten {
  const pflicht = alsText(regel['pflichtAusruestung']);
  const pfad = Gebiete.pfad(bestand.gebiete, regel['gebietId']);
  // Falls back to the first area on the path if none is marked as a country; an empty path leaves
  // no confirmed names.
  const land = pfad.find(({ ebene }) => ebene === 'land') ?? pfad[0];
  const bestaetigte = land
    ? Orte.zuordnungenFuer(bestand.zuordnungen, land.name, a.fahrzeug.artId ?? '')
    : [];
  const namen = Orte.zuordnungNamen(bestaetigte, 'ausruestung', pflicht);
  const bestaetigt = new Set(namen.map(vergleichsform));
  // A confirmed part takes on the required name in a copy, so the check finds it. If
  // „Schwimmweste“ is confirmed for a required „Rettungsweste“, it is passed on as
  // „Rettungsweste“. Both sides go through `vergleichsform`, or differences in spelling would
  // break the match.
  const komponenten = teileVon(bestand).map((teil) =>
    bestaetigt.has(vergleichsform(teil.name)) ? { ...teil, name: pflicht } : teil,
  );
  // The whole crew is counted, whatever their role, for rules that depend on the number of
  // persons.
  const befund = Orte.ausruestungPruefen({ regel, komponenten, personen: a.besatzung.length });
  const gleiche = namen.map((name) => `„${name}“`).join(', ');
  // Stays empty without confirmed names, so nothing is appended to the text.
  const zusatz = gleiche && ` Gleichgesetzt mit ${gleiche} (von dir bestätigt).`;
  return { ...befund, bezeichnung: regelname(regel), pflicht, text: befund.text + zusatz };
}

/**
 * Number and suitability are passed on as stored; only the name is turned into text, since names
 * are compared.
 */
function teileVon({ komponenten }: Gebietsbestand): Orte.Ausruestungsteil[] {
  return komponenten.map(({ aktuell: { werte } }) => ({
    name: alsText(werte['bezeichnung']),
    anzahl: werte['anzahl'],
    geprueft: werte['eignungGeprueft'],
  }));
}

function regelname(regel: Werte): string {
  return alsText(regel['bezeichnung']);
}
