import type { Herd } from '#sampleworld/tables/zones/places';
import { objectGone } from '#src/net/packets/game/zone/objects';
import { isDead } from '../rules/presence';
import type { Creature, Fighter, Figures, Zones } from '../types';
import { HerdCreature } from './HerdCreature';

/** In what it differs from its row of the table. All may be changed while it lives. */
interface Particulars {
  figures?: Partial<Figures>;
  /** Neither experience nor loot. */
  givesNothing?: boolean;
  sight?: Partial<Creature['sight']>;
}

/** A creature that an event brings. It is there once made, and doesn't come back after its fall. */
export class EventCreature extends HerdCreature {
  readonly particulars: Particulars;
  /** It neither walks nor strikes back. */
  isHeld = false;
  readonly #zones: Zones;

  constructor(zones: Zones, zoneNo: number, home: Omit<Herd, 'count'>, particulars: Particulars = {}) {
    super(zones, zoneNo, { ...home, count: 1 });
    this.#zones = zones;
    this.particulars = particulars;
    zones.creatures.push(this);
    super.live(0);
  }

  override get figures(): Figures {
    return { ...super.figures, ...this.particulars.figures };
  }

  override get sight(): Creature['sight'] {
    return { ...super.sight, ...this.particulars.sight };
  }

  override live(seconds: number): void {
    if (!this.objectIdx) this.remove();
    else if (isDead(this) || !this.isHeld) super.live(seconds);
  }

  override flinch(attacker: Fighter): void {
    if (!this.isHeld) super.flinch(attacker);
  }

  protected override reward(victor: Fighter): void {
    if (!this.particulars.givesNothing) super.reward(victor);
  }

  remove(): void {
    const { creatures } = this.#zones;
    if (creatures.includes(this)) creatures.splice(creatures.indexOf(this), 1);
    if (this.objectIdx) this.#zones.tell(this.zoneNo, objectGone, { objectIdx: this.objectIdx });
    this.objectIdx = 0;
  }
}
