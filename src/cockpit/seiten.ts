export { cockpitFormular } from './seiten/formular/index.ts';
export { seiteEinstellungenSegeln } from './seiten/seemannschaft/einstellungen.ts';
export { cockpitKreuzenSeite } from './seiten/seemannschaft/kreuzen/seite.ts';
export { cockpitKurswechselSeite } from './seiten/seemannschaft/kurswechsel.ts';
export { cockpitSteuerkursSeite } from './seiten/seemannschaft/steuerkurs.ts';
export { cockpitWechselFormular } from './seiten/wechsel/formular.ts';
