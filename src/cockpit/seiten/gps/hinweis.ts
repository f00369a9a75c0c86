/** What the cockpit says of its recording: that it runs, and on what, or which button begins it. */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { AUFZEICHNUNG } from '../../../kern/regeln/programm/texte.ts';
import * as Bildschirm from '../../../kern/seiten/geraet/bildschirm.ts';
import { gpsFix } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import { gpsFrisch, heisst } from '../../../logbuch/regeln/logbuch/index.ts';
import type { Cockpitdaten } from '../laden.ts';
import { liveZeichnen } from '../live/zeichnen.ts';
import { cockpitZeile } from '../zeile.ts';
import { abfahrtAnderswo, anBordUmschalten, istAnBord } from './anBord.ts';

/** About 2 knots: faster than a boat swings at its anchor, and than a receiver that stands. */
const FAEHRT_AB_MS = 1;

export function aufzeichnungHinweis({ zeichnetAuf }: Cockpitdaten): Kind {
  if (!zeichnetAuf) return null;
  const zeile = h('p', { class: 'aufzeichnung', role: 'note' });
  liveZeichnen(() => textSetzen(zeile, hinweistext()));
  return zeile;
}

function hinweistext(): string {
  if (!istAnBord()) return '';
  if (daten().geraetVoll()) return AUFZEICHNUNG.voll;
  if (Huelle.istHuelle()) return AUFZEICHNUNG.huelle.cockpit;
  return `${AUFZEICHNUNG.cockpit} ${bildschirmText()}`.trim();
}

/** Stands where the eye is until the trip is under way, and can't be overlooked once it moves. */
export function aufbruchZeile(c: Cockpitdaten): Kind {
  const aufbruch = c.zeichnetAuf ? null : aufbruchKnopf(c);
  if (!aufbruch) return null;
  const zeile = cockpitZeile(
    'Aufzeichnung',
    `beginnt mit „${aufbruch.name}“`,
    `Seite „${aufbruch.seite}“`,
    'aufbruch',
  );
  const wort = zeile.querySelector('span');
  liveZeichnen(() => {
    const faehrt = (gpsFrisch(gpsFix, jetztMs())?.geschwindigkeit ?? 0) >= FAEHRT_AB_MS;
    zeile.classList.toggle('faehrt', faehrt);
    if (wort) textSetzen(wort, faehrt ? 'Noch keine Aufzeichnung! Sie' : 'Aufzeichnung');
  });
  return zeile;
}

/** Where another device has said that the vehicle has set off, the user can say whether this one goes along. */
export function anBordZeile({ zeichnetAuf }: Cockpitdaten): Kind {
  if (!zeichnetAuf || !abfahrtAnderswo()) return null;
  const wert = h('span');
  const zeile = cockpitZeile('Aufzeichnung', wert, null, 'aufbruch an-bord');
  const knopf = h('button', { type: 'button', class: 'taste leise', onclick: anBordUmschalten });
  zeile.append(' ', knopf);
  liveZeichnen(() => {
    const anBord = istAnBord();
    textSetzen(wert, anBordText(anBord));
    textSetzen(knopf, anBord ? 'Bin nicht an Bord' : 'Ich bin an Bord');
  });
  return zeile;
}

function anBordText(anBord: boolean | null): string {
  if (anBord) return 'läuft';
  return anBord === null ? 'noch nicht' : 'hier nicht';
}

/** Promised is only what holds. */
function bildschirmText(): string {
  const status = Bildschirm.status();
  if (status === 'wach') return AUFZEICHNUNG.wachhalten;
  return status === 'wartet' ? '' : AUFZEICHNUNG.ohneWachhalten;
}

function aufbruchKnopf({ status, sk, ablaufArten }: Cockpitdaten) {
  const arten = (status?.regeln ?? []).filter(
    ({ name, regel }) => regel?.danach === 'in-fahrt' && status?.pruefe(name).erlaubt,
  );
  const auf = (knoepfe: readonly { readonly name: string }[], seite: string) => {
    const art = arten.find(({ name }) => knoepfe.some((knopf) => heisst(knopf.name, name)));
    return art && { name: art.name, seite };
  };
  return auf(sk.knoepfe, 'Knöpfe') ?? auf(ablaufArten, 'Mehr') ?? auf(arten, 'Knöpfe');
}
