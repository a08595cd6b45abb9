/**
 * What one side of the relay channel has sent and may still be lost on the way. Both sides count the game messages
 * that reach them, and tell each other the count when the channel comes back; what lies after it is sent again.
 */
export class SentLog<M> {
  /** Messages sent in all. */
  count = 0;
  /** Bytes of the messages that are kept. */
  size = 0;
  readonly #kept: { message: M; size: number }[] = [];

  add(message: M, size: number): void {
    this.count += 1;
    this.size += size;
    this.#kept.push({ message, size });
  }

  /** The other side has received so many messages; they are forgotten here. */
  arrived(count: number): void {
    const known = this.#kept.length - (this.count - count);
    if (known > 0) for (const { size } of this.#kept.splice(0, known)) this.size -= size;
  }

  /** What the other side still lacks, in order; nothing when the stream can't be made whole any more. */
  after(count: unknown): M[] | undefined {
    const missing = this.count - Number(count);
    if (!(missing >= 0 && missing <= this.#kept.length)) return undefined;
    return this.#kept.slice(this.#kept.length - missing).map(({ message }) => message);
  }
}
