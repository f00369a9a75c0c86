/*
 * Checks whether the person named on a paper is matched to somebody already known, and whether the
 * values of a paper find their fields in a proof. personZuordnen gets the identity that was read,
 * the known people and, in some tests, the id of the person on whose page the paper was begun;
 * that id changes the possible answers. The last two tests go through aufFelderAbbilden, and one
 * of them leads back to the identity with identitaetAus.
 */
import { expect, test } from 'vitest';
import { felderFuer } from '../../../papiere/regeln/nachweise.ts';
import { aufFelderAbbilden } from './feldabbildung.ts';
import { identitaetAus, personZuordnen } from './person.ts';

/**
 * The id is the name on the screen or else the given name, so two entries may share one. An empty
 * date of birth means that it is unknown, not that it differs.
 */
const bekannt = (nachname: string, vorname: string, geburtsdatum = '', name = '') => {
  return { id: name || vorname, name, nachname, vorname, geburtsdatum };
};
const ERIKA = { nachname: 'Strauß', vorname: 'Erika Maria', geburtsdatum: '1974-08-12' };

test.each([
  ['the same in capitals', [bekannt('STRAUSS', 'ERIKA', '1974-08-12')], 'gleich'],
  [
    'two of the same',
    [bekannt('Strauss', 'Erika', '1974-08-12'), bekannt('Strauss', 'Erika', '1974-08-12')],
    'rueckfrage',
  ],
  ['a misread name', [bekannt('Strauk', 'Erika', '1974-08-12')], 'rueckfrage'],
  ['no date of birth', [bekannt('Strauss', 'Erika')], 'rueckfrage'],
  ['another date of birth', [bekannt('Strauss', 'Erika', '1974-08-13')], 'neu'],
  ['another first name', [bekannt('Strauss', 'Anna', '1974-08-12')], 'neu'],
  ['another surname', [bekannt('Adler', 'Erika', '', 'Erika')], 'neu'],
  ['only a name on the screen', [bekannt('', '', '', 'Erika Strauß')], 'rueckfrage'],
])('%s: %s', (_, personen, art) => {
  // In doubt the first of the people is still returned, so that there is somebody to ask about;
  // only „neu“ comes without a person.
  expect(personZuordnen(ERIKA, personen)).toEqual({
    art,
    person: art === 'neu' ? null : personen[0],
  });
});

test('a licence with a „von“ and a second given name may be that of somebody who is called without', () => {
  const schein = { nachname: 'von Strauß', vorname: 'Erika Maria', geburtsdatum: '1974-08-12' };
  const gerufen = bekannt('', '', '', 'Erika Strauß');
  expect(personZuordnen(schein, [gerufen])).toEqual({ art: 'rueckfrage', person: gerufen });
  // The same weak match that needs a question in a free search is enough once the paper was begun
  // on this person's page.
  expect(personZuordnen(schein, [gerufen], gerufen.id).art).toBe('erwartet');
  // The name fits as before, but a known, different date of birth rules the person out.
  const aeltere = bekannt('', '', '1950-01-01', 'Erika Strauß');
  expect(personZuordnen(schein, [aeltere]).art).toBe('neu');
  const verheiratet = { nachname: 'Strauß-Berg', vorname: 'Erika' };
  expect(personZuordnen(verheiratet, [gerufen]).art).toBe('rueckfrage');
  const sie = bekannt('von Strauß', 'Erika Maria', '1974-08-12');
  const tochter = bekannt('', '', '', 'Erika');
  // The daughter stands first and her bare „Erika“ fits in part, yet the full match behind her
  // wins: the order of the list must not decide.
  expect(personZuordnen(schein, [tochter, sie])).toEqual({ art: 'gleich', person: sie });
});

test('a given name that is the surname of another tells nothing, nor does a „von“', () => {
  const martin = bekannt('von Berg', 'Martin', '', 'Martin');
  // The word Martin occurs on both sides, once as surname and once as given name, which must not
  // count as agreement. In the next case the given names agree, but the surnames share no more
  // than „von“.
  expect(personZuordnen({ vorname: 'Anna', nachname: 'Martin' }, [martin]).art).toBe('neu');
  expect(personZuordnen({ vorname: 'Martin', nachname: 'von Thal' }, [martin]).art).toBe('neu');
});

test('a short name must agree in every letter, and a birth name is asked about', () => {
  // One wrong letter in four already makes another name here, whereas Strauk for Strauß above
  // still leads to a question.
  const neue = { nachname: 'Berk', vorname: '', geburtsdatum: '1974-08-12' };
  expect(personZuordnen(neue, [bekannt('Berg', 'Anna', '1974-08-12')]).art).toBe('neu');
  // Given name and date of birth agree and only the surname differs, so it may have changed;
  // without a known date the same difference above gives „neu“.
  const vorDerHochzeit = bekannt('Adler', 'Erika', '1974-08-12');
  expect(personZuordnen(ERIKA, [vorDerHochzeit]).art).toBe('rueckfrage');
});

