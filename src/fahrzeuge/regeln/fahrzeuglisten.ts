/*
 * Handles the fields in which a trailer names other vehicles: it offers the possible choices,
 * finds the members that a change adds, and checks those. The map from zusaetzlicheGlieder has the
 * form that listenMeldungen expects. Choice and check share the suitability test in EIGNET_SICH,
 * so both apply the same rule for the kind of vehicle.
 */
import type { Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { alsListe, type Werte } from '../../kern/regeln/werte.ts';
import { aktive } from './bestand.ts';
import { type Fahrzeugstand, nameVon } from './fahrzeug.ts';
import { art, felder, istAnhaenger } from './fahrzeugarten/index.ts';
import { fahrzeugwahl } from './fahrzeugwahl.ts';

/** The fields that name other vehicles: what pulls a trailer, and which boats fit on it. */
export type Listenfeld = 'zugfahrzeuge' | 'bootsliste';
export type Listenauswahl = Readonly<Record<Listenfeld, readonly Wahl[]>>;

/**
 * Its keys also serve as the list of known list fields, which listenfelder uses to pick them out
 * of a kind's fields.
 */
const EIGNET_SICH: Readonly<Record<Listenfeld, (artId: string) => boolean>> = {
  zugfahrzeuge: (artId) => art(artId)?.welt === 'land' && !istAnhaenger(artId),
  bootsliste: (artId) => art(artId)?.welt === 'wasser',
};

/**
 * Sentence endings: gliedMeldung puts the quoted vehicle name in front, as in „Name“ ist kein
 * Boot.
 */
const UNGEEIGNET: Readonly<Record<Listenfeld, string>> = {
  zugfahrzeuge: 'kann keinen Anhänger ziehen. Gewählt werden Landfahrzeuge mit Antrieb.',
  bootsliste: 'ist kein Boot.',
};

/** The vehicles that a trailer can name, without itself. */
export function listenauswahl(
  staende: readonly Fahrzeugstand[],
  eigeneId: string | null,
): Listenauswahl {
  const andere = aktive(staende).filter(({ fahrzeug }) => fahrzeug.id !== eigeneId);
  const auswahl = (feld: Listenfeld) =>
    fahrzeugwahl(
      andere.filter(({ fahrzeug }) => EIGNET_SICH[feld](fahrzeug.art)),
      { mitArt: true },
    );
  return { zugfahrzeuge: auswahl('zugfahrzeuge'), bootsliste: auswahl('bootsliste') };
}

/** The members of the kind's vehicle lists that the values have and the others lack. */
export function zusaetzlicheGlieder(
  artId: string,
  werte: Werte,
  andere: Werte | null,
): ReadonlyMap<Listenfeld, readonly string[]> {
  // Only lists that the kind has are compared, so leftover values of another kind's list are
  // ignored. With ['a', 'b'] against ['a'], the entry holds ['b']; a list without additions gets
  // no entry.
  return new Map(
    listenfelder(artId).flatMap((feld) => {
      const bekannte = alsListe(andere?.[feld]);
      const glieder = alsListe(werte[feld]).map(String);
      const zusaetzliche = glieder.filter((id) => !bekannte.includes(id));
      return zusaetzliche.length > 0 ? [[feld, zusaetzliche] as const] : [];
    }),
  );
}

/** Checks what a change adds; what stood in a list before stays whatever became of it. */
export function listenMeldungen(
  neue: ReadonlyMap<Listenfeld, readonly string[]>,
  eigeneId: string | null,
  staende: readonly Fahrzeugstand[],
): Meldungen {
  const meldungen: Meldungen = {};
  for (const [feld, ids] of neue) {
    // Each field reports one message, that of its first unsuitable member.
    const meldung = ids.map((id) => gliedMeldung(feld, id, eigeneId, staende)).find(Boolean);
    if (meldung) meldungen[feld] = meldung;
  }
  return meldungen;
}

function listenfelder(artId: string): Listenfeld[] {
  return felder(artId)
    .map(({ key }) => key)
    .filter((key): key is Listenfeld => key in EIGNET_SICH);
}

function gliedMeldung(
  feld: Listenfeld,
  id: string,
  eigeneId: string | null,
  staende: readonly Fahrzeugstand[],
): string | null {
  // A null own id matches no member, so this test passes for a vehicle without an id.
  if (id === eigeneId) return 'Ein Fahrzeug kann nicht zu sich selbst gehören.';
  // Searches all vehicles and not just the active ones, so that one given away gets its own
  // message below instead of "not found".
  const stand = staende.find(({ fahrzeug }) => fahrzeug.id === id);
  if (!stand) return 'Ein gewähltes Fahrzeug wurde nicht gefunden.';
  const name = `„${nameVon(stand)}“`;
  if (stand.fahrzeug.abgabe) return `${name} ist abgegeben und steht nicht zur Auswahl.`;
  return EIGNET_SICH[feld](stand.fahrzeug.art) ? null : `${name} ${UNGEEIGNET[feld]}`;
}
