/*
 * Merges kinds of proof that stand for the same thing into one representative each. `vertreter`
 * decides who replaces whom, and the resulting map from old id to new drives each later step.
 * Proofs are moved first, then requirements and rules are rewritten, and the replaced kinds are
 * hidden last, after what referred to them has been dealt with.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { schreibeintrag } from '../../kern/daten/speicher/index.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import type { Objekttyp, Stand } from '../../kern/regeln/verlauf.ts';
import { alsListe, type Werte } from '../../kern/regeln/werte.ts';
import { ORTSSCHLANGE } from '../../orte/regeln/saetze.ts';
import { REGEL_FELDER } from '../../orte/regeln/verlauf.ts';
import { ANF_FELDER } from '../regeln/anforderung.ts';
import { vertreter } from '../regeln/doppelteArten.ts';
import type { Nachweis } from '../regeln/nachweis.ts';
import { ART_FELDER } from '../regeln/nachweisart.ts';

export const nachweisartenVereinenDaten = abschnitt({
  /**
   * Of several kinds that come from one suggestion one gets the proofs of the others and is asked for in
   * their place; the others are offered no more. Tells whether there was anything to do.
   */
  async nachweisartenVereinen(): Promise<boolean> {
    const arten = await this.mitVerlaufListe('nachweisarten', 'nachweisart');
    const fuer = vertreter(arten);
    if (fuer.size === 0) return false;
    // Only proofs of a replaced kind produce an entry; for the others the empty list drops out.
    // They are written in one go as plain objects, not through `mitVerlaufAendern`.
    const nachweise = (await this.mitVerlaufListe<Nachweis>('nachweise', 'nachweis')).flatMap(
      ({ objekt }) => {
        const artId = fuer.get(objekt.artId);
        return artId ? [schreibeintrag('nachweise', { ...objekt, artId })] : [];
      },
    );
    if (nachweise.length > 0) await this.speicher.mehrereSpeichern(nachweise);
    // Ids without a representative stay as they are. The set removes doubles: if A is replaced by
    // B, a list of A and B becomes just B.
    const genuegt = ({ artIds }: Werte): Werte => ({
      artIds: [...new Set(alsListe(artIds).map((id) => fuer.get(id) ?? String(id)))],
    });
    const vertretene = arten.filter(({ objekt }) => fuer.has(objekt.id));
    const [anforderungen, regeln] = await Promise.all([
      this.mitVerlaufListe('anforderungen', 'anforderung'),
      this.mitVerlaufListe('regeln', 'regel'),
    ]);
    // The awaits in this list run one after another from top to bottom. Changes to rules go
    // through the queue `ORTSSCHLANGE`.
    const geaendert = [
      await aendern(this, 'anforderung', anforderungen, genuegt, ANF_FELDER),
      await nacheinander(ORTSSCHLANGE, () => aendern(this, 'regel', regeln, genuegt, REGEL_FELDER)),
      await aendern(this, 'nachweisart', vertretene, () => ({ ausgeblendet: 'ja' }), ART_FELDER),
    ];
    return nachweise.length > 0 || geaendert.some(Boolean);
  },
});

type NachweisartenVereinenDaten = typeof nachweisartenVereinenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends NachweisartenVereinenDaten {}
}

/**
 * Lays the new values over the current ones, so fields that `neu` does not name are kept, and
 * tells whether at least one state changed.
 */
async function aendern(
  tuer: Daten,
  typ: Objekttyp,
  staende: readonly Stand<{ readonly id: string }>[],
  neu: (werte: Werte) => Werte,
  felder: readonly Feld[],
): Promise<boolean> {
  let geaendert = false;
  for (const stand of staende) {
    const { werte } = stand.aktuell;
    const ergebnis = await tuer.mitVerlaufAendern(
      typ,
      stand.objekt.id,
      stand,
      { ...werte, ...neu(werte) },
      felder,
    );
    // The change has already been awaited above, so `||=` only gathers the result and skips no
    // write.
    geaendert ||= ergebnis.geaendert;
  }
  return geaendert;
}
