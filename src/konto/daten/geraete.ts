import { abschnitt } from '../../kern/daten/daten.ts';
import { alsListe, alsText, istTafel } from '../../kern/regeln/werte.ts';
import { dienstRuf } from './dienstfrage.ts';

const GERAETE_ALT =
  'Der Dienst kennt die Geräteliste noch nicht. Er muss auf den Stand von Drovalin 2.0.117 gebracht werden.';

export interface Kontogeraet {
  readonly kennung: string;
  readonly name: string;
  readonly erstelltAm: string;
  readonly laeuftAb: string;
  readonly eigenes: boolean;
}

type Fehlschlag = { ok: false; fehler: string; abgelaufen: boolean };

/** The devices that are signed in to the account. */
const geraeteDaten = abschnitt({
  async kontoGeraete(): Promise<{ ok: true; geraete: Kontogeraet[] } | Fehlschlag> {
    const antwort = await dienstRuf(this, 'GET', '/konto/geraete');
    if (!antwort.ok) return fehlschlag(antwort, antwort.status === 404);
    const geraete = alsListe(antwort.json['geraete'])
      .filter(istTafel)
      .map((g) => ({
        kennung: alsText(g['kennung']),
        name: alsText(g['name']),
        erstelltAm: alsText(g['erstelltAm']),
        laeuftAb: alsText(g['laeuftAb']),
        eigenes: Boolean(g['eigenes']),
      }));
    return { ok: true, geraete };
  },

  /**
   * `passwortEntfernt` when the account had one: from then on only codes sign in. `weitereAbgemeldet` when
   * other devices had signed in with a password, for they go along.
   */
  async kontoGeraetAbmelden(
    kennung: unknown,
  ): Promise<{ ok: true; passwortEntfernt: boolean; weitereAbgemeldet: boolean } | Fehlschlag> {
    const body = { kennung: alsText(kennung) };
    const antwort = await dienstRuf(this, 'POST', '/konto/geraet-abmelden', body);
    if (antwort.ok) {
      const { passwortEntfernt, weitereAbgemeldet } = antwort.json;
      return {
        ok: true,
        passwortEntfernt: passwortEntfernt === true,
        weitereAbgemeldet: weitereAbgemeldet === true,
      };
    }
    return fehlschlag(antwort, antwort.status === 404 && antwort.feld !== 'kennung');
  },
});

type GeraeteDaten = typeof geraeteDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends GeraeteDaten {}
}

/** A service that is too old for the call says only that it doesn't know it. */
function fehlschlag(
  { fehler, status }: { fehler: string; status?: number | undefined },
  zuAlt: boolean,
): Fehlschlag {
  return { ok: false, fehler: zuAlt ? GERAETE_ALT : fehler, abgelaufen: status === 401 };
}
