import { wertUeber, wertUnter } from '../beschriftung.ts';
import { datenInText } from '../datum.ts';
import { datumKandidat, einsKandidat, type Kandidaten, kandidat } from '../kandidat.ts';
import { mrzLesen } from '../maschinenzeile.ts';
import { meistGross, nameZeigen, nurName } from '../namen.ts';
import { nachOben, type Seite } from '../seite.ts';
import { abstand, ohneAkzente } from '../texte.ts';
import { type Angabenwerte, type Art, angabe, type Kontext, person } from './art.ts';
import { alsName } from './lesehilfen.ts';
import { zoneEinfuegen } from './zone.ts';

const VORNAMEN = /vornamen|given ?names|pr[ée]noms/i;
const KEIN_NACHNAME = /bundesrepublik|identity|republic|republique|name\/|surname|nom\b/i;
const GEBURTSORT = /geburtsort|place ?of ?birth|lieu ?de ?naissance/i;
const KEIN_ORT = /geburtsort|place of birth|lieu de|naissance|staatsangeh|nationality|datum|date/i;

/** Printed on every card in capitals, like the names. */
const VORDRUCK = new Set(
  (
    'BLIC REPUBLIC BUNDESREPUBLIK DEUTSCHLAND PERSONALAUSWEIS IDENTITY CARD FEDERAL GERMANY ' +
    'REPUBLIQUE FEDERALE ALLEMAGNE IDENTITE CARTE SURNAME GIVEN NAMES BIRTH DATE EXPIRY ' +
    'SIGNATURE BEARER NATIONALITY NATIONALITE'
  ).split(' '),
);

export const PERSONALAUSWEIS: Art = {
  name: 'Personalausweis',
  gehoertZu: 'person',
  erkennung: [
    [/personalausweis/, 6],
    [/identity card/, 3],
    [/carte d.?identit/, 3],
    [/idd<</, 6],
    [/given names/, 2],
    [/vornamen/, 1],
    [/staatsangeh/, 1],
    [/geburtsort/, 1],
    [/place of birth/, 1],
    [/bundesrepublik deutschland/, 1],
  ],
  unscharf: [
    ['personalausweis', 4, 6],
    ['identitycard', 3, 3],
    ['bundesrepublikdeutschland', 5, 2],
  ],
  angaben: [
    ...person(),
    angabe('nummer', 'Ausweisnummer'),
    angabe('aussteller', 'Behörde'),
    angabe('gueltigBis', 'Gültig bis', 'datum'),
  ],
  lesen,
  pruefen: ({ geburtsdatum, gueltigBis }: Angabenwerte) =>
    geburtsdatum && gueltigBis && gueltigBis <= geburtsdatum
      ? [{ rolle: 'gueltigBis', text: 'Das Ablaufdatum liegt vor dem Geburtsdatum.' }]
      : [],
};

function lesen(seite: Seite, { heute }: Kontext): Kandidaten {
  const felder: Kandidaten = {};
  const zone = mrzLesen(
    seite.zeilen.map(({ text }) => text),
    heute,
  );
  if (zone) zoneEinfuegen(felder, zone);
  ausBeschriftungen(felder, seite);
  if (['nachname', 'vorname', 'geburtsort'].some((rolle) => !felder[rolle])) {
    ausReihenfolge(felder, seite);
  }
  ausDaten(felder, seite, heute);
  return felder;
}

function ausBeschriftungen(felder: Kandidaten, seite: Seite): void {
  const vorname = wertUnter(seite, VORNAMEN, { nicht: /geburt|birth|naissance/i });
  if (vorname && meistGross(vorname.text) && nurName(vorname.text).length >= 2) {
    einsKandidat(felder, 'vorname', alsName(vorname, 'beschriftung'));
  }
  const nachname = wertUeber(seite, VORNAMEN, { nur: /[A-ZÄÖÜß]{3}/, nicht: KEIN_NACHNAME });
  if (nachname && meistGross(nachname.text) && nurName(nachname.text).length >= 3) {
    einsKandidat(felder, 'nachname', alsName(nachname, 'beschriftung'));
  }
  const ort = wertUnter(seite, GEBURTSORT, { nicht: KEIN_ORT, min: 3 });
  if (ort && /\p{L}{4}/u.test(nurName(ort.text))) {
    einsKandidat(felder, 'geburtsort', alsName(ort, 'beschriftung'));
  }
}

/** Where no caption can be read, the words in capitals below the title: name, first name, place. */
function ausReihenfolge(felder: Kandidaten, seite: Seite): void {
  const zeilen = nachOben(seite);
  const titel = zeilen.findIndex(({ text }) => /ausweis|identity|carte/i.test(text));
  if (titel < 0) return;
  const namen = zeilen
    .slice(titel + 1)
    .filter(({ text }) => !/[\d<]/.test(text))
    .flatMap(({ woerter }) => {
      const gereinigt = woerter.map(({ t, konf }) => ({ t: t.replace(/\P{L}/gu, ''), konf }));
      return gereinigt.find(({ t, konf }) => konf >= 55 && kannNameSein(t)) ?? [];
    });
  for (const [i, rolle] of ['nachname', 'vorname', 'geburtsort'].entries()) {
    const name = namen[i];
    if (!name || felder[rolle]) continue;
    const hinweis = 'Nach der Reihenfolge auf dem Ausweis zugeordnet. Bitte prüfen.';
    const konf = Math.min(60, name.konf);
    einsKandidat(felder, rolle, kandidat(nameZeigen(name.t), konf, 'rest', true, hinweis));
  }
}

function kannNameSein(wort: string): boolean {
  if (wort.length < 4 || !meistGross(wort) || VORDRUCK.has(ohneAkzente(wort.toUpperCase()))) {
    return false;
  }
  return wort.length > 8 || wort.length < 5 || abstand(wort.toLowerCase(), 'deutsch') > 3;
}

/** Nothing on the card is older than its holder, and nothing lies further ahead than its end. */
function ausDaten(felder: Kandidaten, { zeilen }: Seite, heute: string): void {
  const daten = zeilen
    .flatMap(({ text, konf }) =>
      datenInText(text, 'geburt', heute).map(({ roh, iso }) => ({ roh, iso: iso ?? '', konf })),
    )
    .filter(({ roh, iso }) => iso && /\d{4}$/.test(roh.replace(/\s/g, '')))
    .sort((a, b) => (a.iso < b.iso ? -1 : Number(a.iso > b.iso)));
  const [frueheste] = daten;
  const spaeteste = daten.length > 1 && daten.at(-1);
  const eintragen = (rolle: string, { roh, konf }: { roh: string; konf: number }, wo: string) =>
    einsKandidat(felder, rolle, datumKandidat(roh, konf, 'muster', 'geburt', heute, wo));
  if (!frueheste) return;
  // By itself it may as well be the day of issue, which stands on the back.
  const konf = daten.length > 1 ? frueheste.konf : Math.min(55, frueheste.konf);
  eintragen('geburtsdatum', { ...frueheste, konf }, 'Das früheste Datum auf der Seite.');
  if (spaeteste) eintragen('gueltigBis', spaeteste, 'Das späteste Datum auf der Seite.');
}
