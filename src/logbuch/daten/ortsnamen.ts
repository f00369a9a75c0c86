import { abschnitt } from '../../kern/daten/daten.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { type GelernterOrt, gelernteOrte, ortLernen, ortSuchen } from '../regeln/logbuch/index.ts';

export const POSITIONSNAMEN_DOK = 'positionsnamen';

export interface Ortsvorschlag {
  readonly name: string;
  readonly abstand: number;
  /** Only a known place has these, a learned name has not. */
  readonly ortId?: string;
  readonly standortId?: string | null;
}

const ortsnamenDaten = abschnitt({
  /** The known place or the learned name that is nearer; a tie goes to the place. */
  async ortNameVorschlag(breite: unknown, laenge: unknown): Promise<Ortsvorschlag | null> {
    if (typeof breite !== 'number' || typeof laenge !== 'number') return null;
    const [dokument, bekannt] = await Promise.all([
      this.einstellungLesen(POSITIONSNAMEN_DOK),
      this.ortZuPosition(breite, laenge),
    ]);
    const gelernt = ortSuchen(gelernteOrte(dokument), breite, laenge);
    return bekannt && (!gelernt || bekannt.abstand <= gelernt.abstand) ? bekannt : gelernt;
  },

  /**
   * Learns a name that the user typed or confirmed. It never fails: the event is stored by now, and
   * an error would only make the user enter it again.
   */
  async ortLernenNachSpeichern(werte: Rohwerte): Promise<boolean> {
    const { breite, laenge, ortName, ortNameQuelle } = werte;
    if (typeof breite !== 'number' || typeof laenge !== 'number') return false;
    if (!ortName || ortNameQuelle !== 'hand') return false;
    return this.einstellungAendern(POSITIONSNAMEN_DOK, (bisher) =>
      ortLernen(bisher, String(ortName), breite, laenge, this.jetzt()),
    ).then(
      () => true,
      () => false,
    );
  },

  async positionsnamenListe(): Promise<GelernterOrt[]> {
    const dokument = await this.einstellungLesen(POSITIONSNAMEN_DOK);
    return gelernteOrte(dokument).sort((a, b) => vergleicheNamen(a.name, b.name));
  },
});

type OrtsnamenDaten = typeof ortsnamenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends OrtsnamenDaten {}
}
