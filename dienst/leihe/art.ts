import {
  ausDokument,
  type FahrzeugartenDokument,
} from '../../src/fahrzeuge/regeln/fahrzeugarten/anpassungen.ts';
import { artenbaumAus, MAX_TIEFE } from '../../src/fahrzeuge/regeln/fahrzeugarten/artenbaum.ts';
import { alsText, istTafel } from '../../src/kern/regeln/werte.ts';
import { inhaltVon, teilanfang } from '../../src/konto/regeln/dokumentteile.ts';
import type { Bestand, Satz } from '../bestand.ts';
import type { Tafel } from '../ruf.ts';

/**
 * A kind may be the owner's own, which no borrower has. So the vehicle says what its kind is called and
 * which ones are above it: the nearest that is known there stands for it.
 */
export function mitArt(bestand: Bestand, fahrzeug: Satz): Satz {
  const eigene: Tafel[] = [];
  let id = alsText(fahrzeug['art']);
  const name = artenteil(bestand, 'ueberschreibung', id)?.['name'];
  for (let eine = artenteil(bestand, 'eigene', id); eine && eigene.length < MAX_TIEFE; ) {
    eigene.push(eine);
    eine = artenteil(bestand, 'eigene', alsText(eine['eltern']));
  }
  const { arten } = artenbaumAus(ausDokument({ eigene } as unknown as FahrzeugartenDokument));
  const artName = alsText(name) || arten.get(id)?.name;
  const artPfad: string[] = [];
  for (let art = arten.get(id); art && artPfad.length < MAX_TIEFE; art = arten.get(id)) {
    artPfad.push(id);
    id = art.eltern;
  }
  return { ...fahrzeug, artName, artPfad };
}

function artenteil(bestand: Bestand, feld: string, id: string): Tafel | null {
  const teil = bestand.holen('einstellungen', `${teilanfang('fahrzeugarten')}${feld}:${id}`);
  const wert = teil && inhaltVon(teil)?.wert;
  return istTafel(wert) ? wert : null;
}
