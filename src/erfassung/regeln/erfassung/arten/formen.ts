/** The form and the size that a value must have to be one of its field. */

/** Given the value and today. */
export type Form = (wert: string, heute: string) => boolean;

/** Something follows, and was not read: „Wasserburg am“, „Brake (Unter“, „Dr.“ */
const UNVOLLSTAENDIG =
  /(?: (?:am|im|bei|ob|der|dem|den|von|vom|und)|[-/,]|\([^)]*)$|^(?:Prof|Dr)\.?$/i;

/** Of a person, a place or an office: it begins with a capital, apart from „von“ and its like. */
export const name: Form = (wert) =>
  !UNVOLLSTAENDIG.test(wert) &&
  /^(?:(?:von|vom|van|de|da|del|zu|zur|zum|der|den|la|le) )*\p{Lu}[\p{L}\p{M}'’.,() /-]+$/u.test(
    wert,
  );

/** Of a firm: each word begins with a capital or a digit, apart from those that join others. */
export const firma: Form = (wert) =>
  wert
    .split(' ')
    .every(
      (wort, i) =>
        /^["„(]?(?:[\p{Lu}\d][\p{L}\d.,&/'’+)“"-]*|e\.|a\.|mbH|eG|eK|[&+·|/-])$/u.test(wort) ||
        (i > 0 &&
          /^(?:und|u\.|am|an|auf|bei|beim|der|des|die|das|den|für|im|in|vom|von|zu|zum|zur|of|de|la|og|van)$/.test(
            wort,
          )),
    );

const AMT =
  /stadt|kreis|gemeinde|markt|(?:ämt|amt)(?!\p{Ll}{4})|behörde|verwaltung|region|land|magistrat|senat|polizei|botschaft|konsulat|^(?:BH|LBV|LPD|LRA|Lkr)\b/iu;

/** „Kreis Minden Lübbecke“: a district has the names of two places only with a stroke between them. */
const OHNE_STRICH = /[Kk]reis (?!Bad |Sankt |Herzogtum )\p{Lu}\p{Ll}+ \p{Lu}\p{Ll}/u;

/** Of an office that issues papers: it says itself what it is, and of which place. */
export const amt: Form = (wert, heute) =>
  name(wert, heute) && AMT.test(wert) && / /.test(wert) && !OHNE_STRICH.test(wert);

export function wie(muster: RegExp): Form {
  return (wert) => muster.test(wert);
}

/**
 * Of a paper. A blank between its digits may as well be a stroke that got lost, or nothing, and among
 * digits nobody can tell an O or an I.
 */
export function nummer(muster: RegExp): Form {
  return (wert) => muster.test(wert) && !/\d \d|\d[OI]|[OI]\d/.test(wert);
}

export function zwischen(von: number, bis: number): Form {
  return (wert) => /^\d+(?:\.\d+)?$/.test(wert) && Number(wert) >= von && Number(wert) <= bis;
}

/** A day at most so many years ago, or ahead. */
export function tag({ zurueck, voraus = 0 }: { zurueck: number; voraus?: number }): Form {
  return (wert, heute) => {
    const jahre = Number(heute.slice(0, 4)) - Number(wert.slice(0, 4));
    return (voraus > 0 || wert <= heute) && jahre <= zurueck && jahre >= -voraus;
  };
}
