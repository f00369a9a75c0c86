/** The sheets of the search for a person over board, its form and its report page. */
export { berichtSeite } from './berichtSeite.ts';
export { type Blaetter, type Blattumgebung, erzeugen } from './blaetter.ts';
export { type Angabenformular, formular } from './formular.ts';
export { kartenbild } from './kartenbild.ts';
