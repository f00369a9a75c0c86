const halter: (() => boolean)[] = [];

/** Tells of what outlives its page but not a reload, such as a photo that is being read. */
export function imSpeicherHalten(haeltEtwas: () => boolean): void {
  halter.push(haeltEtwas);
}

export function haeltImSpeicher(): boolean {
  return halter.some((haeltEtwas) => haeltEtwas());
}
