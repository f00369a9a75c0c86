import type * as Huelle from '../../daten/huelle/index.ts';
import { pluginsuche } from '../../daten/huelle/plugins.ts';
import {
  type Angebot,
  istLinkAnfang,
  lesen,
  vergleichen,
} from '../../regeln/programm/aktualisierung.ts';
import { LINK_ANFANG, VERSIONSDATEI } from '../../regeln/programm/bau.ts';
import { AKTUALISIERUNG } from '../../regeln/programm/texte.ts';
import { h } from '../h.ts';

export { lesen, teile, vergleichen } from '../../regeln/programm/aktualisierung.ts';
export { LINK_ANFANG, VERSIONSDATEI };

export interface Pruefung extends Angebot {
  /** The version named is newer than the one that runs. */
  readonly neu: boolean;
}

export type Seitenumgebung = Huelle.Umgebung & {
  readonly document: Document;
  readonly location: Pick<Location, 'assign'>;
};

const BAU = { versionsdatei: VERSIONSDATEI, linkAnfang: LINK_ANFANG };
const ZEITGRENZE_MS = 8000;

/**
 * Asks the maker's site for a newer version of the Android app and offers its download. A browser
 * gets new versions through the offline worker; there nothing is asked.
 */
export async function beimStart(
  umgebung: Seitenumgebung,
  aktuelleVersion: string,
  bau = BAU,
): Promise<Pruefung | null> {
  const ergebnis = await erzeugen(umgebung, aktuelleVersion, bau).pruefen();
  if (ergebnis?.neu) {
    // The shell opens addresses outside the application in the device's browser.
    hinweisZeigen(umgebung.document, ergebnis, (apk) => umgebung.location.assign(apk));
  }
  return ergebnis;
}

export function erzeugen(umgebung: Huelle.Umgebung, aktuelleVersion: string, bau = BAU) {
  return {
    /** Never fails: without an answer to rely on there is nothing to tell. */
    async pruefen(): Promise<Pruefung | null> {
      if (!bau.versionsdatei || !istLinkAnfang(bau.linkAnfang)) return null;
      try {
        const antwort = await pluginsuche(umgebung)('Abruf')?.holen?.({
          url: bau.versionsdatei,
          // No cache on the way knows this address.
          parameter: { t: String(Date.now()) },
          kopfzeilen: { 'Cache-Control': 'no-cache' },
          verbindenMs: ZEITGRENZE_MS,
          lesenMs: ZEITGRENZE_MS,
        });
        const angebot = lesen(antwort, bau.linkAnfang);
        return angebot && { neu: vergleichen(aktuelleVersion, angebot.version) === -1, ...angebot };
      } catch {
        return null;
      }
    },
  };
}

/** Shows the notice above every page, outside the page root; one at a time. */
export function hinweisZeigen(
  doc: Document,
  info: Angebot,
  herunterladen: (apk: string) => void,
): HTMLElement | null {
  if (!doc.body || doc.querySelector('.aktualisierung-hinweis')) return null;
  const hinweis: HTMLElement = h(
    'div',
    { class: 'update-hinweis aktualisierung-hinweis', role: 'status' },
    h('span', { text: AKTUALISIERUNG.hinweis.replace('{version}', info.version) }),
    h('button', {
      type: 'button',
      class: 'knopf klein',
      text: AKTUALISIERUNG.herunterladen,
      onclick: () => herunterladen(info.apk),
    }),
    h('button', {
      type: 'button',
      class: 'knopf klein leise',
      text: AKTUALISIERUNG.spaeter,
      onclick: () => hinweis.remove(),
    }),
  );
  doc.body.append(hinweis);
  return hinweis;
}
