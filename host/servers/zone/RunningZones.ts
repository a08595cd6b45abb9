/*
 * Holds the players, villagers, creatures and drops of the zones, and a clock that moves with
 * tick. Whoever enters the game goes through greet and then join; send takes a player out of one
 * zone and leaves him in none until he joins again, and quit ends it. An object index of 0 marks a
 * player who is in the game but in no zone, and most lookups pass him over. The families hear of
 * each of these steps, in the order in which they were given.
 */
import * as THREE from 'three';
import { isGround, PLACES, type Place } from '#sampleworld/tables/zones/places';
import { residentsOf } from '#sampleworld/tables/zones/residents';
import type { Push } from '#src/net/PacketType';
import { exitNotice, teleport } from '#src/net/packets/game/zone/entry';
import type { Account } from '../Account';
import type { Character } from '../Character';
import type { Clans } from '../Clans';
import { contain } from '../contain';
import { HerdCreature } from './beings/HerdCreature';
import { ResidentVillager } from './beings/ResidentVillager';
import { TICK_MS } from './const';
import { mapOf } from './rules/copies';
import { notice } from './rules/notices';
import type { Creature, Drop, Fighter, Player, Villager, ZoneFamily, Zones } from './types';

/** How near one must stand to deal with a villager or another player, in metres. */
const DEALING_RANGE = 15;
/**
 * Indexes run from 1 up to this one, since 0 means being in no zone.
 */
const HIGHEST_IDX = 0xfffe;
/** Metres between two who arrive at the same place, and how many find room around it. */
const ELBOW_ROOM = 1.2;
const MOST_ABREAST = 12;
/** Each next place is turned by so much: no two lie in one direction. */
const GOLDEN_ANGLE = Math.PI * (3 - Math.sqrt(5));

/** Fills the zones, keeps their clock, and tells the families who comes and goes. */
export class RunningZones implements Zones {
  /**
   * Everybody in the game, including those on the way between zones.
   */
  readonly players = new Set<Player>();
  readonly villagers = new Map<number, Villager>();
  readonly creatures: Creature[] = [];
  readonly drops = new Map<number, Drop>();
  /**
   * Numbers that nextObjectIdx must not give out although nothing listed here bears them.
   */
  readonly keptIndexes = new Set<number>();
  readonly clans: Clans;
  /**
   * Milliseconds by the zones' own clock, which stands still between ticks.
   */
  now = 0;
  readonly random: () => number;
  readonly #families: ZoneFamily[];
  #errands: { at: number; run(): void }[] = [];
  #lastIdx = 0;

  constructor(families: ZoneFamily[], clans: Clans, random = Math.random) {
    this.clans = clans;
    this.#families = families;
    // Set, like the fields above, before the first villager or creature is made, as these are
    // handed this object.
    this.random = random;
    for (const [key, { herds }] of Object.entries(PLACES)) {
      const zoneNo = Number(key);
      for (const resident of residentsOf(zoneNo)) {
        const villager = new ResidentVillager(this, zoneNo, resident);
        this.villagers.set(villager.objectIdx, villager);
      }
      for (const herd of herds) {
        for (let i = 0; i < herd.count; i++) this.creatures.push(new HerdCreature(this, zoneNo, herd));
      }
    }
    // With the first tick the creatures are there
    this.tick();
  }

  tick(): void {
    this.now += TICK_MS;
    const due = this.#errands.filter(({ at }) => at <= this.now);
    // The due errands are taken off the list before they run, so one that calls later adds to the
    // new list. Even with a delay of 0 it then waits for the next tick.
    if (due.length) this.#errands = this.#errands.filter(({ at }) => at > this.now);
    for (const { run } of due) contain(run);
    this.#eachFamily((family) => family.tick?.(this));
  }

  /**
   * Counts as over two ticks early: if a tick were 100 ms, an end at 1000 would be reached from
   * 800 on.
   */
  isOver(until: number): boolean {
    return this.now + 2 * TICK_MS >= until;
  }

  /**
   * Runs with the first tick that reaches the time: with ticks of 100 ms, a delay of 250 asked for
   * at 1000 is due at 1250 and runs at 1300.
   */
  later(delay: number, run: () => void): void {
    this.#errands.push({ at: this.now + delay, run });
  }

  tell<Sent>(zoneNo: number, kind: Push<unknown, Sent>, record: Sent, exceptIdx = 0): void {
    for (const player of this.players) {
      const { objectIdx } = player;
      // Players between zones hear nothing. As they are the ones with index 0, the default of
      // exceptIdx leaves out nobody else.
      if (objectIdx !== 0 && objectIdx !== exceptIdx && player.zoneNo === zoneNo) player.push(kind, record);
    }
  }

  tellEverybody<Sent>(kind: Push<unknown, Sent>, record: Sent): void {
    // Reaches those between zones too, unlike tell.
    for (const player of this.players) player.push(kind, record);
  }

  playerOf(character: Character): Player | undefined {
    return [...this.players].find((player) => player.character === character);
  }

  find(zoneNo: number, objectIdx: number): Fighter | undefined {
    const isIt = (fighter: Fighter) => fighter.objectIdx === objectIdx && fighter.zoneNo === zoneNo;
    // An index of 0 would fit whoever is between zones, so it finds nobody. Villagers and drops
    // aren't searched, as they don't fight.
    return objectIdx === 0 ? undefined : (this.creatures.find(isIt) ?? [...this.players].find(isIt));
  }

