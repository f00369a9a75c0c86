/** What the search goes by: where the person is believed to be, and where the drift may have led. */
import * as Seemann from '../../../cockpit/regeln/seemann/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { mitKomma, zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { entfernungText } from '../../../logbuch/regeln/logbuch/index.ts';
import { bergungMs, hatOrt, type Ort, type Peilung, sichtungen, unfallort } from './fall.ts';

/** The place set on the map, else the boat's at the last sighting, else that of the fall. */
export function personStelle(w: Rohwerte): Peilung {
  const letzte = sichtungen(w).at(-1);
  return letzte?.person ?? letzte ?? unfallort(w);
}

/** With the wind by hand before that of the forecast. After the end the estimate stands still. */
export function suchangaben(
  w: Rohwerte,
  regel: { readonly driftProzent: number; readonly driftWinkel: number },
  jetztMs: number,
): Seemann.Suchangaben | null {
  const person = personStelle(w);
  if (!hatOrt(person)) return null;
  const ende = bergungMs(w) ?? jetztMs;
  return {
    breite: person.breite,
    laenge: person.laenge,
    seitMs: (person as Peilung).ms ?? ende,
    jetztMs: ende,
    windKn: zahlOderNull(w['mobWindKn']) ?? zahlOderNull(w['wetterWindKn']),
    windAus: zahlOderNull(w['mobWindAus']) ?? zahlOderNull(w['wetterWindAus']),
    stromGrad: zahlOderNull(w['mobStromGrad']),
    stromKn: zahlOderNull(w['mobStromKn']),
    driftProzent: regel.driftProzent,
    driftWinkel: regel.driftWinkel,
  };
}

export function bereichText(bereich: Seemann.Suchbereich, windKn?: number | null): string {
  const wind = windKn == null ? '' : ` · Wind ${Math.round(windKn)} kn`;
  return `Suchbereich geschätzt: ${bereich.art === 'faecher' ? faecher(bereich) : kreis(bereich)}${wind}`;
}

/** Distance and bearing from the boat. */
export function zurPerson(boot: Ort, person: Ort): { entfernung: string; kurs: string } {
  const strecke = [boot.breite, boot.laenge, person.breite, person.laenge] as const;
  return {
    entfernung: entfernungText(Seemann.meter(...strecke)),
    kurs: Seemann.kursText(Seemann.richtung(...strecke)),
  };
}

function faecher({ richtung, meter }: Seemann.Suchfaecher): string {
  return `Richtung ${Seemann.kursText(richtung)}, ${entfernungText(meter)}`;
}

function kreis({ radius, angenommen }: Seemann.Suchkreis): string {
  const ohneWind = `ohne Wind: ${mitKomma(Seemann.MOB_ANNAHME_KN)} kn angenommen`;
  return `Kreis mit ${entfernungText(radius)} Radius (${angenommen ? ohneWind : 'Windrichtung fehlt'})`;
}
