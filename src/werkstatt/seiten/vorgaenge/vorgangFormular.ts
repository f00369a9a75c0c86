/*
 * Offers one form for entering a new case and for changing an existing one, for faults as well as
 * for work. The target picks the path; each path loads what it needs, refuses what cannot be
 * edited and hands titles, start values and the save call to `einfachFormular`. Both get their
 * fields from `gruppen`, so a new field appears in both.
 */
import type { Feld } from '../../../kern/regeln/feld.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  einfachFormular,
  type Feldgruppe,
} from '../../../kern/seiten/formular/index.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { besitzerAdresse } from '../../../zaehler/seiten/adressen.ts';
import type { Vorgangsart } from '../../regeln/vorgang/vorgang.ts';
import * as Werkstatt from '../../regeln/werkstatt.ts';
import { adressFeld } from '../adressen/adressFeld.ts';
import { bezugHolen, bezugKrumen } from '../bezug.ts';
import { vorgangAdresse } from './bereich.ts';

/**
 * Looked up by the kind of the case, so a further kind needs its own entry here with the same
 * keys.
 */
const WORTE = {
  stoerung: {
    neu: 'Störung melden',
    aendern: 'Störung ändern',
    intro:
      'Melde, was nicht stimmt. Ist das Fahrzeug nicht oder nur bedingt einsatzfähig, warnt die App, wenn es für die nächste Zeit eingeplant ist.',
    beispiel: 'Zum Beispiel „Motor springt schlecht an“ oder „Bilgenpumpe tropft“',
    angelegt: 'Störung gemeldet.',
  },
  arbeit: {
    neu: 'Arbeit planen',
    aendern: 'Arbeit ändern',
    intro:
      'Eine Arbeit, die gemacht werden soll, zum Beispiel ein Ölwechsel. Du legst fest, ob du sie selbst machst oder eine Werkstatt.',
    beispiel: 'Zum Beispiel „Ölwechsel“ oder „Zündkerzen“',
    angelegt: 'Arbeit eingetragen.',
  },
};

/** A case that is changed keeps its own kind. */
export function vorgangFormular(
  art: Vorgangsart | null,
  ziel: 'fz' | 'komp' | 'aendern',
  id: string,
): Promise<void> {
  // The target decides what `id` means: the case for `aendern`, the component for `komp`, the
  // vehicle for `fz`. A kind passed along with `aendern` is ignored, and a new case without one
  // becomes a fault.
  return ziel === 'aendern' ? aendern(id) : anlegen(art ?? 'stoerung', ziel === 'komp', id);
}

async function anlegen(art: Vorgangsart, anKomponente: boolean, id: string): Promise<void> {
  const [bezug, adressen] = await Promise.all([
    bezugHolen(anKomponente, id),
    daten().adressenListe(),
  ]);
  if (!bezug) return nichtGefunden('Nicht gefunden');
  const worte = WORTE[art];
  // Work starts with the restriction `keine`, a fault with none chosen yet; today is filled in for
  // both.
  einfachFormular({
    titel: worte.neu,
    krumen: bezugKrumen(bezug, [worte.neu]),
    zurueck: besitzerAdresse(bezug),
    werte: { auswirkung: art === 'arbeit' ? 'keine' : '', gemeldetAm: daten().heute() },
    intro: absatz(worte.intro),
    gruppen: () => gruppen(art, adressFeld(adressen)),
    // A case on the vehicle itself has no component, so undefined is passed in its place.
    speichern: (werte) =>
      daten().vorgangAnlegen(bezug.fahrzeug.id, bezug.komponente?.id, art, werte),
    meldung: () => worte.angelegt,
    // The id exists only once the case is saved, so the target is built from the result.
    danach: (ergebnis) => vorgangAdresse(ergebnis.id),
  });
}

async function aendern(id: string): Promise<void> {
  const [geladen, adressen] = await Promise.all([
    daten().vorgangLaden(id),
    daten().adressenListe(),
  ]);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const bisher = geladen.aktuell.werte;
  // Done cases are locked for changes until they are reopened, even when the address is opened
  // directly.
  if (bisher.status === 'erledigt')
    return nichtGefunden('Dieser Vorgang ist erledigt. Öffne ihn zuerst wieder.');
  // Whatever is not work is treated as a fault, which narrows the value to a key of `WORTE`.
  const art = bisher.art === 'arbeit' ? 'arbeit' : 'stoerung';
  const titel = WORTE[art].aendern;
  einfachFormular({
    titel,
    krumen: bezugKrumen(geladen, [bisher.bezeichnung, vorgangAdresse(id)], [titel]),
    zurueck: vorgangAdresse(id),
    werte: bisher,
    gruppen: () => gruppen(art, adressFeld(adressen, bisher.adresseId)),
    // Besides the new values, the state from which the form was filled goes along to the data
    // layer.
    speichern: (werte) => daten().vorgangAendern(id, werte, geladen.aktuell),
    meldung: aenderungsmeldung,
    danach: () => vorgangAdresse(id),
  });
}

function gruppen(art: Vorgangsart, adresse: Feld): Feldgruppe[] {
  // The fields of a kind carry a group name, and only those named here reach the form: a field
  // with another group would not appear.
  const felder = (gruppe: string) => Werkstatt.felder(art).filter((feld) => feld.gruppe === gruppe);
  const titel: Feld = {
    key: 'bezeichnung',
    label: 'Worum geht es?',
    typ: 'text',
    hilfe: WORTE[art].beispiel,
  };
  const vorgang = { felder: [titel, ...felder('vorgang')] };
  // A fault has one group without the address; work gets a second one, with the address as its
  // last field.
  if (art === 'stoerung') return [vorgang];
  return [vorgang, { titel: 'Wer macht die Arbeit?', felder: [...felder('arbeit'), adresse] }];
}
