// Lendings are reckoned in whole days, and the service's clock may run anywhere: theirs are Berlin's.
const BERLIN = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin' });

export function tagVon(zeitpunkt: number): string {
  return BERLIN.format(zeitpunkt);
}

/** The last instant of a day. */
export function endeVon(tag: string): number {
  const [sommer, winter] = ['+02:00', '+01:00'].map((zone) =>
    Date.parse(`${tag}T23:59:59.999${zone}`),
  ) as [number, number];
  return tagVon(sommer + 1) === tag ? winter : sommer;
}
