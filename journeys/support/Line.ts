import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

/** A stretch of wire in front of a host, to be cut, or to go dead without a word. */
export class Line {
  readonly #pairs = new Set<Socket[]>();
  #works = true;
  readonly #server;

  static async to(host: { url: string }): Promise<Line> {
    const line = new Line(Number(new URL(host.url).port));
    await new Promise<void>((done) => line.#server.listen(0, '127.0.0.1', done));
    return line;
  }

  private constructor(port: number) {
    this.#server = createServer((near) => {
      if (!this.#works) return near.destroy();
      const far = connect({ port, host: '127.0.0.1' });
      const pair = [near, far];
      this.#pairs.add(pair);
      near.pipe(far);
      far.pipe(near);
      for (const end of pair) {
        end.on('error', () => {});
        end.on('close', () => {
          this.#pairs.delete(pair);
          for (const other of pair) other.destroy();
        });
      }
    });
  }

  get port(): number {
    return (this.#server.address() as AddressInfo).port;
  }

  /** The host's page, by way of this line. */
  get url(): string {
    return `http://localhost:${this.port}/`;
  }

  /** Everything on the wire is lost, both ends notice, and nobody gets through before `restore`. */
  cut(): void {
    this.#works = false;
    for (const pair of this.#pairs) for (const end of pair) end.resetAndDestroy();
  }

  /** Nothing passes any more and nobody is told; new connections work. */
  silence(): void {
    for (const [near, far] of this.#pairs) {
      near.unpipe(far).resume();
      far.unpipe(near).resume();
    }
  }

  restore(): void {
    this.#works = true;
  }

  close(): void {
    this.cut();
    this.#server.close();
  }
}
