/*
 * Settles which key pair an account uses, by comparing what the service holds with what this
 * device holds. `einigen` collects both sides into one snapshot, `entscheiden` picks a case, and
 * the outcome is either an upload through `hochladen` or just a status. Success ends in `merken`,
 * which writes to the device only while the same sign-in lasts. Two values on `tuer` outlive a
 * run: the pair sent last, and a mark of the sealed block known to open.
 */
import type { Daten } from '../../../kern/daten/daten.ts';
import type { GeraetDokument } from '../../../kern/regeln/geraet.ts';
import { istTafel, nurText } from '../../../kern/regeln/werte.ts';
import * as Geheim from '../../../konto/regeln/geheim/index.ts';
import { LEIH_KONTEXT } from '../../../konto/regeln/vertrag.ts';
import type { Schluesselstatus } from '../../regeln/papiere.ts';
import type { Schluesselergebnis } from '../leihschluessel.ts';

/** The pair as the service keeps it: the private key sealed with a keyword, or not at all. */
interface Dienstpaar {
  readonly oeffentlich: string;
  readonly fp: string;
  /**
   * Null means that no other device can get the private key from the service; an empty text is
   * read as null too.
   */
  readonly privat: string | null;
}

/**
 * What one run knows. `geraet` is the state at its start, which `merken` later compares with the
 * current one.
 */
interface Lage {
  readonly tuer: Daten;
  readonly geraet: GeraetDokument;
  readonly dort: Dienstpaar | null;
  readonly hier: Geheim.Leihpaar | null;
}

/**
 * Goes into both sealing and opening; if it changed, blocks sealed earlier would no longer open.
 */
const BINDUNG = 'leihschluessel';

export async function einigen(tuer: Daten, neu: boolean): Promise<Schluesselergebnis> {
  const geraet = await tuer.rcGeraet();
  if (!geraet.kontoToken || !geraet.kontoEmail) return { ok: false };
  const antwort = await tuer.dienstRufen('GET', '/leihschluessel');
  if (!antwort.ok) return { ok: false, fehler: antwort.fehler };
  const dort = dienstpaar(antwort.json['schluessel']);
  const gesendet = tuer.leihPaarGesendet;
  // If the answer to an upload was lost, the service may hold a pair that the device never stored.
  // A matching fingerprint proves that it did arrive, so that pair takes precedence over the
  // stored one.
  const hier = gesendet && gesendet.fp === dort?.fp ? gesendet : leihpaarVon(geraet);
  return entscheiden({ tuer, geraet, dort, hier }, neu);
}

/** The pair that this device holds for the account it is signed in to. */
export function leihpaarVon({
  kontoEmail,
  leihSchluessel,
}: GeraetDokument): Geheim.Leihpaar | null {
  if (!leihSchluessel || !kontoEmail || leihSchluessel['email'] !== kontoEmail) return null;
  const paar = {
    oeffentlich: nurText(leihSchluessel['oeffentlich']),
    privat: nurText(leihSchluessel.privat),
    fp: nurText(leihSchluessel['fp']),
  };
  // A pair with any part missing counts as none, so it is never uploaded.
  return paar.oeffentlich && paar.privat && paar.fp ? paar : null;
}

async function entscheiden(lage: Lage, neu: boolean): Promise<Schluesselergebnis> {
  const { geraet, dort, hier } = lage;
  // A function, so that a pair is generated only in the cases that need one.
  const frisch = async () => hochladen(lage, await Geheim.paarErzeugen());
  if (neu) return frisch();
  // The service has nothing yet: a pair already held here is offered before a new one is made.
  if (!dort) return hier ? hochladen(lage, hier) : frisch();
  if (hier?.fp === dort.fp) {
    // After a change of the keyword the private key is sealed anew.
    return (await wortPasst(lage, dort)) ? merken(lage, 'bereit', hier) : hochladen(lage, hier);
  }
  // From here on the fingerprints differ or this device has no pair. Opening the service's key
  // comes first, so that devices with the same keyword settle on one pair.
  const privat = await oeffnenVomDienst(geraet, dort);
  if (privat) return merken(lage, 'bereit', { ...dort, privat });
  // A sealed key that doesn't open is left in place; replacing it takes `neu`.
  if (dort.privat) return merken(lage, 'wortFehlt');
  if (!hier) return frisch();
  // The service's pair has no sealed private key here. With a keyword this device puts its own in
  // place, which others can then open; without one it would only push the other device out, so it
  // keeps its pair and reports the state.
  return hatWort(geraet) ? hochladen(lage, hier) : merken(lage, 'anderesGeraet');
}

