import type { Meldungen } from '../../regeln/ergebnis.ts';
import { klon } from '../../regeln/klon.ts';
import { aenderungenUeberlegen } from '../../regeln/ueberlegen.ts';
import type { Rohwerte, Werte } from '../../regeln/werte.ts';
import { kommtVomFehlenden } from '../ablauf/entwurf.ts';
import { h, type Kind } from '../h.ts';
import { leiste, seite } from '../rahmen.ts';
import { abbrechen } from '../verweis.ts';
import { nichtGespeichert } from './fehlerkasten.ts';
import { type Feldangaben, formularfelder } from './formularfelder.ts';
import { formularMitKnopf } from './formularMitKnopf.ts';
import { nachDemSpeichern } from './geheZu.ts';
import { angefangenes, formularLesen } from './lesen.ts';
import type { Formularzustand } from './zustand.ts';

type Antwort = { readonly ok: boolean; readonly fehler?: Meldungen };
type Erfolg<A> = Extract<A, { readonly ok: true }>;

export interface Formularangaben<A extends Antwort> extends Feldangaben {
  readonly titel: string;
  /** Where the heading says more than the title of the window. */
  readonly ueberschrift?: string;
  readonly krumen: Kind;
  /** The address that leaves the form without saving. */
  readonly zurueck: string;
  /** The starting values; the form works on a copy. */
  readonly werte: Rohwerte;
  readonly intro?: Kind;
  /** Stands below the fields. */
  readonly nachwort?: Kind;
  /** A node, where the form changes the text later. */
  readonly speichernText?: string | Text;
  readonly abbrechenText?: string;
  /** Stands between the two buttons of the action bar. */
  readonly leisteZusatz?: Kind;
  /** Gets the values as the user left them; the data door converts and checks them. */
  readonly speichern: (werte: Rohwerte) => Promise<A>;
  /** What the next page tells about the success. */
  readonly meldung: (ergebnis: Erfolg<A>) => string | null | undefined;
  /** The address to go to after the success. */
  readonly danach: (ergebnis: Erfolg<A>) => string;
}

/** A whole page around one form: from groups of fields to the saved record and the next page. */
export function einfachFormular<A extends Antwort>(angaben: Formularangaben<A>): void {
  const { formular, knopf, bisher } = formularMitKnopf(speichern, getippt, {
    text: angaben.speichernText,
  });
  const zustand: Formularzustand = { werte: klon({ ...angaben.werte }), fehler: {} };
  const felder = formularfelder(formular, zustand, angaben);
  felder.zeichnen();
  const anfang = { ...zustand.werte, ...formularLesen(formular) } as Werte;
  if (bisher) {
    // The record may be newer by now, and a vehicle that was missing may be there.
    zustand.werte = aenderungenUeberlegen(anfang, bisher.anfang, bisher.werte);
    // What was refused then may be there now.
    if (!kommtVomFehlenden()) zustand.fehler = bisher.fehler;
    felder.zeichnen();
  }
  seite(
    angaben.titel,
    [
      angaben.krumen,
      h('h1', { text: angaben.ueberschrift ?? angaben.titel }),
      angaben.intro,
      formular,
      angaben.nachwort,
    ],
    leiste(abbrechen(angaben.zurueck, angaben.abbrechenText), angaben.leisteZusatz, knopf),
  );

  function getippt() {
    felder.lesen();
    return { anfang, werte: zustand.werte as Werte, fehler: zustand.fehler };
  }

  async function speichern(): Promise<boolean> {
    felder.lesen();
    const ergebnis = await angaben.speichern({ ...zustand.werte, ...angefangenes(formular) });
    if (gelungen(ergebnis)) {
      const meldung = angaben.meldung(ergebnis) ?? '';
      const adresse = formular.isConnected ? angaben.danach(ergebnis) : '';
      await nachDemSpeichern(formular, meldung, adresse);
    } else if (formular.isConnected) felder.absagen(ergebnis.fehler ?? {});
    else nichtGespeichert(ergebnis.fehler ?? {});
    return ergebnis.ok;
  }
}

function gelungen<A extends Antwort>(ergebnis: A): ergebnis is Erfolg<A> {
  return ergebnis.ok;
}
