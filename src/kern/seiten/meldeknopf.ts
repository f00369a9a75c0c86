import { type Absage, NICHT_GEKLAPPT } from '../regeln/ergebnis.ts';
import { aktionsknopf } from './aktionsknopf.ts';
import { meldenUndGehen } from './formular/index.ts';
import { istNurLesen } from './nurLesen.ts';

type Antwort = { readonly ok: true } | Absage;

interface Aktion<A extends Antwort> {
  readonly frage?: string;
  readonly tun: () => Promise<A>;
  readonly meldung: (erfolg: Exclude<A, { ok: false }>) => string;
  /** Where a success leads; without it, and after a refusal, the page is built again. */
  readonly danach?: string;
}

/** A button that writes at once; the next page tells how it went. Where all can only be read it is hidden. */
export function meldeknopf<A extends Antwort>(
  text: string,
  klasse: string,
  { frage, tun, meldung, danach }: Aktion<A>,
): HTMLButtonElement {
  const ausfuehren = async () => {
    const antwort: Antwort = await tun();
    const satz = antwort.ok
      ? meldung(antwort as Exclude<A, { ok: false }>)
      : (Object.values(antwort.fehler)[0] ?? NICHT_GEKLAPPT);
    await meldenUndGehen(knopf, satz, (antwort.ok && danach) || location.hash);
  };
  const knopf = aktionsknopf(text, klasse, ausfuehren, frage);
  knopf.hidden = istNurLesen();
  return knopf;
}
