import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { abgleichen } from './abgleich.ts';
import { statuszeile } from './bausteine.ts';

/**
 * Stands in place of all that would carry data between device and account, while the data here belongs
 * to somebody else. The answer that changes nothing comes first.
 */
export function fremdeDatenBlock(
  email: string,
  besitzer: string | null,
  abmelden: () => Promise<void>,
): HTMLElement {
  const status = statuszeile();
  const fehler = fehlerzeile();
  return block(
    besitzer ? `Hier liegen die Daten von ${besitzer}` : 'Hier liegen Daten eines anderen Kontos',
    absatz(
      `Du bist als ${email} angemeldet. Bisher geht von diesem Gerät nichts in dein Konto, und aus deinem Konto kommt nichts hierher.`,
    ),
    knopfreihe(aktionsknopf('Abmelden und alles so lassen', 'knopf', abmelden)),
    hilfe(
      'Soll das Gerät künftig deines sein, lösche zuerst die Daten darauf. Melde dich danach wieder an und hole deine mit „Jetzt abgleichen“.',
    ),
    knopfreihe(verweis('Daten auf diesem Gerät löschen', '#/einstellungen/loeschen')),
    hilfe(
      'Gehören beide Konten dir, kannst du alles zusammenlegen: Alles von diesem Gerät kommt in dein Konto, auch Privates, und alles aus deinem Konto kommt hierher. Trennen lässt es sich danach nicht mehr.',
    ),
    knopfreihe(
      aktionsknopf(
        'Alles zusammenlegen',
        'knopf gefahr',
        () => abgleichen(status, fehler, email),
        `Wirklich alle Daten dieses Geräts in das Konto ${email} schicken? Das lässt sich nicht rückgängig machen.`,
      ),
    ),
    status,
    fehler,
  );
}
