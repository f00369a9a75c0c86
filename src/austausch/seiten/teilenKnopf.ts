import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';

/**
 * Hands a file to the share sheet of the platform; nothing where it takes no such file. Whether the
 * user closed the sheet or the platform failed, the file is still there to be saved.
 */
export function teilenKnopf(
  bytes: BlobPart,
  name: string,
  mime: string,
  { titel = name, geteilt = () => {} }: { titel?: string; geteilt?: () => void } = {},
): HTMLButtonElement | null {
  try {
    const teilbar = { files: [new File([bytes], name, { type: mime })], title: titel };
    if (!navigator.canShare?.(teilbar)) return null;
    return aktionsknopf('Teilen oder in die Cloud legen', 'knopf leise', () =>
      navigator.share(teilbar).then(geteilt, () => {}),
    );
  } catch {
    return null;
  }
}
