/**
 * Another one for each build that differs in anything, whatever its number: the built files are named by
 * their content, and this one names all others.
 */
export const FASSUNG = new URL(import.meta.url).pathname.split('/').at(-1) ?? '';
