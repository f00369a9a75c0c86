import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { gehoertZu } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt } from '../../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import * as Komponenten from '../../../komponenten/regeln/komponenten/index.ts';
import type { Ereignisstand } from '../../../logbuch/regeln/saetze.ts';
import { laeufeVon } from '../../../zaehler/regeln/lauf.ts';
import { type Fahrtverlauf, fahrtverlaufAus } from '../../regeln/seemann/fahrtverlauf.ts';
import * as Seemann from '../../regeln/seemann/index.ts';

/** The modes of travel are derived each time; only what the user changed by hand is stored. */
const fahrtartenDaten = abschnitt({
  /** Only a sailing boat has them. Who has loaded the activity or its events hands them in. */
  async fahrtarten(
    reise: string | AktivitaetGeladen,
    gelesene?: readonly Ereignisstand[],
  ): Promise<Fahrtverlauf | null> {
    const a = typeof reise === 'string' ? await this.aktivitaetLaden(reise) : reise;
    if (a?.fahrzeug.welt !== 'wasser' || !gehoertZu(a.fahrzeug.artId ?? '', 'segelboot'))
      return null;
    const { id } = a.aktivitaet;
    const [komponenten, { laeufe }, ereignisse, { punkte }, dokument, arten] = await Promise.all([
      this.komponentenListe(a.fahrzeug.id),
      this.laufDokument(),
      gelesene ?? this.ereignisStaende(id),
      this.gpsWegLesen(id),
      this.einstellungLesen(dokumentId(id)),
      this.ereignisartenListe(),
    ]);
    const motoren = komponenten.map(({ komponente }) => komponente).filter(Komponenten.istMotor);
    const quellen = {
      zeitraum: a.aktuell.werte,
      motorlaeufe: motoren.flatMap((motor) => laeufeVon(laeufe, motor.id)),
      ereignisse,
      arten,
      punkte,
      aenderungen: Seemann.fahrtaenderungenAus(dokument?.liste),
    };
    const verlauf = fahrtverlaufAus(quellen, Date.parse(this.jetzt()));
    return { ...verlauf, marken: await this.logbuchZeitmarken(id) };
  },

  /** Replaces every change that overlaps the span; without a mode the derived one holds again. */
  async fahrtartAendern(
    aktivitaetId: string,
    von: number,
    bis: number,
    art?: string,
  ): Promise<Ergebnis> {
    if (!(bis > von) || (art && !Seemann.fahrtartVon(art))) {
      return absage({ allgemein: 'Diese Fahrtart gibt es nicht.' });
    }
    const id = dokumentId(aktivitaetId);
    await this.einstellungAendern(id, (bisher) => {
      const andere = Seemann.fahrtaenderungenAus(bisher?.liste).filter(
        (eine) => eine.bis <= von || eine.von >= bis,
      );
      const liste = art ? [...andere, { von, bis, art }] : andere;
      return { id, aktivitaetId, liste, geaendertAm: this.jetzt() };
    });
    return { ok: true };
  },
});

type FahrtartenDaten = typeof fahrtartenDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends FahrtartenDaten {}
}

function dokumentId(aktivitaetId: string) {
  return `fahrtart-${aktivitaetId}` as const;
}
