import type { Fahrzeug } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import { istTafel, nurText } from '../../../kern/regeln/werte.ts';
import { KOMPONENTENSCHLANGE } from '../../../komponenten/regeln/komponente.ts';
import { ausDerLeihe, leiheVorbei } from '../../regeln/leihzeit.ts';
import {
  type Buchtabelle,
  eintragName,
  loeschung,
  type Rueckeintrag,
  rueckeintraege,
} from '../../regeln/rueckgabe/eintraege.ts';
import { Rueckbuch } from './buch.ts';
import { rueckNachweise } from './nachweise.ts';

/** So many entries go in one request. */
export const RUECK_PAKET = 20;

export interface Rueckzahlen {
  readonly gesendet: number;
  /** New proofs that the owner has not got yet. */
  readonly wartet: number;
}

/** Sends what is open of one vehicle. A packet that fails holds up those behind it, but not the proofs. */
export async function rueckEines(
  tuer: Daten,
  halt: AbortSignal,
  fahrzeug: Fahrzeug,
): Promise<Rueckzahlen> {
  const [buch, eintraege] = await Promise.all([
    Rueckbuch.oeffnen(tuer, fahrzeug.id),
    tuer.inEinemZug(() => rueckKandidaten(tuer, fahrzeug)),
  ]);
  const offene = [
    ...eintraege.filter(({ eintrag }) => !buch.kennt(eintrag.schluessel)),
    // Once it is over, what he has entered stays in the history of the owner's vehicle.
    ...(leiheVorbei(fahrzeug, tuer.heute()) ? [] : await geloeschte(tuer, buch)),
  ];
  let gesendet = 0;
  for (let i = 0; i < offene.length; i += RUECK_PAKET) {
    halt.throwIfAborted();
    const paket = offene.slice(i, i + RUECK_PAKET);
    const ergebnisse = await paketSenden(tuer, fahrzeug, paket);
    if (!ergebnisse) break;
    for (const eines of paket) gesendet += eintragen(buch, eines, ergebnisse);
    await zuruecknehmen(tuer, paket, ergebnisse);
    await buch.sichern(tuer, halt);
  }
  const nachweise = await rueckNachweise(tuer, halt, fahrzeug, buch);
  return { gesendet: gesendet + nachweise.gesendet, wartet: nachweise.wartet };
}

/** Reads just this vehicle's records, and the history of just what is new. */
export async function rueckKandidaten(tuer: Daten, fahrzeug: Fahrzeug): Promise<Rueckeintrag[]> {
  const { speicher } = tuer;
  const ids = (saetze: readonly Satz[]) => saetze.map(({ id }) => id);
  const neue = <S extends Satz & { readonly erstelltAm: string }>(saetze: readonly S[]) =>
    saetze.filter(({ erstelltAm }) => ausDerLeihe(fahrzeug, erstelltAm));
  const [komponenten, fristen, vorgaenge, kosten] = await Promise.all([
    speicher.gehalten('komponenten', [fahrzeug.id]),
    speicher.wo('fristen', 'fahrzeugId', fahrzeug.id),
    speicher.wo('vorgaenge', 'fahrzeugId', fahrzeug.id).then(neue),
    speicher.wo('kosten', 'fahrzeugId', fahrzeug.id).then(neue),
  ]);
  const [komponenteneintraege, durchfuehrungen, verlaeufe] = await Promise.all([
    speicher.gehalten('komponenteneintraege', ids(komponenten)),
    speicher.gehalten('durchfuehrungen', ids(fristen)),
    speicher.gehalten('verlaeufe', ids([...vorgaenge, ...kosten])),
  ]);
  return rueckeintraege(fahrzeug, {
    komponenten,
    komponenteneintraege,
    fristen,
    durchfuehrungen,
    vorgaenge,
    kosten,
    verlaeufe,
  });
}

