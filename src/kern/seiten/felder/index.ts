/** The controls of forms. They only draw; the form that holds them reads them back. */
export { feldElement } from './feldElement.ts';
export { fotosElement } from './fotosElement.ts';
export { kaestchen } from './kaestchen.ts';
export { auswahlFeld, type Einzelfeld, type KontofeldOptionen, kontoFeld } from './kontoFeld.ts';
export { type Kostenzeile, kostenzeilenElement } from './kostenzeilenElement.ts';
export { type Reihenfolge, reihenfolgeElement } from './reihenfolgeElement.ts';
export { type Angabezeile, zeilenElement } from './zeilenElement.ts';
