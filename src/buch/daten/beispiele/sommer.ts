/*
 * Builds a sample trip from 1 to 3 July 2026 through the data methods themselves, so that tests
 * can check figures against known input. The order matters: the trip comes first, then its day
 * sections and the kinds of event, and only then entries and visits, which need those ids. The
 * result also hands out `eintrag` and `besuch`, with which a test can add to the same trip.
 */
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen, idVon } from '../../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../../daten.ts';

export type Sommer = Awaited<ReturnType<typeof sommerreise>>;

/** Three days in a motorhome: a camp site, a night in the open, and home again. */
export async function sommerreise(tuer: Daten) {
  const { id, fahrzeugId } = await laufendeReise(tuer, {
    bezeichnung: 'Sommer / 2026!',
    fahrzeugArt: 'wohnmobil',
    vonDatum: '2026-07-01',
    bisDatum: '2026-07-03',
  });
  gelungen(await tuer.tagesabschnitteVorbereiten(id));
  const [erster = '', zweiter = '', dritter = ''] = (await tuer.abschnittStaende(id)).map(
    ({ objekt }) => objekt.id,
  );
  const tage = [erster, zweiter, dritter] as const;
  await tuer.ereignisartenSichern([{ bezeichnung: 'Notiz' }, { bezeichnung: 'Störung' }]);
  const arten = await tuer.ereignisartenListe();
  // Gives undefined for a name that is not among the kinds read above.
  const artId = (name: string) =>
    arten.find(({ aktuell }) => aktuell.werte.bezeichnung === name)?.objekt.id;

  // `tag` counts from 0, so 1 stands for 2026-07-02. `mehr` is spread last and can replace the
  // kind, the time or any other value.
  async function eintrag(tag: number, text: string, mehr: Record<string, unknown> = {}) {
    const datum = `2026-07-0${tag + 1}`;
    const roh = { artId: artId('Notiz'), datum, zeit: '18:00', text, ...mehr };
    return gelungen(await tuer.ereignisAnlegen(tage[tag] ?? '', roh)).id;
  }
  // Each call creates a place of its own, even for an `ortart` used before.
  async function besuch(ortart: string, datum: string, notiz = '') {
    const ortId = await idVon(tuer.ortAnlegen({ bezeichnung: `Ort ${ortart}`, ortart }));
    return gelungen(await tuer.besuchAnlegen(id, { ortId, datum, zeit: '19:00', notiz })).id;
  }

  // The two entries add up to 215,4 + 1084,8 = 1300,2 km and 2 h 50 min + 11 h 10 min = 14 h 00
  // min.
  await eintrag(0, 'Geschwindigkeit (Tagesabschluss): Strecke 215,4 km, Fahrzeit 2 h 50 min');
  await eintrag(1, 'Geschwindigkeit (Tagesabschluss): Strecke 1.084,8 km, Fahrzeit 11 h 10 min');
  // The second day gets a closing note but no visit, which makes its night one in the open.
  gelungen(await tuer.tagesabschlussSpeichern(zweiter, { abschlussNotiz: 'Am Waldrand' }));
  await besuch('camping', '2026-07-01');
  await besuch('heimat', '2026-07-03');
  return { id, fahrzeugId, tage, eintrag, besuch, stoerung: artId('Störung') };
}
