/*
 * Draws the supply overview of a vehicle from a Kette that has already been worked out; nothing is
 * loaded here. versorgungBlock turns the lists of the chain into cards, abschnitt puts a heading
 * over each group of cards, and karte is the frame that the cards share.
 */
import { absatz, block, eintraege, hilfe, klappe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import * as Tanken from '../regeln/tanken/index.ts';
import type { Glied, Kette, Kettentank, Umwandelbar } from '../regeln/versorgung/index.ts';
import { neuAdresse } from './krumen.ts';
import { fuellstandText, inhaltText, namensfolge, namensverweis } from './namen.ts';
import { tankKnopf, wassertankKnoepfe } from './tankknoepfe.ts';
import { verbrauchEinheitAnzeige } from './verbrauch.ts';

/** What the vehicle supplies from where. */
export function versorgungBlock(k: Kette, fahrzeugId: string, aenderbar: boolean): HTMLElement {
  // leer alone does not bring up the starting hint. If the chain is leer but one main component is
  // still unanswered, the sum is 1 and the block shows that question instead.
  const nichts = k.leer && k.umwandelbar.length + k.offen.length + k.wasserOffen.length === 0;
  // Without aenderbar the water tank section goes as a whole, since its cards hold nothing but
  // buttons. The tank suggestions stay as cards without their button.
  return block(
    'Verbrauch und Versorgung',
    nichts &&
      hilfe(
        'Noch nichts eingetragen. Lege einen Tank an und gib bei Motor, Heizung und anderen Verbrauchern an, was sie verbrauchen und woher es kommt. Dann siehst du hier, was woher versorgt wird.',
      ),
    abschnitt('Tanks', k.tanks.map(tank)),
    abschnitt('Verbraucher ohne Quelle', k.ohneQuelle.map(ohneQuelle)),
    k.strom.length > 0 &&
      absatz(
        'Verbrauchen Strom: ',
        namensfolge(k.strom),
        ' – die Quelle für Strom (Batterie, Laden) kommt in einer späteren Stufe.',
      ),
    k.offen.length > 0 && unbeantwortet(k.offen),
    aenderbar &&
      abschnitt(
        'Wassertank zum Auffüllen oder Entleeren',
        k.wasserOffen.map((glied) => karte(glied, wassertankKnoepfe(glied))),
        'Damit der Tank bei „Ver- und Entsorgung“ erscheint, tippe an, was hineinkommt.',
      ),
    abschnitt(
      'Sieht nach einem Tank aus',
      k.umwandelbar.map((glied) => karte(glied, aehnlich(glied), aenderbar && tankKnopf(glied))),
      'Diese Komponenten haben das Merkmal „Tankinhalt“, sind aber noch kein Tank. Du entscheidest, ob sie einer sind. Nichts wird von selbst umgestellt.',
    ),
    aenderbar && knopfreihe(verweis('Tank hinzufügen', `${neuAdresse(fahrzeugId)}?art=tank`)),
  );
}

function tank(t: Kettentank): HTMLElement {
  // Either text may come out empty. Such a line becomes null below, so that no empty hint is
  // drawn.
  const gerechnet = [
    Tanken.verbrauchKurz(t.verbrauch, verbrauchEinheitAnzeige),
    Tanken.reichweiteZeilen(t.reichweite).join(' '),
  ];
  return karte(
    t,
    hilfe(inhaltText(t.stoff, t.inhalt) || 'Inhalt noch nicht angegeben'),
    absatz(fuellstandText(t)),
    gerechnet.map((text) => (text ? hilfe(text) : null)),
    t.verbraucher.length > 0
      ? absatz(
          'versorgt: ',
          namensfolge(t.verbraucher, ({ stoff }) => stoff),
        )
      : hilfe('Noch kein Verbraucher bezieht von hier.'),
  );
}

function ohneQuelle(v: Kette['ohneQuelle'][number]): HTMLElement {
  const grund =
    v.grund === 'inaktiv'
      ? 'der gewählte Tank ist ausgeblendet oder ausgebaut'
      : 'noch kein Tank gewählt';
  // An empty stoff also drops the colon, and the reason then stands alone.
  return karte(v, hilfe(v.stoff && `${v.stoff}: `, grund));
}

function unbeantwortet(offen: readonly Glied[]): HTMLElement {
  return klappe(
    `Noch nicht beantwortet (${offen.length})`,
    hilfe(
      'Bei diesen Hauptkomponenten ist die Frage „Ist es ein Verbraucher?“ noch offen. Tippe eine an und wähle „Angaben ändern“.',
    ),
    absatz(namensfolge(offen)),
  );
}

/**
 * The parent is named only when the component is a part and ueber has a text.
 */
function aehnlich({ inhalt, istTeil, ueber }: Umwandelbar): HTMLElement {
  return hilfe(`Tankinhalt ${inhalt}`, istTeil && ueber && `, Teil von ${ueber}`);
}

/**
 * Gives false for an empty list, so a heading and its explanation never stand without cards.
 */
function abschnitt(titel: string, karten: readonly HTMLElement[], erklaerung?: string): Kind {
  return (
    karten.length > 0 && [
      h('h3', { text: titel }),
      erklaerung && hilfe(erklaerung),
      eintraege(karten),
    ]
  );
}

function karte(glied: Glied, ...inhalt: Kind[]): HTMLElement {
  return h('div', { class: 'eintrag glied' }, h('strong', null, namensverweis(glied)), inhalt);
}
