/*
 * Shows for a kind of vehicle whether it normally has an engine and where that answer comes from,
 * and lets the user set an answer of his own or remove it again. The buttons store through
 * `daten()`, and the block only reads the `MotorDerArt` it is given.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { fakten } from '../../kern/seiten/fakten.ts';
import { h } from '../../kern/seiten/h.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { daten } from '../../kern/seiten/zustand.ts';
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
      antwortknopf(artId, 'ja', motor.hat),
      antwortknopf(artId, 'nein', !motor.hat),
      motor.eigene &&
        meldeknopf('Eigene Einstellung entfernen', 'knopf leise', {
          tun: () => daten().fahrzeugartMotorZuruecksetzen(artId),
          meldung: () => 'Die eigene Einstellung ist entfernt.',
        }),
    ),
  );
}

function herkunft(artId: string, { von, eigene, standard }: MotorDerArt): string {
  // The user's own answer goes before any other origin. Otherwise another kind is named only if
  // the answer stems from it: a default set on the kind itself reads just “Voreinstellung”.
  if (eigene) return 'von dir eingestellt';
  const andere = von && von !== artId ? ` von „${Fahrzeugarten.knoten(von)?.name}“` : '';
  return `${standard ? 'Voreinstellung' : 'übernommen'}${andere}`;
}

/**
 * `gilt` only changes the look. The button for the answer in force can still be tapped, which
 * turns an inherited answer into the user's own.
 */
function antwortknopf(artId: string, antwort: Motorantwort, gilt: boolean): HTMLElement {
  const motor = antwort === 'ja' ? 'einen Motor' : 'keinen Motor';
  return meldeknopf(`Hat ${motor}`, gilt ? 'knopf' : 'knopf leise', {
    tun: () => daten().fahrzeugartMotorSetzen(artId, antwort),
    meldung: () => `${Fahrzeugarten.artSicher(artId).name}: Hat normalerweise ${motor}.`,
  });
}
