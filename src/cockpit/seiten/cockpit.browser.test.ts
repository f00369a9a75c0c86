/*
 * Drives the whole cockpit in a browser, from the tap on a button to the line in the logbook and
 * back to the message on the screen. `imCockpit` opens a trip of 15 June 2026 at noon with clock
 * and timers faked; `warten` moves them, while `bis` and `bilder` wait in real frames and leave
 * the clock alone. What another window or device does is played by calling `t.tuer` directly,
 * since the page does not know of it until it loads again. Writes and loads are held back or made
 * to fail by spies on `t.tuer` and its storage.
 */
import '../../stil.css';
import { describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { anBord } from '../../anwendung/beispiele/reise.ts';
import {
  dateienWaehlen,
  finde,
  folge,
  knopf,
  oeffnen,
  setze,
  texte,
  weiterMit,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { GERAET_VOLL } from '../../kern/regeln/ergebnis.ts';
import { autoSeiteErneuern, zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { reiterWahl } from '../../kern/seiten/reiter.ts';
import * as Baukasten from '../../logbuch/regeln/baukasten/index.ts';
import { bis, imCockpit, tippen, warten } from './beispiele/cockpit.ts';
import { aufzeichnungSichern } from './gps/aufzeichnung.ts';
import { cockpitNeuZeichnen } from './neuZeichnen.ts';

/**
 * A complete kind built from the template for refuelling. It is saved further down under another
 * name, to show that the name does not decide.
 */
const TANKEN = Baukasten.zusammenstellung({ ...Baukasten.vorlage('tanken') });

/**
 * Gives a function for `vorher`, so the engines exist before the cockpit is built and get their
 * switches at once.
 */
const motoren =
  (...namen: string[]) =>
  async (tuer: Daten, { fahrzeugId }: { fahrzeugId: string }) => {
    // One after the other, because the tests pick the switches by their position and expect the
    // order of the names.
    for (const name of namen) {
      await idVon(
        tuer.komponenteAnlegen(fahrzeugId, null, 'motor', { bezeichnung: name, kurzname: name }),
      );
    }
  };

/** Lays new kinds of these names and values on the quick buttons of cars. */
const aufKnoepfen = (arten: Record<string, object>) => async (tuer: Daten) => {
  await tuer.ereignisartenSichern(
    Object.entries(arten).map(([bezeichnung, werte]) => ({ bezeichnung, ...werte })),
  );
  // Buttons are chosen by key, not by name, and the offer can list the new kinds only once they
  // are saved.
  const { angebot } = await tuer.schnellknoepfeFuerFahrzeugart('auto');
  const keys = angebot.ereignisse.filter(({ name }) => name in arten).map(({ key }) => key);
  await tuer.schnellknoepfeSetzen('auto', keys);
  await tuer.geraetKnoepfeSetzen(15);
};

/**
 * Frames are not among the faked timers, so this lets the browser draw and promises settle while
 * the clock stands still.
 */
const bilder = async (anzahl: number) => {
  for (let i = 0; i < anzahl; i++) await new Promise(requestAnimationFrame);
};

/**
 * The pager leaves one page free and makes the others inert, so the free one is the page that
 * takes taps.
 */
const offeneSeite = () => finde('.cockpit-seite:not([inert])').ariaLabel;

describe('one tap', () => {
  test('is one entry, however often it is repeated while it is written', async () => {
    const t = await imCockpit('auto', { vorher: aufKnoepfen({ Pause: {} }) });
    t.stehen();
    // `tippen` clicks before it first waits, so the two clicks below meet an action that is
    // already at work. They are dropped, and as they hit the same button they are not remembered
    // for later either.
    const getippt = tippen('Pause');
    for (const text of ['Pause', 'Pause']) knopf(text).click();
    expect(await getippt).toBe('Pause gespeichert, 12:00 Uhr.');
    expect(await t.eintraege()).toMatchObject([{ artName: 'Pause', breite: 50, laenge: 8 }]);
    // Up to the 59th second the message stands, with the 60th it goes.
    await warten(59);
    expect(texte('.meldung')).toHaveLength(1);
    await warten(1);
    expect(texte('.meldung')).toEqual([]);
  });

  // This kind was laid on the button without questions, so the confirmation has to say where
  // quantity and amount can be entered.
  test('on a kind that asks nothing at the pump names the one that does', async () => {
    await imCockpit('auto', { vorher: aufKnoepfen({ Tanken: {} }) });
    expect(await tippen('Tanken')).toBe(
      'Tanken gespeichert, 12:00 Uhr. Nach Menge und Betrag fragt „Ver- und Entsorgung“.',
    );
  });

  test('keeps its confirmation for its minute, also through a build that nobody asked for', async () => {
    const t = await imCockpit('auto');
    await tippen('Abfahrt');
    await warten(30);
    // The rebuild comes at second 30 and must not start the minute again: at 59 the message is
    // still there, at 60 it is gone.
    await cockpitNeuZeichnen(t.id);
    await warten(29);
    expect(texte('.meldung')).toEqual(['Abfahrt gespeichert, 12:00 Uhr.']);
    await warten(1);
    await cockpitNeuZeichnen(t.id);
    expect(texte('.meldung')).toEqual([]);
  });

  test('is confirmed even when a build for other news has taken its message first', async () => {
    const t = await imCockpit('auto');
    const laden = t.tuer.logbuchLaden.bind(t.tuer);
    // Holds the first load of the other build until the entry is written, so that this build is
    // the one to meet the message. It has to be `Once`: `eintraege` reads through the same method
    // and would otherwise wait for itself.
    const geladen = vi.spyOn(t.tuer, 'logbuchLaden').mockImplementationOnce(async (...a) => {
      await bis(async () => (await t.eintraege()).length > 0);
      await new Promise(requestAnimationFrame);
      return laden(...a);
    });
    const neuigkeit = cockpitNeuZeichnen(t.id);
    // The tap must not come before the other build has begun to load, or the two would not
    // overlap.
    await bis(() => geladen.mock.calls.length > 0);
    knopf('Abfahrt').click();
    await neuigkeit;
    const zwischendurch = finde('main');
    // The first page that appears belongs to the other news. The action then builds its own, and
    // that one has to carry the confirmation.
    await bis(() => !zwischendurch.isConnected);
    expect(texte('.meldung')).toEqual(['Abfahrt gespeichert, 12:00 Uhr.']);
  });

  test('is the last entry, and no handover that is planned for later', async () => {
    const t = await imCockpit('motorboot', {
      vorher: async (tuer, { id }) => {
        const { personId } = await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
        // The handover is already in the logbook at noon, but its time lies an hour ahead. It may
        // not count as the last entry until 13:00.
        const um13 = { abDatum: '2026-06-15', abZeit: '13:00' };
        gelungen(await tuer.verantwortungWechseln(id, personId, um13));
      },
    });
    await tippen('Ablegen');
    expect(texte('.zuletzt')).toEqual(['Zuletzt: 12:00 Uhr – Ablegen']);
    await warten(3600);
    await cockpitNeuZeichnen(t.id);
    expect(texte('.zuletzt').join()).toContain('13:00 Uhr – Wechsel des Verantwortlichen');
  });

  // Casting off swaps the one harbour button for the two that make sense under way. As the boat
  // has an engine and none is running, a hint says so.
  test('moves the harbour buttons on, and misses the engine', async () => {
    await imCockpit('motorboot', { vorher: motoren('BB') });
    expect(texte('[aria-label=Hafen] button')).toEqual(['Ablegen']);
    await tippen('Ablegen');
    expect(texte('[aria-label=Hafen] button')).toEqual(['Anlegen', 'Anker werfen']);
    expect(texte('.status, .cockpit-hinweis')).toEqual([
      'Kein Motor läuft',
      'Status In Fahrt seit 12:00 Uhr (Ablegen)',
    ]);
  });

  test('leads on to the questions of its kind', async () => {
    const t = await imCockpit('auto', { vorher: aufKnoepfen({ Rast: { fragen: ['text'] } }) });
    // No message comes back because the tap ends on another page. The entry is already stored by
    // then, and its id is part of the address.
    expect(await tippen('Rast')).toBeUndefined();
    expect(location.hash).toBe(`${t.adresse}/cockpit/aktion/${(await t.eintraege())[0]?.id}`);
  });

  test('is not possible where the status forbids it, and the button says why', async () => {
    // The kind is valid under way, and the trip has not departed yet. The label therefore names
    // the departure as what unlocks the button.
    const Maut = { giltImStatus: 'in-fahrt', danachStatus: 'in-fahrt' };
    await imCockpit('auto', { vorher: aufKnoepfen({ Maut }) });
    expect(finde('.tastenfeld :disabled').ariaLabel).toBe('Maut: gesperrt, erst Abfahrt');
  });

  test.each(['its day', 'the entry'])('is refused on a device too full for %s', async (was) => {
    const t = await imCockpit('auto');
    // With the day already created, the write that fails is that of the entry. Without it,
    // creating the day fails first.
    if (was === 'the entry') await t.tuer.heutigerTag(t.id);
    // This is the error a browser raises when its storage is full. It must end in a refusal inside
    // the cockpit, because the error page would stop the recording.
    const voll = vi
      .spyOn(t.speicher, 'mehrereSpeichern')
      .mockRejectedValue(new DOMException('', 'QuotaExceededError'));
    expect(await tippen('Abfahrt')).toBe(GERAET_VOLL);
    voll.mockRestore();
    // The same button works again as soon as there is room, so the refusal has left neither a lock
    // nor half an entry behind.
    expect(await tippen('Abfahrt')).toBe('Abfahrt gespeichert, 12:00 Uhr.');
  });

  test('leaves alone the page that the user has gone to meanwhile', async () => {
    const t = await imCockpit('auto');
    const schreiben = t.tuer.ereignisSchnell.bind(t.tuer);
    const freigeben = vi.fn();
    // The write waits for `freigeben`, so the action is still under way when the user opens the
    // form.
    const frei = new Promise((weiter) => freigeben.mockImplementation(weiter));
    vi.spyOn(t.tuer, 'ereignisSchnell').mockImplementation((...a) =>
      frei.then(() => schreiben(...a)),
    );
    knopf('Abfahrt').click();
    await oeffnen(`${t.adresse}/cockpit/notiz`);
    const formular = finde('form');
    freigeben();
    // The cockpit is no longer on the screen, so `beenden` reports in the short message and builds
    // no page. A rebuild would throw away what is being typed into the form.
    await bis(() => !!document.querySelector('#kurzmeldung')?.textContent);
    expect(formular.isConnected).toBe(true);
  });
});

describe('over midnight', () => {
  // Twelve hours and one minute after noon, which is 00:01 of the next day.
  const NACH_MITTERNACHT = 12 * 3600 + 60;

  test('the cockpit turns to the new day', async () => {
    const t = await imCockpit('auto', { reise: { bisDatum: '2026-06-16' } });
    await warten(NACH_MITTERNACHT);
    await bis(() => texte('.cockpit-zeile').includes('Heute Di 16.06.2026'));
    await tippen('Abfahrt');
    expect(await t.eintraege()).toMatchObject([{ zeitpunkt: '2026-06-16T00:01' }]);
  });

  test('a device that slept with the cockpit open shows the new day as soon as it is seen', async () => {
    await imCockpit('auto', { reise: { bisDatum: '2026-06-16' } });
    // The date jumps without any timer running, as on a device that was asleep. The event alone
    // has to bring the new day.
    vi.setSystemTime(Date.parse('2026-06-16T07:00'));
    document.dispatchEvent(new Event('visibilitychange'));
    await bis(() => texte('.cockpit-zeile').includes('Heute Di 16.06.2026'));
    vi.setSystemTime(Date.parse('2026-06-17T07:00'));
    // The second jump comes without an event, so here it is a timer within the next minute that
    // notices the end of the trip.
    await warten(60);
    await bis(() => !!document.querySelector('[aria-label="Die Aktivität war bis 16.06.2026."]'));
  });

  test.each([false, true])(
    'the cockpit of the last day stays, and writes if asked to: %s',
    async (ja) => {
      const t = await imCockpit('auto');
      // The browser's own question is answered by the test: yes writes the entry and takes the end
      // of the trip along, no refuses the entry and leaves the card where it is.
      const gefragt = vi.spyOn(window, 'confirm').mockReturnValue(ja);
      await warten(NACH_MITTERNACHT);
      const karte = '[aria-label="Die Aktivität war bis 15.06.2026."]';
      await bis(() => !!document.querySelector(karte));
      expect(await tippen('Abfahrt')).toContain(
        ja ? 'Abfahrt gespeichert, 00:01 Uhr.' : 'Die Aktivität war bis 15.06.2026.',
      );
      expect(gefragt).toHaveBeenCalledTimes(1);
      expect(await t.eintraege()).toHaveLength(ja ? 1 : 0);
      expect(!!document.querySelector(karte)).toBe(!ja);
      expect(finde('.cockpit')).toBeTruthy();
    },
  );

  test('the last day is closed after midnight without prolonging the trip', async () => {
    const t = await imCockpit('auto');
    // The spy is there to prove that nobody is asked. The closing belongs to the 15th and writes
    // no line of today, so the end of the trip stays as it was.
    const gefragt = vi.spyOn(window, 'confirm');
    await warten(NACH_MITTERNACHT);
    await bis(() => texte('.cockpit-zeile').includes('Heute Di 16.06.2026'));
    await tippen('Tagesabschluss');
    expect(finde('.krumen').textContent).toContain('Mo 15.06.2026');
    expect(gefragt).not.toHaveBeenCalled();
    expect((await t.tuer.aktivitaetLaden(t.id))?.aktuell.werte.bisDatum).toBe('2026-06-15');
  });

  test('what yesterday has left open is answered without prolonging the trip', async () => {
    const t = await imCockpit('motorboot', { vorher: motoren('A') });
    // `ereignisSchnell` names the kind, so both kinds are saved before they are used.
    await t.tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }, { bezeichnung: 'Anlegen' }]);
    await tippen(finde('.motorknopf'));
    await idVon(t.tuer.ereignisSchnell(t.id, 'Ablegen'));
    await warten(3600);
    await idVon(t.tuer.ereignisSchnell(t.id, 'Anlegen'));
    const gefragt = vi.spyOn(window, 'confirm').mockReturnValue(true);
    // Counted from 13:00, this leads to 01:01 of the 16th. The engine started at noon is still
    // running.
    await warten(NACH_MITTERNACHT);
    await bis(() => texte('.cockpit-zeile').includes('Heute Di 16.06.2026'));
    // The stop is dated to the arrival at 13:00, which lies on the last day, so no question about
    // the end of the trip is due.
    expect(await tippen('Stopp um 13:00 übernehmen')).toContain('A gestoppt um 13:00 Uhr');
    await tippen('Nicht jetzt');
    expect(gefragt).not.toHaveBeenCalled();
    expect((await t.tuer.aktivitaetLaden(t.id))?.aktuell.werte.bisDatum).toBe('2026-06-15');
    // Starting the engine now writes a line of today. This is the one tap here that has to ask.
    await tippen(finde('.motorknopf'));
    expect(gefragt).toHaveBeenCalledTimes(1);
  });

  test('whoever has not arrived finds it days later, with the alarm and a way to say that he has', async () => {
    const t = await imCockpit('segelboot-monohull');
    await t.tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }]);
    await idVon(t.tuer.ereignisSchnell(t.id, 'Ablegen'));
    await oeffnen('#/auswahl');
    // More than two days after the end the trip still counts as under way, because a departure has
    // no arrival after it.
    vi.setSystemTime(Date.parse('2026-06-18T02:10'));
    await oeffnen(t.adresse);
    expect(knopf('Person über Bord')).toBeTruthy();
    await folge('Ankunft nachtragen');
    const feld = (name: string) => finde<HTMLInputElement>(`[name="${name}"]`).value;
    // The form offers the last day of the trip, and leaves time and position empty instead of
    // filling in those of now.
    expect([feld('datum'), feld('zeit'), feld('breite')]).toEqual(['2026-06-15', '', '']);
  });

  test.each([
    [[], true],
    [['Ablegen', 'Anlegen'], false],
  ])('in the night after the last day, with %j, it opens: %s', async (tipps, offen) => {
    const t = await imCockpit('segelboot-monohull');
    // With no taps the trip never departed, and with both it has arrived. The minute between them
    // keeps the two entries in order.
    for (const name of tipps) {
      await t.tuer.ereignisartenSichern([{ bezeichnung: name }]);
      await idVon(t.tuer.ereignisSchnell(t.id, name));
      await warten(60);
    }
    await oeffnen('#/auswahl');
    // Forgets that the cockpit was chosen. Otherwise that choice would decide, and not the state
    // of the trip.
    reiterWahl.delete(t.id);
    vi.setSystemTime(Date.parse('2026-06-16T02:10'));
    await oeffnen(t.adresse);
    expect(texte('button').includes('Person über Bord')).toBe(offen);
  });

  test('the end can be moved before anything is entered', async () => {
    const t = await imCockpit('auto');
    await warten(NACH_MITTERNACHT);
    await bis(() => texte('.fragekarte button').includes('Ende auf heute verschieben'));
    expect(await tippen('Ende auf heute verschieben')).toBe('Die Aktivität endet jetzt heute.');
    expect((await t.tuer.aktivitaetLaden(t.id))?.status).toBe('laeuft');
  });
});

