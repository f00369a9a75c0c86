// Somebody with a phone in the hand, who knows the application only by what it shows.
import type { Locator, Page } from 'playwright';
import { expect } from 'vitest';
import type { BildId } from '../../src/buch/regeln/handbuch/bloecke.ts';

/** By the beginning of a field's label: a text, an option, files, or whether it is ticked. */
export type Eingaben = Readonly<Record<string, string | boolean | Datei>>;
export type Datei = { name: string; mimeType: string; buffer: Buffer };

/** Takes a picture of the page as it stands; a text that is named stands at its top. */
export type Kamera = (bild: BildId, ab?: string | RegExp) => Promise<void>;

export class Nutzer {
  readonly seite: Page;
  /** A scene that the manual shows. Only whoever renews its pictures brings a camera. */
  readonly zeigt: Kamera;

  constructor(seite: Page, zeigt: Kamera = async () => {}) {
    this.seite = seite;
    this.zeigt = zeigt;
  }

  /** Follows links and buttons by the beginning of their text; each leads to a newly built page. */
  async tippt(...texte: (string | RegExp)[]): Promise<void> {
    for (const text of texte) await neueSeite(this.seite, () => this.drueckt(text));
  }

  /** Taps what stays on the page. */
  async drueckt(text: string | RegExp): Promise<void> {
    const name = typeof text === 'string' ? beginnt(text) : text;
    const ziel = this.seite.locator('a, button, summary').filter({ hasText: name, visible: true });
    // Nobody is as quick as a test: without a turn of the wheel between them, two taps count as one.
    await this.seite.evaluate(() => dispatchEvent(new WheelEvent('wheel')));
    await this.blaettertZu(ziel.first());
    await ziel.first().tap();
  }

  async fuellt(eingaben: Eingaben): Promise<void> {
    for (const [label, wert] of Object.entries(eingaben)) {
      const felder = this.seite
        .getByLabel(beginnt(label))
        .and(this.seite.locator(typeof wert === 'boolean' ? HAKEN : FELDER));
      const feld = felder.filter({ visible: true }).first();
      if (typeof wert === 'object') await felder.first().setInputFiles(wert);
      else if (typeof wert === 'boolean') await feld.setChecked(wert);
      else if (await feld.evaluate((e) => e.matches('select'))) await waehlen(feld, wert);
      else await feld.fill(wert);
    }
  }

  /** Opens a form, fills it in and sends it off. */
  async traegtEin(link: string | RegExp, eingaben: Eingaben, knopf = 'Speichern'): Promise<void> {
    await this.tippt(link);
    await this.fuellt(eingaben);
    await this.tippt(knopf);
  }

  async liest(...texte: (string | RegExp)[]): Promise<void> {
    for (const text of texte) {
      await this.seite.getByText(text).filter({ visible: true }).first().waitFor();
    }
  }

  /** The button can be tapped as the page stands, without scrolling. */
  async siehtGleich(text: string): Promise<void> {
    const frei = await this.seite.getByRole('button', { name: text }).evaluate((knopf) => {
      const { x, y, width, height } = knopf.getBoundingClientRect();
      return [2, height - 2].every(
        (tief) => document.elementFromPoint(x + width / 2, y + tief) === knopf,
      );
    });
    expect(frei, `„${text}“ on the first screen`).toBe(true);
  }

  /** From the main menu, which the name in the header leads to. */
  async gehtZu(...texte: (string | RegExp)[]): Promise<void> {
    if (!this.seite.url().endsWith('#/auswahl')) await this.tippt(/^(Drovalin|Hauptmenü)$/);
    await this.tippt(...texte);
  }

  /** The pages of the cockpit lie side by side, and only the one in view can be used. */
  private async blaettertZu(ziel: Locator): Promise<void> {
    const name = await ziel.evaluate((e) => e.closest('section[inert]')?.ariaLabel);
    if (!name) return;
    await this.seite.getByRole('button', { name: /^Seite \d von \d/.exec(name)?.[0] ?? '' }).tap();
    await this.seite.locator(`section[aria-label="${name}"]:not([inert])`).waitFor();
  }
}

export function oeffnen(seite: Page, adresse: string): Promise<void> {
  return neueSeite(seite, () =>
    seite.evaluate((ziel) => {
      if (location.hash === ziel) dispatchEvent(new HashChangeEvent('hashchange'));
      else location.hash = ziel;
    }, adresse),
  );
}

/** Waits until the old page is gone: its main area is marked, and the new page has its own. */
async function neueSeite(seite: Page, schritt: () => Promise<void>): Promise<void> {
  await seite.locator('main').evaluate((main) => main.setAttribute('data-alt', ''));
  await schritt();
  await seite.locator('main:not([data-alt])').waitFor();
}

const HAKEN = '[type=radio], [type=checkbox]';
const FELDER = `input:not(${HAKEN}), select, textarea`;

async function waehlen(feld: Locator, text: string): Promise<void> {
  const option = feld.locator('option').filter({ hasText: beginnt(text) });
  await feld.selectOption(await option.first().getAttribute('value'));
}

function beginnt(text: string): RegExp {
  return new RegExp(`^\\W*${text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}`);
}
