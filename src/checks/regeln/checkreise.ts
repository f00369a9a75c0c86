import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Tag } from '../../logbuch/regeln/geladen.ts';
import * as Gebiete from '../../orte/regeln/gebiete/index.ts';
import { type Gebietstand, type Ortstand, standVon } from '../../orte/regeln/saetze.ts';
import type { Herkunft, Tagesorte } from '../../routen/regeln/etappen/index.ts';
import type { Wegpunkt } from './reisecheck/index.ts';

/** What a check is about: a whole trip or one day of it, with the places and areas that it touches. */
export interface Checkreise {
  readonly a: AktivitaetGeladen;
  readonly tag: Tag | null;
  /** Where the two places of a day come from; nothing for a whole trip. */
  readonly herkunft: { readonly start: Herkunft | null; readonly ziel: Herkunft | null } | null;
  /** In the order of the trip. */
  readonly stationen: readonly Station[];
  /** The areas that the places lie in, each chain from the top down. */
  readonly ketten: readonly (readonly Gebiete.Pfadglied[])[];
  readonly gebiete: readonly Gebietstand[];
}

interface Station {
  readonly art: Wegpunkt['art'];
  readonly ort: Ortstand;
}

interface Listen {
  readonly orte: readonly Ortstand[];
  readonly gebiete: readonly Gebietstand[];
}

export function ganzeReise(a: AktivitaetGeladen, { orte, gebiete }: Listen): Checkreise {
  const { startOrtId, zwischenzielIds, zielOrtId } = a.aktuell.werte;
  const stationen = [
    ...station(orte, 'start', startOrtId),
    ...zwischenzielIds.flatMap((id) => station(orte, 'zwischenziel', id)),
    ...station(orte, 'ziel', zielOrtId),
  ];
  return { a, tag: null, herkunft: null, stationen, ketten: a.ortGebiete.ketten, gebiete };
}

/** `abgeleitet` are the places of the day as a stage; a hidden day has only those of its own. */
export function einTag(
  a: AktivitaetGeladen,
  tag: Tag,
  abgeleitet: Tagesorte | undefined,
  { orte, gebiete }: Listen,
): Checkreise {
  const { startOrtId, startHerkunft, zielOrtId, zielHerkunft } = abgeleitet ?? eigeneOrte(tag);
  const stationen = [...station(orte, 'start', startOrtId), ...station(orte, 'ziel', zielOrtId)];
  const { ketten } = Gebiete.kettenAusOrten({
    gebiete,
    orte: stationen.map(({ ort }) => ({
      id: ort.objekt.id,
      name: nameVon(ort),
      werte: ort.aktuell.werte,
    })),
    welt: a.fahrzeug.welt,
  });
  const herkunft = { start: startHerkunft, ziel: zielHerkunft };
  return { a, tag, herkunft, stationen, ketten, gebiete };
}

function station(orte: readonly Ortstand[], art: Station['art'], id: string | null): Station[] {
  const ort = id && standVon(orte, id);
  return ort ? [{ art, ort }] : [];
}

function eigeneOrte({ aktuell: { werte } }: Tag): Tagesorte {
  const startOrtId = werte.startOrtId || null;
  const zielOrtId = werte.zielOrtId || null;
  return {
    startOrtId,
    startHerkunft: startOrtId ? 'tag' : null,
    zielOrtId,
    zielHerkunft: zielOrtId ? 'tag' : null,
  };
}
