/*
 * Types the server for TypeScript callers; its `beenden` also ends the account service passed in.
 */
import type { Dienst } from '../dienst/dienst.ts';

export function adressen(rechner: string, port: number): string[];

export function dienen(
  ordner: string,
  wie?: { port?: number; rechner?: string; dienst?: Dienst | null },
): Promise<{ adresse: string; beenden(): Promise<void> }>;
