/** Whether the user has entered something since the current page was built. */
let eingabeSeitAufbau = false;

const FELDER = 'input, textarea, select';

/** A form counts as open from its first change until the next page is built. */
export function formularOffen(): boolean {
  return eingabeSeitAufbau || Boolean(document.activeElement?.matches(FELDER));
}

/** What only the page in memory holds counts as entered too, such as a photo that is being read. */
export function eingabeMerken(): void {
  eingabeSeitAufbau = true;
}

export function eingabeVergessen(): void {
  eingabeSeitAufbau = false;
}

/** Rows and photos that a button of a form adds or removes are input like any typed text. */
export function eingabenBeobachten(): void {
  const merken = (ereignis: Event) => {
    const ziel = ereignis.target;
    if (!(ziel instanceof Element)) return;
    const auswahl = ereignis.type === 'click' ? 'form button' : FELDER;
    if (ziel.closest(auswahl)) eingabeSeitAufbau = true;
  };
  for (const art of ['input', 'change', 'click']) document.addEventListener(art, merken, true);
}
