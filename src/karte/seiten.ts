export { seiteKarteOffline } from './seiten/offline/seite.ts';
export { wetterKartenBlock, wetterRhythmusFormular } from './seiten/wetterRhythmus.ts';
