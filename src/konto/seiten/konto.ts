/*
 * Draws the account page for someone signed in or signed out, from settings that are read together
 * beforehand. The device list and a check of the session follow while the page already stands, and
 * the check may replace it. Signing out, deleting the account and finding the session expired all
 * end in `ohneAnmeldung`, which drops the alarms and then has the page built anew. If data of
 * another account lies on the device, a question takes the place of the usual blocks.
 */
import * as Schnellstart from '../../aktivitaeten/regeln/schnellstart.ts';
import { rcZeit } from '../../checks/seiten/rcZeit.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, block, hilfe, klappe, knopfreihe, spalten } from '../../kern/seiten/bloecke.ts';
import { einstellungenSeite, WEG_DATEN } from '../../kern/seiten/einstellungenSeite.ts';
import { kontoFeld } from '../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { alarmeVergessen } from '../../notfall/seiten/vergessen.ts';
import * as Konto from '../regeln/konto.ts';
import { TEXT_WORT_WEG } from '../regeln/texte.ts';
import { absageZeigen } from './abgleich/bausteine.ts';
import { fremdeDatenBlock } from './abgleich/fremdeDaten.ts';
import { kontoAbgleichTeile } from './abgleich/index.ts';
import { anmeldeTeile } from './anmelden.ts';
import { aufKontoseite, kontoNeu } from './bausteine.ts';
import { geraeteKasten } from './geraeteKasten.ts';
import { nurDort } from './nurDort.ts';
import { ruheKarte } from './ruhe.ts';

const ABGELAUFEN = 'Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.';
const UNVERAENDERT = 'Deine Daten auf diesem Gerät sind unverändert.';

type Ansicht = Awaited<ReturnType<ReturnType<typeof daten>['kontoEinstellung']>>;

export async function seiteKonto(): Promise<void> {
  const [konto, start, ruhe, mitWort] = await Promise.all([
    daten().kontoEinstellung(),
    daten().schnellstartLesen(),
    daten().abgleichRuhe(),
    daten().geheimWortGesetzt(),
  ]);
  // Both have to hold: the guided start is under way, and it went by the account. Otherwise no way
  // back is offered.
  const imSchnellstart = start.stand === 'unterwegs' && start.weg === 'konto';
  einstellungenSeite('Konto', WEG_DATEN, '#/einstellungen/daten', [
    imSchnellstart && rueckweg(konto.angemeldet),
    ruheKarte(ruhe),
    hilfe(Konto.TEXT_LOKAL),
    konto.angemeldet ? angemeldet(konto, mitWort) : anmeldeTeile(),
    konto.eigeneAdresse &&
      !konto.angemeldet &&
      hilfe(
        `Dieses Gerät fragt den Konto-Dienst unter ${konto.dienstUrl}. `,
        verweis('Adresse ändern', '#/entwickler', ''),
      ),
  ]);
  // Comes after drawing, because an expired session replaces the page that stands. Signed out,
  // there is no session to ask about.
  if (konto.angemeldet) nachsehen();
}

/** Back into the guided first start, which led here. */
function rueckweg(istAngemeldet: boolean): HTMLElement {
  const { titel, angemeldet, abgemeldet, weiter } = Schnellstart.TEXTE.konto;
  return block(
    titel,
    hilfe(istAngemeldet ? angemeldet : abgemeldet),
    knopfreihe(
      istAngemeldet && verweis(weiter, '#/schnellstart/person', 'knopf'),
      verweis(Schnellstart.TEXTE.beenden, '#/schnellstart/beenden'),
    ),
  );
}

