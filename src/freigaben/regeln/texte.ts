/** What the pages of lending tell, and the words for what the account service reports. */
import { datum } from '../../kern/regeln/hilfen/index.ts';

/**
 * The limit of 12 months and the list of what stays hidden are written out here, not taken from
 * the rules. Whoever changes what a borrower receives must change this wording too.
 */
export const TEXT_FREIGABE =
  'Du verleihst ein Fahrzeug an eine andere Person und gibst es für sie frei, für einen Zeitraum von höchstens 12 Monaten. Verleihen heißt: Die Person nutzt das Fahrzeug. Die Person bekommt per E-Mail einen Code, meldet sich mit derselben E-Mail-Adresse bei Drovalin an und trägt den Code ein. Sie bekommt das ganze Fahrzeug mit Komponenten, Fristen, Zählern, Dokumenten samt Dateien und letztem Prüfergebnis. Sie sieht nie deine Kosten (Ausnahmen: Ersatzteilkosten beim Mitnutzen und der Fixkosten-Anteil, wenn du ihn einschaltest), Notizen, die Nachweise von Personen und Tieren, Reisechecks, Aktivitäten, Ereignisse oder Standorte. Die Nachweise zum Fahrzeug bekommt sie als eigene, verschlüsselte Kopie, die nur sie öffnen kann (außer den ausgenommenen); die Kopie bleibt auch nach der Rückgabe auf ihrem Gerät. Dein Schlüsselwort bleibt bei dir. Du kannst die Freigabe jederzeit stornieren, der Zugriff endet dann sofort.';
export const TEXT_FREIGABE_VORAUS =
  'Das Fahrzeug muss beim Dienst liegen. Tippe vorher unter Einstellungen › Deine Daten › Konto auf „Jetzt abgleichen“.';
/**
 * `phaseText` tells the borrower the same two steps, first looking, then entering from the start
 * of the lending. Both have to agree.
 */
export const TEXT_PLANUNG_FREIGABE =
  'Planung vor dem Verleih (freiwillig): Ab diesem Tag sieht die Person das Fahrzeug. Eintragen im Fahrzeug kann sie erst ab dem Beginn des Verleihs.';
/**
 * What it promises about the view matches the types in sicht.ts: `Sichtvorgang` carries texts
 * without amounts, and `Sichtersatzteil` is the one with a `betrag`. A further field there may
 * make this text untrue.
 */
export const TEXT_MITNUTZUNG =
  'Leihen heißt: Die Person trägt Kilometer, Reparatur- und Ersatzteilkosten und Störungen im Fahrzeug ein, mit ihrem Namen daran, und kann Kontroll-Codes erzeugen. Meldet sie eine Störung, bekommst du eine Info-Mail. Sie sieht deine früheren Störungen und Arbeiten (die Texte, keine Notizen) und deine Ersatzteilkosten, damit Drovalin ähnliche frühere Fälle zeigen kann. Beim geliehenen Fahrzeug kann sie auch Teile ändern, die wirklich anders geworden sind (der alte Stand bleibt im Verlauf), neue Teile anlegen, Fristen erledigen und neue Nachweise zum Fahrzeug erfassen. Sie kann nichts von dir löschen, das Fahrzeug nicht verkaufen und nicht übergeben. Ihre Reisekosten (Treibstoff, Maut, Stellplatz, Wasser, Essen) bleiben bei ihr, du siehst sie nicht.';
export const TEXT_FIXANTEIL =
  'Der Person den anteiligen Fixkosten-Anteil für ihre Reisetage zeigen (in Reiseauswertung und Rizirevov). Sie sieht nicht deine einzelnen Posten.';
export const TEXT_BEFAEHIGUNG =
  'Als Halter bist du dafür verantwortlich, dass nur Personen fahren, die das dürfen. Schau dir deshalb den Nachweis der Person an (Führerschein, Bootsführerschein oder was für dein Fahrzeug nötig ist) und bestätige das hier. Drovalin speichert nur die Art und „gültig bis“, keinen Scan und keine Nummer.';
/**
 * The 7 days are plain wording as well and follow no constant.
 */
