/**
 * An activity as the pages show it: its records, with the names of all that they refer to.
 *
 * Whoever takes over is responsible from the hour that the last correction of his change names. Whoever was
 * planned to be the first begins with the trip, also where that sets off before its plan, and so does whoever
 * had taken his place by then. A planned hour is one by the clock of the place where the trip has begun.
 */

import { type Fahrzeugstand, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { artSicher, type Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { zeitpunkt } from '../../kern/regeln/hilfen/index.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import {
  type Geladen,
  neuester,
  neuesteStaende,
  type Objekt,
  type Stand,
  type VerlaufEintrag,
  type Verlaufsschritt,
  verlaufInWorten,
} from '../../kern/regeln/verlauf.ts';
import { alsText, nurText, textOderNull, type Wert } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import {
  geplantesGeschehen,
  geschehen,
  type Zeitmarke,
} from '../../logbuch/regeln/logbuch/herkunft.ts';
import { wechselPruefungLesbar } from '../../logbuch/regeln/pruefungLesbar.ts';
import { kettenAusOrten, type Reiseketten } from '../../orte/regeln/gebiete/ketten.ts';
import { momentVon } from '../../orte/regeln/reiseorte/aufenthalt.ts';
import { standVon, UNBEKANNT } from '../../orte/regeln/saetze.ts';
import { type AktivitaetWerte, aktivitaetEintrag, type Benannt } from './aktivitaet.ts';
import { ROLLEN, rolleLabel } from './aktivitaeten/vokabular.ts';
import { beginn, bis, nachZeit, status, verantwortlicher, von } from './aktivitaeten/zeitraum.ts';
import { type Besatzung, besatzungWerte, type Mitglied } from './besatzung.ts';
import type { Aktivitaetskontext } from './eingabe.ts';
import type { AktivitaetGeladen } from './geladen.ts';
import * as Rudergaenger from './rudergaenger.ts';
import { istGeplant } from './uebergabe.ts';
import type { Verantwortung, Verantwortungswechsel, Wechsel, Wechselsatz } from './wechsel.ts';

/** The records of one activity, and the lists that name what they refer to. */
export interface Bestand {
  readonly geladen: Geladen<Objekt, VerlaufEintrag>;
  readonly besatzung: readonly Besatzung[];
  readonly verantwortung: readonly Verantwortung[];
  /** The history of the crew and the corrections of the responsibility. */
  readonly eintraege: readonly VerlaufEintrag[];
  readonly ruder: readonly Wechselsatz[];
  /** What set it off before its planned hour. */
  readonly aufbruch: Zeitmarke | null;
  readonly unterwegs: boolean;
  /** Here with the vehicles that are given away. */
  readonly listen: Aktivitaetskontext;
}

export function aktivitaetZusammensetzen(bestand: Bestand, jetzt: string): AktivitaetGeladen {
  const { geladen, listen, unterwegs } = bestand;
  const aktuell = aktivitaetEintrag(geladen.aktuell);
  const { werte } = aktuell;
  const fahrzeug = fahrzeugAus(listen.fahrzeuge, werte.fahrzeugId);
  const mitglieder = mitgliederAus(bestand, fahrzeug.welt);
  const wechsel = bestand.verantwortung.map((satz) => korrigiert(satz, bestand));
  const verantwortung = nachZeit(
    mitFruehemBeginn(
      wechsel.map((einer) => begonnen(einer, wechsel)),
      bestand,
    ),
  );
  const gewaehlt = (liste: readonly Stand<Objekt>[], id: string | null) =>
    id ? benannt(liste, id) : null;
  return {
    aktivitaet: geladen.objekt,
    aktuell,
    verlauf: mitNamen(geladen.verlauf, listen),
    status: status(werte, lokaleDatumZeit(jetzt), {
      begonnen: bestand.aufbruch !== null,
      unterwegs,
    }),
    unterwegs,
    art: gewaehlt(listen.arten, werte.artId),
    fahrzeug,
    gebiet: gewaehlt(listen.gebiete, werte.gebietId),
    ortGebiete: ortGebieteAus(werte, listen, fahrzeug.welt),
    startOrt: gewaehlt(listen.orte, werte.startOrtId),
    zielOrt: gewaehlt(listen.orte, werte.zielOrtId),
    zwischenziele: werte.zwischenzielIds.map((id) => benannt(listen.orte, id)),
    tiere: werte.tierIds.map((id) => benannt(listen.tiere, id)),
    besatzung: mitglieder.filter((m) => m.aktuell.werte.entfernt === 'nein'),
    entfernte: mitglieder.filter((m) => m.aktuell.werte.entfernt === 'ja'),
    verantwortung,
    verantwortlichJetzt: verantwortlicher(verantwortung, jetzt),
    ...(Rudergaenger.nurWasser(fahrzeug.welt)
      ? ruderAus(bestand, mitglieder, verantwortlicher(verantwortung, ''), jetzt)
      : { rudergaenger: [], rudergaengerStart: null, rudergaengerJetzt: null }),
  };
}

export function fahrzeugAus(
  fahrzeuge: readonly Fahrzeugstand[],
  id: string,
): AktivitaetGeladen['fahrzeug'] {
  const stand = fahrzeuge.find(({ fahrzeug }) => fahrzeug.id === id);
  if (!stand) return { id, name: UNBEKANNT, artId: null, welt: 'land' };
  const artId = stand.fahrzeug.art;
  return { id, name: nameVon(stand), artId, welt: artSicher(artId).welt };
}

function ortGebieteAus(
  werte: AktivitaetWerte,
  listen: Aktivitaetskontext,
  welt: Welt,
): Reiseketten {
  const geplante = new Set([werte.startOrtId, ...werte.zwischenzielIds, werte.zielOrtId]);
  const orte = [...geplante].flatMap((id) => {
    const ort = id && standVon(listen.orte, id);
    return ort ? [{ id, name: nameVon(ort), werte: ort.aktuell.werte }] : [];
  });
  return kettenAusOrten({ gebiete: listen.gebiete, orte, welt });
}

function mitgliederAus({ besatzung, eintraege, listen }: Bestand, welt: Welt): Mitglied[] {
  const rang = ({ aktuell }: Mitglied) =>
    ROLLEN.findIndex(({ wert }) => wert === aktuell.werte.rolle);
  return neuesteStaende(besatzung, eintraege, 'besatzung')
    .map(({ objekt, aktuell }) => ({
      besatzung: objekt,
      aktuell: { ...aktuell, werte: besatzungWerte(aktuell.werte) },
      person: benannt(listen.personen, objekt.personId),
      rolleText: rolleLabel(aktuell.werte['rolle'], welt),
    }))
    .sort((a, b) => rang(a) - rang(b) || vergleicheNamen(a.person.name, b.person.name));
}

function korrigiert(satz: Verantwortung, { eintraege, listen }: Bestand): Verantwortungswechsel {
  const korrektur = neuester(eintraege.filter(({ objektId }) => objektId === satz.id))?.werte;
  const moment = momentVon({ datum: korrektur?.['abDatum'], zeit: korrektur?.['abZeit'] });
  const basis = wechselAus(satz, listen);
  const ab = moment ? `${moment.datum}T${moment.zeit}` : basis.ab;
  return {
    ...basis,
    ...(ab !== basis.ab && {
      ab,
      zeitHerkunft: 'hand',
      geschehen: geschehen({ zeitzone: korrektur?.['zeitzone'] }, ab),
    }),
    abUrspruenglich: basis.ab,
    notiz: textOderNull(korrektur?.['notiz']),
    ausgeblendet: ausblendwert(korrektur),
    geaendert: korrektur !== undefined,
    pruefung: satz.pruefung && wechselPruefungLesbar(satz.pruefung) ? satz.pruefung : null,
  };
}

/**
 * Whoever was planned to be responsible first is so from the start, also where that came before the plan,
 * and so is whoever took the place of that person before the trip began. Where the plan would begin only
 * after another change, they keep the moment that they had.
 */
function mitFruehemBeginn<W extends Verantwortungswechsel>(
  wechsel: readonly W[],
  bestand: Bestand,
): W[] {
  const { aufbruch } = bestand;
  // A change says where its time is from.
  const erster = wechsel.find(({ zeitHerkunft }) => zeitHerkunft === null);
  if (!erster) return [...wechsel];
  const amAnfang = wechsel.filter((einer) => einer === erster || vertrittErsten(einer, bestand));
  const spaetere = wechsel.filter((einer) => !amAnfang.includes(einer)).map(beginn);
  const geplant = plaeneIn(bestand).map((plan) => {
    const ab = beginnNach(plan);
    return begonnen({ ...erster, ab, geschehen: ab }, wechsel);
  });
  const frueh = aufbruch && { ab: aufbruch.zeitpunkt, geschehen: aufbruch.geschehen };
  const vorPlan = frueh && geplant[0] && beginn(frueh) < beginn(geplant[0]) ? [frueh] : [];
  const { ab, geschehen } =
    [...vorPlan, ...geplant.slice(0, 1), erster, ...geplant].find(
      (anfang) => beginn(anfang) < Math.min(...spaetere),
    ) ?? erster;
  return wechsel.map((einer) => (amAnfang.includes(einer) ? { ...einer, ab, geschehen } : einer));
}

/** Whether somebody takes the place of the first, and not of one who was to follow by then. */
function vertrittErsten(einer: Verantwortungswechsel, bestand: Bestand): boolean {
  if (!giltAbBeginn(einer, bestand)) return false;
  const eintraege = bestand.eintraege.filter(({ erstelltAm }) => erstelltAm <= einer.erstelltAm);
  return bestand.verantwortung
    .filter(({ zeitHerkunft, erstelltAm }) => zeitHerkunft && erstelltAm < einer.erstelltAm)
    .map((satz) => korrigiert(satz, { ...bestand, eintraege }))
    .every((damals) => einer.ab < damals.ab || giltAbBeginn(damals, bestand));
}

/** Each record names the first hour that was planned when it was written. */
function giltAbBeginn(einer: Verantwortungswechsel, bestand: Bestand): boolean {
  const { ab, abUrspruenglich, erstelltAm } = einer;
  const damals = plaeneIn(bestand).find((plan) => plan.erstelltAm <= erstelltAm);
  return istGeplant(einer) && ab === abUrspruenglich && ab === beginnNach(damals);
}

/** The latest first. */
function plaeneIn({ geladen }: Bestand): VerlaufEintrag[] {
  return geladen.verlauf.map(({ eintrag }) => eintrag);
}

function beginnNach(plan: VerlaufEintrag | undefined): string {
  return plan ? von(aktivitaetEintrag(plan).werte) : '';
}

/** Who was planned to begin does so by the clock of the place where the trip has begun. */
function begonnen<W extends Wechsel>(plan: W, alle: readonly Wechsel[]): W {
  if (plan.geschehen !== plan.ab) return plan;
  const marken = alle
    .filter(({ ab, geschehen }) => geschehen && geschehen !== ab)
    .map(({ ab, geschehen }) => ({ zeitpunkt: ab, geschehen }));
  return { ...plan, geschehen: geplantesGeschehen(plan.ab, marken) };
}

/** Who has left the ship steers no more, and nobody has said who does. */
function ruderAus(
  { ruder, listen, geladen }: Bestand,
  mitglieder: readonly Mitglied[],
  erster: Wechsel | null,
  jetzt: string,
) {
  const start = erster && { personId: erster.personId, name: erster.name };
  const wechsel = nachZeit(ruder.map((satz) => wechselAus(satz, listen)));
  const amRuder = Rudergaenger.aktuell(start, wechsel, jetzt);
  const mitglied = mitglieder.find(({ person }) => person.id === amRuder?.personId);
  const { werte } = aktivitaetEintrag(geladen.aktuell);
  // Before and after the trip its first and its last minute count.
  const [, zeit = ''] = [von(werte), lokaleDatumZeit(jetzt), bis(werte)].sort();
  const istDa = Rudergaenger.dabei(mitglied?.aktuell.werte, zeit);
  return {
    rudergaenger: wechsel,
    rudergaengerStart: start,
    rudergaengerJetzt: istDa ? amRuder : null,
  };
}

function wechselAus(satz: Wechselsatz, { personen }: Aktivitaetskontext): Wechsel {
  return {
    id: satz.id,
    personId: satz.personId,
    name: benannt(personen, satz.personId).name,
    ab: nurText(satz.ab),
    geschehen: geschehen(satz, nurText(satz.ab)),
    erstelltAm: satz.erstelltAm,
    nachgetragenAm: satz.nachgetragenAm ?? null,
    zeitHerkunft: satz.zeitHerkunft ?? null,
    breite: zahlOderNull(satz.breite),
    laenge: zahlOderNull(satz.laenge),
    positionQuelle: satz.positionQuelle ?? null,
  };
}

function mitNamen(
  verlauf: readonly Verlaufsschritt[],
  listen: Aktivitaetskontext,
): Verlaufsschritt[] {
  const namen = (name: (id: string) => string) => (wert: Wert) =>
    [wert ?? []].flat().map(alsText).map(name).join(', ') || null;
  const aus = (liste: readonly Stand<Objekt>[]) => namen((id) => benannt(liste, id).name);
  return verlaufInWorten(verlauf, {
    artId: aus(listen.arten),
    fahrzeugId: namen((id) => fahrzeugAus(listen.fahrzeuge, id).name),
    gebietId: aus(listen.gebiete),
    startOrtId: aus(listen.orte),
    zielOrtId: aus(listen.orte),
    sperreUebergangenAm: (wert) => (wert ? `${zeitpunkt(alsText(wert))} Uhr` : null),
    zwischenzielIds: aus(listen.orte),
    tierIds: aus(listen.tiere),
  });
}

function benannt(liste: readonly Stand<Objekt>[], id: string): Benannt {
  const stand = standVon(liste, id);
  return { id, name: stand ? nameVon(stand) : UNBEKANNT };
}