test('a switch is confirmed when its run is safe, and not before', async () => {
  const t = await imCockpit('auto', { vorher: motoren('A') });
  const gezeigt: string[][] = [];
  // Bound before the spy takes its place, so the wrapper can still do the real write.
  const speichern = t.tuer.speicher.mehrereSpeichern.bind(t.tuer.speicher);
  vi.spyOn(t.tuer.speicher, 'mehrereSpeichern').mockImplementation(async (eintraege) => {
    await speichern(eintraege);
    // Other writes are passed over; what counts is a line in the logbook or an object that carries
    // the runs.
    const laufOderZeile = eintraege.some((e) => e.tabelle === 'ereignisse' || 'laeufe' in e.objekt);
    if (laufOderZeile) gezeigt.push(texte('.cockpit .meldung'));
  });
  await tippen(finde('.motorknopf'));
  // After the first of the two writes nothing has been confirmed yet, and by the end of the second
  // the message is there. The user need not wait for both.
  expect(gezeigt).toEqual([[], ['A gestartet, 12:00 Uhr.']]);
  expect(texte('.cockpit .meldung:not([aria-hidden])')).toEqual(['A gestartet, 12:00 Uhr.']);
});

test('two engines are started with two quick taps, and a refusal keeps the second back', async () => {
  const t = await imCockpit('auto', { vorher: motoren('A', 'B') });
  const laufen = async () => (await t.tuer.motorenListe(t.fahrzeugId)).map(({ laeuft }) => laeuft);
  // Both clicks fall into the same moment. The second finds the first at work, is remembered with
  // its text, and is carried out by the next cockpit if that comes within three seconds.
  const beide = () => {
    for (const nr of [1, 2]) finde(`.motorknopf:nth-child(${nr})`).click();
  };
  beide();
  await bis(async () => (await laufen()).every(Boolean));
  // The same words stand there before the new cockpit does, whose buttons are free again.
  await bis(() => texte('.meldung:not([aria-hidden])')[0] === 'B gestartet, 12:00 Uhr.');

  const [erster] = await t.tuer.motorenListe(t.fahrzeugId);
  // A is stopped behind the back of the page, whose switch still offers to stop it. That tap is
  // refused, and the remembered one for B must then lapse.
  await t.tuer.motorStopp(erster?.komponenteId ?? '');
  beide();
  await bis(() => texte('.meldung')[0] !== 'B gestartet, 12:00 Uhr.');
  // Twenty frames give a tap that was wrongly caught up the time to show itself.
  await bilder(20);
  expect(finde('.cockpit .meldung').dataset['art']).toBe('absage');
  expect(await laufen()).toEqual([false, true]);
});

