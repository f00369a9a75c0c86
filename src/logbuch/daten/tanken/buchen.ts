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
  /** The event lies before the level that the tank has by now. */
  readonly nachgetragen: boolean;
  readonly verbraucher: readonly Tanken.Tankverbraucher[];
  readonly ablesung: Tankablesung;
  /** Since the level that the tank has by now. */
  readonly messen: Tanken.Tankung['messen'];
  /** As the pages tell it: what is kept may have been refuted since. */
  readonly altVerbrauch: Tanken.Tankverbrauch | null;
  readonly einheit: Einheit;
}

export async function tankBeitrag(
  umfeld: Umfeld,
  antworten: Tankantworten | null,
): Promise<Ergebnis<Beitrag<Tankbericht>>> {
  if (!antworten) return NICHTS;
  const { tankId, art } = antworten;
  if (!tankId) return { ...NICHTS, werte: antworten.werte };
  const tank = findeTank(umfeld.komponenten, tankId);
  if (!tank) return absage({ tank: KEIN_TANK });
  const notiert = { tankId, tankName: nameVon(tank), ...antworten.werte };
  if (!antworten.buchen) return { ...NICHTS, werte: notiert };
  const { tuer, ablauf, fahrzeugId } = umfeld;
  const buchung = await buchungLesen(umfeld, antworten, tank);
  const gerechnet =
    art === 'auf' && !buchung.nachgetragen
      ? aufDenLetztenStand(buchung, tuer.jetzt())
      : await inDieKette(tuer, fahrzeugId, buchung);
  if (!gerechnet.ok) return gerechnet;
  const werte = {
    ...notiert,
    tankArt: art,
    entsorgungArt: ablauf.vorgang?.id,
    entsorgungName: ablauf.vorgang?.name,
    kraftstoff: alsText(ablauf.antworten['stoff']) || textOderNull(tank.aktuell.werte['stoff']),
    ...buchung.ablesung,
    ...gerechnet.werte,
    tankGebucht: true,
    // The chain sees only visible events, and this one may have been hidden while its questions stood.
    ausgeblendet: 'nein',
  };
  return { ...gerechnet, werte };
}

async function buchungLesen(
  { tuer, ablauf, fahrzeugId, komponenten }: Umfeld,
  antworten: Tankantworten,
  tank: Komponentenstand,
): Promise<Buchung> {
  const { tankId } = antworten;
  const { ereignis, aktuell } = ablauf.geladen;
  const { datum, zeit: uhrzeit, zeitHerkunft, zeitzone } = aktuell.werte;
  const zeit = datum && uhrzeit ? `${datum}T${uhrzeit}` : tuer.jetztLokal();
  const zeitwerte: Zeitwerte = {
    ...{ zeitHerkunft, zeitzone },
    ...{ datum: zeit.slice(0, 10), zeit: zeit.slice(11) },
  };
  const moment = geschehen({ ...zeitwerte, erstelltAm: ereignis.erstelltAm }, zeit);
  const um = { zeit, geschehen: moment };
  const stand = Tanken.tankstand(tank.aktuell.werte);
  const verbraucher = tankVerbraucher(komponenten, tankId);
  const ids = verbraucher.map(({ id }) => id);
  const [messer, [gemessener = tank], einheit] = await Promise.all([
    tuer.tankMesser(fahrzeugId, tankId, ids, stand ? standMoment(stand) : moment),
    tuer.tanksGemessen([tank]),
    tuer.verbrauchEinheit(),
  ]);
  return {
    ...{ ...antworten, ablauf, tank, ...um, zeitwerte },
    nachgetragen: weltMinute(moment) < weltMinute(standMoment(stand)),
    ...{ verbraucher, einheit },
    ablesung: messer.ablesen(um),
    messen: stand ? () => messer.messen(ids, stand, um) : undefined,
    altVerbrauch: Tanken.tankwerte(gemessener.aktuell.werte).verbrauch,
  };
}

