// Calls that go on to a service of others.
import { ohneTag } from '../../src/checks/regeln/grundcheck/anfrage.ts';
import { antwortPruefen } from '../../src/checks/regeln/reisecheck/antwort.ts';
import { kanonisch } from '../../src/konto/regeln/abgleich.ts';
import { anbieter } from '../anbieter.ts';
import { Absage, fehlt, type Ruf, type Rufliste, type Tafel, text } from '../ruf.ts';

const MAX_BILD = 8 * 1024 * 1024;

export const weiter: Rufliste<Ruf, Promise<Tafel>> = {
  'POST /route/planen': async ({ anbieter: alle, werte }) => {
    // The provider's function gets the fields of the request as they came; an empty result means
    // that there is no way.
    const route = await anbieter(alle, 'strassen')(werte);
    if (!route) throw new Absage(404, 'Zwischen diesen Punkten gibt es keinen Weg.');
    return { route };
  },

  /** Keeps each answer by its question alone, for whoever asks the same again. */
  'POST /check/senden': async ({ anbieter: alle, db, jetzt, werte }) => {
    const [art, anfrage] = [text(werte, 'art'), werte['anfrage']];
    if (typeof anfrage !== 'object' || anfrage === null) throw fehlt('anfrage');
    // The key of the stored answer. For the kind 'grund' it is made from what ohneTag leaves of
    // the request, so requests that differ only in what it takes out share one answer.
    const frage = kanonisch({ art, anfrage: art === 'grund' ? ohneTag(anfrage) : anfrage });
    // Looks only into the table and never asks the provider; without a stored answer the caller
    // gets a 404.
    if (werte['quelle'] === 'gespeichert') {
      const alte = db.eine<{ antwort: string; stand: string }>(
        'SELECT antwort, stand FROM checks WHERE frage = ?',
        frage,
      );
      if (!alte) throw new Absage(404, 'Zu dieser Anfrage ist noch keine Antwort gespeichert.');
      return { antwort: JSON.parse(alte.antwort), gespeichert: true, stand: alte.stand };
    }
    // The provider gets the request in full, also where the key was made from less.
    const antwort = await anbieter(alle, 'recherche')({ art, anfrage });
    // Taken after the answer has come, so it tells the age of the answer and not of the question.
    const stand = new Date(jetzt()).toISOString();
    // One that no device can read must not take the place of one that they could.
    if (antwortPruefen(antwort).ok) {
      db.tun(
        'INSERT OR REPLACE INTO checks VALUES (?, ?, ?)',
        frage,
        JSON.stringify(antwort),
        stand,
      );
    }
    // Goes back to the caller even if it failed the check and wasn't stored.
    return { antwort, gespeichert: false, stand };
  },

  'POST /lesen/senden': async ({ anbieter: alle, werte }) => {
    // Only the boolean true counts, not 1 or a text, and it is asked before the picture goes to
    // the provider.
    if (werte['zustimmung'] !== true) {
      throw new Absage(400, 'Ohne deine Zustimmung wird kein Foto gelesen.', 'zustimmung');
    }
    return anbieter(alle, 'texterkennung')({ bild: text(werte, 'bild', MAX_BILD) });
  },
};
