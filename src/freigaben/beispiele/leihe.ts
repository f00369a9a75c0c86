/*
 * Sets up lendings for tests: one test service, devices signed in to it, and a lending that is
 * already accepted. A device sends its calls through weiter, which notes them in anfragen and then
 * leaves it to stoerung what becomes of them. The service and the devices read the same uhr, so
 * moving it moves the time for all. The order is knuepfen, then geraet for each device, and
 * beenden at the end.
 */
import { Testdienst } from '../../../dienst/beispiele/dienst.ts';
import { angelegt, gelungen, neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import type { DatenOptionen } from '../../kern/daten/daten.ts';
import { kontoAnfrageStandard, kontoBytesStandard } from '../../konto/daten/anfrage.ts';

export const ANNA = 'anna@example.org';
export const KIM = 'kim@example.org';

type Tun = () => Promise<unknown>;

/**
 * Two accounts at one service, which has the clock of their devices. The network between them does to
 * each call what a test wants.
 */
export class Leihnetz {
  readonly uhr: Uhr;
  /** Each call with what was sent. */
  readonly anfragen: { readonly ruf: string; readonly inhalt: unknown }[] = [];
  /**
   * A test replaces this to fail or fake a call. The call is noted before, so one that never
   * reaches the service counts in gerufen too.
   */
  stoerung: (ruf: string, tun: Tun) => unknown = (_, tun) => tun();
  private readonly dienst: Testdienst;

  private constructor(dienst: Testdienst, uhr: Uhr) {
    this.dienst = dienst;
    this.uhr = uhr;
  }

  static async knuepfen(uhr = new Uhr('2026-07-10T12:00')): Promise<Leihnetz> {
    // The service asks uhr anew each time, so it follows when a test moves the clock later.
    return new Leihnetz(await Testdienst.starten({ jetzt: () => Date.parse(uhr.jetzt()) }), uhr);
  }

  beenden(): Promise<void> {
    return this.dienst.beenden();
  }

  /** A further device of an account, signed in. */
  async geraet(email: string, wort: string | null = null): Promise<Daten> {
    const tuer = neueTuer(undefined, {
      jetzt: this.uhr.jetzt,
      geheimfach: offenesFach(),
      kontoAnfrage: this.weiter(kontoAnfrageStandard),
      kontoBytes: this.weiter(kontoBytesStandard),
    });
    // The address comes first, because the two calls after it go to that service.
    gelungen(await tuer.kontoDienstSpeichern(this.dienst.adresse));
    const { entwicklungsCode } = gelungen(await tuer.kontoCodeAnfordern({ email }));
    gelungen(await tuer.kontoCodePruefen({ email, code: entwicklungsCode }));
    if (wort) await tuer.geheimWortSetzen(wort);
    return tuer;
  }

  /** How often a path was called. */
  gerufen(pfad: string): number {
    // Compares the end only, so "/freigabe/liste" finds "GET /freigabe/liste" without naming the
    // method.
    return this.anfragen.filter(({ ruf }) => ruf.endsWith(pfad)).length;
  }

  private weiter<I>(
    sender: (url: string, methode: string, token: string, inhalt: I) => Promise<unknown>,
  ): NonNullable<DatenOptionen['kontoAnfrage']> {
    return (url, methode, token, inhalt) => {
      // Without address and query, "GET /geteilt/fahrzeug" stands for a fetch of whichever
      // lending.
      const ruf = `${methode} ${url.slice(this.dienst.adresse.length).replace(/\?.*/, '')}`;
      this.anfragen.push({ ruf, inhalt });
      return this.stoerung(ruf, () => sender(url, methode, token, inhalt as I)) as Promise<unknown>;
    };
  }
}

/** Anna's boat, lent to Kim for ten days from today on, and Kim's own record of it. */
export async function verleihen(anna: Daten, kim: Daten) {
  const boot = await angelegt(anna, 'motorboot', 'Möwe');
  // The boat goes up to the service before the invitation names it by its id.
  gelungen(await anna.abgleichAusfuehren());
  // `ab` follows the clock but `bis` is fixed, so a clock past 2026-07-20 would turn the period
  // round.
  const einladung = await anna.dienstRufen('POST', '/freigabe/einladen', {
    ...{ fahrzeugId: boot, email: KIM, ab: anna.heute(), bis: '2026-07-20' },
    ...{ nachweisArt: 'SBF See', rechte: 'mitnutzen', gastName: 'Kim', bestaetigt: true },
  });
  if (!einladung.ok) throw new Error(einladung.fehler);
  const { id, entwicklungsCode } = einladung.json;
  const angenommen = await kim.dienstRufen('POST', '/freigabe/annehmen', {
    code: entwicklungsCode,
  });
  if (!angenommen.ok) throw new Error(angenommen.fehler);
  await kim.leihSynchronisieren({ erzwingen: true });
  // Kim's record has an id made from the lending, not the id of Anna's boat.
  return { boot, freigabeId: String(id), leihboot: `fz-${id}` };
}
