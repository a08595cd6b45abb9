import { THRONE } from '#src/net/packets/game/arena/kingOfTheDragon';

/** Whose the throne is, by who stands in its circle. */
export class Throne<Who> {
  state: number = THRONE.NEUTRAL;
  king: Who | null = null;
  capturer: Who | null = null;
  captureMs = 0;
  readonly needMs: number;

  constructor(needMs: number) {
    this.needMs = needMs;
  }

  /** So many milliseconds have passed. A contest freezes a capture and leaves the king his crown; stepping out ends both. */
  judge(inside: readonly Who[], ms: number, mayTake: (who: Who) => boolean = () => true): void {
    const [alone] = inside;
    if (this.king && !inside.includes(this.king)) this.king = null;
    if (this.capturer && !inside.includes(this.capturer)) this.#endCapture();
    if (inside.length > 1) this.state = THRONE.CONTESTED;
    else if (!alone || !mayTake(alone)) this.state = THRONE.NEUTRAL;
    else {
      if (!this.king) this.#capture(alone, ms);
      this.state = this.king ? THRONE.CONTROLLED : THRONE.CAPTURING;
    }
  }

  vacate(): void {
    this.judge([], 0);
  }

  #capture(who: Who, ms: number): void {
    this.capturer = who;
    this.captureMs += ms;
    if (this.captureMs < this.needMs) return;
    this.king = who;
    this.#endCapture();
  }

  #endCapture(): void {
    this.capturer = null;
    this.captureMs = 0;
  }
}
