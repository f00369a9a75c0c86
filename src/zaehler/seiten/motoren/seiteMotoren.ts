/*
 * Puts together the page with the engines and consumers of a vehicle. It loads everything at once,
 * decides whether the visit belongs to an activity, and derives from that the way back, the
 * breadcrumb and the `Schaltort` handed to the cards. What appears then depends on the data: a
 * hint instead of engines, a warning about equal short names, the card of the stop question and
 * the kilometres.
 */
import { type Fahrzeugstand, nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { fahrzeugAdresse, WEG_FAHRZEUGE } from '../../../fahrzeuge/seiten/krumen.ts';
import { absatz, block, hilfe, knopfreihe, warnkarte } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { KR_FUNKTIONEN } from '../../../kern/seiten/krumen.ts';
import { type Krume, krumen, leiste, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Motoren from '../../regeln/motoren/index.ts';
import type { Schaltereintrag } from '../../regeln/schaltereintrag.ts';
import { rueckweg } from '../adressen.ts';
import { kilometerKarte, motorKarte, type Schaltort, verbraucherKarte } from './karten.ts';

/** Every engine and consumer of a vehicle with its switch, its hours and its last runs. */
export async function seiteMotoren(fahrzeugId: string, aktivitaetId: string): Promise<void> {
  // None of the four loads needs the result of another, so they run side by side; if one rejects,
  // the page is not drawn. The names on the left follow the order of the calls. An empty
  // `aktivitaetId` loads nothing and counts as no activity.
  const [geladen, { motoren, verbraucher }, strecke, genannte] = await Promise.all([
    daten().fahrzeugLaden(fahrzeugId),
    daten().schalterListen(fahrzeugId),
    daten().streckenZaehler(fahrzeugId),
    aktivitaetId ? daten().aktivitaetLaden(aktivitaetId) : null,
  ]);
  if (!geladen) return nichtGefunden('Fahrzeug nicht gefunden');
  // The activity counts only if it belongs to this vehicle. If the address names vehicle A and an
  // activity of vehicle B, the result is null: the way back leads to vehicle A, and taps on the
  // switches write nothing into the logbook of that activity.
  const aktivitaet = genannte?.fahrzeug.id === fahrzeugId ? genannte : null;
  const ort: Schaltort = { fahrzeugId, aktivitaetId: aktivitaet && aktivitaetId };
  const zumFahrzeug = fahrzeugAdresse(fahrzeugId);
  const zurueck = aktivitaet ? `#/aktivitaet/${enc(aktivitaetId)}` : zumFahrzeug;
  const weg: Krume[] = aktivitaet
    ? [...KR_FUNKTIONEN, ['Aktivitäten', '#/aktivitaeten'], [nameVon(aktivitaet), zurueck]]
    : [...WEG_FAHRZEUGE, [nameVon(geladen), zurueck]];
  // This one element is used in two places, but never in both: in the hint while there is no
  // engine, in the bar at the bottom once there is one. `hatMotor` keeps them apart, which matters
  // because a DOM node can have only one parent.
  const motorEintragen = verweis('Motor eintragen', `${zumFahrzeug}/komponente/neu`);
  const hatMotor = motoren.length > 0;
  seite(
    'Motoren',
    [
      krumen([...weg, ['Motoren']]),
      h(
        'div',
        null,
        h('h1', { text: verbraucher.length > 0 ? 'Motoren und Verbraucher' : 'Motoren' }),
        hilfe(nameVon(geladen)),
      ),
      !hatMotor && keinMotor(motorEintragen),
      gleicheKurznamen(motoren),
      motoren.map((motor) => motorKarte(motor, ort)),
      verbraucher.map((einer) => verbraucherKarte(einer, ort)),
      hatMotor && stoppfrageKarte(ort),
      (strecke || faehrtAnLand(geladen)) && kilometerKarte(strecke, zumFahrzeug),
    ],
    leiste(
      verweis(aktivitaet ? 'Zurück zum Cockpit' : 'Zurück', zurueck),
      hatMotor && motorEintragen,
    ),
  );
}

function keinMotor(motorEintragen: HTMLElement | null): HTMLElement {
  return warnkarte(
    'neutral',
    null,
    absatz(
      'In den Komponenten dieses Fahrzeugs ist noch kein Motor eingetragen. Der Schalter kommt aus dem Motor, den du dort einträgst, und sein Name ist die Beschriftung.',
    ),
    knopfreihe(motorEintragen),
  );
}

function gleicheKurznamen(motoren: readonly Schaltereintrag[]): HTMLElement | null {
  // Only engines are compared with each other, consumers are not. Without duplicates the joined
  // text is empty and no warning is drawn.
  const doppelte = Motoren.doppelteKurznamen(motoren).join(', ');
  if (!doppelte) return null;
  const satz = `Mehrere Motoren haben denselben Kurznamen (${doppelte}). Gib ihnen unterschiedliche Kurznamen, sonst sind die Schalter schwer zu unterscheiden.`;
  return warnkarte('warnung', null, absatz(satz));
}

/**
 * Shown only for a vehicle with an engine. The link carries vehicle and activity along, so that
 * the form for the waiting time can lead back to this page.
 */
function stoppfrageKarte({ fahrzeugId, aktivitaetId }: Schaltort): HTMLElement {
  return block(
    'Motorstopp-Frage',
    hilfe(
      'Nach Ankunft, Anlegen oder Anker werfen fragt die App, ob der Motor gestoppt wird. Läuft er danach noch, schlägt sie die Zeit der Ankunft als Stoppzeit vor.',
    ),
    knopfreihe(
      verweis('Wartezeit einstellen', `#/motorfrage${rueckweg(fahrzeugId, aktivitaetId)}`),
    ),
  );
}

/**
 * A land vehicle gets the kilometre card even before it has an odometer, because the card offers
 * the link to create one. For every other kind the card appears only when such a counter exists.
 */
function faehrtAnLand({ fahrzeug }: Fahrzeugstand): boolean {
  return Fahrzeugarten.artSicher(fahrzeug.art).welt === 'land';
}
