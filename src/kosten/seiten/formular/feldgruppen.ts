/*
 * Decides which fields the cost form shows for the values as they stand. The group comes first,
 * since the further fields depend on it; then currency, activity and the available lists add or
 * remove fields. Nothing is stored here: the functions derive their result from the values, the
 * Ausgangslage and the Angebot. The result therefore has to be built anew when one of these values
 * changes.
 */
import { type Feld, textfeld, type Wahl } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import type { Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { fremdwaehrung } from '../../../orte/regeln/besuch/kostenzeilen.ts';
import { wegZumKurs } from '../../../orte/seiten/besuche/kurs.ts';
import { auswahl } from '../../regeln/kosten/felder.ts';
import * as Kosten from '../../regeln/kosten/index.ts';
import { BAR } from '../../regeln/reisekasse/kasse.ts';
import { waehrungenMit, waehrungNormal } from '../../regeln/reisekasse/waehrungen.ts';
import type { Angebot } from './angebot.ts';
import type { Ausgangslage } from './ausgangslage.ts';

/**
 * Typed by Kosten.Gruppe, so a new group without an example does not compile.
 */
const BEISPIELE: Readonly<Record<Kosten.Gruppe, string>> = {
  fix: 'Zum Beispiel „Liegeplatz Heimathafen“ oder „Versicherung Wohnmobil“',
  variabel: 'Zum Beispiel „Diesel“ oder „Hafengebühr Rovinj“',
  instandhaltung: 'Zum Beispiel „Zündkerzen“ oder „Rechnung Autohaus Müller“',
  reisekasse: 'Zum Beispiel „Pizza in Rovinj“ oder „Magnet als Souvenir“',
};

/** The fields for the values as they stand; until a group is chosen there is only that choice. */
export function feldgruppen(werte: Rohwerte, lage: Ausgangslage, angebot: Angebot): Feldgruppe[] {
  // An empty or unknown group finds nothing, and the function then ends with the choice alone. If
  // the group cannot be chosen either, the result is an empty list.
  const gruppe = Kosten.alleGruppen().find(({ wert }) => wert === werte['gruppe']);
  const wahl = lage.gruppeWaehlbar ? [{ felder: [gruppenwahl(gruppe)] }] : [];
  if (!gruppe) return wahl;
  const felder = Kosten.felder(gruppe.wert, angebot.arten);
  const wofuer = textfeld('bezeichnung', 'Wofür?', BEISPIELE[gruppe.wert]);
  // The note is taken out of the main fields and set as the last group. Groups left without fields
  // are dropped at the end, so „Gehört zu“ shows no bare heading when there is nothing to link to.
  return [
    ...wahl,
    {
      titel: lage.gruppeWaehlbar ? gruppe.label : null,
      felder: [wofuer, ...felder.flatMap((feld) => hauptfelder(feld, werte))],
    },
    { titel: 'Gehört zu (freiwillig)', felder: bezugsfelder(werte, lage, angebot) },
    ...(Kosten.istUnterwegs(gruppe.wert) ? [bezahlung(werte, angebot)] : []),
    { felder: felder.filter(({ key }) => key === 'notiz') },
  ].filter(({ felder }) => felder.length > 0);
}

/**
 * Before a choice the hint compares the groups; afterwards it explains the chosen one.
 */
function gruppenwahl(gruppe?: { label: string; hilfe: string }): Feld {
  return {
    ...auswahl('gruppe', 'Gruppe', Kosten.GRUPPEN),
    darstellung: 'wahl',
    hilfe: gruppe
      ? `${gruppe.label}: ${gruppe.hilfe}`
      : 'Fixkosten sind immer gleich, variable Kosten entstehen bei der Nutzung, Instandhaltung ist Wartung und Reparatur.',
  };
}

/** What the form shows for one field of a post. */
function hauptfelder(feld: Feld, werte: Rohwerte): Feld[] {
  // Left out here because feldgruppen places the note by itself; otherwise it would appear twice.
  if (feld.key === 'notiz') return [];
  if (feld.key === 'kostenart') {
    const hilfe = 'Die neue Art steht danach in der Liste, auch bei den nächsten Posten.';
    return [feld, textfeld('neueKostenart', 'Oder neue Art anlegen (freiwillig)', hilfe)];
  }
  // False for a group that is not under way, so a currency left over in the values has no effect
  // there.
  const code = Kosten.istUnterwegs(werte['gruppe']) && waehrungNormal(werte['waehrung']);
  // Only the amount in a foreign currency is split in two. With SEK the form asks for „Betrag in
  // SEK“ and, optionally, for the euros; with EUR or no currency the field stays as it is.
  if (feld.key !== 'betrag' || !code || code === 'EUR') return [feld];
  return [
    { key: 'betragWaehrung', label: `Betrag in ${code}`, typ: 'zahl', einheit: code },
    {
      ...feld,
      label: 'Betrag in Euro (freiwillig)',
      hilfe:
        'Leer lassen: Die App rechnet mit dem Kurs deiner Kasse und kennzeichnet den Betrag als „gerechnet“. Den Euro-Betrag von der Abrechnung kannst du jederzeit nachtragen.',
    },
  ];
}

function bezugsfelder(werte: Rohwerte, lage: Ausgangslage, angebot: Angebot): Feld[] {
  const { komponenten, orte, aktivitaeten, tage } = angebot;
  const gruppe = werte['gruppe'];
  const unterwegs = Kosten.istUnterwegs(gruppe);
  // An entry is either a field or false. Lists without options vanish, except for the activity,
  // which stays in the group variabel and says in its hint that there is none yet. The days were
  // loaded for one activity, so they show only while that one is selected; for another trip they
  // would be the wrong days.
  const felder = [
    gruppe !== 'reisekasse' &&
      komponenten.length > 0 && {
        ...liste('komponenteId', 'Komponente', komponenten, '– keine –'),
        hilfe: 'Zum Beispiel der Motor, wenn der Betrag zu ihm gehört.',
      },
    unterwegs &&
      !lage.ortFest &&
      orte.length > 0 && {
        ...liste('ortId', 'Ort', orte, '– keiner –'),
        hilfe:
          'Zum Beispiel der Stellplatz oder Hafen, in dem der Betrag angefallen ist. Die Orte legst du unter Stammdaten › Orte an.',
      },
    gruppe === 'variabel' && {
      ...liste('aktivitaetId', 'Aktivität', aktivitaeten, '– keine –'),
      hilfe:
        aktivitaeten.length > 0
          ? 'Zu welcher Aktivität gehört der Betrag, zum Beispiel einem Törn oder Urlaub?'
          : 'Es gibt noch keine Aktivität für dieses Fahrzeug.',
    },
    unterwegs &&
      tage.length > 0 &&
      werte['aktivitaetId'] === lage.tagesaktivitaet && {
        ...liste('abschnittId', 'Tag der Reise', tage, '– keiner (nach Datum) –'),
        hilfe:
          'Zu welchem Tag der Reise gehört der Betrag? Ohne Angabe ordnet die App ihn dem Tag mit gleichem Datum zu, wenn es genau einen gibt, sonst steht er „ohne Tag“.',
      },
  ];
  // Removes the conditions that did not hold, which also narrows the type to the fields.
  return felder.filter((feld) => feld !== false);
}

/**
 * The currency already in the values is passed to waehrungenMit, so that the list can contain it.
 */
function bezahlung(werte: Rohwerte, { zahlungsmittel, mitKurs }: Angebot): Feldgruppe {
  return {
    titel: 'Bezahlung und Ort (freiwillig)',
    hinweis: kassenhinweis(werte, mitKurs),
    felder: [
      liste('bezahltMit', 'Bezahlt mit', zahlungsmittel, '– keine Angabe –'),
      textfeld(
        'neuesZahlungsmittel',
        'Oder neues Zahlungsmittel anlegen',
        'Nur eine Bezeichnung, zum Beispiel „Kreditkarte“. Keine Karten- oder Kontonummern.',
      ),
      liste('waehrung', 'Währung', waehrungenMit([werte['waehrung']]), '– Euro –'),
      textfeld(
        'ortText',
        'Ort als Text',
        'Zum Beispiel „Rovinj, Markt“. Einen Ort aus der Orte-Liste wählst du oben bei „Gehört zu“.',
      ),
    ],
  };
}

/** Cash needs the kitty of its currency, and an amount without its euros the rate of that. */
function kassenhinweis(werte: Rohwerte, mitKurs: Angebot['mitKurs']): Kind {
  const aktivitaetId = alsText(werte['aktivitaetId']);
  // A kitty belongs to an activity, so without one there is nothing to point out.
  if (!aktivitaetId) return null;
  const bar = werte['bezahltMit'] === BAR;
  const fremd = fremdwaehrung(werte);
  // Cash in a foreign currency needs the rate even if the euros are filled in; other payments need
  // it only while they are empty. For SEK by card with 22 euros entered no hint appears, but
  // without the euros it does. An activity missing from the map counts as having no rate.
  if (fremd && (bar || !werte['betrag']) && !mitKurs.get(aktivitaetId)?.includes(fremd)) {
    const ohneKasse =
      'Hast du mit Karte bezahlt, trage bei „Betrag in Euro“ ein, was auf der Abrechnung steht.';
    return wegZumKurs(aktivitaetId, fremd, ohneKasse);
  }
  // Reached by cash in euros or in a currency whose rate is known. Without cash the result is
  // false, and no hint is shown.
  return bar && 'Bar: Der Betrag wird von der Kasse dieser Aktivität abgezogen.';
}

/**
 * Adds to a selection the text that stands for no choice.
 */
function liste(key: string, label: string, optionen: readonly Wahl[], leerText: string): Feld {
  return { ...auswahl(key, label, optionen), leerText };
}
