/*
 * Builds the pages of the manual: the contents, one chapter, or the word that there is no such
 * chapter. Chapter and language are read from the address and from nowhere else, so `sp` is handed
 * on to each text and link; a link that lost it would drop back to German. All three pages end in
 * `blatt`, which sets the trail and the bar around them.
 */
import { VERSION } from '../../../kern/regeln/programm/version.ts';
import { hilfe } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { HAUPTMENUE } from '../../../kern/seiten/krumen.ts';
import { type Krume, krumen, leiste, seite } from '../../../kern/seiten/rahmen.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { type Kapitelansicht, kapitel } from '../../regeln/handbuch/kapitel.ts';
import { SPRACHEN, type Sprache, sprache } from '../../regeln/handbuch/sprache.ts';
import { inhaltsliste } from '../../regeln/handbuch/titel.ts';
import { ui } from '../../regeln/handbuch/ui.ts';
import { handbuchBlock } from './bloecke.ts';
import { handbuchLink } from './link.ts';
import { handbuchPdfKnopf } from './pdfKnopf.ts';

const UEBER: Krume = ['Über Drovalin', '#/einstellungen/ueber'];
/**
 * The fixed beginning of the trail, to which `blatt` adds the crumbs of the page.
 */
const WEG: readonly Krume[] = [HAUPTMENUE, ['Einstellungen', '#/einstellungen'], UEBER];

/** The only chapter that is printed alone: it is followed beside the device in the vehicle. */
const EINZELDRUCK = 'wachgeraet';

/** The contents, or the chapter that the segment of the address names. */
export function seiteHandbuch(kapitelId?: string): void {
  // A damaged parameter becomes `null`, for which `sprache` settles on German.
  const sp = sprache(lesbar(() => hashParam('sprache')));
  const ansicht = kapitel(
    lesbar(() => decodeURIComponent(kapitelId ?? '')),
    sp,
  );
  // The raw `kapitelId` decides between the last two cases: '%' cannot be decoded and finds no
  // chapter, but something was named, so it gets the notice. Only an address without a chapter
  // leads to the contents.
  if (ansicht) kapitelSeite(ansicht, sp);
  else if (kapitelId) keinKapitel(sp);
  else inhalt(sp);
}

function inhalt(sp: Sprache): void {
  const u = ui(sp);
  const eintraege = inhaltsliste(sp).map(({ id, titel }) =>
    h('li', null, h('a', { href: handbuchLink(id, sp), text: titel })),
  );
  blatt(
    sp,
    u.titel,
    [[u.titel]],
    ['#/einstellungen/ueber', u.zurueck],
    [
      h('h1', { text: u.titel }),
      h('p', { text: u.einleitung }),
      handbuchSprachwahl(null, sp),
      h('h2', { text: u.inhalt }),
      h('ol', { class: 'handbuch-inhalt' }, eintraege),
      handbuchPdfKnopf(sp),
      hilfe(`${u.stand}${VERSION}`),
    ],
  );
}

function keinKapitel(sp: Sprache): void {
  const u = ui(sp);
  // The last crumb is the general word for a chapter, so what was typed is not repeated on the
  // page.
  const weg: Krume[] = [[u.titel, handbuchLink(null, sp)], [u.kapitel]];
  blatt(
    sp,
    u.titel,
    weg,
    [handbuchLink(null, sp), u.zumInhalt],
    [h('h1', { text: u.titel }), h('p', { text: u.kein })],
  );
}

/**
 * `nachbarn` gathers what is left of the view, the chapters before and after. At either end of the
 * manual one is lacking, and its button with it.
 */
function kapitelSeite({ id, nr, titel, bloecke, ...nachbarn }: Kapitelansicht, sp: Sprache): void {
  const u = ui(sp);
  const zumInhalt = handbuchLink(null, sp);
  // Number and title together, as in '22. Frequently asked questions', serve as heading and as
  // last crumb; the title of the page goes without the number.
  const name = `${nr}. ${titel}`;
  blatt(
    sp,
    titel,
    [[u.titel, zumInhalt], [name]],
    [zumInhalt, u.zumInhalt],
    [
      h('h1', { text: name }),
      handbuchSprachwahl(id, sp),
      h(
        'div',
        { class: 'handbuch-kapitel' },
        bloecke.map((b) => handbuchBlock(b, sp)),
      ),
      id === EINZELDRUCK && handbuchPdfKnopf(sp, id),
      h(
        'div',
        { class: 'knopfreihe' },
        nachbarn.vorher && knopf(`‹ ${u.vorher}`, handbuchLink(nachbarn.vorher.id, sp), true),
        knopf(u.zumInhalt, zumInhalt, true),
        nachbarn.naechstes && knopf(`${u.naechstes} ›`, handbuchLink(nachbarn.naechstes.id, sp)),
      ),
    ],
  );
}

/** The same page in each language. */
export function handbuchSprachwahl(kap: string | null, sp?: string): HTMLElement {
  // With `kap` null the links lead to the contents, otherwise to the same chapter, so changing the
  // language keeps the place. The language in use is marked but remains a link.
  const links = SPRACHEN.map(({ id, name }) =>
    h('a', {
      class: 'knopf leise klein',
      href: handbuchLink(kap, id),
      lang: id,
      'aria-current': id === sprache(sp) && 'true',
      text: name,
    }),
  );
  return h('div', { class: 'handbuch-sprachen' }, `${ui(sp).sprache}: `, links);
}

/** The trail stays German: so are the pages that it leads to. */
function blatt(
  sp: Sprache,
  titel: string,
  weg: readonly Krume[],
  [zurueck, text]: readonly [adresse: string, text: string],
  teile: Kind,
): void {
  // `lang` is set on the manual's part alone, since the trail outside it is German.
  seite(
    titel,
    [krumen([...WEG, ...weg]), h('div', { class: 'handbuch', lang: sp }, teile)],
    leiste(knopf(text, zurueck, true)),
  );
}

function knopf(text: string, href: string, leise = false): HTMLElement {
  return h('a', { class: leise ? 'knopf leise' : 'knopf', href, text });
}

/** What somebody typed into the address may be damaged. */
function lesbar(lesen: () => string): string | null {
  // The reading comes as a function so that its error arises inside this `try`; a finished value
  // would have thrown before the call.
  try {
    return lesen();
  } catch {
    return null;
  }
}
