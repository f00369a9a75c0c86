import { meldungVon } from '../../../kern/regeln/ergebnis.ts';
import { eingabeMerken } from '../../../kern/seiten/ablauf/eingabe.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { teileVon } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import * as ErfassungMotor from '../../daten/motor/index.ts';
import { mrzLesen, type Seite, seiteLesen } from '../../regeln/erfassung/index.ts';
import { ergebnisAufbauen } from '../ergebnis/aufbau.ts';
import { mrzEinfuegen, punkteNachlesen, vorlagenAnwenden } from '../ergebnis/nachlesen.ts';
import { fotoAufnehmen, type Seiteneintrag, type Sitzung, sitzung } from '../sitzung.ts';
import { kameraStoppen } from './kamera.ts';
import { geraetLesen, type Lesewahl, lesedienstLesen, vorLesenFragen } from './lesedienst.ts';

const AUSWEIS = 'DE_PAUSWG_PERSONALAUSWEIS';
/** What ends a reading by the service without another way being taken. */
const ABSAGEN: Readonly<Partial<Record<ErfassungMotor.Dienstfehler, string>>> = {
  anmeldung: 'Deine Anmeldung ist abgelaufen. Bitte melde dich unter Konto neu an.',
  zustimmung: 'Ohne deine Zustimmung wird kein Foto gesendet.',
};
const ZONE = { x0: 0, y0: 0.45, x1: 1, y1: 1 };

/**
 * Reads a photo into the capture that is under way and shows the result. Who has begun another
 * capture or left for another page meanwhile is not disturbed.
 */
export async function lesenUndZeigen(
  blob: Blob,
  status: HTMLElement,
  aufGeraet = false,
): Promise<void> {
  kameraStoppen();
  const s = sitzung();
  if (!s) return;
  eingabeMerken();
  const gefragt = aufGeraet ? 'geraet' : vorLesenFragen(status);
  const lesung = s.lesungen.then(async () => einlesen(s, blob, status, await gefragt));
  Object.assign(s, { lesungen: lesung, wirdGelesen: true });
  await lesung;
  // The result shows all photos: it waits for one that was taken meanwhile.
  if (s.lesungen !== lesung) return;
  s.wirdGelesen = false;
  if (sitzung() === s && teileVon(location.hash)[0] === 'erfassung')
    await ergebnisZeigen(s, status);
}

/** Never fails: what goes wrong is said in the line of the page. */
async function einlesen(
  s: Sitzung,
  blob: Blob,
  status: HTMLElement,
  wahl: Lesewahl,
): Promise<void> {
  if (sitzung() !== s) return;
  const fortschritt = (text: string) => {
    status.textContent = text;
  };
  if (wahl === 'abbruch') return fortschritt('Abgebrochen. Das Foto wurde nicht gesendet.');
  fortschritt('Wird gelesen. Das dauert einige Sekunden.');
  try {
    const lesen = wahl === 'lesedienst' ? lesedienstLesen : geraetLesen;
    await aufnehmen(s, await lesen(s, blob, fortschritt));
    await ergebnisAufbauen(s);
    s.ungezeigt = true;
  } catch (fehler) {
    const absage = fehler instanceof ErfassungMotor.Lesedienstfehler && ABSAGEN[fehler.art];
    const grund = meldungVon(fehler) || 'unbekannter Fehler';
    s.misslungen =
      absage || `Das Lesen hat nicht geklappt: ${grund} Du kannst es noch einmal versuchen.`;
    fortschritt(s.misslungen);
    // The photo may be one of the camera, which nobody has but this page.
    if (absage) status.append(knopfreihe(aufGeraetLesen(blob, status)) ?? '');
  }
}

function aufGeraetLesen(blob: Blob, status: HTMLElement): HTMLElement {
  return h('button', {
    type: 'button',
    class: 'knopf leise',
    text: 'Stattdessen auf dem Gerät lesen',
    onclick: () => lesenUndZeigen(blob, status, true),
  });
}

/** Adds what was read of a photo to the capture, with all that belongs to it. */
export async function aufnehmen(s: Sitzung, lesung: ErfassungMotor.Lesung): Promise<void> {
  const heute = daten().heute();
  const artId = s.artGewaehlt ? s.artId : null;
  const foto = fotoAufnehmen(s, lesung);
  const eintrag = (seite: Seite): Seiteneintrag => {
    return { seite, ergebnis: seiteLesen(seite, { heute, artId }), foto };
  };
  const haupt = eintrag(lesung.seite);
  const lesungen = [haupt, ...lesung.weitere.map(eintrag)];
  s.seiten.push(...lesungen);
  if (!foto.lesedienst && haupt.ergebnis.artId === AUSWEIS) {
    await punkteNachlesen(lesungen).catch(() => {});
  }
  if (!foto.lesedienst && zoneFehlt(s, haupt)) await zoneNachlesen(haupt, heute).catch(() => {});
  await vorlagenAnwenden(s, haupt);
}

/** A card whose end wasn't read, or a page that nobody recognises and that may be the back of one. */
function zoneFehlt({ seiten, vorgabe }: Sitzung, { ergebnis }: Seiteneintrag): boolean {
  if (ergebnis.artId) return ergebnis.artId === AUSWEIS && !ergebnis.felder['gueltigBis'];
  const fuerPerson = !vorgabe || vorgabe.gehoertZu === 'person';
  return fuerPerson && seiten.every((seite) => !seite.ergebnis.artId);
}

async function zoneNachlesen(haupt: Seiteneintrag, heute: string): Promise<void> {
  const zone = mrzLesen(await ErfassungMotor.mrzLesen(haupt.foto.bild, ZONE), heute);
  if (!zone) return;
  if (!haupt.ergebnis.artId) {
    haupt.ergebnis = {
      ...haupt.ergebnis,
      artId: AUSWEIS,
      treffer: [{ artId: AUSWEIS, punkte: 10 }],
    };
  }
  mrzEinfuegen(haupt.ergebnis, zone);
}

/** What is being typed on the result page counts before it is built anew. */
async function ergebnisZeigen(s: Sitzung, status: HTMLElement): Promise<void> {
  const { ungezeigt, misslungen } = s;
  Object.assign(s, { ungezeigt: false, misslungen: '' });
  if (!ungezeigt) {
    if (misslungen && !status.isConnected) kurzMeldung(misslungen);
    return;
  }
  if (misslungen) melden(misslungen, { gelungen: false });
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  const ziel = '#/erfassung/ergebnis';
  if (location.hash === ziel) await zeigeAnOrt();
  else location.hash = ziel;
}
