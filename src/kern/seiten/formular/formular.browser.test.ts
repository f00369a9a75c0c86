/*
 * Runs whole forms in a real browser, from drawing and typing to saving, refusal and the way back.
 * `formular` builds a page around the mock `speichern`, whose answer decides whether the form
 * stays or leads on; `gespeichert` reads what it was given last. The tests share one root element,
 * and `beforeEach` renews the data, the address and the mock. Saving is asynchronous, so a test
 * polls for a visible sign, often the end of `ariaBusy`, before it goes on.
 */
import '../../../stil.css';
import axe from 'axe-core';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Daten } from '../../daten/daten.ts';
import '../../daten/einstellungen.ts';
import { MemorySpeicher } from '../../daten/speicher/index.ts';
import { GERAET_VOLL, type Meldungen } from '../../regeln/ergebnis.ts';
import type { Feld } from '../../regeln/feld.ts';
import { gruppiere } from '../../regeln/listen.ts';
import { pruefeWerte } from '../../regeln/pruefung.ts';
import type { Rohwerte } from '../../regeln/werte.ts';
import { zeige } from '../ablauf/zyklus.ts';
import { aktionsknopf } from '../aktionsknopf.ts';
import { h } from '../h.ts';
import { krumen } from '../rahmen.ts';
import { weg, wegeSetzen } from '../wegweiser.ts';
import { datenSetzen, wurzelSetzen } from '../zustand.ts';
import { einfachFormular, type Formularangaben } from './index.ts';

type Antwort = { ok: boolean; fehler?: Meldungen };

const wurzel = h('div', { id: 'app' });
const speichern = vi.fn<(werte: Rohwerte) => Promise<Antwort>>();

/**
 * Throws instead of returning null, so that a failing test names the selector that found nothing.
 */
const finde = <E extends HTMLElement = HTMLInputElement>(selektor: string): E => {
  const element = wurzel.querySelector<E>(selektor);
  if (!element) throw new Error(`nothing matches ${selektor}`);
  return element;
};
const knopf = () => finde<HTMLButtonElement>('button[type=submit]');
const gespeichert = () => speichern.mock.lastCall?.[0];

/**
 * `mehr` is spread last and can replace each default, even `gruppen`; the list in `felder` then
 * has no effect.
 */
function formular(felder: readonly Feld[], mehr: Partial<Formularangaben<Antwort>> = {}): void {
  einfachFormular<Antwort>({
    titel: 'Ort ändern',
    krumen: krumen([['Orte', '#/orte'], ['Ort ändern']]),
    zurueck: '#/orte',
    werte: {},
    gruppen: () => [{ titel: 'Ort', hinweis: 'Alles ist freiwillig.', felder }],
    speichern,
    meldung: () => 'Gespeichert.',
    danach: () => '#/danach',
    ...mehr,
  });
}

// The default answer is a refusal without messages: the form stays open after a save and can be
// looked at or saved again.
beforeEach(() => {
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
  datenSetzen(new Daten(new MemorySpeicher()));
  location.hash = '#/formular';
  speichern.mockReset().mockResolvedValue({ ok: false });
});

/**
 * The keys turn up again in the selectors, as in `#f-name` for 'name'. The vehicle field has no
 * options on purpose of drawing its empty text, and `maxFn` leaves room for one more stop than
 * there are options.
 */
