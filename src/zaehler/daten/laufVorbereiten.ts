/*
 * Works out what a switch on or off has to write and returns it together with the answer, leaving
 * the saving of the run to the caller. A start passes its checks, picks a supply, secures an hour
 * counter and appends a new run. A stop finds the open run, fixes its end and derives the new
 * reading. The hour counter is the exception: if it is missing, it is created during the
 * preparation. That is why the refusals come first.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Schreibeintrag } from '../../kern/daten/speicher/index.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { ausgebautBis, type Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import * as Komponenten from '../../komponenten/regeln/komponenten/index.ts';
import { abdruck } from '../../konto/regeln/dienstform/kanonisch.ts';
import { zaehlerInGebrauch } from '../regeln/gebrauch.ts';
import {
  type Gestartet,
  type Gestoppt,
  type Lauf,
  laeufeVon,
  laufWort,
  mitLauf,
  nichtGefunden,
  offenerLauf,
} from '../regeln/lauf.ts';
import { beenden, startzeit, stoppzeit, type Zeitwunsch } from '../regeln/laufzeiten.ts';
import { ZAEHLERSCHLANGE } from '../regeln/staende.ts';
import { type Versorgungswunsch, versorgungWaehlen } from '../regeln/versorgungswahl.ts';

export type Laufwunsch = Zeitwunsch & Versorgungswunsch;

/** `schreiben` belongs in one transaction. */
export type Vorbereitet<E> = Ergebnis<{ schreiben: Schreibeintrag[]; ergebnis: { ok: true } & E }>;

/**
 * Spread into a new run so that the fields of its end are present as null from the start.
 */
const UNBEENDET = {
  stopp: null,
  standVorher: null,
  standNachher: null,
  standId: null,
  stunden: null,
};

/**
 * What a switch has to write. The caller of a preparation holds `ZAEHLERSCHLANGE` until its own
 * transaction is done.
 */
const laufVorbereitenDaten = abschnitt({
  async verbraucherLaufVorbereiten(
    art: string,
    komponenteId: string,
    wunsch: Laufwunsch = {},
  ): Promise<Vorbereitet<Gestartet | Gestoppt>> {
    // Only `ein` means a start; each other value is handled as a stop.
    return art === 'ein'
      ? this.laufStartVorbereiten(komponenteId, wunsch)
      : this.laufStoppVorbereiten(komponenteId, wunsch);
  },

  /** `alsMotor` takes only an engine, and asks for no supply. */
  async laufStartVorbereiten(
    komponenteId: string,
    wunsch: Laufwunsch,
    alsMotor = false,
  ): Promise<Vorbereitet<Gestartet>> {
    const [stand, dokument, spannungen] = await Promise.all([
      this.komponenteLaden(komponenteId),
      this.laufDokument(),
      this.spannungenListe(),
    ]);
    // A missing component and one that cannot run get the same answer. The wording follows
    // `alsMotor`, as there may be no component to ask.
    if (!stand || !kannStarten(stand, alsMotor)) return absage(nichtGefunden(laufWort(alsMotor)));
    const eigene = laeufeVon(dokument.laeufe, komponenteId);
    // Checked before the counter is secured, so a refused start leaves no new counter behind.
    const hindernis = starthindernis(stand, eigene, this.heute());
    if (hindernis) return absage({ allgemein: hindernis });
    const wahl = alsMotor
      ? null
      : versorgungWaehlen(stand, { komponenten: stand.alle, spannungen }, wunsch);
    // An engine has null here and passes; for others a failed choice of supply ends the start and
    // is returned unchanged.
    if (wahl && !wahl.ok) return wahl;
    const { fahrzeugId } = stand.komponente;
    const zaehler = await stundenzaehlerSichern(this, fahrzeugId, komponenteId);
    if (!zaehler.ok) {
      return absage({
        allgemein: 'Der Zähler für die Betriebsstunden konnte nicht angelegt werden.',
      });
    }
    const { start, vomEreignis } = startzeit(eigene, wunsch, this.jetzt());
    // The last two spreads add keys only when there is something to add: without an event
    // `startEreignisId` is absent, and an engine gets no supply fields.
    const lauf: Lauf = {
      id: neueId('ml'),
      fahrzeugId,
      komponenteId,
      zaehlerId: zaehler.id,
      start,
      ...UNBEENDET,
      ...(wunsch.ereignisId && { startEreignisId: wunsch.ereignisId }),
      ...wahl?.versorgung,
    };
    // The stored run may lack the supply fields, while the answer names them as null.
    const { id, versorgungName: versorgung = null, stromQuelle = null } = lauf;
    // The new run goes into a copied list, so the loaded document itself stays unchanged.
    return {
      ok: true,
      schreiben: [
        { tabelle: 'einstellungen', objekt: { ...dokument, laeufe: [...dokument.laeufe, lauf] } },
      ],
      ergebnis: { ok: true, id, start, name: nameVon(stand), vomEreignis, versorgung, stromQuelle },
    };
  },

  /** An open run can be stopped whatever has become of its component and its counter. */
  async laufStoppVorbereiten(
    komponenteId: string,
    wunsch: Zeitwunsch,
    alsMotor = false,
  ): Promise<Vorbereitet<Gestoppt>> {
    const [stand, dokument] = await Promise.all([
      this.komponenteLaden(komponenteId),
      this.laufDokument(),
    ]);
    // The component may be gone by now, so `alsMotor` can settle the wording without it.
    const wort = laufWort(alsMotor || Komponenten.istMotor(stand?.komponente));
    const offen = offenerLauf(dokument.laeufe, komponenteId);
    if (!offen) return absage({ allgemein: `${wort.subjekt} läuft nicht.` });
    // One moment is taken for the whole stop, so the check of the end and the new reading use the
    // same present.
    const jetzt = this.jetzt();
    const zeit = stoppzeit(offen, wunsch, jetzt);
    if (!zeit.ok) return zeit;
    // Comes after the time check, because it may create a replacement counter, which a refused
    // stop should not leave behind.
    const zaehlerId = await zaehlerDesLaufs(this, offen);
    if (!zaehlerId) {
      return absage({ allgemein: 'Der Zähler für die Betriebsstunden wurde nicht gefunden.' });
    }
    const letzter = await this.neuesterStand(zaehlerId);
    // All readings are only read where one of them can have been taken during the run.
    const abgelesen =
      letzter && letzter.erstelltAm > offen.start ? await this.letzteAblesung(zaehlerId) : null;
    // The checked time is spread last and so wins over the wish where both have the same key.
    const stoppen = { ...wunsch, ...zeit };
    // The counter id is put over the one in the run, since it differs when a replacement was
    // needed.
    const ende = beenden({ ...offen, zaehlerId }, stoppen, { letzter, abgelesen }, wort, jetzt);
    // A vanished component leaves the name empty but does not prevent the stop. The answer also
    // tells when the counter had no reading before this one.
    const name = stand ? nameVon(stand) : '';
    return {
      ok: true,
      schreiben: [
        { tabelle: 'zaehlerstaende', objekt: ende.stand },
        { tabelle: 'einstellungen', objekt: mitLauf(dokument, ende.lauf) },
      ],
      ergebnis: { ...zeit, id: offen.id, name, stand: ende.stand.wert, ohneStartstand: !letzter },
    };
  },

  /** The hour counter of a component, which is created when it has none. */
  async verbraucherZaehler(
    fahrzeugId: string,
    komponenteId: string,
  ): Promise<Ergebnis<{ id: string }>> {
    // Queues itself because it is called on its own; the preparations use `stundenzaehlerSichern`
    // directly, as their caller already holds the queue.
    return nacheinander(ZAEHLERSCHLANGE, () =>
      stundenzaehlerSichern(this, fahrzeugId, komponenteId),
    );
  },

  async motorZaehler(fahrzeugId: string, komponenteId: string): Promise<Ergebnis<{ id: string }>> {
    return this.verbraucherZaehler(fahrzeugId, komponenteId);
  },
});

