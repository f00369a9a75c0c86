/*
 * Records a change of course in the logbook and replaces the steering course to match. `pruefen`
 * turns the raw input into checked values before anything is written; `kurswechsel` then builds
 * the text from the old and new course, makes the entry, and replaces the steering course last. A
 * refusal at any of these steps is returned as it is and leaves the steering course untouched.
 */
import { NICHT_GEFUNDEN } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import { abschnitt, type Daten } from '../../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { zumSchreiben } from '../../../logbuch/regeln/absagen.ts';
import * as Logbuch from '../../../logbuch/regeln/logbuch/index.ts';
import {
  type Kursgewechselt,
  type Kurswechseleingabe,
  NUR_ZU_WASSER,
  steuerkursSaetze,
} from '../../regeln/kurswechsel.ts';
import * as Seemann from '../../regeln/seemann/index.ts';
import { gerundet } from '../../regeln/segeln/start.ts';

const kurswechselDaten = abschnitt({
  /** An entry in today's day with the reason and the course, and the new steering course. */
  async kurswechsel(
    aktivitaetId: string,
    roh: Kurswechseleingabe,
  ): Promise<Ergebnis<Kursgewechselt>> {
    const geprueft = await pruefen(this, aktivitaetId, roh);
    if (!geprueft.ok) return geprueft;
    const { grund, notiz, steuerkurs } = geprueft;
    // Has to finish before the list of kinds is read, because the kind for the entry is looked up
    // in that list by its name.
    await this.wasserArtenSichern();
    // The old course is read through `steuerkursJetzt`, so one that ended with an arrival is not
    // told as the previous leg.
    const [arten, bisher] = await Promise.all([
      this.ereignisartenListe(),
      this.steuerkursJetzt(aktivitaetId),
    ]);
    const art = arten.find(({ aktuell }) => Logbuch.istKurswechselArt(aktuell.werte.bezeichnung));
    if (!art) return absage({ allgemein: 'Die Art „Kurswechsel“ gibt es nicht.' });
    const { position = null } = roh;
    const { kurs } = gerundet(roh);
    // The old course and its drift have to be put into words now, since `steuerkursAbloesen`
    // replaces that course below.
    const text = [
      Logbuch.kurswechselText(grund, notiz, kurs, roh.geschwindigkeit),
      ...steuerkursSaetze(bisher, position, steuerkurs),
    ].join(' ');
    const eingabe = { artId: art.objekt.id, text, position };
    const eintrag = await this.ereignisSchnell(aktivitaetId, Logbuch.KURSWECHSEL_ART, eingabe);
    if (!eintrag.ok) return eintrag;
    // Runs after the entry has succeeded. A `steuerkurs` of null is passed on as well: a change
    // without a new course voids the old one.
    await this.steuerkursAbloesen(aktivitaetId, steuerkurs, position);
    return { ...eintrag, kurs, position: typeof position?.breite === 'number', text };
  },
});

type KurswechselDaten = typeof kurswechselDaten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends KurswechselDaten {}
}

async function pruefen(
  tuer: Daten,
  aktivitaetId: string,
  roh: Kurswechseleingabe,
): Promise<Ergebnis<{ grund: string; notiz: string; steuerkurs: number | null }>> {
  // The reason must match the list exactly after `alsText`: ' Hindernis ' passes, 'Geplant' with a
  // capital does not.
  const [grund, notiz] = [alsText(roh.grund), alsText(roh.notiz)];
  if (!Logbuch.KURSWECHSEL_GRUENDE.includes(grund)) {
    return absage({ grund: 'Bitte einen Grund wählen.' });
  }
  if (notiz.length > Logbuch.MAX_KURSNOTIZ) {
    return absage({ notiz: `Die Notiz darf höchstens ${Logbuch.MAX_KURSNOTIZ} Zeichen haben.` });
  }
  const aktivitaet = await tuer.aktivitaetLaden(aktivitaetId);
  // A missing activity gets past this check on purpose of the next one, where `zumSchreiben`
  // answers it with `NICHT_GEFUNDEN`.
  if (aktivitaet && aktivitaet.fahrzeug.welt !== 'wasser')
    return absage({ allgemein: NUR_ZU_WASSER });
  const offen = zumSchreiben(aktivitaet && { aktivitaet }, NICHT_GEFUNDEN);
  if (!offen.ok) return offen;
  // Null and NaN differ here: null means that no course was given and is fine, NaN means unusable
  // input such as '361' and is refused. '360' is accepted and becomes 0.
  const steuerkurs = Seemann.gradEingabe(roh.steuerkurs);
  if (Number.isNaN(steuerkurs)) return absage({ steuerkurs: Seemann.KEIN_STEUERKURS });
  return { ok: true, grund, notiz, steuerkurs };
}
