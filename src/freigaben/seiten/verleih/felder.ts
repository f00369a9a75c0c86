/*
 * Builds the fields of an invitation and reads them back as Einladungswerte. Values of an earlier
 * draft go before the defaults. angebotLaden runs once at the start and again whenever the vehicle
 * ticks change, and swaps the kinds of proof and the document boxes for those of the ticked
 * vehicles. Until document boxes exist, the variable ausgenommen holds the exceptions, and werte
 * reads whichever of the two applies. The caller places elemente in its form and hands messages
 * back through fehlerZeigen.
 */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { fehlerzeile } from '../../../kern/seiten/bloecke.ts';
import { auswahlFeld, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { kontoFehlerZeigen } from '../../../konto/seiten/bausteine.ts';
import { getippt } from '../../../routen/seiten/bausteine.ts';
import type { EigenesFahrzeug } from '../../daten/eigeneFahrzeuge.ts';
import * as Freigaben from '../../regeln/freigaben.ts';
import { alsWahl, angehakte, bedingung, einzelhaken, hakenFeld, nurLetzte } from '../bausteine.ts';

type Textfeld = 'email' | 'planAb' | 'ab' | 'bis' | 'gastName' | 'nachweisArt' | 'nachweisBis';

/** An invitation as it is typed. */
export type Einladungswerte = Readonly<Record<Textfeld | 'fahrzeugId' | 'rechte', string>> & {
  readonly fahrzeugIds: readonly string[];
  readonly ausnahmen: readonly string[];
  readonly fixAnteil: boolean;
  readonly bestaetigt: boolean;
};

/**
 * Offered until the kinds of the ticked vehicles have arrived, and for as long as no vehicle is
 * ticked from the start.
 */
const NACHWEISE = ['Führerschein', 'Bootsführerschein', 'Anderer Nachweis'];

/** The fields of an invitation. Proofs and documents follow the vehicles that are ticked. */
export function einladungsfelder(
  eigene: readonly EigenesFahrzeug[],
  sonstAusgenommen: readonly string[],
  bisher?: Einladungswerte | undefined,
) {
  const heute = daten().heute();
  // A single vehicle is ticked beforehand; with two or more the owner has to choose. A draft wins
  // even with an empty list, since ?? passes over only null and undefined.
  const einziges = eigene.length === 1 ? eigene.map(({ id }) => id) : [];
  const angehakt = bisher?.fahrzeugIds ?? einziges;
  const fahrzeuge = hakenFeld('fahrzeugIds', 'Fahrzeuge', alsWahl(eigene), angehakt, {
    leerText: 'Du hast noch kein eigenes Fahrzeug.',
    // The arrow function puts off the access to angebotLaden, a const declared further down;
    // naming it here directly would throw.
    onchange: () => angebotLaden(),
  });
  // The keys have to be the names in Textfeld, because meldungen uses them to match a message to
  // its field. Without a draft the period runs from today to three months later.
  const texte = {
    email: kontoFeld('vl-email', 'E-Mail-Adresse der Person', 'email', bisher?.email, {
      inputmode: 'email',
      maxlaenge: 254,
    }),
    planAb: kontoFeld('vl-planab', 'Planung ab (freiwillig)', 'date', bisher?.planAb, {
      hilfe: Freigaben.TEXT_PLANUNG_FREIGABE,
    }),
    ab: kontoFeld('vl-ab', 'Verleih von (hier gelten die Rechte)', 'date', bisher?.ab ?? heute),
    bis: kontoFeld(
      'vl-bis',
      'Bis (höchstens 12 Monate)',
      'date',
      bisher?.bis ?? Freigaben.plusMonate(heute, 3),
    ),
    gastName: kontoFeld(
      'vl-gast',
      'Name der Person (steht an ihren Einträgen)',
      'text',
      bisher?.gastName,
      { maxlaenge: 40, platzhalter: 'Kim' },
    ),
    nachweisArt: auswahlFeld('vl-nachweis', 'Nachweis, den du gesehen hast', []),
    nachweisBis: kontoFeld(
      'vl-nachweisbis',
      'Nachweis gültig bis (wenn er abläuft)',
      'date',
      bisher?.nachweisBis,
      { hilfe: 'Läuft der Nachweis vor dem Ende der Freigabe ab, ist der Verleih nicht möglich.' },
    ),
  } satisfies Record<Textfeld, unknown>;
  const dokumente = h('div', { class: 'nachgereicht' });
  const fixAnteil = einzelhaken(
    'Anteilige Fixkosten',
    bisher?.fixAnteil ?? false,
    Freigaben.TEXT_FIXANTEIL,
  );
  const bestaetigt = einzelhaken(
    'Ich habe den Nachweis der Person gesehen.',
    bisher?.bestaetigt ?? false,
  );
  const allgemein = fehlerzeile();
  // A message about fahrzeugId appears at the group of vehicle ticks. allgemein has no input of
  // its own, so its bare error line is passed under tel.
  const meldungen = { ...texte, fahrzeugId: fahrzeuge, bestaetigt, allgemein: { tel: allgemein } };

  // The default for gewaehlt is read when the call begins, before replaceChildren throws the old
  // options away. If the chosen kind is among the new ones it is set again; otherwise the browser
  // falls back to the first option.
  const nachweiseAnbieten = (
    arten: readonly string[],
    gewaehlt = texte.nachweisArt.eingabe.value,
  ) => {
    const { eingabe } = texte.nachweisArt;
    eingabe.replaceChildren(...arten.map((art) => h('option', { value: art, text: art })));
    if (arten.includes(gewaehlt)) eingabe.value = gewaehlt;
  };
  let ausgenommen = bisher?.ausnahmen ?? sonstAusgenommen;
  const letztes = nurLetzte();
  const angebotLaden = async () => {
    const gewaehlte = eigene.filter(({ id }) => fahrzeuge.gewaehlte().includes(id));
    // Promise.all keeps the order of the vehicles and fails as a whole, so a vehicle whose request
    // fails does not leave a half-filled offer.
    const angebot = Promise.all(
      gewaehlte.map(async ({ id, name }) => ({
        name,
        arten: await daten().verleihNachweisarten(id),
        dokumente: await daten().verleihDokumente(id),
      })),
    );
    // What stands there stays when the store fails.
    await letztes(angebot, (neues) => {
      // The Set merges equal kinds: two vehicles that both accept 'Führerschein' give one option.
      // With no vehicle ticked the former options stay.
      if (neues.length > 0) nachweiseAnbieten([...new Set(neues.flatMap(({ arten }) => arten))]);
      // The ticks have to be read before replaceChildren discards their boxes; the new boxes are
      // then ticked from ausgenommen.
      if (dokumente.hasChildNodes()) ausgenommen = angehakte(dokumente);
      const gruppen = neues.filter((fahrzeug) => fahrzeug.dokumente.length > 0);
      dokumente.replaceChildren(
        ...gruppen.map((fahrzeug) => {
          const titel = `${fahrzeug.name}: diese Dokumente und Nachweise nicht zeigen (zum Beispiel den Kaufvertrag):`;
          return hakenFeld('ausnahmen', titel, alsWahl(fahrzeug.dokumente), ausgenommen).feld;
        }),
      );
    }).catch(() => {});
  };
  // The kind from a draft is added so that it can be selected even if it is none of the three.
  // Without a draft the empty string is filtered out, and a repeated kind is dropped by the Set.
  nachweiseAnbieten(
    [...new Set([...NACHWEISE, bisher?.nachweisArt ?? ''])].filter(Boolean),
    bisher?.nachweisArt,
  );
  // Not awaited: the fields are returned at once, and the documents appear when they arrive.
  angebotLaden();

  return {
    elemente: [
      fahrzeuge.feld,
      texte.email.feld,
      texte.planAb.feld,
      texte.ab.feld,
      texte.bis.feld,
      bedingung(Freigaben.TEXT_MITNUTZUNG),
      texte.gastName.feld,
      dokumente,
      fixAnteil.feld,
      bedingung(Freigaben.TEXT_BEFAEHIGUNG),
      texte.nachweisArt.feld,
      texte.nachweisBis.feld,
      bestaetigt.feld,
      allgemein,
    ],
    werte(): Einladungswerte {
      // fahrzeugId repeats the first ticked vehicle, or is an empty string when none is ticked.
      const fahrzeugIds = fahrzeuge.gewaehlte();
      return {
        fahrzeugId: fahrzeugIds[0] ?? '',
        fahrzeugIds,
        email: getippt(texte.email.eingabe),
        planAb: getippt(texte.planAb.eingabe),
        ab: getippt(texte.ab.eingabe),
        bis: getippt(texte.bis.eingabe),
        gastName: getippt(texte.gastName.eingabe),
        nachweisArt: getippt(texte.nachweisArt.eingabe),
        nachweisBis: getippt(texte.nachweisBis.eingabe),
        rechte: 'mitnutzen',
        // Till they are there, those that will be ticked.
        ausnahmen: dokumente.hasChildNodes() ? angehakte(dokumente) : ausgenommen,
        fixAnteil: fixAnteil.eingabe.checked,
        bestaetigt: bestaetigt.eingabe.checked,
      };
    },
    // kontoFehlerZeigen takes a whole answer, so the messages are wrapped as a failed one. The
    // form also calls this with an empty object before each new attempt.
    fehlerZeigen(fehler: Meldungen): void {
      kontoFehlerZeigen(meldungen, { ok: false, fehler });
    },
  };
}
