/*
 * Plays one creature through its whole round, driven by repeated calls of live. While dead it
 * waits for #nextAt, first to take the body away and then to come back; while alive it fights its
 * foe, or else walks, looks for prey and strolls. Blows reach it from outside through flinch and
 * fall, which set the foe, the owner of the loot and the next moment to act. What others see of it
 * is told to its zone at each of these turns.
 */
import * as THREE from 'three';
import { BOSSES, TRICKS } from '#sampleworld/tables/npcs/npcs';
import { type Herd, isGround, type Place } from '#sampleworld/tables/zones/places';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import { ClanSkillData } from '#src/gamedata/company/clan/ClanSkillData';
import { charmOf } from '#src/gamedata/guide/dropOdds';
import { NPC_DATA } from '#src/loaders/columns';
import { hpUpdate } from '#src/net/packets/game/character/character';
import { blow } from '#src/net/packets/game/combat/combat';
import { mobMove, mobSpawn, objectGone } from '#src/net/packets/game/zone/objects';
import { HIT_FLAG_DEAD, MOVE_MODE, NETOBJCMD, TEAM } from '#src/net/packets/values/objectCodes';
import { distanceBetween } from '#src/util/distanceBetween';
import { numberAt } from '../../data/rows';
import { noteDeed } from '../rules/character/achievements';
import { shareExp } from '../rules/character/growth';
import { announceFight, fightOn, startFight, stopFight } from '../rules/combat/fighting';
import { creatureFigures } from '../rules/combat/figures';
import { leaveLoot } from '../rules/combat/loot';
import { endStatuses, flagsOf, isStunned, raise } from '../rules/combat/statuses';
import { mapOf } from '../rules/copies';
import { todayIn } from '../rules/events/Today';
import { isDead, isPlayer } from '../rules/presence';
import { noteKill } from '../rules/quests/questKills';
import { isWayFree, walk } from '../rules/walking';
import type { Creature, Fighter, Status, Zones } from '../types';

/** Between two strolls, in milliseconds. */
const SHORTEST_REST = 4000;
const LONGEST_REST = 14_000;
/** After the fall the last blow is told again and the body goes; later the creature comes back. */
const BODY_MS = 2000;
/**
 * Counted from the body's going, not from the fall: one that falls at 10,000 goes at 12,000 and is
 * back at 32,000, or with the first call of live after that.
 */
const RETURN_MS = 20_000;
/** How near a fierce creature lets others come, and how far from its meadow it chases them, in metres. */
const SIGHT = 9;
/**
 * Added to the radius of the meadow: with a radius of 10 it gives up 40 metres from the middle.
 */
const LEASH = 30;

/** One creature of a herd: it strolls over its meadow, fights, dies, and comes back. */
export class HerdCreature implements Creature {
  readonly zoneNo: number;
  readonly position = new THREE.Vector2();
  readonly characterId = 0;
  /** 0 while there is none. */
  objectIdx = 0;
  goal: THREE.Vector2 | null = null;
  hp = 0;
  foe: Fighter | null = null;
  nextBlowAt = 0;
  readonly statuses: Status[] = [];
  readonly #zones: Zones;
  readonly #herd: Herd;
  /** When it does something new by itself. */
  #nextAt = 0;
  /** The character that hit it first may take what it leaves. */
  #ownerId = 0;
  /**
   * Kept from the fall, because the last blow is told again when the body goes.
   */
  #victorIdx = 0;

  constructor(zones: Zones, zoneNo: number, herd: Herd) {
    this.#zones = zones;
    this.zoneNo = zoneNo;
    this.#herd = herd;
  }

  get npcNo(): number {
    return this.#herd.npcNo;
  }

  get figures() {
    return creatureFigures(this.npcNo, this.statuses);
  }

