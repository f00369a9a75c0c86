/** The buttons that start a research, which goes on for minutes wherever its user is meanwhile. */
import { gescheitertText } from '../../kern/regeln/ergebnis.ts';
import { beschaeftigt } from '../../kern/seiten/ablauf/beschaeftigt.ts';
import { spaeterMelden } from '../../kern/seiten/ablauf/spaeterMelden.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { fehlerzeile, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { geheZu } from '../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { melden } from '../../kern/seiten/zustand.ts';
import type { Checkfehler } from '../regeln/checkfehler.ts';

type Quelle = { readonly quelle?: 'gespeichert' };

export interface Checkstart {
  /** The page of the checks; each check has its own address below it. */
  readonly adresse: string;
  /** On the button that has everything researched anew. */
  readonly text: string;
  readonly moeglich: boolean;
  /** Only there are answers kept. */
  readonly ueberKonto: boolean;
  readonly starten: (
    von: Quelle,
  ) => Promise<{ ok: true; id: string; meldung?: string } | Checkfehler>;
}

/** What the page says while the research runs. */
const RECHERCHIERT =
  'Der Dienst recherchiert im Internet. Das kann ein bis zwei Minuten dauern. Bitte die Seite offen lassen …';
const SUCHT = 'Der Dienst sucht einen gespeicherten Check …';

/** What runs, by the address of its page; it outlives the page. */
const laufende = new Map<string, Set<string>>();

/** Where the page that is open now tells about its runs. */
let anzeige: {
  adresse: string;
  auffrischen: (fehler?: string) => void;
  fehler: HTMLElement;
} | null = null;

export function startbereich(start: Checkstart): Kind {
  const { adresse, text: neu, moeglich, ueberKonto } = start;
  const fehler = fehlerzeile();
  const status = h('p', { class: 'hilfe route-zeile', role: 'status' });
  const knoepfe = [
    {
      knopf: aktionsknopf(neu, 'knopf', () => durchlaufen(start, RECHERCHIERT, {})),
      bereit: moeglich,
      waehrend: RECHERCHIERT,
    },
    {
      knopf: aktionsknopf('Gespeicherten Check holen', 'knopf leise', () =>
        durchlaufen(start, SUCHT, { quelle: 'gespeichert' }),
      ),
      bereit: moeglich && ueberKonto,
      waehrend: SUCHT,
    },
  ];
  const auffrischen = (text = '') => {
    const laeuft = laufende.get(adresse) ?? new Set();
    fehler.textContent = text;
    status.textContent = [...laeuft].at(-1) ?? '';
    for (const { knopf, bereit, waehrend } of knoepfe) {
      knopf.disabled = !bereit || laeuft.has(waehrend);
    }
  };
  anzeige = { adresse, auffrischen, fehler };
  auffrischen();
  return [fehler, status, knopfreihe(knoepfe.map(({ knopf }) => knopf))];
}

async function durchlaufen(
  { adresse, starten }: Checkstart,
  waehrend: string,
  von: Quelle,
): Promise<void> {
  const eigene = laufende.get(adresse) ?? new Set();
  laufende.set(adresse, eigene.add(waehrend));
  anzeigeVon(adresse)?.auffrischen();
  const ergebnis = await starten(von).catch(
    (grund) => ({ ok: false, fehler: { allgemein: gescheitertText(grund) } }) as const,
  );
  eigene.delete(waehrend);
  const hier = anzeigeVon(adresse);
  if (!ergebnis.ok && hier) hier.auffrischen(ergebnis.fehler.allgemein);
  else if (!ergebnis.ok) kurzMeldung(`Online-Check: ${ergebnis.fehler.allgemein}`);
  else if (hier || !beschaeftigt())
    await zumCheck(`${adresse}/${enc(ergebnis.id)}`, ergebnis.meldung);
  else spaeterMelden(ergebnis.meldung ?? 'Der Check ist gespeichert.');
}

/** Its page still stands for a moment after the user has turned to another one. */
function anzeigeVon(adresse: string): typeof anzeige {
  const hier = anzeige?.adresse === adresse && anzeige.fehler.isConnected;
  return hier && location.hash.startsWith(adresse) ? anzeige : null;
}

async function zumCheck(adresse: string, meldung = ''): Promise<void> {
  melden(meldung);
  await geheZu(adresse);
}
