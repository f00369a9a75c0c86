import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));
const SEITEN = ['erfassung', 'erfassung/neu', 'erfassung/ergebnis', 'erfassung/weiter'] as const;

// TODO(konto): erfassung-lernen, the page of the learned places, behind the gate `nurEntwickler`
export const erfassungWege = SEITEN.map((muster) => weg(muster, (s, _, teile) => s.zeige(teile)));
