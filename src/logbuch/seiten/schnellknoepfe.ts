/** The form that lays out the quick buttons of a node in the tree of vehicle kinds. */
import { aktivitaetAdresse, KR_AKTIVITAETEN } from '../../aktivitaeten/seiten/krumen.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { ART_WEG } from '../../fahrzeuge/seiten/krumen.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { einfachFormular, type Feldgruppe } from '../../kern/seiten/formular/index.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { type Krume, krumen, nichtGefunden } from '../../kern/seiten/rahmen.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { enc, hashParam } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import * as Logbuch from '../regeln/logbuch/index.ts';

/**
 * The field keys s1, s2 and so on stand for the places in order: index 0 is s1. Loading, drawing
 * and saving all go through this list, so a button keeps its place on the way.
 */
const PLAETZE = Array.from({ length: Logbuch.MAX_SCHNELL }, (_, i) => `s${i + 1}`);

/**
 * Can be reached from a cockpit or from the page of the vehicle kind. An activity in the address
 * decides the way back, the breadcrumbs and where saving leads.
 */
export async function schnellknoepfeFormular(artId: string): Promise<void> {
  const name = Fahrzeugarten.knoten(artId)?.name;
  const aktivitaetId = hashParam('aktivitaet');
  if (name === undefined) {
    // The kind of a vehicle may be on another device only.
    const zumCockpit = { href: aktivitaetAdresse(aktivitaetId), text: 'Zurück zum Cockpit' };
    // Without an activity there is no cockpit to return to, so no link is passed.
    return nichtGefunden('Fahrzeugart nicht gefunden', aktivitaetId ? zumCockpit : undefined);
  }
  const belegung = await daten().schnellknoepfeFuerFahrzeugart(artId);
  const titel = `Schnellknöpfe: ${name}`;
  const zurueck = aktivitaetId ? aktivitaetAdresse(aktivitaetId) : `#/fahrzeugart/${enc(artId)}`;
  const weg: Krume[] = aktivitaetId
    ? [...KR_AKTIVITAETEN, ['Cockpit', zurueck]]
    : [...ART_WEG, [name, zurueck]];
  // Names of the events that have a fixed place in the cockpit for this kind's world. A world
  // without an entry has none.
  const feste = Logbuch.ABLAUF[Fahrzeugarten.artSicher(artId).welt] ?? [];
  // Filled from knoepfeAlle, not from knoepfe, which holds only what this device shows. Otherwise
  // saving on a device limited to 1 button would empty the other places for all devices. Unused
  // places become ''.
  const knoepfe = PLAETZE.map((key, i) => [key, belegung.knoepfeAlle[i]?.key ?? '']);
  einfachFormular({
    titel,
    krumen: krumen([...weg, [titel]]),
    zurueck,
    intro: einleitung(belegung, name, feste),
    werte: { ...Object.fromEntries(knoepfe), geraet: String(belegung.geraetMax) },
    gruppen: () => [geraetGruppe(), knopfGruppe(belegung, feste)],
    // The form hands over only its values; the kind and the present limit of the device come from
    // the loaded assignment.
    speichern: (werte) => speichern(belegung, werte),
    // Two assigned buttons on a device with a limit of 1 are reported as 2 assigned and 1 shown.
    // With a limit above the count, both numbers are the same.
    meldung: ({ anzahl, geraet }) =>
      `Gespeichert. Für diese Art sind ${pluralisiert(anzahl, 'Knopf', 'Knöpfe')} belegt, auf diesem Gerät stehen davon ${Math.min(anzahl, geraet)} im Cockpit, dazu „Sonstige Ereignisse“.`,
    danach: () => zurueck,
  });
}

/** The count of the device is written only once the buttons have been accepted. */
async function speichern(
  { artId, geraetMax }: Logbuch.Knopfbelegung,
  werte: Rohwerte,
): Promise<Ergebnis<{ anzahl: number; geraet: number }>> {
  // An empty choice means "do not change": the present limit is then used for the message only and
  // is not written. The choice '0' is a non-empty text, so it counts as a choice.
  const gewaehlt = alsText(werte['geraet']);
  const geraet = gewaehlt ? Logbuch.geraetKnoepfeGueltig(gewaehlt) : geraetMax;
  // Compared with null, because 0 is a valid count. Refusing here, before the first write, leaves
  // the buttons untouched as well.
  if (geraet === null) return absage({ geraet: Logbuch.KEINE_KNOPFZAHL });
  // All places are passed in order, empty ones included.
  const ergebnis = await daten().schnellknoepfeSetzen(
    artId,
    PLAETZE.map((key) => werte[key]),
  );
  if (!ergebnis.ok) return ergebnis;
  if (gewaehlt) await daten().geraetKnoepfeSetzen(geraet);
  return { ...ergebnis, geraet };
}

/**
 * Explains the form and shows the present state. The button for removing appears only if the kind
 * has its own setting, as there is nothing to remove from an inherited one.
 */
