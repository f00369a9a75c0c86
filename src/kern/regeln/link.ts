import { alsText } from './werte.ts';

/** The address in its standard form; nothing for a text that is no link to a page of the web. */
export function normalisiereLink(text: unknown): string | null {
  const eingabe = alsText(text);
  const mitSchema = /^[a-z][a-z\d+.-]*:/i.test(eingabe) ? eingabe : `https://${eingabe}`;
  try {
    const { protocol, hostname, href } = new URL(mitSchema);
    const imNetz = protocol === 'http:' || protocol === 'https:';
    return imNetz && (hostname.includes('.') || hostname === 'localhost') ? href : null;
  } catch {
    return null;
  }
}
