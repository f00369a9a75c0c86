/*
 * Builds the page of a single vehicle out of data from many subsystems. The full vehicle list is
 * read first, because the names taken from it are needed to load the one vehicle; its components
 * follow, and the remaining queries then run side by side. From there on the page is put together
 * without further waiting: nested shells in one column, blocks in the other, and a bar of actions.
 * Whether the vehicle is given away (abgabe) or borrowed (geliehen) decides which banners, blocks
 * and actions appear.
 */
import { grundcheckKurzBlock } from '../../checks/seiten/kurzbloecke.ts';
import { type Fahrzeugnamen, fahrzeugnamen } from '../../fahrzeuge/regeln/bestand.ts';
import { type Fahrzeug, type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { zuordnungVon } from '../../fahrzeuge/regeln/zuordnung.ts';
import { abgabeBanner } from '../../fahrzeuge/seiten/abgabe.ts';
import { huelle } from '../../fahrzeuge/seiten/huelle.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../fahrzeuge/seiten/krumen.ts';
import { kennungVon, schild } from '../../fahrzeuge/seiten/schild.ts';
import { zusammengehoerigBlock } from '../../fahrzeuge/seiten/zusammengehoerig.ts';
import { leihAbsagen, leihBanner } from '../../freigaben/seiten/leihBanner.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, hilfe, knopfreihe, spalten } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Versorgung from '../../komponenten/regeln/versorgung/index.ts';
import { hauptkomponentenSchale } from '../../komponenten/seiten/karten.ts';
import { versorgungBlock } from '../../komponenten/seiten/versorgungBlock.ts';
import { kostenFahrzeugBlock } from '../../kosten/seiten/auswertung/fahrzeug.ts';
import { notfunkMeldungen } from '../../notfall/seiten/notfunk/meldungen.ts';
import { heimatstandortBereich } from '../../orte/seiten/heimatstandort.ts';
import { fahrzeugpapiere } from '../../papiere/seiten/fahrzeugpapiere.ts';
import { werkstattAmFahrzeug } from '../../werkstatt/seiten/bereiche.ts';
import { schalterBereich, zaehlerBereich } from '../../zaehler/seiten/bereich.ts';

/** The hub of one vehicle: its outer data, and a block of every subsystem that knows it. */
export async function seiteFahrzeug(id: string): Promise<void> {
  // Read with alle because the list serves twice: for the names, and further down for
  // zuordnungVon, which looks for related vehicles among all states.
  const staende = await daten().fahrzeugListe({ alle: true });
  const namen = fahrzeugnamen(staende);
  const geladen = await daten().fahrzeugLaden(id, namen);
  // An unknown id ends here, before any of the queries below is sent.
  if (!geladen) return nichtGefunden('Fahrzeug nicht gefunden');
  const { fahrzeug, verlauf } = geladen;
  const name = nameVon(geladen);
  // Has to finish before the parallel batch, since werkstattAmFahrzeug and tanksGemessen both take
  // the components as input.
  const komponenten = await daten().komponentenListe(id);
  // Results are matched to names by position, so a new query must go to the same place in both
  // lists. One rejected query rejects the whole batch, and no page is drawn. For a vehicle that is
  // not borrowed the plain empty array passes through Promise.all unchanged.
  const [werkstatt, gemessene, standort, kosten, zaehler, papiere, schaltbare, funk, absagen] =
    await Promise.all([
      werkstattAmFahrzeug(fahrzeug, komponenten),
      daten().tanksGemessen(komponenten),
      daten().fahrzeugStandort(id),
      daten().kostenAuswertung(id),
      daten().zaehlerListe(id),
      fahrzeugpapiere(fahrzeug),
      daten().verbraucherAuswahl(id),
      daten().notfunkListe(id),
      fahrzeug.geliehen ? daten().leihAbsagen(id) : [],
    ]);
  const laeuftEtwas = schaltbare.some(({ laeuft }) => laeuft);
  // Built once and placed in one of two spots. While something runs it stands above the columns,
  // even for a vehicle given away; otherwise it sits among the blocks, unless the vehicle is given
  // away. The two conditions exclude each other, which matters because a DOM element can have only
  // one place.
  const schalter = schalterBereich(schaltbare, id);
  // Entries that do not apply are left in the list as false or null. The banner for giving away is
  // asked for only when leihBanner yields nothing, so a loan takes precedence.
  seite(
    name,
    [
      notfunkMeldungen(funk),
      krumen([...WEG_FAHRZEUGE, [name]]),
      leihBanner(fahrzeug) ?? abgabeBanner(fahrzeug),
      leihAbsagen(absagen),
      werkstatt.dringend,
      laeuftEtwas && schalter,
      spalten(schalen(geladen, namen, hauptkomponentenSchale(id, komponenten)), [
        versorgungBlock(Versorgung.kette(gemessene), id, !fahrzeug.abgabe),
        zusammengehoerigBlock(zuordnungVon(id, staende)),
        heimatstandortBereich(standort, id),
        grundcheckKurzBlock(id),
        werkstatt.ruhig,
        kostenFahrzeugBlock(kosten),
        !laeuftEtwas && !fahrzeug.abgabe && schalter,
        zaehlerBereich(zaehler, fahrzeugAdresse(id), true),
        papiere,
        abgebenBlock(fahrzeug),
        verlaufBlock(verlauf),
      ]),
    ],
    aktionen(fahrzeug),
  );
}

/** The vehicle as shells, each inside the one before: itself, its outer data, its components. */
function schalen(stand: Fahrzeugstand, namen: Fahrzeugnamen, dritte: HTMLElement): HTMLElement {
  const { fahrzeug, aktuell } = stand;
  const { name: artName, welt } = Fahrzeugarten.artSicher(fahrzeug.art);
  // Only two shells are made here; the third arrives finished as dritte and is hung inside the
  // second. The id huelle on the heading is the target of aria-labelledby on its section, so both
  // have to change together.
  return h(
    'section',
    { class: 'schale erste', 'data-welt': welt },
    h(
      'div',
      { class: 'schale-kopf' },
      h('p', { class: 'schale-titel', text: `Erste Schale: ${artName}` }),
      h('h1', { text: nameVon(stand) }),
      schild(fahrzeug.art, kennungVon(fahrzeug.art, aktuell.werte)),
    ),
    h(
      'section',
      { class: 'schale zweite', 'aria-labelledby': 'huelle' },
      h('p', { class: 'schale-titel', text: 'Zweite Schale' }),
      h('h2', { id: 'huelle', text: 'Äußere Hülle' }),
      huelle(fahrzeug.art, aktuell.werte, namen),
      hilfe(`Stand vom ${Hilfen.zeitpunkt(aktuell.erstelltAm)}, per Handeingabe`),
      dritte,
    ),
  );
}

/**
 * Yields null for a vehicle already given away, for a borrowed one, and when verweis returns no
 * link, so that the explanation never stands without its button.
 */
function abgebenBlock({ id, abgabe, geliehen }: Fahrzeug): HTMLElement | null {
  const abgeben = verweis('Fahrzeug abgeben', fahrzeugAdresse(id, 'abgeben'));
  if (!abgeben || abgabe || geliehen) return null;
  return block(
    'Fahrzeug abgeben',
    hilfe(
      'Verkauft, verschenkt oder verschrottet? Dann gib das Fahrzeug hier ab. Es verschwindet aus den Auswahllisten, bleibt aber bei dir lesbar. Nichts wird gelöscht. Danach kannst du die technische Historie als Übergabedatei und als PDF weitergeben.',
    ),
    knopfreihe(abgeben),
  );
}

/**
 * Three cases, tested in this order: given away, borrowed, own. A vehicle that is both borrowed
 * and given away falls into the first and keeps just the link to the list, because the handover is
 * withheld from borrowers.
 */
function aktionen({ id, abgabe, geliehen }: Fahrzeug): HTMLElement {
  const zurListe = verweis('Zur Liste', '#/fahrzeuge');
  if (abgabe) {
    const uebergabe = verweis('Übergabe', fahrzeugAdresse(id, 'uebergabe'), 'knopf');
    return leiste(zurListe, !geliehen && uebergabe);
  }
  const planen = verweis('Aktivität planen', `#/aktivitaet/neu?fahrzeug=${enc(id)}`);
  // The class is left to the caller: on a borrowed vehicle the logbook is the main button, on an
  // own one it steps back as the quiet one beside the button for changing the details.
  const logbuch = (klasse: string) =>
    verweis('Logbuch jetzt starten', `#/logbuch/start?fahrzeug=${enc(id)}`, klasse);
  if (geliehen) return leiste(zurListe, planen, logbuch('knopf'));
  return leiste(
    zurListe,
    planen,
    logbuch('knopf leise'),
    verweis('Angaben ändern', fahrzeugAdresse(id, 'aendern'), 'knopf'),
  );
}
