// Passwords, codes and tokens. Of each only what can't be turned back is stored.
import {
  createHash,
  createHmac,
  randomBytes,
  randomInt,
  scrypt,
  timingSafeEqual,
} from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { CODE_ZEICHEN } from '../src/freigaben/regeln/codes.ts';

const gestreckt = promisify<Buffer, string, number, Buffer>(scrypt);

export class Geheimnisse {
  private readonly pepper: string;

  constructor(pepper: string) {
    this.pepper = pepper;
  }

  /** Short texts could be guessed from a plain fingerprint, so theirs is keyed. */
  kurzAbdruck(text: string): string {
    return createHmac('sha256', this.pepper).update(text).digest('hex');
  }

  /** Slow on purpose, and so beside the thread that serves all others. */
  async passwortAbdruck(passwort: string, salz = randomBytes(16).toString('hex')): Promise<string> {
    const gepfeffert = createHmac('sha256', this.pepper).update(passwort).digest();
    return `${salz}:${(await gestreckt(gepfeffert, salz, 32)).toString('hex')}`;
  }

  /** Takes as long for an account that has no password, or doesn't exist. */
  async passwortStimmt(passwort: string, abdruck: string | null | undefined): Promise<boolean> {
    const [salz = ''] = (abdruck ?? ':').split(':');
    return gleich(await this.passwortAbdruck(passwort, salz), abdruck ?? '');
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
