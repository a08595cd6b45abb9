import * as THREE from 'three';
import type { MoCommand } from '../../objects/commands/MoCommand';
import { StopCmd } from '../../objects/commands/StopCmd';
import { isInSight } from '../../objects/isInSight';
import type { MyCharacter } from '../../objects/MyCharacter';
import type { ZoneObject } from '../../objects/ZoneObject';
import { isWithin } from '../../util/isWithin';

/** A chase ends so many metres from the leader; the slack keeps the follower from twitching at each step. */
const FOLLOW_DISTANCE = 3;
const FOLLOW_SLACK = 2;
/** The server hears of a new destination no more often, and only when the leader has moved so far. */
const FOLLOW_RESYNC_MS = 500;
const FOLLOW_RESYNC_DIST = 1;

/** Why the player may follow nobody now, if so. */
export function courierBlocksFollow(): string | null {
  return EggCourier.isRunning() ? 'You cannot follow anyone during a Dragon Egg Delivery.' : null;
}

/** Walking behind another player. The server knows nothing of it: it only gets the moves. */
export class Following {
  #leader: ZoneObject | null = null;
  /** Tells the chase from the player's own orders. */
  #chase: MoCommand | null = null;
  #wasRefused = false;
  #sentAt = 0;
  readonly #sentPos = new THREE.Vector3();

  isFollowing(other: ZoneObject): boolean {
    return this.#leader === other;
  }

  /** Whether the player walks after the leader, and not by an order of their own. */
  get isChasing(): boolean {
    return this.#chase !== null && this.#chase === (MC?.nextCmd ?? MC?.activeCmd);
  }

  start(leader: ZoneObject): void {
    const refusal = courierBlocksFollow();
    if (refusal) {
      GCM.system(refusal);
      return;
    }
    // A chase after somebody else would run on.
    this.#halt();
    this.reset();
    this.#leader = leader;
    GCM.system(`Following ${this.#name}. Double-click them again to stop.`);
  }

  stop(reason = `You stopped following ${this.#name}.`): void {
    if (!this.#leader) return;
    this.#halt();
    this.reset();
    GCM.system(reason);
  }

  /** Before a move of the player's own, to an object or to the ground. One to the leader leaves the follow alone. */
  giveUpFor(goal: ZoneObject | null): void {
    if (goal && this.isFollowing(goal)) return;
    // The new move takes the place of the chase: no halt between them.
    this.#chase = null;
    this.stop();
  }

  /** Without a halt or a word. */
  reset(): void {
    this.#leader = null;
    this.#chase = null;
    this.#wasRefused = false;
    this.#sentAt = 0;
  }

  update(now: number): void {
    const leader = this.#leader;
    if (!leader) return;
    const refusal = courierBlocksFollow();
    if (!MC?.pawn || MC.isDead) this.stop();
    else if (MC.myShopOpen) this.stop('You cannot follow anyone while your shop is open.');
    else if (refusal) this.stop(refusal);
    else if (leader.isDead || !isInSight(leader)) this.stop(`${this.#name} is no longer nearby. Follow cancelled.`);
    // Also between two chases: against a wall one would begin and end in every frame.
    else if (isWithin(FOLLOW_RESYNC_MS, this.#sentAt)) return;
    else if (this.isChasing) this.#refreshDestination(leader, now);
    else this.#chaseIfFar(MC, leader, now);
  }

  #chaseIfFar(player: MyCharacter, leader: ZoneObject, now: number): void {
    if (!player.isIdle() || player.nextCmd) return;
    if (player.position.distanceTo(leader.position) <= FOLLOW_DISTANCE + FOLLOW_SLACK) return;
    // The gate has said once why not.
    if (this.#wasRefused && !GC.canMoveNow(false)) return;
    const command = GC.moveToObj(leader, FOLLOW_DISTANCE) ?? null;
    this.#wasRefused = command instanceof StopCmd;
    this.#chase = this.#wasRefused ? null : command;
    this.#noteSent(leader, now);
  }

  /** The command tracks the leader by itself; only the server's idea of where it goes gets stale. */
  #refreshDestination(leader: ZoneObject, now: number): void {
    const { position } = leader;
    if (position.distanceTo(this.#sentPos) < FOLLOW_RESYNC_DIST) return;
    this.#noteSent(leader, now);
    netGame?.moveTo(position.x, position.y, position.z, leader.serverObjectIdx);
  }

  #noteSent(leader: ZoneObject, now: number): void {
    this.#sentAt = now;
    this.#sentPos.copy(leader.position);
  }

  #halt(): void {
    if (!MC?.pawn || MC.isDead || !this.isChasing) return;
    MC._stop();
    netGame?.stopChar(MC.position.x, MC.position.y);
  }

  get #name(): string {
    return this.#leader?.name || 'the player';
  }
}
