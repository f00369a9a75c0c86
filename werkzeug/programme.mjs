// Sees to the programs that the tests need beside Node.js: a Chromium, and two readers of PDF files.
import { existsSync } from 'node:fs';
import { ausfuehren } from './ausfuehren.mjs';
import { chromiumPfad, programmPfad } from './chromium.mjs';

const BEDARF = [
  { paket: 'chromium', da: () => chromiumPfad() },
  { paket: 'qpdf', da: () => programmPfad('qpdf') },
  { paket: 'poppler-utils', da: () => programmPfad('pdftotext') && programmPfad('pdftoppm') },
];

/** The typefaces of the papers that the bench draws, and that of their machine-readable zones. */
export const PAPIERSCHRIFTEN = [
  ['fonts-ocr-b', 'opentype/ocr-b/OCRB.otf'],
  ['fonts-urw-base35', 'opentype/urw-base35/NimbusSans-Regular.otf'],
  ['fonts-dejavu-core', 'truetype/dejavu/DejaVuSans.ttf'],
  ['fonts-dejavu-extra', 'truetype/dejavu/DejaVuSansCondensed.ttf'],
].map(([paket, datei]) => {
  return { paket, da: () => !programmPfad('apt-get') || existsSync(`/usr/share/fonts/${datei}`) };
});

/** Chromium's own words in German, for the pictures of the manual. */
export const BROWSERSPRACHE = {
  paket: 'chromium-l10n',
  da: () => !programmPfad('apt-get') || existsSync('/usr/lib/chromium/locales/de.pak'),
};

/** Installs what is missing where it may; otherwise it says what to install. */
export async function programmeBereitstellen(...weitere) {
  const bedarf = [...BEDARF, ...weitere];
  const fehlend = fehlendePakete(bedarf);
  if (fehlend.length === 0) return true;
  if (process.getuid?.() === 0 && programmPfad('apt-get')) {
    console.log(`Installing ${fehlend.join(', ')} …`);
    const still = { DEBIAN_FRONTEND: 'noninteractive' };
    await ausfuehren('apt-get', ['update', '-qq'], still);
    await ausfuehren(
      'apt-get',
      ['install', '-y', '-qq', '-o=Dpkg::Use-Pty=0', '--no-install-recommends', ...fehlend],
      still,
    );
  }
  const weiterhin = fehlendePakete(bedarf);
  if (weiterhin.length > 0) {
    console.error(
      `The tests need ${weiterhin.join(', ')}: please install what is missing (on Debian and Ubuntu: sudo apt-get install ${weiterhin.join(' ')}).`,
    );
  }
  return weiterhin.length === 0;
}

function fehlendePakete(bedarf) {
  return bedarf.filter(({ da }) => !da()).map(({ paket }) => paket);
}
