/** The cockpit changes between chosen views by itself: that spares the screen, and the crew sees all. */
export * from './einstellung.ts';
export * from './steuerung.ts';
