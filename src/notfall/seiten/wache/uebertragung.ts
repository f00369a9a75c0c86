/** Whether the other devices see that a watch was switched on or off. */
import { daten } from '../../../kern/seiten/zustand.ts';
import { wache, wacheTextZeigen } from './stand.ts';

const TEXTE = {
  ok: 'Deine anderen Geräte sehen die Wache nach ihrem nächsten Abgleich (offene App: etwa 1 Minute).',
  konto: 'Ohne angemeldetes Konto sehen deine anderen Geräte diese Wache nicht.',
  erster:
    'Deine anderen Geräte sehen die Wache erst, wenn du hier im Konto einmal auf „Jetzt abgleichen“ getippt hast.',
  fehler: 'Der Abgleich hat gerade nicht geklappt. Die App versucht es später noch einmal.',
};

/** Never fails. */
export async function wacheUebertragen(): Promise<void> {
  wacheTextZeigen('abgleich', 'Wird an deine anderen Geräte übertragen …');
  try {
    const [{ grund }, wort] = await Promise.all([
      daten().wacheAbgleichen(),
      daten().geheimWortGesetzt(),
    ]);
    const ohneWort =
      wort || grund === 'konto' ? '' : ' Ohne Schlüsselwort sehen sie den Abstellort nicht.';
    wacheTextZeigen('abgleich', TEXTE[grund] + ohneWort);
  } catch {
    // The next synchronisation takes it along.
  }
}

/** What was told without an account, or before the first synchronisation, may be so no longer. */
export function wacheNochmalUebertragen(): void {
  const { abgleich } = wache.texte;
  if ([TEXTE.konto, TEXTE.erster].some((text) => abgleich.startsWith(text))) wacheUebertragen();
}
