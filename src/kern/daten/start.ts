import { neueId } from '../regeln/kennung.ts';
import type { Datenraum } from '../regeln/saetze.ts';
import { abschnitt, type Daten } from './daten.ts';
import { datenbestandErsetzen } from './fenster.ts';
import { nacheinander } from './nacheinander.ts';
import { schreibeintrag } from './speicher/index.ts';

/** Brings the door into working order, at every start and after all data was cleared or replaced. */
const startDaten = abschnitt({
  async starten(): Promise<Datenraum> {
    // Each has a queue of its own, and the first page waits for them all.
    const [raum] = await Promise.all([
      datenraum(this),
      this.fahrzeugartenLesen(),
      verwaisteGeheimnisseLoeschen(this),
      veraltetesLoeschen(this).catch(() => {}),
    ]);
    this.datenraumId = raum.id;
    return raum;
  },

  /**
   * After an update the store holds nothing ready, and the first reading of years takes seconds. Lets every
   * page and tap go first, and never fails.
   */
  async nachUpdateVorauslesen(): Promise<void> {
    const { speicher } = this;
    if (!speicher.nachUpdate) return;
    await this.vorauslesen({ pause: () => speicher.vortritt() }).catch(() => {});
  },

  /**
   * Deletes every record and secret on this device and starts afresh. What has to be done before it
   * can refuse; then nothing is deleted.
   */
  async allesLoeschen(vorher = async () => true): Promise<void> {
    await datenbestandErsetzen(async (neuLaden) => {
      if (!(await vorher())) return;
      // In the queue of the device document, or a write under way there would bring the sign-in back.
      await nacheinander('geraet', () => this.speicher.allesLoeschen());
      neuLaden();
      await this.starten();
    });
  },
});

type StartDaten = typeof startDaten;
declare module './daten.ts' {
  interface Daten extends StartDaten {}
}

/** Two windows that start on an empty device must not make two rooms. */
async function datenraum(tuer: Daten): Promise<Datenraum> {
  return nacheinander('datenraum', async () => {
    const [vorhanden] = await tuer.speicher.alle('datenraeume');
    if (vorhanden) return vorhanden;
    const neu = { id: neueId('dr'), name: 'Mein Datenraum', erstelltAm: tuer.jetzt() };
    // A full device starts all the same: its user must get in to make room.
    await tuer.speichernSobaldPlatz([schreibeintrag('datenraeume', neu)]);
    return neu;
  });
}

/** The secrets belong to the device document; what outlived it must not sign anybody in again. */
async function verwaisteGeheimnisseLoeschen(tuer: Daten): Promise<void> {
  await nacheinander('geraet', async () => {
    if (!(await tuer.einstellungLesen('geraet'))) await tuer.geheimfach.ersetzen({});
  });
}

/** A write holds up the start until it is on the disk, so only where there is something to delete. */
async function veraltetesLoeschen({ speicher }: Daten): Promise<void> {
  const veraltet = { tabelle: 'einstellungen', id: 'leihreisen' } as const;
  if (await speicher.holen(veraltet.tabelle, veraltet.id))
    await speicher.mehrereLoeschen([veraltet]);
}
