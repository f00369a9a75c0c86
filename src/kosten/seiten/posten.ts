/*
 * Shows a single post with its details, receipts and history, and offers to correct, hide or
 * delete it. The loaded post is handed from block to block, so apart from the loan notice nothing
 * more is read. Where the post is at home is worked out once and serves the crumbs, the way back
 * and the page after deleting. Parts that do not apply come out as null or false and are left to
 * the page builders to skip.
 */
import { aktivitaetAdresse } from '../../aktivitaeten/seiten/krumen.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { labelVon } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import {
  block,
  chip,
  eintraege,
  hilfe,
  hinweis,
  knopfreihe,
  kopfkarte,
} from '../../kern/seiten/bloecke.ts';
import { fakten } from '../../kern/seiten/fakten.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { type Krume, krumen, leiste, nichtGefunden, seite } from '../../kern/seiten/rahmen.ts';
import { verlaufBlock } from '../../kern/seiten/verlaufBlock.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import { enc } from '../../kern/seiten/wegweiser.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import { dokZeile } from '../../papiere/seiten/dokumente/bereich.ts';
import { zaehltMit } from '../regeln/geld.ts';
import * as Kosten from '../regeln/kosten/index.ts';
import type { PostenGeladen } from '../regeln/posten.ts';
import { KR_KOSTEN, kostenAdresse, postenAdresse, reisekasseAdresse } from './adressen.ts';
import { ausblendknopf } from './ausblenden.ts';
import { kostenPostenText } from './betraege.ts';

/**
 * Takes the place of the basis when no label is found for it, so the reader learns that the euros
 * were not entered.
 */
const GERECHNET =
  'Gerechnet mit dem Kurs der Kasse. Du kannst den Euro-Betrag von der Abrechnung nachtragen.';

export async function seitePosten(id: string): Promise<void> {
  const posten = await daten().kostenLaden(id);
  // Ends here for an unknown id, because everything below needs the loaded post.
  if (!posten) return nichtGefunden('Posten nicht gefunden');
  const { aktuell, verlauf } = posten;
  const name = nameVon(posten);
  const { krume, zurueck } = herkunft(posten);
  // Only posts of the group `instandhaltung` ask for the loan notice; for the others the read is
  // saved and `hinweis` gets null.
  const gehtHeim = aktuell.werte['gruppe'] === 'instandhaltung';
  const leihe = gehtHeim ? await daten().leihHinweis('kosten', id) : null;
  seite(
    name,
    [
      krumen([...KR_KOSTEN, krume, [name]]),
      hinweis(leihe),
      kopfkarte(
        `Kosten: ${gruppenname(posten)}`,
        name,
        !zaehltMit(aktuell.werte) && chip('ausgeblendet, rechnet nicht mit', 'warnung'),
        angaben(posten),
        hilfe(`Stand vom ${Hilfen.zeitpunkt(aktuell.erstelltAm)}, per Handeingabe`),
      ),
      korrekturBlock(posten, zurueck),
      belegeBlock(posten),
      verlauf.length > 1 && verlaufBlock(verlauf),
    ],
    leiste(
      verweis('Zurück', zurueck),
      verweis('Korrigieren', `${postenAdresse(id)}/aendern`, 'knopf'),
    ),
  );
}

/** An expense of a kitty is at home with its trip, every other post with its vehicle. */
function herkunft(posten: PostenGeladen): { krume: Krume; zurueck: string } {
  const { gruppe, aktivitaetId } = posten.aktuell.werte;
  // The group decides, not the activity: a `variabel` post that hangs on a trip still leads back
  // to the costs of its vehicle. A kitty post whose activity has no name gets the crumb
  // „Aktivität“.
  if (gruppe === 'reisekasse') {
    const id = alsText(aktivitaetId);
    const name = posten.aktivitaetName ?? 'Aktivität';
    return { krume: [name, aktivitaetAdresse(id)], zurueck: reisekasseAdresse(id) };
  }
  const zurueck = kostenAdresse(posten.fahrzeug.id);
  return { krume: [nameVon({ aktuell: posten.fahrzeugAktuell }), zurueck], zurueck };
}

/**
 * Lists every possible detail in display order and lets the filter at the end drop the empty ones.
 * A new detail therefore needs no condition of its own, as long as its text is empty or null when
 * there is nothing to show.
 */
