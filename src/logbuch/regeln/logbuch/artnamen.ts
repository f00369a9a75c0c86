/** The event kinds that the system itself relies on. It knows them by name, never by identifier. */
import { gehoertZu } from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { artSchluessel, STANDARD } from '../../../fahrzeuge/regeln/status/index.ts';

export const WECHSEL_ART = 'Wechsel des Verantwortlichen';
export const KURSWECHSEL_ART = 'Kurswechsel';
export const STOERUNG_ART = 'Störung';
export const GESCHWINDIGKEIT_ART = 'Geschwindigkeit';
export const SCHALTER_ART = 'Ein und Aus';

/** The kinds that every data room gets, for all vehicles. */
export const VORSCHLAEGE_EREIGNISARTEN: readonly string[] = [
  'Abfahrt',
  'Ankunft',
  WECHSEL_ART,
  STOERUNG_ART,
  'Notiz',
];

/** Further kinds that the user may take over, each for its nodes of the vehicle-kind tree. */
export const ZUSATZ_VORSCHLAEGE: readonly { bezeichnung: string; gilt: readonly string[] }[] = [
  { bezeichnung: 'Tanken', gilt: ['alle'] },
  { bezeichnung: 'Ver- und Entsorgung', gilt: ['alle'] },
  { bezeichnung: 'Wetter', gilt: ['alle'] },
  { bezeichnung: 'Karte', gilt: ['alle'] },
  { bezeichnung: 'Anlegen', gilt: ['wasser'] },
  { bezeichnung: 'Ablegen', gilt: ['wasser'] },
  { bezeichnung: 'Anker werfen', gilt: ['wasser'] },
  { bezeichnung: 'Anker lichten', gilt: ['wasser'] },
  { bezeichnung: 'Schleuse', gilt: ['wasser'] },
  { bezeichnung: 'Segel setzen', gilt: ['segelboot'] },
  { bezeichnung: 'Segel bergen', gilt: ['segelboot'] },
  { bezeichnung: 'Wasserski-Lauf', gilt: ['motorboot'] },
];

export const WASSER_ARTEN: readonly string[] = ['Ablegen', 'Anlegen', KURSWECHSEL_ART];

/** The harbour and site buttons. They have a fixed place in the cockpit, in this order. */
export const ABLAUF: Readonly<Record<string, readonly string[]>> = {
  wasser: ['Ablegen', 'Anlegen', 'Anker werfen', 'Anker lichten'],
  land: ['Abfahrt', 'Anhalten', 'Ankunft'],
};

/** Whether a name is one of the given kinds, whatever its letter case and the blanks around it. */
export function heisst(name: unknown, ...namen: readonly string[]): boolean {
  return namen.map(artSchluessel).includes(artSchluessel(name));
}

/** The suggested „Tanken“ asks nothing, and whoever picks it at the pump mostly means the other one. */
export function tankhinweis(name: unknown, ablauf: boolean): string {
  const fragtNichts = heisst(name, 'Tanken') && !ablauf;
  return fragtNichts ? 'Nach Menge und Betrag fragt „Ver- und Entsorgung“.' : '';
}

/** What else the system knows by the name of a kind, in words; nothing for the user's own kinds. */
export function haengtAmNamen(name: unknown): string | null {
  if (STANDARD.has(artSchluessel(name))) {
    return 'der Status des Fahrzeugs, die Aufenthalte an Orten und die Zeiten der Reisen';
  }
  if (heisst(name, 'Segel setzen', 'Segel bergen')) return 'ob die Segel stehen';
  if (istStoerungArt(name)) return 'die Störungen in der Werkstatt';
  const vonSelbst = [WECHSEL_ART, KURSWECHSEL_ART, GESCHWINDIGKEIT_ART, SCHALTER_ART];
  return heisst(name, ...vonSelbst, 'Wetter', 'Karte', 'Notiz')
    ? 'die Knöpfe im Cockpit und was die App selbst einträgt'
    : null;
}

/** Water vehicles cast off and moor instead. */
export function istLandWegArt(name: unknown): boolean {
  return heisst(name, 'Abfahrt', 'Ankunft');
}

export function istKurswechselArt(name: unknown): boolean {
  return heisst(name, KURSWECHSEL_ART);
}

export function istStoerungArt(name: unknown): boolean {
  return heisst(name, STOERUNG_ART);
}

export function istGeschwindigkeitsArt(name: unknown): boolean {
  return heisst(name, GESCHWINDIGKEIT_ART);
}

export function istSchalterArt(name: unknown): boolean {
  return heisst(name, SCHALTER_ART);
}

export function istWasserArt(fahrzeugartId: string | null | undefined): boolean {
  return !!fahrzeugartId && gehoertZu(fahrzeugartId, 'wasser');
}
