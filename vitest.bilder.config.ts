import { defineConfig } from 'vitest/config';

process.env.TZ = 'Europe/Berlin';
// What the browser itself writes, such as the order of a date, stands in the pictures too.
process.env.LANGUAGE = 'de';
process.env.LANG = 'de_DE.UTF-8';

export default defineConfig({
  test: { include: ['durchlaeufe/bilder.ts'], testTimeout: 900_000 },
});
