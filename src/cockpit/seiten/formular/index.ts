/** The three small forms behind the cockpit's buttons: any other event, a note, a photo. */

import { dauertAn } from '../../../aktivitaeten/regeln/aktivitaeten/index.ts';
import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import {
  aktivitaetAdresse,
  aktivitaetFehlt,
  cockpitKrumen,
  unterAktivitaet,
} from '../../../aktivitaeten/seiten/krumen.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einfachFormular, geheZu } from '../../../kern/seiten/formular/index.ts';
import { frischePosition } from '../../../kern/seiten/geraet/position.ts';
import { h, type Kind, textSetzen } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { bewirktTank } from '../../../logbuch/regeln/baukasten/ablauf.ts';
import * as Baukasten from '../../../logbuch/regeln/baukasten/index.ts';
import { heisst, type Knopfgruppen, tankhinweis } from '../../../logbuch/regeln/logbuch/index.ts';
import { andererOrt } from '../live/position.ts';
import { liveZeichnen } from '../live/zeichnen.ts';
import { cockpitMelden } from '../meldung.ts';
import { wetterAusloesen } from '../wetter.ts';
import { felder, type Modus, ortshilfe, type Standort } from './felder.ts';
import { ALLE_AUF_KNOEPFEN, eintragSpeichern } from './speichern.ts';

const JETZT_ODER_FRUEHER =
  'Die Uhrzeit ist jetzt. Ist es früher passiert, trage die echte Uhrzeit ein, dann steht es als „nachgetragen“ da.';

const TEXTE = {
  ereignis: {
    titel: 'Sonstige Ereignisse',
    wort: 'Ereignis',
    intro: `Hier stehen alle Ereignisse, die nicht auf einem Schnellknopf liegen. ${JETZT_ODER_FRUEHER}`,
  },
  notiz: { titel: 'Notiz eintragen', wort: 'Notiz', intro: JETZT_ODER_FRUEHER },
  foto: {
    titel: 'Foto eintragen',
    wort: 'Foto',
    intro: 'Mach ein Foto oder wähle eines aus. Die Uhrzeit ist jetzt.',
  },
};

/**
 * Loads first and draws last. The activity must exist before its period can be checked, and both
 * ways out come before the tab is set, so a trip that does not run today keeps the tab it had.
 */
export async function cockpitFormular(modus: Modus, id: string): Promise<void> {
  // Read once: the proposal is asked for exactly this position, and `positionZeigen` later
  // compares new fixes with it.
  const position = frischePosition();
  const [a, vorschlag] = await Promise.all([
    daten().aktivitaetLaden(id),
    daten().ortNameVorschlag(position?.breite, position?.laenge),
  ]);
  if (!a) return aktivitaetFehlt();
  if (!dauertAn(a, daten().heute())) return heuteNicht(a, TEXTE[modus].titel);
  // Notes and photos need no button groups. For them `sk` stays null, which leaves the list of
  // kinds empty and draws no shortcuts.
  const sk =
    modus === 'ereignis'
      ? await daten().schnellknoepfeFuerFahrzeugart(a.fahrzeug.artId ?? '')
      : null;
  // The recording reads this choice too, to tell whether the activity's page is the cockpit.
  reiterWahl.set(id, 'cockpit');
  const ohneTanken = modus === 'ereignis' && !(await hatTankart());
  cockpitFormularMit(modus, a, sk?.sonstige ?? null, { position, vorschlag }, ohneTanken);
}

function cockpitFormularMit(
  modus: Modus,
  a: AktivitaetGeladen,
  sonstige: Knopfgruppen | null,
  hier: Standort,
  ohneTanken: boolean,
): void {
  const { titel, wort, intro } = TEXTE[modus];
  const rahmen = unterAktivitaet(a, titel);
  // Weather and map are reached through the shortcuts and are not offered as kinds. `sonstige`
  // itself stays unfiltered, because `abkuerzungen` looks for these two names in it.
  const arten = sonstige?.ereignisse.filter(({ name }) => !heisst(name, 'Wetter', 'Karte')) ?? [];
  const optionen = arten.map(({ id, name }) => ({ wert: id, label: name }));
  einfachFormular({
    ...rahmen,
    intro: [
      absatz(intro),
      sonstige && abkuerzungen(a.aktivitaet.id, sonstige),
      ohneTanken && wegZumTanken(),
    ],
    werte: { artId: '', auswirkung: 'keine', ortName: hier.vorschlag?.name ?? '' },
    // Runs again when `artId` changes. While it is still empty no kind matches, `arthilfe` is
    // undefined, and the default in `felder` makes an empty help of it.
    gruppen: ({ werte: { artId } }) => {
      const art = arten.find(({ id }) => id === artId);
      const arthilfe = art && tankhinweis(art.name, art.ablauf);
      return [{ felder: felder(modus, optionen, artId, hier, arthilfe) }];
    },
    neuzeichnenBei: ['artId'],
    // Hands over the proposal from the opening, not a newer one: `ortsname` needs it to see
    // whether the user has left the name untouched.
    speichern: (werte) => eintragSpeichern({ modus, a, arten, vorschlag: hier.vorschlag }, werte),
    meldung: ({ datum, zeit, vorgangId }) =>
      `${wort} ${datum === daten().heute() ? 'gespeichert' : 'für gestern nachgetragen'}, ${zeit} Uhr.${vorgangId ? ' Die Störung steht auch in der Werkstatt.' : ''}`,
    // `weiter` is null for notes and photos, which have no kind and so no follow-up. Then the form
    // leads back to where `unterAktivitaet` points.
    danach: ({ weiter }) => weiter ?? rahmen.zurueck,
  });
  // Comes after the form, because the callback looks up the help line of the field `ortName` by
  // its id and does nothing where it is missing.
  positionZeigen(hier);
}

