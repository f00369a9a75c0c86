// The deadlines and cases on the pages of vehicles and components.
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { fahrzeugAdresse } from '../../fahrzeuge/seiten/krumen.ts';
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { absatz, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import type { Kind } from '../../kern/seiten/h.ts';
import { meldeknopf } from '../../kern/seiten/meldeknopf.ts';
import { daten } from '../../kern/seiten/zustand.ts';
import {
  type KomponenteGeladen,
  type Komponentenstand,
  komponentenName,
} from '../../komponenten/regeln/komponente.ts';
import { mitUnterkomponenten } from '../../komponenten/regeln/komponenten/baum.ts';
import { komponentenAdresse } from '../../komponenten/seiten/krumen.ts';
import { zaehlende } from '../regeln/frist/status.ts';
import { istOffeneStoerung } from '../regeln/vorgang/einsatz.ts';
import type { VorgangEintrag } from '../regeln/vorgang/liste.ts';
import { fristenBereich, fristenDraengen } from './fristen/bereich.ts';
import { werkstattAdresse, werkstattBereich } from './vorgaenge/bereich.ts';
import { warnungKarte } from './vorgaenge/warnungKarte.ts';

/** What presses stands on top of the page, the rest further down. */
export async function werkstattAmFahrzeug(
  { id, abgabe }: Fahrzeug,
  komponenten: readonly Komponentenstand[],
): Promise<{ dringend: Kind; ruhig: Kind }> {
  // Neither list needs the other, so they load together. The warning below is worked out from the
  // loaded cases and has to wait for them.
  const [alleFristen, vorgaenge] = await Promise.all([
    daten().fristenListe(id),
    daten().vorgaengeListe(id, komponenten),
  ]);
  // Only what zaehlende keeps can press: fristenDraengen below looks at this list alone, so a
  // resting deadline does not lift the block to the top. The resting ones are taken from
  // alleFristen again and reach the same block as its folded list.
  const fristen = zaehlende(alleFristen);
  const warnung = await daten().vorgangWarnung(id, vorgaenge);
  const adresse = fahrzeugAdresse(id);
  const werkstatt = werkstattBereich(vorgaenge, adresse, werkstattAdresse(id), true);
  const fristenBlock = fristenBereich(
    fristen,
    adresse,
    ({ frist: { komponenteId } }) => komponenteId && komponentenName(komponenten, komponenteId),
    alleFristen.filter(({ ruht }) => ruht),
  );
  // Each block has its condition once plain and once negated, so it stands in exactly one of the
  // two places. With stufe 'ok' and a deadline that is 'bald', the deadlines go to dringend and
  // the cases to ruhig. A set abgabe removes only the warning card; the cases still move up.
  const gebremst = warnung.stufe !== 'ok';
  const faellig = fristenDraengen(fristen);
  return {
    dringend: [!abgabe && warnungKarte(warnung), gebremst && werkstatt, faellig && fristenBlock],
    ruhig: [!faellig && fristenBlock, !gebremst && werkstatt],
  };
}

/** Only the component's own; those of its parts are on their pages, until it is taken out with them. */
export async function werkstattAnKomponente({
  komponente,
  aktuell,
  alle,
}: KomponenteGeladen): Promise<{ dringend: Kind; ruhig: Kind }> {
  const { id, fahrzeugId } = komponente;
  // Both lists come for the whole vehicle and are narrowed down to this component below.
  const [fristen, vorgaenge] = await Promise.all([
    daten().fristenListe(fahrzeugId),
    daten().vorgaengeListe(fahrzeugId, alle),
  ]);
  const adresse = komponentenAdresse(id);
  // Typed as unknown so that has() takes whatever komponenteId a case carries, also none at all.
  const teile = new Set<unknown>(mitUnterkomponenten(alle, id));
  // The wider list, parts included, is for the cards on top. The block further down filters it
  // again to the component itself, so an open fault of a part can show as a card here without
  // standing in the list.
  const mitTeilen = vorgaenge.filter(({ komponenteId }) => teile.has(komponenteId));
  return {
    dringend: mitDemTeilErledigt(mitTeilen, alsText(aktuell.werte['ausgebautAm'])),
    ruhig: [
      fristenBereich(
        fristen.filter(({ frist }) => frist.komponenteId === id),
        adresse,
      ),
      werkstattBereich(
        mitTeilen.filter(({ komponenteId }) => komponenteId === id),
        adresse,
      ),
    ],
  };
}

/** A fault goes on holding the vehicle back after its part is gone, and only the user knows whether it should. */
function mitDemTeilErledigt(vorgaenge: readonly VorgangEintrag[], ausgebautAm: string): Kind {
  // The dates are compared as texts, which works as long as they are written year first with
  // padded digits: '2024-03-09' sorts before '2024-03-10'. A removal planned for tomorrow gives no
  // card yet, one of today does.
  if (!ausgebautAm || ausgebautAm > daten().heute()) return null;
  return vorgaenge
    .filter(({ aktuell }) => istOffeneStoerung(aktuell.werte))
    .map(({ vorgang, aktuell: { werte } }) =>
      warnkarte(
        'warnung',
        null,
        absatz(
          `Dieses Teil ist seit ${datum(ausgebautAm)} ausgebaut, aber die Störung „${werte.bezeichnung}“ ist noch offen. Ist sie damit erledigt?`,
        ),
        knopfreihe(
          meldeknopf('Ja, mit dem Ausbau erledigt', 'knopf leise klein', {
            // The later of the two dates is taken, so that the completion does not lie before the
            // report. Removed on 2024-03-01 and reported on 2024-03-05, the fault is finished on
            // 2024-03-05.
            tun: () =>
              daten().vorgangErledigen(vorgang.id, {
                datum: [ausgebautAm, werte.gemeldetAm].sort().at(-1),
              }),
            meldung: () => 'Die Störung ist erledigt.',
          }),
        ),
      ),
    );
}
