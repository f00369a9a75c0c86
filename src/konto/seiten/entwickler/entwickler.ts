/*
 * Builds the settings page for developers from two sets of settings fetched together: those of the
 * account feed the block on the service address, those of the checks feed a block from another
 * module. Storing an address and going back to the fixed one share a single path, which clears old
 * messages, saves, resets the sign-in step and then leads to a page the user can still open. The
 * connection test stays on the page and reports in the lines of the block.
 */
import { rechercheBlock } from '../../../checks/seiten/direktverbindung.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, fehlerzeile, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Verbindung } from '../../daten/konto.ts';
import { STANDARD_DIENST } from '../../regeln/konto.ts';
import { kontoSchrittZuruecksetzen } from '../anmelden.ts';
import { kontoFehlerZeigen } from '../bausteine.ts';
import { entwicklerSeite } from './nurEntwickler.ts';

/**
 * Derived from what `kontoEinstellung` resolves to, so that the block follows that method without
 * a second declaration.
 */
type Ansicht = Awaited<ReturnType<ReturnType<typeof daten>['kontoEinstellung']>>;

export async function seiteEntwickler(): Promise<void> {
  // Neither call needs the other's result. If one of them fails, the page is not built.
  const [konto, checks] = await Promise.all([
    daten().kontoEinstellung(),
    daten().reisecheckEinstellung(),
  ]);
  entwicklerSeite('Entwickler', [
    hilfe(
      `Nur für Tests. Im Alltag brauchst du hier nichts einzustellen: Das Konto läuft über ${STANDARD_DIENST}, die Online-Checks gehen über das Konto.`,
    ),
    dienstBlock(konto),
    rechercheBlock(checks),
  ]);
}

function dienstBlock({ dienstUrl, eigeneAdresse }: Ansicht): HTMLElement {
  const adresse = kontoFeld('ko-dienst', 'Adresse des Konto-Dienstes', 'text', dienstUrl, {
    inputmode: 'url',
    platzhalter: 'https://konto.example.org',
  });
  const fehler = fehlerzeile();
  const status = h('p', { class: 'hilfe', role: 'status' });
  const leeren = () => {
    for (const zeile of [adresse.tel, fehler, status]) zeile.textContent = '';
  };
  // With `neue` null the fixed address is put back. Both texts come from the caller, and the
  // answer decides between them: `abgemeldet` is used when the change has ended the sign-in.
  const setzen = async (neue: string | null, gespeichert: string, abgemeldet: string) => {
    leeren();
    const antwort = await daten().kontoDienstSpeichern(neue);
    // The key has to be the name under which the refusal reports the field, since
    // `kontoFehlerZeigen` looks it up by that.
    if (!antwort.ok) return kontoFehlerZeigen({ dienstUrl: adresse }, antwort);
    kontoSchrittZuruecksetzen();
    // Asked after saving, because the change may have taken the role away with the sign-in. With
    // null and no role left the way leads to '#/konto'; with null and a role, or with a new
    // address, the present page stays.
    const seiteBleibt = neue !== null || (await daten().rolle()) !== null;
    const ziel = seiteBleibt ? location.hash : '#/konto';
    await meldenUndGehen(status, antwort.abgemeldet ? abgemeldet : gespeichert, ziel);
  };
  const pruefen = async () => {
    leeren();
    status.textContent = 'Die Verbindung wird geprüft …';
    const verbindung = await daten().kontoVerbindung();
    // Both lines are written however the test went, so the waiting text does not outlast it.
    status.textContent = verbindung.ok ? bereit(verbindung) : '';
    fehler.textContent = verbindung.fehler;
  };
  return block(
    'Konto-Dienst',
    absatz(
      `Aktuell: ${dienstUrl} ${eigeneAdresse ? '(eigene Adresse)' : '(feste Adresse)'}. Eine andere Adresse meldet dich auf diesem Gerät ab.`,
    ),
    adresse.feld,
    fehler,
    status,
    knopfreihe(
      aktionsknopf('Speichern', 'knopf', () =>
        setzen(
          adresse.eingabe.value,
          'Gespeichert.',
          'Gespeichert. Weil die Adresse eine andere ist, bist du hier abgemeldet.',
        ),
      ),
      aktionsknopf('Verbindung testen', 'knopf leise', pruefen),
      eigeneAdresse &&
        aktionsknopf('Feste Adresse wieder einsetzen', 'knopf leise', () =>
          setzen(
            null,
            'Die feste Adresse gilt wieder.',
            'Die feste Adresse gilt wieder. Du bist hier abgemeldet.',
          ),
        ),
    ),
  );
}

function bereit({ version, entwicklung, abgleichHinweis }: Verbindung): string {
  // An empty `version` adds nothing, while '2.1' gives 'bereit (Version 2.1).'. Parts that are
  // false or empty are filtered out before joining, so no double spaces arise.
  return [
    `Der Dienst antwortet und ist bereit${version && ` (Version ${version})`}.`,
    entwicklung &&
      'Achtung: Das ist ein Test-Dienst. Codes erscheinen auf dem Bildschirm statt per E-Mail. Nur zum Ausprobieren.',
    abgleichHinweis && `Hinweis: ${abgleichHinweis}`,
  ]
    .filter(Boolean)
    .join(' ');
}
