/*
 * Checks in a browser what the page for deleting says and offers, over a store in memory and a
 * service played by a function. The first test leads one door through several states and opens the
 * page anew after each, so its steps depend on their order. The second signs in two people one
 * after the other on the same device.
 */
import { expect, test, vi } from 'vitest';
import { NOTIZKOPF } from '../../../kern/daten/speicher/index.ts';
import { gemeldet, knopf, neueSeiten, oeffnen, texte, wurzel } from '../../beispiele/seiten.ts';
import { neueTuer, offenesFach } from '../../beispiele/tuer.ts';

test('before all is deleted here alone, the page names what the service has not got', async () => {
  const dateien: unknown[] = [];
  let epoche = 'e';
  // `epoche` is read at each call, so assigning it later changes the next answer of the service.
  const kontoAnfrage = async () => ({ ok: true, epoche, seq: 1, dateien });
  const tuer = neueTuer(undefined, { geheimfach: offenesFach(), kontoAnfrage });
  neueSeiten(tuer);
  const datenraum = { id: 'dr-9' };
  await tuer.kontoAnmeldungMerken({ token: 't', email: 'anna@example.org', datenraum });
  // The button arrives after the page itself, so the text is read only once it is there.
  const seite = async () => {
    await oeffnen('#/einstellungen/loeschen');
    await expect.poll(() => texte('button')).toContain('Nur auf diesem Gerät löschen');
    return wurzel.textContent;
  };
  await tuer.personAnlegen({ bezeichnung: 'Anna' });
  expect(await seite()).toContain('noch nicht mit deinem Konto abgeglichen');

  const letzter = tuer.jetzt();
  // Writes the state of a finished sync by hand; none runs. `raum`, `epoche` and `seit` match the
  // sign-in and the answer of the service, so the page then expects no loss.
  await tuer.rcSchreiben(() => ({ abgleich: { epoche: 'e', seit: 1, letzter, raum: 'dr-9' } }));
  await tuer.einstellungSchreiben({ id: NOTIZKOPF, marke: 'm', ganz: true, wort: null });
  expect(await seite()).toContain('Beim Dienst bleibt alles.');

  expect(await seite()).not.toContain('Schlüsselwort');
  await tuer.geheimWortSetzen('Sturmvogel 7');
  expect(await seite()).toContain('Auch das Schlüsselwort wird dabei von diesem Gerät gelöscht.');

  // Emptied by another device a moment ago.
  epoche = 'f';
  // The service now answers `f` while the device remembers `e`, so entries count as missing there.
  // Setting `e` again takes the warning back.
  expect(await seite()).toContain('noch nicht abgeglichen: 2.');
  epoche = 'e';
  expect(await seite()).toContain('Beim Dienst bleibt alles.');

  // Typed while the page stands, as in another window.
  await tuer.personAnlegen({ bezeichnung: 'Kim' });
  // Refusing first keeps the data, so the wording can be checked and the page opened once more.
  // The question comes only after the loss has been worked out, hence the polling.
  const fragen = vi.spyOn(window, 'confirm').mockReturnValue(false);
  knopf('Nur auf diesem Gerät löschen').click();
  await expect.poll(() => fragen.mock.calls.flat().join()).toContain('noch nicht abgeglichen: 2.');
  expect(await seite()).not.toContain('Beim Dienst bleibt alles.');
  fragen.mockReturnValue(true);
  knopf('Nur auf diesem Gerät löschen').click();
  await gemeldet('Alle Daten auf diesem Gerät wurden gelöscht. Was der Dienst hat, ist noch da.');
});

test('who makes the device of somebody else his own is not offered to empty his account with it', async () => {
  const kontoAnfrage = async () => ({ ok: true, epoche: 'e', seq: 0 });
  const tuer = neueSeiten(neueTuer(undefined, { geheimfach: offenesFach(), kontoAnfrage }));
  const anmelden = (name: string, id: string) =>
    tuer.kontoAnmeldungMerken({ token: 't', email: `${name}@example.org`, datenraum: { id } });
  await anmelden('anna', 'dr-9');
  await tuer.personAnlegen({ bezeichnung: 'Anna' });
  // The person was entered under the first sign-in, so for the second account the data on the
  // device is somebody else's.
  await anmelden('ben', 'dr-10');
  await oeffnen('#/einstellungen/loeschen');
  await expect.poll(() => texte('button')).toContain('Nur auf diesem Gerät löschen');
  expect(wurzel.textContent).toContain('hier liegen die Daten von anna@example.org');
  expect(texte('button')).not.toContain('Auf diesem Gerät und beim Dienst löschen');
});
