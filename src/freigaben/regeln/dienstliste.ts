/** What the account service lists to whoever lends, borrows or hands out control codes. */
import { alsListe, alsText, istTafel, textOderNull } from '../../kern/regeln/werte.ts';
import { nurTexte } from '../../komponenten/regeln/texte.ts';

type Tafel = Readonly<Record<string, unknown>>;

/** The borrower's copy of the vehicle's papers; null before the first one. */
export interface Papierlage {
  readonly anzahl?: number;
  readonly vollstaendig?: boolean;
  readonly am?: string;
}

/** One vehicle for one person and one period. Lender and borrower know it by the same identifier. */
interface Freigabe {
  readonly id: string;
  /** The owner's vehicle. */
  readonly fahrzeugId: string;
  readonly name: string;
  readonly planAb: string | null;
  readonly ab: string;
  readonly bis: string;
  readonly status: string;
  /** Missing where the service doesn't tell. */
  readonly papiere?: Papierlage | null;
}

export interface GegebeneFreigabe extends Freigabe {
  /** All vehicles of one invitation share it. */
  readonly vorgang: string;
  readonly email: string;
  readonly gastName: string;
  /** The documents and papers that the borrower does not see. */
  readonly ausnahmen: readonly string[];
}

export interface ErhalteneFreigabe extends Freigabe {
  /** The owner as the service names him. */
  readonly von: string;
  readonly rechte: 'mitnutzen' | 'lesen';
}

export interface Kontrollcode {
  readonly id: string;
  readonly name: string;
  readonly status: string;
  readonly laeuftAb: string;
}

export interface Dienstliste {
  readonly gegeben: readonly GegebeneFreigabe[];
  readonly erhalten: readonly ErhalteneFreigabe[];
  /** Without this list nobody can say which lendings have ended. */
  readonly erhaltenDa: boolean;
  readonly kontrollen: readonly Kontrollcode[];
  /** What the service is able to store; false where it lacks something. */
  readonly verleih: Partial<Record<'spalten' | 'planung' | 'mitnutzung', unknown>> | null;
}

/** Nothing when the answer holds none of the lists: then something else than the service spoke. */
export function dienstliste(antwort: Tafel): Dienstliste | null {
  const { gegeben, erhalten, kontrollen, verleih } = antwort;
  if (![gegeben, erhalten, kontrollen].some(Array.isArray)) return null;
  return {
    gegeben: zeilen(gegeben, (roh) => ({
      ...freigabe(roh),
      vorgang: alsText(roh['vorgang']) || alsText(roh['id']),
      email: alsText(roh['email']),
      gastName: alsText(roh['gastName']),
      ausnahmen: nurTexte(roh['ausnahmen']),
    })),
    erhalten: zeilen(erhalten, (roh) => ({
      ...freigabe(roh),
      von: alsText(roh['von']),
      rechte: rechteAus(roh['rechte']),
    })),
    erhaltenDa: Array.isArray(erhalten),
    kontrollen: zeilen(kontrollen, (roh) => ({
      ...benannt(roh),
      status: alsText(roh['status']),
      laeuftAb: alsText(roh['laeuftAb']),
    })),
    verleih: istTafel(verleih) ? verleih : null,
  };
}

export function giltNoch({ status }: Pick<Freigabe, 'status'>): boolean {
  return status !== 'widerrufen' && status !== 'abgelaufen';
}

/** Whoever is not plainly allowed to enter something only reads. */
export function rechteAus(roh: unknown): 'mitnutzen' | 'lesen' {
  return roh === 'mitnutzen' ? 'mitnutzen' : 'lesen';
}

function zeilen<Z>(liste: unknown, lesen: (roh: Tafel) => Z): Z[] {
  return alsListe(liste)
    .filter(istTafel)
    .filter(({ id }) => alsText(id))
    .map(lesen);
}

function benannt(roh: Tafel): { id: string; name: string } {
  return { id: alsText(roh['id']), name: alsText(roh['name']) || 'Fahrzeug' };
}

function freigabe(roh: Tafel): Freigabe {
  const { papiere } = roh;
  return {
    ...benannt(roh),
    fahrzeugId: alsText(roh['fahrzeugId']),
    planAb: textOderNull(roh['planAb']),
    ab: alsText(roh['ab']),
    bis: alsText(roh['bis']),
    status: alsText(roh['status']),
    ...(papiere !== undefined && { papiere: istTafel(papiere) ? papiere : null }),
  };
}
