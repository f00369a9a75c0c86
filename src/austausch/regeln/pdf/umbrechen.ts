import { alsText, type Druckwert, inPunkten, tausendstel } from './text.ts';

/** A text with its width in thousandths of the font size. */
type Stueck = { text: string; laenge: number };
type Mass = { passt: (laenge: number) => boolean; fett: boolean };

const LEER: Stueck = { text: '', laenge: 0 };

/** Fills lines of at most `maxBreite` points word by word; line feeds in the text start new lines. */
export function umbrechen(
  text: Druckwert,
  maxBreite: number,
  groesse: number,
  fett = false,
): string[] {
  const mass = { passt: (laenge: number) => inPunkten(laenge, groesse) <= maxBreite, fett };
  return alsText(text)
    .split(/\r?\n/)
    .flatMap((absatz) => absatzUmbrechen(absatz, mass));
}

function absatzUmbrechen(absatz: string, mass: Mass): string[] {
  const fertig: string[] = [];
  let zeile = LEER;
  for (const wort of absatz.split(/\s+/).filter(Boolean)) {
    const neues = { text: wort, laenge: tausendstel(wort, mass.fett) };
    const laenger = zeile === LEER ? neues : verbunden(zeile, neues, mass);
    if (mass.passt(laenger.laenge)) {
      zeile = laenger;
      continue;
    }
    if (zeile !== LEER) fertig.push(zeile.text);
    zeile = mass.passt(neues.laenge) ? neues : zerschnitten(wort, mass, fertig);
  }
  fertig.push(zeile.text);
  return fertig;
}

function verbunden(zeile: Stueck, wort: Stueck, { fett }: Mass): Stueck {
  return {
    text: `${zeile.text} ${wort.text}`,
    laenge: zeile.laenge + tausendstel(' ', fett) + wort.laenge,
  };
}

/** Puts the full pieces of a word wider than a line into `fertig` and returns the rest. */
function zerschnitten(wort: string, { passt, fett }: Mass, fertig: string[]): Stueck {
  let anfang = 0;
  let laenge = 0;
  for (let i = 0; i < wort.length; i++) {
    const einheit = tausendstel(wort.charAt(i), fett);
    if (i > anfang && !passt(laenge + einheit)) {
      fertig.push(wort.slice(anfang, i));
      anfang = i;
      laenge = 0;
    }
    laenge += einheit;
  }
  return { text: wort.slice(anfang), laenge };
}
