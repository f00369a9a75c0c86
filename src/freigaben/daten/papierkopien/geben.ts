// The owner's side: each borrower gets a copy of the vehicle's papers that only he can open.
import type { Daten } from '../../../kern/daten/daten.ts';
import { alsListe, istTafel, nurText } from '../../../kern/regeln/werte.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { abdruck, dichten, huellePacken, zuBase64 } from '../../../konto/regeln/geheim/index.ts';
import { ohneDateien, standtext } from '../../regeln/papierkopie.ts';
import { alsBytes, dateiSenden, versucht } from '../uebertragung.ts';

/** A lending whose copy the service wants to have, or has. */
interface Auftrag {
  readonly freigabe: string;
  readonly fahrzeugId: string;
  readonly ausnahmen: readonly string[];
  readonly oeffentlich: string;
  readonly fingerabdruck: string;
  readonly stand: string;
  readonly vollstaendig: boolean;
}

export async function kopienGeben(
  tuer: Daten,
  halt: AbortSignal,
): Promise<{ ok: boolean; gegeben: number }> {
  const { abgleich } = await tuer.rcGeraet();
  // Before its first synchronisation a device takes papers that it doesn't have for deleted ones.
  if (!abgleich?.seit) return { ok: true, gegeben: 0 };
  const antwort = await tuer.dienstRufen('GET', '/leihpapier/auftraege');
  if (!antwort.ok || !Array.isArray(antwort.json['auftraege'])) return { ok: false, gegeben: 0 };
  const auftraege = antwort.json['auftraege'].filter(istTafel).map(auftragAus);
  // With a key of his own the owner can be sent proofs too.
  if (auftraege.length > 0) await tuer.leihSchluesselSichern().catch(() => {});
  const mitDateien = antwort.json['speicher'] !== false;
  let gegeben = 0;
  for (const auftrag of auftraege) {
    halt.throwIfAborted();
    if (await versucht(() => eineGeben(tuer, auftrag, mitDateien))) gegeben++;
  }
  return { ok: true, gegeben };
}

async function eineGeben(tuer: Daten, auftrag: Auftrag, mitDateien: boolean): Promise<boolean> {
  const { freigabe, fahrzeugId, fingerabdruck } = auftrag;
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', fahrzeugId);
  if (!fahrzeug || fahrzeug.geliehen) return false;
  const gepackte = await tuer.papierePacken(fahrzeugId, auftrag.ausnahmen);
  const kopie = mitDateien ? gepackte : ohneDateien(gepackte);
  const stand = await abdruck(standtext(kopie, fingerabdruck));
  if (stand === auftrag.stand || verdraengt(tuer, auftrag, stand)) return false;
  if (auftrag.stand && auftrag.vollstaendig && !kopie.vollstaendig) return false;

  const { huelle, key } = await huellePacken(auftrag.oeffentlich);
  const papiere: unknown[] = [];
  let dateien = 0;
  for (const { art, werte, datei, quelle } of kopie.papiere) {
    const nr = dateien;
    if (quelle?.inhalt) {
      const pfad = `/leihpapier/datei?freigabe=${encodeURIComponent(freigabe)}&stand=${stand}&nr=${nr}`;
      await dateiSenden(tuer, pfad, quelle.inhalt, key, `papierdatei|${freigabe}|${nr}`);
      dateien++;
    }
    papiere.push({ art, werte, datei: datei && { nr, ...datei } });
  }
  const inhalt = await dichten(key, `papiere|${freigabe}`, alsBytes({ papiere }));
  const antwort = await tuer.dienstRufen('POST', '/leihpapier', {
    freigabe,
    fingerabdruck,
    stand,
    huelle,
    inhalt: zuBase64(inhalt),
    anzahl: papiere.length,
    dateien,
    vollstaendig: kopie.vollstaendig,
  });
  if (antwort.ok) gegebene(tuer).set(freigabe, { stand, am: Date.now() });
  return antwort.ok;
}

/**
 * Two devices of the owner may see different things for good, as without a keyword. So a copy that
 * gave way to the other device's is not sent again at once, or both would go on sending for ever.
 */
function verdraengt(tuer: Daten, { freigabe, stand: dort }: Auftrag, stand: string): boolean {
  const gegeben = gegebene(tuer).get(freigabe);
  return Boolean(dort) && gegeben?.stand === stand && Date.now() - gegeben.am < STUNDE_MS;
}

function gegebene(tuer: Daten) {
  tuer.leihKopienGegeben ??= new Map();
  return tuer.leihKopienGegeben;
}

function auftragAus(roh: Readonly<Record<string, unknown>>): Auftrag {
  return {
    freigabe: nurText(roh['freigabe']),
    fahrzeugId: nurText(roh['fahrzeugId']),
    ausnahmen: alsListe(roh['ausnahmen']).map(nurText),
    oeffentlich: nurText(roh['oeffentlich']),
    fingerabdruck: nurText(roh['fingerabdruck']),
    stand: nurText(roh['stand']),
    vollstaendig: roh['vollstaendig'] === true,
  };
}
