// German identity cards of both present designs, and the data page of a passport.
import { an, type Blatt, deutsch, type Papier } from '../papier.ts';
import { type Inhaber, kartenzone, passzone, zone } from './zone.ts';

/**
 * Dates are given year first, as werte holds them, and go through deutsch where they are printed.
 * One such record can feed both ausweis and reisepass, but the passport makes no use of titel,
 * anschrift, muster or nur.
 */
export type Ausweis = Inhaber & {
  readonly geburtsname?: string;
  /** Stands before the surname, and nowhere in the machine-readable zone. */
  readonly titel?: string;
  readonly geburtsort: string;
  readonly ausgestelltAm: string;
  readonly behoerde: string;
  readonly anschrift?: readonly [ort: string, strasse: string];
  readonly schrift: string;
  readonly name: string;
  /** The newer one has rows [a] and [b] for surname and name at birth. */
  readonly muster?: 2010 | 2021;
  /**
   * Limits the paper to one side, and the expected values to what that side shows. Without it both
   * sides become pages, front first.
   */
  readonly nur?: 'vorn' | 'hinten';
};

/**
 * Has to come first among the parts of a page: it covers the whole sheet, and its lower gradient
 * is opaque, so anything placed before it would be hidden.
 */
const GRUND = `<div style="position:absolute;inset:0;background:
  repeating-radial-gradient(circle at 20% 130%, rgb(90 150 170/.28) 0 .25mm, rgb(0 0 0/0) .25mm 1.1mm),
  linear-gradient(100deg,#dfe9e4,#f1ead9 60%,#dce6ee)"></div>`;
const BILD = (x: number, y: number, b: number, h: number) =>
  `<div style="position:absolute;left:${x}mm;top:${y}mm;width:${b}mm;height:${h}mm;background:radial-gradient(circle at 50% 38%,#8d7f73 24%,#c9c9c4 26% 60%,#777b80 62%)"></div>`;

/**
 * Builds both sides, then picks pages and expected values by the same key, so that they match. On
 * the back, names, date of birth, number and expiry come from the machine-readable zone alone.
 */
export function ausweis(a: Ausweis): Papier {
  const seiten = { vorn: vorderseite(a), hinten: rueckseite(a) };
  // With a title, the surname counts as right with or without it, as the front prints the two in
  // one line.
  const nachname = a.titel ? [a.nachname, `${a.titel} ${a.nachname}`] : a.nachname;
  const werte = {
    vorn: {
      nachname,
      vorname: a.vornamen,
      geburtsdatum: a.geburtsdatum,
      geburtsort: a.geburtsort,
      nummer: a.nummer,
      gueltigBis: a.gueltigBis,
    },
    hinten: {
      nachname: a.nachname,
      vorname: a.vornamen,
      geburtsdatum: a.geburtsdatum,
      nummer: a.nummer,
      gueltigBis: a.gueltigBis,
      ausgestelltAm: a.ausgestelltAm,
      aussteller: a.behoerde,
    },
  };
  // For both sides together the front is spread last, so its surname with the title form replaces
  // the plain one of the back. Issue date and authority come from the back only, the place of
  // birth from the front only.
  return {
    name: a.name,
    artId: 'DE_PAUSWG_PERSONALAUSWEIS',
    schrift: a.schrift,
    seiten: a.nur ? [seiten[a.nur]] : [seiten.vorn, seiten.hinten],
    werte: a.nur ? werte[a.nur] : { ...werte.hinten, ...werte.vorn },
  };
}

/**
 * Puts everything on one page, so there is one set of values. The surname is printed without any
 * title and needs a single form.
 */
export function reisepass(a: Ausweis): Papier {
  const { nachname, vornamen: vorname, geburtsdatum, geburtsort, nummer } = a;
  const { ausgestelltAm, gueltigBis, behoerde: aussteller } = a;
  const inhalt = [
    GRUND,
    BILD(5, 22, 33, 42),
    an(5, 4, 8.5, 'BUNDESREPUBLIK DEUTSCHLAND', 'font-weight:bold'),
    an(5, 8, 5, "FEDERAL REPUBLIC OF GERMANY / RÉPUBLIQUE FÉDÉRALE D'ALLEMAGNE"),
    an(5, 13, 9, 'REISEPASS', 'font-weight:bold'),
    an(26, 13.8, 6, 'PASSPORT / PASSEPORT'),
    feld(60, 12, 'Typ/Type/Type', 'P'),
    feld(74, 12, 'Kode/Code/Code', 'D'),
    feld(90, 12, 'Pass-Nr./Passport No./Passeport N°', nummer),
    feld(43, 20, '1 Name/Surname/Nom', gross(nachname)),
    a.geburtsname ? an(43, 26.2, 8, `GEB. ${gross(a.geburtsname)}`) : '',
    feld(43, 30, '2 Vornamen/Given names/Prénoms', gross(vorname)),
    feld(43, 37.5, '3 Geburtstag/Date of birth/Date de naissance', deutsch(geburtsdatum)),
    feld(95, 37.5, '4 Geschlecht/Sex/Sexe', a.geschlecht),
    feld(43, 45, '5 Staatsangehörigkeit/Nationality/Nationalité', 'DEUTSCH'),
    feld(95, 45, '6 Geburtsort/Place of birth', gross(geburtsort)),
    feld(43, 52.5, '7 Ausstellungsdatum/Date of issue', deutsch(ausgestelltAm)),
    feld(95, 52.5, '9 Behörde/Authority/Autorité', gross(aussteller)),
    feld(43, 60, '8 Gültig bis/Date of expiry/Date d’expiration', deutsch(gueltigBis)),
    zone(6, 73, passzone(a)),
  ].join('');
  return {
    name: a.name,
    artId: 'DE_PASSG_REISEPASS',
    schrift: a.schrift,
    seiten: [{ breite: 125, hoehe: 88, inhalt }],
    werte: {
      nachname,
      vorname,
      geburtsdatum,
      geburtsort,
      nummer,
      ausgestelltAm,
      gueltigBis,
      aussteller,
    },
  };
}

