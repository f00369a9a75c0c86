/**
 * Holds fixed texts that tell the reader what the book contains. Both introductions share this
 * stem, which has no full stop because one goes on with „und“ while the other ends it and adds the
 * map service.
 */
const AUS_DER_REISE =
  'Aus deiner Reise wird ein Buch: Reise, Tag für Tag, Ereignisse, besuchte Orte und deine Fotos. Du kannst es hier lesen, ausdrucken oder als PDF speichern. Drovalin ändert dabei nichts an deinen Daten';

export const TEXT_EINLEITUNG = `${AUS_DER_REISE} und schickt nichts ins Netz.`;

export const TEXT_MIT_KARTEN = `${AUS_DER_REISE}. Die Kartenbilder kommen aus dem Netz: Der Kartendienst erfährt dabei, in welcher Gegend die Reise war.`;

export const TEXT_KOSTEN =
  'Kosten stehen nur im Buch, wenn du es willst. Wer das Buch weitergibt, sieht sonst keine Beträge.';

export const TEXT_FOTOS =
  'Fotos stehen nur im Buch, wenn sie auf diesem Gerät liegen. Im PDF sind sie verkleinert, damit die Datei handlich bleibt.';