test('a switch that another window has overtaken is refused, and looks it', async () => {
  const t = await imCockpit('auto', { vorher: motoren('A') });
  const [motor] = await t.tuer.motorenListe(t.fahrzeugId);
  // The page still shows the engine as stopped, so its switch asks for a start that has already
  // happened.
  await t.tuer.motorStart(motor?.komponenteId ?? '');
  expect(await tippen(finde('.motorknopf'))).toBe('Dieser Motor läuft schon.');
  expect(finde('.cockpit .meldung').dataset['art']).toBe('absage');
});

test('an arrival asks about the engines and the place, until each is answered', async () => {
  const t = await imCockpit('auto', { vorher: motoren('A', 'B') });
  for (const nr of [1, 2]) await tippen(finde(`.motorknopf:nth-child(${nr})`));
  await tippen('Abfahrt');
  await warten(3600);
  await tippen('Ankunft');
  // Two cards stand side by side. The one for the engines names all that run, and each card goes
  // away by its own answer.
  expect(texte('.fragekarte > p')).toEqual([
    'Fahrzeug am Ziel, Motor stoppen? Ankunft um 13:00 Uhr, es laufen: A, B',
    'Ankunft um 13:00 Uhr. Ort, Ausstattung und Kosten festhalten? Freiwillig.',
  ]);
  expect(await tippen('A stoppen')).toMatch(/^A gestoppt\. Lief 1 h/);
  // Puts the question about B off instead of closing it: a quarter of an hour after the arrival it
  // comes back, now with the time of the arrival as a proposal.
  await tippen('Läuft weiter');
  await tippen('Nicht jetzt');
  expect(texte('.fragekarte')).toEqual([]);

  await warten(15 * 60 + 1);
  await bis(() => texte('.fragekarte').length > 0);
  expect(texte('.fragekarte > p')).toEqual([
    'B läuft noch, Ankunft war um 13:00 Uhr (vor 15 min). Stoppzeit 13:00 Uhr übernehmen?',
  ]);
  // Tapped at 13:15, but the run is ended at 13:00 and so counts one hour from its start at noon.
  expect(await tippen('Stopp um 13:00 übernehmen')).toMatch(
    /^B gestoppt um 13:00 Uhr \(Ankunft\)\. Lief 1 h.*, Stand 1 h\./,
  );
  expect(await t.tuer.motorenListe(t.fahrzeugId)).toMatchObject([
    { laeuft: false },
    { laeuft: false },
  ]);
});

