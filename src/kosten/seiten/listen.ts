/*
 * Builds the page of the cost kinds and payment means, the two forms that add to them, and the
 * line of text with their counts. Page and text read through the same helper, which gives the
 * kinds first and the payment means second. Switches and forms write directly through `daten()`.
 * Both forms take their frame from `rahmen`, which leads back to the page of the lists after
 * saving.
 */
import { absatz, block, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../kern/seiten/formular/index.ts';
import { KR_STAMM } from '../../kern/seiten/krumen.ts';
import { stammdatenSeite } from '../../kern/seiten/menueSeite.ts';
import { krumen } from '../../kern/seiten/rahmen.ts';
import { ausblendschalter, schaltliste, schaltzeile } from '../../kern/seiten/schaltliste.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { hashParam } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { auswahl } from '../regeln/kosten/felder.ts';
import { alleGruppen, istGruppe, type Kostengruppe } from '../regeln/kosten/tabellen.ts';
import type { Arteintrag, Listeneintrag } from '../regeln/listen.ts';

const TITEL = 'Kostenarten und Zahlungsmittel';
/**
 * Return target of both forms and stem of their own addresses, so it has to agree with the routes
 * for `kosten/listen` and what lies below it.
 */
const ADRESSE = '#/kosten/listen';

export async function seiteKostenListen(): Promise<void> {
  const [arten, mittel] = await listenLesen();
  stammdatenSeite(TITEL, [
    absatz(
      'Die Listen sind offen: Du kannst eigene Arten anlegen, auch mitten im Formular. Benutzte Arten werden nur ausgeblendet, nicht gelöscht. Ausgeblendet erscheint eine Art nicht mehr zur Auswahl, bleibt aber an den Posten, an denen sie hängt.',
    ),
    alleGruppen().map((gruppe) => artenBlock(gruppe, arten)),
    zahlungsmittelBlock(mittel),
  ]);
}

/** What the tile of the master data says about the two lists. */
export async function kostenListenText(): Promise<string> {
  // Hidden entries are not counted: of 26 kinds with one hidden, the text says 25.
  const [arten, mittel] = (await listenLesen()).map(
    (liste) => liste.filter(({ ausgeblendet }) => !ausgeblendet).length,
  );
  return `${arten} Kostenarten, ${mittel} Zahlungsmittel`;
}

/**
 * The link below each block puts its group into the address. A missing or unknown group falls back
 * to `variabel`, and the choice stays open in the form.
 */
export function kostenartNeuFormular(): void {
  const gruppe = hashParam('gruppe');
  einfachFormular({
    ...rahmen('Neue Kostenart', 'Die Art ist angelegt.'),
    werte: { gruppe: istGruppe(gruppe) ? gruppe : 'variabel' },
    gruppen: () => [
      {
        felder: [
          {
            ...auswahl('gruppe', 'Zu welcher Gruppe gehört die Art?', alleGruppen()),
            darstellung: 'wahl',
          },
          {
            key: 'bezeichnung',
            label: 'Name der Art',
            typ: 'text',
            hilfe: 'Zum Beispiel „Kurtaxe“ oder „Fährgebühr“',
          },
        ],
      },
    ],
    speichern: (werte) => daten().kostenartAnlegen(werte['gruppe'], werte['bezeichnung']),
  });
}

export function zahlungsmittelNeuFormular(): void {
  // Shadows the imported `hilfe` function inside this form, so that the field can take the text by
  // shorthand.
  const hilfe = 'Zum Beispiel „Kreditkarte“ oder „Girokarte“. Keine Karten- oder Kontonummern.';
  einfachFormular({
    ...rahmen('Neues Zahlungsmittel', 'Das Zahlungsmittel ist angelegt.'),
    werte: {},
    gruppen: () => [{ felder: [{ key: 'bezeichnung', label: 'Bezeichnung', typ: 'text', hilfe }] }],
    speichern: (werte) => daten().zahlungsmittelAnlegen(werte['bezeichnung']),
  });
}

function artenBlock(
  { wert: gruppe, label }: Kostengruppe,
  arten: readonly Arteintrag[],
): HTMLElement {
  // Inside `map`, `label` is the name of the kind and shadows that of the group. The link below
  // the list stands outside and names the group again.
  return block(
    label,
    schaltliste(
      arten
        .filter((art) => art.gruppe === gruppe)
        .map(({ wert, label, eigen, ausgeblendet }) =>
          schaltzeile(
            eigen ? `${label} (eigene)` : label,
            ausgeblendet,
            ausblendschalter(ausgeblendet, (aus) => daten().kostenartAusblenden(wert, aus)),
          ),
        ),
    ),
    knopfreihe(verweis(`Neue Art in „${label}“`, `${ADRESSE}/art/neu?gruppe=${gruppe}`)),
  );
}

/**
 * Only own payment means get a switch: for the others `eigen &&` gives false in its place. Kinds
 * of costs have a switch either way.
 */
function zahlungsmittelBlock(mittel: readonly Listeneintrag[]): HTMLElement {
  return block(
    'Zahlungsmittel',
    hilfe(
      'Nur Bezeichnungen, zum Beispiel „Girokarte“ oder „Kreditkarte“. Keine Karten- oder Kontonummern. „Bar“ gehört zur Kasse und bleibt immer da.',
    ),
    schaltliste(
      mittel.map(({ wert, label, eigen, ausgeblendet }) =>
        schaltzeile(
          label,
          ausgeblendet,
          eigen &&
            ausblendschalter(ausgeblendet, (aus) => daten().zahlungsmittelAusblenden(wert, aus)),
        ),
      ),
    ),
    knopfreihe(verweis('Neues Zahlungsmittel', `${ADRESSE}/zahlung/neu`)),
  );
}

/**
 * The title is also the last crumb, without an address because it is the page itself.
 */
function rahmen(titel: string, meldung: string) {
  return {
    titel,
    krumen: krumen([...KR_STAMM, [TITEL, ADRESSE], [titel]]),
    zurueck: ADRESSE,
    meldung: () => meldung,
    danach: () => ADRESSE,
  };
}

/**
 * Callers take the pair apart by position, so the order must stay.
 */
function listenLesen() {
  return Promise.all([daten().kostenartenListe(), daten().zahlungsmittelListe()]);
}