function angaben(posten: PostenGeladen): HTMLElement {
  const { werte } = posten.aktuell;
  // `grundlageVon` takes a list of values, so the single one is wrapped.
  const grundlage = Kosten.grundlageVon([werte['grundlage']]);
  const alle: [label: string, text: Kind][] = [
    ['Gruppe', gruppenname(posten)],
    ['Art der Kosten', posten.artName],
    ['Betrag', kostenPostenText(werte)],
    ['Grundlage', labelVon(Kosten.GRUNDLAGEN, grundlage) ?? GERECHNET],
    ['Bezahlt mit', posten.zahlungName],
    ['Ort (Text)', alsText(werte['ortText'])],
    [
      'Fahrzeug',
      link('fahrzeug', posten.fahrzeug.id, nameVon({ aktuell: posten.fahrzeugAktuell })),
    ],
    ['Komponente', link('komponente', werte['komponenteId'], posten.komponenteName)],
    ['Aktivität', link('aktivitaet', werte['aktivitaetId'], posten.aktivitaetName)],
    ['Ort', link('ort', werte['ortId'], posten.ortName)],
    ['Besuch', link('besuch', werte['besuchId'], 'Besuch ansehen')],
    ['Vorgang in der Werkstatt', link('vorgang', werte['vorgangId'], posten.vorgangName)],
    ['Notiz', alsText(werte['notiz'])],
  ];
  // Drops null and the empty string alike, so a post without a place or note has no bare label
  // standing there.
  return fakten(alle.filter(([, text]) => text).map(([label, text]) => ({ label, text })));
}

/**
 * The button to hide reads its direction from `zaehltMit`, the same rule that sets the chip in the
 * head of the page, so both agree on whether the post counts.
 */
function korrekturBlock(posten: PostenGeladen, zurueck: string): HTMLElement {
  const { id } = posten.objekt;
  return block(
    'Falsch eingegeben?',
    hilfe(
      'Korrigieren ändert die Angaben, der frühere Stand bleibt im Verlauf. Ausblenden rechnet den Posten nicht mehr mit, er bleibt aber aufgehoben. Löschen entfernt ihn endgültig.',
    ),
    knopfreihe(
      verweis('Korrigieren', `${postenAdresse(id)}/aendern`),
      ausblendknopf(
        !zaehltMit(posten.aktuell.werte),
        'knopf leise',
        (aus) => daten().kostenAusblenden(id, aus),
        {
          aus: 'Der Posten ist ausgeblendet und rechnet nicht mehr mit. Er wird nicht gelöscht.',
          ein: 'Der Posten rechnet wieder mit.',
        },
      ),
      meldeknopf('Löschen', 'knopf gefahr', {
        frage: loeschfrage(posten),
        // Deleting removes the page's own subject, so the way on is `zurueck` and not this page.
        tun: () => daten().kostenLoeschen(id),
        meldung: () => 'Der Posten ist gelöscht.',
        danach: zurueck,
      }),
    ),
  );
}

/**
 * Names the consequences that apply to this post. A kitty post with two receipts gets all three
 * sentences; a `variabel` post without receipts gets only the last one, which points to hiding as
 * the milder way.
 */
function loeschfrage(posten: PostenGeladen): string {
  const { werte } = posten.aktuell;
  const anzahl = posten.dokumente.length;
  const belege = Hilfen.pluralisiert(anzahl, 'Foto oder Beleg', 'Fotos und Belege');
  const folgen = [
    anzahl > 0 && `Dabei verschwinden auch ${belege}.`,
    werte['gruppe'] === 'reisekasse' && 'Die Kasse der Reise rechnet danach ohne diesen Betrag.',
    'Das lässt sich nicht rückgängig machen. Soll er nur nicht mehr mitrechnen, wähle „Ausblenden“.',
  ];
  // Blank lines keep question, post and consequences apart in the plain text. The middle part
  // shows name and amount, so that the wrong post is noticed before the yes.
  return [
    'Diesen Posten wirklich löschen?',
    `${nameVon(posten)}: ${kostenPostenText(werte)}`,
    folgen.filter(Boolean).join(' '),
  ].join('\n\n');
}

/**
 * The hint relies on `eintraege` giving null or undefined for an empty list; an empty element
 * would suppress it.
 */
function belegeBlock({ objekt, dokumente }: PostenGeladen): HTMLElement {
  return block(
    'Fotos und Belege',
    eintraege(dokumente.map((dokument) => dokZeile(dokument))) ??
      hilfe(
        'Noch nichts abgelegt. Lege zum Beispiel ein Foto vom Beleg oder vom gekauften Stück ab, als Erinnerung.',
      ),
    knopfreihe(verweis('Foto oder Beleg hinzufügen', `${postenAdresse(objekt.id)}/dokument/neu`)),
  );
}

/**
 * Falls back to the raw value when the group is not in the table.
 */
function gruppenname({ aktuell: { werte } }: PostenGeladen): string {
  return labelVon(Kosten.alleGruppen(), werte['gruppe']) ?? alsText(werte['gruppe']);
}

/**
 * Without an id there is no link, and the null makes `angaben` leave out the whole row. The id is
 * typed unknown because it mostly comes from the stored values, hence the way through `alsText`
 * before encoding.
 */
function link(seite: string, id: unknown, text: string | null): HTMLElement | null {
  return id ? h('a', { href: `#/${seite}/${enc(alsText(id))}`, text }) : null;
}
