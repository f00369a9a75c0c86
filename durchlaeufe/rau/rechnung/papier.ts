// Enough of a browser to build the pages in Node, to read what they say and to tap their buttons. It
// draws nothing, and of selectors it knows only what pages ask while they are built.

type Kind = Knoten | string;
/**
 * What a listener returns is dropped by `dispatchEvent`, so a promise is not awaited there.
 */
type Horcher = (ereignis: Ereignis) => unknown;

interface Ereignis {
  readonly type: string;
  readonly target?: Blatt;
  readonly currentTarget?: Blatt;
  readonly preventDefault?: () => void;
}

/**
 * The links in both directions, `parentNode` and `childNodes`, are changed in `remove` and
 * `einsetzen` alone, which keep them in step.
 */
class Knoten {
  parentNode: Blatt | null = null;
  readonly childNodes: Knoten[] = [];
  textContent = '';

  get parentElement(): Blatt | null {
    return this.parentNode;
  }

  get firstChild(): Knoten | undefined {
    return this.childNodes[0];
  }

  /**
   * Connected means that the chain of parents ends at the body. An element that was built but not
   * yet put in place is not.
   */
  get isConnected(): boolean {
    return (this as Knoten) === rumpf || Boolean(this.parentNode?.isConnected);
  }

  hasChildNodes(): boolean {
    return this.childNodes.length > 0;
  }

  remove(): void {
    const nachbarn = this.parentNode?.childNodes ?? [];
    if (this.parentNode) nachbarn.splice(nachbarn.indexOf(this), 1);
    this.parentNode = null;
  }

  before(...neue: Kind[]): void {
    this.parentNode?.einsetzen(this.parentNode.childNodes.indexOf(this), neue);
  }

  after(...neue: Kind[]): void {
    this.parentNode?.einsetzen(this.parentNode.childNodes.indexOf(this) + 1, neue);
  }

  /**
   * The new nodes go in first, since after `remove` there is no parent left to put them into.
   */
  replaceWith(...neue: Kind[]): void {
    this.before(...neue);
    this.remove();
  }
}

class Wort extends Knoten {
  constructor(text: string) {
    super();
    this.textContent = text;
  }

  get data(): string {
    return this.textContent;
  }

  set data(text: string) {
    this.textContent = text;
  }
}

export class Blatt extends Knoten {
  readonly localName: string;
  readonly style = { setProperty() {} };
  readonly dataset: Record<string, string> = {};
  readonly validity = { badInput: false };
  readonly clientWidth = 0;
  readonly classList = {
    // The class attribute is the one store of class names. These functions read and write it, so
    // `getAttribute('class')` and selectors agree with them.
    add: (...namen: string[]) => this.klassen(namen, true),
    remove: (...namen: string[]) => this.klassen(namen, false),
    toggle: (name: string, an = !this.hat(`.${name}`)) => this.klassen([name], an),
    contains: (name: string) => this.hat(`.${name}`),
  };
  private readonly attribute = new Map<string, string>();
  private readonly horcher = new Map<string, Horcher[]>();

  constructor(name: string) {
    super();
    this.localName = name;
    // Defined on each element itself, because the base class has already given it a plain
    // `textContent` field, which would hide a getter of the class. Reading joins the text of all
    // children, and writing replaces them with one word.
    Object.defineProperty(this, 'textContent', {
      get: () => this.childNodes.map((kind) => kind.textContent).join(''),
      set: (text: string) => this.replaceChildren(text),
    });
    if (EINGABEN.includes(name)) Object.assign(this, { value: '' });
    if (name === 'select') auswahl(this);
  }

  get children(): Blatt[] {
    return this.childNodes.filter((kind) => kind instanceof Blatt);
  }

  get id(): string {
    return this.getAttribute('id') ?? '';
  }

  get name(): string {
    return this.getAttribute('name') ?? '';
  }

  get type(): string {
    return this.getAttribute('type') ?? '';
  }

  get checked(): boolean {
    return this.hasAttribute('checked');
  }

  set checked(an: boolean) {
    this.toggleAttribute('checked', an);
  }

  einsetzen(stelle: number, neue: readonly Kind[]): void {
    const knoten = neue.map((kind) => (kind instanceof Knoten ? kind : new Wort(String(kind))));
    // A node has one parent, so it leaves its old place before it enters the new one. When
    // `append` is given a child that is already here, the list gets shorter and `splice` takes the
    // index as the end.
    for (const kind of knoten) kind.remove();
    this.childNodes.splice(stelle, 0, ...knoten);
    for (const kind of knoten) kind.parentNode = this;
  }

