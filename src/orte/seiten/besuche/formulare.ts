/*
 * Runs the two forms for visits, one that records a visit and one that changes it. Each loads its
 * data first, turns away addresses that lead to nothing usable, and then hands starting values,
 * field groups and callbacks to `einfachFormular`. While the form for a new visit is open, the
 * choice of an arrival fills in place, position and time, and the choice of a place fills in its
 * equipment. Both forms share the rule that clears the shore power quantity when no machine is
 * chosen.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import { absage, hatMeldung } from '../../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import {
  aenderungsmeldung,
  einfachFormular,
  type Feldgruppe,
} from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { type Krume, krumen, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { waehrungenMitKurs } from '../../../kosten/regeln/kassen.ts';
import type { Besuchskontext, EreignisKurz } from '../../daten/besuche/ankunft.ts';
import { besuchZeilen, fremdwaehrung } from '../../regeln/besuch/kostenzeilen.ts';
import { istBesucht } from '../../regeln/besuch/werte.ts';
import { gleicherName } from '../../regeln/namen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import { type Ortstand, standVon } from '../../regeln/saetze.ts';
import { mitKommaPosition } from '../benannt.ts';
import { besuchAdresse, NOTIZ, reiseAdresse, WANN, wegZurReise } from './bausteine.ts';
import {
  ankunftGruppe,
  ausstattungFelder,
  besuchGruppen,
  type Kostenwahl,
  standortFeld,
} from './gruppen.ts';
import { hatKurs, kursFehlt } from './kurs.ts';
import { LANDSTROM_SCHALTER, landstromGruppe, mengeOhneAutomatLeeren } from './landstrom.ts';

/** Records a visit; the address may name the arrival (`ereignis`), a place (`ort`) and the way back. */
export async function besuchFormular(aktivitaetId: string): Promise<void> {
  const ereignisId = hashParam('ereignis');
  const ortId = hashParam('ort');
  const vomCockpit = hashParam('von') === 'cockpit';
  // The loads do not depend on each other and run together. Arrivals to choose from are fetched
  // only if the address names none; with an empty list the group for choosing one disappears.
  const [kontext, kosten, ankuenfte] = await Promise.all([
    daten().besuchKontext(aktivitaetId, ereignisId),
    kostenwahl(aktivitaetId),
    ereignisId ? [] : daten().ankuenfteOhneBesuch(aktivitaetId),
  ]);
  // These checks come before the form and before the tab is set, because the rest relies on a
  // loaded trip and an arrival that has no visit yet.
  if (!kontext.ok) return nichtGefunden('Aktivität nicht gefunden');
  const weg = wegZurReise({ id: aktivitaetId, name: nameVon(kontext.aktivitaet) });
  if (kontext.besuchVorhanden) return schonFestgehalten(kontext.besuchVorhanden, weg);
  if (vomCockpit) reiterWahl.set(aktivitaetId, 'cockpit');
  // Who enters it on the way means the last arrival; later it can be any.
  const [letzte] = !ortId && kontext.aktivitaet.status === 'laeuft' ? ankuenfte : [];
  // Takes `unknown` because the id comes from the form values. An id that is not in the list gives
  // back the context as loaded, so an arrival named in the address stays in force.
  const mitAnkunft = (id: unknown) => kontextMit(kontext, ankuenfte, id);
  einfachFormular({
    titel: 'Ort festhalten',
    krumen: krumen([...weg, ['Ort festhalten']]),
    zurueck: reiseAdresse(aktivitaetId),
    intro: absatz(
      'Alles hier ist freiwillig. Nur der Ort wird gebraucht. Ausstattung und Kosten kannst du auch später ergänzen.',
    ),
    werte: {
      ankunftId: letzte?.id,
      ...ankunftswerte(mitAnkunft(letzte?.id), ortId),
      zeilen: [{ kostenart: '', neueKostenart: '', betrag: '' }],
      grundlage: 'eingegeben',
      landstrom: 'nein',
    },
    // Built anew from the current values, so a typed name that matches a hidden place brings up
    // the question about it, and another arrival changes the hints on the place.
    gruppen: (zustand) => [
      ...ankunftGruppe(ankuenfte),
      ...einblendenGruppe(versteckterOrt(kontext.orte, zustand.werte)),
      ...besuchGruppen(zustand, mitAnkunft(zustand.werte['ankunftId']), kosten),
    ],
    neuzeichnenBei: ['ankunftId', 'ortId', 'neuerOrtName', 'waehrung', ...LANDSTROM_SCHALTER],
    // Runs after a field has changed and writes straight into the form values. Whatever the chosen
    // arrival or place determines is overwritten, including equipment that was ticked before.
    nachAenderung: (key, zustand) => {
      const { werte } = zustand;
      mengeOhneAutomatLeeren(zustand);
      // The empty place id keeps `ort` from the address from winning again, so the place now
      // follows from the arrival that was picked.
      if (key === 'ankunftId') Object.assign(werte, ankunftswerte(mitAnkunft(werte[key]), ''));
      if (key === 'ortId') Object.assign(werte, ortswerte(standVon(kontext.orte, werte[key])));
    },
    speichern: async (werte) => {
      // The rate matters only if there are cost lines in a foreign currency. Without lines `fremd`
      // is `false`, and a visit can be saved in a currency that has no rate.
      const fremd = besuchZeilen(werte, '').length > 0 && fremdwaehrung(werte);
      const ohneKurs = fremd && !(await hatKurs(aktivitaetId, fremd));
      const versteckt = versteckterOrt(kontext.orte, werte);
      // Both problems are collected before refusing, so a missing rate and an unanswered question
      // about a hidden place show up together, each at its own field.
      const fehler = {
        ...(ohneKurs && { waehrung: kursFehlt(fremd) }),
        ...(versteckt &&
          werte['ortEinblenden'] !== 'ja' && {
            ortEinblenden: 'Diesen Ort gibt es schon, er ist nur ausgeblendet.',
          }),
      };
      if (hatMeldung(fehler)) return absage(fehler);
      // `versteckt` exists only while no place is chosen, so its id fills the empty `ortId` and
      // never replaces a choice.
      const ortId = versteckt?.objekt.id ?? werte['ortId'];
      return daten().besuchAnlegen(aktivitaetId, { ...werte, ortId, ereignisId });
    },
    meldung: ({ geplant }) =>
      ['Festgehalten.', Reiseorte.planText(geplant)].filter(Boolean).join(' '),
    // Whoever came from the cockpit returns to the trip, where the cockpit tab was selected above;
    // others see the new visit.
    danach: ({ id }) => (vomCockpit ? reiseAdresse(aktivitaetId) : besuchAdresse(id)),
  });
}

