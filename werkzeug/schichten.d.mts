/**
 * Types the layer check, where an empty list or `true` means no breach.
 */
export function verstoesse(quellen: ReadonlyMap<string, string>): string[];
export function schichtenPruefen(): boolean;