/** The boat sails on while one writes, and the entry gets the place where it is saved. */
function positionZeigen({ position: beimOeffnen, vorschlag }: Standort): void {
  liveZeichnen(() => {
    const zeile = document.getElementById('f-ortName-h');
    if (!zeile) return;
    const position = frischePosition();
    // Falsy also when there is no fix now or was none at the opening. Then the help no longer
    // speaks of a known place, but the name in the input field stays as it is.
    const nochDa = position && beimOeffnen && !andererOrt(beimOeffnen, position);
    // Otherwise a screen reader could read the help aloud with every new position.
    zeile.ariaLive = 'off';
    textSetzen(zeile, ortshilfe({ position, vorschlag: nochDa ? vorschlag : null }));
  });
}

/** What lies on no quick button and is no entry of this form. */
function abkuerzungen(id: string, { ereignisse, funktionen }: Knopfgruppen): Kind {
  const hat = (art: string) => ereignisse.some(({ name }) => heisst(name, art));
  // The hint is judged by the unfiltered group: with nothing but „Wetter“ in it there is a button
  // and no hint.
  return [
    knopfreihe(
      hat('Wetter') && wetterKnopf(id),
      hat('Karte') && verweis('Karte', aktivitaetAdresse(id, 'karte')),
      funktionen.map((f) => verweis(f.name, aktivitaetAdresse(id, `cockpit/${f.id}`))),
    ),
    ereignisse.length === 0 && hilfe(ALLE_AUF_KNOEPFEN),
  ];
}

/** By what it does: the user may have made one of his own. The suggestion comes only where its name is free. */
async function hatTankart(): Promise<boolean> {
  // One of the two tests is enough. A kind with this name counts even where `bewirktTank` says no,
  // and then the pointer to the suggestions stays away.
  return (await daten().ereignisartenListe()).some(
    ({ aktuell: { werte } }) =>
      heisst(werte.bezeichnung, 'Ver- und Entsorgung') ||
      bewirktTank({ z: Baukasten.zusammenstellung(werte) }),
  );
}

/** A first start makes no kind for it, and who stands at the pump looks here. */
function wegZumTanken(): HTMLElement {
  return h(
    'p',
    { class: 'hilfe nebenweg' },
    'Du willst tanken? Übernimm zuerst die „Vorschläge für Fahrzeugarten“ unter ',
    h('a', { href: '#/ereignisarten', text: 'Arten von Ereignissen' }),
    '. Danach fragt der Knopf „Ver- und Entsorgung“ nach Menge und Betrag.',
  );
}

function wetterKnopf(id: string): HTMLElement {
  const knopf = aktionsknopf('Wetter', 'knopf leise', async (): Promise<void> => {
    const meldung = await wetterAusloesen(id, knopf);
    // The request takes time, and the user may have left the form meanwhile. Then the button is no
    // longer in the document, and he gets a short message instead of being taken away from his new
    // page.
    if (!knopf.isConnected) return kurzMeldung(meldung.text);
    cockpitMelden(meldung);
    await geheZu(aktivitaetAdresse(id));
  });
  return knopf;
}

/**
 * Takes the place of the form. The check before it answers only yes or no, so one text names both
 * conditions.
 */
function heuteNicht(a: AktivitaetGeladen, titel: string): void {
  const grund =
    'Das Cockpit trägt nur ein, wenn die Aktivität nicht storniert ist und heute in ihrem Zeitraum liegt. Im Logbuch kannst du Tage ergänzen und nachtragen.';
  seite(
    titel,
    [cockpitKrumen(a, titel), h('h1', { text: titel }), absatz(grund)],
    leiste(verweis('Zurück', aktivitaetAdresse(a.aktivitaet.id))),
  );
}
