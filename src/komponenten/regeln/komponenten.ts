/** The most characters of the unit of a feature row, and of its reference quantity. */
export const MAX_EINHEIT = 20;
export const MAX_BEZUG = 40;
