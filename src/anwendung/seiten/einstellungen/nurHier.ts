/*
 * Turns the state of the sync into sentences for the page and its question; it changes nothing.
 * The first two cases answer with one general sentence, and only after them do the counts matter.
 */
import { daten } from '../../../kern/seiten/zustand.ts';

/** What would be lost with the data on this device, in sentences. Nothing while the service has it all. */
export async function nurHier(dateien: number | null): Promise<string[]> {
  const [{ fremdeDaten }, stand, spuren] = await Promise.all([
    daten().kontoEinstellung(),
    daten().abgleichUebersicht(),
    daten().spurenNurHier(),
  ]);
  // Goes before the state of the sync, so for the data of others no counts are shown.
  if (fremdeDaten) {
    return [
      fremdeDaten.gemischt
        ? 'Hier liegen Daten von verschiedenen Leuten. Was nur auf diesem Gerät steht, ist dann weg.'
        : 'Von den Daten auf diesem Gerät liegt nichts in deinem Konto. Was ihr Besitzer nicht in seinem hat, ist dann weg.',
    ];
  }
  if (!stand.letzter) {
    return [
      'Dieses Gerät ist noch nicht mit deinem Konto abgeglichen. Was nur hier steht, ist dann weg.',
    ];
  }
  const { offen, geloescht, ohneWort, zuGross } = stand;
  // With `offen` 1 and `geloescht` 1 the first sentence ends in 2. For `dateien`, null means
  // unknown and gets its own sentence, while 0 means none.
  const saetze = [
    offen + geloescht > 0 && `Neu oder geändert und noch nicht abgeglichen: ${offen + geloescht}.`,
    ohneWort > 0 &&
      `Einträge, deren private Angaben ohne Schlüsselwort nur hier stehen: ${ohneWort}.`,
    zuGross > 0 && `Einträge, die für den Dienst zu groß sind: ${zuGross}.`,
    dateien === null &&
      'Der Dienst antwortet nicht. Ob er alles hat, ist gerade nicht zu erfahren.',
    dateien && `Fotos, Scans und Dokumente, die nur hier liegen: ${dateien}.`,
    spuren && 'Aufgezeichnete Wege, die nur hier liegen.',
  ];
  // Drops false and also the 0 that `dateien &&` leaves behind; a test for false alone would let
  // the 0 through.
  return saetze.filter((satz) => typeof satz === 'string');
}
