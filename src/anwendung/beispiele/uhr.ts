/** A clock that stands until a test moves it. Times without a zone are local ones. */
export class Uhr {
  private ms: number;

  constructor(zeit = '2026-06-15T12:00') {
    this.ms = Date.parse(zeit);
  }

  readonly jetzt = (): string => new Date(this.ms).toISOString();

  stellen(zeit: string): void {
    this.ms = Date.parse(zeit);
  }

  weiter({ stunden = 0, minuten = 0, sekunden = 0 }): void {
    this.ms += ((stunden * 60 + minuten) * 60 + sekunden) * 1000;
  }
}
