import { meldungVon } from '../../kern/regeln/ergebnis.ts';
import { alsTafel } from '../../kern/regeln/werte.ts';

/** What a sender rejects with. Without a status no answer came. */
export interface Dienstfehler extends Partial<Error> {
  readonly status?: number | undefined;
  /** The input field that the service objects to. */
  readonly feld?: string | undefined;
  readonly appZuAlt?: boolean;
}

export const TEXT_APP_ZU_ALT =
  'Bitte zuerst aktualisieren. Diese Version von Drovalin ist für den Konto-Dienst zu alt. Schließe die App ganz und öffne sie mit Netz neu (im Browser: Seite neu laden), dann holt sie die neue Version. Deine Daten auf dem Gerät bleiben erhalten.';

/** With these the service's own words are meant for the user. */
const ABGELEHNT = [400, 401, 404, 429, 502, 503];

export function alsDienstfehler(fehler: unknown): Dienstfehler {
  return alsTafel(fehler);
}

/** The request was under way when its time ran out. */
export function istZuLangsam(fehler: unknown): boolean {
  return ['TimeoutError', 'AbortError'].includes(alsDienstfehler(fehler).name ?? '');
}

export function fehlerText(fehler: unknown): string {
  const { status, appZuAlt } = alsDienstfehler(fehler);
  const meldung = meldungVon(fehler);
  if (status === 426 || appZuAlt) return TEXT_APP_ZU_ALT;
  if (status === 403) {
    if (meldung && !meldung.includes('App-Adresse')) return meldung;
    return 'Der Dienst lehnt diese App-Adresse ab. Im Dienst muss sie bei ERLAUBTE_URSPRUENGE stehen.';
  }
  if (status && ABGELEHNT.includes(status))
    return meldung || 'Der Dienst hat die Anfrage abgelehnt.';
  if (status)
    return `Der Dienst konnte die Anfrage nicht ausführen${meldung ? `: ${meldung}` : '.'}`;
  return istZuLangsam(fehler)
    ? 'Der Dienst hat zu lange gebraucht. Versuche es später noch einmal.'
    : 'Keine Verbindung zum Dienst. Prüfe das Netz und die Adresse. Ohne Netz geht das Anmelden nicht, die App selbst läuft weiter.';
}