/** The everyday refuelling: it goes on top of the tank's level and needs no earlier event. */
function aufDenLetztenStand(buchung: Buchung, jetzt: string): Ergebnis<Beitrag<Tankbericht>> {
  const { ablauf, tank, tankId, zeit, geschehen } = buchung;
  const { tankStunden, tankStrecke: strecke } = buchung.ablesung;
  const bisher = Tanken.tankwerte(tank.aktuell.werte);
  const neu = Tanken.berechnen({
    kapazitaet: Tanken.kapazitaet(tank.aktuell.werte),
    alt: Tanken.tankstand(tank.aktuell.werte),
    altVerbrauch: buchung.altVerbrauch,
    menge: buchung.werte.menge ?? 0,
    voll: buchung.werte.voll === 'ja',
    zeit,
    geschehen,
    verbraucher: buchung.verbraucher.map((einer) => ({ ...einer, stunden: tankStunden[einer.id] })),
    strecke,
    messen: buchung.messen,
  });
  const name = nameVon(tank);
  const bericht = {
    tankId,
    name,
    setzen: false,
    fuellstand: null,
    art: neu.art,
    zeilen: [],
    hinweise: neu.hinweise,
  };
  if (!neu.setzen || !bewirkt(ablauf, 'fuellstand')) return { ...NICHTS, bericht };
  const { fuellstand } = neu;
  const verbrauch = bewirkt(ablauf, 'verbrauch') ? neu.verbrauch : null;
  const { reichweite } = bewirkt(ablauf, 'reichweite') ? neu : bisher;
  const stand = { ...neu, zeit, geschehen, verbrauch: verbrauch ?? bisher.verbrauch, reichweite };
  const zeilen = [...Tanken.zeilen(neu, name), ...weitereZeilen(buchung, verbrauch, reichweite)];
  return {
    ok: true,
    werte: { fuellstandNach: fuellstand, verbrauch },
    schreiben: tankeintrag(tank, stand, jetzt),
    bericht: { ...bericht, setzen: true, fuellstand, zeilen },
  };
}

async function inDieKette(
  tuer: Daten,
  fahrzeugId: string,
  buchung: Buchung,
): Promise<Ergebnis<Beitrag<Tankbericht>>> {
  const { tankId, art, zeitwerte, ablesung } = buchung;
  const { id } = buchung.ablauf.geladen.ereignis;
  const kette = await tuer.tankKetteVorbereiten(fahrzeugId, tankId, {
    id,
    werte: { ...buchung.werte, ...zeitwerte, ...ablesung, tankArt: art },
  });
  if (!kette.ok) return kette;
  const {
    setzen = false,
    fuellstandNach = null,
    verbrauch = null,
    hinweise = [],
  } = kette.ergebnisse[id] ?? {};
  const name = nameVon(buchung.tank);
  const fuellstand = setzen ? fuellstandNach : null;
  const zeilen =
    fuellstand === null
      ? []
      : [
          `Füllstand ${name}: ${Tanken.text(fuellstand)} l (${standWort(buchung, kette.stand)}).`,
          ...weitereZeilen(buchung, verbrauch, kette.stand?.reichweite),
        ];
  const bericht = {
    tankId,
    name,
    setzen,
    fuellstand,
    art: kette.stand?.art ?? null,
    zeilen,
    hinweise,
  };
  return {
    ok: true,
    werte: { fuellstandNach, verbrauch },
    schreiben: kette.schreiben,
    bericht: { ...bericht, kette: true, nachgetragen: art === 'auf' },
  };
}

function standWort({ art, werte }: Buchung, stand: Tanken.Tankstand | null): string {
  if (art === 'leer' && werte.voll === 'ja') return 'ganz leer';
  if (art === 'flasche') return 'neue Flasche, voll';
  return stand?.art === 'voll' ? 'voll' : 'nur gerechnet';
}

function weitereZeilen(
  { ablauf, einheit }: Buchung,
  verbrauch: Tanken.Tankverbrauch | null,
  reichweite: Tanken.Tankstand['reichweite'],
): string[] {
  return [
    ...Tanken.verbrauchZeilen(verbrauch, einheit),
    ...(bewirkt(ablauf, 'reichweite') ? Tanken.reichweiteZeilen(reichweite) : []),
  ];
}
