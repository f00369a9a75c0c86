/*
 * Shows the requirements of one vehicle as a block of rows, with a button that leads to the form
 * for a new one. Each row leads to the form that changes its requirement.
 */
import { verantwortlichenNameNach } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Welt } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { fahrzeugAdresse } from '../../../fahrzeuge/seiten/krumen.ts';
import { block, chip, eintraege, hilfe, knopfreihe, zeile } from '../../../kern/seiten/bloecke.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { type Anforderungsstand, gilt } from '../../regeln/anforderung.ts';

/**
 * The hint takes the place of the rows when `eintraege` yields null or undefined; the button to
 * add a requirement stays in either case.
 */
export function anforderungenBereich(
  liste: readonly Anforderungsstand[],
  fahrzeugId: string,
  welt: Welt | null,
): HTMLElement {
  return block(
    `Anforderungen ${verantwortlichenNameNach('an', welt)} und Stellvertreter`,
    eintraege(liste.map(anforderungZeile)) ??
      hilfe(
        'Noch keine Anforderung. Lege fest, welche Nachweise nötig sind, damit die App bei der Planung prüfen kann.',
      ),
    knopfreihe(verweis('Anforderung hinzufügen', fahrzeugAdresse(fahrzeugId, 'anforderung/neu'))),
  );
}

/**
 * A requirement that is switched off stays in the list and is marked with a chip, so that it can
 * still be opened and switched on again.
 */
function anforderungZeile(stand: Anforderungsstand): HTMLElement {
  return zeile({
    href: `#/anforderung/${enc(stand.objekt.id)}/aendern`,
    titel: nameVon(stand),
    angaben: [`Genügt: ${stand.artNamen.join(' oder ')}`],
    rechts: !gilt(stand) && chip('abgeschaltet'),
  });
}
