// The deadlines and cases on the pages of vehicles and components.
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse } from '../../fahrzeuge/seiten/krumen.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import {
  type KomponenteGeladen,
  type Komponentenstand,
  komponentenName,
} from '../../komponenten/regeln/komponente.ts';
import { komponentenAdresse } from '../../komponenten/seiten/krumen.ts';
import { zaehlende } from '../regeln/frist/status.ts';
import { fristenBereich, fristenDraengen } from './fristen/bereich.ts';
import { werkstattAdresse, werkstattBereich } from './vorgaenge/bereich.ts';
import { warnungKarte } from './vorgaenge/warnungKarte.ts';

/** What presses stands on top of the page, the rest further down. */
export async function werkstattAmFahrzeug(
  { id, abgabe }: Fahrzeug,
  komponenten: readonly Komponentenstand[],
): Promise<{ dringend: Kind; ruhig: Kind }> {
  const [alleFristen, vorgaenge] = await Promise.all([
    daten().fristenListe(id),
    daten().vorgaengeListe(id, komponenten),
  ]);
  const fristen = zaehlende(alleFristen);
  const warnung = await daten().vorgangWarnung(id, vorgaenge);
  const adresse = fahrzeugAdresse(id);
  const werkstatt = werkstattBereich(vorgaenge, adresse, werkstattAdresse(id), true);
  const fristenBlock = fristenBereich(
    fristen,
    adresse,
    ({ frist: { komponenteId } }) => komponenteId && komponentenName(komponenten, komponenteId),
    alleFristen.filter(({ ruht }) => ruht),
  );
  const gebremst = warnung.stufe !== 'ok';
  const faellig = fristenDraengen(fristen);
  return {
    dringend: [!abgabe && warnungKarte(warnung), gebremst && werkstatt, faellig && fristenBlock],
    ruhig: [!faellig && fristenBlock, !gebremst && werkstatt],
  };
}

/** Only the component's own; those of its parts are on their pages. */
export async function werkstattAnKomponente({
  komponente,
  alle,
}: KomponenteGeladen): Promise<Kind> {
  const { id, fahrzeugId } = komponente;
  const [fristen, vorgaenge] = await Promise.all([
    daten().fristenListe(fahrzeugId),
    daten().vorgaengeListe(fahrzeugId, alle),
  ]);
  const adresse = komponentenAdresse(id);
  return [
    fristenBereich(
      fristen.filter(({ frist }) => frist.komponenteId === id),
      adresse,
    ),
    werkstattBereich(
      vorgaenge.filter(({ komponenteId }) => komponenteId === id),
      adresse,
    ),
  ];
}
