import { abschnitt } from '../../kern/daten/daten.ts';
import { abgleichsLauf } from '../../kern/daten/fenster.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { KONFLIKT, NOTIZKOPF, schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import * as Abgleich from '../regeln/abgleich.ts';
import { alsDienstfehler } from '../regeln/dienstfehler.ts';
import { istTeil } from '../regeln/dokumentteile.ts';
import { wiederEingesetzt } from '../regeln/vereint/teile.ts';
import { dokumenteAngleichen, teilNotieren } from './abgleich/dokumente.ts';
import {
  type Konflikt,
  konflikteKuerzen,
  konflikteLesen,
  konflikttext,
} from './abgleich/konflikte.ts';
import { ErstVonHand, type Laufart, laufen, type Zahlen } from './abgleich/lauf.ts';
import { lueckenNennen } from './abgleich/luecken.ts';
import { hatNeues } from './abgleich/senden.ts';
import { anzahlWartende, blicken, type Mittel } from './abgleich/stand.ts';
import { anStelleVon } from './abgleich/teile.ts';
import { anzahlen, geschriebene, inStapeln, notizenVerlangen } from './abgleich/umschau.ts';
import {
  type Abgleichstand,
  abgleichstandAus,
  andererAngemeldet,
  standLesen,
} from './abgleich/zustand.ts';
import { dienstFehlerAus, NICHT_ANGEMELDET } from './dienstfrage.ts';

export type Abgleichsergebnis = Ergebnis<
  Zahlen & { readonly letzter: string },
  {
    readonly abgelaufen?: boolean;
    readonly offline?: boolean;
    /** The user has to start this one himself. */
    readonly erster?: true;
    readonly voll?: true;
  }
>;

/** What the list of own versions shows of each. */
export interface Konfliktzeile {
  /** Its place in the list. It moves when others leave, so `id` and `am` go with it. */
  readonly nr: number;
  readonly art: string;
  readonly tabelle: string;
  readonly id: string;
  readonly am: string;
  readonly text: string;
}

/** How far this device is in step with the others. */
export interface Abgleichsuebersicht {
  readonly letzter: string | null;
  readonly offen: number;
  readonly geloescht: number;
  readonly vorhanden: number;
  readonly zuGross: number;
  readonly konflikte: number;
  readonly wortGesetzt: boolean;
  readonly verschlossen: number;
  readonly ohneWort: number;
  readonly arten: ReturnType<typeof Abgleich.zusammenfassung>;
}

