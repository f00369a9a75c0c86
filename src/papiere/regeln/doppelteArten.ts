// Devices that were used before they had one account took over the same suggestions each for itself.
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { kanonisch } from '../../konto/regeln/dienstform/kanonisch.ts';
import { werteAusVorschlag } from './nachweisart.ts';
import { finde } from './nachweisVorschlaege/index.ts';

type Art = Stand<Objekt>;

/** What a user changes in a kind, but for its place in the lists. */
const INHALT = ['bezeichnung', 'hatAblauf', 'land', 'beschreibung', 'felder'];

/** Which kind stands for another one of the same suggestion, by the identifier of that one. */
export function vertreter(arten: readonly Art[]): ReadonlyMap<unknown, string> {
  const jeVorschlag = gruppiere(arten, ({ aktuell }) => aktuell.werte['vorschlagId'] || null);
  jeVorschlag.delete(null);
  return new Map([...jeVorschlag.values()].flatMap(vertretene));
}

/** Every device must come to the same choice. Kinds that their users have changed differently both stay. */
function vertretene(gleiche: readonly Art[]): (readonly [string, string])[] {
  const geaenderte = gleiche.filter((art) => !istWieVorgeschlagen(art));
  const [fuer] = (geaenderte.length > 0 ? geaenderte : gleiche).toSorted(
    (a, b) =>
      Number(istSichtbar(b)) - Number(istSichtbar(a)) || vergleicheTexte(alter(a), alter(b)),
  );
  if (!fuer) return [];
  return gleiche
    .filter(
      (art) =>
        art !== fuer && (istWieVorgeschlagen(art) || gleicherInhalt(art, fuer.aktuell.werte)),
    )
    .map((art) => [art.objekt.id, fuer.objekt.id]);
}

function istWieVorgeschlagen(art: Art): boolean {
  const vorschlag = finde(String(art.aktuell.werte['vorschlagId']));
  return vorschlag !== null && gleicherInhalt(art, werteAusVorschlag(vorschlag));
}

function gleicherInhalt({ aktuell }: Art, werte: Werte): boolean {
  return INHALT.every((feld) => kanonisch(aktuell.werte[feld]) === kanonisch(werte[feld]));
}

function alter({ objekt }: Art): string {
  return `${objekt.erstelltAm} ${objekt.id}`;
}
