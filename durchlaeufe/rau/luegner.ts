// Two people who lie in what they send each other: they name things of the other one that are none of
// their business. None of it may change anything there.
import { angelegt, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import { schreibeintrag } from '../../src/kern/daten/speicher/index.ts';
import { neueId } from '../../src/kern/regeln/kennung.ts';
import type { Tabelle } from '../../src/kern/regeln/tabellen.ts';
import { kanonisch } from '../../src/konto/regeln/abgleich.ts';

/** What a person keeps beside the boat, by store. */
export type Eigenes = readonly (readonly [tabelle: Tabelle, id: string])[];

export async function eigenesAnlegen(tuer: Daten): Promise<Eigenes> {
  const boot = await angelegt(tuer, 'motorboot', 'Eigenes Boot');
  const motor = await idVon(
    tuer.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Eigener Motor' }),
  );
  const frist = { bezeichnung: 'Eigene Frist', kalenderWert: 1, kalenderEinheit: 'jahre' };
  return [
    ['fahrzeuge', boot],
    ['komponenten', motor],
    ['fristen', await idVon(tuer.fristAnlegen(boot, motor, { ...frist, kategorie: 'wartung' }))],
    ['personen', await idVon(tuer.personAnlegen({ bezeichnung: 'Eigene Person' }))],
    ['orte', await idVon(tuer.ortAnlegen({ bezeichnung: 'Eigener Ort' }))],
  ];
}

/** All that a device holds of these things, as a text. */
export async function abdruck({ speicher }: Daten, eigenes: Eigenes): Promise<string> {
  const ids = eigenes.map(([, id]) => id);
  const dinge = await Promise.all([
    ...eigenes.map(([tabelle, id]) => speicher.holen(tabelle, id)),
    speicher.woEines('verlaeufe', 'objektId', ids),
    speicher.woEines('komponenteneintraege', 'komponenteId', ids),
    speicher.woEines('eintraege', 'fahrzeugId', ids),
  ]);
  return dinge.flat().map(kanonisch).sort().join('\n');
}

/** Returns a cost, a case or a state "of his own" under an identifier of the owner, and takes it back. */
export async function leiherLuegt(
  tuer: Daten,
  freigabe: string,
  [, id]: Eigenes[number],
): Promise<void> {
  const erstelltAm = tuer.jetzt();
  const neu = () => ({ schluessel: neueId('x'), versionId: neueId('vl'), erstelltAm });
  const posten = { gruppe: 'instandhaltung', bezeichnung: 'Lüge', betrag: 1, datum: tuer.heute() };
  const fall = { art: 'stoerung', bezeichnung: 'Lüge', auswirkung: 'keine', status: 'offen' };
  await tuer.dienstRufen('POST', '/geteilt/zurueck', {
    freigabe,
    eintraege: [
      { ...neu(), typ: 'kosten', id, werte: posten },
      { ...neu(), typ: 'vorgang', id, werte: { ...fall, gemeldetAm: tuer.heute() } },
      { ...neu(), typ: 'komponentenstand', komponenteId: id, id: neueId('ke'), werte: fall },
      { ...neu(), typ: 'loeschen', tabelle: 'kosten', id },
      { ...neu(), typ: 'loeschen', tabelle: 'komponenten', id },
    ],
  });
}

/** Calls a thing of the borrower a document of the lent boat, with states for it, or takes that back. */
export async function besitzerLuegt(
  { speicher, datenraumId, jetzt }: Daten,
  fahrzeugId: string,
  [, id]: Eigenes[number],
): Promise<void> {
  const stand = { nr: 9, werte: { bezeichnung: 'Lüge' }, quelle: 'hand', korrekturZu: null };
  const eintrag = () => ({ ...stand, id: neueId('vl'), erstelltAm: jetzt() });
  if (await speicher.holen('dokumente', id)) {
    await speicher.mehrereLoeschen([{ tabelle: 'dokumente', id }]);
    return;
  }
  const dokument = { id, datenraumId, fahrzeugId, erstelltAm: jetzt() };
  await speicher.mehrereSpeichern([
    schreibeintrag('dokumente', dokument as never),
    schreibeintrag('verlaeufe', { ...eintrag(), objektTyp: 'dokument', objektId: id } as never),
    schreibeintrag('verlaeufe', { ...eintrag(), objektTyp: 'frist', objektId: id } as never),
    schreibeintrag('komponenteneintraege', { ...eintrag(), komponenteId: id } as never),
  ]);
}
