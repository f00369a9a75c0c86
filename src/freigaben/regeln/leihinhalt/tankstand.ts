// How full a tank is, the borrower knows who fills it and empties it.
import { alsTafel } from '../../../kern/regeln/werte.ts';
import { TANK_FELDER } from '../../../komponenten/regeln/tanken/index.ts';
import type { Satz } from '../datensaetze.ts';
import { stabilJson } from '../stabilJson.ts';
import type { Hiesiges } from './bestand.ts';

type Tafel = Readonly<Record<string, unknown>>;

/**
 * The owner's entries repeat the level that he knew last, and count only where he has stated another
 * one. `eintraege` are all of a part in their order, `empfangen` the owner's as they came.
 */
export function mitTankstand(
  eintraege: readonly Satz[],
  empfangen: readonly Satz[],
  hier: Hiesiges,
): Satz[] {
  if (!empfangen.some((satz) => 'fuellstand' in werteVon(satz))) return [...eintraege];
  const beimBesitzer = new Map(empfangen.map((satz) => [satz.id, tankstand(satz)]));
  let [besitzers, hiesiger] = [{}, {}] as [Tafel, Tafel];
  return eintraege.map((eintrag) => {
    const dort = beimBesitzer.get(eintrag.id);
    const vorhanden = hier.satz('komponenteneintraege', eintrag.id);
    const wiederholt = dort !== undefined && stabilJson(dort) === stabilJson(besitzers);
    if (vorhanden?.['leihAenderung'] || !dort) hiesiger = tankstand(vorhanden ?? eintrag);
    else if (!wiederholt) hiesiger = dort;
    besitzers = dort ?? besitzers;
    const uebrige = Object.entries(werteVon(eintrag)).filter(([name]) => !istTankfeld(name));
    return { ...eintrag, werte: { ...Object.fromEntries(uebrige), ...hiesiger } };
  });
}

function tankstand(satz: Satz): Tafel {
  return Object.fromEntries(Object.entries(werteVon(satz)).filter(([name]) => istTankfeld(name)));
}

function istTankfeld(name: string): boolean {
  return (TANK_FELDER as readonly string[]).includes(name);
}

function werteVon({ werte }: Satz): Tafel {
  return alsTafel(werte);
}
