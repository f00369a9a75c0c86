import { blockLesen, istAbgleichstabelle, NUMMERN_TABELLEN } from '../../regeln/abgleich.ts';
import { artenVereinen, artMerken } from './arten.ts';
import { type Dienstversion, seiteLesen } from './dienst.ts';
import { dokumenteAngleichen } from './dokumente.ts';
import type { Lauf } from './lauf.ts';
import { loeschen } from './loeschen.ts';
import { staendeLesen } from './stand.ts';
import { type Version, vomDienstUebernehmen } from './uebernehmen.ts';
import { inStapeln } from './umschau.ts';
import { objektMerken, verlaeufeOrdnen } from './verlaeufe.ts';
import { ueberspringen } from './zustand.ts';

/** Between two runs nothing may be missed. */
const UEBERLAPP = 100;

/** Takes over what the service has that is new. A fetch that breaks off begins at its start again. */
export async function holen(lauf: Lauf): Promise<void> {
  const geloeschte: Version[] = [];
  for (let ab = Math.max(0, lauf.seit - UEBERLAPP); ; ) {
    lauf.melden('Holen …');
    const seite = await seiteLesen(lauf, ab);
    for await (const stapel of inStapeln(lauf, seite.eintraege)) {
      const neue = await neuesAus(lauf, stapel);
      geloeschte.push(...neue.filter(({ nutzlast }) => nutzlast === null));
      await vomDienstUebernehmen(
        lauf,
        neue.filter(({ nutzlast }) => nutzlast !== null),
      );
    }
    if (!seite.weiter) {
      // Law 5: only now it shows whether all of an object is gone.
      await loeschen(lauf, geloeschte);
      await verlaeufeOrdnen(lauf);
      await dokumenteAngleichen(lauf);
      await artenVereinen(lauf);
      if (await lauf.tuer.fahrzeugartenZurueckholen()) lauf.nochmal = true;
      lauf.seit = Math.max(seite.bis, seite.seq);
      return;
    }
    ab = seite.bis;
  }
}

/** A version whose number this device knows is no news, and an older one even less. */
async function neuesAus(lauf: Lauf, stapel: readonly Dienstversion[]): Promise<Version[]> {
  const bekannte = stapel.filter((version): version is Version => {
    const dabei = istAbgleichstabelle(version.tabelle);
    if (!dabei) ueberspringen(lauf, version.seq);
    return dabei;
  });
  const staende = await staendeLesen(lauf, bekannte);
  return bekannte.filter((version, i) => {
    // Also what a broken run has taken over: it may not have come to its numbers, or to its kinds.
    const neu = version.seq > lauf.seit;
    if (neu && version.tabelle in NUMMERN_TABELLEN) {
      const inhalt = blockLesen(version.nutzlast ?? '');
      objektMerken(lauf, version.tabelle, inhalt.ok ? inhalt.daten : null);
    }
    if (neu || !staende[i]) artMerken(lauf, version.tabelle);
    return version.seq > (staende[i]?.s ?? 0);
  });
}
