export const TEXTE = {
  menue: {
    titel: 'Schnellstart',
    text: 'Person, Fahrzeug und erste Aktivität in drei Schritten. Danach bist du im Cockpit.',
  },
} as const;
