/** The fields of an event in the forms that enter, back-enter and change it. */
import { istSichtbar } from '../../../kern/regeln/ausblenden.ts';
import { auswahl, type Feld, labelVon, type Wahl } from '../../../kern/regeln/feld.ts';
import { alsText } from '../../../kern/regeln/werte.ts';
import { mitKomma } from '../../../kern/regeln/zahl.ts';
import type { Feldgruppe } from '../../../kern/seiten/formular/index.ts';
import { AUSWIRKUNGEN } from '../../../werkstatt/regeln/werkstatt.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';
import { EREIGNIS_FELDER, felderMit } from '../../regeln/felder.ts';
import * as Logbuch from '../../regeln/logbuch/index.ts';
import type { Ereignisart } from '../../regeln/saetze.ts';

export const WARUM: Feld = {
  key: 'positionWarum',
  label: 'Warum wird die Position geändert?',
  typ: 'text',
  hilfe:
    'Pflicht, wenn du Breite oder Länge änderst. Die App hält mit Zeit, Verantwortlichem, alter und neuer Position fest, warum. Das lässt sich später nicht ändern.',
};

const POSITION: readonly Feld[] = [
  {
    key: 'breite',
    label: 'Breite',
    typ: 'text',
    hilfe: 'Dezimalgrad, zum Beispiel 48,8566. Süd mit Minuszeichen oder S.',
  },
  {
    key: 'laenge',
    label: 'Länge',
    typ: 'text',
    hilfe: 'Dezimalgrad, zum Beispiel 2,3522. West mit Minuszeichen oder W.',
  },
  {
    key: 'ortName',
    label: 'Ortsname',
    typ: 'text',
    hilfe:
      'Zum Beispiel „Schleuse Gamsheim“ oder „vor der Hafeneinfahrt“. Mit Position merkt sich die App den Namen für diese Gegend und schlägt ihn beim nächsten Mal vor.',
  },
];

/** A tap on these opens the map, or changes the person or the engine, and an entry by hand does neither. */
const NUR_ALS_KNOPF = ['Karte', Logbuch.WECHSEL_ART, Logbuch.SCHALTER_ART];

/** The kind that an event has is offered whatever it is. */
export function artOptionen(
  arten: readonly Ereignisart[],
  fahrzeugartId: string | null,
  bisherigeArt?: string,
): Wahl[] {
  const passt = (art: Ereignisart) => {
    const { bezeichnung, zuordnung } = art.aktuell.werte;
    const gilt = !fahrzeugartId || Logbuch.ereignisartGilt(zuordnung, fahrzeugartId);
    return istSichtbar(art) && gilt && !Logbuch.heisst(bezeichnung, ...NUR_ALS_KNOPF);
  };
  return arten
    .filter((art) => art.objekt.id === bisherigeArt || passt(art))
    .map(({ objekt, aktuell }) => ({ wert: objekt.id, label: aktuell.werte.bezeichnung }));
}

export function artFeld(optionen: readonly Wahl[], gewaehlte?: Ereignisart): Feld {
  const werte = gewaehlte?.aktuell.werte;
  const hilfe = werte && Logbuch.tankhinweis(werte.bezeichnung, Baukasten.hatAblauf(werte));
  return auswahl('artId', 'Art', optionen, hilfe);
}

export function zeitUndText(text?: unknown): Feld[] {
  const hilfe =
    'Freiwillig, zum Beispiel „Leinen los“ oder „Ölstand geprüft“. Bei einer Störung wird daraus die Beschreibung in der Werkstatt.';
  return [...felderMit(EREIGNIS_FELDER, 'datum', 'zeit'), { ...textFeld(text), hilfe }];
}

/** A control of one line would silently run the lines of a longer text together. */
export function textFeld(text: unknown): Feld {
  return { key: 'text', label: 'Text', typ: alsText(text).includes('\n') ? 'mehrzeilig' : 'text' };
}

export function istStoerungGewaehlt(optionen: readonly Wahl[], artId: unknown): boolean {
  return Logbuch.istStoerungArt(labelVon(optionen, artId));
}

export function auswirkungFeld(): Feld {
  return {
    key: 'auswirkung',
    label: 'Wie weit ist das Fahrzeug eingeschränkt?',
    typ: 'auswahl',
    darstellung: 'wahl',
    optionen: AUSWIRKUNGEN,
    hilfe:
      'Vorbelegt mit „bleibt nutzbar“. Die Störung steht dann auch in der Werkstatt, und die App warnt, wenn das Fahrzeug eingeschränkt und für die nächste Zeit versprochen ist.',
  };
}

/** The photos of a device that is signed in travel to the user's other devices. */
export function fotoFeld(angemeldet: boolean): Feld {
  return {
    key: 'datei',
    label: 'Foto (freiwillig)',
    typ: 'datei',
    accept: 'image/*',
    kamera: true,
    hilfe: `Zum Beispiel ein Foto von unterwegs.${angemeldet ? '' : ' Es bleibt nur auf diesem Gerät.'}`,
  };
}

export function positionsgruppe(hinweis: string | null, ...mehr: Feld[]): Feldgruppe {
  return { titel: 'Ort und Position (freiwillig)', hinweis, felder: [...POSITION, ...mehr] };
}

/** A position as the form starts with it. One from GPS stays that while its numbers are left alone. */
export function positionswerte(
  { breite, laenge }: { readonly breite?: number | null; readonly laenge?: number | null },
  gps: { readonly genauigkeit: number | null | undefined } | null,
) {
  const text = (grad?: number | null) =>
    typeof grad === 'number' ? mitKomma(Number(grad.toFixed(6))) : '';
  return {
    breite: text(breite),
    laenge: text(laenge),
    ...(gps && { gpsBreite: breite, gpsLaenge: laenge, gpsGenauigkeit: gps.genauigkeit }),
  };
}
