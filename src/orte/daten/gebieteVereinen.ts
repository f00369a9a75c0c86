/*
 * Merges areas that stand for the same thing by pointing everything that names the one at the
 * other. A map from replaced to remaining id drives it all: areas, places and rules are rewritten
 * in one joint write, trips afterwards one by one. No area is deleted; a replaced one becomes a
 * child of its successor.
 */
import { AKT_FELDER } from '../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { type Schreibeintrag, schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { gleicheWerte, type Objekt, type Stand } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import * as Gebiete from '../regeln/gebiete/index.ts';
import { type Gebietstand, type Regel, standVon } from '../regeln/saetze.ts';
import { folgesatz, inOrtsfolge } from './schreiben.ts';

/**
 * Leads from the id of a replaced area to that of the remaining one. The key is `unknown` so that
 * raw field values can be looked up without a check.
 */
type Vertreter = ReadonlyMap<unknown, string>;

export const gebieteVereinenDaten = abschnitt({
  /**
   * Gives the older of two areas that are one the places, areas, rules and trips of the other. Tells
   * whether there was any: what another device enters meanwhile is taken up the next time.
   */
  async gebieteVereinen(): Promise<boolean> {
    const vertreter = Gebiete.vertreter(await this.mitVerlaufListe('gebiete', 'gebiet'));
    if (vertreter.size === 0) return false;
    const saetze = await inOrtsfolge(async () => {
      // The lists are read again inside the queue, so that places and areas saved since the map
      // was made are not overwritten with older values.
      const neue = await umgehaengt(this, vertreter);
      if (neue.length > 0) await this.speicher.mehrereSpeichern(neue);
      return neue;
    });
    const reisen = (await this.mitVerlaufListe('aktivitaeten', 'aktivitaet')).flatMap((reise) => {
      const werte = zeigend(reise.aktuell.werte, ['gebietId'], vertreter);
      return werte ? [{ reise, werte }] : [];
    });
    // Trips keep a history, so each goes through `mitVerlaufAendern`. They are not part of the
    // joint write: for a moment a trip may still name the replaced area.
    for (const { reise, werte } of reisen) {
      await this.mitVerlaufAendern('aktivitaet', reise.objekt.id, reise, werte, AKT_FELDER);
    }
    return saetze.length + reisen.length > 0;
  },
});

type GebieteVereinenDaten = typeof gebieteVereinenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GebieteVereinenDaten {}
}

async function umgehaengt(tuer: Daten, vertreter: Vertreter): Promise<Schreibeintrag[]> {
  const jetzt = tuer.jetzt();
  const [gebiete, orte, regeln] = await Promise.all([
    tuer.mitVerlaufListe('gebiete', 'gebiet'),
    tuer.mitVerlaufListe('orte', 'ort'),
    tuer.mitVerlaufListe<Regel>('regeln', 'regel'),
  ]);
  const weiter = (stand: Stand<Objekt>, werte: Werte | null) =>
    werte ? [folgesatz(stand.aktuell, werte, jetzt)] : [];
  return [
    ...gebiete.flatMap((gebiet) => {
      // Without a successor the area only needs a new parent, if its present one was replaced.
      const fuer = standVon(gebiete, vertreter.get(gebiet.objekt.id));
      if (!fuer) return weiter(gebiet, zeigend(gebiet.aktuell.werte, ['elternId'], vertreter));
      // An area already merged into this successor is left alone. Otherwise each run would write
      // it again and `gebieteVereinen` would report work every time.
      return Gebiete.aufgegangenIn(gebiete, gebiet) === fuer.objekt.id
        ? []
        : weiter(gebiet, aufgegangen(gebiet, fuer));
    }),
    ...orte.flatMap((ort) =>
      weiter(ort, zeigend(ort.aktuell.werte, ['gebietId', 'revierId'], vertreter)),
    ),
    ...neueRegeln(regeln, vertreter),
  ];
}

/** The values with identifiers that stand for those they name, or nothing where none does. */
function zeigend(werte: Werte, felder: readonly string[], vertreter: Vertreter): Werte | null {
  // With a map from a to b, `gebietId` a and `revierId` c give `gebietId` b and leave c. The
  // lookup makes one step only, so the map has to name the final area directly.
  const neu = felder.flatMap((feld) => {
    const id = vertreter.get(werte[feld]);
    return id ? [[feld, id] as const] : [];
  });
  return neu.length > 0 ? { ...werte, ...Object.fromEntries(neu) } : null;
}

/** What its user has written about it stays in sight. */
function aufgegangen({ aktuell }: Gebietstand, fuer: Gebietstand): Werte {
  const { notiz, ausgeblendet } = aktuell.werte;
  // An empty note, or the same one as the successor's, hides the area. A different note keeps the
  // present setting, or 'nein' where there is none.
  const eigenes = notiz && notiz !== fuer.aktuell.werte['notiz'];
  // Without its key the area can no longer be found by `mitSchluessel`, so new chains meet the
  // successor.
  return {
    ...aktuell.werte,
    elternId: fuer.objekt.id,
    schluessel: null,
    ausgeblendet: eigenes ? (ausgeblendet ?? 'nein') : 'ja',
  };
}

/** A rule that both areas have is needed once. */
function neueRegeln(regeln: readonly Stand<Regel>[], vertreter: Vertreter): Schreibeintrag[] {
  const jeGebiet = gruppiere(regeln, ({ objekt }) => objekt.gebietId);
  return regeln.flatMap((regel) => {
    const gebietId = vertreter.get(regel.objekt.gebietId);
    const dortige = jeGebiet.get(gebietId ?? '') ?? [];
    const doppelt = dortige.some(({ aktuell }) => gleicheWerte(aktuell.werte, regel.aktuell.werte));
    // Only the object with its `gebietId` is written, not the values of the rule. A double stays
    // where it is, at the replaced area.
    return gebietId && !doppelt ? [schreibeintrag('regeln', { ...regel.objekt, gebietId })] : [];
  });
}
