import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../../daten.ts';
import { MemorySpeicher } from '../../../kern/daten/speicher/index.ts';
import type { Rohwerte, Werte } from '../../../kern/regeln/werte.ts';
import type { Schnelleingabe } from '../schnell.ts';

/** A car on a trip from 14 to 16 June 2026, with the suggested kinds. It is noon on the 15th. */
export async function unterwegs(werte: Rohwerte = {}, speicher = new MemorySpeicher()) {
  const uhr = new Uhr();
  const tuer = neueTuer(speicher, { jetzt: uhr.jetzt });
  const zeitraum = { vonDatum: '2026-06-14', bisDatum: '2026-06-16' };
  const reise = await laufendeReise(tuer, { fahrzeugArt: 'auto', ...zeitraum, ...werte });
  await tuer.ereignisartenAusVorschlaegen();
  const geladen = async (id: string) => vorhanden(await tuer.ereignisLaden(id));
  return {
    ...reise,
    uhr,
    tuer,
    geladen,
    /** A tap on a button, a second after the last one. */
    tipp(artName: string, roh: Schnelleingabe = {}) {
      uhr.weiter({ sekunden: 1 });
      return tuer.ereignisSchnell(reise.id, artName, roh);
    },
    /** Corrects an event as a form does that shows kind, date, time and text. */
    async korrigieren(id: string, roh: Rohwerte) {
      const { artId, datum, zeit, text } = (await geladen(id)).aktuell.werte;
      return tuer.ereignisAendern(id, { artId, datum, zeit, text, ...roh });
    },
    /** Adds values as the kit or a measurement does. */
    antworten: (id: string, antwort: Werte) => antworten(tuer, id, antwort),
    tage: async () => vorhanden(await tuer.logbuchLaden(reise.id)).abschnitte,
    heute: async () => gelungen(await tuer.heutigerTag(reise.id)).abschnittId,
  };
}

export function antworten(tuer: Daten, id: string, antwort: Werte) {
  return tuer.ereignisFortschreiben(id, async ({ aktuell }) => ({
    ok: true,
    werte: { ...aktuell.werte, ...antwort },
    quelle: 'aktion',
  }));
}

export async function artNamens(tuer: Daten, name: string) {
  const arten = await tuer.ereignisartenListe();
  return vorhanden(arten.find(({ aktuell }) => aktuell.werte.bezeichnung === name)).objekt.id;
}

export function vorhanden<T>(wert: T | null | undefined): T {
  if (wert === null || wert === undefined) throw new Error('It is not there.');
  return wert;
}
