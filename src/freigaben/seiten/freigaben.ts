/*
 * Builds the two pages that rest on the account's list of lendings, one for lending and one for
 * control codes. After the sign-in check it asks three things at once and hands them to
 * `dienstSeite` as a single question, whose answer picks the blocks to show.
 */
import { NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import { hilfe, knopfreihe, spalten, warnzeile } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import type { Dienstabsage } from '../../konto/daten/dienstfrage.ts';
import { dienstSeite, freigabenMitKonto } from './dienstseite.ts';
import { kontrollFreigabe } from './kontrollpapiere.ts';
import { fahrzeugVerleihen } from './verleih/einladung.ts';
import { vonMirGeliehen } from './verleih/geliehen.ts';
import { vonMirVerliehen } from './verleih/verliehen.ts';

/** The lendings of the account, or with `kontrolle` its control codes. */
export function seiteFreigaben(teil?: 'kontrolle'): Promise<void> {
  const titel = teil === 'kontrolle' ? 'Kontrollpapiere' : 'Verleih';
  return freigabenMitKonto(titel, (weg) => {
    // All three run together and count as one answer, so the page waits for the slowest, and a
    // single failure fails them all.
    const frage = Promise.all([
      daten().freigabeListe(),
      daten().freigabeFahrzeuge(),
      daten().kontoEinstellung(),
    ]);
    return dienstSeite(
      { titel, weg, zurueck: '#/funktionen' },
      frage,
      ([liste, eigene, { fremdeDaten }]) => {
        // Without a list neither page has anything to work on, so the reason takes the place of
        // all forms.
        if (!liste.ok) return { titel, inhalt: ohneListe(liste) };
        const inhalt =
          teil === 'kontrolle'
            ? kontrollFreigabe(liste.kontrollen, eigene)
            : spalten(fahrzeugVerleihen(eigene, liste), [
                vonMirVerliehen(liste.gegeben, eigene),
                vonMirGeliehen(liste.erhalten, fremdeDaten !== null),
              ]);
        return { titel, inhalt };
      },
    );
  });
}

/**
 * An ended sign-in gets a way to the account; for other refusals a hint must do, as signing in
 * again would not help.
 */
function ohneListe({ fehler, abgelaufen }: Dienstabsage) {
  return [
    warnzeile('gefahr', fehler['allgemein'] ?? NICHT_GEKLAPPT),
    abgelaufen
      ? knopfreihe(verweis('Zum Konto', '#/konto', 'knopf'))
      : hilfe('Geht das Konto sonst? Dann kennt dieser Dienst den Verleih vielleicht noch nicht.'),
  ];
}
