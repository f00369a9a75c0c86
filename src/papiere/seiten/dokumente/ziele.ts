/*
 * Describes the places where a new document can be filed: vehicle, component, case and cost item.
 * The form looks up an entry of `ZIELE` by its mode and calls `laden` with the id from the
 * address. The loader answers with the ids to store and the trail to show, or null when nothing
 * was found. `art` and `intro` preset the form for that place.
 */
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { wegZu } from '../../../komponenten/seiten/krumen.ts';
import type { Ablageort } from '../../regeln/dokument.ts';
import { krume } from './krume.ts';

/** Where a new document goes, and the trail that ends with the page of that place. */
interface Ziel {
  readonly ort: Ablageort;
  readonly weg: readonly Krume[];
}

interface Zielart {
  readonly laden: (id: string) => Promise<Ziel | null>;
  /** The kind of document that is most often filed there. */
  readonly art: string;
  /** Without an account the file stays here. */
  readonly intro: (bleibtHier: boolean) => string;
}

const ANLEITUNG = {
  art: 'bedienung',
  intro: (bleibtHier: boolean) =>
    `Lege eine Datei von diesem Gerät ab, zum Beispiel ein PDF oder Foto. Sie ${verbleib(bleibtHier)} Oder speichere den Link zu einer Anleitung im Internet.`,
};

/**
 * `satisfies` checks the entries but keeps their exact keys, which the form uses as the type of
 * its modes. The loaders can be named before they appear because function declarations are
 * hoisted.
 */
export const ZIELE = {
  'neu-fz': { laden: amFahrzeug, ...ANLEITUNG },
  'neu-komp': { laden: anKomponente, ...ANLEITUNG },
  'neu-vorg': {
    laden: amVorgang,
    art: 'foto',
    intro: (bleibtHier) =>
      `Lege ein Bild oder einen Beleg zu diesem Vorgang ab, zum Beispiel ein Foto vom Schaden, die Rechnung der Werkstatt oder eine Seite aus dem Reparaturbuch. Die Datei ${verbleib(bleibtHier)} Oder speichere einen Link.`,
  },
  'neu-kosten': {
    laden: amPosten,
    art: 'foto',
    intro: (bleibtHier) =>
      `Lege ein Foto oder einen Beleg zu diesem Posten ab, zum Beispiel die Quittung oder ein Bild vom gekauften Stück. Die Datei ${verbleib(bleibtHier)}`,
  },
} satisfies Record<string, Zielart>;

/**
 * Returns the rest of a sentence, full stop included; the callers put the subject in front, such
 * as "Die Datei".
 */
function verbleib(bleibtHier: boolean): string {
  return bleibtHier
    ? 'bleibt auf dem Gerät und ist auch ohne Internet da.'
    : 'ist auch ohne Internet da.';
}

async function amFahrzeug(fahrzeugId: string): Promise<Ziel | null> {
  const x = await daten().bezugLaden({ fahrzeugId });
  return x && { ort: { fahrzeugId }, weg: wegZu(x) };
}

async function anKomponente(komponenteId: string): Promise<Ziel | null> {
  const x = await daten().komponenteLaden(komponenteId);
  if (!x) return null;
  // The loaded component carries its own entry as `aktuell`, but `wegZu` expects it as
  // `komponenteAktuell`.
  const weg = wegZu({ ...x, komponenteAktuell: x.aktuell });
  return { ort: { fahrzeugId: x.fahrzeug.id, komponenteId }, weg };
}

async function amVorgang(vorgangId: string): Promise<Ziel | null> {
  const x = await daten().vorgangLaden(vorgangId);
  if (!x) return null;
  const weg = [...wegZu(x), krume('vorgang', x.vorgang, x.aktuell)];
  // The place names the vehicle and the case but no component, so the form passes null for the
  // component.
  return { ort: { fahrzeugId: x.fahrzeug.id, vorgangId }, weg };
}

async function amPosten(kostenId: string): Promise<Ziel | null> {
  const x = await daten().kostenLaden(kostenId);
  if (!x) return null;
  // The two nulls must follow the spread to win over anything in `x`; the trail then goes from the
  // vehicle straight to the cost item.
  const weg = [
    ...wegZu({ ...x, komponente: null, komponenteAktuell: null }),
    krume('kosten', x.objekt, x.aktuell),
  ];
  return { ort: { fahrzeugId: x.fahrzeug.id, kostenId }, weg };
}
