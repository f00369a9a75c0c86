import type { Nachrichten, Pluginsuche, Pusherlaubnis } from './plugins.ts';

export type Pushergebnis =
  { ok: true; token: string } | { ok: false; fehler: string; erlaubt?: false };

/** The account service sends its alarms on this channel. */
const ALARMKANAL = {
  id: 'alarm',
  name: 'Alarm',
  beschreibung: 'Alarm einer Wache oder Person über Bord',
  wichtigkeit: 5,
  sichtbarkeit: 1,
  vibration: true,
};
const WARTEN_MS = 20_000;

const MELDUNGEN = {
  fehlt: 'Die Nachrichten-Funktion fehlt in dieser App.',
  verboten:
    'Benachrichtigungen sind für Drovalin nicht erlaubt. Du kannst das in den Android-Einstellungen der App ändern.',
  leer: 'Die Adresse für Nachrichten kam leer zurück.',
  abgelehnt:
    'Google konnte dieses Gerät nicht für Nachrichten anmelden (Internet und Google-Dienste auf dem Gerät prüfen).',
  zuLange:
    'Das Anmelden für Nachrichten hat zu lange gedauert. Bitte später noch einmal versuchen.',
  misslungen: 'Das Anmelden für Nachrichten hat nicht geklappt.',
};

/** Registers the device for the messages that carry alarms to it. */
export function push(plugin: Pluginsuche) {
  function pushVerfuegbar(): boolean {
    return anlage() !== null;
  }

  /** Asks the user only when `frageNach` is true. */
  async function pushErlaubnis(frageNach: boolean): Promise<Pusherlaubnis | 'fehlt'> {
    const nachrichten = anlage();
    if (!nachrichten) return 'fehlt';
    const zustand = (await nachrichten.erlaubnis())?.zustand ?? 'prompt';
    if (zustand === 'granted' || !frageNach) return zustand;
    return (await nachrichten.erlaubnisErfragen())?.zustand ?? 'denied';
  }

  /** The device's address at the push service. Never fails; what went wrong stands in `fehler`. */
  async function pushToken(frageNach: boolean): Promise<Pushergebnis> {
    const nachrichten = anlage();
    if (!nachrichten) return misserfolg('fehlt');
    try {
      if ((await pushErlaubnis(frageNach)) !== 'granted') {
        return { ...misserfolg('verboten'), erlaubt: false };
      }
      return await anmelden(nachrichten);
    } catch {
      return misserfolg('misslungen');
    }
  }

  function anlage(): Nachrichten | null {
    const nachrichten = plugin('Nachrichten');
    return nachrichten?.anmelden && nachrichten.horchen ? (nachrichten as Nachrichten) : null;
  }

  return { pushVerfuegbar, pushErlaubnis, pushToken };
}

/** Waits for the first of: an address, a refusal, a failure, the end of the time. */
function anmelden(nachrichten: Nachrichten): Promise<Pushergebnis> {
  return new Promise((ergebnis) => {
    const horchen: typeof nachrichten.horchen = async (ereignis, melder) =>
      nachrichten.horchen(ereignis, melder);
    const horcher = [
      horchen('anmeldung', ({ token }) => fertig(token ? { ok: true, token } : misserfolg('leer'))),
      horchen('anmeldefehler', () => fertig(misserfolg('abgelehnt'))),
    ];
    const uhr = setTimeout(() => fertig(misserfolg('zuLange')), WARTEN_MS);

    function fertig(ausgang: Pushergebnis): void {
      clearTimeout(uhr);
      // One that is not in place yet is removed as soon as it is.
      for (const h of horcher) h.then((da) => da.entfernen()).catch(() => {});
      ergebnis(ausgang);
    }

    Promise.all(horcher)
      .then(() => alarmkanalAnlegen(nachrichten))
      .then(() => nachrichten.anmelden())
      .catch(() => fertig(misserfolg('misslungen')));
  });
}

async function alarmkanalAnlegen(nachrichten: Partial<Nachrichten>): Promise<void> {
  try {
    await nachrichten.kanalAnlegen?.(ALARMKANAL);
  } catch {
    // It exists already.
  }
}

function misserfolg(grund: keyof typeof MELDUNGEN): { ok: false; fehler: string } {
  return { ok: false, fehler: MELDUNGEN[grund] };
}
