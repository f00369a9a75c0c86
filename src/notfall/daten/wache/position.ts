/*
 * Seals the position of a vehicle for the account service and opens what other devices have sent
 * there. Sender and reader need the same keyword, and both use the id of the sending device as
 * binding. An alarm whose package stays closed is still listed, with paket null and a reason,
 * because the user must learn of it even without the position.
 */
import { abschnitt } from '../../../kern/daten/daten.ts';
import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import * as Geheim from '../../../konto/regeln/geheim/index.ts';
import * as Wiederfinden from '../../regeln/wiederfinden/index.ts';
import { dienstText, KEIN_KONTO, wachdienst } from './dienst.ts';

type Grund = 'wort_fehlt' | 'wort_anders' | 'schluessel_fehlt' | 'unlesbar';

/** A running alarm of another device's watch. */
export interface Wachlage {
  readonly geraet: string;
  readonly alarmAm: number;
  readonly alterMs: number;
  readonly paket: Wiederfinden.Paket | null;
  /** Why the package stayed closed. */
  readonly grund: Grund | null;
}

/** Where the vehicle goes after an alarm, sealed so that only the account's own devices see it. */
const positionDaten = abschnitt({
  // Sign-in and keyword are reported separately, so that a caller can say which of the two is
  // missing.
  async wiederfindenBereit(): Promise<{ ok: boolean; konto: boolean; wort: boolean }> {
    const [{ kontoToken }, wort] = await Promise.all([this.rcGeraet(), this.geheimWortGesetzt()]);
    const konto = Boolean(kontoToken);
    return { ok: konto && wort, konto, wort };
  },

  async wachePositionSenden(
    paket: Wiederfinden.Paket,
    alarmAm: number,
  ): Promise<{ ok: true; beendet: boolean } | { ok: false; fehler: string }> {
    try {
      const { konto, wort } = await this.wiederfindenBereit();
      if (!konto) return KEIN_KONTO;
      if (!wort) return { ok: false, fehler: 'Kein Schlüsselwort auf diesem Gerät.' };
      const [key, geraet] = await Promise.all([this.geheimSchluessel(), this.geraetKennung()]);
      // A keyword can be set while its key is not at hand; the catch below turns this into the
      // general text.
      if (!key) throw new Error('no key');
      // geoeffnet must build the same binding from the entry's geraet, or the package will not
      // open.
      const bindung = Wiederfinden.aad(geraet);
      const daten = await Geheim.verschluesseln(key, bindung, JSON.stringify(paket));
      const antwort = await wachdienst(this, 'POST', '/wache/position', { geraet, alarmAm, daten });
      if (!antwort.ok) return { ok: false, fehler: dienstText(antwort, '13i') };
      // The answer to a position also brings the news that another device has ended the alarm.
      return { ok: true, beendet: antwort.json['beendet'] === true };
    } catch {
      return { ok: false, fehler: 'Die Position konnte nicht gesendet werden.' };
    }
  },

  async wacheLagen(): Promise<
    { ok: true; lagen: Wachlage[] } | { ok: false; fehler: string; konto?: false; lagen: [] }
  > {
    try {
      // konto: false lets a caller tell a missing sign-in from a failed request. The empty lagen
      // in each failure can be read without asking for ok first.
      if (!(await this.rcGeraet()).kontoToken) {
        return { ...KEIN_KONTO, konto: false, lagen: [] };
      }
      const [antwort, eigenes, key, wort] = await Promise.all([
        wachdienst(this, 'GET', '/wache/lage'),
        this.geraetKennung(),
        this.geheimSchluessel(),
        this.geheimWortGesetzt(),
      ]);
      if (!antwort.ok) return { ok: false, fehler: dienstText(antwort, '13i'), lagen: [] };
      const { lagen, jetzt } = antwort.json;
      // Taken as an empty list, such an answer would tell the user that no alarm is running.
      if (!Array.isArray(lagen)) throw new Error('no list');
      const fremde = alsListe(lagen)
        .filter(istTafel)
        .filter(({ geraet }) => geraet !== eigenes);
      // geoeffnet turns its failures into a reason, so one closed package does not make
      // Promise.all lose the other alarms. With jetzt 9000 and am 4000, alterMs is 5000.
      const offen = fremde.map(async ({ geraet, alarmAm, am, daten }) => ({
        geraet: String(geraet),
        alarmAm: Number(alarmAm),
        // Both times are the service's: the clocks of the devices may differ.
        alterMs: Math.max(0, Number(jetzt) - Number(am)),
        ...(await geoeffnet(key, String(geraet), daten, wort)),
      }));
      return { ok: true, lagen: await Promise.all(offen) };
    } catch {
      return { ok: false, fehler: 'Die Lage konnte nicht geholt werden.', lagen: [] };
    }
  },
});

type PositionDaten = typeof positionDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends PositionDaten {}
}

async function geoeffnet(
  key: Geheim.Geheimschluessel | null,
  geraet: string,
  block: unknown,
  wort: boolean,
): Promise<Pick<Wachlage, 'paket' | 'grund'>> {
  // Without a key the package is not tried; wort decides whether the keyword itself is missing or
  // just its key.
  if (!key) return { paket: null, grund: wort ? 'schluessel_fehlt' : 'wort_fehlt' };
  try {
    const paket = Wiederfinden.lesen(await Geheim.oeffnen(key, Wiederfinden.aad(geraet), block));
    // The package could be opened, but its content is not a valid one.
    return { paket, grund: paket ? null : 'unlesbar' };
  } catch (fehler) {
    // Only the code format says that the block itself is malformed. Any other failure to open is
    // put down to a different keyword.
    const keinBlock = fehler instanceof Geheim.GeheimFehler && fehler.code === 'format';
    return { paket: null, grund: keinBlock ? 'unlesbar' : 'wort_anders' };
  }
}
