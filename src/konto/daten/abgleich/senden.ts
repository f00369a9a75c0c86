import { type Abgleichsschritt, schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { gruppiere } from '../../../kern/regeln/listen.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import { paketAbgeben, type Sendung } from './dienst.ts';
import type { Lauf } from './lauf.ts';
import { lueckenNennen } from './luecken.ts';
import {
  anzahlWartende,
  type Blick,
  blicken,
  type Mittel,
  mitStand,
  neueNotiz,
  notizLoeschen,
  restVon,
  type Satzstand,
  type Schluessel,
  schreiben,
  standSchreiben,
  standVon,
  unveraendert,
  wieGelesen,
} from './stand.ts';
import { type Version, vomDienstUebernehmen } from './uebernehmen.ts';
import { umschauen } from './umschau.ts';
import { objektMerken } from './verlaeufe.ts';
import { etwasBleibt } from './zusammengehoerig.ts';

/** What each entry of a packet counts beside its text. */
const AUFSCHLAG = 200;

/** A record on its way, with the fingerprint by which this device knows it again. */
interface Posten {
  readonly blick: Blick;
  readonly abdruck: string;
  readonly sendung: Sendung;
}

/** A record as it was noted before it left. */
interface Vermerk extends Posten {
  readonly schritt: Abgleichsschritt;
}

/** Offers the service what has changed here. */
export async function senden(lauf: Lauf): Promise<void> {
  const { gesamt, alles, stapel, fertig } = await umschauen(lauf);
  const paket = new Paket(lauf, gesamt, alles);
  const geloeschte: Blick[] = [];
  await lueckenNennen(lauf);
  for await (const schluessel of stapel) {
    let blicke = await blicken(lauf, schluessel);
    // Looking at everything takes minutes, in which the user writes on.
    if (alles && blicke.some(({ notiz, stand }) => notiz && !stand)) {
      await lueckenNennen(lauf);
      blicke = await blicken(lauf, schluessel);
    }
    const ruhige = blicke.filter((blick) => !hatNeues(lauf, blick));
    await erledigen(lauf, ruhige);
    const neue = blicke.filter((blick) => !ruhige.includes(blick));
    geloeschte.push(...neue.filter(({ satz }) => !satz));
    for (const gruppe of zusammenGeschrieben(neue.filter(({ satz }) => satz))) {
      await paket.dazu(gruppe.map((blick) => posten(blick)));
    }
  }
  for (const gruppe of zusammenGeschrieben(geloeschte)) {
    // Law 5: something of it has come back since. With this number the service refuses, and gives
    // the rest back too.
    const zurueck = await etwasBleibt(lauf.tuer, gruppe);
    await paket.dazu(gruppe.map((blick) => posten(blick, zurueck)));
  }
  await paket.abschliessen();
  await fertig();
  lauf.zahlen.zuGross = await anzahlWartende(lauf, 'gross');
  lauf.zahlen.ohneWort = await anzahlWartende(lauf, 'wort');
}

/** Sends these alone, before all else. */
export async function sofortSenden(lauf: Lauf, schluessel: readonly Schluessel[]): Promise<void> {
  const paket = new Paket(lauf, schluessel.length);
  const blicke = await blicken(lauf, schluessel);
  await paket.dazu(blicke.filter((blick) => hatNeues(lauf, blick)).map((blick) => posten(blick)));
  await paket.abschliessen();
}

class Paket {
  private readonly lauf: Lauf;
  private readonly gesamt: number;
  private readonly alles: boolean;
  private inhalt: Posten[] = [];
  private groesse = 0;
  private unterwegs = 0;
  /** What the last packet came to. It is written together with the notes of the next one. */
  private ausgang: readonly Abgleichsschritt[] = [];

  /** While a run looks at everything, nothing need be noted for the next look. */
  constructor(lauf: Lauf, gesamt: number, alles = false) {
    this.lauf = lauf;
    this.gesamt = gesamt;
    this.alles = alles;
  }

  /** What belongs together goes together, as far as a packet holds it. */
  async dazu(neue: readonly Posten[]): Promise<void> {
    if (this.inhalt.length + neue.length > Abgleich.SENDE_PAKET) await this.abgeben();
    for (const einer of neue) {
      const groesse = (einer.blick.text?.nutzlast.length ?? 0) + AUFSCHLAG;
      const voll =
        this.inhalt.length >= Abgleich.SENDE_PAKET ||
        this.groesse + groesse > Abgleich.MAX_PAKET_BYTES;
      if (voll) await this.abgeben();
      this.inhalt.push(einer);
      this.groesse += groesse;
    }
  }

  async abschliessen(): Promise<void> {
    await this.abgeben();
    await schreiben(this.lauf, this.ausgang);
    this.ausgang = [];
  }

  private async abgeben(): Promise<void> {
    const { lauf, gesamt, inhalt } = this;
    if (inhalt.length === 0) return;
    this.inhalt = [];
    this.groesse = 0;
    this.unterwegs += inhalt.length;
    await lauf.tuer.speicher.vortritt();
    lauf.melden(`Senden: ${this.unterwegs} von ${Math.max(gesamt, this.unterwegs)} …`);
    const paket = await this.vermerken(inhalt);
    if (paket.length < inhalt.length) lauf.nochmal = true;
    if (paket.length === 0) return;
    this.ausgang = await paketSenden(lauf, paket);
    if (this.alles) return;
    for (const { blick } of paket) objektMerken(lauf, blick.tabelle, blick.satz);
  }

  /** Law 1: the note and the fingerprint stand before the packet leaves. */
  private async vermerken(inhalt: readonly Posten[]): Promise<Vermerk[]> {
    const { lauf, alles, ausgang } = this;
    const vermerke = inhalt.map((einer) => vermerkt(lauf, einer, alles));
    const schritte = [...ausgang, ...vermerke.map(({ schritt }) => schritt)];
    const geschrieben = await schreiben(lauf, schritte);
    this.ausgang = [];
    return vermerke.filter((_, i) => geschrieben[ausgang.length + i]);
  }
}

function vermerkt(lauf: Lauf, posten: Posten, alles: boolean): Vermerk {
  const { blick, abdruck } = posten;
  const { weg = [], ...bisher } = standOhneRest(blick);
  const stand = { ...bisher, weg: [...new Set([...weg, abdruck])] };
  const notiz = blick.notiz ?? (alles ? null : neueNotiz(blick));
  const schritt = {
    solange: [wieGelesen(blick)],
    auftraege: [
      ...standSchreiben(lauf, blick, stand),
      ...(notiz && !blick.notiz ? [schreibeintrag('einstellungen', notiz)] : []),
    ],
  };
  return { ...posten, blick: { ...mitStand(lauf, blick, stand), notiz }, schritt };
}

/** Gives what is to be written of the answer. */
async function paketSenden(lauf: Lauf, paket: readonly Vermerk[]): Promise<Abgleichsschritt[]> {
  const { angenommen, konflikte } = await paketAbgeben(
    lauf,
    paket.map(({ sendung }) => sendung),
  );
  const gesendete = new Set(paket.map(({ blick }) => Abgleich.schluessel(blick.tabelle, blick.id)));
  await vomDienstUebernehmen(
    lauf,
    konflikte.filter((version): version is Version =>
      gesendete.has(Abgleich.schluessel(version.tabelle, version.id)),
    ),
    true,
  );
  // While nobody else has sent anything, nothing need be fetched.
  for (const seq of [...angenommen.values()].sort((a, b) => a - b)) {
    if (seq === lauf.seit + 1) lauf.seit = seq;
  }
  return paket.flatMap(({ blick }) => {
    const seq = angenommen.get(Abgleich.schluessel(blick.tabelle, blick.id));
    if (seq === undefined) return [];
    lauf.zahlen.gesendet++;
    const stand: Satzstand = blick.text
      ? standVon(blick.text.nutzlast, seq)
      : { h: '', s: seq, g: 1 };
    return [
      { auftraege: standSchreiben(lauf, blick, stand) },
      // Law 3: what was written while the packet was on its way keeps its note.
      ...(blick.notiz ? [{ solange: [wieGelesen(blick)], auftraege: notizLoeschen(blick) }] : []),
    ];
  });
}

function zusammenGeschrieben(blicke: readonly Blick[]): Iterable<Blick[]> {
  return gruppiere(blicke, ({ notiz, id }) => notiz?.marke ?? id).values();
}

/** Whether the service has to hear of it. */
export function hatNeues(lauf: Mittel, blick: Blick): boolean {
  const { satz, text, stand } = blick;
  if (satz) return text !== null && !text.zuGross && !unveraendert(lauf, blick);
  // A record that never left this device is deleted as if it had never been.
  return stand !== null && !stand.g && (stand.s > 0 || (stand.weg ?? []).length > 0);
}

/** There is nothing to send of these. */
async function erledigen(lauf: Lauf, blicke: readonly Blick[]): Promise<void> {
  const schritte = blicke
    .filter((blick) => blick.notiz || restVon(lauf, blick) !== (blick.stand?.r ?? null))
    .map((blick) => ({
      solange: [wieGelesen(blick)],
      auftraege: [
        ...(blick.text || blick.stand ? standSchreiben(lauf, blick, standOhneRest(blick)) : []),
        ...notizLoeschen(blick),
      ],
    }));
  if (schritte.length > 0) await schreiben(lauf, schritte);
}

function posten(blick: Blick, zurueck = false): Posten {
  const { tabelle, id, text, stand } = blick;
  const wer = { tabelle, id, basis: zurueck ? 0 : (stand?.s ?? 0) };
  return text
    ? { blick, abdruck: text.abdruck, sendung: { ...wer, nutzlast: text.nutzlast } }
    : { blick, abdruck: '', sendung: { ...wer, geloescht: true } };
}

function standOhneRest({ stand }: Blick): Satzstand {
  const { h = '', s = 0, g, o, f, weg } = stand ?? {};
  return {
    ...{ h, s },
    ...(g && { g }),
    ...(o && { o }),
    ...(f && { f }),
    ...(weg && { weg }),
  };
}
