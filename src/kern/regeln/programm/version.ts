/** The one place of the version number; the build hands it to the offline worker. */
export const VERSION = '2.0.151';
