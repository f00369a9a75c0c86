import { rcZeit } from '../../checks/seiten/rcZeit.ts';
import * as Huelle from '../../kern/daten/huelle/index.ts';
import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import type { NeuerKontrollcode } from '../daten/kontrollen.ts';
import * as Freigaben from '../regeln/freigaben.ts';

/** With a vehicle's name the owner made it, otherwise a borrower. */
interface Neuer extends NeuerKontrollcode {
  readonly fahrzeug?: string | undefined;
  /** The page that it was made on. */
  readonly adresse: string;
}

/**
 * The code that was just made. The service can't show it again, so it stands until its user goes on:
 * also when the page is built anew because data has arrived.
 */
let kontrollNeu: Neuer | null = null;

export function kontrollcodeMerken(neu: Neuer): void {
  kontrollNeu = neu;
}

export function kontrollcodeVergessen(): void {
  kontrollNeu = null;
}

export function neuerKontrollcode(): HTMLElement | null {
  if (kontrollNeu?.adresse !== location.hash) return null;
  const { code, dienstUrl, laeuftAb, fahrzeug, adresse } = kontrollNeu;
  beimVerlassen(() => location.hash !== adresse && kontrollcodeVergessen());
  const link = Freigaben.kontrollLink(appAdresse(), dienstUrl, code);
  const frist = fahrzeug ? '' : ' (nie länger als deine Freigabe)';
  return h(
    'section',
    { class: 'hinweis', 'data-zustand': 'gut', 'data-einmalig': '', role: 'status' },
    absatz('Kontroll-Code', fahrzeug && [' für ', h('strong', { text: fahrzeug })], ':'),
    h('p', { class: 'kontrollcode', text: Freigaben.codeAnzeige(code) }),
    absatz(
      `Gültig bis ${rcZeit(laeuftAb)}${frist}. Er wird nur jetzt angezeigt. Wer den Link öffnet, sieht Fahrzeug, Dokumente und Prüfergebnis, ohne Konto.`,
    ),
    h(
      'div',
      { class: 'feld' },
      h('input', {
        type: 'text',
        readonly: true,
        'aria-label': 'Link für die Kontrolle',
        value: link,
        onfocus: (ereignis: Event) => (ereignis.currentTarget as HTMLInputElement).select(),
      }),
    ),
    fahrzeug && knopfreihe(teilen(code, link)),
  );
}

/** The application's own address, without what stands behind its path. */
export function appAdresse(): string {
  return location.origin + location.pathname;
}

/** Only where the platform has a share sheet. Whoever closes it needs no message. */
function teilen(code: string, url: string): HTMLElement | null {
  const title = 'Drovalin: Kontrolle';
  const text = `Kontroll-Code ${Freigaben.codeAnzeige(code)}`;
  const inHuelle = Huelle.istHuelle();
  if (!(inHuelle ? Huelle.dateienVerfuegbar() : 'share' in navigator)) return null;
  return aktionsknopf('Link teilen', 'knopf leise', async () => {
    const geteilt = inHuelle
      ? Huelle.textTeilen(title, `${text}\n${url}`)
      : navigator.share({ title, text, url });
    await geteilt.catch(() => {});
  });
}
