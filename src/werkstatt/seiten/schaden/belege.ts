/*
 * Shows the photos and receipts of a damage report and takes in new ones. The rows stand at once
 * with their links; the pictures are loaded one by one afterwards, and printing waits for them.
 * New files go through ablegen, and the page is then drawn again so that they appear in the list.
 */
import { aufgezaehlt } from '../../../kern/regeln/werte.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { absatz, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { dateiVorschau } from '../../../kern/seiten/dateien/dateiOeffnen.ts';
import { bilderDruckfertig } from '../../../kern/seiten/dateien/druckfertig.ts';
import { dateiknopf } from '../../../kern/seiten/felder/bausteine.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { kurzMeldung } from '../../../kern/seiten/kurzMeldung.ts';
import { rueckmeldung } from '../../../kern/seiten/rueckmeldung.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import type { Beleg, BerichtGeladen } from '../../regeln/schadensbericht/bericht.ts';
import { vorgangAdresse } from '../vorgaenge/bereich.ts';
import { abgelegtText, ablegen } from './ablegen.ts';

/** The photos and receipts of a report. The pictures follow once the page stands. */
export function belegeAbschnitt({ bericht, vorgang }: BerichtGeladen, belege: readonly Beleg[]) {
  // Receipt and row are kept as pairs, so that a picture loaded later finds the row it belongs to.
  const zeilen = belege.map((beleg) => ({ beleg, zeile: belegZeile(beleg) }));
  const element = h(
    'section',
    { class: belege.length === 0 && 'nur-bildschirm' },
    h('h3', { text: 'Belege und Fotos' }),
    h(
      'div',
      { class: 'steuerung nur-bildschirm' },
      vorgang &&
        absatz('Störung dazu: ', h('a', { href: vorgangAdresse(vorgang.id), text: vorgang.name })),
      hinzufuegen(bericht.id),
    ),
    belege.length > 0
      ? h(
          'ol',
          { class: 'belege' },
          zeilen.map(({ zeile }) => zeile),
        )
      : hilfe('Noch kein Foto und kein Beleg. Nimm ein Foto auf oder wähle eine Datei.'),
  );
  // The tail of a chain of promises. It starts out resolved, so druckfertig does not wait for a
  // report without pictures.
  let gezeigt = Promise.resolve();
  return {
    element,
    // To be called once the element is in the page: bildZeigen gives up on rows that are not
    // connected, and no picture would appear.
    bilderZeigen(): void {
      for (const { beleg, zeile } of zeilen) {
        // Each picture waits for the one before, so only one is loaded at a time. A failed load
        // turns into null in bildZeigen and does not break the chain for the rest.
        if (beleg.istBild) gezeigt = gezeigt.then(() => bildZeigen(beleg, zeile));
      }
    },
    async druckfertig(): Promise<void> {
      // First the chain, so that the pictures are in the element, and only then are they made
      // ready; the other way round the late ones would be missed.
      await gezeigt;
      await bilderDruckfertig(element);
    },
  };
}

function belegZeile({ id, bezeichnung, art }: Beleg): HTMLElement {
  return h(
    'li',
    null,
    absatz(h('a', { href: `#/dokument/${enc(id)}`, text: bezeichnung }), art && ` (${art})`),
  );
}

async function bildZeigen({ id, bezeichnung }: Beleg, zeile: HTMLElement): Promise<void> {
  // Whether the row is still in the page is asked twice: before loading, to spare the work for a
  // page already left, and afterwards, since the user may have gone on during the wait.
  const inhalt =
    zeile.isConnected &&
    (await daten()
      .schadensberichtBeleg(id)
      .catch(() => null));
  if (!zeile.isConnected) return;
  const bild = inhalt
    ? dateiVorschau({ inhalt }, `Foto: ${bezeichnung}`)
    : hilfe('Das Foto liegt nicht auf diesem Gerät.');
  if (bild instanceof HTMLImageElement) bild.loading = 'lazy';
  zeile.append(bild ?? '');
}

function hinzufuegen(berichtId: string): Kind {
  const antwort = rueckmeldung();
  const onchange = async (ereignis: Event) => {
    // Taken before the first await, because the browser resets currentTarget once the event has
    // been dispatched.
    const eingabe = ereignis.currentTarget as HTMLInputElement;
    // Copied into an array before the input is emptied below, which would empty its file list too.
    const dateien = [...(eingabe.files ?? [])];
    // Otherwise choosing the same file again would do nothing.
    eingabe.value = '';
    if (dateien.length === 0) return;
    antwort.status(
      dateien.length === 1 ? 'Das Foto wird abgelegt …' : 'Die Dateien werden abgelegt …',
    );
    const ablage = await ablegen(berichtId, dateien);
    // Only the first reason is told, even if several files failed. With three files and one
    // failure the message says that two were filed, followed by that reason.
    const [grund] = ablage.fehler;
    const eroeffnet = ablage.stoerungNeu && 'Die Störung dazu wurde angelegt.';
    const meldung = aufgezaehlt([abgelegtText(ablage), eroeffnet, grund], ' ');
    // Whoever left the page meanwhile stays where he went.
    if (!eingabe.isConnected) return kurzMeldung(meldung);
    // With nothing filed the page has nothing new to show, so the error stays beside the buttons
    // and no redraw wipes it away.
    if (ablage.abgelegt === 0) return antwort.fehler(meldung);
    // A partial success is reported as not fully gelungen, yet the page is redrawn for the files
    // that did arrive.
    melden(meldung, { gelungen: !grund });
    await zeige();
  };
  return [
    knopfreihe(
      dateiknopf('Foto aufnehmen', { accept: 'image/*', capture: 'environment', onchange }),
      dateiknopf('Aus Datei', { accept: 'image/*,application/pdf', multiple: true, onchange }),
    ),
    antwort.zeilen,
  ];
}
