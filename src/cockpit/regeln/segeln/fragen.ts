/** The sailing questions as the fields of a form, and what those start with. */
import { type Feld, wahlknoepfe } from '../../../kern/regeln/feld.ts';
import { alsListe, alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { zahlAlsEingabe } from '../../../kern/regeln/zahl.ts';
import type { Zusammenstellung } from '../../../logbuch/regeln/baukasten/index.ts';
import type { EreignisGeladen } from '../../../logbuch/regeln/geladen.ts';
import type { Einstellungen } from './einstellungen.ts';
import { GANZ_OFFEN, nenntGennaker } from './ereignis.ts';
import { segelWirkung } from './manoever.ts';
import { reffstufen, type Segel, type Segellage, zustandText } from './segel.ts';
import { HIMMEL, WIND_KURZ, type Windeinheit, windEinheitVon } from './wind.ts';

/** The sails of the boat with their states, and the settings of the device. */
export interface Segelangebot {
  /**
   * The order here is the order of the options and of the reef steps offered.
   */
  readonly liste: readonly Segel[];
  /**
   * Looked up by sail id; a sail that is absent reads as struck, because `zustandText` falls back
   * to 'geborgen'.
   */
  readonly stand: Segellage;
  readonly regel: Einstellungen;
}

const KEINE_ANGABE = '– keine Angabe –';

/**
 * Builds the fields in the order of `z.fragen`; a question without an entry in `jeFrage` adds
 * none. The starting values are those kept with the event, looked up by field key. The four keys
 * written after the spread must stay after it, since they replace the raw values with what the
 * form needs, and they are given even when their question is not asked.
 */
export function segelFragen(
  z: Zusammenstellung,
  { aktuell: { werte }, art, arten }: EreignisGeladen,
  angebot: Segelangebot,
): { felder: Feld[]; werte: Rohwerte } {
  const name = art?.name ?? '';
  // The checklist comes from the kind as it stands in `arten`, found by its id, and not from the
  // event.
  const eigene = arten.find(({ objekt }) => objekt.id === art?.id)?.aktuell.werte;
  const punkte = alsText(eigene?.checkliste).split(';');
  // Blank parts vanish because `flatMap` flattens the empty list: 'Leinen; ;Fender' gives two
  // points.
  const checkliste = punkte.flatMap((punkt) => punkt.trim() || []);
  // A strength that is shown again keeps its unit, whatever the device is set to by now.
  const windEinheit = windEinheitVon(werte['windEinheit']) ?? angebot.regel.windEinheit;
  const jeFrage: Record<string, Feld[]> = {
    segel: [segelFeld(angebot)],
    reffstufe: [reffFeld(name, angebot)],
    wind: windFelder(windEinheit),
    uebung: [
      wahlknoepfe('uebung', 'Übung oder Ernstfall?', { uebung: 'Übung', ernstfall: 'Ernstfall' }),
    ],
    antrieb: [wahlknoepfe('antrieb', 'Antrieb', { segel: 'Segel', motor: 'Motor' })],
    logge: [
      { key: 'logge', label: 'Logge', typ: 'text' },
      { key: 'sicht', label: 'Sicht', typ: 'text', hilfe: 'Zum Beispiel „gut“ oder „2 sm“' },
    ],
    checkliste: checkliste.length > 0 ? [checklistenFeld(checkliste)] : [],
  };
  const felder = z.fragen.flatMap((frage) => jeFrage[frage] ?? []);
  const gewaehlte = alsListe(werte['segelIds']);
  // Separators at both ends let a point match only as a whole entry: 'Anker' is not found in ',
  // Ankerlicht, '.
  const abgehakt = `, ${alsText(werte['checklisteErledigt'])}, `;
  return {
    felder,
    werte: {
      ...Object.fromEntries(felder.map(({ key }) => [key, werte[key]])),
      segelIds: gewaehlte.length > 0 ? gewaehlte : vorauswahl(z, name, angebot),
      windStaerke: zahlAlsEingabe(werte['windStaerke']),
      windEinheit,
      checklisteErledigt: checkliste.filter((punkt) => abgehakt.includes(`, ${punkt}, `)),
    },
  };
}

/** The sail that is meant, where only one can be. */
function vorauswahl(
  z: Zusammenstellung,
  artName: string,
  { liste, stand }: Segelangebot,
): string[] {
  const wirkung = segelWirkung(z);
  // The first list that is not empty decides, even if it holds several sails. With two gennakers
  // on board a gennaker kind therefore preselects nothing, though only one may be up. A sail whose
  // state is still open ('…') counts as not struck and stays a candidate.
  const kandidaten = [
    nenntGennaker(artName) ? liste.filter(({ name }) => nenntGennaker(name)) : [],
    liste.length === 1 ? liste : [],
    wirkung === 'geborgen' || wirkung === 'gerefft'
      ? liste.filter(({ id }) => zustandText(stand[id]) !== 'geborgen')
      : [],
  ].find((segel) => segel.length > 0);
  return kandidaten?.length === 1 ? kandidaten.map(({ id }) => id) : [];
}

function segelFeld({ liste, stand }: Segelangebot): Feld {
  return {
    key: 'segelIds',
    label: 'Welches Segel?',
    typ: 'mehrfach',
    optionen: liste.map(({ id, name }) => ({
      wert: id,
      label: `${name} (${zustandText(stand[id])})`,
    })),
    ...(liste.length === 0 && {
      hilfe: 'Noch kein Segel angelegt. Lege beim Fahrzeug eine Komponente der Art „Segel“ an.',
    }),
  };
}

function reffFeld(artName: string, { liste }: Segelangebot): Feld {
  // The default steps serve only a boat without sails. Otherwise the steps of all sails are
  // joined, and the `Set` below keeps the first of each, so that '1. Reff' on two sails is one
  // option.
  const stufen = liste.length > 0 ? liste.flatMap((segel) => segel.stufen) : reffstufen();
  // Told by the name, since shaking out has the same effect as setting. Only then is `GANZ_OFFEN`
  // offered; with any other step `segelereignisAus` keeps the sail reefed.
  const ausreffen = /ausreff/i.test(artName);
  return {
    key: 'reffstufe',
    label: ausreffen ? 'Jetzt auf welcher Stufe?' : 'Reffstufe',
    typ: 'auswahl',
    leerText: KEINE_ANGABE,
    optionen: [...new Set(ausreffen ? [...stufen, GANZ_OFFEN] : stufen)],
  };
}

/**
 * The unit is only shown here. It has no field of its own and reaches the form through
 * `windEinheit` in the values.
 */
function windFelder(einheit: Windeinheit): Feld[] {
  return [
    { key: 'windStaerke', label: 'Windstärke', typ: 'zahl', einheit: WIND_KURZ[einheit] },
    {
      key: 'windRichtung',
      label: 'Wind aus',
      typ: 'auswahl',
      leerText: KEINE_ANGABE,
      optionen: HIMMEL,
    },
    wahlknoepfe('windArt', 'Gemessen als', { scheinbar: 'scheinbarer Wind', wahr: 'wahrer Wind' }),
  ];
}

function checklistenFeld(optionen: readonly string[]): Feld {
  return { key: 'checklisteErledigt', label: 'Checkliste (freiwillig)', typ: 'mehrfach', optionen };
}