  append(...neue: Kind[]): void {
    this.einsetzen(this.childNodes.length, neue);
  }

  prepend(...neue: Kind[]): void {
    this.einsetzen(0, neue);
  }

  replaceChildren(...neue: Kind[]): void {
    // Loops over a copy, since each `remove` takes an entry out of the list itself.
    for (const kind of [...this.childNodes]) kind.remove();
    this.append(...neue);
  }

  getAttribute(name: string): string | null {
    return this.attribute.get(name) ?? null;
  }

  setAttribute(name: string, wert: string): void {
    this.attribute.set(name, wert);
    if (name.startsWith('data-')) this.dataset[name.slice('data-'.length)] = wert;
  }

  removeAttribute(name: string): void {
    this.attribute.delete(name);
  }

  hasAttribute(name: string): boolean {
    return this.attribute.has(name);
  }

  /**
   * Without a second argument it flips the attribute. One that is set this way holds an empty
   * text, so its presence is what counts, as for `checked`.
   */
  toggleAttribute(name: string, an = !this.attribute.has(name)): void {
    if (an) this.attribute.set(name, '');
    else this.attribute.delete(name);
  }

  matches(selektor: string): boolean {
    // Commas separate alternatives, and spaces separate ancestors from descendants, except within
    // brackets: `form [name="a b"]` becomes `form` and `[name="a b"]`.
    return selektor.split(',').some((einer) => this.passt(einer.trim().split(/\s+(?![^[]*\])/)));
  }

  closest(selektor: string): Blatt | null {
    return this.matches(selektor) ? this : (this.parentNode?.closest(selektor) ?? null);
  }

  /**
   * In the order of the page, each element before what it contains, and without this element
   * itself. Ancestors named in the selector may lie outside of it, since `passt` climbs through
   * all parents.
   */
  querySelectorAll(selektor: string): Blatt[] {
    return this.children.flatMap((kind) => [
      ...(kind.matches(selektor) ? [kind] : []),
      ...kind.querySelectorAll(selektor),
    ]);
  }

  querySelector(selektor: string): Blatt | null {
    return this.querySelectorAll(selektor)[0] ?? null;
  }

  /** One that captures hears of it before the others. */
  addEventListener(art: string, horcher: Horcher, faengt?: boolean | object): void {
    const bisherige = this.horcher.get(art) ?? [];
    // Adding and removing both store a new array. A round that `dispatchEvent` has already begun
    // keeps to the old one, so a listener can remove itself without its neighbour being skipped.
    this.horcher.set(art, faengt === true ? [horcher, ...bisherige] : [...bisherige, horcher]);
  }

  removeEventListener(art: string, horcher: Horcher): void {
    this.horcher.set(art, this.horcher.get(art)?.filter((einer) => einer !== horcher) ?? []);
  }

  /**
   * Calls the listeners here and then climbs to the parent, up to the top of the tree. The target
   * stays the element where it began, while `currentTarget` changes with each step.
   */
  dispatchEvent({ type, target = this, preventDefault = nichts }: Ereignis): void {
    for (const horcher of this.horcher.get(type) ?? []) {
      horcher({ type, target, currentTarget: this, preventDefault });
    }
    this.parentNode?.dispatchEvent({ type, target, preventDefault });
  }

  click(): void {
    if (this.type === 'radio') {
      // The whole group is cleared first, so the toggle below switches this one on, even if it was
      // chosen before.
      for (const eines of rumpf.querySelectorAll(`[name="${this.name}"]`)) eines.checked = false;
    }
    if (['radio', 'checkbox'].includes(this.type)) {
      // The state changes before the events go out, so that listeners read the new choice.
      this.toggleAttribute('checked');
      for (const type of ['input', 'change']) this.dispatchEvent({ type });
    }
    this.dispatchEvent({ type: 'click' });
    // A submit button needs no form around it: the event goes to the element with the id
    // `formular`, if the page has one.
    if (this.type === 'submit') document.getElementById('formular')?.dispatchEvent(ABSENDEN);
    const ziel = this.getAttribute('href');
    if (ziel) location.hash = ziel;
  }

  getBoundingClientRect() {
    return { top: 0, left: 0, width: 0, height: 0 };
  }

  focus(): void {}
  scrollTo(): void {}
  scrollIntoView(): void {}

  /** A row of selectors, each for an element within that of the one before; the last one means this. */
  private passt(reihe: readonly string[]): boolean {
    const [letzter = ''] = reihe.slice(-1);
    const aussen = reihe.slice(0, -1);
    if (!this.hat(letzter)) return false;
    return aussen.length === 0 || Boolean(this.parentNode?.inEinem(aussen));
  }

