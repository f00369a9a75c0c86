/**
 * Reads XML by scanning forward, without a document tree: route files come cut off, mixed and up to
 * 20 MB long. Every function here passes over its text once, whatever is missing in it.
 */

export type XmlElement = { attribute: string; inhalt: string };

/**
 * Every element of a name, in file order, wherever it stands. An element without a closing tag of its
 * own counts with an empty content.
 */
export function* elemente(text: string, name: string): Generator<XmlElement> {
  const marke = new RegExp(`<(/?)${name}(?!\\w)`, 'gi');
  let offen: { attribute: string; ab: number } | null = null;
  for (let treffer = marke.exec(text); treffer; treffer = marke.exec(text)) {
    if (treffer[1]) {
      if (offen) yield { attribute: offen.attribute, inhalt: text.slice(offen.ab, treffer.index) };
      offen = null;
      continue;
    }
    if (offen) yield { attribute: offen.attribute, inhalt: '' };
    const ende = text.indexOf('>', marke.lastIndex);
    if (ende === -1) return;
    const attribute = text.slice(marke.lastIndex, ende);
    marke.lastIndex = ende + 1;
    const leer = attribute.trimEnd().endsWith('/');
    if (leer) yield { attribute, inhalt: '' };
    offen = leer ? null : { attribute, ab: ende + 1 };
  }
  if (offen) yield { attribute: offen.attribute, inhalt: '' };
}

/** The content of the first element of a name; empty when there is none. */
export function ersterInhalt(text: string, name: string): string {
  const [erstes] = elemente(text, name);
  return erstes?.inhalt ?? '';
}

/** The decoded text of the first element of a name; empty when there is none. */
export function elementText(text: string, name: string): string {
  return dekodiert(ersterInhalt(text, name));
}

/** Prepares the reading of an attribute, since a file holds it hundreds of thousands of times. */
export function attributLeser(name: string): (attribute: string) => string | null {
  const muster = new RegExp(`(?<![\\w:.-])${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`, 'i');
  return (attribute) => {
    const treffer = muster.exec(attribute);
    return treffer?.[1] ?? treffer?.[2] ?? null;
  };
}

export function ohneKommentare(text: string): string {
  return bereicheErsetzen(
    text,
    ['<!--', '-->'],
    () => '',
    (aussen) => aussen,
  );
}

/** Element text as its author wrote it: entities decoded, CDATA sections taken as they are. */
export function dekodiert(text: string): string {
  return bereicheErsetzen(text, ['<![CDATA[', ']]>'], (innen) => innen, entitaetenDekodiert).trim();
}

/** Changes what stands between two marks and what stands outside; a range without an end is outside. */
function bereicheErsetzen(
  text: string,
  [anfang, ende]: [string, string],
  innen: (teil: string) => string,
  aussen: (teil: string) => string,
): string {
  let ergebnis = '';
  let ab = 0;
  for (;;) {
    const von = text.indexOf(anfang, ab);
    const bis = von === -1 ? -1 : text.indexOf(ende, von + anfang.length);
    if (bis === -1) return ergebnis + aussen(text.slice(ab));
    ergebnis += aussen(text.slice(ab, von)) + innen(text.slice(von + anfang.length, bis));
    ab = bis + ende.length;
  }
}

const ENTITAETEN: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };

function entitaetenDekodiert(text: string): string {
  return text.replace(
    /&(?:#(\d+)|#x([\da-f]+)|(amp|lt|gt|quot|apos));/gi,
    (ganz, dezimal?: string, hex?: string, name?: string) => {
      if (name) return ENTITAETEN[name.toLowerCase()] ?? ganz;
      return zeichen(dezimal ? Number.parseInt(dezimal, 10) : Number.parseInt(hex ?? '', 16));
    },
  );
}

/** A number that stands for no character becomes the replacement character. */
function zeichen(nummer: number): string {
  const istZeichen = nummer > 0 && nummer <= 0x10ffff && !(nummer >= 0xd800 && nummer <= 0xdfff);
  return istZeichen ? String.fromCodePoint(nummer) : '\uFFFD';
}
