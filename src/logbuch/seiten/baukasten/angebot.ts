import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { type Segelangebot, segelFragen } from '../../../cockpit/regeln/segeln/fragen.ts';
import { istManoever } from '../../../cockpit/regeln/segeln/index.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { bewirkt, fragt, zusammenstellungVon } from '../../regeln/baukasten/ablauf.ts';
import type { EreignisGeladen } from '../../regeln/geladen.ts';

/** An event, what its kind asks, and all that the questions offer to choose from. */
export type Angebot = Awaited<ReturnType<typeof angebotLesen>>;

/** Reads only what the kind's questions need. */
export async function angebotLesen(geladen: EreignisGeladen, aktivitaet: AktivitaetGeladen) {
  const z = zusammenstellungVon(geladen);
  const fahrzeugId = aktivitaet.fahrzeug.id;
  const wenn = <T>(fragen: string[], lesen: () => Promise<readonly T[]>) =>
    fragen.some((frage) => fragt({ z }, frage)) ? lesen() : [];
  const { aktivitaetId, abschnittId } = geladen.ereignis;
  const vorbelegung = fragt({ z }, 'zielOrt')
    ? await daten().ablegenVorbelegung(aktivitaetId, abschnittId)
    : null;
  const [kette, tanks, vorgaenge, stoffe, verbraucher, orte, angemeldet, segel] = await Promise.all(
    [
      daten().versorgungKette(fahrzeugId),
      wenn(['tank'], () => daten().tankAuswahl(fahrzeugId)),
      wenn(['vorgang'], () => daten().vorgangAuswahl(fahrzeugId)),
      wenn(['stoff'], () => daten().stoffeListe()),
      wenn(['verbraucher'], () => daten().verbraucherAuswahl(fahrzeugId)),
      wenn(['zielOrt'], () => daten().orteListe()),
      daten().istAngemeldet(),
      istManoever(z) ? segelangebot(fahrzeugId) : null,
    ],
  );
  const einschaltbare = bewirkt({ z }, 'verbraucherEin') ? verbraucher : [];
  const kontexte = await Promise.all(
    einschaltbare.map(({ id }) => daten().verbraucherEinschaltenKontext(id)),
  );
  const einschalten = kontexte.filter((kontext) => kontext.ok);
  return {
    geladen,
    z,
    kette,
    tanks,
    vorgaenge,
    stoffe,
    verbraucher,
    orte,
    tagesziel: vorbelegung?.zielOrtId,
    einschalten,
    angemeldet,
    segelfragen: segel && segelFragen(z, geladen, segel),
  };
}

async function segelangebot(fahrzeugId: string): Promise<Segelangebot> {
  const [liste, regel] = await Promise.all([
    daten().segelListe(fahrzeugId),
    daten().segelEinstellungen(),
  ]);
  const ids = liste.map(({ id }) => id);
  return { liste, stand: await daten().segelLage(fahrzeugId, ids), regel };
}

/** The only possibility is chosen beforehand; of several, none. */
export function einzigeId(liste: readonly { readonly id: string }[]): string {
  return (liste.length === 1 && liste[0]?.id) || '';
}
