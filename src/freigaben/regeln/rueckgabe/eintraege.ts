// What of a borrower's entries belongs to the vehicle and goes home to its owner.
import type { Fahrzeug } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import type { Satz, SatzVon } from '../../../kern/regeln/saetze.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { type Eintrag, nachNr, type VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsText, istTafel, type Werte } from '../../../kern/regeln/werte.ts';
import { tageZwischen } from '../../../kern/regeln/zeit.ts';
import type { Komponente, Komponenteneintrag } from '../../../komponenten/regeln/komponente.ts';
import { bereinigen } from '../../../konto/regeln/abgleich.ts';
import { istEigenes } from '../leihe.ts';
import { ausDerLeihe } from '../leihzeit.ts';

/** What stands for a record in the book of what has arrived. */
export type Buchtabelle =
  'komponenten' | 'komponentenstand' | 'durchfuehrungen' | 'vorgaenge' | 'kosten' | 'nachweise';

export interface Rueckeintrag {
  readonly t: Buchtabelle;
  /** The record that it belongs to. */
  readonly o: string;
  /** As it travels. */
  readonly eintrag: { readonly schluessel: string; readonly typ: string } & Readonly<
    Record<string, unknown>
  >;
}

/** The records of one borrowed vehicle, without those of its history that nobody sends. */
export interface Leihbestand {
  readonly komponenten: readonly Komponente[];
  readonly komponenteneintraege: readonly Komponenteneintrag[];
  readonly fristen: readonly SatzVon<'fristen'>[];
  readonly durchfuehrungen: readonly SatzVon<'durchfuehrungen'>[];
  readonly vorgaenge: readonly SatzVon<'vorgaenge'>[];
  readonly kosten: readonly SatzVon<'kosten'>[];
  readonly verlaeufe: readonly SatzVon<'verlaeufe'>[];
}

/** The service takes stragglers until 30 days after the end. */
const NACHZUEGLER_TAGE = 31;

/** Whether the borrower may still send something of the vehicle's lending, or of the one before. */
export function nimmtEntgegen({ geliehen, abgabe }: Fahrzeug, heute: string): boolean {
  if (geliehen?.rechte !== 'mitnutzen') return false;
  const { ab, beendetAm, frueher } = geliehen;
  return [{ ab, bis: beendetAm ?? abgabe?.datum }, frueher].some(
    (leihe) =>
      leihe &&
      heute >= (leihe.ab || '') &&
      (!leihe.bis || (tageZwischen(leihe.bis, heute) ?? 0) <= NACHZUEGLER_TAGE),
  );
}

/** In the order in which the owner's records can take them: what is referred to comes first. */
export function rueckeintraege(fahrzeug: Fahrzeug, bestand: Leihbestand): Rueckeintrag[] {
  const neu = <S extends Satz & { readonly erstelltAm: string }>(saetze: readonly S[]) =>
    saetze
      .filter(({ erstelltAm }) => ausDerLeihe(fahrzeug, erstelltAm))
      .sort((a, b) => vergleicheTexte(a.erstelltAm, b.erstelltAm));
  const { komponenten, fristen, durchfuehrungen } = bestand;
  const neueSchritte = <E extends Eintrag>(eintraege: readonly E[] | undefined) =>
    schritte(eintraege).filter(({ stand }) => ausDerLeihe(fahrzeug, stand.erstelltAm));
  const eigene = new Set(komponenten.filter(istEigenes).map(({ id }) => id));
  const besitzerfristen = new Set(fristen.filter((f) => f.vomBesitzer).map(({ id }) => id));
  const staendeVon = gruppiere(bestand.komponenteneintraege, (eintrag) => eintrag.komponenteId);
  const verlaufVon = gruppiere(bestand.verlaeufe, (eintrag) => eintrag.objektId);
  const staende = ({ id }: Satz) => neueSchritte(staendeVon.get(id));
  const verlauf = ({ id }: Satz) => neueSchritte(verlaufVon.get(id));

  const vorgaenge = neu(bestand.vorgaenge).filter((v) => !eigene.has(v.komponenteId ?? ''));
  const vorgangIds = new Set<unknown>(vorgaenge.map(({ id }) => id));
  const geht = (posten: Satz) => {
    const { gruppe, komponenteId, vorgangId } = verlauf(posten).at(-1)?.stand.werte ?? {};
    if (gruppe !== 'instandhaltung' || eigene.has(String(komponenteId))) return false;
    return !vorgangId || vorgangIds.has(vorgangId);
  };

  return [
    ...elternZuerst(neu(komponenten.filter((teil) => teil.bleibt))).flatMap((teil) =>
      staende(teil)
        .filter(({ stand }) => !stand.sichtbarkeit)
        .map((schritt) => neuesTeil(teil, schritt, eigene)),
    ),
    ...komponenten
      .filter((teil) => teil.vomBesitzer)
      .flatMap(staende)
      .filter(({ stand }) => stand.leihAenderung)
      .map(geaendertesTeil),
    ...neu(durchfuehrungen.filter((d) => d.leihEigen && besitzerfristen.has(d.fristId))).map(
      erledigung,
    ),
    ...vorgaenge.flatMap((v) => verlauf(v).map((schritt) => vorgang(v, schritt))),
    ...neu(bestand.kosten)
      .filter(geht)
      .flatMap((posten) =>
        verlauf(posten)
          .filter(({ stand }) => istInstandhaltung(stand.werte))
          .map((schritt) => kosten(posten, schritt)),
      ),
  ];
}

