import type { Ausgabeinhalt } from '../../daten/huelle/index.ts';
import { sichererTyp } from '../../regeln/dateityp.ts';

/**
 * Makes every temporary address of the system. Such an address has the application's own origin,
 * and files come from other people: a page or a drawing opened under it would run its script with
 * the whole store in reach. So the content gets a harmless type, whatever it claims to be. The
 * caller releases the address.
 */
export function dateiAdresse(inhalt: Ausgabeinhalt, mime?: string | null): string {
  const roh = inhalt instanceof Blob ? inhalt : new Blob([inhalt as BlobPart]);
  const type = sichererTyp({ inhalt: roh, mime: mime ?? null });
  return URL.createObjectURL(new Blob([roh], { type }));
}
