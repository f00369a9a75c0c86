/*
 * Draws the page on which a user gives or withdraws consent to online checks. The settings are
 * loaded once and feed every part: the way back, the optional block for the direct connection, the
 * decision and the log. The two buttons call the data layer and carry their own message for
 * success; the decision shows one of them, depending on whether consent stands.
 */
import { absatz, block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../kern/seiten/krumen.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { mitStatus } from '../../werkstatt/seiten/bausteine.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import { ZUSTIMMUNG_TEXT } from '../regeln/reisecheck/index.ts';
import type { Zustimmung } from '../regeln/saetze.ts';
import { direktBlock } from './direktverbindung.ts';
import { achtung } from './ergebnis.ts';
import { rcZeit } from './rcZeit.ts';

const GEZEIGTE_EINTRAEGE = 6;

/** The consent to online checks; with `mitFeldern` also the direct road of developers. */
export async function seiteReisecheckDienst(mitFeldern = false): Promise<void> {
  const einstellung = await daten().reisecheckEinstellung();
  // Goes back to the developer page only for someone who came with the fields and has not
  // consented, and to the travel check in all other cases.
  const zurueck = mitFeldern && !einstellung.zugestimmt ? '#/entwickler' : '#/reisecheck';
  seite(
    'Reisecheck: Zustimmung',
    [
      krumen([...KR_FUNKTIONEN, ['Reisecheck', '#/reisecheck'], ['Zustimmung']]),
      h('h1', { text: 'Zustimmung für Online-Checks' }),
      (mitFeldern || einstellung.entwickler) && direktBlock(einstellung),
      block('Zustimmung', absatz(ZUSTIMMUNG_TEXT), entscheidung(einstellung)),
      einstellung.protokoll.length > 0 && protokollBlock(einstellung.protokoll),
    ],
    leiste(verweis('Zurück', zurueck) ?? verweis('Zurück', '#/reisecheck')),
  );
}

/**
 * Consent is asked before `bereit`, so whoever has consented can withdraw it even while the
 * account is not ready.
 */
function entscheidung({ zugestimmt, zugestimmtAm, zustimmungAlt, bereit }: Checkeinstellung): Kind {
  if (zugestimmt) {
    const widerrufen = meldeknopf('Zustimmung widerrufen', 'knopf leise', {
      tun: () => daten().reisecheckWiderrufen(),
      meldung: () => 'Die Zustimmung ist widerrufen. Es gehen keine Angaben mehr hinaus.',
    });
    return [absatz(`Du hast am ${rcZeit(zugestimmtAm)} zugestimmt.`), knopfreihe(widerrufen)];
  }
  const zustimmen = meldeknopf('Ich stimme zu', 'knopf leise', {
    tun: () => daten().reisecheckZustimmen(),
    meldung: () => 'Danke, die Zustimmung ist festgehalten.',
  });
  // The button stays visible but locked until the account is ready, and the help below it says
  // what to do first.
  zustimmen.disabled = !bereit;
  return [
    zustimmungAlt &&
      achtung('Der Text hat sich geändert. Bitte lies ihn noch einmal und stimme neu zu.'),
    knopfreihe(zustimmen),
    !bereit &&
      hilfe(
        'Zuerst ',
        verweis('im Konto anmelden', '#/konto', '') ?? 'im Konto anmelden',
        ', dann kannst du zustimmen.',
      ),
  ];
}

function protokollBlock(protokoll: readonly Zustimmung[]): HTMLElement {
  // Takes the end of the log and turns it round, so the entries must come in with the oldest
  // first. Of eight entries, numbers 8 down to 3 are shown. `slice` makes a copy, so `reverse`
  // leaves the settings' own list as it was.
  const zeilen = protokoll
    .slice(-GEZEIGTE_EINTRAEGE)
    .reverse()
    .map(({ am, aktion, grund }) => {
      const text = `${rcZeit(am)}: ${aktion}${grund ? ` (${grund})` : ''}`;
      const zeile = h('li', { class: 'statuszeile', text });
      return mitStatus(zeile, aktion === 'zugestimmt' ? 'ok' : 'bald');
    });
  const bereich = block('Protokoll', h('ul', { class: 'checkliste' }, zeilen));
  bereich.ariaLabel = 'Protokoll der Zustimmungen';
  return bereich;
}
