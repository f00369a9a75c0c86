import { offenesFach } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { Daten } from '../../../daten.ts';
import { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';

interface Version {
  readonly tabelle: string;
  readonly id: string;
  readonly seq: number;
  readonly nutzlast?: string;
  readonly geloescht?: true;
}

/** Stands in for the account service until that has landed: it keeps the records of one account. */
export class Ersatzdienst {
  epoche: string = crypto.randomUUID();
  seq = 0;
  readonly saetze = new Map<string, Version>();
  readonly anfragen: string[] = [];
  seitengroesse = 50;
  /** Does what a bad network does to a call. */
  stoerung: (pfad: string, tun: () => unknown) => unknown = (_, tun) => tun();

  readonly anfrage = async (url: string, methode: string, _token: string, body: unknown) => {
    const pfad = url.replace(/^https?:\/\/[^/]*/, '');
    this.anfragen.push(`${methode} ${pfad.replace(/\?.*/, '')}`);
    const inhalt = structuredClone(body);
    return this.stoerung(pfad, () => structuredClone(this.antwort(pfad, inhalt)));
  };

  leeren(): void {
    this.epoche = crypto.randomUUID();
    this.saetze.clear();
  }

  private antwort(pfad: string, body: unknown): unknown {
    if (pfad.startsWith('/abgleich/stand')) return { epoche: this.epoche, seq: this.seq };
    if (pfad.startsWith('/abgleich/senden')) return this.senden((body as never)['eintraege']);
    if (pfad.startsWith('/abgleich/aenderungen')) {
      return this.aenderungen(Number(/seit=(\d+)/.exec(pfad)?.[1]));
    }
    throw Object.assign(new Error('Unbekannt.'), { status: 404 });
  }

  private senden(eintraege: (Version & { basis: number })[]) {
    const angenommen: Version[] = [];
    const konflikte: Version[] = [];
    for (const { basis, ...eintrag } of eintraege) {
      const key = `${eintrag.tabelle}/${eintrag.id}`;
      const bisher = this.saetze.get(key);
      if (bisher && bisher.seq !== basis) {
        konflikte.push(bisher);
        continue;
      }
      const neu = { ...eintrag, seq: ++this.seq };
      this.saetze.set(key, neu);
      angenommen.push(neu);
    }
    return { ok: true, angenommen, konflikte };
  }

  private aenderungen(seit: number) {
    const alle = [...this.saetze.values()]
      .filter(({ seq }) => seq > seit)
      .sort((a, b) => a.seq - b.seq);
    const eintraege = alle.slice(0, this.seitengroesse);
    const weiter = alle.length > eintraege.length;
    return { ok: true, eintraege, weiter, bis: eintraege.at(-1)?.seq ?? seit, seq: this.seq };
  }
}

/** A further device of the account, signed in. */
export async function geraet(
  dienst: Ersatzdienst,
  { wort = 'Sturmvogel 7' as string | null, uhr = new Uhr(), speicher = new MemorySpeicher() } = {},
): Promise<Daten> {
  const tuer = new Daten(speicher, {
    jetzt: uhr.jetzt,
    kontoAnfrage: dienst.anfrage,
    geheimfach: offenesFach(),
  });
  await tuer.starten();
  await anmelden(tuer);
  if (wort) await tuer.geheimWortSetzen(wort);
  return tuer;
}

export function anmelden(tuer: Daten): Promise<void> {
  return tuer.rcSchreiben({
    kontoToken: 'zeichen',
    kontoEmail: 'anna@example.org',
    kontoDatenraumId: 'dr-konto',
  });
}
