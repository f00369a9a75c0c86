import { fehlerzeile } from './bloecke.ts';
import { h } from './h.ts';

export type Rueckmeldung = ReturnType<typeof rueckmeldung>;

/** The two lines below a row of buttons: how the work goes, or why it failed; never both. */
export function rueckmeldung() {
  const statuszeile = h('p', { role: 'status' });
  const grund = fehlerzeile();
  const zeigen = (status: string, fehler: string) => {
    statuszeile.textContent = status;
    grund.textContent = fehler;
  };
  return {
    zeilen: h('div', { class: 'rueckmeldung' }, statuszeile, grund),
    status: (text: string) => zeigen(text, ''),
    fehler: (text: string) => zeigen('', text),
    /** Takes a status back, unless something else has been told since. */
    vorbei(text: string): void {
      if (statuszeile.textContent === text) statuszeile.textContent = '';
    },
  };
}
