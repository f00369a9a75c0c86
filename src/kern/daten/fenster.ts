import { nacheinander } from './nacheinander.ts';

/**
 * A synchronisation run. One at a time in all windows, and never while the data is being emptied or
 * replaced: then `halt` aborts. The run hands `halt` to its requests, calls `halt.throwIfAborted()`
 * before each step and saves no state once it is aborted, or the next run would take everything
 * that was cleared for deleted and delete it on the user's other devices.
 */
export async function abgleichsLauf<T>(lauf: (halt: AbortSignal) => Promise<T>): Promise<T> {
  const halt = new AbortController();
  laeufe.add(halt);
  try {
    return await nacheinander(SPERRE, async () => {
      halt.signal.throwIfAborted();
      return lauf(halt.signal);
    });
  } finally {
    laeufe.delete(halt);
  }
}

/**
 * Empties or replaces the data, here or at the service: stops the runs of all windows, waits until
 * the last one has ended and keeps new ones out until `aufgabe` is through, however it ends. Must
 * not be called inside itself. The task says with `neuLaden` that the old data is gone; the other
 * windows then reload, or they would go on writing into a data room that no longer exists. It
 * changes the store inside the queue of `geraet`: a setting being written meanwhile would bring the
 * old device document back.
 */
export async function datenbestandErsetzen<T>(
  aufgabe: (neuLaden: () => void) => Promise<T>,
): Promise<T> {
  anhalten();
  const erinnerung = setInterval(anhalten, ERINNERUNG_MS);
  try {
    return await nacheinander(SPERRE, () => aufgabe(() => kanal?.postMessage(NEU_LADEN)));
  } finally {
    clearInterval(erinnerung);
  }
}

/** What this window does when another one has cleared or replaced the data. */
export function beiErsetztemDatenbestand(neuLaden: () => void): void {
  beiNeuLaden = neuLaden;
}

/** The same for the window that did it. Tells whether it reloads: a test's window doesn't. */
export function hierNeuLaden(): boolean {
  if (beiNeuLaden === BLEIBT) return false;
  beiNeuLaden();
  return true;
}

/** Tells the other windows that this one has written what their pages may show. */
export function nebenanMelden(): void {
  kanal?.postMessage(NEUES);
}

/** What this window does when another one has written something. */
export function beiNeuemNebenan(aufnehmen: () => void): void {
  neuesAufnehmen = aufnehmen;
}

const SPERRE = 'datenbestand';
const ANHALTEN = 'anhalten';
const NEU_LADEN = 'neu-laden';
const NEUES = 'neues';

/** A run that began in another window just after the first call to stop hears the next one. */
const ERINNERUNG_MS = 500;

/** The runs of this window, those that still wait for their turn included. */
const laeufe = new Set<AbortController>();
const BLEIBT = () => {};
let beiNeuLaden: () => void = BLEIBT;
let neuesAufnehmen: () => void = BLEIBT;

const kanal = typeof BroadcastChannel === 'function' ? new BroadcastChannel('drovalin') : null;
kanal?.addEventListener('message', ({ data }) => {
  if (data === ANHALTEN) laeufeAnhalten();
  if (data === NEU_LADEN) beiNeuLaden();
  if (data === NEUES) neuesAufnehmen();
});

function anhalten(): void {
  laeufeAnhalten();
  kanal?.postMessage(ANHALTEN);
}

function laeufeAnhalten(): void {
  for (const lauf of laeufe) lauf.abort(new Error('Der Abgleich wurde angehalten.'));
}
