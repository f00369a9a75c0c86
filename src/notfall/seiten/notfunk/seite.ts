import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { beimVerlassen } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import {
  frischePosition,
  gpsFix,
  gpsHorchen,
  gpsStarten,
  gpsStatus,
} from '../../../kern/seiten/geraet/position.ts';
import { bildschirmHalten } from '../../../kern/seiten/geraet/wachhalten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
import type { Funkboot } from '../../daten/notfunk/notfunk.ts';
import { position } from '../../regeln/mob/grundlage.ts';
import * as Notfunk from '../../regeln/notfunk/index.ts';
import { gesendetTeile } from './gesendet.ts';
import { sprechzettelElement, telefonTeile, wahlreihe, wahltaste } from './sprechzettel.ts';
import { type Wahl, wahlHolen, wahlVerlassen } from './wahl.ts';

const TITEL = 'Notfunk';
const TAKT_MS = 5000;
/** Each answer of the service tells its time a little differently. */
const GLEICHE_ZEIT_MS = 2000;

/**
 * The call for help, to be read from the screen. It works without network, trip and position. Opened
 * under way it speaks of that trip, and leads back to it.
 */
export async function seiteNotfunk(reise?: string): Promise<void> {
  const boote = await daten().notfunkBoote(reise);
  const [erstes] = boote;
  if (!erstes) {
    const text = 'Der Notfunk braucht ein Boot. Lege zuerst ein Wasserfahrzeug an.';
    return seite(TITEL, [h('h1', { text: TITEL }), absatz(text)], unten(reise));
  }
  const wahl = wahlHolen(jetztMs());
  const unterwegs = boote.find(({ aktivitaetId }) => reise && aktivitaetId === reise);
  if (unterwegs && wahl.boot !== unterwegs.id) Object.assign(wahl, anBord(unterwegs.id));
  const inhalt = h('div', { class: 'notfunk' });
  const zettel = h('div');
  const stelle = h('p', { class: 'notfunk-position', role: 'status' });
  const status = h('p', { class: 'hilfe', role: 'status' });
  let letzte: Notfunk.Funkstelle = {};
  let versatz = 0;
  gpsStarten();
  gpsHorchen(positionNeu);
  positionNeu();
  zeichnen();
  // Without a position too the clock may be corrected.
  const takt = setInterval(positionNeu, TAKT_MS);
  seite(
    TITEL,
    [
      h('h1', { class: 'notfunk-titel', text: 'NOTFUNK' }),
      inhalt,
      hilfe('Drovalin setzt selbst keinen Notruf ab. Die Vorlage ersetzt kein Funkzeugnis.'),
    ],
    unten(reise),
  );
  bildschirmHalten();
  beimVerlassen(() => {
    clearInterval(takt);
    wahlVerlassen(jetztMs());
  });

  function boot(): Funkboot {
    return (
      boote.find(({ id }) => id === wahl.boot) ??
      boote.find(({ aktivitaetId, ueberholt }) => aktivitaetId && !ueberholt) ??
      boote.find(({ aktivitaetId }) => aktivitaetId) ??
      (erstes as Funkboot)
    );
  }

  function revier(): 'see' | 'binnen' {
    return wahl.revier ?? Notfunk.revierVorschlag(boot().werte);
  }

  /**
   * The instant goes with the position: an old place with the present time sends the help astray. A clock
   * that was set by hand does too, where the service has told a better one.
   */
  function angaben(): Notfunk.Funkangaben {
    const { art, werte, personen } = boot();
    const ms = letzte.ms ?? jetztMs();
    const text = (feld: string) => String(werte[feld] ?? '');
    return {
      stufe: wahl.stufe,
      vorfall: wahl.vorfall,
      eigenerText: wahl.eigen,
      revier: revier(),
      sprache: wahl.sprache,
      art,
      name: text('bezeichnung'),
      rufzeichen: text('rufzeichen'),
      mmsi: text('mmsi'),
      start: { ...letzte, ms: ms + versatz },
      personen: wahl.personen === null ? personen : Number(wahl.personen) || 0,
      stromkilometer: wahl.km.trim(),
      kanal: wahl.kanal.trim(),
    };
  }

  function positionNeu(): void {
    const bisher = ortstext(letzte) + versatz;
    const neue = frischePosition();
    // A failure of the watch comes here too, and makes an old fix no younger.
    if (neue && gpsFix) letzte = { ...neue, ms: gpsFix.zeitMs };
    const { dienstVersatz = 0 } = daten();
    if (Math.abs(dienstVersatz - versatz) > GLEICHE_ZEIT_MS) versatz = dienstVersatz;
    stelle.textContent = positionszeile(letzte);
    // Whoever reads aloud must not have the lines redrawn under his eyes.
    if (ortstext(letzte) + versatz !== bisher) zeilenNeu();
  }

  /** Under way that is every second: the button stays under the finger and the alphabet open. */
  function zeilenNeu(): void {
    const zeilen = zettel.querySelector('.notfunk-zeilen');
    zeilen?.replaceWith(Notfunk.zeilenElemente(h, Notfunk.sprechzettel(angaben())));
    for (const gesendet of zettel.querySelectorAll('button')) gesendet.disabled = false;
  }

  function zettelNeu(): void {
    const fertig = wahl.stufe && wahl.vorfall;
    zettel.replaceChildren(
      ...(fertig
        ? [
            sprechzettelElement(
              Notfunk.sprechzettel(angaben()),
              ...gesendetTeile(boot(), angaben, status),
            ),
          ]
        : []),
    );
  }

  function zeichnen(): void {
    zettelNeu();
    inhalt.replaceChildren(h('div', null, teile()));
  }

  function waehlen(aenderung: Partial<Wahl>): void {
    Object.assign(wahl, aenderung);
    status.textContent = '';
    zeichnen();
  }

  /** The script lies below the screen, and with it what is still to be typed for it. */
  function vorfallWaehlen(vorfall: string): void {
    waehlen({ vorfall });
    const ziel = vorfall === 'anderes' ? inhalt.querySelector('#notfunk-eigen') : zettel;
    ziel?.scrollIntoView({ block: vorfall === 'anderes' ? 'center' : 'start' });
  }

  function teile(): Kind[] {
    const { werte } = boot();
    const aufSee = revier() === 'see';
    const { stufe, vorfall, sprache } = wahl;
    return [
      // Whoever comes from the cockpit of an aircraft or a car must see that a boat is calling.
      (boote.length > 1 || (reise && !unterwegs)) &&
        wahlreihe(
          'Boot',
          boote.map(({ id, werte: { bezeichnung } }) =>
            wahltaste(String(bezeichnung ?? ''), id === boot().id, () => waehlen(anBord(id))),
          ),
        ),
      wahlreihe('Revier', [
        wahltaste('See', aufSee, () => waehlen({ revier: 'see' })),
        wahltaste('Binnen', !aufSee, () => waehlen({ revier: 'binnen' })),
      ]),
      wahlreihe(
        'Dringlichkeit',
        Notfunk.STUFEN.map(({ id, name, erklaerung }) =>
          wahltaste(
            [h('strong', { text: name }), h('span', { text: erklaerung })],
            id === stufe,
            () => waehlen(id === stufe ? {} : { stufe: id, vorfall: null }),
          ),
        ),
        'notfunk-stufen',
      ),
      stufe && [
        h('h2', { text: 'Was ist passiert?' }),
        wahlreihe(
          'Was ist passiert?',
          Notfunk.VORFAELLE[Notfunk.stufe(stufe).id].map(({ id, knopf }) =>
            wahltaste(knopf, id === vorfall, () => vorfallWaehlen(id)),
          ),
        ),
      ],
      stufe &&
        vorfall && [
          vorfall === 'anderes' && feld('eigen', 'Was ist passiert? (wird so vorgelesen)'),
          wahlreihe(
            'Sprache',
            Notfunk.SPRACHEN.map(({ id, name }) =>
              wahltaste(name, id === sprache, () => waehlen({ sprache: id })),
            ),
          ),
          stelle,
          !aufSee && feld('km', 'Stromkilometer (steht am Ufer)', 'decimal'),
          aufSee && stufe === 'securite' && feld('kanal', 'Arbeitskanal', 'numeric'),
          stufe === 'mayday' && feld('personen', 'Personen an Bord', 'numeric'),
        ],
      zettel,
      (!werte['rufzeichen'] || (aufSee && !werte['mmsi'])) &&
        hilfe(
          'Rufzeichen und MMSI trägst du beim Boot unter den Fahrzeugdaten ein, dann stehen sie hier.',
        ),
      aufSee && telefonTeile(),
    ];
  }

  /** Typing redraws the lines alone, so the cursor stays. */
  function feld(
    name: 'eigen' | 'km' | 'kanal' | 'personen',
    beschriftung: string,
    inputmode?: string,
  ): HTMLElement {
    const vorgabe = name === 'personen' ? String(boot().personen || '') : '';
    const { eingabe, feld } = kontoFeld(
      `notfunk-${name}`,
      beschriftung,
      'text',
      wahl[name] ?? vorgabe,
      inputmode ? { inputmode } : {},
    );
    eingabe.addEventListener('input', () => {
      wahl[name] = eingabe.value;
      zettelNeu();
    });
    return feld;
  }
}

function positionszeile(stelle: Notfunk.Funkstelle): string {
  if (stelle.ms) return `Position: ${ortstext(stelle)}`;
  return gpsStatus === 'verweigert' || gpsStatus === 'fehlt'
    ? 'Keine Position: GPS ist nicht erlaubt oder nicht vorhanden. Lies sie vom Plotter ab.'
    : 'Position wird gesucht …';
}

/** Another boat has another crew, and may be elsewhere. */
function anBord(boot: string): Partial<Wahl> {
  return { boot, revier: null, personen: null };
}

function ortstext(stelle: Notfunk.Funkstelle): string {
  const ungenau = Notfunk.ungenauigkeit(stelle);
  return position(stelle, true) + (ungenau ? ` (±${ungenau})` : '');
}

function unten(reise?: string): HTMLElement {
  return leiste(verweis('Zurück', reise ? aktivitaetAdresse(reise) : '#/auswahl'));
}
