/** What joins the candidates of a photo after its first reading: zone and learned places. */

import { daten } from '../../../kern/seiten/zustand.ts';
import { rechteckLesen } from '../../daten/motor/index.ts';
import {
  type Angabe,
  artVon,
  type Box,
  boxAbsolut,
  type Datumsart,
  datumLesen,
  gleicheBuchstaben,
  hatUmlaut,
  type Kandidat,
  kandidat,
  type Maschinenzeile,
  nameZeigen,
  rechteckText,
  type Seite,
  type Seitenergebnis,
  saeubern,
  seiteVonWoertern,
  textRahmen,
  ZIFFER_ANGEPASST,
  zoneEinfuegen,
} from '../../regeln/erfassung/index.ts';
import { vorlagenschluessel } from '../../regeln/vorlagen.ts';
import type { Seiteneintrag, Sitzung } from '../sitzung.ts';
import { erkannteArt } from './aufbau.ts';

/** From here on a value counts as read, and its learned place isn't looked at. */
const GELESEN = 70;

export function mrzEinfuegen({ felder }: Seitenergebnis, zone: Maschinenzeile): void {
  zoneEinfuegen(felder, zone, 'Prüfziffer stimmt nicht.');
}

/**
 * Where a caption stands close above a name in capitals, its dots are taken for a part of that line.
 * Read alone, the name has them.
 */
export async function punkteNachlesen({ ergebnis, seite, foto }: Seiteneintrag): Promise<void> {
  for (const rolle of ['nachname', 'vorname', 'geburtsort']) {
    const gelesen = ergebnis.felder[rolle]?.find(({ quelle }) => quelle === 'beschriftung');
    if (!gelesen || hatUmlaut(gelesen.wert)) continue;
    const inGross = gelesen.wert.toUpperCase().split(/[ -]/);
    const [woerter] = seite.zeilen
      .map((zeile) =>
        zeile.woerter.filter(({ t }) => t.split('-').every((t) => inGross.includes(t))),
      )
      .filter((liste) => liste.some(({ t }) => /[AOU]/.test(t)));
    if (!woerter) continue;
    const stelle = umgebung(seiteVonWoertern(woerter).b, seite);
    const wert = nameZeigen(await rechteckLesen(foto.bild, stelle));
    if (hatUmlaut(wert) && gleicheBuchstaben(wert, gelesen.wert)) {
      ergebnis.felder[rolle]?.push({ ...gelesen, wert });
    }
  }
}

/** Reads the fields that are still missing where the user has once marked them. */
export async function vorlagenAnwenden(s: Sitzung, haupt: Seiteneintrag): Promise<void> {
  const { ergebnis, foto } = haupt;
  // The back of a card often doesn't say what it is, so the capture as a whole does.
  const artId = s.artGewaehlt ? s.artId : erkannteArt(s);
  if (!artId) return;
  const vorlagen = await daten().erfassungVorlagen();
  const boxen = vorlagen[vorlagenschluessel(artId, foto.nr, foto.lesedienst)]?.felder ?? {};
  const rahmen = foto.lesedienst ? textRahmen(foto.seite) : null;
  const felder: Record<string, Kandidat> = {};
  for (const angabe of artVon(artId)?.angaben ?? []) {
    const { rolle } = angabe;
    const box = boxen[rolle];
    const bisher = ergebnis.artId === artId ? ergebnis.felder[rolle] : [];
    const schonDa = bisher?.some(({ ok, konf }) => ok && konf >= GELESEN);
    if (!box || schonDa || (foto.lesedienst && !rahmen)) continue;
    const text = rahmen
      ? rechteckText(foto.seite, boxAbsolut(box, rahmen))
      : await rechteckLesen(foto.bild, box).catch(() => '');
    const gelesen = feldAusText(angabe, text);
    if (gelesen) felder[rolle] = gelesen;
  }
  haupt.gelernt = { artId, felder };
}

/** What a marked place says about a field; nothing for an empty place. */
export function feldAusText({ rolle, typ }: Angabe, text: string): Kandidat | null {
  const wert = saeubern(text);
  if (!wert) return null;
  if (typ !== 'datum') {
    return kandidat(wert, 80, 'lernen', true, 'Von der gelernten Stelle gelesen.');
  }
  const { iso, korrigiert } = datumLesen(wert, datumsartVon(rolle), daten().heute()) ?? {};
  if (!iso) {
    const keins = 'Von der gelernten Stelle gelesen, aber kein gültiges Datum.';
    return kandidat(wert, 30, 'lernen', false, keins);
  }
  return korrigiert
    ? kandidat(iso, 55, 'lernen', false, ZIFFER_ANGEPASST)
    : kandidat(iso, 80, 'lernen', true, 'Von der gelernten Stelle gelesen.');
}

/** With room for the dots over the letters, but not for the caption above them. */
function umgebung(b: Box, { breite, hoehe }: Seite): Box {
  const h = b.y1 - b.y0;
  return {
    x0: Math.max(0, (b.x0 - h) / breite),
    y0: Math.max(0, (b.y0 - 0.45 * h) / hoehe),
    x1: Math.min(1, (b.x1 + h) / breite),
    y1: Math.min(1, (b.y1 + 0.2 * h) / hoehe),
  };
}

/** Which century a year of two digits belongs to depends on what the date is. */
export function datumsartVon(rolle: string): Datumsart {
  if (rolle === 'geburtsdatum') return 'geburt';
  return rolle === 'gueltigBis' ? 'ablauf' : 'ausgestellt';
}