function angemeldet({ email, seit, fremdeDaten }: Ansicht, mitWort: boolean): Kind {
  // The parts for the exchange are not built in this case, so it can't be started from here before
  // the question is settled. The devices and the deletion stay within reach.
  if (fremdeDaten) {
    const frage = fremdeDatenBlock(email, fremdeDaten, abmelden);
    return spalten([frage, geraeteKasten()], loeschen(email));
  }
  const status = h('p', { class: 'hilfe', role: 'status' });
  const pruefen = async () => {
    status.textContent = 'Wird geprüft …';
    const sitzung = await daten().kontoSitzungPruefen();
    // Checked first, since without a sign-in the page itself has to change. The other outcomes
    // just write a line: valid, refused with the text of the service, or offline, where the
    // sign-in is kept.
    if (!sitzung.angemeldet) return ohneAnmeldung(ABGELAUFEN, { gelungen: false });
    if (sitzung.ok) status.textContent = 'Die Anmeldung gilt.';
    else if (!sitzung.offline) status.textContent = sitzung.fehler;
    else {
      status.textContent = 'Keine Verbindung zum Dienst. Die Anmeldung bleibt hier gespeichert.';
    }
  };
  const anmeldung = block(
    'Angemeldet',
    absatz('Als ', h('strong', { text: email }), seit ? ` seit ${rcZeit(seit)}.` : '.'),
    hilfe('Dein Datenraum auf dem Server ist angelegt. Was davon abgeglichen wird, steht unten.'),
    hilfe(Konto.TEXT_DATEN),
    knopfreihe(
      aktionsknopf('Abmelden', 'knopf leise', abmelden),
      aktionsknopf('Anmeldung prüfen', 'knopf leise', pruefen),
    ),
    status,
    hilfe(Konto.TEXT_ABMELDEN),
    mitWort && hilfe(TEXT_WORT_WEG),
  );
  // The order of the parts matters: the first goes beside the sign-in and the devices, the others
  // into the second group ahead of the deletion.
  const [abgleich, ...weitere] = kontoAbgleichTeile(email);
  return spalten([anmeldung, geraeteKasten(), abgleich], [weitere, loeschen(email)]);
}

/**
 * Also handed to `fremdeDatenBlock`, so both views sign out in the same way. The sign-out has to
 * finish before the page is built anew, because building reads the settings again.
 */
async function abmelden(): Promise<void> {
  await daten().kontoAbmelden();
  await ohneAnmeldung(`Du bist abgemeldet. ${UNVERAENDERT}`);
}

function loeschen(email: string): HTMLElement {
  const wort = kontoFeld('ko-loesch', `Zur Bestätigung ${Konto.LOESCH_WORT} eintippen`, 'text');
  // The typed word is passed on as it is, and `kontoLoeschen` decides whether it will do. On a
  // refusal the sign-in stays and the text appears at the field, so the user can try again.
  const ausfuehren = async () => {
    wort.tel.textContent = '';
    const antwort = await daten().kontoLoeschen({ bestaetigung: wort.eingabe.value, email });
    if (!antwort.ok) return absageZeigen(wort.tel, antwort);
    await ohneAnmeldung(`Das Konto ist beim Dienst gelöscht. ${UNVERAENDERT}`);
  };
  return klappe(
    'Konto löschen',
    absatz(
      'Das löscht dein Konto und deinen Datenraum beim Dienst. Daten auf diesem Gerät bleiben. Das lässt sich nicht rückgängig machen.',
    ),
    nurDort(),
    wort.feld,
    knopfreihe(aktionsknopf('Konto beim Dienst löschen', 'knopf gefahr', ausfuehren)),
  );
}

/**
 * The parameters are taken from `kontoNeu`, so message and kind pass through unchanged. The alarms
 * are dropped even if the user has gone to another page, where `kontoNeu` just shows the text at
 * the bottom.
 */
async function ohneAnmeldung(...wort: Parameters<typeof kontoNeu>): Promise<void> {
  alarmeVergessen();
  await kontoNeu(...wort);
}

/** Beside the page: only a refusal by the service itself changes anything. */
function nachsehen(): void {
  daten()
    .kontoSitzungPruefen()
    .then(async (sitzung) => {
      // Nobody asked for this check, so it stays silent unless the session has expired and the
      // account page is open. The place is looked up only now, as the user may have moved on while
      // the request ran. `pruefen`, which follows a click, reports wherever he is.
      if (sitzung.angemeldet || !sitzung.abgelaufen || !aufKontoseite()) return;
      await ohneAnmeldung(ABGELAUFEN, { gelungen: false });
    })
    .catch(() => {});
}
