/** A text as part of the name of a file that every system takes; nothing is left of mere signs. */
export function alsDateiname(text: string): string {
  return text
    .normalize('NFC')
    .replace(/[^\wÄÖÜäöüß-]+/g, '_')
    .replace(/^_+|_+$/g, '');
}
