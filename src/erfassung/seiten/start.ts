/*
 * Draws the two pages on which a document is photographed or picked from files, and starts a
 * capture afresh. The session from `sitzung.ts` is the shared state: the start page applies the
 * pending preset to it and hands over to the result page once it holds photos, while the page for
 * a further side needs at least one photo and otherwise leads back to the start. Both pass the
 * session to the same capture area. Giving up sets the preset again first and then returns to the
 * start page, which applies it.
 */
import { mitZeitgrenze } from '../../kern/seiten/ablauf/zeitgrenze.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../kern/seiten/krumen.ts';
import { krumen, leiste, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { weiterZumNaechsten } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { artName } from '../regeln/erfassung/index.ts';
import { aufnahmeBereich } from './aufnahme/aufnahme.ts';
import { dienstFragen, dienstZeilen } from './aufnahme/lesedienst.ts';
import {
  type Sitzung,
  sitzung,
  sitzungOffen,
  type Vorgabe,
  vorgabeAnwenden,
  vorgabeSetzen,
} from './sitzung.ts';

/**
 * Compared with `location.hash` in `neuBeginnen`, so it has to keep the leading `#`.
 */
const START = '#/erfassung';
/** Without a link: it would lead back to the result. */
export const KR_ERFASSUNG = [...KR_FUNKTIONEN, ['Dokument erfassen']] as const;

/** So long the page waits for the reading service before it stands without its lines. */
const GEDULD_MS = 100;

/** A capture that is under way goes on here, wherever its user has been meanwhile. */
export async function seiteStart(): Promise<void> {
  // The preset is applied before the photos are looked at, because the session returned here
  // decides whether this page is drawn at all.
  const s = vorgabeAnwenden();
  if (s.fotos.length) return weiterZumNaechsten('#/erfassung/ergebnis');
  const { vorgabe } = s;
  const dienst = dienstFragen();
  // The time limit covers the reading service alone; the user's own kinds are awaited until they
  // settle. Their result is dropped and a failure is swallowed, so the page also stands without
  // them.
  const [status] = await Promise.all([
    mitZeitgrenze(dienst, GEDULD_MS),
    daten()
      .erfassungEigeneArten()
      .catch(() => {}),
  ]);
  // What comes late comes below: a consent must not slide under the finger that wants the camera.
  const spaeter = h('div');
  // An empty `status` means the service had not answered within the limit. The same promise is
  // still running, so its lines go into `spaeter` when it resolves, without drawing the page again
  // and disturbing the capture area.
  if (!status) dienst.then((kommt) => spaeter.replaceChildren(dienstZeilen(kommt)));
  seite(
    'Dokument erfassen',
    [
      krumen([...KR_FUNKTIONEN, ['Dokument erfassen']]),
      h('h1', { text: 'Dokument erfassen' }),
      absatz(
        vorgabe
          ? vorgabeText(vorgabe)
          : 'Fotografiere einen Ausweis, Führerschein, Schein oder eine Zulassungsbescheinigung, oder wähle ein Foto oder einen Scan aus.',
      ),
      status && dienstZeilen(status),
      hilfe(
        'Tipp: Lege das Dokument flach auf einen einfarbigen, dunklen oder farbigen Untergrund, ohne Spiegelung. Bei Heften erst die Seite mit deinen Angaben, danach bei Bedarf eine weitere Seite.',
      ),
      aufnahmeBereich(s),
      spaeter,
      hilfe(
        'Das Lesen ist eine Hilfe und keine rechtsgültige Aussage. Prüfe jede Angabe, bevor du speicherst.',
      ),
    ],
    leiste(
      verweis('Zurück', '#/funktionen'),
      sitzungOffen() && aktionsknopf('Verwerfen', 'knopf leise', () => neuBeginnen(s)),
    ),
  );
}

/**
 * Reached without a session or without photos, for instance after a reload or by typing the
 * address, there is nothing to add a page to. The number in the heading is that of the page about
 * to be taken: with one photo held it reads "Seite 2".
 */
export function seiteWeiter(): void {
  const s = sitzung();
  if (!s?.fotos.length) {
    weiterZumNaechsten('#/erfassung');
    return;
  }
  seite(
    'Weitere Seite',
    [
      krumen([...KR_ERFASSUNG, ['Weitere Seite']]),
      h('h1', { text: `Weitere Seite (Seite ${s.fotos.length + 1})` }),
      hilfe(
        'Zum Beispiel die Rückseite oder die Innenseite eines Hefts. Die Angaben beider Seiten werden zusammengeführt.',
      ),
      hilfe(
        'Tipp: Lege das Dokument wie bei der ersten Seite flach auf einen einfarbigen Untergrund, ohne Spiegelung.',
      ),
      aufnahmeBereich(s),
    ],
    leiste(aktionsknopf('Zurück zum Ergebnis', 'knopf leise', async () => history.back())),
  );
}

/** Gives the capture up for another one about the same. */
export async function neuBeginnen({ vorgabe }: Sitzung): Promise<void> {
  // The preset is set anew before the start page runs, since `seiteStart` begins by applying it.
  // In the other order the page would be drawn before the preset is back.
  vorgabeSetzen(vorgabe);
  // Going to the hash that is already set triggers no `hashchange` in the browser, so on the start
  // page itself the redraw is asked for directly.
  if (location.hash === START) await zeige();
  else weiterZumNaechsten(START);
}

/**
 * `neu` wins over a given kind, and a kind without a name falls back to the general wording. With
 * `gehoertZu: 'kosten'` and `neu` set, the sentence is "Gescannt wird ein unbekanntes Dokument für
 * die Kosten des Fahrzeugs."
 */
function vorgabeText({ gehoertZu, artId = '', neu }: Vorgabe): string {
  const dokument = neu ? 'ein unbekanntes Dokument' : artName(artId) || 'ein Dokument';
  const wofuer = {
    kosten: 'für die Kosten des Fahrzeugs',
    person: 'für eine Person',
    fahrzeug: 'für ein neues Fahrzeug',
  }[gehoertZu];
  return `Gescannt wird ${dokument} ${wofuer}.`;
}
