export function chromiumPfad(): string | null;
export function programmPfad(...namen: string[]): string | null;
