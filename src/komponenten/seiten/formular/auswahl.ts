// What the supply questions offer. Whatever the component names already is always among it, so that
// saving never loses a value that is hidden by now or comes from the lists of another device.
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { vergleicheNamen } from '../../../kern/regeln/sortierung.ts';
import { nurText } from '../../../kern/regeln/werte.ts';
import { getragene } from '../../regeln/eingabe/quellen.ts';
import { findeKomponente, type Komponentenstand } from '../../regeln/komponente.ts';
import { eingebaute } from '../../regeln/komponenten/index.ts';
import { nurTexte } from '../../regeln/texte.ts';
import * as Versorgung from '../../regeln/versorgung/index.ts';
import { inhaltText } from '../namen.ts';
import { angebot, type Formular } from './zustand.ts';

export function stoffwahl({ zustand, listen }: Formular, gewaehlt: unknown): string[] {
  return angebot(listen.stoffe, [gewaehlt, ...getragene(zustand.gezeigt, 'stoff')]);
}

export function spannungswahl({ zustand, listen }: Formular, gewaehlt: unknown): Wahl[] {
  const namen = angebot(listen.spannungen, [gewaehlt, ...getragene(zustand.gezeigt, 'spannung')]);
  return namen.map((wert) => {
    const art = Versorgung.spannungArt(listen.spannungen, wert);
    return { wert, label: art ? `${wert} (${Versorgung.stromartLabel(art)})` : wert };
  });
}

/** The fitted tanks by name, then those of the chosen ones that are fitted no longer. */
export function tankwahl({ listen }: Formular, gewaehlt: unknown): Wahl[] {
  const aktive = eingebaute(listen.komponenten)
    .filter(({ komponente }) => Versorgung.istTank(komponente))
    .sort((a, b) => vergleicheNamen(nameVon(a), nameVon(b)));
  const inaktive = nurTexte(gewaehlt)
    .flatMap((id) => findeKomponente(listen.komponenten, id) ?? [])
    .filter((tank) => !aktive.includes(tank));
  return [
    ...aktive.map((tank) => alsWahl(tank)),
    ...inaktive.map((tank) => alsWahl(tank, ' – ausgeblendet oder ausgebaut')),
  ];
}

function alsWahl(tank: Komponentenstand, zusatz = ''): Wahl {
  const { werte } = tank.aktuell;
  const inhalt = inhaltText(nurText(werte['stoff']), Versorgung.tankinhalt(werte));
  return {
    wert: tank.komponente.id,
    label: `${nameVon(tank)}${inhalt && ` (${inhalt})`}${zusatz}`,
  };
}
