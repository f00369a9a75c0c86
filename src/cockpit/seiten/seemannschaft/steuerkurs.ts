/*
 * Shows the steering course in the cockpit and offers the form that sets or deletes it. The row
 * takes the stored course as it was when the cockpit was built, while GPS course and drift are
 * redrawn live beside it. Form and delete button store through one function, which adds the
 * position of that moment as the start from which the drift is reckoned.
 */
import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  unterAktivitaet,
} from '../../../aktivitaeten/seiten/krumen.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import {
  type FrischePosition,
  frischePosition,
  frischerKurs,
} from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { meldeknopf } from '../../../kern/seiten/meldeknopf.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Seemann from '../../regeln/seemann/index.ts';
import { liveZeichnen } from '../live/zeichnen.ts';
import { cockpitZeile } from '../zeile.ts';

const GRAD: Feld = { key: 'grad', label: 'Steuerkurs in Grad (0 bis 360)', typ: 'ganzzahl' };

/** The steering course in the cockpit, with the drift as it grows; under way also without it the course. */
export function steuerZeile(
  id: string,
  kurs: Seemann.Steuerkurs | null,
  unterwegs: boolean,
): HTMLElement {
  const wert = kurs
    ? [
        h('span', { class: 'grad', text: Seemann.kursText(kurs.grad) }),
        h('span', { class: 'quelle', text: ` (${Seemann.quelleText(kurs.quelle)})` }),
      ]
    : h('span', { class: 'grad', text: '–' });
  // With neither a course nor a trip under way this is false, and no live drawing is registered at
  // all.
  const zusatz = (kurs || unterwegs) && kursAnzeige(id, kurs);
  const zeile = cockpitZeile('Steuerkurs', wert, zusatz, 'steuerkurs');
  const eingeben = verweis('Eingeben', aktivitaetAdresse(id, 'cockpit/steuerkurs'), 'taste leise');
  zeile.append(' ', eingeben ?? '');
  return zeile;
}

export async function cockpitSteuerkursSeite(id: string): Promise<void> {
  const [a, kurs] = await Promise.all([daten().aktivitaetLaden(id), daten().steuerkursJetzt(id)]);
  if (!a) return aktivitaetFehlt();
  reiterWahl.set(id, 'cockpit');
  // The position is asked for on each call and not when the page is built, since the device may
  // have moved while the form was open.
  const setzen = (grad: unknown) => daten().steuerkursSetzen(id, grad, frischePosition());
  const loeschen = meldeknopf('Löschen', 'knopf leise', {
    tun: () => setzen(''),
    meldung: () => 'Steuerkurs gelöscht.',
    danach: aktivitaetAdresse(id),
  });
  // Without a stored course the field starts empty and the row of buttons gets no delete button.
  einfachFormular({
    ...unterAktivitaet(a, 'Steuerkurs'),
    werte: { grad: kurs?.grad },
    gruppen: () => [{ felder: [GRAD] }],
    nachwort: [
      knopfreihe(kurs && loeschen),
      hilfe(
        'Der Versatz ist der Unterschied zwischen Steuerkurs und der Richtung, in die du seit dem Eingeben laut GPS wirklich gefahren bist. Er erscheint nach etwa 50 Metern. Nach einem Kurswechsel gib den Steuerkurs neu ein.',
      ),
    ],
    speichernText: 'Übernehmen',
    abbrechenText: 'Zurück',
    speichern: ({ grad }) => setzen(grad),
    meldung: () => 'Steuerkurs gespeichert.',
  });
}

/** A course that was set without a position starts at the first one seen here. */
function kursAnzeige(id: string, kurs: Seemann.Steuerkurs | null): Kind {
  const teil = (was: string) => h('span', { class: was });
  const [name, grad, trenner, versatz] = [
    teil('name'),
    teil('grad'),
    teil('trenner'),
    teil('versatz'),
  ];
  // A copy of its own, because the start may be added below. Once it has one, later drawings
  // neither move it nor store it again, even if storing failed, so the drift keeps a fixed point
  // to be measured from.
  let steuerMerk = kurs;
  liveZeichnen(() => {
    const position = frischePosition();
    if (position && steuerMerk && !steuerMerk.start) {
      steuerMerk = { ...steuerMerk, start: position };
      // The next build of the cockpit tries again.
      daten()
        .steuerkursStart(id, position)
        .catch(() => {});
    }
    // Compared with null further down, because a course of 0 is due north and has to be shown. The
    // dot between the two appears only when there is a GPS course as well as a steering course.
    const ueberGrund = frischerKurs().kurs;
    textSetzen(name, ueberGrund === null ? '' : 'GPS-Kurs ');
    textSetzen(grad, ueberGrund === null ? '' : Seemann.kursText(ueberGrund));
    textSetzen(trenner, ueberGrund !== null && steuerMerk ? ' · ' : '');
    textSetzen(versatz, steuerMerk ? versatzVon(steuerMerk, position) : '');
  });
  return [name, grad, trenner, versatz];
}

/**
 * Either position may still be missing here; both are handed on as they are.
 */
function versatzVon({ grad, start }: Seemann.Steuerkurs, hier: FrischePosition | null): string {
  return Seemann.versatzText(Seemann.versatz(grad, start, hier));
}
