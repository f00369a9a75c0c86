// Parts of the lent vehicle: those that the borrower added, and what he changed on the owner's.
import { alsText, istTafel } from '../../src/kern/regeln/werte.ts';
import { VERSORGUNG_FELDER } from '../../src/komponenten/regeln/eingabe/versorgung.ts';
import type { Komponentenstand, Platz } from '../../src/komponenten/regeln/komponente.ts';
import * as Komponenten from '../../src/komponenten/regeln/komponenten/index.ts';
import { istTank } from '../../src/komponenten/regeln/versorgung/index.ts';
import { verwendungVon } from '../../src/komponenten/regeln/verwendung.ts';
import { nummer, type Satz } from '../bestand.ts';
import { Absage, type Tafel, text } from '../ruf.ts';
import {
  type Annahme,
  anlegen,
  danach,
  teilOderNull,
  vomFahrzeug,
  vorhanden,
  zeitpunkt,
} from './annahme.ts';
import type { Ziel } from './eintraege.ts';
import { neuerStand, teilwerte } from './werte.ts';

/** A part that stays on the vehicle: first itself, then each later state of it. */
export function neueKomponente(a: Annahme, eintrag: Tafel): Ziel {
  const ziel = { tabelle: 'komponenten', id: text(eintrag, 'komponenteId') };
  if (!a.kamVomGast(ziel)) {
    const erstelltAm = zeitpunkt(a, eintrag, 'teilErstelltAm');
    anlegen(a, ziel, { fahrzeugId: a.fahrzeugId, ...platzAus(a, eintrag), erstelltAm });
  }
  neuerKomponentenstand(a, ziel.id, eintrag, umziehen(a, ziel.id, eintrag));
  return ziel;
}

export function komponentenstand(a: Annahme, eintrag: Tafel): Ziel {
  const id = text(eintrag, 'komponenteId');
  vomFahrzeug(a, 'komponenten', id);
  return neuerKomponentenstand(a, id, eintrag);
}

/** All parts that go with this one, if it and they are the borrower's and the owner uses none. */
export function entbehrlicheTeile(a: Annahme, id: string): readonly string[] {
  const { bestand, fahrzeugId } = a;
  const bezug = (tabelle: string): Tafel[] => [...bestand.an(tabelle, fahrzeugId)];
  const liste = Array.from(bestand.an('komponenten', fahrzeugId), (komponente) => ({
    komponente,
    aktuell: bestand.neuester('komponenteneintraege', komponente.id) ?? { werte: {} },
  })) as unknown as Komponentenstand[];
  const ids = Komponenten.mitUnterkomponenten(liste, id);
  const kostete = bestand.kamVor('kosten', 'kosten', fahrzeugId, 'komponenteId', ids);
  const { benutzt } = verwendungVon(id, liste, {
    zaehler: bezug('zaehler'),
    fristen: bezug('fristen'),
    vorgaenge: bezug('vorgaenge'),
    dokumente: bezug('dokumente'),
    kosten: kostete ? [[{ komponenteId: id }]] : [],
    laeufe: [],
    namen: [],
  });
  const eigene = ids.every((teil) => a.kamDurch({ tabelle: 'komponenten', id: teil }));
  if (benutzt || !eigene) throw new Absage(400, 'Der Besitzer verwendet dieses Teil.');
  return ids;
}

/**
 * A change that arrives late must not undo a later one. It gets the number that its time calls for, and
 * where two have the same the owner's devices number them by time. None comes before the first one.
 */
function neuerKomponentenstand(
  a: Annahme,
  komponenteId: string,
  eintrag: Tafel,
  zusatz: Tafel = {},
): Ziel {
  const ziel = { tabelle: 'komponenteneintraege', id: text(eintrag, 'id') };
  const tank = (id: string) => istTank(vorhanden(a, 'komponenten', id) as Platz | null);
  const neu = neuerStand(eintrag, (roh) => teilwerte(roh, a.heute, tank), [VERSORGUNG_FELDER]);
  const gemachtAm = zeitpunkt(a, eintrag, 'erstelltAm');
  const istDavor = (stand: Satz) => alsText(stand['erstelltAm']) <= gemachtAm;
  let voriger: Satz | null = null;
  for (voriger of a.bestand.an('komponenteneintraege', komponenteId)) {
    if (istDavor(voriger)) break;
  }
  const erstelltAm = voriger && !istDavor(voriger) ? danach(voriger, gemachtAm) : gemachtAm;
  anlegen(a, ziel, {
    ...{ komponenteId, nr: nummer(voriger) + 1, werte: neu(voriger), quelle: 'hand' },
    ...{ korrekturZu: voriger?.id ?? null, erstelltAm, ...zusatz },
  });
  return ziel;
}

function platzAus(a: Annahme, { parentId: ueber, art }: Tafel): Platz {
  const parentId = teilOderNull(a, ueber);
  return { parentId, art: parentId ? null : (Komponenten.art(art)?.id ?? 'sonstiges') };
}

/** Where the borrower moved his part to, unless the owner has moved it since or the place is below it. */
function umziehen(a: Annahme, id: string, eintrag: Tafel): Tafel {
  const { verschoben } = eintrag;
  const teil = vorhanden(a, 'komponenten', id);
  if (!istTafel(verschoben) || !teil) return {};
  const platz = platzAus(a, eintrag);
  const am = zeitpunkt(a, eintrag, 'erstelltAm');
  const spaeter = [...a.bestand.an('komponenteneintraege', id)].some(
    (stand) => stand['verschoben'] && alsText(stand['erstelltAm']) > am,
  );
  if (spaeter || liegtUnter(a, platz.parentId, id)) return {};
  a.bestand.schreiben('komponenten', { ...teil, ...platz });
  const [von, nach] = ['von', 'nach'].map((name) => text(verschoben, name, 2000));
  const { parentId: vonParentId = null, art: vonArt = null } = teil;
  const [nachParentId, nachArt] = [platz.parentId, platz.art];
  return { verschoben: { von, nach, vonParentId, nachParentId, vonArt, nachArt } };
}

function liegtUnter(a: Annahme, teil: string | null, id: string): boolean {
  const gesehen = new Set<string>();
  for (let ueber = teil; ueber && !gesehen.has(ueber); ) {
    if (ueber === id) return true;
    gesehen.add(ueber);
    ueber = alsText(vorhanden(a, 'komponenten', ueber)?.['parentId']);
  }
  return false;
}
