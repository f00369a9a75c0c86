// The three things that the component form can be opened for, each as what sets it apart.
import { type Fahrzeug, nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import { leihInfo } from '../../../freigaben/regeln/leihe.ts';
import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { abbrechen } from '../../../kern/seiten/verweis.ts';
import { hashParam, weiterAdresse } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { gehoertZumFahrzeug, type Komponentenstand } from '../../regeln/komponente.ts';
import * as Komponenten from '../../regeln/komponenten/index.ts';
import { komponentenAdresse, krumenUnter } from '../krumen.ts';
import { hashMitEntwurf } from './entwurf.ts';
import { serieBeenden, serienhinweise, serienschritt } from './serie.ts';
import { anfangszustand, type Formularzustand } from './zustand.ts';

/**
 * What the form page needs to know about its occasion. The page reads these members and does not
 * ask which of the three functions below made them.
 */
export interface Vorhaben {
  readonly titel: string;
  readonly krumen: readonly Krume[];
  /** Stands between the heading and the form. */
  readonly intro: Kind;
  /**
   * The vehicle also for a part deep down; it is handed on when the form is parked for a new tank.
   */
  readonly fahrzeugId: string;
  readonly komponenten: readonly Komponentenstand[];
  /**
   * Used only if there is neither a parked draft nor a kept state.
   */
  readonly anfang: Formularzustand;
  readonly haupt: boolean;
  /**
   * Asked for a new main component only; a part has no kind, and a change shows it as fixed text.
   */
  readonly fragtArt?: boolean;
  /** A borrower says whether the new part stays with the vehicle. */
  readonly fragtBesitz?: boolean;
  /** Where the form leads, saved or not. */
  readonly zurueck: string;
  /** There is the next step of the same task. */
  readonly folgt?: boolean;
  /** Takes the place of „Abbrechen“. */
  readonly ausweg?: Kind;
  /**
   * The state is passed besides the input because it holds what `roh` lacks: the kind for a new
   * main component, the `stand` for a change.
   */
  readonly speichern: (roh: Rohwerte, z: Formularzustand) => Promise<Ergebnis<{ meldung: string }>>;
}

/**
 * Serves both the single form and a step of the checklist series. Without a step, title, way back
 * and cancel link are the ordinary ones.
 */
export async function neueHauptkomponente(fahrzeugId: string): Promise<Vorhaben | null> {
  const [fz, komponenten] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().komponentenListe(fahrzeugId),
  ]);
  if (!fz) return null;
  const schritt = serienschritt(fahrzeugId);
  const titel = schritt?.titel ?? 'Hauptkomponente hinzufügen';
  const adresse = fahrzeugAdresse(fahrzeugId);
  const weiter = weiterAdresse();
  // The check of a vehicle names what it misses; otherwise it is a half-filled form that waits.
  const wartet = hashParam('name') ? weiter : weiter && hashMitEntwurf(weiter);
  // A waiting address comes first, then the next row of the series, then the vehicle.
  const zurueck = wartet || (schritt?.naechster ?? adresse);
  // With a `weiter` address the series is not ended even on its last row, since the way leads
  // elsewhere first.
  const beendet = schritt?.letzter && !weiter;
  // Compared with `false` on purpose: without a step the value is undefined, and an ordinary form
  // must not count as followed. In a series of three, rows one and two give true, row three gives
  // false.
  const folgt = schritt?.letzter === false;
  const ausweg = schritt && abbrechen(zurueck, 'Überspringen', folgt);
  // Skipping the last row has to end the series just as saving it does.
  if (beendet) ausweg?.addEventListener('click', serieBeenden);
  return {
    titel,
    krumen: [...WEG_FAHRZEUGE, [nameVon(fz), adresse], [titel]],
    intro: schritt && serienhinweise(schritt.zeile),
    fahrzeugId,
    komponenten,
    anfang: { ...anfangszustand(null), ...vorbelegung(schritt?.zeile) },
    haupt: true,
    fragtArt: true,
    fragtBesitz: nutztMit(fz.fahrzeug),
    zurueck,
    folgt,
    ausweg,
    // A refusal is returned before anything is marked or ended, so the same row can be corrected
    // and saved again. The null stands for the missing parent.
    async speichern(roh, { art }) {
      const ergebnis = await daten().komponenteAnlegen(fahrzeugId, null, art, roh);
      if (!ergebnis.ok) return ergebnis;
      if (schritt) alsBenutztMerken(schritt.zeile.wert);
      if (!beendet) return { ok: true, meldung: 'Hauptkomponente angelegt.' };
      serieBeenden();
      return { ok: true, meldung: 'Alle Komponenten aus der Checkliste sind abgefragt.' };
    },
  };
}

