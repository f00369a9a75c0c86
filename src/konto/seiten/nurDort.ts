import { absatz, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { daten } from '../../kern/seiten/zustand.ts';

/**
 * Before the service deletes: what this device has not fetched from it may lie nowhere else. Comes after the
 * page, and is empty where all is here.
 */
export function nurDort(): HTMLElement {
  const platz = h('div', { class: 'nachgereicht' });
  Promise.all([daten().abgleichGeht(), daten().dateienUebersicht()]).then(
    ([geholt, { fehlenHier }]) => {
      const fehlt = geholt
        ? fehlenHier > 0 &&
          `Fotos, Scans und Dokumente, die nicht auf diesem Gerät sind: ${fehlenHier}.`
        : 'Dieses Gerät hat noch nicht geholt, was in deinem Konto liegt.';
      if (!fehlt) return;
      const folge = 'Was auf keinem anderen Gerät ist, ist danach für immer weg.';
      platz.replaceWith(warnkarte('gefahr', null, absatz(`${fehlt} ${folge}`)));
    },
    () => {},
  );
  return platz;
}
