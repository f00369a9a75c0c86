/**
 * What belongs to a vehicle that is no longer the user's to write on can still be read. Its pages are
 * the same ones, but links to forms and buttons that write are missing there.
 */
let nurLesen = false;

export function nurLesenSetzen(gilt: boolean): void {
  nurLesen = gilt;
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
  return nurLesen && FORMULARE.has(teile.at(-1));
}
