/*
 * Builds the three forms of the quick start, for a person, a vehicle and the first trip. The first
 * two save their choice and lead on to the address of the next step; the third starts the trip and
 * opens it. `rahmen` supplies what the forms share, such as title, progress and the way back.
 * `vorhandenOderNeu` lets a user pick an existing entry or describe a new one in the same form.
 * Choices made earlier come in as arguments and are not read here.
 */
import { type Fahrzeugstand, nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { auswahl, type Feld } from '../../../kern/regeln/feld.ts';
import type { Objekt, Stand } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { alsWahl } from '../../../orte/regeln/namen.ts';
import { verantwortlichenName } from '../../regeln/aktivitaeten/index.ts';
import { aktivitaetsartOptionen, vorgabeAktivitaetsart } from '../../regeln/arten.ts';
import { type Aktivitaetskontext, fahrzeugOptionen } from '../../regeln/eingabe.ts';
import * as Schnellstart from '../../regeln/schnellstart.ts';
import { einzige } from '../bausteine.ts';
import { bisZumStarttag } from '../formular/sofortstart.ts';
import { aktivitaetAdresse } from '../krumen.ts';

const { TEXTE } = Schnellstart;

/** Who comes back to a step finds what was made there chosen, so that nothing is made twice. */
export function schnellstartPersonSeite(ctx: Aktivitaetskontext, personId?: string): void {
  const optionen = ctx.personen.map(alsWahl);
  const vorhanden: Feld = { key: 'personId', typ: 'auswahl', optionen, ...TEXTE.person.vorhanden };
  const name: Feld = { key: 'bezeichnung', typ: 'text', ...TEXTE.person.name };
  // A person handed in from an earlier visit goes before the suggestion of `einzige`, because `??`
  // asks for the suggestion only when `personId` is missing.
  einfachFormular({
    ...rahmen('person'),
    werte: { personId: personId ?? einzige(optionen) },
    // The fields depend on the current values, so a change of `personId` has to redraw them:
    // choosing a person removes the field for a new name, and clearing the choice brings it back.
    gruppen: ({ werte }) => [{ felder: vorhandenOderNeu(vorhanden, werte, [name]) }],
    neuzeichnenBei: ['personId'],
    speichern: (werte) => daten().schnellstartPerson(werte),
    meldung: () => 'Gespeichert.',
    danach: () => '#/schnellstart/fahrzeug',
  });
}

export function schnellstartFahrzeugSeite(ctx: Aktivitaetskontext, fahrzeugId?: string): void {
  const optionen = fahrzeugOptionen(ctx);
  const { vorhanden: texte, hinweis } = TEXTE.fahrzeug;
  const vorhanden: Feld = { key: 'fahrzeugId', typ: 'auswahl', optionen, ...texte };
  // `welt` starts with a value so that the list of kinds can be built at once. It also triggers a
  // redraw, since another choice there needs another list of kinds.
  einfachFormular({
    ...rahmen('fahrzeug'),
    werte: { fahrzeugId: fahrzeugId ?? einzige(optionen), welt: 'land' },
    gruppen: ({ werte }) => [
      { felder: vorhandenOderNeu(vorhanden, werte, neuesFahrzeug(alsText(werte['welt']))) },
    ],
    nachwort: hilfe(hinweis),
    neuzeichnenBei: ['fahrzeugId', 'welt'],
    speichern: (werte) => daten().schnellstartFahrzeug(werte),
    meldung: () => 'Gespeichert.',
    danach: () => '#/schnellstart/aktivitaet',
  });
}

/**
 * Needs a person and a vehicle that both exist; the caller makes sure of that before it opens this
 * step.
 */
export async function schnellstartAktivitaetSeite(
  person: Stand<Objekt>,
  fahrzeug: Fahrzeugstand,
): Promise<void> {
  // This must finish before the list is read in the next line, or the kinds taken from the
  // suggestions would be missing from the choice.
  await daten().aktivitaetsartenAusVorschlaegen();
  // The context holds just the chosen vehicle, which is enough to find the kinds that suit it.
  const ctx = { arten: await daten().aktivitaetsartenListe(), fahrzeuge: [fahrzeug] };
  const { id, art } = fahrzeug.fahrzeug;
  const arten = aktivitaetsartOptionen(ctx, id);
  const wort = verantwortlichenName(Fahrzeugarten.artSicher(art).welt);
  const wer = hilfe(
    `Verantwortlich ist ${nameVon(person)} (${wort}) auf ${nameVon(fahrzeug)}. Das kannst du später im Cockpit mit „Verantwortlicher Wechsel“ ändern.`,
  );
  const ende: Feld = { key: 'bisDatum', typ: 'datum', ...TEXTE.aktivitaet.ende };
  // The day is fixed when the page opens and is used twice: as the preset end and, on saving, as
  // the mark by which `bisZumStarttag` knows that preset. A page opened on 2026-06-15 at 23:58 and
  // sent at 00:01 thus gives a trip that starts and ends on 2026-06-16.
  const heute = daten().heute();
  einfachFormular({
    ...rahmen('aktivitaet', wer),
    werte: { artId: vorgabeAktivitaetsart(ctx, id) || arten[0]?.wert, bisDatum: heute },
    gruppen: () => [{ felder: [auswahl('artId', TEXTE.aktivitaet.art, arten), ende] }],
    // Person and vehicle come from the arguments and not from the stored choice, so the trip gets
    // the names shown in the intro even if a second window has chosen another vehicle meanwhile.
    // They stand after the spread and win over form values of the same name.
    speichern: (werte) =>
      daten().schnellstartStarten({
        ...bisZumStarttag(werte, heute),
        personId: person.objekt.id,
        fahrzeugId: id,
      }),
    meldung: () => TEXTE.aktivitaet.meldung,
    // This `id` is that of the new trip and hides the vehicle's `id` from above.
    danach: ({ id }) => {
      // The back button leads from the cockpit to the main menu, not into the steps before this one.
      history.replaceState(history.state, '', '#/auswahl');
      history.pushState(null, '', '#/auswahl');
      return aktivitaetAdresse(id);
    },
  });
}

/**
 * The first step has no predecessor and leads back to the opening question instead. The result is
 * spread first into the form's options, so a page can still override a part of it.
 */
function rahmen(schritt: Schnellstart.Schritt, zusatz?: Kind) {
  const vorheriger = Schnellstart.vorherigerSchritt(schritt);
  return {
    titel: TEXTE[schritt].titel,
    krumen: null,
    intro: [schnellstartKopf(schritt), zusatz],
    zurueck: vorheriger ? `#/schnellstart/${vorheriger}` : '#/schnellstart',
    abbrechenText: TEXTE.zurueck,
    leisteZusatz: verweis(TEXTE.beenden, '#/schnellstart/beenden'),
    speichernText: TEXTE[schritt].knopf,
  };
}

/**
 * A step for which `fortschritt` gives nothing shows its intro without a bar. The text is repeated
 * as the label of the bar, which has no readable name of its own.
 */
function schnellstartKopf(schritt: Schnellstart.Schritt): Kind {
  const stand = Schnellstart.fortschritt(schritt);
  return [
    stand &&
      h(
        'div',
        { class: 'startschritt' },
        h('strong', { text: stand.text }),
        h('progress', { max: 100, value: stand.prozent, 'aria-label': stand.text }),
      ),
    hilfe(TEXTE[schritt].intro),
  ];
}

/**
 * The list appears only if it has options, and the new fields only while nothing in it is chosen.
 * With two persons and no choice both are shown, after a choice the list alone, and with no
 * persons at all just the fields for a new one.
 */
function vorhandenOderNeu(vorhanden: Feld, werte: Rohwerte, neu: readonly Feld[]): Feld[] {
  return [...(vorhanden.optionen?.length ? [vorhanden] : []), ...(werte[vorhanden.key] ? [] : neu)];
}

/**
 * The kinds are narrowed to `welt` at the time of the call, so the function has to run again when
 * that value changes.
 */
function neuesFahrzeug(welt: string): Feld[] {
  const texte = TEXTE.fahrzeug;
  return [
    { ...auswahl('welt', texte.welt, TEXTE.welten), darstellung: 'wahl' },
    auswahl('artId', texte.art, Schnellstart.artenInWelt(Fahrzeugarten.alle(), welt)),
    { key: 'bezeichnung', typ: 'text', ...texte.name },
  ];
}
