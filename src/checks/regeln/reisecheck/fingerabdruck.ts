/** Tells whether a request is still the one of an earlier check, without keeping the other. */
export function fingerabdruck(anfrage: object): string {
  return pruefsumme(JSON.stringify(anfrage));
}

export function pruefsumme(text: string): string {
  let summe = 5381;
  for (let i = 0; i < text.length; i++) summe = (Math.imul(summe, 33) + text.charCodeAt(i)) >>> 0;
  return `${summe.toString(16)}-${text.length}`;
}