function vorderseite(a: Ausweis): Blatt {
  // Dropping an absent title before joining avoids a space in front of the surname.
  const nachname = gross([a.titel, a.nachname].filter(Boolean).join(' '));
  // A card without muster counts as the newer design; only 2010 selects the old layout, where the
  // name at birth follows "GEB." instead of [b].
  const neu = a.muster !== 2010;
  const name = neu
    ? [
        an(29, 12, 4.2, '[a] Name/Surname/Nom   [b] Geburtsname/Name at birth/Nom de naissance'),
        an(29, 14, 8, `<small>[a]</small> ${nachname}`),
        a.geburtsname ? an(29, 17.2, 8, `<small>[b]</small> ${gross(a.geburtsname)}`) : '',
      ]
    : [
        feld(29, 12, 'Name/Surname/Nom', nachname),
        a.geburtsname ? an(29, 17.2, 7, `GEB. ${gross(a.geburtsname)}`) : '',
      ];
  // The six digits at the lower right are computed from the card's number, so the same card always
  // gets the same ones. From the fourth character on it is read in base 36: a rest of 00000A gives
  // 10, padded with ones to 111110.
  const inhalt = [
    GRUND,
    BILD(3, 13, 23, 30),
    an(3, 2.5, 7.5, 'BUNDESREPUBLIK DEUTSCHLAND', 'font-weight:bold'),
    an(3, 5.6, 4, "FEDERAL REPUBLIC OF GERMANY / RÉPUBLIQUE FÉDÉRALE D'ALLEMAGNE"),
    an(3, 8, 7, 'PERSONALAUSWEIS', 'font-weight:bold'),
    an(33, 8.6, 4.2, "IDENTITY CARD / CARTE D'IDENTITÉ"),
    an(64, 7.4, 9, a.nummer, 'font-weight:bold'),
    ...name,
    feld(29, 21.5, 'Vornamen/Given names/Prénoms', gross(a.vornamen)),
    feld(29, 28, 'Geburtstag/Date of birth/Date de naissance', deutsch(a.geburtsdatum)),
    feld(62, 28, 'Staatsangehörigkeit/Nationality', 'DEUTSCH'),
    feld(29, 34.5, 'Geburtsort/Place of birth/Lieu de naissance', gross(a.geburtsort)),
    feld(29, 41, "Gültig bis/Date of expiry/Date d'expiration", deutsch(a.gueltigBis)),
    an(70, 44, 8, String(Number.parseInt(a.nummer.slice(3), 36) % 900_000).padStart(6, '1')),
    an(3, 48, 4, 'Unterschrift der Inhaberin/des Inhabers · Signature of bearer'),
  ].join('');
  return { ...KARTE, inhalt };
}

/**
 * Height and eye colour are fixed, and a default address fills in when none is given. None of
 * these appear in werte.
 */
function rueckseite(a: Ausweis): Blatt {
  const [ort, strasse] = a.anschrift ?? ['37073 GÖTTINGEN', 'LINDENWEG 7'];
  const inhalt = [
    GRUND,
    feld(4, 3, 'Anschrift/Address/Adresse', ort),
    an(4, 8.4, 8, strasse),
    feld(4, 14, 'Größe/Height/Taille', '174 cm'),
    feld(4, 21, 'Augenfarbe/Colour of eyes/Couleur des yeux', 'BLAUGRAU'),
    feld(48, 3, 'Behörde/Authority/Autorité', gross(a.behoerde)),
    feld(48, 10, 'Datum/Date/Date', deutsch(a.ausgestelltAm)),
    an(48, 17, 4, 'Ordens- oder Künstlername\nReligious name or pseudonym'),
    zone(5, 36, kartenzone(a)),
  ].join('');
  return { ...KARTE, inhalt };
}

const KARTE = { breite: 85.6, hoehe: 54 };

/**
 * The value sits 2 mm below its caption. In the address at y = 3 it stands at 5, which leaves room
 * for the street at 8.4.
 */
function feld(x: number, y: number, beschriftung: string, wert: string): string {
  return an(x, y, 4.2, beschriftung) + an(x, y + 2, 8, wert);
}

/**
 * Changes only what is printed. Note that ß becomes SS, so "Weiß" appears as "WEISS" while werte
 * keeps the spelling given.
 */
function gross(text: string): string {
  return text.toUpperCase();
}
