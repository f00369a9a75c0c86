// What a run came to, in sentences. Each begins with its blank.
import type { Zahlen } from '../../daten/abgleich/lauf.ts';
import type { Dateizahlen } from '../../daten/dateien/lauf.ts';

/**
 * Each entry of the list is either a sentence or a falsy value. A count of 0 makes its `&&` yield
 * 0, which the filter removes, so 2 sent, 5 fetched and nothing else give just "Abgleich fertig: 2
 * gesendet, 5 geholt." The first sentence has no leading blank, since it opens the message.
 */
export function laufsaetze(lauf: Zahlen): string {
  const { gesendet, geholt, geloescht, geoeffnet, konflikte, uebersprungen, zuGross } = lauf;
  return [
    `Abgleich fertig: ${gesendet} gesendet, ${geholt} geholt${geloescht ? `, ${geloescht} gelöscht` : ''}.`,
    geoeffnet && ` ${geoeffnet} verschlossene Datensätze sind jetzt geöffnet.`,
    konflikte &&
      ` ${konflikte} ${konflikte === 1 ? 'Konflikt' : 'Konflikte'}: Der Stand des Dienstes gilt, deine Fassung steht unter „Konflikte“.`,
    uebersprungen && ` ${uebersprungen} Datensätze konnten nicht gelesen werden.`,
    zuGross && ` ${zuGross} zu große Datensätze bleiben nur auf diesem Gerät.`,
    wortsatz(lauf),
  ]
    .filter(Boolean)
    .join('');
}

/**
 * Works like the sentences of the data run, but its first sentence starts with a blank because it
 * is appended to them. The GPS sentence appears as soon as one direction has a count, so 0 up and
 * 2 down still names both numbers.
 */
export function dateisaetze(dateien: Dateizahlen): string {
  const { hochgeladen, geholt, geloescht, ohneWort, spurHoch, spurRunter, zuGross } = dateien;
  return [
    ` Dateien: ${hochgeladen} hochgeladen, ${geholt} geholt${geloescht ? `, ${geloescht} beim Dienst gelöscht` : ''}.`,
    ohneWort &&
      ` ${ohneWort} ${ohneWort === 1 ? 'Scan wartet' : 'Scans warten'} auf das Schlüsselwort.`,
    (spurHoch || spurRunter) && ` GPS-Spur: ${spurHoch} hochgeladen, ${spurRunter} geholt.`,
    dateien.spurOhneWort &&
      ' Die GPS-Spur bleibt auf diesem Gerät, bis ein Schlüsselwort gespeichert ist.',
    dateien.falschesWort &&
      ' Das Schlüsselwort passt nicht zu den verschlüsselten Dateien beim Dienst.',
    zuGross && ` ${zuGross} Dateien sind größer als 20 MB und bleiben nur auf diesem Gerät.`,
    dateien.fehler &&
      ` ${dateien.fehler} Dateien konnten nicht übertragen werden, ein neuer Abgleich versucht es noch einmal.`,
    dateien.fehlenBeimDienst &&
      ` ${dateien.fehlenBeimDienst} Dateien fehlen auch beim Dienst: Sie liegen auf einem anderen Gerät und kommen nach dessen Abgleich.`,
  ]
    .filter(Boolean)
    .join('');
}

/** Of several reasons the first is the one to do something about. */
function wortsatz({ falschesWort, verschlossen, ohneWort }: Zahlen): string {
  // A wrong keyword comes before the sealed records: asking for the word to be entered would not
  // help while a different one is stored here.
  if (falschesWort) {
    return ' Das Schlüsselwort auf diesem Gerät passt nicht zu den verschlüsselten Angaben beim Dienst. Entferne es hier und gib das Wort ein, das du auf dem ersten Gerät festgelegt hast. Weißt du es nicht mehr, hilft dir „Schlüsselwort vergessen?“ weiter.';
  }
  // Singular and plural differ in noun and verb, so both are chosen together: 1 gives "1 Datensatz
  // hat", 4 gives "4 Datensätze haben".
  if (verschlossen) {
    const wieViele = verschlossen === 1 ? 'Datensatz hat' : 'Datensätze haben';
    return ` ${verschlossen} ${wieViele} verschlüsselte Angaben, die hier noch verschlossen sind. Gib das Schlüsselwort ein (dasselbe wie auf deinem ersten Gerät), dann öffnen sie sich beim nächsten Abgleich.`;
  }
  // The empty string is dropped by the caller's filter, so a run without keyword trouble adds
  // nothing to the message.
  if (!ohneWort) return '';
  const wieViele =
    ohneWort === 1
      ? 'Datensatz mit privaten Angaben bleibt'
      : 'Datensätze mit privaten Angaben bleiben';
  return ` ${ohneWort} ${wieViele} auf diesem Gerät, bis ein Schlüsselwort gespeichert ist.`;
}
