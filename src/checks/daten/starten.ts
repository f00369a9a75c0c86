import type { Daten } from '../../kern/daten/daten.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { type Checkfehler, KEIN_WEG, rcFehler } from '../regeln/checkfehler.ts';
import * as Reisecheck from '../regeln/reisecheck/index.ts';
import { datumVon } from '../regeln/reisecheckRegeln/datum.ts';
import type { Reisecheck as Checksatz } from '../regeln/saetze.ts';

/** What tells one check from another: its record lacks only what the run itself finds out. */
export interface Checkauftrag {
  readonly art: 'reise' | 'tag' | 'grund';
  readonly fahrzeugId: string;
  /** The request, or why there is none. */
  readonly anfrage:
    | ({ readonly ok: true } & Pick<Checksatz, 'anfrage' | 'stand'>)
    | { readonly ok: false; readonly fehler: readonly string[] };
  readonly ohneZustimmung: string;
  readonly satz: Pick<Checksatz, 'aktivitaetId' | 'namen'> & Partial<Checksatz>;
}

/** Asks the research service and stores its answer. A refusal leaves no trace. */
export async function checkAusfuehren(
  tuer: Daten,
  { art, fahrzeugId, anfrage, ohneZustimmung, satz }: Checkauftrag,
  quelle: string | undefined,
): Promise<{ ok: true; check: Checksatz } | Checkfehler> {
  const [geraet, einstellung] = await Promise.all([tuer.rcGeraet(), tuer.reisecheckEinstellung()]);
  if (!einstellung.bereit) return rcFehler(KEIN_WEG, 'einrichtung');
  if (!einstellung.zugestimmt) return rcFehler(ohneZustimmung, 'zustimmung');
  if (!anfrage.ok) return rcFehler(anfrage.fehler.join(' '), 'daten');
  const { datenraumId } = tuer;
  const erstelltAm = tuer.jetzt();
  const weg = await tuer.leihCheckWeg(fahrzeugId);
  if ('fehler' in weg) return rcFehler(weg.fehler, 'leihe');
  const gesendet = await tuer.checkSenden(
    art,
    anfrage.anfrage,
    einstellung,
    geraet,
    quelle,
    weg.freigabeId,
  );
  if (!gesendet.ok) return rcFehler(gesendet.fehler, gesendet.art);
  // Whoever has deleted everything must not find his crew's names here again.
  if (tuer.datenraumId !== datenraumId) return rcFehler(GELOESCHT);
  const antwort = Reisecheck.antwortPruefen(gesendet.antwort);
  if (!antwort.ok) return rcFehler(antwort.fehler, 'dienst');
  const check: Checksatz = {
    id: neueId('rc'),
    datenraumId,
    fahrzeugId,
    erstelltAm,
    stand: anfrage.stand,
    anfrage: anfrage.anfrage,
    ergebnis: antwort.ergebnis,
    dienst: {
      ...antwort.dienst,
      recherchiertAm: bisHeute(antwort.dienst.recherchiertAm, tuer.jetzt()),
    },
    ...satz,
    ...(gesendet.gespeichert && {
      gespeichert: true,
      gespeichertStand: bisHeute(alsInstant(gesendet.stand), tuer.jetzt()),
    }),
  };
  await tuer.speicher.speichern('reisechecks', check);
  return { ok: true, check };
}

const GELOESCHT = 'Die Daten zu dieser Anfrage gibt es auf diesem Gerät nicht mehr.';

/** Nobody has researched tomorrow. */
function bisHeute(zeit: string | null, jetzt: string): string | null {
  return (datumVon(zeit) ?? '') <= (datumVon(jetzt) ?? '') ? zeit : null;
}

/** The time of a stored answer in whatever form the service names it. */
function alsInstant(stand: unknown): string | null {
  const ms = typeof stand === 'number' ? stand : Date.parse(alsText(stand));
  const datum = new Date(ms);
  return Number.isNaN(datum.getTime()) ? null : datum.toISOString();
}