function einleitung(belegung: Logbuch.Knopfbelegung, name: string, feste: readonly string[]): Kind {
  const entfernen = () =>
    tuMeldung(
      daten().schnellknoepfeZuruecksetzen(belegung.artId),
      () => 'Die eigene Einstellung ist entfernt.',
    );
  return [
    absatz(
      `Lege fest, welche Knöpfe im Cockpit stehen, bis zu ${belegung.max}. Ein Tipp darauf speichert das Ereignis sofort mit der Uhrzeit von jetzt. „Wetter“ holt das Wetter und speichert es, „Karte“ öffnet die Karte und schreibt nichts ins Logbuch. Notiz, Foto und Verantwortlicher Wechsel öffnen ihre Seite. Der Knopf „Sonstige Ereignisse“ kommt immer dazu und enthält alles, was nicht auf einem Knopf liegt.`,
    ),
    hilfe(
      `Die Knöpfe stehen von links nach rechts und von oben nach unten. Wie viele Spalten es sind, richtet sich nach der Breite des Bildschirms: 2 beim Handy, 3 beim Tablet, 4 bei einem großen Bildschirm. Die Belegung gilt für ${name} und alle Untergruppen, die nichts Eigenes eingestellt haben, auf allen Geräten.`,
    ),
    absatz(sichtbarText(belegung)),
    absatz(herkunftText(belegung)),
    feste.length > 0 && hilfe(`${feste.join(', ')} stehen fest auf der dritten Cockpit-Seite.`),
    belegung.eigene &&
      knopfreihe(aktionsknopf('Eigene Einstellung entfernen', 'knopf leise', entfernen)),
  ];
}

/**
 * The hidden buttons are checked first. With a limit of 0 and 5 assigned buttons the text says
 * "die ersten 0 von 5", and not that none is assigned.
 */
function sichtbarText({ knoepfe, knoepfeAlle, versteckt }: Logbuch.Knopfbelegung): string {
  if (versteckt > 0) {
    return `Auf diesem Gerät sind zurzeit die ersten ${knoepfe.length} von ${knoepfeAlle.length} Knöpfen zu sehen. Die übrigen liegen unter „Sonstige Ereignisse“.`;
  }
  return knoepfe.length > 0
    ? `Auf diesem Gerät sind zurzeit alle ${knoepfe.length} Knöpfe zu sehen.`
    : 'Für diese Art ist zurzeit kein Knopf belegt.';
}

/**
 * Three origins in order: the kind's own setting, one taken over from the node named in von, or
 * the standard. The last two warn that saving gives the kind a setting of its own.
 */
function herkunftText({ eigene, von, knoepfeAlle }: Logbuch.Knopfbelegung): string {
  if (eigene) return 'Diese Art hat eine eigene Einstellung.';
  return von
    ? `Diese Art übernimmt die Einstellung von „${Fahrzeugarten.knoten(von)?.name}“. Wenn du speicherst, bekommt sie eine eigene.`
    : `Zurzeit gilt die Standard-Belegung (${knoepfeAlle.map(({ name }) => name).join(', ')}). Wenn du speicherst, bekommt diese Art eine eigene.`;
}

/**
 * The choices run from 0 up to and including MAX_SCHNELL, which is why the array is one longer
 * than the number of places.
 */
function geraetGruppe(): Feldgruppe {
  return {
    titel: 'Auf diesem Gerät',
    hinweis: `Gilt nur für dieses Gerät und für alle Fahrzeugarten, nicht für deine anderen Geräte. Das Gerät zeigt die ersten so vielen Knöpfe der Liste unten, die übrigen liegen unter „Sonstige Ereignisse“ und gehen nicht verloren. Vorgabe: ${Logbuch.SCHNELL_GERAET_STANDARD}.`,
    felder: [
      {
        key: 'geraet',
        label: 'Höchstzahl Knöpfe auf diesem Gerät',
        typ: 'auswahl',
        optionen: Array.from({ length: Logbuch.MAX_SCHNELL + 1 }, (_, n) => String(n)),
        leerText: '– nicht ändern –',
      },
    ],
  };
}

/**
 * Fixed events are left out of the choices by name, since feste holds names and not keys. The
 * places share one list of options, so the same event can be picked twice here; that is refused on
 * saving.
 */
function knopfGruppe({ angebot }: Logbuch.Knopfbelegung, feste: readonly string[]): Feldgruppe {
  const optionen = angebot.alle
    .filter(({ name }) => !feste.includes(name))
    .map(({ key, name }) => ({ wert: key, label: name }));
  const felder = PLAETZE.map(
    (key, i): Feld => ({
      key,
      label: `Knopf ${i + 1}`,
      typ: 'auswahl',
      optionen,
      leerText: '– leer –',
    }),
  );
  return { titel: 'Knöpfe im Cockpit', felder };
}