test.each([
  ['herself', bekannt('Strauss', 'Erika', '1974-08-12'), 'gleich'],
  ['a name on the screen alone', bekannt('', '', '', 'Erika Strauß'), 'erwartet'],
  ['a part of it', bekannt('', '', '', 'Erika'), 'erwartet'],
  ['that part and another surname', bekannt('Adler', 'Erika', '', 'Erika'), 'andere'],
  ['that part and a longer surname', bekannt('von Strauß-Berg', 'Erika', '', 'Erika'), 'erwartet'],
  ['that part and half a surname', bekannt('Strauß Berg', 'Erika', '', 'Erika'), 'erwartet'],
  ['a name since her wedding', bekannt('Adler', 'Erika', '', 'Erika Strauß'), 'erwartet'],
  ['no date of birth', bekannt('Adler', 'Anna'), 'andere'],
  ['another date of birth', bekannt('Strauss', 'Erika', '1999-01-01'), 'andere'],
  ['another name', bekannt('Adler', 'Anna', '1974-08-12'), 'andere'],
  ['another name on the screen', bekannt('', '', '', 'Anna Strauß'), 'andere'],
])('begun on the page of somebody with %s: %s', (_, person, art) => {
  // With an expected person the answer names that person even when the paper belongs to somebody
  // else, unlike „neu“ above.
  expect(personZuordnen(ERIKA, [person], person.id)).toEqual({ art, person });
  // A paper that tells nothing about its holder contradicts nobody, so it stays with the expected
  // person.
  expect(personZuordnen({}, [person], person.id)).toEqual({ art: 'erwartet', person });
});

test.each([
  ['proofs', bekannt('Strauss', 'Erika', '1974-08-12')],
  ['a name on the screen', bekannt('', '', '', 'Erika Strauß')],
])('a paper with nothing but a given name fits somebody with %s', (_, person) => {
  // A given name alone never reaches „gleich“ here, not even for somebody whose surname and date
  // of birth are known.
  const art = (vorname: string) => personZuordnen({ vorname }, [person], person.id).art;
  expect([art('Erika'), art('Anna')]).toEqual(['erwartet', 'andere']);
});

/**
 * The keys say nothing, so the labels have to tell the fields apart. The third field holds two
 * values at once, and the fourth has „Name“ in its label without being the name of a person.
 */
const ART = {
  hatAblauf: 'ja',
  felder: [
    { key: 'z1', label: 'Familienname', typ: 'text' },
    { key: 'z2', label: 'Vorname', typ: 'text' },
    { key: 'z3', label: 'Geburtsdatum und Geburtsort', typ: 'text' },
    { key: 'z4', label: 'Name der Behörde', typ: 'text' },
  ],
};

test('the values of a licence go into the fields of a proof and lead back to its holder', () => {
  const werte = {
    ...ERIKA,
    geburtsort: 'Ulm',
    nummer: '7',
    klassen: 'B',
    klassenDetails: 'B: ab 01.02.1990',
  };
  const abbild = aufFelderAbbilden('DE_FEV_FUEHRERSCHEIN_EU', felderFuer(ART), werte);
  // Date and place share z3, with the date in its printed form. Nothing goes into z4, and the
  // details of the classes, which no field takes, are reported as missing instead of being lost.
  expect(abbild.werte).toEqual({
    z1: 'Strauß',
    z2: 'Erika Maria',
    z3: '12.08.1974 Ulm',
    nummer: '7',
    klassen: 'B',
  });
  expect(abbild.fehlend.map(({ rolle }) => rolle)).toEqual(['klassenDetails']);
  // The office is filled in to show that it isn't taken for a name on the way back, while z3 is
  // split again into an ISO date and a place.
  const nachweis = { ...abbild.werte, z4: 'Landratsamt' };
  expect(identitaetAus(felderFuer(ART), nachweis)).toEqual({ ...ERIKA, geburtsort: 'Ulm' });
});

test('data of a vehicle that the proof has no field for goes into the vehicle', () => {
  const werte = { marke: 'Nordkraft', nummer: '7', gueltigBis: '2031-01-01' };
  const ohneAblauf = felderFuer({ ...ART, hatAblauf: 'nein' });
  // Without an expiry there is no field for gueltigBis, so it is listed as missing. The make of
  // the vehicle appears neither among the values nor among the missing ones.
  const { werte: abgebildet, fehlend } = aufFelderAbbilden('DE_IBS', ohneAblauf, werte);
  expect(abgebildet).toEqual({ nummer: '7' });
  expect(fehlend.map(({ rolle }) => rolle)).toEqual(['gueltigBis']);
});
