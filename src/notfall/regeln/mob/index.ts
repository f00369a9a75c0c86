/** A person over board: the record of the case, its texts, the way of the boat, report and GPX file. */
export * from './bericht.ts';
export * from './buchstabiert.ts';
export * from './gpx.ts';
export * from './grundlage.ts';
export * from './notruf.ts';
export * from './suche.ts';
