/**
 * What belongs to a vehicle that is no longer the user's to write on can still be read. Its pages are
 * the same ones, but links to forms and buttons that write are missing there.
 */
let nurLesen = false;
let ausgenommene: readonly string[] = [];

/** Links to addresses with one of the words of `ausser` stay. */
export function nurLesenSetzen(gilt: boolean, ausser: readonly string[] = []): void {
  nurLesen = gilt;
  ausgenommene = ausser;
}

export function istNurLesen(): boolean {
  return nurLesen;
}

/** The word after the record by which the address of a form is known. */
const FORMULARE: ReadonlySet<string | undefined> = new Set([
  ...['neu', 'aendern', 'verschieben', 'stand', 'einschalten', 'korrigieren'],
  ...['erledigt', 'arbeit', 'kostenstamm', 'heimatstandort'],
]);

/** Whether the page on the screen leaves out a link to this address. */
export function fehltBeimLesen(teile: readonly string[]): boolean {
  const ausgenommen = teile.some((teil) => ausgenommene.includes(teil));
  return nurLesen && FORMULARE.has(teile.at(-1)) && !ausgenommen;
}
