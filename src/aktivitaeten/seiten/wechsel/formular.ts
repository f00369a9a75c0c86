import { auswahl } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { beimOeffnen, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import type { Kind } from '../../../kern/seiten/h.ts';
import { wegZumFehlenden } from '../../../kern/seiten/verweis.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import * as Logbuch from '../../../logbuch/regeln/logbuch/index.ts';
import { verantwortlichenName, von } from '../../regeln/aktivitaeten/index.ts';
import { kannVerantworten } from '../../regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import { AB_FELDER, verantwortungKandidaten } from '../../regeln/uebergabe.ts';
import { esFehlt } from '../bausteine.ts';
import { aktivitaetAdresse, aktivitaetFehlt, unterAktivitaet } from '../krumen.ts';

/** Hands the responsibility over from a date and a time on, without a position. */
export async function verantwortungFormular(id: string): Promise<void> {
  const a = await daten().aktivitaetLaden(id);
  if (!a) return aktivitaetFehlt();
  const kandidaten = verantwortungKandidaten(a).map(({ person, rolleText }) => ({
    wert: person.id,
    label: `${person.name} (${rolleText})`,
  }));
  const felder = [auswahl('personId', 'Wer ist ab dann verantwortlich?', kandidaten), ...AB_FELDER];
  const start = beimOeffnen(() => wechselbeginn(a));
  einfachFormular({
    ...unterAktivitaet(a, 'Verantwortung wechseln'),
    werte: start,
    intro:
      kandidaten.length > 0
        ? absatz(
            `Zu jedem Zeitpunkt ist genau eine Person verantwortlich. Der Wechsel wird mit dem Zeitpunkt festgehalten. Wechseln können nur ${verantwortlichenName(a.fahrzeug.welt)} und Stellvertreter.`,
          )
        : keinStellvertreter(a),
    gruppen: () => (kandidaten.length > 0 ? [{ felder }] : []),
    nachwort: kandidaten.length > 0 && knopfreihe(alsStellvertreter(a)),
    speichern: (werte) =>
      daten().verantwortungWechseln(id, alsText(werte['personId']), {
        ...werte,
        zeitHerkunft: giltAbJetzt(a, werte, start) ? 'geraet' : 'hand',
      }),
    meldung: ({ pruefung }) => `Der Wechsel ist festgehalten.${pruefungSatz(pruefung)}`,
  });
}

/** What the page offers: now, or the first moment of a trip that has yet to begin. */
export function wechselbeginn({ status, verantwortung, aktuell }: AktivitaetGeladen) {
  // Of a trip that was moved without its crew, the first responsibility may have begun before it.
  const anfaenge = [von(aktuell.werte), verantwortung[0]?.ab ?? ''].toSorted();
  const ab = status === 'geplant' ? (anfaenge.at(-1) ?? '') : daten().jetztLokal();
  const [abDatum = '', abZeit = ''] = ab.split('T');
  return { abDatum, abZeit };
}

/** Whether date and time are still the „now“ that the page offered. */
export function giltAbJetzt(a: AktivitaetGeladen, werte: Rohwerte, start: Rohwerte): boolean {
  return a.status !== 'geplant' && AB_FELDER.every(({ key }) => werte[key] === start[key]);
}

/** What follows the message about a change when the qualification was checked. */
export function pruefungSatz(pruefung: Logbuch.WechselPruefung | null): string {
  const kurz = Logbuch.wechselPruefungKurz(pruefung);
  return kurz ? ` ${kurz}. Das ist ein Hinweis, der Wechsel ist nicht gesperrt.` : '';
}

export function keinStellvertreter(a: AktivitaetGeladen): HTMLElement | null {
  return esFehlt([
    'Es gibt keine andere Person, die verantwortlich werden könnte. Füge zuerst einen Stellvertreter hinzu.',
    [alsStellvertreter(a), neuerStellvertreter(a)],
  ]);
}

export function neuerStellvertreter({ aktivitaet }: AktivitaetGeladen): Kind {
  const neu = aktivitaetAdresse(aktivitaet.id, 'besatzung/neu?rolle=stellvertreter');
  return wegZumFehlenden('Person hinzufügen', neu);
}

/** Whoever is on board already only lacks the role. */
export function alsStellvertreter({ besatzung }: AktivitaetGeladen): Kind[] {
  return besatzung
    .filter((mitglied) => !kannVerantworten(mitglied))
    .map(({ besatzung: { id }, person }) =>
      wegZumFehlenden(
        `${person.name} als Stellvertreter`,
        `#/besatzung/${enc(id)}/aendern?rolle=stellvertreter`,
      ),
    );
}