export const TEXT_KONTROLLE =
  'Für eine Kontrolle (zum Beispiel Polizei oder Hafenbehörde) erzeugst du einen kurzen Code. Wer ihn kennt, sieht nur das Fahrzeug, die Dokumente samt Dateien und das letzte Prüfergebnis, ohne eigenes Konto. Der Code gilt nur kurz (höchstens 7 Tage), und du kannst ihn jederzeit widerrufen. Der Code wird nur jetzt angezeigt. Notiere ihn oder schicke den Link gleich weiter.';
export const TEXT_GAST =
  'Du siehst hier nur, was die Person für dich freigegeben hat. Du kannst nichts davon ändern. Wenn die Freigabe endet oder widerrufen wird, ist diese Seite beim nächsten Laden weg.';
/**
 * The borrower's side of `TEXT_MITNUTZUNG`. Both draw the same line between costs of the vehicle
 * and travel costs, so a change to one needs the other.
 */
export const TEXT_GAST_MITNUTZUNG =
  'Du hast dieses Fahrzeug geliehen: Trage Kilometer, Reparatur- und Ersatzteilkosten und Störungen ein. Sie erscheinen mit deinem Namen im Fahrzeug des Besitzers. Ändern oder löschen kann nur der Besitzer. Treibstoff, Maut, Stellplatz, Wasser und Essen sind deine Reisekosten: Sie gehören nicht hierher, der Besitzer sieht sie nicht.';
export const TEXT_KONTROLLE_SEITE =
  'Du siehst nur das Fahrzeug, die Dokumente und das letzte Prüfergebnis. Nichts davon wird auf diesem Gerät gespeichert. Der Code gilt nur für kurze Zeit.';
export const TEXT_PAPIER_WORT =
  'Empfehlung: Setze unter Einstellungen › Deine Daten › Konto ein Schlüsselwort. Dann bekommst du die Fahrzeug-Papiere auch auf weiteren Geräten, ohne dass der Besitzer etwas tun muss.';

/**
 * Keyed by the status as reported. One that is not listed yields undefined, so whoever looks it up
 * needs a fallback.
 */
export const STATUS_TEXT: Readonly<Record<string, string>> = {
  eingeladen: 'wartet auf Annahme',
  wartet: 'beginnt später',
  planung: 'Planung läuft, der Verleih beginnt später',
  aktiv: 'gilt',
  abgelaufen: 'abgelaufen',
  widerrufen: 'widerrufen',
};

/**
 * Only 'planung' is told apart. Every other phase gets the sentence that the rights hold, so it
 * suits only a lending that has begun.
 */
export function phaseText(
  phase: string,
  nutzungAb: string | null | undefined,
  planAb?: string | null,
): string {
  const beginn = datum(nutzungAb);
  if (phase === 'planung') {
    return `Planung: Der Verleih beginnt am ${beginn}. Bis dahin kannst du das Fahrzeug ansehen. Im Fahrzeug eintragen kannst du erst ab dann.`;
  }
  // The bracket brings its own leading space and is dropped whole without `planAb`. With a plan
  // from 2026-03-01 and use from 2026-03-09 the sentence names both days, the later one as the
  // start of the rights.
  const vorlauf = planAb ? ` (die Planung lief ab ${datum(planAb)})` : '';
  return `Verleih: Seit ${beginn} gelten deine Rechte${vorlauf}.`;
}

export function papierStatusText(
  papiere: { readonly anzahl?: number; readonly vollstaendig?: boolean } | null,
): string {
  // Null means that nothing has been reported yet, which is different from a report that counts no
  // papers.
  if (!papiere) return 'Fahrzeug-Papiere: noch nicht übertragen.';
  // A missing `anzahl` is treated like 0.
  if (!papiere.anzahl) return 'Fahrzeug-Papiere: keine zum Übertragen.';
  // Only an explicit false adds the remark; a report that leaves `vollstaendig` out reads as
  // complete. For 3 papers and false the text ends in 'übertragen (3), aber nicht vollständig.'
  const luecke = papiere.vollstaendig === false ? ', aber nicht vollständig' : '';
  return `Fahrzeug-Papiere: übertragen (${papiere.anzahl})${luecke}.`;
}
