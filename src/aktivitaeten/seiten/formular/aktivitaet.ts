import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { krumen } from '../../../kern/seiten/rahmen.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { VORSCHLAEGE_ARTEN } from '../../regeln/aktivitaeten/index.ts';
import { passendeArten } from '../../regeln/arten.ts';
import type { Aktivitaetskontext } from '../../regeln/eingabe.ts';
import { esFehlt, keinePerson, keinFahrzeug, type Voraussetzung } from '../bausteine.ts';
import { aktivitaetAdresse, aktivitaetFehlt, KR_AKTIVITAETEN, unterAktivitaet } from '../krumen.ts';
import { aktivitaetGruppen, waehlbaresFahrzeug } from './felder.ts';

/** `id` names the vehicle to begin with for a new activity, otherwise the activity. */
export async function aktivitaetFormular(modus: 'neu' | 'aendern', id: string): Promise<void> {
  const ctx = await daten().aktivitaetKontext();
  return modus === 'neu' ? planen(ctx, id) : aendern(ctx, id);
}

function planen(ctx: Aktivitaetskontext, fahrzeugId: string): void {
  const titel = 'Aktivität planen';
  einfachFormular({
    titel,
    krumen: krumen([...KR_AKTIVITAETEN, [titel]]),
    zurueck: '#/aktivitaeten',
    werte: { fahrzeugId: waehlbaresFahrzeug(ctx, fahrzeugId) },
    intro:
      esFehlt(...voraussetzungen(ctx, null), ctx.personen.length === 0 && keinePerson()) ??
      absatz(
        'Nenne Name, Art, Fahrzeug, Zeitraum und wer verantwortlich ist. Alles Weitere kannst du später ergänzen. Die Besatzung fügst du danach hinzu.',
      ),
    gruppen: ({ werte }) => aktivitaetGruppen(ctx, werte, null),
    neuzeichnenBei: ['fahrzeugId'],
    speichern: async (werte) => {
      const neu = await daten().aktivitaetAnlegen(werte);
      return neu.ok ? { ...neu, a: await daten().aktivitaetLaden(neu.id) } : neu;
    },
    // A trip that runs already opens with its cockpit.
    meldung: ({ a }) =>
      `Aktivität angelegt. Die Prüfung steht ${a?.status === 'laeuft' ? 'im Logbuch' : 'unten'}.`,
    danach: ({ id }) => aktivitaetAdresse(id),
  });
}

async function aendern(ctx: Aktivitaetskontext, id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  const bisher = a.aktuell.werte;
  einfachFormular({
    ...unterAktivitaet(a, 'Aktivität ändern'),
    werte: { ...bisher, fahrzeugId: waehlbaresFahrzeug(ctx, bisher.fahrzeugId) },
    intro: esFehlt(...voraussetzungen(ctx, bisher.artId)),
    gruppen: ({ werte }) => aktivitaetGruppen(ctx, werte, bisher),
    neuzeichnenBei: ['fahrzeugId'],
    speichern: (werte) => daten().aktivitaetAendern(id, werte, a.aktuell),
    meldung: aenderungsmeldung,
  });
}

function voraussetzungen(ctx: Aktivitaetskontext, eigeneArt: string | null) {
  return [
    passendeArten(ctx.arten, null, [eigeneArt]).length === 0 && keineArt(),
    ctx.fahrzeuge.length === 0 && keinFahrzeug(),
  ];
}

function keineArt(): Voraussetzung {
  const text = `Vorschläge übernehmen (${VORSCHLAEGE_ARTEN.join(', ')})`;
  const knopf = aktionsknopf(text, 'knopf leise', async () => {
    await daten().aktivitaetsartenAusVorschlaegen();
    await zeige();
  });
  return ['Es gibt noch keine Art von Aktivität. ', knopf];
}
