/**
 * The check of an activity as the logbook keeps it. Names and texts are copied, so that no later
 * change of a person, a proof or a vehicle alters what was recorded.
 */
import { type Befund, ERGEBNIS } from '../../../aktivitaeten/regeln/aktivitaeten/befaehigung.ts';
import { datum } from '../../../kern/regeln/hilfen/index.ts';

/**
 * A finished check is reduced here to a plain record, and such a record to one line of text. One
 * pair of functions serves the start of a day, the other a change of the responsible person. Both
 * build their records through the same small copying helpers, which take over named fields only
 * and make new objects. Optional parts of the check become null in the record, so its fields are
 * always present.
 */
interface Grund {
  readonly ergebnis: Befund;
  readonly text: string;
}

interface Personenbefund {
  readonly rolleText: string;
  readonly ergebnis: Befund;
  readonly gruende: readonly Grund[];
}

interface Punkt {
  readonly bezeichnung: string;
  readonly status: string;
  readonly text: string;
}

interface Ausruestung {
  readonly ergebnis: Befund | null;
  readonly liste: readonly Punkt[];
}

interface Fristenlage {
  /**
   * This is a number, while the two fields after it are plain yes or no.
   */
  readonly betroffen: number;
  readonly sperre: boolean;
  readonly eingeschraenkt: boolean;
}

/** What the logbook reads of the check of an activity. */
export interface GeprueftesVorhaben {
  /**
   * When the check was made; the record of a day keeps the beginning of that day beside it as a
   * separate value.
   */
  readonly geprueftAm: string;
  readonly befaehigung: {
    readonly ergebnis: Befund;
    readonly gebiet?: string | null;
    readonly gebietHinweis?: string | null;
    readonly personen: readonly (Personenbefund & {
      readonly person: { id: string; name: string };
    })[];
  };
  readonly ausruestung?: Ausruestung | null;
  readonly fristen: {
    readonly liste: readonly (Punkt & { readonly wirkung?: string | null })[];
    readonly zusammenfassung: Fristenlage;
  };
}

export interface Verantwortlicher {
  readonly personId: string;
  readonly name: string;
}

/** The check at the start of a day. */
export interface FestgehaltenePruefung {
  readonly geprueftAm: string;
  readonly tagesbeginn: string;
  /**
   * The inner result is null when the responsible person is not among those checked; the whole is
   * null when nobody is responsible.
   */
  readonly verantwortlich: (Verantwortlicher & { readonly ergebnis: Befund | null }) | null;
  readonly befaehigung: {
    readonly ergebnis: Befund;
    readonly gebiet: string | null;
    readonly gebietHinweis: string | null;
    /**
     * Only the name is kept of a person here, not the identifier.
     */
    readonly personen: readonly (Personenbefund & { readonly name: string })[];
  };
  /**
   * Null also when the check had an equipment part with an empty list.
   */
  readonly ausruestung: Ausruestung | null;
  readonly fristen: Fristenlage & {
    /** Only the deadlines that are not in order. */
    readonly liste: readonly (Punkt & { readonly wirkung: string | null })[];
    /**
     * Counts the deadlines in order as well: of five with two not in order, `liste` holds two and
     * `gesamt` is 5.
     */
    readonly gesamt: number;
  };
}

/** The check of the person who takes over the responsibility. */
export interface WechselPruefung extends Personenbefund {
  readonly geprueftAm: string;
  readonly name: string;
  readonly gebietHinweis: string | null;
}

/**
 * Each field is picked by hand, so a field added to the check does not reach the record until it
 * is named here and in the type.
 */
