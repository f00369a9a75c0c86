// Somebody who lends his boat: the pages of a borrower need one.

type Tafel = Record<string, unknown>;

/** Ben's dinghy is there for whoever has this e-mail address, from today on. */
export async function jolleVerleihen(
  adresse: string,
  email: string,
): Promise<{ leihe: string; code: string }> {
  // The helper below reads this variable at each call, so the token set after signing in goes
  // along with every later request; the sign-in has to come first.
  let token = '';
  const rufen = async (pfad: string, body: Tafel): Promise<Tafel> => {
    const antwort = await fetch(`${adresse}dienst/${pfad}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body: JSON.stringify(body),
    });
    // A refused call ends the whole loan with the service's own words, since each step needs what
    // the one before it left.
    if (!antwort.ok) throw new Error(await antwort.text());
    return antwort.json();
  };
  const ben = { email: 'ben@example.org', geraet: 'Drovalin #00000001' };
  // The answer itself carries the code, so no mailbox has to be read.
  const { entwicklungsCode } = await rufen('konto/code-anfordern', ben);
  const angemeldet = await rufen('konto/code-pruefen', { ...ben, code: entwicklungsCode });
  token = String(angemeldet['token']);
  const erstelltAm = new Date().toISOString();
  // The payload is a JSON text inside the JSON body, and the id stands both in it and beside it.
  const satz = (tabelle: string, id: string, werte: Tafel) => {
    const nutzlast = JSON.stringify({ id, fahrzeugId: 'fz-jolle', erstelltAm, ...werte });
    return { tabelle, id, basis: 0, nutzlast };
  };
  // Names lie in a record of their own: 'fr-jolle' gets 'vl-fr-jolle', which points back by
  // objektId.
  const name = (id: string, objektTyp: string, bezeichnung: string) =>
    satz('verlaeufe', `vl-${id}`, { objektTyp, objektId: id, nr: 1, werte: { bezeichnung } });
  await rufen('abgleich/senden', {
    eintraege: [
      satz('fahrzeuge', 'fz-jolle', { art: 'segelboot-jolle' }),
      satz('eintraege', 'en-jolle', {
        nr: 1,
        art: 'segelboot-jolle',
        werte: { bezeichnung: 'Libelle' },
      }),
      satz('fristen', 'fr-jolle', {}),
      name('fr-jolle', 'frist', 'Auftriebskörper prüfen'),
      satz('dokumente', 'do-jolle', {}),
      name('do-jolle', 'dokument', 'Anleitung zum Aufriggen'),
    ],
  });
  // Thirty days in milliseconds, cut to the UTC date: from 2026-06-01 it gives 2026-07-01.
  const bis = new Date(Date.now() + 30 * 86_400_000).toISOString().slice(0, 10);
  const einladung = await rufen('freigabe/einladen', {
    ...{ fahrzeugId: 'fz-jolle', email, bis, nachweisArt: 'Bootsführerschein' },
    ...{ rechte: 'mitnutzen', gastName: 'Mia', bestaetigt: true },
  });
  return { leihe: String(einladung['id']), code: String(einladung['entwicklungsCode']) };
}