async function hochladen(lage: Lage, paar: Geheim.Leihpaar): Promise<Schluesselergebnis> {
  const { tuer, geraet, dort } = lage;
  const key = await papierWortSchluessel(geraet);
  // Without a keyword this is null, and the public half goes up alone.
  const privat = key && (await Geheim.verschluesseln(key, BINDUNG, paar.privat));
  // Remembered before the request, since afterwards a lost answer would leave no trace of the
  // pair.
  tuer.leihPaarGesendet = paar;
  // `ersetzt` names the pair to be replaced, and is left out when the same pair is merely sealed
  // again.
  const antwort = await tuer.dienstRufen('POST', '/leihschluessel', {
    oeffentlich: paar.oeffentlich,
    fingerabdruck: paar.fp,
    privat,
    ...(dort && dort.fp !== paar.fp && { ersetzt: dort.fp }),
  });
  if (!antwort.ok) return { ok: false, fehler: antwort.fehler };
  if (privat) tuer.leihBlockGeprueft = pruefmarke(geraet, privat);
  return merken(lage, 'bereit', paar);
}

/** Who has signed out or changed the account meanwhile gets neither status nor key. */
async function merken(
  { tuer, geraet }: Lage,
  status: Schluesselstatus,
  paar?: Geheim.Leihpaar,
): Promise<Schluesselergebnis> {
  let angemeldet = false;
  // The check uses the document as it is at the moment of writing, not the snapshot, because
  // requests and key derivation lie between.
  await tuer.rcSchreiben((jetzt) => {
    angemeldet = jetzt.kontoToken === geraet.kontoToken;
    const bekannt = !paar || leihpaarVon(jetzt)?.fp === paar.fp;
    if (!angemeldet || (bekannt && jetzt.leihPapierStatus === status)) return null;
    const { oeffentlich, privat, fp } = paar ?? {};
    return {
      leihPapierStatus: status,
      ...(paar && { leihSchluessel: { email: geraet.kontoEmail, oeffentlich, privat, fp } }),
    };
  });
  return angemeldet ? { ok: true, status } : { ok: false };
}

/** Deriving the key takes long, so a block that has been opened once is not opened at every run. */
async function wortPasst({ tuer, geraet }: Lage, dort: Dienstpaar): Promise<boolean> {
  // Without a keyword there is nothing to seal with, so the block at the service is left as it is.
  if (!hatWort(geraet) || tuer.leihBlockGeprueft === pruefmarke(geraet, dort.privat)) return true;
  if (!(await oeffnenVomDienst(geraet, dort))) return false;
  tuer.leihBlockGeprueft = pruefmarke(geraet, dort.privat);
  return true;
}

/** The private key from the service; nothing without the keyword that sealed it. */
async function oeffnenVomDienst(
  geraet: GeraetDokument,
  { privat }: Dienstpaar,
): Promise<string | null> {
  const key = privat ? await papierWortSchluessel(geraet) : null;
  // A block sealed with another keyword makes opening reject, which counts here as not opened.
  return key && Geheim.oeffnen(key, BINDUNG, privat).catch(() => null);
}

/** The same on all devices of the account that have the same keyword. */
async function papierWortSchluessel(
  geraet: GeraetDokument,
): Promise<Geheim.Geheimschluessel | null> {
  const { geheimWort, kontoEmail } = geraet;
  // The address is part of the derivation, so equal keywords of two accounts give different keys.
  return hatWort(geraet) ? Geheim.schluessel(geheimWort ?? '', LEIH_KONTEXT + kontoEmail) : null;
}

function hatWort({ geheimWort }: GeraetDokument): boolean {
  return (geheimWort ?? '').length >= Geheim.MIN_LAENGE;
}

function pruefmarke({ geheimWort }: GeraetDokument, block: string | null): string {
  // Contains both block and keyword, so a change of either makes the mark invalid and forces a new
  // check.
  return `${block} ${geheimWort}`;
}

function dienstpaar(roh: unknown): Dienstpaar | null {
  if (!istTafel(roh)) return null;
  const { oeffentlich, fingerabdruck, privat } = roh;
  return {
    oeffentlich: nurText(oeffentlich),
    fp: nurText(fingerabdruck),
    privat: nurText(privat) || null,
  };
}