const ALLE: Feld[] = [
  { key: 'name', label: 'Name', typ: 'text', hilfe: 'Wie der Ort heißt' },
  { key: 'tiefe', label: 'Tiefe', typ: 'zahl', einheit: 'm' },
  { key: 'plaetze', label: 'Plätze', typ: 'ganzzahl' },
  { key: 'seit', label: 'Offen seit', typ: 'datum' },
  { key: 'ab', label: 'Ab', typ: 'zeit' },
  { key: 'notiz', label: 'Notiz', typ: 'mehrzeilig' },
  { key: 'art', label: 'Art', typ: 'auswahl', optionen: ['Hafen', 'Bucht'] },
  { key: 'sicht', label: 'Zeigen?', typ: 'auswahl', darstellung: 'wahl', optionen: ['ja', 'nein'] },
  { key: 'strom', label: 'Strom', typ: 'mehrfach', optionen: ['230 V', '400 V'] },
  { key: 'fahrzeuge', label: 'Für', typ: 'fahrzeuge', optionen: [] },
  {
    key: 'gilt',
    label: 'Gilt für',
    typ: 'baum',
    optionen: [{ wert: 'b', label: 'Boot', tiefe: 1 }],
  },
  { key: 'plan', label: 'Plan', typ: 'datei' },
  { key: 'bild', label: 'Bild', typ: 'datei', kamera: true },
  { key: 'stopps', label: 'Stopps', typ: 'reihenfolge', optionen: ['Kiel'], maxFn: () => 2 },
  { key: 'angaben', label: 'Angaben', typ: 'zeilen' },
  { key: 'kosten', label: 'Kosten', typ: 'kostenzeilen', optionen: [{ wert: 'k', label: 'Kai' }] },
  { key: 'fotos', label: 'Fotos', typ: 'fotos' },
];

// Values arrive unconverted: the number 2.5 comes back as the text '2,5', and the spaces around
// the name stay. `unsichtbar` belongs to no field and must still be passed through. `toEqual`
// ignores properties that are undefined, so an empty file field need not be listed.
test('saving hands over every value as the user left it', async () => {
  const werte = {
    tiefe: 2.5,
    art: 'Bucht',
    sicht: 'nein',
    strom: ['230 V', '400 V'],
    gilt: ['b'],
    stopps: ['Kiel'],
    angaben: [{ key: 'z1', label: 'Kanal', typ: 'zahl', papier: 'oben' }],
    kosten: [{ kostenart: 'k', neueKostenart: '', betrag: '12,5' }],
    fotos: [new File(['1'], 'steg.jpg')],
    unsichtbar: 'bleibt',
  };
  formular(ALLE, { werte });
  await userEvent.type(finde('#f-name'), ' Kiel ');
  // Both boxes start ticked, so these two clicks clear them and the expected list is empty.
  await userEvent.click(finde('[value="230 V"]'));
  await userEvent.click(finde('[value="400 V"]'));
  await userEvent.upload(finde('#f-plan'), new File(['1'], 'plan.pdf'));
  await userEvent.click(knopf());
  expect(gespeichert()).toEqual({
    ...werte,
    name: ' Kiel ',
    tiefe: '2,5',
    plaetze: '',
    seit: '',
    ab: '',
    notiz: '',
    strom: [],
    plan: expect.objectContaining({ name: 'plan.pdf' }),
  });

  // The refusal drew the form anew: the new file input is empty, the file is still chosen.
  await expect.poll(() => wurzel.textContent).toContain('Gewählt: plan.pdf (1 Byte)');
  // The input can no longer supply the file here, so this save shows that the form itself has kept
  // it.
  await userEvent.click(knopf());
  expect(gespeichert()).toHaveProperty('plan.name', 'plan.pdf');
});

test('a date that was begun and not finished is refused, not dropped', async () => {
  formular(ALLE);
  // This fills one part of the date. The browser reports '' for the value until the date is whole,
  // so the value alone cannot tell begun from empty.
  await userEvent.type(finde('#f-seit'), '11');
  expect(finde('#f-seit').value).toBe('');
  knopf().click();
  // The first save must carry a sign of the unfinished date, which the check then refuses. The
  // second save comes after the redraw, with a new and empty input, and hands over a plain ''.
  expect(pruefeWerte(ALLE, gespeichert(), 2026).fehler).toHaveProperty('seit');
  await expect.poll(() => knopf().ariaBusy).toBeNull();
  knopf().click();
  expect(gespeichert()).toHaveProperty('seit', '');
});