  in(zoneNo: number): Player[] {
    return [...this.players].filter((player) => player.objectIdx !== 0 && player.zoneNo === zoneNo);
  }

  villagerNear(player: Player, objectIdx: number): Villager | undefined {
    const villager = this.villagers.get(objectIdx);
    return villager && isNear(player, villager) ? villager : undefined;
  }

  playerNear(player: Player, objectIdx: number): Player | undefined {
    const other = this.in(player.zoneNo).find((each) => each.objectIdx === objectIdx);
    return other && other !== player && isNear(player, other.character) ? other : undefined;
  }

  nextObjectIdx(): number {
    const isTaken = (idx: number) =>
      this.villagers.has(idx) ||
      this.drops.has(idx) ||
      this.keptIndexes.has(idx) ||
      [...this.creatures, ...this.players].some(({ objectIdx }) => objectIdx === idx);
    for (let tries = 0; tries < HIGHEST_IDX; tries++) {
      // Goes on from the last number given, so a freed one isn't reused at once. After 65534 the
      // remainder is 0 and the count starts again at 1.
      this.#lastIdx = (this.#lastIdx % HIGHEST_IDX) + 1;
      if (!isTaken(this.#lastIdx)) return this.#lastIdx;
    }
    throw new Error('Every object index is taken.');
  }

  /** The player is in the game, but in no zone before the client asks to join it. */
  greet(player: Player): void {
    const { zoneNo, position } = player.character;
    position.copy(this.#placeFor(player, zoneNo, position));
    this.players.add(player);
    player.joinsDue++;
    this.#eachFamily((family) => family.greet?.(player));
  }

  join(player: Player): void {
    // Whoever joins again leaves first, so that the families can clear away the old index before
    // there is a new one.
    this.leave(player);
    player.objectIdx = this.nextObjectIdx();
    this.#eachFamily((family) => family.join?.(player));
  }

  leave(player: Player): void {
    if (player.objectIdx === 0) return;
    // The families are told while the player still has the index and zone by which the others know
    // him.
    this.#eachFamily((family) => family.leave?.(player));
    player.objectIdx = 0;
  }

  send(player: Player, zoneNo: number, { x, y }: Place = PLACES[mapOf(zoneNo)].start): void {
    const position = this.#placeFor(player, mapOf(zoneNo), { x, y });
    // Must precede the change of zone below, or the families would take leave of him in the new
    // one. He then stays without an index until his client joins.
    this.leave(player);
    player.copyNo = 0;
    player.character.zoneNo = mapOf(zoneNo);
    player.character.position.copy(position);
    player.push(teleport, { zoneNo: player.zoneNo, position, moveSpeed: player.moveSpeed });
  }

  dismiss(player: Player): void {
    // Leaves the zones first; the notice still gets through because the connection is closed last.
    this.quit(player);
    player.push(exitNotice, {});
    player.end();
  }

  /** It plays in another place from now on. */
  dismissAccount(account: Account): void {
    for (const player of this.players) {
      if (player.account !== account) continue;
      notice(player, 'Your account has just logged in somewhere else.');
      this.dismiss(player);
    }
  }

  quit(player: Player): void {
    this.leave(player);
    // A second call finds the player gone and stops, so the families hear of it once.
    if (!this.players.delete(player)) return;
    this.#eachFamily((family) => family.quit?.(player));
  }

  /** Where somebody stands already, the next one stands beside. */
  #placeFor({ character }: Player, zoneNo: number, { x, y }: Place): THREE.Vector2 {
    // Goes by the zone of the character, so those who are still on their way there count as well.
    const others = [...this.players].filter((each) => each.character !== character && each.character.zoneNo === zoneNo);
    const isFree = (place: THREE.Vector2) =>
      others.every((other) => other.character.position.distanceTo(place) > ELBOW_ROOM / 2);
    // Places on a widening spiral: n = 0 is the spot itself, n = 1 lies 1.2 m away and n = 4 lies
    // 2.4 m away.
    const nthPlace = (n: number) => {
      const distance = ELBOW_ROOM * Math.sqrt(n);
      return new THREE.Vector2(x + distance * Math.cos(n * GOLDEN_ANGLE), y + distance * Math.sin(n * GOLDEN_ANGLE));
    };
    const places = Array.from({ length: MOST_ABREAST }, (_, n) => nthPlace(n));
    // If none of the twelve is both ground and free, the player gets the spot itself, even on top
    // of another.
    return places.find((place) => isGround(zoneNo, place) && isFree(place)) ?? places[0];
  }

  #eachFamily(hook: (family: ZoneFamily) => void): void {
    for (const family of this.#families) contain(() => hook(family));
  }
}

/** Who is on the way to another land is near nobody. */
function isNear({ character, objectIdx }: Player, other: { zoneNo: number; position: THREE.Vector2 }): boolean {
  const isHere = objectIdx !== 0 && other.zoneNo === character.zoneNo;
  // Exactly 15 m is already too far.
  return isHere && other.position.distanceTo(character.position) < DEALING_RANGE;
}
