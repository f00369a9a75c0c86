/*
 * Adds to the data layer what may still happen to a run after it was switched: a denied question
 * about stopping, and a corrected end. The runs live in one document that is read, changed and
 * written back, so these changes wait their turn in `ZAEHLERSCHLANGE`. A correction can start from
 * the run, which then moves its line in the logbook, or from that line, which then corrects the
 * run.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import { ortszeit } from '../../logbuch/regeln/logbuch/index.ts';
import { zeitmarkeVon } from '../../logbuch/regeln/reisezeit.ts';
import { istBeendet, laufWort, mitLauf, startzeileVon, stoppzeileVon } from '../regeln/lauf.ts';
import { korrigieren, neueStoppzeit, warumNichtKorrigierbar } from '../regeln/laufzeiten.ts';
import * as Motoren from '../regeln/motoren/index.ts';
import { ZAEHLERSCHLANGE } from '../regeln/staende.ts';

const LAUFZEIT_BLEIBT = 'Die Laufzeit bleibt, wie sie war.';
const NICHT_GEFUNDEN = { allgemein: 'Dieser Lauf wurde nicht gefunden.' };

/**
 * Hours and reading exist only for a real change, so a caller has to test `geaendert` before using
 * them.
 */
type Korrigiert = Ergebnis<
  { id: string } & ({ geaendert: false } | { geaendert: true; stunden: number; stand: number })
>;

