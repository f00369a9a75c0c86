/*
 * Sends the proofs a borrower has added during the loan to the vehicle's owner, one at a time. The
 * new ones are gathered first, then the owner's public key is fetched, and the book passed in by
 * the caller drops those already sent or refused. Each remaining proof is packed under a key of
 * its own and posted, and its outcome goes into the book, which is saved before the next one
 * starts.
 */
import type { Fahrzeug } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Daten } from '../../../kern/daten/daten.ts';
import { istTafel, nurText } from '../../../kern/regeln/werte.ts';
import { dichten, huellePacken, zuBase64 } from '../../../konto/regeln/geheim/index.ts';
import type { EigenerNachweis } from '../../../papiere/regeln/nachweis.ts';
import { ausDerLeihe } from '../../regeln/leihzeit.ts';
import {
  artFuerAndere,
  dateiangabe,
  fehltHier,
  reisefertig,
  type Scan,
} from '../../regeln/papierkopie.ts';
import { ohnePrivat } from '../../regeln/rueckgabe/eintraege.ts';
import { alsBytes, dateiSenden, versucht } from '../uebertragung.ts';
import type { Rueckbuch } from './buch.ts';

interface Besitzer {
  readonly freigabe: string;
  readonly oeffentlich: string;
  readonly fingerabdruck: string;
  /** Whether the service keeps files. */
  readonly speicher: boolean;
}

/** New proofs of a borrowed vehicle, such as an inspection, each sealed for its owner. */
export async function rueckNachweise(
  tuer: Daten,
  halt: AbortSignal,
  fahrzeug: Fahrzeug,
  buch: Rueckbuch,
): Promise<{ gesendet: number; wartet: number }> {
  const neue = await neueNachweise(tuer, fahrzeug);
  if (neue.length === 0) return { gesendet: 0, wartet: 0 };
  const besitzer = await besitzerVon(tuer, fahrzeug.geliehen?.freigabeId ?? '');
  // Book keys contain the owner's fingerprint, so without an answer nothing can be matched against
  // the book and all new proofs count as waiting.
  if (!besitzer) return { gesendet: 0, wartet: neue.length };
  // Names the version and the owner's key, not just the proof. After nw:v1:f1 was sent, an edit
  // gives nw:v2:f1 and a changed owner key nw:v1:f2; the book knows neither, so the proof goes out
  // again.
  const schluesselVon = ({ aktuell }: EigenerNachweis) =>
    `nw:${aktuell.id}:${besitzer.fingerabdruck}`;
  const offene = neue.filter((stand) => !buch.kennt(schluesselVon(stand)));
  let gesendet = 0;
  for (const stand of offene) {
    halt.throwIfAborted();
    const ablehnen = (grund: string) =>
      buch.nein.set(schluesselVon(stand), { was: nameVon(stand.art), grund });
    if (await versucht(() => einenSenden(tuer, besitzer, stand, ablehnen))) {
      buch.gesendet.set(schluesselVon(stand), { t: 'nachweise', o: stand.nachweis.id });
      gesendet++;
    }
    await buch.sichern(tuer, halt);
  }
  return { gesendet, wartet: offene.length - gesendet };
}

async function neueNachweise(tuer: Daten, fahrzeug: Fahrzeug): Promise<EigenerNachweis[]> {
  const saetze = await tuer.speicher.wo('nachweise', 'besitzerId', fahrzeug.id);
  // Spares building the full list when no stored record dates from the loan.
  if (!saetze.some(({ erstelltAm }) => ausDerLeihe(fahrzeug, erstelltAm))) return [];
  return (await tuer.nachweiseListe('fahrzeug', fahrzeug.id)).flatMap((stand) =>
    !stand.vomBesitzer && ausDerLeihe(fahrzeug, stand.nachweis.erstelltAm) ? [stand] : [],
  );
}

async function besitzerVon(tuer: Daten, freigabe: string): Promise<Besitzer | null> {
  const frage = encodeURIComponent(freigabe);
  const antwort = await tuer.dienstRufen('GET', `/geteilt/besitzerschluessel?freigabe=${frage}`);
  if (!antwort.ok || !istTafel(antwort.json['schluessel'])) return null;
  const { schluessel } = antwort.json;
  // A missing speicher counts as true; just an explicit false makes proofs travel without their
  // file.
  return {
    freigabe,
    oeffentlich: nurText(schluessel['oeffentlich']),
    fingerabdruck: nurText(schluessel['fingerabdruck']),
    speicher: antwort.json['speicher'] !== false,
  };
}

/** Leaves a proof to the device that has all of it: the version that comes later replaces the other. */
async function einenSenden(
  tuer: Daten,
  { freigabe, oeffentlich, fingerabdruck, speicher }: Besitzer,
  stand: EigenerNachweis,
  ablehnen: (grund: string) => void,
): Promise<boolean> {
  const { id, erstelltAm } = stand.nachweis;
  const scan = await tuer.nachweisDateiHolen(id);
  if (fehltHier(stand, scan)) return false;
  // With null the proof still goes, but its content names no file and the request says datei:
  // false.
  const mit: Scan | null = speicher && scan && reisefertig(scan) ? scan : null;
  const { huelle, key } = await huellePacken(oeffentlich);
  // The file goes ahead of the proof and under the same key. If sending it throws, the proof is
  // not posted.
  if (mit?.inhalt) {
    const pfad = `/geteilt/nachweisdatei?freigabe=${encodeURIComponent(freigabe)}&id=${encodeURIComponent(id)}`;
    await dateiSenden(tuer, pfad, mit.inhalt, key, `zurueckdatei|${freigabe}|${id}`);
  }
  const inhalt = {
    versionId: stand.aktuell.id,
    erstelltAm,
    werte: ohnePrivat(stand.aktuell.werte),
    art: artFuerAndere(stand.art.aktuell.werte),
    datei: mit && dateiangabe(mit),
  };
  const dicht = await dichten(key, `zurueck|${freigabe}|${id}`, alsBytes(inhalt));
  const antwort = await tuer.dienstRufen('POST', '/geteilt/nachweis', {
    freigabe,
    id,
    fingerabdruck,
    huelle,
    inhalt: zuBase64(dicht),
    datei: mit !== null,
    erstelltAm: stand.aktuell.erstelltAm,
  });
  // Just a refusal over erstelltAm enters the book as final for this version. Other failures leave
  // no entry, so the next run offers the proof again.
  if (!antwort.ok && antwort.feld === 'erstelltAm') ablehnen(antwort.fehler);
  return antwort.ok;
}
