export { EINSTELLUNG_ID, zaehltAlsAenderung } from '../../kern/regeln/abgleich.ts';
