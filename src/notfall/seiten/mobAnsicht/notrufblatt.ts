import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Mob from '../../regeln/mob/index.ts';
import * as Notfunk from '../../regeln/notfunk/index.ts';
import {
  type Notrufwahl,
  notrufAngaben,
  sprechzettelElement,
  telefonTeile,
} from '../notfunk/sprechzettel.ts';

/** The script beside the search, from the instant and the place of the press. */
export async function notrufTeile(
  ereignisId: string,
  wahl: Notrufwahl,
  { neu, abgesetzt }: { neu: () => void; abgesetzt: (() => Promise<void>) | null },
): Promise<Kind[]> {
  const fall = await daten().mobFall(ereignisId);
  const fahrzeugId = fall?.aktivitaet?.fahrzeug.id;
  const boot = fahrzeugId ? await daten().fahrzeugLaden(fahrzeugId) : null;
  const werte = boot?.aktuell.werte ?? {};
  const text = (feld: string) => String(werte[feld] ?? '');
  wahl.revier ??= Notfunk.revierVorschlag(werte);
  const { revier, sprache } = wahl;
  const start = fall?.start;
  const angaben = () => ({
    revier,
    sprache,
    art: boot?.fahrzeug.art ?? '',
    name: text('bezeichnung'),
    rufzeichen: text('rufzeichen'),
    mmsi: text('mmsi'),
    start,
    personen: fall?.crew.length ?? 0,
    stromkilometer: wahl.km.trim(),
  });
  const zettel = h('div', null, sprechzettelElement(Mob.notruf(angaben())));
  const vermerkt = Mob.angaben(fall?.werte ?? {})['notruf'] === 'ja';
  return [
    notrufAngaben(wahl, start, neu),
    start?.ms && absatz('Zeit: ', h('strong', { text: Mob.zeitpunkt(start.ms) })),
    revier === 'binnen' && kilometer(),
    zettel,
    abgesetzt &&
      aktionsknopf(
        vermerkt ? 'Notruf ist als abgesetzt vermerkt' : 'Notruf abgesetzt',
        'taste notfall',
        abgesetzt,
      ),
    (!text('rufzeichen') || (revier === 'see' && !text('mmsi'))) &&
      hilfe(
        'Rufzeichen und MMSI trägst du beim Boot unter den Fahrzeugdaten ein, dann stehen sie hier.',
      ),
    revier === 'see' && telefonTeile(),
    hilfe('Drovalin setzt selbst keinen Notruf ab. Die Vorlage ersetzt kein Funkzeugnis.'),
  ];

  function kilometer(): HTMLElement {
    const { eingabe, feld } = kontoFeld('mob-km', 'Stromkilometer', 'text', wahl.km, {
      inputmode: 'decimal',
    });
    eingabe.addEventListener('input', () => {
      wahl.km = eingabe.value;
      zettel.replaceChildren(sprechzettelElement(Mob.notruf(angaben())));
    });
    return feld;
  }
}