test('a second tap while a save is pending writes nothing twice', async () => {
  let antworten = (_: Antwort) => {};
  // The promise stays pending until the test calls `antworten`, which leaves time for the further
  // attempts: two clicks and a submit without the button must make one call.
  speichern.mockImplementation(
    () =>
      new Promise((fertig) => {
        antworten = fertig;
      }),
  );
  formular(ALLE);
  knopf().click();
  knopf().click();
  finde<HTMLFormElement>('form').requestSubmit();
  expect(speichern).toHaveBeenCalledTimes(1);
  expect(knopf().ariaBusy).toBe('true');

  // Typed while the save is pending, so it is not among the values handed over. The refusal must
  // read the inputs again before it draws, or this text would be lost.
  finde('#f-name').value = 'inzwischen getippt';
  antworten({ ok: false, fehler: { name: 'Zu kurz.' } });
  await expect.poll(() => knopf().ariaBusy).toBeNull();
  expect(finde('#f-name').value).toBe('inzwischen getippt');

  knopf().click();
  expect(speichern).toHaveBeenCalledTimes(2);
  antworten({ ok: true });
  await expect.poll(() => location.hash).toBe('#/danach');
  // The next page is still being built; a tap in the meantime must not write again.
  knopf().click();
  expect(speichern).toHaveBeenCalledTimes(2);
});

// The counted sentence gives way to a general message where there is one. In the third row the box
// says 'Zu spät.' while 'Fehlt.' still stands at its field.
test.each<[string, Meldungen, string | null]>([
  ['one message', { name: 'Fehlt.' }, 'Bitte eine Angabe prüfen.'],
  ['two messages', { name: 'Fehlt.', tiefe: 'Zu tief.' }, 'Bitte 2 Angaben prüfen.'],
  ['a general message', { allgemein: 'Zu spät.', name: 'Fehlt.' }, 'Zu spät.'],
  ['no message', {}, null],
])('a refusal with %s is summed up above the fields', async (_, fehler, summe) => {
  speichern.mockResolvedValue({ ok: false, fehler });
  formular(ALLE);
  knopf().click();
  await expect.poll(() => knopf().ariaBusy).toBeNull();
  const kasten = wurzel.querySelector('.fehlerkasten');
  expect(kasten?.textContent ?? null).toBe(summe);
  if (kasten) expect(document.activeElement).toBe(kasten);
  // `allgemein` has no field and is left out of the count. Hidden paragraphs are left out too,
  // because the field for an order keeps an empty one on the page.
  expect(wurzel.querySelectorAll('.feld > .fehler:not([hidden])')).toHaveLength(
    Object.keys(fehler).filter((key) => key !== 'allgemein').length,
  );
});

test('a change draws fields that depend on it, clears the messages and does not disturb typing', async () => {
  // The flag is set by more than two characters in `tiefe`: '15' leaves the fields as they are,
  // '125' adds the anchor and takes 'Bach' from the choices.
  const felder = (tief: boolean): Feld[] => [
    { key: 'tiefe', label: 'Tiefe', typ: 'zahl' },
    { key: 'art', label: 'Art', typ: 'auswahl', optionen: tief ? ['See'] : ['See', 'Bach'] },
    ...(tief ? [{ key: 'anker', label: 'Anker', typ: 'text' } as const] : []),
  ];
  speichern.mockResolvedValue({ ok: false, fehler: { art: 'Fehlt.', tiefe: 'Fehlt.' } });
  formular([], {
    werte: { art: 'Bach' },
    gruppen: ({ werte }) => [{ felder: felder(String(werte['tiefe'] ?? '').length > 2) }],
    neuzeichnenBei: ['tiefe'],
  });
  knopf().click();
  await expect.poll(() => wurzel.querySelectorAll('.fehler')).toHaveLength(2);

  // The node is held from before the typing. That it still has the focus at the end proves that
  // the redraw left it in place and did not put an equal one there.
  const tiefe = finde('#f-tiefe');
  await userEvent.type(tiefe, '15');
  // The caret goes between the 1 and the 5, so the next key makes '125' and leaves the caret at 2.
  // A redraw that set the value anew could move it to the end.
  tiefe.setSelectionRange(1, 1);
  await userEvent.keyboard('2');
  expect(tiefe.value).toBe('125');
  expect(document.activeElement).toBe(tiefe);
  expect(tiefe.selectionStart).toBe(2);
  expect(tiefe.ariaInvalid).toBeNull();
  expect(wurzel.querySelectorAll('.fehler, .hat-fehler, .fehlerkasten')).toHaveLength(0);
  expect(wurzel.querySelectorAll('#f-anker, #f-tiefe, #f-art')).toHaveLength(3);
  // The brook is no longer offered; it must not be saved unseen.
  expect(finde('#f-art').value).toBe('');
});

