/*
 * Runs two devices, `a` and `b`, against a simulated service and checks that what is entered on
 * either ends up the same on both. The tests share one pattern: bring both to a common state,
 * change something on one or both, synchronise, then compare. Device, service and clock are made
 * anew before each test, and both devices use the same clock, so time passes only where a test
 * moves it. The helpers at the end create a shared report, run the devices in a fixed order, lose
 * answers on the way and compare the outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { Testnetz } from './beispiele/dienst.ts';

let dienst: Testnetz;
let uhr: Uhr;
let a: Daten;
let b: Daten;
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
  uhr = new Uhr();
  a = await dienst.geraet({ uhr });
  b = await dienst.geraet({ uhr });
});
afterEach(() => dienst.beenden());

test('an engine that one device has switched on runs on the other, and its hours count once', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const motor = await idVon(a.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  await beide();
  gelungen(await a.motorStart(motor));
  uhr.weiter({ minuten: 5 });
  // The other one has not heard of it yet.
  gelungen(await b.motorStart(motor));
  await beide();
  const laeufe = async (tuer: Daten) =>
    ((await tuer.einstellungLesen('motorlaeufe'))?.laeufe ?? []).map(({ stopp }) => stopp);
  // Two starts have become a single run, which is still open on both devices.
  for (const tuer of [a, b]) expect(await laeufe(tuer)).toEqual([null]);
  uhr.weiter({ stunden: 2 });
  gelungen(await b.motorStopp(motor));
  await beide();
  for (const tuer of [a, b]) {
    expect(await laeufe(tuer)).toEqual([expect.any(String)]);
    const staende = (await tuer.zaehlerListe(boot)).flatMap(({ stand }) => stand?.wert ?? []);
    // The earlier start counts: 5 minutes and 2 hours are 125 minutes, or 2.08 hours. The later
    // start alone would give 2, and both runs added up 4.08.
    expect(staende).toEqual([2.08]);
  }
});

test('a list keeps what each device adds, in one order, and what one of them takes away goes', async () => {
  const knoepfe = (...werte: string[]) => ({
    id: 'werkzeugarten' as const,
    arten: werte.map((wert) => ({ wert, label: wert })),
  });
  await a.einstellungSchreiben(knoepfe('Axt', 'Lot', 'Zange'));
  await beide();
  await a.einstellungSchreiben(knoepfe('Axt', 'Beil', 'Lot', 'Zange'));
  // Device `b` has not seen `Beil` yet. Measured against the last common list, it puts `Säge` in
  // front and takes `Lot` away, and only these two changes may carry over.
  await b.einstellungSchreiben(knoepfe('Säge', 'Axt', 'Zange'));
  await beide();
  for (const tuer of [a, b]) {
    expect(await tuer.einstellungLesen('werkzeugarten')).toEqual(
      knoepfe('Säge', 'Axt', 'Beil', 'Zange'),
    );
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
  // With the record of requests emptied, a further round must send nothing. Otherwise the devices
  // would go on answering each other's merged list.
  dienst.anfragen.length = 0;
  await beide();
  expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
});

test('where a course was set is one place, whichever device sets it', async () => {
  const reise = 'ak-1';
  gelungen(await a.steuerkursSetzen(reise, 80, { breite: 54, laenge: 10 }));
  await beide();
  gelungen(await a.steuerkursSetzen(reise, 80));
  // One device now gives no place, the other a new one. The start must come out as null as a
  // whole, without a latitude or longitude left over from either.
  gelungen(await b.steuerkursSetzen(reise, 80, { breite: 55, laenge: 10 }));
  await beide();
  for (const tuer of [a, b]) expect((await tuer.steuerkursLesen(reise))?.start).toBeNull();
});

test('a kind of vehicle of its user is one on every device', async () => {
  const art = await idVon(a.fahrzeugartAnlegen({ name: 'Trimaran', eltern: 'segelboot' }));
  const boot = await angelegt(a, art, 'Delfin');
  await beide();
  const { arten } = await b.fahrzeugartenVerwaltung();
  // The count of one needs both the kind and the vehicle to have arrived, and under the same ids.
  expect(arten.find(({ id }) => id === art)).toMatchObject({ name: 'Trimaran', fahrzeuge: 1 });
  expect((await b.fahrzeugLaden(boot))?.fahrzeug.art).toBe(art);
});

test.each(['first', 'last'])(
  'a kind deleted as unused comes back where a vehicle of it comes, which is synchronised %s',
  async (wann) => {
    await angelegt(a, 'auto', 'Polo');
    await beide();
    const jolle = await angelegt(b, 'segelboot-jolle', 'Klecks');
    // Device `a` has only a car, so the kinds of boats are unused as far as it knows.
    await a.fahrzeugartenBereinigen();
    // Here the boat reaches the service before the deletion does; in the other case `a` runs first
    // and the deletion is there before the boat.
    if (wann === 'first') gelungen(await b.abgleichAusfuehren());
    await beide();
    await beide();
    for (const tuer of [a, b]) {
      const { arten } = await tuer.fahrzeugartenVerwaltung();
      const boote = arten.filter(({ id }) => id.includes('boot')).map(({ id }) => id);
      // The kind of the boat returns together with `segelboot` and `boot`. Other ids with `boot`
      // in them, such as `motorboot`, stay deleted.
      expect(boote).toEqual(['boot', 'segelboot', 'segelboot-jolle']);
      expect((await tuer.fahrzeugLaden(jolle))?.fahrzeug.art).toBe('segelboot-jolle');
    }
  },
);

test('a damage report travels sealed, and only to who can open it', async () => {
  await b.geheimWortEntfernen();
  const bericht = { id: 'sb-1', gegner: 'Kurt Kollision' };
  await a.einstellungSchreiben({ id: 'schadensberichte', berichte: [bericht] });
  await beide();
  // Nothing that the service holds may show the name in plain text.
  expect((await dienst.texte()).join()).not.toContain('Kollision');
  expect(await b.einstellungLesen('schadensberichte')).toBeNull();
  // The report has not changed since, so `b` has to open what it could not read in the earlier
  // run.
  await b.geheimWortSetzen('Sturmvogel 7');
  await beide();
  expect(await b.einstellungLesen('schadensberichte')).toMatchObject({ berichte: [bericht] });
});

test('an opened entry that could not be laid into its document is there after the next run', async () => {
  await b.geheimWortEntfernen();
  const bericht = { id: 'sb-1', gegner: 'Kurt Kollision' };
  await a.einstellungSchreiben({ id: 'schadensberichte', berichte: [bericht] });
  await beide();
  await b.geheimWortSetzen('Sturmvogel 7');
  // Only the batch with the report is refused. The other batches succeed in appearance but store
  // nothing while the spy is in place.
  const schreiben = vi.spyOn(b.speicher, 'mehrereSpeichern').mockImplementation((eintraege) => {
    const voll = eintraege.some(({ objekt }) => objekt.id === 'schadensberichte');
    return voll ? Promise.reject(new Error('full')) : Promise.resolve();
  });
  // The failure has to show in the result, and the report must not count as taken over, or the
  // next run would pass it by.
  expect((await b.abgleichAusfuehren()).ok).toBe(false);
  schreiben.mockRestore();
  gelungen(await b.abgleichAusfuehren());
  expect(await b.einstellungLesen('schadensberichte')).toMatchObject({ berichte: [bericht] });
});

test.each(['the service is emptied here', 'the service is emptied elsewhere', 'a restore'])(
  'what has changed in a document since the last run outlives %s',
  async (was) => {
    const bericht = (gegner: string) => ({
      id: 'schadensberichte' as const,
      berichte: [{ id: 'sb-1', gegner }],
    });
    await a.einstellungSchreiben(bericht('Kurt'));
    gelungen(await a.abgleichAusfuehren());
    // The service has the first wording only. The second exists on `a` alone, so it would be lost
    // if `a` took its document for already sent.
    await a.einstellungSchreiben(bericht('Kurt Kollision'));
    if (was === 'a restore') {
      const { bytes } = await a.sicherungErzeugen();
      await a.sicherungEinspielen(await a.sicherungLesen(bytes));
      // What both have in another form is as the service has it.
      await dienst.leeren();
    } else if (was.endsWith('elsewhere')) await dienst.leeren();
    else gelungen(await a.abgleichLeeren({ bestaetigung: 'LÖSCHEN' }));
    await beide();
    for (const tuer of [a, b]) {
      expect(await tuer.einstellungLesen('schadensberichte')).toEqual(bericht('Kurt Kollision'));
    }
  },
);

test('a damage report that two devices correct has what both have entered, or a version to put back', async () => {
  const werte = { hergang: '?', schaden: 'Scheibe', zeugen: 'Anna' };
  const { id, aendern } = await gemeinsamerBericht(werte);
  const geladene = async () => {
    const staende = await Promise.all([a, b].map((tuer) => tuer.schadensberichtLaden(id)));
    expect(staende[1]?.werte).toEqual(staende[0]?.werte);
    return staende[0]?.werte;
  };
  // The two devices change different fields, so both changes stand and there is nothing to decide.
  await aendern(a, { hergang: 'Steinschlag' });
  await aendern(b, { zeugen: 'Anna, Ben' });
  await beide();
  expect(await geladene()).toMatchObject({ hergang: 'Steinschlag', zeugen: 'Anna, Ben' });
  for (const tuer of [a, b]) expect(await tuer.abgleichKonflikte()).toEqual([]);

  // Now both change `hergang`. Device `b` does so a minute later, but `a` synchronises first and
  // its wording stands, while `b` keeps its own as a conflict. The fields that only one of them
  // has changed are merged as before.
  await aendern(a, { hergang: 'Ein Stein', ort: 'Kiel' });
  await aendern(b, { hergang: 'Hagel', fahrer: 'Ben' });
  await beide();
  const gemeinsam = { ort: 'Kiel', fahrer: 'Ben', zeugen: 'Anna, Ben' };
  expect(await geladene()).toMatchObject({ hergang: 'Ein Stein', ...gemeinsam });
  // This comes after the conflict arose. Putting the old version back must bring `Hagel` without
  // undoing this newer change to another field.
  await aendern(a, { schaden: 'Scheibe und Rahmen' });
  await beide();
  const [konflikt] = await b.abgleichKonflikte();
  expect(konflikt?.text).toBe('Schadensbericht: 2026-06-14');
  gelungen(await b.abgleichKonfliktEinsetzen(0, false, konflikt));
  expect((await b.schadensberichtLaden(id))?.werte.hergang).toBe('Hagel');
  await beide();
  const danach = { ...gemeinsam, schaden: 'Scheibe und Rahmen' };
  expect(await geladene()).toMatchObject({ hergang: 'Hagel', ...danach });
});

test('a report that is corrected while the version of another device comes in loses nothing', async () => {
  const { id, aendern } = await gemeinsamerBericht({ hergang: '?' });
  await aendern(a, { hergang: 'Steinschlag' });
  gelungen(await a.abgleichAusfuehren());
  // Holds back the first answer with changes until `b` has edited its report, so the edit falls
  // into the middle of a run. The disturbance removes itself before that, so it happens only once.
  dienst.stoerung = async (pfad, tun) => {
    const antwort = await tun();
    if (pfad.includes('/aenderungen')) {
      dienst.stoerung = (_, tun) => tun();
      await aendern(b, { zeugen: 'Ben' });
    }
    return antwort;
  };
  await beide();
  for (const tuer of [a, b]) {
    expect((await tuer.schadensberichtLaden(id))?.werte).toMatchObject({
      hergang: 'Steinschlag',
      zeugen: 'Ben',
    });
  }
});

test('a report whose sending got no answer is laid together from what the service has of it', async () => {
  const { id, aendern } = await gemeinsamerBericht({ hergang: '?', schaden: 'Scheibe' });
  await aendern(a, { hergang: 'Steinschlag' });
  // The service has stored `Steinschlag`, but `a` does not know it.
  await ohneAntwort(true);
  await aendern(a, { schaden: 'Scheibe und Rahmen' });
  // This time the request never arrives, so the new `schaden` is on `a` alone. Later `a` must see
  // that `Hagel` follows its own `Steinschlag` and is no rival to it.
  await ohneAntwort(false);
  gelungen(await b.abgleichAusfuehren());
  await aendern(b, { hergang: 'Hagel' });
  gelungen(await b.abgleichAusfuehren());
  await beide();
  await beideHaben(id, { hergang: 'Hagel', schaden: 'Scheibe und Rahmen' });
});

test('a wording that another device has set back stands, whatever became of the answer to the upload', async () => {
  const { id, aendern } = await gemeinsamerBericht();
  await aendern(a, { hergang: 'Hagel' });
  await ohneAntwort(true);
  gelungen(await b.abgleichAusfuehren());
  expect((await b.schadensberichtLaden(id))?.werte.hergang).toBe('Hagel');
  // This is the wording that `a` last knew to be common. Compared with that alone, the service
  // would seem unchanged and the `Hagel` on `a` a new entry, which would then wrongly win.
  await aendern(b, { hergang: 'Steinschlag' });
  gelungen(await b.abgleichAusfuehren());
  await aendern(a, { ort: 'Kiel' });
  await beide();
  await beideHaben(id, { hergang: 'Steinschlag', ort: 'Kiel' });
});

test('after the service was emptied the newest report counts, whoever comes first', async () => {
  const { id, aendern } = await gemeinsamerBericht();
  await aendern(a, { hergang: 'Hagel' });
  gelungen(await a.abgleichAusfuehren());
  await dienst.leeren();
  // Device `b` still has the old wording and fills the empty service first. Device `a` must
  // replace it all the same, and the last run brings `Hagel` to `b`.
  for (const tuer of [b, a, b]) gelungen(await tuer.abgleichAusfuehren());
  await beideHaben(id, { hergang: 'Hagel' });
});

test('two devices that come to the same wording of a report have nothing to decide', async () => {
  const { id, aendern } = await gemeinsamerBericht();
  await aendern(a, { hergang: 'Hagel' });
  // The service passes through another wording before it arrives at the one that `a` has. Only the
  // final texts may be compared, or `a` would report a conflict.
  for (const hergang of ['Hagl', 'Hagel']) {
    await aendern(b, { hergang });
    gelungen(await b.abgleichAusfuehren());
  }
  await beide();
  await beideHaben(id, { hergang: 'Hagel' });
});

test('a device without the keyword takes a report from nobody that it corrects', async () => {
  const { id, aendern } = await gemeinsamerBericht();
  await b.geheimWortEntfernen();
  await aendern(b, { fahrer: 'Ben' });
  gelungen(await b.abgleichAusfuehren());
  // A device that was not there before sees only what the service holds. It must still find the
  // original `hergang`, so what `b` sent has not displaced the sealed report.
  const drittes = await dienst.geraet({ uhr });
  gelungen(await drittes.abgleichAusfuehren());
  expect((await drittes.schadensberichtLaden(id))?.werte.hergang).toBe('Steinschlag');
});

test.each(['at once', 'with a newer version'])(
  'what is entered beside a closed report is laid together with it when the keyword comes %s',
  async (wann) => {
    const { id, aendern } = await gemeinsamerBericht();
    await b.geheimWortEntfernen();
    await aendern(a, { hergang: 'Hagel' });
    await beide();
    await aendern(b, { ort: 'Kiel' });
    await beide();
    // In this case the service has a newer version by the time `b` can open it, so `b` meets a
    // text other than the one it was shown closed.
    if (wann !== 'at once') await aendern(a, { schaden: 'Scheibe' });
    gelungen(await a.abgleichAusfuehren());
    await b.geheimWortSetzen('Sturmvogel 7');
    gelungen(await b.abgleichAusfuehren());
    await beide();
    await beideHaben(id, { hergang: 'Hagel', ort: 'Kiel' });
  },
);

/**
 * Creates a report on `a` and brings it to both devices, which gives them a common state to change
 * from. The given fields replace the defaults, of which `hergang` is `Steinschlag`.
 */
