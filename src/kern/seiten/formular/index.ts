/** The form that most pages of the system are made of, and its parts for forms of their own. */

export { aenderungsmeldung } from './aenderungsmeldung.ts';
export { einfachFormular, type Formularangaben } from './einfachFormular.ts';
export { fehlerkasten, fehlerZeigen } from './fehlerkasten.ts';
export { type Feldgruppe, feldgruppe } from './feldgruppe.ts';
export { geheZu } from './geheZu.ts';
export { angefangenes, formularLesen } from './lesen.ts';
export { nurEinmal } from './nurEinmal.ts';
export type { Formularzustand } from './zustand.ts';
