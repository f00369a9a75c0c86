/*
 * Lists the user's vehicles in four groups: own, currently borrowed, loans that have ended, and
 * own ones given away. Loans are synchronised first, then vehicles, deadlines and documents are
 * read together, and the groups are cut from that one list. Each group has its own row builder,
 * which differs in the extra sentence and in whether hints are shown. Below the groups stand the
 * links for import and export.
 */
import { abgegebene, aktive } from '../../fahrzeuge/regeln/bestand.ts';
import type { Fahrzeugstand } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abgabeSatz } from '../../fahrzeuge/seiten/abgabe.ts';
import { WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { fahrzeugZeile } from '../../fahrzeuge/seiten/zeile.ts';
import { type LeihInfo, leihInfo } from '../../freigaben/regeln/leihe.ts';
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { mitZeitgrenze } from '../../kern/seiten/ablauf/zeitgrenze.ts';
import { block, eintraege, hilfe, klappe, knopfreihe, leer } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { nachweisHinweis } from '../../papiere/seiten/nachweise/status.ts';
import { fristHinweis } from '../../werkstatt/seiten/fristen/bereich.ts';

/**
 * Upper limit for waiting on the loan synchronisation, in milliseconds, so that a slow connection
 * does not hold up the list for long.
 */
const WARTEN_MS = 3000;
const TEXT_GELIEHEN =
  'Diese Fahrzeuge gehören dir nicht. Dein Logbuch, deine Reisen und deine Reisekosten bleiben bei dir, der Besitzer sieht sie nie. Endet die Leihe, werden sie inaktiv und bleiben lesbar.';

export async function seiteListe(): Promise<void> {
  // Stands before the reads so that loans fetched in time are already part of the list.
  await mitZeitgrenze(daten().leihSynchronisieren(), WARTEN_MS);
  const [alle, fristen, nachweise] = await Promise.all([
    daten().fahrzeugListe({ alle: true }),
    daten().fristenUebersicht(),
    daten().nachweisUebersicht(),
  ]);
  // Looks up both overviews by vehicle id. A vehicle without an entry hands undefined to the hint
  // functions.
  const hinweiseZu = ({ fahrzeug: { id } }: Fahrzeugstand) => [
    fristHinweis(fristen[id]),
    nachweisHinweis(nachweise[id]),
  ];
  const eigeneZeile = (stand: Fahrzeugstand) =>
    fahrzeugZeile(stand, { unter: alle, hinweise: hinweiseZu(stand) });
  // An ended loan shows no hints, since its deadlines no longer concern the borrower. Without loan
  // details the extra text stays empty and the hints remain.
  const leihZeile = (stand: Fahrzeugstand) => {
    const leihe = leihInfo(stand.fahrzeug);
    return fahrzeugZeile(stand, {
      unter: alle,
      zusatz: leihe ? leihSatz(leihe) : '',
      hinweise: leihe?.beendet ? [] : hinweiseZu(stand),
    });
  };
  const abgegebeneZeile = (stand: Fahrzeugstand) => {
    const { abgabe } = stand.fahrzeug;
    return fahrzeugZeile(stand, { unter: alle, zusatz: abgabe && abgabeSatz(abgabe) });
  };
  const istGeliehen = ({ fahrzeug }: Fahrzeugstand) => Boolean(fahrzeug.geliehen);
  // Borrowed vehicles are taken out of both own groups and collected separately, active ones
  // first. A borrowed vehicle that was given away therefore appears among the loans and not under
  // the former ones.
  const eigene = aktive(alle).filter((stand) => !istGeliehen(stand));
  const fruehere = abgegebene(alle).filter((stand) => !istGeliehen(stand));
  const geliehene = [...aktive(alle), ...abgegebene(alle)].filter(istGeliehen);
  // The order of true and false fixes the order of the two names on the left. The strict
  // comparison leaves a vehicle without loan details in neither group. The cast is needed because
  // map returns an array of unknown length, not a pair.
  const [beendete, laufende] = [true, false].map((ende) =>
    geliehene.filter(({ fahrzeug }) => leihInfo(fahrzeug)?.beendet === ende),
  ) as [Fahrzeugstand[], Fahrzeugstand[]];
  // The notice for beginners needs both an empty own list and no loans. Someone who has only given
  // vehicles away sees it together with the folded list of those.
  seite(
    'Meine Fahrzeuge',
    [
      krumen([...WEG_FAHRZEUGE.slice(0, 2), ['Fahrzeuge']]),
      h('h1', { text: 'Meine Fahrzeuge' }),
      eintraege(eigene.map(eigeneZeile)) ?? (geliehene.length === 0 && nochKeines()),
      laufende.length > 0 &&
        block('Geliehen', hilfe(TEXT_GELIEHEN), eintraege(laufende.map(leihZeile))),
      beendete.length > 0 &&
        klappe(`Beendete Leihen (${beendete.length})`, eintraege(beendete.map(leihZeile))),
      fruehere.length > 0 &&
        klappe(
          `Abgegebene Fahrzeuge (${fruehere.length})`,
          eintraege(fruehere.map(abgegebeneZeile)),
        ),
      importUndExport(),
    ],
    leiste(verweis('Zurück', '#/stammdaten'), verweis('Fahrzeug anlegen', '#/neu', 'knopf')),
  );
}

/**
 * Optional parts bring their own leading space, so leaving one out leaves no gap: with a lender
 * and no end date it reads "geliehen von X", without either just "geliehen".
 */
function leihSatz({ von, bis, beendet, beendetAm }: LeihInfo): string {
  if (beendet) return `inaktiv, Leihe beendet${beendetAm ? ` am ${datum(beendetAm)}` : ''}`;
  return `geliehen${von && ` von ${von}`}${bis ? ` bis ${datum(bis)}` : ''}`;
}

function nochKeines(): HTMLElement {
  return leer(
    'Hier ist noch kein Fahrzeug.',
    'Lege dein erstes Fahrzeug an. Es genügt zuerst die Bezeichnung und die Fahrzeugart. Alles andere kannst du jederzeit nachtragen.',
  );
}

function importUndExport(): HTMLElement | null {
  const knoepfe = knopfreihe(
    verweis('Import (Excel oder CSV)', '#/einstellungen/import'),
    verweis('Export (Excel oder CSV)', '#/einstellungen/export'),
    verweis('Übergabedatei einlesen', '#/einstellungen/uebernehmen'),
  );
  // Without a single link the explanation would have nothing to point to, so the whole block is
  // dropped.
  if (!knoepfe) return null;
  return block(
    'Import und Export',
    hilfe(
      'Schon eine Tabelle mit deinen Fahrzeugen? Übernimm sie aus Excel oder CSV, oder gib deine Daten als Excel- oder CSV-Datei aus. Ein Fahrzeug von einem früheren Besitzer bekommen? Lies seine Übergabedatei ein.',
    ),
    knoepfe,
  );
}
