/** The buttons that start a research, which goes on for minutes wherever its user is meanwhile. */
import { gescheitertText } from '../../kern/regeln/ergebnis.ts';
import { formularOffen } from '../../kern/seiten/ablauf/eingabe.ts';
import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { fehlerzeile, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { geheZu } from '../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { istNotseite } from '../../kern/seiten/notfunk.ts';
import { enc, teileVon } from '../../kern/seiten/wegweiser.ts';
import { melden, meldungAbholen } from '../../kern/seiten/zustand.ts';

import type { Checkfehler } from '../regeln/checkfehler.ts';

export interface Checkstart {
  readonly text: string;
  readonly klasse: string;
  readonly bereit: boolean;
  /** What the page says while the research runs. */
  readonly waehrend: string;
  readonly starten: () => Promise<{ ok: true; id: string; meldung?: string } | Checkfehler>;
}

/** What runs, by the address of its page; it outlives the page. */
const laufende = new Map<string, Set<string>>();

/** Where the page that is open now tells about its runs. */
let anzeige: {
  adresse: string;
  auffrischen: (fehler?: string) => void;
  fehler: HTMLElement;
} | null = null;

/** `adresse` is the page of the checks; each check has its own address below it. */
export function startbereich(adresse: string, ...starts: readonly Checkstart[]): Kind {
  const fehler = fehlerzeile();
  const status = h('p', { class: 'hilfe route-zeile', role: 'status' });
  const knoepfe = starts.map((start) => {
    const laufen = () => durchlaufen(adresse, start);
    return { start, knopf: aktionsknopf(start.text, start.klasse, laufen) };
  });
  const auffrischen = (text = '') => {
    const laeuft = laufende.get(adresse) ?? new Set();
    fehler.textContent = text;
    status.textContent = [...laeuft].at(-1) ?? '';
    for (const { start, knopf } of knoepfe) {
      knopf.disabled = !start.bereit || laeuft.has(start.waehrend);
    }
  };
  anzeige = { adresse, auffrischen, fehler };
  auffrischen();
  return [fehler, status, knopfreihe(knoepfe.map(({ knopf }) => knopf))];
}

async function durchlaufen(adresse: string, start: Checkstart): Promise<void> {
  const eigene = laufende.get(adresse) ?? new Set();
  laufende.set(adresse, eigene.add(start.waehrend));
  anzeigeVon(adresse)?.auffrischen();
  const ergebnis = await start
    .starten()
    .catch((grund) => ({ ok: false, fehler: { allgemein: gescheitertText(grund) } }) as const);
  eigene.delete(start.waehrend);
  const hier = anzeigeVon(adresse);
  if (!ergebnis.ok && hier) hier.auffrischen(ergebnis.fehler.allgemein);
  else if (!ergebnis.ok) kurzMeldung(`Online-Check: ${ergebnis.fehler.allgemein}`);
  else if (hier || !beschaeftigt())
    await zumCheck(`${adresse}/${enc(ergebnis.id)}`, ergebnis.meldung);
  else spaeterMelden(ergebnis.meldung ?? 'Der Check ist gespeichert.');
}

function anzeigeVon(adresse: string): typeof anzeige {
  return anzeige?.adresse === adresse && anzeige.fehler.isConnected ? anzeige : null;
}

async function zumCheck(adresse: string, meldung = ''): Promise<void> {
  melden(meldung);
  await geheZu(adresse);
}

/** The next page tells it, after what a form may have to say there. */
function spaeterMelden(satz: string): void {
  beimVerlassen(() => melden([meldungAbholen(), satz].filter(Boolean).join(' ')));
}

/** Whoever is entering something, in an emergency or at the helm must not be torn away. */
function beschaeftigt(): boolean {
  const teile = teileVon(location.hash);
  const inNot = istNotseite(teile) || teile.includes('mob');
  return inNot || formularOffen() || document.querySelector('.cockpit') !== null;
}
