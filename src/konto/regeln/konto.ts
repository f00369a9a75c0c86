/** What the user types to confirm that everything is deleted, at the service too. */
export const LOESCH_WORT = 'LÖSCHEN';
