import { beginn } from '../../aktivitaeten/regeln/aktivitaeten/zeitraum.ts';
import { jetztText } from '../../aktivitaeten/regeln/anzeige.ts';
import { besatzungsSchlange } from '../../aktivitaeten/regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { abschnitt } from '../../kern/daten/daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import {
  nachNr,
  neuerVerlaufEintrag,
  unterschiedeFelder,
  type VerlaufEintrag,
  type Verlaufsschritt,
  verlaufAus,
} from '../../kern/regeln/verlauf.ts';
import { nurText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import { weltMinute } from '../../kern/regeln/zeit.ts';
import { WECHSEL_FEHLT, zumSchreiben } from '../regeln/absagen.ts';
import { WECHSEL_FELDER } from '../regeln/felder.ts';
import {
  type Wechselereignis,
  wechselEreignisse,
  zoneDerKorrektur,
} from '../regeln/logbuch/index.ts';
import { pruefeWechsel } from '../regeln/pruefung.ts';

export interface WechselGeladen {
  readonly wechsel: Wechselereignis;
  readonly aktivitaet: AktivitaetGeladen;
  /** The corrections, oldest first. */
  readonly eintraege: readonly VerlaufEintrag[];
  /** Newest first; it ends with the change as it was entered. */
  readonly verlauf: readonly Verlaufsschritt[];
}

/** A change of the responsible person is never rewritten; its corrections are its history. */
const wechselDaten = abschnitt({
  /** Nothing for the first record of an activity: that is its start and no change. */
  async wechselLaden(verantwortungId: string): Promise<WechselGeladen | null> {
    const satz = await this.speicher.holen('verantwortung', verantwortungId);
    if (!satz) return null;
    const [aktivitaet, korrekturen] = await Promise.all([
      this.aktivitaetLaden(satz.aktivitaetId),
      this.verlaeufeVon([satz], 'verantwortung'),
    ]);
    const wechsel = wechselEreignisse(aktivitaet?.verantwortung ?? []).find(
      (einer) => einer.verantwortungId === verantwortungId,
    );
    if (!aktivitaet || !wechsel) return null;
    const [abDatum = '', abZeit = ''] = nurText(satz.ab).split('T');
    const werte = { abDatum, abZeit, notiz: null, ausgeblendet: 'nein' };
    const basis = neuerVerlaufEintrag('verantwortung', satz.id, 0, werte, null, satz.erstelltAm);
    const eintraege = korrekturen.sort(nachNr);
    const verlauf = verlaufAus([{ ...basis, id: 'basis' }, ...eintraege], WECHSEL_FELDER);
    return { wechsel, aktivitaet, eintraege, verlauf };
  },

  /** With `gezeigt`, the values that a form started from, only what differs from them is changed. */
  async wechselAendern(
    id: string,
    roh: Rohwerte,
    gezeigt?: Werte,
  ): Promise<Ergebnis<{ id: string; geaendert: boolean }>> {
    const { ok, werte: eingabe, fehler } = pruefeWechsel(roh);
    if (!ok) return absage(fehler);
    const satz = await this.speicher.holen('verantwortung', id);
    // One queue for the whole list, or two neighbours could be moved past each other.
    return nacheinander(besatzungsSchlange(satz?.aktivitaetId ?? id), async () => {
      const geladen = zumSchreiben(await this.wechselLaden(id), WECHSEL_FEHLT);
      if (!geladen.ok) return geladen;
      const bisher = geladen.verlauf[0]?.eintrag.werte ?? {};
      const vorher = gezeigt ?? bisher;
      const werte = aenderungenUeberlegen(bisher, vorher, { ...vorher, ...eingabe });
      const ab = `${werte['abDatum']}T${werte['abZeit']}`;
      const { ab: zeitpunkt, geschehen } = geladen.wechsel;
      const verschoben = ab !== zeitpunkt;
      const { zeitzone } = verschoben
        ? zoneDerKorrektur({ zeitpunkt, geschehen }, ab, this.jetzt())
        : { zeitzone: bisher['zeitzone'] ?? null };
      const meldung = verschoben && nachbarMeldung(geladen.aktivitaet, id, ab + (zeitzone ?? ''));
      if (meldung) return absage({ abDatum: meldung });
      const geaendert = unterschiedeFelder(WECHSEL_FELDER, bisher, werte).length > 0;
      if (geaendert) {
        const { nr = 0, id: vorher = null } = geladen.eintraege.at(-1) ?? {};
        const eintrag = neuerVerlaufEintrag(
          'verantwortung',
          id,
          nr + 1,
          { ...werte, zeitzone },
          vorher,
          this.jetzt(),
        );
        // The change as it was entered is no entry, and another device may correct it as well.
        const davor = vorher ? {} : { davor: bisher };
        await this.speicher.speichern('verlaeufe', { ...eintrag, ...davor });
      }
      return { ok: true, id, geaendert };
    });
  },
});

type WechselDaten = typeof wechselDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends WechselDaten {}
}

/** A change stays strictly between the one before it and the one after it. */
function nachbarMeldung(
  { verantwortung }: AktivitaetGeladen,
  id: string,
  ab: string,
): string | null {
  const stelle = verantwortung.findIndex((eintrag) => eintrag.id === id);
  const [vorher, nachher] = [verantwortung[stelle - 1], verantwortung[stelle + 1]];
  if (vorher && weltMinute(ab) <= beginn(vorher)) {
    return `Der Wechsel muss nach dem vorherigen Wechsel liegen (${jetztText(vorher.ab)}).`;
  }
  if (nachher && weltMinute(ab) >= beginn(nachher)) {
    return `Der Wechsel muss vor dem nächsten Wechsel liegen (${jetztText(nachher.ab)}).`;
  }
  return null;
}
