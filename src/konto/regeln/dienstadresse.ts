/** Where the account service is, and how an address of it is written. */

import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { KONTODIENST } from '../../kern/regeln/programm/bau.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import { alsText } from '../../kern/regeln/werte.ts';

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly kontoDienstUrl?: string | null;
    readonly kontoEmail?: string | null;
  }
}

const LOKAL = /^http:\/\/(?:localhost|127\.0\.0\.1)(?::\d{1,5})?(?:\/|$)/i;

/** The base address from what was typed or pasted; only this machine may be asked without https. */
export function dienstAdresse(
  roh: unknown,
): { ok: true; url: string } | { ok: false; fehler: string } {
  const text = alsText(roh);
  const lokal = LOKAL.test(text);
  if (!text) return { ok: false, fehler: 'Bitte die Adresse des Konto-Dienstes eintragen.' };
  if (/\s/.test(text))
    return { ok: false, fehler: 'Die Adresse darf keine Leerzeichen enthalten.' };
  if (!lokal && !/^https:\/\//i.test(text)) {
    return { ok: false, fehler: 'Die Adresse muss mit https:// beginnen.' };
  }
  const [, ursprung, pfad = ''] =
    /^(https?:\/\/[a-z\d.-]+(?::\d{1,5})?)(\/[^?#]*)?(?:[?#]|$)/i.exec(text) ?? [];
  if (!ursprung || !(lokal || ursprung.includes('.'))) {
    return { ok: false, fehler: 'Das ist keine gültige Adresse.' };
  }
  const basis = pfad.replace(/\/+$/, '').replace(/\/(?:gesundheit|konto)(?:\/.*)?$/i, '');
  return { ok: true, url: ursprung.toLowerCase() + basis };
}

export function kontoUrlVon(geraet: GeraetDokument | null): string {
  return geraet?.kontoDienstUrl || KONTODIENST;
}

/** The service refuses versions that it no longer serves. */
export function mitAppVersion(url: string): string {
  if (/[?&]app=/.test(url)) return url;
  return `${url}${url.includes('?') ? '&' : '?'}app=${encodeURIComponent(VERSION)}`;
}
