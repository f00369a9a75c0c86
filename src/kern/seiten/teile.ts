// Parts of the program that the start does without. Each comes when something asks for it, and all
// of them soon after the first page, so that an open window holds everything before an update takes
// its files away.

type Teil = () => Promise<unknown>;

const NICHT_GELADEN = 'Drovalin konnte nicht geladen werden. Bitte prüfe die Verbindung.';
const ERST_SPEICHERN =
  'Für diese Seite muss Drovalin neu laden, denn es gibt eine neue Version. Dabei ginge verloren, was du auf einer anderen Seite angefangen hast. Geh dorthin zurück und speichere es zuerst.';

const ausstehend = new Set<Teil>();
/** Once a newer build is in charge: whether something typed would be lost with this window. */
let verloereEtwas: (() => boolean) | null = null;

/** Names a part, without fetching it yet; the answer brings it. */
export function spaeter<Inhalt>(laden: () => Promise<Inhalt>): () => Promise<Inhalt> {
  const bringen = async () => {
    const inhalt = await laden();
    ausstehend.delete(bringen);
    return inhalt;
  };
  ausstehend.add(bringen);
  return () => bringen().catch(neuLadenDafuer);
}

/** Only for who waits for the part: nobody's page goes because the rest doesn't come behind it. */
function neuLadenDafuer(fehler: unknown): Promise<never> {
  if (!verloereEtwas) throw new Error(NICHT_GELADEN, { cause: fehler });
  if (verloereEtwas()) throw new Error(ERST_SPEICHERN, { cause: fehler });
  location.reload();
  return new Promise<never>(() => {});
}

/** What every page but the first one needs; without it they are all there. */
let programm: Teil = async () => {};

/** The answer brings it, once. After a failure the next one who asks tries again. */
export function programmSetzen(laden: Teil): Teil {
  let kommt: Promise<unknown> | null = null;
  programm = () => {
    kommt ??= laden().catch((fehler) => {
      kommt = null;
      throw fehler;
    });
    return kommt;
  };
  return programm;
}

export function programmBringen(): Promise<unknown> {
  return programm();
}

/** One after the other, whenever the browser has nothing else to do. */
export async function restBringen(): Promise<void> {
  for (const bringen of ausstehend) {
    await leerlauf();
    await bringen().catch(() => {});
  }
}

/** A newer build is in charge. Tells whether this window can go on without its own files. */
export function bauErsetzt(etwasGetippt: () => boolean): boolean {
  verloereEtwas = etwasGetippt;
  return ausstehend.size === 0;
}

function leerlauf(): Promise<unknown> {
  return new Promise((weiter) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(weiter, { timeout: 1000 });
    else setTimeout(weiter, 50);
  });
}