export function pruefungFestgehalten(
  pruefung: GeprueftesVorhaben,
  verantwortlich: Verantwortlicher | null,
  tagesbeginn: string,
): FestgehaltenePruefung {
  const { geprueftAm, befaehigung, ausruestung, fristen } = pruefung;
  // These three are taken from the summary of the check and not counted again from the list.
  const { betroffen, sperre, eingeschraenkt } = fristen.zusammenfassung;
  return {
    geprueftAm,
    tagesbeginn,
    verantwortlich: verantwortlich && {
      personId: verantwortlich.personId,
      name: verantwortlich.name,
      ergebnis: befundFuer(pruefung, verantwortlich.personId)?.ergebnis ?? null,
    },
    befaehigung: {
      ergebnis: befaehigung.ergebnis,
      gebiet: befaehigung.gebiet ?? null,
      gebietHinweis: befaehigung.gebietHinweis ?? null,
      personen: befaehigung.personen.map((einer) => ({
        name: einer.person.name,
        ...befund(einer),
      })),
    },
    ausruestung: ausruestung?.liste.length
      ? { ergebnis: ausruestung.ergebnis, liste: ausruestung.liste.map(punkt) }
      : null,
    fristen: {
      betroffen,
      sperre,
      eingeschraenkt,
      liste: fristen.liste
        .filter(({ status }) => status !== 'ok')
        .map((frist) => ({ ...punkt(frist), wirkung: frist.wirkung ?? null })),
      gesamt: fristen.liste.length,
    },
  };
}

/**
 * Equipment is mentioned only if the record has any, and a missing result for it reads as
 * 'unklar'. With two deadlines affected the line ends in „Fristen: 2 betroffen“, with none in
 * „Fristen: keine betroffen“.
 */
export function pruefungKurz(stand: FestgehaltenePruefung | null | undefined): string | null {
  if (!stand) return null;
  const { befaehigung, ausruestung, fristen } = stand;
  return [
    `Befähigung: ${ERGEBNIS[befaehigung.ergebnis]}`,
    ...(ausruestung ? [`Ausrüstung: ${ERGEBNIS[ausruestung.ergebnis ?? 'unklar']}`] : []),
    `Fristen: ${fristen.betroffen > 0 ? fristen.betroffen : 'keine'} betroffen`,
  ].join(', ');
}

/** While the rules of the area are in doubt, nobody is recorded as plainly allowed. */
export function wechselPruefungFestgehalten(
  pruefung: GeprueftesVorhaben | null | undefined,
  personId: string,
): WechselPruefung | null {
  // Null comes back both without a check and for a person whom the check does not cover.
  const gefunden = pruefung && befundFuer(pruefung, personId);
  if (!gefunden) return null;
  // An empty hint becomes null here, so it does not lower the result below.
  const gebietHinweis = pruefung.befaehigung.gebietHinweis || null;
  // `ergebnis` has to come after the spread, which brings the unchanged result along. With a hint,
  // 'erlaubt' turns into 'unklar'; any other result stays as it was found.
  return {
    geprueftAm: pruefung.geprueftAm,
    name: gefunden.person.name,
    ...befund(gefunden),
    ergebnis: gebietHinweis && gefunden.ergebnis === 'erlaubt' ? 'unklar' : gefunden.ergebnis,
    gebietHinweis,
  };
}

export function wechselPruefungKurz(pruefung: WechselPruefung | null | undefined): string | null {
  if (!pruefung) return null;
  const { name, ergebnis, geprueftAm } = pruefung;
  // Characters 11 to 15 of the timestamp are hour and minute: '14:05' from one that ends in
  // 'T14:05:00'. The clock time is cut out as written, without conversion to another zone.
  const wann = `${datum(geprueftAm)}, ${geprueftAm.slice(11, 16)} Uhr`;
  return `Befähigung von ${name}: ${ERGEBNIS[ergebnis]} (geprüft am ${wann})`;
}

/**
 * People are matched by identifier, never by name, so two of the same name stay apart.
 */
function befundFuer(pruefung: GeprueftesVorhaben, personId: string) {
  return pruefung.befaehigung.personen.find(({ person }) => person.id === personId);
}

/**
 * The reasons are copied one by one as well, so the record shares no list or object with the
 * check.
 */
function befund({ rolleText, ergebnis, gruende }: Personenbefund): Personenbefund {
  return {
    rolleText,
    ergebnis,
    gruende: gruende.map(({ ergebnis, text }) => ({ ergebnis, text })),
  };
}

/**
 * Anything beyond these three is dropped, which is why the effect of a deadline is added again by
 * the caller.
 */
function punkt({ bezeichnung, status, text }: Punkt): Punkt {
  return { bezeichnung, status, text };
}
