/*
 * Turns the answers about a tank into what an event contributes: values for its entry, records to
 * write and a report. `tankBeitrag` leaves early when there is nothing to book, otherwise
 * `buchungLesen` collects the inputs of the booking. A refuelling no earlier than the tank's
 * present level is computed directly upon that level; the rest goes through the stored chain of
 * the tank. Both ways end in a `Rechnung`, from which the values and the report are taken. Records
 * are handed back, not written here.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../../kern/regeln/ergebnis.ts';
import { alsText, textOderNull } from '../../../kern/regeln/werte.ts';
import { weltMinute } from '../../../kern/regeln/zeit.ts';
import type { Komponentenstand } from '../../../komponenten/regeln/komponente.ts';
import * as Tanken from '../../../komponenten/regeln/tanken/index.ts';
import type { Einheit } from '../../../komponenten/regeln/verbrauch/index.ts';
import { type Ablauf, bewirkt, type Tankbericht } from '../../regeln/baukasten/ablauf.ts';
import type { Tankantworten } from '../../regeln/baukasten/tankantworten.ts';
import { geschehen } from '../../regeln/logbuch/herkunft.ts';
import type { EreignisWerte } from '../../regeln/saetze.ts';
import {
  findeTank,
  KEIN_TANK,
  standMoment,
  type Tankablesung,
  tankeintrag,
  tankVerbraucher,
} from '../../regeln/tanken/tankereignis.ts';
import { type Beitrag, NICHTS, type Umfeld } from '../baukasten/beitrag.ts';
import type { Kettenplan } from './nachrechnen.ts';

type Zeitwerte = Pick<EreignisWerte, 'datum' | 'zeit' | 'zeitHerkunft' | 'zeitzone'>;

/** All that one booking is computed from. */
interface Buchung extends Tankantworten {
  readonly ablauf: Ablauf;
  readonly tank: Komponentenstand;
  /** Local date and time of the event. */
  readonly zeit: string;
  /** Its instant, and the values that tell it. */
  readonly geschehen: string;
  readonly zeitwerte: Zeitwerte;
  /** A refuelling since the level that the tank has by now. */
  readonly alltaeglich: boolean;
  readonly verbraucher: readonly Tanken.Tankverbraucher[];
  readonly ablesung: Tankablesung;
  readonly messen: Tanken.Messen;
  /** As the pages tell it: what is kept may have been refuted since. */
  readonly altVerbrauch: Tanken.Tankverbrauch | null;
  readonly einheit: Einheit;
}

/** What the chain says of this event, and of the tank after it. */
interface Rechnung extends Pick<Kettenplan, 'schreiben' | 'stand'> {
  /**
   * Partial, because the chain may have no result for this event.
   */
  readonly ergebnis: Partial<Tanken.Vorgangsergebnis>;
}

export async function tankBeitrag(
  umfeld: Umfeld,
  antworten: Tankantworten | null,
): Promise<Ergebnis<Beitrag<Tankbericht>>> {
  // The answers decide how far this goes: none contribute nothing, answers without a tank give
  // just their values, a tank without booking is noted with its name, and only `buchen` leads to a
  // computation.
  if (!antworten) return NICHTS;
  const { tankId, art } = antworten;
  if (!tankId) return { ...NICHTS, werte: antworten.werte };
  const tank = findeTank(umfeld.komponenten, tankId);
  if (!tank) return absage({ tank: KEIN_TANK });
  const notiert = { tankId, tankName: nameVon(tank), ...antworten.werte };
  if (!antworten.buchen) return { ...NICHTS, werte: notiert };
  const { tuer, ablauf, fahrzeugId } = umfeld;
  const buchung = await buchungLesen(umfeld, antworten, tank);
  // The short way needs no other events of the tank. Anything that lies before the present level,
  // or is no refuelling, may change what follows it and needs the chain.
  const gerechnet = buchung.alltaeglich
    ? aufDenLetztenStand(buchung, tuer.jetzt())
    : await inDieKette(tuer, fahrzeugId, buchung);
  if (!gerechnet.ok) return gerechnet;
  // Missing results become null, so the entry says explicitly that there is no level or
  // consumption.
  const { fuellstandNach = null, verbrauch = null } = gerechnet.ergebnis;
  const werte = {
    ...notiert,
    tankArt: art,
    entsorgungArt: ablauf.vorgang?.id,
    entsorgungName: ablauf.vorgang?.name,
    kraftstoff: alsText(ablauf.antworten['stoff']) || textOderNull(tank.aktuell.werte['stoff']),
    ...buchung.ablesung,
    ...{ fuellstandNach, verbrauch },
    tankGebucht: true,
    // The chain sees only visible events, and this one may have been hidden while its questions stood.
    ausgeblendet: 'nein',
  };
  return { ok: true, werte, schreiben: gerechnet.schreiben, bericht: bericht(buchung, gerechnet) };
}

