/*
 * Draws the form for recording a change of course and sends it down one of two saving paths. The
 * page first loads the activity and its tacking state, and turns away vehicles that are not on the
 * water and cancelled activities with a page that has no form. After that the chosen reason
 * decides the fields, the button text and the saving path, and all three ask kreuzt, so they
 * cannot disagree. The live text above the form is only a preview: for a plain course change,
 * position and course are read again at the moment of saving.
 */
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { aktivitaetFehlt, unterAktivitaet } from '../../../aktivitaeten/seiten/krumen.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { frischePosition, frischerKurs } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { daten, wurzel } from '../../../kern/seiten/zustand.ts';
import * as Logbuch from '../../../logbuch/regeln/logbuch/index.ts';
import { type Kursgewechselt, NUR_ZU_WASSER } from '../../regeln/kurswechsel.ts';
import * as Seemann from '../../regeln/seemann/index.ts';
import { endeMitnehmen } from '../letzterTag.ts';
import { liveZeichnen } from '../live/zeichnen.ts';
import { kreuzFelder, kreuzWerte } from './kreuzen/felder.ts';
import { kreuzStarten } from './kreuzen/lauf.ts';
import { lageJetzt, ohneFormular } from './rahmen.ts';

const TITEL = 'Kurswechsel';
const FESTHALTEN = 'Kurswechsel festhalten';
const STORNIERT =
  'Die Aktivität ist storniert. Es kommt nichts Neues ins Logbuch, bis sie wieder hergestellt ist.';
const STEHT = ' – das Fahrzeug steht oder das GPS liefert gerade keinen frischen Kurs';
const OHNE_POSITION =
  'Zurzeit gibt es keine GPS-Position. Der Kurswechsel wird ohne Position festgehalten. Du kannst sie danach im Eintrag von Hand eintragen.';

const STEUERKURS: Feld = {
  key: 'steuerkurs',
  label: 'Neuer Steuerkurs in Grad (freiwillig)',
  typ: 'ganzzahl',
};
const NOTIZ: Feld = {
  key: 'notiz',
  label: 'Notiz (freier Text, freiwillig)',
  ansage: 'Notiz zum Kurswechsel',
  typ: 'text',
};

/** A change of course with its reason. With the reason „Kreuzen“ the page starts tacking. */
export async function cockpitKurswechselSeite(id: string): Promise<void> {
  const [a, kreuzen] = await Promise.all([daten().aktivitaetLaden(id), daten().kreuzenJetzt(id)]);
  if (!a) return aktivitaetFehlt();
  if (a.fahrzeug.welt !== 'wasser') return ohneFormular(a, TITEL, absatz(NUR_ZU_WASSER));
  if (a.status === 'storniert') return ohneFormular(a, TITEL, absatz(STORNIERT));
  // Set only after both refusals, so a page that shows no form leaves the chosen tab as it was.
  reiterWahl.set(id, 'cockpit');
  formular(a, kreuzWerte(kreuzen));
}

function formular(a: AktivitaetGeladen, werte: Rohwerte): void {
  // One text node is handed to the form and kept here, so the button can be relabelled by changing
  // its data without building it anew.
  const knopftext = new Text(FESTHALTEN);
  einfachFormular({
    ...unterAktivitaet(a, TITEL),
    intro: lage(),
    werte,
    // Works from the values of the moment, not from those the page was opened with. A change of
    // grund or art asks for it again, because both are named in neuzeichnenBei.
    gruppen: ({ werte: jetzige }) => {
      knopftext.data = kreuzt(jetzige) ? 'Kreuzen starten' : FESTHALTEN;
      return [{ felder: felder(jetzige) }];
    },
    neuzeichnenBei: ['grund', 'art'],
    // A radio group with nothing checked yields no value, so the reason taken back would otherwise
    // linger in the state. The empty text makes it count as not chosen.
    nachAenderung: (_, zustand) => {
      if (!wurzel().querySelector('[name=grund]:checked')) zustand.werte['grund'] = '';
    },
    nachwort: hilfe(
      'Der Kurs kommt nur vom GPS (Kurs über Grund), nicht vom Kompass. Er gilt erst, wenn das Fahrzeug fährt (ab etwa 1 Knoten).',
    ),
    speichernText: knopftext,
    abbrechenText: 'Zurück',
    // The order matters: if endeMitnehmen rejects, no course change is written.
    speichern: async (eingabe) => {
      await endeMitnehmen(a);
      return festhalten(a.aktivitaet.id, eingabe);
    },
    meldung,
  });
  // Clicks bubble up to the form, so this one listener also serves radio buttons that are drawn
  // into it later.
  wurzel().querySelector('form')?.addEventListener('click', abwaehlen);
}