  get pace(): number {
    // Having a foe is what makes it run, so foe must be set or cleared before the pace is told to
    // anyone.
    return raise(this.#cell(this.foe ? NPC_DATA.RUN_SPEED : NPC_DATA.WALK_SPEED), this.statuses, ABILTYPE.SPEED);
  }

  get tricks() {
    return TRICKS[this.npcNo];
  }

  /**
   * A foe counts before a goal, so a creature that still has a goal when its fight begins is shown
   * attacking. Without a goal it is bound for where it stands.
   */
  get sight(): Parameters<typeof mobSpawn.build>[0] {
    const { objectIdx, position, goal, hp, foe, npcNo } = this;
    return {
      objectIdx,
      position,
      posTo: goal ?? position,
      command: foe ? NETOBJCMD.ATTACK : goal ? NETOBJCMD.MOVE : NETOBJCMD.STOP,
      targetObj: foe?.objectIdx,
      hp,
      teamNo: TEAM.HOSTILE,
      statusFlags: flagsOf(this),
      charIdx: npcNo,
      bossKind: Number(BOSSES.includes(npcNo)),
    };
  }

  live(seconds: number): void {
    const { now } = this.#zones;
    if (isDead(this)) {
      if (now < this.#nextAt) return;
      // The index tells the two waits apart: with one, the body still lies there; without one, the
      // creature is away. A new creature has no index and #nextAt 0, so it needn't wait to appear.
      if (this.objectIdx) this.#vanish();
      else this.#appear();
      return;
    }
    // Comes before the stun is looked at, so that a stun ending now no longer holds it back in
    // this call.
    if (endStatuses(this.#zones, this)) announceFight(this.#zones, this);
    // A stunned creature doesn't even give up a chase that has gone too far; that waits until the
    // stun is over.
    if (isStunned(this)) return;
    if (this.foe) {
      if (this.#canChase(this.foe)) fightOn(this.#zones, this, seconds);
      else this.#giveUp();
      return;
    }
    // Clearing the goal here lets the next stroll begin in the same call, if its rest is over.
    if (walk(this, seconds)) this.goal = null;
    const prey = this.#herd.fierce && this.#prey();
    if (prey) startFight(this.#zones, this, prey);
    else if (!this.goal && now >= this.#nextAt) this.#stroll();
  }

  flinch(attacker: Fighter): void {
    // Another creature has characterId 0 and so claims nothing: the next player to hit still
    // becomes the owner.
    this.#ownerId ||= attacker.characterId;
    // Later attackers don't draw it away from the foe it has.
    if (!this.foe) startFight(this.#zones, this, attacker);
  }

  fall(victor: Fighter): void {
    this.#victorIdx = victor.objectIdx;
    this.#nextAt = this.#zones.now + BODY_MS;
    this.reward(victor);
  }

  /**
   * Apart from fall so that a subclass can hold it back without touching the body's timing.
   */
  protected reward(victor: Fighter): void {
    if (!isPlayer(victor)) return;
    const zones = this.#zones;
    const { character } = victor;
    const today = todayIn(zones)?.noteKill(victor, this.npcNo);
    // Rounded after the day's factor: 15 points at 1.5 make 22.5, which gives 23. With no factor
    // for today it counts as 1.
    shareExp(victor, Math.round(this.#cell(NPC_DATA.REWARD_XP) * (today?.expFactor ?? 1)), this.objectIdx);
    noteDeed(victor, 'kills');
    zones.clans.noteKill(character);
    noteKill(victor, this.npcNo);
    const fortune = zones.clans.factorFor(character, ClanSkillData.BONUS_DROPRATE);
    const finder = { level: victor.figures.level, charm: charmOf(victor.reckoned.stats), fortune };
    // If no character has claimed it by a hit, the loot belongs to the victor.
    const ownerId = this.#ownerId || victor.characterId;
    leaveLoot(zones, this, finder, ownerId);
    if (today?.hasSecondLoot) leaveLoot(zones, this, finder, ownerId);
  }

  #appear(): void {
    this.position.copy(this.#somewhere());
    // The index has to be there before sight is told, as it is part of it.
    this.objectIdx = this.#zones.nextObjectIdx();
    this.hp = this.figures.maxHp;
    this.#ownerId = 0;
    this.#zones.tell(this.zoneNo, mobSpawn, this.sight);
  }

  #vanish(): void {
    const { objectIdx, zoneNo } = this;
    const again = { attackerObjectIdx: this.#victorIdx, defenderObjectIdx: objectIdx, flags: HIT_FLAG_DEAD };
    // Both messages name the old index, so they go out before it is cleared.
    this.#zones.tell(zoneNo, blow, again);
    this.#zones.tell(zoneNo, objectGone, { objectIdx });
    this.objectIdx = 0;
    this.#nextAt = this.#zones.now + RETURN_MS;
  }

  #stroll(): void {
    const { random, now } = this.#zones;
    // Random 0.5 gives a rest of 9000 ms. It is set before the way is checked, so a blocked stroll
    // waits for another rest instead of searching again at once.
    this.#nextAt = now + SHORTEST_REST + random() * (LONGEST_REST - SHORTEST_REST);
    const place = this.#somewhere();
    if (isWayFree(this.position, place, this.#isGround)) this.#walkTo(place);
  }

  #walkTo(place: THREE.Vector2): void {
    this.goal = place;
    const { objectIdx, pace, zoneNo } = this;
    const news = { objectIdx, serverDist: pace, posTo: place, moveMove: MOVE_MODE.WALK };
    this.#zones.tell(zoneNo, mobMove, news);
  }

  /** Back to the meadow, where wounds heal and grudges end. */
  #giveUp(): void {
    // The fight ends first, because #walkTo tells the pace, which is the running one while there
    // is a foe.
    stopFight(this);
    this.#ownerId = 0;
    this.hp = this.figures.maxHp;
    this.#zones.tell(this.zoneNo, hpUpdate, { objectIdx: this.objectIdx, hp: this.hp });
    this.#walkTo(this.#somewhere());
  }

  #canChase({ position }: Fighter): boolean {
    // Measured from the creature itself to the middle of its meadow; how far off the foe is
    // doesn't matter here.
    const isNear = distanceBetween(this.position, this.#herd) < this.#herd.radius + LEASH;
    return isNear && isWayFree(this.position, position, this.#isGround);
  }

  #prey(): Fighter | undefined {
    const isPrey = (player: Fighter) => !isDead(player) && player.position.distanceTo(this.position) < SIGHT;
    // Takes the first player that fits, not the nearest, and none it would have to give up at
    // once.
    return this.#zones.in(this.zoneNo).find((player) => isPrey(player) && this.#canChase(player));
  }

  /** Some place on its meadow; its middle, should chance find no ground. */
  #somewhere(): THREE.Vector2 {
    const { x, y, radius } = this.#herd;
    const { random } = this.#zones;
    for (let tries = 0; tries < 20; tries++) {
      // The root spreads places evenly over the area: random 0.25 gives half the radius, and that
      // inner circle holds a quarter of the meadow. Without it they would crowd round the middle.
      const [angle, distance] = [2 * Math.PI * random(), radius * Math.sqrt(random())];
      const place = new THREE.Vector2(x + distance * Math.cos(angle), y + distance * Math.sin(angle));
      if (this.#isGround(place)) return place;
    }
    return new THREE.Vector2(x, y);
  }

  /**
   * An arrow function, because isWayFree gets it as a bare callback and this would otherwise be
   * lost.
   */
  readonly #isGround = (place: Place): boolean => isGround(mapOf(this.zoneNo), place);

  #cell(column: number): number {
    return numberAt('list_npc', this.npcNo, column);
  }
}