  /**
   * Tries this element and then each parent. As `passt` comes back here with a shorter row, an
   * ancestor that fits but lacks the outer ones does not end the search.
   */
  private inEinem(reihe: readonly string[]): boolean {
    return this.passt(reihe) || Boolean(this.parentNode?.inEinem(reihe));
  }

  /** One selector, such as `p.hilfe` or `[name="wert"]`. No element has what is not written so. */
  private hat(selektor: string): boolean {
    // The parts put together must give the selector again. `p.hilfe` splits into `p` and `.hilfe`
    // and passes, while `p:hover` loses its colon and matches nothing.
    const teile = selektor.match(/[.#]?[\w-]+|\[[^\]]+\]/g) ?? [];
    return teile.join('') === selektor && teile.every((teil) => this.hatTeil(teil));
  }

  private hatTeil(teil: string): boolean {
    // `[name="wert"]` yields a name and a value to compare. `[checked]` yields no value, so having
    // the attribute is enough.
    const [, name = '', wert] = /^\[([\w-]+)(?:="?([^"]*)"?)?\]$/.exec(teil) ?? [];
    if (name)
      return wert === undefined ? this.hasAttribute(name) : this.getAttribute(name) === wert;
    if (teil.startsWith('.')) return this.klassenliste().includes(teil.slice(1));
    return teil.startsWith('#') ? this.id === teil.slice(1) : this.localName === teil;
  }

  private klassenliste(): string[] {
    return (this.getAttribute('class') ?? '').split(' ');
  }

  private klassen(namen: readonly string[], an: boolean): void {
    // The names are taken out before they are added again, so a class that is already there does
    // not appear twice.
    const uebrige = this.klassenliste().filter((name) => !namen.includes(name));
    this.setAttribute('class', [...uebrige, ...(an ? namen : [])].join(' '));
  }
}

/** What a page says, with each block on a line of its own. */
export function zeilen(blatt: Knoten): string {
  if (!(blatt instanceof Blatt)) return blatt.textContent;
  const text = blatt.childNodes.map(zeilen).join('');
  // The break in front of a block is what `nach` in `lesen.ts` looks for. Elements within a
  // sentence add none, or their words would be torn from the line.
  return IM_SATZ.includes(blatt.localName) ? text : `\n${text}\n`;
}

const IM_SATZ = ['a', 'button', 'span', 'strong', 'small', 'time', 'label'];
const EINGABEN = ['input', 'textarea', 'option'];
const ABSENDEN = { type: 'submit' } as Event;
const nichts = () => {};
/**
 * Has to stay below `EINGABEN`, which the constructor reads. Built any earlier, it would stop the
 * module from loading.
 */
const rumpf = new Blatt('body');

/** A list shows its first entry until another one is chosen. */
function auswahl(liste: Blatt): void {
  let gewaehlt: string | undefined;
  // Looked up afresh at each call, so entries appended after the list was built count as well.
  const optionen = () => liste.querySelectorAll('option') as (Blatt & { value: string })[];
  Object.defineProperties(liste, {
    options: { get: optionen },
    length: { get: () => optionen().length },
    value: {
      get: () => gewaehlt ?? optionen()[0]?.value ?? '',
      set(wert: string) {
        gewaehlt = wert;
      },
    },
  });
}

// Takes effect when this module is loaded, so it has to come before any code that uses `document`
// or `location`.
Object.assign(globalThis, {
  Element: Blatt,
  HTMLElement: Blatt,
  Text: Wort,
  CSS: { escape: String },
  ResizeObserver: class {
    observe() {}
    disconnect() {}
  },
  document: Object.assign(new Blatt('html'), {
    body: rumpf,
    createElement: (name: string) => new Blatt(name),
    createElementNS: (_: string, name: string) => new Blatt(name),
    // Searches below the body, so an element that is not connected is not found.
    getElementById: (id: string) => rumpf.querySelector(`#${id}`),
  }),
  location: Object.assign(new URL('http://drovalin/'), {
    // The location is a plain URL: a new hash is stored, but no event tells of it and no page is
    // loaded.
    replace(adresse: string) {
      location.hash = adresse;
    },
  }),
  history: {
    state: null,
    // Keeps the state and ignores any further arguments, so the address stays as it is.
    replaceState(state: unknown) {
      Object.assign(this, { state });
    },
  },
  scrollY: 0,
  scrollTo: nichts,
  requestAnimationFrame: nichts,
  addEventListener: nichts,
  /** Whoever is asked says yes. */
  confirm: () => true,
});
