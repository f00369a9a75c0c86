/*
 * Turns vehicles into options whose value is the vehicle id and whose label is the shortest text
 * that no other vehicle has at the same level of detail. Each vehicle first gets a row of ever
 * longer candidates, and the rows are then compared level by level.
 */
import type { Wahl } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { type Fahrzeugstand, nameVon } from './fahrzeug.ts';
import { art } from './fahrzeugarten/index.ts';

/** Vehicles to choose from. One that shares its name says what sets it apart, as briefly as it can. */
export function fahrzeugwahl(staende: readonly Fahrzeugstand[], { mitArt = false } = {}): Wahl[] {
  const alle = staende.map((stand) => bezeichnungen(stand).slice(mitArt ? 1 : 0));
  return staende.map(({ fahrzeug }, i) => {
    const eigene = alle[i] ?? [];
    // Both Golfs read "Golf" and then "Golf (Auto)". At the third level one has its plate and the
    // other still reads "Golf (Auto)", so both are unique there.
    const eindeutig = eigene.find((text, stufe) =>
      alle.every((andere, j) => i === j || andere[stufe] !== text),
    );
    // Without a unique level the longest text is used, so two labels can still be equal.
    return { wert: fahrzeug.id, label: eindeutig ?? eigene.at(-1) ?? '' };
  });
}

/** From the shortest to the longest. */
function bezeichnungen(stand: Fahrzeugstand): string[] {
  const { fahrzeug, aktuell } = stand;
  const { kennzeichen, registriernummer } = aktuell.werte;
  const artName = art(fahrzeug.art)?.name;
  const nummer = alsText(kennzeichen) || alsText(registriernummer);
  const [tag, uhrzeit] = Hilfen.zeitpunkt(fahrzeug.erstelltAm).split(', ');
  const angelegt = [artName, nummer, `angelegt am ${tag}`];
  const zusaetze = [[], [artName], [artName, nummer], angelegt, [...angelegt, uhrzeit]];
  return zusaetze.map((zusatz) => {
    const text = zusatz.filter(Boolean).join(', ');
    return text ? `${nameVon(stand)} (${text})` : nameVon(stand);
  });
}
