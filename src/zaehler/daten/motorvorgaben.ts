/*
 * Reads and changes two settings: the answers, per kind of vehicle, to whether it has an engine,
 * and the waiting time of this device. The answers share one document, so both methods that change
 * it read, alter and write it inside the same queue, `fahrzeugart-motor`. The waiting time passes
 * through the same check when it is read and when it is set.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Motoren from '../regeln/motoren/index.ts';

/** Whether a kind of vehicle has an engine, and how long this device waits after an arrival. */
const motorvorgabenDaten = abschnitt({
  async fahrzeugartMotor(artId: string): Promise<Motoren.MotorDerArt & { artId: string }> {
    return { ...Motoren.motorArt(await this.einstellungLesen('fahrzeugart-motor'), artId), artId };
  },

  async fahrzeugartMotorSetzen(
    artId: string,
    wert: unknown,
  ): Promise<Ergebnis<{ id: string; wert: Motoren.Motorantwort }>> {
    if (!Motoren.istMotorantwort(wert)) {
      return absage({ allgemein: 'Bitte „Hat einen Motor“ oder „Hat keinen Motor“ wählen.' });
    }
    if (!Fahrzeugarten.knoten(artId))
      return absage({ allgemein: 'Diese Fahrzeugart gibt es nicht.' });
    // Reading must stay inside the queue: two calls that both read first would each write back the
    // whole document, and the later one would drop the other's answer.
    await nacheinander('fahrzeugart-motor', async () => {
      const bisher = await this.einstellungLesen('fahrzeugart-motor');
      await this.einstellungSchreiben(Motoren.motorDokumentSetzen(bisher, artId, wert));
    });
    return { ok: true, id: artId, wert };
  },

  async fahrzeugartMotorZuruecksetzen(
    artId: string,
  ): Promise<{ ok: true; id: string; geaendert: boolean }> {
    return nacheinander('fahrzeugart-motor', async () => {
      const bisher = await this.einstellungLesen('fahrzeugart-motor');
      // Only a valid stored answer counts as something to reset. Otherwise nothing is written and
      // `geaendert` is false.
      const geaendert = Motoren.istMotorantwort(bisher?.werte?.[artId]);
      if (geaendert)
        await this.einstellungSchreiben(Motoren.motorDokumentSetzen(bisher, artId, null));
      return { ok: true, id: artId, geaendert };
    });
  },

  async geraetWartezeit(): Promise<{ wartezeit: number; gesetzt: boolean }> {
    const geraet = await this.einstellungLesen('geraet');
    // A missing or invalid stored value gives null here, so the default applies and `gesetzt` is
    // false.
    const minuten = Motoren.wartezeitGueltig(geraet?.motorFrageMinuten);
    return { wartezeit: minuten ?? Motoren.WARTEZEIT_STANDARD, gesetzt: minuten !== null };
  },

  async geraetWartezeitSetzen(wert: unknown): Promise<Ergebnis<{ wartezeit: number }>> {
    const wartezeit = Motoren.wartezeitGueltig(wert);
    if (wartezeit === null) {
      return absage({
        wartezeit: `Bitte eine ganze Zahl von ${Motoren.WARTEZEIT_MIN} bis ${Motoren.WARTEZEIT_MAX} Minuten eintragen.`,
      });
    }
    await this.rcSchreiben({ motorFrageMinuten: wartezeit });
    return { ok: true, wartezeit };
  },
});

type MotorvorgabenDaten = typeof motorvorgabenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends MotorvorgabenDaten {}
}
