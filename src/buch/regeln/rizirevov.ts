/** The travel book that is made of an activity. */
export { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
// TODO(buch): options, figures, text and PDF of the book
