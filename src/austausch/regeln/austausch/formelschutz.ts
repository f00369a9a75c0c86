const FORMELANFANG = /^[=+\-@\t\r]/;
const ZAHL_ODER_TELEFON = /^[+-]\d[\d .,/()-]*$/;

/**
 * The text with an apostrophe in front where a spreadsheet program would take it for a formula:
 * another person may have typed it. The import takes the apostrophe off again.
 */
export function textZelle(text: string): string {
  return FORMELANFANG.test(text) && !ZAHL_ODER_TELEFON.test(text) ? `'${text}` : text;
}
