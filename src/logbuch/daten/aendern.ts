import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { alleNacheinander, nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibweise } from '../../kern/daten/platz.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import {
  gleicheWerte,
  neuerVerlaufEintrag,
  unterschiedeFelder,
  type VerlaufEintrag,
} from '../../kern/regeln/verlauf.ts';
import type { Rohwerte, Werte } from '../../kern/regeln/werte.ts';
import { KOMPONENTENSCHLANGE } from '../../komponenten/regeln/komponente.ts';
import { KOSTENSCHLANGE } from '../../kosten/regeln/posten.ts';
import { EREIGNIS_FEHLT, zumSchreiben } from '../regeln/absagen.ts';
import { EREIGNIS_FELDER } from '../regeln/felder.ts';
import type { Ereigniskern } from '../regeln/geladen.ts';
import { korrigiere, weichtAb } from '../regeln/korrektur.ts';
import type { PositionAenderung } from '../regeln/logbuch/index.ts';
import type { EreignisEintrag } from '../regeln/saetze.ts';

/** The next entry of an event. */
export interface Fortschreibung extends Schreibweise {
  /** All values, not only the changed ones. */
  readonly werte: Werte;
  /** Answers and measurements are `aktion`, and no correction. */
  readonly quelle: 'hand' | 'aktion';
  readonly positionAenderung?: PositionAenderung;
  /** Records that are written with the entry; without one only with `zusatzAuchAllein`. */
  readonly zusatz?: readonly Schreibeintrag[];
  readonly zusatzAuchAllein?: boolean;
}

/** What can get an entry because another event got one. */
const MITGEZOGEN = ['ereignis', 'besuch', 'kosten'];

interface Wo {
  readonly auchStorniert?: boolean;
}

/** `laufzeit` tells what has become of the run whose switch the event notes. */
type Geaendert = Ergebnis<{ id: string; geaendert: boolean; laufzeit?: string }>;
type Fortgeschrieben<F> = Ergebnis<{ id: string; geaendert: boolean; schritt: F }>;

const aendernDaten = abschnitt({
  /**
   * The one way to add an entry to an event. Corrections, answers and measurements overlap in time,
   * so `schritt` gets the newest state inside the event's queue; it must not write to the event
   * itself, and other queues are taken around this one, never inside it. Values that equal the
   * current ones write nothing. Only an emergency goes on in a cancelled activity.
   */
  async ereignisFortschreiben<F extends Fortschreibung>(
    id: string,
    schritt: (geladen: Ereigniskern) => Promise<Ergebnis<F>>,
    wo: Wo = {},
  ): Promise<Fortgeschrieben<F>> {
    return nacheinander(`verlauf-${id}`, () => fortschreiben(this, id, schritt, wo));
  },

  /**
   * A booked tank event takes its chain along, so the queue of the components is held as well; an
   * arrival takes its visit with the costs, and the line of a switch its run.
   */
  async ereignisAendern(id: string, roh: Rohwerte, gezeigt?: EreignisEintrag): Promise<Geaendert> {
    let neuerOrt: Werte | undefined;
    let neueZeit = false;
    const schritt = async (geladen: Ereigniskern): Promise<Ergebnis<Fortschreibung>> => {
      const alt = geladen.aktuell.werte;
      const korrektur = korrigiere(geladen, roh, this.jetzt(), gezeigt?.werte);
      if (!korrektur.ok) return korrektur;
      const { werte } = korrektur;
      if (unterschiedeFelder(EREIGNIS_FELDER, alt, werte).length === 0) {
        return { ok: true, werte: alt, quelle: 'hand' };
      }
      if (weichtAb(alt, werte, 'ortName', 'ortNameQuelle', 'breite', 'laenge')) neuerOrt = werte;
      neueZeit = weichtAb(alt, werte, 'datum', 'zeit');
      if (weichtAb(alt, werte, 'artId')) {
        Object.assign(werte, await segelangaben(this, geladen, werte));
      }
      const tanken = await this.tankKetteNachZeitwechsel(geladen, werte);
      const besuche = await this.besucheNachZeitwechsel(geladen, werte);
      const zusatz = [...(tanken.zusatz ?? []), ...besuche];
      return { ...korrektur, ...tanken, zusatz, quelle: 'hand' };
    };
    const ergebnis = await alleNacheinander([KOMPONENTENSCHLANGE, KOSTENSCHLANGE], () =>
      this.ereignisFortschreiben(id, schritt),
    );
    if (!ergebnis.ok) return ergebnis;
    if (neuerOrt) await this.ortLernenNachSpeichern(neuerOrt);
    const laufzeit = neueZeit ? await this.laufNachSchaltzeile(id) : null;
    return { ok: true, id, geaendert: ergebnis.geaendert, ...(laufzeit && { laufzeit }) };
  },
});

