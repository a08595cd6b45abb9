/** What carries the bytes of game connections, each known by its index. */
export interface Transport {
  readonly name: 'relay' | 'native';
  connect(index: number, host: string, port: number): void;
  send(index: number, bytes: Uint8Array): void;
  end(index: number): void;
}

/** The one way back: a transport reports each connection's events through it. */
export type Deliver = (index: number, event: 'connect' | 'data' | 'end' | 'error', argument?: unknown) => void;
