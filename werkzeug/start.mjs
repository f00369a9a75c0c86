// npm start: installs what is missing, builds the application with its account service and serves both.
import { join } from 'node:path';
import { PROJEKT } from './ausfuehren.mjs';
import { anwendungBauen, dienstBauen } from './bauen.mjs';
import { paketeBereitstellen } from './pakete.mjs';
import { adressen, dienen } from './server.mjs';

const { env } = process;
const port = Number(env.PORT || 4173);
const rechner = env.HOST || '127.0.0.1';
const eigene = adressen(rechner, port);

if (!(await paketeBereitstellen())) process.exit(1);
const { loadEnv } = await import('vite');
// The account service that `.env.local` names counts here as it does in any other build.
Object.assign(env, loadEnv('production', PROJEKT));
if (!(await anwendungBauen())) process.exit(1);
try {
  const dienst = await dienstStarten();
  await dienen(join(PROJEKT, 'dist'), { port, rechner, dienst });
  console.log(`\nDrovalin runs on ${eigene.join(' and ')} (end with Ctrl+C)`);
  if (dienst && rechner !== '127.0.0.1') {
    console.log(
      'Its account service shows sign-in codes to whoever asks: everybody who reaches this address can sign in as anybody.',
    );
  }
} catch (fehler) {
  console.error(
    fehler.code === 'EADDRINUSE'
      ? `Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`
      : fehler.message,
  );
  process.exit(1);
}

/** Where its database has no program for this machine, the application runs without it. */
async function dienstStarten() {
  try {
    const { dienstOeffnen } = await dienstBauen();
    return dienstOeffnen({
      ordner: env.DIENST_DATEN || join(PROJEKT, 'dienst-daten'),
      pepper: env.PASSWORT_PEPPER,
      ersteAdmins: liste(env.DIENST_ADMINS),
      urspruenge: [...liste(env.ERLAUBTE_URSPRUENGE), ...eigene.map((e) => new URL(e).origin)],
    });
  } catch (fehler) {
    console.error(`\nThe account service is missing: ${fehler.message}`);
    return null;
  }
}

function liste(text = '') {
  return text
    .split(',')
    .map((wert) => wert.trim())
    .filter(Boolean);
}
