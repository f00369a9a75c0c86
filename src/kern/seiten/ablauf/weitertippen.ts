type Feld = HTMLInputElement | HTMLSelectElement;

let besuch: unknown;
/** By the identifier of a field, how to read what was entered in it since the renewal began. */
let begonnene = new Map<string, () => string | undefined>();

/**
 * A page that is about to renew itself stands and can be typed in until the new one takes its place.
 * Forms keep their draft anyway; this is for the fields that stand alone.
 */
export function felderHalten(): void {
  besuch = history.state?.besuch;
  const felder = document.querySelectorAll<Feld>('main :is(input, select)[id]');
  begonnene = new Map(
    Array.from(felder, (feld) => {
      const { id, value } = feld;
      return [id, () => (feld.value === value ? undefined : feld.value)];
    }),
  );
}

/** What the same field on the old page got meanwhile, told once. */
export function begonnenes(id: string): string | undefined {
  if (history.state?.besuch !== besuch) return undefined;
  const wert = begonnene.get(id)?.();
  begonnene.delete(id);
  return wert;
}
