/*
 * Manages the kinds of cost and the payment means that users can extend. Own entries are objects
 * with a history, whereas the built-in kinds are fixed in the rules and only their hidden state is
 * kept, in a settings document. New names are checked for content first and then, in the queue,
 * against the list as it stands.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { alsListe, nurText } from '../../kern/regeln/werte.ts';
import { istGruppe, KOSTENARTEN } from '../regeln/kosten/tabellen.ts';
import {
  type Arteintrag,
  arteintraege,
  gleichnamig,
  type Listeneintrag,
  MAX_ARTNAME,
  MAX_ZAHLUNGSNAME,
  zahlungseintraege,
  zuLang,
} from '../regeln/listen.ts';
import { KOSTENSCHLANGE } from '../regeln/posten.ts';
import { BAR } from '../regeln/reisekasse/kasse.ts';
import { type Geaendert, sichtbarkeitSetzen } from './ausblenden.ts';

const ART = {
  tabelle: 'kostenarten',
  typ: 'kostenart',
  nichtGefunden: 'Diese Art wurde nicht gefunden.',
} as const;

const ZAHLUNGSMITTEL = {
  tabelle: 'zahlungsmittel',
  typ: 'zahlungsmittel',
  nichtGefunden: 'Dieses Zahlungsmittel wurde nicht gefunden.',
} as const;

/** The open lists of kinds of cost and of payment means. */
const kostenlistenDaten = abschnitt({
  /** The built-in kinds in their order, then the own ones by name. */
  async kostenartenListe(): Promise<Arteintrag[]> {
    const [eigene, dokument] = await Promise.all([
      this.mitVerlaufListe('kostenarten', 'kostenart'),
      this.einstellungLesen('kostenarten'),
    ]);
    // Own kinds carry their hidden state in themselves; for the built-in ones it comes from the
    // settings, and a missing document means that none is hidden.
    return arteintraege(eigene, alsListe(dokument?.ausgeblendet));
  },

  async kostenartAnlegen(gruppe: unknown, name: unknown): Promise<Ergebnis<{ id: string }>> {
    if (!istGruppe(gruppe)) return absage({ gruppe: 'Bitte die Gruppe wählen.' });
    const bezeichnung = nurText(name);
    // An empty name gets a message with an example, any other is only checked for its length.
    const meldung = bezeichnung
      ? zuLang(bezeichnung, MAX_ARTNAME)
      : 'Bitte einen Namen für die Art eingeben, zum Beispiel „Kurtaxe“.';
    if (meldung) return absage({ bezeichnung: meldung });
    return nacheinander(KOSTENSCHLANGE, async () => {
      // Names must differ only within a group, so the same name may stand in two groups. List and
      // write share one turn in the queue; otherwise two equal names sent together could both
      // pass.
      const arten = (await this.kostenartenListe()).filter((art) => art.gruppe === gruppe);
      if (gleichnamig(arten, bezeichnung)) {
        return absage({ bezeichnung: 'Diese Art gibt es in dieser Gruppe schon.' });
      }
      const werte = { bezeichnung, gruppe, ausgeblendet: 'nein' };
      return this.mitVerlaufAnlegen('kostenarten', 'kostenart', 'kart', werte);
    });
  },

  async kostenartAusblenden(
    wert: string,
    ausblenden: boolean,
  ): Promise<Ergebnis<{ id?: string; geaendert?: boolean }>> {
    // A value that is not built in is taken as the id of an own kind, and an unknown one ends
    // there as not found.
    if (!KOSTENARTEN.some((art) => art.wert === wert)) {
      return sichtbarkeitSetzen(this, ART, wert, ausblenden);
    }
    await this.einstellungAendern('kostenarten', (bisher) => {
      // The value is taken out first in either case, so hiding twice does not list it twice: from
      // [a, b], hiding b gives [a, b] again and showing it gives [a].
      const andere = alsListe(bisher?.ausgeblendet)
        .map(String)
        .filter((art) => art !== wert);
      return { id: 'kostenarten', ausgeblendet: ausblenden ? [...andere, wert] : andere };
    });
    return { ok: true };
  },

  /** Cash first, then the own ones by name. */
  async zahlungsmittelListe(): Promise<Listeneintrag[]> {
    return zahlungseintraege(await this.mitVerlaufListe('zahlungsmittel', 'zahlungsmittel'));
  },

  async zahlungsmittelAnlegen(name: unknown): Promise<Ergebnis<{ id: string }>> {
    const bezeichnung = nurText(name);
    const meldung = bezeichnung
      ? zuLang(bezeichnung, MAX_ZAHLUNGSNAME)
      : 'Bitte eine Bezeichnung eingeben, zum Beispiel „Kreditkarte“. Keine Karten- oder Kontonummern.';
    if (meldung) return absage({ bezeichnung: meldung });
    return nacheinander(KOSTENSCHLANGE, async () => {
      // The comparison includes the built-in cash entry, as the list contains it.
      if (gleichnamig(await this.zahlungsmittelListe(), bezeichnung)) {
        return absage({ bezeichnung: 'Dieses Zahlungsmittel gibt es schon.' });
      }
      const werte = { bezeichnung, ausgeblendet: 'nein' };
      return this.mitVerlaufAnlegen('zahlungsmittel', 'zahlungsmittel', 'zm', werte);
    });
  },

  async zahlungsmittelAusblenden(id: string, ausblenden: boolean): Promise<Geaendert> {
    // Cash is no stored object, and the boxes depend on it, so it is turned away before the
    // search.
    if (id === BAR) return absage({ allgemein: '„Bar“ gehört zur Kasse und bleibt immer da.' });
    return sichtbarkeitSetzen(this, ZAHLUNGSMITTEL, id, ausblenden);
  },
});

type KostenlistenDaten = typeof kostenlistenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends KostenlistenDaten {}
}
