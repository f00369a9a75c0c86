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

  readonly dateien = new Map<string, { bytes: Blob; verschluesselt: boolean; am: string }>();

  readonly bytes = async (url: string, methode: string, _token: string, inhalt: unknown) => {
    const { pathname, searchParams } = new URL(url);
    this.anfragen.push(`${methode} ${pathname}`);
    const key = `${searchParams.get('tabelle')}/${searchParams.get('id')}`;
    return this.stoerung(`${pathname}?${key}`, async () => {
      if (methode === 'PUT') {
        const verschluesselt = searchParams.get('verschluesselt') === '1';
        const am = `${++this.stempel}`;
        this.dateien.set(key, { bytes: inhalt as Blob, verschluesselt, am });
        return { json: { ok: true, ...(key.startsWith('gpsdaten') && { am }) } };
      }
      const datei = this.dateien.get(key);
      if (!datei) throw Object.assign(new Error('Fehlt.'), { status: 404 });
      const { bytes, verschluesselt } = datei;
      return { bytes: new Uint8Array(await bytes.arrayBuffer()), verschluesselt };
    });
  };

  private stempel = 0;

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
    if (pfad.startsWith('/datei/liste')) return this.liste(pfad);
    if (pfad.startsWith('/datei/loeschen')) {
      const { tabelle, id } = body as Version;
      return { ok: this.dateien.delete(`${tabelle}/${id}`) || true };
    }
    throw Object.assign(new Error('Unbekannt.'), { status: 404 });
  }

  private liste(pfad: string) {
    const nach = decodeURIComponent(/nach=([^&]*)/.exec(pfad)?.[1] ?? '');
    const alle = [...this.dateien].filter(([key]) => key > nach).sort(([a], [b]) => (a < b ? -1 : 1));
    const dateien = alle.slice(0, 3).map(([key, { bytes, verschluesselt, am }]) => {
      const [tabelle, id] = key.split('/');
      const stempel = tabelle === 'gpsdaten' && { am };
      return { tabelle, id, groesse: bytes.size, verschluesselt, ...stempel };
    });
    return { dateien, weiter: alle.length > 3, nach: alle.slice(0, 3).at(-1)?.[0] ?? nach };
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
    kontoBytes: dienst.bytes,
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