/** What the user says about a run afterwards: that it goes on, or that it ended at another time. */
const laufAendernDaten = abschnitt({
  async motorStoppFrageVerneinen(
    id: string,
    ereignisId: string,
    stufe: string,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    // Only these two stages are accepted, and others are refused before waiting for the queue.
    if (stufe !== 'jetzt' && stufe !== 'vorschlag') {
      return absage({ allgemein: 'Unbekannte Stufe der Frage.' });
    }
    // Reading belongs inside the queue as well: a document fetched earlier could be outdated, and
    // writing it back would undo another change.
    return nacheinander(ZAEHLERSCHLANGE, async () => {
      const dokument = await this.laufDokument();
      const lauf = dokument.laeufe.find((einer) => einer.id === id);
      if (!lauf) return absage(NICHT_GEFUNDEN);
      // A stage noted for a different event counts as none. With `jetzt` stored for event A, a
      // question about event B starts afresh.
      const bisher = lauf.frage?.ereignisId === ereignisId ? lauf.frage.stufe : null;
      // A run that has been stopped, or a stage already denied, is answered as a success without
      // writing.
      const geaendert = !lauf.stopp && !Motoren.schonVerneint(bisher, stufe);
      if (geaendert) {
        await this.einstellungSchreiben(
          mitLauf(dokument, { ...lauf, frage: { ereignisId, stufe } }),
        );
      }
      return { ok: true, id, geaendert };
    });
  },

  /** Adds a further reading; the one that the stop wrote stays in the counter's list. */
  async verbraucherLaufKorrigieren(id: string, roh?: Rohwerte | null): Promise<Korrigiert> {
    const ergebnis = await nacheinander(ZAEHLERSCHLANGE, async (): Promise<Korrigiert> => {
      const dokument = await this.laufDokument();
      const lauf = dokument.laeufe.find((einer) => einer.id === id);
      if (!lauf) return absage(NICHT_GEFUNDEN);
      const [komponente, letzter, abgelesen, eigener] = await Promise.all([
        this.speicher.holen('komponenten', lauf.komponenteId),
        this.neuesterStand(lauf.zaehlerId),
        this.letzteAblesung(lauf.zaehlerId),
        this.speicher.holen('zaehlerstaende', lauf.standId ?? ''),
      ]);
      // Three readings describe the situation: the newest of the counter, the latest one read off,
      // and the one stored under the run's own `standId`.
      const lage = { letzter, abgelesen, eigener };
      const wort = laufWort(Komponenten.istMotor(komponente));
      if (!istBeendet(lauf)) {
        return absage({
          allgemein: `${wort.subjekt} läuft noch. Erst stoppen, dann die Zeit korrigieren.`,
        });
      }
      const zeit = neueStoppzeit(lauf, roh, this.jetzt());
      if (!zeit.ok) return zeit;
      // The obstacle is looked for before an unchanged time is accepted, so a run that can no
      // longer be corrected is refused even when the entered time equals the old one.
      const hindernis = warumNichtKorrigierbar(lauf, dokument.laeufe, lage, wort);
      if (hindernis) return absage({ allgemein: hindernis });
      if (!zeit.stopp) return { ok: true, id, geaendert: false };
      const neu = korrigieren(lauf, zeit.stopp, lage, wort, this.jetzt());
      // Reading and run are handed over in one call, as both express the same correction.
      await this.speicher.mehrereSpeichern([
        { tabelle: 'zaehlerstaende', objekt: neu.stand },
        { tabelle: 'einstellungen', objekt: mitLauf(dokument, neu.lauf) },
      ]);
      return { ok: true, id, geaendert: true, stunden: neu.lauf.stunden, stand: neu.stand.wert };
    });
    // The run is right by now, whatever becomes of its line in the logbook.
    if (ergebnis.ok && ergebnis.geaendert) await stoppzeileVerschieben(this, id).catch(() => {});
    return ergebnis;
  },

  /**
   * The line of a switch has been given another time. The run of a stop ends then, too, as far as it can
   * still be corrected. The answer is for the user; nothing where no run is meant, or none changes.
   */
  async laufNachSchaltzeile(ereignisId: string): Promise<string | null> {
    const { laeufe } = await this.laufDokument();
    // The ids of the logbook lines are derived from the id of the run, so the run is found by
    // comparing and needs no stored link. A start line is caught first, because only an end can be
    // corrected.
    if (laeufe.some(({ id }) => startzeileVon(id) === ereignisId)) {
      return `${LAUFZEIT_BLEIBT} Ein Start lässt sich nicht korrigieren. Trage den richtigen Zählerstand von Hand ein.`;
    }
    const lauf = laeufe.find(({ id }) => stoppzeileVon(id) === ereignisId);
    // The event is loaded only when some run has its stop line there; otherwise the chain ends
    // without a read.
    const kern = lauf && (await this.ereigniskernLaden(ereignisId));
    if (!kern) return null;
    const { geschehen } = zeitmarkeVon({ objekt: kern.ereignis, aktuell: kern.aktuell });
    // The form expects date and time apart: `2026-06-15T10:00` becomes `2026-06-15` and `10:00`.
    const [datum, zeit] = lokaleDatumZeit(geschehen).split('T');
    const ergebnis = await this.verbraucherLaufKorrigieren(lauf.id, { datum, zeit });
    // A refusal turns into text: the fixed sentence first, then the reasons from the correction.
    if (!ergebnis.ok) return [LAUFZEIT_BLEIBT, ...Object.values(ergebnis.fehler)].join(' ');
    return ergebnis.geaendert ? `Neuer Zählerstand: ${Hilfen.zahlMit(ergebnis.stand, 'h')}.` : null;
  },

  // Needs no rule of its own, since the correction itself looks up whether the component is an
  // engine.
  async motorLaufKorrigieren(id: string, roh?: Rohwerte | null): Promise<Korrigiert> {
    return this.verbraucherLaufKorrigieren(id, roh);
  },
});

type LaufAendernDaten = typeof laufAendernDaten;
/**
 * Adds only the types, so that `this` and callers elsewhere know these methods.
 */
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LaufAendernDaten {}
}

/** By the clock of the place where the engine was stopped, wherever the correction is made. */
async function stoppzeileVerschieben(tuer: Daten, laufId: string): Promise<void> {
  // Runs after the correction has been saved, so the run read here already carries its new end.
  const [kern, { laeufe }] = await Promise.all([
    tuer.ereigniskernLaden(stoppzeileVon(laufId)),
    tuer.laufDokument(),
  ]);
  const lauf = laeufe.find(({ id }) => id === laufId);
  // A run without a line in the logbook has nothing to move.
  if (!kern || !lauf?.stopp) return;
  const marke = zeitmarkeVon({ objekt: kern.ereignis, aktuell: kern.aktuell });
  const [datum, zeit] = ortszeit(Date.parse(lauf.stopp), [marke]).split('T');
  const { artId, text, ausgeblendet } = kern.aktuell.werte;
  // Kind, text and visibility are passed back as they were, so only date and time take new values.
  await tuer.ereignisAendern(kern.ereignis.id, { artId, text, datum, zeit, ausgeblendet });
}