test('the question about the place of yesterday says when that was', async () => {
  const t = await imCockpit('auto', { reise: { bisDatum: '2026-06-16' } });
  await tippen('Abfahrt');
  await warten(60);
  await tippen('Ankunft');
  // Twenty hours after 12:01 it is the next morning, so the time alone would mislead and the
  // question has to give the date too.
  await warten(20 * 3600);
  await oeffnen('#/auswahl');
  await oeffnen(t.adresse);
  expect(texte('.fragekarte > p')[0]).toMatch(/^Ankunft am 15\.06\. um 12:01 Uhr\. Ort, /);
});

test('three engines share one switch', async () => {
  await imCockpit('motorboot', { vorher: motoren('A', 'B', 'C') });
  expect(texte('.schalterleiste > *')).toEqual(['Motoren keiner läuft']);
});

test('„Logbuch“ leaves the cockpit until it is opened again', async () => {
  await imCockpit('auto');
  await tippen('Logbuch');
  // Built once more, to show that leaving holds beyond the page that the tap itself has brought.
  await zeige();
  expect(texte('.cockpit')).toEqual([]);
  await tippen('Cockpit öffnen (Vollbild)');
  expect(texte('.cockpit h1')).toEqual(['Sommertörn Seestern']);
});

test('a swipe chooses the page for keyboard and device', async () => {
  // Pages are counted from 0, so 2 is the third. It is stored before the opening, which has to
  // start there.
  const t = await imCockpit('auto', { vorher: (tuer) => tuer.geraetCockpitSeiteSetzen(2) });
  const seiten = finde('.cockpit-seiten');
  expect([offeneSeite(), seiten.scrollLeft / seiten.clientWidth]).toEqual([
    expect.stringContaining('Seite 3'),
    2,
  ]);
  // Moving the scroll position directly raises the same scroll event as a swipe, without a choice
  // made by a dot.
  seiten.scrollLeft = seiten.clientWidth;
  // The page counts as chosen 80 ms after the last scroll event, by the faked clock. Each round
  // therefore moves it by 100 ms.
  await bis(() => warten(0.1).then(() => offeneSeite() === 'Seite 2 von 3, Knöpfe'));
  // The choice is written to the device 300 ms after it was made, so that swiping through the
  // pages does not write each one.
  await warten(0.3);
  await zeige();
  expect((await t.tuer.geraetAnzeige()).seite).toBe(1);
  expect(finde('.punkte [aria-current]').title).toBe('Knöpfe');
});

