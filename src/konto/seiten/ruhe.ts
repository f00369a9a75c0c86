import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Ruhegrund } from '../daten/automatik.ts';
import { TEXT_RUHE } from '../regeln/texte.ts';

/** On the account page, which has all that it takes to go on. Whose the data is, it asks further down. */
export function ruheKarte(ruhe: Ruhegrund | null): Kind {
  if (ruhe === 'fremd') return null;
  const grund = ruhe === 'erstesWort' ? 'wort' : ruhe;
  const zumFeld = () => document.getElementById('ko-wort')?.focus();
  return (
    grund &&
    warnkarte(
      'warnung',
      null,
      absatz(TEXT_RUHE[grund]),
      knopfreihe(
        grund === 'wort' &&
          h('button', { type: 'button', class: 'knopf', text: 'Eingeben', onclick: zumFeld }),
      ),
    )
  );
}

/** In the main menu, for what its user can't know. A keyword may be missing on purpose. */
export function ruheHinweis(grund: Ruhegrund | null): Kind {
  if (!grund || grund === 'wort') return null;
  const text = TEXT_RUHE[grund === 'erstesWort' ? 'erster' : grund];
  const verzichten = async () => {
    await daten().kontoVerzichten();
    await zeige();
  };
  return warnkarte(
    'warnung',
    null,
    absatz(text),
    knopfreihe(
      verweis('Zum Konto', '#/konto', 'knopf'),
      grund === 'anmeldung' && aktionsknopf('Ohne Konto weiter', 'knopf leise', verzichten),
    ),
  );
}
