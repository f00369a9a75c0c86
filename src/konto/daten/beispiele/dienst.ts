/*
 * Lets several devices of one account talk to a started test service through a layer that tests
 * control. The calls of the devices run through one funnel, which logs method and path and then
 * leaves it to a replaceable hook whether the request goes out, fails or gets an invented answer.
 * The first device signs in with a code, and its token, email and data room are kept for the later
 * ones. The methods that look into the service or empty it go there directly, so they neither show
 * up in the log nor meet the hook.
 */
import { Testdienst } from '../../../../dienst/beispiele/dienst.ts';
import { gelungen, offenesFach } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { Daten } from '../../../daten.ts';
import { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';
import type { GeraetDokument } from '../../../kern/regeln/geraet.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import { kontoAnfrageStandard, kontoBytesStandard } from '../anfrage.ts';

type Tun = () => Promise<unknown>;

export const EMAIL = 'anna@example.org';

/** The account service behind a network that does to each call what a test wants. */
export class Testnetz {
  /**
   * Holds entries without their query, such as `GET /datei`. Tests empty it by setting its length
   * to 0, as the field itself is readonly.
   */
  readonly anfragen: string[] = [];
  /**
   * Gets the path with its query, so a test can pick out one file by its id. What it returns
   * becomes the answer, and what it throws fails the call.
   */
  stoerung: (pfad: string, tun: Tun) => unknown = (_, tun) => tun();
  /** Small pages, so that a few records already need several. */
  seitengroesse = 50;
  private readonly dienst: Testdienst;
  private anmeldung: Partial<GeraetDokument> = {};

  private constructor(dienst: Testdienst) {
    this.dienst = dienst;
  }

  static async knuepfen(): Promise<Testnetz> {
    return new Testnetz(await Testdienst.starten());
  }

  beenden(): Promise<void> {
    return this.dienst.beenden();
  }

  /**
   * An arrow function, because it is handed over as a bare function and still needs this object.
   * Pages are cut inside the inner call, so an answer invented by the hook stays uncut.
   */
  readonly anfrage = (url: string, methode: string, token: string, body: unknown) =>
    this.weiter(url, methode, async () =>
      this.geteilt(await kontoAnfrageStandard(url, methode, token, body)),
    );

  readonly bytes = (
    url: string,
    methode: string,
    token: string,
    inhalt: Uint8Array | Blob | null,
  ) => this.weiter(url, methode, () => kontoBytesStandard(url, methode, token, inhalt));

  /** A further device of the account, signed in. `Tuer` is the data door of its version. */
  async geraet({
    wort = 'Sturmvogel 7' as string | null,
    uhr = new Uhr(),
    speicher = new MemorySpeicher(),
    Tuer = Daten,
  } = {}): Promise<Daten> {
    const tuer = new Tuer(speicher, {
      jetzt: uhr.jetzt,
      kontoAnfrage: this.anfrage,
      kontoBytes: this.bytes,
      geheimfach: offenesFach(),
    });
    await tuer.starten();
    await this.verbinden(tuer);
    if (wort) await tuer.geheimWortSetzen(wort);
    return tuer;
  }

  async verbinden(tuer: Daten): Promise<void> {
    gelungen(await tuer.kontoDienstSpeichern(this.dienst.adresse));
    await this.anmelden(tuer);
  }

  /** By the sign-in of the first device: codes are counted. */
  async anmelden(tuer: Daten): Promise<void> {
    // Only the first device asks for a code. It then also passes through the last step, which the
    // later devices take alone.
    if (!this.anmeldung.kontoToken) {
      const { entwicklungsCode } = gelungen(await tuer.kontoCodeAnfordern({ email: EMAIL }));
      gelungen(await tuer.kontoCodePruefen({ email: EMAIL, code: entwicklungsCode }));
      const { kontoToken, kontoEmail, kontoDatenraumId } = await tuer.rcGeraet();
      this.anmeldung = { kontoToken, kontoEmail, kontoDatenraumId };
    }
    const { kontoToken: token, kontoEmail: email, kontoDatenraumId: id } = this.anmeldung;
    gelungen(await tuer.kontoAnmeldungMerken({ token, email, datenraum: { id } }));
  }

  /** What the service has of each record. */
  async texte(): Promise<string[]> {
    const { eintraege } = await this.rufen('GET /abgleich/aenderungen?seit=0');
    return (eintraege as { nutzlast?: string }[]).flatMap(({ nutzlast }) => nutzlast ?? []);
  }

  async leeren(): Promise<void> {
    await this.rufen('POST /abgleich/leeren', { bestaetigung: 'LÖSCHEN' });
  }

  /** The keys of the files at the service. */
  async dateien(): Promise<string[]> {
    const { dateien } = await this.rufen('GET /datei/liste?nach=');
    return (dateien as { tabelle: string; id: string }[]).map((d) => `${d.tabelle}/${d.id}`);
  }

  async datei(tabelle: string, id: string): Promise<string> {
    const token = this.anmeldung.kontoToken ?? '';
    const { bytes } = await this.dienst.rufen(`GET /datei?tabelle=${tabelle}&id=${id}`, { token });
    // Sealed bytes do not make this throw: the decoder puts replacement characters for what is no
    // valid text.
    return new TextDecoder().decode(bytes);
  }

  private async rufen(ruf: string, body?: unknown): Promise<Record<string, unknown>> {
    const token = this.anmeldung.kontoToken ?? '';
    return (await this.dienst.rufen(ruf, { token, body })).json;
  }

  private async weiter(url: string, methode: string, tun: Tun): Promise<unknown> {
    const pfad = url.slice(this.dienst.adresse.length);
    this.anfragen.push(`${methode} ${pfad.replace(/\?.*/, '')}`);
    return this.stoerung(pfad, tun);
  }

  private geteilt(antwort: Record<string, unknown>): Record<string, unknown> {
    const { eintraege } = antwort;
    // Shorter answers keep their own paging fields. Of 120 entries with a page size of 50, the
    // device gets the first 50, `weiter` as true and the `seq` of the fiftieth as `bis`.
    if (!Array.isArray(eintraege) || eintraege.length <= this.seitengroesse) return antwort;
    const seite = eintraege.slice(0, this.seitengroesse);
    const letzter: unknown = seite.at(-1);
    return { ...antwort, eintraege: seite, weiter: true, bis: istTafel(letzter) && letzter['seq'] };
  }
}
