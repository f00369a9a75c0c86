/*
 * Ends a watch that runs on another device by way of the account service, and hands the shell's
 * own watch the data that it needs. Ending goes in a fixed order: the alarm is taken from the
 * caller or looked up, the service is told, and only after its consent is the stored watch
 * switched off here and synchronised. The service comes first because a watch that is only
 * switched off here would go on at its device.
 */
import { abschnitt } from '../../../kern/daten/daten.ts';
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { kontoUrlVon } from '../../../konto/regeln/dienstadresse.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { dienstText, wachdienst } from './dienst.ts';
import type { Wachlage } from './position.ts';

/**
 * Begins with a space because nein() joins it directly to a finished sentence.
 */
const LAEUFT_WEITER = ' Die Wache läuft weiter.';

type Ausgang =
  { ok: true; push: number; mail: boolean; text: string } | { ok: false; fehler: string };

/** The end of a watch from another device, and what the shell's own watch needs to know. */
const fernDaten = abschnitt({
  /** Only a watch whose device can learn of it is ended from afar; any other goes on unchanged. */
  async wacheFernBeendenMelden(
    w: Wache.Wachdokument | null | undefined,
    lage: Pick<Wachlage, 'geraet' | 'alarmAm'> | null | undefined,
    aktId: string | null,
  ): Promise<Ausgang> {
    try {
      const waechter = lage?.geraet ?? w?.waechter ?? '';
      const [{ kontoToken }, von, vonName] = await Promise.all([
        this.rcGeraet(),
        this.geraetKennung(),
        this.geraetNameLesen(),
      ]);
      if (!kontoToken) {
        return nein('Aus der Ferne geht das nur mit angemeldetem Konto.');
      }
      // The list is fetched only when the caller brought no alarm, so null here means that one was
      // given.
      const lagen = lage ? null : await this.wacheLagen();
      const alarm = lage ?? lagen?.lagen.find(({ geraet }) => geraet === waechter);
      // A failed lookup stops the attempt only without ueberwachen; with it, the end can be sent
      // even if no alarm is known.
      if (lagen && !lagen.ok && !w?.ueberwachen) return nein(lagen.fehler);
      if (!alarm && !w?.ueberwachen) {
        return {
          ok: false,
          fehler:
            'Diese Wache lässt sich aus der Ferne nicht beenden: Das Wachgerät hat weder einen Alarm gemeldet noch den Haken „Meine anderen Geräte warnen“. Bitte schalte sie am Wachgerät aus.',
        };
      }
      // wacheNamen names this device, so geraet is overwritten with the name of the device that
      // watches. If it returns null, the spread adds nothing and geraet alone remains.
      const namen = { ...(await this.wacheNamen(aktId)), geraet: w?.geraetName ?? '' };
      const antwort = await wachdienst(this, 'POST', '/wache/fernende', {
        geraet: waechter,
        von,
        vonName,
        namen,
        ...(w?.seit && { seit: w.seit }),
        ...(alarm && { alarmAm: alarm.alarmAm }),
      });
      if (!antwort.ok) return nein(dienstText(antwort, '13u'));
      // The stored watch may have passed to another device meanwhile, so it is switched off only
      // if it still names the same one.
      if (aktId) {
        await this.wacheAendern(aktId, (bisher) =>
          bisher?.waechter === waechter ? Wache.ausschalten(bisher) : null,
        );
      }
      // The result is not used: the service has accepted the end, and a failed synchronisation
      // does not undo that.
      await this.wacheAbgleichen();
      const wann = alarm ? 'etwa 30 Sekunden' : 'bis zu 5 Minuten';
      return {
        ok: true,
        push: Number(antwort.json['push']) || 0,
        mail: Boolean(antwort.json['mail']),
        text: `Die Wache ist beendet. Das Wachgerät erfährt es bei seiner nächsten Meldung (${wann}), dafür braucht es Internet.`,
      };
    } catch {
      return nein('Das hat nicht geklappt.');
    }
  },

  /** The shell's watch goes on by itself, so it gets everything that it needs for an alarm. */
  async wacheWaechterAngaben(w: Wache.Wachdokument) {
    const aktId = Wache.aktIdVon(w.id);
    const [dokument, geraet, namen, hatWort] = await Promise.all([
      this.rcGeraet(),
      this.geraetKennung(),
      this.wacheNamen(aktId),
      this.geheimWortGesetzt(),
    ]);
    // Keyword and data room go along only when there is both a sign-in and a set keyword;
    // otherwise the fields are empty strings, not missing.
    const { kontoToken, geheimWort, kontoDatenraumId } = dokument;
    const mitWort = Boolean(kontoToken && hatWort);
    return {
      seit: w.seit,
      aktId,
      art: w.art,
      radius: w.radius,
      ...w.wachepos,
      ton: w.ton !== false,
      ueberwachen: Boolean(w.ueberwachen),
      geraet,
      app: VERSION,
      url: kontoToken ? kontoUrlVon(dokument) : '',
      token: kontoToken ?? '',
      wort: (mitWort && geheimWort) || '',
      datenraum: (mitWort && kontoDatenraumId) || '',
      ...(namen && { namen }),
      ...(w.alarm && { alarm: w.alarm, spur: w.spur ?? [] }),
    };
  },

  /** So that the other devices see a change of the watch at once. */
  async wacheAbgleichen(): Promise<{ grund: 'ok' | 'konto' | 'erster' | 'fehler' }> {
    try {
      const { kontoToken, abgleich } = await this.rcGeraet();
      if (!kontoToken) return { grund: 'konto' };
      if (!abgleich?.letzter || !abgleich.epoche) return { grund: 'erster' };
      const ergebnis = await this.abgleichAusfuehren(undefined, { vonHand: false });
      // A failed run that reports erster is told apart from a plain failure, so the order of the
      // two questions matters.
      return { grund: ergebnis.ok ? 'ok' : ergebnis.erster ? 'erster' : 'fehler' };
    } catch {
      return { grund: 'fehler' };
    }
  },
});

type FernDaten = typeof fernDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends FernDaten {}
}

function nein(text: string): { ok: false; fehler: string } {
  return { ok: false, fehler: text + LAEUFT_WEITER };
}
