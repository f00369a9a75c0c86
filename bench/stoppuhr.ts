/** Each time ends when the new page is laid out with all its blocks, those that follow it too. */
export interface Stoppuhr {
  readonly ersteSeite: Promise<number>;
  oeffnen(adresse: string): Promise<number>;
  /** A message that comes before its page has a time of its own. */
  tippen(auswahl: string, text: string): Promise<{ meldung: number; seite: number }>;
}

/** Runs in the page before the application does, so it can use nothing outside itself. */
export function stoppuhrEinbauen(): void {
  const steht = (alt: Element | null) => {
    const main = document.querySelector('main');
    const hilfen = [...(main?.querySelectorAll('.hilfe') ?? [])];
    return main && main !== alt && !hilfen.some((p) => p.textContent === 'Wird geladen …');
  };
  const sobald = (erreicht: () => unknown) =>
    new Promise<number>((fertig) => {
      const beobachter = new MutationObserver(() => {
        if (!erreicht()) return;
        beobachter.disconnect();
        document.body.getBoundingClientRect();
        fertig(performance.now());
      });
      beobachter.observe(document, { childList: true, subtree: true });
    });
  const stoppen = async (ausloesen: () => void) => {
    // As for a user, the page before has been painted.
    await new Promise((weiter) => requestAnimationFrame(() => setTimeout(weiter)));
    const [alt, alteMeldung] = [document.querySelector('main'), document.querySelector('.meldung')];
    const neueMeldung = () => ![null, alteMeldung].includes(document.querySelector('.meldung'));
    const [meldung, seite] = [sobald(() => neueMeldung() || steht(alt)), sobald(() => steht(alt))];
    const beginn = performance.now();
    ausloesen();
    return { meldung: (await meldung) - beginn, seite: (await seite) - beginn };
  };
  const stoppuhr: Stoppuhr = {
    ersteSeite: sobald(() => steht(null)),
    oeffnen: (adresse) =>
      stoppen(() => {
        if (location.hash === adresse) dispatchEvent(new HashChangeEvent('hashchange'));
        else location.hash = adresse;
      }).then(({ seite }) => seite),
    tippen(auswahl, text) {
      const alle = [...document.querySelectorAll<HTMLElement>(auswahl)];
      const ziel = alle.find(({ textContent }) => textContent.includes(text));
      if (!ziel) throw new Error(`„${text}“ is not among ${alle.map((e) => e.textContent)}.`);
      return stoppen(() => ziel.click());
    },
  };
  Object.assign(globalThis, { stoppuhr });
}
