import { skillCells, skillRow } from '#host/servers/data/rows';
import { oneEach } from '#host/servers/oneEach';
import { buffPowerBonus, healAmount, powerOrIntelligence } from '#src/gamedata/skills/castPower';
import { cooldownOf } from '#src/gamedata/skills/cooldowns';
import { skillPower } from '#src/gamedata/skills/skillDamage';
import { isQuickCast, isTargetFriendly, partyCharmRow } from '#src/gamedata/skills/skillRows';
import {
  SERVER_CAST_GAP_MS,
  SERVER_SKILL_DELAY_MS,
  SKILL_ACTION_TYPE,
  SKILL_INSTANT_HP,
} from '#src/gamedata/skills/skillRules';
import { SKILL } from '#src/loaders/columns';
import { hpUpdate } from '#src/net/packets/game/character/character';
import * as packets from '#src/net/packets/game/combat/combat';
import { TICK_MS } from '../../const';
import type { Fighter, Player } from '../../types';
import { mayHarm, mayHelp, rulesOf } from '../events/eventRules';
import { notice } from '../notices';
import { companionsOf } from '../Party';
import { isDead, isPlayer, isPresent } from '../presence';
import { isCarried } from '../riding';
import { curse, SLACK, startFight, stopFight, strike } from './fighting';
import { lightFlame } from './flames';
import { addStatus, isStunned, STATUS_GROUPS } from './statuses';

/** From the announcement to the effect, in milliseconds. */
const CAST_MS = 700;
/** And to the next blow by hand, which before the cast's end would look like the skill's. */
const BUSY_MS = 1450;
/** Metres that a caster walks at most to get in range. */
const FARTHEST = 40;
/** Metres, for skills that name no range of their own. */
const NEAR = 3;

/** When each skill slot of a player can be used again; slot -1 is for all of them. */
const readyTimesOf = oneEach((_: Player) => new Map<number, number>());

/** A skill on somebody, or on the player and what is around. What the client refuses too is refused in silence. */
export function cast(player: Player, slot: number, target?: Fighter): void {
  const { zones, character, objectIdx, zoneNo } = player;
  const skillIdx = character.skills.findBySlot(slot)?.skillIdx ?? 0;
  const row = skillRow(skillIdx);
  const cells = skillCells(skillIdx);
  if (!isCastable(cells[SKILL.TYPE]) || isDead(player) || isStunned(player) || isCarried(player)) return;
  // The way into range would lead out of the stall.
  if (player.stallSign && target && target !== player) return;
  if (character.mp < cells[SKILL.MP_COST] || (target && target.position.distanceTo(player.position) > FARTHEST)) return;
  const isAttack = !isTargetFriendly(row);
  const may = isAttack ? mayHarm : mayHelp;
  if (target && !may(player, target)) {
    if (!isAttack) notice(player, 'You cannot help others in a contest.');
    return;
  }
  if (cells[SKILL.SUMMON_NPC] && rulesOf(player)?.keepsToSelf) return;

  // A party charm gives what its caster knows of another skill.
  const effectIdx = partyCharmRow(character.skills.skills, skillIdx)?.idx ?? skillIdx;
  const times = readyTimesOf(player);
  if (!zones.isOver(Math.max(times.get(slot) ?? 0, times.get(-1) ?? 0))) return;
  const gap = isQuickCast(row) ? SERVER_CAST_GAP_MS : SERVER_SKILL_DELAY_MS;
  times.set(slot, zones.now + cooldownOf(cells) * 1000).set(-1, zones.now + gap);
  character.mp -= cells[SKILL.MP_COST];

  if (target) {
    const news = { sourceObjectIdx: objectIdx, destObjectIdx: target.objectIdx, skillIdx, posTo: target.position };
    player.tellAll(packets.targetCast, news);
  } else player.tellAll(packets.selfCast, { sourceObjectIdx: objectIdx, skillIdx });

  whenInRange(player, target ?? player, reachOf(cells, player), () => {
    player.nextBlowAt = zones.now + BUSY_MS;
    zones.later(CAST_MS, () => {
      if (!isPresent(player, zoneNo) || isStunned(player)) return;
      if (cells[SKILL.SUMMON_NPC]) return lightFlame(player, skillIdx);
      for (const each of target ? [target] : around(player, cells, isAttack)) {
        if (!may(player, each)) continue;
        if (cells[SKILL.TYPE] === SKILL_ACTION_TYPE.ACTION_RESURRECTION) revive(player, each, skillIdx);
        else if (isPresent(each, zoneNo)) (isAttack ? hit : bless)(player, each, effectIdx);
      }
    });
  });
}

