/** What the client can be in: the title, the game world, a developer's bench. States override what they need. */
export class State {
  /** Done once per page, before the first `prepare`. */
  prepareOnce(callback: () => void): void {
    callback();
  }

  /** Done before every entry. */
  prepare(callback: () => void): void {
    callback();
  }

  enter(): void {}

  leave(): void {}

  /** `delta` is the frame's time in seconds. */
  update(_delta: number): void {}
}
