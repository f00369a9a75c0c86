/** The same text for two records of the same content, whatever the order of their fields. */
export function stabilJson(wert: unknown): string {
  if (typeof wert !== 'object' || wert === null) return JSON.stringify(wert) ?? 'null';
  if (Array.isArray(wert)) return `[${wert.map(stabilJson).join(',')}]`;
  const felder = Object.keys(wert)
    .sort()
    .map((key) => `${JSON.stringify(key)}:${stabilJson(Reflect.get(wert, key))}`);
  return `{${felder.join(',')}}`;
}
