/*
 * Loads the deadlines, cases, warning and components of a vehicle and sorts the resulting blocks
 * into an urgent and a quiet part. Cases and deadlines each land in exactly one of the two.
 */
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { komponentenName } from '../../komponenten/regeln/komponente.ts';
import { fristenBereich, fristenDraengen } from './fristen/bereich.ts';
import { werkstattAdresse, werkstattBereich } from './vorgaenge/bereich.ts';
import { warnungKarte } from './vorgaenge/warnungKarte.ts';

/** The deadlines and cases on the page of a vehicle: what presses stands on top, the rest below. */
export async function werkstattAmFahrzeug({
  id,
  abgabe,
}: Fahrzeug): Promise<{ dringend: Kind; ruhig: Kind }> {
  // The loads do not depend on each other and run side by side; if one fails, the whole call
  // rejects.
  const [fristen, vorgaenge, warnung, komponenten] = await Promise.all([
    daten().fristenListe(id),
    daten().vorgaengeListe(id),
    daten().vorgangWarnung(id),
    daten().komponentenListe(id),
  ]);
  const adresse = `#/fahrzeug/${enc(id)}`;
  const werkstatt = werkstattBereich(vorgaenge, adresse, werkstattAdresse(id), true);
  const fristenBlock = fristenBereich(
    fristen,
    adresse,
    ({ frist: { komponenteId } }) => komponenteId && komponentenName(komponenten, komponenteId),
  );
  const gebremst = warnung.stufe !== 'ok';
  const faellig = fristenDraengen(fristen);
  // With a level of 'bedingt' and no pressing deadline, `dringend` holds the warning and the
  // cases, `ruhig` the deadlines. A set `abgabe` suppresses only the warning card.
  return {
    dringend: [!abgabe && warnungKarte(warnung), gebremst && werkstatt, faellig && fristenBlock],
    ruhig: [!faellig && fristenBlock, !gebremst && werkstatt],
  };
}
