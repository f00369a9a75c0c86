import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import {
  artVon,
  type Kandidaten,
  personZuordnen,
  seiteLesen,
  zusammenfuehren,
} from '../../regeln/erfassung/index.ts';
import type { Feldwert, Seiteneintrag, Sitzung } from '../sitzung.ts';

export const MAX_MOTOREN = 6;
const IDENTITAET = ['nachname', 'vorname', 'geburtsdatum'];

/** Makes one proposal of all pages of the capture, and finds where it belongs. */
export async function ergebnisAufbauen(s: Sitzung): Promise<void> {
  if (!s.artGewaehlt) s.artId = erkannteArt(s.seiten);
  const vonHand = Object.entries(s.felder).filter(([, feld]) => feld.hand);
  const gelesen: Record<string, Feldwert> = s.artId
    ? zusammenfuehren(s.seiten.map((eintrag) => ergebnisAls(eintrag, s.artId)))
    : {};
  s.felder = { ...gelesen, ...Object.fromEntries(vonHand) };
  s.bild = ergiebigste(s.seiten)?.foto.bild ?? s.bild;
  const art = artVon(s.artId);
  if (art?.gehoertZu === 'kosten') await fahrzeugVorschlagen(s);
  else if (art?.gehoertZu === 'person') await personVorschlagen(s);
  else if (art) await motorenVorgabe(s);
}

/** The kind with the most points over all pages; of equal ones the first that was met. */
export function erkannteArt(seiten: readonly Seiteneintrag[]): string | null {
  const punkte = new Map<string, number>();
  for (const treffer of seiten.flatMap(({ ergebnis }) => ergebnis.treffer)) {
    punkte.set(treffer.artId, (punkte.get(treffer.artId) ?? 0) + treffer.punkte);
  }
  const [beste] = [...punkte].sort(([, a], [, b]) => b - a);
  return beste?.[0] ?? null;
}

/** The kinds that a new vehicle can get from its paper, or from the form that led here. */
export function artenFuer({ vorgabe, artId }: Sitzung): Wahl[] {
  const gegebene = Fahrzeugarten.art(vorgabe?.fahrzeugArt ?? '');
  const welt = gegebene?.welt || artVon(artId)?.welt || 'land';
  const arten = Fahrzeugarten.alle().filter((art) => art.welt === welt);
  if (!arten.length) return [{ wert: 'auto', label: 'Auto' }];
  return arten.map(({ id, name }) => ({ wert: id, label: name }));
}

/** As many engines as the paper states, or as vehicles of the kind have. */
export async function motorenVorgabe(s: Sitzung): Promise<void> {
  const arten = artenFuer(s);
  if (!arten.some(({ wert }) => wert === s.fahrzeugArt)) s.fahrzeugArt = arten[0]?.wert ?? '';
  if (s.motorenHand) return;
  const genannt = motorenLautPapier(s);
  if (genannt !== null) s.motoren = genannt;
  else {
    const { hat } = await daten()
      .fahrzeugartMotor(s.fahrzeugArt)
      .catch(() => ({ hat: true }));
    s.motoren = Number(hat);
  }
}

export function motorenLautPapier({ felder }: Sitzung): number | null {
  const anzahl = Number.parseInt(felder['motorAnzahl']?.wert ?? '', 10);
  return anzahl >= 0 && anzahl <= MAX_MOTOREN ? anzahl : null;
}

/** What a page says as a document of this kind, with what stands at learned places. */
function ergebnisAls(
  { ergebnis, seite, gelernt }: Seiteneintrag,
  artId: string | null,
): { felder: Kandidaten } {
  const passt = ergebnis.artId === artId;
  const { felder } = passt ? ergebnis : seiteLesen(seite, { artId, heute: daten().heute() });
  const gelernte = gelernt?.artId === artId ? gelernt?.felder : {};
  const mitGelernten = Object.entries(gelernte ?? {}).map(([rolle, kandidat]) => {
    return [rolle, [...(felder[rolle] ?? []), kandidat]];
  });
  return { felder: { ...felder, ...Object.fromEntries(mitGelernten) } };
}

function ergiebigste(seiten: readonly Seiteneintrag[]): Seiteneintrag | undefined {
  const umfang = ({ ergebnis }: Seiteneintrag) => Object.keys(ergebnis.felder).length;
  return seiten.toSorted((a, b) => umfang(b) - umfang(a))[0];
}

async function fahrzeugVorschlagen(s: Sitzung): Promise<void> {
  const fahrzeuge = await daten().fahrzeugListe();
  s.fahrzeuge = fahrzeuge.map((stand) => ({ wert: stand.fahrzeug.id, label: nameVon(stand) }));
  const gibtEs = (id: string | undefined) => s.fahrzeuge.some(({ wert }) => wert === id);
  if (!gibtEs(s.kostenFahrzeug)) s.kostenFahrzeug = s.fahrzeuge[0]?.wert ?? '';
}

/** Another name or date of birth may be another person's. */
export async function neuZuordnen(s: Sitzung, rolle: string): Promise<void> {
  const vonPerson = artVon(s.artId)?.gehoertZu === 'person';
  if (vonPerson && IDENTITAET.includes(rolle)) await personVorschlagen(s);
}

export async function personVorschlagen(s: Sitzung): Promise<void> {
  s.personen = await daten().erfassungPersonen();
  const wert = (rolle: string) => s.felder[rolle]?.wert ?? '';
  s.zuordnung = personZuordnen(
    {
      nachname: wert('nachname'),
      vorname: wert('vorname'),
      geburtsdatum: wert('geburtsdatum'),
    },
    s.personen,
  );
  if (s.personWahlHand) return;
  const { art, person } = s.zuordnung;
  s.person = { gleich: person?.id ?? 'neu', rueckfrage: '?', neu: 'neu' }[art];
}