async function buchungLesen(
  { tuer, ablauf, fahrzeugId, komponenten }: Umfeld,
  antworten: Tankantworten,
  tank: Komponentenstand,
): Promise<Buchung> {
  const { tankId } = antworten;
  const { ereignis, aktuell } = ablauf.geladen;
  const { datum, zeit: uhrzeit, zeitHerkunft, zeitzone } = aktuell.werte;
  // If either date or time is missing, both come from the local clock; a lone date is not combined
  // with the present time.
  const zeit = datum && uhrzeit ? `${datum}T${uhrzeit}` : tuer.jetztLokal();
  // Cut back out of `zeit`, so the values agree with it even if the clock had to step in.
  // Characters 0 to 9 are the date, 10 is the `T`, and the time starts at 11.
  const zeitwerte: Zeitwerte = {
    ...{ zeitHerkunft, zeitzone },
    ...{ datum: zeit.slice(0, 10), zeit: zeit.slice(11) },
  };
  const moment = geschehen({ ...zeitwerte, erstelltAm: ereignis.erstelltAm }, zeit);
  const um = { zeit, geschehen: moment };
  const stand = Tanken.tankstand(tank.aktuell.werte);
  const verbraucher = tankVerbraucher(komponenten, tankId);
  const ids = verbraucher.map(({ id }) => id);
  // The counters are read from the moment of the present level, or from that of the event if the
  // tank has none. The default covers an empty answer of `tanksGemessen`.
  const [messer, [gemessener = tank], einheit] = await Promise.all([
    tuer.tankMesser(fahrzeugId, tankId, ids, stand ? standMoment(stand) : moment),
    tuer.tanksGemessen([tank]),
    tuer.verbrauchEinheit(),
  ]);
  // With a level from 10:00, a refuelling at 10:00 or 10:05 is everyday, and one at 09:59 goes
  // into the chain. The comparison is negated on purpose of its edge: with a moment that is not a
  // number it is false, and the refuelling counts as everyday.
  return {
    ...{ ...antworten, ablauf, tank, ...um, zeitwerte },
    alltaeglich: antworten.art === 'auf' && !(weltMinute(moment) < weltMinute(standMoment(stand))),
    ...{ verbraucher, einheit },
    ablesung: messer.ablesen(um),
    messen: messer.messen,
    altVerbrauch: Tanken.tankwerte(gemessener.aktuell.werte).verbrauch,
  };
}

