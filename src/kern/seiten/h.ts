/** What `h` and `seite` take as content; nothing, absent and false are skipped. */
export type Kind = Node | string | number | null | undefined | false | readonly Kind[];

type Handler = (ereignis: never) => unknown;
export type Attribute = {
  readonly [name: string]: string | number | boolean | null | undefined | Handler;
};

/**
 * Builds an element. `text` sets its whole text, `value` its current value, `on…` a handler; every
 * other key is an attribute. Texts reach the page only as text, never as markup.
 */
export function h<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  attribute?: Attribute | null,
  ...kinder: Kind[]
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  for (const [name, wert] of Object.entries(attribute ?? {})) setzen(element, name, wert);
  anhaengen(element, kinder);
  return element;
}

export function anhaengen(element: Element, kind: Kind): void {
  if (kind === null || kind === undefined || kind === false) return;
  if (Array.isArray(kind)) {
    for (const glied of kind) anhaengen(element, glied);
    return;
  }
  element.append(typeof kind === 'number' ? String(kind) : (kind as Node | string));
  if (typeof kind === 'string') langesWortEntlasten(element, kind);
}

/** For a text that changes every second: a new node would have every `:has()` above it judged anew. */
export function textSetzen(element: Element, text: string): void {
  const knoten = element.firstChild;
  if (!(knoten instanceof Text)) element.textContent = text;
  else if (knoten.data !== text) knoten.data = text;
}

/** Browsers need seconds to break an endless word into lines while its letters are kerned. */
function langesWortEntlasten(element: Element, text: string): void {
  if (text.length < 1000 || !/\S{1000}/.test(text)) return;
  if (element instanceof HTMLElement) element.style.fontKerning = 'none';
}

function setzen(element: HTMLElement, name: string, wert: Attribute[string]): void {
  if (wert === null || wert === undefined || wert === false) return;
  if (typeof wert === 'function') {
    element.addEventListener(name.slice(2), wert as unknown as EventListener);
  } else if (name === 'text') {
    element.textContent = String(wert);
    langesWortEntlasten(element, String(wert));
  } else if (name === 'value' && 'value' in element) {
    element.value = String(wert);
  } else {
    element.setAttribute(name, wert === true ? '' : String(wert));
  }
}