test('the rotation goes on through a rebuild, and waits for an open question', async () => {
  const t = await imCockpit('auto');
  await oeffnen(`${t.adresse}/cockpit/ansichten`);
  // Two places are filled and the third is empty, so the cockpit changes between the board of
  // events and the third page every ten seconds.
  const wahl = { an: 'an', takt: '10', platz1: 'ereignisse', platz2: 'mehr', platz3: '' };
  for (const [name, wert] of Object.entries(wahl)) finde(`[name=${name}]`).value = wert;
  expect(await tippen('Speichern')).toBe('Gespeichert. Das Cockpit wechselt alle 10 Sekunden.');
  const aufgelegt = () => !finde('.cockpit-tafeln').hidden;
  expect([aufgelegt(), finde('.cockpit-seiten').inert]).toEqual([true, true]);
  await warten(10);
  // The ten seconds before have turned to the third page. The tap builds the cockpit anew, and the
  // rotation must stay there instead of beginning again with the board.
  await tippen('Abfahrt');
  expect([aufgelegt(), offeneSeite()]).toEqual([false, expect.stringContaining('Seite 3')]);
  await warten(10);
  expect([aufgelegt(), texte('.ereignistafel li')]).toEqual([true, ['12:00 Uhr Abfahrt']]);
  await tippen('Ankunft');
  // The arrival has opened a question, so this time ten seconds change nothing.
  await warten(10);
  expect(aufgelegt()).toBe(true);
});

