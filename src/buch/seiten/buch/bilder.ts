import { ablage } from '../../../karte/seiten/ablage.ts';
import type { Rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Buch } from '../../regeln/rizirevov/bauen.ts';
import type { Rohreise } from '../../regeln/rizirevov/reise.ts';
import { bildplaetze } from './bildplaetze.ts';

const FOTOSEITE_PX = 900;

const KARTEN_KOMMEN = 'Die Karten werden geholt oder gezeichnet …';

/** Stands among the identifiers of days for the map of the whole trip. */
export const GANZE_REISE = 'reise';

export type Buchbilder = ReturnType<typeof buchbilder>;

/** The photos and maps of a book, which follow once its text stands. */
export function buchbilder({ id: reiseId, verborgen }: Rohreise, antwort: Rueckmeldung) {
  /** The user wants the maps of the next drawing that has any drawn anew. */
  let neuZeichnen = false;
  /** Those of them that still wait for it. */
  let veraltete = new Set<string>();
  const fotos = bildplaetze({
    klasse: 'buch-foto',
    fehlt: 'Das Foto liegt nicht auf diesem Gerät.',
    async holen(id) {
      const bytes = await daten().rizirevovBild(id, { maxPx: FOTOSEITE_PX });
      return bytes && { bytes };
    },
  });
  // One map at a time: each may fetch tiles.
  const karten = bildplaetze({
    klasse: 'buch-karte',
    warten: 'Die Karte wird gezeichnet …',
    fehlt:
      'Keine Karte: keine Route, kein Weg und keine Ereignisse mit Position, oder die Karte lässt sich nicht zeichnen.',
    async holen(id) {
      const reise = id === GANZE_REISE;
      const tageIds = reise ? [] : [id];
      const neu = veraltete.delete(id);
      const auftrag = { ablage: ablage(), neu, verborgen, reise, tageIds };
      try {
        const geholt = await daten().rizirevovKarten(reiseId, auftrag);
        return geholt.reise ?? geholt.tage[id] ?? null;
      } catch {
        antwort.status('Die Karten konnten nicht gezeichnet werden.');
        return null;
      }
    },
  });

  return {
    fotoPlatz: fotos.platz,
    kartenPlatz: karten.platz,
    /** Ends when nothing is lacking that the latest drawing shows. */
    async holen(buch: Buch): Promise<void> {
      const gewuenschte = kartenIn(buch);
      if (gewuenschte.size > 0) {
        antwort.status(KARTEN_KOMMEN);
        if (neuZeichnen) veraltete = new Set(gewuenschte.keys());
        neuZeichnen = false;
      }
      await Promise.all([
        fotos.fuellen(fotosIn(buch)),
        karten.fuellen(gewuenschte).then(() => antwort.vorbei(KARTEN_KOMMEN)),
      ]);
    },
    kartenVergessen(): void {
      neuZeichnen = true;
      karten.leeren();
    },
  };
}

function fotosIn({ tage }: Buch): Map<string, string> {
  return new Map(
    tage.flatMap(({ ereignisse }) =>
      ereignisse.flatMap(({ bildId, art }) => (bildId ? [[bildId, `Foto: ${art}`]] : [])),
    ),
  );
}

function kartenIn({ uebersichtskarte, tage }: Buch): Map<string, string> {
  return new Map([
    ...(uebersichtskarte ? [[GANZE_REISE, 'Karte der Reise'] as const] : []),
    ...tage.flatMap(({ karte, tagId }) => (karte ? [[tagId, 'Karte des Tages'] as const] : [])),
  ]);
}
