/*
 * Sets up a boat with a diesel tank on a running trip and hands back helpers that work on the same
 * data and the same clock. A caller taps a button first and then answers the flow of the event
 * that the tap returned; the readers show what is stored after that.
 */
import { laufendeReise } from '../../../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../../../anwendung/beispiele/tuer.ts';
import type { MemorySpeicher } from '../../../../kern/daten/speicher/index.ts';
import type { Rohwerte } from '../../../../kern/regeln/werte.ts';
import { bootMitMotor, tankMit } from '../../../../zaehler/daten/beispiele/boot.ts';
import * as Baukasten from '../../../regeln/baukasten/index.ts';

/** A trip of today; at 10:00 its tank „Diesel“ of 80 l was stated to hold 30. */
export async function toern(speicher?: MemorySpeicher) {
  const boot = await bootMitMotor(speicher);
  const { tuer, uhr, fahrzeugId } = boot;
  const tankId = await boot.einbauen('tank', 'Diesel', tankMit('Diesel', 80, 30));
  const { id: aktivitaetId } = await laufendeReise(tuer, { fahrzeugId });
  await tuer.ereignisartenAusVorschlaegen();

  /** An hour later, taps the button of a kind with this template or composition. */
  async function tippen(name: string, bau: string | Rohwerte, zeit?: string): Promise<string> {
    const { fragen, wirkungen } = typeof bau === 'string' ? { ...Baukasten.vorlage(bau) } : bau;
    const werte = { bezeichnung: name, fragen, wirkungen };
    // A second call with the same name gives the existing kind the new questions and effects,
    // because creating it again would be refused.
    const art = (await tuer.ereignisartenListe()).find(
      ({ aktuell }) => aktuell.werte.bezeichnung === name,
    );
    gelungen(
      await (art ? tuer.ereignisartAendern(art.objekt.id, werte) : tuer.ereignisartAnlegen(werte)),
    );
    // The clock moves before the tap, so a given `zeit` is judged against the later hour.
    uhr.weiter({ stunden: 1 });
    return gelungen(await tuer.ereignisSchnell(aktivitaetId, name, zeit ? { zeit } : {})).id;
  }

  // The defaults stand before `antworten`, so a caller can replace the tank, the price or `voll`.
  async function tanken(antworten: Rohwerte, zeit?: string) {
    const id = await tippen('Tanken', 'tanken', zeit);
    return gelungen(
      await tuer.ereignisAblaufAusfuehren(id, {
        tankId,
        voll: 'nein',
        literpreis: '1,8',
        ...antworten,
      }),
    );
  }

  // Reads the stored event again on each call, and gives undefined for an unknown id.
  const werteVon = async (id: string) => (await tuer.ereignisLaden(id))?.aktuell.werte;
  const fuellstand = async (id = tankId) =>
    (await tuer.komponenteLaden(id))?.aktuell.werte['fuellstand'];
  const posten = async () =>
    (await tuer.mitVerlaufListe('kosten', 'kosten')).map(({ aktuell }) => aktuell.werte);
  return { ...boot, tankId, aktivitaetId, tippen, tanken, werteVon, fuellstand, posten };
}
