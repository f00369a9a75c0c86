/** The form that most pages of the system are made of, and its parts for forms of their own. */

export { aenderungsmeldung, KEINE_AENDERUNG } from './aenderungsmeldung.ts';
export { beimOeffnen } from './beimOeffnen.ts';
export { einfachFormular, type Formularangaben } from './einfachFormular.ts';
export { fehlerkasten, fehlerZeigen, nichtGespeichert } from './fehlerkasten.ts';
export { type Feldgruppe, feldgruppe } from './feldgruppe.ts';
export type { Feldangaben } from './formularfelder.ts';
export { formularMitKnopf } from './formularMitKnopf.ts';
export { geheZu, meldenUndGehen, nachDemSpeichern } from './geheZu.ts';
export { angefangenes, formularLesen } from './lesen.ts';
export { nurEinmal } from './nurEinmal.ts';
export type { Formularzustand } from './zustand.ts';