test('what another device has entered counts at once, and leaves the page that is open', async () => {
  const t = await imCockpit('auto');
  finde('.punkte button:last-child').click();
  t.stehen();
  // Entered past the page, as another device would do. The refresh has to show the new status
  // without turning back to the first page.
  await t.tuer.ereignisSchnell(t.id, 'Abfahrt');
  await autoSeiteErneuern();
  expect(texte('.status')).toEqual([expect.stringContaining('In Fahrt')]);
  expect(offeneSeite()).toContain('Seite 3');
  await t.fahren(4);
  await aufzeichnungSichern();
  // Four fixes at 556 m each are well over one kilometre, so the departure entered elsewhere has
  // also started the recording here.
  expect((await t.tuer.gpsSpurLesen(t.id)).km).toBeGreaterThan(1);
  // An action that is at work brings the news along.
  const [ankunft, getippt] = [knopf('Ankunft'), tippen('Ankunft')];
  await autoSeiteErneuern();
  expect(ankunft.ariaBusy ?? 'true').toBe('true');
  expect(await getippt).toContain('Ankunft gespeichert');
});

test('whoever is still out days after the end goes on recording, whatever other devices enter', async () => {
  const t = await imCockpit('auto');
  const cockpit = finde('.cockpit');
  await warten(48 * 3600);
  // News that has nothing to do with this trip. A rebuild two days after the end could close the
  // cockpit and stop the recording with it, so the page is left standing.
  await t.tuer.personAnlegen({ bezeichnung: 'Bea' });
  await autoSeiteErneuern();
  expect(cockpit.isConnected).toBe(true);
  // A cancelled trip is different: there is nothing left to record for, and the cockpit goes.
  await t.tuer.aktivitaetStornieren(t.id);
  await autoSeiteErneuern();
  expect(cockpit.isConnected).toBe(false);
});

test('news that meets the tap on „Logbuch“, or comes after it, does not bring the cockpit back', async () => {
  const t = await imCockpit('auto');
  // Not awaited, so the tap on the next line meets a build that is still loading.
  const neuigkeit = cockpitNeuZeichnen(t.id);
  knopf('Logbuch').click();
  await neuigkeit;
  expect(wurzel.querySelector('.cockpit')).toBeNull();
  await cockpitNeuZeichnen(t.id);
  expect(wurzel.querySelector('.cockpit')).toBeNull();
});

test('a build for other news leaves the finger its button between touch and release', async () => {
  const t = await imCockpit('auto');
  const [abfahrt, laden] = [knopf('Abfahrt'), t.tuer.logbuchLaden.bind(t.tuer)];
  vi.spyOn(t.tuer, 'logbuchLaden').mockImplementationOnce((...a) => {
    // The finger comes down after the build has begun and before it replaces the page. A new
    // button under it would swallow the tap, because touch and release would hit different
    // elements.
    abfahrt.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    return laden(...a);
  });
  const neuigkeit = cockpitNeuZeichnen(t.id);
  // The build may hold back until the finger is lifted, so waiting for it alone could last for
  // ever. Sixty frames are the limit.
  await Promise.race([neuigkeit, bilder(60)]);
  expect(abfahrt.isConnected).toBe(true);
  expect(await tippen(abfahrt)).toBe('Abfahrt gespeichert, 12:00 Uhr.');
  expect(await t.eintraege()).toHaveLength(1);
});

test('the chosen page takes taps at once, also when the way there falters', async () => {
  await imCockpit('auto');
  const seiten = finde('.cockpit-seiten');
  // Scrolling does nothing from here on, as if the smooth way had come to a halt on the first
  // page.
  const rollen = vi.spyOn(seiten, 'scrollTo').mockImplementation(() => {});
  finde('.punkte button:last-child').click();
  // Touching alone is no swipe: `pointerdown` does not end the way to the chosen page, and scroll
  // events on the way do not choose another one.
  for (const art of ['scroll', 'pointerdown', 'scroll']) seiten.dispatchEvent(new Event(art));
  await warten(0.2);
  expect(offeneSeite()).toContain('Seite 3');
  // After 80 ms of rest the pager finds itself short of its goal and jumps there without
  // animation.
  expect(rollen).toHaveBeenLastCalledWith({ left: 2 * seiten.clientWidth, behavior: 'instant' });
  // `pointercancel` means that the browser has taken the finger over for scrolling. From then on
  // the visible page counts, which is still the first.
  for (const art of ['pointercancel', 'scroll']) seiten.dispatchEvent(new Event(art));
  await warten(0.1);
  expect(offeneSeite()).not.toContain('Seite 3');
});

test('who moves the pages without a finger keeps his page, also after choosing the one that stood', async () => {
  await imCockpit('auto');
  const seiten = finde('.cockpit-seiten');
  // Choosing the page that is already open starts no way. If it did, the next scroll would be
  // taken for a halt and undone.
  finde('.punkte [aria-current]').click();
  seiten.scrollTo({ left: seiten.clientWidth, behavior: 'instant' });
  await bilder(3);
  await warten(0.5);
  expect(offeneSeite()).toContain('Seite 2');
});

test('a swipe frees the page under the finger before it has come to rest', async () => {
  await imCockpit('auto');
  const seiten = finde('.cockpit-seiten');
  // At 0.6 of a width the rounding gives 1, the second page. The clock is not moved, so the page
  // is freed by the scroll event itself and not by the timer that follows it.
  vi.spyOn(seiten, 'scrollLeft', 'get').mockReturnValue(seiten.clientWidth * 0.6);
  seiten.dispatchEvent(new Event('scroll'));
  expect(offeneSeite()).toBe('Seite 2 von 3, Knöpfe');
});

