/*
 * Works out which quick buttons a kind of vehicle shows, and stores or resets the user's own
 * layout of them. Layouts of all kinds of vehicle share one settings document, so each write
 * passes through `einstellungAendern` and alters the entry of one kind. Saving first runs the
 * reading method, because the slots are checked against the offer that it builds.
 */
import { artSicher, gehoertZu, knoten } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';

const DOKUMENT = 'schnellknoepfe';

const schnellknopfDaten = abschnitt({
  /** First creates the kinds that the standard layout and the cockpit rely on. */
  async schnellknoepfeFuerFahrzeugart(artId: string): Promise<Logbuch.Knopfbelegung> {
    const wasser = Logbuch.istWasserArt(artId);
    // The preparing calls are awaited one after another and before the list of kinds is read
    // below, otherwise the offer would lack the kinds they have just created.
    await this.ereignisartenAusVorschlaegen();
    if (wasser) await this.wasserArtenSichern();
    await this.vorbereitenWennPlatz(() => this.werkzeugArtenEinmalSichern());
    if (gehoertZu(artId, 'segelboot')) {
      await this.vorbereitenWennPlatz(() => this.segelArtenSichern());
    }
    const [arten, dokument, geraet] = await Promise.all([
      this.ereignisartenListe(),
      this.einstellungLesen(DOKUMENT),
      this.geraetEinstellungen(),
    ]);
    const angebot = Logbuch.schnellAngebot(arten, artId);
    const belegung = Logbuch.schnellBelegung(dokument, artId);
    // `null` means that no layout was chosen, and it stays `null` so that the standard applies. An
    // empty list is truthy and remains a layout of its own.
    const keys = belegung.keys && Logbuch.schnellVertreten(belegung.keys, arten);
    const feste = Logbuch.ABLAUF[artSicher(artId).welt] ?? [];
    // Events that belong to the fixed course of this vehicle's world get no quick button as well.
    // Buttons of other types stay, even under the same name.
    const knoepfeAlle = Logbuch.schnellKnoepfe({ ...belegung, keys }, angebot, wasser).filter(
      ({ typ, name }) => typ !== 'ereignis' || !Logbuch.heisst(name, ...feste),
    );
    // The device may show fewer buttons than the layout holds. With 9 in the layout and 6 left
    // here, `versteckt` is 3.
    const knoepfe = Logbuch.schnellAufGeraet(knoepfeAlle, geraet.knoepfe);
    return {
      artId,
      angebot,
      knoepfeAlle,
      knoepfe,
      sonstige: Logbuch.schnellSonstige(knoepfe, angebot),
      eigene: belegung.eigene,
      von: belegung.von,
      standard: belegung.keys === null,
      max: Logbuch.MAX_SCHNELL,
      geraetMax: geraet.knoepfe,
      geraetGesetzt: geraet.knoepfeGesetzt,
      versteckt: knoepfeAlle.length - knoepfe.length,
    };
  },

  /** Empty slots are closed up; a message names its slot as `s1`, `s2` and so on. */
  async schnellknoepfeSetzen(
    artId: string,
    slots: readonly unknown[],
  ): Promise<Ergebnis<{ id: string; anzahl: number }>> {
    if (!knoten(artId)) return absage({ allgemein: 'Diese Fahrzeugart gibt es nicht.' });
    const { angebot } = await this.schnellknoepfeFuerFahrzeugart(artId);
    const plaetze = slots.slice(0, Logbuch.MAX_SCHNELL).map(alsText);
    // Checked before the gaps are closed, so that a message names the slot the user filled. `['a',
    // '', 'b']` is checked as slots 1 and 3 and then stored as two keys.
    const fehler = platzMeldungen(plaetze, angebot);
    if (hatMeldung(fehler)) return absage(fehler);
    const keys = plaetze.filter(Boolean);
    await this.einstellungAendern(DOKUMENT, (bisher) =>
      Logbuch.schnellDokumentSetzen(bisher, artId, keys),
    );
    return { ok: true, id: artId, anzahl: keys.length };
  },

  async schnellknoepfeZuruecksetzen(
    artId: string,
  ): Promise<{ ok: true; id: string; geaendert: boolean }> {
    let geaendert = false;
    await this.einstellungAendern(DOKUMENT, (bisher) => {
      // Whether there is anything to reset is known only in here, where the current document is at
      // hand, so the answer leaves through the outer variable.
      geaendert = Array.isArray(bisher?.belegung?.[artId]);
      return geaendert ? Logbuch.schnellDokumentZuruecksetzen(bisher, artId) : null;
    });
    return { ok: true, id: artId, geaendert };
  },
});

type SchnellknopfDaten = typeof schnellknopfDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends SchnellknopfDaten {}
}

/**
 * Reports at most one message per slot. For `['a', '', 'a']` with a known `a`, the result has only
 * `s3`, which points to button 1; the first use of a key is never blamed.
 */
function platzMeldungen(plaetze: readonly string[], angebot: Logbuch.SchnellAngebot): Meldungen {
  const fehler: Meldungen = {};
  for (const [i, key] of plaetze.entries()) {
    // Several empty slots are allowed; without this they would be reported as unknown.
    if (key === '') continue;
    const knopf = angebot.alle.find((einer) => einer.key === key);
    const erster = plaetze.indexOf(key);
    if (!knopf) {
      fehler[`s${i + 1}`] = 'Das gibt es für diese Fahrzeugart nicht (mehr). Wähle etwas anderes.';
    } else if (erster < i) {
      fehler[`s${i + 1}`] = `„${knopf.name}“ liegt schon auf Knopf ${erster + 1}.`;
    }
  }
  return fehler;
}
