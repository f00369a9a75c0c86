/**
 * Gives an element the content of another one. A control that stays is never taken off the page,
 * because it would lose the focus, the caret, a half-typed date and the keyboard of a phone; only
 * everything around it is exchanged. It must have its counterpart with the same id in the new content.
 */
export function ersetzenUm(alt: Element, neu: Element, bleibt?: Element): void {
  const gegenstueck = bleibt?.id ? neu.querySelector(`#${CSS.escape(bleibt.id)}`) : null;
  if (!bleibt || !gegenstueck) {
    alt.replaceChildren(...neu.childNodes);
    return;
  }
  let ast: Element = bleibt;
  let neuerAst: Element = gegenstueck;
  merkmaleUebernehmen(ast, neuerAst);
  while (ast !== alt && ast.parentElement && neuerAst.parentElement) {
    geschwisterErsetzen(ast, neuerAst);
    ast = ast.parentElement;
    neuerAst = neuerAst.parentElement;
    if (ast !== alt) merkmaleUebernehmen(ast, neuerAst);
  }
}

function geschwisterErsetzen(alt: Element, neu: Element): void {
  const geschwister = [...(neu.parentElement?.childNodes ?? [])];
  const stelle = geschwister.indexOf(neu);
  for (const kind of [...(alt.parentElement?.childNodes ?? [])]) if (kind !== alt) kind.remove();
  alt.before(...geschwister.slice(0, stelle));
  alt.after(...geschwister.slice(stelle + 1));
}

function merkmaleUebernehmen(alt: Element, neu: Element): void {
  for (const name of ['class', 'aria-invalid', 'aria-describedby']) {
    const wert = neu.getAttribute(name);
    if (wert === null) alt.removeAttribute(name);
    else alt.setAttribute(name, wert);
  }
}
