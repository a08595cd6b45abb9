/*
 * Takes the place of the game's message box in tests: the code under test listens to it, and the
 * test answers by emitting the event itself.
 */
import { EventEmitter } from '#src/util/EventEmitter';

/** A message box that a test answers. */
export class Box extends EventEmitter {
  readonly _element = {};
  readonly message: string;
  isOpen = true;

  constructor(message: string) {
    super();
    this.message = message;
  }

  listen(source: EventEmitter, name: string, listener: () => void): void {
    // Answers are ignored once the box has closed.
    source.on(name, () => this.isOpen && listener());
  }

  atEnd(end: () => void): void {
    this.on('end', end);
  }

  close(): void {
    this.isOpen = false;
    this.emit('end');
  }
}