test.each([
  [360, 740],
  [740, 360],
  [820, 1180],
])('at %i × %i no message and no fix moves a button, and all fit', async (breite, hoehe) => {
  await page.viewport(breite, hoehe);
  // Fifteen kinds, "Art 0" to "Art 14", fill the button page as far as the helper above allows.
  const arten = Object.fromEntries(Array.from({ length: 15 }, (_, i) => [`Art ${i}`, {}]));
  const t = await imCockpit('auto', { vorher: aufKnoepfen(arten) });
  // A font that arrives late would change the size of the buttons between two measurements.
  await document.fonts.ready;
  await tippen('Abfahrt');
  finde('.meldung').click();
  const lagen = (was = 'button, a') =>
    [...wurzel.querySelectorAll(was)].map((e) => e.getBoundingClientRect().toJSON());
  const vorher = lagen();
  // The fixes change speed and figures on the screen, and yet each button and link has to keep its
  // place to the pixel.
  await t.fahren(3);
  expect(lagen()).toEqual(vorher);
  const tasten = lagen('.tastenfeld > *');
  await tippen('Art 1');
  expect([texte('.meldung').length, lagen('.tastenfeld > *')]).toEqual([1, tasten]);
  // The document is exactly as high as the window, so nothing has to be scrolled, and the lowest
  // button ends above its edge.
  expect(document.documentElement.scrollHeight).toBe(hoehe);
  expect(Math.max(...tasten.map(({ bottom }) => bottom))).toBeLessThan(hoehe);
  expect(Math.min(...tasten.map(({ height }) => height))).toBeGreaterThanOrEqual(44);
  // Speed and figures change with the fixes and are switched off for screen readers, which would
  // otherwise talk without a pause. The message has no live region around it in the cockpit.
  const region = (was: string) => finde(was).closest('[aria-live]')?.ariaLive ?? 'host';
  expect(['.meldung', '.tempo', '.kennzahlen'].map(region)).toEqual(['host', 'off', 'off']);
});

describe('the entry forms', () => {
  test('a note needs its text, and takes the position unless it happened earlier', async () => {
    const t = await imCockpit('auto');
    t.stehen();
    const notieren = async (zeit: string) => {
      await oeffnen(`${t.adresse}/cockpit/notiz`);
      // Saved once without text first: the form has to refuse that and stay open for the second
      // try.
      knopf('Speichern').click();
      await bis(() => texte('.fehler').includes('Bitte die Notiz eintragen.'));
      finde('[name=text]').value = 'Regen';
      finde('[name=zeit]').value = zeit;
      return tippen('Speichern');
    };
    expect(await notieren('')).toBe('Notiz gespeichert, 12:00 Uhr.');
    expect(await notieren('11:00')).toBe('Notiz gespeichert, 11:00 Uhr.');
    // Sorted by time and not by writing, so the note for 11:00 comes first. It has no position,
    // because the one of now says nothing about an hour ago.
    expect(await t.eintraege()).toMatchObject([
      { nachgetragen: true, breite: null },
      { nachgetragen: false, breite: 50, text: 'Regen' },
    ]);
  });

  test('a note gets the place where it is saved, and its name, or none', async () => {
    const t = await imCockpit('auto', {
      vorher: async (tuer) => {
        // The device knows this place already, so a fix at 50/8 lets the form propose its name.
        await tuer.ortLernenNachSpeichern({
          breite: 50,
          laenge: 8,
          ortName: 'Hafen',
          ortNameQuelle: 'hand',
        });
      },
    });
    t.stehen();
    // `unterwegs` runs between opening and saving. The name is proposed at the opening, the
    // position is taken at the saving, and the two may no longer belong together.
    const notieren = async (unterwegs: () => Promise<void>) => {
      await oeffnen(`${t.adresse}/cockpit/notiz`);
      expect(finde('[name=ortName]').value).toBe('Hafen');
      await unterwegs();
      setze('[name=text]', 'Regen');
      await tippen('Speichern');
      return (await t.eintraege()).at(-1);
    };
    expect(await notieren(() => warten(1))).toMatchObject({ breite: 50, ortName: 'Hafen' });
    // Two fixes further north make 50.01, about a kilometre away, so the proposed name is dropped.
    expect(await notieren(() => t.fahren(2))).toMatchObject({ breite: 50.01, ortName: null });
    t.gps.fix({ breite: 50, laenge: 8 });
    // After ten minutes without a fix the position is too old to be stored. Nothing speaks against
    // the name, so it stays.
    expect(await notieren(() => warten(600))).toMatchObject({ breite: null, ortName: 'Hafen' });
  });

  test.each(['2026-06-15', '2026-06-16'])(
    'half an hour after midnight a time of the evening is that of yesterday, on a trip until %s',
    async (bisDatum) => {
      const t = await imCockpit('auto', { reise: { bisDatum } });
      const gefragt = vi.spyOn(window, 'confirm').mockReturnValue(false);
      // Twelve and a half hours after noon, which is 00:30 on the 16th.
      await warten(12.5 * 3600);
      await oeffnen(`${t.adresse}/cockpit/notiz`);
      finde('[name=text]').value = 'Regen';
      // Half past twelve lies ahead today and is refused, while 23:55 is close enough behind to be
      // taken for yesterday evening.
      finde('[name=zeit]').value = '12:30';
      knopf('Speichern').click();
      await bis(() => texte('.fehler').some((text) => text.startsWith('Diese Uhrzeit kommt erst')));
      finde('[name=zeit]').value = '23:55';
      expect(await tippen('Speichern')).toBe('Notiz für gestern nachgetragen, 23:55 Uhr.');
      expect(await t.eintraege()).toMatchObject([{ datum: '2026-06-15', nachgetragen: true }]);
      // The note falls on the 15th, so it does not touch the end of the trip, whichever of the two
      // dates that is.
      expect(gefragt).not.toHaveBeenCalled();
    },
  );

  test('a photo is stored with its entry', async () => {
    const t = await imCockpit('auto');
    await oeffnen(`${t.adresse}/cockpit/foto`);
    dateienWaehlen('[type=file]', new File(['bild'], 'bucht.png', { type: 'image/png' }));
    expect(await tippen('Speichern')).toBe('Foto gespeichert, 12:00 Uhr.');
    // A photo becomes an ordinary note that has a picture, and needs no kind of its own.
    expect(await t.eintraege()).toMatchObject([{ artName: 'Notiz', hatFoto: true }]);
  });

  test.each([
    ['takes them over', (tuer: Daten) => tuer.ereignisartenVorauswahlUebernehmen()],
    [
      'makes his own',
      (tuer: Daten) => tuer.ereignisartAnlegen({ ...TANKEN, bezeichnung: 'Sprit' }),
    ],
  ])(
    'whoever has no kind for refuelling is led to the suggestions, until he %s',
    async (_, tun) => {
      const t = await imCockpit('auto');
      const weg = () => wurzel.querySelector('a[href="#/ereignisarten"]');
      await oeffnen(`${t.adresse}/cockpit/ereignis`);
      expect(weg()).not.toBeNull();
      await tun(t.tuer);
      // Opened again, because the form reads the kinds when it is built. "Sprit" is recognised by
      // what it asks, not by its name.
      await oeffnen(`${t.adresse}/cockpit/ereignis`);
      expect(weg()).toBeNull();
    },
  );

  test('whoever picks the kind that asks nothing at the pump is told which one does', async () => {
    const t = await imCockpit('auto');
    await t.tuer.ereignisartenVorauswahlUebernehmen();
    const arten = await t.tuer.ereignisartenListe();
    const art = arten.find(({ aktuell }) => aktuell.werte.bezeichnung === 'Tanken');
    const genannt = () => texte('.hilfe').some((text) => text.startsWith('Nach Menge und Betrag'));
    await oeffnen(`${t.adresse}/cockpit/ereignis`);
    expect(genannt()).toBe(false);
    [...wurzel.querySelectorAll('label')].find((l) => l.textContent === 'Tanken')?.click();
    await bis(genannt);
    const { abschnittId } = gelungen(await t.tuer.heutigerTag(t.id));
    // The form for adding an entry to a day later is another page with a list instead of labels,
    // and must give the same hint.
    await oeffnen(`#/tagesabschnitt/${abschnittId}/nachtragen`);
    expect(genannt()).toBe(false);
    setze('[name=artId]', art?.objekt.id ?? '');
    await bis(genannt);
  });

  test('a fault asks for its impact and goes to the workshop', async () => {
    const t = await imCockpit('auto');
    await oeffnen(`${t.adresse}/cockpit/ereignis`);
    [...wurzel.querySelectorAll('label')].find((l) => l.textContent === 'Störung')?.click();
    // "keine" is already ticked when the question appears, so the fault can be saved without an
    // answer.
    await bis(() => !!wurzel.querySelector('[name=auswirkung][value=keine]:checked'));
    expect(await tippen('Speichern')).toBe(
      'Ereignis gespeichert, 12:00 Uhr. Die Störung steht auch in der Werkstatt.',
    );
  });
});

