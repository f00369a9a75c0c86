/*
 * Works out what the cost form starts with, either for a new post or for the correction of a
 * stored one. For a new post the address parameters decide on group, links and introduction, after
 * the vehicle, job and visit they name have been loaded and checked against each other. A
 * correction takes all of this from the stored post instead. Both return the same structure, or a
 * string as the heading of an error page, so callers must test for a string first.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import type { Scanbereich } from '../../../erfassung/regeln/scanbereich.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { enc, hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { istGruppe } from '../../regeln/kosten/tabellen.ts';
import { kostenAdresse, postenAdresse, reisekasseAdresse } from '../adressen.ts';

/** Where the cost form was opened from, and what follows from that. */
export interface Ausgangslage {
  readonly fahrzeugId: string;
  /** The trail from the vehicle to the form. */
  readonly weg: readonly Krume[];
  /**
   * The values that the fields are filled with at the start.
   */
  readonly werte: Rohwerte;
  /** The entry that a correction starts from. */
  readonly gezeigt?: VerlaufEintrag;
  readonly intro?: Kind;
  /**
   * False when the group already follows from a job or an activity, and in a correction.
   */
  readonly gruppeWaehlbar: boolean;
  /**
   * True when the place comes from a visit; the form then offers no list of places.
   */
  readonly ortFest: boolean;
  /** The activity whose days are offered. */
  readonly tagesaktivitaet: string;
  /** The page that the form belongs to; without one it is the costs of the vehicle. */
  readonly heimat: string | null;
}

/** The address says what a new post belongs to. A text is the heading of what was not found. */
export async function neuerPosten(
  fahrzeugId: string,
  scanBereich?: Scanbereich,
): Promise<Ausgangslage | string> {
  const [vorgangId, besuchId] = [hashParam('vorgang'), hashParam('besuch')];
  const [fahrzeug, vorgang, besuch] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    vorgangId ? daten().vorgangLaden(vorgangId) : null,
    besuchId ? daten().besuchLaden(besuchId) : null,
  ]);
  if (!fahrzeug) return 'Nicht gefunden';
  // A job that was not found gives undefined, which differs from the id as well, so this one
  // comparison covers both a missing job and one of another vehicle.
  if (vorgangId && vorgang?.vorgang.fahrzeugId !== fahrzeugId) return 'Vorgang nicht gefunden';
  const besucht = besuch?.aktuell.werte['status'] === 'besucht';
  // Costs can be added only to a visit that has taken place and belongs to this vehicle. If none
  // was found, besucht is false and the same heading is returned.
  if (besuchId && !(besucht && besuch.fahrzeug.id === fahrzeugId)) return 'Besuch nicht gefunden';
  // The activity stored with the visit goes before the one in the address.
  const aktivitaetId = besuch?.objekt.aktivitaetId ?? hashParam('aktivitaet');
  const gruppe = vorgegebeneGruppe();
  // Date and component use ||, so an empty value also falls back, for example to today when the
  // job has no completion date. The place of a visit is taken even if empty, because the address
  // has no say in it. The offer to scan an invoice appears only without a job or visit and outside
  // the group reisekasse.
  return {
    fahrzeugId,
    weg: [[nameVon(fahrzeug), kostenAdresse(fahrzeugId)]],
    werte: {
      gruppe,
      rhythmus: 'jaehrlich',
      datum: vorgang?.aktuell.werte['erledigtAm'] || daten().heute(),
      grundlage: 'eingegeben',
      komponenteId: hashParam('komponente') || vorgang?.vorgang.komponenteId,
      aktivitaetId,
      ortId: besuch ? besuch.aktuell.werte['ortId'] : hashParam('ort'),
      abschnittId: hashParam('tag'),
      vorgangId,
      besuchId,
    },
    intro: [
      absatz(
        einleitung(
          gruppe,
          vorgang && nameVon(vorgang),
          besuch && (besuch.ort?.name ?? 'unbekannt'),
        ),
      ),
      gruppe !== 'reisekasse' &&
        !vorgangId &&
        !besuchId &&
        scanBereich?.({
          gehoertZu: 'kosten',
          artId: 'DE_RECHNUNG',
          fahrzeugId,
          // A fixed cost needs a rhythm, which no paper tells.
          kostenGruppe: gruppe === 'fix' ? '' : gruppe,
          bezeichnung: nameVon(fahrzeug),
          titel: 'Rechnung scannen',
          knopfText: 'Rechnung scannen',
          hilfe:
            'Du fotografierst die Rechnung. Drovalin liest Betrag, Datum, Rechnungsnummer und Lieferant und trägt sie in die Kosten ein. Die Rechnung wird zum Nachweis abgelegt.',
        }),
    ],
    gruppeWaehlbar: !(vorgangId || aktivitaetId),
    ortFest: Boolean(besuch),
    tagesaktivitaet: hashParam('aktivitaet'),
    heimat: heimat(gruppe),
  };
}

