/** The backup has replaced all data, but the door could not start on it: the window must reload. */
export class NeustartGescheitert extends Error {
  override readonly name = 'NeustartGescheitert';

  constructor(cause: unknown) {
    super('Die Daten der Sicherung sind jetzt auf diesem Gerät. Drovalin lädt neu.', { cause });
  }
}
