import { meldungVon } from '../../../kern/regeln/ergebnis.ts';
import { beschaeftigt } from '../../../kern/seiten/ablauf/beschaeftigt.ts';
import { eingabeMerken } from '../../../kern/seiten/ablauf/eingabe.ts';
import { spaeterMelden } from '../../../kern/seiten/ablauf/spaeterMelden.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { teileVon, weiterZumNaechsten } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import * as ErfassungMotor from '../../daten/motor/index.ts';
import { mrzLesen, type Seite, seiteLesen } from '../../regeln/erfassung/index.ts';
import { ergebnisAufbauen } from '../ergebnis/aufbau.ts';
import { mrzEinfuegen, punkteNachlesen, vorlagenAnwenden } from '../ergebnis/nachlesen.ts';
import { fotoAufnehmen, type Seiteneintrag, type Sitzung, sitzung } from '../sitzung.ts';
import { kameraStoppen } from './kamera.ts';
import { geraetLesen, type Lesewahl, lesedienstLesen, vorLesenFragen } from './lesedienst.ts';
import { sagen } from './lesezeile.ts';

const AUSWEIS = 'DE_PAUSWG_PERSONALAUSWEIS';
const MIT_ZONE = [AUSWEIS, 'DE_PASSG_REISEPASS'];
/** What ends a reading by the service without another way being taken. */
const ABSAGEN: Readonly<Partial<Record<ErfassungMotor.Dienstfehler, string>>> = {
  anmeldung: 'Deine Anmeldung ist abgelaufen. Bitte melde dich unter Konto neu an.',
  zustimmung: 'Ohne deine Zustimmung wird kein Foto gesendet.',
};
const WARTET = 'Das Dokument ist gelesen. Du findest es unter „Dokument erfassen“.';
const ERGEBNIS = '#/erfassung/ergebnis';
const ZONE = { x0: 0, y0: 0.45, x1: 1, y1: 1 };

/**
 * Reads a photo into the capture and shows the result. It goes on when the page is left, and whoever
 * is busy somewhere else then is only told.
 */
export async function lesenUndZeigen(s: Sitzung, foto: Blob, wahl?: Lesewahl): Promise<void> {
  kameraStoppen();
  eingabeMerken();
  const { lesestand } = s;
  lesestand.misslungen = null;
  sagen(s, '');
  const gewaehlt = wahl ?? vorLesenFragen();
  const lesung = lesestand.ende.then(async () => einlesen(s, foto, await gewaehlt));
  Object.assign(lesestand, { ende: lesung, laeuft: true });
  await lesung;
  // The result shows all photos: it waits for one that was taken meanwhile.
  if (lesestand.ende !== lesung) return;
  lesestand.laeuft = false;
  if (sitzung() === s) await ergebnisZeigen(s);
}

/** Never fails: what goes wrong is said in the line of the page. */
async function einlesen(s: Sitzung, foto: Blob, wahl: Lesewahl): Promise<void> {
  if (sitzung() !== s) return;
  const fortschritt = (text: string) => sagen(s, text);
  if (wahl === 'abbruch') return fortschritt('Abgebrochen. Das Foto wurde nicht gesendet.');
  fortschritt('Wird gelesen. Das dauert einige Sekunden.');
  try {
    const lesen = wahl === 'lesedienst' ? lesedienstLesen : geraetLesen;
    await aufnehmen(s, await lesen(s, foto, fortschritt));
    await ergebnisAufbauen(s);
    s.lesestand.ungezeigt = true;
    fortschritt('');
  } catch (fehler) {
    const absage = fehler instanceof ErfassungMotor.Lesedienstfehler && ABSAGEN[fehler.art];
    const grund = meldungVon(fehler) || 'unbekannter Fehler';
    s.lesestand.misslungen = { foto, nurGeraet: Boolean(absage) };
    fortschritt(
      absage || `Das Lesen hat nicht geklappt: ${grund} Du kannst es noch einmal versuchen.`,
    );
  }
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
  s.seiten.push(haupt, ...lesung.weitere.map(eintrag));
  if (!foto.lesedienst) await punkteNachlesen(haupt).catch(() => {});
  if (!foto.lesedienst && zoneFehlt(s, haupt)) await zoneNachlesen(haupt, heute).catch(() => {});
  await vorlagenAnwenden(s, haupt);
}

/** A card whose end wasn't read, or a page that nobody recognises and that may be the back of one. */
function zoneFehlt({ seiten, vorgabe }: Sitzung, { ergebnis }: Seiteneintrag): boolean {
  if (ergebnis.artId) {
    return (
      MIT_ZONE.includes(ergebnis.artId) && !ergebnis.felder['gueltigBis']?.some(({ ok }) => ok)
    );
  }
  const fuerPerson = !vorgabe || vorgabe.gehoertZu === 'person';
  return fuerPerson && seiten.every((seite) => !seite.ergebnis.artId);
}

async function zoneNachlesen(haupt: Seiteneintrag, heute: string): Promise<void> {
  const zone = mrzLesen(await ErfassungMotor.mrzLesen(haupt.foto.bild, ZONE), heute);
  if (!zone) return;
  if (!haupt.ergebnis.artId) {
    const artId = zone.pass ? 'DE_PASSG_REISEPASS' : AUSWEIS;
    haupt.ergebnis = { ...haupt.ergebnis, artId, treffer: [{ artId, punkte: 10 }] };
  }
  mrzEinfuegen(haupt.ergebnis, zone);
}

/** Where the user is somewhere else and busy, the result waits under its tile. */
async function ergebnisZeigen({ lesestand }: Sitzung): Promise<void> {
  const { ungezeigt, misslungen, text } = lesestand;
  lesestand.ungezeigt = false;
  const [erste, seite] = teileVon(location.hash);
  const hier = erste === 'erfassung';
  if (!ungezeigt) {
    if (misslungen && (!hier || seite === 'ergebnis')) kurzMeldung(text);
    return;
  }
  if (!hier && beschaeftigt()) return spaeterMelden(WARTET);
  if (misslungen) melden(text, { gelungen: false });
  // What is being typed on the result page counts before it is built anew.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  if (seite === 'ergebnis') await zeigeAnOrt();
  else if (seite === 'weiter') history.back();
  // The result takes the place of the page with the camera, so Back leads out of the capture.
  else if (hier) weiterZumNaechsten(ERGEBNIS);
  else location.hash = ERGEBNIS;
}
