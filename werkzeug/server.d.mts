export function dienen(
  ordner: string,
  port?: number,
): Promise<{ adresse: string; beenden(): Promise<void> }>;
