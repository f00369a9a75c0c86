/*
 * Builds the text that shows a sail's state and hours, as a row in the cockpit and as a block on
 * the component's page. Both give back their element at once and change its text when the
 * logbook's figures arrive. A failed read is swallowed, so the first text simply stays.
 */
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import type { Komponentenstand } from '../../../komponenten/regeln/komponente.ts';
import type { Segelangebot } from '../../regeln/segeln/fragen.ts';
import * as Segeln from '../../regeln/segeln/index.ts';
import { cockpitZeile } from '../zeile.ts';

const TITEL = 'Zustand und Stunden';

/** A sail that only the older logbooks know gets its state once they have been read. */
export function segelCockpitZeile(
  fahrzeugId: string,
  { liste, stand }: Omit<Segelangebot, 'regel'>,
): HTMLElement {
  const wert = h('span', { text: Segeln.lageText(liste, stand) });
  // Not awaited, so that the row stands at once. With a known state nothing more is read.
  if (!Segeln.istBekannt(stand)) nachtragen().catch(() => {});
  return cockpitZeile('Segel', wert);

  // The order matters: the older extracts have to be fetched before the state is asked for again,
  // or the answer would rest on the same entries as before.
  async function nachtragen(): Promise<void> {
    await daten().auszuegeNachholen(fahrzeugId);
    const ids = liste.map(({ id }) => id);
    textSetzen(wert, Segeln.lageText(liste, await daten().segelLage(fahrzeugId, ids)));
  }
}

/** Only for a sail. The page of the component opens without waiting for all its years. */
export function segelKomponentenBlock({ komponente }: Komponentenstand): HTMLElement | null {
  if (!Segeln.istSegel(komponente)) return null;
  const zeile = absatz('…');
  // Until the answer comes, the paragraph holds only the dots.
  daten()
    .segelStand(komponente.fahrzeugId)
    .then((stand) => zeile.replaceChildren(segelStandZeile(stand[komponente.id])))
    .catch(() => {});
  return h(
    'section',
    { class: 'angaben', 'aria-label': TITEL },
    h('h2', { text: TITEL }),
    zeile,
    hilfe('Kommt aus den Einträgen „Segel setzen“, „Reffen“ und „Segel bergen“ im Logbuch.'),
  );
}

/**
 * Without a sail or a time of its last change, the "seit" part is left out. The hours run up to
 * now and are rounded to one decimal.
 */
export function segelStandZeile(segel?: Segeln.Segelzustand): string {
  const seit = segel?.seitMs
    ? ` seit ${Hilfen.zeitpunkt(new Date(segel.seitMs).toISOString())} Uhr`
    : '';
  const stunden = Hilfen.zahl(runden(Segeln.stundenBis(segel, jetztMs()), 1));
  return `${Segeln.zustandText(segel)}${seit} · ${stunden} Stunden gesamt`;
}
