import type { Push } from '#src/net/PacketType';
import { TorvPacket } from '#src/net/TorvPacket';

export type AnyPush = Push<unknown, unknown>;

/** Whatever takes this for markup makes an element that `MADE_OF_MARKUP` finds. */
const MARKUP = '"><u id=evil>x</u>';
export const MADE_OF_MARKUP = '#evil';

const TEXTS = [MARKUP, MARKUP, `[Broadcast] ${MARKUP}`, MARKUP.repeat(12), '', 'Server', '__proto__', '%s $& {0}'];
/** Cut to a field's width, these are its zero, its extremes, and rows just past the tables. */
const EDGES = [0, 0, -1, -2, 0x7f, 0x80, 0xff, 999, 0x7fff, 0x8000, 0xffff, 0x7fffffff, -0x80000000];
const ODD_FLOATS = [0, -1, Number.NaN, Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY, 3e38, 1e7];
const OBJECT_FIELD = /objectIdx$|targetObj$|ownerIdx$/i;
const SKILL_FIELD = /skillIdx$/i;
const LONGEST_BODY = 4000;

/** What is really there, for fields that name it: nonsense alone is mostly ignored. */
export interface Facts {
  objects: number[];
  skills: number[];
  /** Metres. */
  place: { x: number; y: number };
}

/** Makes up records that fit a packet's fields and little else. The same seed makes the same ones. */
export class Mischief {
  #state: number;

  constructor(seed: number) {
    this.#state = seed;
  }

  below(limit: number): number {
    this.#state = (Math.imul(this.#state, 1664525) + 1013904223) >>> 0;
    return Math.floor((this.#state / 2 ** 32) * limit);
  }

  pick<T>(choices: readonly T[]): T {
    return choices[this.below(choices.length)];
  }

  recordOf(kind: AnyPush, facts: Facts): unknown {
    for (;;) {
      try {
        const record = kind.read(this.#packetFor(kind, facts)) as object;
        this.#aim(record, facts);
        kind.build(record, LONGEST_BODY);
        return record;
      } catch (error) {
        // Its lists came out longer than a packet is.
        if (!(error instanceof RangeError)) throw error;
      }
    }
  }

  #whole(): number {
    return this.pick([this.below(4), this.below(16), this.below(60), this.below(1200), this.pick(EDGES)]);
  }

  /** A packet that thinks of each value as it is read, and so fits any list of fields. */
  #packetFor({ cmd }: AnyPush, { place }: Facts): TorvPacket {
    const packet = new TorvPacket(cmd, LONGEST_BODY);
    packet.dataLength = this.pick([0, 40, 300]);
    const reader =
      <T>(width: number, make: () => T) =>
      () => {
        packet.readPos += width;
        if (packet.readPos > LONGEST_BODY) throw new RangeError('too long');
        return make();
      };
    const centimetres = (metres: number) =>
      this.below(6) ? (metres + this.below(20) - 10) * 100 : this.pick(ODD_FLOATS);
    const item = () => this.below(16) | (this.below(12) << 5);
    let floats = 0;
    return Object.assign(packet, {
      readUint8: reader(1, () => this.#whole() & 0xff),
      readInt8: reader(1, () => this.#whole()),
      readUint16: reader(2, () => this.#whole() & 0xffff),
      readInt16: reader(2, () => this.#whole()),
      readUint32: reader(4, () => this.pick([this.#whole(), item(), this.below(2 ** 32)]) >>> 0),
      readInt32: reader(4, () => this.#whole()),
      readFloat: reader(4, () => centimetres(floats++ % 2 ? place.y : place.x)),
      readString: reader(1, () => ''),
    });
  }

  #aim(record: object, facts: Facts): void {
    for (const [name, value] of Object.entries(record)) {
      const set = (aimed: unknown) => Object.assign(record, { [name]: aimed });
      if (typeof value === 'string') set(this.pick(TEXTS));
      else if (typeof value === 'object' && value) this.#aim(value, facts);
      else if (OBJECT_FIELD.test(name) && this.below(5)) set(this.pick(facts.objects));
      else if (SKILL_FIELD.test(name) && this.below(3)) set(this.pick(facts.skills));
    }
  }
}
