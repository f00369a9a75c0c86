// The machine-readable zones of identity cards and passports, with their check digits.
import { an } from '../papier.ts';

export type Inhaber = {
  readonly nachname: string;
  readonly vornamen: string;
  readonly geburtsdatum: string;
  readonly gueltigBis: string;
  readonly nummer: string;
  readonly geschlecht: 'F' | 'M' | '<';
  /** In letters of the international standard; Germany where none is given. */
  readonly staat?: string;
};

/** Three lines of 30 characters. */
export function kartenzone(p: Inhaber): string[] {
  // Two letters, three for the state and ten for the number with its digit make 15, and fillers
  // the rest. A number beyond nine characters would shift what follows.
  const erste = `ID${staat(p)}${nummer(p)}`.padEnd(30, '<');
  const daten = `${mitZiffer(tag(p.geburtsdatum))}${p.geschlecht}${mitZiffer(tag(p.gueltigBis))}`;
  // Filled to 29, as the last place is for the digit over everything.
  const zweite = `${daten}${staat(p)}`.padEnd(29, '<');
  // Takes the upper line from its sixth character, then both dates with their digits and the
  // fillers, but skips sex at index 7 and the state at 15 to 17.
  const gesamt = erste.slice(5) + zweite.slice(0, 7) + zweite.slice(8, 15) + zweite.slice(18);
  return [erste, zweite + ziffer(gesamt), namen(p, 30)];
}

/** Two lines of 44. */
export function passzone(p: Inhaber): string[] {
  const daten = `${mitZiffer(tag(p.geburtsdatum))}${p.geschlecht}${mitZiffer(tag(p.gueltigBis))}`;
  const zweite = `${nummer(p)}${staat(p)}${daten}`.padEnd(43, '<');
  // Skips the state at 10 to 12 and sex at 20.
  const gesamt = zweite.slice(0, 10) + zweite.slice(13, 20) + zweite.slice(21);
  return [`P<${staat(p)}${namen(p, 39)}`, zweite + ziffer(gesamt)];
}

/** In OCR-B, ten characters an inch, as the standard has it. */
export function zone(x: number, y: number, zeilen: readonly string[]): string {
  const stil = "font-family:'OCR B';letter-spacing:0;color:#111";
  // The fillers are escaped here and not earlier, so lengths and digits are reckoned on the bare
  // characters.
  return zeilen
    .map((zeile, i) => an(x, y + i * 4.3, 10.2, zeile.replaceAll('<', '&lt;'), stil))
    .join('');
}

function staat({ staat = 'D' }: Inhaber): string {
  return staat.padEnd(3, '<');
}

function nummer(p: Inhaber): string {
  return mitZiffer(p.nummer.replaceAll(' ', '').padEnd(9, '<'));
}

/**
 * A long surname may push the first names out, as the end is cut off.
 */
function namen({ nachname, vornamen }: Inhaber, laenge: number): string {
  const text = `${lateinisch(nachname)}<<${lateinisch(vornamen)}`;
  return text.slice(0, laenge).padEnd(laenge, '<');
}

function lateinisch(name: string): string {
  const umlaute: Record<string, string> = { Ä: 'AE', Ö: 'OE', Ü: 'UE', ß: 'SS' };
  // „Müller-Groß“ becomes „MUELLER<GROSS“. Umlauts must go before the last step, which turns
  // whatever is not A to Z into a filler.
  return name
    .replace(/[äöü]/g, (buchstabe) => buchstabe.toUpperCase())
    .replace(/[ÄÖÜß]/g, (buchstabe) => umlaute[buchstabe] ?? '')
    .toUpperCase()
    .replace(/[^A-Z]/g, '<');
}

/**
 * „1964-08-12“ becomes „640812“.
 */
function tag(iso: string): string {
  return iso.replaceAll('-', '').slice(2);
}

function mitZiffer(text: string): string {
  return text + ziffer(text);
}

/** Weights 7, 3 and 1 in turn; letters count from ten. */
function ziffer(text: string): string {
  const werte = Array.from(text, (z) => (z === '<' ? 0 : Number.parseInt(z, 36)));
  // For „640812“: 42 + 12 + 0 + 56 + 3 + 2 = 115, so the digit is 5.
  return String(werte.reduce((summe, wert, i) => summe + wert * ([7, 3, 1][i % 3] ?? 0), 0) % 10);
}
