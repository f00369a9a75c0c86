import type { Daten } from '../../daten.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { angelegt, gelungen, neuePerson } from './tuer.ts';

export interface Reise {
  readonly id: string;
  readonly fahrzeugId: string;
  /** The one responsible. */
  readonly personId: string;
}

/**
 * The trip „Sommertörn“ with Anna on the motor boat Seestern, all of today by the door's clock.
 * `werte` replace those of the activity; `fahrzeugArt` chooses another kind for the new vehicle.
 */
export async function laufendeReise(
  tuer: Daten,
  werte: Rohwerte & { fahrzeugArt?: string; fahrzeugId?: string; verantwortlichId?: string } = {},
): Promise<Reise> {
  await tuer.aktivitaetsartenAusVorschlaegen();
  const [ausfahrt] = await tuer.aktivitaetsartenListe();
  const fahrzeugId =
    werte.fahrzeugId ?? (await angelegt(tuer, werte.fahrzeugArt ?? 'motorboot', 'Seestern'));
  const personId = werte.verantwortlichId ?? (await neuePerson(tuer, 'Anna'));
  const { id } = gelungen(
    await tuer.aktivitaetAnlegen({
      bezeichnung: 'Sommertörn',
      artId: ausfahrt?.objekt.id,
      vonDatum: tuer.heute(),
      bisDatum: tuer.heute(),
      ...werte,
      fahrzeugId,
      verantwortlichId: personId,
    }),
  );
  return { id, fahrzeugId, personId };
}

/** Takes a new person on board. */
export async function anBord(
  tuer: Daten,
  aktivitaetId: string,
  bezeichnung: string,
  werte: Rohwerte = { rolle: 'crew' },
): Promise<{ personId: string; besatzungId: string }> {
  const personId = await neuePerson(tuer, bezeichnung);
  const { id } = gelungen(await tuer.besatzungHinzufuegen(aktivitaetId, personId, werte));
  return { personId, besatzungId: id };
}
