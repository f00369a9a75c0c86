import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import { heisst } from '../regeln/logbuch/index.ts';
import type { Angelegt, Anlegeoptionen, Gesperrt } from './anlegen.ts';

export interface Schnelleingabe {
  /** Counts before the name, and even when the kind is hidden. */
  readonly artId?: string | null;
  /** The day to which it belongs, whenever it is entered. */
  readonly abschnittId?: string;
  /** Now when empty. A time without a date is of today or of last night. */
  readonly datum?: string | null;
  readonly zeit?: string | null;
  readonly text?: string | null;
  readonly datei?: unknown;
  /** A fresh fix, or none. */
  readonly position?: {
    readonly breite?: number | null;
    readonly laenge?: number | null;
    readonly genauigkeit?: number | null;
  } | null;
  /** An empty name asks for no name, an absent one for a proposal. */
  readonly ortName?: string | null;
  readonly auswirkung?: string | null;
  readonly quelle?: string | null;
  readonly quelleName?: string | null;
  readonly kennung?: Anlegeoptionen['kennung'];
  readonly dazuWerte?: Anlegeoptionen['dazuWerte'];
  readonly alarm?: Anlegeoptionen['alarm'];
  readonly dazu?: Anlegeoptionen['dazu'];
  readonly auchOhnePlatz?: Anlegeoptionen['auchOhnePlatz'];
  /** The instant of the tap, where its entry had to wait for something. */
  readonly getipptAm?: string;
}

export interface SchnellAngelegt extends Angelegt {
  readonly datum: string;
  readonly zeit: string;
  readonly abschnittId: string;
}

const schnellDaten = abschnitt({
  /** One tap, one entry: into today's day, with the time of saving and the caller's position. */
  async ereignisSchnell(
    aktivitaetId: string,
    artName: string,
    roh: Schnelleingabe = {},
  ): Promise<Ergebnis<SchnellAngelegt, Gesperrt>> {
    const { getipptAm } = roh;
    const tag = roh.abschnittId
      ? { ok: true as const, abschnittId: roh.abschnittId, datum: this.heute() }
      : await this.cockpitTag(aktivitaetId, roh.datum ? null : roh.zeit, getipptAm);
    if (!tag.ok) return tag;
    await this.ereignisartenAusVorschlaegen();
    const art = roh.artId ? { ok: true as const, id: roh.artId } : await artNamens(this, artName);
    if (!art.ok) return art;
    const jetzt = getipptAm ? lokaleDatumZeit(getipptAm) : this.jetztLokal();
    const datum = roh.datum || (roh.zeit ? tag.datum : jetzt.slice(0, 10));
    const zeit = roh.zeit || jetzt.slice(11);
    // The position of now says nothing about another time.
    const position = roh.zeit ? null : vomGps(roh.position);
    const { text, datei, ortName, auswirkung, quelle, quelleName, ...mehr } = roh;
    const { kennung, dazuWerte, alarm, dazu, auchOhnePlatz } = mehr;
    const ergebnis = await this.ereignisAnlegen(
      tag.abschnittId,
      { artId: art.id, datum, zeit, text, datei, ortName, auswirkung, ...position },
      {
        erlaubteArt: roh.artId,
        ortVorschlag: !!position && ortName === undefined,
        quelle,
        quelleName,
        zeitHerkunft: roh.zeit ? 'hand' : 'geraet',
        geschehenAm: getipptAm,
        kennung,
        dazuWerte,
        alarm,
        dazu,
        auchOhnePlatz,
      },
    );
    return ergebnis.ok ? { ...ergebnis, datum, zeit, abschnittId: tag.abschnittId } : ergebnis;
  },
});

type SchnellDaten = typeof schnellDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchnellDaten {}
}

async function artNamens(tuer: Daten, name: string): Promise<Ergebnis<{ id: string }>> {
  const arten = await tuer.ereignisartenListe();
  const art = arten.find(({ aktuell }) => heisst(aktuell.werte.bezeichnung, name));
  if (!art) return absage({ allgemein: `Die Art „${name}“ gibt es nicht.` });
  if (istSichtbar(art)) return { ok: true, id: art.objekt.id };
  return absage({
    allgemein: `Die Art „${name}“ ist ausgeblendet. Blende sie unter „Arten von Ereignissen“ wieder ein.`,
  });
}

function vomGps(position: Schnelleingabe['position']) {
  const { breite, laenge, genauigkeit } = position ?? {};
  if (typeof breite !== 'number' || typeof laenge !== 'number') return null;
  return { breite, laenge, gpsBreite: breite, gpsLaenge: laenge, gpsGenauigkeit: genauigkeit };
}
