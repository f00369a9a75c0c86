export { fahrzeugartFormular } from './seiten/fahrzeugarten/formular.ts';
export { seiteFahrzeugarten } from './seiten/fahrzeugarten/liste.ts';
export { seiteFormular } from './seiten/formular/seiteFormular.ts';
