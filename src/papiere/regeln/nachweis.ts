import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Besitzerpapier } from '../../freigaben/regeln/papiere.ts';
import { hatMeldung } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import { vergleicheNamen, vergleicheTexte, vergleichsform } from '../../kern/regeln/sortierung.ts';
import type { Objekt, Stand, VerlaufEintrag, Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { istDatum } from '../../kern/regeln/zeit.ts';
import type { Dateikopf } from './datei.ts';
import type { Nachweisart, NachweisartGeladen } from './nachweisart.ts';
import {
  type Besitzertyp,
  felderFuer,
  type Gueltigkeit,
  mitEnde,
  type Nachweisfeld,
  rang,
  status,
} from './nachweise.ts';

/** One paper of a person, an animal or a vehicle. Kind, owner and scan never change. */
export interface Nachweis extends Objekt {
  readonly artId: string;
  readonly besitzerTyp: Besitzertyp;
  readonly besitzerId: string;
  /** The name of the borrower who entered it for the vehicle. */
  readonly vonLeiher?: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    nachweise: Nachweis;
  }
}

export interface EigenerNachweis {
  readonly nachweis: Nachweis;
  readonly aktuell: VerlaufEintrag;
  readonly art: Nachweisart;
  readonly status: Gueltigkeit;
  readonly vomBesitzer?: undefined;
}

/** The list of a borrowed vehicle also holds the papers that its owner passed on. */
export type Nachweisstand = EigenerNachweis | Besitzerpapier;

export interface Besitzer {
  readonly id: string;
  readonly name: string;
}

export interface NachweisGeladen extends EigenerNachweis {
  readonly art: NachweisartGeladen;
  readonly verlauf: readonly Verlaufsschritt<VerlaufEintrag>[];
  readonly felder: readonly Nachweisfeld[];
  /** Its content may still be on another device. */
  readonly datei: (Dateikopf & { readonly istHier: boolean }) | null;
  /** A proof can arrive from another device before its owner. */
  readonly besitzer: Besitzer | null;
}

/** How many proofs of one owner need attention. */
export type Nachweiszahlen = Record<'abgelaufen' | 'bald' | 'unbekannt', number>;
export type Nachweisuebersicht = Record<string, Nachweiszahlen>;

export function tabelleVon(typ: string): 'personen' | 'tiere' | 'fahrzeuge' {
  if (typ === 'person') return 'personen';
  return typ === 'tier' ? 'tiere' : 'fahrzeuge';
}

export function pruefeNachweis(art: Rohwerte, roh: Rohwerte, jahr: number): Pruefung {
  const { werte, fehler } = pruefeWerte(felderFuer(art), roh, jahr, { ohneBezeichnung: true });
  const { ausgestelltAm, gueltigBis } = werte;
  if (ausgestelltAm && gueltigBis && gueltigBis < ausgestelltAm) {
    fehler['gueltigBis'] = 'Das Ablaufdatum liegt vor dem Ausstellungsdatum.';
  }
  return { ok: !hatMeldung(fehler), werte, fehler };
}

/** A row that was made a date later on cannot show its former text: empty, it was left untouched. */
export function mitFrueherenTexten(felder: readonly Feld[], bisher: Werte, neu: Werte): Werte {
  const verborgene = felder.filter(
    ({ key, typ }) => typ === 'datum' && !neu[key] && !istDatum(alsText(bisher[key])),
  );
  return { ...neu, ...Object.fromEntries(verborgene.map(({ key }) => [key, bisher[key] ?? null])) };
}

/** A proof whose kind is not among the kinds drops out. */
export function mitStatus(
  staende: readonly Stand<Nachweis>[],
  arten: readonly Nachweisart[],
  heute: string,
): EigenerNachweis[] {
  const artVon = new Map(arten.map((art) => [art.objekt.id, art]));
  return staende.flatMap(({ objekt: nachweis, aktuell }) => {
    const art = artVon.get(nachweis.artId);
    if (!art) return [];
    const werte = mitEnde(art.aktuell.werte, aktuell.werte);
    const gueltigkeit = status(art.aktuell.werte, werte, heute);
    return [{ nachweis, aktuell: { ...aktuell, werte }, art, status: gueltigkeit }];
  });
}

export function dringendsteZuerst(liste: readonly Nachweisstand[]): Nachweisstand[] {
  const erneuert = erneuerte(liste);
  const ende = ({ aktuell }: Nachweisstand) => alsText(aktuell.werte['gueltigBis']);
  const dringt = (stand: Nachweisstand) => (erneuert.has(stand) ? -1 : rang(stand.status.status));
  return liste.toSorted(
    (a, b) =>
      dringt(b) - dringt(a) ||
      vergleicheNamen(nameVon(a.art), nameVon(b.art)) ||
      vergleicheTexte(ende(b), ende(a)),
  );
}

/**
 * The proofs whose owner has one of the same kind that is valid longer: that one speaks for them. While a
 * proof still runs, it has to be for the same: a vignette of another country replaces none.
 */
function erneuerte(liste: readonly Nachweisstand[]): ReadonlySet<Nachweisstand> {
  const gueltigBis = ({ aktuell }: Nachweisstand) => alsText(aktuell.werte['gueltigBis']);
  const befristete = liste.filter((stand) => stand.nachweis.artId && gueltigBis(stand));
  const jeArt = gruppiere(
    befristete,
    ({ nachweis: { besitzerId, artId } }) => `${besitzerId} ${artId}`,
  );
  return new Set(
    [...jeArt.values()].flatMap((gruppe) =>
      gruppe.filter((stand) =>
        gruppe.some(
          (anderer) =>
            gueltigBis(anderer) > gueltigBis(stand) &&
            (stand.status.status === 'abgelaufen' || wofuer(anderer) === wofuer(stand)),
        ),
      ),
    ),
  );
}

/** What stands in the kind's own rows. Number, issuer and dates change with every renewal. */
function wofuer({ art, aktuell: { werte } }: Nachweisstand): string {
  const eigene = felderFuer(art.aktuell.werte).filter(
    ({ zusatz, typ }) => zusatz && typ !== 'datum',
  );
  return JSON.stringify(eigene.map(({ key }) => vergleichsform(werte[key])));
}

export function uebersichtAus(liste: readonly Nachweisstand[]): Nachweisuebersicht {
  const jeBesitzer = new Map<string, Nachweiszahlen>();
  const erneuert = erneuerte(liste);
  for (const stand of liste) {
    const { nachweis, status: gueltigkeit } = stand;
    const zahlen = jeBesitzer.get(nachweis.besitzerId) ?? { abgelaufen: 0, bald: 0, unbekannt: 0 };
    const wort = gueltigkeit.status;
    const schweigt = wort === 'gueltig' || wort === 'unbefristet' || erneuert.has(stand);
    if (!schweigt) zahlen[wort]++;
    jeBesitzer.set(nachweis.besitzerId, zahlen);
  }
  return Object.fromEntries(jeBesitzer);
}