type LaufVorbereitenDaten = typeof laufVorbereitenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends LaufVorbereitenDaten {}
}

function kannStarten({ komponente, aktuell }: Komponentenstand, alsMotor: boolean): boolean {
  // For an engine the kind alone decides; for other components their current values count too.
  return alsMotor
    ? Komponenten.istMotor(komponente)
    : Komponenten.kannLaufen(komponente, aktuell.werte);
}

/**
 * Gives a sentence for the first obstacle found, or a falsy value when the start is free. Being
 * hidden stops a consumer but not an engine.
 */
function starthindernis(stand: Komponentenstand, eigene: readonly Lauf[], heute: string) {
  const { komponente } = stand;
  const istMotor = Komponenten.istMotor(komponente);
  const { subjekt } = laufWort(istMotor);
  if (ausgebautBis(stand, heute)) return `${subjekt} ist ausgebaut.`;
  if (komponente.ausgeblendet && !istMotor) return `${subjekt} ist ausgeblendet.`;
  return offenerLauf(eigene, komponente.id) && `${subjekt} läuft schon.`;
}

async function zaehlerDesLaufs(tuer: Daten, lauf: Lauf): Promise<string | null> {
  // The counter noted at the start is kept as long as it exists, even if another would be chosen
  // today. Otherwise the component's current or a newly created counter steps in, and null says
  // that this failed.
  if (await tuer.speicher.holen('zaehler', lauf.zaehlerId)) return lauf.zaehlerId;
  const ersatz = await stundenzaehlerSichern(tuer, lauf.fahrzeugId, lauf.komponenteId);
  return ersatz.ok ? ersatz.id : null;
}

async function stundenzaehlerSichern(
  tuer: Daten,
  fahrzeugId: string,
  komponenteId: string,
): Promise<Ergebnis<{ id: string }>> {
  const zaehler = await tuer.zaehlerListe(fahrzeugId);
  // A counter in use is reused, so repeated calls do not pile up counters.
  const vorhanden = zaehlerInGebrauch(zaehler, { art: 'stunden', komponenteId });
  if (vorhanden) return { ok: true, id: vorhanden.zaehler.id };
  // The id is derived from vehicle and component instead of being random, so the same pair leads
  // to the same id. The first colon becomes a dash: `a:1` would give `za-a-1`.
  const platz = abdruck(`${fahrzeugId} ${komponenteId}`).replace(':', '-');
  return tuer.zaehlerAnlegen(
    fahrzeugId,
    komponenteId,
    'stunden',
    { bezeichnung: 'Betriebsstunden' },
    `za-${platz}`,
  );
}
