// Vehicle papers from before 2005 with their 33 numbered lines, which stay valid until the keeper changes.
import { an } from '../papier.ts';
import { kasten } from './bausteine.ts';

/** Number, caption, column and width of its cell in parts of a line of twelve. */
const ZEILEN: readonly (readonly (readonly [nummer: number, titel: string, breite: number])[])[] = [
  [[1, 'Fahrzeug- und Aufbauart', 12]],
  [[2, 'Fahrzeughersteller', 12]],
  [[3, 'Typ und Ausführung', 12]],
  [[4, 'Fahrzeug-Ident.-Nr.', 12]],
  [
    [5, 'Antriebsart', 7],
    [6, 'Höchstgeschw. km/h', 5],
  ],
  [
    [7, 'Leistung kW bei min⁻¹', 7],
    [8, 'Hubraum cm³', 5],
  ],
  [
    [9, 'Nutzlast kg', 4],
    [10, 'Tank m³', 3],
    [12, 'Sitzpl. einschl. Führerpl.', 5],
  ],
  [[13, 'Maße über alles mm   Länge / Breite / Höhe', 12]],
  [
    [14, 'Leergewicht kg', 6],
    [15, 'Zul. Gesamtgewicht kg', 6],
  ],
  [[16, 'Zul. Achslast kg   vorn / mitten / hinten', 12]],
  [
    [18, 'Zahl der Achsen', 6],
    [19, 'davon angetrieben', 6],
  ],
  [[20, 'Bereifung vorn / hinten', 12]],
  [
    [28, 'Anhängelast kg mit Bremse', 6],
    [29, 'ohne Bremse', 6],
  ],
  [
    [30, 'Standgeräusch dB(A)', 6],
    [31, 'Fahrgeräusch dB(A)', 6],
  ],
  [[32, 'Tag der ersten Zulassung', 12]],
];

/** The numbered lines as a block; `zeile` is the height of one in millimetres. */
export function altzeilen(
  [x, y, breite]: readonly [number, number, number],
  zeile: number,
  werte: Readonly<Record<number, string>>,
  { eintrag = '', klein = 4.4, gross = 8 },
): string {
  return ZEILEN.flatMap((zellen, i) => {
    let links = x;
    return zellen.map(([nummer, titel, anteil]) => {
      const weite = (breite * anteil) / 12;
      const oben = y + i * zeile;
      const zelle = [
        kasten(links, oben, weite, zeile, 'border:.12mm solid #667'),
        an(links + 0.6, oben + 0.3, klein, `${nummer}  ${titel}`),
        an(links + 3, oben + klein * 0.48, gross, werte[nummer] ?? '–', eintrag),
      ];
      links += weite;
      return zelle.join('');
    });
  }).join('');
}
