const MIN_WORT = 4;
const STAMM = 5;

const UMSCHRIFT: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' };

/** Words that any report of a fault may hold, and that therefore tell two reports nothing. */
const FUELLWOERTER = new Set(
  `nicht kein keine keiner geht gehen wird werden habe haben sind sein mein meine dass dies diese
  aber auch nach beim wenn wieder schon noch sehr zeigt macht immer ganz einmal seit fahrzeug
  wohnmobil auto boot problem stoerung defekt kaputt funktioniert funktionieren manchmal ploetzlich
  komisch komische irgendwie etwas wegen ohne oder mehr dann bitte heute gestern jetzt`.split(
    /\s+/,
  ),
);

/** The beginnings of the telling words: „Kühlschrank“ and „Kühlung“ meet in „kuehl“. */
export function staemme(text: string | null | undefined): string[] {
  const woerter = String(text ?? '')
    .toLowerCase()
    .replace(/[äöüß]/g, (zeichen) => UMSCHRIFT[zeichen] ?? zeichen)
    .split(/[^a-z0-9]+/)
    .filter((wort) => wort.length >= MIN_WORT && !FUELLWOERTER.has(wort) && !/^\d+$/.test(wort));
  return [...new Set(woerter.map((wort) => wort.slice(0, STAMM)))];
}

/** How many of the stems occur in the texts. */
export function gemeinsame(gesucht: readonly string[], texte: readonly unknown[]): number {
  const vorhanden = staemme(texte.join(' '));
  return gesucht.filter((stamm) => vorhanden.includes(stamm)).length;
}
