import './anfang.css';
import { anfangVerdrahten } from './anfang.ts';
import { Daten } from './kern/daten/daten.ts';
import { beiErsetztemDatenbestand, beiNeuemNebenan } from './kern/daten/fenster.ts';
import { IdbSpeicher } from './kern/daten/speicher/index.ts';
import { VERSION } from './kern/regeln/programm/version.ts';
import { unbedingtNeuLaden } from './kern/seiten/ablauf/imSpeicher.ts';
import { neuesNebenan } from './kern/seiten/ablauf/zyklus.ts';
import * as Ansicht from './kern/seiten/ansicht.ts';
import { restBringen, spaeter } from './kern/seiten/teile.ts';
import * as Aktualisierung from './kern/seiten/version/aktualisierung.ts';
import { neueVersionAnbieten } from './kern/seiten/version/neueVersion.ts';
import { teileVon } from './kern/seiten/wegweiser.ts';
import { zurSucheZurueck } from './notfall/seiten/mob/neustart.ts';

const AKTUALISIERUNG_NACH_MS = 4000;
const PUSH_NACH_MS = 6000;

const programm = spaeter(() => import('./programm.ts'));
// The start page goes first; another one waits for the program, which comes while the store opens.
if (teileVon(location.hash).length > 0) programm().catch(() => {});
anfangVerdrahten();
// Before the store opens, or a window that is just starting would miss it.
beiErsetztemDatenbestand(unbedingtNeuLaden);
beiNeuemNebenan(neuesNebenan);
const wurzel = document.getElementById('app') ?? document.body;

datenOeffnen()
  .then((tuer) => Ansicht.starten(tuer, wurzel, programm))
  .catch((ursache) => Ansicht.fehler(wurzel, ursache))
  .then(restBringen)
  // Asked earlier, some browsers read the whole program once more for it.
  .then(() => navigator.storage?.persist?.())
  .catch(() => {});

// Beside that chain, and whether or not it succeeds:
setTimeout(() => Aktualisierung.beimStart(globalThis, VERSION), AKTUALISIERUNG_NACH_MS);
if ('serviceWorker' in navigator && location.protocol.startsWith('http')) {
  neueVersionAnbieten(navigator.serviceWorker);
}

async function datenOeffnen(): Promise<Daten> {
  const tuer = new Daten(await new IdbSpeicher().oeffnen());
  await tuer.starten();
  await zurSucheZurueck(tuer, programm).catch(() => {});
  const pushAuffrischen = () => programm().then(() => tuer.pushAuffrischen());
  setTimeout(() => pushAuffrischen().catch(() => {}), PUSH_NACH_MS);
  return tuer;
}
