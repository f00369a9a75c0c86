export const KEINE_AENDERUNG = 'Es gab keine Änderung.';

/** What the next page tells after a change form was saved. */
export function aenderungsmeldung({ geaendert }: { readonly geaendert: boolean }): string {
  return geaendert ? 'Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.' : KEINE_AENDERUNG;
}
