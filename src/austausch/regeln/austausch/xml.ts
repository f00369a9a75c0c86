/**
 * Reads XML by walking over its text, without a tree of the document. Files come from anywhere,
 * and one of 60 MB that never closes its tags must not stop the page: whatever the text holds,
 * each step goes on where the last one ended.
 */

/** An element: its attributes as written, its content, and where both lie in the text. */
export type Element = { kopf: string; inhalt: string; von: number; bis: number };

/** The elements of a name without prefix, each with everything up to the first end tag of that name. */
export function* elemente(xml: string, name: string): Generator<Element, void> {
  let nochEndTags = true;
  let tag = startTagAb(xml, name, 0);
  while (tag) {
    const { kopf, leer, von, bis } = tag;
    let ende = bis;
    if (!leer) ende = nochEndTags ? endTagAb(xml, name, bis) : -1;
    if (ende < 0) nochEndTags = false;
    else yield { kopf, inhalt: xml.slice(bis, ende), von, bis: ende };
    tag = startTagAb(xml, name, Math.max(bis, ende));
  }
}

/** `<x:row>` as `<row>`. */
export function ohnePraefixe(xml: string): string {
  return xml.replace(/(<\/?)[\w.-]{1,40}:/g, '$1');
}

export function erstesElement(xml: string, name: string): Element | undefined {
  return elemente(xml, name).next().value ?? undefined;
}

/** The attributes of a start tag; names with a prefix are taken as they are written. */
export function attribute(kopf: string): Map<string, string> {
  const werte = new Map<string, string>();
  for (let treffer = ATTRIBUT.exec(kopf); treffer; treffer = ATTRIBUT.exec(kopf)) {
    const [, name = '', doppelt, einfach] = treffer;
    werte.set(name, xmlEntschaerfen(doppelt ?? einfach ?? ''));
  }
  return werte;
}

/** Replaces references to characters; a reference to a character that can't exist vanishes. */
export function xmlEntschaerfen(text: string): string {
  if (!text.includes('&')) return text;
  return text.replace(VERWEIS, (_, name: string | undefined, dezimal?: string, hex?: string) => {
    if (name) return BENANNT[name] ?? '';
    const nummer = dezimal ? Number.parseInt(dezimal, 10) : Number.parseInt(hex ?? '', 16);
    return nummer <= LETZTES_ZEICHEN ? String.fromCodePoint(nummer) : '';
  });
}

/** Plain text of a string item: the pieces of rich text joined, without phonetic readings. */
export function textInnen(xml: string): string {
  let text = '';
  for (const { inhalt } of elemente(ohneElemente(xml, 'rPh'), 't')) text += zelltext(inhalt);
  return text;
}

/** Workbooks write what XML can't hold as `_x000D_`; a line ends with a line feed alone. */
export function zelltext(xml: string): string {
  return xmlEntschaerfen(xml)
    .replace(/_x([\da-fA-F]{4})_/g, (_, hex: string) =>
      String.fromCharCode(Number.parseInt(hex, 16)),
    )
    .replace(/\r\n?/g, '\n');
}

/** Text ready for a place between tags or in double quotes, without what XML can't hold. */
export function xmlMaskieren(text: string): string {
  return text.replace(UNERLAUBT_ODER_ZEICHENSETZUNG, (zeichen) => MASKIERT[zeichen] ?? '');
}

const BENANNT: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const MASKIERT: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const UNERLAUBT_ODER_ZEICHENSETZUNG = /[^\t\n\r\u0020-\uFFFD]|[&<>"]/g;
const VERWEIS = /&(?:(amp|lt|gt|quot|apos)|#(\d+)|#x([\da-fA-F]+));/g;
const LETZTES_ZEICHEN = 0x10ffff;
/** A name starts only where none is under way: a long name without a value is looked at once. */
const ATTRIBUT = /(?<![\w:.-])([\w:.-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

type StartTag = { kopf: string; leer: boolean; von: number; bis: number };

function startTagAb(xml: string, name: string, ab: number): StartTag | null {
  const von = tagAb(xml, `<${name}`, ab);
  if (von < 0) return null;
  const kopf = von + 1 + name.length;
  const ende = tagEnde(xml, kopf);
  if (ende < 0) return null;
  const leer = xml[ende - 1] === '/';
  return { kopf: xml.slice(kopf, leer ? ende - 1 : ende), leer, von, bis: ende + 1 };
}

function endTagAb(xml: string, name: string, ab: number): number {
  return tagAb(xml, `</${name}`, ab);
}

/** Where a tag begins whose name ends with `anfang`: `<c` finds `<c r="A1">` but not `<col>`. */
function tagAb(xml: string, anfang: string, ab: number): number {
  let ort = xml.indexOf(anfang, ab);
  while (ort >= 0 && !nameEndet(xml.charAt(ort + anfang.length))) {
    ort = xml.indexOf(anfang, ort + 1);
  }
  return ort;
}

function nameEndet(dahinter: string): boolean {
  return dahinter === '>' || dahinter === '/' || dahinter <= ' ';
}

/** The closing bracket of a start tag; one inside an attribute's value doesn't count. */
function tagEnde(xml: string, ab: number): number {
  for (let ort = ab; ort < xml.length; ort++) {
    const zeichen = xml.charAt(ort);
    if (zeichen === '>') return ort;
    if (zeichen === '"' || zeichen === "'") ort = xml.indexOf(zeichen, ort + 1);
    if (ort < 0) return -1;
  }
  return -1;
}

function ohneElemente(xml: string, name: string): string {
  let rest = '';
  let ort = 0;
  for (const { von, bis } of elemente(xml, name)) {
    rest += xml.slice(ort, von);
    ort = bis;
  }
  return rest + xml.slice(ort);
}
