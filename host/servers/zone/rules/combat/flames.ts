/** What players summon: a flame that stays where it was lit, and warms whoever stands near. Nobody can harm it. */
import type * as THREE from 'three';
import { numberAt, skillCells } from '#host/servers/data/rows';
import { SKILL_SUMMON_AURA } from '#src/gamedata/skills/skillRules';
import { NPC_DATA, SKILL } from '#src/loaders/columns';
import { mobSpawn, objectGone } from '#src/net/packets/game/zone/objects';
import { NETOBJCMD, TEAM } from '#src/net/packets/values/objectCodes';
import type { Player } from '../../types';
import { mayHelp } from '../events/eventRules';
import { isDead } from '../presence';

/** Metres beside its owner, on the side where no pet comes out. */
const ASIDE = 1.5;

interface Flame {
  objectIdx: number;
  npcNo: number;
  /** The skill that lit it. */
  skillIdx: number;
  position: THREE.Vector2;
  /** By the zones' clock. */
  until: number;
  warmsAt: number;
}

const flames = new WeakMap<Player, Flame[]>();
const flamesOf = (owner: Player): Flame[] => flames.get(owner) ?? [];
const costOf = (npcNo: number): number => numberAt('list_npc', npcNo, NPC_DATA.SUMMON_COST);

export const summonGaugeUsedBy = (owner: Player): number =>
  flamesOf(owner).reduce((used, { npcNo }) => used + costOf(npcNo), 0);

/** Nothing comes of it if the gauge has no room. */
export function lightFlame(owner: Player, skillIdx: number): void {
  const { zones, zoneNo } = owner;
  const npcNo = skillCells(skillIdx)[SKILL.SUMMON_NPC];
  const aura = SKILL_SUMMON_AURA[npcNo];
  if (!aura || summonGaugeUsedBy(owner) + costOf(npcNo) > owner.reckoned.told.summonGaugeMax) return;
  const position = owner.position.clone().setX(owner.position.x - ASIDE);
  const times = { until: zones.now + aura.lifeSec * 1000, warmsAt: zones.now + aura.everySec * 1000 };
  const flame = { objectIdx: zones.nextObjectIdx(), npcNo, skillIdx, position, ...times };
  flames.set(owner, [...flamesOf(owner), flame]);
  zones.tell(zoneNo, mobSpawn, sightOf(owner, flame));
}

/** To a player who comes into the zone. */
export function showFlames(player: Player): void {
  for (const owner of player.zones.in(player.zoneNo)) {
    for (const flame of flamesOf(owner)) player.push(mobSpawn, sightOf(owner, flame));
  }
}

/** A flame burns out with its time, and when its owner dies or strays. */
export function tendFlames(owner: Player): void {
  const { now } = owner.zones;
  for (const flame of flamesOf(owner)) {
    const { ownerRange, everySec, skill } = SKILL_SUMMON_AURA[flame.npcNo];
    const isLeftAlone = isDead(owner) || flame.position.distanceTo(owner.position) > ownerRange;
    if (isLeftAlone || now > flame.until) putOut(owner, flame);
    else if (now >= flame.warmsAt) {
      flame.warmsAt += everySec * 1000;
      warm(owner, flame, skillCells(skill));
    }
  }
}

export function putOutFlames(owner: Player): void {
  for (const flame of flamesOf(owner)) putOut(owner, flame);
}

function putOut(owner: Player, flame: Flame): void {
  flames.set(
    owner,
    flamesOf(owner).filter((each) => each !== flame),
  );
  owner.zones.tell(owner.zoneNo, objectGone, { objectIdx: flame.objectIdx });
}

/** Its skill's first group gives back a share of health, the second one of mana. The next refresh tells of it. */
function warm(owner: Player, { position }: Flame, cells: readonly number[]): void {
  const raised = (now: number, most: number, column: number) =>
    Math.min(most, now + Math.ceil((most * cells[column]) / 100));
  for (const player of owner.zones.in(owner.zoneNo)) {
    if (isDead(player) || player.position.distanceTo(position) > cells[SKILL.AOE_RANGE] / 100) continue;
    if (!mayHelp(owner, player)) continue;
    const { character, reckoned } = player;
    character.hp = raised(character.hp, reckoned.maxHp, SKILL.BUFF_PERCENT1);
    character.mp = raised(character.mp, reckoned.maxMp, SKILL.BUFF_PERCENT2);
  }
}

function sightOf(owner: Player, { objectIdx, position, npcNo, skillIdx }: Flame): Parameters<typeof mobSpawn.build>[0] {
  return {
    objectIdx,
    position,
    posTo: position,
    command: NETOBJCMD.STOP,
    charIdx: npcNo,
    hp: numberAt('list_npc', npcNo, NPC_DATA.HP),
    teamNo: TEAM.FRIENDLY,
    isSummon: true,
    summonOwnerIdx: owner.objectIdx,
    summonSkillIdx: skillIdx,
  };
}
