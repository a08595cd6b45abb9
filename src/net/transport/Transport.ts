/** What carries the bytes of game connections, each known by its index. */
export interface Transport {
  readonly name: string;
  connect(index: number, host: string, port: number): void;
  send(index: number, bytes: Uint8Array): void;
  end(index: number): void;
  /** Only where the connections can outlast a lost line. */
  setHold?(on: boolean): void;
}

/** The one way back: a transport reports each connection's events through it. */
export type Deliver = (index: number, event: 'connect' | 'data' | 'end' | 'error', argument?: unknown) => void;
