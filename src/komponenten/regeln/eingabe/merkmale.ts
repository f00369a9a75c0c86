/*
 * Prepares the feature rows of a component form for storing. Each row is matched against the unit
 * and the name lists, which may already have grown through the rows above it, and a known unit
 * comes back spelt as in its list. Only the first error is kept, and the grown lists are returned,
 * not saved.
 */
import { MAX_EINHEIT } from '../../../kern/regeln/feld.ts';
import { neueId } from '../../../kern/regeln/kennung.ts';
import type { Dokument } from '../../../kern/regeln/saetze.ts';
import { alsListe, istTafel, nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import {
  type EinheitenDokument,
  einheitenListe,
  MAX_MERKMAL,
  type MerkmaleDokument,
  type Merkmalzeile,
  merkmaleListe,
} from '../komponenten/index.ts';
import { mitEigenem, mitGetragenen, nachName } from '../offeneListe.ts';

export interface Merkmalslisten {
  readonly einheiten: EinheitenDokument;
  readonly merkmale: MerkmaleDokument;
}

export interface VorbereiteteMerkmale {
  readonly roh: Rohwerte;
  readonly fehler: string | null;
  /** The lists that have grown; they are written together with the component or not at all. */
  readonly dokumente: readonly Dokument[];
}

/**
 * Writes the units of the feature rows as their list does, and lets new units and new names join
 * their lists. A name that the component had before does not join by itself.
 */
export function merkmaleVorbereiten(
  roh: Rohwerte,
  bisher: readonly Merkmalzeile[],
  listen: Merkmalslisten,
  erstelltAm: string,
): VorbereiteteMerkmale {
  // mitEigenem gives a new document, so a unit typed as new in two rows joins once: the second row
  // finds it.
  let { einheiten, merkmale } = listen;
  let fehler: string | null = null;
  const zeilen = alsListe(roh['merkmale'])
    .filter(istTafel)
    .map(({ neueEinheit, ...zeile }) => {
      const einheit = nurText(neueEinheit) || nurText(zeile['einheit']);
      if (einheit.length > MAX_EINHEIT) {
        fehler ??= `Die Einheit darf höchstens ${MAX_EINHEIT} Zeichen haben.`;
        return zeile;
      }
      // A unit typed as new is looked up in the list alone, so one that only this component
      // carried can join it. A chosen unit may also be one that the component had before.
      const getragene = nurText(neueEinheit) ? [] : bisher.map((alte) => alte.einheit);
      const bekannt = nachName(mitGetragenen(einheitenListe(einheiten), getragene), einheit);
      if (!bekannt && nurText(neueEinheit)) {
        einheiten = mitEigenem(einheiten, { wert: neueId('ei'), label: einheit, erstelltAm });
      } else if (!bekannt && einheit) {
        fehler ??= `Die Einheit „${einheit}“ gibt es in der Liste nicht. Bitte eine Einheit aus der Liste wählen oder eine neue anlegen.`;
      }
      const merkmal = {
        label: nurText(zeile['name']),
        einheit: bekannt?.label ?? einheit,
        bezug: nurText(zeile['bezug']),
      };
      if (istNeuerName(merkmal.label, merkmale, bisher)) {
        merkmale = mitEigenem(merkmale, { wert: neueId('me'), ...merkmal, erstelltAm });
      }
      return { ...zeile, einheit: merkmal.einheit };
    });
  // An error does not empty dokumente, so the caller must look at fehler before saving them.
  return {
    roh: { ...roh, merkmale: zeilen },
    fehler,
    dokumente: [
      ...(einheiten === listen.einheiten ? [] : [einheiten]),
      ...(merkmale === listen.merkmale ? [] : [merkmale]),
    ],
  };
}

function istNeuerName(name: string, dok: MerkmaleDokument, bisher: readonly Merkmalzeile[]) {
  const getragene = bisher.map((zeile) => zeile.name);
  const bekannt = nachName(mitGetragenen(merkmaleListe(dok), getragene), name);
  // A name that is empty or too long stays in its row and joins no list.
  return name !== '' && name.length <= MAX_MERKMAL && !bekannt;
}
