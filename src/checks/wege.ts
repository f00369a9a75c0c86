/*
 * Maps the addresses of the checks to their pages, whose module is imported inside a callback and
 * not along with this table.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

/**
 * The fixed address `reisecheck/dienst` has the same shape as `reisecheck/:id` and stands before
 * it. A day without a check passes null in the place of the check.
 */
export const checkWege = [
  weg('reisecheck', (s) => s.seiteReisecheck()),
  weg('reisecheck/dienst', (s) => s.seiteReisecheckDienst()),
  weg('reisecheck/dienst/direkt', (s) => s.seiteReisecheckDienst(true)),
  weg('reisecheck/:id', (s, { id }) => s.seiteReisecheckAktivitaet(id)),
  weg('reisecheck/:id/:check', (s, { id, check }) => s.seiteReisecheckAktivitaet(id, check)),
  weg('reisecheck/:id/tag/:tag', (s, { id, tag }) => s.seiteReisecheckAktivitaet(id, null, tag)),
  weg('reisecheck/:id/tag/:tag/:check', (s, { id, tag, check }) =>
    s.seiteReisecheckAktivitaet(id, check, tag),
  ),
  weg('fahrzeug/:id/grundcheck', (s, { id }) => s.seiteGrundcheck(id)),
  weg('fahrzeug/:id/grundcheck/:check', (s, { id, check }) => s.seiteGrundcheck(id, check)),
];
