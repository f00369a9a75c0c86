/*
 * Brings home the proofs that borrowers' devices have sent back and stores them under the owner's
 * vehicle. The list from the service is walked one proof at a time: each is unsealed with this
 * device's lending key pair, its file is fetched, and kind, proof, history entry and file are
 * written in one call. The service hears that a proof was collected only after that write, or
 * after a refusal for its content, so a proof that fails on the way is offered again. Records
 * created here get identifiers derived from the sent ones, which lets a repeated run recognise
 * what it has already stored.
 */
import type { Daten } from '../../../kern/daten/daten.ts';
import { nacheinander } from '../../../kern/daten/nacheinander.ts';
import { type Schreibeintrag, schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { kannKennungSein } from '../../../kern/regeln/kennung.ts';
import type { Datei } from '../../../kern/regeln/saetze.ts';
import { nachNr, neuerVerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { alsListe, alsText, istTafel, nurText, type Werte } from '../../../kern/regeln/werte.ts';
import { ausBase64, entdichten, huelleOeffnen } from '../../../konto/regeln/geheim/index.ts';
import { dateiwerte } from '../../../papiere/regeln/datei.ts';
import { EIGENE_ART } from '../../../papiere/regeln/nachweisart.ts';
import { beschriftungenAus, felderFuer, zeilenAus } from '../../../papiere/regeln/nachweise.ts';
import { dateiangabeAus } from '../../regeln/papierkopie.ts';
import { stabilJson } from '../../regeln/stabilJson.ts';
import { leihpaarVon } from '../leihschluessel/einigung.ts';
import { ablegen, ausBytes, dateiHolen, fandKeinenPlatz, versucht } from '../uebertragung.ts';

/** A proof on its way home, as the service lists it. */
interface Rueckkehrer {
  readonly freigabe: string;
  readonly id: string;
  readonly fahrzeugId: string;
  /** The borrower. */
  readonly von: string;
}

/**
 * What inhaltAus has let through: `werte` holds no nested values, and `erstelltAm` is an ISO time,
 * or null when the sent one can't be read.
 */
interface Inhalt {
  readonly versionId: string;
  readonly erstelltAm: string | null;
  readonly werte: Werte;
  readonly art: Werte;
}

/**
 * Counts the proofs that are stored here, including those that an earlier run had stored without
 * getting its report through. A failure inside one proof ends only that one; an abort there is
 * swallowed too, and the check at the top of the loop raises it before the next.
 */
export async function zurueckHolen(tuer: Daten, halt: AbortSignal): Promise<{ geholt: number }> {
  const antwort = await tuer.dienstRufen('GET', '/leihzurueck');
  const nachweise = antwort.ok ? antwort.json['nachweise'] : null;
  if (!Array.isArray(nachweise) || nachweise.length === 0) return { geholt: 0 };
  // A failure here may be ignored: a pair that the device already has still serves, and without
  // one the loop skips every proof.
  await tuer.leihSchluesselSichern().catch(() => {});
  const paar = leihpaarVon(await tuer.rcGeraet());
  let geholt = 0;
  for (const roh of nachweise.filter(istTafel)) {
    halt.throwIfAborted();
    // Sealed for another key pair, so it can't be opened here. It is skipped without a report and
    // stays on the list.
    if (!paar || roh['fingerabdruck'] !== paar.fp) continue;
    if (await versucht(() => einenHolen(tuer, halt, roh, paar.privat))) geholt++;
  }
  return { geholt };
}

/** One that is refused has been dealt with too: else the service would offer it with every run. */
async function einenHolen(
  tuer: Daten,
  halt: AbortSignal,
  roh: Readonly<Record<string, unknown>>,
  privat: string,
): Promise<boolean> {
  const [freigabe, id, fahrzeugId] = ['freigabe', 'id', 'fahrzeugId'].map((name) =>
    nurText(roh[name]),
  ) as [string, string, string];
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', fahrzeugId);
  // Neither a missing vehicle nor one that is itself borrowed takes a proof. Nothing is reported,
  // so the service keeps offering it.
  if (!kannKennungSein(id) || !fahrzeug || fahrzeug.geliehen) return false;
  const key = await huelleOeffnen(privat, nurText(roh['huelle']));
  const bytes = ausBase64(nurText(roh['inhalt']));
  // The bound text has to equal the one it was sealed with, so a body can't be passed off under
  // another lending or proof. A mismatch throws before anything is reported.
  const json = ausBytes(await entdichten(key, `zurueck|${freigabe}|${id}`, bytes));
  const inhalt = inhaltAus(json);
  const erledigt = () => tuer.dienstRufen('POST', '/leihzurueck/abgeholt', { freigabe, id });
  if (!inhalt) {
    await erledigt();
    return false;
  }
  // The version is part of the key, so a newer version of the same proof is tried at once even
  // when the older one found no space within the last hour.
  const version = `${id} ${inhalt.versionId}`;
  if (fandKeinenPlatz(tuer, version)) return false;
  const angabe = roh['datei'] === true && istTafel(json) ? dateiangabeAus(json['datei']) : null;
  const pfad = `/leihzurueck/datei?freigabe=${encodeURIComponent(freigabe)}&id=${encodeURIComponent(id)}`;
  const bindung = `zurueckdatei|${freigabe}|${id}`;
  // A file that doesn't arrive throws here, before the write and the report, so the proof isn't
  // stored without the file it announced.
  const datei = angabe && {
    ...angabe,
    inhalt: await dateiHolen(tuer, pfad, angabe.mime, key, bindung),
    erstelltAm: inhalt.erstelltAm ?? tuer.jetzt(),
  };
  halt.throwIfAborted();
  const z = { freigabe, id, fahrzeugId, von: nurText(roh['von']) || 'Leiher' };
  // The order matters: a failed write throws past the report. If only the report fails, the next
  // run finds the version stored, writes nothing and reports again.
  const genommen = await ablegen(tuer, version, () => nachweisUebernehmen(tuer, z, inhalt, datei));
  await erledigt();
  return genommen;
}

/**
 * Never touches a proof of the owner's own, whatever identifiers were sent: that one is refused. Two devices of his can do
 * this at the same time, so all that is new has the same identifiers and times on both.
 */
export function nachweisUebernehmen(
  tuer: Daten,
  { id, fahrzeugId, von }: Rueckkehrer,
  inhalt: Inhalt,
  datei: Omit<Datei, 'id'> | null,
): Promise<boolean> {
  // One at a time for each proof: two versions read side by side would both see the same last `nr`
  // and give out the same next one.
  return nacheinander(`verlauf-${id}`, async () => {
    const { speicher } = tuer;
    const scanId = `nd-${id}`;
    const [bisher, version, eintraege, scan] = await Promise.all([
      speicher.holen('nachweise', id),
      speicher.holen('verlaeufe', inhalt.versionId),
      speicher.wo('verlaeufe', 'objektId', id),
      speicher.holen('nachweisdateien', scanId),
    ]);
    if (version) return true;
    const verlauf = eintraege.filter(({ objektTyp }) => objektTyp === 'nachweis');
    // A known proof must have come from a borrower and belong to this vehicle. An unknown one is
    // accepted if its identifier has no history of another type: one entry of another type gives 0
    // of 1 and is refused, no entries give 0 of 0 and pass.
    const vomLeiher = bisher
      ? bisher.vonLeiher && bisher.besitzerId === fahrzeugId
      : verlauf.length === eintraege.length;
    if (!vomLeiher || (scan && scan.nachweisId !== id)) return false;
    const jetzt = tuer.jetzt();
    const erstelltAm = inhalt.erstelltAm ?? jetzt;
    // A proof that is already here keeps its kind, whatever kind the new version names.
    const art = bisher ? { id: bisher.artId, schreiben: [] } : await artFuer(tuer, id, inhalt);
    const vorher = verlauf.toSorted(nachNr).at(-1);
    // Without a file, only a new proof gets the values for "no file"; for a known one `false` is
    // spread, which adds nothing.
    const werte = { ...inhalt.werte, ...((datei || !bisher) && dateiwerte(datei)) };
    // After a last entry with `nr` 3 this one becomes 4 and names it as predecessor; without any
    // it is 1 and names null.
    const eintrag = neuerVerlaufEintrag(
      'nachweis',
      id,
      (vorher?.nr ?? 0) + 1,
      werte,
      vorher?.id ?? null,
      jetzt,
    );
    const nachweis = {
      ...{ id, datenraumId: tuer.datenraumId, artId: art.id, erstelltAm, vonLeiher: von },
      ...{ besitzerTyp: 'fahrzeug' as const, besitzerId: fahrzeugId },
    };
    // The entry takes the sent `versionId` in place of its own identifier, because the check for a
    // stored version looks for exactly that.
    await speicher.mehrereSpeichern([
      ...art.schreiben,
      ...(bisher ? [] : [schreibeintrag('nachweise', nachweis)]),
      schreibeintrag('verlaeufe', { ...eintrag, id: inhalt.versionId }),
      ...(datei
        ? [schreibeintrag('nachweisdateien', { id: scanId, nachweisId: id, ...datei })]
        : []),
    ]);
    return true;
  });
}

/**
 * The owner's kind of that name, or else a new one of his own. The values go by the rows of their kind,
 * so one with other rows is another kind.
 */
async function artFuer(
  tuer: Daten,
  nachweisId: string,
  { art, erstelltAm }: Inhalt,
): Promise<{ readonly id: string; readonly schreiben: Schreibeintrag[] }> {
  const id = `na-${nachweisId}`;
  const bezeichnung = alsText(art['bezeichnung']) || 'Nachweis';
  const zeilen = stabilJson(felderFuer(art));
  // The derived identifier finds the kind created for this proof earlier, even if the owner has
  // renamed it or changed its rows since.
  const vorhandene = (await tuer.nachweisartenListe('fahrzeug')).find(
    ({ objekt, aktuell: { werte } }) =>
      objekt.id === id ||
      (werte['bezeichnung'] === bezeichnung && stabilJson(felderFuer(werte)) === zeilen),
  );
  if (vorhandene) return { id: vorhandene.objekt.id, schreiben: [] };
  // The sender's time comes first since it is equal on both devices; the clock steps in only when
  // none could be read.
  const jetzt = erstelltAm ?? tuer.jetzt();
  const werte: Werte = {
    ...{ bezeichnung, gehoertZu: 'fahrzeug', hatAblauf: art['hatAblauf'] === 'ja' ? 'ja' : 'nein' },
    ...{ ausgeblendet: 'nein', land: null, beschreibung: null, felder: zeilenAus(art['felder']) },
    ...EIGENE_ART,
    gemeinsam: beschriftungenAus(art['gemeinsam']),
    ohne: alsListe(art['ohne']).map(alsText),
  };
  const eintrag = neuerVerlaufEintrag('nachweisart', id, 1, werte, null, jetzt);
  return {
    id,
    schreiben: [
      schreibeintrag('nachweisarten', { id, datenraumId: tuer.datenraumId, erstelltAm: jetzt }),
      schreibeintrag('verlaeufe', { ...eintrag, id: `vl-${id}` }),
    ],
  };
}

/** What another person's device has written; nothing when it is no proof. */
function inhaltAus(json: unknown): Inhalt | null {
  if (!istTafel(json)) return null;
  const { versionId, erstelltAm, werte, art } = json;
  if (!kannKennungSein(nurText(versionId)) || !istTafel(werte) || !istTafel(art)) return null;
  // `typeof null` is 'object' as well, so null values are dropped together with lists and nested
  // objects.
  const einfache = Object.entries(werte).filter(([, wert]) => typeof wert !== 'object');
  // Brings other notations to UTC: 2026-07-01T10:00:00+02:00 becomes 2026-07-01T08:00:00.000Z.
  const ms = Date.parse(nurText(erstelltAm));
  return {
    versionId: nurText(versionId),
    erstelltAm: Number.isNaN(ms) ? null : new Date(ms).toISOString(),
    werte: Object.fromEntries(einfache) as Werte,
    art: art as Werte,
  };
}
