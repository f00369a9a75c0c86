/*
 * Shows the suggested proof kinds by group and turns them into kinds of the user's own. The page
 * loads the existing kinds, maps the suggestion behind them to the kind it became, and passes that
 * map down through gruppe to the single entries, which then offer either a link or a button. A tap
 * on a button creates the kinds through daten() and draws the page again, so that the map is
 * rebuilt from what is stored.
 */
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  type Chipzustand,
  chip,
  hilfe,
  klappe,
  knopfreihe,
  listenklasse,
} from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { abbrechen, verweis } from '../../../kern/seiten/verweis.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { mitPapierstelle } from '../../regeln/nachweise.ts';
import {
  alle,
  PRUEFSTATUS,
  type Pruefstatus,
  type Vorschlag,
} from '../../regeln/nachweisVorschlaege/index.ts';
import { ARTEN_GRUPPEN, artAdresse, geprueftAmText, quelle, WEG_ARTEN } from './bausteine.ts';

/**
 * The Record type demands an entry for each Pruefstatus: a new status does not pass the type check
 * until it has a chip state here.
 */
export const PRUEF_KLASSE: Record<Pruefstatus, Chipzustand> = {
  geprueft: 'gut',
  teilweise: 'warnung',
  offen: 'neutral',
};

/** The identifier of the kind that each suggestion has become. */
type Uebernommene = ReadonlyMap<unknown, string>;

export async function seiteVorschlaege(): Promise<void> {
  const arten = await daten().nachweisartenListe();
  // Looks up from suggestion to kind. Kinds that carry no vorschlagId share the key undefined,
  // which matches no suggestion. Should two kinds name the same suggestion, the later one in the
  // list wins and is the one linked.
  const uebernommene = new Map(
    arten.map(({ objekt, aktuell }) => [aktuell.werte['vorschlagId'], objekt.id]),
  );
  seite(
    'Vorschläge',
    [
      krumen([...WEG_ARTEN, ['Vorschläge']]),
      h('h1', { text: 'Vorschläge' }),
      absatz(
        'Vorschläge für Deutschland und die EU. Du übernimmst, was du brauchst. Danach gehört die Art dir und lässt sich ändern. Jeder Vorschlag nennt seine Quelle und wie weit er geprüft ist.',
      ),
      ARTEN_GRUPPEN.map(({ gehoertZu, titel }) =>
        gruppe(
          titel,
          alle().filter((vorschlag) => vorschlag.gehoertZu === gehoertZu),
          uebernommene,
        ),
      ),
    ],
    leiste(abbrechen('#/nachweisarten', 'Zurück')),
  );
}

function gruppe(titel: string, vorschlaege: Vorschlag[], uebernommene: Uebernommene): HTMLElement {
  // Only the button for the whole group works on the open suggestions; the list below keeps the
  // taken ones too. With nine suggestions and one taken it reads „Alle 8 übernehmen“. With a
  // single open one it is left out, because that entry's own button does the same.
  const offene = vorschlaege.filter(({ id }) => !uebernommene.has(id));
  return block(
    titel,
    offene.length > 1 && knopfreihe(uebernehmenKnopf(`Alle ${offene.length} übernehmen`, offene)),
    h(
      'div',
      { class: listenklasse('vorschlaege', vorschlaege.length) },
      vorschlaege.map((vorschlag) => eintrag(vorschlag, uebernommene.get(vorschlag.id))),
    ),
  );
}

function eintrag(vorschlag: Vorschlag, artId: string | undefined): HTMLElement {
  const { name, pruefstatus, hinweis, felder } = vorschlag;
  return h(
    'article',
    { class: 'vorschlag', 'aria-label': name },
    h(
      'header',
      null,
      h('h3', { text: name }),
      ' ',
      chip(PRUEFSTATUS[pruefstatus], PRUEF_KLASSE[pruefstatus]),
    ),
    hilfe(steckbrief(vorschlag)),
    klappe(
      'Hinweis und Quelle',
      absatz(hinweis),
      h(
        'p',
        { class: 'quelle' },
        'Quelle: ',
        quelle(vorschlag.quelle?.titel, vorschlag.quelle?.url) ?? 'noch keine geprüfte Quelle.',
      ),
      felder.length > 0 && absatz(`Angaben: ${felder.map(mitPapierstelle).join('; ')}`),
    ),
    artId
      ? h(
          'p',
          { class: 'uebernommen' },
          'Schon übernommen. ',
          verweis('Zur Art', artAdresse(artId), 'knopf leise klein'),
        )
      : knopfreihe(uebernehmenKnopf('Übernehmen', [vorschlag])),
  );
}

function steckbrief(vorschlag: Vorschlag): string {
  const { land, hatAblauf, felder } = vorschlag;
  // A suggestion with an end and two fields ends in „mit Ablaufdatum, 2 weitere Angaben“.
  return [
    land + geprueftAmText(vorschlag),
    hatAblauf ? 'mit Ablaufdatum' : 'ohne Ablaufdatum',
    felder.length > 0 ? `${felder.length} weitere Angaben` : 'nur die allgemeinen Angaben',
  ].join(', ');
}

function uebernehmenKnopf(text: string, vorschlaege: readonly Vorschlag[]): HTMLElement {
  return aktionsknopf(text, 'knopf leise', async () => {
    // Remembered before the first await, because the user may move to another page while the kinds
    // are being created one after the other.
    const hier = location.hash;
    // A refusal only says that another window was faster: the kind is there all the same.
    for (const { id } of vorschlaege) await daten().nachweisartAusVorschlag(id);
    const meldung =
      vorschlaege.length === 1 ? 'Art übernommen.' : `${vorschlaege.length} Arten übernommen.`;
    // On another page by now: the short message must do, since drawing again would disturb a page
    // that has nothing to do with the suggestions.
    if (location.hash !== hier) return kurzMeldung(meldung);
    melden(meldung);
    await zeigeAnOrt();
  });
}
