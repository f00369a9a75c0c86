/*
 * Puts page commands and pictures together into the bytes of a PDF file. The objects are built
 * first as lists of parts, then framed with their numbers while a running length records where
 * each one begins. Those offsets become the cross-reference table, and the parts are copied into
 * one array at the end. Object numbers follow from the order of the list, so the references inside
 * the objects depend on that order.
 */
import { SEITE_B, SEITE_H } from './masse.ts';
import type { Bild, Seite } from './seitenfluss.ts';

export type Dateiinhalt = {
  seiten: readonly Seite[];
  bilder: readonly Bild[];
  titel: string;
  datum?: string | null;
};

/** Every text in here is plain ASCII, so its length counts bytes. */
type Teil = string | Uint8Array;

const HERSTELLER = 'Drovalin';
/**
 * Objects 1 to 5 are the catalog, the page tree, the two fonts and the properties; pages begin
 * after them.
 */
const ERSTE_SEITE = 6;

/** Writes a PDF 1.4 file: numbered objects, the table of their offsets, the trailer. */
export function dateiSchreiben(inhalt: Dateiinhalt): Uint8Array<ArrayBuffer> {
  // The bytes above 127 tell transfer programs that the file is not text.
  const teile: Teil[] = ['%PDF-1.4\n%', Uint8Array.of(0xe2, 0xe3, 0xcf, 0xd3), '\n'];
  let laenge = laengeVon(teile);
  const stellen = objekte(inhalt).map((objekt, i) => {
    // The offset is taken before the object is added, because the table must point at its first
    // byte.
    const stelle = laenge;
    const zeilen = [`${i + 1} 0 obj\n`, ...objekt, '\nendobj\n'];
    teile.push(...zeilen);
    laenge += laengeVon(zeilen);
    return stelle;
  });
  teile.push(verzeichnis(stellen, laenge));
  return zusammengefuegt(teile);
}

/**
 * The position in the returned list decides the number, so a new object in front shifts the fixed
 * references 2 0 R to 5 0 R and the first page. Each page takes two numbers, itself and its
 * content. With two pages these are 6 and 7, 8 and 9, and picture 1 becomes object 10.
 */
function objekte({ seiten, bilder, titel, datum }: Dateiinhalt): Teil[][] {
  const seitennummer = (i: number) => ERSTE_SEITE + 2 * i;
  const bildnummer = (k: number) => seitennummer(seiten.length) + k - 1;
  const kinder = seiten.map((_, i) => `${seitennummer(i)} 0 R`).join(' ');
  return [
    ['<< /Type /Catalog /Pages 2 0 R >>'],
    [`<< /Type /Pages /Kids [${kinder}] /Count ${seiten.length} >>`],
    [schriftobjekt('Helvetica')],
    [schriftobjekt('Helvetica-Bold')],
    [angaben(titel, datum)],
    ...seiten.flatMap((seite, i) => [
      [seitenobjekt(seite, seitennummer(i) + 1, bildnummer)],
      strom('', seite.befehle.join('\n')),
    ]),
    ...bilder.map(bildobjekt),
  ];
}

function schriftobjekt(name: string): string {
  return `<< /Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding >>`;
}

function angaben(titel: string, datum: Dateiinhalt['datum']): string {
  // Keeps the first 14 digits: 2026-05-04T10:11:12.345Z becomes 20260504101112. Without a date the
  // entry is left out.
  const erstellt = datum ? ` /CreationDate (D:${datum.replace(/\D/g, '').slice(0, 14)})` : '';
  return `<< /Title ${hexText(titel)} /Producer ${hexText(HERSTELLER)}${erstellt} >>`;
}

/** UTF-16 in hexadecimal digits holds every title, also what the fonts lack. */
function hexText(text: string): string {
  // Goes by UTF-16 units and not by characters, so an emoji gives its two surrogates, as the
  // format wants. FEFF in front marks the encoding.
  const einheiten = Array.from({ length: text.length }, (_, i) =>
    text.charCodeAt(i).toString(16).toUpperCase().padStart(4, '0'),
  );
  return `<FEFF${einheiten.join('')}>`;
}

function seitenobjekt(
  { bilder }: Seite,
  inhaltsnummer: number,
  bildnummer: (k: number) => number,
): string {
  // Pictures count from 1, and the name /Im1 must match the one used in the page's drawing
  // command.
  const verweise = bilder.map((k) => `/Im${k} ${bildnummer(k)} 0 R`).join(' ');
  const xobjekte = verweise && ` /XObject << ${verweise} >>`;
  return [
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${SEITE_B} ${SEITE_H}]`,
    `/Resources << /Font << /F1 3 0 R /F2 4 0 R >>${xobjekte} >>`,
    `/Contents ${inhaltsnummer} 0 R >>`,
  ].join(' ');
}

function bildobjekt({ breite, hoehe, komponenten, bytes }: Bild): Teil[] {
  const farbraum = komponenten === 1 ? '/DeviceGray' : '/DeviceRGB';
  const masse = `/Width ${breite} /Height ${hoehe} /ColorSpace ${farbraum} /BitsPerComponent 8`;
  // The JPEG bytes go in unchanged, since DCTDecode lets the viewer unpack them.
  return strom(`/Type /XObject /Subtype /Image ${masse} /Filter /DCTDecode `, bytes);
}

function strom(eigenschaften: string, inhalt: Teil): Teil[] {
  // The length counts the content alone, without the line break before endstream.
  return [`<< ${eigenschaften}/Length ${inhalt.length} >>\nstream\n`, inhalt, '\nendstream'];
}

function verzeichnis(stellen: readonly number[], anfang: number): string {
  const anzahl = stellen.length + 1;
  // Every entry must be exactly 20 bytes, as readers jump to it by number; the space before the
  // line break is part of that.
  const eintraege = stellen.map((stelle) => `${String(stelle).padStart(10, '0')} 00000 n \n`);
  return [
    `xref\n0 ${anzahl}\n0000000000 65535 f \n${eintraege.join('')}`,
    `trailer\n<< /Size ${anzahl} /Root 1 0 R /Info 5 0 R >>\n`,
    `startxref\n${anfang}\n%%EOF\n`,
  ].join('');
}

function zusammengefuegt(teile: readonly Teil[]): Uint8Array<ArrayBuffer> {
  const datei = new Uint8Array(laengeVon(teile));
  const schreiber = new TextEncoder();
  let stelle = 0;
  for (const teil of teile) {
    // Text and bytes advance by their own length, which is right for text because one ASCII
    // character is one byte.
    if (typeof teil === 'string') schreiber.encodeInto(teil, datei.subarray(stelle));
    else datei.set(teil, stelle);
    stelle += teil.length;
  }
  return datei;
}

function laengeVon(teile: readonly Teil[]): number {
  return teile.reduce((summe, teil) => summe + teil.length, 0);
}
