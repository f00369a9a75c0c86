// The account service: a handler for the requests below its address. It sends no e-mail and shows its
// sign-in codes, so whoever reaches it can sign in as anybody. It is for trying several devices.
import { randomBytes } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { VERSION } from '../src/kern/regeln/programm/version.ts';
import type { Anbieter } from './anbieter.ts';
import { Fehlversuch, versuchMerken } from './bremse.ts';
import { Datenbank } from './datenbank.ts';
import { Geheimnisse, pepperAus } from './geheimnisse.ts';
import { Absage, type Antwort, type FreierRuf, type Umgebung } from './ruf.ts';
import { anmeldung, kontoZu, versuchZaehlen } from './rufe/anmeldung.ts';
import { dateien } from './rufe/dateien.ts';
import { einblick } from './rufe/einblick.ts';
import { einladungen, freigaben } from './rufe/freigaben.ts';
import { konto, passwortsetzen } from './rufe/konto.ts';
import { kontrolle, kontrollen } from './rufe/kontrollen.ts';
import { leeren } from './rufe/leeren.ts';
import { leihpapiere } from './rufe/leihpapiere.ts';
import { nachweise } from './rufe/nachweise.ts';
import { notrufe } from './rufe/notrufe.ts';
import { rollen } from './rufe/rollen.ts';
import { rueckgaben } from './rufe/rueckgaben.ts';
import { saetze } from './rufe/saetze.ts';
import { sicherungen } from './rufe/sicherungen.ts';
import { wachen } from './rufe/wachen.ts';
import { weiter } from './rufe/weiter.ts';
import { anDerReihe, mitPlatz } from './runden.ts';
import {
  absender,
  antworten,
  type Eingang,
  eingangLesen,
  herkunftPruefen,
  meintDatei,
} from './verkehr.ts';

export interface Einstellungen {
  /** Keeps the data between two starts. Without it they live in memory. */
  readonly ordner?: string | null;
  readonly pepper?: string | undefined;
  readonly jetzt?: () => number;
  /** Their e-mail addresses. */
  readonly ersteAdmins?: readonly string[];
  /** Origins beside this machine's own that may call. */
  readonly urspruenge?: readonly string[];
  readonly anbieter?: Anbieter;
}

export interface Dienst {
  /** The address of the request begins with the path of the call. */
  beantworten(anfrage: IncomingMessage, antwort: ServerResponse): Promise<void>;
  beenden(): void;
}

const MIT_ANMELDUNG = {
  ...konto,
  ...rollen,
  ...saetze,
  ...dateien,
  ...sicherungen,
  ...notrufe,
  ...wachen,
  ...freigaben,
  ...kontrollen,
  ...leihpapiere,
  ...nachweise,
};
/** They take long, or wait for a service of others: each writes in transactions of its own. */
const NACH_UND_NACH = {
  ...passwortsetzen,
  ...leeren,
  ...einladungen,
  ...einblick,
  ...rueckgaben,
  ...weiter,
};
/** Every call by method and path. */
export const RUFE = [anmeldung, kontrolle, MIT_ANMELDUNG, NACH_UND_NACH].flatMap((rufe) =>
  Object.keys(rufe),
);

export function dienstOeffnen(einstellungen: Einstellungen = {}): Dienst {
  const { ordner = null, jetzt = Date.now, ersteAdmins = [], urspruenge = [] } = einstellungen;
  const db = new Datenbank(ordner);
  const pepper =
    einstellungen.pepper || (ordner ? pepperAus(ordner) : randomBytes(32).toString('hex'));
  for (const email of ersteAdmins) {
    db.tun(
      `INSERT INTO rollen VALUES (?, ?, 'admin') ON CONFLICT DO UPDATE SET funktion = 'admin'`,
      email.trim().toLowerCase(),
      email,
    );
  }
  const umgebung = {
    db,
    jetzt,
    geheim: new Geheimnisse(pepper),
    anbieter: einstellungen.anbieter ?? {},
  };
  return {
    async beantworten(anfrage, antwort) {
      try {
        if (herkunftPruefen(anfrage, antwort, urspruenge)) return;
        const wer = await absender(anfrage, (zeichen) =>
          db.inEinem(() => kontoZu(umgebung, zeichen).id),
        );
        // Without a sign-in it is little, and who sends it slowly must not take a place meanwhile.
        const kleiner = anfrage.headers.authorization ? null : await eingangLesen(anfrage);
        await mitPlatz(wer, meintDatei(anfrage) ? 'datei' : 'sonst', async () => {
          const eingang = kleiner ?? (await eingangLesen(anfrage));
          await anDerReihe(wer);
          await antworten(antwort, 200, await rufen({ ...umgebung, wer }, eingang), wer);
        });
      } catch (fehler) {
        try {
          if (fehler instanceof Fehlversuch) {
            db.inEinem(() => versuchMerken(umgebung, fehler.was));
          }
          // What a crash says could hold what was sent, so it goes nowhere.
          const { status, message, feld } =
            fehler instanceof Absage ? fehler : new Absage(500, 'Der Dienst hatte einen Fehler.');
          await antworten(antwort, status, { ok: false, error: message, ...(feld && { feld }) });
        } catch {
          // One call may fail altogether; all others go on.
          antwort.destroy();
        }
      }
    },
    beenden: () => db.schliessen(),
  };
}

async function rufen(
  umgebung: Umgebung & Pick<FreierRuf, 'wer'>,
  eingang: Eingang,
): Promise<Antwort> {
  const { db } = umgebung;
  const { ruf: name, zeichen, ...gesendet } = eingang;
  if (name === 'GET /gesundheit') return gesundheit();
  const ruf = { ...umgebung, ...gesendet };
  const frei = eintrag(anmeldung, name);
  if (frei) {
    db.inEinem(() => versuchZaehlen(ruf, name.replace('POST ', '')));
    return frei(ruf);
  }
  const mitCode = eintrag(kontrolle, name);
  if (mitCode) return db.inEinem(() => mitCode(ruf));
  const mitAnmeldung = eintrag(MIT_ANMELDUNG, name);
  if (mitAnmeldung) {
    return db.inEinem(() => mitAnmeldung({ ...ruf, konto: kontoZu(umgebung, zeichen) }));
  }
  const nachUndNach = eintrag(NACH_UND_NACH, name);
  if (nachUndNach) {
    return nachUndNach({ ...ruf, konto: db.inEinem(() => kontoZu(umgebung, zeichen)) });
  }
  throw new Absage(404, 'Diese Funktion kennt der Dienst nicht.');
}

function gesundheit() {
  return {
    dienst: 'drovalin-konto',
    datenbank: true,
    tabellen: true,
    pepper: true,
    abgleich: true,
    entwicklung: true,
    mail: false,
    version: VERSION,
  };
}

function eintrag<R>(liste: Readonly<Record<string, R>>, name: string): R | undefined {
  return Object.hasOwn(liste, name) ? liste[name] : undefined;
}
