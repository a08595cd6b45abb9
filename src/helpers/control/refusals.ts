import { isWithin } from '../../util/isWithin';

/** Says why not, if the player is to hear it; always answers false. */
export function refuse(notify: boolean, reason: string): false {
  if (notify) GCM.system(reason);
  return false;
}

/** A chat line for a refusal that a held key or stick repeats many times a second. */
export class RareNotice {
  readonly #gapMs: number;
  #toldAt = 0;

  constructor(gapMs: number) {
    this.#gapMs = gapMs;
  }

  tell(line: string): void {
    if (isWithin(this.#gapMs, this.#toldAt)) return;
    this.#toldAt = Date.now();
    GCM.system(line);
  }
}
