/**
 * Gives TypeScript the types of the functions in chromium.mjs.
 */
export function chromiumPfad(): string | null;
export function programmPfad(...namen: string[]): string | null;
export function chromiumStart(): { executablePath: string | undefined; args: string[] };
