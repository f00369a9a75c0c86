/*
 * Builds the settings page for backups: when the last one was made, links to create or restore
 * one, and a reminder interval. The page first asks the data layer for the backup state, the
 * sign-in and the service, then hands the answers to plain builders that return elements. Only the
 * reminder field writes something back.
 */
import type { Wahl } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { wahlGescheitert } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { einstellungenSeite, WEG_DATEN } from '../../../kern/seiten/einstellungenSeite.ts';
import { auswahlFeld } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { dienstsicherungen } from '../../../konto/seiten/abgleich/sicherung.ts';
import type { SicherungInfo } from '../../regeln/erinnerung.ts';

/** After how many days the main menu reminds of the next backup. */
export const ERINNERUNG_WAHL: readonly Wahl[] = [
  { wert: '0', label: 'Nie erinnern' },
  { wert: '14', label: 'Nach 14 Tagen' },
  { wert: '30', label: 'Nach 30 Tagen' },
  { wert: '90', label: 'Nach 90 Tagen' },
];

export async function seiteEinstellungenSicherung(): Promise<void> {
  // The three questions don't depend on each other, so they run together. If one fails, the page
  // isn't drawn at all.
  const [info, angemeldet, beimDienst] = await Promise.all([
    daten().sicherungInfo(),
    daten().istAngemeldet(),
    daten().abgleichGeht(),
  ]);
  einstellungenSeite('Sicherung', WEG_DATEN, '#/einstellungen/daten', [
    hilfe(
      'Mit der Sicherungsdatei schützt du dich davor, dass bei einem Geräteschaden alles weg ist.',
    ),
    sicherungBlock(info, beimDienst),
    angemeldet &&
      block(
        'Sicherung beim Dienst',
        dienstsicherungen(),
        knopfreihe(verweis('Beim Dienst sichern', '#/konto')),
      ),
  ]);
}

/**
 * A caller that leaves out `beimDienst` gets the sterner warning, the one that says the data would
 * be gone.
 */
export function sicherungBlock(info: SicherungInfo, beimDienst = false): HTMLElement {
  return block(
    'Sicherung',
    letzteSicherung(info, beimDienst),
    knopfreihe(
      verweis('Sicherung erstellen', '#/einstellungen/sichern', 'knopf'),
      verweis('Wiederherstellen', '#/einstellungen/wiederherstellen'),
    ),
    erinnerungsfeld(info.erinnerungTage),
  );
}

/**
 * A known last backup wins over everything else. Without one, an empty device gets a calm
 * sentence, and only a device with data gets the warning in the error style.
 */
function letzteSicherung({ letzte, hatDaten }: SicherungInfo, beimDienst: boolean): HTMLElement {
  if (letzte) return absatz(`Letzte Sicherung: ${Hilfen.zeitpunkt(letzte)} Uhr.`);
  if (!hatDaten) return absatz('Noch nie gesichert. Es gibt auch noch nichts zu sichern.');
  const bleibt = beimDienst ? 'hast du nur noch, was beim Dienst liegt.' : 'sind die Daten weg.';
  const text = `Du hast noch nie gesichert. Geht das Gerät kaputt, ${bleibt}`;
  return h('p', { class: 'fehler', text });
}

/** The choice holds at once; there is no button to save it. */
function erinnerungsfeld(tage: number): HTMLElement {
  const { feld, eingabe } = auswahlFeld('erinnerung', 'Erinnerung', ERINNERUNG_WAHL, tage);
  const status = h('p', { class: 'hilfe', role: 'status' });
  eingabe.setAttribute('aria-label', 'Erinnerung an die Sicherung');
  // The option values are strings, so '14' becomes the number 14 before it is stored. The status
  // line is filled only after storing has succeeded; a failure goes to `wahlGescheitert` instead.
  eingabe.addEventListener('change', () => {
    daten()
      .sicherungEinstellen({ erinnerungTage: Number(eingabe.value) })
      .then(() => {
        status.textContent = 'Gespeichert.';
      }, wahlGescheitert);
  });
  feld.append(status);
  return feld;
}
