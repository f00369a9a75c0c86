/*
 * Explains that the data on this device belongs wholly or partly to another account and offers the
 * ways out of that. Whether the data is mixed decides the wording and which ways are offered; the
 * choice to merge is there in both cases. Merging runs the ordinary synchronisation with the
 * signed-in address as the account that takes everything in.
 */
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { FremdeDaten } from '../../daten/abgleich/zustand.ts';
import { abgleichen } from './abgleich.ts';
import { statuszeile } from './bausteine.ts';

/**
 * Stands in place of all that would carry data between device and account, while the data here belongs
 * to somebody else. The answer that changes nothing comes first. Only what is all of another account may be
 * deleted to make room.
 */
export function fremdeDatenBlock(
  email: string,
  { von, gemischt }: FremdeDaten,
  abmelden: () => Promise<void>,
): HTMLElement {
  // The merging run reports into these two lines, so they have to be the very elements placed at
  // the end of the block.
  const status = statuszeile();
  const fehler = fehlerzeile();
  // For mixed data the part about deleting drops out, because false stands in its place: clearing
  // the device would then take the user's own entries as well.
  return block(
    `Hier liegen ${wessenDaten({ von, gemischt })}`,
    absatz(
      `Du bist als ${email} angemeldet. ${gemischt ? 'Bis du dich entscheidest,' : 'Bisher'} geht von diesem Gerät nichts in dein Konto, und aus deinem Konto kommt nichts hierher.`,
    ),
    knopfreihe(aktionsknopf('Abmelden und alles so lassen', 'knopf', abmelden)),
    !gemischt && [
      hilfe(
        'Soll das Gerät künftig deines sein, lösche zuerst die Daten darauf. Melde dich danach wieder an und hole deine mit „Jetzt abgleichen“.',
      ),
      knopfreihe(verweis('Daten auf diesem Gerät löschen', '#/einstellungen/loeschen')),
    ],
    hilfe(
      `${gemischt ? 'Willst du hier mit deinem Konto weitermachen' : 'Gehören beide Konten dir'}, kannst du alles zusammenlegen: Alles von diesem Gerät kommt in dein Konto, auch ${gemischt ? 'was nicht von dir ist' : 'Privates'}, und alles aus deinem Konto kommt hierher. Trennen lässt es sich danach nicht mehr.`,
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

/**
 * The phrase has to fit after "Hier liegen". The former owner may be unknown, which gives four
 * forms, from "die Daten von X" to "auch Daten eines anderen Kontos".
 */
export function wessenDaten({ von, gemischt }: FremdeDaten): string {
  if (gemischt) return `auch Daten ${von ? `von ${von}` : 'eines anderen Kontos'}`;
  return von ? `die Daten von ${von}` : 'Daten eines anderen Kontos';
}
