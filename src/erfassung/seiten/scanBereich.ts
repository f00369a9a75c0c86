/*
 * Builds the block that starts a scan from another page and hands over what that page knows. The
 * kinds that fit the page become a choice, and the choice is remembered while the user looks
 * elsewhere. A press on the button replaces the running capture with a new one that carries the
 * page's details, and only then moves to the capture page.
 */
import { getroffeneWahl, wahlMerken } from '../../kern/seiten/ablauf/entwurf.ts';
import { block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { feldElement } from '../../kern/seiten/felder/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { hierWarten, wirdErwartet } from '../../kern/seiten/wegweiser.ts';
import { ARTEN } from '../regeln/erfassung/index.ts';
import type { Scanbereich } from '../regeln/scanbereich.ts';
import { sitzungOffen, vorgabeSetzen } from './sitzung.ts';

const ART = 'scan-art';
const UNBEKANNT = 'neu';
const OFFEN =
  'Unter „Dokument erfassen“ wartet noch ein Foto, das nicht gespeichert ist. Verwerfen und neu beginnen?';

/** Leads from a form or a page to a capture whose result belongs there. */
export const scanBereich: Scanbereich = (angaben) => {
  const { gehoertZu, artId = '', titel, knopfText, vorher } = angaben;
  // A kind or a page without a welt fits everywhere; the two are compared only when both name one.
  const arten = Object.entries(ARTEN).filter(
    ([, art]) =>
      art.gehoertZu === gehoertZu && (!art.welt || !angaben.welt || art.welt === angaben.welt),
  );
  const optionen = [
    ...arten.map(([id, { name }]) => ({ wert: id, label: name })),
    { wert: UNBEKANNT, label: 'Anderes Dokument (Drovalin lernt es)' },
  ];
  const [erste] = optionen;
  const vorgabe = (id?: string) => optionen.find(({ wert }) => wert === id);
  // What the user chose earlier wins over the page's own suggestion. An id that is not among the
  // options falls through to the next source, and at last to the first option.
  const gewaehlt = vorgabe(getroffeneWahl(ART)) ?? vorgabe(artId) ?? erste;
  const feld = { key: ART, label: 'Welches Dokument?', typ: 'auswahl', optionen } as const;
  const wahl = gehoertZu === 'kosten' ? null : feldElement(feld, gewaehlt?.wert);
  wahl?.querySelector('option[value=""]')?.remove();
  const auswahl = wahl?.querySelector('select');
  auswahl?.addEventListener('change', () => wahlMerken(ART, auswahl.value));
  return block(
    titel ?? 'Scan und von Hand vervollständigen',
    hilfe(
      angaben.hilfe ??
        'Du fotografierst das Dokument, Drovalin liest die Angaben und trägt sie dort ein, wo sie hingehören. Fehlendes ergänzt du von Hand.',
    ),
    wahl,
    knopfreihe(
      h('button', {
        type: 'button',
        class: 'knopf leise',
        text: knopfText ?? 'Dokument scannen',
        onclick: () => {
          // The question comes before vorher and vorgabeSetzen, because the latter drops the
          // photos of the running capture. A no leaves everything as it was.
          if (sitzungOffen() && !confirm(OFFEN)) return;
          vorher?.();
          const art = auswahl?.value ?? gewaehlt?.wert ?? '';
          vorgabeSetzen({
            gehoertZu,
            fahrzeugArt: angaben.fahrzeugArt ?? '',
            fahrzeugId: angaben.fahrzeugId ?? '',
            personId: angaben.personId ?? '',
            bezeichnung: angaben.bezeichnung ?? '',
            kostenGruppe: angaben.kostenGruppe ?? '',
            ...(art === UNBEKANNT ? { neu: true } : { artId: art }),
          });
          // What is captured may take the place of what another form waits for.
          if (wirdErwartet()) hierWarten();
          // The address has no „neu“ at its end: that ending clears a capture without photos, and
          // with it the details just set.
          location.hash = '#/erfassung';
        },
      }),
    ),
  );
};