/**
 * Everything about the vehicle comes from the loaded parent. Ownership is asked only if the
 * vehicle is shared by a borrower and the parent belongs to the vehicle.
 */
export async function neuesTeil(parentId: string): Promise<Vorhaben | null> {
  const oben = await daten().komponenteLaden(parentId);
  if (!oben) return null;
  const titel = 'Teil hinzufügen';
  return {
    titel,
    krumen: krumenUnter(oben, titel),
    intro: absatz(`gehört zu: ${nameVon(oben)}`),
    fahrzeugId: oben.fahrzeug.id,
    komponenten: oben.alle,
    anfang: anfangszustand(null),
    haupt: false,
    fragtBesitz: nutztMit(oben.fahrzeug) && gehoertZumFahrzeug(oben.komponente),
    zurueck: komponentenAdresse(parentId),
    async speichern(roh) {
      const ergebnis = await daten().komponenteAnlegen(oben.fahrzeug.id, parentId, null, roh);
      return ergebnis.ok ? { ok: true, meldung: 'Teil angelegt.' } : ergebnis;
    },
  };
}

/**
 * Only a component without a parent shows its kind, by its raw value if the kind is unknown. The
 * loan hint needs both a part of the owner and a borrower's use.
 */
export async function aenderungVon(id: string): Promise<Vorhaben | null> {
  const c = await daten().komponenteLaden(id);
  if (!c) return null;
  const { parentId, art, vomBesitzer } = c.komponente;
  const titel = 'Angaben ändern';
  return {
    titel,
    krumen: krumenUnter(c, titel),
    intro: [
      !parentId && absatz(`Art: ${Komponenten.art(art)?.name ?? art} (lässt sich nicht ändern)`),
      vomBesitzer && nutztMit(c.fahrzeug) && warnkarte('neutral', null, absatz(LEIH_HINWEIS)),
    ],
    fahrzeugId: c.fahrzeug.id,
    komponenten: c.alle,
    anfang: anfangszustand(c),
    haupt: !parentId,
    zurueck: komponentenAdresse(id),
    // `stand` is the id of the entry that the form was filled from. It is taken from the state and
    // not from `c`, because a draft taken up again may stem from an earlier entry than the one
    // just loaded.
    async speichern(roh, { stand }) {
      const ergebnis = await daten().komponenteAendern(id, roh, { stand });
      return ergebnis.ok ? { ok: true, meldung: aenderungsmeldung(ergebnis) } : ergebnis;
    },
  };
}

const LEIH_HINWEIS =
  'Das Teil gehört zum geliehenen Fahrzeug. Ändere nur, was am Fahrzeug wirklich anders geworden ist, zum Beispiel eine getauschte Pumpe. Der alte Stand bleibt beim Besitzer im Verlauf, dein Name steht dabei.';

/** From the row of the checklist, else from the name or the kind that the address carries. */
function vorbelegung(zeile?: Komponenten.Anlagezeile): Partial<Formularzustand> {
  // The result is spread flatly over the start state, so the `werte` given here replace the start
  // values as a whole. Only a „ja“ is carried over as consumer, and not for a tank: a tank row
  // marked „ja“ starts with an empty answer.
  if (zeile) {
    const { art, label: bezeichnung, stoff, stromRolle } = zeile;
    const verbraucher = zeile.verbraucher === 'ja' && art !== 'tank' ? 'ja' : '';
    return { art, werte: { bezeichnung, stoff, stromRolle, verbraucher } };
  }
  if (hashParam('name')) {
    // Digits only: „4“ is taken over as text, while „4 Stück“ gives undefined.
    const anzahl = /^\d+$/.exec(hashParam('anzahl'))?.[0];
    return { art: 'sonstiges', werte: { bezeichnung: hashParam('name'), anzahl } };
  }
  // An unknown kind changes nothing in the start state.
  const art = Komponenten.art(hashParam('art'));
  return art ? { art: art.id, werte: { bezeichnung: art.name } } : {};
}

/** The component is saved by now; the series goes on whether this succeeds or not. */
function alsBenutztMerken(wert: string): void {
  // Not awaited, and the empty `catch` keeps a failure from turning into an unhandled rejection.
  daten()
    .komponentenListeBenutzt(wert)
    .catch(() => {});
}

/**
 * True for a borrower with the right to use the vehicle, as long as `abgabe` is not set.
 */
function nutztMit(fahrzeug: Fahrzeug): boolean {
  return !fahrzeug.abgabe && leihInfo(fahrzeug)?.rechte === 'mitnutzen';
}
