import { NICHT_GEFUNDEN } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import * as Routen from '../../routen/regeln/routen/index.ts';
import { gpsNotiz } from '../../zaehler/regeln/gpsnotiz.ts';
import { abgelesenMs } from '../../zaehler/regeln/schaetzung.ts';
import { neuerStand, ZAEHLERSCHLANGE } from '../../zaehler/regeln/staende.ts';
import { gpsSpurId } from '../regeln/gpsdokumente.ts';

export interface Uebernommen {
  /** 0 where somebody has read the counter since: it showed the track already. */
  readonly km: number;
  /** What the counter stands at now. */
  readonly stand: number;
  readonly einheit: string;
  readonly zaehlerName: string;
  /** The emptied track. */
  readonly spur: Routen.Spur;
}

const OHNE_ZAEHLER =
  'Am Fahrzeug gibt es keinen Zähler für die Strecke. Lege ihn am Fahrzeug unter „Zähler“ an und trage den Tachostand ein.';
const OHNE_STAND =
  'Der Streckenzähler hat noch keinen Stand. Trage zuerst den Tachostand von Hand ein, dann kann die GPS-Strecke dazukommen.';

/** GPS kilometres reach a counter only by the user's tap, and only on top of a reading. */
const uebernahmeDaten = abschnitt({
  async gpsStreckeUebernehmen(aktivitaetId: string): Promise<Ergebnis<Uebernommen>> {
    const a = await this.aktivitaetLaden(aktivitaetId);
    if (!a) return absage({ allgemein: NICHT_GEFUNDEN });
    return nacheinander(gpsSpurId(aktivitaetId), () =>
      nacheinander(ZAEHLERSCHLANGE, () => uebernehmen(this, a)),
    );
  },
});

type UebernahmeDaten = typeof uebernahmeDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends UebernahmeDaten {}
}

async function uebernehmen(tuer: Daten, a: AktivitaetGeladen): Promise<Ergebnis<Uebernommen>> {
  const aktivitaetId = a.aktivitaet.id;
  const [bisher, zaehler, fahrzeug] = await Promise.all([
    tuer.gpsSpurLesen(aktivitaetId),
    tuer.streckenZaehler(a.fahrzeug.id),
    tuer.speicher.holen('fahrzeuge', a.fahrzeug.id),
  ]);
  if (!(bisher.km >= Routen.SPUR_MIN_KM)) {
    return absage({ allgemein: 'Es ist noch keine GPS-Strecke aufgezeichnet.' });
  }
  if (!zaehler) return absage({ allgemein: OHNE_ZAEHLER });
  const letzter = await tuer.neuesterStand(zaehler.id);
  if (!letzter) return absage({ allgemein: OHNE_STAND });

  const jetzt = tuer.jetzt();
  const abgelesen = await tuer.letzteAblesung(zaehler.id);
  const gefahren = abgelesen ? Routen.spurKmAb(bisher, abgelesenMs(abgelesen)) : bisher.km;
  const km = gefahren < Routen.SPUR_MIN_KM ? 0 : runden(gefahren, 1);
  const wert = km ? runden(letzter.wert + gefahren, 1) : letzter.wert;
  const notiz = gpsNotiz(km, bisher.punkte, a.aktuell.werte.bezeichnung);
  const ablesung = {
    ...{ wert, datum: tuer.heute(), notiz, quelle: 'gps' as const },
    // The owner may have read the counter on the way, which this device hears of only later.
    ...(fahrzeug?.geliehen && { gefahren: Routen.zehnMinuten(bisher.mi) }),
  };
  const spur = Routen.spurGeleert(bisher, Date.parse(jetzt));
  const dokument = { id: gpsSpurId(aktivitaetId), aktivitaetId, spur, geaendertAm: jetzt };
  // Together or not at all: a reading without the emptied track would add the same kilometres again.
  await tuer.speicher.mehrereSpeichern([
    ...(km
      ? [
          {
            tabelle: 'zaehlerstaende',
            objekt: neuerStand(zaehler.id, letzter, ablesung, jetzt),
          } as const,
        ]
      : []),
    { tabelle: 'einstellungen', objekt: dokument },
  ]);
  tuer.gpsGeaendert = true;
  const { einheit, bezeichnung: zaehlerName } = zaehler;
  return { ok: true, km, stand: wert, einheit, zaehlerName, spur };
}
