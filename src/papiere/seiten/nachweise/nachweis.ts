/*
 * Draws the page of a single proof: owner, validity, details, scan, origin and history.
 * nachweisLaden delivers one bundle, and the helpers below take from it what they need. They
 * return null or false where there is nothing to say, for instance without a scan. What the page
 * claims about the scan and about missing details depends on whether the keyword is set and
 * whether the current version is sealed, so those cases are kept apart in scanBlock and angaben.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import {
  absatz,
  block,
  hilfe,
  hinweis,
  knopfreihe,
  kopfkarte,
  warnkarte,
} from '../../../kern/seiten/bloecke.ts';
import { angabe, fakten, gefuellte } from '../../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { NachweisGeladen } from '../../regeln/nachweis.ts';
import { nenntEnde } from '../../regeln/nachweisart.ts';
import { besitzerLabel, mitEinemEnde, mitPapierstelle } from '../../regeln/nachweise.ts';
import { besitzerKrumen } from '../besitzer/tabelle.ts';
import { dateiKnoepfe, nameUndGroesse, vorschau } from '../datei.ts';
import { verschlossenes } from '../verschlossen.ts';
import { statusChip, tageText } from './status.ts';

export async function seiteNachweis(id: string): Promise<void> {
  const geladen = await daten().nachweisLaden(id);
  if (!geladen) return nichtGefunden('Nachweis nicht gefunden');
  const { nachweis, art, besitzer, status, verlauf } = geladen;
  const name = nameVon(art);
  // Used twice, as the crumbs above the name and, by its last step, as the target of the back
  // link. With an unknown owner that step is the list, for a person „#/personen“.
  const weg = besitzerKrumen(nachweis.besitzerTyp, nachweis.besitzerId, besitzer?.name);
  const aendern = `#/nachweis/${enc(id)}/aendern`;
  const leihe = await daten().leihHinweis('nachweise', id);
  // The scan block is awaited while the contents are put together, so the page appears only once
  // the preview is settled.
  seite(
    name,
    [
      krumen([...weg, [name]]),
      hinweis(leihe),
      kopfkarte(
        `${besitzerLabel(nachweis.besitzerTyp)}: ${besitzer?.name ?? 'unbekannt'}`,
        name,
        h(
          'p',
          { class: 'gueltigkeit' },
          statusChip(status),
          '  ',
          h('span', { text: tageText(status) }),
        ),
        status.status === 'unbefristet' && dochEinAblauf(geladen),
        !besitzer &&
          absatz('Zu wem dieser Nachweis gehört, ist auf diesem Gerät noch nicht bekannt.'),
        angaben(geladen),
      ),
      await scanBlock(geladen),
      hilfe(herkunft(geladen)),
      knopfreihe(
        verweis('Angaben ändern', aendern),
        verweis('Zur Art', `#/nachweisart/${enc(art.objekt.id)}`),
      ),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(verweis('Zurück', weg.at(-1)?.[1] ?? ''), verweis('Angaben ändern', aendern, 'knopf')),
  );
}

/** Whether proofs expire is said once for their kind, and that may be wrong. */
function dochEinAblauf({ art, aktuell, felder }: NachweisGeladen): Kind {
  // Takes the first row whose label names an end, otherwise the general gueltigBis. A row „Gültig
  // bis“ under z9 with 2026-04-11 thus leads to the warning with „11.04.2026“.
  const feld = felder.find(({ label }) => nenntEnde(label));
  const bis = Hilfen.datum(alsText(aktuell.werte[feld?.key ?? 'gueltigBis']));
  // Without a date there is no contradiction to a kind that does not expire.
  if (!bis) return null;
  const frage = `#/nachweisart/${enc(art.objekt.id)}/aendern`;
  return warnkarte(
    'warnung',
    null,
    absatz(
      `Hier steht „Gültig bis ${bis}“, aber Nachweise der Art „${nameVon(art)}“ laufen nicht ab, und niemand wird gewarnt. Das änderst du bei der Art unter „Hat der Nachweis ein Ablaufdatum?“.`,
    ),
    knopfreihe(verweis('Art ändern', frage, 'knopf leise klein')),
  );
}

function angaben({ felder: alle, aktuell }: NachweisGeladen): Kind {
  const { werte } = aktuell;
  const felder = mitEinemEnde(alle, werte);
  // Only the filled rows are labelled with their place on the paper; the list of open ones further
  // down uses the plain label.
  const bekannt = gefuellte(
    felder.map((feld) => ({ ...feld, label: mitPapierstelle(feld) })),
    werte,
  );
  const verschlossen = verschlossenes(aktuell);
  // Must return before the open rows are counted. In a sealed version values are unreadable, not
  // absent, and calling them „noch nicht angegeben“ would be untrue.
  if (verschlossen) return [bekannt.length > 0 && fakten(bekannt), verschlossen];
  const offen = felder.filter((feld) => !angabe(feld, werte)).map(({ label }) => label);
  return [
    bekannt.length > 0 ? fakten(bekannt) : absatz('Noch keine Angaben eingetragen.'),
    offen.length > 0 && hilfe(`Noch nicht angegeben: ${offen.join(', ')}`),
  ];
}

async function scanBlock({ nachweis, datei, art }: NachweisGeladen): Promise<Kind> {
  if (!datei) return null;
  // Shared by the preview and the buttons, so both get the scan in the same way.
  const lade = () => daten().nachweisDateiHolen(nachweis.id);
  const [bleibtHier, mitWort, bild] = await Promise.all([
    daten().scansBleibenHier(),
    daten().geheimWortGesetzt(),
    vorschau(datei.mime, lade, `Scan: ${nameVon(art)}`),
  ]);
  // The file's name and size gain a second sentence in two cases only: the scan is here and scans
  // stay here, or it is not here and no keyword is set. A scan that is here but may travel gets
  // none, nor does one still absent although the keyword is set.
  return block(
    'Scan oder Foto',
    absatz(
      nameUndGroesse(datei.name, datei.groesse),
      datei.istHier
        ? bleibtHier && '. Bleibt nur auf diesem Gerät.'
        : !mitWort && '. Kommt erst mit dem Schlüsselwort hierher.',
    ),
    bild,
    dateiKnoepfe(lade),
  );
}

function herkunft({ nachweis: { vonLeiher }, aktuell }: NachweisGeladen): string {
  const woher = vonLeiher ? `von ${vonLeiher} (Leiher)` : 'per Handeingabe';
  // The time is that of the current version, so it moves on with a change, while `vonLeiher`
  // belongs to the proof itself and not to a version.
  return `Herkunft: ${woher}. Stand vom ${Hilfen.zeitpunkt(aktuell.erstelltAm)}`;
}