test('a page that lies open for a watch names the time from which the change will count', async () => {
  const t = await imCockpit('motorboot');
  await oeffnen(`${t.adresse}/cockpit/wechsel`);
  await warten(59 * 60);
  // An hour in two parts: above 60 seconds `warten` jumps in one go, while this last minute lets
  // promises run between the timers, so the page can follow.
  await warten(60);
  await bis(() => texte('.hilfe').some((text) => text.includes('gilt ab jetzt (13:00 Uhr)')));
});

test('the keyboard stays on the button that was pressed, or on what takes its place', async () => {
  await imCockpit('motorboot');
  // Reads the first child alone, since a button may hold more than its name.
  const fokus = () => document.activeElement?.firstChild?.textContent;
  const druecken = async (seite: number, name: string) => {
    // The page has to be turned first, because elements on an inert page cannot take the focus.
    finde(`.punkte button:nth-child(${seite})`).click();
    const taste = [...wurzel.querySelectorAll<HTMLElement>(`.cockpit-seite :is(a, button)`)];
    taste.find(({ textContent }) => textContent === name)?.focus();
    await userEvent.keyboard('{Enter}');
  };
  await druecken(3, 'Ablegen');
  // "Ablegen" no longer exists after the entry, so the focus goes to the button that has taken its
  // place.
  await bis(() => fokus() === 'Anlegen');
  // A key that is still down must not press what the entry has brought there.
  const nochUnten = { key: 'Enter', repeat: true, bubbles: true, cancelable: true };
  // `dispatchEvent` gives false when a listener has prevented the default, so the repeated key
  // does not press "Anlegen".
  expect(document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', nochUnten))).toBe(
    false,
  );
  await druecken(2, 'Notiz');
  await bis(() => location.hash.endsWith('notiz'));
  await zeige();
  setze('[name=text]', 'Delfine');
  await weiterMit('Speichern');
  // The way led over a form and back to a new cockpit, which has to remember from which button the
  // user had left.
  await bis(() => fokus() === 'Notiz');
});