/** Whoever comes back to a harbour that he has hidden types its name anew. */
function versteckterOrt(orte: readonly Ortstand[], werte: Rohwerte): Ortstand | undefined {
  // Becomes `false` once a place is chosen and an empty text without a name. Either one makes the
  // search below find nothing.
  const name = !werte['ortId'] && alsText(werte['neuerOrtName']);
  return orte.find((ort) => name && istAusgeblendet(ort) && gleicherName([ort], name));
}

function einblendenGruppe(ort: Ortstand | undefined): Feldgruppe[] {
  if (!ort) return [];
  // There is only the answer yes. Leaving it open keeps the value different from `ja`, and saving
  // is refused for as long as the name matches the hidden place.
  const feld: Feld = {
    key: 'ortEinblenden',
    label: `„${nameVon(ort)}“ gibt es schon, ausgeblendet. Wieder anzeigen?`,
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: [{ wert: 'ja', label: 'Ja, wieder anzeigen' }],
  };
  return [{ felder: [feld] }];
}

/**
 * Changes what was noted about a visit but not its place, so the sites on offer are those of the
 * place it has. A visit without a place gets an empty list and no field for the site.
 */
export async function besuchAendernFormular(id: string): Promise<void> {
  const besuch = await daten().besuchLaden(id);
  if (!besuch) return nichtGefunden('Besuch nicht gefunden');
  if (!istBesucht(besuch)) return nichtGefunden('Zu diesem Besuch gibt es nichts zu ändern');
  const { werte } = besuch.aktuell;
  const standorte = besuch.ort ? await daten().standorteListe(besuch.ort.id) : [];
  const felder = [
    ...standortFeld('Standort', standorte, werte['standortId']),
    ...WANN,
    ...ausstattungFelder('Ausstattung beim Besuch'),
    NOTIZ,
  ];
  const zurueck = besuchAdresse(id);
  // Any stored value for shore power other than `ja` starts as `nein`, so the choice is never
  // blank even for a visit that says nothing about it.
  einfachFormular({
    titel: 'Besuch ändern',
    krumen: krumen([
      ...wegZurReise(besuch.aktivitaet),
      [besuch.ort?.name ?? 'Besuch', zurueck],
      ['Ändern'],
    ]),
    zurueck,
    intro: absatz(
      'Der Ort lässt sich hier nicht ändern. Ist er falsch, blende den Besuch aus und trage ihn neu ein. Die Ausstattung ändert nur diesen Besuch, nicht den Ort.',
    ),
    werte: { ...werte, landstrom: werte['landstrom'] === 'ja' ? 'ja' : 'nein' },
    // Only the shore power group depends on the current values. It is built without the amount, as
    // this form has no costs.
    gruppen: (zustand) => [{ felder }, landstromGruppe(zustand, false)],
    neuzeichnenBei: LANDSTROM_SCHALTER,
    nachAenderung: (_key, zustand) => mengeOhneAutomatLeeren(zustand),
    // The state that was loaded goes along with the new values, so the save knows what the form
    // started from.
    speichern: (roh) => daten().besuchAendern(id, roh, besuch.aktuell),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}

function schonFestgehalten(besuchId: string, weg: readonly Krume[]): void {
  seite('Besuch', [
    krumen([...weg, ['Besuch']]),
    h('h1', { text: 'Besuch' }),
    absatz('Zu dieser Ankunft gibt es schon einen Besuch.'),
    knopfreihe(verweis('Besuch ansehen', besuchAdresse(besuchId), 'knopf')),
  ]);
}

/** The place that was asked for, else the one recognised, else the one named with the arrival. */
function ankunftswerte(kontext: Besuchskontext, ortId: string): Rohwerte {
  const { aktivitaet, orte, ereignis, vorschlag } = kontext;
  const name = ereignis?.ortName;
  // The name is the last resort and skips hidden places. If only a hidden one matches, `ort` stays
  // `null`, the name goes into `neuerOrtName`, and `versteckterOrt` then finds it and asks.
  const ort =
    standVon(orte, ortId) ??
    standVon(orte, vorschlag?.ortId) ??
    orte.find((ort) => name && !istAusgeblendet(ort) && gleicherName([ort], name)) ??
    null;
  // The order of the spreads counts: `ortswerte` empties `standortId`, and the recognised site is
  // set after it, but only if the place is the one the suggestion means.
  return mitKommaPosition({
    ...ortswerte(ort),
    ...(ort && ort.objekt.id === vorschlag?.ortId && { standortId: vorschlag.standortId }),
    neuerOrtName: ort ? '' : name,
    positionBreite: ereignis?.breite,
    positionLaenge: ereignis?.laenge,
    datum: ereignis?.datum ?? tagOhneAnkunft(aktivitaet),
    zeit: ereignis?.zeit,
  });
}

/** Whoever enters it after the trip was there on one of its days. */
function tagOhneAnkunft({ status, aktuell }: Besuchskontext['aktivitaet']): string {
  // For a trip that is over, the last day serves as the starting date; otherwise it is today.
  return status === 'vorbei' ? aktuell.werte.bisDatum : daten().heute();
}

/** What the form knows once an arrival is chosen: where it was, and the place that this tells. */
function kontextMit(
  kontext: Besuchskontext,
  ankuenfte: readonly EreignisKurz[],
  id: unknown,
): Besuchskontext {
  // The list is searched by the id from the form. No arrival chosen, or one that is not listed,
  // leaves the loaded context as it is.
  const ereignis = ankuenfte.find((ankunft) => ankunft.id === id);
  if (!ereignis) return kontext;
  const { breite, laenge } = ereignis;
  // Places and their sites are both candidates, so an arrival can be recognised by the position of
  // a site as well.
  const orte = Reiseorte.kandidaten(kontext.orte, kontext.standorte);
  return { ...kontext, ereignis, vorschlag: Reiseorte.naechster(orte, breite, laenge) };
}

/**
 * Sets the same four keys with or without a place. Without one they are emptied, which clears what
 * an earlier choice had filled in.
 */
function ortswerte(ort: Ortstand | null): Rohwerte {
  const { ausstattung = [], ausstattungSonst = '' } = ort?.aktuell.werte ?? {};
  return { ortId: ort?.objekt.id ?? '', standortId: '', ausstattung, ausstattungSonst };
}

async function kostenwahl(aktivitaetId: string): Promise<Kostenwahl> {
  const [arten, mittel, kassen] = await Promise.all([
    daten().kostenartenListe(),
    daten().zahlungsmittelListe(),
    daten().kassenListe(aktivitaetId),
  ]);
  // Hidden kinds and means of payment are not offered, and of the kinds only the variable ones
  // are, since the lines are booked as variable costs of the trip.
  return {
    aktivitaetId,
    mitKurs: waehrungenMitKurs(kassen),
    arten: arten.filter(({ gruppe, ausgeblendet }) => gruppe === 'variabel' && !ausgeblendet),
    mittel: mittel.filter(({ ausgeblendet }) => !ausgeblendet),
  };
}
