/*
 * Builds the form that makes a backup and hands the result on to be shown. The page first asks how
 * many files are stored and how large they are, since that decides whether the form offers to
 * include them. Submitting checks the keyword fields, and a refused check ends there with nothing
 * made. Otherwise the backup is created from the values then in the fields, and the finished
 * result takes the place of the form.
 */
import { fehlerzeile, hilfe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite } from '../../../kern/seiten/einstellungenSeite.ts';
import { type Einzelfeld, kaestchen, kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { feldgruppe, nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Dateiumfang } from '../../daten/sicherung.ts';
import { arbeitszeile, ausloeser, dateienUmfang, nichtGeklappt } from '../bausteine.ts';
import { fertigeSicherung } from './fertig.ts';
import { UEBERSICHT, WEG_SICHERUNG } from './wegmarken.ts';

const MINDESTLAENGE = 8;

export async function seiteSichern(): Promise<void> {
  const umfang = await daten().sicherungUmfang();
  einstellungenSeite('Sicherung erstellen', WEG_SICHERUNG, UEBERSICHT, formular(umfang));
}

function formular(umfang: Dateiumfang): HTMLElement {
  // With no stored files there is nothing to choose, so the checkbox is left out and the backup is
  // later asked for with mitDateien false.
  const dateien = umfang.dateien > 0 ? dateienWahl(umfang) : null;
  const wort = schluesselfeld('schluessel', 'Schlüsselwort');
  const nochmal = schluesselfeld('schluessel-nochmal', 'Schlüsselwort wiederholen');
  const fehler = fehlerzeile();
  const status = arbeitszeile();
  const knopf = h('button', { type: 'submit', class: 'knopf', text: 'Sicherung erstellen' });
  const form = h(
    'form',
    {
      class: 'formular',
      novalidate: true,
      onsubmit: (ereignis: Event) => {
        ereignis.preventDefault();
        fehler.textContent = '';
        if (schluesselGilt(wort, nochmal)) nurEinmal(knopf, erstellen);
      },
    },
    hilfe(
      'Die Sicherungsdatei enthält alle deine Daten. Mit ihr bekommst du alles zurück, wenn das Gerät kaputt geht, und kannst auf ein neues Gerät umziehen.',
    ),
    dateien?.feld,
    feldgruppe(
      {
        titel: 'Schlüsselwort (empfohlen)',
        hinweis:
          'Die Datei enthält Ausweisdaten und Scans. Mit einem Schlüsselwort ist sie verschlüsselt. Vergisst du es, kann niemand die Sicherung öffnen, auch ich nicht. Ohne Schlüsselwort kann sie jeder lesen.',
      },
      wort.feld,
      nochmal.feld,
    ),
    ausloeser([fehler, status], knopf),
  );
  return form;

  // Reads the checkbox and the keyword when it runs, not when the form is built. A failure is
  // caught here and leaves the form standing with its input, so the user can try again; the status
  // line is emptied either way.
  async function erstellen(): Promise<void> {
    status.textContent = 'Die Sicherung wird erstellt. Das kann bei vielen Dateien etwas dauern …';
    try {
      const sicherung = await daten().sicherungErzeugen({
        mitDateien: dateien?.eingabe.checked ?? false,
        schluessel: wort.eingabe.value,
      });
      fertigeSicherung(form, sicherung);
    } catch (ursache) {
      fehler.textContent = nichtGeklappt(ursache);
    }
    status.textContent = '';
  }
}

function dateienWahl({ dateien, dateiBytes }: Dateiumfang) {
  const umfang = dateienUmfang(dateien, dateiBytes);
  const { eingabe, zeile } = kaestchen(`Dokumente und Scans mitsichern (${umfang})`, true);
  const hilfe = h('p', {
    class: 'hilfe',
    id: 'mit-dateien-hilfe',
    text: 'Ohne Dateien wird die Sicherung klein. Die Dokumente und Scans müssen dann nach einer Wiederherstellung neu abgelegt werden.',
  });
  eingabe.setAttribute('aria-describedby', hilfe.id);
  return { eingabe, feld: h('div', { class: 'feld' }, zeile, hilfe) };
}

type Schluesselfeld = Einzelfeld<HTMLInputElement>;

function schluesselfeld(id: string, beschriftung: string): Schluesselfeld {
  return kontoFeld(id, beschriftung, 'password', '', { autocomplete: 'new-password' });
}

/** Without any keyword the user has to agree that everybody can read the file. */
function schluesselGilt(wort: Schluesselfeld, nochmal: Schluesselfeld): boolean {
  const [erstes, zweites] = [wort.eingabe.value, nochmal.eingabe.value];
  // Both messages go first, so that a complaint from the last attempt doesn't stay beside a field
  // that is now right.
  for (const { tel } of [wort, nochmal]) tel.textContent = '';
  if (!erstes && !zweites) {
    return confirm(
      'Ohne Schlüsselwort kann jeder die Datei lesen, der sie bekommt. Darin stehen auch Ausweisdaten. Trotzdem ohne Schlüsselwort sichern?',
    );
  }
  // Length comes before equality: an empty first field with „Ankerplatz7“ in the second skips the
  // question above, has 0 characters and is refused here, at the first field.
  if (erstes.length < MINDESTLAENGE) {
    return beanstanden(wort, `Das Schlüsselwort braucht mindestens ${MINDESTLAENGE} Zeichen.`);
  }
  return (
    erstes === zweites || beanstanden(nochmal, 'Die beiden Schlüsselwörter sind nicht gleich.')
  );
}

/**
 * Returns the literal false, so that a check can complain and refuse in one expression.
 */
function beanstanden({ eingabe, tel }: Schluesselfeld, meldung: string): false {
  tel.textContent = meldung;
  eingabe.focus();
  return false;
}
