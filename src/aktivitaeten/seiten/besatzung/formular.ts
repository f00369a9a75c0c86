/*
 * Provides the two forms for a crew entry: adding a person to an activity and editing an existing
 * entry. `besatzungFormular` picks one by mode; each loads its data first, stops with a not-found
 * page if there is none, and then gives `einfachFormular` the values, field groups and save call.
 * Responsibility itself is never assigned here; the forms only point to the page where it changes
 * hands. Both take a preselected role from the address if it is one they offer.
 */
import { auswahl, type Feld, type Wahl } from '../../../kern/regeln/feld.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import {
  einfachFormular,
  type Feldgruppe,
  KEINE_AENDERUNG,
} from '../../../kern/seiten/formular/index.ts';
import { nichtGefunden } from '../../../kern/seiten/rahmen.ts';
import { wegZumFehlenden } from '../../../kern/seiten/verweis.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { alsWahl } from '../../../orte/regeln/namen.ts';
import type { Benannt } from '../../regeln/aktivitaet.ts';
import { ROLLEN } from '../../regeln/aktivitaeten/index.ts';
import { DABEI_FELDER } from '../../regeln/besatzung.ts';
import type { AktivitaetGeladen } from '../../regeln/geladen.ts';
import { letzteVerantwortung } from '../../regeln/uebergabe.ts';
import { esFehlt, fett, keinePerson } from '../bausteine.ts';
import { aktivitaetAdresse, unterAktivitaet } from '../krumen.ts';

/** Nobody is made responsible here: that is a change with a moment of its own. */
const ROLLEN_WAHL: readonly Wahl[] = ROLLEN.filter(({ wert }) => wert !== 'verantwortlich');

const ROLLE: Feld = {
  key: 'rolle',
  label: 'Rolle',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: ROLLEN_WAHL,
};

/**
 * Only the first of these fields carries the hint, which speaks for the whole group. The copy
 * leaves the shared `DABEI_FELDER` untouched.
 */
const DABEI: readonly Feld[] = DABEI_FELDER.map((feld, i) =>
  i > 0 ? feld : { ...feld, hilfe: 'Freiwillig, wenn die Person nicht die ganze Zeit dabei ist' },
);

const ENTFERNT: Feld = {
  key: 'entfernt',
  label: 'Ist die Person dabei?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [
    { wert: 'nein', label: 'Ja, dabei' },
    { wert: 'ja', label: 'Nicht mehr dabei' },
  ],
  hilfe:
    '„Nicht mehr dabei“ nimmt die Person aus der ganzen Aktivität, auch beim Teilen der Kosten. Geht sie nur früher von Bord, trage oben „Dabei bis“ ein.',
};

/** `id` names the activity for a new member, otherwise the entry of the crew. */
export function besatzungFormular(modus: 'neu' | 'aendern', id: string): Promise<void> {
  // The meaning of `id` changes with the mode, so swapping the two calls would look up an activity
  // under a crew id or the reverse.
  return modus === 'neu' ? hinzufuegen(id) : aendern(id);
}

async function hinzufuegen(id: string): Promise<void> {
  const [a, personen] = await Promise.all([daten().aktivitaetLaden(id), daten().personenListe()]);
  if (!a) return nichtGefunden('Nicht gefunden');
  // `a.besatzung` holds only members who are not removed, so somebody marked as no longer there
  // can be picked again. When nobody is left, the introduction offers the way to create a person
  // instead.
  const freie = personen
    .map(alsWahl)
    .filter(({ wert }) => !a.besatzung.some(({ person }) => person.id === wert));
  einfachFormular({
    ...unterAktivitaet(a, 'Person hinzufügen'),
    werte: { rolle: gewuenschteRolle() ?? 'crew' },
    intro:
      freie.length > 0
        ? absatz(
            'Jede Person steht nur einmal in der Besatzung. Die Crew ist beliebig austauschbar. Stellvertreter können später verantwortlich werden.',
          )
        : esFehlt(
            keinePerson('Alle Personen sind schon dabei, oder es gibt noch keine weitere Person.'),
          ),
    gruppen: () => [{ felder: [auswahl('personId', 'Person', freie), ROLLE, ...DABEI] }],
    speichern: (werte) => daten().besatzungHinzufuegen(id, alsText(werte['personId']), werte),
    meldung: () => 'Person hinzugefügt.',
  });
}

async function aendern(id: string): Promise<void> {
  const geladen = await daten().besatzungLaden(id);
  if (!geladen) return nichtGefunden('Nicht gefunden');
  const { person, aktuell, rolleText } = geladen.mitglied;
  // `ROLLE` has no option for "verantwortlich", so for such an entry the field is left out and the
  // stored role stays in the form's values.
  const festeRolle = aktuell.werte.rolle === 'verantwortlich';
  // A role from the address wins over the stored one, except for whoever is responsible. With
  // `rolle=verantwortlich` in the address, `gewuenschteRolle` finds no match and the stored role
  // remains.
  einfachFormular({
    ...unterAktivitaet(geladen.a, 'Besatzung ändern'),
    werte: { ...aktuell.werte, rolle: (!festeRolle && gewuenschteRolle()) || aktuell.werte.rolle },
    intro: absatz(
      fett(person.name),
      festeRolle && ` ist ${rolleText}. Die Rolle ändert sich über „Verantwortlicher Wechsel“.`,
    ),
    // Works on the current input, so the notice from `erstWechseln` comes and goes as the answers
    // change. `neuzeichnenBei` must name the fields that function reads, or the notice would lag
    // behind.
    gruppen: ({ werte }) => [
      { felder: [...(festeRolle ? [] : [ROLLE]), ...DABEI, ENTFERNT] },
      ...erstWechseln(geladen.a, person, werte),
    ],
    neuzeichnenBei: ['rolle', 'entfernt'],
    // `aktuell` is the entry as loaded when the form opened, passed along beside the new values.
    speichern: (werte) => daten().besatzungAendern(id, werte, aktuell),
    meldung: ({ geaendert }) => (geaendert ? 'Gespeichert.' : KEINE_AENDERUNG),
  });
}

/** Whoever is responsible can neither go nor become crew. */
function erstWechseln(a: AktivitaetGeladen, { id, name }: Benannt, werte: Rohwerte): Feldgruppe[] {
  const geht = werte['entfernt'] === 'ja' || werte['rolle'] === 'crew';
  // Asks for the last responsibility rather than the stored role or `verantwortlichJetzt`. The
  // notice needs both conditions: a person who leaves without holding it gets none, nor does a
  // holder who stays in another role.
  if (!geht || letzteVerantwortung(a.verantwortung)?.personId !== id) return [];
  const wechsel = aktivitaetAdresse(a.aktivitaet.id, 'verantwortung');
  const hinweis = [
    `${name} ist noch verantwortlich. Wechsle zuerst, danach geht es hier weiter. `,
    wegZumFehlenden('Verantwortung wechseln', wechsel),
  ];
  // A group without fields, there just to carry the notice and its link.
  return [{ hinweis, felder: [] }];
}

/** The role that the page lacks which led here. */
function gewuenschteRolle(): string | undefined {
  // Looking the value up in `ROLLEN_WAHL` instead of using it directly means that an unknown or
  // absent parameter gives undefined, and callers fall back to their own default.
  return ROLLEN_WAHL.find(({ wert }) => wert === hashParam('rolle'))?.wert;
}
