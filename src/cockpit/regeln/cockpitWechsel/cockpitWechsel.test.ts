/*
 * Checks the settings and the rotation of the cockpit views. The rotation runs on fake timers that
 * start at 0, so each expected entry is the second of a change and the view it brought.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import * as CockpitWechsel from './index.ts';

test('a stored document with bad values reads as the defaults', () => {
  // Each field fails in its own way: 'true' is text, 25 lies between two steps, and without
  // 'radar' the list is empty.
  const gelesen = CockpitWechsel.lesen({ an: 'true', takt: 25, ansichten: ['radar'] });
  expect(gelesen).toEqual({ an: false, takt: 30, ansichten: ['info', 'knoepfe', 'mehr'] });
});

test('the form needs a period and a view, and takes each view once', () => {
  expect(CockpitWechsel.ausFormular({ an: 'aus', takt: '' })).toMatchObject({
    fehler: { takt: expect.any(String), platz1: 'Bitte mindestens eine Ansicht wählen.' },
  });
  // The second 'karte' falls away, and the places left out leave no gap before 'info'.
  const werte = { an: 'an', takt: '90', platz1: 'karte', platz2: 'karte', platz5: 'info' };
  expect(CockpitWechsel.ausFormular(werte)).toMatchObject({
    einstellung: { an: true, takt: 90, ansichten: ['karte', 'info'] },
  });
  expect([10, 60, 90, 120].map(CockpitWechsel.taktText).join()).toBe(
    '10 Sekunden,1 Minute,1 Min. 30 Sek.,2 Minuten',
  );
});

test('the views go round, rest after an input, and wait while hidden or asked', () => {
  vi.useFakeTimers({ now: 0 });
  onTestFinished(() => void vi.useRealTimers());
  const lage = { sichtbar: true, pausiert: false };
  const gezeigt: string[] = [];
  const steuerung = CockpitWechsel.steuerung(
    {
      jetzt: Date.now,
      setzeZeitgeber: (aufgabe, ms) => setTimeout(aufgabe, ms),
      loescheZeitgeber: (zeitgeber) => clearTimeout(zeitgeber),
      sichtbar: () => lage.sichtbar,
      pausiert: () => lage.pausiert,
    },
    (ansicht) => gezeigt.push(`${Date.now() / 1000} ${ansicht}`),
  );
  const bis = (sekunde: number) => vi.advanceTimersByTime(sekunde * 1000 - Date.now());

  // 'mehr' is not among the chosen views, so the first one starts.
  expect(steuerung.starten({ an: true, takt: 20, ansichten: ['info', 'karte'] }, 'mehr')).toBe(
    'info',
  );
  bis(45);
  // The timer due at 60 finds 15 of the 60 seconds of rest gone and waits 45 more: hence the
  // change at 105.
  steuerung.eingabe();
  bis(110);
  // From the timer due at 125 on, it looks again every 10 seconds. The look at 305 is the first
  // one neither hidden nor paused.
  lage.sichtbar = false;
  bis(200);
  Object.assign(lage, { sichtbar: true, pausiert: true });
  bis(300);
  lage.pausiert = false;
  bis(310);
  steuerung.anhalten();
  bis(999);
  expect(gezeigt).toEqual(['20 karte', '40 info', '105 karte', '305 info']);
});
