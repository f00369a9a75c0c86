import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import { absatz, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { aenderungsmeldung, einfachFormular } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { type Krume, krumen, nichtGefunden, seite } from '../../../kern/seiten/rahmen.ts';
import { reiterWahl } from '../../../kern/seiten/reiter.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Besuchskontext } from '../../daten/besuche/ankunft.ts';
import { istBesucht } from '../../regeln/besuch/werte.ts';
import { gleicherName } from '../../regeln/namen.ts';
import * as Reiseorte from '../../regeln/reiseorte/index.ts';
import { type Ortstand, standVon } from '../../regeln/saetze.ts';
import { mitKommaPosition } from '../benannt.ts';
import { besuchAdresse, NOTIZ, reiseAdresse, WANN, wegZurReise } from './bausteine.ts';
import { ausstattungFelder, besuchGruppen, type Kostenwahl, standortFeld } from './gruppen.ts';
import { LANDSTROM_SCHALTER, landstromGruppe, mengeOhneAutomatLeeren } from './landstrom.ts';

/** Records a visit; the address may name the arrival (`ereignis`), a place (`ort`) and the way back. */
export async function besuchFormular(aktivitaetId: string): Promise<void> {
  const ereignisId = hashParam('ereignis');
  const ortId = hashParam('ort');
  const vomCockpit = hashParam('von') === 'cockpit';
  const [kontext, kosten] = await Promise.all([
    daten().besuchKontext(aktivitaetId, ereignisId),
    kostenwahl(),
  ]);
  if (!kontext.ok) return nichtGefunden('Aktivität nicht gefunden');
  const weg = wegZurReise({ id: aktivitaetId, name: nameVon(kontext.aktivitaet) });
  if (kontext.besuchVorhanden) return schonFestgehalten(kontext.besuchVorhanden, weg);
  if (vomCockpit) reiterWahl.set(aktivitaetId, 'cockpit');
  einfachFormular({
    titel: 'Ort festhalten',
    krumen: krumen([...weg, ['Ort festhalten']]),
    zurueck: reiseAdresse(aktivitaetId),
    intro: absatz(
      'Alles hier ist freiwillig. Nur der Ort wird gebraucht. Ausstattung und Kosten kannst du auch später ergänzen.',
    ),
    werte: startwerte(kontext, ortId),
    gruppen: (zustand) => besuchGruppen(zustand, kontext, kosten),
    neuzeichnenBei: ['ortId', 'waehrung', ...LANDSTROM_SCHALTER],
    nachAenderung: (key, zustand) => {
      mengeOhneAutomatLeeren(zustand);
      if (key === 'ortId')
        Object.assign(zustand.werte, ortswerte(standVon(kontext.orte, zustand.werte['ortId'])));
    },
    speichern: (werte) => daten().besuchAnlegen(aktivitaetId, { ...werte, ereignisId }),
    meldung: ({ geplant }) =>
      ['Festgehalten.', Reiseorte.planText(geplant)].filter(Boolean).join(' '),
    danach: ({ id }) => (vomCockpit ? reiseAdresse(aktivitaetId) : besuchAdresse(id)),
  });
}

export async function besuchAendernFormular(id: string): Promise<void> {
  const besuch = await daten().besuchLaden(id);
  if (!besuch) return nichtGefunden('Besuch nicht gefunden');
  if (!istBesucht(besuch)) return nichtGefunden('Zu diesem Besuch gibt es nichts zu ändern');
  const { werte } = besuch.aktuell;
  const standorte = besuch.ort ? await daten().standorteListe(besuch.ort.id) : [];
  const felder = [
    ...standortFeld('Standort', standorte, werte['standortId']),
    ...WANN,
    ...ausstattungFelder('Ausstattung beim Besuch'),
    NOTIZ,
  ];
  const zurueck = besuchAdresse(id);
  einfachFormular({
    titel: 'Besuch ändern',
    krumen: krumen([
      ...wegZurReise(besuch.aktivitaet),
      [besuch.ort?.name ?? 'Besuch', zurueck],
      ['Ändern'],
    ]),
    zurueck,
    intro: absatz(
      'Der Ort lässt sich hier nicht ändern. Ist er falsch, blende den Besuch aus und trage ihn neu ein. Die Ausstattung ändert nur diesen Besuch, nicht den Ort.',
    ),
    werte: { ...werte, landstrom: werte['landstrom'] === 'ja' ? 'ja' : 'nein' },
    gruppen: (zustand) => [{ felder }, landstromGruppe(zustand, false)],
    neuzeichnenBei: LANDSTROM_SCHALTER,
    nachAenderung: (_key, zustand) => mengeOhneAutomatLeeren(zustand),
    speichern: (roh) => daten().besuchAendern(id, roh, besuch.aktuell),
    meldung: aenderungsmeldung,
    danach: () => zurueck,
  });
}

function schonFestgehalten(besuchId: string, weg: readonly Krume[]): void {
  seite('Besuch', [
    krumen([...weg, ['Besuch']]),
    h('h1', { text: 'Besuch' }),
    absatz('Zu dieser Ankunft gibt es schon einen Besuch.'),
    knopfreihe(verweis('Besuch ansehen', besuchAdresse(besuchId), 'knopf')),
  ]);
}

/** The place that was asked for, else the one recognised, else the one named with the arrival. */
function startwerte({ orte, ereignis, vorschlag }: Besuchskontext, ortId: string): Rohwerte {
  const name = ereignis?.ortName;
  const ort =
    standVon(orte, ortId) ??
    standVon(orte, vorschlag?.ortId) ??
    orte.find((ort) => name && !istAusgeblendet(ort) && gleicherName([ort], name)) ??
    null;
  return mitKommaPosition({
    ...ortswerte(ort),
    ...(ort && ort.objekt.id === vorschlag?.ortId && { standortId: vorschlag.standortId }),
    neuerOrtName: ort ? '' : name,
    positionBreite: ereignis?.breite,
    positionLaenge: ereignis?.laenge,
    datum: ereignis?.datum ?? daten().heute(),
    zeit: ereignis?.zeit,
    zeilen: [{ kostenart: '', neueKostenart: '', betrag: '' }],
    grundlage: 'eingegeben',
    landstrom: 'nein',
  });
}

function ortswerte(ort: Ortstand | null): Rohwerte {
  const { ausstattung = [], ausstattungSonst = '' } = ort?.aktuell.werte ?? {};
  return { ortId: ort?.objekt.id ?? '', standortId: '', ausstattung, ausstattungSonst };
}

async function kostenwahl(): Promise<Kostenwahl> {
  const [arten, mittel] = await Promise.all([
    daten().kostenartenListe(),
    daten().zahlungsmittelListe(),
  ]);
  return {
    arten: arten.filter(({ gruppe, ausgeblendet }) => gruppe === 'variabel' && !ausgeblendet),
    mittel: mittel.filter(({ ausgeblendet }) => !ausgeblendet),
  };
}
