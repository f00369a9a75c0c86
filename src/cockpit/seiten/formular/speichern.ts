/*
 * Turns the raw values of the form into one saved event, whatever the mode. The values are checked
 * before anything is written, and the engine hint and the follow-up action come only after a
 * successful save, since the follow-up needs the id of the new event. Failures come back as
 * messages by field name, so that the form can show them in place.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { absage, type Ergebnis, type Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { frischePosition } from '../../../kern/seiten/geraet/position.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Ortsvorschlag } from '../../../logbuch/daten/ortsnamen.ts';
import type { SchnellAngelegt } from '../../../logbuch/daten/schnell.ts';
import { type Ereignisknopf, tagDerUhrzeit } from '../../../logbuch/regeln/logbuch/index.ts';
import { motorHinweis } from '../../../zaehler/regeln/motoren/index.ts';
import { folgeAktion } from '../ereignisknopf.ts';
import { endeMitnehmen } from '../letzterTag.ts';
import { motorHinweisSetzen } from '../meldung.ts';
import type { Modus } from './felder.ts';

export interface Eintragsformular {
  readonly modus: Modus;
  readonly a: AktivitaetGeladen;
  readonly arten: readonly Ereignisknopf[];
  /** The name that the form has proposed. */
  readonly vorschlag: Ortsvorschlag | null;
}

export const ALLE_AUF_KNOEPFEN =
  'Alle Ereignisse dieser Fahrzeugart liegen schon auf Schnellknöpfen.';

export async function eintragSpeichern(
  formular: Eintragsformular,
  werte: Rohwerte,
): Promise<Ergebnis<SchnellAngelegt & { weiter: string | null }>> {
  const { a, arten } = formular;
  const fehler = pruefen(formular, werte);
  if (fehler) return absage(fehler);
  // Notes and photos come with an empty list of kinds, so `art` is undefined there, and all that
  // depends on it below is left out.
  const art = arten.find(({ id }) => id === werte['artId']);
  const zeit = alsText(werte['zeit']);
  const tag = tagDerUhrzeit(zeit, daten().jetzt(), a.aktuell.werte);
  // Runs before the event is saved, and not for a time that `tagDerUhrzeit` puts on another day.
  if (tag === daten().heute()) await endeMitnehmen(a);
  // 'Notiz' is passed in each mode; for a chosen kind its `artId` is added along with the effect.
  const ereignis = await daten().ereignisSchnell(a.aktivitaet.id, 'Notiz', {
    text: alsText(werte['text']),
    zeit,
    datei: werte['datei'] ?? null,
    ortName: await ortsname(formular, alsText(werte['ortName']), zeit),
    position: frischePosition(),
    ...(art && { artId: art.id, auswirkung: alsText(werte['auswirkung']) }),
  });
  if (!ereignis.ok) return sichtbar(ereignis.fehler, formular.modus);
  // An entry with a time of its own is added afterwards and says nothing about the engines now.
  if (art && !zeit) await motorHinweisPruefen(a, art.name);
  const weiter = art ? await folgeAktion(a.aktivitaet.id, ereignis.id, art) : null;
  return { ...ereignis, weiter };
}

/** A proposal that nobody has touched is not the name of where the vehicle is by now. */
async function ortsname({ vorschlag }: Eintragsformular, name: string, zeit: string) {
  const hier = frischePosition();
  // Without a fix, with a time given, or with a name that differs from the proposal, what was
  // typed goes through as it is. Only an untouched proposal is asked for again at the present
  // position, and it is dropped if another name or none comes back.
  if (!hier || zeit || name !== vorschlag?.name) return name;
  const jetziger = await daten().ortNameVorschlag(hier.breite, hier.laenge);
  return jetziger?.name === name ? name : undefined;
}

function pruefen({ modus, arten }: Eintragsformular, werte: Rohwerte): Meldungen | null {
  if (modus === 'notiz')
    return alsText(werte['text']) ? null : { text: 'Bitte die Notiz eintragen.' };
  if (modus === 'foto') return werte['datei'] ? null : { datei: 'Bitte ein Foto wählen.' };
  if (werte['artId']) return null;
  return { artId: arten.length > 0 ? 'Bitte wählen, was passiert ist.' : ALLE_AUF_KNOEPFEN };
}

/** A full device is told at the photo, and only one of the forms has that field. */
function sichtbar({ datei, ...andere }: Meldungen, modus: Modus) {
  if (!datei) return absage(andere);
  // The forms for events and notes have no field `datei`, so a message under that key would have
  // no place there; it moves to `allgemein`.
  return absage({ ...andere, [modus === 'foto' ? 'datei' : 'allgemein']: datei });
}

async function motorHinweisPruefen({ fahrzeug }: AktivitaetGeladen, artName: string) {
  const [{ hat }, motoren] = await Promise.all([
    daten().fahrzeugartMotor(fahrzeug.artId ?? ''),
    daten().motorenListe(fahrzeug.id),
  ]);
  motorHinweisSetzen(motorHinweis(hat, artName, motoren));
}