/** The caster walks up to a far target first, as its client does; any other order ends that. */
function whenInRange(player: Player, target: Fighter, range: number, begin: () => void): void {
  const isInRange = () => target.position.distanceTo(player.position) <= range + SLACK;
  const look = () => {
    if (player.goal !== target.position || player.foe) return;
    if (!isInRange()) return player.zones.later(TICK_MS, look);
    player.goal = null;
    begin();
  };
  if (!isInRange()) stopFight(player);
  if (player.foe) begin();
  else {
    player.goal = target.position;
    look();
  }
}

const isCastable = (type: number): boolean =>
  type >= SKILL_ACTION_TYPE.ACTION_IMMEDIATE &&
  type !== SKILL_ACTION_TYPE.ACTION_PASSIVE &&
  type !== SKILL_ACTION_TYPE.EMOTION_ACTION;

const reachOf = (cells: readonly number[], player: Player): number =>
  cells[SKILL.RANGE] ? cells[SKILL.RANGE] / 100 : player.figures.reach;

/** The player with the party, or all foes, in the skill's circle. */
function around(player: Player, cells: readonly number[], isAttack: boolean): Fighter[] {
  if (!isAttack) return cells[SKILL.AOE_RANGE] ? companionsOf(player, cells[SKILL.AOE_RANGE] / 100) : [player];
  const radius = cells[SKILL.AOE_RANGE] / 100 || NEAR;
  return [...player.zones.creatures, ...player.zones.players].filter(
    (other) =>
      isPresent(other, player.zoneNo) &&
      !rulesOf(other)?.wardsOffAreas &&
      other.position.distanceTo(player.position) < radius,
  );
}

/** The fight goes on by hand, but not from behind a stall. */
function hit(player: Player, foe: Fighter, skillIdx: number): void {
  if (rulesOf(foe)?.wardsOffSkills) return;
  const { zones } = player;
  const cells = skillCells(skillIdx);
  const isBullet = cells[SKILL.TYPE] === SKILL_ACTION_TYPE.ACTION_FIRE_BULLET;
  const { stats, told } = player.reckoned;
  const power = skillPower(cells, { stats, attack: told.atk, magicAttack: told.magicAtk });
  const hasHit = strike(zones, player, foe, { ...power, isBullet });
  if (isDead(foe) || isDead(player)) return;
  if (hasHit && zones.random() * 100 < (cells[SKILL.SUCCESS_RATE] || 100)) curse(zones, player, foe, skillIdx);
  if (!player.stallSign) startFight(zones, player, foe);
}

/** A fallen player stands up on the spot, with a part of full health. */
function revive({ zones, zoneNo, objectIdx }: Player, fallen: Fighter, skillIdx: number): void {
  if (!isPlayer(fallen) || !fallen.objectIdx || fallen.zoneNo !== zoneNo || !isDead(fallen)) return;
  fallen.hp = Math.ceil((fallen.figures.maxHp * skillCells(skillIdx)[SKILL.BUFF_PERCENT1]) / 100);
  zones.tell(zoneNo, hpUpdate, { objectIdx: fallen.objectIdx, hp: fallen.hp });
  zones.tell(zoneNo, packets.skillEffect, { sourceObjectIdx: objectIdx, destObjectIdx: fallen.objectIdx, skillIdx });
}

/** Each of a skill's three groups heals at once, or leaves a status for a while. */
export function bless(player: Player, target: Fighter, skillIdx: number): void {
  const { zones, objectIdx, reckoned } = player;
  const { stats, told } = reckoned;
  const [healPower, buffPower] = [told.healPower, told.buffPower].map((power) => powerOrIntelligence(power, stats));
  const cells = skillCells(skillIdx);
  let successBits = 0;
  for (const [group, column] of STATUS_GROUPS.entries()) {
    const [row, stat, flat, percent] = cells.slice(column, column + 4);
    if (!stat) continue;
    successBits |= 1 << group;
    if (row) {
      const value = flat + buffPowerBonus(skillIdx, stat, buffPower);
      addStatus(target, { row, stat, value, percent, until: zones.now + cells[SKILL.DURATION] * 1000 });
    } else if (stat === SKILL_INSTANT_HP) {
      target.hp = Math.min(target.figures.maxHp, target.hp + healAmount(skillIdx, flat, healPower));
      zones.tell(target.zoneNo, hpUpdate, { objectIdx: target.objectIdx, hp: target.hp });
    }
  }
  const news = { sourceObjectIdx: objectIdx, destObjectIdx: target.objectIdx, skillIdx, successBits };
  zones.tell(target.zoneNo, packets.skillEffect, news);
}
