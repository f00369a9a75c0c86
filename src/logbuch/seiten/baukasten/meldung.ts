import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { type Ablaufergebnis, bewirkt } from '../../regeln/baukasten/ablauf.ts';

/** Such as „Tanken: Betrag 71,96 €, Tank, Menge gespeichert. Kostenposten angelegt.“ */
export function baukastenMeldung(
  artName: string,
  antworten: Rohwerte,
  ergebnis: Ablaufergebnis,
): string {
  const { betrag, ziel, zielOrt, vorgang, lauf } = ergebnis;
  const teile = [
    alsText(antworten['text']) && 'Text',
    antworten['datei'] && 'Foto',
    betrag !== null && `Betrag ${Hilfen.euro(betrag)}`,
    ziel && 'Ziel',
    zielOrt?.name && `Ziel ${zielOrt.name}`,
    antworten['tankId'] && 'Tank',
    alsText(antworten['menge']) && 'Menge',
    vorgang && 'Störung in der Werkstatt',
    lauf && `${lauf.name} ${lauf.art === 'ein' ? 'eingeschaltet' : 'ausgeschaltet'}`,
  ];
  const was = teile.filter(Boolean).join(', ');
  return `${artName}: ${was && `${was} `}gespeichert.${kostensatz(ergebnis)}`;
}

function kostensatz({ kostenId, kostenNeu, zusammenstellung: z }: Ablaufergebnis): string {
  const treibstoff = bewirkt({ z }, 'kostenTreibstoff');
  if (kostenNeu) {
    return treibstoff
      ? ' Kostenposten „Treibstoff und Energie“ angelegt.'
      : ' Kostenposten angelegt.';
  }
  return kostenId && (treibstoff || bewirkt({ z }, 'kosten'))
    ? ' Der Kostenposten war schon angelegt.'
    : '';
}
