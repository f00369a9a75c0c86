/**
 * JSON that another person or device has written. A value that brings a `toString` of its own can't
 * become a text any more: whatever shows it, sorts it or compares it would fail, so these names stay out.
 */
export function fremdesJson(text: string): unknown {
  const kommtVor = VERDAECHTIG.test(text);
  return JSON.parse(text, kommtVor ? ohneUmwandlung : undefined);
}

/** The names as they are, or hidden behind an escape. */
const VERDAECHTIG = /toString|valueOf|\\u/;

function ohneUmwandlung(name: string, wert: unknown): unknown {
  return name === 'toString' || name === 'valueOf' ? undefined : wert;
}
