/*
 * Takes a vehicle over from a hand-over file in steps: choose and read the file, look at the
 * preview, confirm. The steps share one Schrittfolge, whose element is placed in the page before
 * the first step is shown. The file is read once, and the result serves both the preview and the
 * take-over. If the take-over is refused because the vehicle has appeared in the meantime, the
 * preview is drawn again with the matching question, so a second vehicle takes a deliberate click.
 */
import { abgabeSatz } from '../../../fahrzeuge/seiten/abgabe.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import { NICHT_GEKLAPPT } from '../../../kern/regeln/ergebnis.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { fakten } from '../../../kern/seiten/fakten.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Uebergabevorschau } from '../../daten/uebernehmen.ts';
import type { GeleseneUebergabe } from '../../regeln/uebergabe/kopf.ts';
import { dateienUmfang, fehlerMelden, nichtGeklappt } from '../bausteine.ts';
import { dateiWaehlen } from '../dateiwahl.ts';
import { type Schrittfolge, schrittfolge } from '../schrittfolge.ts';

/** Leads from the file of the former owner to the vehicle in the own list. */
export function seiteUebernehmen(): void {
  // Created first, as the page needs its element and both steps draw into it.
  const schritte = schrittfolge();
  seite(
    'Fahrzeug übernehmen',
    [
      krumen([...WEG_FAHRZEUGE, ['Übergabedatei einlesen']]),
      h('h1', { text: 'Fahrzeug übernehmen' }),
      schritte.element,
    ],
    leiste(verweis('Zurück', '#/fahrzeuge')),
  );
  dateiWaehlen(schritte, {
    einleitung: hilfe(
      'Hast du ein Fahrzeug gekauft oder geschenkt bekommen und vom bisherigen Besitzer eine Übergabedatei erhalten? Lies sie hier ein. Du wirst Besitzer des Fahrzeugs, mit seiner technischen Historie.',
    ),
    feld: 'Übergabedatei auswählen',
    hinweis: hilfe(
      'Es wird noch nichts verändert. Zuerst siehst du, was in der Datei steht. Deine vorhandenen Fahrzeuge und Daten bleiben unberührt.',
    ),
    schluesselfrage:
      'Diese Übergabedatei ist verschlüsselt. Gib das Schlüsselwort ein, das du vom bisherigen Besitzer bekommen hast.',
    // Reading creates no vehicle. The keyword is passed along for files that are encrypted.
    lesen: (datei, schluessel) => daten().uebergabeLesen(datei, schluessel),
    weiter: (gelesen, andereDatei) => vorschauZeigen(schritte, gelesen, andereDatei),
  });
}

/**
 * Shows what the file would bring and what speaks against it. It is called after reading, and
 * again by einspielen with the refusal as meldung when the situation has changed. The preview is
 * fetched anew each time, so the hints and the button fit the current data.
 */
async function vorschauZeigen(
  schritte: Schrittfolge,
  gelesen: GeleseneUebergabe,
  andereDatei: HTMLElement,
  meldung = '',
): Promise<void> {
  const vorschau = await daten().uebergabeVorschau(gelesen);
  // At most one of the two is true, and an earlier take-over of this file outranks a matching
  // identification. With both present, nochmal is true and trotzdem false, so the button reads
  // 'Trotzdem noch einmal übernehmen' and the warning section is left out. With neither, it is the
  // plain 'Fahrzeug übernehmen'.
  const nochmal = vorschau.schonUebernommen !== null;
  const trotzdem = !nochmal && vorschau.kennungTreffer.length > 0;
  const fehler = fehlerzeile();
  const knopf = aktionsknopf(
    nochmal
      ? 'Trotzdem noch einmal übernehmen'
      : trotzdem
        ? 'Trotzdem übernehmen'
        : 'Fahrzeug übernehmen',
    trotzdem ? 'knopf gefahr' : 'knopf',
    einspielen,
  );
  fehler.textContent = meldung;
  // Without a usable vehicle type the take-over can't be started; arthinweis tells the user what
  // to do first.
  knopf.disabled = vorschau.artFehlt;
  schritte.zeigen(
    herkunft(vorschau),
    umfang(vorschau),
    schonDa(vorschau),
    trotzdem && gleicheKennung(vorschau),
    arthinweis(vorschau),
    hilfe(
      'Das Fahrzeug wird als neues Fahrzeug angelegt. Vorhandenes wird nicht verändert oder überschrieben.',
    ),
    fehler,
    knopfreihe(knopf, andereDatei),
  );

  async function einspielen(): Promise<void> {
    fehler.textContent = '';
    try {
      // Both flags state which question the user has seen on this preview. If another window takes
      // the file over after a preview with both false, the call is refused and the preview returns
      // with nochmal true. The next click then sends the consent along.
      const ergebnis = await daten().uebergabeEinspielen(gelesen, { nochmal, trotzdem });
      if (ergebnis.ok) {
        await meldenUndGehen(
          fehler,
          'Das Fahrzeug ist übernommen. Du bist jetzt Besitzer, mit der technischen Historie des bisherigen Besitzers.',
          fahrzeugAdresse(ergebnis.id),
        );
        // Leaves before the handling of refusals below, which reads the error part of the result.
        return;
      }
      const absage = ergebnis.fehler['allgemein'] || NICHT_GEKLAPPT;
      // What another window has created meanwhile is asked about like what was there before.
      const rueckfrage = ergebnis.schonDa || ergebnis.doppelt;
      // Asks again only while this step is still on the page. Otherwise the new preview would be
      // drawn for a user who has moved on, so the refusal is just reported.
      if (rueckfrage && fehler.isConnected) {
        await vorschauZeigen(schritte, gelesen, andereDatei, absage);
      } else fehlerMelden(fehler, absage);
    } catch (ursache) {
      // The added sentence tells the user that a failed attempt left no partial vehicle and can be
      // repeated.
      fehlerMelden(fehler, nichtGeklappt(ursache, 'Es wurde nichts angelegt.'));
    }
  }
}