async function gemeinsamerBericht(angaben: Record<string, string> = {}) {
  const boot = await angelegt(a, 'auto', 'Bus');
  const werte = { schadenart: 'glas', datum: '2026-06-14', hergang: 'Steinschlag', ...angaben };
  const { id } = gelungen(await a.schadensberichtAnlegen(boot, null, werte));
  await beide();
  const aendern = async (tuer: Daten, neu: Record<string, string>) => {
    // Gives each change a later time than the one before.
    uhr.weiter({ minuten: 1 });
    // Starts from what this device has now, so only the fields in `neu` differ and a change never
    // carries over text from the other device by accident.
    const bisher = (await tuer.schadensberichtLaden(id))?.werte;
    gelungen(await tuer.schadensberichtAendern(id, null, { ...bisher, ...neu }));
  };
  return { id, aendern };
}

/**
 * Checks for open conflicts too, since equal values alone would not show that a device still has
 * something to decide.
 */
async function beideHaben(id: string, stand: Record<string, string>): Promise<void> {
  for (const tuer of [a, b]) {
    expect((await tuer.schadensberichtLaden(id))?.werte).toMatchObject(stand);
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
}

/**
 * Lets one run of `a` fail while it sends. With `true` the service handles the request and only
 * the answer is lost; with `false` the request never gets there. Other requests pass, and
 * afterwards the connection works again.
 */
async function ohneAntwort(kommtAn: boolean): Promise<void> {
  dienst.stoerung = async (pfad, tun) => {
    if (!pfad.includes('/senden')) return tun();
    if (kommtAn) await tun();
    return {};
  };
  expect(await a.abgleichAusfuehren()).toMatchObject({ ok: false });
  dienst.stoerung = (_, tun) => tun();
}

/**
 * The order matters: `a` sends first, `b` merges that with its own and sends, and the second runs
 * bring the result back to `a` and let both settle. Where both have changed the same thing, `a` is
 * therefore the first at the service.
 */
async function beide(): Promise<void> {
  for (const tuer of [a, b, a, b]) gelungen(await tuer.abgleichAusfuehren());
}
