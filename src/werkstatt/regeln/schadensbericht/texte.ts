/**
 * Holds the longer explanations shown to the user around a damage report.
 */
export const TEXT_EINLEITUNG =
  'Hier sammelst du alles zu einem Schaden: Fahrzeug, Ereignis, Beteiligte, Zeugen und Fotos. Daraus entsteht eine Seite und ein PDF zum Drucken oder Mailen. Die meisten Versicherer haben ein eigenes Online-Formular: Dort tippst du die Angaben aus diesem Bericht ab.';

/**
 * The promise that the vehicle stays usable rests on `stoerungAus`, which always sets `auswirkung`
 * to "keine"; change both together.
 */
export const TEXT_BELEGE =
  'Zu jedem Bericht legt Drovalin selbst eine Störung in der Werkstatt an (das Fahrzeug bleibt dabei nutzbar). Fotos und Belege wie Kostenvoranschlag, Gutachten und Rechnungen liegen als Dokumente an dieser Störung und stehen im Bericht, ohne dass du sie zweimal einträgst.';

export const TEXT_KEIN_EU =
  'Das ist ein eigenes Formular von Drovalin. Es ersetzt nicht den Europäischen Unfallbericht mit Skizze und den Unterschriften beider Seiten.';
