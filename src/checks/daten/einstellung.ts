/*
 * Keeps in the device record which road leads to the research service and what the user has
 * consented to. Changes that depend on the present state are made inside the function given to
 * rcSchreiben, so that the test and the change rest on the same record, and their outcome leaves
 * it through variables declared outside. Consents and withdrawals are entries in a log, of which
 * the last one decides when the address changes.
 */
import { abschnitt } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis, hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { GeraetDokument } from '../../kern/regeln/geraet.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { kontoUrlVon } from '../../konto/regeln/dienstadresse.ts';
import { type Checkfehler, rcFehler } from '../regeln/checkfehler.ts';
import type { Checkeinstellung } from '../regeln/einstellung.ts';
import type * as Regeln from '../regeln/reisecheck/index.ts';

/** The road of this device to the research service, and the consents of its user. */
const checkeinstellungDaten = abschnitt({
  async reisecheckEinstellung(): Promise<Checkeinstellung> {
    // The rules are imported above as types only. Their code is loaded here, when a method needs
    // it.
    const { einstellungAus } = await import('./teil.ts');
    return einstellungAus(await this.rcGeraet());
  },

  /** Address and password of the direct road, which is on from then. */
  async reisecheckEinrichten(roh: Rohwerte): Promise<Ergebnis<{ zustimmungZurueck: boolean }>> {
    const { fortgeschrieben, protokollVon, Reisecheck } = await import('./teil.ts');
    let fehler: Meldungen = {};
    let zustimmungZurueck = false;
    await this.rcSchreiben((geraet) => {
      const eingabe = direktverbindungPruefen(Reisecheck, geraet, roh);
      if (!eingabe.ok) {
        fehler = eingabe.fehler;
        // Null leaves the record as it was, so a refused entry changes neither address nor
        // password.
        return null;
      }
      const bisher = geraet.reisecheckDienstUrl;
      const andere = Boolean(bisher) && bisher !== eingabe.felder.reisecheckDienstUrl;
      // If the last entry is a withdrawal already, or there is none, the new address adds nothing
      // to the log.
      zustimmungZurueck = andere && protokollVon(geraet).at(-1)?.aktion === 'zugestimmt';
      const widerruf = {
        am: this.jetzt(),
        aktion: 'widerrufen',
        version: Reisecheck.ZUSTIMMUNG_VERSION,
        grund: 'Adresse des Dienstes geändert',
      } as const;
      // The new address and the withdrawal go into one write. With two, the old consent would hold
      // for the new service in between.
      return { ...eingabe.felder, ...(zustimmungZurueck && fortgeschrieben(geraet, widerruf)) };
    });
    return hatMeldung(fehler) ? absage(fehler) : { ok: true, zustimmungZurueck };
  },

  // Consent can be given only when a road is ready, and this is judged on the record that is about
  // to be written. Otherwise nothing is logged and the caller gets an error of the kind
  // "einrichtung".
  async reisecheckZustimmen(): Promise<{ ok: true } | Checkfehler> {
    const { einstellungAus, fortgeschrieben, Reisecheck } = await import('./teil.ts');
    let bereit = false;
    await this.rcSchreiben((geraet) => {
      const einstellung = einstellungAus(geraet);
      bereit = einstellung.bereit;
      if (!bereit) return null;
      // The entry keeps the wording and the receiving service, so it can be told later what the
      // consent was for.
      return fortgeschrieben(geraet, {
        am: this.jetzt(),
        aktion: 'zugestimmt',
        version: Reisecheck.ZUSTIMMUNG_VERSION,
        text: Reisecheck.ZUSTIMMUNG_TEXT,
        dienst: einstellung.direkt ? einstellung.dienstUrl : kontoUrlVon(geraet),
      });
    });
    if (bereit) return { ok: true };
    return rcFehler(
      'Melde dich zuerst mit deinem Konto an. Danach kannst du zustimmen.',
      'einrichtung',
    );
  },

  async reisecheckWiderrufen(): Promise<{ ok: true }> {
    const { fortgeschrieben, Reisecheck } = await import('./teil.ts');
    const version = Reisecheck.ZUSTIMMUNG_VERSION;
    // No road has to be ready for this, so a withdrawal also works on a device that is not signed
    // in.
    await this.rcSchreiben((geraet) =>
      fortgeschrieben(geraet, { am: this.jetzt(), aktion: 'widerrufen', version }),
    );
    return { ok: true };
  },

  /** Address and password stay, so that saving them again is enough to come back. */
  async reisecheckDirektAus(): Promise<{ ok: true }> {
    await this.rcSchreiben({ entwicklerModus: false });
    return { ok: true };
  },
});

type CheckeinstellungDaten = typeof checkeinstellungDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends CheckeinstellungDaten {}
}

/** Both fields are checked at once. An empty password keeps the stored one. */
function direktverbindungPruefen(
  { dienstAdresse, tokenPruefen }: typeof Regeln,
  geraet: GeraetDokument,
  roh: Rohwerte,
) {
  const adresse = dienstAdresse(roh['dienstUrl']);
  const getippt = alsText(roh['passwort']);
  // Holds the stored password itself, not just a yes. Where none is stored, the empty input goes
  // on to tokenPruefen, which supplies the message.
  const bleibt = !getippt && geraet.reisecheckToken;
  const passwort = bleibt ? ({ ok: true, token: bleibt } as const) : tokenPruefen(getippt);
  if (adresse.ok && passwort.ok) {
    const felder = {
      reisecheckDienstUrl: adresse.url,
      reisecheckToken: passwort.token,
      entwicklerModus: true,
    };
    return { ok: true, felder } as const;
  }
  // Has a key only for a field that failed, so the messages can be matched to their inputs.
  const fehler = {
    ...(!adresse.ok && { dienstUrl: adresse.fehler }),
    ...(!passwort.ok && { passwort: passwort.fehler }),
  };
  return { ok: false, fehler } as const;
}
