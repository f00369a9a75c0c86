/*
 * Builds the page of one component out of records and blocks that many subsystems supply. The
 * exported function loads the component and ends at a not-found page when there is none. Otherwise
 * the loaded record goes to the inner function, which gathers everything else in parallel and
 * draws the page in a single call once all of it is there.
 */
import { segelKomponentenBlock } from '../../cockpit/seiten/seemannschaft/segel.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { hinweis, spalten } from '../../kern/seiten/bloecke.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { KomponenteGeladen } from '../../komponenten/regeln/komponente.ts';
import { istTank } from '../../komponenten/regeln/versorgung/index.ts';
import { teileBlock } from '../../komponenten/seiten/karten.ts';
import {
  adresseUeber,
  komponentenAdresse,
  komponentenKrumen,
} from '../../komponenten/seiten/krumen.ts';
import { steckbrief } from '../../komponenten/seiten/steckbrief.ts';
import {
  versorgungKomponentenBlock,
  versorgungszusatzLesen,
} from '../../komponenten/seiten/versorgungKomponentenBlock.ts';
import { komponentenVerwalten } from '../../komponenten/seiten/verwalten.ts';
import { komponenteKostenBlock } from '../../kosten/seiten/bausteine.ts';
import { eigeneDokumente } from '../../papiere/regeln/dokument.ts';
import { dokumenteBereich } from '../../papiere/seiten/dokumente/bereich.ts';
import { werkstattAnKomponente } from '../../werkstatt/seiten/bereiche.ts';
import { zaehlerBereich } from '../../zaehler/seiten/bereich.ts';

/** One component, and what every subsystem has on it. What hangs on its parts is on their pages. */
export async function seiteKomponente(id: string): Promise<void> {
  const c = await daten().komponenteLaden(id);
  if (!c) return nichtGefunden('Komponente nicht gefunden');
  await zeigeKomponente(c);
}

/** The vehicle's components are read once: whoever needs them takes `c.alle`. */
async function zeigeKomponente(c: KomponenteGeladen): Promise<void> {
  const { id, fahrzeugId } = c.komponente;
  // Serves three times: for the section of counters, the section of documents and the link to the
  // edit page.
  const adresse = komponentenAdresse(id);
  // The names on the left must keep the order of the promises on the right. Refuellings are
  // counted only for a tank and are 0 otherwise; the loan hint is asked for only where `bleibt` is
  // set. If one of these reads fails, nothing is drawn.
  const [tankvorgaenge, verwendung, zusatz, werkstatt, zaehler, dokumente, kosten, leihe] =
    await Promise.all([
      istTank(c.komponente) ? daten().tankvorgaengeZaehlen(id) : 0,
      daten().komponenteVerwendung(id, c.alle),
      versorgungszusatzLesen(c),
      werkstattAnKomponente(c),
      daten().zaehlerListe(fahrzeugId),
      daten().dokumenteListe(fahrzeugId, c.alle),
      komponenteKostenBlock(c),
      c.komponente.bleibt ? daten().leihHinweis('komponenten', id) : null,
    ]);
  // Workshop matters come in two parts: `dringend` stands above the columns, `ruhig` inside them.
  // Counters and documents were read for the whole vehicle, so both are narrowed to this component
  // here.
  seite(
    nameVon(c),
    [
      krumen(komponentenKrumen(c, true)),
      hinweis(leihe),
      werkstatt.dringend,
      spalten(
        [
          steckbrief(c, segelKomponentenBlock(c), versorgungKomponentenBlock(c, zusatz)),
          teileBlock(c),
          werkstatt.ruhig,
          zaehlerBereich(
            zaehler.filter(({ komponenteId }) => komponenteId === id),
            adresse,
          ),
          dokumenteBereich(eigeneDokumente(dokumente, id), adresse),
        ],
        [kosten, komponentenVerwalten(c, verwendung, tankvorgaenge), verlaufBlock(c.verlauf)],
      ),
    ],
    leiste(
      verweis('Zurück', adresseUeber(c)),
      verweis('Angaben ändern', `${adresse}/aendern`, 'knopf'),
    ),
  );
}
