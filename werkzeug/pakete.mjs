// Installs the packages of the project when one is missing or is not of the version laid down.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ausfuehren, PROJEKT } from './ausfuehren.mjs';

export async function paketeBereitstellen() {
  if (vollstaendig()) return true;
  console.log('Installing the packages …');
  return ausfuehren('npm', ['ci', '--include=dev', '--no-audit', '--no-fund']);
}

function vollstaendig() {
  const { packages } = lesen('package-lock.json');
  return Object.entries(packages).every(
    ([ordner, paket]) =>
      !ordner || paket.optional || lesen(join(ordner, 'package.json'))?.version === paket.version,
  );
}

function lesen(datei) {
  try {
    return JSON.parse(readFileSync(join(PROJEKT, datei), 'utf8'));
  } catch {
    return null;
  }
}
