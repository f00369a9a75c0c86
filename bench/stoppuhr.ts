/** Each time ends when the new page is laid out with all its blocks, those that follow it too. */
export interface Stoppuhr {
  readonly ersteSeite: Promise<number>;
  oeffnen(adresse: string): Promise<number>;
  tippen(auswahl: string, text: string): Promise<number>;
}

/** Runs in the page before the application does, so it can use nothing outside itself. */
export function stoppuhrEinbauen(): void {
  const steht = (alt: Element | null) => {
    const main = document.querySelector('main');
    const hilfen = [...(main?.querySelectorAll('.hilfe') ?? [])];
    return main && main !== alt && !hilfen.some((p) => p.textContent === 'Wird geladen …');
  };
  const naechsteSeite = (alt = document.querySelector('main')) =>
    new Promise<number>((fertig) => {
      const beobachter = new MutationObserver(() => {
        if (!steht(alt)) return;
        beobachter.disconnect();
        document.body.getBoundingClientRect();
        fertig(performance.now());
      });
      beobachter.observe(document, { childList: true, subtree: true });
    });
  const stoppen = async (ausloesen: () => void) => {
    // As for a user, the page before has been painted.
    await new Promise((weiter) => requestAnimationFrame(() => setTimeout(weiter)));
    const [ende, beginn] = [naechsteSeite(), performance.now()];
    ausloesen();
    return (await ende) - beginn;
  };
  const stoppuhr: Stoppuhr = {
    ersteSeite: naechsteSeite(),
    oeffnen: (adresse) =>
      stoppen(() => {
        if (location.hash === adresse) dispatchEvent(new HashChangeEvent('hashchange'));
        else location.hash = adresse;
      }),
    tippen(auswahl, text) {
      const alle = [...document.querySelectorAll<HTMLElement>(auswahl)];
      const ziel = alle.find(({ textContent }) => textContent.includes(text));
      if (!ziel) throw new Error(`„${text}“ is not among ${alle.map((e) => e.textContent)}.`);
      return stoppen(() => ziel.click());
    },
  };
  Object.assign(globalThis, { stoppuhr });
}
