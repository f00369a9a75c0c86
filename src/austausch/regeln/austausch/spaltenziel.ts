/** What a column of a table can become: a field of a vehicle, or its kind. */
export interface Spaltenziel {
  readonly key: string;
  readonly label: string;
}

/** The target of the column that tells the kind of vehicle. */
export const ART_ZIEL = '__art';
