/** The cache of this device that holds the map tiles kept for use without a network. */
export const CACHE_NAME = 'drovalin-karte';
