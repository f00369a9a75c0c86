import { alsListe, alsText, type Rohwerte } from '../../kern/regeln/werte.ts';
import { eintragIn, grundangaben } from './baukasten/register.ts';

/** What a button did before kinds had questions and effects: each is a ready composition. */
export interface Aktion {
  readonly id: string;
  readonly name: string;
  readonly hilfe: string;
  readonly seite: string;
  readonly fragen: readonly string[];
  readonly wirkungen: readonly string[];
}

export const REGISTER: Aktion[] = [
  {
    id: 'text',
    name: 'Textfeld öffnen',
    seite: 'text',
    fragen: ['text'],
    wirkungen: [],
    hilfe: 'Nach dem Antippen öffnet sich ein Textfeld. Der Text kommt zum Eintrag.',
  },
  {
    id: 'foto',
    name: 'Foto aufnehmen oder wählen',
    seite: 'foto',
    fragen: ['foto'],
    wirkungen: [],
    hilfe:
      'Nach dem Antippen kannst du die Kamera öffnen oder ein vorhandenes Bild wählen. Das Foto kommt zum Eintrag.',
  },
  {
    id: 'navi',
    name: 'Navigations-App des Geräts öffnen',
    seite: 'navi',
    fragen: ['ziel'],
    wirkungen: ['navi'],
    hilfe:
      'Nach dem Antippen gibst du das Ziel ein. Die App übergibt nur das Ziel, das Gerät entscheidet, welche Navigations-App öffnet.',
  },
];

export function liste(): Aktion[] {
  return structuredClone(REGISTER);
}

export function art(id: unknown): Aktion | null {
  return eintragIn(REGISTER, id);
}

export function normal(id: unknown): string {
  return art(id)?.id ?? '';
}

export function name(id: unknown): string {
  return art(id)?.name ?? '';
}

export function registrieren(eintrag?: Rohwerte | null): boolean {
  const grund = grundangaben(REGISTER, eintrag);
  if (!grund || !eintrag) return false;
  REGISTER.push({
    ...grund,
    seite: String(eintrag['seite'] || grund.id),
    fragen: alsListe(eintrag['fragen']).map(String),
    wirkungen: alsListe(eintrag['wirkungen']).map(String),
  });
  return true;
}

const APPLE_KARTEN = 'https://maps.apple.com/?daddr=';
const ANDROID_KARTEN = 'geo:0,0?q=';
const WEB_KARTEN = 'https://www.google.com/maps/dir/?api=1&destination=';

/** Hands over nothing but the target; the device decides which application navigates. */
export function naviLink(ziel: unknown, geraetText?: string | null): string | null {
  const text = alsText(ziel);
  if (text === '') return null;
  // Half a character, as a cut text can end with, cannot be encoded.
  const kodiert = encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\ufffd'));
  if (/iPhone|iPad|iPod/i.test(geraetText ?? '')) return APPLE_KARTEN + kodiert;
  return (/Android/i.test(geraetText ?? '') ? ANDROID_KARTEN : WEB_KARTEN) + kodiert;
}

/** Whether the device takes the link to its own map application, so that no window is needed. */
export function oeffnetKartenApp(link: string): boolean {
  return !link.startsWith(WEB_KARTEN);
}
