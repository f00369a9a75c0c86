/*
 * Describes the form fields of persons and animals and checks what was entered for them. Each
 * check first runs `pruefeWerte` over its field list and then adds its own rules to the `werte`
 * and `fehler` that come back. `ok` is worked out last, since a message added after it would not
 * count.
 */
import { hatMeldung } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import type { Objekt } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';

/**
 * Merges two more tables into the interface `Saetze`; this exists for the type checker alone and
 * adds nothing at run time.
 */
declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    personen: Objekt;
    tiere: Objekt;
  }
}

export const FUNKTIONEN = ['Skipper', 'Fahrer', 'Crew', 'Beifahrer', 'Gast'] as const;

export const TIERARTEN = [
  'Hund',
  'Katze',
  'Frettchen',
  'Vogel',
  'Pferd',
  'Kleintier',
  'Sonstiges',
] as const;

/** Birth date, residence and identity data belong to a person's proofs, not to the person. */
export function personFelder(): Feld[] {
  return [
    {
      key: 'funktionen',
      label: 'Funktionen',
      typ: 'mehrfach',
      optionen: [...FUNKTIONEN],
      hilfe:
        'Was die Person übernehmen kann. In einer Aktivität wird sie dann zum Beispiel als Skipper oder Crew eingesetzt.',
    },
    { key: 'email', label: 'E-Mail', typ: 'text', hilfe: 'Freiwillig' },
    { key: 'telefon', label: 'Telefon', typ: 'text', hilfe: 'Freiwillig' },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

export function tierFelder(): Feld[] {
  return [
    { key: 'tierart', label: 'Tierart', typ: 'auswahl', optionen: [...TIERARTEN] },
    {
      key: 'chipnummer',
      label: 'Chipnummer',
      typ: 'text',
      hilfe: 'Die Nummer des Mikrochips, meist 15 Ziffern. Freiwillig.',
    },
    { key: 'notiz', label: 'Notiz', typ: 'text' },
  ];
}

const MIT_NAMEN = { bezeichnungFehler: 'Bitte einen Namen eingeben.' };

export function pruefePerson(roh: Rohwerte, jahr: number): Pruefung {
  const { werte, fehler } = pruefeWerte(personFelder(), roh, jahr, MIT_NAMEN);
  const email = alsText(werte['email']);
  const telefon = alsText(werte['telefon']);
  // Both contact fields are optional, so an empty one skips its pattern. The address needs exactly
  // one @ and a dot with something on either side after it, which is why `anna@boot` is refused.
  if (email && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) {
    fehler['email'] = 'Das ist keine gültige E-Mail-Adresse.';
  }
  // The minimum of five counts every permitted character, separators included: `1234` is too
  // short, and a single letter refuses the whole number.
  if (telefon && !/^[\d +\-/()]{5,}$/.test(telefon)) {
    fehler['telefon'] = 'Bitte nur Ziffern, Leerzeichen und + - / ( ) eingeben.';
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

export function pruefeTier(roh: Rohwerte, jahr: number): Pruefung {
  const { werte, fehler } = pruefeWerte(tierFelder(), roh, jahr, MIT_NAMEN);
  // `??=` keeps a message that `pruefeWerte` has already set, such as the one for a kind of animal
  // outside the list.
  if (!werte['tierart']) fehler['tierart'] ??= 'Bitte die Tierart wählen.';
  if (werte['chipnummer']) {
    // Spaces and hyphens go before the digits are counted, so `276 0981-0012 3456` becomes the 15
    // digits 276098100123456 and is stored like that. From 9 to 15 digits pass; otherwise `werte`
    // keeps the number as it was and only the message is added.
    const ziffern = alsText(werte['chipnummer']).replace(/[\s-]/g, '');
    if (/^\d{9,15}$/.test(ziffern)) werte['chipnummer'] = ziffern;
    else fehler['chipnummer'] = 'Die Chipnummer besteht aus Ziffern, meist 15.';
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}
