import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Geheim from '../regeln/geheim/index.ts';

const MAX_LAENGE = 200;

/** The keyword of this device. It lies in the protected storage and never leaves it. */
const geheimwortDaten = abschnitt({
  async geheimWortGesetzt(): Promise<boolean> {
    return brauchbar((await this.rcGeraet()).geheimWort);
  },

  async geheimWortSetzen(wort: unknown): Promise<Ergebnis> {
    if (!brauchbar(wort)) {
      return absage({ schluesselwort: 'Das Schlüsselwort braucht mindestens 8 Zeichen.' });
    }
    if (wort.length > MAX_LAENGE) {
      return absage({ schluesselwort: 'Das Schlüsselwort ist zu lang (höchstens 200 Zeichen).' });
    }
    Geheim.vergessen();
    await this.rcSchreiben(({ abgleich }) => ({
      geheimWort: wort,
      ...(abgleich && { abgleich: { ...abgleich, falschesWort: false } }),
    }));
    // The service keeps the key for lending sealed with the keyword. Without a network the next run
    // of the lending does it.
    const { leihPapierStatus } = await this.rcGeraet();
    if (leihPapierStatus) this.leihSchluesselSichern().catch(() => {});
    return { ok: true };
  },

  async geheimWortEntfernen(): Promise<{ ok: true }> {
    Geheim.vergessen();
    await this.rcSchreiben({ geheimWort: null });
    return { ok: true };
  },

  /** The same on all devices of the account that have this keyword. */
  async geheimSchluessel(): Promise<Geheim.Geheimschluessel | null> {
    const { geheimWort, kontoToken, kontoDatenraumId } = await this.rcGeraet();
    if (!brauchbar(geheimWort) || !kontoToken || !kontoDatenraumId) return null;
    return Geheim.schluessel(geheimWort, kontoDatenraumId);
  },

  async geheimPruefzeichen(): Promise<string | null> {
    const key = await this.geheimSchluessel();
    return key && Geheim.pruefzeichen(key);
  },
});

type GeheimwortDaten = typeof geheimwortDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeheimwortDaten {}
}

function brauchbar(wort: unknown): wort is string {
  return typeof wort === 'string' && wort.length >= Geheim.MIN_LAENGE;
}
