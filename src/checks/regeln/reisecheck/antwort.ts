/*
 * Turns the untyped answer of the research service into the bounded record that is stored, or into
 * one German sentence saying why it cannot be used. Control runs inwards: antwortPruefen checks
 * the outer layers, anforderungLesen reads one requirement, quelleLesen one source of it. Texts
 * pass through kuerzen and words of a fixed list through aus, so odd values inside a readable
 * answer end as an empty text or a default. The total size is checked last, on the already
 * shortened requirements.
 */
import { alsListe, alsTafel, alsText, gekuerzt, istTafel } from '../../../kern/regeln/werte.ts';
import type { Anforderung, Dienstangaben, Ergebnis, Quelle } from './ergebnis.ts';
import { aus, KATEGORIEN, RECHERCHE, STATUS, SUBJEKTE, VERTRAUEN } from './vokabular.ts';

const MAX_TEXT = 700;
const MAX_ANFORDERUNGEN = 150;
const MAX_QUELLEN = 6;
const MAX_WARNUNGEN = 20;
const MAX_ROUTENHINWEISE = 10;
const MAX_ADRESSE = 2000;

/** Characters of all requirements together: a larger record could not go to the user's other devices. */
const MAX_GESAMT = 150_000;

type Geprueft =
  | { readonly ok: true; readonly ergebnis: Ergebnis; readonly dienst: Dienstangaben }
  | { readonly ok: false; readonly fehler: string };

/** Reads what the research service sent. What it names in no known way falls back to a default. */
export function antwortPruefen(roh: unknown): Geprueft {
  const absage = (fehler: string) => ({ ok: false, fehler }) as const;
  if (!istTafel(roh)) return absage('Der Dienst hat nichts Brauchbares geantwortet.');
  const { result } = roh;
  if (!istTafel(result)) {
    return absage('Die Antwort des Dienstes hat nicht das erwartete Format.');
  }
  const { requirements } = result;
  if (!Array.isArray(requirements)) {
    return absage('Die Antwort des Dienstes enthält keine Liste von Anforderungen.');
  }
  // The list is cut before it is read, so unreadable entries use up places too: 10 blanks among
  // the first 150 leave 140 requirements.
  const gelesene = requirements.slice(0, MAX_ANFORDERUNGEN).flatMap(anforderungLesen);
  const anforderungen = soVielPasst(gelesene);
  // Also reached when entries came but not one had a requirement text.
  if (anforderungen.length === 0) {
    return absage('Der Dienst hat keine Anforderungen gefunden. Versuche es später noch einmal.');
  }
  const route = alsTafel(result['route']);
  const recherche = aus(RECHERCHE, result['researchStatus'], 'teilweise');
  // A loss to the size limit turns complete research into partial, so auswerten cannot give "ok"
  // for it.
  const gekappt = anforderungen.length < gelesene.length && recherche === 'vollständig';
  return {
    ok: true,
    ergebnis: {
      zusammenfassung: kuerzen(result['summary']),
      recherche: gekappt ? 'teilweise' : recherche,
      warnungen: texte(result['warnings'], MAX_WARNUNGEN),
      route: {
        status: kuerzen(route['routingStatus']),
        zusammenfassung: kuerzen(route['summary']),
        annahmen: texte(route['assumptions'], MAX_ROUTENHINWEISE),
        hinweise: texte(route['routeWarnings'], MAX_ROUTENHINWEISE),
      },
      anforderungen,
    },
    dienst: {
      modell: kuerzen(roh['model']),
      anfrageId: kuerzen(roh['requestId']),
      recherchiertAm: kuerzen(roh['researchedAt']) || null,
    },
  };
}

function soVielPasst(anforderungen: readonly Anforderung[]): Anforderung[] {
  let gesamt = 0;
  return anforderungen.filter((anforderung) => {
    // The sum also grows for what is dropped, so after the first requirement that does not fit no
    // later, smaller one slips in: the result is an unbroken beginning of the list.
    gesamt += JSON.stringify(anforderung).length;
    return gesamt <= MAX_GESAMT;
  });
}

function anforderungLesen(roh: unknown, i: number): Anforderung[] {
  if (!istTafel(roh) || !kuerzen(roh['requirement'])) return [];
  // The fallback id counts the place in the received list, including dropped entries: index 11
  // gives r12.
  return [
    {
      id: kuerzen(roh['id']) || `r${i + 1}`,
      bereich: kuerzen(roh['area']),
      kategorie: aus(KATEGORIEN, roh['category'], 'Hinweis'),
      subjekt: kuerzen(roh['subjectKey']) || 'trip',
      subjektArt: aus(SUBJEKTE, roh['subjectType'], 'Reise'),
      verkehr: kuerzen(roh['trafficMode']),
      anforderung: kuerzen(roh['requirement']),
      nachweisArt: kuerzen(roh['proofKey']),
      status: aus(STATUS, roh['status'], 'Prüfen'),
      beleg: kuerzen(roh['evidence']),
      erklaerung: kuerzen(roh['explanation']),
      vertrauen: aus(VERTRAUEN, roh['confidence'], 'niedrig'),
      widerspruch: roh['conflict'] === true,
      quellen: alsListe(roh['sources']).flatMap(quelleLesen).slice(0, MAX_QUELLEN),
    },
  ];
}

function quelleLesen(roh: unknown): Quelle[] {
  const url = istTafel(roh) ? text(roh['url']) : '';
  // An address that is too long is dropped and not shortened, since a cut one would lead
  // elsewhere.
  const brauchbar = url.length <= MAX_ADRESSE && /^https?:\/\/\S+$/i.test(url);
  if (!istTafel(roh) || !brauchbar) return [];
  return [
    {
      titel: kuerzen(roh['title']) || url,
      url,
      herausgeber: kuerzen(roh['publisher']),
      amtlich: roh['official'] === true,
      stand: kuerzen(roh['updated']),
    },
  ];
}

function texte(roh: unknown, hoechstens: number): string[] {
  // Blanks go before the cut, so they take no place from real texts.
  return alsListe(roh).map(kuerzen).filter(Boolean).slice(0, hoechstens);
}

function kuerzen(roh: unknown): string {
  const ganz = text(roh);
  // One character is kept for the ellipsis: 701 characters become 699 plus "…", which is 700.
  return ganz.length > MAX_TEXT ? `${gekuerzt(ganz, MAX_TEXT - 1)}…` : ganz;
}

/** Without half an emoji, which no address could carry. */
function text(roh: unknown): string {
  // Lists, null and objects give an empty text before anything tries to convert them.
  if (typeof roh === 'object') return '';
  const ganz = alsText(roh);
  return gekuerzt(ganz, ganz.length);
}