test('a changed tick keeps the focus, or passes it on where the caller says so', async () => {
  const optionen = ['a', 'b', 'c'];
  formular([{ key: 'gilt', label: 'Gilt', typ: 'baum', optionen }], {
    neuzeichnenBei: ['gilt'],
    // Ticking 'c' selects all three and names 'a' as the place for the focus; without `fokusWert`
    // the focus belongs to the box that was changed.
    nachAenderung: (_, zustand) => {
      if ((zustand.werte['gilt'] as string[]).includes('c')) {
        zustand.werte['gilt'] = optionen;
        zustand.fokusWert = 'a';
      }
    },
  });
  // A click from a script does not move the focus by itself, so the focus expected below comes
  // from the form's own handling.
  finde('[value=a]').click();
  finde('[value=b]').click();
  expect(document.activeElement).toBe(finde('[value=b]'));
  finde('[value=c]').click();
  expect(document.activeElement).toBe(finde('[value=a]'));
  expect(wurzel.querySelectorAll(':checked')).toHaveLength(3);
});

// The values are set without an input event, so they survive only if the form reads its inputs
// before it adds or removes a row. Of the rows '1' and '7' the first is removed, and '7' remains.
test('rows are added and removed without losing what is typed, and never in the list of the caller', async () => {
  const werte = { kosten: [{ betrag: '1' }] };
  formular(ALLE, { werte });
  finde('#f-name').value = 'Kiel';
  finde('.kostenzeilen ~ .hinzu').click();
  expect(document.activeElement).toBe(finde('.zeile-edit:last-child .kz-art'));
  finde('.zeile-edit:last-child .kz-betrag').value = '7';
  finde('.zeile-edit:first-child .knopf').click();
  knopf().click();
  expect(gespeichert()).toMatchObject({ name: 'Kiel', kosten: [{ betrag: '7' }] });
  // The form works on a deep copy; a shallow one would share this array of rows with the caller.
  expect(werte.kosten).toEqual([{ betrag: '1' }]);
});

// The address is the same before and after, so the browser fires no `hashchange` and the page must
// be built again without it. The free button shows that it is a new one.
test('a save that leads to the page already open builds it again with its message', async () => {
  speichern.mockResolvedValue({ ok: true });
  const bauen = () => formular(ALLE, { danach: () => '#/formular' });
  wegeSetzen([weg('formular', bauen)]);
  bauen();
  knopf().click();
  await expect.poll(() => wurzel.querySelector('.meldung')?.textContent).toBe('Gespeichert.');
  expect(knopf().ariaBusy).toBeNull();
});

