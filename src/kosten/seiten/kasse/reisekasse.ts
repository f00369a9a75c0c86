/*
 * Puts together the kitty page of a trip, with cash on one side and expenses and total cost on the
 * other, and a short block for the activity's own page. The evaluation of the trip supplies the
 * figures to each part, so boxes, expenses and totals rest on the same reckoning. Questions about
 * hidden exchanges come before the columns. Links for adding a box or an expense depend on the
 * trip not being cancelled.
 */
import { aktivitaetAdresse, aktivitaetFehlt } from '../../../aktivitaeten/seiten/krumen.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { absatz, block, hilfe, knopfreihe, leer, spalten } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Reiseauswertung } from '../../../orte/daten/besuche/auswertung.ts';
import { zaehltMit } from '../../regeln/geld.ts';
import { kostenSortieren } from '../../regeln/posten.ts';
import { neuerPostenAdresse, reisekasseAdresse } from '../adressen.ts';
import { postenliste } from '../bausteine.ts';
import { euro, mitBetraegen } from '../betraege.ts';
import { kasseBlock, kassenstandText } from './kasseBlock.ts';
import { kassenkrumen } from './krumen.ts';
import { reisekostenBlock } from './reisekosten.ts';
import { umtauschfrage } from './umtausch.ts';

export async function seiteReisekasse(id: string): Promise<void> {
  // The activity has to be loaded first, as the evaluation is reckoned from it.
  const reise = await daten().aktivitaetLaden(id);
  // The share of fixed costs is included unless the address says `fix=aus`; a missing or different
  // value leaves it on.
  const fixEin = hashParam('fix') !== 'aus';
  // For a missing activity `reise &&` skips the evaluation and passes the empty value on, which
  // the check below turns into the page for a missing activity.
  const [auswertung, folgen] = await Promise.all([
    reise && daten().reiseAuswertung(reise, { fixEin }),
    daten().umtauschfolgen(id),
  ]);
  if (!reise || !auswertung) return aktivitaetFehlt();
  // For a cancelled trip `offen` is false. It then stands in place of the address for a new box
  // and of the expense link, and both are left out.
  const offen = reise.status !== 'storniert';
  seite(
    'Reisekasse',
    [
      kassenkrumen(reise),
      h('h1', { text: 'Reisekasse' }),
      absatz(
        `${nameVon(reise)}: Ausgaben der Reise, die nicht das Fahrzeug betreffen, und das Bargeld.`,
      ),
      folgen.map((folge) => umtauschfrage(id, folge)),
      spalten(bargeld(auswertung, offen && aktivitaetAdresse(id, 'kasse/neu?art=anfang')), [
        ausgabenBlock(auswertung),
        reisekostenBlock(auswertung, id),
      ]),
    ],
    leiste(
      verweis('Zur Aktivität', aktivitaetAdresse(id)),
      offen && ausgabeEintragen(reise.fahrzeug.id, id, 'knopf'),
    ),
  );
}

/** The kitty in short, on the page of its activity. */
export function reisekasseKurzBlock(
  { gesamt, kassen }: Reiseauswertung,
  aktivitaetId: string,
  storniert: boolean,
  fahrzeugId: string,
): HTMLElement {
  // The total contains the share of fixed costs only if that was included in the reckoning, so the
  // text says so only then.
  const mitFix = gesamt.fixAnteil.eingerechnet ? ' mit Fixkosten-Anteil' : '';
  return block(
    'Reisekasse und Reisekosten',
    absatz(
      gesamt.gesamt > 0
        ? mitBetraegen(
            `Bisher ${euro(gesamt.gesamt)}${mitFix}, davon Reisekasse ${euro(gesamt.reisekasse.summe)}.`,
          )
        : 'Hier sammelst du Einkäufe, Essen gehen, Souvenirs und die Bargeldkasse der Reise. Am Ende siehst du, was der Urlaub wirklich gekostet hat.',
    ),
    kassen.map((kasse) => absatz(kassenstandText(kasse))),
    knopfreihe(
      verweis('Reisekasse öffnen', reisekasseAdresse(aktivitaetId)),
      !storniert && ausgabeEintragen(fahrzeugId, aktivitaetId),
    ),
  );
}

/**
 * `neueKasse` is the address for a new box, or false when none may be added. The label changes
 * once a box exists, because a further one is meant for another currency.
 */
function bargeld({ kassen }: Reiseauswertung, neueKasse: string | false): Kind {
  const anlegen =
    kassen.length > 0 ? 'Weitere Kasse (andere Währung)' : 'Kasse anlegen (Anfangsbestand)';
  return [
    h('h2', { text: 'Bargeld' }),
    kassen.map(kasseBlock),
    kassen.length === 0 &&
      leer(
        'Noch keine Kasse. Trage zu Reisebeginn das Bargeld ein, das du dabei hast. Wählst du bei einer Ausgabe „Bar“, zieht die App den Betrag von der Kasse ab.',
      ),
    neueKasse && knopfreihe(verweis(anlegen, neueKasse)),
  ];
}

/**
 * Hidden posts are left out here, unlike the bookings of a box, which stay listed. Names of kind
 * and means of payment are looked up by id; an unknown id leaves the name undefined.
 */
function ausgabenBlock({ reisekassePosten, artNamen, zahlungNamen }: Reiseauswertung): HTMLElement {
  const posten = kostenSortieren(reisekassePosten)
    .filter(({ aktuell }) => zaehltMit(aktuell.werte))
    .map(({ objekt, aktuell }) => ({
      objekt,
      aktuell,
      artName: artNamen.get(alsText(aktuell.werte['kostenart'])),
      zahlungName: zahlungNamen.get(alsText(aktuell.werte['bezahltMit'])),
    }));
  // `postenliste` gives nothing for an empty list, and the hint takes its place. That also happens
  // when posts exist but all of them are hidden.
  return block(
    'Ausgaben der Reisekasse',
    postenliste(posten) ??
      hilfe(
        'Noch keine Ausgabe. Trage Einkäufe, Essen gehen, Souvenirs oder Eintritte ein, gern mit einem Foto.',
      ),
  );
}

/**
 * Presets group and activity through the address, so the new expense is already assigned to this
 * trip when the form opens.
 */
function ausgabeEintragen(fahrzeugId: string, aktivitaet: string, klasse?: string): Kind {
  const adresse = neuerPostenAdresse(fahrzeugId, { gruppe: 'reisekasse', aktivitaet });
  return verweis('Ausgabe eintragen', adresse, klasse);
}
