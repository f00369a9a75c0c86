/** Letters whose stroke, shape or missing dot Unicode does not count as an accent. */
const UNZERLEGBAR = new Map(
  Object.entries({
    ø: 'o',
    Ø: 'O',
    ł: 'l',
    Ł: 'L',
    đ: 'd',
    Đ: 'D',
    ð: 'd',
    Ð: 'D',
    ı: 'i',
    ĸ: 'k',
    ſ: 's',
    ħ: 'h',
    Ħ: 'H',
    ŧ: 't',
    Ŧ: 'T',
    ŋ: 'n',
    Ŋ: 'N',
    ŀ: 'l',
    Ŀ: 'L',
  }),
);

/** A letter without its accents. */
export function grundbuchstabe(buchstabe: string): string {
  return UNZERLEGBAR.get(buchstabe) ?? buchstabe.normalize('NFD').charAt(0);
}