/** What the borrower deleted after it had arrived; the latest first, for parts hang on older ones. */
async function geloeschte(tuer: Daten, { gesendet }: Rueckbuch): Promise<Rueckeintrag[]> {
  const angekommen = async (tabelle: 'komponenten' | 'kosten') => {
    const ids = [...gesendet.values()].flatMap(({ t, o }) => (t === tabelle ? [o] : []));
    if (ids.length === 0) return [];
    const da = new Set((await tuer.speicher.woEines(tabelle, 'id', ids)).map(({ id }) => id));
    return [...new Set(ids)].filter((id) => !da.has(id)).map((id) => loeschung(tabelle, id));
  };
  const weg = await Promise.all([angekommen('komponenten'), angekommen('kosten')]);
  const platz = [...gesendet.values()].map(({ o }) => o);
  return weg.flat().sort((a, b) => platz.indexOf(b.o) - platz.indexOf(a.o));
}

type Antworten = ReadonlyMap<unknown, { readonly ok: unknown; readonly grund: string }>;

/** Whether each entry was taken, by its key; nothing without an answer of the service. */
async function paketSenden(
  tuer: Daten,
  { geliehen }: Fahrzeug,
  paket: readonly Rueckeintrag[],
): Promise<Antworten | null> {
  const antwort = await tuer.dienstRufen('POST', '/geteilt/zurueck', {
    freigabe: geliehen?.freigabeId,
    eintraege: paket.map(({ eintrag }) => eintrag),
  });
  const ergebnisse = antwort.ok && antwort.json['ergebnisse'];
  if (!Array.isArray(ergebnisse)) return null;
  return new Map(
    ergebnisse
      .filter(istTafel)
      .map(({ schluessel, ok, grund }) => [schluessel, { ok, grund: nurText(grund) }]),
  );
}

/** Gives how many entries have newly arrived. A refused deletion is offered again. */
function eintragen(
  buch: Rueckbuch,
  { t, o, eintrag }: Rueckeintrag,
  ergebnisse: Antworten,
): number {
  const { schluessel, typ } = eintrag;
  const { ok, grund = '' } = ergebnisse.get(schluessel) ?? {};
  if (typ === 'loeschen') {
    if (ok === true) vergessen(buch, t, o);
    return 0;
  }
  if (ok === true) buch.gesendet.set(schluessel, { t, o });
  if (ok === false) buch.nein.set(schluessel, { was: eintragName(eintrag), grund });
  return Number(ok === true);
}

/**
 * What the owner has not taken doesn't count here either: his deadline goes on as if it had not been
 * done, and his part is as he has it.
 */
async function zuruecknehmen(
  tuer: Daten,
  paket: readonly Rueckeintrag[],
  ergebnisse: Antworten,
): Promise<void> {
  const { speicher } = tuer;
  const abgelehnte = (tabelle: Buchtabelle) =>
    paket.filter(
      ({ t, eintrag }) => t === tabelle && ergebnisse.get(eintrag.schluessel)?.ok === false,
    );
  const erledigungen = await speicher.woEines(
    'durchfuehrungen',
    'id',
    abgelehnte('durchfuehrungen').map(({ o }) => o),
  );
  if (erledigungen.length > 0) {
    await speicher.mehrereSpeichern(
      erledigungen.map((eine) =>
        schreibeintrag('durchfuehrungen', { ...eine, nichtAngenommen: true }),
      ),
    );
  }
  for (const { o, eintrag } of abgelehnte('komponentenstand')) {
    await nacheinander(KOMPONENTENSCHLANGE, () => standWeg(tuer, o, nurText(eintrag['id'])));
  }
}

/** The state after it then follows the one before it. */
async function standWeg({ speicher }: Daten, komponenteId: string, id: string): Promise<void> {
  const staende = await speicher.wo('komponenteneintraege', 'komponenteId', komponenteId);
  const stand = staende.find((einer) => einer.id === id);
  if (!stand || staende.length === 1) return;
  const folgende = staende.filter(({ korrekturZu }) => korrekturZu === id);
  if (folgende.length > 0) {
    await speicher.mehrereSpeichern(
      folgende.map((einer) =>
        schreibeintrag('komponenteneintraege', { ...einer, korrekturZu: stand.korrekturZu }),
      ),
    );
  }
  await speicher.mehrereLoeschen([{ tabelle: 'komponenteneintraege', id }]);
}

function vergessen({ gesendet }: Rueckbuch, t: Buchtabelle, o: string): void {
  for (const [schluessel, zeile] of gesendet) {
    if (zeile.t === t && zeile.o === o) gesendet.delete(schluessel);
  }
}
