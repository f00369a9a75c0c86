/** What somebody in distress has chosen and typed. A change of page must not cost him any of it. */
export interface Wahl {
  stufe: string | null;
  vorfall: string | null;
  eigen: string;
  km: string;
  kanal: string;
  sprache: string;
  /** Until he chooses, the boat's own values propose one. */
  revier: 'see' | 'binnen' | null;
  boot: string | null;
  /** As typed; until then the crew of the trip counts. */
  personen: string | null;
}

const GILT_MS = 15 * 60_000;

let notfunkWahl = leer();
let benutztMs = 0;

/** After a quarter of an hour it is another emergency. */
export function wahlHolen(jetzt: number): Wahl {
  if (jetzt - benutztMs > GILT_MS) notfunkWahl = leer();
  benutztMs = jetzt;
  return notfunkWahl;
}

/** Whoever stays on the page for long goes on with the same emergency after a look elsewhere. */
export function wahlVerlassen(jetzt: number): void {
  benutztMs = jetzt;
}

function leer(): Wahl {
  const ohne = { stufe: null, vorfall: null, revier: null, boot: null, personen: null };
  return { ...ohne, eigen: '', km: '', kanal: '', sprache: 'de' };
}
