import { einzeilig } from '../werte.ts';

/** Whether a title already holds a name, so that it need not stand beside it a second time. */
export function nameSchonDrin(
  titel: string | null | undefined,
  name: string | null | undefined,
): boolean {
  const gesucht = reduziert(name);
  return gesucht !== '' && reduziert(titel).includes(gesucht);
}

function reduziert(text: string | null | undefined): string {
  return einzeilig(text).toLowerCase();
}
