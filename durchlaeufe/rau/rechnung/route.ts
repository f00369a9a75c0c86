// A day by a planned route: round a corner, or out and back on one road.
import { gelungen } from '../../../src/anwendung/beispiele/tuer.ts';
import type { Nutzer } from './nutzer.ts';

/** Enters today's goal and the route that leads there, so many minutes on each course. */
export async function routePlanen(
  n: Nutzer,
  minuten: number,
  kurse: readonly number[],
): Promise<void> {
  const { tuer } = n.telefon;
  const punkte = n.welt.voraus(minuten, kurse);
  const ziel = `Ziel ${n.wann}`;
  const { breite: positionBreite, laenge: positionLaenge } = punkte.at(-1) ?? {};
  gelungen(await tuer.ortAnlegen({ bezeichnung: ziel, positionBreite, positionLaenge }));
  const rtept = punkte.map(({ breite, laenge }) => `<rtept lat="${breite}" lon="${laenge}"/>`);
  const gpx = `<gpx><rte><name>${ziel}</name>${rtept.join('')}</rte></gpx>`;
  gelungen(await tuer.routeImportieren(n.akte.reiseId, gpx, 'route.gpx'));
  const { abschnittId } = gelungen(await tuer.heutigerTag(n.akte.reiseId));
  await n.telefon.oeffnen(`#/tagesabschnitt/${abschnittId}/aendern`);
  n.telefon.fuellen({ 'Zielort des Tages': ziel });
  await n.telefon.tippen('Speichern');
  n.schreiben(`plant eine Route über ${kurse.map((kurs) => kurs % 360).join(' und ')} Grad`);
}

/** With so many minutes to go. */
export function aufDieRouteSchauen(n: Nutzer, minuten: number): void {
  n.halbzeiten.push({ wann: n.wann, seite: n.telefon.lesen(), ...n.welt.rest(minuten) });
}
