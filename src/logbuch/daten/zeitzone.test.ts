import { afterEach, beforeEach, expect, test } from 'vitest';
import { anBord } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { unterwegs } from './beispiele/logbuch.ts';

const gewohnt = process.env['TZ'];

/** What the clock of the device follows from now on. */
const zone = (name: string | undefined) => {
  process.env['TZ'] = name;
};

beforeEach(() => zone('Europe/Berlin'));
afterEach(() => zone(gewohnt));

async function imBoot(zeitraum: Rohwerte = {}) {
  const t = await unterwegs({ fahrzeugArt: 'motorboot', ...zeitraum });
  await t.tuer.ablaufArten('motorboot', 'wasser');
  const ben = await anBord(t.tuer, t.id, 'Ben', { rolle: 'stellvertreter' });
  const wechseln = (personId: string, zeitHerkunft: string) => {
    const [abDatum, abZeit] = t.tuer.jetztLokal().split('T');
    return t.tuer.verantwortungWechseln(t.id, personId, { abDatum, abZeit, zeitHerkunft });
  };
  return { ...t, ben, wechseln };
}

test('who casts off in Calais and sets the clock back an hour is under way, and can moor', async () => {
  const { ben, wechseln, ...t } = await imBoot();
  const status = () => t.tuer.fahrzeugStatus(t.fahrzeugId);
  t.uhr.stellen('2026-06-15T12:00Z');
  gelungen(await t.tipp('Ablegen'));
  gelungen(await wechseln(ben.personId, 'geraet'));
  zone('Europe/London');
  t.uhr.weiter({ minuten: 10 });
  expect(await status()).toMatchObject({ stand: { durch: 'Ablegen', seit: '2026-06-15T14:00' } });
  gelungen(await wechseln(t.personId, 'hand'));
  t.uhr.weiter({ minuten: 35 });
  gelungen(await t.tipp('Notiz', { zeit: '13:30' }));
  gelungen(await t.tipp('Anlegen'));
  for (const hier of ['Europe/London', 'Europe/Berlin']) {
    zone(hier);
    expect(await status()).toMatchObject({ stand: { durch: 'Anlegen', seit: '2026-06-15T13:45' } });
    const [tag] = await t.tage();
    expect(tag?.ereignisse.map(({ artName, zeit }) => `${zeit} ${artName}`)).toEqual([
      '14:00 Ablegen',
      '14:00 Wechsel des Verantwortlichen',
      '13:10 Wechsel des Verantwortlichen',
      '13:30 Notiz',
      '13:45 Anlegen',
    ]);
    expect((await t.tuer.aktivitaetLaden(t.id))?.verantwortlichJetzt?.name).toBe('Anna');
  }
});

test('in the doubled hour in October the later entry acts later', async () => {
  const { ben, wechseln, ...t } = await imBoot({ vonDatum: '2026-10-24', bisDatum: '2026-10-26' });
  t.uhr.stellen('2026-10-25T00:50Z');
  gelungen(await t.tipp('Ablegen'));
  gelungen(await wechseln(ben.personId, 'geraet'));
  t.uhr.weiter({ minuten: 20 });
  expect(t.tuer.jetztLokal()).toBe('2026-10-25T02:10');
  expect(await t.tuer.fahrzeugStatus(t.fahrzeugId)).toMatchObject({ stand: { durch: 'Ablegen' } });
  gelungen(await t.tipp('Anlegen'));
  expect(await t.tuer.fahrzeugStatus(t.fahrzeugId)).toMatchObject({ stand: { durch: 'Anlegen' } });
  gelungen(await wechseln(t.personId, 'geraet'));
  expect((await t.tuer.aktivitaetLaden(t.id))?.verantwortlichJetzt?.name).toBe('Anna');
});
