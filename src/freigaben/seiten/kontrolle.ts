/*
 * Shows a vehicle to whoever holds a control code, and asks for the code where the address does
 * not carry a readable one. With both code and service address at hand the service is asked and
 * its answer drawn; otherwise a form stands there. The form loads nothing itself: it checks its
 * two fields and writes them into the hash, which has the same shape as a link that was handed
 * over.
 */
import { rcZeit } from '../../checks/seiten/rcZeit.ts';
import { absage } from '../../kern/regeln/ergebnis.ts';
import { hilfe, knopfreihe, warnzeile } from '../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../kern/seiten/felder/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { dienstAdresse } from '../../konto/regeln/dienstadresse.ts';
import { kleinformular } from '../../routen/seiten/bausteine.ts';
import * as Freigaben from '../regeln/freigaben.ts';
import { dienstSeite } from './dienstseite.ts';
import { sichtAnzeigen } from './sicht.ts';

const TITEL = 'Kontrolle';

/** For anybody with a code: needs no account and keeps nothing on this device. */
export async function seiteKontrolle(codeRoh = '', dienstRoh = ''): Promise<void> {
  const { code, dienstUrl } = Freigaben.kontrollLinkLesen(codeRoh, dienstRoh);
  const weg = krumen([['Drovalin', '#/auswahl'], [TITEL]]);
  // One empty part is enough for the form. Whatever could be read is passed on to its field, so a
  // link with a good service address leaves only the code to type.
  if (!code || !dienstUrl) {
    seite(TITEL, [weg, h('h1', { text: TITEL }), eingabe(code, dienstUrl)]);
    return;
  }
  await dienstSeite({ titel: TITEL, weg }, daten().kontrolleLesen(dienstUrl, code), (r) => {
    if (!r.ok) {
      const anderer = verweis('Anderen Code eingeben', '#/kontrolle', 'knopf');
      return { titel: TITEL, inhalt: [warnzeile('gefahr', r.fehler), knopfreihe(anderer)] };
    }
    const frist = `Der Code gilt bis ${rcZeit(r.laeuftAb)}. `;
    // Files are fetched with the service address and the code from the answer, not with those from
    // the route.
    return {
      titel: r.sicht.fahrzeug.bezeichnung,
      inhalt: [
        sichtAnzeigen(r.sicht, 'kontrolle', ({ id }) =>
          daten().kontrolleDatei(r.dienstUrl, r.code, id),
        ),
        h('p', { class: 'hinweis', text: frist + Freigaben.TEXT_KONTROLLE_SEITE }),
      ],
    };
  });
}

function eingabe(code: string, dienstUrl: string) {
  const felder = {
    code: kontoFeld('kontroll-code', 'Kontroll-Code', 'text', code, {
      maxlaenge: 12,
      platzhalter: 'ABCD-EFGH',
    }),
    dienst: kontoFeld('kontroll-dienst', 'Adresse des Dienstes', 'text', dienstUrl, {
      inputmode: 'url',
      platzhalter: 'https://konto.example.org',
      hilfe: 'Steht im Link, den du bekommen hast.',
    }),
  };
  return [
    hilfe('Gib den Kontroll-Code ein, den dir der Besitzer des Fahrzeugs gegeben hat.'),
    kleinformular({
      klasse: 'formular',
      felder,
      knopf: ['Ansehen', 'knopf'],
      // The code is checked first and a refusal ends the run, so with both fields wrong only the
      // code gets a message. The keys given to absage are those of felder.
      speichern: async (werte) => {
        const gelesen = Freigaben.codeKontrolle(werte.code);
        if (!gelesen.ok) return absage({ code: gelesen.fehler });
        const adresse = dienstAdresse(werte.dienst);
        if (!adresse.ok) return absage({ dienst: adresse.fehler });
        // A service address has slashes of its own, and slashes separate the parts of the hash;
        // hence enc around both values.
        location.hash = `#/kontrolle/${enc(gelesen.code)}/${enc(adresse.url)}`;
        return { ok: true as const };
      },
    }),
  ];
}
