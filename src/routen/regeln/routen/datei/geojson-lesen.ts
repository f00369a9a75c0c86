/*
 * Turns GeoJSON text into one Geometrie that is filled in place: besuchen walks collections and
 * features, geometrieLesen sorts coordinates by geometry type, and positionen pushes what wegpunkt
 * accepts. Parsed values are of unknown shape, so each level goes through alsObjekt or alsListe
 * before it is used. Broken JSON makes JSON.parse throw, which the caller has to catch.
 */
import { alsListe } from '../../../../kern/regeln/werte.ts';
import { type Geometrie, wegpunkt } from '../punkt.ts';

type Objekt = Record<string, unknown>;

/** GeoJSON knows no routes: its lines are tracks, its points are marks. */
export function geojsonLesen(text: string): Geometrie {
  const ergebnis: Geometrie = { name: null, route: [], spur: [], marken: [] };
  besuchen(JSON.parse(text), ergebnis);
  return ergebnis;
}

function besuchen(wert: unknown, ergebnis: Geometrie): void {
  const objekt = alsObjekt(wert);
  if (objekt.type === 'FeatureCollection') {
    ergebnis.name ??= alsName(objekt.name);
    for (const feature of alsListe(objekt.features)) besuchen(feature, ergebnis);
  } else if (objekt.type === 'Feature') {
    const name = alsName(alsObjekt(objekt.properties).name);
    const geometrie = alsObjekt(objekt.geometry);
    // The first line feature with a name gives it to the whole way, unless the collection had one.
    // The name of a point stays with its mark.
    if (String(geometrie.type).includes('Line')) ergebnis.name ??= name;
    geometrieLesen(geometrie, name, ergebnis);
  } else {
    geometrieLesen(objekt, null, ergebnis);
  }
}

function geometrieLesen(geometrie: Objekt, name: string | null, ergebnis: Geometrie): void {
  const { type, coordinates } = geometrie;
  if (type === 'Point') {
    positionen([coordinates], name, ergebnis.marken);
  } else if (type === 'MultiPoint') {
    positionen(coordinates, name, ergebnis.marken);
  } else if (type === 'LineString') {
    positionen(coordinates, null, ergebnis.spur);
  } else if (type === 'MultiLineString') {
    for (const linie of alsListe(coordinates)) positionen(linie, null, ergebnis.spur);
  } else if (type === 'GeometryCollection') {
    for (const teil of alsListe(geometrie.geometries)) {
      geometrieLesen(alsObjekt(teil), name, ergebnis);
    }
  }
}

function positionen(liste: unknown, name: string | null, ziel: Geometrie['spur']): void {
  for (const position of alsListe(liste)) {
    // GeoJSON puts the longitude first, wegpunkt takes the latitude first: [9.5, 53.5] becomes
    // latitude 53.5 and longitude 9.5.
    const [laenge, breite] = alsListe(position);
    const punkt = wegpunkt(breite, laenge, name ?? '');
    if (punkt) ziel.push(punkt);
  }
}

function alsObjekt(wert: unknown): Objekt {
  return typeof wert === 'object' && wert !== null ? (wert as Objekt) : {};
}

function alsName(wert: unknown): string | null {
  // A blank name becomes null, so that ??= can still take a later one.
  return (typeof wert === 'string' && wert.trim()) || null;
}
