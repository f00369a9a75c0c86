// What a device in Node is made of. Other versions of it are built from here.
export { Daten } from '../../src/daten.ts';
export { MemorySpeicher } from '../../src/kern/daten/speicher/index.ts';
export { Mitschreiber } from './mitschreiber.ts';
