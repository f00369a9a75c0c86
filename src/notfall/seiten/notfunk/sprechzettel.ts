import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { klappe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { frischePosition } from '../../../kern/seiten/geraet/position.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import { uhr } from '../../regeln/mob/grundlage.ts';
import * as Notfunk from '../../regeln/notfunk/index.ts';

/** The script of a call, and the button that keeps that it went out. */
export function sprechzettelTeile(bootId: string, angaben: () => Notfunk.Funkangaben): HTMLElement {
  const zettel = Notfunk.sprechzettel(angaben());
  const status = h('p', { class: 'hilfe', role: 'status' });
  const knopf = aktionsknopf('Gesendet – ins Logbuch', 'knopf breit', async () => {
    const ms = jetztMs();
    const text = Notfunk.logbuchText(angaben(), ms);
    try {
      const { logbuch } = await daten().notfunkMerken(bootId, text, frischePosition(), ms);
      const wo = logbuch ? 'Im Logbuch' : 'Beim Boot';
      status.textContent = `${wo} gespeichert: ${uhr(ms)} Uhr.`;
      knopf.disabled = true;
    } catch {
      status.textContent = `Das konnte nicht gespeichert werden. Notiere die Uhrzeit: ${uhr(ms)}`;
    }
  });
  return h(
    'section',
    { 'aria-label': zettel.titel },
    h('h2', { text: zettel.titel }),
    h(
      'ol',
      { class: 'notfunk-schritte' },
      zettel.schritte.map((text) => h('li', { text })),
    ),
    zettel.hinweise.map((text) => warnzeile('warnung', text)),
    Notfunk.zeilenElemente(h, zettel),
    h(
      'dl',
      { class: 'notfunk-buchstabiert' },
      zettel.buchstabiert.map(([name, buchstaben]) => [
        h('dt', { text: name }),
        h('dd', { text: buchstaben }),
      ]),
    ),
    klappe(
      'Buchstabiertafel',
      h(
        'ul',
        { class: 'notfunk-tafel' },
        zettel.tafel.map((text) => h('li', { text })),
      ),
    ),
    knopf,
    status,
  );
}
