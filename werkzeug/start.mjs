// npm start: installs what is missing, builds the application and serves it on this machine.
import { join } from 'node:path';
import { PROJEKT, paketprogramm } from './ausfuehren.mjs';
import { paketeBereitstellen } from './pakete.mjs';
import { dienen } from './server.mjs';

const port = Number(process.env.PORT || 4173);

if (!(await paketeBereitstellen()) || !(await paketprogramm('vite', 'build'))) process.exit(1);
try {
  const { adresse } = await dienen(join(PROJEKT, 'dist'), port);
  console.log(`\nDrovalin runs on ${adresse} (end with Ctrl+C)`);
} catch (fehler) {
  console.error(
    fehler.code === 'EADDRINUSE'
      ? `Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`
      : fehler.message,
  );
  process.exit(1);
}
