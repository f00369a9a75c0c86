import type { Kennungstreffer } from '../../../fahrzeuge/regeln/kennungen.ts';
import { type Absage, GERAET_VOLL, istQuotaFehler } from '../../../kern/regeln/ergebnis.ts';
import { zeigeAnOrt } from '../../../kern/seiten/ablauf/zyklus.ts';
import { knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { nurEinmal } from '../../../kern/seiten/formular/index.ts';
import { anhaengen, h, type Kind } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import {
  satzAdresse,
  weiterleiten,
  wirdErwartet,
  zurueckgehen,
} from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import type { Gespeichert } from '../../daten/speichern.ts';
import { type Angabenwerte, type Art, artVon, plausibel } from '../../regeln/erfassung/index.ts';
import { istEigeneArt, schluesselOhne } from '../../regeln/vorlagen.ts';
import { type Sitzung, sitzung, sitzungBeenden, werteVon } from '../sitzung.ts';
import { eigeneDef } from './eigenesDokument.ts';
import { personVorschlagen } from './person.ts';
import { scan } from './scan.ts';

type Ablehnung = Absage<{ readonly doppelt?: readonly Kennungstreffer[] }>;

const NICHT_GESPEICHERT = 'Das Speichern hat nicht geklappt.';
const PERSON_WAEHLEN = 'Bitte wähle, zu welcher Person das Dokument gehört.';

/** The answer to „Es gibt schon ein Fahrzeug mit der Kennung …“. */
type Antwort = { readonly fahrzeugId: string } | { readonly trotzdem: true };

/**
 * Stores what the user has confirmed. Whatever keeps it from that is said in `fehlerFeld`. A vehicle's
 * paper makes another one, unless `antwort` names the one that it belongs to.
 */
export function speichernKlick(
  s: Sitzung,
  fehlerFeld: HTMLElement,
  knopf: HTMLElement,
  antwort?: Antwort,
): Promise<void> {
  return nurEinmal(knopf, async () => {
    fehlerFeld.textContent = '';
    const { artId } = s;
    const art = artVon(artId);
    if (!artId || !art) return;
    const alle = werteVon(s);
    const werte = Object.fromEntries(
      art.angaben.flatMap(({ rolle }) => (alle[rolle] ? [[rolle, alle[rolle]]] : [])),
    );
    const einwand = einwandGegen(s, artId, art, werte);
    if (einwand) {
      fehlerFeld.textContent = einwand;
      return;
    }
    const kosten = art.gehoertZu === 'kosten';
    try {
      if (!kosten && (await andereZuordnung(s, art))) {
        melden(PERSON_WAEHLEN, { gelungen: false });
        await zeigeAnOrt();
        return;
      }
      const absage = kosten
        ? await rechnungSpeichern(s, werte, knopf)
        : await dokumentSpeichern(s, artId, art, werte, knopf, antwort);
      s.absagen = absage?.fehler ?? {};
      if (absage) anhaengen(fehlerFeld, [textAus(absage), antworten(s, fehlerFeld, knopf, absage)]);
    } catch (fehler) {
      const platz = 'Auf dem Gerät ist vielleicht zu wenig Platz.';
      const grund = istQuotaFehler(fehler) ? GERAET_VOLL : kosten ? '' : platz;
      fehlerFeld.textContent = `${NICHT_GESPEICHERT} ${grund}`.trim();
    }
  });
}

/**
 * The renewed paper of a vehicle that one has belongs to that one. But a plate can have gone on to
 * another vehicle, and one that was given away can come back.
 */
function antworten(
  s: Sitzung,
  fehlerFeld: HTMLElement,
  knopf: HTMLElement,
  { doppelt }: Ablehnung,
): Kind {
  const antwortknopf = (text: string, antwort: Antwort) =>
    h('button', {
      type: 'button',
      class: 'knopf leise klein',
      text,
      onclick: () => speichernKlick(s, fehlerFeld, knopf, antwort),
    });
  const vorhandene = doppelt?.filter(({ abgegeben }) => !abgegeben);
  return knopfreihe(
    vorhandene?.map(({ id, name }) => antwortknopf(`Bei „${name}“ ablegen`, { fahrzeugId: id })),
    doppelt && antwortknopf('Trotzdem neu anlegen', { trotzdem: true }),
  );
}

function einwandGegen(s: Sitzung, artId: string, art: Art, werte: Angabenwerte): string | null {
  if (s.lesestand.laeuft) {
    // Said once: a reading that hangs must not keep the rest from being saved.
    s.lesestand.laeuft = false;
    return 'Ein weiteres Foto wird noch gelesen. Warte, bis seine Angaben da sind, oder speichere noch einmal ohne sie.';
  }
  const fehler = plausibel(artId, werte, daten().heute()).filter(({ hell }) => !hell);
  if (fehler.length) {
    return `Bitte zuerst korrigieren: ${fehler.map(({ text }) => text).join(' ')}`;
  }
  if (art.gehoertZu === 'kosten') {
    return werte['betrag'] ? null : 'Bitte den Gesamtbetrag eintragen.';
  }
  if (art.gehoertZu === 'person') {
    if (s.person.wahl === '?') return PERSON_WAEHLEN;
    if (s.person.wahl === 'neu' && !werte['nachname'] && !werte['vorname']) {
      // A document that was taught without a name has no field for one.
      const mitName = art.angaben.some(({ rolle }) => ['nachname', 'vorname'].includes(rolle));
      if (!mitName && s.person.bekannte.length > 0) return PERSON_WAEHLEN;
      return 'Für eine neue Person fehlt der Name. Bitte trage ihn ein.';
    }
  }
  const leer = Object.keys(werte).length === 0;
  return leer ? 'Es ist nichts eingetragen. Bitte trage mindestens eine Angabe ein.' : null;
}

/** Another window, or another device, may have brought the person since the page was built. */
async function andereZuordnung(s: Sitzung, { gehoertZu }: Art): Promise<boolean> {
  if (gehoertZu !== 'person' || s.person.vonHand) return false;
  const { wahl } = s.person;
  await personVorschlagen(s);
  return s.person.wahl !== wahl;
}

async function rechnungSpeichern(
  s: Sitzung,
  werte: Angabenwerte,
  knopf: HTMLElement,
): Promise<Ablehnung | null> {
  const { fahrzeugId, gruppe, id } = s.kosten;
  const datei = await scan(s, 'rechnung');
  const ergebnis = await daten().erfassungRechnungSpeichern({
    fahrzeugId,
    gruppe,
    werte,
    datei,
    kostenId: id,
  });
  if (!ergebnis.ok) return ergebnis;
  const { kostenId, dokumentId, dokumentFehler } = ergebnis;
  if (dokumentFehler) {
    // The photo exists only here: the capture stays open until it is stored, or given up.
    s.kosten.id = kostenId;
    const grund = Object.values(dokumentFehler).join(' ');
    const satz = `Der Kostenposten ist eingetragen, die Rechnung aber noch nicht als Beleg gespeichert. ${grund} Speichere noch einmal, dann kommt nur der Beleg dazu.`;
    if (sitzung() !== s) return null;
    melden(satz, { gelungen: false });
    await zeigeAnOrt();
    return null;
  }
  const beleg = dokumentId ? ' Die Rechnung hängt als Beleg daran.' : '';
  const ziel = satzAdresse('fahrzeug', fahrzeugId, 'kosten');
  await beendenUndGehen(s, knopf, `Kostenposten eingetragen.${beleg}`, ziel);
  return null;
}

async function dokumentSpeichern(
  s: Sitzung,
  vorschlagId: string,
  { gehoertZu }: Art,
  werte: Angabenwerte,
  knopf: HTMLElement,
  antwort?: Antwort,
): Promise<Ablehnung | null> {
  if (istEigeneArt(vorschlagId)) await eigeneArtMerken(s, werte);
  const erfasst = {
    vorschlagId,
    werte,
    datei: await scan(s, `scan-${vorschlagId.toLowerCase()}`),
  };
  const ergebnis = await daten().erfassungSpeichern(
    gehoertZu === 'person'
      ? { ...erfasst, personId: s.person.wahl === 'neu' ? '' : s.person.wahl }
      : {
          ...erfasst,
          ...antwort,
          fahrzeugArt: s.fahrzeug.art,
          bezeichnung: s.fahrzeug.name,
          motoren: s.fahrzeug.motoren,
        },
  );
  if (!ergebnis.ok) return ergebnis;
  const ziel = satzAdresse(ergebnis.besitzerTyp, ergebnis.besitzerId);
  await beendenUndGehen(s, knopf, gelungenText(ergebnis), ziel);
  return null;
}

/** Lines that name the holder would recognise only his own papers, and are nobody's business. */
async function eigeneArtMerken(s: Sitzung, werte: Angabenwerte): Promise<void> {
  const def = eigeneDef(s);
  const { bekannte, wahl } = s.person;
  const person = bekannte.find(({ id }) => id === wahl)?.name ?? '';
  const inhalte = [...Object.values(werte), ...person.split(/\s+/)];
  const schluessel = schluesselOhne(def.schluessel, inhalte, s.seiten[0]?.seite);
  await daten().erfassungEigeneArtMerken({ ...def, schluessel });
}

/**
 * Back then leads to where the capture began, not to its pages, which are empty now. Where another form
 * waits for what was to be entered there, that one is next.
 */
async function beendenUndGehen(
  s: Sitzung,
  knopf: HTMLElement,
  meldung: string,
  ziel: string,
): Promise<void> {
  if (sitzung() === s) sitzungBeenden();
  if (!knopf.isConnected) kurzMeldung(meldung);
  else if (wirdErwartet()) {
    melden(`${meldung} Jetzt geht es hier weiter.`);
    await zurueckgehen(2);
  } else {
    melden(meldung);
    weiterleiten(ziel);
  }
}

function gelungenText(ergebnis: Extract<Gespeichert, { ok: true }>): string {
  const { neu, besitzerTyp, motoren, motorenGeteilt, motorenFehler } = ergebnis;
  const wer = besitzerTyp === 'person' ? 'Person' : 'Fahrzeug';
  const saetze = [
    neu ? `${wer} angelegt und Nachweis gespeichert.` : 'Nachweis gespeichert.',
    motoren === 1 && 'Ein Motor wurde als Komponente angelegt.',
    motoren && motoren > 1 && `${motoren} Motoren wurden als Komponenten angelegt.`,
    motorenGeteilt &&
      'Die Leistung steht auf dem Schein einmal für alle Motoren und wurde aufgeteilt. Bitte prüfe sie bei den Motoren.',
    motorenFehler && 'Ein Motor konnte nicht angelegt werden.',
  ];
  return saetze.filter(Boolean).join(' ');
}

function textAus(absage: Ablehnung): string {
  const { allgemein, ...weitere } = absage.fehler;
  if (allgemein) return allgemein;
  if (absage.doppelt) return 'Es gibt schon ein Fahrzeug mit dieser Kennung.';
  return Object.values(weitere).join(' ') || NICHT_GESPEICHERT;
}