test('whoever comes back to a half-filled form finds it as he left it, over what is new by then', async () => {
  // Both variables are read each time the route builds its page, so a later assignment acts like a
  // record or a list that was changed in the meantime.
  let werte: Rohwerte = { name: 'Kiel', notiz: 'flach' };
  let optionen = ['Hafen'];
  const felder = () => ALLE.map((feld) => (feld.key === 'art' ? { ...feld, optionen } : feld));
  wegeSetzen([
    weg('formular', () => formular(felder(), { werte })),
    weg('handbuch', () => wurzel.replaceChildren('Handbuch')),
  ]);
  // A step in the history takes effect later, not within the call. The page is therefore drawn
  // only after the address has changed, or `zeige` would build the one being left.
  const gehen = async (schritt: () => void) => {
    const vorher = location.hash;
    schritt();
    await expect.poll(() => location.hash).not.toBe(vorher);
    await zeige();
  };
  const lesenGehen = () => gehen(() => (location.hash = '#/handbuch'));
  const zurueck = () => gehen(() => history.back());
  // Going out and in again gives the form an entry of its own in the history, to which `zurueck`
  // can return from the manual.
  await lesenGehen();
  await gehen(() => (location.hash = '#/formular'));
  await userEvent.fill(finde('#f-name'), 'Laboe');
  await userEvent.upload(finde('#sb-form-foto-datei'), new File(['1'], 'steg.jpg'));
  await lesenGehen();
  // The note was not touched by the user, so the newer 'tief' must win; the name was, so 'Laboe'
  // stays above the stored 'Kiel'.
  werte = { name: 'Kiel', notiz: 'tief' };
  optionen = ['Hafen', 'Bucht'];
  await zurueck();
  expect([finde('#f-name').value, finde('#f-notiz').value]).toEqual(['Laboe', 'tief']);
  expect(wurzel.textContent).toContain('steg.jpg');
  await userEvent.selectOptions(finde('#f-art'), 'Bucht');
  // A second time out and back, and a save that is refused after the page was left.
  speichern.mockImplementationOnce(async () => {
    await lesenGehen();
    return { ok: false, fehler: { name: 'Gibt es schon.' } };
  });
  knopf().click();
  await expect.poll(() => document.body.textContent).toContain('Nicht gespeichert.');
  await zurueck();
  // What was saved is not offered once more, nor what another step in the history holds.
  speichern.mockImplementationOnce(async () => {
    await lesenGehen();
    return { ok: true };
  });
  knopf().click();
  await expect.poll(() => document.body.textContent).toContain('Gespeichert.');
  expect(gespeichert()).toMatchObject({
    name: 'Laboe',
    notiz: 'tief',
    art: 'Bucht',
    fotos: [{ name: 'steg.jpg' }],
  });
  // The saved draft is gone, so the form starts from the record, which this test never changed:
  // 'Kiel'.
  await zurueck();
  expect(finde('#f-name').value).toBe('Kiel');
  await userEvent.fill(finde('#f-name'), 'Laboe');
  // Setting the address makes a new entry in the history. The draft belongs to the entry before it
  // and must not show up here.
  await lesenGehen();
  await gehen(() => (location.hash = '#/formular'));
  expect(finde('#f-name').value).toBe('Kiel');
});

// Emptying the root takes the form off the page before the answer comes. `toBe` compares the whole
// text of the body, so the short message must be all that is left.
test('a refusal that comes after the page was left is still told', async () => {
  speichern.mockImplementation(async () => {
    wurzel.replaceChildren();
    return { ok: false, fehler: { datei: 'Kein Platz.' } };
  });
  formular([]);
  knopf().click();
  await expect.poll(() => document.body.textContent).toBe('Nicht gespeichert. Kein Platz.');
});

// A rejected promise is not a refusal: the error page takes the place of the form. Drawing the
// same address again must then bring back the draft.
test('a failing save ends on the error page, from which the way back finds what was typed', async () => {
  speichern.mockRejectedValue(new Error('Die Platte klemmt.'));
  wegeSetzen([weg('formular', () => formular(ALLE))]);
  await zeige();
  await userEvent.fill(finde('#f-name'), 'Kiel');
  knopf().click();
  await expect.poll(() => wurzel.textContent).toContain('Die Platte klemmt.');
  await zeige();
  expect(finde('#f-name').value).toBe('Kiel');
});

