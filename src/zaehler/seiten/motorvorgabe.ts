import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { fakten } from '../../kern/seiten/fakten.ts';
import { h } from '../../kern/seiten/h.ts';
import { daten, melden } from '../../kern/seiten/zustand.ts';
import { zeige } from '../../kern/seiten/zyklus.ts';
import type { Motorantwort, MotorDerArt } from '../regeln/motoren/index.ts';

/** On the page of a kind: whether its vehicles have an engine, and the buttons that say otherwise. */
export function motorvorgabeBlock(artId: string, motor: MotorDerArt): HTMLElement {
  const text = `${motor.hat ? 'Ja' : 'Nein'} (${herkunft(artId, motor)})`;
  return h(
    'section',
    { class: 'block' },
    fakten([{ label: 'Normalerweise ein Motor', text }]),
    hilfe(
      'Das ist nur ein Hinweis für das Cockpit: Tippst du „Abfahrt“ oder „Ablegen“, ohne dass ein Motor läuft, speichert die App den Eintrag trotzdem und zeigt oben „Kein Motor läuft“. Es gibt keine Rückfrage und keine Sperre.',
    ),
    knopfreihe(
      aktionsknopf('Hat einen Motor', motor.hat ? 'knopf' : 'knopf leise', () =>
        setzen(artId, 'ja'),
      ),
      aktionsknopf('Hat keinen Motor', motor.hat ? 'knopf leise' : 'knopf', () =>
        setzen(artId, 'nein'),
      ),
      motor.eigene &&
        aktionsknopf('Eigene Einstellung entfernen', 'knopf leise', () => entfernen(artId)),
    ),
  );
}

function herkunft(artId: string, { von, eigene, standard }: MotorDerArt): string {
  if (eigene) return 'von dir eingestellt';
  const andere = von && von !== artId ? ` von „${Fahrzeugarten.knoten(von)?.name}“` : '';
  return `${standard ? 'Voreinstellung' : 'übernommen'}${andere}`;
}

async function setzen(artId: string, antwort: Motorantwort): Promise<void> {
  const { name } = Fahrzeugarten.artSicher(artId);
  const { ok } = await daten().fahrzeugartMotorSetzen(artId, antwort);
  if (ok) melden(`${name}: Hat normalerweise ${antwort === 'ja' ? 'einen' : 'keinen'} Motor.`);
  await zeige();
}

async function entfernen(artId: string): Promise<void> {
  await daten().fahrzeugartMotorZuruecksetzen(artId);
  melden('Die eigene Einstellung ist entfernt.');
  await zeige();
}
