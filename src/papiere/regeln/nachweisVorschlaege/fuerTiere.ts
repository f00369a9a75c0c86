/*
 * Holds the suggested papers for animals, which index.ts completes through vorschlag. Both set the
 * country to EU, in line with the start of their id, because the default would be DE. Just the
 * vaccination runs out; it also drops the common number.
 */
import { QUELLEN } from './quellen.ts';
import type { Angaben } from './vorschlag.ts';

/**
 * In rows such as "Gültig ab" the middle cell keeps the place of the field number, so that the
 * type can stand third.
 */
export const FUER_TIERE: readonly Angaben[] = [
  {
    id: 'EU_HEIMTIERAUSWEIS',
    name: 'EU-Heimtierausweis',
    land: 'EU',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.heimtier,
    gemeinsam: {
      nummer: { label: 'Nummer des Heimtierausweises' },
      aussteller: { label: 'Ausstellender Tierarzt' },
      ausgestelltAm: { label: 'Ausstellungsdatum' },
    },
    ohne: ['klassen'],
    zeilen: [['Kennzeichnungsnummer (Mikrochip)'], ['Datum der Kennzeichnung', '', 'datum']],
    hinweis:
      'Der Ausweis nennt Tier, Halter, Kennzeichnung und Tollwutimpfung. Sein Muster steht in der Durchführungsverordnung (EU) Nr. 577/2013 und ist noch nicht Feld für Feld geprüft.',
  },
  {
    id: 'EU_TOLLWUTIMPFUNG',
    name: 'Tollwutimpfung',
    land: 'EU',
    hatAblauf: true,
    pruefstatus: 'teilweise',
    quelle: QUELLEN.tollwut,
    gemeinsam: {
      aussteller: { label: 'Tierarzt' },
      ausgestelltAm: { label: 'Impfdatum' },
      gueltigBis: { label: 'Gültig bis' },
    },
    ohne: ['nummer', 'klassen'],
    zeilen: [['Impfstoff'], ['Gültig ab', '', 'datum']],
    hinweis:
      'Nach der Erstimpfung gilt der Schutz frühestens nach 21 Tagen. Ob die Impfung für die Einreise genügt, hängt vom Zielland ab.',
  },
];
