// What holds for the stored records, whatever the user has done.
import { verbleibVon } from '../../src/kern/regeln/dokumente.ts';
import { gruppiere } from '../../src/kern/regeln/listen.ts';
import type { Tabelle } from '../../src/kern/regeln/tabellen.ts';
import { OBJEKTTYPEN, tabelleVon } from '../../src/kern/regeln/verlauf.ts';

export type Bestand = Partial<Record<Tabelle, readonly object[]>>;

const KENNUNG = /[a-z]+-[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g;
/** A day that was prepared is named by its trip and its date. */
const VORBEREITET = /(?:tg|vl-tg)-[0-9a-f-]{36}-\d{4}-\d\d-\d\d(-\d+)?/g;

/** The stores of numbered entries, each with the fields that say whose they are. */
const VERLAEUFE: readonly (readonly [Tabelle, ...string[]])[] = [
  ['verlaeufe', 'objektTyp', 'objektId'],
  ['eintraege', 'fahrzeugId'],
  ['komponenteneintraege', 'komponenteId'],
  ['zaehlerstaende', 'zaehlerId'],
];

/** Where an identifier may outlive its record. */
const DARF_INS_LEERE: readonly RegExp[] = [
  // Names a device, not a record.
  /\.(geraet|geraetId|mobGeraet|waechter)$/,
  // An event goes on naming the post that it created.
  /^verlaeufe\(ereignis\)\.werte\.kostenId$/,
  // No event, former supply or former place keeps a component from being deleted.
  /^verlaeufe\(ereignis\)\.werte\.tankId$/,
  /^komponenteneintraege.*\.(quellen|vonParentId|nachParentId)$/,
  // Only a list of switches not to show.
  /^einstellungen\(cockpit-verbraucher\)/,
  // No activity or vehicle is ever deleted, and only its own pages write these.
  /^einstellungen\((teil-)?(kreuzen|steuerkurs|wache|notfunk)-/,
];

export function bestandsmaengel(bestand: Bestand): string[] {
  const maengel = [verzaehlt, ohneVerlauf, insLeere, ohneVerbleib].flatMap((pruefen) =>
    pruefen(bestand),
  );
  return [...new Set(maengel)];
}

function verzaehlt(bestand: Bestand): string[] {
  return VERLAEUFE.flatMap(([tabelle, ...felder]) => {
    const wessen = (satz: object) => felder.map((feld) => Reflect.get(satz, feld)).join(' ');
    return [...gruppiere(bestand[tabelle] ?? [], wessen)].flatMap(([objekt, eintraege]) => {
      const nummern = eintraege.map((satz) => Reflect.get(satz, 'nr')).sort((a, b) => a - b);
      return nummern.every((nr, i) => nr === i + 1) ? [] : `numbers ${nummern}: ${objekt}`;
    });
  });
}

function ohneVerlauf(bestand: Bestand): string[] {
  const mitEintrag = new Set(
    VERLAEUFE.flatMap(([tabelle, ...felder]) =>
      (bestand[tabelle] ?? []).map((satz) => Reflect.get(satz, felder.at(-1) ?? '')),
    ),
  );
  // A change of responsibility gets its first entry when it is corrected.
  const typen = OBJEKTTYPEN.filter((typ) => typ !== 'verantwortung');
  return [...typen.map(tabelleVon), 'komponenten' as const]
    .filter((tabelle) => bestand[tabelle]?.some((satz) => !mitEintrag.has(Reflect.get(satz, 'id'))))
    .map((tabelle) => `no history: ${tabelle}`);
}

function insLeere(bestand: Bestand): string[] {
  const texte = Object.entries(bestand).flatMap(([tabelle, saetze]) =>
    saetze.flatMap((satz) => {
      const art = Reflect.get(satz, tabelle === 'einstellungen' ? 'id' : 'objektTyp') ?? '';
      return [...texteIn(satz, `${tabelle}(${art})`)];
    }),
  );
  const vorhanden = new Set(texte.flatMap(([ort, text]) => (/\.(id|wert)$/.test(ort) ? text : [])));
  return texte
    .filter(([, text]) => kennungenIn(text).some((kennung) => !vorhanden.has(kennung)))
    .map(([ort]) => ort.replace(KENNUNG, '…'))
    .filter((ort) => !DARF_INS_LEERE.some((muster) => muster.test(ort)))
    .map((ort) => `points at nothing: ${ort}`);
}

function kennungenIn(text: string): string[] {
  const tage = text.match(VORBEREITET) ?? [];
  return [...tage, ...(text.replace(VORBEREITET, '').match(KENNUNG) ?? [])];
}

/** Somebody must have said whether a document leaves the device. */
function ohneVerbleib({ einstellungen = [] }: Bestand): string[] {
  const ids = einstellungen.map((dokument) => String(Reflect.get(dokument, 'id')));
  return ids.filter((id) => !verbleibVon(id)).map((id) => `goes nobody knows where: ${id}`);
}

function* texteIn(wert: unknown, ort: string): Generator<readonly [string, string]> {
  if (typeof wert === 'string') yield [ort, wert];
  if (typeof wert !== 'object' || wert === null) return;
  for (const [key, inhalt] of Object.entries(wert)) {
    yield* texteIn(inhalt, Array.isArray(wert) ? ort : `${ort}.${key}`);
  }
}
