// The card for skippers of pleasure craft, with the numbered fields of the international certificate.
import { an, deutsch, type Papier } from '../papier.ts';

/**
 * Dates are handed over in the form that deutsch takes; the page shows them converted, while werte
 * passes them on unconverted.
 */
export type Bootsfuehrerschein = Pick<Papier, 'name' | 'schrift'> & {
  readonly nachname: string;
  readonly vornamen: string;
  readonly geburtsdatum: string;
  readonly geburtsort: string;
  readonly ausgestelltAm: string;
  readonly nummer: string;
  readonly binnen?: 'Motor' | 'Segel' | 'Motor und Segel';
  readonly see?: 'Motor';
  readonly aussteller: string;
  /** Only numbers stand beside the values; what they mean is printed elsewhere. */
  readonly nurNummern?: true;
};

/**
 * Draws the one page and fills werte from the same record, so a changed field reaches both. The
 * variants of klassen in werte cover the short and the long names of the waters.
 */
export function bootsfuehrerschein(b: Bootsfuehrerschein): Papier {
  // With nurNummern the value stands to the right of its number, otherwise below number and
  // caption: for x 28 and y 12 it lands at 33/13.6 or at 28/13.8.
  const zeile = (x: number, y: number, nummer: string, titel: string, wert: string) =>
    b.nurNummern
      ? an(x, y + 2, 5, `${nummer}.`) + an(x + 5, y + 1.6, 7.5, wert)
      : an(x, y, 4, `${nummer}. ${titel}`, 'color:#234') + an(x, y + 1.8, 7.5, wert);
  // A missing water leaves undefined, which filter drops, so no blank line is printed. With
  // neither given, field 10 stays empty and klassen holds three empty strings.
  const bereiche = [
    b.binnen && `Binnenschifffahrtsstraßen (${b.binnen})`,
    b.see && `Seeschifffahrtsstraßen (${b.see})`,
  ].filter(Boolean);
  // The short names go into werte alone: with both waters „Binnen, See“ and „Binnen und See“.
  const gebiete = [b.binnen && 'Binnen', b.see && 'See'].filter(Boolean);
  // The background has to come first, as it covers the whole card and would paint over anything
  // placed before it.
  const inhalt = [
    '<div style="position:absolute;inset:0;background:repeating-radial-gradient(circle at 90% -20%,rgb(40 110 170/.2) 0 .2mm,rgb(0 0 0/0) .2mm 1.2mm),linear-gradient(120deg,#d9e8f2,#eef3ee)"></div>',
    an(4, 3, 6, 'BUNDESREPUBLIK DEUTSCHLAND'),
    an(4, 6, 10, 'Sportbootführerschein', 'font-weight:bold;color:#143a63'),
    an(4, 10.4, 4.2, 'International Certificate for Operators of Pleasure Craft'),
    '<div style="position:absolute;left:4mm;top:14mm;width:20mm;height:26mm;background:radial-gradient(circle at 50% 38%,#666 22%,#ccc 24% 60%,#888 62%)"></div>',
    zeile(28, 12, '1', 'Name / Surname', b.nachname),
    zeile(28, 17.5, '2', 'Vorname / Other names', b.vornamen),
    zeile(
      28,
      23,
      '3',
      'Geburtsdatum, -ort / Date and place of birth',
      `${deutsch(b.geburtsdatum)}, ${b.geburtsort}`,
    ),
    zeile(28, 28.5, '4', 'Ausfertigung / Date of issue', deutsch(b.ausgestelltAm)),
    zeile(58, 28.5, '5', 'Nummer / Number', b.nummer),
    zeile(28, 34, '10', 'Gültig für / Valid for', bereiche.join('\n')),
    zeile(28, 45, '13', 'Ausgestellt durch / Issued by', b.aussteller),
    an(4, 45, 4, '7. Unterschrift / Signature'),
  ].join('');
  return {
    name: b.name,
    artId: 'DE_SPFV_SBF',
    schrift: b.schrift,
    seiten: [{ breite: 85.6, hoehe: 54, inhalt }],
    werte: {
      nachname: b.nachname,
      vorname: b.vornamen,
      geburtsdatum: b.geburtsdatum,
      geburtsort: b.geburtsort,
      ausgestelltAm: b.ausgestelltAm,
      nummer: b.nummer,
      klassen: [gebiete.join(', '), gebiete.join(' und '), bereiche.join(', ')],
      aussteller: b.aussteller,
    },
  };
}
