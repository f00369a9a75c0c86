export type { Bildangaben } from './bild.ts';
export { type Dokument, neu, type Optionen } from './dokument.ts';
export { type JpegInfo, jpegInfo } from './jpeg.ts';
export { nutzB } from './masse.ts';
export type { Spalte } from './tabelle.ts';
export { breite, type Druckwert, kodiert } from './text.ts';
export type { Titelseite } from './titelseite.ts';
export { umbrechen } from './umbrechen.ts';
