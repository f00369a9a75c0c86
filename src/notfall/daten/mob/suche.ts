import * as Seemann from '../../../cockpit/regeln/seemann/index.ts';
import * as Segeln from '../../../cockpit/regeln/segeln/index.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import {
  absage,
  type Ergebnis,
  hatMeldung,
  type Meldungen,
} from '../../../kern/regeln/ergebnis.ts';
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import {
  alsListe,
  alsText,
  istTafel,
  type Rohwerte,
  type Werte,
} from '../../../kern/regeln/werte.ts';
import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import type { Ereigniskern } from '../../../logbuch/regeln/geladen.ts';
import * as Mob from '../../regeln/mob/grundlage.ts';
import type { Alarmposition } from './alarm.ts';

type Geschrieben = Ergebnis<{ id: string; werte: Werte }>;

/** What happens while the search goes on. All of it meets on one event, so each step starts from its newest values. */
const mobSucheDaten = abschnitt({
  /** The person is in sight from here, or stands at a place that was dragged on the map. */
  async mobGesichtet(
    ereignisId: string,
    position?: Alarmposition,
    gezogen = false,
  ): Promise<Geschrieben> {
    const genauigkeit = position?.genauigkeit;
    if (!Mob.hatOrt(position)) {
      return absage({ allgemein: 'Zurzeit gibt es keine GPS-Position.' });
    }
    const ort = { breite: position.breite, laenge: position.laenge };
    let [nummer, ms]: [number | null, number] = [null, 0];
    const ergebnis = await fortschreiben(this, ereignisId, (bisher) => {
      ms = this.mobZeit(bisher);
      const neue = { ...ort, ms };
      const sichtungen = alsListe(bisher['mobSichtungen']) as Werte[];
      const letzte = sichtungen.at(-1);
      nummer = gezogen && letzte ? null : sichtungen.length + 1;
      const mobSichtungen =
        nummer === null
          ? [...sichtungen.slice(0, -1), { ...letzte, person: neue }]
          : [...sichtungen, { ...neue, ...(istZahl(genauigkeit) && { genauigkeit }) }];
      return { mobSichtungen };
    });
    if (ergebnis.ok && nummer !== null) {
      const text = `Sichtung ${nummer} um ${Mob.uhr(ms)} Uhr, Position des Boots ${Mob.position(ort)}`;
      await zeileNebenbei(this, ereignisId, Mob.ART_GESICHTET, text, position);
    }
    return ergebnis;
  },

  /**
   * A better position since a press that had no exact one. Not for the report, but for all who search and
   * call for help. How far the boat may have gone meanwhile counts as how far it may be off. Tells whether
   * the case knows more by it.
   */
  async mobOrtNachtragen(
    ereignisId: string,
    { breite, laenge, genauigkeit, geschwindigkeit, zeitMs: ms }: GpsFix,
  ): Promise<boolean> {
    const { ok } = await fortschreiben(this, ereignisId, (bisher, boot) => {
      const seither = ms - (Mob.start(bisher).ms ?? ms);
      const gefahren = Mob.hoechstensGefahren(seither, geschwindigkeit, boot);
      const umkreis = Math.round((genauigkeit ?? 0) + gefahren);
      const mobOrt = { ms, breite, laenge, genauigkeit: umkreis };
      return Mob.ortGesucht(bisher, umkreis) ? { mobOrt } : null;
    });
    if (ok) this.mobSignalErneuern();
    return ok;
  },

  /** A case ends once. `ms` and `position` are those of the tap, however late it was confirmed. */
  async mobBeenden(
    ereignisId: string,
    {
      position,
      ms,
      uebung = false,
    }: { position?: Alarmposition; ms?: number; uebung?: boolean } = {},
  ): Promise<Geschrieben> {
    const ort = Mob.hatOrt(position) && { breite: position.breite, laenge: position.laenge };
    const ergebnis = await fortschreiben(this, ereignisId, (bisher) => {
      if (!Mob.laeuft(bisher)) return null;
      const beginn = Mob.start(bisher).ms;
      // Where the service has told nobody the time, a slow clock would end the case before it began.
      const ende = Math.max(this.mobZeit(bisher, ms), beginn ?? 0);
      return {
        endeStatus: 'erkannt',
        mobBergung: { ms: ende, ...ort },
        ...(beginn !== undefined && { dauerS: Math.round((ende - beginn) / 1000) }),
        ...((uebung || Mob.istUebung(bisher)) && { uebung: 'uebung' }),
      };
    });
    if (ergebnis.ok) {
      const { name, text } = Mob.endeZeile(ergebnis.werte);
      await zeileNebenbei(this, ereignisId, name, text, position);
    }
    return ergebnis;
  },

  /** The first tap on an item counts. */
  async mobHaken(ereignisId: string, key: string): Promise<Ergebnis> {
    return fortschreiben(this, ereignisId, (werte) => {
      const bisher = istTafel(werte['mobCheck']) ? (werte['mobCheck'] as Werte) : {};
      return { mobCheck: { [key]: this.mobZeit(werte), ...bisher } };
    });
  },

  /** Wind and current by hand; what is empty clears the value that was set. */
  async mobAngaben(ereignisId: string, roh: Rohwerte): Promise<Geschrieben> {
    const wind = Seemann.zahl(roh['windStaerke']);
    const stromGrad = Seemann.gradEingabe(roh['stromRichtung']);
    const stromKn = Seemann.zahl(roh['stromKn']);
    const passt = (key: string, wert: number | null, max: number) =>
      alsText(roh[key]) === '' || (wert !== null && wert >= 0 && wert <= max);
    const fehler: Meldungen = {
      ...(!passt('windStaerke', wind, 400) && {
        windStaerke: 'Bitte die Windstärke als Zahl eingeben.',
      }),
      ...(Number.isNaN(stromGrad) && { stromRichtung: 'Richtung bitte 0 bis 360.' }),
      ...(!passt('stromKn', stromKn, 15) && { stromKn: 'Stärke bitte 0 bis 15 Knoten.' }),
    };
    if (hatMeldung(fehler)) return absage(fehler);
    const { windEinheit } = await this.segelEinstellungen();
    if (windEinheit === 'bft' && (wind ?? 0) > 12) {
      return absage({
        windStaerke:
          'Beaufort geht von 0 bis 12. Die Einheit stellst du unter Einstellungen › Segeln um.',
      });
    }
    const windKn = Seemann.windKn(wind, windEinheit);
    const strich = Segeln.HIMMEL.indexOf(alsText(roh['windRichtung']));
    return fortschreiben(this, ereignisId, () => ({
      mobWindKn: windKn === null ? null : runden(windKn, 1),
      mobWindAus: strich < 0 ? null : strich * 22.5,
      mobStromGrad: istZahl(stromGrad) ? stromGrad : null,
      mobStromKn: stromKn,
    }));
  },
});

type MobSucheDaten = typeof mobSucheDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends MobSucheDaten {}
}

/** Lays values over the newest ones of a case. Nothing in place of them refuses without a word. */
async function fortschreiben(
  tuer: Daten,
  id: string,
  neue: (bisher: Werte, fahrzeugArt?: string | null) => Werte | null,
): Promise<Geschrieben> {
  const schritt = async ({ aktuell: { werte }, aktivitaet }: Ereigniskern) => {
    const dazu = neue(werte, aktivitaet?.fahrzeug.artId);
    if (!dazu) return absage({});
    const ganz = { ...werte, ...dazu, manoever: true };
    return { ok: true, werte: ganz, quelle: 'aktion', auchOhnePlatz: true } as const;
  };
  const ergebnis = await tuer.ereignisFortschreiben(id, schritt, { auchStorniert: true });
  return ergebnis.ok ? { ok: true, id, werte: ergebnis.schritt.werte } : ergebnis;
}

/** Whatever becomes of the line, the case has what it tells. */
async function zeileNebenbei(tuer: Daten, ...zeile: Parameters<Daten['mobZeile']>): Promise<void> {
  await tuer.mobZeile(...zeile).catch(() => {});
}
