/** Chance that gives the same throws for the same seed. */
export function wuerfel(saat: number) {
  let stand = saat;
  const zahl = (bis: number): number => {
    stand = (Math.imul(stand, 1664525) + 1013904223) >>> 0;
    return Math.floor((stand / 2 ** 32) * bis);
  };
  return { zahl, eines: <T>(liste: readonly T[]): T => liste[zahl(liste.length)] as T };
}

export type Wuerfel = ReturnType<typeof wuerfel>;
