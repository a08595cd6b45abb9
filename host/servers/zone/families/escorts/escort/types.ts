import type { EventCreature } from '#host/servers/zone/beings/EventCreature';
import type { Player, Zones } from '#host/servers/zone/types';
import type { GroundPoint } from '#src/maps/types';

/** One of the party, also while the line is down. */
export interface Member {
  player: Player;

  /** What the result tells; `bonuses` are bits. */
  deeds: { carryMs: number; mobKills: number; recoveries: number; bonuses: number };
}

/** What the egg and the gates need of their run. */
export interface Arena {
  readonly zones: Zones;
  /** Of the run's own copy. */
  readonly zoneNo: number;
  /** Those who stand in it. */
  readonly present: Player[];
  spawn(npcNo: number, at: GroundPoint): EventCreature;
  /** Shows an effect, and the state that it has led to. */
  announce(kind: number, pos: GroundPoint, objectIdx?: number, value?: number): void;
  tellAll(): void;
  finish(): void;
}
