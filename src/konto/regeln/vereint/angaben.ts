/**
 * The fields of an entry that is filled in like a form, each with the wordings that it has had. By them it
 * can be told which of two versions knows the other, and so is the later one. A device can't know that by
 * itself: it never learns whether an upload without an answer has arrived, nor what the service had before
 * it was emptied.
 */
import { alsListe, alsTafel, alsText } from '../../../kern/regeln/werte.ts';
import { ZUSAMMEN } from '../../../werkstatt/regeln/schadensbericht/felder.ts';
import { abdruck, kanonisch } from '../dienstform/kanonisch.ts';
import { hatInhalt } from '../dienstform/packen.ts';
import { inhaltVon, type Teil } from '../dokumentteile.ts';

type Tafel = Readonly<Record<string, unknown>>;

export interface Angabe {
  /** The piece of the entry that it is. */
  readonly stueck: Tafel;
  /** Fingerprints, the present one last. Each field begins empty. */
  readonly wortlaute: readonly string[];
}

/** What has been changed without a note of it has a wording that nobody else knows yet. */
export function angabenVon(teil: Partial<Teil>): Readonly<Record<string, Angabe>> {
  const notierte = alsTafel(teil.notiz);
  const stuecke = stueckeVon(inhaltVon(teil)?.wert);
  return Object.fromEntries(
    Object.keys({ ...notierte, ...stuecke }).map((feld) => {
      const stueck = stuecke[feld] ?? {};
      const bisherige = alsListe(notierte[feld]).map(alsText);
      const jetzt = `:${abdruckVon(stueck)}`;
      const steht = letzterAus(bisherige) === jetzt;
      const wortlaute = steht ? bisherige : [...bisherige, `${bisherige.length + 1}${jetzt}`];
      return [feld, { stueck, wortlaute }];
    }),
  );
}

export function notizAus(angaben: Readonly<Record<string, Angabe>>): Pick<Teil, 'notiz'> {
  const listen = Object.entries(angaben).map(([feld, { wortlaute }]) => [feld, wortlaute]);
  return { notiz: Object.fromEntries(listen) };
}

/** Whether the later one was written by somebody who knew the earlier one. */
export function folgt(spaetere: Angabe, fruehere: Angabe): boolean {
  const letzter = fruehere.wortlaute.at(-1);
  return letzter === undefined || spaetere.wortlaute.includes(letzter);
}

/** Whether both hold the same, whatever they have held before. */
export function gleichen(eine: Angabe, andere: Angabe): boolean {
  return letzterAus(eine.wortlaute) === letzterAus(andere.wortlaute);
}

export function zusammengesetzt(stuecke: readonly Tafel[]): Tafel {
  const werte = stuecke.flatMap((stueck) => stueck['werte'] ?? []);
  return Object.assign({}, ...stuecke, werte.length > 0 && { werte: Object.assign({}, ...werte) });
}

/** What says something only together is one field. */
function stueckeVon(eintrag: unknown): Readonly<Record<string, Tafel>> {
  const { werte, geaendertAm: _, ...kopf } = alsTafel(eintrag);
  const stuecke: Record<string, Tafel> = {};
  for (const [name, wert] of Object.entries(kopf)) stuecke[name] = { [name]: wert };
  for (const [name, wert] of Object.entries(alsTafel(werte))) {
    const feld = `werte/${ZUSAMMEN.find((namen) => namen.includes(name))?.[0] ?? name}`;
    stuecke[feld] = { werte: { ...alsTafel(stuecke[feld]?.['werte']), [name]: wert } };
  }
  return stuecke;
}

/** Without its number. */
function letzterAus(wortlaute: readonly string[]): string {
  return (wortlaute.at(-1) ?? ':').replace(/^\d+/, '');
}

/** Nothing for an empty field. */
function abdruckVon({ werte, ...kopf }: Tafel): string {
  const volle = Object.entries({ ...kopf, ...alsTafel(werte) }).filter(([, wert]) =>
    hatInhalt(wert),
  );
  return volle.length > 0 ? abdruck(kanonisch(Object.fromEntries(volle))) : '';
}
