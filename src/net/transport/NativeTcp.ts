import { config } from '../../config';
import { phonePlugin } from '../../platform/phonePlugin';
import { isLoopback } from './isLoopback';
import type { Deliver, Transport } from './Transport';

interface TorvTcp {
  connect(call: { id: number; host: string; port: number }): Promise<unknown>;
  send(call: { id: number; data: string }): Promise<unknown>;
  close(call: { id: number }): Promise<unknown>;
  addListener(event: string, callback: (event: { id: number; data: string; message?: string }) => void): unknown;
}

/** Plugin calls run only from the main frame, so the second screen always rides the relay. */
const plugin = (): TorvTcp | undefined =>
  DualClient.isGuest() ? undefined : phonePlugin<TorvTcp>('TorvTcp', 'connect');

/** Real TCP connections from the phone, opened by the packaged app. */
class _NativeTcp implements Transport {
  readonly name = 'native';

  isAvailable(): boolean {
    return config.nativeTcp !== false && plugin() !== undefined;
  }

  bind(emit: Deliver): boolean {
    const tcp = plugin();
    if (!tcp) return false;
    tcp.addListener('connect', ({ id }) => emit(id, 'connect'));
    tcp.addListener('data', ({ id, data }) => emit(id, 'data', fromBase64(data)));
    tcp.addListener('end', ({ id }) => emit(id, 'end'));
    tcp.addListener('error', ({ id, message }) => emit(id, 'error', new Error(message || 'socket error')));
    return true;
  }

  connect(index: number, host: string, port: number): void {
    report('connect', () => plugin()?.connect({ id: index, host: this._resolveHost(host), port }));
  }

  send(index: number, bytes: Uint8Array | ArrayBuffer): void {
    report('send', () => plugin()?.send({ id: index, data: toBase64(new Uint8Array(bytes)) }));
  }

  end(index: number): void {
    report('close', () => plugin()?.close({ id: index }));
  }

  /** A name that means the host's own machine over the relay would mean the phone when dialled from it. */
  _resolveHost(host: string): string {
    return (isLoopback(host) && gameHost()) || host;
  }
}

/** The machine of the game servers: set for itself, or the host that the app was built to talk to. */
function gameHost(): string | undefined {
  if (config.gameHost) return String(config.gameHost);
  return URL.canParse(config.serverBase ?? '') ? new URL(config.serverBase!).hostname : undefined;
}

async function report(what: string, call: () => Promise<unknown> | undefined): Promise<void> {
  try {
    await call();
  } catch (error) {
    console.warn(`[tcp] ${what} failed`, error);
  }
}

function toBase64(bytes: Uint8Array): string {
  let text = '';
  for (const byte of bytes) text += String.fromCharCode(byte);
  return btoa(text);
}

function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
}

declare global {
  var NativeTcp: _NativeTcp;
}
globalThis.NativeTcp = new _NativeTcp();
