// Papers apart, which tell whether capture reads others as well as those that it was made better
// with. Whoever works on the readers never opens them, and runs this when the work is done.
import { papiereErfassen } from './erfassung/lauf.ts';
import { UNGESEHEN } from './erfassung/ungesehen/index.ts';

papiereErfassen('papers apart', UNGESEHEN, 2);
