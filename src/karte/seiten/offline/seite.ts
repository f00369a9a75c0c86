/*
 * Shows which tiles of an activity are in the device and lets the user fetch or delete them. The
 * stored record is compared with the cache, the fetch block is built from the map data, and only
 * after the page stands does it start to watch the fetch, whose progress goes to `stand` of that
 * block. When the page's own fetch ends or its tiles are deleted, `erneuern` reports the result
 * and builds the page again, so the stock is counted afresh.
 */
import { aktivitaetAdresse, aktivitaetFehlt } from '../../../aktivitaeten/seiten/krumen.ts';
import { datum, pluralisiert } from '../../../kern/regeln/hilfen/index.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import { beimVerlassen, zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import { absatz, block, klappe, knopfreihe, leer } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { daten, melden } from '../../../kern/seiten/zustand.ts';
import { groesseText, QUELLE } from '../../regeln/karte/index.ts';
import { abrufText, istVollstaendig, type Offlinekarte } from '../../regeln/kartenablage.ts';
import { ablage } from '../ablage.ts';
import { kartenKrumen } from '../krumen.ts';
import { zuschauen } from './abruf.ts';
import { holenBlock } from './holen.ts';

const TITEL = 'Offline-Karte';

export async function seiteKarteOffline(id: string): Promise<void> {
  // Remembered before the first wait, as the address to which later results belong.
  const adresse = location.hash;
  const kd = await daten().kartenDaten(id);
  if (!kd.ok) return aktivitaetFehlt();
  const info = await daten().karteInfo(id);
  // Without a record the list is empty.
  const vorhanden = await ablage().vorhanden(info?.keys ?? []);
  const zurKarte = aktivitaetAdresse(id, 'karte');
  const holen = holenBlock(kd);
  const erneuern = async (meldung: string, gelungen = true) => {
    // A fetch or a deletion can end after the user has gone to another page. That page must
    // neither show this message nor be rebuilt.
    if (location.hash !== adresse) return;
    melden(meldung, { gelungen });
    await zeige();
  };
  seite(
    TITEL,
    [
      kartenKrumen(kd.aktivitaet, ['Karte', zurKarte], [TITEL]),
      h('h1', { text: TITEL }),
      absatz(
        'Damit die Karte unterwegs ohne Netz funktioniert, holst du sie vorher, solange du Netz hast. Geholt wird nur ein Streifen entlang deiner Route, keine Weltkarte.',
      ),
      bestand(info, vorhanden, info && loeschknopf(id, erneuern)),
      holen.inhalt,
      herkunft(),
    ],
    leiste(verweis('Zurück zur Karte', zurKarte)),
  );
  zuschauen({
    stand: holen.stand,
    // The end of another activity's fetch changes nothing in this stock, so it only frees the
    // buttons. Rebuilding would also discard the level that the user has chosen here.
    ende: (fuer, abruf) =>
      fuer === id ? erneuern(abrufText(abruf), istVollstaendig(abruf)) : holen.stand(null),
  });
  // Without this the watcher would go on writing to a page that has been left.
  beimVerlassen(() => zuschauen(null));
}

/** Promises only what the cache really has: the document may have come with a backup. */
function bestand(info: Offlinekarte | null, vorhanden: number, loeschen: Kind): Kind {
  // A record without tiles still passes its delete button on, so that it can be removed. Without a
  // record `loeschen` is null.
  if (!info || vorhanden === 0) {
    return [leer('Für diese Aktivität ist noch keine Offline-Karte im Gerät.'), loeschen];
  }
  // The record knows only the total size, so the share of the tiles present is estimated: 4096
  // bytes for 2 tiles, of which 1 is there, give 2048. The divisor cannot be zero, because tiles
  // were found among these keys.
  const groesse = groesseText(Math.round((info.bytes * vorhanden) / info.keys.length));
  const am = datum(lokalesDatum(info.geladenAm));
  return block(
    'Schon im Gerät',
    absatz(`${kacheln(vorhanden)}, etwa ${groesse}, zuletzt geholt am ${am}.`),
    loeschen,
  );
}

function loeschknopf(id: string, erneuern: (meldung: string) => Promise<void>): Kind {
  return knopfreihe(
    aktionsknopf(
      'Offline-Karte dieser Aktivität löschen',
      'knopf gefahr',
      async () => {
        // The record is released first, and that yields the keys to delete. The message gives the
        // number that the tile storage reports, not the length of this list.
        const { keys } = await daten().karteFreigeben(id);
        await erneuern(`${kacheln(await ablage().loeschen(keys))} gelöscht.`);
      },
      'Die Kacheln dieser Aktivität aus dem Gerät löschen? Kacheln, die auch eine andere Aktivität braucht, bleiben.',
    ),
  );
}

function herkunft(): HTMLElement {
  const saetze = [
    `Kartenquelle: ${QUELLE.name} (${QUELLE.nachweis}). Der Nachweis steht auf der Karte.`,
    `Diese Quelle ist für Tests im kleinen Rahmen gedacht. Die App holt höchstens ${QUELLE.maxKacheln} Kacheln auf einmal, nur wenn du es auslöst, mit Pausen dazwischen. Vor einer Veröffentlichung in einem App-Store wird die Quelle gewechselt.`,
    'Die Kacheln liegen nur auf diesem Gerät und nicht in der Sicherungsdatei. Du kannst sie jederzeit neu holen.',
    'Je feiner die Stufe, desto mehr Platz und Zeit braucht sie. Die Größe ist vorab geschätzt.',
  ];
  const zeilen = saetze.map((text) => h('li', { text }));
  return klappe(
    'Woher die Karte kommt und was zu beachten ist',
    h('ul', { class: 'karte-herkunft' }, zeilen),
  );
}

function kacheln(anzahl: number): string {
  return pluralisiert(anzahl, 'Kachel', 'Kacheln');
}
