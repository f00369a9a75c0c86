/** Where the account service is, and how an address of it is written. */

import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { KONTODIENST } from '../../kern/regeln/programm/bau.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import { alsText } from '../../kern/regeln/werte.ts';

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly kontoDienstUrl?: string | null;
    readonly kontoEmail?: string | null;
    /** The account's data room at the service. With the keyword it makes the key. */
    readonly kontoDatenraumId?: string | null;
    /** The instant of the sign-in; it also tells one sign-in from the next. */
    readonly kontoSeit?: string | null;
    readonly kontoGeraetId?: string;
    readonly rolle?: string | null;
    readonly rolleAm?: string | null;
  }
}

const LOKAL = /^http:\/\/(?:localhost|127\.0\.0\.1)(?::\d{1,5})?(?:\/|$)/i;

type Adresse = { ok: true; url: string } | { ok: false; fehler: string };

export function dienstAdresse(roh: unknown): Adresse {
  return basisadresse(roh, {
    fehlt: 'Bitte die Adresse des Konto-Dienstes eintragen.',
    aufruf: /\/(?:gesundheit|konto)(?:\/.*)?$/i,
    auchHier: true,
  });
}

/**
 * The base address of a service from what was typed or pasted, without the path of a call. With
 * `auchHier` a service on this machine may be asked without https.
 */
export function basisadresse(
  roh: unknown,
  dienst: { readonly fehlt: string; readonly aufruf: RegExp; readonly auchHier?: boolean },
): Adresse {
  const text = alsText(roh);
  const lokal = dienst.auchHier === true && LOKAL.test(text);
  if (!text) return { ok: false, fehler: dienst.fehlt };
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
  const basis = pfad.replace(/\/+$/, '').replace(dienst.aufruf, '');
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