type AendernDaten = typeof aendernDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends AendernDaten {}
}

/** What the button has booked stays, but the sails do what the corrected kind says. */
async function segelangaben(tuer: Daten, { aktivitaet, arten }: Ereigniskern, werte: Werte) {
  const art = arten.find(({ objekt }) => objekt.id === werte['artId']);
  return art && aktivitaet && tuer.segelangaben(aktivitaet.fahrzeug.id, art, werte);
}

/**
 * The chain of a tank adds entries to other events, and an arrival to its visit. It takes their queues
 * for the write, and is computed again when one of them got an entry meanwhile. All who do that hold
 * the queue of the components, so no two wait for each other.
 */
async function fortschreiben<F extends Fortschreibung>(
  tuer: Daten,
  id: string,
  schritt: (geladen: Ereigniskern) => Promise<Ergebnis<F>>,
  wo: Wo,
): Promise<Fortgeschrieben<F>> {
  const kern = await tuer.ereigniskernLaden(id);
  const geladen =
    kern && wo.auchStorniert ? { ok: true as const, ...kern } : zumSchreiben(kern, EREIGNIS_FEHLT);
  if (!geladen.ok) return geladen;
  const neu = await schritt(geladen);
  if (!neu.ok) return neu;
  const saetze = saetzeAus(geladen, neu, tuer.jetzt());
  const fremde = saetze.flatMap(({ tabelle, objekt }) =>
    tabelle === 'verlaeufe' && MITGEZOGEN.includes(objekt.objektTyp) && objekt.objektId !== id
      ? objekt
      : [],
  );
  const fertig = { ok: true, id, geaendert: saetze.length > 0, schritt: neu } as const;
  const speichern = () =>
    neu.auchOhnePlatz
      ? tuer.speichernSobaldPlatz(saetze).then(() => null)
      : tuer.speichernWennPlatz(saetze);
  const schlangen = new Set(fremde.map(({ objektId }) => `verlauf-${objektId}`));
  const ergebnis = await alleNacheinander([...schlangen], async () =>
    (await ueberholt(tuer, fremde)) ? null : ((await speichern()) ?? fertig),
  );
  return ergebnis ?? fortschreiben(tuer, id, schritt, wo);
}

function saetzeAus(
  { ereignis, aktuell }: Ereigniskern,
  { werte, quelle, positionAenderung, zusatz = [], zusatzAuchAllein }: Fortschreibung,
  jetzt: string,
): readonly Schreibeintrag[] {
  if (gleicheWerte(aktuell.werte, werte)) return zusatzAuchAllein ? zusatz : [];
  const eintrag = {
    ...neuerVerlaufEintrag('ereignis', ereignis.id, aktuell.nr + 1, werte, aktuell.id, jetzt),
    quelle,
    ...(positionAenderung && { positionAenderung }),
  };
  return [{ tabelle: 'verlaeufe', objekt: eintrag }, ...zusatz];
}

async function ueberholt(tuer: Daten, neue: readonly VerlaufEintrag[]): Promise<boolean> {
  if (neue.length === 0) return false;
  const nummern = new Map(neue.map(({ objektId, nr }) => [objektId, nr]));
  const bisherige = await tuer.speicher.woEines('verlaeufe', 'objektId', [...nummern.keys()]);
  return bisherige.some(({ objektId, nr }) => nr === nummern.get(objektId));
}
