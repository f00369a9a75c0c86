/*
 * Runs the form for a new or an existing rule, on an area or on a place. Two loaders bring these
 * cases into one shape, which holds the owner, the starting values and a save function bound to
 * the right call. The form works from that shape and needs the mode only for its title and for the
 * field that switches a rule off. After saving it goes back to the owner's page.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { alsListe, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen, nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { sichtbareOptionen } from '../../regeln/namen.ts';
import * as Orte from '../../regeln/orte/index.ts';
import { adresseVon, BENANNT, type Benannt, wegZu } from '../benannt.ts';
import { type Gespeichert, type Modus, meldungFuer } from '../formulare.ts';
import { regelGruppe } from './felder.ts';

/** The place or area that the rule belongs to, and the rule as it stands. */
interface Lage {
  readonly typ: Benannt;
  readonly traeger: { readonly id: string; readonly name: string };
  readonly werte: Werte;
  /**
   * Already knows the id and, for a change, the state loaded with the form, so the form hands over
   * only its raw values.
   */
  readonly speichern: (roh: Rohwerte) => Promise<Gespeichert>;
}

/** `id` names the rule to change, or the area (with `imOrt` the place) that gets a new one. */
export async function regelFormular(modus: Modus, id: string, imOrt = false): Promise<void> {
  // The proofs do not depend on the rule, so both loads run together.
  const [lage, arten] = await Promise.all([
    modus === 'aendern' ? vorhandene(id) : neue(imOrt ? 'ort' : 'gebiet', id),
    daten().nachweisartenListe('person'),
  ]);
  if (!lage) return nichtGefunden('Nicht gefunden');
  const { typ, traeger, werte } = lage;
  // Has to wait for the rule, because the ids of the proofs it already names go in beside the
  // list.
  const nachweise = sichtbareOptionen(arten, alsListe(werte['artIds']));
  const titel = modus === 'aendern' ? 'Regel ändern' : 'Regel hinzufügen';
  const zurueck = adresseVon(typ, traeger.id);
  // The order inside `werte` matters. `gilt` stands before the spread, so a stored 'nein' wins
  // over the default 'ja'. The kind, quantity and reference stand after it, so the values read
  // through Orte replace the raw ones, also for a new rule, whose `werte` are empty.
  einfachFormular({
    titel,
    krumen: krumen([...wegZu(typ, traeger), [titel]]),
    zurueck,
    intro: absatz(
      `Wähle zuerst die Art der Regel. Befähigung: Wenn du ${typ === 'ort' ? 'am Ort' : 'im Gebiet'} „${traeger.name}“ unterwegs bist und Fahrzeugart und Ausrüstung passen, genügt einer der Nachweise, die du wählst. Pflichtausrüstung: Die genannte Ausrüstung muss am Fahrzeug eingetragen sein. Ohne Auswahl bei den Fahrzeugarten gilt die Regel für jedes Fahrzeug. Die Regel ist von dir eingetragen, die App prüft sie nicht auf Richtigkeit.`,
    ),
    werte: {
      gilt: 'ja',
      ...werte,
      art: Orte.regelArt(werte),
      menge: Orte.menge(werte),
      bezug: Orte.bezugsgroesse(werte),
    },
    // Gets the values as they stand in the form, not as loaded, so a newly chosen kind brings its
    // own fields at once.
    gruppen: (zustand) => [regelGruppe(zustand.werte, nachweise, modus === 'aendern')],
    neuzeichnenBei: ['art'],
    speichern: lage.speichern,
    meldung: meldungFuer('Regel'),
    danach: () => zurueck,
  });
}

async function neue(typ: Benannt, id: string): Promise<Lage | null> {
  const geladen = await BENANNT[typ].laden(id);
  if (!geladen) return null;
  return {
    typ,
    traeger: { id, name: nameVon(geladen) },
    werte: {},
    // The id alone does not say whether it belongs to a place or an area, so `typ` picks the call.
    speichern: (roh) =>
      typ === 'ort' ? daten().ortRegelAnlegen(id, roh) : daten().regelAnlegen(id, roh),
  };
}

async function vorhandene(id: string): Promise<Lage | null> {
  const regel = await daten().regelLaden(id);
  if (!regel) return null;
  // The area of a rule can stand for a place. An area 'g7' with `ortId` 'o3' gives the type 'ort'
  // and the id 'o3', so the way back leads to the place; without `ortId` it is 'gebiet' and 'g7'.
  const { gebiet } = regel;
  return {
    typ: gebiet.ortId ? 'ort' : 'gebiet',
    traeger: { id: gebiet.ortId ?? gebiet.id, name: gebiet.name },
    werte: regel.aktuell.werte,
    speichern: (roh) => daten().regelAendern(id, roh, regel.aktuell),
  };
}
