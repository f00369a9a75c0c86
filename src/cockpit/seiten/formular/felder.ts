/*
 * Puts together the input fields for one mode of the form, in the order in which they are shown.
 * The chosen kind and the vehicle's place decide which fields appear and what their help says;
 * nothing is read or saved here. The help below the place name can also be had alone, so that an
 * open form can write it again.
 */
import type { Feld, Wahl } from '../../../kern/regeln/feld.ts';
import type { FrischePosition } from '../../../kern/seiten/geraet/position.ts';
import type { Ortsvorschlag } from '../../../logbuch/daten/ortsnamen.ts';
import { entfernungText, positionText } from '../../../logbuch/regeln/logbuch/index.ts';
import { auswirkungFeld, istStoerungGewaehlt } from '../../../logbuch/seiten/ereignis/felder.ts';

export type Modus = 'ereignis' | 'notiz' | 'foto';

/** Where the vehicle is, and the name that is known for it. */
export interface Standort {
  readonly position: FrischePosition | null;
  readonly vorschlag: Ortsvorschlag | null;
}

/** More kinds than these are a list. */
const MAX_KNOEPFE = 8;

const FOTO: Feld = { key: 'datei', label: 'Foto', typ: 'datei', accept: 'image/*', kamera: true };
const TEXT: Feld = { key: 'text', label: 'Text (freiwillig)', typ: 'text' };
const ZEIT: Feld = {
  key: 'zeit',
  label: 'Uhrzeit (leer = jetzt)',
  typ: 'zeit',
  hilfe: 'Nur ausfüllen, wenn es früher war.',
};

export function felder(
  modus: Modus,
  arten: readonly Wahl[],
  artId: unknown,
  hier: Standort,
  arthilfe = '',
): Feld[] {
  const ort = ortsnameFeld(hier);
  if (modus === 'foto') return [FOTO, TEXT, ort];
  if (modus === 'notiz') return [{ ...TEXT, label: 'Notiz' }, ZEIT, ort];
  // Depends on the kind chosen at the moment, so the list has to be built again when `artId`
  // changes.
  const auswirkung = istStoerungGewaehlt(arten, artId) ? [auswirkungFeld()] : [];
  return [{ ...artFeld(arten), hilfe: arthilfe }, ...auswirkung, TEXT, ZEIT, ort];
}

function artFeld(optionen: readonly Wahl[]): Feld {
  const feld: Feld = { key: 'artId', label: 'Was ist passiert?', typ: 'auswahl', optionen };
  // With 8 kinds the field still gets `darstellung: 'wahl'`, with 9 it stays a plain selection.
  return optionen.length > MAX_KNOEPFE ? feld : { ...feld, darstellung: 'wahl' };
}

function ortsnameFeld(hier: Standort): Feld {
  return { key: 'ortName', label: 'Ortsname (freiwillig)', typ: 'text', hilfe: ortshilfe(hier) };
}

export function ortshilfe({ position, vorschlag }: Standort): string {
  const bekannt = vorschlag
    ? `Die App kennt diesen Ort (${entfernungText(vorschlag.abstand)} entfernt) und schlägt den Namen vor. `
    : '';
  // The known place is mentioned only together with a position: without one, `bekannt` is dropped
  // even where there is a proposal.
  const wo = position
    ? `Position per GPS: ${positionText(position.breite, position.laenge)}. ${bekannt}`
    : 'Gerade keine GPS-Position, der Eintrag wird ohne Position gespeichert. Du kannst sie später unter „Angaben ändern“ von Hand eintragen. ';
  return `${wo}Ein Name, den du hier eingibst oder bestätigst, merkt sich die App für diese Gegend. Bei früherer Uhrzeit gilt keine GPS-Position.`;
}
