// Passwords, codes and tokens. Of each only what can't be turned back is stored.
import {
  createHash,
  createHmac,
  randomBytes,
  randomInt,
  scryptSync,
  timingSafeEqual,
} from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { CODE_ZEICHEN } from '../src/freigaben/regeln/codes.ts';

export class Geheimnisse {
  private readonly pepper: string;

  constructor(pepper: string) {
    this.pepper = pepper;
  }

  /** Short texts could be guessed from a plain fingerprint, so theirs is keyed. */
  kurzAbdruck(text: string): string {
    return createHmac('sha256', this.pepper).update(text).digest('hex');
  }

  passwortAbdruck(passwort: string, salz = randomBytes(16).toString('hex')): string {
    const gepfeffert = createHmac('sha256', this.pepper).update(passwort).digest();
    return `${salz}:${scryptSync(gepfeffert, salz, 32).toString('hex')}`;
  }

  /** Takes as long for an account that has no password, or doesn't exist. */
  passwortStimmt(passwort: string, abdruck: string | null | undefined): boolean {
    const [salz = ''] = (abdruck ?? ':').split(':');
    return gleich(this.passwortAbdruck(passwort, salz), abdruck ?? '');
  }
}

export function neuesZeichen(): string {
  return randomBytes(32).toString('base64url');
}

export function zeichenAbdruck(zeichen: string): string {
  return createHash('sha256').update(zeichen).digest('hex');
}

export function neuerCode(): string {
  return String(randomInt(1_000_000)).padStart(6, '0');
}

/** An invitation's or a control's, which people read to each other. */
export function leihcode(laenge: number): string {
  return Array.from({ length: laenge }, () => CODE_ZEICHEN[randomInt(CODE_ZEICHEN.length)]).join(
    '',
  );
}

export function gleich(a: string, b: string): boolean {
  return a.length === b.length && timingSafeEqual(Buffer.from(a), Buffer.from(b));
}

/** Drawn at the first start and kept beside the data, readable by its owner only. */
export function pepperAus(ordner: string): string {
  const datei = join(ordner, 'pepper');
  if (!existsSync(datei)) {
    writeFileSync(datei, randomBytes(32).toString('hex'), { mode: 0o600, flag: 'wx' });
  }
  return readFileSync(datei, 'utf8').trim();
}
