/** Stalls that stand while their owners are out of the game, and what they have to tell when these come back. */

import type { Character } from '#host/servers/Character';
import { oneEach } from '#host/servers/oneEach';
import type { Player, Zones } from '#host/servers/zone/types';
import { offlineSales } from '#src/net/packets/game/trade/stalls';
import { objectGone } from '#src/net/packets/game/zone/objects';
import { IS_ALIVE, playerSpawn, VISIBILITY } from '#src/net/packets/game/zone/playerSpawn';
import { NETOBJCMD } from '#src/net/packets/values/objectCodes';
import type { Stall } from './Stall';

type Sale = Omit<ReturnType<typeof offlineSales.read>['sales'][number], 'secondsAgo'>;

const SALES_PER_PACKET = 10;
/** Some owners never come back. */
const MOST_UNTOLD = 200;

/** By object index. */
export const stallsLeftIn = oneEach((_: Zones) => new Map<number, Stall>());
/** With the zones' time of each. */
const untold = new WeakMap<Character, (Sale & { at: number })[]>();

/** The stall hides whoever stands behind it, so the owner's looks aren't told. */
function sightOf(objectIdx: number, { owner, sign }: Stall): Parameters<typeof playerSpawn.build>[0] {
  const { position, name, gender, job, level, hp } = owner.character;
  return {
    objectIdx,
    position,
    posTo: position,
    command: NETOBJCMD.STOP,
    name,
    gender,
    job,
    level,
    hp,
    maxHp: hp,
    alive: IS_ALIVE,
    ...sign,
    visibility: VISIBILITY.KEEPS_STALL,
  };
}

/** Puts it where its owner stood last. */
export function leaveStanding(zones: Zones, stall: Stall): void {
  const objectIdx = zones.nextObjectIdx();
  zones.keptIndexes.add(objectIdx);
  stallsLeftIn(zones).set(objectIdx, stall);
  zones.tell(stall.owner.character.zoneNo, playerSpawn, sightOf(objectIdx, stall));
}

export function showStanding(player: Player): void {
  for (const [objectIdx, stall] of stallsLeftIn(player.zones)) {
    if (stall.owner.character.zoneNo === player.zoneNo) player.push(playerSpawn, sightOf(objectIdx, stall));
  }
}

/** An account is in the game once at most, be it as a stall. */
export function takeDownOwn({ zones, account }: Player): void {
  const stalls = stallsLeftIn(zones);
  for (const [objectIdx, { owner }] of stalls) {
    if (owner.account !== account) continue;
    stalls.delete(objectIdx);
    zones.keptIndexes.delete(objectIdx);
    zones.tell(owner.character.zoneNo, objectGone, { objectIdx });
  }
}

export function noteSale(zones: Zones, owner: Character, sale: Sale): void {
  untold.set(owner, [...(untold.get(owner) ?? []), { ...sale, at: zones.now }].slice(-MOST_UNTOLD));
}

export function tellSales(player: Player): void {
  const all = untold.get(player.character) ?? [];
  untold.delete(player.character);
  while (all.length > 0) {
    const sales = all
      .splice(0, SALES_PER_PACKET)
      .map((sale) => ({ ...sale, secondsAgo: Math.floor((player.zones.now - sale.at) / 1000) }));
    player.push(offlineSales, { more: all.length > 0, sales });
  }
}
