/*
 * Adds four methods with empty bodies to the emitter it extends.
 */
import { EventEmitter } from '../util/EventEmitter';

export class RSocket extends EventEmitter {
  connect(_host: string, _port: number): void {}
  send(_bytes: Uint8Array): void {}
  end(): void {}
  fail(_error: unknown): void {}
}