function herkunft(vorschau: Uebergabevorschau): Kind {
  const { bezeichnung, artName, grund, abgabeDatum, erstelltAm, app } = vorschau;
  return [
    h(
      'p',
      { tabindex: -1 },
      h('strong', { text: bezeichnung }),
      ` (${artName}), ${abgabeSatz({ grund, datum: abgabeDatum })}.`,
    ),
    hilfe(
      `Datei erstellt ${erstelltAm ? `am ${Hilfen.zeitpunkt(erstelltAm)} Uhr ` : ''}mit Drovalin ${app}.`,
    ),
  ];
}

function umfang({ zahlen, dateien, dateiBytes }: Uebergabevorschau): HTMLElement {
  // Zero files are put as 'ohne Dateien'; otherwise their number comes with their size, which
  // shows how much is about to be stored.
  const mitgegeben = dateien > 0 ? `mit ${dateienUmfang(dateien, dateiBytes)}` : 'ohne Dateien';
  return fakten([
    { label: 'Komponenten', text: zahlen.komponenten },
    { label: 'Zähler', text: zahlen.zaehler },
    { label: 'Fristen', text: zahlen.fristen },
    { label: 'Störungen und Arbeiten', text: zahlen.vorgaenge },
    { label: 'Dokumente', text: `${zahlen.dokumente} (${mitgegeben})` },
  ]);
}

/**
 * Appears under the same condition as nochmal, so this hint and the button text go together. It
 * names the earlier date and vehicle so that the user can recognise it.
 */
function schonDa({ schonUebernommen }: Uebergabevorschau): HTMLElement | null {
  if (!schonUebernommen) return null;
  const { am, bezeichnung } = schonUebernommen;
  return h('p', {
    class: 'hinweis',
    text: `Diese Übergabe hast du schon am ${Hilfen.zeitpunkt(am)} Uhr übernommen („${bezeichnung}“). Nochmal übernehmen legt ein zweites Fahrzeug an.`,
  });
}

/** Said at once: mostly the vehicle is there already, and a second one only confuses. */
function gleicheKennung({ kennungText, kennungTreffer }: Uebergabevorschau): HTMLElement {
  // The alert role makes screen readers announce the section without it having the focus. The
  // caller shows it only with at least one match, so the row of links is never empty.
  return h(
    'section',
    { class: 'hinweis', role: 'alert' },
    absatz(h('strong', { text: 'Dieses Fahrzeug gibt es vielleicht schon.' })),
    absatz(kennungText),
    hilfe(
      'Es wurde noch nichts angelegt. Wenn du es trotzdem übernimmst, entsteht ein zweites Fahrzeug mit derselben Kennung. Meist ist es besser, das vorhandene Fahrzeug zu öffnen.',
    ),
    knopfreihe(
      kennungTreffer.map(({ id, name }) => verweis(`„${name}“ öffnen`, fahrzeugAdresse(id))),
    ),
  );
}

/**
 * Three outcomes: no type at all gives an instruction and goes with the disabled button, an
 * adapted type gives a note naming the replacement, and an exact match needs no words. The first
 * test also protects the reads of art further down.
 */
function arthinweis({ artName, art }: Uebergabevorschau): HTMLElement | null {
  if (!art) {
    return h('p', {
      class: 'hinweis',
      text: `Die Fahrzeugart „${artName}“ gibt es hier nicht. Lege sie unter „Fahrzeugarten verwalten“ an und lies die Datei danach noch einmal ein.`,
    });
  }
  if (!art.angepasst) return null;
  return hilfe(
    `Die Fahrzeugart „${artName}“ gibt es hier nicht. Das Fahrzeug bekommt die nächste passende Art: „${art.name}“. Du kannst sie später ändern.`,
  );
}
