import { neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import type { Seite } from '../regeln/erfassung/index.ts';

/** A signed-in device, whose account service gives this answer to a photo, or fails with a status. */
export async function amDienst(lesen: () => unknown) {
  const rufe: string[] = [];
  const tuer = neueTuer(undefined, {
    geheimfach: offenesFach(),
    kontoAnfrage: async (url, _methode, _token, body) => {
      const pfad = new URL(url).pathname;
      rufe.push(pfad);
      if (pfad === '/konto/stufe') return { rolle: null };
      const antwort = lesen();
      if (typeof antwort !== 'number') return { ...(antwort as object), gesendet: body };
      throw Object.assign(new Error('Der Dienst ist gerade voll.'), { status: antwort });
    },
  });
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoEmail: 'anna@example.org' });
  return { tuer, rufe };
}

/** A page as the service would describe it. */
export function dienstworte({ zeilen }: Seite) {
  const woerter = zeilen.flatMap(({ woerter: liste }) =>
    liste.map(({ t, konf, b: { x0, y0, x1, y1 } }, i) => {
      return { t, k: konf, e: i === liste.length - 1, v: [x0, y0, x1, y0, x1, y1, x0, y1] };
    }),
  );
  return { woerter };
}