export function loeschung(t: 'komponenten' | 'kosten', o: string): Rueckeintrag {
  const eintrag = { schluessel: `weg:${t}/${o}`, typ: 'loeschen', tabelle: t, id: o };
  return { t, o, eintrag };
}

/** What the borrower knows it by. */
export function eintragName({ werte, datum }: Rueckeintrag['eintrag']): string {
  const name = istTafel(werte) ? alsText(werte['bezeichnung']) : '';
  return name || `Frist erledigt am ${Hilfen.datum(alsText(datum))}`;
}

/** The values without what is private. The notes of a borrower are his own. */
export function ohnePrivat(werte: Werte): Werte {
  return bereinigen(werte) as Werte;
}

/** A state with the values before it: the owner may have changed others of them in the meantime. */
interface Schritt<E extends Eintrag> {
  readonly stand: E;
  readonly davor: Werte | null;
}

function schritte<E extends Eintrag>(eintraege: readonly E[] = []): Schritt<E>[] {
  return eintraege
    .toSorted(nachNr)
    .map((stand, i, alle) => ({ stand, davor: alle[i - 1]?.werte ?? null }));
}

function istInstandhaltung({ gruppe }: Werte): boolean {
  return gruppe === 'instandhaltung';
}

/** A part can have been moved below a newer one. */
function elternZuerst(teile: readonly Komponente[]): Komponente[] {
  const nachId = new Map(teile.map((teil) => [teil.id, teil]));
  const geordnete = new Set<Komponente>();
  const aufnehmen = (teil: Komponente | undefined) => {
    if (!teil || !nachId.delete(teil.id)) return;
    aufnehmen(nachId.get(teil.parentId ?? ''));
    geordnete.add(teil);
  };
  teile.forEach(aufnehmen);
  return [...geordnete];
}

function neuesTeil(
  teil: Komponente,
  schritt: Schritt<Komponenteneintrag>,
  eigene: ReadonlySet<string>,
): Rueckeintrag {
  const { id: o, erstelltAm: teilErstelltAm } = teil;
  const { verschoben } = schritt.stand;
  const platz = verschoben
    ? { parentId: verschoben.nachParentId, art: verschoben.nachArt, verschoben }
    : { parentId: teil.parentId, art: teil.art };
  // What hangs on a part that the borrower takes home again is at the owner's on the vehicle itself.
  const ort = eigene.has(platz.parentId ?? '') ? { ...platz, parentId: null, art: null } : platz;
  return {
    t: 'komponenten',
    o,
    eintrag: { ...komponentenstand('komponente', schritt), teilErstelltAm, ...ort },
  };
}

function geaendertesTeil(schritt: Schritt<Komponenteneintrag>): Rueckeintrag {
  const eintrag = komponentenstand('komponentenstand', schritt);
  return { t: 'komponentenstand', o: schritt.stand.komponenteId, eintrag };
}

function komponentenstand(typ: string, schritt: Schritt<Komponenteneintrag>) {
  const { id, komponenteId, erstelltAm } = schritt.stand;
  return { schluessel: `ke:${id}`, typ, komponenteId, id, ...angaben(schritt), erstelltAm };
}

function erledigung(erledigte: SatzVon<'durchfuehrungen'>): Rueckeintrag {
  const { id, fristId, datum, zaehlerstand, erstelltAm } = erledigte;
  const angaben = { id, fristId, datum, zaehlerstand, erstelltAm };
  return {
    t: 'durchfuehrungen',
    o: id,
    eintrag: { schluessel: `du:${id}`, typ: 'erledigung', ...angaben },
  };
}

function vorgang(satz: SatzVon<'vorgaenge'>, schritt: Schritt<VerlaufEintrag>): Rueckeintrag {
  const eintrag = { ...version('vorgang', satz, schritt), komponenteId: satz.komponenteId };
  return { t: 'vorgaenge', o: satz.id, eintrag };
}

/** What it was as a private expense stays here. */
function kosten(
  posten: SatzVon<'kosten'>,
  { stand, davor }: Schritt<VerlaufEintrag>,
): Rueckeintrag {
  const schritt = { stand, davor: davor && istInstandhaltung(davor) ? davor : null };
  return { t: 'kosten', o: posten.id, eintrag: version('kosten', posten, schritt) };
}

function version(
  typ: string,
  { id, erstelltAm }: Satz & { readonly erstelltAm: string },
  schritt: Schritt<VerlaufEintrag>,
) {
  const { id: versionId, erstelltAm: geaendertAm } = schritt.stand;
  const zeiten = { erstelltAm, geaendertAm };
  return { schluessel: `ve:${versionId}`, typ, id, versionId, ...zeiten, ...angaben(schritt) };
}

function angaben({ stand, davor }: Schritt<Eintrag>) {
  return { werte: ohnePrivat(stand.werte), davor: davor && ohnePrivat(davor) };
}
