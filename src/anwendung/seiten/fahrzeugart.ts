/*
 * Shows one kind of vehicle with its place in the tree, its origin, its use and the actions open
 * to it, and carries out its deletion. The page takes the kind from the management list, while
 * parents, children and descendants are looked up in the rules module by id. Two properties steer
 * what is offered: fixed groups can be neither renamed nor deleted, and a kind in use can be
 * hidden but not deleted. Deleting runs from the confirmed button to the data layer and then
 * either back to the list or to a message on this page.
 */
import type { Artenverwaltung } from '../../fahrzeuge/daten/fahrzeugarten.ts';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { ART_WEG } from '../../fahrzeuge/seiten/krumen.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { hilfe, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { type Fakt, fakten } from '../../kern/seiten/fakten.ts';
import { geheZu } from '../../kern/seiten/formular/index.ts';
import { h } from '../../kern/seiten/h.ts';
import { krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../kern/seiten/zustand.ts';
import { motorvorgabeBlock } from '../../zaehler/seiten/motorvorgabe.ts';

/**
 * Derived from the list's element type, so it follows any change to the management data.
 */
type Art = Artenverwaltung['arten'][number];

export async function seiteFahrzeugart(id: string): Promise<void> {
  // The engine default is requested before it is known whether the kind exists; for an unknown id
  // that result is simply dropped.
  const [{ arten }, motor] = await Promise.all([
    daten().fahrzeugartenVerwaltung(),
    daten().fahrzeugartMotor(id),
  ]);
  const art = arten.find((eintrag) => eintrag.id === id);
  if (!art) return nichtGefunden('Fahrzeugart nicht gefunden');
  seite(
    art.name,
    [
      krumen([...ART_WEG, [art.name]]),
      h('h1', { text: art.name }),
      art.ausgeblendet &&
        h('p', {
          class: 'hinweis',
          text: 'Diese Art ist ausgeblendet. Neue Fahrzeuge und neue Ereignisse bieten sie nicht an. Bestehende Fahrzeuge bleiben unverändert.',
        }),
      h('section', { class: 'block' }, fakten(angaben(art))),
      motorvorgabeBlock(id, motor),
      benutzt(art) &&
        hilfe(
          'Löschen geht nicht, weil diese Art oder eine Untergruppe von einem Fahrzeug benutzt wird. Du kannst sie ausblenden.',
        ),
      knopfreihe(aktionen(art)),
    ],
    leiste(verweis('Zur Liste', '#/fahrzeugarten')),
  );
}

function angaben(art: Art): Fakt[] {
  // Hidden children stay in the list with a mark, so nobody takes them for deleted.
  const untergruppen = Fahrzeugarten.kinder(art.id).map(({ name, ausgeblendet }) =>
    ausgeblendet ? `${name} (ausgeblendet)` : name,
  );
  const liste: Fakt[] = [
    { label: 'Stellung im Baum', text: stellung(art.id) },
    { label: 'Herkunft', text: herkunft(art) },
  ];
  // Kinds that cannot be chosen get no count at all, whereas a selectable kind without vehicles
  // says so in words: 0 gives "keines", 3 gives "3 (mit Untergruppen)".
  if (art.waehlbar) {
    const anzahl = art.fahrzeuge === 0 ? 'keines' : `${art.fahrzeuge} (mit Untergruppen)`;
    liste.push({ label: 'Fahrzeuge', text: anzahl });
  }
  if (untergruppen.length > 0) {
    liste.push({ label: 'Untergruppen', text: untergruppen.join(', ') });
  }
  return liste;
}

/** The names from the world down to the kind. */
function stellung(id: string): string {
  // The ancestors come from the bottom up, hence the reversal: c, b, a and the root become "A › B
  // › C". The root is dropped because it is no group a user would know.
  return Fahrzeugarten.vorfahren(id)
    .filter((vorfahr) => vorfahr !== Fahrzeugarten.WURZEL)
    .map((vorfahr) => Fahrzeugarten.artSicher(vorfahr).name)
    .reverse()
    .join(' › ');
}

/**
 * The fixed mark is tested first and wins over eigen.
 */
function herkunft({ fest, eigen }: Art): string {
  if (fest) return 'Feste Gruppe, nicht änderbar';
  return eigen ? 'Von dir angelegt' : 'Mitgelieferter Vorschlag';
}

/**
 * False for fixed groups even when vehicles use them, so the hint about deleting, which suggests
 * hiding instead, does not appear there.
 */
function benutzt({ fest, fahrzeuge }: Art): boolean {
  return !fest && fahrzeuge > 0;
}

/**
 * A null stands for an action not offered. The delete button requires a kind neither fixed nor in
 * use, so it never appears together with the hint that deleting is impossible.
 */
function aktionen(art: Art): (HTMLElement | null)[] {
  const umbenennen = art.ausgeblendet ? 'Umbenennen oder einblenden' : 'Umbenennen oder ausblenden';
  return [
    verweis('Untergruppe anlegen', `#/fahrzeugart/neu?eltern=${enc(art.id)}`),
    verweis('Schnellknöpfe im Cockpit', `#/schnellknoepfe/${enc(art.id)}`),
    art.fest ? null : verweis(umbenennen, `#/fahrzeugart/${enc(art.id)}/aendern`),
    art.fest || benutzt(art) ? null : loeschKnopf(art),
  ];
}

/**
 * The question names the kind and all its descendants, so that nobody loses subgroups unawares.
 * The names are gathered when the page is built, not at the click.
 */
function loeschKnopf({ id, name }: Art): HTMLElement {
  const namen = [id, ...Fahrzeugarten.nachkommen(id)].map(
    (artId) => Fahrzeugarten.artSicher(artId).name,
  );
  return aktionsknopf(
    'Löschen',
    'knopf gefahr',
    () => loeschen(id, name),
    `Gelöscht wird: ${namen.join(', ')}.\n\nKein Fahrzeug benutzt das. Das lässt sich nicht rückgängig machen. Löschen?`,
  );
}

async function loeschen(id: string, name: string): Promise<void> {
  const ergebnis = await daten().fahrzeugartLoeschen(id);
  // On failure the user stays on this page. The fallback text also replaces an empty message,
  // because of the || operator.
  if (!ergebnis.ok) {
    melden(ergebnis.fehler['allgemein'] || 'Das ging nicht.', { gelungen: false });
    return zeige();
  }
  melden(`„${name}“ ist gelöscht.`);
  return geheZu('#/fahrzeugarten');
}
