// Papers that never existed, drawn as a phone would photograph them. Nothing here may become
// friendlier to raise a figure: what capture can't read, it can't read.
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';

export type Stoerung = {
  readonly name: string;
  /** In degrees. */
  readonly neigung?: number;
  /**
   * Any value that isn't a multiple of 180 swaps the width and height of the photo, so small
   * angles belong in `neigung`, which is added to this one.
   */
  readonly drehung?: number;
  /** In pixels of the photo. */
  readonly unschaerfe?: number;
  readonly rauschen?: number;
  /** How much of the light one side of the photo loses. */
  readonly schatten?: number;
};

export type Papier = {
  readonly name: string;
  readonly artId: string;
  /** In pixels of the photo. */
  readonly breite: number;
  readonly hoehe: number;
  readonly seiten: readonly ((stift: Stift, schrift: string) => void)[];
  readonly werte: Readonly<Record<string, string>>;
};

type Stift = OffscreenCanvasRenderingContext2D;

/**
 * A canvas silently takes another font when the named one isn't installed, so a figure for a font
 * counts only where that font is present.
 */
export const SCHRIFTEN = ['DejaVu Sans', 'DejaVu Serif', 'Nimbus Sans Narrow'];

/**
 * The last entry combines four effects, each weaker than where it stands alone: blur 1 instead of
 * 2, noise 20 instead of 40.
 */
export const STOERUNGEN: readonly Stoerung[] = [
  { name: 'undisturbed' },
  { name: 'tilt of 3°', neigung: 3 },
  { name: 'quarter turn', drehung: 90 },
  { name: 'blur', unschaerfe: 2 },
  { name: 'noise', rauschen: 40 },
  { name: 'shadow', schatten: 0.6 },
  { name: 'all at once', neigung: -2, unschaerfe: 1, rauschen: 20, schatten: 0.4 },
];

/** Columns of caption and value, each at its place: x, y, size, text. */
type Satz = readonly (readonly [x: number, y: number, groesse: number, text: string])[];

/**
 * The number stands only in the zone on the back: after 'IDD<<' come the nine characters XA12B34C5
 * and then their check digit 1. `werte` holds the stored notation, so the printed 12.08.1974 is
 * 1974-08-12 there.
 */
const AUSWEIS: Papier = {
  name: 'identity card',
  artId: 'DE_PAUSWG_PERSONALAUSWEIS',
  breite: 1700,
  hoehe: 1070,
  seiten: [
    satz([
      [60, 70, 34, 'BUNDESREPUBLIK DEUTSCHLAND'],
      [60, 125, 38, 'PERSONALAUSWEIS'],
      [560, 125, 26, "IDENTITY CARD / CARTE D'IDENTITÉ"],
      [600, 215, 20, '(a) Name/Surname/Nom'],
      [600, 265, 44, 'MÜLLER-THÜRINGEN'],
      [600, 365, 20, 'Vornamen/Given names/Prénoms'],
      [600, 415, 44, 'JÖRG MATTHIAS'],
      [600, 500, 20, 'Geburtstag/Date of birth/Date de naissance'],
      [600, 548, 40, '12.08.1974'],
      [600, 635, 20, 'Geburtsort/Place of birth/Lieu de naissance'],
      [600, 683, 40, 'GÖTTINGEN'],
      [600, 770, 20, 'Gültig bis/Date of expiry/Date d’expiration'],
      [600, 818, 40, '30.04.2031'],
    ]),
    (stift, schrift) => {
      satz([
        [60, 90, 20, 'Anschrift/Address/Adresse'],
        [60, 135, 32, 'GÖTTINGEN'],
        [60, 175, 32, 'LINDENWEG 7'],
        [60, 270, 20, 'Größe/Height/Taille'],
        [60, 315, 32, '183 cm'],
      ])(stift, schrift);
      // Each line has exactly 30 characters. The names spell Ü as UE and are cut off at MATT, so
      // the full given names can only come from the front.
      zone(stift, [
        'IDD<<XA12B34C51<<<<<<<<<<<<<<<',
        '7408122M3104301D<<<<<<<<<<<<<0',
        'MUELLER<THUERINGEN<<JOERG<MATT',
      ]);
    },
  ],
  werte: {
    nachname: 'Müller-Thüringen',
    vorname: 'Jörg Matthias',
    geburtsdatum: '1974-08-12',
    geburtsort: 'Göttingen',
    nummer: 'XA12B34C5',
    gueltigBis: '2031-04-30',
  },
};

/**
 * Only the codes say what a value is, as no captions are printed. The cell P.2/P.4 holds two
 * numbers, of which `werte` expects the first: 110 of 110/3600.
 */
