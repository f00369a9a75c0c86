import * as Segeln from '../../../cockpit/regeln/segeln/index.ts';
import { gerundet, type Messung } from '../../../cockpit/regeln/segeln/start.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Gesperrt } from '../../../logbuch/daten/anlegen.ts';
import type { SchnellAngelegt, Schnelleingabe } from '../../../logbuch/daten/schnell.ts';
import type { Aufzeichnung } from '../../regeln/mob/dokumente.ts';
import { hatOrt, laeuft } from '../../regeln/mob/grundlage.ts';
import { verborgeneArt } from '../verborgeneArt.ts';

export type Alarmposition = Schnelleingabe['position'];

const mobAlarmDaten = abschnitt({
  /**
   * One press, one write: a case is whole however soon the device gives out, and nobody waits for more.
   */
  async personUeberBord(
    aktivitaetId: string,
    { position, ...messung }: Messung & { readonly position?: Alarmposition } = {},
  ): Promise<Ergebnis<SchnellAngelegt, Gesperrt>> {
    const startMs = Date.parse(this.jetzt());
    const tag = await heuteAufJedenFall(this, aktivitaetId);
    if (!tag.ok) return tag;
    const [{ id: artId }, mobGeraet, aktivitaet] = await Promise.all([
      this.manoeverArtAnlegen(Segeln.MOB, ['wasser']),
      this.geraetKennung(),
      this.aktivitaetLaden(aktivitaetId),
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
      skipperName: aktivitaet?.verantwortlichJetzt?.name ?? null,
      ruderName: aktivitaet?.rudergaengerJetzt?.name ?? null,
      kursVor,
      geschwVor,
    };
    return this.ereignisSchnell(aktivitaetId, Segeln.MOB_NAME, {
      artId,
      position: ort ? position : null,
      alarm: fall,
    });
  },

  /** An entry of its own that belongs to a case. Nothing when the case is not in the store. */
  async mobZeile(
    ereignisId: string,
    name: string,
    text: string,
    position?: Alarmposition,
  ): Promise<Ergebnis<SchnellAngelegt, Gesperrt> | null> {
    const aktivitaetId = await this.mobAktivitaet(ereignisId);
    if (!aktivitaetId) return null;
    const tag = await heuteAufJedenFall(this, aktivitaetId);
    if (!tag.ok) return tag;
    return this.ereignisSchnell(aktivitaetId, name, {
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
    await this.einstellungAendern('mobaktiv', (bisher) =>
      beendet && bisher?.stand?.ereignisId !== beendet ? null : { id: 'mobaktiv', stand },
    );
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

/** In the night after its last day a trip goes on: nobody in the water waits for a change of plan. */
async function heuteAufJedenFall(tuer: Daten, aktivitaetId: string) {
  const tag = await tuer.heutigerTag(aktivitaetId);
  if (tag.ok) return tag;
  const verlaengert = await tuer.aktivitaetBisHeute(aktivitaetId);
  return verlaengert.ok && verlaengert.geaendert ? tuer.heutigerTag(aktivitaetId) : tag;
}
