import * as THREE from 'three';
import type { Character } from '#host/servers/Character';
import { DRAGON_NEST, PLACES, type Place } from '#sampleworld/tables/zones/places';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import { DRAGON_EGG_MASTER_NPC } from '#src/constants/npcTypes';
import { COURIER_ROAD, MASTER_LEG, NEST_LEG, ROUTE_MAPS, START_MAP } from '#src/gamedata/escorts/COURIER_ROAD';
import * as packets from '#src/net/packets/game/escorts/eggCourier';
import { FX, MAX_CRACKS, REFUSAL, STATE } from '#src/net/packets/game/escorts/eggCourier';
import { stopFight } from '../../rules/combat/fighting';
import { type EventRules, putUnder, release } from '../../rules/events/eventRules';
import { Phases } from '../../rules/events/Phases';
import { notice } from '../../rules/notices';
import { isPlayer } from '../../rules/presence';
import type { Fighter, Player } from '../../types';

/** The run itself has no clock; only the shell takes its time after it has come down. */
export const DELIVERY = { name: 'delivery', phases: { settle: 3 } };
export const REWARD_TOKENS = 5;
/** Metres. */
const NEST_REACH = 3;

export const MASTER = residentsOf(START_MAP).find(({ npcNo }) => npcNo === DRAGON_EGG_MASTER_NPC)!;
const pointOf = ({ x, y }: Place) => new THREE.Vector2(x, y);
const NEST = pointOf(DRAGON_NEST);
const ERRAND = { maxCracks: MAX_CRACKS, nestMap: DRAGON_NEST.zoneNo, nest: NEST, rewardTokens: REWARD_TOKENS };

/** By character, so that the way home lasts over a new login. */
const deliveries = new WeakMap<Character, Delivery>();

export const deliveryOf = ({ character }: Player): Delivery | undefined => deliveries.get(character);

/** Also who has none is told where the nest is. */
export function tellRun(player: Player): void {
  player.push(packets.courierState, { ...ERRAND, state: STATE.NONE, ...deliveryOf(player)?.record });
}

/** One courier's run, from the Master's hands to the nest and back. It is on once made. */
export class Delivery implements EventRules {
  readonly keepsOnFoot = true;
  state: number = STATE.CARRIED;
  cracks = 0;
  /** Where the egg lies, while it does. */
  spot: { zoneNo: number; pos: THREE.Vector2 } | null = null;
  #player: Player;
  readonly #settling: Phases<'settle'>;

  constructor(player: Player) {
    this.#player = player;
    this.#settling = new Phases(player.zones, DELIVERY);
    deliveries.set(player.character, this);
    putUnder(player, this);
    this.lift(FX.TAKE);
  }

  get leg(): number {
    // One who is being sent off the road loses the run only on arriving.
    const stop = Math.max(0, ROUTE_MAPS.indexOf(this.#player.zoneNo));
    return this.state === STATE.RETURN ? MASTER_LEG - stop : stop;
  }

  get waypoint(): THREE.Vector2 {
    const { map, gateId } = COURIER_ROAD[this.leg];
    const gate = PLACES[map].gates.find(({ warpId }) => warpId === gateId);
    return this.leg === NEST_LEG ? NEST : pointOf(gate ?? MASTER);
  }

  get canLift(): boolean {
    return this.spot !== null && !this.#settling.current;
  }

  get record() {
    const { state, cracks, leg, canLift, waypoint, spot } = this;
    return { state, cracks, leg, canLift, waypoint, ...(spot && { eggMap: spot.zoneNo, eggPos: spot.pos }) };
  }

  /** A swing with full hands is answered, or its client would swing on. */
  mayHarm(_courier: Fighter, target: Fighter): boolean {
    if (this.state !== STATE.CARRIED) return !isPlayer(target);
    this.#player.push(packets.courierRefused, { reason: REFUSAL.HANDS_FULL });
    return false;
  }

  onHit(): void {
    if (this.state !== STATE.CARRIED) return;
    if (++this.cracks >= MAX_CRACKS) this.drop(FX.SHATTER);
    else this.#tell(FX.CRACK);
  }

  onFall(): void {
    this.#lose('you fell');
  }

  /** The courier stands on a map, perhaps after a new login. */
  arrive(player: Player): void {
    this.#player = player;
    putUnder(player, this);
    if (ROUTE_MAPS.includes(player.zoneNo)) this.#tell();
    else this.#lose('you left the road');
  }

  /** Walking the egg into the nest turns the run around. */
  look(): void {
    const { zoneNo, position, objectIdx } = this.#player;
    const isAtNest = objectIdx && zoneNo === DRAGON_NEST.zoneNo && position.distanceTo(NEST) < NEST_REACH;
    if (this.state !== STATE.CARRIED || !isAtNest) return;
    this.state = STATE.RETURN;
    this.#tell(FX.DELIVERED, NEST);
  }

  drop(fx: number): void {
    const { zoneNo, position, zones, characterId } = this.#player;
    this.state = STATE.GROUND;
    this.spot = { zoneNo, pos: position.clone() };
    this.#settling.enter('settle', () => tellRun(this.#player));
    zones.tell(zoneNo, packets.courierGround, {
      ownerId: characterId,
      present: true,
      cracks: this.cracks,
      pos: position,
    });
    this.#tell(fx);
  }

  /** The shell knits in steady hands. */
  lift(fx: number): void {
    stopFight(this.#player);
    this.#leaveGround();
    this.state = STATE.CARRIED;
    this.cracks = 0;
    this.#tell(fx);
  }

  #lose(why: string): void {
    notice(this.#player, `Your egg delivery is over: ${why}. The Dragon Egg Master has another egg.`);
    this.end(FX.LOST);
  }

  /** An effect is for an egg that hasn't reached the nest. */
  end(fx = 0): void {
    const [player, { spot, state }] = [this.#player, this];
    this.#leaveGround();
    this.state = STATE.NONE;
    deliveries.delete(player.character);
    release(player);
    const isSeen = state === STATE.CARRIED || spot?.zoneNo === player.zoneNo;
    this.#tell(isSeen ? fx : 0, spot?.pos);
  }

  #leaveGround(): void {
    const { zones, characterId } = this.#player;
    if (this.spot) zones.tell(this.spot.zoneNo, packets.courierGround, { ownerId: characterId, present: false });
    this.spot = null;
    this.#settling.stop();
  }

  #tell(fx = 0, pos = this.#player.position): void {
    const player = this.#player;
    const { objectIdx } = player;
    if (!objectIdx) return;
    player.tellAll(packets.courierCarry, { objectIdx, carrying: this.state === STATE.CARRIED, cracks: this.cracks });
    if (fx) player.tellAll(packets.courierFx, { kind: fx, objectIdx, pos });
    tellRun(player);
  }
}