/** The everyday refuelling is a chain of one link upon the level that the tank has by now. */
function aufDenLetztenStand(buchung: Buchung, jetzt: string): Ergebnis<Rechnung> {
  const { ablauf, tank, werte, zeit, geschehen, verbraucher, messen } = buchung;
  const { tankStunden: stunden, tankStrecke: strecke } = buchung.ablesung;
  const { id } = ablauf.geladen.ereignis;
  const bisher = Tanken.tankstand(tank.aktuell.werte);
  const menge = werte.menge ?? null;
  const voll = werte.voll === 'ja';
  // A tank without a level has no basis, and the chain starts from nothing. Otherwise the basis
  // carries the consumption as measured by now in place of the stored one.
  const { stand, ergebnisse } = Tanken.kette({
    kapazitaet: Tanken.kapazitaet(tank.aktuell.werte),
    basis: bisher && { ...bisher, verbrauch: buchung.altVerbrauch },
    vorgaenge: [{ id, art: 'auf', zeit, geschehen, menge, voll, stunden, strecke }],
    ...{ verbraucher, messen },
  });
  // Spreading a missing result gives an empty object, so the defaults apply and `setzen` is
  // undefined.
  const { setzen, verbrauch: neuer = null, hinweise } = { ...ergebnisse[id] };
  // No level was set: the tank gets no record, but the hints still reach the report.
  if (!stand || !setzen) return { ok: true, schreiben: [], stand: null, ergebnis: { hinweise } };
  // The level is not among the effects of this run, so the tank stays untouched. As `setzen` is
  // missing from the result, the report shows no level either.
  if (!bewirkt(ablauf, 'fuellstand'))
    return { ok: true, schreiben: [], stand, ergebnis: { hinweise } };
  const verbrauch = bewirkt(ablauf, 'verbrauch') ? neuer : null;
  // What this run does not bring about keeps its former value: the tank holds on to its earlier
  // consumption and range, while the event itself gets null for the consumption.
  const neu = {
    ...stand,
    verbrauch: verbrauch ?? bisher?.verbrauch,
    reichweite: (bewirkt(ablauf, 'reichweite') ? stand : bisher)?.reichweite,
  };
  const ergebnis = { setzen, fuellstandNach: stand.fuellstand, verbrauch, hinweise };
  return { ok: true, schreiben: tankeintrag(tank, neu, jetzt), stand: neu, ergebnis };
}

async function inDieKette(
  tuer: Daten,
  fahrzeugId: string,
  { ablauf, tankId, art, werte, zeitwerte, ablesung }: Buchung,
): Promise<Ergebnis<Rechnung>> {
  const { id } = ablauf.geladen.ereignis;
  // The event is not stored with these values yet, so the chain gets them handed in: the answers,
  // the time, the readings and the kind.
  const kette = await tuer.tankKetteVorbereiten(fahrzeugId, tankId, {
    id,
    werte: { ...werte, ...zeitwerte, ...ablesung, tankArt: art },
  });
  // The spread turns a missing result for this event into an empty object. A refusal of the chain
  // is passed on as it is.
  return kette.ok ? { ...kette, ergebnis: { ...kette.ergebnisse[id] } } : kette;
}

function bericht(buchung: Buchung, { stand, ergebnis }: Rechnung): Tankbericht {
  const { ablauf, tank, tankId, art, alltaeglich, einheit } = buchung;
  const { setzen = false, fuellstandNach = null, verbrauch, hinweise = [] } = ergebnis;
  const name = nameVon(tank);
  // A level is told only if this event has set it. Otherwise it is null, `zeilen` becomes false
  // and the report ends up with an empty list.
  const fuellstand = setzen ? fuellstandNach : null;
  const zeilen = fuellstand !== null && [
    `Füllstand ${name}: ${Tanken.text(fuellstand)} l (${standWort(buchung, stand)}).`,
    ...Tanken.verbrauchZeilen(verbrauch, einheit),
    ...(bewirkt(ablauf, 'reichweite') ? Tanken.reichweiteZeilen(stand?.reichweite) : []),
  ];
  // `kette` and `nachgetragen` appear only for what went through the chain. There a refuelling
  // counts as entered late, another kind does not.
  return {
    ...{ tankId, name, setzen, fuellstand, hinweise },
    art: stand?.art ?? null,
    zeilen: zeilen || [],
    ...(!alltaeglich && { kette: true, nachgetragen: art === 'auf' }),
  };
}

/**
 * The order matters. For an emptying, `voll` with `ja` means emptied completely, so it is asked
 * before the word for a full tank. A level that is not of the kind `voll`, or is missing, counts
 * as computed.
 */
function standWort({ art, werte, alltaeglich }: Buchung, stand: Tanken.Tankstand | null): string {
  if (art === 'leer' && werte.voll === 'ja') return 'ganz leer';
  if (art === 'flasche') return 'neue Flasche, voll';
  if (stand?.art !== 'voll') return 'nur gerechnet';
  return alltaeglich ? 'voll getankt' : 'voll';
}
