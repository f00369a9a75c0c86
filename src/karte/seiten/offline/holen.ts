/*
 * Builds the part of the offline page where a level of detail is chosen and a fetch is started or
 * stopped. The points of the activity are turned into one plan per level up front, so a level that
 * cannot be fetched is shown disabled with its reason. The caller gets the content together with
 * `stand` and has to call that with the running fetch or null on every change, because the buttons
 * do not react to their own clicks.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import {
  block,
  hilfe,
  knopfreihe,
  vorweg,
  warnkarte,
  warnzeile,
} from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import * as Karte from '../../regeln/karte/index.ts';
import { kartenpunkte } from '../../regeln/kartenablage.ts';
import type { Kartendaten } from '../../regeln/kartendaten.ts';
import { abrufAbbrechen, abrufStarten, type LaufenderAbruf } from './abruf.ts';

type Plan = Karte.Kachelplan | Karte.KeinPlan;

/** The choice of a level and the buttons of a fetch; `stand` shows how far the running one is. */
export function holenBlock(kd: Kartendaten) {
  const { quelle, punkte } = kartenpunkte(kd);
  const stufen = Karte.STUFEN.map(({ wert, label }) => ({
    label,
    plan: Karte.planung(punkte, wert),
  }));
  const moegliche = stufen.flatMap(({ plan }) => (plan.ok ? [plan] : []));
  // Preselects the middle level if it has a plan, otherwise the last level that has one. If none
  // has, this stays undefined and no buttons are shown.
  let gewaehlt = moegliche.find(({ stufe }) => stufe === 'mittel') ?? moegliche.at(-1);

  const wahl = stufen.map(({ label, plan }) =>
    stufenzeile(label, plan, plan === gewaehlt, () => {
      if (plan.ok) gewaehlt = plan;
    }),
  );
  const holen = knopf('Karte jetzt holen', 'knopf', () => {
    if (gewaehlt) abrufStarten(kd.aktivitaet, gewaehlt);
  });
  const abbrechen = knopf('Abbrechen', 'knopf leise', abrufAbbrechen);
  const status = h('p', { class: 'karte-status', role: 'status' });

  function stand(abruf: LaufenderAbruf | null): void {
    holen.disabled = abruf !== null;
    abbrechen.hidden = abruf === null;
    // The running fetch may belong to another activity. Its name then comes first in the text,
    // because the stop button here ends that fetch too.
    const fremder = abruf && abruf.aktivitaet.id !== kd.aktivitaet.id;
    const wessen = fremder ? `Gerade wird die Karte für „${abruf.aktivitaet.name}“ geholt. ` : '';
    status.textContent = `${wessen}${abruf?.status ?? ''}`;
  }

  // Shows only the reason of the first level. `stand` is returned here as well, so the caller
  // needs no special case; it then writes to elements that are not on the page.
  if (!gewaehlt) return { inhalt: nichtsZuHolen(kd, stufen[0]?.plan), stand };
  const inhalt = block(
    'Karte holen',
    hilfe(
      quelle === 'route'
        ? `Grundlage ist die Route „${kd.route?.name}“.`
        : 'Es gibt keine Route, Grundlage sind Start, Ziel und Zwischenziele mit Position.',
    ),
    h(
      'div',
      { class: 'karte-stufen', role: 'radiogroup', 'aria-label': 'Genauigkeit der Karte' },
      wahl,
    ),
    !navigator.onLine &&
      warnkarte(
        'warnung',
        null,
        'Dieses Gerät meldet gerade kein Netz. Zum Holen braucht es Netz.',
      ),
    vorweg(knopfreihe(holen, abbrechen)),
    status,
  );
  return { inhalt, stand };
}

function stufenzeile(label: string, plan: Plan, checked: boolean, onchange: () => void) {
  const umfang = plan.ok
    ? `${plan.anzahl} Kacheln, etwa ${Karte.groesseText(plan.bytes)}`
    : plan.grund;
  return h(
    'label',
    { class: 'wahl-zeile' },
    h('input', { type: 'radio', name: 'stufe', checked, disabled: !plan.ok, onchange }),
    h('span', null, label, ' ', h('small', { class: 'hilfe', text: `– ${umfang}` })),
  );
}

function nichtsZuHolen({ aktivitaet, route }: Kartendaten, grob: Plan | undefined): Kind {
  // The general sentence covers a missing first level.
  const text = grob?.ok === false ? grob.grund : 'Es kann keine Karte geholt werden.';
  return [
    warnzeile('warnung', text),
    !route &&
      knopfreihe(verweis('Route einlesen', aktivitaetAdresse(aktivitaet.id, 'route'), 'knopf')),
  ];
}

function knopf(text: string, klasse: string, onclick: () => void): HTMLButtonElement {
  return h('button', { type: 'button', class: klasse, text, onclick });
}