export const abgleichDaten = abschnitt({
  /** What is known of each record lies among the store's own notes, for it is far too much. */
  async abgleichLesen(): Promise<Abgleichstand & { readonly konflikte: readonly Konflikt[] }> {
    const [stand, konflikte] = await Promise.all([standLesen(this), konflikteLesen(this)]);
    return { ...stand, konflikte: konflikte.map(({ konflikt }) => konflikt) };
  },

  /** Sends nothing, and reads only what has changed. */
  async abgleichUebersicht(): Promise<Abgleichsuebersicht> {
    const mittel = { tuer: this, key: await this.geheimSchluessel() };
    const geraet = await this.rcGeraet();
    const { epoche, letzter } = abgleichstandAus(geraet);
    const neuesKonto = andererAngemeldet(geraet);
    // Another device has emptied the service: it has nothing from here any more.
    const geleert = (this.auto?.epocheDort ?? epoche) !== epoche;
    const [jeTabelle, konflikte, wortGesetzt, neues, ...warten] = await Promise.all([
      anzahlen(this),
      this.speicher.anzahl('einstellungen', 'id', KONFLIKT),
      this.geheimWortGesetzt(),
      neuesKonto || geleert ? null : neuesZaehlen(mittel),
      ...(['gross', 'zu', 'wort'] as const).map((grund) => anzahlWartende(mittel, grund)),
    ]);
    const vorhanden = [...jeTabelle.values()].reduce((summe, anzahl) => summe + anzahl, 0);
    const [zuGross = 0, verschlossen = 0, ohneWort = 0] = warten;
    return {
      letzter: neuesKonto ? null : letzter,
      ...(neues ?? { offen: vorhanden, geloescht: 0 }),
      vorhanden,
      zuGross,
      konflikte,
      wortGesetzt,
      verschlossen,
      ohneWort,
      arten: Abgleich.zusammenfassung(jeTabelle),
    };
  },

  async abgleichKonflikte(): Promise<Konfliktzeile[]> {
    const zeilen = (await konflikteLesen(this)).map(async ({ konflikt }, nr) => {
      const { tabelle, id, am } = konflikt;
      const text = await konflikttext(this, konflikt);
      return { nr, art: Abgleich.anzeigename(tabelle), tabelle, id, am, text };
    });
    return Promise.all(zeilen);
  },

  /** Puts an own version back, or drops it for good. */
  async abgleichKonfliktEinsetzen(
    nr: number,
    behalten: boolean,
    gezeigt?: Pick<Konfliktzeile, 'id' | 'am'>,
  ): Promise<Ergebnis> {
    return nacheinander(KONFLIKT, async () => {
      const gewaehlt = (await konflikteLesen(this))[nr];
      const { konflikt } = gewaehlt ?? {};
      const gemeint = !gezeigt || (konflikt?.id === gezeigt.id && konflikt.am === gezeigt.am);
      if (!gewaehlt || !konflikt || !gemeint) {
        return absage({ allgemein: 'Diese Fassung gibt es nicht mehr.' });
      }
      if (!behalten) {
        const { tabelle, id, rec } = konflikt;
        await nacheinander(id, async () => {
          const satz = (await this.speicher.holen(tabelle, id)) as Satz | null;
          const fassung = anStelleVon(wiederEingesetzt(rec, satz ?? {}), satz);
          await this.speicher.mehrereSpeichern([
            schreibeintrag(tabelle, fassung as never),
            ...(await teilNotieren({ tuer: this }, { tabelle, id, satz })),
          ]);
        });
        // The pages know an entry only as a part of its document.
        if (istTeil(id))
          await dokumenteAngleichen({ tuer: this, halt: new AbortController().signal });
      }
      await this.speicher.mehrereLoeschen([{ tabelle: 'einstellungen', id: gewaehlt.notiz }]);
      return { ok: true };
    });
  },

  /** From now on the next run will know what has been written, also before the first. */
  async abgleichNotieren(): Promise<void> {
    await notizenVerlangen({ tuer: this });
  },

  /** Marks what was written without sight of private values. Only the notes tell, and no backup has them. */
  async abgleichLueckenNennen(): Promise<void> {
    await lueckenNennen({ tuer: this, key: null, halt: new AbortController().signal });
  },

  /** Brings this device and the service in step. Never rejects for a failure of the service. */
  async abgleichAusfuehren(
    fortschritt: (text: string) => void = () => {},
    { vonHand = true, eilig = false, zusammenlegen = null }: Partial<Laufart> = {},
  ): Promise<Abgleichsergebnis> {
    if (this.abgleichLaeuft) return absage({ allgemein: 'Der Abgleich läuft schon.' });
    this.abgleichLaeuft = true;
    try {
      const { kontoToken, kontoEmail, abgleich } = await this.rcGeraet();
      if (!kontoToken || !kontoEmail) return absage({ allgemein: NICHT_ANGEMELDET });
      try {
        const ergebnis = await abgleichsLauf((halt) =>
          laufen(this, halt, fortschritt, { vonHand, eilig, zusammenlegen }),
        );
        if (this.auto) this.auto.epocheDort = null;
        await konflikteKuerzen(this);
        // The first reading of years takes seconds, which nobody has at the wheel.
        if (!abgleich?.letzter && ergebnis.geholt > 0) {
          this.vorauslesen({ pause: () => this.speicher.vortritt() }).catch(() => {});
        }
        return { ok: true, ...ergebnis };
      } catch (fehler) {
        if (fehler instanceof ErstVonHand) {
          return { ...absage({ allgemein: fehler.message }), erster: true };
        }
        // Emptied under way: the service has nothing from here any more.
        if (this.auto && alsDienstfehler(fehler).feld === 'epoche') this.auto.epocheDort = '';
        return await dienstFehlerAus(this, fehler);
      }
    } finally {
      this.abgleichLaeuft = false;
    }
  },
});

type AbgleichDaten = typeof abgleichDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AbgleichDaten {
    abgleichLaeuft?: boolean;
  }
}

/** Nothing while the notes do not tell everything. */
async function neuesZaehlen(mittel: Mittel): Promise<{ offen: number; geloescht: number } | null> {
  const kopf = await mittel.tuer.einstellungLesen(NOTIZKOPF);
  if (!kopf?.['ganz']) return null;
  let [offen, geloescht] = [0, 0];
  for await (const stapel of inStapeln(mittel, await geschriebene(mittel))) {
    const neue = (await blicken(mittel, stapel)).filter((blick) => hatNeues(mittel, blick));
    const vorhandene = neue.filter(({ satz }) => satz).length;
    offen += vorhandene;
    geloescht += neue.length - vorhandene;
  }
  return { offen, geloescht };
}
