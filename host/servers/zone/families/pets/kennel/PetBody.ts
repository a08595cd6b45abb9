import * as THREE from 'three';
import { isDead } from '#host/servers/zone/rules/presence';
import { walk } from '#host/servers/zone/rules/walking';
import type { Drop, Player } from '#host/servers/zone/types';
import { LOOT_EMOTE } from '#src/gamedata/pets/PetEmotes';
import { petEmotePlayed } from '#src/net/packets/game/pets/pets';
import { mobMove, mobSpawn, objectGone } from '#src/net/packets/game/zone/objects';
import { MOVE_MODE, NETOBJCMD, TEAM } from '#src/net/packets/values/objectCodes';
import { growFonder, kennelOf } from './Kennel';
import { stow, wants } from './pouch';

/** Metres: how near it comes, how far its owner may go before it follows, and how far from them it fetches. */
const HEEL = 1.3;
const SLACK = 2.5;
const REACH = 10;
/** Centimetres a second. Clients tell fetching from following by the speed alone. */
const FASTEST_FOLLOWING = 1300;
const FETCHING = 2000;
/** It runs so much faster than its owner, to catch up. */
const EAGERNESS = 1.15;
/** Milliseconds: between two looks around, and for picking something up. */
const THINK_MS = 400;
const SCOOP_MS = 900;
const FONDNESS_OF_A_FIND = 2;
const HEALTH = 100;

/** A pet that is out: it keeps at its owner's heel, and fetches their loot. It is no fighter, so nothing can hit it. */
export class PetBody {
  readonly objectIdx: number;
  readonly position: THREE.Vector2;
  goal: THREE.Vector2 | null = null;
  pace = 0;
  readonly owner: Player;
  readonly zoneNo: number;
  readonly #npcIdx: number;
  #errand: Drop | undefined;
  #nextThoughtAt = 0;

  constructor(owner: Player, npcIdx: number) {
    this.owner = owner;
    this.zoneNo = owner.zoneNo;
    this.#npcIdx = npcIdx;
    this.position = new THREE.Vector2(HEEL, 0).add(owner.position);
    this.objectIdx = owner.zones.nextObjectIdx();
    owner.zones.keptIndexes.add(this.objectIdx);
    owner.zones.tell(this.zoneNo, mobSpawn, this.sight);
  }

  get sight(): Parameters<typeof mobSpawn.build>[0] {
    const { objectIdx, position, goal } = this;
    return {
      objectIdx,
      position,
      posTo: goal ?? position,
      command: goal ? NETOBJCMD.MOVE : NETOBJCMD.STOP,
      hp: HEALTH,
      teamNo: TEAM.FRIENDLY,
      charIdx: this.#npcIdx,
      isSummon: true,
      summonOwnerIdx: this.owner.objectIdx,
    };
  }

  vanish(): void {
    const { zones } = this.owner;
    zones.keptIndexes.delete(this.objectIdx);
    zones.tell(this.zoneNo, objectGone, { objectIdx: this.objectIdx });
  }

  perform(emoteIdx: number): void {
    this.owner.zones.tell(this.zoneNo, petEmotePlayed, { objectIdx: this.objectIdx, emoteIdx });
  }

  live(seconds: number): void {
    const { now } = this.owner.zones;
    if (walk(this, seconds)) this.goal = null;
    if (this.#errand) {
      if (!this.goal) this.#pickUp(this.#errand);
    } else if (now >= this.#nextThoughtAt) {
      this.#nextThoughtAt = now + THINK_MS;
      this.#errand = [...this.owner.zones.drops.values()].find((drop) => this.#wouldFetch(drop));
      if (this.#errand) this.#runTo(this.#errand.position.clone(), FETCHING);
      else this.#follow();
    }
  }

  /** Only its owner's own loot: not what somebody threw away. */
  #wouldFetch(drop: Drop): boolean {
    const { owner } = this;
    const isTheirs = drop.zoneNo === this.zoneNo && drop.ownerObjectIdx === (owner.character.id & 0xffff);
    const isNear = drop.position.distanceTo(owner.position) < REACH * kennelOf(owner).active!.kind.rangeMult;
    return isTheirs && isNear && !isDead(owner) && wants(owner, drop);
  }

  #pickUp(drop: Drop): void {
    const { owner } = this;
    this.#errand = undefined;
    // Somebody may have been quicker, or have filled the bag.
    if (!wants(owner, drop) || !owner.zones.drops.delete(drop.objectIdx)) return;
    owner.zones.tell(this.zoneNo, objectGone, { objectIdx: drop.objectIdx });
    stow(owner, drop);
    this.perform(LOOT_EMOTE);
    growFonder(owner, FONDNESS_OF_A_FIND);
    this.#nextThoughtAt = owner.zones.now + SCOOP_MS;
  }

  /** To where its owner is about to be, or it would stop and start all the way. */
  #follow(): void {
    const { position, goal, pace } = this.owner;
    const soon = (goal ?? position).clone().sub(position);
    soon.clampLength(0, (2 * THINK_MS * pace) / 100_000).add(position);
    if (soon.distanceTo(this.goal ?? this.position) < SLACK) return;
    const heel = this.position.clone().sub(soon).setLength(HEEL).add(soon);
    this.#runTo(heel, Math.round(Math.min(FASTEST_FOLLOWING, EAGERNESS * pace)));
  }

  #runTo(place: THREE.Vector2, pace: number): void {
    this.goal = place;
    this.pace = pace;
    const news = { objectIdx: this.objectIdx, serverDist: pace, posTo: place, moveMove: MOVE_MODE.RUN };
    this.owner.zones.tell(this.zoneNo, mobMove, news);
  }
}
