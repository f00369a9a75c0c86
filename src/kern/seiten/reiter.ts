/**
 * What the address of an activity shows, by activity, once the user has chosen. Whoever leaves the
 * cockpit for a form sets it, so that the way back leads there again. A restart forgets it.
 */
export const reiterWahl = new Map<string, 'cockpit' | 'logbuch'>();