// A `QuotaExceededError` is handled as a refusal within the form, unlike other errors. The second
// round shows that the button is free again and that the message gets the focus once more.
test('a full device costs none of what was typed', async () => {
  speichern.mockRejectedValue(new DOMException('Voll.', 'QuotaExceededError'));
  formular(ALLE);
  finde('#f-name').value = 'Kiel';
  for (const _ of [1, 2]) {
    knopf().click();
    await expect.poll(() => document.activeElement?.textContent).toBe(GERAET_VOLL);
    expect(finde('#f-name').value).toBe('Kiel');
    await expect.poll(() => knopf().ariaBusy).toBeNull();
  }
});

// Outside a form there is no box for messages, so the same text appears in the short message.
test('a button that finds no room leaves the page as it is, and can be tapped again', async () => {
  const schreiben = vi.fn().mockRejectedValue(new DOMException('Voll.', 'QuotaExceededError'));
  const taste = aktionsknopf('Ausblenden', 'knopf', schreiben);
  wurzel.replaceChildren(taste);
  for (const mal of [1, 2]) {
    taste.click();
    await expect.poll(() => taste.ariaBusy).toBeNull();
    expect(schreiben).toHaveBeenCalledTimes(mal);
  }
  expect(wurzel.contains(taste)).toBe(true);
  expect(document.getElementById('kurzmeldung')?.textContent).toBe(GERAET_VOLL);
});

test('every kind of field is accessible, with and without a message', async () => {
  speichern.mockResolvedValue({
    ok: false,
    fehler: Object.fromEntries(ALLE.map(({ key }) => [key, 'Bitte prüfen.'])),
  });
  // The empty rows and the file make the repeating fields draw their inner controls, which would
  // otherwise escape the check.
  formular(ALLE, {
    werte: { stopps: ['Kiel'], angaben: [{}], kosten: [{}], fotos: [new File([], 'f')] },
  });
  // Each finding is turned into its rule and the HTML of the element, so a failed comparison shows
  // where to look.
  const verstoesse = async () =>
    (await axe.run(wurzel)).violations.flatMap(({ id, nodes }) =>
      nodes.map((n) => `${id}: ${n.html}`),
    );
  expect(await verstoesse()).toEqual([]);
  knopf().click();
  await expect.poll(() => wurzel.querySelector('.fehlerkasten')).not.toBeNull();
  expect(await verstoesse()).toEqual([]);
  // Every control that is tapped must be at least 44 pixels high. This is measured with the
  // messages in place; the element's HTML is the text of a failure.
  for (const ziel of wurzel.querySelectorAll(
    '.formular :is(button, label:has(input), select, .eingabe > *:not(span))',
  )) {
    expect(ziel.getBoundingClientRect().height, ziel.outerHTML).toBeGreaterThanOrEqual(44);
  }
});

// In the narrow window the two times still share a line, while name and depth stand one above the
// other; the wide one puts both pairs side by side.
test.each([
  { breite: 360, zeilen: ['name', 'tiefe', 'seit ab'] },
  { breite: 820, zeilen: ['name tiefe', 'seit ab'] },
])(
  'at a width of $breite fields that belong together share a line, whatever is said about them',
  async ({ breite, zeilen }) => {
    await page.viewport(breite, 740);
    const felder = ALLE.filter(({ key }) => ['name', 'tiefe', 'seit', 'ab'].includes(key));
    // One field of each pair gets a message, so its input would slip out of line if the text
    // pushed it up or down.
    speichern.mockResolvedValue({ ok: false, fehler: { tiefe: 'Zu tief.', ab: 'Zu früh.' } });
    formular(felder);
    // Inputs with the same top edge count as one line. The keys are joined in the order of the
    // fields, which gives texts such as 'seit ab'.
    const zeilenweise = () =>
      [...gruppiere(felder, ({ key }) => finde(`#f-${key}`).getBoundingClientRect().top)].map(
        ([, nebeneinander]) => nebeneinander.map(({ key }) => key).join(' '),
      );
    expect(zeilenweise()).toEqual(zeilen);
    knopf().click();
    await expect.poll(() => wurzel.querySelector('.fehlerkasten')).not.toBeNull();
    expect(zeilenweise()).toEqual(zeilen);
  },
);
