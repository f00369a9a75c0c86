/*
 * Makes sure that a proof kind stands ready before a capture is stored, and lays the captured
 * values onto its fields. The kind is looked up among those not hidden, or made by neueArt.
 * abgebildet then loads it and reports which values found no field. If there are such, erweitern
 * adds rows and the mapping runs a second time, because the first one knows nothing of the new
 * rows. A step that yields no kind ends in the refusal NICHT_BEREIT.
 */
import { abschnitt, type Daten } from '../../kern/daten/daten.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { gleichText } from '../../kern/regeln/sortierung.ts';
import type { Nachweisart } from '../../papiere/regeln/nachweisart.ts';
import { felderFuer, type Nachweisfeld, zeilenAus } from '../../papiere/regeln/nachweise.ts';
import type { Abbild, Angabe, Angabenwerte, Art } from '../regeln/erfassung/index.ts';

const regeln = () => import('../regeln/ablage.ts');

export type ArtBereit = {
  /** The proof kind under which the document is stored. */
  readonly artId: string;
  /**
   * The fields from which abbild was worked out; erfassungSpeichern needs them to lead a refusal
   * back to the captured values.
   */
  readonly felder: readonly Nachweisfeld[];
  readonly abbild: Abbild;
};

const NICHT_BEREIT = absage({
  allgemein: 'Die Art des Nachweises konnte nicht bereitgestellt werden.',
});
const GEBURT = ['geburtsdatum', 'geburtsort'];

const nachweisartDaten = abschnitt({
  /** The proof kind for a captured document, made where it is missing, with a field for every value. */
  async erfassungArtBereit(
    vorschlagId: string,
    angaben: readonly Angabe[],
    werte: Angabenwerte,
  ): Promise<Ergebnis<ArtBereit>> {
    const { artVon, istEigeneArt } = await regeln();
    const eigene = istEigeneArt(vorschlagId) ? artVon(vorschlagId) : null;
    const arten = await this.nachweisartenListe();
    // Hidden kinds are passed over, so a hidden one leads to neueArt. Own kinds are compared by
    // name and owner, since neueArt stores no vorschlagId with them; the others are found by that
    // id.
    const vorhandene = arten.find(
      (art) =>
        !istAusgeblendet(art) &&
        (eigene ? heisstWie(art, eigene) : art.aktuell.werte['vorschlagId'] === vorschlagId),
    );
    const id = vorhandene?.objekt.id ?? (await neueArt(this, vorschlagId, eigene, angaben));
    const bereit = id ? await abgebildet(this, id, vorschlagId, werte) : null;
    if (!bereit) return NICHT_BEREIT;
    const { fehlend } = bereit.abbild;
    // Nothing is written when every value has its field, so storing the same sort of document
    // again leaves the kind at its version.
    if (!fehlend.length) return { ok: true, ...bereit };
    await erweitern(this, bereit.artId, fehlend);
    const erweitert = await abgebildet(this, bereit.artId, vorschlagId, werte);
    return erweitert ? { ok: true, ...erweitert } : NICHT_BEREIT;
  },
});

type NachweisartDaten = typeof nachweisartDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends NachweisartDaten {}
}

function heisstWie({ aktuell }: Nachweisart, { name, gehoertZu }: Art): boolean {
  const { bezeichnung, gehoertZu: besitzer } = aktuell.werte;
  return gleichText(bezeichnung, name) && besitzer === gehoertZu;
}

/**
 * For an own kind, roles in GEMEINSAME_ROLLEN get no row: of the roles nachname and nummer only
 * nachname keeps one. A refusal becomes null.
 */
async function neueArt(
  tuer: Daten,
  vorschlagId: string,
  eigene: Art | null,
  angaben: readonly Angabe[],
): Promise<string | null> {
  const { GEMEINSAME_ROLLEN } = await regeln();
  const ergebnis = eigene
    ? await tuer.nachweisartAnlegen({
        bezeichnung: eigene.name,
        gehoertZu: eigene.gehoertZu,
        hatAblauf: 'ja',
        beschreibung: 'Von dir angelegt beim Erfassen eines unbekannten Dokuments.',
        felder: angaben
          .filter(({ rolle }) => !GEMEINSAME_ROLLEN.includes(rolle))
          .map((angabe) => zeileFuer({ ...angabe, papier: '' })),
      })
    : await tuer.nachweisartAusVorschlag(vorschlagId);
  return ergebnis.ok ? ergebnis.id : null;
}

async function abgebildet(
  tuer: Daten,
  artId: string,
  vorschlagId: string,
  werte: Angabenwerte,
): Promise<ArtBereit | null> {
  const art = await tuer.nachweisartLaden(artId);
  if (!art) return null;
  const { aufFelderAbbilden } = await regeln();
  const felder = felderFuer(art.werte);
  return { artId, felder, abbild: aufFelderAbbilden(vorschlagId, felder, werte) };
}

/** Adds a row for each value without a field; date and place of birth share one. */
async function erweitern(tuer: Daten, artId: string, fehlend: readonly Angabe[]): Promise<void> {
  // Loaded afresh, so that the new rows join the latest ones and art.aktuell is the state they
  // were added to.
  const art = await tuer.nachweisartLaden(artId);
  if (!art) return;
  // The first missing birth role stands for both: with geburtsdatum, geburtsort and nummer
  // missing, two rows arise, not three.
  const geburt = fehlend.find(({ rolle }) => GEBURT.includes(rolle));
  const neue = fehlend
    .filter((angabe) => angabe === geburt || !GEBURT.includes(angabe.rolle))
    .map((angabe) =>
      angabe === geburt
        ? { label: 'Geburtsdatum und Geburtsort', typ: 'text', papier: '' }
        : zeileFuer(angabe),
    );
  const felder = [...zeilenAus(art.werte['felder']), ...neue];
  await tuer.nachweisartAendern(artId, { ...art.werte, felder }, art.aktuell);
}

/**
 * A typ other than datum, also a missing one, becomes text.
 */
function zeileFuer({ label, typ, papier }: Angabe) {
  return { label, typ: typ === 'datum' ? 'datum' : 'text', papier };
}