const ZULASSUNG: Papier = {
  name: 'vehicle paper',
  artId: 'DE_FZV_ZB_I',
  breite: 1700,
  hoehe: 1300,
  seiten: [
    satz([
      [60, 70, 36, 'Zulassungsbescheinigung Teil I'],
      ...spalten(60, 170, [
        ['A', 'GÖ-NK 712'],
        ['B', '05.06.2015'],
        ['D.1', 'NORDKRAFT'],
        ['D.2', 'N7'],
        ['D.3', 'WANDERER'],
        ['E', 'WNKZZZ10ZF1123456'],
        ['F.2', '3500'],
        ['G', '2890'],
      ]),
      ...spalten(900, 170, [
        ['P.1', '2287'],
        ['P.2/P.4', '110/3600'],
        ['P.3', 'DIESEL'],
        ['S.1', '4'],
        ['T', '140'],
        ['18', '5990'],
        ['19', '2050'],
        ['20', '2850'],
      ]),
    ]),
  ],
  werte: {
    kennzeichen: 'GÖ-NK 712',
    erstzulassung: '2015-06-05',
    marke: 'NORDKRAFT',
    typ: 'N7',
    modell: 'WANDERER',
    fin: 'WNKZZZ10ZF1123456',
    gesamtgewicht: '3500',
    leergewicht: '2890',
    hubraum: '2287',
    leistung: '110',
    kraftstoff: 'DIESEL',
    plaetze: '4',
    hoechstgeschwindigkeit: '140',
    laenge: '5990',
    breite: '2050',
    hoehe: '2850',
  },
};

/**
 * The sums work out: 1190.00 + 86.40 = 1276.40, 19 % of that is 242.52 when rounded, together
 * 1518.92. Only the last amount is the expected `betrag`, so a changed item means new sums down to
 * `werte`.
 */
const RECHNUNG: Papier = {
  name: 'invoice',
  artId: 'DE_RECHNUNG',
  breite: 1500,
  hoehe: 2100,
  seiten: [
    satz([
      [110, 170, 44, 'Bootswerft Jürgens'],
      [110, 215, 26, 'Am Hafen 3, 24103 Kiel'],
      [110, 480, 27, 'Herrn Jörg Müller, Lindenweg 7, Göttingen'],
      [110, 640, 36, 'Rechnung'],
      [110, 700, 27, 'Rechnungsnummer: 2026-0417'],
      [900, 700, 27, 'Rechnungsdatum: 05.06.2026'],
      [110, 830, 27, 'Antifouling erneuert, 14 Stunden'],
      [1180, 830, 27, '1.190,00'],
      [110, 880, 27, 'Opferanoden, 4 Stück'],
      [1180, 880, 27, '86,40'],
      [110, 980, 27, 'Zwischensumme'],
      [1180, 980, 27, '1.276,40'],
      [110, 1030, 27, 'Umsatzsteuer 19 %'],
      [1180, 1030, 27, '242,52'],
      [110, 1090, 30, 'Gesamtbetrag EUR'],
      [1180, 1090, 30, '1.518,92'],
    ]),
  ],
  werte: {
    lieferant: 'Bootswerft Jürgens',
    rechnungsnummer: '2026-0417',
    datum: '2026-06-05',
    betrag: '1518.92',
  },
};

/**
 * The front alone doesn't show the number, so it is taken out of the expected values; the other
 * values are all printed there.
 */
const { nummer: _, ...ohneNummer } = AUSWEIS.werte;

/** Without the zone nothing confirms the names. */
const VORDERSEITE: Papier = {
  ...AUSWEIS,
  name: 'front of an identity card',
  seiten: AUSWEIS.seiten.slice(0, 1),
  werte: ohneNummer,
};

export const PAPIERE = [AUSWEIS, VORDERSEITE, ZULASSUNG, RECHNUNG];

