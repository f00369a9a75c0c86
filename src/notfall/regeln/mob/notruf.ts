import { type Funkangaben, type Sprechzettel, sprechzettel } from '../notfunk/index.ts';

/** What is read into the radio for a person over board. */
export function notruf(d: Funkangaben): Sprechzettel {
  return sprechzettel({ ...d, stufe: 'mayday', vorfall: 'mob' });
}
