/*
 * Plays a second device of the account: a Daten with its own storage in the test process, beside
 * the one that runs in the browser pages. The pages are signed in first and hand over a code, with
 * which the device signs in to the same service and sets the same keyword. Each use then fetches,
 * carries out random actions on the records in the device's storage, and sends the results back.
 * What goes wrong gathers in one list, which the caller has to look at.
 */
import type { Page } from 'playwright';
import { offenesFach } from '../../src/anwendung/beispiele/tuer.ts';
import type { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import { Daten } from '../../src/daten.ts';
import { type Wuerfel, wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { moduleDa } from '../bordmittel.ts';
import { dienstantwort } from './eingaben.ts';
import type { Fenster } from './fenster.ts';
import type { Hand } from './formulare.ts';
import { HANDGRIFFE } from './handgriffe.ts';
import { LaunischerSpeicher } from './speicher.ts';
import { versuchen, vorbereitet } from './tuergang.ts';

const KONTO = { email: 'anna@example.org', wort: 'Sturmvogel 7' };
const HANDGRIFFE_JE_MAL = 20;

/** Another device of the account to which the pages are signed in. Somebody else uses it meanwhile. */
export class Zweitgeraet {
  readonly maengel: string[] = [];
  /** How many records the pages have got from here. */
  angekommen = 0;
  private readonly tuer: Daten;
  private readonly speicher: LaunischerSpeicher;
  private readonly hand: Hand;

  private constructor(tuer: Daten, speicher: LaunischerSpeicher, w: Wuerfel, uhr: Uhr) {
    this.tuer = tuer;
    this.speicher = speicher;
    this.hand = {
      ...w,
      uhr,
      id: (tabelle) => speicher.eineId(tabelle),
      lauf: () => speicher.eineId('laeufe'),
      bericht: () => speicher.eineId('berichte'),
    };
  }

  static async dazu(seite: Page, adresse: string, saat: number, uhr: Uhr): Promise<Zweitgeraet> {
    // Runs in the browser, where this module's constants are out of reach, so the account goes in
    // as an argument.
    const anmeldung = await seite.evaluate(async ({ email, wort }) => {
      const tuer = (globalThis as Fenster).DV.Ansicht.daten();
      const code = await tuer.kontoCodeAnfordern({ email });
      if (!code.ok) throw new Error(JSON.stringify(code));
      await tuer.kontoCodePruefen({ email, code: code.entwicklungsCode });
      await tuer.geheimWortSetzen(wort);
      // The pages have used the first code for themselves, so the device signs in with a second
      // one.
      const neuerCode = await tuer.kontoCodeAnfordern({ email });
      return { email, code: neuerCode.ok && neuerCode.entwicklungsCode };
    }, KONTO);
    const w = wuerfel(saat);
    const speicher = new LaunischerSpeicher(w);
    const tuer = new Daten(speicher, {
      jetzt: uhr.jetzt,
      holeJson: async (url) => dienstantwort(url, uhr),
      geheimfach: offenesFach(),
    });
    await tuer.starten();
    // The address has to end with a slash, as the path is joined on directly.
    await tuer.kontoDienstSpeichern(`${adresse}dienst`);
    const angemeldet = await tuer.kontoCodePruefen(anmeldung);
    if (!angemeldet.ok) throw new Error(JSON.stringify(angemeldet));
    await tuer.geheimWortSetzen(KONTO.wort);
    const geraet = new Zweitgeraet(tuer, speicher, w, uhr);
    await geraet.abgleichen(seite);
    return geraet;
  }

  /** Fetches what the pages have written, goes on with it and sends it back to them. */
  async benutzen(seite: Page): Promise<void> {
    await this.abgleichen(seite);
    const gang = { maengel: this.maengel, gelungen: new Set<string>() };
    for (let i = 0; i < HANDGRIFFE_JE_MAL; i++) {
      const griff = this.hand.eines(HANDGRIFFE);
      const argumente = vorbereitet(this.hand, this.speicher, griff);
      await versuchen(gang, this.hand, this.tuer, griff, argumente);
    }
    // Sends the device's changes before the common run, in which the pages go first. Without it
    // they would ask the service too early and get these changes only with the next use.
    await this.tuer.abgleichAusfuehren();
    await this.abgleichen(seite);
  }

  private async abgleichen(seite: Page): Promise<void> {
    await moduleDa(seite);
    const dort = await seite.evaluate(() =>
      (globalThis as Fenster).DV.Ansicht.daten().abgleichAusfuehren(),
    );
    if (dort.ok) this.angekommen += dort.geholt;
    const hier = await this.tuer.abgleichAusfuehren();
    if (!hier.ok) this.maengel.push(`no run: ${JSON.stringify(hier)}`);
  }
}
