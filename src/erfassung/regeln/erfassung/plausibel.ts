/*
 * Gathers what speaks against entered values, as pairs of a role and a text to show, and changes
 * none of them. Dates in no valid form come first, then dates that contradict today or each other,
 * then names, then what the kind of document checks for itself. One field can get several
 * objections; a kind that artVon does not find gets none.
 */
import type { Angabenwerte, Bedenken } from './arten/art.ts';
import { artVon } from './artentabelle.ts';
import { istIsoDatum } from './datum.ts';
import { leer, normal } from './texte.ts';

/** What speaks against the values that are about to be saved. */
export function plausibel(
  artId: string,
  werte: Angabenwerte,
  heute = new Date().toISOString().slice(0, 10),
): Bedenken[] {
  const art = artVon(artId);
  if (!art) return [];
  const kaputteDaten = art.angaben
    .filter(
      ({ rolle, typ }) => typ === 'datum' && !leer(werte[rolle]) && !istIsoDatum(werte[rolle]),
    )
    .map(({ rolle }) => {
      return {
        rolle,
        text: 'Das ist kein gültiges Datum. Bitte als Tag.Monat.Jahr eintragen.',
      };
    });
  return [
    ...kaputteDaten,
    ...zeiten(werte, heute),
    ...namen(werte),
    ...(art.pruefen?.(werte, { heute }) ?? []),
  ];
}

function* zeiten({ geburtsdatum, ausgestelltAm }: Angabenwerte, heute: string): Iterable<Bedenken> {
  if (istIsoDatum(geburtsdatum)) {
    // Only calendar years count: who was born on 1905-01-01 passes through all of 2025 with 120
    // and gets an objection from 2026 on, with 121.
    const jahre = Number(heute.slice(0, 4)) - Number(geburtsdatum.slice(0, 4));
    // ISO dates in text form sort by time, so comparing strings is enough.
    if (geburtsdatum > heute) {
      yield { rolle: 'geburtsdatum', text: 'Das Geburtsdatum liegt in der Zukunft.' };
    } else if (jahre > 120) {
      yield { rolle: 'geburtsdatum', text: 'Das Geburtsdatum liegt mehr als 120 Jahre zurück.' };
    }
  }
  if (istIsoDatum(ausgestelltAm) && ausgestelltAm > heute) {
    yield { rolle: 'ausgestelltAm', text: 'Das Ausstellungsdatum liegt in der Zukunft.' };
  }
  if (geburtsdatum && ausgestelltAm && ausgestelltAm < geburtsdatum) {
    yield { rolle: 'ausgestelltAm', text: 'Das Dokument wurde vor der Geburt ausgestellt.' };
  }
}

function* namen(werte: Angabenwerte): Iterable<Bedenken> {
  for (const rolle of ['nachname', 'vorname']) {
    const name = werte[rolle] ?? '';
    if (leer(name)) continue;
    if (/\d/.test(name)) yield { rolle, text: 'In einem Namen stehen keine Ziffern.' };
    // Letters of any script count, and the larger length decides, so two letters suffice even
    // where normal leaves fewer.
    const buchstaben = name.replace(/\P{L}/gu, '');
    if (Math.max(normal(name).length, buchstaben.length) < 2)
      yield { rolle, text: 'Der Name ist sehr kurz.' };
  }
}