/** The photo of one side, lying on a wooden table. The same seed gives the same photo. */
export async function fotografiert(
  { breite, hoehe }: Papier,
  zeichnen: Papier['seiten'][number],
  schrift: string,
  { neigung = 0, drehung = 0, unschaerfe = 0, rauschen = 0, schatten = 0 }: Stoerung,
  saat: number,
): Promise<Blob> {
  const karte = neueFlaeche(breite, hoehe);
  // The ground fills the whole card, so it has to be painted before the text.
  untergrund(karte.stift, breite, hoehe);
  zeichnen(karte.stift, schrift);

  const quer = drehung % 180 !== 0;
  const rand = 1.3;
  // The identity card of 1700 by 1070 gives a photo of 2210 by 1391, after a quarter turn 1391 by
  // 2210. The margin leaves room for the corners of a tilted card.
  const foto = neueFlaeche((quer ? hoehe : breite) * rand, (quer ? breite : hoehe) * rand);
  const { stift, flaeche } = foto;
  // One sequence of numbers serves the boards first and the noise after them. Another order of
  // calls would change the photo that a given seed yields.
  const { zahl } = wuerfel(saat);
  stift.fillStyle = '#5d4027';
  stift.fillRect(0, 0, flaeche.width, flaeche.height);
  stift.strokeStyle = '#66472d';
  for (let y = 0; y < flaeche.height; y += 20 + zahl(20)) {
    stift.strokeRect(-5, y, flaeche.width + 10, 6);
  }
  stift.save();
  stift.translate(flaeche.width / 2, flaeche.height / 2);
  stift.rotate(((drehung + neigung) * Math.PI) / 180);
  // Set between `save` and `restore`, so it blurs the card but not the table. Shadow and noise
  // then cover the upright photo again, without the rotation.
  if (unschaerfe) stift.filter = `blur(${unschaerfe}px)`;
  stift.drawImage(karte.flaeche, -breite / 2, -hoehe / 2);
  stift.restore();
  if (schatten) {
    // Runs from the upper left to the lower right corner: clear for the first fifth of the way,
    // full from four fifths on. A `schatten` of 0.6 leaves 80 of a brightness of 200.
    const verlauf = stift.createLinearGradient(0, 0, flaeche.width, flaeche.height);
    verlauf.addColorStop(0.2, 'rgb(0 0 0 / 0)');
    verlauf.addColorStop(0.8, `rgb(0 0 0 / ${schatten})`);
    stift.fillStyle = verlauf;
    stift.fillRect(0, 0, flaeche.width, flaeche.height);
  }
  if (rauschen) {
    const bild = stift.getImageData(0, 0, flaeche.width, flaeche.height);
    for (let i = 0; i < bild.data.length; i += 4) {
      // One step for all three channels gives grey noise, not coloured. The pixel array clamps, so
      // 250 + 20 ends at 255, and alpha at `i + 3` stays as it is.
      const stufe = zahl(2 * rauschen) - rauschen;
      for (const kanal of [0, 1, 2]) bild.data[i + kanal] = (bild.data[i + kanal] ?? 0) + stufe;
    }
    stift.putImageData(bild, 0, 0);
  }
  return flaeche.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
}

function neueFlaeche(breite: number, hoehe: number) {
  const flaeche = new OffscreenCanvas(Math.round(breite), Math.round(hoehe));
  const stift = flaeche.getContext('2d');
  if (!stift) throw new Error('No drawing surface.');
  return { flaeche, stift };
}

/** Fine coloured waves, as on papers that nobody is to copy. */
function untergrund(stift: Stift, breite: number, hoehe: number): void {
  stift.fillStyle = '#f3f1e8';
  stift.fillRect(0, 0, breite, hoehe);
  stift.strokeStyle = 'rgb(90 150 170 / 35%)';
  // Starts above and ends below the card, as the waves swing 14 px to either side of their line.
  for (let y = -40; y < hoehe + 40; y += 14) {
    stift.beginPath();
    for (let x = 0; x <= breite; x += 20) stift.lineTo(x, y + 14 * Math.sin((x + 3 * y) / 90));
    stift.stroke();
  }
}

function satz(zeilen: Satz): Papier['seiten'][number] {
  return (stift, schrift) => {
    stift.fillStyle = '#23262b';
    for (const [x, y, groesse, text] of zeilen) {
      stift.font = `${groesse}px "${schrift}"`;
      // `y` is the baseline of the text, not its upper edge.
      stift.fillText(text, x, y);
    }
  };
}

/** Small codes before their values. */
function spalten(x: number, y: number, felder: readonly (readonly [string, string])[]): Satz {
  // The third field of a column that starts at 60, 170 has its code at 60, 420 and its value at
  // 190, 420.
  return felder.flatMap(([code, wert], i) => [
    [x, y + i * 125, 26, code] as const,
    [x + 130, y + i * 125, 40, wert] as const,
  ]);
}

/** Three lines of 30 characters in OCR-B fill the width of the card. */
function zone(stift: Stift, zeilen: readonly string[]): void {
  stift.fillStyle = '#23262b';
  stift.font = '100px "OCR B"';
  // Width grows with the size, so one measurement at 100 px is enough: 1800 px there would give a
  // size of 86.7. From x = 70 the line then ends at 1630 of 1700.
  const groesse = (100 * 1560) / stift.measureText('<'.repeat(30)).width;
  stift.font = `${groesse}px "OCR B"`;
  for (const [i, zeile] of zeilen.entries()) stift.fillText(zeile, 70, 760 + i * 110);
}
