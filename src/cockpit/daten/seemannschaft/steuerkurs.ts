/*
 * Keeps the course to steer of each activity in a settings document of its own and hands it out
 * only while its degrees are a number. Replacing a course goes through the same write as setting
 * one, while a start added later changes the stored course in place. A cleared course stays behind
 * as a document whose `grad` is null, which reads as no course at all.
 */
import { abschnitt } from '../../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { istZahl } from '../../../kern/regeln/zahl.ts';
import type { Ort } from '../../regeln/seemann/geometrie.ts';
import * as Seemann from '../../regeln/seemann/index.ts';

const steuerkursDaten = abschnitt({
  async steuerkursLesen(aktivitaetId: string): Promise<Seemann.Steuerkurs | null> {
    return gesetzter(await this.einstellungLesen(dokumentId(aktivitaetId)));
  },

  /** Nothing typed clears the course. The drift counts anew from `position`. */
  async steuerkursSetzen(
    aktivitaetId: string,
    eingabe: unknown,
    position?: Ort | null,
    quelle?: string,
  ): Promise<Ergebnis<{ grad: number | null }>> {
    const grad = Seemann.gradEingabe(eingabe);
    // NaN is turned down before anything is written, so the old course stays. Null passes on and
    // is stored as a cleared course.
    if (Number.isNaN(grad)) return absage({ grad: Seemann.KEIN_STEUERKURS });
    const id = dokumentId(aktivitaetId);
    // The former document is ignored on purpose of the new one: no old start survives, and a
    // source that is not in the list becomes 'hand'.
    await this.einstellungAendern(id, () => ({
      id,
      aktivitaetId,
      grad,
      start: grad === null ? null : startAus(position),
      quelle: Seemann.KURS_QUELLEN.find(({ wert }) => wert === quelle)?.wert ?? 'hand',
      geaendertAm: this.jetzt(),
    }));
    return { ok: true, grad };
  },

  /** A new course voids the old one, also when nobody knows the new one. */
  async steuerkursAbloesen(
    aktivitaetId: string,
    grad: number | null,
    position?: Ort | null,
  ): Promise<void> {
    // With no course set there is nothing to void, and the return spares a write.
    if (grad === null && !(await this.steuerkursLesen(aktivitaetId))) return;
    await this.steuerkursSetzen(aktivitaetId, grad, position);
  },

  /** Gives a course that was set without a position its start, once. */
  async steuerkursStart(aktivitaetId: string, position: Ort): Promise<Seemann.Steuerkurs | null> {
    // The test sits inside the change, so it judges the very document being changed. A start that
    // is there already is not moved.
    const dokument = await this.einstellungAendern(dokumentId(aktivitaetId), (bisher) => {
      const kurs = gesetzter(bisher);
      if (!kurs || kurs.start) return null;
      return { ...kurs, start: startAus(position), geaendertAm: this.jetzt() };
    });
    return gesetzter(dokument);
  },
});

type SteuerkursDaten = typeof steuerkursDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends SteuerkursDaten {}
}

function dokumentId(aktivitaetId: string) {
  return `steuerkurs-${aktivitaetId}` as const;
}

/**
 * Tests for a number and not for truth, since 0 degrees is a course too.
 */
function gesetzter(dokument: Seemann.Steuerkursdokument | null): Seemann.Steuerkurs | null {
  return dokument && istZahl(dokument.grad) ? { ...dokument, grad: dokument.grad } : null;
}

function startAus(position?: Ort | null): Ort | null {
  if (!position || !istZahl(position.breite)) return null;
  return { breite: position.breite, laenge: position.laenge };
}
