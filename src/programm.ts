// Everything but the start page: it comes right behind it, and before every other page.
import { verdrahten } from './anwendung/verdrahtung.ts';
import './daten.ts';
import { spaeter } from './kern/seiten/teile.ts';
import './stil.css';

verdrahten();
spaeter(async () => Object.assign(globalThis, await import('./dv.ts')));
