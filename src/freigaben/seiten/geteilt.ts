/*
 * Loads a shared vehicle by the id from its address and builds the page that its borrower sees. A
 * good answer becomes the view of the vehicle, with the column for entries beside it while he may
 * use it. A refusal takes another path through nichtDa: either a move to the account page or a
 * warning with a way back to the lendings.
 */
import { NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, hilfe, knopfreihe, spalten, warnzeile } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { weiterleiten } from '../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../kern/seiten/zustand.ts';
import type { Geteilt } from '../daten/geteilt.ts';
import * as Freigaben from '../regeln/freigaben.ts';
import { type Dienstinhalt, dienstSeite, freigabenMitKonto } from './dienstseite.ts';
import { gastMitnutzung } from './gastMitnutzung.ts';
import { sichtAnzeigen } from './sicht.ts';

const TITEL = 'Geteiltes Fahrzeug';

/** The owner's vehicle as its borrower sees it, and while he uses it what he enters there. */
export function seiteGeteilt(id: string): Promise<void> {
  return freigabenMitKonto(
    TITEL,
    (weg) =>
      dienstSeite({ titel: TITEL, weg, zurueck: '#/verleih' }, daten().geteiltLaden(id), (r) =>
        r.ok ? { titel: r.sicht.fahrzeug.bezeichnung, inhalt: geteilt(id, r) } : nichtDa(r),
      ),
    [['Verleih', '#/verleih']],
  );
}

function geteilt(id: string, r: Geteilt): Kind {
  const planung = r.phase === 'planung';
  // The right alone does not open the entries: in the phase 'planung' a borrower with 'mitnutzen'
  // gets the plain view, and rechteText tells him when he may begin.
  const mitnutzen = r.rechte === 'mitnutzen' && !planung;
  const phase = Freigaben.phaseText(r.phase, r.nutzungAb, r.planAb);
  const ansicht = [
    block(planung ? 'Planung' : 'Verleih', planung ? hinweis(phase) : hilfe(phase)),
    sichtAnzeigen(r.sicht, 'gast', (datei) => daten().geteiltDatei(id, datei.id)),
  ];
  return [
    mitnutzen ? spalten(ansicht, gastMitnutzung(id, r)) : ansicht,
    hinweis(`Freigegeben bis ${Hilfen.datum(r.bis)}. ${rechteText(r, mitnutzen)}`),
  ];
}

/**
 * The flag is true only outside the planning. So the right 'mitnutzen' with a false flag means
 * that the lending has not begun, and that case has its own sentence.
 */
function rechteText({ rechte }: Geteilt, mitnutzen: boolean): string {
  if (mitnutzen) return Freigaben.TEXT_GAST_MITNUTZUNG;
  return rechte === 'mitnutzen'
    ? 'Ab dem Verleih darfst du hier Kilometer, Reparatur- und Ersatzteilkosten und Störungen eintragen.'
    : Freigaben.TEXT_GAST;
}

function nichtDa(
  absage: Extract<Awaited<ReturnType<ReturnType<typeof daten>['geteiltLaden']>>, { ok: false }>,
): Dienstinhalt | null {
  const grund = absage.fehler['allgemein'] ?? NICHT_GEKLAPPT;
  // Here the user is sent on, so null stands for no content; the reason goes through melden
  // because this page will not show it.
  if (absage.abgelaufen) {
    melden(grund, { gelungen: false });
    weiterleiten('#/konto');
    return null;
  }
  return {
    titel: TITEL,
    inhalt: [
      warnzeile('gefahr', grund),
      absage.beendet && hinweis('Die Freigabe gilt nicht mehr oder wurde widerrufen.'),
      knopfreihe(verweis('Zum Verleih', '#/verleih', 'knopf')),
    ],
  };
}

function hinweis(text: string): HTMLElement {
  return h('p', { class: 'hinweis', text });
}
