export interface Sent<M> {
  readonly message: M;
  /** Which one it was, from 1 on. */
  readonly number: number;
  readonly size: number;
}

/**
 * What one side of the relay channel has sent and may still be lost on the way. Both sides count the game messages
 * that reach them, and tell each other the count when the channel comes back; what lies after it is sent again.
 */
export class SentLog<M> {
  /** Messages sent in all. */
  count = 0;
  /** Bytes of the messages that are kept. */
  size = 0;
  readonly #kept: Sent<M>[] = [];

  add(message: M, size: number): Sent<M> {
    const sent = { message, number: ++this.count, size };
    this.size += size;
    this.#kept.push(sent);
    return sent;
  }

  /** The other side has received so many messages; they are forgotten here. */
  arrived(count: number): void {
    const known = count - this.arrivedCount;
    if (known > 0) for (const { size } of this.#kept.splice(0, known)) this.size -= size;
  }

  get arrivedCount(): number {
    return this.count - this.#kept.length;
  }

  /** What the other side still lacks, in order; nothing when the stream can't be made whole any more. */
  after(count: unknown): Sent<M>[] | undefined {
    const missing = this.count - Number(count);
    return missing >= 0 && missing <= this.#kept.length ? this.#kept.slice(this.#kept.length - missing) : undefined;
  }
}
