/*
 * Turns the address list into the select field with which a case points to an address.
 */
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { type Adresse, adressArtLabel } from '../../regeln/adresse.ts';

/** The choice of an address for a case; of the hidden ones it offers only `behalte`. */
export function adressFeld(adressen: readonly Adresse[], behalte?: string | null): Feld {
  // A hidden address that the case already uses stays on offer, as the select would otherwise lack
  // an option for the stored value.
  const optionen = adressen
    .filter(({ objekt, aktuell }) => aktuell.werte.ausgeblendet !== 'ja' || objekt.id === behalte)
    .map(({ objekt, aktuell }) => ({
      wert: objekt.id,
      label: `${nameVon({ aktuell })} (${adressArtLabel(aktuell.werte)})`,
    }));
  // `arbeitErgaenzen` reads the choice under exactly this key.
  return {
    key: 'adresseId',
    label: 'Werkstatt, Lieferant oder Händler',
    typ: 'auswahl',
    optionen,
    leerText: '– keine Angabe –',
    hilfe:
      optionen.length > 0
        ? 'Aus deiner Adressliste. Freiwillig.'
        : 'Noch keine Adresse in der Liste. Lege sie unter „Stammdaten, Adressen“ an und trage sie hier später nach.',
  };
}
