import type { Wahl } from '../../../kern/regeln/feld.ts';

export type Fahrzeuggruppe = 'fix' | 'variabel' | 'instandhaltung';
export type Gruppe = Fahrzeuggruppe | 'reisekasse';
export type Grundlage = keyof typeof GRUNDLAGE_TEXT;

export interface Kostengruppe<G extends Gruppe = Gruppe> extends Wahl {
  readonly wert: G;
  readonly hilfe: string;
}

export interface Kostenart extends Wahl {
  readonly gruppe: string;
}

export const GRUPPEN: readonly Kostengruppe<Fahrzeuggruppe>[] = [
  {
    wert: 'fix',
    label: 'Fixkosten',
    hilfe:
      'Immer gleich, egal wie viel du fährst: Liegeplatz, Stellplatz oder Garage am Heimatort, Versicherung, Steuer und Prüfungen wie HU, Gasprüfung oder Feuerlöscher.',
  },
  {
    wert: 'variabel',
    label: 'Variable Kosten',
    hilfe:
      'Entstehen erst bei der Nutzung: Treibstoff, Parkplätze, Häfen, Garagen und Liegeplätze auf Reisen, Maut und Gebühren.',
  },
  {
    wert: 'instandhaltung',
    label: 'Instandhaltung',
    hilfe:
      'Wartung und Reparatur: Teile, Arbeit, Rechnungen von Werkstätten. Am Vorgang in der Werkstatt trägst du die Beträge ein.',
  },
];

/** Stands apart: its posts belong to an activity and never count into the costs of a vehicle. */
export const REISEKASSE: Kostengruppe = {
  wert: 'reisekasse',
  label: 'Reisekasse',
  hilfe:
    'Ausgaben auf der Reise, die nicht das Fahrzeug betreffen: Einkäufe, Essen gehen, Souvenirs, Eintritte, Unterkunft an Land. Sie gehören immer zu einer Aktivität.',
};

/** Only ever computed; no post carries it. */
export const WERTVERLUST: Wahl = { wert: 'wertverlust', label: 'Wertverlust' };

export const KOSTENARTEN: readonly Kostenart[] = [
  ...artenDer('fix', {
    stellplatz: 'Liegeplatz, Stellplatz oder Garage (Heimat)',
    versicherung: 'Versicherung',
    steuer: 'Steuer und Abgaben',
    pruefung: 'Prüfung (HU, Gas, Feuerlöscher, Rettungsmittel)',
    fixsonst: 'Sonstige Fixkosten',
  }),
  ...artenDer('variabel', {
    treibstoff: 'Treibstoff und Energie',
    unterwegs: 'Liegeplatz, Hafen, Parkplatz oder Garage unterwegs',
    gebuehren: 'Maut und Gebühren',
    kurtaxe: 'Kurtaxe',
    muell: 'Müllentsorgung',
    strom: 'Stromzuschlag',
    wasser: 'Wasserzuschlag',
    duschmarken: 'Duschmarken',
    varsonst: 'Sonstige Kosten der Nutzung',
  }),
  ...artenDer('instandhaltung', {
    teile: 'Teile und Material',
    arbeit: 'Arbeit',
    fremd: 'Fremdwerkstatt (Rechnung)',
    instsonst: 'Sonstiges zur Instandhaltung',
  }),
  ...artenDer('reisekasse', {
    rkeinkauf: 'Einkauf und Lebensmittel',
    rkessen: 'Essen gehen',
    rksouvenir: 'Souvenirs und Geschenke',
    rkeintritt: 'Eintritte und Ausflüge',
    rkunterkunft: 'Unterkunft an Land',
    rkgebuehr: 'Gebühren (Automat, Geldwechsel)',
    rksonst: 'Sonstiges',
  }),
];

export const RHYTHMEN: readonly (Wahl & { readonly monate: number })[] = [
  { wert: 'einmalig', label: 'Einmalig', monate: 0 },
  { wert: 'monatlich', label: 'Jeden Monat', monate: 1 },
  { wert: 'vierteljaehrlich', label: 'Alle 3 Monate', monate: 3 },
  { wert: 'halbjaehrlich', label: 'Alle 6 Monate', monate: 6 },
  { wert: 'jaehrlich', label: 'Jedes Jahr', monate: 12 },
  { wert: 'zweijaehrlich', label: 'Alle 2 Jahre', monate: 24 },
];

/** The bases that a user can give; the other two arise from computing. */
export const GRUNDLAGEN: readonly Wahl[] = [
  { wert: 'eingegeben', label: 'Tatsächlicher Betrag (eingegeben)' },
  { wert: 'geschaetzt', label: 'Geschätzt' },
];

export const GRUNDLAGE_TEXT = {
  eingegeben: 'eingegeben',
  geschaetzt: 'geschätzt',
  gerechnet: 'gerechnet',
  gemischt: 'gemischt',
} as const;

export function alleGruppen(): Kostengruppe[] {
  return [...GRUPPEN, REISEKASSE];
}

export function istGruppe(wert: unknown): wert is Gruppe {
  return istFahrzeuggruppe(wert) || wert === REISEKASSE.wert;
}

export function istFahrzeuggruppe(wert: unknown): wert is Fahrzeuggruppe {
  return GRUPPEN.some((gruppe) => gruppe.wert === wert);
}

/** Only what is spent under way has a currency, an activity, a day and a place. */
export function istUnterwegs(gruppe: unknown): boolean {
  return gruppe === 'variabel' || gruppe === 'reisekasse';
}

export function kostenartenFuer(gruppe: string): Kostenart[] {
  return KOSTENARTEN.filter((art) => art.gruppe === gruppe);
}

/** After how many months an amount falls due again; 0 for one that does not. */
export function monateVon(rhythmus: unknown): number {
  return RHYTHMEN.find(({ wert }) => wert === rhythmus)?.monate ?? 0;
}

/** The basis of a sum from the bases of its amounts; an amount without one was typed. */
export function grundlageVon(liste: readonly unknown[]): Grundlage | null {
  const [erste, zweite] = new Set<Grundlage>(
    liste.map((wert) => (wert === 'geschaetzt' || wert === 'gerechnet' ? wert : 'eingegeben')),
  );
  return zweite ? 'gemischt' : (erste ?? null);
}

/** What follows an amount to say where it comes from, such as „ (geschätzt)“. */
export function grundText(grundlage: Grundlage | null | undefined): string {
  return grundlage ? ` (${GRUNDLAGE_TEXT[grundlage]})` : '';
}

function artenDer(gruppe: Gruppe, arten: Readonly<Record<string, string>>): Kostenart[] {
  return Object.entries(arten).map(([wert, label]) => ({ wert, label, gruppe }));
}