function felder(werte: Rohwerte): Feld[] {
  const optionen = Logbuch.KURSWECHSEL_GRUENDE.map((wert) => ({
    wert,
    label: wert,
    ...(wert === werte['grund'] && { hilfe: 'gewählt' }),
  }));
  return [
    { key: 'grund', label: 'Warum?', typ: 'auswahl', darstellung: 'wahl', optionen },
    ...(kreuzt(werte) ? kreuzFelder(werte) : [STEUERKURS]),
    NOTIZ,
  ];
}

/** A tap on the reason that was drawn as chosen takes the choice back. */
function abwaehlen({ target: wahl }: Event): void {
  // When the click arrives the browser has already checked the button, so checked is true for a
  // new choice as well. defaultChecked still tells how it was drawn, and that separates a second
  // tap from a first one.
  if (!(wahl instanceof HTMLInputElement) || wahl.name !== 'grund' || !wahl.defaultChecked) return;
  wahl.checked = false;
  // Setting checked from a script fires no event, so the change has to be announced by hand.
  wahl.dispatchEvent(new Event('change'));
}

async function festhalten(id: string, werte: Rohwerte): Promise<Ergebnis<Kursgewechselt>> {
  const { grund, notiz, steuerkurs } = werte;
  return kreuzt(werte)
    ? kreuzStarten(id, werte, notiz)
    : daten().kurswechsel(id, { grund, notiz, steuerkurs, ...lageJetzt() });
}

function meldung({ zeit, kurs, position }: Kursgewechselt): string {
  // A course of 0 is north and a real course, hence the comparison with null instead of a plain
  // truth test.
  return [
    `Kurswechsel festgehalten, ${zeit} Uhr.`,
    kurs === null ? 'Ohne Kurs, das Fahrzeug stand.' : `Kurs über Grund ${Seemann.kursText(kurs)}.`,
    position ? 'Position gespeichert.' : 'Ohne Position festgehalten.',
  ].join(' ');
}

/** What the entry would get from the GPS, with every fix. */
function lage(): Kind {
  const [satz, kursEl, warumNicht, positionEl] = [hilfe(), h('strong'), h('span'), hilfe()];
  // The elements are made once, and the callback only replaces their texts. Without a position, wo
  // is empty too, and the hint about saving without one appears.
  liveZeichnen(() => {
    const { kurs } = frischerKurs();
    const position = frischePosition();
    const wo = position && Logbuch.positionText(position.breite, position.laenge);
    textSetzen(
      satz,
      `Du änderst den Kurs. Datum, Uhrzeit und Position (${daten().jetztLokal().slice(11)} Uhr jetzt) trägt die App selbst ein, der Eintrag steht auch auf der Karte (KW).`,
    );
    textSetzen(kursEl, kurs === null ? 'keiner' : `${Seemann.kursText(kurs)} (GPS)`);
    textSetzen(warumNicht, kurs === null ? STEHT : '');
    textSetzen(
      positionEl,
      wo ? `Position wird mit dem Kurswechsel gespeichert: ${wo} (GPS).` : OHNE_POSITION,
    );
  });
  const kurszeile = absatz('Kurs über Grund jetzt ', kursEl, warumNicht);
  // With aria-live off, a screen reader does not read out the texts that keep changing.
  return h('div', { class: 'kurslage', 'aria-live': 'off' }, satz, kurszeile, positionEl);
}

function kreuzt(werte: Rohwerte): boolean {
  return werte['grund'] === Seemann.KREUZ_GRUND;
}
