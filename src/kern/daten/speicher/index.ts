import { TABELLEN as ALLE } from '../../regeln/tabellen.ts';

export { IdbSpeicher } from './idb.ts';
export { MemorySpeicher } from './memory.ts';
export {
  ABGLEICH,
  GESICHTET,
  GPS_NOTIZ,
  KONFLIKT,
  NOTIZ,
  NOTIZKOPF,
  type Notiz,
  notizId,
} from './notizen.ts';
export { DB_VERSION } from './schema.ts';
export {
  type Abgleichsschritt,
  type Bauweise,
  DatenErsetzt,
  type Loescheintrag,
  type Schreibeintrag,
  type Speicher,
  schreibeintrag,
  type Tabellenkarte,
} from './speicher.ts';

/** A copy, so that changing it from outside has no effect on the store. */
export const TABELLEN = [...ALLE];