export async function korrektur(id: string): Promise<Ausgangslage | string> {
  const posten = await daten().kostenLaden(id);
  if (!posten) return 'Nicht gefunden';
  const { werte } = posten.aktuell;
  // A calculated amount is not carried over as if someone had typed it: the field starts empty and
  // the basis becomes eingegeben. For other posts the spread of false adds nothing, and the stored
  // amount stays.
  const gerechnet = werte['grundlage'] === 'gerechnet';
  return {
    fahrzeugId: posten.fahrzeug.id,
    weg: [
      [nameVon({ aktuell: posten.fahrzeugAktuell }), kostenAdresse(posten.fahrzeug.id)],
      [nameVon(posten), postenAdresse(id)],
    ],
    werte: { ...werte, ...(gerechnet && { betrag: '', grundlage: 'eingegeben' }) },
    gezeigt: posten.aktuell,
    gruppeWaehlbar: false,
    ortFest: Boolean(werte['besuchId']),
    tagesaktivitaet: alsText(werte['aktivitaetId']),
    heimat: postenAdresse(id),
  };
}

/**
 * A visit, or an activity outside the group reisekasse, leads to variabel whatever group the
 * address names. So aktivitaet=7 with gruppe=fix gives variabel, while gruppe=reisekasse is kept.
 * A job alone gives instandhaltung.
 */
function vorgegebeneGruppe(): string {
  const gruppe = hashParam('vorgang') ? 'instandhaltung' : hashParam('gruppe');
  if (hashParam('besuch') || (hashParam('aktivitaet') && gruppe !== 'reisekasse'))
    return 'variabel';
  // A group that is not known becomes an empty string, and the form then starts with the choice of
  // group.
  return istGruppe(gruppe) ? gruppe : '';
}

function heimat(gruppe: string): string | null {
  // The order sets the priority: a visit wins over a job, and both win over the activity, which is
  // looked at only after the loop.
  for (const seite of ['besuch', 'vorgang']) {
    if (hashParam(seite)) return `#/${seite}/${enc(hashParam(seite))}`;
  }
  const aktivitaetId = hashParam('aktivitaet');
  if (!aktivitaetId) return null;
  return gruppe === 'reisekasse'
    ? reisekasseAdresse(aktivitaetId)
    : aktivitaetAdresse(aktivitaetId);
}

/**
 * The first case that fits wins: job, visit, reisekasse, activity, then the general text. The
 * names are compared with null rather than tested for truth, so a job with an empty name still
 * gets the text for jobs.
 */
function einleitung(gruppe: string, arbeit: string | null, besuchterOrt: string | null): string {
  if (arbeit !== null) {
    return `Betrag zur Arbeit „${arbeit}“. Er gehört zur Instandhaltung und steht nur hier in der Kosten-Liste, nirgends sonst.`;
  }
  if (besuchterOrt !== null) {
    return `Betrag zum Besuch in „${besuchterOrt}“. Er gehört zu den variablen Kosten und steht nur in der Kosten-Liste.`;
  }
  if (gruppe === 'reisekasse') {
    return 'Eine Ausgabe der Reise, die nicht das Fahrzeug betrifft: Einkauf, Essen gehen, Souvenir, Eintritt. Name und Betrag genügen. Wählst du „Bar“, zieht die App den Betrag von der Kasse ab.';
  }
  return hashParam('aktivitaet')
    ? 'Kosten zu dieser Aktivität. Sie gehören zu den variablen Kosten, weil sie erst bei der Nutzung entstehen.'
    : 'Wähle die Gruppe und trage den Betrag ein. Name und Betrag genügen, alles andere ist freiwillig. Auch geschätzte Beträge sind möglich, sie sind als geschätzt gekennzeichnet.';
}
