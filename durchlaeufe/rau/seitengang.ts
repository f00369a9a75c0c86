// A seeded walk through the pages of the built application, on a device that a walk through the door has filled.
import type { Page } from 'playwright';
import type { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import { type Wuerfel, wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { gruppiere } from '../../src/kern/regeln/listen.ts';
import { type Anwendung, moduleDa } from '../bordmittel.ts';
import { type Bestand, bestandsmaengel } from './bestand.ts';
import { BILD, dienstantwort, type Eingabeart, eingabe, GPX, position } from './eingaben.ts';
import { einrichten, type Fenster, kennungenAbzaehlen, type Sicht } from './fenster.ts';
import { type Tuergang, tuergang } from './tuergang.ts';
import { Zweitgeraet } from './zweitgeraet.ts';

/**
 * Kinds of fields that are missing here are filled as text by ausfuellen.
 */
const EINGABEARTEN: Readonly<Record<string, Eingabeart>> = {
  number: 'zahl',
  date: 'datum',
  time: 'zeit',
};

/** One page tells what the browser has put on the disk, another one puts below what it learns late. */
const VOM_AUGENBLICK = /^#\/(einstellungen\/speicher|erfassung)(\/|$)/;

/**
 * Travels into the page as the argument of evaluate, so it may hold plain data but no functions.
 */
type Tipp = { ziel: string; nummer: number; mal: number; ort: ReturnType<typeof position> };

/**
 * Every act of the walk goes through tun, which performs it, looks at the window in front and
 * replaces sicht. The next step is chosen from that sicht, so an act done past tun leaves the walk
 * with an outdated picture. Faults collect in maengel instead of being thrown, and the walk goes
 * on after them.
 */
export class Seitengang {
  readonly maengel = new Set<string>();
  /** How often each kind of address was seen, and each kind of button tapped. */
  readonly besucht = new Map<string, number>();
  /**
   * Links met so far. It only grows, and it starts with one entry so that there is something to
   * draw from.
   */
  private readonly adressen = new Set(['#/auswahl']);
  private readonly w: Wuerfel;
  private readonly uhr: Uhr;
  private readonly reisen: readonly string[];
  /**
   * The first entry is the window in front. Switching reverses this very array, so whoever needs
   * both windows for longer takes a copy.
   */
  private fenster: [Page, Page];
  private anderes: Zweitgeraet | null = null;
  private sicht: Sicht = { adresse: '', text: '', ziele: [], felder: [], maengel: [] };
  /**
   * The last act and the page it began on. It is added to faults, also to those that the browser
   * reports while the act is still running.
   */
  private tat = 'start';

  private constructor(saat: number, { uhr, reisen }: Tuergang, fenster: [Page, Page]) {
    this.w = wuerfel(saat);
    this.uhr = uhr;
    this.reisen = reisen;
    this.fenster = fenster;
  }

  /**
   * Fills a device in memory by a walk of vorlauf steps through the data door, carries it into the
   * browser as a backup, and then starts both windows on it. The clock of that first walk is taken
   * over, so that the browser continues at the time at which the data end.
   */
  static async beginnen({ seite, kontext, adresse }: Anwendung, saat: number, vorlauf: number) {
    const vorher = await tuergang(saat, vorlauf);
    const { tuer, uhr } = vorher;
    const { bytes } = await tuer.sicherungErzeugen({ mitDateien: true });
    // Installed before the first window is reloaded and before the second one is created, since
    // init scripts run at page loads that come later.
    await kontext.addInitScript(einrichten, { bild: [...BILD], gpx: GPX });
    await kontext.clock.setFixedTime(uhr.jetzt());
    // Answers https requests of both windows from here. An address with .png in it gets the one
    // picture, others get JSON made from the address and the clock. The header lets the page read
    // answers that come from a foreign origin.
    await kontext.route(/^https:/, (anfrage) => {
      const url = anfrage.request().url();
      const inhalt = url.includes('.png')
        ? { body: Buffer.from(BILD) }
        : { json: dienstantwort(url, uhr) };
      return anfrage.fulfill({ ...inhalt, headers: { 'access-control-allow-origin': '*' } });
    });
    await moduleDa(seite);
    // The backup crosses into the page as base64 text and is turned back into bytes there,
    // character by character.
    await seite.evaluate(
      async (inhalt) => {
        const tuer = (globalThis as Fenster).DV.Ansicht.daten();
        const datei = Uint8Array.from(atob(inhalt), (zeichen) => zeichen.charCodeAt(0));
        await tuer.sicherungEinspielen(await tuer.sicherungLesen(datei));
      },
      Buffer.from(await bytes.arrayBuffer()).toString('base64'),
    );
    const gang = new Seitengang(saat, vorher, [seite, await kontext.newPage()]);
    // Listens on the context, so uncaught errors of both windows arrive here.
    kontext.on('weberror', (fehler) => gang.notieren(`uncaught: ${fehler.error().stack}`));
    // Gives the windows different numbers, 0 and 1. It has to come before the reload and the goto
    // below, which are what make the script run.
    await Promise.all(gang.fenster.map((eines, i) => eines.addInitScript(kennungenAbzaehlen, i)));
    await Promise.all([seite.reload(), gang.fenster[1].goto(`${adresse}#/aktivitaeten`)]);
    await gang.oeffnen('#/auswahl');
    return gang;
  }

  get seite(): Page {
    return this.fenster[0];
  }

  /** From now on somebody else works on another device of the account. */
  async zuZweit(adresse: string): Promise<Zweitgeraet> {
    // Draws a seed for the other device from this walk, so that its doings repeat with the same
    // seed too.
    this.anderes = await Zweitgeraet.dazu(this.seite, adresse, this.w.zahl(1000), this.uhr);
    return this.anderes;
  }

  async gehen(schritte: number): Promise<void> {
    const { zahl, eines } = this.w;
    for (let schritt = 0; schritt < schritte; schritt++) {
      // The same throw serves twice: 0, 10, 20 and so on up to 90 first let the other device act,
      // and then choose a step like other throws. With 30 the other device acts and an address is
      // opened after it.
      const wurf = zahl(100);
      // His changes arrive through the other window, while this one has a form open.
      if (wurf % 10 === 0) await this.anderesGeraet();
      // The limits add up, so a share is the distance to the limit before: 0 to 2 reload, 3 to 6
      // go back, 27 to 42 open an address. From 43 to 77 a form is filled in, but on a page
      // without fields these throws fall through to tapping, as 78 to 99 do.
      if (wurf < 3) await this.tun('reload', () => this.seite.reload());
      else if (wurf < 7) await this.zurueck();
      else if (wurf < 13) await this.fensterWechseln();
      else if (wurf < 18) await this.uhrStellen(eines([10, 45, 150]));
      else if (wurf < 21) await this.hasten();
      else if (wurf < 27) await this.imCockpit();
      else if (wurf < 43) await this.oeffnen(this.seltenes([...this.adressen]));
      else if (wurf < 78 && this.sicht.felder.length > 0) await this.ausfuellen();
      else await this.tippen();
    }
    // tun looks at the window in front, so what went wrong last in the one behind would otherwise
    // stay unseen.
    await this.fensterWechseln();
    await this.bestandPruefen();
  }

  async bestandPruefen(): Promise<void> {
    const bestand = await this.seite.evaluate(async () => {
      const speicher = await new (globalThis as Fenster).DV.Speicher.IdbSpeicher().oeffnen();
      const tabellen = await speicher.alleTabellen();
      // An IndexedDB connection left open would hold up a later deletion or upgrade of the
      // database.
      speicher.db?.close();
      return JSON.stringify(tabellen);
    });
    // Added without the last act, since a contradiction in the stock may stem from a much earlier
    // one.
    for (const mangel of bestandsmaengel(JSON.parse(bestand) as Bestand)) this.maengel.add(mangel);
  }

  /** Reads pages of so many kinds, backs up, empties the device, restores and reads them again. */
  async sicherungPruefen(arten: number): Promise<void> {
    // Nothing else may write while the device is emptied and restored. Afterwards the walk has one
    // window left, so gehen cannot follow.
    await this.fenster[1].close();
    const vergleichbare = [...this.adressen].filter((adresse) => !VOM_AUGENBLICK.test(adresse));
    // Draws one address from each kind and keeps the last groups, as many as asked for. With fewer
    // kinds than that, it keeps them all.
    const adressen = [...gruppiere(vergleichbare, artVon).values()].map(this.w.eines).slice(-arten);
    // Some pages prepare what they need when they are first opened.
    await this.lesen(adressen);
    // Written before the reading that counts, so this change cannot turn up as a difference
    // between the two readings.
    await this.seite.evaluate(() => {
      const tuer = (globalThis as Fenster).DV.Ansicht.daten();
      return tuer.sicherungEinstellen({ letzteSicherung: tuer.jetzt() });
    });
    const vorher = await this.lesen(adressen);
    // The backup has to be made and read out in full before allesLoeschen, for afterwards there is
    // nothing left to take it from. The setting geraet is held in memory over the deletion and is
    // back in place before the restoring begins.
    await this.seite.evaluate(async () => {
      const tuer = (globalThis as Fenster).DV.Ansicht.daten();
      const { bytes } = await tuer.sicherungErzeugen({ mitDateien: true });
      const datei = await bytes.arrayBuffer();
      const geraet = await tuer.einstellungLesen('geraet');
      await tuer.allesLoeschen();
      if (geraet) await tuer.einstellungSchreiben({ ...geraet });
      await tuer.sicherungEinspielen(await tuer.sicherungLesen(datei));
    });
    const nachher = await this.lesen(adressen);
    adressen.forEach((adresse, i) => {
      const [alt = '', neu = ''] = [vorher[i], nachher[i]];
      if (alt === neu) return;
      // Begins the excerpt 30 characters before the first difference. If that lies at 100,
      // characters 70 to 159 are shown. When the new text merely goes on longer, findIndex gives
      // -1, and the lower bound of 0 shows the beginning.
      const ab = Math.max(
        0,
        alt.split('').findIndex((zeichen, stelle) => zeichen !== neu[stelle]) - 30,
      );
      this.maengel.add(
        `restored differently: ${artVon(adresse)} „${alt.slice(ab, ab + 90)}“ „${neu.slice(ab, ab + 90)}“`,
      );
    });
  }

  async oeffnen(adresse: string): Promise<void> {
    await this.tun(`open ${adresse}`, () =>
      this.seite.evaluate((ziel) => location.assign(ziel), adresse),
    );
  }

  private async lesen(adressen: readonly string[]): Promise<string[]> {
    // Both readings set out from the same page with a freshly loaded application, so that nothing
    // held in memory from before colours the texts.
    await this.oeffnen('#/einstellungen/ueber');
    await this.tun('reload', () => this.seite.reload());
    const texte = [];
    for (const adresse of adressen) {
      await this.oeffnen(adresse);
      texte.push(this.sicht.text);
    }
    return texte;
  }

  /** Once or twice, with a new position. */
  private async tippen(): Promise<void> {
    const { zahl, eines } = this.w;
    const knoepfe = this.sicht.ziele.filter((ziel) => !ziel.startsWith('#'));
    // Two times out of three a button rather than a link, if the page has buttons. Otherwise links
    // and buttons compete in one list.
    const ziel = this.seltenes(knoepfe.length > 0 && zahl(3) ? knoepfe : this.sicht.ziele);
    const tipp = { ziel, nummer: zahl(100), mal: eines([1, 1, 2]), ort: position(this.w) };
    // Counted before the tap, so a button that does nothing loses its appeal for seltenes as well.
    this.zaehlen(ziel);
    const fenster = await this.einesOderBeide();
    await this.tun(`tap ${ziel}`, () =>
      Promise.all(fenster.map((seite) => seite.evaluate(tippen, tipp))),
    );
  }

  /**
   * Returns to the trip before each of the four rounds, because the tap or the form of the round
   * before may have led away from it.
   */
  private async imCockpit(): Promise<void> {
    const cockpit = `#/aktivitaet/${this.w.eines(this.reisen)}`;
    for (let i = 0; i < 4; i++) {
      await this.oeffnen(cockpit);
      await this.tippen();
      if (this.sicht.felder.length > 0) await this.ausfuellen();
    }
  }

  /** Taps and leaves without waiting for anything. */
  private async hasten(): Promise<void> {
    const { eines, zahl } = this.w;
    const tipp = {
      ziel: eines(this.sicht.ziele),
      nummer: zahl(100),
      weiter: eines([...this.adressen]),
    };
    await this.tun(`tap ${tipp.ziel} and leave for ${tipp.weiter}`, async () => {
      // Sending, tapping and leaving happen in one evaluate without an await in between, so the
      // page gets no turn of its own until the address has been changed.
      await this.seite.evaluate(({ ziel, nummer, weiter }) => {
        const { finger } = globalThis as Fenster;
        finger.absenden();
        finger.tippen(ziel, nummer);
        location.assign(weiter);
      }, tipp);
      // One time out of three the reload also cuts off whatever is still being written.
      if (zahl(3) === 0) await this.seite.reload();
    });
  }

  /** Fills in and sends off, and corrects what is refused a few times. */
  private async ausfuellen(): Promise<void> {
    const { zahl, eines } = this.w;
    const { adresse } = this.sicht;
    // The first attempt fills one field in 2, 4 or 12 on average. Of eight fields that is four,
    // two or often none.
    const jedes = eines([2, 4, 12]);
    const fenster = await this.einesOderBeide();
    // The other window sends the same at the same moment, or keeps its form until it is stale.
    const tippende = zahl(2) ? fenster : [this.seite];
    // Ends after four attempts, or as soon as the page has changed, which tun shows through the
    // new sicht.
    for (let versuch = 0; versuch < 4 && this.sicht.adresse === adresse; versuch++) {
      const werte = this.sicht.felder.flatMap(({ art, leer, beanstandet }, stelle) => {
        // The first attempt picks fields by chance, the later ones take just those that were
        // refused.
        if (versuch === 0 ? zahl(jedes) > 0 : !beanstandet) return [];
        // A refused field that holds something is emptied half of the time, the other refused ones
        // get a new value.
        const leeren = beanstandet && !leer && zahl(2) === 0;
        const text = leeren ? '' : eingabe(this.w, this.uhr, EINGABEARTEN[art] ?? 'text');
        return [[stelle, text, zahl(1000)] as const];
      });
      // Nothing is refused any more, yet the page stayed. The first attempt goes on even without
      // values, so that untouched forms are sent off too.
      if (versuch > 0 && werte.length === 0) return;
      // Carries the same deed to the chosen windows at once, with the same values in each.
      const ueberall = (tat: (seite: Page) => Promise<void>) => () =>
        Promise.all(tippende.map(tat));
      await this.tun(
        'type',
        ueberall((seite) =>
          seite.evaluate((w) => (globalThis as Fenster).finger.ausfuellen(w), werte),
        ),
      );
      await this.tun(
        'send',
        ueberall((seite) => seite.evaluate(() => (globalThis as Fenster).finger.absenden())),
      );
    }
  }

  /** Now and then the other window is brought to this page too. */
  private async einesOderBeide(): Promise<Page[]> {
    // In five cases out of six just the window in front.
    if (this.w.zahl(6) > 0) return [this.seite];
    const { adresse } = this.sicht;
    // Turned round directly, because oeffnen below looks at the page anyway. fensterWechseln then
    // puts the former window in front again and makes sicht show it, as the callers expect.
    this.fenster.reverse();
    await this.oeffnen(adresse);
    await this.fensterWechseln();
    // A copy, as the next switch would reverse the array under the caller's hands.
    return [...this.fenster];
  }

  private async anderesGeraet(): Promise<void> {
    const { anderes } = this;
    if (!anderes) return;
    await this.tun('other device', () => anderes.benutzen(this.fenster[1]));
    // splice empties the list of the other device, so that a fault is noted once and with the act
    // during which it came.
    for (const mangel of anderes.maengel.splice(0)) this.notieren(mangel);
  }

  private fensterWechseln(): Promise<void> {
    return this.tun('other window', async () => this.fenster.reverse());
  }

  private zurueck(): Promise<void> {
    return this.tun('back', async () => {
      await this.seite.goBack();
      // Going back past the first page ends on the empty one, where there is no application to
      // look at.
      if (this.seite.url() === 'about:blank') await this.seite.goForward();
    });
  }

  private uhrStellen(minuten: number): Promise<void> {
    // The walk's own clock goes first, and the browser is then set to it. Service answers and
    // typed dates come from the former, the pages go by the latter, so the two must agree. The
    // browser's clock belongs to the context, so both windows jump together.
    this.uhr.weiter({ minuten });
    const { clock } = this.seite.context();
    return this.tun('clock', async () => {
      await clock.setFixedTime(this.uhr.jetzt());
      // Fires the timers that have become due.
      await clock.fastForward(minuten * 60_000);
    });
  }

  private async tun(tat: string, handlung: () => Promise<unknown>): Promise<void> {
    // Put together before the act, while sicht still tells the page on which it starts.
    this.tat = `${tat} on ${this.sicht.adresse}`;
    const sehen = async () => {
      // Until the parts of all pages are there, the page before may still stand.
      await moduleDa(this.seite);
      return this.seite.evaluate(() => (globalThis as Fenster).finger.sehen());
    };
    await handlung();
    // A page may load the application anew while it is being looked at.
    const sicht = await sehen().catch(() => this.seite.waitForLoadState().then(sehen));
    const { adresse, maengel } = sicht;
    // Once signed out, the pages would hear nothing more from the other device.
    const ziele = sicht.ziele.filter((ziel) => !this.anderes || ziel !== 'Abmelden');
    this.sicht = { ...sicht, ziele };
    for (const mangel of maengel) this.notieren(mangel);
    for (const ziel of ziele) if (ziel.startsWith('#')) this.adressen.add(ziel);
    this.zaehlen(adresse);
    // Also counts the address that was asked for: "open #/fahrzeuge" gives "#/fahrzeuge". If a
    // page sends the walk elsewhere, its own address would otherwise stay at zero and seltenes
    // would pick it again and again. Where the page does open, its kind counts twice.
    if (tat.startsWith('open #')) this.zaehlen(tat.slice(5));
  }

  /** Prefers what has been tried least, or the walk would circle in the menus. */
  private seltenes(ziele: readonly string[]): string {
    // Grouped by kind first, so that fifty vehicles weigh no more than a single button.
    const arten = [...gruppiere(ziele, artVon)].map(([art, gleiche]) => ({
      gleiche,
      mal: this.besucht.get(art) ?? 0,
    }));
    const wenigste = Math.min(...arten.map(({ mal }) => mal));
    // With counts of 0, 1 and 5 the first two kinds are in the draw. The margin of one keeps the
    // choice from being forced when a single kind lags behind.
    const seltene = arten.filter(({ mal }) => mal <= wenigste + 1);
    return this.w.eines(this.w.eines(seltene)?.gleiche ?? ['#/auswahl']);
  }

  private zaehlen(ziel: string): void {
    // Stored by kind, so the pages of two vehicles share one count.
    this.besucht.set(artVon(ziel), (this.besucht.get(artVon(ziel)) ?? 0) + 1);
  }

  private notieren(mangel: string): void {
    // The same fault after another act makes a separate entry, as the act is part of the text.
    this.maengel.add(`${mangel} (${this.tat})`);
  }
}

/**
 * Runs inside the page, to which evaluate sends its source. It can therefore use its argument and
 * the globals there, but nothing from this module. The position is set before the first tap, so
 * that the tap already finds it.
 */
function tippen({ ziel, nummer, mal, ort }: Tipp): void {
  const { finger } = globalThis as Fenster;
  finger.orten(ort);
  for (let i = 0; i < mal; i++) finger.tippen(ziel, nummer);
}

/** An address without its identifiers and values. */
function artVon(ziel: string): string {
  // Drops what follows an equals sign up to the next ampersand, then puts :id for identifiers and
  // for names after the three listed words. "#/stoff/Diesel" becomes "#/stoff/:id", while
  // "#/stoff/neu" stays, being a form of its own. Counting and grouping rest on this, so a new
  // kind of address with free names has to be added here, or each name counts as a kind.
  return ziel
    .replace(/=[^&]*/g, '')
    .replace(/[a-z]+-[0-9a-f-]{36}|(?<=(fahrzeugart|stoff|schnellknoepfe)\/)(?!neu)[^/]+/g, ':id');
}
