// What a device in Node is made of. The version before this one is built from here.
export { Daten } from '../../src/daten.ts';
export { MemorySpeicher } from '../../src/kern/daten/speicher/index.ts';
export { FASSUNG } from '../../src/kern/regeln/programm/fassung.ts';
