/** What the search goes by: where the person is believed to be, and where the drift may have led. */
import * as Seemann from '../../../cockpit/regeln/seemann/index.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { mitKomma, zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { entfernungText } from '../../../logbuch/regeln/logbuch/index.ts';
import {
  bergungMs,
  hatOrt,
  istUngenau,
  type Ort,
  type Peilung,
  sichtungen,
  unfallort,
} from './fall.ts';

interface Suchangaben extends Seemann.Suchangaben {
  /** By how many metres the place may be off from which the person drifts. */
  readonly genauigkeit?: number | undefined;
}

export type Suchgebiet = Seemann.Suchbereich & { readonly ungenau?: number };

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
): Suchangaben | null {
  const person = personStelle(w);
  if (!hatOrt(person)) return null;
  const { ms, genauigkeit }: Peilung = person;
  const ende = bergungMs(w) ?? jetztMs;
  return {
    breite: person.breite,
    laenge: person.laenge,
    genauigkeit,
    seitMs: ms ?? ende,
    jetztMs: ende,
    windKn: zahlOderNull(w['mobWindKn']) ?? zahlOderNull(w['wetterWindKn']),
    windAus: zahlOderNull(w['mobWindAus']) ?? zahlOderNull(w['wetterWindAus']),
    stromGrad: zahlOderNull(w['mobStromGrad']),
    stromKn: zahlOderNull(w['mobStromKn']),
    driftProzent: regel.driftProzent,
    driftWinkel: regel.driftWinkel,
  };
}

/** The estimate, and around it as much as the place may be off from which it starts. */
export function suchgebiet(angaben: Suchangaben): Suchgebiet {
  const bereich = Seemann.suchbereich(angaben);
  const { genauigkeit: ungenau = 0 } = angaben;
  if (!istUngenau({ genauigkeit: ungenau })) return bereich;
  if (bereich.art === 'kreis') return { ...bereich, radius: bereich.radius + ungenau, ungenau };
  const { punkt, links, mitte, rechts } = bereich;
  const mittel = {
    breite: (punkt.breite + mitte.breite) / 2,
    laenge: (punkt.laenge + mitte.laenge) / 2,
  };
  const weiten = [punkt, links, mitte, rechts].map(({ breite, laenge }) =>
    Seemann.meter(mittel.breite, mittel.laenge, breite, laenge),
  );
  const radius = Math.round(Math.max(...weiten) + ungenau);
  return { art: 'kreis', mittel, radius, angenommen: false, ungenau };
}

export function bereichText(bereich: Suchgebiet, windKn?: number | null): string {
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

function kreis({ radius, angenommen, ungenau }: Seemann.Suchkreis & Suchgebiet): string {
  const ohneWind = `ohne Wind: ${mitKomma(Seemann.MOB_ANNAHME_KN)} kn angenommen`;
  const grund = ungenau
    ? `Ort nur auf ±${entfernungText(ungenau)} bekannt`
    : angenommen
      ? ohneWind
      : 'Windrichtung fehlt';
  return `Kreis mit ${entfernungText(radius)} Radius (${grund})`;
}
