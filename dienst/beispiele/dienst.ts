// The service in the process of a test, over a database in memory, on a port of its own.
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type Dienst, dienstOeffnen, type Einstellungen } from '../dienst.ts';

/**
 * The bytes are there for every answer, while json is an empty object unless the answer is JSON.
 */
export interface Antwort {
  readonly status: number;
  readonly json: Record<string, unknown>;
  readonly kopf: Headers;
  readonly bytes: Uint8Array;
}

export interface Angaben {
  readonly token?: string;
  readonly body?: unknown;
  readonly kopf?: Record<string, string>;
}

/**
 * The constructor is private, so an instance comes only from starten and its server is already
 * listening.
 */
export class Testdienst {
  /** Its base address. */
  readonly adresse: string;
  private readonly ende: () => Promise<void>;

  private constructor(adresse: string, ende: () => Promise<void>) {
    this.adresse = adresse;
    this.ende = ende;
  }

  static async starten(einstellungen: Einstellungen = {}): Promise<Testdienst> {
    const dienst: Dienst = dienstOeffnen(einstellungen);
    const server = createServer((anfrage, antwort) => dienst.beantworten(anfrage, antwort));
    // On a busy machine the next call could meet a connection that is just being closed.
    server.keepAliveTimeout = 0;
    // Port 0 lets the system choose a free one, so tests can run side by side. The number is known
    // only once the server listens.
    await new Promise<void>((bereit) => server.listen(0, '127.0.0.1', bereit));
    const { port } = server.address() as AddressInfo;
    return new Testdienst(`http://127.0.0.1:${port}`, async () => {
      // Open connections are cut first, since close waits for them. The service ends last, when no
      // call can reach it any more.
      server.closeAllConnections();
      await new Promise((zu) => server.close(zu));
      dienst.beenden();
    });
  }

  beenden(): Promise<void> {
    return this.ende();
  }

  /**
   * The call is written as method and path, such as "POST /konto/code-pruefen", so the path must
   * not contain a space. Headers in kopf come last and replace those set here.
   */
  async rufen(ruf: string, { token, body, kopf = {} }: Angaben = {}): Promise<Antwort> {
    const [methode = '', pfad = ''] = ruf.split(' ');
    // Bytes go out unchanged and anything else as JSON. Without a body there is no content type
    // either, whereas null is sent as JSON.
    const alsBytes = body instanceof Uint8Array;
    const antwort = await fetch(this.adresse + pfad, {
      method: methode,
      headers: {
        ...(body !== undefined && {
          'Content-Type': alsBytes ? 'application/octet-stream' : 'application/json',
        }),
        ...(token && { Authorization: `Bearer ${token}` }),
        ...kopf,
      },
      body: body === undefined ? null : alsBytes ? new Uint8Array(body) : JSON.stringify(body),
    });
    const bytes = new Uint8Array(await antwort.arrayBuffer());
    // Compares the whole header, so a type with a charset after it would count as bytes only.
    const alsJson = antwort.headers.get('content-type') === 'application/json';
    const json = alsJson ? JSON.parse(new TextDecoder().decode(bytes)) : {};
    return { status: antwort.status, json, kopf: antwort.headers, bytes };
  }

  /** Signs a device in with a code; gives its token. */
  async anmelden(email: string, geraet = 'Drovalin 2.0.151 #00000001'): Promise<string> {
    // The first answer itself carries the code, so no mail has to be read.
    const { json } = await this.rufen('POST /konto/code-anfordern', { body: { email } });
    const angemeldet = await this.rufen('POST /konto/code-pruefen', {
      body: { email, code: json['entwicklungsCode'], geraet },
    });
    return String(angemeldet.json['token']);
  }
}
