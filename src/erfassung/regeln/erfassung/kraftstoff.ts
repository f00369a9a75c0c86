/** The entry of the vehicle's fuel list that a printed text means; the empty text for none. */
export function kraftstoffWahl(text: unknown): string {
  const gedruckt = String(text ?? '').toLowerCase();
  return REGELN.find(([muster]) => muster.test(gedruckt))?.[1] ?? '';
}

const REGELN: readonly (readonly [RegExp, string])[] = [
  [/diesel/, 'Diesel'],
  [/benzin|super|otto/, 'Benzin'],
  [/hybrid/, 'Hybrid'],
  [/elektr/, 'Elektro'],
  [/lpg|autogas|fl[üu]ssiggas/, 'Autogas (LPG)'],
  [/cng|erdgas/, 'Erdgas (CNG)'],
  [/wasserstoff/, 'Wasserstoff'],
];
