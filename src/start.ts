import './stil.css';
import { Daten } from './daten.ts';
import { DV } from './dv.ts';
import { IdbSpeicher } from './kern/daten/speicher/index.ts';
import { VERSION } from './kern/regeln/version.ts';
import * as Aktualisierung from './kern/seiten/aktualisierung.ts';
import * as Ansicht from './kern/seiten/ansicht.ts';
import { neueVersionAnbieten } from './kern/seiten/neueVersion.ts';
import { wegeSetzen } from './kern/seiten/wegweiser.ts';
import { wege } from './wege.ts';

const AKTUALISIERUNG_NACH_MS = 4000;

Object.assign(globalThis, { DV });
wegeSetzen(wege);
const wurzel = document.getElementById('app') ?? document.body;

datenOeffnen()
  .then((tuer) => Ansicht.starten(tuer, wurzel))
  .catch((ursache) => Ansicht.fehler(wurzel, ursache));

// Beside that chain, and whether or not it succeeds:
setTimeout(() => Aktualisierung.beimStart(globalThis, VERSION), AKTUALISIERUNG_NACH_MS);
navigator.storage?.persist?.().catch(() => {});
if ('serviceWorker' in navigator && location.protocol.startsWith('http')) {
  neueVersionAnbieten(navigator.serviceWorker);
}

async function datenOeffnen(): Promise<Daten> {
  const tuer = new Daten(await new IdbSpeicher().oeffnen());
  await tuer.starten();
  // TODO(notfall): renew the push registration once, 6 seconds from here
  return tuer;
}
