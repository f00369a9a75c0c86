import * as Segeln from '../../../cockpit/regeln/segeln/index.ts';
import { gerundet, type Messung } from '../../../cockpit/regeln/segeln/start.ts';
import { MOTOR_ABLAGE } from '../../../erfassung/regeln/motorablage.ts';
import { CACHE_NAME as KARTEN_ABLAGE } from '../../../karte/regeln/kartenablage.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import type { Schreibweise } from '../../../kern/daten/platz.ts';
import { type Ergebnis, istQuotaFehler } from '../../../kern/regeln/ergebnis.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Gesperrt } from '../../../logbuch/daten/anlegen.ts';
import type { SchnellAngelegt, Schnelleingabe } from '../../../logbuch/daten/schnell.ts';
import type { Aufzeichnung } from '../../regeln/mob/dokumente.ts';
import { hatOrt, laeuft } from '../../regeln/mob/grundlage.ts';
import { verborgeneArt } from '../verborgeneArt.ts';

export type Alarmposition = Schnelleingabe['position'];
type Druck = Messung & { readonly position?: Alarmposition };

const mobAlarmDaten = abschnitt({
  /**
   * One press, one write: a case is whole and recorded on however soon the device gives out, and nobody
   * waits for more.
   */
  async personUeberBord(
    aktivitaetId: string,
    druck: Druck = {},
  ): Promise<Ergebnis<SchnellAngelegt, Gesperrt>> {
    return trotzVollemGeraet((auchOhnePlatz) =>
      fallAnlegen(this, aktivitaetId, druck, auchOhnePlatz),
    );
  },

  /** Today's day for a call for help: nobody in the water waits for a change of plan. */
  async tagAufJedenFall(
    aktivitaetId: string,
    wie?: Schreibweise,
  ): Promise<Ergebnis<{ abschnittId: string }>> {
    const tag = await this.heutigerTag(aktivitaetId);
    if (tag.ok) return tag;
    const weiter = await this.aktivitaetFindetStatt(aktivitaetId, wie);
    return weiter.ok ? this.heutigerTag(aktivitaetId) : tag;
  },

  /**
   * An entry of its own that belongs to a case, and so to the day of the case: it may come after the
   * trip is over. Nothing when the case is not in the store.
   */
  async mobZeile(
    ereignisId: string,
    name: string,
    text: string,
    position?: Alarmposition,
  ): Promise<Ergebnis<SchnellAngelegt, Gesperrt> | null> {
    const fall = await this.speicher.holen('ereignisse', ereignisId);
    if (!fall) return null;
    return this.ereignisSchnell(fall.aktivitaetId, name, {
      abschnittId: fall.abschnittId,
      artId: await verborgeneArt(this, name),
      text,
      position: istZahl(position?.breite) ? position : null,
      alarm: { mobZu: ereignisId, manoever: true },
    });
  },

  /**
   * The case that this device records, so that it goes on after a restart. Whoever forgets one names
   * it: another window may have begun to record the next.
   */
  async mobLaeuftMerken(stand: Aufzeichnung | null, beendet?: string): Promise<void> {
    const neu = (bisher: { readonly stand?: Aufzeichnung | null } | null) =>
      beendet && bisher?.stand?.ereignisId !== beendet
        ? null
        : ({ id: 'mobaktiv', stand } as const);
    await this.einstellungAendern('mobaktiv', neu, { auchOhnePlatz: true });
  },

  async mobLaeuft(): Promise<Aufzeichnung | null> {
    const stand = (await this.einstellungLesen('mobaktiv'))?.stand;
    const fall = stand?.ereignisId && (await this.ereigniskernLaden(stand.ereignisId));
    return fall && laeuft(fall.aktuell.werte) ? stand : null;
  },
});

type MobAlarmDaten = typeof mobAlarmDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobAlarmDaten {}
}

async function fallAnlegen(
  tuer: Daten,
  aktivitaetId: string,
  { position, ...messung }: Druck,
  auchOhnePlatz: boolean,
): Promise<Ergebnis<SchnellAngelegt, Gesperrt>> {
  const startMs = Date.parse(tuer.jetzt());
  const tag = await tuer.tagAufJedenFall(aktivitaetId, { auchOhnePlatz });
  if (!tag.ok) return tag;
  const [{ id: artId }, mobGeraet, aktivitaet] = await Promise.all([
    tuer.manoeverArtAnlegen(Segeln.MOB, ['wasser']),
    tuer.geraetKennung(),
    tuer.aktivitaetLaden(aktivitaetId),
  ]);
  const { kurs: kursVor, geschwindigkeit: geschwVor } = gerundet(messung);
  const ort = hatOrt(position) && { breite: position.breite, laenge: position.laenge };
  const fall = {
    mob: true,
    manoever: true,
    endeArt: 'hand',
    endeStatus: 'laeuft',
    startMs,
    mobStart: { ms: startMs, ...ort },
    mobGeraet,
    ...(tuer.dienstVersatz !== undefined && { mobVersatz: tuer.dienstVersatz }),
    skipperName: aktivitaet?.verantwortlichJetzt?.name ?? null,
    ruderName: aktivitaet?.rudergaengerJetzt?.name ?? null,
    kursVor,
    geschwVor,
  };
  return tuer.ereignisSchnell(aktivitaetId, Segeln.MOB_NAME, {
    artId,
    position: ort ? position : null,
    alarm: fall,
    auchOhnePlatz,
    dazu: (ereignisId) => [
      {
        tabelle: 'einstellungen',
        objekt: { id: 'mobaktiv', stand: { ereignisId, aktivitaetId } },
      },
    ],
  });
}

/**
 * A life comes before what the network brings again. The maps go last: they may be needed at once.
 * When even that makes no room, the search goes on in memory.
 */
async function trotzVollemGeraet<E extends Ergebnis>(
  schritt: (auchOhnePlatz: boolean) => Promise<E>,
): Promise<E> {
  for (const ablage of [MOTOR_ABLAGE, KARTEN_ABLAGE]) {
    const ergebnis = await schritt(false).catch((fehler) => {
      if (!istQuotaFehler(fehler)) throw fehler;
      return null;
    });
    if (ergebnis && (ergebnis.ok || !ergebnis.fehler['datei'])) return ergebnis;
    await globalThis.caches?.delete(ablage).catch(() => {});
  }
  return schritt(true);
}
