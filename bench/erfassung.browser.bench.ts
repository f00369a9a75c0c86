// How well capture reads, and how long it takes. The figure that counts most is „wrong and sure“.
import { GESEHEN } from './erfassung/gesehen/index.ts';
import { papiereErfassen } from './erfassung/lauf.ts';

papiereErfassen('drawn papers', GESEHEN);
