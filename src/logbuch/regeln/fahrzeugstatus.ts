import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import * as Status from '../../fahrzeuge/regeln/status/index.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import { UNBEKANNT } from '../../orte/regeln/saetze.ts';
import { type Auszug, letzteMarke, liegtNach, minuteVon, type Statusmarke } from './auszug.ts';
import { ereignisartGilt } from './logbuch/index.ts';
import type { Ereignisart } from './saetze.ts';

export interface Fahrzeugstatus {
  readonly fahrzeugId: string;
  readonly welt: Welt;
  readonly hatStatus: boolean;
  readonly stand: Status.Stand;
  /** One for each kind that is offered for the vehicle. */
  readonly regeln: readonly (Status.BenannteRegel & { readonly artId: string })[];
  /** Whether an event of the kind with this name may be entered in this status. */
  readonly pruefe: (artName: string) => Status.Statuspruefung;
}

/** Whether the last event of these digests decides the status when no other has one after the day `bis`. */
export function statusEntschieden(
  { welt }: { readonly welt: Welt },
  arten: readonly Ereignisart[],
  auszuege: readonly Auszug[],
  jetzt: string,
  bis: string,
): boolean {
  if (!Status.hatStatus(welt)) return true;
  const letzte = letzteMarke(auszuege, jetzt, wirkung(welt, arten).wirkt);
  return !!letzte && liegtNach(minuteVon(letzte), bis);
}

/** A hidden kind still moves the status and can still be refused; only no hint names it. */
export function fahrzeugstatusAus(
  { id: fahrzeugartId, welt }: { readonly id: string; readonly welt: Welt },
  arten: readonly Ereignisart[],
  auszuege: readonly Auszug[],
  jetzt: string,
): Omit<Fahrzeugstatus, 'fahrzeugId'> {
  const { nachName, regelVon, namen, wirkt } = wirkung(welt, arten);
  const letzte = letzteMarke(auszuege, jetzt, wirkt);
  const ereignis = letzte && { ...letzte, artName: namen.get(letzte.artId) ?? UNBEKANNT };
  // By the clock here, which may have been set back since, it would still be to come.
  const stand = Status.rechnen([ereignis], nachName, welt, letzte?.zeitpunkt ?? '');
  const regeln = arten
    .filter(
      (art) => istSichtbar(art) && ereignisartGilt(art.aktuell.werte.zuordnung, fahrzeugartId),
    )
    .map(({ objekt, aktuell: { werte } }) => ({
      name: werte.bezeichnung,
      artId: objekt.id,
      regel: Status.regelFuer(werte, welt),
    }));
  const pruefe = (artName: string) => Status.pruefen(regelVon(artName), stand, regeln);
  return { welt, hatStatus: Status.hatStatus(welt), stand, regeln, pruefe };
}

/** The last event, and whether it has taken the vehicle away from where journeys begin and end. */
export function letzteBewegung(
  welt: Welt,
  arten: readonly Ereignisart[],
  auszuege: readonly Auszug[],
  jetzt: string,
): { readonly marke: Statusmarke; readonly unterwegs: boolean } | null {
  const { regelVon, namen, wirkt } = wirkung(welt, arten);
  const marke = letzteMarke(auszuege, jetzt, wirkt);
  const regel = marke && regelVon(namen.get(marke.artId) ?? UNBEKANNT);
  return regel ? { marke, unterwegs: regel.danach !== Status.ANFANG.get(welt) } : null;
}

/** Which kinds move the status of a vehicle of this world, and how. */
function wirkung(welt: Welt, arten: readonly Ereignisart[]) {
  const nachName = new Map(
    arten.map(({ aktuell: { werte } }) => [Status.artSchluessel(werte.bezeichnung), werte]),
  );
  const regelVon = (bezeichnung: string) =>
    Status.regelFuer(nachName.get(Status.artSchluessel(bezeichnung)) ?? { bezeichnung }, welt);
  const namen = namenVon(arten);
  const jeArt = new Map([...namen].map(([id, name]) => [id, regelVon(name) !== null]));
  const wirkt = (artId: string) => jeArt.get(artId) ?? !!regelVon(UNBEKANNT);
  return { nachName, regelVon, namen, wirkt };
}
