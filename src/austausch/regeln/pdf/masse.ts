// An A4 page in points; y grows upwards from the lower edge.
export const SEITE_B = 595;
export const SEITE_H = 842;
export const rand = { links: 50, rechts: 50, oben: 56, unten: 56 };
export const nutzB = SEITE_B - rand.links - rand.rechts;
export const rechteKante = SEITE_B - rand.rechts;
export const SEITENANFANG = SEITE_H - rand.oben;
