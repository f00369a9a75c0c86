type Steuerung = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/**
 * The values of all named controls and row editors, as the user left them: nothing is trimmed or
 * converted. What is not answered (no radio button chosen, no file) is missing, so that laid over
 * the former values it leaves them alone; check boxes always give a list.
 */
export function formularLesen(formular: ParentNode): Record<string, unknown> {
  const werte: Record<string, unknown> = {};
  for (const steuerung of formular.querySelectorAll<Steuerung>('input, select, textarea')) {
    if (steuerung.name) lesen(steuerung, werte);
  }
  for (const editor of formular.querySelectorAll<HTMLElement>('.zeilen-editor[data-feld]')) {
    werte[editor.dataset['feld'] ?? ''] = zeilen(editor, (zeile) => ({
      key: zeile.dataset['key'] ?? '',
      label: text(zeile, '.ze-label'),
      typ: text(zeile, '.ze-typ'),
      papier: text(zeile, '.ze-papier'),
    }));
  }
  for (const editor of formular.querySelectorAll<HTMLElement>('.kostenzeilen[data-feld]')) {
    werte[editor.dataset['feld'] ?? ''] = zeilen(editor, (zeile) => ({
      kostenart: text(zeile, '.kz-art'),
      neueKostenart: text(zeile, '.kz-neu'),
      betrag: text(zeile, '.kz-betrag'),
    }));
  }
  return werte;
}

/**
 * The dates and times that were begun and not finished, such as the 31st of February. They read as
 * empty, so a save would drop them without a word: it gets a text in their place that no check takes.
 */
export function angefangenes(formular: ParentNode): Record<string, string> {
  const begonnen = [...formular.querySelectorAll('input')].filter(
    ({ name, validity }) => name && validity.badInput,
  );
  return Object.fromEntries(begonnen.map(({ name }) => [name, 'unvollständig']));
}

function lesen(steuerung: Steuerung, werte: Record<string, unknown>): void {
  const { name, value } = steuerung;
  switch (steuerung.type) {
    case 'checkbox': {
      const bisher = (werte[name] ?? []) as string[];
      werte[name] = (steuerung as HTMLInputElement).checked ? [...bisher, value] : bisher;
      return;
    }
    case 'radio':
      if ((steuerung as HTMLInputElement).checked) werte[name] = value;
      return;
    case 'file': {
      const datei = (steuerung as HTMLInputElement).files?.[0];
      if (datei) werte[name] = datei;
      return;
    }
    default:
      werte[name] = value;
  }
}

function zeilen<Z>(editor: HTMLElement, zeile: (element: HTMLElement) => Z): Z[] {
  return [...editor.querySelectorAll<HTMLElement>('.zeile-edit')].map(zeile);
}

function text(zeile: HTMLElement, selektor: string): string {
  return zeile.querySelector<Steuerung>(selektor)?.value ?? '';
}
